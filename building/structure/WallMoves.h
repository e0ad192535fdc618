#pragma once
// Moves walls together with everything that is joined to them. A move is either done completely, or
// refused without any change. Callers save an undo state before. Afterwards they update the shear lines
// and, if outer walls may have moved, the blocks.
#include <optional>
#include <string>

#include "building/structure/WStructure.h"
#include "common/text/FieldState.h"

struct LayoutDesignSettings;

// Limits and models for a move.
struct WallMoveRules {
  float leastLength = 0;  // the least length that a shortened wall may have
  // A wall segment that is added to join the old line with the new one is no shear wall if it is this short.
  float lineTolerance = 0;
  const WShearWall* standard = nullptr;  // model for added segments; null: the moved wall is the model
};
WallMoveRules GetWallMoveRules(const LayoutDesignSettings& settings);

// Check or do the move of a wall perpendicular to its line, to the plane at `coordinate`. Walls that end at this wall
// follow. A skew wall moves to the parallel line through `to`.
Refusal CanMoveAcross(const WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                      std::optional<WPoint> to = {});
Refusal MoveAcross(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                   std::optional<WPoint> to = {});

// Moves a wall as MoveAcross does, together with the joist areas that end at an outer wall, in programs where these
// follow. `removedAreas`: names of joist areas of which nothing is left.
Refusal MoveWithFloors(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                       std::optional<WPoint> to, std::vector<std::string>& removedAreas);

enum class WallEnd : int { Start = 0, End = 1 };
// Check or do the move of one end of a wall along its line, to `coordinate`. At a corner of the
// building the perpendicular wall moves instead.
Refusal CanMoveEnd(const WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules);
Refusal MoveEnd(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules);
Refusal MoveEndWithFloors(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules,
                          std::vector<std::string>& removedAreas);
// Moves one end of a skew wall to any point.
Refusal MoveEndToPoint(WStructure& structure, int wall, WallEnd end, const WPoint& point, const WallMoveRules& rules);

// Refuses the state of a wall and of all walls that it touches, if one of them lacks
// corners or length, or lies on another one.
Refusal CheckJoinedWalls(const WStructure& structure, int wall);

// Moves the edges of joist areas along with a wall on which they lie. Refused if two areas would overlap. `oldLine`:
// where the wall stood before. `removed`: gets the names of areas of which nothing is left.
Refusal ResizeJoistAreas(WStructure& structure, int wall, const WLine& oldLine, std::vector<std::string>& removed);
