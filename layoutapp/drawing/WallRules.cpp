#include "layoutapp/drawing/WallRules.h"

#include <algorithm>

#include "building/structure/PieceRulesOnLine.h"
#include "common/units/Units.h"

WallRules::WallRules(const DrawingInput& input)
    : input_(input),
      category_(IsUSA() ? GetWallCategory(input.content.structure.site, input.GetDesignSettings()) : 0) {}

PieceRules WallRules::Of(const WShearWall& wall) const {
  const WStructure& structure = input_.content.structure;
  const auto holds = [&](const WShearLine& line) {
    return std::ranges::any_of(line.walls, [&](int index) { return structure.walls[index] == &wall; });
  };
  const auto line = std::ranges::find_if(structure.lines, holds);
  const int found = line == structure.lines.end() ? -1 : static_cast<int>(line - structure.lines.begin());
  return GetPieceRules(structure, input_.GetDesignSettings(), category_, found, wall.level);
}

std::string GetFactorWord(const LayoutDesignSettings& design) {
  return design.distribution == ForceSharing::ByStiffness ? "Fact " : "Adj  ";
}
