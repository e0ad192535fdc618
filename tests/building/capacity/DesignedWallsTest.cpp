#include <random>
#include <set>

#include "building/capacity/DesignGroups.h"
#include "building/capacity/GypsumShare.h"
#include "building/capacity/WallCandidates.h"
#include "building/capacity/WallCheck.h"
#include "building/capacity/WallShares.h"
#include "building/forces/ForceSteps.h"
#include "building/framing/Fasteners.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "common/units/AreaLoads.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
constexpr DesignRow Seismic = DesignRow::SeismicSide1;
constexpr int East = 1, West = 3;

SheathingSide MakeGypsumBoard() {
  SheathingSide side;
  side.sheathing.material = IsCanada() ? SheathingMaterial::GypsumBoardTypeX : SheathingMaterial::GypsumWallboard;
  side.sheathing.orientation = SheathingOrientation::Horizontal;
  side.sheathing.thickness = IsCanada() ? 12.5f : 0.5f;
  side.fastening.kind = IsCanada() ? FastenerKind::DrywallScrew : FastenerKind::CoolerNail;
  side.fastening.size = IsCanada() ? 1 : 5;
  side.fastening.edgeSpacing = side.fastening.fieldSpacing = IsCanada() ? 200 : 7;
  side.fastening.blocked = true;
  return side;
}

TEST(WallDesign, ChoosesTheLightestWallThatPasses) {
  const Country country(REGION::USA);
  DesignedHouse house;
  // The load acts on a face of 40 ft, and the east wall resists half of it: 400 lb/ft cause 8000 lb. Allowable stress
  // design takes 0.7 of that, 5600 lb, which is 187 lb/ft on this wall of 30 ft. A load of 2000 lb/ft causes 933 lb/ft.
  const BuildingDesignResults light = house.Design(400), heavy = house.Design(2000);
  const WallDesign &first = light.walls[East].designs(Seismic, Flexible),
                   &second = heavy.walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(first.shear, CheckStatus::Passed);
  EXPECT_NEAR(first.unitShear * 12, 186.7, 0.1);
  EXPECT_EQ(first.construction.sides[0].fastening.edgeSpacing, 6);
  EXPECT_GT(first.construction.sides[0].sheathing.thickness, 0);
  EXPECT_GT(second.unitCapacity, first.unitCapacity);
  EXPECT_LT(second.construction.sides[0].fastening.edgeSpacing, 6);
}

// The user fixed 12 in between the nails in the field. So the design chooses thicker panels or
// closer studs, for which this is permitted.
TEST(WallDesign, ChoosesPanelsThatAllowAnEnteredFieldSpacing) {
  const Country country(REGION::USA);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    wall->spacing = 0;
    wall->sides[0].fastening.fieldSpacing = 12;
  }
  const WallDesign design = house.Design(100).walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(design.shear, CheckStatus::Passed);
  EXPECT_EQ(design.construction.sides[0].fastening.fieldSpacing, 12);
  EXPECT_TRUE(design.construction.studSpacing < 20 || design.construction.sides[0].sheathing.thickness > 0.46f)
      << design.construction.studSpacing << " " << design.construction.sides[0].sheathing.thickness;
}

// Tests the nail spacings that the design chooses. In the first test a door divides a wall into a short and
// a long segment. If these share the force by stiffness, the long one gets more than its share by length;
// how much more depends on the hold-downs.
class NailSpacings : public testing::TestWithParam<REGION> {};
INSTANTIATE_TEST_SUITE_P(Countries, NailSpacings, testing::Values(REGION::USA, REGION::Canada));

TEST_P(NailSpacings, FailOnlyIfEveryListedSpacingFails) {
  const Country country(GetParam());
  DesignedHouse house;
  house.AddOpening(East, 48, 84, 0, 80);
  WShearWall& wall = *house.structure.walls[East];
  INailing& nailing = wall.sides[0].fastening;
  wall.sides[0].sheathing.thickness = IsCanada() ? 12.5f : 15 / 32.0f;
  nailing.size = IsCanada() ? 6 : 8;
  const auto fails = [&](float load) {
    const BuildingDesignResults results = house.Design(load, WLoadType::WindShear);
    return std::ranges::any_of(results.walls[East].designs,
                               [](const WallDesign& design) { return design.shear == CheckStatus::Failed; });
  };
  int failed = 0;
  for (float load : {272.0f, 400.0f, 504.0f, 740.0f, 1087.0f, 1370.0f, 4000.0f}) {
    nailing.edgeSpacing = 0;
    if (!fails(load)) continue;
    ++failed;
    for (float spacing : GetEdgeSpacingCandidates(wall.sides[0])) {
      nailing.edgeSpacing = spacing;
      EXPECT_TRUE(fails(load)) << load << " lb/ft pass with nails at " << spacing;
    }
  }
  EXPECT_GT(failed, 0);
}

// The house rotates, since its west wall has a wide door. So with rigid diaphragms the other walls need more strength.
TEST(WallDesign, ReportsWallsThatDifferBetweenRigidAndFlexibleDiaphragms) {
  const Country country(REGION::USA);
  for (const bool one : {true, false}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) wall->sides[0].fastening.edgeSpacing = 0;
    house.AddOpening(West, 60, 260, 0, 84);
    house.input.settings.design.worstDiaphragm = one;
    const RunFindings findings = house.Design(500).findings;
    EXPECT_EQ(std::ranges::count(findings, FindingCode::DesignsUnlike, &RunFinding::code), one ? 0 : 1);
  }
}

// The design reduces the strength of nails through gypsum board, but in fact they may be as strong as without it. So a
// panel that buckles before its nails yield must count as buckling first over gypsum board, too.
TEST(WallDesign, LetsPanelsOverGypsumBoardCountAsBucklingFirst) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  SheathingSide& side = house.structure.walls[East]->sides[0];
  Sheathe(*house.structure.walls[East], 6);
  side.fastening.size = 6;
  const auto buckles = [&](float underlay) {
    side.sheathing.underlayThickness = underlay;
    return house.Design(100).walls[East].designs(Seismic, Flexible).sides[0].buckles;
  };
  int found = 0;
  for (const float thickness : {7.5f, 9.5f, 12.5f})
    for (const float spacing : {50.0f, 75.0f, 100.0f, 125.0f, 150.0f}) {
      side.sheathing.thickness = thickness;
      side.fastening.edgeSpacing = spacing;
      if (!buckles(0)) continue;
      ++found;
      EXPECT_TRUE(buckles(12.7f)) << thickness << " mm, nails at " << spacing;
    }
  EXPECT_GT(found, 0);
}

// The inner side has another kind of plywood. It gets closer nails or thicker
// panels only if the outer side doesn't suffice.
TEST_P(NailSpacings, OfTheSecondSideAreReducedOnlyIfTheFirstSideFails) {
  const Country country(GetParam());
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide& inner = wall->sides[1] = wall->sides[0];
    inner.sheathing.material = IsCanada() ? SheathingMaterial::SoftwoodPlywood : SheathingMaterial::StructuralI;
    wall->sides[0].sheathing.material = IsCanada() ? SheathingMaterial::Osb : SheathingMaterial::StructuralSheathing;
  }
  house.input.settings.design.calculateDeflection = false;  // limits of deflection could require a stronger wall
  const auto design = [&](float load) {
    return house.Design(load, WLoadType::WindShear).walls[East].designs(DesignRow::WindSide1, Flexible);
  };
  const SheathingSide open = house.structure.walls[East]->sides[1], light = design(200).construction.sides[1];
  int closer = 0;
  for (float load : {500.0f, 1000.0f, 1500.0f, 2000.0f, 2500.0f}) {
    house.structure.walls[East]->sides[1] = open;
    const WallDesign both = design(load);
    EXPECT_EQ(both.shear, CheckStatus::Passed) << load;
    if (both.construction.sides[1] == light) continue;
    ++closer;
    house.structure.walls[East]->sides[1] = light;
    EXPECT_EQ(design(load).shear, CheckStatus::Failed) << load;
  }
  EXPECT_GT(closer, 0);
}

// The design has to find a combination of plywood on one side and OSB on the other. If it kept the first
// candidate for one side, no candidate for the other side would pass: the plywood needs other nails, and the
// OSB a thickness that suits its own nails.
TEST(WallDesign, FindsAMatchingPairOfSides) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.input.settings.design.calculateDeflection = false;
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide &plywood = wall->sides[0], &board = wall->sides[1];
    plywood.sheathing.material = SheathingMaterial::SoftwoodPlywood;
    plywood.sheathing.thickness = 18.5f;
    plywood.fastening.kind = FastenerKind::PowerDrivenNail;
    plywood.fastening.edgeSpacing = 75;
    board = plywood;
    board.sheathing.material = SheathingMaterial::Osb;
    board.sheathing.thickness = 0;
    board.fastening.size = 8;
  }
  const WallDesign design = house.Design(20).walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(design.shear, CheckStatus::Passed);
  EXPECT_GE(design.construction.sides[1].sheathing.thickness, 9.5f);
}

// Tests that the design finds a construction for each load that a construction chosen by hand resists.
// In these cases the two sides have to match: they share the force by stiffness, or the lightest
// candidates of both sides have no strength.
TEST(WallDesign, FindsAWallWheneverAManualChoicePasses) {
  struct Side {
    SheathingMaterial material;
    FastenerKind nails;
    float thickness, edge, field;  // of the panel, and spacings of its nails; 0: left to the design
    float chosenThickness;
    int chosenNails;
    float chosenEdge, chosenField;
  };
  struct Case {
    REGION country;
    float load, chosenStuds;
    std::array<Side, 2> sides;
  };
  using enum SheathingMaterial;
  const Case cases[] = {
      {REGION::USA,
       1890,
       16,
       {{{PlywoodSiding, FastenerKind::CommonNail, 0, 0, 8, 0.375f, 10, 2, 8},
         {StructuralI, FastenerKind::CommonNail, 0, 2, 6, 0.59375f, 12, 2, 6}}}},
      {REGION::Canada,
       1000,
       500,
       {{{Osb, FastenerKind::CommonNail, 0, 100, 200, 15.5f, 6, 100, 200},
         {Osb, FastenerKind::SpiralNail, 0, 0, 0, 18.5f, 6, 125, 250}}}},
  };
  for (const Case& each : cases) {
    const Country country(each.country);
    DesignedHouse house;
    house.input.settings.design.calculateDeflection = false;
    WShearWall& wall = *house.structure.walls[East];
    const auto passes = [&](float load, bool chosen) {
      wall.spacing = chosen ? each.chosenStuds : 0;
      for (const size_t index : {0u, 1u}) {
        const Side& from = each.sides[index];
        SheathingSide& side = wall.sides[index] = {};
        side.sheathing.material = from.material;
        side.sheathing.thickness = chosen ? from.chosenThickness : from.thickness;
        if (chosen) ChoosePanel(side.sheathing);
        side.fastening.kind = from.nails;
        side.fastening.size = chosen ? from.chosenNails : INailing::UnknownSize;
        side.fastening.edgeSpacing = chosen ? from.chosenEdge : from.edge;
        side.fastening.fieldSpacing = chosen ? from.chosenField : from.field;
        side.fastening.blocked = true;
      }
      const BuildingDesignResults results = house.Design(load);
      return std::ranges::none_of(results.walls[East].designs,
                                  [](const WallDesign& design) { return design.shear == CheckStatus::Failed; });
    };
    for (const float share : {0.93f, 0.95f, 0.97f, 0.98f, 0.99f, 1.0f}) {
      ASSERT_TRUE(passes(each.load * share, true));
      EXPECT_TRUE(passes(each.load * share, false)) << each.load * share;
    }
  }
}

