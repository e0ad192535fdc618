#include "building/structure/PieceRulesOnLine.h"

#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/GableHeight.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/text/TextLists.h"

int GetWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings, int designCategory) {
  return settings.designCode == LateralCode::UBC ? site.seismic.zone : designCategory;
}

int GetWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings) {
  return GetWallCategory(site, settings, WSeismicSite(site, settings).GetDesignCategory());
}

std::string DescribeWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings) {
  if (settings.designCode == LateralCode::UBC) return "Seismic Zone " + GetListText("seismic zone", site.seismic.zone);
  return "Seismic Design Category " + WSeismicSite(site, settings).GetCategoryText();
}

namespace {
std::optional<SideExclusion> FindGypsumExclusion(const WStructure& structure, int level,
                                                 const LayoutDesignSettings& settings) {
  switch (GetGypsumLimit(structure, level, settings)) {
    case WallLimit::ManyLevels: return SideExclusion::GypsumOnManyLevels;
    case WallLimit::HighLevel: return SideExclusion::GypsumTooHigh;
    case WallLimit::WetGypsum: return SideExclusion::GypsumDamp;
    default: return {};
  }
}
}  // namespace

PieceRules GetPieceRules(const WStructure& structure, const LayoutDesignSettings& settings, int category, int line,
                         int level) {
  PieceRules rules{.settings = settings,
                   .seismicCategory = category,
                   .storeyHeight = structure.GetStorey(level).height,
                   .bracingOption = structure.site.general.bracedByLength ? 1 : 0,
                   .gypsumLimit = FindGypsumExclusion(structure, level, settings),
                   .getRise = [&structure](const WShearWall& wall, float start, float end) {
                     return GetRiseToShedRoof(structure, wall, start, end);
                   }};
  if (!settings.sameMaterials || line < 0) return rules;
  for (const int wall : structure.lines.at(line).walls)
    if (structure.walls.GetAt(wall)->level == level) rules.lineWalls.push_back(structure.walls[wall]);
  return rules;
}
