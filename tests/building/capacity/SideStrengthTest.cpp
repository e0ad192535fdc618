#include "building/capacity/SideStrength.h"
#include "building/capacity/WallCandidates.h"
#include "building/capacity/WallCheck.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StudSpecies.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "tests/member/Country.h"
#include "tests/member/MadeMaterials.h"

namespace {
using enum SheathingMaterial;

SheathingSide MakeSide(SheathingMaterial material, float thickness, int size, float edge, float field,
                       FastenerKind kind = FastenerKind::CommonNail) {
  SheathingSide side;
  side.sheathing.material = material;
  side.sheathing.thickness = thickness;
  side.sheathing.orientation = SheathingOrientation::Horizontal;
  side.fastening.kind = kind;
  side.fastening.size = size;
  side.fastening.edgeSpacing = edge;
  side.fastening.fieldSpacing = field;
  side.fastening.blocked = true;
  return side;
}

// Allowable unit shears in lb/ft by LTRP of 2021: the nominal values divided by 2.8 for earthquakes, and by 2 for wind.
TEST(UsSides, HaveThePublishedUnitShear) {
  const RegionScope region(REGION::USA);
  struct Case {
    SheathingSide side;
    float studs, seismic, wind;
  };
  const auto wallboard = [](float edge, float field, float thickness = 0.5f) {
    return MakeSide(GypsumWallboard, thickness, 5, edge, field, FastenerKind::CoolerNail);
  };
  const Case cases[] = {
      {MakeSide(StructuralI, 15 / 32.0f, 8, 6, 12), 24, 785 / 2.8f, 785 / 2.0f},
      {MakeSide(StructuralI, 15 / 32.0f, 10, 4, 12), 24, 1430 / 2.8f, 1430 / 2.0f},
      {MakeSide(StructuralSheathing, 3 / 8.0f, 6, 6, 6), 24, 560 / 2.8f, 560 / 2.0f},
      {MakeSide(StructuralSheathing, 7 / 16.0f, 8, 3, 12), 16, 1370 / 2.8f, 1370 / 2.0f},  // 7/16 in counts as 15/32 in
      {MakeSide(StructuralSheathing, 15 / 32.0f, 8, 5, 12), 16, 730 / 2.8f, 730 / 2.0f},  // nails at 5 in count as 6 in
      {MakeSide(StructuralI, 15 / 32.0f, 6, 6, 12), 16, 560 / 2.8f, 560 / 2.0f},  // with 6d nails it counts as 5/16 in
      {MakeSide(Fibreboard, 0.5f, 1, 4, 6, FastenerKind::RoofingNail), 16, 475 / 2.8f, 475 / 2.0f},
      {wallboard(7, 7), 16, 250 / 2.8f, 250 / 2.0f},
      {wallboard(7, 7), 24, 150 / 2.8f, 150 / 2.0f},
      {wallboard(4, 4), 16, 300 / 2.8f, 300 / 2.0f},
      {wallboard(4, 4, 0.625f), 16, 300 / 2.8f, 300 / 2.0f},  // with 5d nails it counts as 1/2 in
  };
  for (const Case& each : cases) {
    const std::optional<PublishedShear> found = FindUsUnitShear(each.side, each.studs);
    const int row = static_cast<int>(&each - cases);
    ASSERT_TRUE(found) << row;
    EXPECT_NEAR(found->seismic, each.seismic, 0.01) << row;
    EXPECT_NEAR(found->wind, each.wind, 0.01) << row;
  }
}

// A board with an entered thickness has the nail spacings of the next thinner one in the tables.
TEST(UsSides, OfAnEnteredThicknessHaveTheNailSpacingsOfAThinnerPanel) {
  const RegionScope region(REGION::USA);
  const auto make = [](float thickness) {
    return MakeSide(GypsumSheathing4x8, thickness, 11, 0, 0, FastenerKind::GalvanisedNail);
  };
  for (const auto& [typed, tabulated] : {std::pair{0.6f, 0.5f}, {0.73f, 0.625f}}) {
    EXPECT_FALSE(GetEdgeSpacingCandidates(make(typed)).empty()) << typed;
    EXPECT_EQ(GetEdgeSpacingCandidates(make(typed)), GetEdgeSpacingCandidates(make(tabulated))) << typed;
    EXPECT_EQ(GetFieldSpacingCandidates(make(typed), 16), GetFieldSpacingCandidates(make(tabulated), 16)) << typed;
  }
}

// The design may only choose nails and spacings for which the tables have a strength.
TEST(UsSides, AreOfferedTheNailsAndSpacingsOfTheTables) {
  const RegionScope region(REGION::USA);
  using Spacings = std::vector<float>;
  const SheathingSide thin = MakeSide(StructuralI, 7 / 16.0f, 0, 0, 0),
                      thick = MakeSide(StructuralI, 15 / 32.0f, 0, 0, 0);
  EXPECT_EQ(std::ranges::max(GetFieldSpacingCandidates(thin, 24)), 6) << "LTRP table 4.3A, note 2";
  EXPECT_EQ(std::ranges::max(GetFieldSpacingCandidates(thin, 16)), 12);
  EXPECT_EQ(std::ranges::max(GetFieldSpacingCandidates(thick, 24)), 12);
  EXPECT_EQ(GetEdgeSpacingCandidates(MakeSide(Fibreboard, 0.5f, 1, 0, 0, FastenerKind::RoofingNail)),
            (Spacings{4, 3, 2}));
  EXPECT_EQ(GetFastenerCandidates(thick).front(), 8);
  for (const auto& [thickness, nails] : {std::pair{0.5f, 5}, {0.625f, 6}})
    EXPECT_EQ(GetFastenerCandidates(MakeSide(GypsumWallboard, thickness, 0, 0, 0, FastenerKind::CoolerNail)),
              std::vector{nails})
        << "LTRP table 4.3C, " << thickness << " in";
}

// LTRP 4.3.7.1: panels with a nominal strength above 700 lb/ft meet on wide studs, but only against earthquakes in
// seismic design categories D to F. With nails at 6 in these panels have 785 / 1.4 lb/ft, with nails at 4 in 1205
// / 1.4.
TEST(UsSides, NameTheFramingThatStrongPanelsNeed) {
  const RegionScope region(REGION::USA);
  const LayoutDesignSettings settings;
  constexpr int C = 2, D = 3;
  const std::tuple<WForceGroup, int, float, bool> cases[] = {{WForceGroup::Seismic, D, 4, true},
                                                             {WForceGroup::Seismic, D, 6, false},
                                                             {WForceGroup::Seismic, C, 4, false},
                                                             {WForceGroup::Wind, D, 4, false}};
  for (const auto& [group, category, spacing, isWide] : cases) {
    const SideDesign design =
        GetSideStrength(MakeSide(StructuralI, 15 / 32.0f, 8, spacing, 12), 16,
                        {.settings = settings, .group = group, .seismicCategory = category, .framingGravity = 0.5f});
    EXPECT_EQ((design.notes & Bit(SideNote::WideFraming)) != 0, isWide) << category << ", nails at " << spacing;
  }
}

TEST(UsSides, WithoutAPublishedValueHaveNoStrength) {
  const RegionScope region(REGION::USA);
  SheathingSide fibreboard = MakeSide(Fibreboard, 0.5f, 1, 4, 6, FastenerKind::RoofingNail);
  EXPECT_FALSE(FindUsUnitShear(fibreboard, 24));
  fibreboard.fastening.blocked = false;
  EXPECT_FALSE(FindUsUnitShear(fibreboard, 16));
  EXPECT_FALSE(FindUsUnitShear(MakeSide(HorizontalLumber, 0.75f, 8, 2, 2), 16));
  EXPECT_FALSE(FindUsUnitShear(MakeSide(StructuralI, 15 / 32.0f, 8, 8, 12), 16));
  EXPECT_FALSE(FindUsUnitShear(MakeSide(GypsumWallboard, 0.5f, 5, 8, 8, FastenerKind::CoolerNail), 16));
  // Thin panels on studs at 24 in have no published strength if the nails in the field are 12 in apart.
  EXPECT_FALSE(FindUsUnitShear(MakeSide(StructuralI, 7 / 16.0f, 8, 6, 12), 24));
  EXPECT_TRUE(FindUsUnitShear(MakeSide(StructuralI, 7 / 16.0f, 8, 6, 12), 19.2f));

  LayoutDesignSettings settings;
  const SideConditions conditions{.settings = settings, .framingGravity = 0.5f};
  const SideDesign design = GetSideStrength(MakeSide(HorizontalLumber, 0.75f, 8, 2, 2), 16, conditions);
  EXPECT_TRUE(design.noPublishedValue);
}

// The design has to check the height of walls, since a storey may become higher after its walls were drawn.
TEST(Sides, WithoutBlockingDoNotCountInHighWalls) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    const LayoutDesignSettings settings;
    SheathingSide side = IsCanada() ? MakeSide(Osb, 12, 10, 150, 300) : MakeSide(StructuralI, 15 / 32.0f, 8, 6, 12);
    const auto isKnown = [&](float feet) {
      const float height = ToInternalLength(feet, Imperial, Scale::Foot);
      const SideDesign design = GetSideStrength(side, IsCanada() ? 406 : 16,
                                                {.settings = settings, .framingGravity = 0.5f, .wallHeight = height});
      EXPECT_EQ(design.noPublishedValue, design.capacity <= 0);
      return !design.noPublishedValue;
    };
    EXPECT_TRUE(isKnown(17));
    side.fastening.blocked = false;
    EXPECT_TRUE(isKnown(16));
    EXPECT_FALSE(isKnown(17));
  }
}

