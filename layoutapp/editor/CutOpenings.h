#pragma once
// Openings that had to be cut, or removed, as their storey is too low for them. They get back what was entered when the
// storey is higher again, unless they were changed in the meantime.
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "building/structure/LevelGroups.h"

class CutOpenings {
 public:
  // The names of openings, for a message.
  struct Names {
    std::string lowered, lost;
  };
  // Gives the walls of these levels another height. Names the openings that are lower than before, or gone.
  Names SetWallHeight(WStructure& structure, const LevelRange& levels, float height);
  // After the walls of one level were copied to another, names the openings there that are lower than those below.
  std::string AddCopied(const WStructure& structure, int from, int to);
  // After any edit, forgets the openings that it changed. `findWall` returns the wall's new position, or -1.
  void FollowEdit(const WStructure& structure, const std::function<int(int wall)>& findWall);

 private:
  struct Opening {
    int wall = -1;               // position in the structure
    float start = 0, width = 0;  // along the wall
    float bottom = 0;            // above the floor
    float height = 0;            // as entered
    float wallHeight = 0;        // when it was entered
    float heightNow = 0;         // 0: there is no room for the opening
    std::array<WOpeningSide, 2> sides;
    bool excluded = false;
  };
  static Opening Describe(const WStructure& structure, int wall, const WOpening& opening);
  static int FindIn(const WShearWall& wall, const Opening& opening);
  Opening Recall(const Opening& now) const;
  static void Restore(WShearWall& wall, Opening& opening);

  std::vector<Opening> openings_;
};
