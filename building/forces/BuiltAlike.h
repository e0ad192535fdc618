#pragma once
// Finds designs that have to end with one construction. A wall is built once for all its forces, and
// walls made from one standard wall stay alike.
#include <vector>

#include "building/lateral/LateralRun.h"

struct DesignPlace {
  int wall = -1;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
};
inline WallDesign& At(LateralRun& run, const DesignPlace& place) {
  return run.results.walls[place.wall].designs(place.row, place.diaphragm);
}
inline const WallDesign& At(const LateralRun& run, const DesignPlace& place) {
  return run.results.walls[place.wall].designs(place.row, place.diaphragm);
}

std::vector<std::vector<DesignPlace>> GetDesignsBuiltAlike(const LateralRun& run);
// Gives all designs at `places` one construction. Each wall keeps its own treatment of openings.
void BuildAlike(LateralRun& run, const std::vector<DesignPlace>& places, const WallConstruction& construction);