// Nails of 2 in are long enough only for OSB of 9.5 mm. The plywood on the inner side would suffice alone, but the
// design must still choose the OSB.
TEST(WallDesign, ChoosesAConstructionForBothSides) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.input.settings.design.o86Edition = 2014;
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide &board = wall->sides[0], &plywood = wall->sides[1];
    board.sheathing.material = SheathingMaterial::Osb;
    board.fastening.kind = FastenerKind::CommonNail;
    board.fastening.size = 6;
    board.fastening.edgeSpacing = 120;
    plywood = board;
    plywood.sheathing.material = SheathingMaterial::SoftwoodPlywood;
    plywood.sheathing.thickness = 9.5f;
    plywood.fastening.size = 0;
    plywood.fastening.edgeSpacing = 150;
  }
  const BuildingDesignResults results = house.Design(40);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(design.shear, CheckStatus::Passed);
  EXPECT_EQ(design.construction.sides[0].sheathing.thickness, 9.5f);
  EXPECT_GT(design.sides[0].capacity, 0);
}

// LTRP 4.3.3.3.1: the sides share the force in proportion to their stiffness Ga. One side has nails at 6 in
// (strength 730 lb/ft, Ga 10), the other one has nails at 3 in (1540 lb/ft, Ga 17). The first side reaches its
// strength first. That is 730 lb/ft x 0.92 for light studs / 2.8 for earthquakes, and the wall resists (10 + 17) /
// 10 times as much. Green studs don't change the result.
TEST(WallDesign, DividesTheForceBetweenDifferentSidesByPublishedStiffness) {
  const Country country(REGION::USA);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide &outer = wall->sides[0], &inner = wall->sides[1];
    outer.sheathing.material = SheathingMaterial::StructuralSheathing;
    outer.sheathing.thickness = 15 / 32.0f;
    outer.fastening.size = 8;
    outer.fastening.edgeSpacing = 6;
    inner = outer;
    inner.sheathing.material = SheathingMaterial::StructuralI;
    inner.fastening.edgeSpacing = 3;
  }
  for (const float atFabrication : {0.15f, 0.25f}) {
    house.input.settings.design.moisture[LayoutDesignSettings::AtFabrication] = atFabrication;
    const WallDesign design = house.Design(100).walls[East].designs(Seismic, Flexible);
    EXPECT_EQ(design.sideRule, SideRule::ByStiffness);
    EXPECT_NEAR(design.unitCapacity * 12, 730 * 0.92 / 2.8 / 10 * 27, 0.5) << atFabrication;
  }

  // The outer side has gypsum wallboard of two plies (strength 500 lb/ft, stiffness Ga 11), and the
  // inner side has one ply (250 lb/ft, Ga 6.5).
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide &outer = wall->sides[0], &inner = wall->sides[1] = MakeGypsumBoard();
    outer = inner;
    outer.sheathing.material = SheathingMaterial::GypsumWallboard2Ply;
    outer.sheathing.thickness = 0.625f;
    outer.fastening.kind = FastenerKind::CoolerNailsOfTwoPlies;
    outer.fastening.size = 6;
    outer.fastening.edgeSpacing = 9;
  }
  const WallDesign boards = house.Design(50, WLoadType::WindShear).walls[East].designs(DesignRow::WindSide1, Flexible);
  EXPECT_EQ(boards.sideRule, SideRule::ByStiffness);
  EXPECT_NEAR(boards.unitCapacity * 12, 125 / 6.5 * 17.5, 0.5);
}

TEST(WallDesign, AddsTheStrengthOfGypsumBoardToThatOfPanelsOnlyForWind) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.settings.design.woodOnlySeismic = false;
  for (WShearWall* wall : house.structure.walls) {
    Sheathe(*wall, 6);
    wall->sides[1] = MakeGypsumBoard();
    wall->studModel.SetSpecies("D.Fir-L");
  }
  const auto getCapacity = [&](WLoadType type, DesignRow row) {
    return house.Design(100, type).walls[East].designs(row, Flexible).unitCapacity * 12;
  };
  EXPECT_NEAR(getCapacity(WLoadType::Seismic, Seismic), 785 / 2.8, 0.1) << "LTRP 4.3.3.3.2, earthquakes";
  EXPECT_NEAR(getCapacity(WLoadType::WindShear, DesignRow::WindSide1), 785 / 2.0 + 250 / 2.0, 0.1)
      << "LTRP 4.3.3.3.2, wind";
  house.input.settings.design.woodOnlySeismic = true;
  EXPECT_EQ(house.Design(100).walls[East].designs(Seismic, Flexible).sides[1].capacity, 0);
}

// LTRP 4.3.3.3: sides of different materials don't add up; the stronger one counts, or twice the weaker one. By UBC
// gypsum board adds nothing to wood panels.
TEST(WallDesign, CombinesDifferentSidesByTheRuleOfTheCode) {
  const Country country(REGION::USA);
  SheathingSide fibreboard;
  fibreboard.sheathing.material = SheathingMaterial::Fibreboard;
  fibreboard.sheathing.thickness = 0.5f;
  fibreboard.fastening = {
      .kind = FastenerKind::RoofingNail, .size = 1, .blocked = true, .edgeSpacing = 4, .fieldSpacing = 6};
  const SheathingSide board = MakeGypsumBoard();
  const std::tuple<LateralCode, SheathingSide, SideRule> cases[] = {
      {LateralCode::US, fibreboard, SideRule::LargerOrTwiceSmaller},
      {LateralCode::US, board, SideRule::Sum},
      {LateralCode::UBC, fibreboard, SideRule::Larger},
      {LateralCode::UBC, board, SideRule::Larger}};
  for (const auto& [code, inner, rule] : cases) {
    DesignedHouse house;
    house.input.settings.design.SetCode(code);
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->sides[1] = inner;
    }
    const WallDesign design =
        house.Design(50, WLoadType::WindShear).walls[East].designs(DesignRow::WindSide1, Flexible);
    EXPECT_EQ(design.sideRule, rule) << &code - &std::get<0>(cases[0]);
  }
}

TEST(WallDesign, ReportsUnknownStrengths) {
  const Country country(REGION::USA);
  DesignedHouse house;
  SheathingSide& side = house.structure.walls[East]->sides[0];
  side.sheathing.material = SheathingMaterial::HorizontalLumber;
  side.sheathing.thickness = 0.75f;
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  EXPECT_EQ(results.walls[East].designs(DesignRow::WindSide1, Flexible).shear, CheckStatus::Failed);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::NoPublishedValue));
}

// LTRP 4.3.5.3 permits perforated walls only with wood panels.
TEST(WallDesign, GivesNoStrengthToPerforatedWallsWithoutWoodPanels) {
  const Country country(REGION::USA);
  DesignedHouse house;
  WShearWall& wall = *house.structure.walls[East];
  wall.sides = {MakeGypsumBoard(), MakeGypsumBoard()};
  house.AddOpening(East, 150, 190, 0, 80);
  const auto design = [&](WallType type) {
    wall.type = type;
    const BuildingDesignResults results = house.Design(10, WLoadType::WindShear);
    return std::pair(results.walls[East].designs(DesignRow::WindSide1, Flexible).shear,
                     HasFinding(results.findings, FindingCode::NoPublishedValue));
  };
  EXPECT_EQ(design(WallType::Segmented), std::pair(CheckStatus::Passed, false));
  EXPECT_EQ(design(WallType::Perforated), std::pair(CheckStatus::Failed, true));
  Sheathe(wall, 6);
  EXPECT_EQ(design(WallType::Perforated), std::pair(CheckStatus::Passed, false));
}

// LTRP 4.3.5.3 has no strength for perforated walls above 20 ft.
TEST(WallDesign, RefusesPerforatedWallsAbove20Feet) {
  const Country country(REGION::USA);
  for (const float feet : {20, 22})
    for (const WallType type : {WallType::Segmented, WallType::Perforated}) {
      DesignedHouse house;
      SetWallHeight(house.structure, 1, Inches(12 * feet));
      for (WShearWall* wall : house.structure.walls) wall->type = type;
      const BuildingDesignResults results = house.Design(10, WLoadType::WindShear);
      EXPECT_EQ(HasFinding(results.findings, FindingCode::NoPublishedValue), feet > 20 && type == WallType::Perforated);
    }
}

TEST(WallDesign, ChoosesNailsPanelsAndHolddownsInCanada) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
  const BuildingDesignResults results = house.Design(600);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(design.shear, CheckStatus::Passed) << design.ratio;
  EXPECT_GE(design.construction.sides[0].sheathing.thickness, 9.5f);  // the thinnest OSB that is made
  EXPECT_GT(design.construction.sides[0].sheathing.panelMark, 0);
  EXPECT_EQ(design.holddownFactor, 1);
}

// The axial stiffness of OSB thinner than 12 mm is estimated. The design has a note where panel buckling limits the
// wall, which is at close nail spacings only.
TEST(WallDesign, NotesWhereEstimatedBucklingGovernsInCanada) {
  const Country country(REGION::Canada);
  struct Case {
    float thickness, nails;  // mm
    bool estimated;
  };
  for (const auto& [thickness, nails, estimated] : {Case{9.5f, 150, false},
                                                    {9.5f, 100, false},
                                                    {9.5f, 75, true},
                                                    {11, 75, false},
                                                    {11, 50, true},
                                                    {12, 50, false}}) {
    SCOPED_TRACE(testing::Message() << thickness << " mm, nails at " << nails);
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 4);
      SheathingSide& side = wall->sides[0];
      side.sheathing.material = SheathingMaterial::Osb;
      side.sheathing.thickness = thickness;
      side.fastening.size = 10;
      side.fastening.edgeSpacing = nails;
      wall->studModel.SetSpecies("D.Fir-L");
    }
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const WallDesign& design = results.walls[East].designs(DesignRow::WindSide1, Flexible);
    EXPECT_EQ(design.shear, CheckStatus::Passed);
    EXPECT_EQ((design.sides[0].notes & Bit(SideNote::EstimatedBuckling)) != 0, estimated);
    const bool isToConfirm = std::ranges::any_of(results.findings, [](const RunFinding& finding) {
      return finding.code == FindingCode::EntriesAsNew &&
             finding.values.front() == static_cast<float>(EntryAsNew::ThinOsb);
    });
    EXPECT_EQ(isToConfirm, estimated);
  }
}

