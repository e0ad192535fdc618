#pragma once
// Finds out what the elevation view of a shear line shows.
#include "building/structure/WStructure.h"

struct ElevationBox {
  WPoint low, high;
};
// Returns the box around the levels from `lowest` to `highest`, including the beams and columns on the line.
ElevationBox GetElevationBox(const WStructure& structure, const WShearLine& line, int lowest, int highest);
// Returns the coordinates at which exterior walls of the level below cross the line. On
// level 1 the walls of this level itself count.
std::vector<float> GetCrossingCoordinates(const WStructure& structure, const WShearLine& line, int level);
