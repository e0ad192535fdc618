#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/model/joist/WReinforcement.h"

namespace {

TEST(Reinforcement, FormFollowsTheMaterial) {
  const RegionScope canada(REGION::Canada);
  WReinforcement reinforcement;
  reinforcement.panel.kind = 2;  // OSB
  EXPECT_EQ(reinforcement.GetOfferedThicknesses(), (std::vector{0, 2, 4, 7, 10}));
  EXPECT_EQ(reinforcement.GetOfferedKinds().size(), 4u);
  EXPECT_EQ(reinforcement.RaiseBackSpanLength(), "") << "two feet from the start";

  reinforcement.iJoistCutoff = true;
  EXPECT_TRUE(reinforcement.GetOfferedThicknesses().empty());
  EXPECT_EQ(reinforcement.GetOfferedKinds().back(), ReinforcementKind::PanelOneSide);
  reinforcement.TakeKind(ReinforcementKind::PanelOneSide);
  EXPECT_EQ(reinforcement.kind, ReinforcementKind::IJoist);
  reinforcement.TakeKind(ReinforcementKind::PanelSidesUnknown);
  EXPECT_EQ(reinforcement.kind, ReinforcementKind::PanelSidesUnknown);
  EXPECT_NE(reinforcement.RaiseBackSpanLength().find("reset to 1220 mm"), std::string::npos);
  EXPECT_EQ(reinforcement.RaiseBackSpanLength(), "");
}

TEST(Reinforcement, DiffersInWhatWasChosen) {
  const RegionScope us(REGION::USA);
  WReinforcement a, b;
  EXPECT_FALSE(a.Differs(b));
  b.nailSpacing = 4;
  EXPECT_TRUE(a.Differs(b));
}

}  // namespace