// The axial stiffness of Douglas fir plywood of 12.5 mm isn't published. That of softwood plywood replaces it, which
// the design notes.
TEST(WallDesign, NotesWhereSoftwoodPlywoodReplacesDouglasFirInCanada) {
  const Country country(REGION::Canada);
  using enum SheathingMaterial;
  for (const SheathingMaterial material : {DouglasFirPlywood, SoftwoodPlywood}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->sides[0].sheathing.material = material;
      wall->sides[0].fastening.size = 8;
    }
    const WallDesign design = house.Design(50).walls[East].designs(Seismic, Flexible);
    EXPECT_EQ(design.shear, CheckStatus::Passed);
    EXPECT_EQ((design.sides[0].notes & Bit(SideNote::AsSoftwoodPlywood)) != 0, material == DouglasFirPlywood);
  }
}

// Plywood of 12.5 mm has a known stiffness with three plies only, so the design fails with four and names the three.
TEST(WallDesign, NamesThePliesWithAStrengthInCanada) {
  const Country country(REGION::Canada);
  for (const int plies : {3, 4}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->sides[0].fastening.size = 8;
      wall->sides[0].sheathing.plies = plies - 2;
    }
    const BuildingDesignResults results = house.Design(100);
    const auto found = std::ranges::find(results.findings, FindingCode::NoPublishedValue, &RunFinding::code);
    ASSERT_EQ(found != results.findings.end(), plies == 4);
    if (plies == 4) EXPECT_EQ(found->subject, "3");
  }
}

// If the user enters only the length or only the diameter of a power-driven nail, and no
// list has it, the design finds the other one.
TEST(WallDesign, CompletesNailsOfTypedLengthOrDiameter) {
  const Country country(REGION::Canada);
  for (const auto& [length, diameter] : {std::pair{65.0f, 0.0f}, {0.0f, 3.0f}}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      wall->sides[0].sheathing.material = SheathingMaterial::Osb;
      INailing& nailing = wall->sides[0].fastening;
      nailing.kind = FastenerKind::PowerDrivenNail;
      nailing.size = length > 0 ? -1 : INailing::UnknownSize;
      nailing.customLength = length;
      nailing.customDiameter = diameter;
    }
    const WallDesign design = house.Design(300).walls[East].designs(Seismic, Flexible);
    const INailing& nailing = design.construction.sides[0].fastening;
    EXPECT_EQ(design.shear, CheckStatus::Passed) << length;
    EXPECT_GT(GetFastenerDiameter(nailing), 2);
    EXPECT_GT(GetFastenerLength(nailing), 38);
    if (length > 0) EXPECT_EQ(GetFastenerLength(nailing), length);
    if (diameter > 0) EXPECT_EQ(GetFastenerDiameter(nailing), diameter);
  }
}

// Gives all walls 15/32 in Structural I on one side, with 8d nails at 6 in, on D.Fir-L. Their
// strength against earthquakes is 785 / 2.8 lb/ft.
void BuildAlike(DesignedHouse& house) {
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide& side = wall->sides[0];
    side.sheathing.material = SheathingMaterial::StructuralI;
    side.sheathing.thickness = 15 / 32.0f;
    side.fastening.size = 8;
    side.fastening.edgeSpacing = 6;
    side.fastening.fieldSpacing = 12;
    wall->studModel.SetSpecies("D.Fir-L");
  }
}

// A wall of 30 ft with a window of 4 x 4 ft.
TEST(WallTypes, PerforatedWallsLoseStrengthByTheirOpenings) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::Perforated;
  house.AddOpening(East, 120, 168, 24, 72);  // a window of 4 x 4 ft
  const BuildingDesignResults results = house.Design(200);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  // The factor is length x height / (3 x area of the opening + height x total length of the segments).
  const double factor = 30.0 * 8 / (3 * 16 + 26 * 8);
  EXPECT_NEAR(design.perforationFactor, factor, 1e-4);
  EXPECT_NEAR(design.capacity, 785 / 2.8 * factor * 26, 2);
  EXPECT_NEAR(design.ratio, 200 * 20 * 0.7 / design.capacity, 1e-4);
}

// Panels on both sides have a nominal strength of 1540 lb/ft each, but LTRP limits the unit shear of perforated walls:
// to 870 lb/ft against earthquakes, and to 1217.5 lb/ft against wind.
TEST(WallTypes, PerforatedWallsHaveAGreatestUnitShear) {
  const Country country(REGION::USA);
  for (const auto& [type, row, limit] :
       {std::tuple{WLoadType::Seismic, Seismic, 870.0}, {WLoadType::WindShear, DesignRow::WindSide1, 1217.5}}) {
    DesignedHouse house;
    BuildAlike(house);
    WShearWall& wall = *house.structure.walls[East];
    wall.sides[0].fastening.edgeSpacing = 3;
    wall.sides[1] = wall.sides[0];
    wall.type = WallType::Perforated;
    house.AddOpening(East, 120, 168, 24, 72);
    const WallDesign design = house.Design(200, type).walls[East].designs(row, Flexible);
    EXPECT_NEAR(design.capacity, limit * 26 * 240 / 256, 2) << "LTRP 4.3.5.3, at most " << limit << " lb/ft";
    EXPECT_TRUE(design.limited);
  }
}

// LTRP 4.3.3: gypsum board resists wind only in segments that are at most twice as high as long. A wall 8 ft high and
// 30 ft long has two windows. Wood panels in segments shorter than 4 ft count with 2b/h of their length.
TEST(WallTypes, PerforatedWallsHaveGypsumBoardInWideSegmentsOnly) {
  const Country country(REGION::USA);
  struct Case {
    std::array<float, 3> segments;  // their lengths, in inches
    float panels, gypsum;           // lengths that count, in inches
  };
  for (const Case& each : {Case{{48, 48, 204}, 300, 300}, {{36, 36, 228}, 27 + 27 + 228, 228}, {{36, 36, 36}, 81, 0}}) {
    SCOPED_TRACE(Format("%g %g %g", each.segments[0], each.segments[1], each.segments[2]));
    const auto getCapacity = [&](bool hasGypsum) {
      DesignedHouse house;
      BuildAlike(house);
      WShearWall& wall = *house.structure.walls[East];
      wall.type = WallType::Perforated;
      if (hasGypsum) {
        wall.sides[1] = wall.sides[0];
        wall.sides[1].sheathing.material = SheathingMaterial::GypsumWallboard;
        wall.sides[1].sheathing.thickness = 0.5f;
        wall.sides[1].fastening.kind = FastenerKind::CoolerNail;
        wall.sides[1].fastening.size = 5;
        wall.sides[1].fastening.edgeSpacing = wall.sides[1].fastening.fieldSpacing = 7;
      }
      const auto& [first, second, third] = each.segments;
      const float window = (360 - first - second - third) / 2;
      house.AddOpening(East, first, first + window, 24, 72);
      house.AddOpening(East, first + window + second, 360 - third, 24, 72);
      const WallDesign design =
          house.Design(50, WLoadType::WindShear).walls[East].designs(DesignRow::WindSide1, Flexible);
      return std::pair(design.capacity / design.perforationFactor, design.sides[1].capacity);
    };
    const auto [panels, none] = getCapacity(false);
    const auto [both, gypsum] = getCapacity(true);
    EXPECT_NEAR(panels, 785 / 2.0 * each.panels / 12, 2);
    EXPECT_GT(gypsum, 0);
    EXPECT_NEAR(both - panels, gypsum * each.gypsum, 2);
  }
}

// A wall of 30 ft with a window of 6 x 4 ft in the middle.
TEST(WallTypes, ForceTransferWallsAreCheckedAtTheirWeakestPart) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  house.AddOpening(East, 144, 216, 36, 84);  // 12 ft of wall on each side
  const BuildingDesignResults results = house.Design(200);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  // Each segment next to the window is 12 ft long and gets half of the wall's shear V. The 4 ft of wall above and below
  // the window get the vertical shear V h / L, where h is the height and L the length of the wall.
  const double strength = 785 / 2.8, beside = strength * 30 * 12 / 15, above = strength * 30 * 4 / 8;
  EXPECT_NEAR(design.capacity, std::min(beside, above), 2);
  EXPECT_NEAR(design.ratio, 200 * 20 * 0.7 / design.capacity, 1e-4);
}

// The same wall with a wall above, which pushes 2000 lb past the window. The 4 ft of wall above and below the window
// resist 280 lb/ft there. With a shear force of 1000 lb they get 1000 x 8 / 30 / 4 = 67 lb/ft from this wall and 2000 /
// 4 = 500 lb/ft from the upper one, in the same direction or against it.
TEST(WallTypes, ForceTransferWallsAlsoResistTheForcesOfWallsAbove) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  house.AddOpening(East, 144, 216, 36, 84);
  WProgress progress;
  LateralRun run(house.structure, house.input, progress);
  BuildSegments(run);
  WallResults& wall = run.results.walls[East];
  SegmentCase& segment = wall.segments[0].cases(Seismic, Flexible);
  segment.designShear = segment.tightShear = 1000 / segment.length;
  const auto getCapacity = [&](float fromAbove) {
    wall.across(Seismic, Flexible) = {fromAbove};
    WallCheck check(run, East, Seismic, Flexible, DesignParts::Shear);
    return check.Check(GetConstruction(*house.structure.walls[East])).capacity;
  };
  const double strength = 785 / 2.8, own = 1000 * 8 / 30.0 / 4;
  EXPECT_NEAR(getCapacity(0), 1000 * strength / own, 5);
  EXPECT_NEAR(getCapacity(400), 1000 * (strength - 100) / own, 5);
  EXPECT_NEAR(getCapacity(-2000), 1000 * strength / (500 - own), 5);
}

// Panels without blocking count only on segments up to 2 times as high as long (LTRP table 4.3.4). This also holds if
// the design tries them on a wall that was drawn with blocking. The wall is 8 ft high and 3 ft long.
TEST(WallTypes, AreJudgedByTheBlockingThatTheDesignTries) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.AddOpening(East, 36, 330, 0, 80);
  WProgress progress;
  LateralRun run(house.structure, house.input, progress);
  BuildSegments(run);
  WallConstruction construction = GetConstruction(*house.structure.walls[East]);
  for (const bool blocked : {true, false}) {
    construction.sides[0].fastening.blocked = blocked;
    WallCheck check(run, East, Seismic, Flexible, DesignParts::Shear);
    EXPECT_EQ(check.Check(construction).capacity > 0, blocked);
  }
}

