// Tests into which stretches floors are divided by shear walls. All measures are in feet.
#include <gtest/gtest.h>

#include "building/structure/FloorStretches.h"
#include "common/units/RegionScope.h"

namespace {

struct Measures {
  float length = 0, width = 0;
  float GetRatio() const { return width > 0 ? length / width : 0; }
};

// A floor that is shown as it extends along x. The tests also mirror it, and turn it so that it extends along y.
struct FloorCase {
  const char* name;
  std::vector<PlanRect> floor;
  std::vector<HoldingWall> walls;
  Measures span, cantilever;  // those that are longest for their width; 0: there is none
};

FloorCase Mirror(FloorCase each) {
  for (PlanRect& part : each.floor) part = {{-part.high[0], part.low[1]}, {-part.low[0], part.high[1]}};
  for (HoldingWall& wall : each.walls) wall.place = -wall.place;
  return each;
}

FloorCase Turn(FloorCase each) {
  for (PlanRect& part : each.floor) {
    std::swap(part.low[0], part.low[1]);
    std::swap(part.high[0], part.high[1]);
  }
  return each;
}

void Check(FloorCase each, int axis) {
  const float foot = 12;
  for (PlanRect& part : each.floor)
    for (float* value : {&part.low[0], &part.low[1], &part.high[0], &part.high[1]}) *value *= foot;
  for (HoldingWall& wall : each.walls)
    for (float* value : {&wall.place, &wall.across[0], &wall.across[1]}) *value *= foot;
  Measures span, cantilever;
  for (const FloorStretch& stretch : FindFloorStretches(each.floor, axis, each.walls)) {
    const Measures found{stretch.GetLength() / foot, stretch.width / foot};
    Measures& worst = stretch.free ? cantilever : span;
    if (found.GetRatio() > worst.GetRatio()) worst = found;
  }
  EXPECT_NEAR(span.length, each.span.length, 0.01);
  EXPECT_NEAR(span.width, each.span.width, 0.01);
  EXPECT_NEAR(cantilever.length, each.cantilever.length, 0.01);
  EXPECT_NEAR(cantilever.width, each.cantilever.width, 0.01);
}

TEST(FloorStretches, ReachFromWallToWallAndAreAsWideAsTheirWidestPlace) {
  const RegionScope usa(REGION::USA);
  const PlanRect house{{0, 0}, {40, 30}};
  const HoldingWall west{0, {0, 30}}, east{40, {0, 30}};
  // A house of 20 x 40 ft with two wings of 50 x 12 ft and a court between them.
  const std::vector<PlanRect> twoWings{{{0, 0}, {20, 40}}, {{0, 0}, {70, 12}}, {{0, 28}, {70, 40}}};
  const HoldingWall besideCourt{20, {12, 28}}, endOfWing{70, {0, 12}}, endOfOther{70, {28, 40}};
  const FloorCase cases[] = {
      {"rectangle", {house}, {west, east}, {40, 30}, {}},
      {"rectangle with a wall in the middle", {house}, {west, {25, {0, 8}}, east}, {25, 30}, {}},
      {"rectangle with an open end", {house}, {west, {25, {0, 30}}}, {25, 30}, {15, 30}},
      {"end wall 11 in beyond the floor", {house}, {west, {40.92f, {0, 30}}}, {40, 30}, {}},
      {"wall 13 in beyond the floor", {house}, {west, {41.08f, {0, 30}}}, {}, {40, 30}},
      {"end wall of a wing, 11 in beyond its floor",
       {house, {{0, 0}, {58, 20}}, {{0, 25}, {80, 30}}},
       {west, {40, {20, 25}}, {58.92f, {0, 20}}, {80, {25, 30}}},
       {40, 5},
       {}},
      {"wing that is open at its end", {house, {{0, 0}, {58, 20}}}, {west, {40, {20, 30}}}, {40, 30}, {18, 20}},
      {"the same, without a wall of the house", {house, {{0, 0}, {58, 20}}}, {west}, {}, {58, 30}},
      {"wing without a wall between it and the house",
       {{{0, 0}, {24, 48}}, {{0, 0}, {122, 24}}},
       {{0, {0, 48}}, {122, {0, 24}}},
       {98, 24},
       {}},
      {"two wings with end walls", twoWings, {{0, {0, 40}}, besideCourt, endOfWing, endOfOther}, {50, 12}, {}},
      {"a cross wall in one wing doesn't hold the other",
       twoWings,
       {{0, {0, 40}}, besideCourt, {45, {0, 12}}, endOfWing, endOfOther},
       {50, 12},
       {}},
      {"the end wall of one wing doesn't hold the other",
       twoWings,
       {{0, {0, 40}}, besideCourt, endOfWing},
       {50, 12},
       {50, 12}},
      {"two wings with a gap of 1 ft between them",
       {{{0, 0}, {20, 25}}, {{0, 0}, {70, 12}}, {{0, 13}, {70, 25}}},
       {{0, {0, 25}}, {70, {0, 12}}, {70, {13, 25}}},
       {50, 12},
       {}},
      {"two wings with a gap of 10 in between them",
       {{{0, 0}, {20, 25}}, {{0, 0}, {70, 12}}, {{0, 12.83f}, {70, 25}}},
       {{0, {0, 25}}, {70, {0, 12}}, {70, {12.83f, 25}}},
       {70, 25},
       {}},
      {"hall that is wider at one place",
       {{{0, 0}, {90, 20}}, {{40, 0}, {50, 26}}},
       {{0, {0, 20}}, {90, {0, 20}}},
       {90, 26},
       {}},
      {"cantilever that gets narrower", {{{0, 0}, {10, 20}}, {{0, 0}, {24, 10}}}, {{0, {0, 20}}}, {}, {14, 10}},
      {"two blocks that overlap", {{{0, 0}, {25, 30}}, {{20, 0}, {40, 30}}}, {west, east}, {40, 30}, {}},
  };
  for (const FloorCase& each : cases) {
    SCOPED_TRACE(each.name);
    Check(each, 0);
    Check(Mirror(each), 0);
    Check(Turn(each), 1);
    Check(Turn(Mirror(each)), 1);
  }
}

}  // namespace
