#pragma once
// Where drawings put what they say about a wall.
#include <vector>

#include "building/walls/WShearWall.h"

// From the wall's line to the mark of one of its surfaces: of an exterior wall towards the building or away from it, of
// an interior one towards high coordinates or low ones.
WPoint GetSideMarkOffset(const WShearWall& wall, bool inner, float distance);
// From a place on the wall to the corner of a label of this size that stands on one of its sides.
WPoint GetLabelOffset(const WShearWall& wall, const WPoint& size, int side);

struct WallDimension {
  WPoint from, to;
  float offset = 0;  // of the dimension line from these, to their side
  bool ofOpening = false;
};
struct WallDimensionChoice {
  bool height = true, lengths = true, openings = true;
};
// The dimensions of a wall's elevation: the height, the segments, the openings, and the wall above and below each of
// them. `textHeight`: of the drawing's labels.
std::vector<WallDimension> GetElevationDimensions(const WShearWall& wall, const WallDimensionChoice& choice,
                                                  float textHeight);
