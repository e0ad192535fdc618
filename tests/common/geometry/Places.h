#pragma once
#include <gtest/gtest.h>

#include "common/geometry/WPoint.h"
#include "common/units/RegionScope.h"

inline void ExpectNear(const WPoint& point, const WPoint& expected, float tolerance = 0.05f) {
  EXPECT_NEAR(point.x, expected.x, tolerance);
  EXPECT_NEAR(point.y, expected.y, tolerance);
  EXPECT_NEAR(point.z, expected.z, tolerance);
}

// The country and the origin of the shapes that a test uses. Each test runs in the units of both countries: at the
// origin, 200 m away from it, and at negative coordinates.
struct TestSite {
  REGION region;
  WPoint origin;
};
class Anywhere : public testing::TestWithParam<TestSite> {
 protected:
  RegionScope region{GetParam().region};
  WPoint At(float x, float y, float z = 0) const { return GetParam().origin + WPoint(x, y, z); }
};
// Returns the places at which each test of `Anywhere` runs. Each test program needs this line once:
// INSTANTIATE_TEST_SUITE_P(Places, Anywhere, AllPlaces())
inline auto AllPlaces() {
  return testing::Values(TestSite{REGION::Canada, {0, 0, 0}}, TestSite{REGION::Canada, {200000, -200000, 3000}},
                         TestSite{REGION::Canada, {-5000, -3000, -100}}, TestSite{REGION::USA, {0, 0, 0}},
                         TestSite{REGION::USA, {-7874, 7874, 120}});
}
