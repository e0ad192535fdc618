#include "member/checks/openings/WebHoles.h"
#include "tests/member/Country.h"

namespace {

// A beam 16 in deep with a span of 200 in, on bearings of 4 in.
TEST(SmallOpenings, AreSmallBySizeAndPlace) {
  const Country us(REGION::USA);
  HoleSite web{HoleRuleSet::IndustrialGlulam, {{0, -2, 2}, {200, 198, 202}}, -2, 202, 16};
  web.isBeam = true;
  const struct {
    float x, size, centreHeight;
    bool small;
    const char* why;
  } cases[] = {{10, 1, 8, true, "tiny, 6 in from the support"}, {8, 1, 8, false, "closer to it"},
               {100, 1.5f, 8, true, "in the middle half"},      {30, 1.5f, 8, false, "in an end quarter"},
               {100, 1.6f, 8, false, "above 1.5 in"},           {100, 1, 3, false, "near the bottom"}};
  for (const auto& each : cases) {
    const DesignedHole hole{.x = each.x, .length = each.size, .height = each.size, .centreHeight = each.centreHeight};
    EXPECT_EQ(IsSmallOpening(web, hole, {}), each.small) << each.why;
  }
  const DesignedHole one{.x = 100, .length = 1, .height = 1, .centreHeight = 8};
  EXPECT_FALSE(IsSmallOpening(web, one, {{.x = 108, .length = 1, .height = 1}})) << "7 sizes from the next";
  for (const auto& [x, small] : {std::pair{113.0f, false}, {118.0f, true}})
    EXPECT_EQ(IsSmallOpening(web, one, {{.x = x, .length = 2, .height = 2}}), small) << "8 sizes of the larger one";

  // Near the top, a hole of more than 1 in is small only near the ends: from 8 sizes up to an eighth of the length.
  web.depth = 40;
  for (const auto& [x, small] : {std::pair{8.0f, false}, {12.0f, true}, {24.0f, true}, {25.0f, false}})
    EXPECT_EQ(IsSmallOpening(web, {.x = x, .length = 1.5f, .height = 1.5f, .centreHeight = 31.25f}, {}), small) << x;

  web.depth = 7.25f;
  web.isBeam = false;
  EXPECT_TRUE(IsSmallOpening(web, one, {})) << "a glulam joist counts 6.75 in beside it";
  web.rules = HoleRuleSet::Pemrose;
  EXPECT_FALSE(IsSmallOpening(web, one, {})) << "an I-joist 3.125 in, less than 4 sizes";
}

}  // namespace