// A file, or a drawing in another unit system, may contain any stud spacing, even one that the tables don't cover.
TEST(Sides, OnWidelySpacedStudsHaveNoStrength) {
  struct Case {
    REGION country;
    float widest, tooWide;
  };
  for (const Case& each : {Case{REGION::USA, 24, 25}, Case{REGION::Canada, 609.6f, 625}}) {
    const RegionScope region(each.country);
    const SheathingSide side = IsCanada() ? MakeSide(Osb, 12, 10, 150, 300) : MakeSide(StructuralI, 0.5f, 8, 6, 12);
    const LayoutDesignSettings settings;
    const SideConditions conditions{.settings = settings, .framingGravity = 0.5f};
    EXPECT_GT(GetSideStrength(side, each.widest, conditions).capacity, 0);
    const SideDesign design = GetSideStrength(side, each.tooWide, conditions);
    EXPECT_TRUE(design.noPublishedValue && design.capacity == 0);
  }
}

// LTRP: a specific gravity of 0.42 gives the factor 0.92. Unblocked panels on studs at 16 in, with nails at 12 in in
// the field, have 0.6 of the strength with nails at 6 in.
TEST(UsSides, AreReducedForLightFramingAndMissingBlocking) {
  const RegionScope region(REGION::USA);
  const LayoutDesignSettings settings;
  SideConditions conditions{.settings = settings, .group = WForceGroup::Seismic, .framingGravity = 0.42f};
  SheathingSide side = MakeSide(StructuralI, 15 / 32.0f, 8, 4, 12);
  EXPECT_NEAR(GetSideStrength(side, 16, conditions).capacity * 12, 1205 / 2.8 * 0.92, 0.1);
  side.fastening.blocked = false;
  const SideDesign loose = GetSideStrength(side, 16, conditions);
  EXPECT_NEAR(loose.capacity * 12, 785 / 2.8 * 0.92 * 0.6, 0.1);
  EXPECT_TRUE(loose.notes & Bit(SideNote::LightFraming));
  struct Row {
    float studs, close, wide;  // factors for the strength, with field nails at 6 in (`close`) or 12 in
  };
  for (const auto& [studs, close, wide] :
       {Row{12, 1, 0.8f}, {16, 0.8f, 0.6f}, {19.2f, 0.64f, 0.52f}, {20, 0.6f, 0.5f}, {24, 0.5f, 0.4f}})
    for (const bool isWide : {false, true}) {
      side.fastening.fieldSpacing = isWide ? 12 : 6;
      EXPECT_NEAR(GetSideStrength(side, studs, conditions).unblockedFactor, isWide ? wide : close, 1e-4)
          << "LTRP table 4.3.3.2, studs at " << studs << ", field nails at " << side.fastening.fieldSpacing;
    }
  for (const auto& [gravity, factor] :
       {std::pair{0.35f, 0.85f}, {0.42f, 0.92f}, {0.48f, 0.98f}, {0.5f, 1.0f}, {0.55f, 1.0f}}) {
    conditions.framingGravity = gravity;
    EXPECT_NEAR(GetSideStrength(side, 16, conditions).speciesFactor, factor, 1e-5)
        << "LTRP table 4.3A, note 3, specific gravity " << gravity;
  }
  conditions.framingGravity = 0.5f;
  EXPECT_NEAR(GetSideStrength(MakeSide(StructuralI, 15 / 32.0f, 10, 4, 12), 16, conditions).capacity * 12,
              1430 / 2.8 * 0.92, 0.1)
      << "LTRP table 4.3A, note 10: 0.92 for nails of 10d";
  LayoutDesignSettings ubc;  // UBC: other panels have 0.82 of the strength of Structural I
  ubc.designCode = LateralCode::UBC;
  const SideDesign sheathing =
      GetSideStrength(MakeSide(StructuralSheathing, 15 / 32.0f, 8, 6, 12), 16,
                      {.settings = ubc, .group = WForceGroup::Seismic, .framingGravity = 0.42f});
  EXPECT_NEAR(sheathing.capacity * 12, 785 / 2.8 * 0.82, 0.1);
}

