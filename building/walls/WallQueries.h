#pragma once
// Tests for searching a list of walls: walls.MatchIndices(WallWhere::OnLevel(2)) returns indices. To test several
// properties at once, write a lambda. Coordinates count as equal if only rounding makes them differ.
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
// True if at least one side of the wall has this sheathing.
Test HasMaterial(SheathingMaterial material);
Test HasClass(SheathingClass sheathing);
// True if the wall has a corner at this point in plan. `tolerance`: below 0 the usual one.
Test HasCornerAt(const WPoint& point, float tolerance);
Test MeetsLine(const WPoint& point, const WPoint& direction);  // true: the wall meets the line in plan
Test OverlapsAlong(const WQuadrilateral& wall);  // true: both walls overlap along `wall`, or one of them is skew
Test IsParallel(const WQuadrilateral& wall);
Test IsSquareTo(const WQuadrilateral& wall);

}  // namespace WallWhere

void SortByPosition(WWallArray& walls);  // sorts by the start of each wall
