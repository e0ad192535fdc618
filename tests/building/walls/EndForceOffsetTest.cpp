#include <gtest/gtest.h>

#include "building/walls/EndForceOffset.h"
#include "common/settings/layout/HolddownSettings.h"
#include "common/units/RegionScope.h"

TEST(EndForceOffset, IsAtTheBoltInTensionAndAtTheStudsInCompression) {
  RegionScope usa(REGION::USA);
  WOpeningSide end;
  WHolddown holddown;
  // The user hasn't entered the place of the bolt, so it is 1 in from the end studs.
  holddown.anchor = HolddownAnchor::Bolt;
  HolddownSettings settings;
  float studWidth = 1.5f;
  const auto offset = [&](bool compressed, bool proprietary = false) {
    return GetEndForceOffset({end, studWidth, &holddown, proprietary, compressed}, settings);
  };
  end.endStuds = 3;
  EXPECT_FLOAT_EQ(offset(false), 5.5f);
  EXPECT_FLOAT_EQ(offset(true), 2.25f);
  EXPECT_FLOAT_EQ(offset(false, true), 1.5f);
  studWidth = 2.5f;
  EXPECT_FLOAT_EQ(offset(false), 8.5f);
  EXPECT_FLOAT_EQ(offset(true), 3.75f);
  studWidth = 1.5f;
  end.endStuds = 0;  // 0 end studs count as two
  EXPECT_FLOAT_EQ(offset(false), 4);

  // If dead load alone holds the end down, the anchor bolt is 2 in from the studs, wherever the hold-down has its bolt.
  const auto withoutHolddown = [&](bool compressed) {
    holddown.boltCentreLine = 3;
    return GetEndForceOffset({end, studWidth, &holddown, false, compressed, true}, settings);
  };
  EXPECT_FLOAT_EQ(withoutHolddown(false), 5);
  EXPECT_FLOAT_EQ(withoutHolddown(true), 1.5f);

  // A tie-down rod stands in a bay that is 6 in wide, with three studs on one side of the bay and two on the other.
  end.restraint = EndRestraint::Tiedown;
  end.tiedown.endStudCount = 3, end.tiedown.farStudCount = 2, end.tiedown.bayWidth = 6;
  EXPECT_FLOAT_EQ(offset(false), 7.5f);
  EXPECT_FLOAT_EQ(offset(true), 12);

  settings.autoOffset = false;
  EXPECT_FLOAT_EQ(offset(true), 1.5f);
}
