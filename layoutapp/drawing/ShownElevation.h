#pragma once
// Finds what the elevation shows: a shear line or the selected walls, a range of levels, and one of
// the forces that the walls are designed for.
#include "building/lateral/ForceCase.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/drawing/DrawingInput.h"

// The design row and diaphragm of the forces that are shown.
struct ShownCase {
  DesignRow row = DesignRow::WindSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
};

struct ShownElevation {
  int line = -1;  // position in the structure's lines; -1: the walls are on no line
  // True: shows only the parts of the line that selected walls cover.
  bool ofPicked = false;
  int firstLevel = 1, lastLevel = 1;
  std::vector<int> walls;  // indices of the shown walls, by level and then by position along the line
  WLineOrientation orientation = WLineOrientation::ConstantY;  // orientation of the first shown wall

  bool IsEmpty() const { return walls.empty(); }
  bool IsOfOneLevel() const { return firstLevel == lastLevel; }
  int GetAlongAxis() const { return OtherAxis(orientation); }
};
ShownElevation FindElevation(const DrawingInput& input);

// Returns the side of the block that lies on the line, or None.
Side FindSideOnLine(const WBlock& block, const WShearLine& line);

// Returns the load case that the options of the view select. If the options ask for governing forces, returns the case
// that governs the design of this shear line on this level.
ShownCase FindShownCase(const DrawingInput& input, LoadDisplay::Group group, int line, int level);

// Returns the design of a wall for a case, or that of its line if the line is designed as
// one wall. Returns null if there is none.
const WallDesign* FindDesign(const BuildingDesignResults& results, int wall, ShownCase shown);
// Returns the most heavily used wall, whose values stand for all walls, as in the report. Returns the first
// one of equal ones, or -1 without a design.
int FindMostUsedWall(const BuildingDesignResults& results, const ShownElevation& elevation, ShownCase shown);