// A door leaves no wall below it for a strap.
TEST(WallTypes, ForceTransferWallsNameTheRuleThatTheirOpeningsBreak) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  house.AddOpening(East, 144, 180, 0, 80);
  const BuildingDesignResults results = house.Design(100);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::TransferForbidden));
  EXPECT_FALSE(HasFinding(results.findings, FindingCode::WallFailed));
  EXPECT_FALSE(results.passed);
}

// A wall 3 ft long and 8 ft high keeps 1.25 - 0.125 x 2.667 of its strength. The type of the wall doesn't change that.
TEST(WallTypes, ForceTransferWallsWithoutOpeningsHaveTheStrengthOfSegmentedWalls) {
  const Country country(REGION::USA);
  DesignedHouse house;
  const int wall = AddWall(house.structure, {240, 0}, {240, 36});
  BuildAlike(house);
  house.structure.walls[wall]->type = WallType::ForceTransfer;
  house.structure.walls[wall]->spacing = 16;
  house.structure.walls[wall]->sides[1] = house.structure.walls[East]->sides[1];
  UpdateShearLines(house.structure, house.input.settings.design);
  const BuildingDesignResults results = house.Design(100);
  EXPECT_NEAR(results.walls[wall].designs(Seismic, Flexible).resistance * 12, 785 / 2.8 * 0.9167, 0.1);
}

// A wall 40 in long and 8 ft high keeps 2b/h of its strength. A slit in the middle doesn't make it stronger.
TEST(WallTypes, SlenderForceTransferWallsLoseStrengthAsAWhole) {
  const Country country(REGION::USA);
  for (const bool hasSlit : {false, true}) {
    DesignedHouse house;
    house.input.settings.design.distribution = ForceSharing::ByCapacity;
    const int wall = AddWall(house.structure, {240, 0}, {240, 40});
    BuildAlike(house);
    house.structure.walls[wall]->type = WallType::ForceTransfer;
    house.structure.walls[wall]->spacing = 16;
    house.structure.walls[wall]->sides[1] = house.structure.walls[East]->sides[1];
    if (hasSlit) house.AddOpening(wall, 18, 22, 40, 50);
    UpdateShearLines(house.structure, house.input.settings.design);
    const WallDesign design = house.Design(100).walls[wall].designs(Seismic, Flexible);
    EXPECT_NEAR(design.capacity, 785 / 2.8 * 40 / 12 * (2 * 40 / 96.0), 1) << hasSlit;
  }
}

// A panel 3 ft long and 8 ft high keeps 1.25 - 0.125 h/b of its strength only if the walls of its line share the force
// so that they deflect equally; otherwise it keeps 2b/h.
TEST(WallTypes, NarrowSegmentsLoseMoreStrengthUnlessDeflectionsAreEqual) {
  const Country country(REGION::USA);
  const struct {
    ForceSharing distribution;
    bool inLine;
    float factor;
  } cases[] = {{ForceSharing::ByStiffness, true, 1.25f - 0.125f * 8 / 3},
               {ForceSharing::ByStiffness, false, 2 * 3 / 8.0f},
               {ForceSharing::ByCapacity, true, 2 * 3 / 8.0f}};
  for (const auto& each : cases) {
    DesignedHouse house;
    BuildAlike(house);
    house.AddOpening(East, 36, 120, 0, 80);
    house.input.settings.design.distribution = each.distribution;
    house.input.settings.design.distributeInLine = each.inLine;
    const BuildingDesignResults results = house.Design(100);
    const std::vector<SegmentResults>& pieces = results.walls[East].segments;
    const SegmentResults& narrow = pieces.front().GetLength() < Inches(40) ? pieces.front() : pieces.back();
    EXPECT_NEAR(narrow.cases(Seismic, Flexible).aspectFactor[0], each.factor, 1e-3);
  }
}

// UBC 1997: against earthquakes, segments count if they are at most 2 times as high as wide in zone 4 (stored as
// 5), and at most 3.5 times in other zones.
TEST(WallTypes, NarrowSegmentsCountByTheSeismicZoneOfTheUbc) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.input.settings.design.SetCode(LateralCode::UBC);
  house.AddOpening(East, 36, 120, 0, 80);  // leaves 3 ft of wall before the opening
  for (int zone : {4, 5}) {
    house.structure.site.seismic.zone = zone;
    const BuildingDesignResults results = house.Design(100);
    const SegmentResults& narrow = results.walls[East].segments.back().GetLength() < Inches(40)
                                       ? results.walls[East].segments.back()
                                       : results.walls[East].segments.front();
    EXPECT_EQ(narrow.cases(Seismic, Flexible).counts, zone == 4);
    EXPECT_TRUE(narrow.cases(DesignRow::WindSide1, Flexible).counts);
  }
}

// UBC 1997 limits the ratio of height to width also for the segments next to openings of force-transfer walls. Here
// these segments are 4 ft high and 18 in wide.
TEST(WallTypes, ForceTransferSegmentsCountByTheSeismicZoneOfTheUbc) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.input.settings.design.SetCode(LateralCode::UBC);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  house.AddOpening(East, 18, 72, 30, 78);
  for (int zone : {4, 5}) {
    house.structure.site.seismic.zone = zone;
    const BuildingDesignResults results = house.Design(20);
    EXPECT_EQ(results.walls[East].designs(Seismic, Flexible).capacity > 0, zone == 4);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::TransferForbidden), zone == 5);
  }
}

// A force-transfer wall with unblocked panels has no strength, but its line has a force. The program reports this once,
// even if several load cases and cycles of the design find it.
TEST(WallTypes, ForceTransferNeedsBlockedPanels) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  house.structure.walls[East]->sides[0].fastening.blocked = false;
  house.AddOpening(East, 144, 216, 36, 84);
  const BuildingDesignResults results = house.Design(200);
  EXPECT_EQ(std::ranges::count(results.findings, FindingCode::ForceWithoutWalls, &RunFinding::code), 1);
}

// The narrow segment doesn't count. The long one does, although its panels aren't blocked.
TEST(WallTypes, AnUnblockedWallKeepsItsStrengthNextToANarrowSegment) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  SheathingSide& side = house.structure.walls[East]->sides[0];
  side.fastening.blocked = false;
  house.AddOpening(East, 40, 100, 0, 80);
  const BuildingDesignResults results = house.Design(200);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(design.shear, CheckStatus::Passed);
  EXPECT_NEAR(design.unitCapacity * 12, 785 / 2.8 * 0.6, 0.1);

  side.sheathing.material = SheathingMaterial::PlywoodSiding;
  side.fastening.kind = FastenerKind::CasingNail;
  const BuildingDesignResults ofSiding = house.Design(50);
  EXPECT_FALSE(ofSiding.walls[East].segments[0].cases(Seismic, Flexible).counts);
  EXPECT_TRUE(ofSiding.walls[East].segments[1].cases(Seismic, Flexible).counts);
}

// LTRP table 4.3.4: unblocked gypsum board counts on segments up to 1.5 times as high as wide, so
// on a segment of 4 x 8 ft it doesn't count.
TEST(WallTypes, GypsumBoardAddsNothingOnSlenderSegments) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  WShearWall& wall = *house.structure.walls[East];
  wall.sides[0].fastening.blocked = false;
  wall.sides[1] = MakeGypsumBoard();
  wall.sides[1].fastening.blocked = false;
  house.AddOpening(East, 48, 108, 0, 80);
  const BuildingDesignResults results = house.Design(200, WLoadType::WindShear);
  const auto& pieces = results.walls[East].segments;
  const auto get = [&](int piece) { return pieces[piece].cases(DesignRow::WindSide1, Flexible).resistance * 12; };
  EXPECT_NEAR(get(0), 785 / 2.0 * 0.6, 0.1);
  EXPECT_NEAR(get(1), 785 / 2.0 * 0.6 + 200 / 2.0, 0.1);
}

// The segment beside the door is 2 or 2.1 times as high as long. Gypsum board may resist wind only in the former, but
// the user can untick the setting that leaves it out.
TEST(WallTypes, GypsumBoardThatResistsInNarrowSegmentsIsReported) {
  const Country country(REGION::USA);
  for (const float length : {48.0f, 45.7f})
    for (const bool ignored : {true, false}) {
      DesignedHouse house;
      BuildAlike(house);
      house.structure.walls[East]->sides[1] = MakeGypsumBoard();
      house.structure.walls[East]->sides[1].fastening.blocked = true;
      house.AddOpening(East, length, 108, 0, 80);
      house.input.settings.design.ignoreBesideNarrow = ignored;
      const RunFindings findings = house.Design(200, WLoadType::WindShear).findings;
      EXPECT_EQ(HasFinding(findings, FindingCode::NarrowBoardsCount), length < 48 && !ignored) << length << ignored;
    }
}

// A segment 3 ft long and 8 ft high keeps 1.25 - 0.125 x 8 / 3 of the strength of its panels. If the user lets gypsum
// board resist there, it loses as much.
TEST(WallTypes, GypsumBoardInNarrowSegmentsLosesStrengthLikeThePanels) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->sides[1] = MakeGypsumBoard();
  house.AddOpening(East, 36, 108, 0, 80);
  house.input.settings.design.ignoreBesideNarrow = false;
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const SegmentCase& narrow = results.walls[East].segments[0].cases(DesignRow::WindSide1, Flexible);
  for (const size_t side : {0u, 1u}) EXPECT_NEAR(narrow.aspectFactor[side], 1.25 - 0.125 * 8 / 3, 1e-3) << side;
}

// ASCE 7 12.8.6: drift is found without the redundancy factor rho, which is 1.3 for earthquakes along y here. A line
// along x also gets force from these if the building rotates. Its force then includes the rho of the earthquake that
// causes more of it. Wind has no rho, whatever force it causes.
TEST(WallLines, DriftWithoutTheRedundancyFactorThatTheirForceIncludes) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  WProgress progress;
  LateralRun run(house.structure, house.input, progress);
  AssignLoadsToShearLines(run);
  BuildSegments(run);
  constexpr WDiaphragmMode Rigid = WDiaphragmMode::Rigid;
  const int line = run.GetLineOf(East), own = GetDirection(run.structure.lines[line].GetOrientation());
  run.results.redundancy(1 - own, Rigid) = 1.3f;
  const auto getDriftRatio = [&](WLateralCase lateral, int direction, float force) {
    run.results.storeys[0].levelAnalyses.push_back(
        {.force = {.lateral = lateral, .direction = direction, .diaphragm = Rigid},
         .lines = {{.line = line, .total = force}}});
    DistributeForceToSegments(run, line, 1, Seismic, Rigid, SegmentSharing::ByLength, 1000.0f);
    const SegmentCase& segment = run.results.walls[East].segments[0].cases(Seismic, Rigid);
    return segment.driftShear / segment.designShear;
  };
  EXPECT_NEAR(getDriftRatio(WLateralCase::SeismicSide1, own, 1000), 1 / 0.7, 1e-3);
  EXPECT_NEAR(getDriftRatio(WLateralCase::WindSide1, 1 - own, 5000), 1 / 0.7, 1e-3);
  EXPECT_NEAR(getDriftRatio(WLateralCase::SeismicSide1, 1 - own, 2000), 1 / 0.7 / 1.3, 1e-3);
}

