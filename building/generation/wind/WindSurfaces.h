#pragma once
// The surfaces of a building that the wind reaches, cut where their height changes.
#include "building/generation/wind/WWindLoad.h"
#include "building/structure/WStructure.h"

// A stretch of a building face. Heights are vertical and change evenly from start to end.
struct WindStrip {
  int level = 1;  // whose diaphragm takes the load
  int block = -1;
  int side = 0;        // of the block and of the building
  float constant = 0;  // the place of its plane in plan
  float start = 0, end = 0;
  float base = 0;                 // elevation of its lower edge
  std::array<float, 2> height{};  // by WLoadEnd
  WindTarget target = WindTarget::Wall;
};

// Each storey's diaphragm takes the upper half of its walls and the lower half of those above.
std::vector<WindStrip> FindWallStrips(const WStructure& structure);
// Gables and sloped roofs, on the top storey of their block. Flat roofs have none.
std::vector<WindStrip> FindRoofStrips(const WStructure& structure);
// Exterior walls of whole storeys.
std::vector<WindStrip> FindWalls(const WStructure& structure);
