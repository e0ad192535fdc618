// Checks the tables of CSA O86 for boards against a second copy.
#include <gtest/gtest.h>

#include "building/capacity/GypsumShare.h"
#include "building/capacity/NailSlip.h"
#include "building/capacity/PanelTables.h"
#include "building/capacity/SideStiffness.h"
#include "building/capacity/SideStrength.h"
#include "building/framing/ServiceFactors.h"
#include "building/framing/SheathingTables.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "tests/member/Country.h"

namespace {
using enum SheathingMaterial;

// Stiffness of panels in N/mm; 0: not checked, because the value isn't at hand.
constexpr struct {
  SheathingMaterial material;
  double thickness;  // mm
  int plies;         // number of plies; for OSB, the position of its mark in the list of panel marks
  double along, across, shear;
} Stiffness[] = {{DouglasFirPlywood, 7.5, 3, 70000, 24000, 4600},
                 {DouglasFirPlywood, 9.5, 3, 0, 0, 5500},
                 {DouglasFirPlywood, 12.5, 3, 0, 0, 6900},
                 {DouglasFirPlywood, 12.5, 4, 0, 0, 6900},
                 {DouglasFirPlywood, 12.5, 5, 0, 0, 6900},
                 {DouglasFirPlywood, 15.5, 4, 0, 0, 8400},
                 {DouglasFirPlywood, 15.5, 5, 0, 0, 8400},
                 {DouglasFirPlywood, 15.5, 6, 0, 0, 8400},
                 {DouglasFirPlywood, 18.5, 5, 0, 0, 9800},
                 {DouglasFirPlywood, 18.5, 6, 0, 0, 9800},
                 {DouglasFirPlywood, 18.5, 7, 0, 0, 9800},
                 {DouglasFirPlywood, 31.5, 8, 0, 0, 16000},
                 {DouglasFirPlywood, 31.5, 9, 0, 0, 16000},
                 {DouglasFirPlywood, 31.5, 10, 0, 0, 16000},
                 {DouglasFirPlywood, 31.5, 11, 0, 0, 16000},
                 {DouglasFirPlywood, 31.5, 12, 0, 0, 16000},
                 {SoftwoodPlywood, 7.5, 3, 55000, 24000, 3400},
                 {SoftwoodPlywood, 9.5, 3, 55000, 28000, 4300},
                 {SoftwoodPlywood, 12.5, 3, 81000, 39000, 5700},
                 {SoftwoodPlywood, 12.5, 4, 0, 0, 5700},
                 {SoftwoodPlywood, 12.5, 5, 0, 0, 5700},
                 {SoftwoodPlywood, 15.5, 4, 59000, 75000, 7100},
                 {SoftwoodPlywood, 15.5, 5, 0, 0, 7100},
                 {SoftwoodPlywood, 15.5, 6, 0, 0, 7100},
                 {SoftwoodPlywood, 18.5, 5, 83000, 69000, 8600},
                 {SoftwoodPlywood, 18.5, 6, 0, 0, 8600},
                 {SoftwoodPlywood, 18.5, 7, 0, 0, 8600},
                 {SoftwoodPlywood, 20.5, 5, 100000, 89000, 9500},
                 {SoftwoodPlywood, 20.5, 6, 0, 0, 9500},
                 {SoftwoodPlywood, 20.5, 7, 0, 0, 9500},
                 {SoftwoodPlywood, 20.5, 8, 0, 0, 9500},
                 {SoftwoodPlywood, 22.5, 6, 130000, 69000, 10000},
                 {SoftwoodPlywood, 22.5, 7, 0, 0, 10000},
                 {SoftwoodPlywood, 22.5, 8, 0, 0, 10000},
                 {SoftwoodPlywood, 22.5, 9, 0, 0, 10000},
                 {SoftwoodPlywood, 25.5, 7, 120000, 98000, 12000},
                 {SoftwoodPlywood, 25.5, 8, 0, 0, 12000},
                 {SoftwoodPlywood, 25.5, 9, 0, 0, 12000},
                 {SoftwoodPlywood, 25.5, 10, 0, 0, 12000},
                 {SoftwoodPlywood, 31.5, 12, 150000, 120000, 0},
                 {Osb, 9.5, 1, 0, 0, 9000},
                 {Osb, 9.5, 2, 0, 0, 10000},
                 {Osb, 11, 0, 0, 0, 11000},
                 {Osb, 12, 0, 55000, 36000, 11000},
                 {Osb, 15, 0, 56000, 36000, 11000},
                 {Osb, 18, 0, 75000, 44000, 12000},
                 {Osb, 22, 10, 99000, 55000, 0},
                 {Osb, 28.5, 11, 108000, 61000, 20000}};

// Strength of gypsum board in kN/m, with fasteners at 200, 150 and 100 mm, without and with
// blocking. Other rows of the table aren't at hand.
constexpr double Gypsum[3][2] = {{1.2, 1.4}, {1.4, 1.7}, {1.6, 2.1}};
// Strength before 2014 of panels of 7.5 mm in kN/m, with nails of 2.84 mm at 150, 100, 75 and 50
// mm. Other rows of the table aren't at hand.
constexpr double ThinnestPanel[] = {4.9, 7.3, 9.5, 12.2};

// Strength factors for panels without blocking. Columns: studs at 300, 400, 500 and 600 mm. Rows: fasteners at 150
// and at 300 mm in the middle of the panels.
constexpr double LooseEdges[2][4] = {{1, 0.8, 0.6, 0.5}, {0.8, 0.6, 0.5, 0.4}};

// Slip of nails before 2014 in mm, under 300 to 1000 N, for nails of 2.84, 3.25 and 3.66 mm; 0: beyond the table.
constexpr double Slip[3][8] = {{0.23, 0.38, 0.60, 0.95, 1.49, 0, 0, 0},
                               {0.15, 0.23, 0.32, 0.44, 0.61, 0.85, 1.17, 0},
                               {0.12, 0.18, 0.25, 0.33, 0.43, 0.57, 0.74, 0.98}};

// By species, before 2014: the factor for framing, and the resistance of nails of 2 to 4 in to withdrawal, in N/mm.
constexpr const char* Species[] = {"D.Fir-L", "Hem-Fir", "S-P-F", "Northern"};
constexpr double Framing[] = {1, 0.9, 0.8, 0.7};
constexpr double Withdrawal[4][11] = {{8.0, 8.0, 8.3, 8.3, 9.0, 9.0, 9.0, 9.9, 9.9, 10.8, 12.5},
                                      {7.0, 7.0, 7.2, 7.2, 7.8, 7.8, 7.8, 8.6, 8.6, 9.4, 10.9},
                                      {5.7, 5.7, 5.9, 5.9, 6.4, 6.4, 6.4, 7.0, 7.0, 7.7, 8.9},
                                      {3.8, 3.8, 4.0, 4.0, 4.3, 4.3, 4.3, 4.7, 4.7, 5.1, 6.0}};

// Factors for nails by moisture when the wall is made and when it is used: for lateral loads, and for withdrawal.
constexpr struct {
  bool madeDry, usedDry;
  double lateral, withdrawal;
} Service[] = {{false, false, 0.67, 0.4}, {false, true, 0.8, 0.4}, {true, false, 0.67, 0.67}, {true, true, 1, 1}};

// The most that gypsum board may resist, in percent of the force on the storey, from the lowest storey up. Each row is
// for a number of storeys in the building, from 1 to 6.
constexpr double GypsumShares[6][6] = {
    {80}, {60, 80}, {40, 60, 80}, {40, 40, 60, 80}, {25, 25, 40, 40, 60}, {25, 25, 40, 40, 60, 60}};

class O86Walls : public testing::Test {
 protected:
  static SheathingSide MakeSide(SheathingMaterial material, float thickness, float edge, float field = 150) {
    SheathingSide side;
    side.sheathing.material = material;
    side.sheathing.thickness = thickness;
    side.fastening = {
        .kind = FastenerKind::CommonNail, .size = 10, .blocked = true, .edgeSpacing = edge, .fieldSpacing = field};
    return side;
  }
  Country canada_{REGION::Canada};
  LayoutDesignSettings settings_;
};

TEST_F(O86Walls, PanelStiffness) {
  for (const auto& [material, thickness, plies, along, across, shear] : Stiffness) {
    SCOPED_TRACE(testing::Message() << "clause 9, material " << static_cast<int>(material) << ", " << thickness
                                    << " mm, " << plies);
    ISheathing panel{.material = material, .thickness = static_cast<float>(thickness)};
    if (material == Osb)
      panel.panelMark = plies;
    else
      panel.plies = plies - 2;
    const SheathingStiffness found = FindSheathingStiffness(panel);
    if (along > 0) {
      EXPECT_EQ(found.along, static_cast<float>(along));
      EXPECT_EQ(found.across, static_cast<float>(across));
    }
    if (shear > 0) EXPECT_EQ(FindPanelRigidity(panel), static_cast<float>(shear));
  }
  EXPECT_EQ(GetPanelShearStiffness({.material = GypsumBoardTypeX}), 7000.0f) << "11.7.1, gypsum board";
  EXPECT_FLOAT_EQ(GetSlipFactor(), 0.0025f) << "11.7.1.2: 0.0025 H en";
  const ISheathing plywood{
      .material = SoftwoodPlywood, .thickness = 12.5f, .orientation = SheathingOrientation::Horizontal};
  const auto getResistance = [&](bool dry) { return GetPanelBuckling(plywood, 6000, 2400, dry).value().resistance; };
  EXPECT_FLOAT_EQ(getResistance(false), 0.8f * getResistance(true)) << "table 9.4.2, KS of wet plywood";
}

TEST_F(O86Walls, TabulatedStrength) {
  constexpr float gypsumSpacings[] = {200, 150, 100}, spacings[] = {150, 100, 75, 50};
  for (int i = 0; i < 3; ++i)
    for (const bool blocked : {false, true}) {
      SheathingSide side = MakeSide(GypsumBoardTypeX, 12.5f, gypsumSpacings[i]);
      side.fastening.blocked = blocked;
      EXPECT_NEAR(FindGypsumShear(side, 400).value(), Gypsum[i][blocked], 1e-5)
          << "gypsum board, fasteners at " << gypsumSpacings[i] << (blocked ? ", blocked" : "");
      const SideDesign design = GetSideStrength(side, 400, {.settings = settings_, .framingGravity = 0.42f});
      EXPECT_FLOAT_EQ(design.capacity, 0.7f * design.tableValue) << "11.5.4, phi of gypsum board";
    }
  for (int i = 0; i < 4; ++i) {
    SheathingSide side = MakeSide(SoftwoodPlywood, 7.5f, spacings[i]);
    side.fastening.size = 6;
    EXPECT_NEAR(FindPanelShear2009(side).value(), ThinnestPanel[i], 1e-5)
        << "table 9.5.1A of 2009, nails at " << spacings[i];
  }
}

// Power-driven nails may be thinner than common nails, down to 0.8 of the diameter of a common nail.
TEST_F(O86Walls, LeastDiameterOfPowerDrivenNailsBefore2014) {
  for (const float diameter : {2.2f, 2.3f}) {
    SheathingSide side = MakeSide(SoftwoodPlywood, 7.5f, 150);
    side.fastening.kind = FastenerKind::PowerDrivenNail;
    side.fastening.customDiameter = diameter;
    EXPECT_EQ(FindPanelShear2009(side).has_value(), diameter > 0.8f * 2.84f)
        << "table 9.5.1A of 2009, nails of " << diameter;
  }
}

// A panel has to be at least 2.5 times as thick as the diameter of its nails. Before 2019, the factor was 3.
TEST_F(O86Walls, LeastThicknessOfPanelsForTheirNails) {
  for (const auto& [edition, least] : {std::pair{2014, 3.0f}, {2019, 2.5f}}) {
    settings_.o86Edition = edition;
    for (const float factor : {0.99f, 1.01f}) {
      const SheathingSide side = MakeSide(Osb, factor * least * 3.33f, 150);
      EXPECT_EQ(GetSideStrength(side, 400, {.settings = settings_, .framingGravity = 0.42f}).thinPanel, factor < 1)
          << "12.9.2 of " << edition << ", panel of " << least << " diameters";
    }
  }
}

TEST_F(O86Walls, FactorsOfUnblockedPanels) {
  constexpr float studs[] = {300, 400, 500, 600};
  const SideConditions conditions{.settings = settings_, .framingGravity = 0.42f};
  for (int i = 0; i < 4; ++i)
    for (const bool wide : {false, true}) {
      SheathingSide side = MakeSide(Osb, 12, 150, wide ? 300 : 150);
      side.fastening.blocked = false;
      EXPECT_NEAR(GetSideStrength(side, studs[i], conditions).unblockedFactor, LooseEdges[wide][i], 1e-5)
          << "table 11.4.3, studs at " << studs[i] << (wide ? ", wide field" : "");
    }
}

TEST_F(O86Walls, SlipAndWithdrawalOfNailsBefore2014) {
  constexpr float diameters[] = {2.84f, 3.25f, 3.66f};
  for (int nail = 0; nail < 3; ++nail)
    for (int i = 0; i < 8; ++i) {
      const float load = 100 * static_cast<float>(i + 3);
      const NailSlip found = GetCanadianNailSlip(diameters[nail], load, true, 2009);
      EXPECT_EQ(found.outOfTable, Slip[nail][i] == 0) << "9.7 of 2009, " << diameters[nail] << " mm, " << load << " N";
      if (Slip[nail][i] > 0)
        EXPECT_NEAR(found.slip, Slip[nail][i], 1e-5) << "9.7 of 2009, " << diameters[nail] << " mm, " << load << " N";
    }

  settings_.o86Edition = 2009;
  settings_.moisture.fill(0.1f);
  for (int species = 0; species < 4; ++species) {
    WWallStud stud;
    ASSERT_TRUE(stud.SetSpecies(Species[species]));
    EXPECT_NEAR(GetFramingFactor(stud.data.product), Framing[species], 1e-5) << "Jsp of 2009, " << Species[species];
    for (int length = 0; length < 11; ++length) {
      SheathingSide side = MakeSide(DouglasFirPlywood, 7.5f, 150);
      side.fastening.size = length + 6;
      const float most = GetCladdingStrength(side, 400, {}, stud.data.product, settings_).withdrawalCapacity;
      EXPECT_NEAR(most / 0.6 / std::min(GetPenetration(side), stud.data.product.GetSection()->d),
                  Withdrawal[species][length], 0.01)
          << "10.9.5 of 2009, " << Species[species] << ", row " << length;
    }
  }
}

TEST_F(O86Walls, ServiceConditions) {
  for (const auto& [madeDry, usedDry, lateral, withdrawal] : Service) {
    SCOPED_TRACE(testing::Message() << "table 12.1, made " << (madeDry ? "dry" : "wet") << ", used "
                                    << (usedDry ? "dry" : "wet"));
    EXPECT_NEAR(GetNailServiceFactor(usedDry, madeDry, NailStrength::Lateral), lateral, 1e-5);
    EXPECT_NEAR(GetNailServiceFactor(usedDry, madeDry, NailStrength::Withdrawal), withdrawal, 1e-5);
  }
  settings_.moisture.fill(0.25f);
  EXPECT_EQ(GetBearingFactors(settings_).moisture, 0.67f) << "table 6.4.2, KScp";
  EXPECT_EQ(GetServiceStiffness(settings_).studs, 0.94f) << "table 6.4.2, KSE";
  EXPECT_EQ(GetServiceStiffness(settings_).panels, 0.85f) << "table 9.4.2, KS of stiffness";
}

TEST_F(O86Walls, ShareOfTheForceThatGypsumBoardMayResist) {
  for (int levels = 1; levels <= 6; ++levels)
    for (int level = 1; level <= levels; ++level)
      EXPECT_FLOAT_EQ(GetGypsumShareLimit(level, levels), static_cast<float>(GypsumShares[levels - 1][level - 1]))
          << "11.8.8, storey " << level << " of " << levels;
}
}  // namespace