// Two walls of 10 ft on an interior line, with nails at 6 in and at 3 in. If they share the force by strength, both
// have the same ratio of force to strength.
TEST(WallLines, DivideTheirForceByStrength) {
  const Country country(REGION::USA);
  DesignedHouse house;
  const int first = AddWall(house.structure, {240, 0}, {240, 120}),
            second = AddWall(house.structure, {240, 240}, {240, 360});
  BuildAlike(house);
  house.structure.walls[second]->sides[0].fastening.edgeSpacing = 3;
  for (int wall : {first, second}) {
    house.structure.walls[wall]->spacing = 16;
    house.structure.walls[wall]->sides[1] = house.structure.walls[East]->sides[1];
  }
  house.input.settings.design.distribution = ForceSharing::ByCapacity;
  UpdateShearLines(house.structure, house.input.settings.design);
  const BuildingDesignResults results = house.Design(200);
  const WallDesign &weak = results.walls[first].designs(Seismic, Flexible),
                   &strong = results.walls[second].designs(Seismic, Flexible);
  EXPECT_GT(strong.capacity, weak.capacity * 1.5);
  EXPECT_NEAR(strong.ratio, weak.ratio, 0.001);
  EXPECT_NEAR(strong.force + weak.force, 200 * 20 * 0.7, 1);
}

// Gypsum board is stiff in relation to its strength. Panels that could resist their own share with nails at 6
// in need closer ones to relieve the board.
TEST(WallLines, GetCloserNailsToRelieveGypsumBoard) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  const int board = AddWall(house.structure, {240, 0}, {240, 120}),
            panel = AddWall(house.structure, {240, 240}, {240, 360});
  for (int wall : {board, panel}) house.structure.walls[wall]->CopyConstruction(*house.structure.walls[East]);
  house.structure.walls[board]->sides = {MakeGypsumBoard(), MakeGypsumBoard()};
  UpdateShearLines(house.structure, house.input.settings.design);
  float spacing = 6;
  for (float load : {300.0f, 460.0f, 540.0f}) {
    const BuildingDesignResults results = house.Design(load, WLoadType::WindShear);
    EXPECT_FALSE(HasFinding(results.findings, FindingCode::WallFailed)) << load;
    const WallDesign& design = results.walls[panel].designs(DesignRow::WindSide1, Flexible);
    EXPECT_LT(design.ratio, 0.9) << load;
    const float own = design.construction.sides[0].fastening.edgeSpacing;
    EXPECT_EQ(own<spacing, load> 400) << load;
    spacing = own;
  }
}

TEST(WallLines, HaveEqualWallsIfTheSettingsAskForIt) {
  const Country country(REGION::USA);
  DesignedHouse house;
  const int first = AddWall(house.structure, {240, 0}, {240, 60}),
            second = AddWall(house.structure, {240, 120}, {240, 360});
  for (int wall : {first, second}) {
    house.structure.walls[wall]->spacing = 16;
    house.structure.walls[wall]->sides[1] = house.structure.walls[East]->sides[1];
    house.structure.walls[wall]->studModel.SetSpecies("S-P-F");
  }
  house.input.settings.design.sameMaterials = true;
  UpdateShearLines(house.structure, house.input.settings.design);
  const BuildingDesignResults results = house.Design(900);
  const WallDesign &a = results.walls[first].designs(Seismic, Flexible),
                   &b = results.walls[second].designs(Seismic, Flexible);
  EXPECT_EQ(a.construction.sides, b.construction.sides);
  EXPECT_EQ(a.shear, CheckStatus::Passed);
  EXPECT_EQ(b.shear, CheckStatus::Passed);
  EXPECT_EQ(a.group, b.group);
}

// In a file, walls of one group may have different constructions, since each of them may have been changed separately.
TEST(WallGroups, KeepWallsOfDifferentConstructionApart) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    constexpr int West = 3;
    for (const int wall : {East, West}) house.structure.walls[wall]->standardWall = 7;
    const auto design = [&] {
      const BuildingDesignResults results = house.Design(200);
      return std::array{results.walls[East].designs(Seismic, Flexible).construction.sides[0],
                        results.walls[West].designs(Seismic, Flexible).construction.sides[0]};
    };
    house.AddOpening(West, 40, 320, 0, 80);  // the rest of the wall needs closer nails
    const auto alike = design();
    EXPECT_EQ(alike[0], alike[1]);
    house.structure.walls[West]->sides[0] = MakeGypsumBoard();
    const auto unlike = design();
    EXPECT_EQ(unlike[1], MakeGypsumBoard());
    EXPECT_EQ(unlike[0].sheathing.material, alike[0].sheathing.material);
  }
}

// A wall without force keeps its construction, also if other walls fail with every construction that the design tries.
TEST(WallGroups, WithoutForceKeepTheirConstruction) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.flexibleAnalysis = false;
  house.structure.rigidAnalysis = true;
  for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 0);
  house.structure.site.seismic.Cd = {8, 8};
  const BuildingDesignResults results = house.Design(950);
  for (size_t wall = 0; wall < results.walls.size(); ++wall)
    for (const WallDesign& design : results.walls[wall].designs)
      if (design.made)
        EXPECT_EQ(design.construction.sides[0].sheathing, house.structure.walls[wall]->sides[0].sheathing) << wall;
}

// A wall of 10 ft in the middle of the house. A flexible diaphragm brings it half of the load, a rigid one far less.
TEST(WallLines, AreDesignedForTheWorseDiaphragmOrForEachSeparately) {
  const Country country(REGION::USA);
  DesignedHouse house;
  const int middle = AddWall(house.structure, {240, 0}, {240, 120});
  house.structure.walls[middle]->CopyConstruction(*house.structure.walls[East]);
  UpdateShearLines(house.structure, house.input.settings.design);
  for (const bool worst : {true, false}) {
    house.input.settings.design.worstDiaphragm = worst;
    const BuildingDesignResults results = house.Design(300);
    const WallDesign &flexible = results.walls[middle].designs(Seismic, Flexible),
                     &rigid = results.walls[middle].designs(Seismic, WDiaphragmMode::Rigid);
    ASSERT_EQ(flexible.shear, CheckStatus::Passed);
    EXPECT_EQ(rigid.shear, CheckStatus::Passed);
    EXPECT_LT(rigid.force, flexible.force);
    EXPECT_EQ(rigid.construction.sides == flexible.construction.sides, worst);
    if (!worst) EXPECT_LT(rigid.unitCapacity, flexible.unitCapacity);
  }
}

TEST(Cladding, IsCheckedOnEveryExteriorWall) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.structure.walls[2]->type = WallType::NotShearWall;
  house.structure.walls[2]->sides[0].sheathing.thickness = 12.5f;
  house.Design(300, WLoadType::WindShear);
  const auto blow = [&](float kilopascals) {
    const float pressure = Kilopascals(kilopascals);
    for (int line : {0, 1})
      AddLineForce(house.structure, WLoadType::WindCladding,
                   line == 0 ? WLineOrientation::ConstantX : WLineOrientation::ConstantY, line == 0 ? Inches(480) : 0,
                   pressure);
    WProgress progress;
    return DesignBuilding(house.structure, house.input, progress);
  };
  const BuildingDesignResults mild = blow(1);
  const WallDesign& east = mild.walls[East].designs(DesignRow::WindSide1, Flexible);
  EXPECT_EQ(east.parts, DesignParts::Both);
  EXPECT_EQ(east.outOfPlane, CheckStatus::Passed);
  EXPECT_NEAR(InKilopascals(east.cladding.pressure[0]), 1.4, 1e-3);
  EXPECT_FALSE(HasFinding(mild.findings, FindingCode::CladdingFailed));
  const BuildingDesignResults storm = blow(30);
  EXPECT_TRUE(HasFinding(storm.findings, FindingCode::CladdingFailed));
  EXPECT_TRUE(HasFinding(storm.findings, FindingCode::NailsPulled));

  // Tests that the program reports cladding whose strength against wind it can't check.
  EXPECT_FALSE(HasFinding(mild.findings, FindingCode::CladdingUnchecked));
  WShearWall& wall = *house.structure.walls[East];
  std::swap(wall.sides[0], wall.sides[1]);
  const BuildingDesignResults bare = blow(1);
  EXPECT_TRUE(HasFinding(bare.findings, FindingCode::CladdingUnchecked));
  EXPECT_EQ(bare.walls[East].designs(DesignRow::WindSide1, Flexible).outOfPlane, CheckStatus::NotChecked);
}

// Siding has no published strength against wind, nor has upright plywood in Canada. So the wall fails
// the check of its cladding, but the design still chooses a construction for the shear, even if the
// walls of a line share the shear by stiffness.
TEST(Cladding, WithoutAStrengthDoesNotStopTheDesignForShear) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    SplitWall(house.structure, East, house.structure.walls[East]->GetStart() + Inches(90));
    for (WShearWall* wall : house.structure.walls) {
      SheathingSide& side = wall->sides[0];
      side.sheathing.material = IsUSA() ? SheathingMaterial::PlywoodSiding : SheathingMaterial::SoftwoodPlywood;
      side.sheathing.orientation = SheathingOrientation::Vertical;
      if (IsUSA()) side.fastening.kind = FastenerKind::CasingNail;
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    int closer = 0;
    for (float load = 200; load < 1500; load *= 1.2f) {
      house.structure.loads = {};
      for (const auto& [type, share] : {std::pair{WLoadType::WindShear, 1.0f}, {WLoadType::Seismic, 0.7f}}) {
        const float force = ToInternalForcePerLength(share * load, Imperial, Scale::Pound, Scale::Foot);
        AddFaceLoad(house.structure, {.type = type, .end = Inches(480), .atStart = force, .atEnd = force});
      }
      WProgress progress;
      const BuildingDesignResults calm = DesignBuilding(house.structure, house.input, progress);
      AddLineForce(house.structure, WLoadType::WindCladding, WLineOrientation::ConstantX, Inches(480), Psf(5));
      const BuildingDesignResults windy = DesignBuilding(house.structure, house.input, progress);
      EXPECT_TRUE(HasFinding(windy.findings, FindingCode::CladdingUnchecked));
      for (size_t wall = 0; wall < windy.walls.size(); ++wall)
        for (const DesignRow row : DesignRows) {
          const WallDesign& design = windy.walls[wall].designs(row, Flexible);
          EXPECT_EQ(design.shear, calm.walls[wall].designs(row, Flexible).shear) << load << " wall " << wall;
          const float widest = IsUSA() ? 6 : 150;
          closer += design.shear == CheckStatus::Passed && design.construction.sides[0].fastening.edgeSpacing < widest;
        }
    }
    EXPECT_GT(closer, 0);
  }
}

