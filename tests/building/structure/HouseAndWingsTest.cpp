#include <gtest/gtest.h>

#include <algorithm>

#include "building/structure/HouseAndWings.h"
#include "tests/member/Country.h"

namespace {

// `outline`: the largest rectangles that fit into a plan. `parts`: the house and the wings that a person would see in
// the plan. Recesses with a depth of up to 4 belong to the house.
TEST(HousesAndWings, AreSeparatedWhereAWingMeetsTheHouse) {
  struct Case {
    const char* name;
    std::vector<PlanRect> outline, parts;
  };
  for (const Case& each :
       {Case{"T", {{{0, 0}, {48, 36}}, {{16, -10}, {28, 36}}}, {{{0, 0}, {48, 36}}, {{16, -10}, {28, 0}}}},
        {"L", {{{0, 0}, {40, 28}}, {{0, -12}, {12, 28}}}, {{{0, -12}, {12, 0}}, {{0, 0}, {40, 28}}}},
        {"garage 2 further in", {{{0, 0}, {40, 28}}, {{0, 2}, {64, 26}}}, {{{0, 0}, {40, 28}}, {{40, 2}, {64, 26}}}},
        {"entry 3 deep", {{{0, 3}, {40, 30}}, {{0, 0}, {15, 30}}, {{25, 0}, {40, 30}}}, {{{0, 0}, {40, 30}}}},
        {"entry 6 deep",
         {{{0, 6}, {40, 30}}, {{0, 0}, {15, 30}}, {{25, 0}, {40, 30}}},
         {{{0, 0}, {15, 6}}, {{0, 6}, {40, 30}}, {{25, 0}, {40, 6}}}},
        {"towers", {{{0, 0}, {10, 10}}, {{20, 0}, {30, 10}}}, {{{0, 0}, {10, 10}}, {{20, 0}, {30, 10}}}}}) {
    SCOPED_TRACE(each.name);
    std::vector<PlanRect> found = FindHouseAndWings({true, each.outline}, 4);
    std::ranges::sort(found, {}, &PlanRect::low);
    EXPECT_EQ(found, each.parts);
  }
}

}  // namespace
