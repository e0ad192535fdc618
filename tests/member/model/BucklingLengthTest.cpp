#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/model/BucklingLength.h"
#include "member/results/MemberCodes.h"

namespace {

// A column of 16 ft. Its fixed base shortens the effective length to 0.8 x 192 = 153.6 in, but only over the whole
// height: between braces the column buckles over the distance between them.
TEST(BucklingLength, AFixedBaseActsOnTheWholeHeight) {
  using enum EndConditions;
  constexpr float height = 192;
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope scope(region);
    for (const auto& [ends, Ke, spacing, expected] : {std::tuple(FixedBase, 0.8f, LateralSupport::AtSupports, 153.6f),
                                                      {FixedBase, 0.8f, 96.0f, 96.0f},
                                                      {FixedBase, 0.8f, 153.5f, 153.5f},
                                                      {FixedBase, 0.8f, 153.7f, 153.6f},
                                                      {FixedBase, 0.8f, 191.9f, 153.6f},
                                                      {FixedBase, 0.8f, 192.0f, 153.6f},
                                                      {FixedBase, 0.8f, LateralSupport::Continuous, 0.0f},
                                                      {FixedBase, 1.0f, 96.0f, 96.0f},
                                                      {FixedBase, 0.7f, 96.0f, 67.2f},  // typed values stay
                                                      {Pinned, 0.8f, 96.0f, 76.8f},
                                                      {Pinned, 1.0f, 96.0f, 96.0f},
                                                      {FixedBaseFreeTop, 2.1f, 96.0f, 201.6f}})
      EXPECT_NEAR(FindBucklingLength(spacing, Ke, height, ends).GetProduct(), expected, 0.01f) << Ke << " " << spacing;
  }
}

}  // namespace
