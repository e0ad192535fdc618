#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/ijoist/Reinforcement.h"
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

// Plies 2.5 in wide that bear 2000 lb each.
TEST(Reinforcement, AddsTheSameToOnePlyAndToTwo) {
  const RegionScope us(REGION::USA);
  DBSection ply;
  ply.b = 2.5f;
  ply.d = 11.875f;
  ply.Mr = 48000;
  ply.Vr = 1500;
  const ReinforcementPiece cutoff{ReinforcementKind::IJoist}, panel{ReinforcementKind::PanelOneSide, 4};
  const float onPanel = 0.94f * 2000 * WSSheathing::GetStandardThickness(panel.thicknessIndex) / 2.5f;
  for (const int plies : {1, 2}) {
    Candidate joist;
    joist.plies = plies;
    joist.section = ply.ForPlies(plies);
    const float bearing = 2000 * static_cast<float>(plies);
    EXPECT_FLOAT_EQ(GetReinforcementMoment(joist, cutoff), 48000) << plies;
    EXPECT_FLOAT_EQ(GetReinforcementShear(joist, {}, cutoff, 24, 72).resistance, 1500) << plies;
    EXPECT_FLOAT_EQ(GetReinforcementBearing(joist, cutoff, bearing), 2000) << plies;
    EXPECT_FLOAT_EQ(GetReinforcementBearing(joist, panel, bearing), onPanel) << plies;
  }
}

}  // namespace