// Calculated by hand for OSB of 12 mm, nails of 3.33 x 63.5 mm at 150 mm, and framing with a relative density of
// 0.42. The embedding strength is 29.13 MPa in the panel, and 20.30 MPa in the framing (22.3 MPa where the nail
// bends). Nails yield at 633.5 MPa. Yield mode (d) governs with 638 N a nail. The wall resists 0.8 (phi) x 1.3
// (JD) x 638 x 1.15 (KD) / 150 = 5.09 kN/m.
TEST(CanadianSides, HaveAStrengthCalculatedFromOneNail) {
  const RegionScope region(REGION::Canada);
  const LayoutDesignSettings settings;
  const SideConditions conditions{.settings = settings, .brittleFails = true, .framingGravity = 0.42f};
  const SheathingSide side = MakeSide(Osb, 12, 10, 150, 300);
  const SideDesign design = GetSideStrength(side, 406, conditions);
  EXPECT_NEAR(design.nail.panelEmbedding, 29.13, 0.01);
  EXPECT_NEAR(design.nail.framingEmbedding, 20.30, 0.01);
  EXPECT_NEAR(design.nail.strength, 638, 1);
  EXPECT_EQ(design.nail.governing, NailMode::D);
  EXPECT_FALSE(design.brittle);
  EXPECT_NEAR(FromInternalForcePerLength(design.capacity, Metric, Scale::Kilonewton, Scale::Metre), 5.09, 0.01);

  SheathingSide overGypsum = side;  // the nails, 63.5 mm long, reach 38.8 mm into the studs
  overGypsum.sheathing.underlayThickness = 12.7f;
  const SideDesign through = GetSideStrength(overGypsum, 406, conditions);
  EXPECT_NEAR(through.capacity / design.capacity, 0.75, 0.001);
  EXPECT_TRUE(through.notes & Bit(SideNote::OverGypsum));

  // With the relative density of Douglas fir plywood, 0.49, the panel has an
  // embedding strength of 104 x 0.49 (1 - 0.333) MPa.
  LayoutDesignSettings asPlywood;
  asPlywood.douglasFirPlywood = true;
  EXPECT_NEAR(GetSideStrength(side, 406, {.settings = asPlywood, .framingGravity = 0.42f}).nail.panelEmbedding, 33.99,
              0.01);

  SheathingSide close = side;
  close.fastening.edgeSpacing = 100;
  EXPECT_NEAR(GetSideStrength(close, 406, conditions).nail.spacingFactor, 0.990, 0.0005);
  close.fastening.edgeSpacing = 50;
  EXPECT_NEAR(GetSideStrength(close, 406, conditions).nail.spacingFactor, 0.818, 0.0005);
  for (const float tooClose : {45.0f, 1e-42f}) {  // the standard has no strength for such close nails
    close.fastening.edgeSpacing = tooClose;
    EXPECT_EQ(GetSideStrength(close, 406, conditions).capacity, 0);
    EXPECT_TRUE(GetSideStrength(close, 406, conditions).noPublishedValue);
  }

  // For unblocked panels, a nail spacing below 150 mm counts as 150 mm. A wider spacing counts as it is.
  SheathingSide loose = side;
  loose.fastening.blocked = false;
  for (const auto& [edge, counted] : {std::pair{100.0f, 150.0f}, {150.0f, 150.0f}, {200.0f, 200.0f}}) {
    loose.fastening.edgeSpacing = edge;
    EXPECT_EQ(GetSideStrength(loose, 406, conditions).nail.spacing, counted);
  }

  SheathingSide thick = MakeSide(Osb, 9.5f, 14, 150, 300);  // the panel is thicker than 2.5 nail diameters of 3.76 mm
  EXPECT_FALSE(GetSideStrength(thick, 406, conditions).thinPanel);
  thick.sheathing.thickness = 9;
  EXPECT_TRUE(GetSideStrength(thick, 406, conditions).thinPanel);
  EXPECT_EQ(GetSideStrength(thick, 406, conditions).capacity, 0);
}

