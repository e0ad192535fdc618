#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/ijoist/SquashBlocks.h"

namespace {

TEST(SquashBlocks, TypeFollowsFromLoadAndBearingLength) {
  const RegionScope us(REGION::USA);
  const struct {
    float load, length;
    const char* text;
  } cases[] = {{2600, 3.5f, "2x4/RB"}, {2601, 3.5f, "2x4"}, {3800, 5, "2x4"},    {4500, 3.5f, "Fail"},
               {4000, 5.5f, "2x6/RB"}, {4500, 5.5f, "2x6"}, {6000, 5.5f, "Fail"}};
  for (const auto& each : cases)
    EXPECT_EQ(SelectSquashBlocks(each.load, each.length).shortText, each.text) << each.load;
  EXPECT_NE(SelectSquashBlocks(4500, 3.5f).note.find("Point load > 3.8"), std::string::npos);
}

}  // namespace
