#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/ijoist/reinforcement/ReinforcementStrength.h"
#include "tests/member/FirmJoists.h"

namespace {

TEST(Reinforcement, OfferedThicknessesAndKindsFollowTheMaterial) {
  const RegionScope canada(REGION::Canada);
  WReinforcement reinforcement;
  reinforcement.panel.kind = 2;  // a panel of OSB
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

TEST(Reinforcement, DiffersIfTheNailSpacingDiffers) {
  const RegionScope us(REGION::USA);
  WReinforcement a, b;
  EXPECT_FALSE(a.Differs(b));
  b.nailSpacing = 4;
  EXPECT_TRUE(a.Differs(b));
}

// An I-joist of 3-1/2 by 11-7/8 in that is reinforced by panels or by another I-joist. For a panel as deep as the
// joist, d² / 6 is 23.50 in² or 15 163 mm². Each ply of the joist has a bearing resistance of 2000 lb in the US, or
// 2000 N in Canada, on a length of 3-1/2 in.
struct Reinforced {
  Reinforced(ReinforcementKind kind, int thickness, float leverInches, float lengthInches = 48, int plies = 1)
      : piece{kind, thickness, lengthInches * inch, leverInches * inch} {
    DBSection ply;
    ply.b = 3.5f * inch;
    ply.d = 11.875f * inch;
    ply.Mr = 48000;
    ply.Vr = 1500;
    ply.EI = 5e8f;
    ply.K = IsUSA() ? 6.18f : 27.49f;
    ply.reinforcementMoment = {300, 280, 900};
    candidate.plies = plies;
    candidate.section = ply.ForPlies(plies);
  }
  operator ReinforcedJoist() const { return {candidate, joist, piece}; }
  float Bearing() const {
    return GetReinforcementBearingAddition(*this, 3.5f * inch, 2000.0f * static_cast<float>(candidate.plies));
  }

  const float inch = ToInternalLength(1, Imperial, Scale::Inch);
  Candidate candidate;
  DesignedJoist joist;
  ReinforcementPiece piece;
};

TEST(Reinforcement, EachRuleSetAgreesWithHandCalculations) {
  using enum JoistFirm;
  using enum ReinforcementKind;
  constexpr REGION US = REGION::USA, CA = REGION::Canada;
  const struct {
    JoistFirm firm;
    REGION region;
    ReinforcementKind kind;
    int thickness;
    float lever, length, moment, shear, bearing, stiffness;
  } cases[] = {
      // This firm lists resistances by the depth of the joist. A panel on the second side adds no shear resistance.
      {Tarnfeld, US, PanelOneSide, -1, 24, 48, 336 * 12, 736, 0, 8e7f},
      {Tarnfeld, US, PanelTwoSides, -1, 24, 48, 672 * 12, 736, 0, 16e7f},
      {Tarnfeld, CA, PanelOneSide, -1, 24, 48, 1023000, 7000, 0, 2.625e10f},
      // Moment: panel thickness 23/32 in x 23.50 in² x bending strength 260 psi, or 250 psi with two panels.
      // Bearing: 4800 lb per foot of bearing length.
      {Drumlett, US, PanelOneSide, -1, 24, 48, 4392, 774, 1400, 0},
      {Drumlett, US, PanelTwoSides24, -1, 24, 48, 8446, 1524, 2800, 0},
      {Drumlett, US, IJoist, -1, 24, 48, 48000, 1500, 2000, 0},
      // Shear: the lesser of the panel's bending strength, 23/32 x 600 x 23.50 / 24 in, and the resistance of
      // 4 nails, 4 x 66 lb x 2/3. Bearing: 0.94 x 2000 lb x panel thickness / 3-1/2 in, with a thickness of
      // 23/32 in in the US and 3/4 in in Canada.
      {Pemrose, US, PanelOneSide, -1, 24, 48, 3600, 422.3f, 386.1f, 0},
      {Pemrose, US, PanelTwoSides, -1, 6, 12, 6960, 2 * 176, 772.1f, 0},
      {Pemrose, US, IJoist, -1, 24, 48, 10800, 1500, 2000, 5e8f},
      {Pemrose, CA, PanelOneSide, -1, 24, 48, 300, 704.39f * 4.448222f, 402.9f, 0},
      // Shear in the US: strength 2/3 x 120 psi x 0.319 in x 11.875 in, times the panel's rigidity over that of the
      // joist, 68 000 x 0.625 x 11.875 / (0.15 x 6.18e6). In Canada: 7259 N x 0.5194.
      {Morvik, US, PanelOneSide, 3, 24, 48, 0, 165.0f, 0, 0},
      {Morvik, CA, PanelTwoSides, 3, 24, 48, 0, 3770, 0, 0},
      // Shear in the US: 16 nails x 66 lb x 2/3. Shear in Canada: the panel's bending
      // strength, 0.95 x 71 N/mm x 15 163 mm² / 609.6 mm.
      {Zelterra, US, PanelOneSide, -1, 12, 48, 4392, 704, 386.1f, 0},
      {Zelterra, CA, PanelOneSide, -1, 24, 48, 496230, 1677.7f, 335.7f, 0},
      {Zelterra, CA, PanelOneSide, -1, 5, 48, 496230, 4928, 335.7f, 0},  // shear: 16 nails x 462 N x 2/3
      // Moment: 1250 lb/ft / 12 x 23.50 in². Shear with a lever arm of 24 in: the moment / 24 in. Shear with a lever
      // arm of 5 in: the panel's shear strength, 120 psi x 0.298 in x 11.875 in x 2/3. Panels of 3/4 in have the
      // bending strength of 19/32 in, the greatest thickness that is listed.
      {Standard, US, PanelOneSide, 1, 24, 48, 2448.2f, 102.0f, 264.3f, 0},
      {Standard, US, PanelTwoSides, 1, 5, 48, 4896.4f, 2 * 283.1f, 264.3f, 0},
      {Standard, US, PanelOneSide, 5, 24, 48, 3231.6f, 134.65f, 391.2f, 0},
      {Standard, US, IJoist, -1, 24, 72, 48000, 1500, 2000, 5e8f},
      {Standard, CA, PanelOneSide, 3, 24, 48, 547382, 897.9f, 327.8f, 0}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    const RegionScope country(each.region);
    UseEditionOf(each.firm);
    const Reinforced one(each.kind, each.thickness, each.lever, each.length);
    EXPECT_NEAR(GetReinforcementMoment(one), each.moment, each.moment / 1000);
    EXPECT_NEAR(GetReinforcementShear(one).resistance, each.shear, each.shear / 1000);
    EXPECT_NEAR(one.Bearing(), each.bearing, each.bearing / 1000);
    EXPECT_FLOAT_EQ(GetReinforcementStiffness(one), each.stiffness);

    const Reinforced two(each.kind, each.thickness, each.lever, each.length, 2);
    EXPECT_FLOAT_EQ(GetReinforcementMoment(two), GetReinforcementMoment(one)) << "a piece is not doubled by a ply";
    EXPECT_LE(GetReinforcementShear(two).resistance, GetReinforcementShear(one).resistance);
    EXPECT_FLOAT_EQ(two.Bearing(), one.Bearing());
  }
}

// What two makers list by the depth of the joist. Shear resistances are in pounds or newtons.
TEST(Reinforcement, ResistancesByDepth) {
  using enum JoistFirm;
  using enum ReinforcementKind;
  enum Value { Shear, SupportShear, Moment, Stiffness };
  const std::vector<float> few = {9.5f, 11.875f, 14, 16}, many = {9.25f, 9.5f, 11.875f, 14, 16, 18};
  const struct {
    JoistFirm firm;
    REGION region;
    ReinforcementKind kind;
    Value value;
    std::vector<float> listed;
  } rows[] = {{Tarnfeld, REGION::USA, PanelOneSide, Shear, {633, 736, 736, 736}},
              {Tarnfeld, REGION::USA, PanelOneSide, Stiffness, {4.1e7f, 8e7f, 1.32e8f, 1.96e8f}},
              {Tarnfeld, REGION::Canada, PanelOneSide, Shear, {5800, 7000, 7000, 7000}},
              {Tarnfeld, REGION::Canada, PanelOneSide, Moment, {655000, 1023000, 1117000, 1117000}},
              {Tarnfeld, REGION::Canada, PanelOneSide, Stiffness, {1.344e10f, 2.625e10f, 4.302e10f, 6.422e10f}},
              {Drumlett, REGION::USA, PanelOneSide, Shear, {603, 619, 774, 912, 1043, 1173}},
              {Drumlett, REGION::USA, PanelOneSide24, Shear, {594, 610, 762, 899, 1027, 1156}},
              {Drumlett, REGION::USA, PanelOneSide, SupportShear, {239, 240, 251, 262, 274, 287}},
              {Drumlett, REGION::USA, PanelTwoSides, SupportShear, {463, 465, 487, 511, 536, 563}},
              {Drumlett, REGION::USA, IJoist, SupportShear, {625, 448, 451, 456, 462, 0}}};
  for (const auto& row : rows) {
    const RegionScope country(row.region);
    UseEditionOf(row.firm);
    Reinforced joist(row.kind, -1, 24);
    for (size_t i = 0; i < row.listed.size(); ++i) {
      joist.candidate.section.d = (row.listed.size() == few.size() ? few : many)[i] * joist.inch;
      const float found = row.value == Shear          ? GetReinforcementShear(joist).resistance
                          : row.value == SupportShear ? GetReinforcementSupportShear(joist)
                          : row.value == Moment       ? GetReinforcementMoment(joist)
                                                      : GetReinforcementStiffness(joist);
      EXPECT_NEAR(found, row.listed[i], row.listed[i] / 1000) << &row - rows << ", depth " << i;
    }
  }
}

TEST(Reinforcement, ChosenPanelsAndNailsChangeTheResistance) {
  const RegionScope us(REGION::USA);
  Reinforced panels(ReinforcementKind::PanelOneSide, 2, 5, 9);
  WReinforcement& entered = panels.joist.reinforcement;
  entered.panel.plies = 2;
  EXPECT_NEAR(GetReinforcementMoment(panels), 1.3f * 3231.6f, 1);
  entered.panel.structural1 = true;
  EXPECT_NEAR(GetReinforcementMoment(panels), 1.3f * 3231.6f, 1);

  const ReinforcementShear fourNails = GetReinforcementShear(panels);  // two rows of two nails, 6 in apart
  EXPECT_EQ(fourNails.mode, ReinforcementMode::Nailing);
  entered.nailSpacing = 4;
  EXPECT_NEAR(GetReinforcementShear(panels).resistance, 1.5f * fourNails.resistance, 0.1f);
  panels.piece.length = 48;
  EXPECT_NEAR(GetReinforcementShear(panels).resistance, 1.5f * 120 * 0.319f * 11.875f * 2 / 3, 0.1f);
}

// A nail of 3.76 mm through 15.5 mm of plywood, 48 mm deep in a flange with a gravity of 0.42: mode (d) of O86 12.9.4.2
// gives 20.2 x 3.76² (1.626 + 0.825) = 700 N, which is multiplied by 0.8. Two thirds of the six nails
// count: there are two rows, with nails 150 mm apart.
TEST(Reinforcement, NailsOfPanelsInCanada) {
  const RegionScope canada(REGION::Canada);
  Reinforced panel(ReinforcementKind::PanelOneSide, 3, 5, 9);
  panel.joist.reinforcement.nailDiameter = 3.76f;
  panel.joist.reinforcement.nailSpacing = 150;
  EXPECT_EQ(GetReinforcementShear(panel).mode, ReinforcementMode::Nailing);
  EXPECT_NEAR(GetReinforcementShear(panel).resistance, 6 * 0.8f * 700 * 2 / 3, 5);
}

TEST(Reinforcement, StrengthsFromTheEditionProfile) {
  const RegionScope us(REGION::USA);
  GetCustomer().reinforcementOfProfile = 1;
  const Reinforced panels(ReinforcementKind::PanelTwoSides, 2, 24);
  EXPECT_NEAR(GetReinforcementShear(panels).resistance, 13.235f * 301.625f / 4.448222f, 0.5f);
  EXPECT_NEAR(panels.Bearing(), 2 * 53.489f * 88.9f / 4.448222f, 0.5f);
}

TEST(Reinforcement, DepthAndSeriesInTheTablesOfAMaker) {
  const RegionScope us(REGION::USA);
  EXPECT_EQ(GetDepthIndex(11.9f, true), 2);
  EXPECT_EQ(GetDepthIndex(11.9f, false), 1);
  EXPECT_EQ(GetDepthIndex(20, true), 0);
  EXPECT_FALSE(GetDepthIndex(7.25f, true));
  Reinforced cutoff(ReinforcementKind::IJoist, -1, 24);
  for (const auto& [grade, pounds] : {std::pair{"40", 643}, {"60H", 451}, {"80U", 451}}) {
    cutoff.candidate.grade.name = grade;
    EXPECT_EQ(GetReinforcementSupportShear(cutoff), pounds) << grade;
  }
}

}  // namespace
