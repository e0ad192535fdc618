#include "member/checks/ijoist/WebHoles.h"
#include "tests/member/Country.h"

namespace {

// 16 in deep over 200 in, on bearings of 4 in.
TEST(SmallOpenings, AreSmallBySizeAndPlace) {
  const Country us(REGION::USA);
  const JoistWeb web{{{0, -2, 2}, {200, 198, 202}}, -2, 202, 16, 1.5f, true};
  const struct {
    float x, size, centreHeight;
    bool small;
    const char* why;
  } cases[] = {{10, 1, 0, true, "tiny, 6 in from the support"}, {8, 1, 0, false, "closer to it"},
               {100, 1.5f, 0, true, "in the middle half"},      {30, 1.5f, 0, false, "in an end quarter"},
               {100, 1.6f, 0, false, "above 1.5 in"},           {100, 1, 3, false, "near the bottom"}};
  for (const auto& each : cases) {
    const DesignedHole hole{.x = each.x, .length = each.size, .height = each.size, .centreHeight = each.centreHeight};
    EXPECT_EQ(IsSmallOpening(web, hole, {}), each.small) << each.why;
  }
  const std::vector<DesignedHole> pair{{.x = 100, .length = 1, .height = 1}, {.x = 108, .length = 1, .height = 1}};
  EXPECT_FALSE(IsSmallOpening(web, pair[0], pair)) << "7 sizes from the next";
}

}  // namespace