// The design notes name the studs that a side needs. This is also true before O86
// of 2014, when strengths came from a table.
TEST(CanadianSides, NameTheFramingThatTheyNeed) {
  const RegionScope region(REGION::Canada);
  const SheathingSide side = MakeSide(SoftwoodPlywood, 7.5f, 6, 50, 300);
  for (const int edition : {2009, 2019}) {
    LayoutDesignSettings settings;
    settings.o86Edition = edition;
    const SideDesign design =
        GetSideStrength(side, 406, {.settings = settings, .framingGravity = 0.42f, .otherSideSheathed = true});
    ASSERT_GT(design.capacity, 0) << edition;
    EXPECT_EQ(design.notes, Bit(SideNote::FramingAt50) | Bit(SideNote::BothFaces)) << edition;
  }
}

// Nails between 3.26 and 3.33 mm get the slip of thinner ones before O86 of 2019. From 2019 on, OSB marked W24 has no
// published strength against wind, which matters on the outer side only.
TEST(CanadianSides, NoteValuesThatTheStandardLacks) {
  const RegionScope region(REGION::Canada);
  struct Case {
    int edition;
    float diameter;
    SheathingMaterial material;
    int mark;
    bool exterior;
    unsigned notes;
  };
  constexpr unsigned osb = Bit(SideNote::Osb), wind = Bit(SideNote::MarkAgainstWind),
                     nails = Bit(SideNote::BetweenDiameters);
  for (const Case& each : {Case{2014, 3.25f, SoftwoodPlywood, 0, true, 0},
                           {2014, 3.3f, SoftwoodPlywood, 0, true, nails},
                           {2014, 3.33f, SoftwoodPlywood, 0, true, 0},
                           {2019, 3.3f, SoftwoodPlywood, 0, true, 0},
                           {2019, 3, Osb, 1, true, osb | wind},
                           {2019, 3, Osb, 1, false, osb},
                           {2019, 3, Osb, 2, true, osb},
                           {2014, 3, Osb, 1, true, osb},
                           {2019, 3, SoftwoodPlywood, 1, true, 0}}) {
    LayoutDesignSettings settings;
    settings.o86Edition = each.edition;
    SheathingSide side = MakeSide(each.material, 12.5f, -1, 150, 300, FastenerKind::PowerDrivenNail);
    side.sheathing.panelMark = each.mark;
    side.fastening.customDiameter = each.diameter;
    side.fastening.customLength = 63.5f;
    const SideDesign design = GetSideStrength(
        side, 406, {.settings = settings, .exterior = each.exterior, .hasCladdingWind = true, .framingGravity = 0.42f});
    EXPECT_GT(design.capacity, 0);
    EXPECT_EQ(design.notes, each.notes) << each.edition << ", " << each.diameter << " mm, mark " << each.mark;
  }
}

// The table of O86-09 is for Douglas fir. Spruce-pine-fir has 0.8 of its strength, but if machine-graded 0.9 from
// E = 12400 MPa on, and all of it from 13800 MPa on.
TEST(CanadianSides, FollowTheModulusOfMachineGradedStuds) {
  const Country country(REGION::Canada);
  WWallStud model;
  ASSERT_TRUE(model.SetSpecies("S-P-F"));
  EXPECT_NEAR(GetFramingFactor(model.data.product), 0.8f, 1e-6);
  ASSERT_TRUE(model.SetMaterial("MSR") && model.SetSpecies("S-P-F"));
  for (const auto& [grade, factor] : {std::pair{"1650Fb-1.5E", 0.8f}, {"2100Fb-1.8E", 0.9f}, {"2400Fb-2.0E", 1.0f}}) {
    ASSERT_TRUE(model.SetGrade(grade)) << grade;
    EXPECT_NEAR(GetFramingFactor(model.data.product), factor, 1e-6) << grade;
  }
}

// The program for braced walls limits the stud spacing of unblocked panels. Panels above 9.5 mm need longer nails in
// it.
TEST(BracedWalls, HaveStudsAndNailsThatSuitTheirPanels) {
  const RegionScope region(REGION::Canada);
  SheathingSide spiral = MakeSide(Osb, 12, 0, 150, 300, FastenerKind::SpiralNail);
  const std::vector<int> usual = GetFastenerCandidates(spiral);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Strutwell);
  const std::vector<int> braced = GetFastenerCandidates(spiral);
  for (const int size : {6, 10}) {
    EXPECT_EQ(std::ranges::count(usual, size), 1) << size;
    EXPECT_EQ(std::ranges::count(braced, size), 0) << size;
  }
  struct Row {
    float thickness, diameter, fieldSpacing, widest;  // mm; `widest`: the greatest stud spacing
  };
  for (const Row& row : {Row{9.5f, 2.5f, 300, 300}, Row{9.5f, 2.84f, 300, 400}, Row{9.5f, 2.5f, 150, 400},
                         Row{9.5f, 3.25f, 150, 600}, Row{12.5f, 2.84f, 150, 600}, Row{12.5f, 2.5f, 300, 400},
                         Row{12.5f, 3.66f, 300, 400}, Row{15.5f, 3.25f, 300, 400}, Row{15.5f, 3.66f, 300, 600}}) {
    SheathingSide side =
        MakeSide(SoftwoodPlywood, row.thickness, -1, 150, row.fieldSpacing, FastenerKind::PowerDrivenNail);
    side.fastening.customDiameter = row.diameter;
    side.fastening.blocked = false;
    EXPECT_NEAR(GetStudSpacingCandidates({side, {}}).front(), row.widest, 10)
        << row.thickness << " mm, nails of " << row.diameter << " mm at " << row.fieldSpacing;
  }
}

// Before O86 of 2014: power-driven nails as thick as common ones have the
// strength of the table, and thinner nails less.
TEST(CanadianSides, WithThinPowerDrivenNailsHaveLessStrength) {
  const RegionScope region(REGION::Canada);
  LayoutDesignSettings settings;
  settings.o86Edition = 2009;
  const auto get = [&](const SheathingSide& side) {
    return GetSideStrength(side, 406, {.settings = settings, .framingGravity = 0.42f}).capacity;
  };
  const float common = get(MakeSide(SoftwoodPlywood, 7.5f, 6, 150, 300));
  ASSERT_GT(common, 0);
  SheathingSide driven = MakeSide(SoftwoodPlywood, 7.5f, 8, 150, 300, FastenerKind::PowerDrivenNail);
  for (const auto& [diameter, share] :
       {std::pair{2.5f, 0.7588f}, {2.68f, 0.8720f}, {2.84f, 1.0f}, {2.87f, 1.0f}, {3.33f, 1.0f}, {3.76f, 1.0f}}) {
    driven.fastening.customDiameter = diameter;
    EXPECT_NEAR(get(driven) / common, share, 0.0005) << diameter;
  }
}

