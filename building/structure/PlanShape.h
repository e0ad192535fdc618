#pragma once
// Finds irregularities against earthquakes that follow from the shape of the building.
#include <vector>

#include "building/structure/LevelOutline.h"
#include "building/walls/PieceLimits.h"

// True if the plan of a level has a re-entrant corner, and both wings beyond it are longer than 15 % of the plan in
// their direction: irregularity 2 of ASCE 7 table 12.3-1.
bool HasReentrantCorner(const std::vector<LevelOutline>& outlines);
// True if a level is more than 1.3 times as long or wide as the level above it: irregularity 3 of table 12.3-2.
bool HasSetback(const std::vector<LevelOutline>& outlines);
inline bool HasReentrantCorner(const WStructure& structure) {
  return HasReentrantCorner(FindOutlines(structure));
}
inline bool HasSetback(const WStructure& structure) {
  return HasSetback(FindOutlines(structure));
}
// Returns the shear walls of a line on one level that resist earthquakes. `rules`: those of this line and level.
std::vector<const WShearWall*> GetWallsInEarthquakes(const WStructure& structure, const PieceRules& rules, int line,
                                                     int level);
// Returns how far a wall stands beside the nearest wall below, where that distance is largest. Places without a wall
// below don't count.
float GetOffsetFromBelow(const WShearWall& wall, const std::vector<const WShearWall*>& below);
// True if a wall stands so far beside the walls below that it doesn't count as their continuation: by more than the
// depth of the floor between them.
bool IsFarBeside(const WStructure& structure, const WShearWall& wall, float offset);
// True if a line has shear walls on an upper level, and none below them on the next level, or only walls that are far
// beside them: irregularity 4 of table 12.3-1.
bool HasEndingLine(const WStructure& structure, const LayoutDesignSettings& settings);
// True if the building has a re-entrant corner or a line that ends above another level, or if the user has entered an
// irregular plan shape. One answer holds for earthquakes in both directions.
bool HasIrregularPlan(const WStructure& structure, const std::vector<LevelOutline>& outlines,
                      const LayoutDesignSettings& settings);
