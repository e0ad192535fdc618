// Tests the slip of nails, and the stiffness that a sheathed side has from its nails and panels.
#include "building/capacity/SideStiffness.h"
#include "building/framing/StandardSizes.h"
#include "common/base/CsvTable.h"
#include "platform/core/Folders.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
struct UsSlip {
  int pennyweight;
  float load;
  bool dry, structuralOne;
  double slip;
  bool outOfTable = false;
};

// The slips follow LTRP table C4.2.2D.
TEST(NailSlip, HasTheValuesOfTheUsFormula) {
  const UsSlip cases[] = {
      {8, 200, true, true, 0.03354},         // (200 lb / 616)^3.018 in
      {8, 200, true, false, 0.04025},        // other panels than Structural I: 1.2 times the slip
      {6, 100, false, true, 0.03348},        // (100 lb / 434)^2.314 in
      {10, 260, true, true, 0.02865},        // (260 lb / 769)^3.276 in
      {12, 261, true, true, 0.02901, true},  // the table ends at 260 lb
      {8, 221, true, true, 0.04533, true},
  };
  for (const UsSlip& each : cases) {
    const std::optional<NailSlip> nail = GetUsNailSlip(each.pennyweight, each.load, each.dry, each.structuralOne);
    ASSERT_TRUE(nail);
    EXPECT_NEAR(nail->slip, each.slip, 2e-5) << each.pennyweight << "d under " << each.load;
    EXPECT_EQ(nail->outOfTable, each.outOfTable);
    const NailSlip more = *GetUsNailSlip(each.pennyweight, each.load + 1, each.dry, each.structuralOne);
    EXPECT_NEAR(more.slip - nail->slip, nail->slope, nail->slope * 0.02);
  }
  EXPECT_FALSE(GetUsNailSlip(16, 100, true, true));
}

// The shear stiffness of panels is that of O86 in N/mm. For some plywood, the design checks buckling with the values of
// another plywood, but this doesn't change the shear stiffness.
TEST(PanelStiffness, HasTheValuesOfTheStandard) {
  const Country country(REGION::Canada);
  using enum SheathingMaterial;
  const std::tuple<SheathingMaterial, float, float> cases[] = {{DouglasFirPlywood, 7.5f, 4600},
                                                               {DouglasFirPlywood, 9.5f, 5500},
                                                               {DouglasFirPlywood, 12.5f, 6900},
                                                               {DouglasFirPlywood, 18.5f, 9800},
                                                               {SoftwoodPlywood, 12.5f, 5700},
                                                               {SoftwoodPlywood, 18.5f, 8600},
                                                               {Osb, 12, 11000},
                                                               {GypsumBoardTypeX, 12.7f, 7000}};
  for (const auto& [material, thickness, rigidity] : cases)
    EXPECT_EQ(GetPanelShearStiffness({.material = material, .thickness = thickness, .plies = 0}), rigidity)
        << thickness;
}

struct CanadianSlip {
  float diameter, load;
  bool dry;
  int edition;
  double slip;
  bool outOfTable = false;
};

TEST(NailSlip, HasTheValuesOfTheCanadianEditions) {
  const CanadianSlip cases[] = {
      {3, 500, true, 2019, 0.5216},   // (0.013 x 500 N / (3 mm)^2)^2 mm
      {3, 500, false, 2014, 1.0432},  // green lumber: twice the slip
      {3, 450, true, 2009, 0.49},     // interpolated for 2.84 mm nails: from 0.38 to 0.60 mm
      {3.66f, 850, true, 2009, 0.655},      {3.25f, 950, true, 2009, 1.17, true},
      {2.84f, 800, true, 2009, 1.49, true}, {3.66f, 1200, true, 2009, 0.98, true},
  };
  for (const CanadianSlip& each : cases) {
    const NailSlip nail = GetCanadianNailSlip(each.diameter, each.load, each.dry, each.edition);
    EXPECT_NEAR(nail.slip, each.slip, 1e-3) << each.diameter << " mm under " << each.load;
    EXPECT_EQ(nail.outOfTable, each.outOfTable) << each.diameter << " mm under " << each.load;
  }
}

// Gypsum board slips by 0.76 mm under its strength. This strength counts without load and importance factors:
// it is 0.98 N/mm under earthquakes and 0.98 x 0.75 / 1.4 = 0.525 N/mm under wind. Without hold-downs, the
// strength is multiplied by the factor Jhd.
TEST(GypsumBoard, SlipsInProportionToItsLoadInCanada) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  WProgress progress;
  const LateralRun run(house.structure, house.input, progress);
  WallDesign design;
  design.construction.sides[0].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
  design.sides[0].capacity = 0.98f;
  const struct {
    DesignRow row;
    float holddownFactor, unitShear;
    double slip;
  } cases[] = {{DesignRow::SeismicSide1, 1, 0.49f, 0.38},
               {DesignRow::WindSide1, 1, 0.2625f, 0.38},
               {DesignRow::SeismicSide1, 0.5f, 0.245f, 0.38},
               {DesignRow::SeismicSide1, 0.5f, 0.49f, 0.76}};
  for (const auto& each : cases) {
    design.holddownFactor = each.holddownFactor;
    const SideBehaviour side = GetSideBehaviour(run, design, 0, each.row);
    EXPECT_NEAR(side.slip(each.unitShear)->slip, each.slip, 1e-3) << each.unitShear << " N/mm";
  }
}

