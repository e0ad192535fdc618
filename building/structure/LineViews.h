#pragma once
// What the elevation of a shear line shows.
#include "building/structure/WStructure.h"

struct ElevationBox {
  WPoint low, high;
};
// The box around the levels from `lowest` to `highest`, with the beams and columns on the line.
ElevationBox GetElevationBox(const WStructure& structure, const WShearLine& line, int lowest, int highest);
// Where exterior walls of the level below cross the line; on level 1 those of that level itself.
std::vector<float> GetCrossingCoordinates(const WStructure& structure, const WShearLine& line, int level);

// Skew walls stand on no line. They and all columns, as one.
WShearLine MakeSkewLine(const WStructure& structure);
