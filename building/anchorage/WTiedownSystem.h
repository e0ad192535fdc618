#pragma once
// A continuous rod that runs up through the floors at one place of a shear line. Which floors it joins follows from the
// walls: runs are made anew after every change.
#include <vector>

#include "building/anchorage/WOverturningRestraint.h"

struct WTiedownSystem {
  // Level 1 is the lowest.
  struct Floor {
    int wall = -1;                 // position in the building's walls
    int location = 0;              // 0 the wall's start, k its opening k, one more than its openings its end
    int side = 0;                  // of the opening: 0 after it, 1 before it
    int kind = 7;                  // of the place; 7 outside the run
    int components = NoRestraint;  // id of the products
    float rodLength = 0;           // that stretches
    float secondRodLength = 0;     // kept in the file
  };

  int id = 0;
  float plane = 0;     // coordinate of the shear line
  float position = 0;  // along it
  int bottomFloor = 0, topFloor = 0;
  std::vector<Floor> floors;  // by level - 1

  Floor& GetFloor(int level);               // makes the floors up to it
  const Floor* FindFloor(int level) const;  // null beyond the run

  void Serialize(CArchive& archive);
};
