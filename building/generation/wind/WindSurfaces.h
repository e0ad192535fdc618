#pragma once
// Finds the surfaces of a building on which the wind acts, cut where their height changes.
#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "building/blocks/FaceOutline.h"
#include "building/generation/wind/WWindLoad.h"
#include "building/structure/WStructure.h"

// A part of a building face. Heights are vertical and change linearly from start to end.
struct WindStrip {
  int level = 1;  // the level whose diaphragm takes the load
  int block = -1;
  Side side = Side::North;  // side of its block, and of the building, on which the strip lies
  float constant = 0;       // coordinate of the strip's plane in plan
  float start = 0, end = 0;
  std::array<float, 2> base{};    // elevation of the strip's lower edge, by WLoadEnd
  std::array<float, 2> height{};  // height from the lower to the upper edge
  WindTarget target = WindTarget::Wall;
  // The panel on the other side of the ridge, if both slopes are compared; see RoofPairs.h.
  const WRoofPanel* opposite = nullptr;
  std::vector<int> wallBlocks = {};        // if several blocks share the wall: all of them; the worst roof counts
  std::vector<int> crossing = {};          // the blocks in `wallBlocks` that overlap the block of the wall
  std::optional<float> countedSlope = {};  // roof slope in degrees that decides the pressure; empty: that of the block
  std::optional<float> facedSlope = {};    // for a roof behind another one: the slope that it faces there

  float GetBottom() const { return std::min(base[0], base[1]); }
  float GetTop() const { return std::max(base[0] + height[0], base[1] + height[1]); }
};

// Returns the parts of walls whose load goes to each diaphragm: the upper half of the walls
// below it, and the lower half of those above.
std::vector<WindStrip> FindWallStrips(const WStructure& structure);
// Returns gables and sloped roofs, each on the top storey of its block; flat roofs are left out. There is no gable
// where another block continues under the same roof, and of adjoining gables only the parts that project count.
// `isCut`: whether the parts of a panel inside other blocks are left out.
std::vector<WindStrip> FindRoofStrips(const WStructure& structure,
                                      const std::function<bool(const WRoofPanel&)>& isCut = {});
// Returns each flat roof twice: for wind along x and for wind along y. The height of such a strip is the depth of
// the roof, measured from the windward side.
std::vector<WindStrip> FindFlatRoofs(const WStructure& structure);
FaceOutline GetOutline(const WindStrip& strip);
// Returns the parts of a strip that the outlines don't cover.
std::vector<WindStrip> CutAway(const WindStrip& strip, const std::vector<FaceOutline>& covers);
// Returns the parts of a strip below an elevation, or above it.
std::vector<WindStrip> CutAtElevation(const WindStrip& strip, float elevation, bool below);
// Returns the exterior walls, each with the height of its storey.
std::vector<WindStrip> FindWalls(const WStructure& structure);
