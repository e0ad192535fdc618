#pragma once
// A line in plan, along x or y, on which walls of any level resist lateral forces
// together. Shear lines are derived from the walls.
#include <string>
#include <vector>

#include "common/geometry/WLine.h"

// A shear line whose walls may lie in several parallel planes. GetConstant() returns the least coordinate of these
// planes. The line starts and ends with its walls.
struct WShearLine : WLine {
  using WLine::WLine;
  std::string name;                        // 1, 2 … for lines along y; A, B … for lines along x
  float farCoordinate = 0;                 // greatest coordinate of the planes of its walls
  std::vector<int> walls, beams, columns;  // indices in the structure's lists

  bool HoldsPlane(float coordinate) const { return GetConstant() <= coordinate && coordinate <= farCoordinate; }
};

// Returns the name of a line from its number, which starts at 1: 1, 2 … for lines along y, and
// A … Z, AA … ZZ, AAA … for lines along x.
std::string MakeLineName(WLineOrientation orientation, int number);
int FindLineOfWall(const std::vector<WShearLine>& lines, int wall);  // returns -1 if the wall is on no line
