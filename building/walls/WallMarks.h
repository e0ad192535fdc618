#pragma once
// Where drawings place marks, labels and dimensions of a wall.
#include <vector>

#include "building/walls/WShearWall.h"

// Returns the offset from the wall's line to the mark of one of its surfaces. `inner`: the surface towards the
// building, or the one at higher coordinates if the wall is interior.
WPoint GetSideMarkOffset(const WShearWall& wall, bool inner, float distance);
// Returns the offset from a place on the wall to the corner of a label of this size next to one of the wall's sides.
WPoint GetLabelOffset(const WShearWall& wall, const WPoint& size, int side);

struct WallDimension {
  WPoint from, to;
  float offset = 0;  // distance of the dimension line from the measured points
  bool ofOpening = false;
};
struct WallDimensionChoice {
  bool height = true, lengths = true, openings = true;
};
// Returns the dimensions for the elevation of a wall: its height, its segments, its openings, and the wall above and
// below each opening. `textHeight`: height of the labels in the drawing.
std::vector<WallDimension> GetElevationDimensions(const WShearWall& wall, const WallDimensionChoice& choice,
                                                  float textHeight);
