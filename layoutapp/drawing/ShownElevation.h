#pragma once
// What the elevation is of: a shear line or the walls that the user picked, on a range of levels, and which of their
// forces and designs it shows.
#include "building/lateral/ForceCase.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/drawing/DrawingInput.h"

// One of the forces that walls are designed for.
struct ShownCase {
  DesignRow row = DesignRow::WindSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
};

struct ShownElevation {
  int line = -1;          // position in the structure's lines; -1: these walls are on none
  bool ofPicked = false;  // the selected walls, and what stands within their length
  int firstLevel = 1, lastLevel = 1;
  std::vector<int> walls;                                      // by place along the line, on each level
  WLineOrientation orientation = WLineOrientation::ConstantY;  // of its first wall

  bool IsEmpty() const { return walls.empty(); }
  bool IsOfOneLevel() const { return firstLevel == lastLevel; }
  int GetAlongAxis() const { return OtherAxis(orientation); }
};
ShownElevation FindElevation(const DrawingInput& input);

Side FindSideOnLine(const WBlock& block, const WShearLine& line);  // of the block; none where none stands there

// By the options of the view; of the governing force of the line on the level where they ask for that.
ShownCase FindShownCase(const DrawingInput& input, LoadDisplay::Group group, int line, int level);

// The design of a wall for a case: its own, or that of the line that is designed as one. Null while it has none.
const WallDesign* FindDesign(const BuildingDesignResults& results, int wall, ShownCase shown);
// The wall that is used the most stands for the others, as in the report; of equal ones the first. -1 without a design.
int FindMostUsedWall(const BuildingDesignResults& results, const ShownElevation& elevation, ShownCase shown);
