#pragma once
// Tests for the searches of a wall list:  walls.MatchIndices(WallWhere::OnLevel(2))  gives positions.
// Several properties at once are one lambda. Equality allows for rounding, order is exact.
#include <functional>

#include "building/walls/WShearWall.h"

namespace WallWhere {

using Test = std::function<bool(const WShearWall&)>;
Test OnLevel(int level);
Test Above(int level);
Test Below(int level);
Test Along(WLineOrientation orientation);
Test InPlane(float coordinate);
Test OnFace(WFaceIndex face);
Test IsInterior();
Test OfType(WallType type);
Test IsShearWall();
Test HasMaterial(SheathingMaterial material);  // on either side, as the next
Test HasClass(SheathingClass sheathing);
Test HasCornerAt(const WPoint& point, float tolerance);        // in plan; below 0: the usual tolerance
Test MeetsLine(const WPoint& point, const WPoint& direction);  // in plan
Test OverlapsAlong(const WQuadrilateral& wall);                // their extents along that wall; skew ones always
Test IsParallel(const WQuadrilateral& wall);
Test IsSquareTo(const WQuadrilateral& wall);

}  // namespace WallWhere

void SortByPosition(WWallArray& walls);  // by start
