#pragma once
// The surfaces of a building that the wind reaches, cut where their height changes.
#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "building/blocks/FaceOutline.h"
#include "building/generation/wind/WWindLoad.h"
#include "building/structure/WStructure.h"

// A stretch of a building face. Heights are vertical and change evenly from start to end.
struct WindStrip {
  int level = 1;  // whose diaphragm takes the load
  int block = -1;
  Side side = Side::North;  // of the block and of the building
  float constant = 0;       // the place of its plane in plan
  float start = 0, end = 0;
  std::array<float, 2> base{};    // elevation of its lower edge, by WLoadEnd
  std::array<float, 2> height{};  // above it
  WindTarget target = WindTarget::Wall;
  const WRoofPanel* opposite = nullptr;    // beyond the ridge, if the two are compared
  std::vector<int> wallBlocks = {};        // of a wall that runs on over several
  std::vector<int> crossing = {};          // of these, blocks drawn upon the ground of its own
  std::optional<float> countedSlope = {};  // of the roof, in degrees: not that of its block
  std::optional<float> facedSlope = {};    // of a roof behind another one: that which it faces there

  float GetBottom() const { return std::min(base[0], base[1]); }
  float GetTop() const { return std::max(base[0] + height[0], base[1] + height[1]); }
};

// Each storey's diaphragm takes the upper half of its walls and the lower half of those above.
std::vector<WindStrip> FindWallStrips(const WStructure& structure);
// Gables and sloped roofs, on the top storey of their block. Flat roofs have none.
// Gables where another block goes on under the same roof have none, and of those that stand against one another only
// what stands out counts. `isCut`: of which other panels what lies inside blocks is left out.
std::vector<WindStrip> FindRoofStrips(const WStructure& structure,
                                      const std::function<bool(const WRoofPanel&)>& isCut = {});
// Each for wind along x and along y. Their heights are how deep they are, from the side on.
std::vector<WindStrip> FindFlatRoofs(const WStructure& structure);
FaceOutline GetOutline(const WindStrip& strip);
// What of a strip the covers leave.
std::vector<WindStrip> CutAway(const WindStrip& strip, const std::vector<FaceOutline>& covers);
// What of a strip lies below an elevation, or above it.
std::vector<WindStrip> CutAtElevation(const WindStrip& strip, float elevation, bool below);
// Exterior walls of whole storeys.
std::vector<WindStrip> FindWalls(const WStructure& structure);
