#include "connection/module/topology/Shrinkage.h"

#include <algorithm>

#include "common/connections/CMaterial.h"
#include "connection/module/dowels/RowSpread.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/RivetResistance.h"
#include "connection/module/topology/Hanger.h"

namespace {

namespace ShrinkageText {
enum : int {
  HangsFromBolts = 1246,
  BothFacePlates = 1280,
  RivetsOfFacePlates,
  RivetsOfSidePlates,
};
}

constexpr int Indent = 6;
constexpr float Rounding = 0.01f;  // mm; fasteners may be farther apart than the limit by this much

float GetSpan(const std::vector<float>& places) {
  if (places.empty()) return 0;
  const auto [least, most] = std::ranges::minmax(places);
  return most - least;
}

// Returns where the fasteners of one face plate, or of both, are in the depth of the girder, measured perpendicular to
// grain. Only the differences between these positions have a meaning.
std::vector<float> GetDepthsInGirder(const PlateHanger& hanger, bool ofBothPlates) {
  const IBeamToBeamSloped& joint = hanger.joint;
  const float inner = joint.settings.plateClearance / 2 + hanger.side.thickness;
  std::vector<float> depths;
  for (const PlatePoint& centre : hanger.face.GetFastenerLayout().centres) {
    depths.push_back(centre.y * joint.cosine + (inner + centre.x) * joint.sine);  // fastener of the downhill plate
    if (ofBothPlates)
      depths.push_back(centre.y * joint.cosine - (joint.purlin.breadth + inner + centre.x) * joint.sine);
  }
  return depths;
}

std::vector<float> GetHeights(const IPlate& plate) {
  std::vector<float> heights;
  for (const PlatePoint& centre : plate.GetFastenerLayout().centres) heights.push_back(centre.y);
  return heights;
}

void ReportDowels(JointReport& report, const PlateHanger& hanger) {
  const auto isTooWide = [](const IMember& member, const IPlate& plate, float spread) {
    const bool isLagScrew = plate.GetFastenerLayout().shape == FastenerShape::LagScrew;
    return spread > GetGreatestSpread(member, member.serviceCode, isLagScrew) + Rounding;
  };
  const IMember &girder = hanger.joint.girder, &purlin = hanger.joint.purlin;
  const float ofBoth = GetSpan(GetDepthsInGirder(hanger, true));
  if (isTooWide(girder, hanger.face, GetSpan(GetDepthsInGirder(hanger, false)))) {
    WriteSpreadWarning(report, PlateRole::Face, girder);
  } else if (isTooWide(girder, hanger.face, ofBoth)) {
    report.Line(Indent, ShrinkageText::BothFacePlates, report.Length(ofBoth, JointQuantity::PlateSize), girder.name);
    report.NewLine();
  }
  const std::vector<float> heights = GetHeights(hanger.side);
  if (isTooWide(purlin, hanger.side, GetSpan(heights))) {
    WriteSpreadWarning(report, PlateRole::Side, purlin);
  } else if (!heights.empty() && isTooWide(purlin, hanger.side, std::ranges::max(heights))) {
    report.Line(Indent, ShrinkageText::HangsFromBolts,
                report.Length(std::ranges::max(heights), JointQuantity::PlateSize));
    report.NewLine();
  }
}

void ReportRivets(JointReport& report, const PlateHanger& hanger) {
  const auto warn = [&](const IMember& member, float spread, int text) {
    if (!IsFabricatedGreen(member) || spread <= GreatestGreenSpan + Rounding) return;
    report.Line(Indent, text, report.Length(spread, JointQuantity::PlateSize), member.name,
                report.Length(GreatestGreenSpan, JointQuantity::PlateSize));
    report.NewLine();
  };
  warn(hanger.joint.girder, GetSpan(GetDepthsInGirder(hanger, true)), ShrinkageText::RivetsOfFacePlates);
  const std::vector<float> heights = GetHeights(hanger.side);
  if (!heights.empty()) warn(hanger.joint.purlin, std::ranges::max(heights), ShrinkageText::RivetsOfSidePlates);
}

}  // namespace

void ReportShrinkage(JointReport& report, const PlateHanger& hanger) {
  hanger.face.GetFastenerLayout().shape == FastenerShape::Rivet ? ReportRivets(report, hanger)
                                                                : ReportDowels(report, hanger);
}
