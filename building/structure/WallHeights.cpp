#include "building/structure/WallHeights.h"

#include "common/settings/layout/LayoutParts.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

struct CodeLimits {
  const char* name;
  float least, greatest;
};
CodeLimits GetCodeLimits(const LayoutParts& settings) {
  const BuildingDefaults& own = settings.buildingDefaults;
  switch (settings.design.designCode) {
    case LateralCode::US: return {"IBC", 96, 120};
    case LateralCode::BOCA: return {"NBC", 96, 120};
    case LateralCode::NBC: return {"NBCC", 2400, 3600};
    case LateralCode::SBC: return {"SBC", own.leastWallHeight, own.greatestWallHeight};
    default: return {"UBC", 96, 120};
  }
}

}  // namespace

std::string CheckWallHeights(const WStructure& structure, const LayoutParts& settings) {
  const CodeLimits limits = GetCodeLimits(settings);
  std::string levels;
  bool onlyHigher = true;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    const float height = structure.GetStorey(level).height;
    const bool higher = height > limits.greatest + DefaultTolerance;
    if (!higher && height >= limits.least - DefaultTolerance) continue;
    AppendToList(levels, std::to_string(level), ",");
    onlyHigher &= higher;
  }
  if (levels.empty()) return {};
  const bool several = levels.find(',') != std::string::npos;
  if (onlyHigher && settings.design.designCode == LateralCode::NBC)
    return Format(
        "Walls on floor%s %s are greater than 3.6 metres. Hold-down connections are required to resist overturning.",
        several ? "s" : "", levels.c_str());
  return Format(several ? "Wall heights for levels %s are outside the %s limits of %s to %s."
                        : "Wall height for level %s is outside the %s limits of %s to %s.",
                levels.c_str(), limits.name, FormatLength(limits.least).c_str(),
                FormatLength(limits.greatest, {.label = true}).c_str());
}
