#pragma once
// Walls are moved with all that meets them: a move is done, or refused and has changed nothing. Whoever calls these
// saves an undo state before and updates the shear lines afterwards.
#include <optional>

#include "building/structure/WStructure.h"
#include "common/text/FieldState.h"

struct BuildingDefaults;
struct LayoutDesignSettings;

// What a move is held to.
struct WallMoveRules {
  float leastLength = 0;    // of a wall that gets shorter
  float lineTolerance = 0;  // pieces up to this long between an old line and a new one resist nothing
};
WallMoveRules GetWallMoveRules(const LayoutDesignSettings& settings);

// Across its own line, to the plane at `coordinate`. `from`: the place that was dragged, for skew walls.
Refusal CanMoveAcross(const WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                      std::optional<WPoint> from = {});
Refusal MoveAcross(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                   std::optional<WPoint> from = {});

enum class WallEnd : int { Start = 0, End = 1 };
// One end along its line, to `coordinate`.
Refusal CanMoveEnd(const WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules);
Refusal MoveEnd(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules);
// One end of a skew wall, anywhere.
Refusal MoveEndToPoint(WStructure& structure, int wall, WallEnd end, const WPoint& point, const WallMoveRules& rules);

// Whether the walls that this one meets still stand as they should.
Refusal CheckJoinedWalls(const WStructure& structure, int wall);

// The joist areas that have an edge on the line of a wall, after that was moved from there: they follow it. Names those
// that are lost because nothing of them is left.
Refusal ResizeJoistAreas(WStructure& structure, int wall, const WLine& oldLine, std::vector<std::string>& removed);
