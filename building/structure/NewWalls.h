#pragma once
// Walls that are drawn, cut and joined. Positions in the list of walls stay right but for those of walls that go.
// Whoever calls these updates the shear lines afterwards.
#include "building/structure/WStructure.h"
#include "common/text/FieldState.h"

// A wall of the level between two places, built as the model is, which may come from a library. Its position; -1 when
// there is nothing between the places.
int AddWall(WStructure& structure, int level, const WPoint& from, const WPoint& to, const WShearWall& model);

// The wall ends at this place along it, and a new one goes on from there: its position.
int SplitWall(WStructure& structure, int wall, float along);
// Leaves of the wall what does not lie between two places along it: two walls, one, or none.
void CutFromWall(WStructure& structure, int wall, float from, float to);

// Where a wall stands that is drawn from one place to another.
struct NewWallPlace {
  WPoint from, to;  // in plan, the lower end first
  int partOf = -1;  // the wall that it takes this stretch from
  bool skew = false;
};
enum class NoWallReason { None, TooShort, SkewNotAllowed, MeetsWalls, Outside, InOpening };
// Walls that nearly run along an axis do, and ends near those of the wall below them meet them. `thickness`: of walls.
NoWallReason FindPlaceForWall(const WStructure& structure, int level, const WPoint& from, const WPoint& to,
                              float thickness, NewWallPlace& place);
// The wall gets the construction of a standard wall, and its design group.
void BuildLike(WShearWall& wall, const WShearWall& standard);
// Takes its construction from the model, or from the wall of which it was a part. Its position.
int DrawWall(WStructure& structure, int level, const NewWallPlace& place, const WShearWall& model);

// Into the first one, with the openings of all and the hold-downs of the outer ends. Its position afterwards; -1 when
// none of them continues another.
int JoinWalls(WStructure& structure, std::vector<int> walls);
// An exterior wall leaves no gap: the wall that continues it takes its place. False when there is none, and for an
// interior one at which an exterior wall ends.
bool DeleteWall(WStructure& structure, int wall);