// Earthquakes require close nails, and wind perpendicular to the wall requires thick panels. The design has to consider
// both together. Tests that with the chosen panel, nails one step further apart would fail.
TEST(Cladding, AndShearTogetherGetTheWidestNailSpacing) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    int passed = 0;
    for (const float quake : {300.0f, 500.0f, 800.0f, 1000.0f})
      for (const float suction : {20.0f, 40.0f, 60.0f}) {  // psf
        DesignedHouse house;
        WShearWall& wall = *house.structure.walls[East];
        wall.spacing = Inches(24);
        const float force = ToInternalForcePerLength(quake, Imperial, Scale::Pound, Scale::Foot);
        AddFaceLoad(house.structure, {.end = Inches(480), .atStart = force, .atEnd = force});
        AddLineForce(house.structure, WLoadType::WindCladding, WLineOrientation::ConstantX, Inches(480), Psf(suction));
        const auto design = [&] {
          WProgress progress;
          const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
          const ByCase<WallDesign>& designs = results.walls[East].designs;
          return std::pair(designs(Seismic, Flexible).construction.sides[0],
                           std::ranges::none_of(designs, &WallDesign::HasFailed));
        };
        const auto [chosen, passes] = design();
        if (!passes) continue;
        ++passed;
        const auto tryWider = [&](float INailing::*spacing, const std::vector<float>& candidates) {
          const auto now = std::ranges::find(candidates, chosen.fastening.*spacing);
          if (now == candidates.begin() || now == candidates.end()) return;
          wall.sides[0] = chosen;
          wall.sides[0].fastening.*spacing = *std::prev(now);
          EXPECT_FALSE(design().second) << quake << " plf, " << suction << " psf: nails at " << *std::prev(now);
        };
        tryWider(&INailing::edgeSpacing, GetEdgeSpacingCandidates(chosen));
        tryWider(&INailing::fieldSpacing, GetFieldSpacingCandidates(chosen, wall.spacing));
      }
    EXPECT_GT(passed, 3);
  }
}

// Walls with different cladding are in different groups, and have separate results.
TEST(Cladding, IsCheckedForEachWallOfALine) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  const int strong = 2, weak = SplitWall(house.structure, strong, house.structure.walls[strong]->GetStart() + 3000);
  for (const int wall : {strong, weak}) {
    Sheathe(*house.structure.walls[wall], 6);
    house.structure.walls[wall]->type = WallType::NotShearWall;
  }
  house.structure.walls[weak]->sides[0].sheathing.thickness = 7.5f;
  UpdateShearLines(house.structure, house.input.settings.design);
  const auto blow = [&](float kilopascals) {
    AddLineForce(house.structure, WLoadType::WindCladding, WLineOrientation::ConstantY, 0, Kilopascals(kilopascals));
    WProgress progress;
    return DesignBuilding(house.structure, house.input, progress);
  };
  const BuildingDesignResults results = blow(1);
  const WallDesign &first = results.walls[strong].cladding, &second = results.walls[weak].cladding;
  ASSERT_TRUE(first.group >= 0 && second.group >= 0);
  EXPECT_NE(first.group, second.group);
  EXPECT_EQ(results.groups[second.group].construction.sides[0].sheathing.thickness, 7.5f);
  EXPECT_GT(first.cladding.capacity, second.cladding.capacity);
  const std::vector<int> groups = CollectDesignGroups(results, FindLineOfWall(house.structure.lines, strong), 1);
  EXPECT_EQ(std::set<int>(groups.begin(), groups.end()), (std::set<int>{first.group, second.group}));
}

// Wind pressure doesn't pull at nails, but the panels have to resist it.
TEST(Cladding, IsCheckedForPressureAndSuction) {
  const Country country(REGION::Canada);
  for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1, WWindSide::Both}) {
    DesignedHouse house;
    const float storm = Kilopascals(30);
    AddLineForce(house.structure, WLoadType::WindCladding, WLineOrientation::ConstantX, Inches(480), storm)
        .SetWindSide(side);
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    EXPECT_TRUE(HasFinding(results.findings, FindingCode::CladdingFailed)) << static_cast<int>(side);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::NailsPulled), side != WWindSide::Side1)
        << static_cast<int>(side);
  }
}

TEST(Cladding, WithoutSuctionIsReported) {
  const Country country(REGION::Canada);
  for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1}) {
    DesignedHouse house;
    for (const WLineOrientation along : {WLineOrientation::ConstantX, WLineOrientation::ConstantY})
      for (const float at : {0.0f, 360.0f, 480.0f})
        AddLineForce(house.structure, WLoadType::WindCladding, along, Inches(at), Kilopascals(0.5f)).SetWindSide(side);
    WProgress progress;
    const RunFindings findings = DesignBuilding(house.structure, house.input, progress).findings;
    EXPECT_FALSE(HasFinding(findings, FindingCode::CladdingWithoutWind));
    EXPECT_EQ(HasFinding(findings, FindingCode::CladdingWithoutSuction), side == WWindSide::Side1);
  }
}

// If the user enters a negative wind load for the cladding, it counts as suction, which pulls at the
// nails. This applies to both wind directions.
TEST(Cladding, TreatsNegativeWindAsSuction) {
  const Country country(REGION::Canada);
  for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1}) {
    DesignedHouse house;
    Sheathe(*house.structure.walls[East], 6);
    const float suction = Kilopascals(-0.5f);
    WLoad& load = AddLineForce(house.structure, WLoadType::WindCladding, WLineOrientation::ConstantX, Inches(480), 0);
    load.SetWindSide(side);
    load.SetMagnitude(WLoadEnd::Start, suction);
    load.SetMagnitude(WLoadEnd::End, 2 * suction);
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const CladdingDesign& cladding = results.walls[East].designs(DesignRow::WindSide1, Flexible).cladding;
    const float factor = house.input.settings.design.windLoadFactor;
    EXPECT_NEAR(cladding.pressure[0], -suction * factor, 1e-5);
    EXPECT_NEAR(cladding.pressure[1], -2 * suction * factor, 1e-5);
    EXPECT_GT(cladding.withdrawal[0], 0);
    EXPECT_NEAR(cladding.withdrawal[1], 2 * cladding.withdrawal[0], 1e-3);
  }
}

// A suction half a percent above the strength fails.
TEST(Cladding, FailsSlightlyAboveTheStrengthOfItsNails) {
  const Country country(REGION::USA);
  const auto pull = [](float psf) {
    DesignedHouse house;
    Sheathe(*house.structure.walls[East], 6);
    AddLineForce(house.structure, WLoadType::WindCladding, WLineOrientation::ConstantX, Inches(480), Psf(psf));
    WProgress progress;
    return DesignBuilding(house.structure, house.input, progress).walls[East].designs(DesignRow::WindSide1, Flexible);
  };
  constexpr float usual = 20;
  const float strength = usual / std::ranges::max(pull(usual).cladding.withdrawalRatio);
  EXPECT_EQ(pull(0.999f * strength).withdrawal, CheckStatus::Passed);
  EXPECT_EQ(pull(1.003f * strength).withdrawal, CheckStatus::Failed);
}

// If the user enters only one kind of load, which pushes north, the findings say what the building wasn't designed for.
TEST(WallDesign, ReportsDirectionsWithoutLoads) {
  struct Loaded {
    WLoadType type;
    std::set<FindingCode> missing;
  };
  using enum FindingCode;
  const std::set all{WindMissing, EarthquakesMissing, CladdingWindMissing, UpliftMissing, LineNotReached};
  const Loaded rows[] = {
      {WLoadType::WindShear, {EarthquakesMissing, LineNotReached, CladdingWindMissing, UpliftMissing}},
      {WLoadType::Seismic, {WindMissing, LineNotReached}}};
  const Country country(REGION::USA);
  for (const auto& [type, missing] : rows) {
    DesignedHouse house;
    std::set<FindingCode> told;
    for (const RunFinding& finding : house.Design(100, type).findings)
      if (all.contains(finding.code)) told.insert(finding.code);
    EXPECT_EQ(told, missing);
  }
}

TEST(WallTypes, ProprietaryWallsHaveTheirPublishedCapacity) {
  const Country country(REGION::USA);
  DesignedHouse house;
  WShearWall& wall = *house.structure.walls[East];
  wall.type = WallType::Proprietary;
  wall.proprietary.capacity = {5000, 4000};
  const BuildingDesignResults results = house.Design(500);  // a force of 7000 lb on the wall
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  EXPECT_NEAR(design.capacity, 4000, 0.5);
  EXPECT_EQ(design.shear, CheckStatus::Failed);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::WallFailed));
  EXPECT_FALSE(HasFinding(results.findings, FindingCode::WallUnchecked));

  wall.proprietary.notDesigned = true;
  const BuildingDesignResults trusted = house.Design(500);
  EXPECT_EQ(trusted.walls[East].designs(Seismic, Flexible).shear, CheckStatus::NotChecked);
  EXPECT_TRUE(HasFinding(trusted.findings, FindingCode::WallUnchecked));
}

TEST(WallDesign, NamesTheReasonWhenAStrongWallFails) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    wall->holddownArrangement = HolddownArrangement::WhereRequired;
    wall->sides[0].sheathing.material = SheathingMaterial::Osb;
    wall->sides[0].sheathing.thickness = 18;
    wall->sides[0].fastening.size = 10;
    wall->sides[0].fastening.edgeSpacing = 50;
  }
  house.input.features.escalatesHolddowns = false;
  const BuildingDesignResults results = house.Design(100);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::WallStandsFree));
  EXPECT_FALSE(HasFinding(results.findings, FindingCode::WallFailed));
  house.input.features.escalatesHolddowns = true;
  EXPECT_FALSE(HasFinding(house.Design(100).findings, FindingCode::WallStandsFree));
}

// O86 11.4.5: without hold-downs nails are at most 3.33 mm thick and at least 100 mm apart, and the strength is at most
// 10.3 kN/m. With nails at 100 mm one side has 6.6 kN/m.
TEST(WallDesign, LimitsWallsWithoutHolddowns) {
  const Country country(REGION::Canada);
  struct Case {
    const char* what;
    int nail;
    float spacing;
    bool bothSides, stands;
  };
  for (const Case& each : {Case{"one side", 10, 100, false, true},
                           {"10.3 kN/m", 10, 100, true, false},
                           {"10.3 kN/m", 10, 150, true, true},
                           {"nails at 100 mm", 10, 95, false, false},
                           {"nails of 3.33 mm", 13, 150, false, false}}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      wall->holddownArrangement = HolddownArrangement::WhereRequired;
      SheathingSide& side = wall->sides[0];
      side.sheathing.material = SheathingMaterial::Osb;
      side.sheathing.thickness = 12;
      side.fastening.kind = FastenerKind::CommonNail;
      side.fastening.size = each.nail;
      side.fastening.edgeSpacing = each.spacing;
      side.fastening.blocked = true;
      if (each.bothSides) wall->sides[1] = side;
    }
    house.input.features.escalatesHolddowns = false;
    EXPECT_EQ(HasFinding(house.Design(20, WLoadType::WindShear).findings, FindingCode::WallStandsFree), !each.stands)
        << "O86 11.4.5, " << each.what << ", " << each.spacing;
  }
}

