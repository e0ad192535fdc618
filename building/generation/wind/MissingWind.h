#pragma once
#include <optional>

#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Which surfaces have no wind load at all, though generation makes some for such a building: it was asked for others
// alone, or these loads were deleted. Loads that the user entered may stand for any, unless they are far smaller.
enum class MissingWind : int {
  None,
  OnSome,        // a gable end, or one side of the wind on it, as beside a neighbour
  OnAllOfAKind,  // walls, roofs or gable ends
};
MissingWind FindMissingWind(const WStructure& structure, const LayoutDesignSettings& settings);

// What share of the force of the wind at the site the loads have that were entered on the faces of the building, where
// none were generated: in the direction that has least. None where forces were entered on shear lines.
std::optional<float> FindShareOfEnteredWind(const WStructure& structure, const LayoutDesignSettings& settings);

// What lifts the roofs in all, or that of one block, by the wind that does so most.
constexpr int AllBlocks = -1;
float GetRoofUplift(const WStructure& structure, const LayoutDesignSettings& settings, int block = AllBlocks);
