#pragma once
// The shear walls of a line on one level, for one design row and diaphragm. Steps use it to write their results.
#include "building/lateral/LateralRun.h"

struct LineCase {
  LateralRun& run;
  int line = -1, level = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  std::vector<int> walls = run.GetShearWalls(line, level);

  SegmentCase& At(int wall, int segment) const {
    return run.results.walls[static_cast<size_t>(wall)].segments[static_cast<size_t>(segment)].cases(row, diaphragm);
  }
};