// In its first cycles the design may find forces that need hold-downs, although the final forces don't need them.
TEST(WallDesign, AddsNoHolddownsIfTheWallPassesWithoutThem) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    Sheathe(*wall, 6);
    wall->holddownArrangement = HolddownArrangement::WhereRequired;
  }
  house.AddOpening(East, 60, 100, 36, 80);
  house.AddOpening(West, 60, 160, 36, 80);
  int passing = 0;
  for (float load = 20; load < 400; load += 10) {
    house.input.features.escalatesHolddowns = false;
    if (!house.Design(load).passed) continue;
    house.input.features.escalatesHolddowns = true;
    const BuildingDesignResults results = house.Design(load);
    ++passing;
    for (const int wall : {East, West})
      EXPECT_EQ(results.walls[wall].designs(Seismic, Flexible).construction.holddownArrangement,
                HolddownArrangement::WhereRequired)
          << load;
  }
  EXPECT_GT(passing, 0);
}

// High walls need hold-downs, also if the storey became higher after the hold-downs were chosen.
TEST(WallDesign, NeedsHolddownsForHighWalls) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.input.features.escalatesHolddowns = false;
  for (WShearWall* wall : house.structure.walls) wall->holddownArrangement = HolddownArrangement::WhereRequired;
  const auto design = [&](float height) {
    for (WShearWall* wall : house.structure.walls) wall->SetTopElevation(wall->GetBaseElevation() + height);
    return HasFinding(house.Design(5).findings, FindingCode::WallStandsFree);
  };
  EXPECT_FALSE(design(3600));
  EXPECT_TRUE(design(3650));
}

TEST(WallLines, AreCheckedAsOneWallInSomePrograms) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.features.designsEachWall = false;
  const BuildingDesignResults results = house.Design(300);
  const int line = FindLineOfWall(house.structure.lines, East);
  ASSERT_TRUE(results.At(line, 1).design);
  EXPECT_EQ((*results.At(line, 1).design)(Seismic, Flexible).shear, CheckStatus::Passed);
}

// Of the strength tables in O86 before 2014, the program contains only the row of the thinnest panel.
TEST(WallDesign, UsesTheThinnestPanelOfTheTablesBefore2014) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.input.settings.design.o86Edition = 2009;
  const BuildingDesignResults light = house.Design(50);
  EXPECT_EQ(light.walls[East].designs(Seismic, Flexible).shear, CheckStatus::Passed);
  EXPECT_NEAR(light.walls[East].designs(Seismic, Flexible).construction.sides[0].sheathing.thickness, 7.541, 0.01);
  for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.thickness = 12.5f;
  const BuildingDesignResults unknown = house.Design(50);
  EXPECT_TRUE(HasFinding(unknown.findings, FindingCode::NoPublishedValue));
}

// O86 12.9.2: panels have to be at least 3 times as thick as their nails, from 2019 on 2.5
// times. 9.5 is less than 3 x 3.33 = 10.0.
TEST(WallDesign, ReportsPanelsThatAreTooThinForTheirNails) {
  const Country country(REGION::Canada);
  for (const auto& [edition, thickness, isThin] :
       {std::tuple(2014, 9.5f, true), {2014, 12.5f, false}, {2019, 9.5f, false}}) {
    DesignedHouse house;
    house.input.settings.design.o86Edition = edition;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->sides[0].sheathing.thickness = thickness;
      wall->sides[0].fastening.size = 10;
    }
    const BuildingDesignResults results = house.Design(50, WLoadType::WindShear);
    const auto failed = std::ranges::find(results.findings, FindingCode::WallFailed, &RunFinding::code);
    ASSERT_EQ(failed != results.findings.end(), isThin) << edition << ' ' << thickness;
    if (isThin) EXPECT_EQ(failed->detail, FindingDetail::ThinPanels);
    EXPECT_FALSE(HasFinding(results.findings, FindingCode::NoPublishedValue));
  }
}

TEST(GypsumBoard, ResistsALimitedShareOfTheForceInCanada) {
  EXPECT_EQ(GetGypsumShareLimit(1, 1), 80);
  EXPECT_EQ(GetGypsumShareLimit(1, 3), 40);
  EXPECT_EQ(GetGypsumShareLimit(1, 4), 40);
  EXPECT_EQ(GetGypsumShareLimit(2, 4), 40);
  EXPECT_EQ(GetGypsumShareLimit(2, 6), 25);
  EXPECT_EQ(GetGypsumShareLimit(8, 8), 60);

  const Country country(REGION::Canada);
  DesignedHouse house;
  for (int wall : {East, 3}) {
    SheathingSide& side = house.structure.walls[wall]->sides[0];
    side.sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    side.sheathing.thickness = 12.5f;
    side.fastening.kind = FastenerKind::DrywallScrew;
    side.fastening.size = 1;
    side.fastening.edgeSpacing = side.fastening.fieldSpacing = 150;
  }
  const BuildingDesignResults alone = house.Design(50);
  const GypsumShare& all = alone.storeys[0].gypsum(Seismic, Flexible)[0];
  EXPECT_NEAR(all.share, 100, 0.01);
  EXPECT_TRUE(all.exceeded && all.othersLack);
  EXPECT_TRUE(HasFinding(alone.findings, FindingCode::GypsumShareExceeded));
  DesignedHouse elastic = house;
  elastic.structure.site.seismic.R.fill(1);
  elastic.structure.site.seismic.overstrength.fill(1);
  EXPECT_FALSE(HasFinding(elastic.Design(50).findings, FindingCode::GypsumShareExceeded));
  const BuildingDesignResults inWind = house.Design(50, WLoadType::WindShear);
  const GypsumShare& ofWind = inWind.storeys[0].gypsum(DesignRow::WindSide1, Flexible)[0];
  EXPECT_GT(ofWind.gypsumForce, 0);
  EXPECT_FALSE(ofWind.exceeded);  // only earthquakes limit the share of gypsum board

  // The gypsum board resists 0.7 x 1.7 kN/m, and the panel about 4 kN/m. So the share of the board is small enough.
  for (int wall : {East, 3}) {
    SheathingSide& panel = house.structure.walls[wall]->sides[1];
    panel = house.structure.walls[0]->sides[0];
    panel.sheathing.material = SheathingMaterial::Osb;
    panel.sheathing.thickness = 12;
  }
  const BuildingDesignResults both = house.Design(50);
  EXPECT_LT(both.storeys[0].gypsum(Seismic, Flexible)[0].share, 30);
  EXPECT_FALSE(HasFinding(both.findings, FindingCode::GypsumShareExceeded));

  // Thin panels buckle before their close nails yield, and leave more force to the gypsum board.
  for (int wall : {East, 3}) {
    SheathingSide& panel = house.structure.walls[wall]->sides[1];
    panel.sheathing.material = SheathingMaterial::SoftwoodPlywood;
    panel.sheathing.thickness = 7.541f;
    panel.fastening.kind = FastenerKind::CommonNail;
    panel.fastening.size = 6;
    panel.fastening.edgeSpacing = 50;
  }
  const BuildingDesignResults thin = house.Design(50);
  const SegmentCase& piece = thin.walls[East].segments[0].cases(Seismic, Flexible);
  const float ofGypsum = ToInternalForcePerLength(0.7f * 1.7f, Metric, Scale::Kilonewton, Scale::Metre);
  EXPECT_TRUE(thin.walls[East].designs(Seismic, Flexible).sides[1].buckles);
  EXPECT_NEAR(thin.storeys[0].gypsum(Seismic, Flexible)[0].share, 100 * ofGypsum / piece.resistance, 0.1);

  // Gypsum board may resist any share of the force if both Rd and Ro are 1.0. It resists nothing if it is
  // damp, or if the settings exclude it.
  using State = GypsumShare::Applicability;
  const auto getState = [&] { return house.Design(50).storeys[0].gypsum(Seismic, Flexible)[0].state; };
  for (const auto& [Rd, Ro] : {std::pair{1.0f, 1.0f}, {2.0f, 1.0f}, {1.0f, 1.7f}, {1.01f, 1.01f}}) {
    house.structure.site.seismic.R.fill(Rd);
    house.structure.site.seismic.overstrength.fill(Ro);
    EXPECT_EQ(getState(), Rd == 1 && Ro == 1 ? State::UnitFactors : State::Applies) << Rd << ' ' << Ro;
  }
  house.input.settings.design.moisture[LayoutDesignSettings::InService] = 0.28f;
  EXPECT_EQ(getState(), State::Damp);
  house.input.settings.design.woodOnlySeismic = true;
  EXPECT_EQ(getState(), State::IgnoredSeismic);
}

// TQR tables 11.3.3 and 11.3.4, O86 12.2.1: nails, including those of hold-downs, are weaker in wet or hot wood. US
// panels on green lumber that dries in service keep their strength.
TEST(ServiceConditions, ReduceTheStrengthOfWallsAndHolddowns) {
  struct Case {
    REGION region;
    float inService, atFabrication;
    int temperature;
    float wall, holddown;
  };
  using enum REGION;
  constexpr Case cases[] = {{USA, 0.25f, 0.15f, 0, 0.7f, 0.7f},      {USA, 0.15f, 0.15f, 1, 0.8f, 0.8f},
                            {USA, 0.15f, 0.15f, 2, 0.7f, 0.7f},      {USA, 0.25f, 0.25f, 2, 0.35f, 0.35f},
                            {USA, 0.15f, 0.25f, 0, 1, 0.7f},         {USA, 0.15f, 0.25f, 1, 0.8f, 0.56f},
                            {Canada, 0.25f, 0.15f, 0, 0.67f, 0.67f}, {Canada, 0.15f, 0.25f, 0, 0.8f, 0.8f}};
  for (const Case& each : cases) {
    SCOPED_TRACE(&each - cases);
    const Country country(each.region);
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->holddownArrangement = HolddownArrangement::AllSegments;
    }
    house.input.defaultHolddown = MakeElasticHolddown();
    const auto getStrengths = [&] {
      const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
      float holddown = 0;
      for (const HolddownResult& end : results.holddowns) holddown = std::max(holddown, end.tension.capacity);
      return std::pair(results.walls[1].designs(DesignRow::WindSide1, Flexible).resistance, holddown);
    };
    const auto [wall, holddown] = getStrengths();
    house.input.settings.design.moisture = {each.inService, each.atFabrication};
    house.input.settings.design.temperatureRange = each.temperature;
    const auto [hotWall, hotHolddown] = getStrengths();
    EXPECT_GT(holddown, 0);
    EXPECT_NEAR(hotWall, each.wall * wall, 1e-3 * wall);
    EXPECT_NEAR(hotHolddown, each.holddown * holddown, 1e-3 * holddown);
  }
}