// Nails of 3.76 mm aren't made in the shortest lengths. If the user enters only a
// length, the nail of that length is used.
TEST(CanadianSides, UseOnlyNailsThatAreManufactured) {
  const RegionScope region(REGION::Canada);
  SheathingSide side = MakeSide(Osb, 12, 0, 150, 300, FastenerKind::PowerDrivenNail);
  const size_t all = GetFastenerCandidates(side).size();
  side.fastening.customDiameter = 3.76f;
  EXPECT_TRUE(OpenValues(side).fastener);
  const std::vector<int> thick = GetFastenerCandidates(side);
  EXPECT_LT(thick.size(), all);
  for (int size : thick) EXPECT_GT(GetLengthOfFastenerRow(size), 53);
  side.fastening.customDiameter = 0;
  side.fastening.customLength = 63.5f;
  ASSERT_EQ(GetFastenerCandidates(side).size(), 1u);
  EXPECT_EQ(GetLengthOfFastenerRow(GetFastenerCandidates(side).front()), 63.5f);
  side.fastening.customDiameter = 3.33f;
  EXPECT_FALSE(OpenValues(side).fastener);
}

// The screws have to reach 19 mm into the studs.
TEST(CanadianSides, OfThickGypsumBoardNeedLongerScrews) {
  const RegionScope region(REGION::Canada);
  const LayoutDesignSettings settings;
  const SideConditions conditions{.settings = settings, .framingGravity = 0.42f};
  const auto getLengths = [&](FastenerKind kind, float thickness) {
    SheathingSide side = MakeSide(GypsumBoardTypeX, thickness, 0, 150, 300, kind);
    std::vector<float> lengths;
    for (int size : GetFastenerCandidates(side)) {
      side.fastening.size = size;
      EXPECT_GT(GetSideStrength(side, 400, conditions).capacity, 0) << thickness << " " << size;
      lengths.push_back(GetLengthOfFastenerRow(size));
    }
    return lengths;
  };
  using enum FastenerKind;
  EXPECT_EQ(getLengths(DrywallScrew, 12.5f), (std::vector<float>{31.75f, 41.275f, 50.8f, 57.15f, 63.5f}));
  EXPECT_EQ(getLengths(DrywallScrew, 15.9f), (std::vector<float>{41.275f, 50.8f, 57.15f, 63.5f}));
  EXPECT_EQ(getLengths(DrywallNail, 15.9f), (std::vector<float>{38.1f, 50.8f}));
  const SideDesign tooShort =
      GetSideStrength(MakeSide(GypsumBoardTypeX, 15.9f, 1, 150, 300, DrywallScrew), 400, conditions);
  EXPECT_EQ(tooShort.capacity, 0);
  EXPECT_TRUE(tooShort.shortPenetration);
}

// OSB of 12 mm, 1.2 x 2.4 m, with its length perpendicular to the studs. By hand: panel parameters alpha 1.799 and eta
// 0.494, buckling factor Kpb 1.296, and buckling strength vpb 20.5 kN/m.
TEST(CanadianSides, HaveTheBucklingStrengthOfTheirPanels) {
  const RegionScope region(REGION::Canada);
  ISheathing sheathing = MakeSide(Osb, 12, 10, 150, 300).sheathing;
  const std::optional<PanelBuckling> panel = GetPanelBuckling(sheathing, 6000, 2400, true);
  ASSERT_TRUE(panel);
  EXPECT_NEAR(panel->alpha, 1.799, 0.001);
  EXPECT_NEAR(panel->eta, 0.4944, 0.0005);
  EXPECT_NEAR(panel->coefficient, 1.296, 0.001);
  EXPECT_NEAR(FromInternalForcePerLength(panel->strength, Metric, Scale::Kilonewton, Scale::Metre), 20.48, 0.02);
  EXPECT_NEAR(panel->resistance, panel->strength * 0.8 * 1.15, 1e-3);
  // The axial stiffness of thinner OSB is estimated, lower per mm of thickness than that of thicker OSB.
  for (const float thickness : {9.5f, 11.0f}) {
    sheathing.thickness = thickness;
    const std::optional<PanelBuckling> thin = GetPanelBuckling(sheathing, 6000, 2400, true);
    ASSERT_TRUE(thin);
    EXPECT_NEAR(thin->alongGrain, 3700 * thickness, 0.1);
    EXPECT_NEAR(thin->acrossGrain, 2100 * thickness, 0.1);
    EXPECT_TRUE(FindSheathingStiffness(sheathing).estimated);
  }
  for (const float thickness : {12.0f, 15.0f, 18.0f, 28.5f}) {
    sheathing.thickness = thickness;
    const SheathingStiffness published = FindSheathingStiffness(sheathing);
    EXPECT_FALSE(published.estimated);
    EXPECT_GT(published.along.value(), 3700 * thickness);
    EXPECT_GT(published.across.value(), 2100 * thickness);
  }
}

// An entered thickness counts as that of the next thinner panel.
TEST(CanadianSides, OfAnEnteredThicknessHaveTheStiffnessOfAThinnerPanel) {
  const Country country(REGION::Canada);
  for (const auto material : {SheathingMaterial::DouglasFirPlywood, SheathingMaterial::SoftwoodPlywood}) {
    ISheathing made{.material = material, .thickness = 12.5f}, typed{.material = material, .thickness = 13.3f};
    ASSERT_TRUE(FindSheathingStiffness(made).rigidity);
    EXPECT_EQ(FindSheathingStiffness(typed).rigidity, FindSheathingStiffness(made).rigidity);
  }
}

