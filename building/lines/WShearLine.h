#pragma once
// A line in plan, along x or y, on which walls of any level resist lateral forces together. Lines follow from the
// walls.
#include <string>
#include <vector>

#include "common/geometry/WLine.h"

// The constant coordinate is that of its lowest wall plane, the range that of its walls.
struct WShearLine : WLine {
  using WLine::WLine;
  std::string name;                        // 1, 2 … along y, A, B … along x
  float farCoordinate = 0;                 // of its highest wall plane
  std::vector<int> walls, beams, columns;  // positions in the structure's lists

  bool HoldsPlane(float coordinate) const { return GetConstant() <= coordinate && coordinate <= farCoordinate; }
};

// By number from 1: 1, 2 … of lines along y, A … Z, AA … ZZ, AAA … of lines along x.
std::string MakeLineName(WLineOrientation orientation, int number);
int FindLineOfWall(const std::vector<WShearLine>& lines, int wall);  // -1 for a wall on none