// Random houses with different materials, openings, wall types and nailing, some of them left to the design.
class RandomWalls : public ::testing::TestWithParam<int> {
 protected:
  static bool IsCanadian() { return GetParam() % 2 == 1; }

  void Draw(DesignedHouse& house) {
    LayoutDesignSettings& settings = house.input.settings.design;
    const bool byStrength = Chance(0.3), alike = Chance(0.2), woodOnly = Chance(0.3), few = Chance(0.5);
    if (byStrength) settings.distribution = ForceSharing::ByCapacity;
    settings.sameMaterials = alike;
    settings.woodOnlySeismic = woodOnly;
    for (int index = 0; index < 4; ++index) {
      WShearWall& wall = *house.structure.walls[index];
      const bool opening = Chance(0.6), second = Chance(0.5), panelInside = Chance(0.3);
      const float at = Between(60, 200), width = Between(30, 90), bottom = Between(14, 40);
      if (opening) house.AddOpening(index, at, at + width, bottom, 80);
      if (opening && Chance(0.3)) wall.type = WallType::ForceTransfer;
      if (!IsCanadian() && opening && Chance(0.4)) wall.type = WallType::Perforated;
      if (IsCanadian() && few) wall.holddownArrangement = HolddownArrangement::WhereRequired;
      wall.sides[0] = DrawPanel();
      if (second) wall.sides[1] = panelInside ? wall.sides[0] : MakeGypsumBoard();
    }
  }
  bool Chance(double chance) { return std::bernoulli_distribution(chance)(random_); }
  float Between(float low, float high) { return std::uniform_real_distribution<float>(low, high)(random_); }

  static std::string Describe(const BuildingDesignResults& results) {
    std::string text;
    for (const WallResults& wall : results.walls)
      for (DesignRow row : DesignRows) text += std::to_string(static_cast<int>(wall.designs(row, Flexible).shear));
    return text;
  }

 private:
  SheathingSide DrawPanel() {
    const bool open = Chance(0.5), wide = Chance(0.5), blocked = Chance(0.8);
    SheathingSide side;
    side.sheathing.material = IsCanadian() ? SheathingMaterial::Osb : SheathingMaterial::StructuralSheathing;
    side.sheathing.orientation = SheathingOrientation::Horizontal;
    side.sheathing.thickness = open ? 0 : IsCanadian() ? 12 : 15 / 32.0f;
    side.fastening.kind = FastenerKind::CommonNail;
    side.fastening.size = open ? 0 : IsCanadian() ? 10 : 8;
    side.fastening.edgeSpacing = open ? 0 : IsCanadian() ? (wide ? 150 : 100) : wide ? 6 : 4;
    side.fastening.fieldSpacing = IsCanadian() ? 300 : 12;
    side.fastening.blocked = blocked;
    return side;
  }
  Country country_{IsCanadian() ? REGION::Canada : REGION::USA};
  std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

TEST_P(RandomWalls, ThatFailAlsoFailUnderMoreLoad) {
  DesignedHouse house;
  Draw(house);
  const WLoadType type = Chance(0.5) ? WLoadType::Seismic : WLoadType::WindShear;
  bool failed = false;
  for (float load = 60; load < 6000; load *= 2.1f) {
    const BuildingDesignResults results = house.Design(load, type);
    const bool fails = HasFinding(results.findings, FindingCode::WallFailed) ||
                       HasFinding(results.findings, FindingCode::TransferForbidden);
    EXPECT_TRUE(fails || !failed) << load << " " << Describe(results);
    failed |= fails;
  }
  EXPECT_TRUE(failed);
}

TEST_P(RandomWalls, AreNotWeakerWithMoreNails) {
  DesignedHouse house;
  Draw(house);
  for (WShearWall* wall : house.structure.walls) {
    wall->sides[0].sheathing.thickness = IsCanadian() ? 12 : 15 / 32.0f;
    wall->sides[0].fastening.size = IsCanadian() ? 10 : 8;
    // With hold-downs at all segments from the start, the design can't strengthen a wall by adding some.
    wall->holddownArrangement = HolddownArrangement::AllSegments;
  }
  float before = 0;
  for (float inches : {6, 4, 3}) {
    house.structure.walls[East]->sides[0].fastening.edgeSpacing = IsCanadian() ? 25 * inches : inches;
    const float capacity = house.Design(300).walls[East].designs(Seismic, Flexible).capacity;
    EXPECT_GE(capacity, before * 0.9999f) << inches;
    before = capacity;
  }
}

// Compares a house with the same house seen from the other side: its walls are drawn in
// another order, and their sides are exchanged.
TEST_P(RandomWalls, HaveTheSameResultSeenFromTheOtherSide) {
  DesignedHouse house, turned;
  Draw(house);
  turned.input = house.input;
  for (int index : {0, 1, 2, 3}) {
    const WShearWall& from = *house.structure.walls[index];
    WShearWall& to = *turned.structure.walls[index];
    to.type = from.type;
    to.holddownArrangement = from.holddownArrangement;
    to.sides = from.sides;
    std::swap(to.sides[0], to.sides[1]);
    for (const WOpening& opening : from.openings) {
      const float start = opening.GetStart() - from.GetStart(), end = opening.GetEnd() - from.GetStart();
      const float bottom = opening.GetBottomOffset(from), top = bottom + opening.GetHeight(WHeightOf::Mean);
      const auto toInches = [](float length) { return FromInternalLength(length, Imperial, Scale::Inch); };
      const float length = from.GetLength();
      const bool upwards = to.GetBaseLine().GetPointAtPlanDistance(0) == to.GetLowEnd();
      const float first = upwards ? length - end : start, last = upwards ? length - start : end;
      turned.AddOpening(index, toInches(first), toInches(last), toInches(bottom), toInches(top));
    }
  }
  const BuildingDesignResults one = house.Design(500), other = turned.Design(500);
  for (int index : {East, 3}) {
    const WallDesign &a = one.walls[index].designs(Seismic, Flexible),
                     &b = other.walls[index].designs(DesignRow::SeismicSide0, Flexible);
    EXPECT_NEAR(a.capacity, b.capacity, a.capacity * 1e-4) << index;
    EXPECT_NEAR(a.ratio, b.ratio, a.ratio * 1e-4) << index;
    EXPECT_EQ(a.shear, b.shear) << index;
  }
}
INSTANTIATE_TEST_SUITE_P(Houses, RandomWalls, ::testing::Range(0, 8));

// The codes permit only R = 2 for light frames with materials other than wood panels, and Rd = 2 for gypsum
// board. If the user enters seismic loads, they were divided by the factor of the site. The program reports
// gypsum board if that factor is larger than 2.
TEST(GypsumBoard, IsReportedUnderEnteredSeismicLoads) {
  struct Case {
    const char* what;
    bool gypsum, woodOnly;
    float factor;
    bool told;
  };
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const Case& each : {Case{"wood panels", false, false, 6.5f, false},
                             {"gypsum board", true, false, 6.5f, true},
                             {"gypsum board left out", true, true, 6.5f, false},
                             {"loads for gypsum board", true, false, 2, false}}) {
      SCOPED_TRACE(each.what);
      const Country country(region);
      DesignedHouse house;
      for (WShearWall* wall : house.structure.walls) {
        Sheathe(*wall, 6);
        if (each.gypsum) wall->sides[0] = MakeGypsumBoard();
      }
      house.input.settings.design.woodOnlySeismic = each.woodOnly;
      WSeismicData& seismic = house.structure.site.seismic;
      const float factor = IsCanada() ? std::min(each.factor, 3.0f) : each.factor;
      seismic.R = {factor, factor};
      seismic.Cd = {each.factor > 2 ? 4.0f : 2.0f, each.factor > 2 ? 4.0f : 2.0f};
      const BuildingDesignResults results = house.Design(50);
      const auto found = std::ranges::find(results.findings, FindingCode::EnteredForOtherWalls, &RunFinding::code);
      ASSERT_EQ(found != results.findings.end(), each.told);
      if (each.told) EXPECT_EQ(found->values, std::vector<float>{2});
    }
}

// O86 11.8.8: gypsum board doesn't count in storeys above 3.6 m. Then the lines with wood panels get its force.
TEST(GypsumBoard, DoesNotCountInHighStoreys) {
  const Country country(REGION::Canada);
  const auto getForces = [](float height) {
    DesignedHouse house;
    house.structure.rigidAnalysis = false;
    house.structure.storeys[0].height = height;
    const int inner = AddWall(house.structure, {6000, 0}, {6000, Inches(360)});
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    house.structure.walls[inner]->sides[0] = MakeGypsumBoard();
    UpdateShearLines(house.structure, house.input.settings.design);
    const BuildingDesignResults results = house.Design(200, WLoadType::WindShear);
    std::array<float, 3> forces{};
    for (const auto& [wall, place] : {std::pair{West, 0}, {inner, 1}, {East, 2}})
      forces.at(static_cast<size_t>(place)) = results.walls[wall].designs(DesignRow::WindSide1, Flexible).force;
    const bool fails = std::ranges::any_of(results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::WallFailed && finding.wall == inner;
    });
    EXPECT_EQ(fails, height < 3600) << "it is too weak for its share, and has none above that";
    return forces;
  };
  const auto low = getForces(3500), high = getForces(3700);
  const float whole = low[0] + low[1] + low[2];
  EXPECT_NEAR(low[1], whole / 2, 0.03f * whole);
  EXPECT_EQ(high[1], 0);
  EXPECT_NEAR(high[0] + high[2], whole, 0.001f * whole);
}

// Tests that a stud spacing chosen by the design has the same effect on hold-downs as if the user had entered it. Here
// dead load relieves a hold-down over half the stud spacing.
TEST(StudSpacing, LeftToTheDesignCountsAsDesigned) {
  const Country country(REGION::USA);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) wall->spacing = 0;
  for (auto& each : house.input.settings.holddowns.deadLoad)
    each.rule = HolddownSettings::DeadLoadRule::HalfStudSpacing;
  house.HoldDown(East, 200);
  const auto getEnds = [](const BuildingDesignResults& results) {
    std::vector<float> forces;
    for (const HolddownResult& end : results.holddowns)
      if (end.wall == East) forces.push_back(end.total);
    return forces;
  };
  const BuildingDesignResults open = house.Design(400);
  const float spacing = open.walls[East].designs(Seismic, Flexible).construction.studSpacing;
  ASSERT_GT(spacing, 0);
  for (WShearWall* wall : house.structure.walls) wall->spacing = spacing;
  const std::vector<float> typed = getEnds(house.Design(400)), left = getEnds(open);
  ASSERT_EQ(typed.size(), left.size());
  ASSERT_FALSE(typed.empty());
  for (size_t i = 0; i < typed.size(); ++i) EXPECT_NEAR(typed[i], left[i], 1);
}
}  // namespace
