#pragma once
// Walls are moved with all that meets them: a move is done, or refused and has changed nothing. Whoever calls these
// saves an undo state before, and afterwards updates the shear lines and, when outer walls may have moved, the blocks.
#include <optional>
#include <string>

#include "building/structure/WStructure.h"
#include "common/text/FieldState.h"

struct LayoutDesignSettings;

// What a move is held to.
struct WallMoveRules {
  float leastLength = 0;                 // of a wall that gets shorter
  float lineTolerance = 0;               // a piece up to this long between an old line and a new one resists nothing
  const WShearWall* standard = nullptr;  // what such pieces are built like; else like the moved wall
};
WallMoveRules GetWallMoveRules(const LayoutDesignSettings& settings);

// Across its own line, to the plane at `coordinate`; walls that end at it follow. A skew wall moves to the parallel
// through `to`.
Refusal CanMoveAcross(const WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                      std::optional<WPoint> to = {});
Refusal MoveAcross(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                   std::optional<WPoint> to = {});

// With the joist areas that end at an outer wall, where the program has them follow.
Refusal MoveWithFloors(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                       std::optional<WPoint> to, std::vector<std::string>& removedAreas);

enum class WallEnd : int { Start = 0, End = 1 };
// One end along its line, to `coordinate`. At the corner of the building the wall that stands there moves.
Refusal CanMoveEnd(const WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules);
Refusal MoveEnd(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules);
Refusal MoveEndWithFloors(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules,
                          std::vector<std::string>& removedAreas);
// One end of a skew wall, anywhere.
Refusal MoveEndToPoint(WStructure& structure, int wall, WallEnd end, const WPoint& point, const WallMoveRules& rules);

// Whether the wall and those that it meets stand as they should: four corners, longer than nothing, none upon another.
Refusal CheckJoinedWalls(const WStructure& structure, int wall);

// Joist areas with an edge on a wall, after that was moved from there: they follow it. Refused when two of them would
// overlap. `removed`: the names of those of which nothing is left.
Refusal ResizeJoistAreas(WStructure& structure, int wall, const WLine& oldLine, std::vector<std::string>& removed);
