#pragma once
// Which openings an edit of the walls has left no room for.
#include <string>
#include <vector>

#include "building/structure/WStructure.h"

// "opening 2 of wall A-1 on level 1".
std::string DescribeOpening(const WShearWall& wall, int opening, int level);

// The openings as they are before an edit.
class OpeningsBefore {
 public:
  explicit OpeningsBefore(const WStructure& structure);
  std::string ListLost(const WStructure& structure) const;  // empty: none

 private:
  struct Opening {
    float start, end;  // along the wall
    std::string name;
  };
  struct Wall {
    const WShearWall* wall;
    std::vector<Opening> openings;
  };
  std::vector<Wall> walls_;
};
