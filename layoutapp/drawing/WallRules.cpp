#include "layoutapp/drawing/WallRules.h"

#include "building/lines/LineQueries.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Units.h"

WallRules::WallRules(const DrawingInput& input)
    : input_(input),
      seismicCategory_(
          IsUSA() ? WSeismicSite(input.content.structure.site, input.GetDesignSettings()).GetDesignCategory() : 0) {}

PieceRules WallRules::Of(const WShearWall& wall) const {
  const WStructure& structure = input_.content.structure;
  return {.settings = input_.GetDesignSettings(),
          .seismicCategory = seismicCategory_,
          .storeyHeight = structure.GetStorey(wall.level).height,
          .bracingOption = structure.site.general.bracedByLength ? 1 : 0};
}

std::string GetFactorWord(const LayoutDesignSettings& design) {
  return design.distribution == ForceSharing::ByStiffness ? "Fact " : "Adj  ";
}
