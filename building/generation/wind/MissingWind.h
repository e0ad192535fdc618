#pragma once
#include <optional>

#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Tells whether surfaces of the building have no wind load although generation would make one. The user may
// have chosen other surfaces only, or deleted loads. If the user has entered wind loads, these count as the
// missing ones, unless they are far smaller.
enum class MissingWind : int {
  None,
  OnSome,        // only some gable ends lack wind, or lack it from one side
  OnAllOfAKind,  // missing on all walls, all roofs or all gable ends
};
MissingWind FindMissingWind(const WStructure& structure, const LayoutDesignSettings& settings);

// Returns the wind force that the user has entered divided by the wind force that the site requires, for the
// direction with the least ratio. Returns nothing if the building has generated wind loads, or wind loads elsewhere
// than on its faces, such as on shear lines.
std::optional<float> FindShareOfEnteredWind(const WStructure& structure, const LayoutDesignSettings& settings);

// Passed to GetRoofUplift as `block`: the roofs of all blocks.
constexpr int AllBlocks = -1;
// Returns the uplift of all roofs, or of the roof of one block, for the wind that causes the greatest uplift.
float GetRoofUplift(const WStructure& structure, const LayoutDesignSettings& settings, int block = AllBlocks);
