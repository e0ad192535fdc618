#pragma once
// Finds openings that were lost because an edit of the walls left no room for them.
#include <string>
#include <vector>

#include "building/structure/WStructure.h"

// Returns a text like: opening 2 of wall A-1 on level 1.
std::string DescribeOpening(const WShearWall& wall, int opening, int level);

// Remembers the openings of a building before an edit.
class OpeningsBefore {
 public:
  explicit OpeningsBefore(const WStructure& structure);
  // Returns the names of the openings that the edit has removed, as a text for the
  // user. The text is empty if none are lost.
  std::string ListLost(const WStructure& structure) const;

 private:
  struct Opening {
    float start, end;  // where the opening starts and ends along the wall
    std::string name;
  };
  struct Wall {
    const WShearWall* wall;
    std::vector<Opening> openings;
  };
  std::vector<Wall> walls_;
};