// An entered thickness gets the mark of the panel that it counts as. Above 18.5 mm that is a floor panel.
TEST(CanadianSides, HaveThePanelMarkOfTheirThickness) {
  const Country country(REGION::Canada);
  const std::pair<float, const char*> marks[] = {{9.5f, "2R24"}, {18.5f, "2R48/2F24"}, {20, "1F24"},
                                                 {22, "1F32"},   {25, "1F32"},         {28.5f, "1F48"},
                                                 {31, "1F48"},   {13.7f, "(unknown)"}};
  for (const auto& [thickness, mark] : marks) {
    ISheathing panel = MakeSide(Osb, thickness, 10, 150, 300).sheathing;
    ChoosePanel(panel);
    EXPECT_STREQ(GetPanelMarks().at(static_cast<size_t>(std::max(panel.panelMark, 0))).text, mark) << thickness;
  }
}

TEST(CanadianSides, LoseStrengthWithoutHolddowns) {
  EXPECT_NEAR(GetHolddownFactor({}, 10000, 2400, 1200), 0.236, 0.0005);
  EXPECT_NEAR(GetHolddownFactor({.upliftRestraint = 3000}, 18000, 2400, 1800), 0.43, 0.005);
  EXPECT_EQ(GetHolddownFactor({.upliftRestraint = 1e6f}, 18000, 2400, 1800), 1);
  EXPECT_EQ(GetHolddownFactor({.upliftRestraint = -1e6f}, 18000, 2400, 1800), 0);
  EXPECT_EQ(GetHolddownFactor({.holddown = true, .upliftRestraint = 5000}, 18000, 2400, 1800), 1);
  EXPECT_NEAR(GetHolddownFactor({.holddown = true, .upliftRestraint = -4500}, 18000, 2400, 1800), 0.75, 1e-5);
}

// A suction of 0.5 kPa, on studs at 600 mm with nails at 300 mm, pulls at each nail in the field with 90 N.
TEST(Cladding, LoadsEachNailByItsArea) {
  const Country country(REGION::Canada);
  IProduct stud;
  WWallStud model;
  model.SetSpecies("S-P-F");
  const float pressure = Kilopascals(0.5f);
  const CladdingWind wind{{pressure, pressure}, {pressure, pressure}};
  const CladdingDesign design =
      GetCladdingStrength(MakeSide(Osb, 12, 10, 150, 300), 600, wind, model.data.product, LayoutDesignSettings());
  EXPECT_NEAR(FromInternalForce(design.withdrawal[0], Metric, Scale::Newton), 90, 0.01);
  // The nail resists withdrawal with 0.6 x 16.4 x 3.33^0.82 x 0.42^2.2 N/mm over 51.5 mm.
  EXPECT_NEAR(FromInternalForce(design.withdrawalCapacity, Metric, Scale::Newton), 201.5, 1);
  EXPECT_GT(design.capacity, pressure);
}

// The user added a cedar that weighs 3.6 kN/m3 green, which corresponds to a specific gravity of 0.33. Its
// species group is the default of a new species.
TEST(CanadianSides, AreWeakerOnLightWoodThatAUserAdded) {
  const Country country(REGION::Canada);
  AddMadeMaterial("own", DatabaseType::Wall, "Lumber-soft", DatabaseType::Wall, [](MaterialDatabase& database) {
    DBSpecies& cedar = database.species.front().record;
    cedar.name = "Cedar";
    cedar.speciesGroup = 0;
    cedar.specificGravity = 3.6e-6f;
  });
  WWallStud model;
  model.SetSpecies("S-P-F");
  EXPECT_NEAR(GetFramingGravity(model.data.product), 0.42f, 0.001f);
  ASSERT_TRUE(model.data.product.SetMaterial(DatabaseType::Wall, "own") && model.SetSpecies("Cedar"));
  EXPECT_NEAR(GetFramingGravity(model.data.product), 0.33f, 0.01f);
}

// Laminated strand lumber of 45 lb/ft3. Nails resist in it as in wood with a specific gravity of 0.50.
TEST(UsSides, OnCompositeLumberHaveItsEquivalentGravity) {
  const Country country(REGION::USA);
  AddMadeMaterial("LSL", DatabaseType::Wall, "LVL generic", DatabaseType::Wall,
                  [](MaterialDatabase& database) { database.species.front().record.specificGravity = 7e-6f; });
  WWallStud model;
  ASSERT_TRUE(model.data.product.SetMaterial(DatabaseType::Wall, "LSL") && model.SetSpecies("LVL"));
  EXPECT_GT(model.data.product.GetSpecies()->G, 0.65f);
  EXPECT_FLOAT_EQ(GetFramingGravity(model.data.product), 0.5f);
}

// Withdrawal strength of nails in dry spruce: O86-09 lists 5.7 N/mm for a common nail of 2 in, which equals 16.4 x
// 2.84^0.82 x 0.42^2.2. Shorter and thinner power-driven nails have the value of this formula.
TEST(Cladding, HasTheNailWithdrawalOfTheEarlierEdition) {
  const Country country(REGION::Canada);
  WWallStud model;
  model.SetSpecies("S-P-F");
  LayoutDesignSettings settings;
  settings.o86Edition = 2009;
  settings.moisture.fill(0.1f);
  struct Row {
    FastenerKind kind;
    int size;
    float diameter, strength;
  };
  for (const Row& row : {Row{FastenerKind::CommonNail, 6, 0, 5.7f}, Row{FastenerKind::PowerDrivenNail, 5, 0, 6.52f},
                         Row{FastenerKind::PowerDrivenNail, 8, 2.33f, 4.87f}}) {
    SheathingSide side = MakeSide(DouglasFirPlywood, 7.5f, row.size, 150, 300, row.kind);
    side.fastening.customDiameter = row.diameter;
    const CladdingDesign design = GetCladdingStrength(side, 400, {}, model.data.product, settings);
    EXPECT_NEAR(design.withdrawalCapacity / 0.6f / GetPenetration(side), row.strength, 0.01f) << row.size;
  }
  // The table has four species groups, so wood that a user put into another group has no strength.
  AddMadeMaterial("own", DatabaseType::Wall, "Lumber-soft", DatabaseType::Wall, [](MaterialDatabase& database) {
    database.species.front().record.name = "Cedar";
    database.species.front().record.speciesGroup = 5;
  });
  ASSERT_TRUE(model.data.product.SetMaterial(DatabaseType::Wall, "own") && model.SetSpecies("Cedar"));
  ASSERT_EQ(GetSpeciesGroup(model.data.product), 5);
  const SheathingSide side = MakeSide(DouglasFirPlywood, 7.5f, 6, 150, 300);
  EXPECT_EQ(GetCladdingStrength(side, 400, {}, model.data.product, settings).withdrawalCapacity, 0);
}

