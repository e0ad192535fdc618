#pragma once
// Tests for searching a list of walls: walls.MatchIndices(WallWhere::OnLevel(2)) returns indices. To test several
// properties at once, write a lambda. Coordinates count as equal if only rounding makes them differ.
#include <functional>

#include "building/walls/WShearWall.h"

namespace WallWhere {

using Test = std::function<bool(const WShearWall&)>;
Test OnLevel(int level);
Test OfType(WallType type);
Test IsShearWall();
// True if at least one side of the wall has sheathing of this class.
Test HasClass(SheathingClass sheathing);
Test OverlapsAlong(const WQuadrilateral& wall);  // true: both walls overlap along `wall`, or one of them is skew

}  // namespace WallWhere

void SortByPosition(WWallArray& walls);  // sorts by the start of each wall
