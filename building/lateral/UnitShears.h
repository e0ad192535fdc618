#pragma once
// Finds the walls of a designed line, for drag struts, views and reports.
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

struct LinePlace {
  int line = -1, level = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
};

// Returns the positions of the line's shear walls, ordered by their start.
std::vector<int> GetShearWalls(const BuildingDesignResults& results, const LinePlace& place);
// Returns the most heavily used wall, the first one of several, or -1 if none is designed.
int FindGoverningWall(const BuildingDesignResults& results, const LinePlace& place);