// Tests the force on each nail, and its strength, by a hand calculation.
// Force: two nails hold each board of 7 1/4 in. On studs at 16 in, a suction of 1 lb/sq in pulls at each nail with 16 x
// 3.625 = 58 lb. A board at 45 degrees covers 10 1/4 in of the stud. Upright boards are nailed to blocks 24 in apart.
// If the tables give one nail or no number, a single nail gets twice the force.
// Strength: a nail resists 1380 x 0.5^2.5 x 0.131 x 1.6 lb per inch of its length in the stud. Nails of the outer
// layer first pass through the inner layer.
TEST(Cladding, OfBoardsLoadsTheNailsInEachBoard) {
  const Country country(REGION::USA);
  WWallStud model;
  model.SetSpecies("D.Fir-L");
  struct Row {
    SheathingMaterial material;
    float force, penetration;
  };
  for (const Row& row : {Row{HorizontalLumber, 58, 1.75f}, Row{VerticalLumber, 87, 1.75f},
                         Row{DiagonalLumber, 82.02f, 1.75f}, Row{DoubleDiagonalLumber, 82.02f, 1}}) {
    const auto pull = [&](float nails) {
      return GetCladdingStrength(MakeSide(row.material, 0.75f, 8, nails, nails), 16, {{1, 1}, {1, 1}},
                                 model.data.product, LayoutDesignSettings());
    };
    const CladdingDesign design = pull(2);
    EXPECT_NEAR(design.withdrawal[0], row.force, 0.01) << static_cast<int>(row.material);
    for (const float nails : {1.0f, 0.0f}) EXPECT_NEAR(pull(nails).withdrawal[0], 2 * row.force, 0.02) << nails;
    EXPECT_NEAR(design.withdrawalCapacity, 51.13f * row.penetration, 0.05) << static_cast<int>(row.material);
  }
}

// Tests the strength of panels against wind. Panels whose length is parallel to the studs count as plywood of
// three plies, which is weak in that direction.
TEST(Cladding, HasTheStrengthOfItsRatingThicknessAndMark) {
  constexpr float nothing = 0;
  struct Row {
    REGION region;
    SheathingMaterial material;
    bool osb;
    float thickness;
    int rating, mark;
    bool vertical;
    float studs, strength;
  };
  constexpr REGION US = REGION::USA, Canada = REGION::Canada;
  constexpr Row rows[] = {
      {US, StructuralSheathing, true, 7 / 16.0f, -1, 0, false, 16, 305},
      {US, StructuralSheathing, true, 7 / 16.0f, -1, 0, true, 16, 60},
      {US, StructuralI, true, 7 / 16.0f, -1, 0, true, 24, 35},
      {US, StructuralSheathing, true, 5 / 16.0f, -1, 0, false, 16, nothing},  // too thin for any span rating
      {US, StructuralSheathing, true, 5 / 16.0f, 0, 0, false, 16, nothing},   // too thin, even with an entered rating
      {US, StructuralSheathing, true, 1 / 2.0f, 0, 0, false, 16, 240},        // a thick panel with a low rating
      {US, StructuralSheathing, true, 15 / 32.0f, 3, 0, false, 16, 355},      // too thin for the entered rating
      {US, StructuralSheathing, false, 3 / 8.0f, -1, 0, true, 24, 23},        // plywood is weaker in bending than OSB
      {US, StructuralI, false, 7 / 16.0f, -1, 0, true, 24, 27},
      {US, StructuralSheathing, false, 5 / 16.0f, -1, 0, false, 16, nothing},
      {US, PlywoodSiding, false, 3 / 8.0f, -1, 0, false, 16, nothing},
      {US, Fibreboard, false, 1 / 2.0f, -1, 0, false, 16, nothing},
      {US, VerticalLumber, false, 3 / 4.0f, -1, 0, false, 16, nothing},
      {Canada, Osb, false, 12, -1, 4, false, 400, 13.59f},
      {Canada, Osb, false, 12, -1, 2, false, 400, 9.19f},  // panel mark 2R24
      {Canada, Osb, false, 12, -1, 4, true, 600, 1.72f},
      {Canada, SoftwoodPlywood, false, 9.5f, -1, 0, false, 400, 8.10f},
      {Canada, DouglasFirPlywood, false, 9.5f, -1, 0, false, 600, 3.60f},
      {Canada, SoftwoodPlywood, false, 9.5f, -1, 0, true, 400, nothing},
      {Canada, SoftwoodPlywood, false, 7.5f, -1, 0, false, 400, nothing},
  };
  for (const Row& row : rows) {
    const Country country(row.region);
    ISheathing sheathing;
    sheathing.material = row.material;
    sheathing.variant = row.osb;
    sheathing.thickness = row.thickness;
    sheathing.spanRating = row.rating;
    sheathing.panelMark = row.mark;
    sheathing.orientation = row.vertical ? SheathingOrientation::Vertical : SheathingOrientation::Horizontal;
    const std::optional<float> found = FindWindStrength(sheathing, row.studs);
    EXPECT_NEAR(found.value_or(nothing), row.strength, 1e-4) << &row - rows;
    EXPECT_EQ(found.has_value(), row.strength != nothing) << &row - rows;
  }
}

