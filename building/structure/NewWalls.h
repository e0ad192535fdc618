#pragma once
// Draws, cuts, joins and deletes walls. New walls are added at the end of the list, so indices stay valid until a wall
// is deleted. Callers have to update the shear lines afterwards.
#include "building/structure/WStructure.h"
#include "common/text/FieldState.h"

// Adds a wall between two points that is built like `model`, which may come from a library. Returns its
// index, or -1 if the points are the same.
int AddWall(WStructure& structure, int level, const WPoint& from, const WPoint& to, const WShearWall& model);

// Cuts a wall in two at a coordinate along it. Returns the index of the new wall, which continues from there.
int SplitWall(WStructure& structure, int wall, float along);
// Removes the part of a wall between two coordinates along it. This leaves two walls, one or none.
void CutFromWall(WStructure& structure, int wall, float from, float to);

// The place of a wall that the user draws from one point to another.
struct NewWallPlace {
  WPoint from, to;  // ends of the wall in plan; `from` has the lower coordinates
  int partOf = -1;  // index of the wall of which this is a part, or -1
  bool skew = false;
};
enum class NoWallReason { None, TooShort, SkewNotAllowed, MeetsWalls, Outside, InOpening };
// Finds the place for a drawn wall. A wall that runs nearly along an axis is aligned with it. If the new wall lies on
// an existing one, ends near the ends of that wall are moved there. `thickness`: of the walls.
NoWallReason FindPlaceForWall(const WStructure& structure, int level, const WPoint& from, const WPoint& to,
                              float thickness, NewWallPlace& place);
// Gives a wall the construction of a standard wall, and its design group.
void BuildLike(WShearWall& wall, const WShearWall& standard);
// Adds a wall at this place and returns its index. It is built like `model`, or like the wall of which it is a part.
int DrawWall(WStructure& structure, int level, const NewWallPlace& place, const WShearWall& model);

// Joins walls that continue each other into the first one, with the openings of all and the hold-downs at the outer
// ends. Returns the new index of this wall, or -1 if no wall continues it.
int JoinWalls(WStructure& structure, std::vector<int> walls);
// Deletes a wall. In place of an exterior wall, the wall that continues it is extended, so that no gap is left. Returns
// false, and deletes nothing, if there is no wall to extend, or if an exterior wall would no longer end at any wall.
bool DeleteWall(WStructure& structure, int wall);