// LTRP table 4.3A lists the apparent stiffness Ga next to the shear strengths from which it was computed.
TEST(ApparentStiffness, HasTheValuesOfThePublishedTable) {
  const Country country(REGION::USA);
  DesignedHouse house;
  WProgress progress;
  const LateralRun run(house.structure, house.input, progress);
  const CsvTable table = CsvTable::Read(FindResource("common/walls/us-panels.csv"));
  int compared = 0;
  for (size_t i = 0; i < table.GetSize(); ++i) {
    const auto& row = table[i];
    if (row.Get("basis") != "tabulated" || row.GetNumber("material") > 1) continue;
    for (const char* panel : {"OSB", "plywood"}) {
      for (const int spacing : {6, 4, 3, 2}) {
        const std::string at = " at " + std::to_string(spacing) + " in";
        const double published = row.GetNumber(("Ga " + std::string(panel) + at + " kips/in").c_str());
        WallDesign design;
        SheathingSide& side = design.construction.sides[0];
        side.sheathing.material = static_cast<SheathingMaterial>(static_cast<int>(row.GetNumber("material")));
        side.sheathing.variant = std::string(panel) == "OSB";
        side.sheathing.thickness = GetStandardThicknesses()[static_cast<size_t>(row.GetNumber("thickness index"))];
        side.sheathing.underlayThickness = row.GetNumber("over gypsum") != 0 ? 0.5f : 0;
        side.fastening.kind = FastenerKind::CommonNail;
        side.fastening.size = static_cast<int>(row.GetNumber("fastener size"));
        side.fastening.blocked = true;
        side.fastening.edgeSpacing = static_cast<float>(spacing);
        design.sides[0].capacity = static_cast<float>(row.GetNumber(("seismic" + at + " lb/ft").c_str()) / 2 / 12);
        design.sides[0].tableValue = design.sides[0].capacity;
        for (float lightFraming : {1.0f, 0.92f}) {
          design.sides[0].capacity *= lightFraming;
          const float Ga = GetSideApparentStiffness(run, 0, design, 0, DesignRow::SeismicSide1) / 1000;
          // Over gypsum board the standard has one value for all panels of 3/8 to 15/32 in, so the tolerance is larger.
          EXPECT_NEAR(Ga, published, published * (side.sheathing.underlayThickness > 0 ? 0.08 : 0.05))
              << row.Get("name") << " " << row.Get("thickness in") << " " << panel << at;
        }
        ++compared;
      }
    }
  }
  EXPECT_GE(compared, 128);
}

// Unblocked panels are as strong as if their edge nails were 6 in apart, even if these are closer. So nails don't slip
// less either.
TEST(ApparentStiffness, OfUnblockedPanelsDoesNotDependOnCloserNails) {
  const Country country(REGION::USA);
  DesignedHouse house;
  WProgress progress;
  const LateralRun run(house.structure, house.input, progress);
  const auto get = [&](float spacing) {
    WallDesign design;
    SheathingSide& side = design.construction.sides[0];
    side.sheathing.material = SheathingMaterial::StructuralI;
    side.sheathing.thickness = 15 / 32.0f;
    side.fastening = {.kind = FastenerKind::CommonNail, .size = 8, .blocked = false, .edgeSpacing = spacing};
    design.sides[0].capacity = design.sides[0].tableValue = 280 / 12.0f;
    return GetSideApparentStiffness(run, 0, design, 0, DesignRow::SeismicSide1);
  };
  EXPECT_GT(get(6), 0);
  EXPECT_EQ(get(3), get(6));
}

// Whatever the design wind is, no wall is less stiff under service wind than LTRP table 4.3A states. The wall has 15/32
// in Structural I of OSB with 10d nails at 6 in.
TEST(ApparentStiffness, UnderServiceWindIsNotBelowThePublishedValue) {
  const Country country(REGION::USA);
  float before = 0;
  for (const float speed : {100, 105, 115, 129, 150}) {
    DesignedHouse house;
    house.structure.site.wind.speed = speed;
    house.structure.site.wind.serviceSpeed = 100;
    WProgress progress;
    const LateralRun run(house.structure, house.input, progress);
    WallDesign design;
    SheathingSide& side = design.construction.sides[0];
    side.sheathing.material = SheathingMaterial::StructuralI;
    side.sheathing.variant = true;
    side.sheathing.thickness = 15 / 32.0f;
    side.fastening = {.kind = FastenerKind::CommonNail, .size = 10, .blocked = true, .edgeSpacing = 6};
    design.sides[0].capacity = design.sides[0].tableValue = 340 / 12.0f;
    const float published = GetSideApparentStiffness(run, 0, design, 0, DesignRow::SeismicSide1);
    const auto get = [&](DeflectionUse use) {
      return GetSideBehaviour(run, design, 0, DesignRow::WindSide1, use).apparentStiffness;
    };
    const float drifting = get(DeflectionUse::Drift);
    EXPECT_GE(drifting, 0.999f * get(DeflectionUse::Sharing)) << speed;
    EXPECT_GE(drifting, 0.999f * before) << speed;
    EXPECT_GT(published, 0);
    before = drifting;
  }
}
}  // namespace
