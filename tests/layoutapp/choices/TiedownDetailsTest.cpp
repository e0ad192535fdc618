#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "layoutapp/choices/walls/TiedownDetails.h"
#include "tests/building/SmallBuilding.h"

namespace {

using namespace TiedownDetailsForm;

TEST(TiedownDetails, ShowTheRodOnEachFloorWithItsLimits) {
  const RegionScope usa(REGION::USA);
  SmallBuilding house(2);
  for (const int level : {1, 2}) {
    WOpeningSide& end = house.GetWall(WFaceIndex::South, level).ends[0];
    EXPECT_FALSE(FindTiedown(house.structure, end, level));
    end.restraint = EndRestraint::Tiedown;
  }
  house.Update();
  const auto open = [&](int level) {
    const WOpeningSide& end = house.GetWall(WFaceIndex::South, level).ends[0];
    return TiedownDetails(house.structure, *FindTiedown(house.structure, end, level));
  };
  TiedownDetails upper = open(2), lower = open(1);
  EXPECT_TRUE(FindField(upper.Describe(), TopTermination)->shown);
  EXPECT_FALSE(FindField(upper.Describe(), BottomExtension)->shown);
  EXPECT_TRUE(FindField(lower.Describe(), BottomExtension)->shown);

  const auto type = [&](int control, const char* text) {
    return upper.Apply(MakeEntry(*FindField(upper.Describe(), control), text)).has_value();
  };
  EXPECT_TRUE(type(EndStuds, "7") && type(EndStuds, "0") && type(Offset, "10") && type(Offset, "-1"));
  EXPECT_TRUE(type(BayWidth, "2") && type(BayWidth, "20") && type(TopTermination, "90"));
  EXPECT_FALSE(type(BayWidth, "12") || type(TopTermination, "84"));
  EXPECT_EQ(upper.GetEdit().configuration.topBayWidth, 12);
  EXPECT_FALSE(upper.Apply({.control = CopyToFloors, .checked = true}));
  EXPECT_EQ(upper.GetEdit().configuration.floorOption, WTiedownConfiguration::FloorOption::CopyToFloors);
}

}  // namespace
