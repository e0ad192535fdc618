#pragma once
// A tie-down run: a continuous rod through several floors at one place of a shear line. All runs are
// made anew from the walls after every change.
#include <vector>

#include "building/anchorage/WOverturningRestraint.h"

struct WTiedownSystem {
  // The wall and the place at which the run passes through one level. Level 1 is the lowest.
  struct Floor {
    int wall = -1;                 // index in the building's walls; -1: none
    int location = 0;              // 0: start of the wall; k: its opening k; number of openings + 1: end of the wall
    int side = 0;                  // 0: the rod is at the start of a segment of the wall; 1: at its end
    int kind = 7;                  // a TiedownPlace; 7: the run doesn't pass through this level
    int components = NoRestraint;  // id of the tie-down product
    float rodLength = 0;           // length that elongates under load
    float secondRodLength = 0;     // not used; stored in the file
  };

  int id = 0;
  float plane = 0;     // coordinate of the shear line
  float position = 0;  // position along the shear line
  int bottomFloor = 0, topFloor = 0;
  std::vector<Floor> floors;  // index: level - 1

  Floor& GetFloor(int level);               // returns the floor of this level; adds missing floors up to it
  const Floor* FindFloor(int level) const;  // null if the run has no such floor

  void Serialize(CArchive& archive);
};