// In wet service plywood keeps 0.8 of its strength in Canada and 0.75 in the US. OSB
// has no published strength in wet service.
TEST(Cladding, IsWeakerInWetService) {
  struct Row {
    REGION region;
    SheathingMaterial material;
    bool osb;
    float thickness, studs, dry, wet;  // `dry`, `wet`: strength in kPa (US: psf)
  };
  constexpr REGION US = REGION::USA, Canada = REGION::Canada;
  constexpr Row rows[] = {{Canada, SoftwoodPlywood, false, 12.5f, 400, 11.98f, 9.584f},
                          {Canada, DouglasFirPlywood, false, 12.5f, 600, 5.32f, 4.256f},
                          {Canada, Osb, false, 12.5f, 400, 13.59f, 0},
                          {US, StructuralI, false, 15 / 32.0f, 16, 355 / 1.6f, 0.75f * 355 / 1.6f},
                          {US, StructuralSheathing, true, 15 / 32.0f, 16, 355 / 1.6f, 0}};
  for (const Row& row : rows) {
    const Country country(row.region);
    SheathingSide side = MakeSide(row.material, row.thickness, row.region == US ? 8 : 10, 6, 12);
    side.sheathing.variant = row.osb;
    LayoutDesignSettings settings;
    for (const bool dry : {true, false}) {
      settings.moisture.fill(dry ? 0.1f : 0.25f);
      const CladdingDesign design = GetCladdingStrength(side, row.studs, {}, WWallStud().data.product, settings);
      const float capacity = row.region == US ? InPsf(design.capacity) : InKilopascals(design.capacity);
      EXPECT_NEAR(capacity, dry ? row.dry : row.wet, 0.01) << &row - rows;
      EXPECT_EQ(design.noPublishedValue, !dry && row.wet == 0) << &row - rows;
    }
  }
}

// A nail of 4 in reaches 94 mm behind a thin panel, but a 2x4 stud is only 89 mm deep.
TEST(Cladding, CountsTheNailLengthInsideTheStud) {
  const Country country(REGION::Canada);
  WWallStud model;
  ASSERT_TRUE(model.data.product.SetDepth(4, SizeForm::Nominal));
  SheathingSide side = MakeSide(SoftwoodPlywood, 7.5f, -1, 150, 300, FastenerKind::PowerDrivenNail);
  side.fastening.customDiameter = 3.76f;
  const auto getCapacity = [&](float length) {
    side.fastening.customLength = length;
    return GetCladdingStrength(side, 400, {}, model.data.product, LayoutDesignSettings()).withdrawalCapacity;
  };
  EXPECT_NEAR(getCapacity(101.6f) / getCapacity(57.5f), 89.0f / 50, 0.01);
}

// The panel holds the nail head with 690 pi DH G2 t, where DH is the diameter of the head, G the specific
// gravity of the panel and t its thickness, at most 2.5 DH. The stud holds the nail with 1380 G^2.5 D per
// inch, where D is the diameter of the nail.
TEST(Cladding, IsCheckedForPullThroughOfNailHeads) {
  const Country country(REGION::USA);
  IProduct stud;
  WWallStud model;
  const CladdingWind wind{{1, 1}, {1, 1}};
  struct Row {
    const char* species;
    float thickness;
    int size;
    bool osb, wet;
    float capacity;  // lb, with the load duration of 1.6
    bool head;
  };
  constexpr Row rows[] = {
      {"S-P-F", 15 / 32.0f, 8, true, false, 67.1f, false},    // withdrawal governs: 2.03 in of a nail of 0.131 in
      {"D.Fir-L", 3 / 8.0f, 8, true, false, 91.4f, true},     // pull-through governs: head of 0.281 in, gravity 0.5
      {"D.Fir-L", 3 / 8.0f, 10, false, false, 71.6f, true},   // pull-through governs: head of 0.312 in, gravity 0.42
      {"D.Fir-L", 3 / 4.0f, 10, true, false, 130.0f, false},  // withdrawal governs: 2.25 in of a nail of 0.148 in
      {"D.Fir-L", 3 / 8.0f, 8, true, true, 64.0f, true},      // as in the second row, but wet: 0.7 of its strength
  };
  for (const Row& row : rows) {
    model.SetSpecies(row.species);
    SheathingSide side = MakeSide(SheathingMaterial::StructuralSheathing, row.thickness, row.size, 6, 12);
    side.sheathing.variant = row.osb;
    LayoutDesignSettings settings;
    if (row.wet) settings.moisture = {0.25f, 0.25f};
    const CladdingDesign design = GetCladdingStrength(side, 16, wind, model.data.product, settings);
    EXPECT_NEAR(design.withdrawalCapacity, row.capacity, 0.1) << &row - rows;
    EXPECT_EQ(design.headGoverns, row.head) << &row - rows;
  }
}

// One side of the wall has a panel. The other side is restricted to gypsum board only if hold-downs stand just where
// required, and the settings restrict the materials of such walls.
TEST(CanadianSides, AreRestrictedToGypsumBoardOnlyIfTheSettingsSaySo) {
  const RegionScope region(REGION::Canada);
  WShearWall wall;
  wall.type = WallType::Segmented;
  wall.sides[0] = MakeSide(SoftwoodPlywood, 12.5f, 10, 150, 300);
  LayoutDesignSettings settings;
  for (const HolddownArrangement arrangement : {HolddownArrangement::AllSegments, HolddownArrangement::WhereRequired})
    for (const AnchorageRule rule : {AnchorageRule::OverrideHolddown, AnchorageRule::RestrictMaterials}) {
      wall.holddownArrangement = arrangement;
      settings.anchorageRule = rule;
      const bool restricted =
          arrangement == HolddownArrangement::WhereRequired && rule == AnchorageRule::RestrictMaterials;
      EXPECT_EQ(std::ranges::count(GetMaterialCandidates(wall, 1, settings), Osb), restricted ? 0 : 1);
      // The other side has no panel, so this side may have any.
      EXPECT_EQ(std::ranges::count(GetMaterialCandidates(wall, 0, settings), Osb), 1);
    }
}
}  // namespace
