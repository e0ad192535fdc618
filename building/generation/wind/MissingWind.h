#pragma once
#include <optional>

#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Tells whether surfaces lack a wind load that generation makes for such a building: the user chose only other
// surfaces, or deleted these loads. Entered loads may stand for those of any surface, unless they are far smaller.
enum class MissingWind : int {
  None,
  OnSome,        // only some gable ends lack wind, or lack it from one side
  OnAllOfAKind,  // missing on all walls, all roofs or all gable ends
};
MissingWind FindMissingWind(const WStructure& structure, const LayoutDesignSettings& settings);

// Compares the wind loads that were entered on the faces of the building with the wind at the site. Returns the entered
// force over the force at the site, for the direction where this ratio is least. Returns nothing if any wind loads were
// generated, or entered elsewhere, as on shear lines.
std::optional<float> FindShareOfEnteredWind(const WStructure& structure, const LayoutDesignSettings& settings);

// Returns the uplift of all roofs, or of the roof of one block, for the wind that causes the greatest.
constexpr int AllBlocks = -1;
float GetRoofUplift(const WStructure& structure, const LayoutDesignSettings& settings, int block = AllBlocks);
