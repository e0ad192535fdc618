#pragma once
// Remembers openings that were cut or removed because their storey became too low. If the storey becomes higher again,
// the openings get back their entered size, unless the user has changed them after they were cut.
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "building/structure/LevelGroups.h"

class CutOpenings {
 public:
  // Names of the openings that became lower, and of those that were removed, for a message.
  struct Names {
    std::string lowered, lost;
  };
  // Changes the height of the walls on these levels. Returns the names of openings that became lower or were removed.
  Names SetWallHeight(WStructure& structure, const LevelRange& levels, float height);
  // Remembers the openings that became lower or were lost when the walls of one level were copied to another. Returns
  // the names of the lower ones. Call this after copying.
  std::string AddCopied(const WStructure& structure, int from, int to);
  // Call this after any edit: forgets the openings that were changed.
  // `findWall` returns the new index of a wall, or -1.
  void FollowEdit(const WStructure& structure, const std::function<int(int wall)>& findWall);

 private:
  struct Opening {
    int wall = -1;               // index of the wall in the structure
    float start = 0, width = 0;  // position along the wall
    float bottom = 0;            // height of the lower edge above the floor
    float height = 0;            // height as the user entered it
    float wallHeight = 0;        // height of the wall when the opening was entered
    float heightNow = 0;         // present height; 0: the opening was removed, since there is no room for it
    std::array<WOpeningSide, 2> sides;
    bool excluded = false;
  };
  static Opening Describe(const WStructure& structure, int wall, const WOpening& opening);
  static int FindIn(const WShearWall& wall, const Opening& opening);
  Opening Recall(const Opening& now) const;
  static void Restore(WShearWall& wall, Opening& opening);

  std::vector<Opening> openings_;
};
