#pragma once
// Unit shears of a designed line, for drag struts, views and reports. Force per length, stored units.
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

struct LinePlace {
  int line = -1, level = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
};

// Positions of the shear walls, by their start.
std::vector<int> GetShearWalls(const BuildingDesignResults& results, const LinePlace& place);
// The wall that is used the most; of equal ones the first. -1 without a design.
int FindGoverningWall(const BuildingDesignResults& results, const LinePlace& place);
