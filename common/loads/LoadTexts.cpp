#include "common/loads/LoadTexts.h"

#include "common/units/Units.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

std::string GetLoadTypeName(WMemberLoadType type, const LoadTypeNaming& naming) {
  const bool exterior = naming.exterior && !naming.plain && IsCanada();
  switch (type) {
    case WMemberLoadType::Dead: return LoadText(1300);
    case WMemberLoadType::Live: return LoadText(naming.construction ? 952 : 1301) + (exterior ? " ext" : "");
    case WMemberLoadType::Snow: return LoadText(1302);
    case WMemberLoadType::Wind: return LoadText(naming.componentsAndCladding && !naming.plain ? 896 : 1303);
    case WMemberLoadType::RoofLive: {  // in Canada, this type is live storage load
      if (IsUSA()) return LoadText(naming.construction || naming.roofConstruction ? 953 : 1304);
      const int kind = naming.plain ? -1 : naming.storageKind.value_or(-1);
      const std::string& name = LoadText(kind == 1 ? 943 : kind == 0 ? 944 : 1308);
      return exterior ? ReplaceAll(name, "Live ", "Live ext") : name;
    }
    case WMemberLoadType::Hydrostatic: return LoadText(949);
    case WMemberLoadType::Seismic: return LoadText(950);
    case WMemberLoadType::SoilDead: return LoadText(IsCanada() ? 951 : 1661);  // in the US, this is live storage load
    case WMemberLoadType::Impact: return LoadText(1305);
    case WMemberLoadType::ConcentratedLive: return LoadText(naming.movesWithStorage ? 1661 : 2511);
    default: return {};
  }
}

std::string GetDistributionName(WLoadShape shape) {
  switch (shape) {
    case WLoadShape::FullLine: return LoadText(2500);
    case WLoadShape::FullArea: return LoadText(2501);
    case WLoadShape::PartialLine: return LoadText(2502);
    case WLoadShape::Triangular: return LoadText(2503);
    case WLoadShape::Trapezoidal: return LoadText(2504);
    case WLoadShape::Point: return LoadText(2505);
    case WLoadShape::Axial: return LoadText(2506);
    default: return {};
  }
}
