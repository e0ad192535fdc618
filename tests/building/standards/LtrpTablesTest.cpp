// Checks the tables of the LTRP for boards against a second copy.
#include <gtest/gtest.h>

#include "building/capacity/NailSlip.h"
#include "building/capacity/PanelTables.h"
#include "building/capacity/SideStiffness.h"
#include "building/framing/ServiceFactors.h"
#include "building/lateral/SheathedLength.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/RegionScope.h"

namespace {
using enum SheathingMaterial;
using FastenerKind::CasingNail, FastenerKind::CommonNail, FastenerKind::CoolerNail, FastenerKind::CoolerNailsOfTwoPlies,
    FastenerKind::DrywallScrew, FastenerKind::GalvanisedNail, FastenerKind::GaugeNail, FastenerKind::GypsumNail,
    FastenerKind::RoofingNail;

// Table 4.3A: nominal strength in lb/ft with nails at 6, 4, 3 and 2 in, and Ga in kips/in for OSB and for plywood.
struct Panel {
  SheathingMaterial material;
  double thickness;  // inches
  int nail;          // size in d (8 for 8d); for fibreboard, the position in the list of roofing nails
  double strength[4], gaOsb[4], gaPlywood[4];
};
constexpr Panel Panels[] = {
    {StructuralI, 5 / 16., 6, {560, 840, 1090, 1430}, {13, 18, 23, 35}, {10, 13, 16, 22}},
    {StructuralI, 3 / 8., 8, {645, 1010, 1290, 1710}, {19, 24, 30, 43}, {14, 17, 20, 24}},
    {StructuralI, 7 / 16., 8, {715, 1105, 1415, 1875}, {16, 21, 27, 40}, {13, 16, 19, 24}},
    {StructuralI, 15 / 32., 8, {785, 1205, 1540, 2045}, {14, 18, 24, 37}, {11, 14, 17, 23}},
    {StructuralI, 15 / 32., 10, {950, 1430, 1860, 2435}, {22, 29, 36, 51}, {16, 20, 22, 28}},
    {StructuralSheathing, 5 / 16., 6, {505, 755, 980, 1260}, {13, 18, 24, 37}, {9.5, 12, 14, 18}},
    {StructuralSheathing, 3 / 8., 6, {560, 840, 1090, 1430}, {11, 15, 20, 32}, {8.5, 11, 13, 17}},
    {StructuralSheathing, 3 / 8., 8, {615, 895, 1150, 1485}, {17, 25, 31, 45}, {12, 15, 17, 20}},
    {StructuralSheathing, 7 / 16., 8, {670, 980, 1260, 1640}, {15, 22, 28, 42}, {11, 14, 17, 21}},
    {StructuralSheathing, 15 / 32., 8, {730, 1065, 1370, 1790}, {13, 19, 25, 39}, {10, 13, 15, 20}},
    {StructuralSheathing, 15 / 32., 10, {870, 1290, 1680, 2155}, {22, 30, 37, 52}, {14, 17, 19, 23}},
    {StructuralSheathing, 19 / 32., 10, {950, 1430, 1860, 2435}, {19, 26, 33, 48}, {13, 16, 18, 22}},
    {PlywoodSiding, 5 / 16., 6, {390, 590, 770, 1010}, {}, {13, 16, 17, 21}},
    {PlywoodSiding, 3 / 8., 8, {450, 670, 870, 1150}, {}, {16, 18, 20, 22}},
    {Fibreboard, 1 / 2., 1, {0, 475, 645, 730}, {}, {0, 4, 5, 5.5}},
    {Fibreboard, 25 / 32., 2, {0, 475, 645, 730}, {}, {0, 4, 5, 5.5}}};

// Panels that have the strength of a row of `Panels`: thicker ones, and those over gypsum board (table 4.3B).
constexpr struct {
  bool overGypsum;
  SheathingMaterial material;
  double thickness;
  int nail, row;
} PanelsAsOthers[] = {{false, StructuralI, 19 / 32., 10, 4},
                      {false, StructuralI, 23 / 32., 12, 4},
                      {false, StructuralSheathing, 23 / 32., 12, 11},
                      {false, PlywoodSiding, 3 / 8., 6, 12},
                      {true, StructuralI, 5 / 16., 8, 0},
                      {true, StructuralI, 3 / 8., 10, 3},
                      {true, StructuralI, 7 / 16., 10, 3},
                      {true, StructuralI, 15 / 32., 10, 3},
                      {true, StructuralI, 19 / 32., 10, 3},
                      {true, StructuralI, 23 / 32., 12, 3},
                      {true, StructuralSheathing, 5 / 16., 8, 5},
                      {true, StructuralSheathing, 3 / 8., 8, 6},
                      {true, StructuralSheathing, 3 / 8., 10, 9},
                      {true, StructuralSheathing, 7 / 16., 10, 9},
                      {true, StructuralSheathing, 15 / 32., 10, 9},
                      {true, StructuralSheathing, 19 / 32., 10, 9},
                      {true, StructuralSheathing, 23 / 32., 12, 9},
                      {true, PlywoodSiding, 5 / 16., 8, 12},
                      {true, PlywoodSiding, 3 / 8., 10, 13}};

// Table 4.3C: distances of the studs, and of the fasteners along edges and in the
// field, in inches; strength in lb/ft, and Ga.
constexpr struct {
  SheathingMaterial material;
  double thickness;
  FastenerKind fastener;
  int size;
  bool blocked;
  float studs, edge, field;
  double strength, ga;
} Boards[] = {{WireLathAndPlaster, 7 / 8., GaugeNail, 2, false, 16, 6, 6, 360, 9},
              {GypsumLathAndPlaster, 7 / 8., GypsumNail, 13, false, 16, 5, 5, 200, 5.5},
              {GypsumSheathing2x8, 1 / 2., GalvanisedNail, 11, false, 16, 4, 4, 150, 4},
              {GypsumSheathing4x8, 1 / 2., GalvanisedNail, 11, false, 16, 7, 7, 200, 5.5},
              {GypsumSheathing4x8, 1 / 2., GalvanisedNail, 11, true, 24, 4, 4, 350, 8.5},
              {GypsumSheathing4x8, 5 / 8., CoolerNail, 6, true, 16, 4, 7, 400, 9.5},
              {GypsumWallboard, 1 / 2., CoolerNail, 5, false, 24, 7, 7, 150, 4},
              {GypsumWallboard, 1 / 2., CoolerNail, 5, false, 24, 4, 4, 220, 6},
              {GypsumWallboard, 1 / 2., CoolerNail, 5, false, 16, 7, 7, 200, 5.5},
              {GypsumWallboard, 1 / 2., CoolerNail, 5, false, 16, 4, 4, 250, 6.5},
              {GypsumWallboard, 1 / 2., CoolerNail, 5, true, 16, 7, 7, 250, 6.5},
              {GypsumWallboard, 1 / 2., CoolerNail, 5, true, 16, 4, 4, 300, 7.5},
              {GypsumWallboard, 1 / 2., DrywallScrew, 6, false, 16, 8, 12, 120, 3.5},
              {GypsumWallboard, 1 / 2., DrywallScrew, 6, true, 16, 4, 16, 320, 8},
              {GypsumWallboard, 1 / 2., DrywallScrew, 6, true, 24, 4, 12, 310, 8},
              {GypsumWallboard, 1 / 2., DrywallScrew, 6, true, 16, 8, 12, 140, 4},
              {GypsumWallboard, 1 / 2., DrywallScrew, 6, true, 16, 6, 12, 180, 5},
              {GypsumWallboard, 5 / 8., CoolerNail, 6, false, 24, 7, 7, 230, 6},
              {GypsumWallboard, 5 / 8., CoolerNail, 6, false, 24, 4, 4, 290, 7.5},
              {GypsumWallboard, 5 / 8., CoolerNail, 6, true, 16, 7, 7, 290, 7.5},
              {GypsumWallboard, 5 / 8., CoolerNail, 6, true, 16, 4, 4, 350, 8.5},
              {GypsumWallboard, 5 / 8., DrywallScrew, 6, false, 16, 8, 12, 140, 4},
              {GypsumWallboard, 5 / 8., DrywallScrew, 6, true, 16, 8, 12, 180, 5},
              {GypsumWallboard2Ply, 5 / 8., CoolerNailsOfTwoPlies, 6, true, 16, 9, 7, 500, 11}};

// Table C4.2.2A: Gvtv in lb/in for span ratings 24/0, 24/16, 32/16, 40/20, 48/24 and W24. Rows:
// plywood with 3, 4 and 5 plies, then OSB.
constexpr double Gvtv[2][4][6] = {{{32500, 35000, 35000, 37000, 40500, 32500},
                                   {42500, 45500, 45500, 48000, 52500, 42500},
                                   {41500, 44500, 44500, 47500, 51000, 41500},
                                   {77500, 83500, 83500, 88500, 96000, 77500}},
                                  {{25000, 27000, 27000, 28500, 31000, 25000},
                                   {32500, 35000, 35000, 37000, 40500, 32500},
                                   {37500, 40500, 40500, 43000, 46500, 37500},
                                   {77500, 83500, 83500, 88500, 96000, 77500}}};

// Table C4.2.2D: greatest load on a nail in lb; divisor and exponent of its slip, in dry and in green framing.
constexpr struct {
  int nail;
  double most, dry, dryPower, green, greenPower;
} Slip[] = {{6, 180, 456, 3.144, 434, 2.314},
            {8, 220, 616, 3.018, 857, 1.869},
            {10, 260, 769, 3.276, 977, 1.894},
            {12, 260, 769, 3.276, 977, 1.894}};

// Table 3.2.1: panels under wind pressure over two spans. Nominal lb/ft2 with studs at 12, 16 and 24 in, with the
// strength axis of the panel perpendicular to the studs and along them. Then the allowed bending (lb in/ft) and planar
// shear (lb/ft) of panels with these ratings. 0 mm: plywood that isn't sold in Canada.
constexpr struct {
  bool osb;
  int rating;
  double thickness, millimetres, nominal[2][3], bending[2], shear;  // strength 0: not in the table
} AcrossWind[] = {{false, 2, 15 / 32., 12.5, {{625, 355, 155}}, {370}, 165},
                  {false, 0, 3 / 8., 9.5, {{425, 240, 105}, {90, 50, 30}}, {250, 54}, 155},
                  {false, 1, 7 / 16., 0, {{540, 305, 135}, {110, 60, 35}}, {320, 64}, 165},
                  {true, 0, 3 / 8., 9.5, {{425, 240, 105}, {90, 50, 30}}, {300, 97}, 155},
                  {true, 1, 7 / 16., 11, {{540, 305, 135}, {110, 60, 35}}, {385, 115}, 165},
                  {true, 2, 15 / 32., 12, {{625, 355, 155}, {155, 90, 45}}, {445, 165}, 180},
                  {true, 3, 19 / 32., 15, {{955, 595, 265}, {255, 145, 75}}, {750, 270}, 195},
                  {true, 4, 23 / 32., 18, {{1160, 840, 395}, {455, 255, 115}}, {1000, 405}, 220}};

SheathingSide MakeSide(SheathingMaterial material, double thickness, FastenerKind kind, int size, float edge,
                       float field) {
  SheathingSide side;
  side.sheathing.material = material;
  side.sheathing.thickness = static_cast<float>(thickness);
  side.sheathing.orientation = SheathingOrientation::Vertical;
  side.fastening = {.kind = kind, .size = size, .blocked = true, .edgeSpacing = edge, .fieldSpacing = field};
  return side;
}

void ExpectPanel(const Panel& row, SheathingSide side, const char* table) {
  constexpr float spacings[] = {6, 4, 3, 2};
  // With studs at up to 16 in, thin panels count as thicker ones, so the studs of wood panels are 24 in apart.
  const float studs = row.material == Fibreboard ? 16 : 24;
  for (const bool osb : {false, true})
    for (int i = 0; i < 4; ++i) {
      if (row.strength[i] == 0 || (osb && row.gaOsb[i] == 0)) continue;
      side.fastening.edgeSpacing = spacings[i];
      side.sheathing.variant = osb;
      SCOPED_TRACE(testing::Message() << table << ", material " << static_cast<int>(row.material) << ", "
                                      << side.sheathing.thickness << " in, " << side.fastening.size << "d at "
                                      << spacings[i] << " in" << (osb ? ", OSB" : ""));
      const std::optional<PublishedShear> found = FindUsUnitShear(side, studs);
      ASSERT_TRUE(found);
      EXPECT_NEAR(found->wind * 2, row.strength[i], 0.01);
      EXPECT_NEAR(found->seismic * 2.8, row.strength[i], 0.01);
      if (found->stiffness > 0) EXPECT_NEAR(found->stiffness, (osb ? row.gaOsb : row.gaPlywood)[i], 1e-4) << "Ga";
    }
}

class Ltrp : public testing::Test {
 protected:
  RegionScope us_{REGION::USA};
};

TEST_F(Ltrp, StrengthOfWoodPanels) {
  const auto getKind = [](SheathingMaterial material) {
    return material == Fibreboard ? RoofingNail : material == PlywoodSiding ? CasingNail : CommonNail;
  };
  for (const Panel& row : Panels) {
    const SheathingSide side = MakeSide(row.material, row.thickness, getKind(row.material), row.nail, 4, 6);
    ExpectPanel(row, side, "table 4.3A");
    EXPECT_GT(FindUsUnitShear(side, 16)->stiffness, 0) << "table 4.3A, Ga";
  }
  for (const auto& [overGypsum, material, thickness, nail, row] : PanelsAsOthers) {
    SheathingSide side = MakeSide(material, thickness, getKind(material), nail, 6, 6);
    side.sheathing.underlayThickness = overGypsum ? 0.5f : 0;
    ExpectPanel(Panels[row], side, overGypsum ? "table 4.3B" : "table 4.3A");
  }
}

// Checks the strength in each row of the table. With fewer fasteners or studs than
// the row asks for, the strength is lower.
TEST_F(Ltrp, StrengthOfOtherBoards) {
  for (const auto& row : Boards) {
    SCOPED_TRACE(testing::Message() << "table 4.3C, row " << &row - Boards + 1);
    SheathingSide side = MakeSide(row.material, row.thickness, row.fastener, row.size, row.edge, row.field);
    side.fastening.blocked = row.blocked;
    const std::optional<PublishedShear> found = FindUsUnitShear(side, row.studs);
    ASSERT_TRUE(found);
    EXPECT_NEAR(found->wind * 2, row.strength, 0.01);
    EXPECT_NEAR(found->seismic * 2.8, row.strength, 0.01);
    EXPECT_NEAR(found->stiffness, row.ga, 1e-4) << "Ga";
    const auto getStrength = [](const SheathingSide& changed, float studs) {
      const std::optional<PublishedShear> value = FindUsUnitShear(changed, studs);
      return value ? value->wind * 2 : 0;
    };
    EXPECT_LT(getStrength(side, row.studs + 1), row.strength) << "studs";
    for (float INailing::*spacing : {&INailing::edgeSpacing, &INailing::fieldSpacing}) {
      SheathingSide wider = side;
      wider.fastening.*spacing += 1;
      EXPECT_LT(getStrength(wider, row.studs), row.strength) << "spacing";
    }
    side.fastening.blocked = false;
    if (row.blocked) EXPECT_LT(getStrength(side, row.studs), row.strength) << "loose edges";
  }
  SheathingSide staggered = MakeSide(GypsumLathAndPlaster, 7 / 8., GypsumNail, 13, 5, 5);
  staggered.sheathing.variant = true;
  EXPECT_NEAR(FindUsUnitShear(staggered, 16)->wind * 2, 360, 0.01) << "table 4.3C, staggered lath";
  EXPECT_NEAR(FindUsUnitShear(staggered, 16)->stiffness, 9, 1e-4) << "table 4.3C, Ga of staggered lath";
}

// Checks the strength factor of slender segments by height to length. It depends on whether the segments share the
// force of a line by stiffness or by strength.
TEST_F(Ltrp, StrengthFactorsOfSlenderSegments) {
  for (const auto& [material, ratio, byStiffness, byStrength] : {std::tuple{StructuralI, 2.0f, 1.0f, 1.0f},
                                                                 {StructuralI, 3.0f, 0.875f, 2 / 3.0f},
                                                                 {StructuralI, 3.5f, 0.8125f, 2 / 3.5f},
                                                                 {Fibreboard, 1.0f, 1.0f, 1.0f},
                                                                 {Fibreboard, 2.0f, 0.91f, 0.55f},
                                                                 {Fibreboard, 3.5f, 0.775f, 0.9f / 3.5f + 0.1f},
                                                                 {GypsumWallboard, 2.0f, 1.0f, 1.0f}})
    for (const ForceSharing sharing : {ForceSharing::ByStiffness, ForceSharing::ByCapacity}) {
      LayoutDesignSettings settings;
      settings.distribution = sharing;
      settings.distributeInLine = true;
      const SheathingSide side = MakeSide(material, 0.5, CommonNail, 8, 6, 6);
      EXPECT_NEAR(GetSlendernessFactor(side, 32, 32 * ratio, settings),
                  sharing == ForceSharing::ByStiffness ? byStiffness : byStrength, 1e-5)
          << "4.3.3.4.1 and 4.3.4.2, material " << static_cast<int>(material) << ", h/b " << ratio;
    }
}

TEST_F(Ltrp, ServiceConditions) {
  for (const auto& [range, dry, wet] : {std::tuple{0, 1.0f, 1.0f}, {1, 0.8f, 0.7f}, {2, 0.7f, 0.5f}}) {
    EXPECT_EQ(GetTemperatureFactor(true, range), dry) << "TQR table 11.3.4, Ct of range " << range;
    EXPECT_EQ(GetTemperatureFactor(false, range), wet) << "TQR table 11.3.4, Ct of range " << range << ", wet";
  }
  EXPECT_EQ(GetNailServiceFactor(false, true, NailStrength::Lateral), 0.7f) << "TQR table 11.3.3, CM";
  EXPECT_EQ(GetNailServiceFactor(false, true, NailStrength::Withdrawal), 0.25f) << "TQR table 11.3.3, CM";
  LayoutDesignSettings settings;
  settings.moisture.fill(0.25f);
  EXPECT_EQ(GetBearingFactors(settings).moisture, 0.67f) << "TQR table 4A, CM of Fc perpendicular";
  EXPECT_EQ(GetServiceStiffness(settings).studs, 0.9f) << "TQR table 4A, CM of E";
  EXPECT_EQ(GetServiceStiffness(settings).panels, 0.85f) << "TQR 9.3.3, CM of G";
}

TEST_F(Ltrp, PanelStiffness) {
  for (int grade = 0; grade < 2; ++grade)
    for (int plies = 0; plies < 4; ++plies)
      for (int rating = 0; rating < 6; ++rating) {
        ISheathing panel{
            .material = static_cast<SheathingMaterial>(grade), .thickness = 0.46875f, .spanRating = rating};
        panel.variant = plies == 3;
        if (!panel.variant) panel.plies = plies + 1;
        EXPECT_FLOAT_EQ(*GetPanelShearStiffness(panel), static_cast<float>(Gvtv[grade][plies][rating]))
            << "table C4.2.2A, grade " << grade << ", row " << plies << ", rating " << rating;
      }
  EXPECT_EQ(GetPanelShearStiffness({.material = PlywoodSiding}), 25000.0f) << "table C4.2.2B, siding";
  EXPECT_EQ(GetPanelShearStiffness({.material = Fibreboard}), 25000.0f) << "table C4.2.2B, fibreboard";
  EXPECT_EQ(GetPanelShearStiffness({.material = GypsumWallboard}), 40000.0f) << "table C4.2.2B, gypsum board";
  EXPECT_FLOAT_EQ(GetSlipFactor(), 0.75f / 12) << "C4.3.2-1: 0.75 h en";
}

TEST_F(Ltrp, NailSlip) {
  for (const auto& row : Slip)
    for (const bool dry : {true, false}) {
      SCOPED_TRACE(testing::Message() << "table C4.2.2D, " << row.nail << "d, " << (dry ? "dry" : "green"));
      const auto get = [&](double load, bool structuralOne) {
        return GetUsNailSlip(row.nail, static_cast<float>(load), dry, structuralOne).value();
      };
      const double slip =
          dry ? std::pow(row.most / row.dry, row.dryPower) : std::pow(row.most / row.green, row.greenPower);
      EXPECT_NEAR(get(row.most, true).slip, slip, 1e-5 * slip);
      EXPECT_NEAR(get(row.most, false).slip, 1.2 * slip, 1e-5 * slip) << "other grades";
      const double half = dry ? std::pow(0.5, row.dryPower) : std::pow(0.5, row.greenPower);
      EXPECT_NEAR(get(row.most / 2, true).slip, slip * half, 1e-5 * slip) << "power";
      EXPECT_FALSE(get(row.most, true).outOfTable);
      EXPECT_TRUE(get(row.most + 1, true).outOfTable);
    }
}

// Returns the allowed wind pressure in lb/ft2 on a panel over two spans of `span` inches.
// The nominal value is 2.56 times as much.
double GetAllowed(double bending, double shear, double span) {
  return std::min(96 * bending / (span * span), 19.2 * shear / (span - 1.5));
}

// Returns the nominal wind pressure in lb/ft2 on a panel with studs at 12, 16, 19.2 and 24 in. The table has no column
// for 19.2 in. The value for 19.2 in follows from the columns for 16 and 24 in, by the square of the span.
std::array<double, 4> GetNominal(const double (&table)[3], double bending, double shear) {
  const auto limit = [&](double value, double span) {
    return std::min(value, 2.56 * GetAllowed(bending, shear, span));
  };
  const double at16 = limit(table[1], 16), at24 = limit(table[2], 24);
  return {limit(table[0], 12), at16, std::floor(std::min(at16 / 1.44, at24 * 1.5625)), at24};
}

TEST_F(Ltrp, StrengthOfPanelsUnderWindPressure) {
  constexpr float studs[] = {12, 16, 19.2f, 24};
  for (const auto& row : AcrossWind)
    for (const bool along : {false, true}) {
      if (row.bending[along] == 0) continue;
      ISheathing panel{.material = StructuralSheathing, .thickness = static_cast<float>(row.thickness)};
      panel.spanRating = row.rating;
      panel.variant = row.osb;
      panel.orientation = along ? SheathingOrientation::Vertical : SheathingOrientation::Horizontal;
      const std::array<double, 4> nominal = GetNominal(row.nominal[along], row.bending[along], row.shear);
      for (size_t i = 0; i < nominal.size(); ++i)
        EXPECT_NEAR(FindWindStrength(panel, studs[i]).value(), nominal[i], std::max(0.5, 0.006 * nominal[i]))
            << "table 3.2.1, rating " << row.rating << (along ? ", along" : "") << ", studs at " << studs[i];
    }
}

// Checks the factored strength under wind pressure, in kPa, by O86. It is 0.95 x 1.15 of the specified strength, which
// is 1.6 times the allowed US value. It is at most 0.8 of the nominal US value for panels with the same rating.
TEST(O86Cladding, StrengthOfPanelsUnderWindPressure) {
  const RegionScope canada(REGION::Canada);
  constexpr double psf = 0.04788;
  constexpr int marks[] = {1, 3, 4, 5, 7};
  constexpr float studs[] = {300, 400, 500, 600};
  for (const auto& row : AcrossWind)
    for (const bool along : {false, true}) {
      // Vertical plywood has no strength in Canada.
      if (row.bending[along] == 0 || (!row.osb && (along || row.millimetres == 0))) continue;
      ISheathing panel{.material = row.osb ? Osb : DouglasFirPlywood, .thickness = static_cast<float>(row.millimetres)};
      panel.panelMark = marks[row.rating];
      panel.orientation = along ? SheathingOrientation::Vertical : SheathingOrientation::Horizontal;
      const std::array<double, 4> nominal = GetNominal(row.nominal[along], row.bending[along], row.shear);
      for (size_t i = 0; i < nominal.size(); ++i) {
        const double specified = 1.6 * GetAllowed(row.bending[along], row.shear, studs[i] / 25.4),
                     strength = std::min(0.95 * 1.15 * specified, 0.8 * nominal[i]) * psf;
        EXPECT_NEAR(FindWindStrength(panel, studs[i]).value(), strength, 0.01 + 0.001 * strength)
            << "O86 clause 9, panel of " << row.millimetres << " mm" << (along ? ", along" : "") << ", studs at "
            << studs[i];
      }
    }
}
}  // namespace
