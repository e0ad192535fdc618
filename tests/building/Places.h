#pragma once
#include <gtest/gtest.h>

#include "building/geometry/WPoint.h"
#include "common/units/RegionScope.h"

inline void ExpectNear(const WPoint& point, const WPoint& expected, float tolerance = 0.05f) {
  EXPECT_NEAR(point.x, expected.x, tolerance);
  EXPECT_NEAR(point.y, expected.y, tolerance);
  EXPECT_NEAR(point.z, expected.z, tolerance);
}

// The same shapes in either country's units, at the origin, 200 m away from it and on its negative side.
struct Place {
  REGION region;
  WPoint origin;
};
class Anywhere : public testing::TestWithParam<Place> {
 protected:
  RegionScope region{GetParam().region};
  WPoint At(float x, float y, float z = 0) const { return GetParam().origin + WPoint(x, y, z); }
};
// INSTANTIATE_TEST_SUITE_P(Places, Anywhere, AllPlaces()) once in each test program.
inline auto AllPlaces() {
  return testing::Values(Place{REGION::Canada, {0, 0, 0}}, Place{REGION::Canada, {200000, -200000, 3000}},
                         Place{REGION::Canada, {-5000, -3000, -100}}, Place{REGION::USA, {0, 0, 0}},
                         Place{REGION::USA, {-7874, 7874, 120}});
}
