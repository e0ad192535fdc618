#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "building/forces/ForceSteps.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/OverturningSteps.h"
#include "building/overturning/StandingWalls.h"
#include "building/overturning/WallEndForces.h"
#include "building/structure/WallMoves.h"
#include "building/walls/EndStuds.h"
#include "common/units/AreaLoads.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

float Pounds(float force) {
  return ToInternalForce(force, Imperial, Scale::Pound);
}
float Plf(float load) {
  return ToInternalForcePerLength(load, Imperial, Scale::Pound, Scale::Foot);
}

// A house of 40 x 30 x 8 ft with a wind or seismic load on its south face. Each side wall of 30 ft resists half of this
// load. The hold-downs are 1.5 in from the ends of a wall, so 29.75 ft apart.
class HolddownForces : public ::testing::Test {
 protected:
  explicit HolddownForces(REGION region = REGION::USA) : country(region) {
    house.input.settings.holddowns.autoOffset = false;
    house.input.settings.holddowns.offset = Inches(1.5f);
    house.input.defaultHolddown = MakeHolddown(Pounds(5000));
    house.structure.rigidAnalysis = false;
  }
  static WHolddown MakeHolddown(float capacity) {
    WHolddown product;
    product.id = 5;
    WHolddownDisplacement& row = product.displacements.emplace_back();
    row.studWidth = Inches(1.5f);
    row.studDepth = Inches(3.5f);
    row.capacity = row.capacitySPF = capacity;
    return product;
  }
  // Adds a load per length on the top of a wall.
  void AddDead(int wall, float plf, WLoadType type = WLoadType::Dead) {
    WLoad& load = *house.structure.walls[wall]->loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    const WShearWall& own = *house.structure.walls[wall];
    load.SetLoadType(type);
    load.SetLevel(own.level);
    load.SetWindSide(WWindSide::None);
    load.SetMagnitudes(Plf(plf));
    load.GetLine().Set(own.GetOrientation(), own.GetPlaneCoordinate(), own.GetStart(), own.GetEnd());
  }
  // Returns the force at an end of a wall, or next to one of its openings; null if there is none.
  static const HolddownResult* Find(const BuildingDesignResults& results, int wall, WEndSide end, DesignRow row,
                                    int opening = -1) {
    for (const HolddownResult& each : results.holddowns)
      if (each.wall == wall && each.end == end && each.row == row && each.opening == opening) return &each;
    return nullptr;
  }
  static float InPounds(float force) { return force / Pounds(1); }
  // Adds a second storey that is like the first one.
  void AddStorey() {
    WStructure& structure = house.structure;
    structure.storeys.emplace_back(3, Inches(226), 0.0f, Inches(96));
    for (int index = 0; index < 4; ++index) {
      const WShearWall& lower = *structure.walls[index];
      const WLine base = lower.GetBaseLine();
      WShearWall& upper = *structure.walls[AddWall(structure, base.GetPointAtPlanDistance(0),
                                                   base.GetPointAtPlanDistance(lower.GetLength()), 2)];
      upper.interior = lower.interior;
      upper.faceIndex = lower.faceIndex;
      upper.blockIndex = 0;
      SetConstruction(upper, GetConstruction(lower));
    }
    UpdateShearLines(structure, house.input.settings.design);
  }
  BuildingDesignResults DesignUnderWindAbove(float plf) {
    house.structure.loads = {};
    AddFaceLoad(house.structure,
                {.type = WLoadType::WindShear, .end = Inches(480), .atStart = Plf(plf), .atEnd = Plf(plf), .level = 2});
    WProgress progress;
    return DesignBuilding(house.structure, house.input, progress);
  }

  Country country;
  DesignedHouse house;
};

class CanadianHolddowns : public HolddownForces {
 protected:
  CanadianHolddowns() : HolddownForces(REGION::Canada) {
    for (WShearWall* wall : house.structure.walls) wall->holddownArrangement = HolddownArrangement::WhereRequired;
    house.input.features.escalatesHolddowns = false;
    house.input.settings.holddowns.addJoistDepth = false;
  }
  // Designs hold-downs for the strength of their wall, as NBC 2010 permits.
  void DesignHolddownsByWallCapacity() {
    LayoutDesignSettings& settings = house.input.settings.design;
    settings.o86Edition = 2014;
    settings.nbcEdition = 2010;
    settings.holddownBasis = ForceBasis::WallCapacity;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.structure.site.seismic.acceleration = {1.2f, 0.9f, 0.5f, 0.3f, 0.1f};
  }
};

constexpr int East = 1, West = 3;

// Each side wall resists a seismic force of 0.7 x 100 lb/ft x 20 ft = 1400 lb. The force acts 8 ft high, and the
// hold-downs are 29.75 ft apart, so the overturning force at each end is 1400 lb x 8 / 29.75 = 376.5 lb. Half of the
// dead load on the wall reduces the tension.
TEST_F(HolddownForces, BalanceTheOverturningOfAWall) {
  for (const float dead : {0.0f, 10.0f, 100.0f}) {
    SCOPED_TRACE(dead);
    for (int wall : {East, West}) house.structure.walls[wall]->loads = {};
    for (int wall : {East, West}) AddDead(wall, dead);
    const BuildingDesignResults results = house.Design(100);
    const float overturning = 1400 * 8 / 29.75f, weight = dead * 15;
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
      const bool north = row == DesignRow::SeismicSide1;
      const HolddownResult* tension = Find(results, East, north ? WEndSide::Near : WEndSide::Far, row);
      const HolddownResult* compression = Find(results, East, north ? WEndSide::Far : WEndSide::Near, row);
      ASSERT_TRUE(tension && compression);
      EXPECT_NEAR(InPounds(tension->shear), overturning, 0.5);
      // In seismic category D, with SDS = 2/3 x 0.75 x 1.2 = 0.6, vertical shaking reduces the dead load
      // by 0.2 x 0.6 x 0.7 = 0.084 of its value.
      const float ev = 0.084f;
      EXPECT_NEAR(InPounds(tension->total), std::max(0.0f, overturning - (0.6f - ev) * weight), 0.5);
    }
  }
}

// A gable of 30 degrees over 30 ft adds 4.33 ft on average to the height of the wall.
TEST_F(HolddownForces, IncludeTheHeightOfAGable) {
  const auto getTension = [&](WRoofStyle style) {
    WBlock& block = *house.structure.blocks.GetAt(0);
    block.ApplyDefaultRoof({style, 30});
    block.BuildRoofPanels();
    const BuildingDesignResults results = house.Design(100);
    const HolddownResult* tension = Find(results, East, WEndSide::Near, DesignRow::SeismicSide1);
    return tension ? InPounds(tension->shear) : 0;
  };
  EXPECT_NEAR(getTension(WRoofStyle::Flat), 1400 * 8 / 29.75f, 0.5);
  EXPECT_NEAR(getTension(WRoofStyle::Hip), 1400 * 8 / 29.75f, 0.5);
  EXPECT_NEAR(getTension(WRoofStyle::Gable), 1400 * (8 + 4.33f) / 29.75f, 0.5);
  // Adds ceiling joists that are 10 in deep.
  house.structure.storeys.back().floorDepth = 10;
  // A flat roof lies on the joists, 10 in above the walls.
  EXPECT_NEAR(getTension(WRoofStyle::Flat), 1400 * (8 + 10 / 12.0f) / 29.75f, 0.5);
  EXPECT_NEAR(getTension(WRoofStyle::Gable), 1400 * (8 + 4.33f) / 29.75f, 0.5);
  house.structure.storeys.back().floorDepth = 0;
  // The high side of a shed roof over 40 ft is 23.09 ft high.
  WBlock& shed = *house.structure.blocks.GetAt(0);
  shed.SetRidge(WRidge::AlongY);
  shed.panels[1].slope = WRoofPanel::Vertical;
  shed.PlaceRidgeBySlopes(Side::West);
  shed.BuildRoofPanels();
  const BuildingDesignResults results = house.Design(100);
  const HolddownResult* high = Find(results, East, WEndSide::Near, DesignRow::SeismicSide1);
  ASSERT_TRUE(high);
  EXPECT_NEAR(InPounds(high->shear), 1400 * (8 + 23.09f) / 29.75f, 0.5);
  // Moves the edge of the roof 2 ft beyond the wall, as above a bay. The height of the roof at the wall
  // counts, not the height at the edge of the roof.
  shed.MoveSideTo(Side::East, Inches(504));
  shed.PlaceRidgeBySlopes(Side::West);
  shed.BuildRoofPanels();
  const BuildingDesignResults setBack = house.Design(100);
  const HolddownResult* behind = Find(setBack, East, WEndSide::Near, DesignRow::SeismicSide1);
  ASSERT_TRUE(behind);
  EXPECT_NEAR(InPounds(behind->shear), 1400 * (8 + 23.09f) / 29.75f, 0.5);
  EXPECT_NEAR(getTension(WRoofStyle::Gable), 1400 * (8 + 4.33f) / 29.75f, 0.5);
  // Next to an opening, only the part of the gable above the segment counts: the first 7.5 ft from the eave.
  house.AddOpening(East, 90, 270, 30, 80);
  EXPECT_NEAR(getTension(WRoofStyle::Gable) / getTension(WRoofStyle::Hip), (8 + 2.165f) / 8, 0.002);
}

// Tests a wall between a house of 40 x 30 ft and a garage of 22 x 24 ft. Gables raise the height at which the roof
// force acts on the wall. The gable of the house is 4.33 ft high on average, and that of the garage 3.46 ft. The
// mean, weighted by the roof areas, is 4.07 ft.
// If the garage is higher than the house, or has its eave at the wall, its gable counts as 0 ft, so the mean is 3.01
// ft. No gable counts if one roof continues over both blocks.
TEST_F(HolddownForces, IncludeTheGablesOfTwoJoinedBlocks) {
  // `inset`: how much narrower the garage is at each side, in inches. `height`: expected height of the gables in ft.
  // `flatInWind`: wind acts instead of an earthquake, and the garage has a flat roof. The gables are then weighted by
  // roof area x exposed height: 1200 sq ft x (4 + 8.66) ft for the house, and 528 sq ft x 4 ft for the garage.
  struct Case {
    WRidge ridge;
    int levels;
    float inset, height;
    bool flatInWind = false;
    float shift = 0;
  };
  for (const Case& each : {Case{WRidge::AlongX, 1, 36, 4.07f},
                           {WRidge::AlongY, 1, 36, 3.01f},
                           {WRidge::AlongX, 2, 36, 3.01f},
                           {WRidge::AlongX, 1, 0, 0},
                           {WRidge::AlongX, 1, 36, 3.80f, true},
                           {WRidge::AlongX, 1, 0, 4.49f, false, 48}}) {
    DesignedHouse beside = house;
    WStructure& structure = beside.structure;
    structure.storeys.emplace_back(3, Inches(226), 0.0f, Inches(96));
    structure.blocks.AddNewBlock({Inches(480), Inches(each.shift + each.inset)},
                                 {Inches(744), Inches(each.shift + 360 - each.inset)}, structure.storeys, each.levels,
                                 {WRoofStyle::Gable, 30});
    for (WBlock* block : structure.blocks) {
      block->ApplyDefaultRoof({WRoofStyle::Gable, 30, Inches(12)});
      block->SetRidge(block == structure.blocks.GetAt(0) ? WRidge::AlongX : each.ridge);
      block->BuildRoofPanels();
    }
    if (each.flatInWind) structure.blocks.GetAt(1)->ApplyDefaultRoof({WRoofStyle::Flat});
    structure.walls[East]->type = WallType::NotShearWall;  // a wall 6 in to the west replaces this one
    const int inner = AddWall(structure, {Inches(474), 0}, {Inches(474), Inches(360)});
    structure.walls[inner]->interior = WFrameInterior::Interior;
    Sheathe(*structure.walls[inner], 6);
    UpdateShearLines(structure, beside.input.settings.design);
    const BuildingDesignResults results =
        beside.Design(100, each.flatInWind ? WLoadType::WindShear : WLoadType::Seismic);
    const HolddownResult* tension =
        Find(results, inner, WEndSide::Near, each.flatInWind ? DesignRow::WindSide1 : DesignRow::SeismicSide1);
    ASSERT_TRUE(tension);
    const float force = (each.flatInWind ? 2400 : 2800) * 20 / 39.5f;  // the shear lines are 39.5 ft apart
    EXPECT_NEAR(InPounds(tension->shear), force * (8 + each.height) / 29.75f, 0.5);
  }
}

// With a rigid diaphragm, a net uplift of less than a hundredth of the dead load counts as zero.
TEST_F(HolddownForces, IgnoreAVerySmallNetUplift) {
  for (const bool rigid : {true, false}) {
    house.structure.rigidAnalysis = rigid, house.structure.flexibleAnalysis = !rigid;
    for (int wall : {East, West}) house.structure.walls[wall]->loads = {};
    const BuildingDesignResults free = house.Design(100);
    const float shear = InPounds(Find(free, East, WEndSide::Near, DesignRow::SeismicSide1)->shear);
    // `beyond`: ratio of the net uplift to the dead load that counts. Of the dead load on the wall, 0.6
    // counts, less 0.084 for vertical shaking.
    for (const float beyond : {0.005f, 0.03f}) {
      SCOPED_TRACE(beyond);
      for (int wall : {East, West}) house.structure.walls[wall]->loads = {};
      for (int wall : {East, West}) AddDead(wall, shear / (0.516f + 0.6f * beyond) / 15);
      const BuildingDesignResults results = house.Design(100);
      const HolddownResult* end = Find(results, East, WEndSide::Near, DesignRow::SeismicSide1);
      EXPECT_NEAR(end->total, beyond * end->dead, 0.002f * end->dead);
      EXPECT_EQ(end->tension.demand > 0, !rigid || beyond > 0.01f);
    }
  }
}

// Tests how much of the dead load counts at each end of a wall of 30 ft with 10 lb/ft. The rule for the lifted end
// doesn't change the dead load at the compressed end, and the reverse.
TEST_F(HolddownForces, UseTheDeadLoadRuleOfTheSettings) {
  using enum HolddownSettings::DeadLoadRule;
  // `nearEnd`: only the dead load on the last 4 ft of the wall counts, which is half of the height of the wall.
  const HolddownSettings::DeadLoad none{None}, half{HalfPiece}, nearEnd{OfHeight, 0.5f};
  // The hold-downs are 1.5 in from the ends, and the studs 16 in apart.
  const HolddownSettings::DeadLoad beforeHolddown{HolddownOffset}, ofOneStud{HalfStudSpacing};
  const struct {
    HolddownSettings::DeadLoad tension, compression;
    float held, pressed;
  } cases[] = {{half, half, 150, 150},
               {none, half, 0, 150},
               {half, none, 150, 0},
               {nearEnd, half, 40, 150},
               {nearEnd, nearEnd, 40, 40},
               {half, nearEnd, 150, 40},
               {beforeHolddown, half, 1.25f, 150},
               {half, beforeHolddown, 150, 1.25f},
               {ofOneStud, half, 6.67f, 150},
               {half, ofOneStud, 150, 6.67f}};
  for (int wall : {East, West}) AddDead(wall, 10);
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    house.input.settings.holddowns.deadLoad = {each.tension, each.compression};
    const BuildingDesignResults results = house.Design(100);
    const HolddownResult* tension = Find(results, East, WEndSide::Near, DesignRow::SeismicSide1);
    const HolddownResult* compression = Find(results, East, WEndSide::Far, DesignRow::SeismicSide1);
    ASSERT_TRUE(tension && compression);
    EXPECT_NEAR(InPounds(tension->dead), 0.6f * each.held, 0.5);
    EXPECT_NEAR(InPounds(compression->dead), each.pressed, 0.5);
  }
}

// Tests which loads act together with wind or earthquake from one side.
TEST_F(HolddownForces, IncludeTheVerticalLoadsThatActTogether) {
  constexpr auto Wind = WForceGroup::Wind, Seismic = WForceGroup::Seismic;
  constexpr auto Flexible = WDiaphragmMode::Flexible, Rigid = WDiaphragmMode::Rigid;
  constexpr auto Dead = WLoadType::Dead, Uplift = WLoadType::WindUplift;
  constexpr auto Wind1 = DesignRow::WindSide1, Seismic1 = DesignRow::SeismicSide1;
  WProgress progress;
  LateralRun run(house.structure, house.input, progress);
  run.loads.lines.resize(run.structure.lines.size());
  const int line = run.GetLineOf(East);
  struct Load {
    WLoadType type = WLoadType::Dead;
    WForceGroup group = WForceGroup::Both;
    WDiaphragmMode diaphragm = WDiaphragmMode::Both;
    WWindSide side = WWindSide::None;
    int level = 1;
    WLateralCase slot = WLateralCase::None;
    WLoadPattern pattern = WLoadPattern::None;
    float force = 10;
  };
  const auto getSum = [&](const std::vector<Load>& loads, DesignRow row) {
    run.loads.lines[static_cast<size_t>(line)].forces = {};
    for (const Load& each : loads) {
      WLoad& load =
          *run.loads.lines[static_cast<size_t>(line)].forces.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(each.type);
      load.SetForceGroup(each.group);
      load.SetDiaphragm(each.diaphragm);
      load.SetWindSide(each.side);
      load.SetLevel(each.level);
      load.SetCaseSlot(each.slot);
      load.SetPattern(each.pattern);
      load.SetStage(WLoadStage::Given);
      load.SetMagnitudes(each.force);
      const WShearWall& wall = *house.structure.walls[East];
      load.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
    }
    double sum = 0;
    for (const SpreadLoad& load : GetVerticalLoads(run, line, 1, row, Flexible)) sum += GetResultant(load).force / 360;
    return sum;
  };
  const std::tuple<Load, DesignRow, bool> cases[] = {{{Dead}, Wind1, true},
                                                     {{Dead}, Seismic1, true},
                                                     {{Dead, Wind}, Wind1, true},
                                                     {{Dead, Wind}, Seismic1, false},
                                                     {{Dead, Seismic}, Wind1, false},
                                                     {{Dead, WForceGroup::Both, Flexible}, Wind1, true},
                                                     {{Dead, WForceGroup::Both, Rigid}, Wind1, false},
                                                     {{.type = Dead, .level = 2}, Wind1, false},
                                                     {{WLoadType::Live}, Wind1, false},
                                                     {{Uplift}, Wind1, true},
                                                     {{Uplift}, Seismic1, false},
                                                     {{.type = Uplift, .side = WWindSide::Side1}, Wind1, true},
                                                     {{.type = Uplift, .side = WWindSide::Side0}, Wind1, false}};
  for (const auto& [load, row, counts] : cases)
    EXPECT_NEAR(getSum({load}, row), counts ? 10 : 0, 1e-3) << &load - &std::get<0>(cases[0]);
  // Of the uplifts by two winds only the larger one acts. An uplift without a load case acts in both winds.
  const Load one{.type = Uplift, .slot = WLateralCase::WindSide1, .pattern = WLoadPattern::A1, .force = 30},
      other{.type = Uplift, .slot = WLateralCase::FromSouthEast, .pattern = WLoadPattern::A1, .force = 40},
      always{.type = Uplift, .force = 50};
  EXPECT_NEAR(getSum({one, other, always}, Wind1), 90, 1e-3);
}

// ASCE 7 12.4.2.2: earthquakes also act vertically, with 0.2 SDS times the dead load, but not in seismic design
// categories A and B. UBC has no such load in allowable stress design.
TEST_F(HolddownForces, OfEarthquakesComeWithAVerticalLoad) {
  struct Case {
    float Ss;
    LateralCode code;
    WLoadType type;
    double vertical;
  };
  for (const Case& each :
       {Case{0.9f, LateralCode::US, WLoadType::Seismic, 0.12}, Case{0.6f, LateralCode::US, WLoadType::Seismic, 0.08},
        Case{0.45f, LateralCode::US, WLoadType::Seismic, 0}, Case{0.9f, LateralCode::UBC, WLoadType::Seismic, 0},
        Case{0.9f, LateralCode::US, WLoadType::WindShear, 0}}) {
    house.input.settings.design.SetCode(each.code);
    house.structure.site.seismic.acceleration = {each.Ss, 0, 0.05f, 0, 0};
    house.structure.site.seismic.Fa = house.structure.site.seismic.Fv = 1;
    const BuildingDesignResults results = house.Design(100, each.type);
    const std::vector<WallEndForces> found = FindWallEndForces(results, house.input.settings.design);
    ASSERT_FALSE(found.empty());
    for (const WallEndForces& ends : found) EXPECT_NEAR(ends.vertical, each.vertical, 1e-4) << each.Ss;
  }
}

// The wall of 8 x 30 ft weighs 10 lb/sq ft, so 80 lb/ft. It has an opening of 16 ft that begins 7 ft
// from its end. The hold-down next to the opening is relieved by half of the weight above the opening,
// and by half of the weight of the segment.
TEST_F(HolddownForces, ExcludeTheWeightOfWallWithinOpenings) {
  const struct {
    // Lower and upper edge of the opening in inches, and the weight of the wall above the opening in lb/ft.
    float bottom, top, over;
  } cases[] = {{0, 84, 10}, {0, 96, 0}, {36, 84, 80}};
  house.input.settings.holddowns.deadLoad.fill({HolddownSettings::DeadLoadRule::HalfPiece});
  for (const auto& each : cases) {
    SCOPED_TRACE(each.top - each.bottom);
    for (int wall : {East, West}) {
      house.structure.walls[wall]->openings.clear();
      house.AddOpening(wall, 84, 276, each.bottom, each.top);
    }
    WLoadGenerationPreferences preferences;
    preferences.gravityIntensities.fill(Psf(10));
    house.structure.loads = {};
    AddFaceLoad(house.structure,
                {.type = WLoadType::WindShear, .end = Inches(480), .atStart = Plf(200), .atEnd = Plf(200)});
    MakeWallDeadLoads(house.structure, preferences);
    // Copies the generated loads as entered ones, as the user can in the load list.
    WLoadArray copies;
    for (const WLoad* load : house.structure.loads) copies.Add(std::make_unique<WLoad>(*load, WLoadOrigin::Entered));
    for (const bool copied : {false, true}) {
      if (copied) house.structure.loads = copies;
      WProgress progress;
      const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
      const HolddownResult* end = Find(results, East, WEndSide::Far, DesignRow::WindSide1, 0);
      ASSERT_TRUE(end);
      EXPECT_NEAR(InPounds(end->dead), 0.6f * (280 + each.over * 8), 0.5) << copied;
    }
  }
}

// Tests that hold-downs resist the whole uplift of 0.6 x 100 lb/ft x 30 ft = 1800 lb, though the segment next to
// the door is too slender to resist shear.
TEST_F(HolddownForces, ResistAllUpliftOnTheWall) {
  house.AddOpening(East, 12, 84, 0, 80);
  AddDead(East, 100, WLoadType::WindUplift);
  const auto getUplift = [&](const BuildingDesignResults& results) {
    float sum = 0;
    for (const HolddownResult& each : results.holddowns)
      if (each.line == FindLineOfWall(house.structure.lines, East) && each.row == DesignRow::WindSide1)
        sum += InPounds(each.uplift);
    return sum;
  };
  EXPECT_NEAR(getUplift(house.Design(1, WLoadType::WindShear)), 1800, 1);
  // Moves the load by 10 ft, so that no wall stands below a part of it.
  WLoad& load = *house.structure.walls[East]->loads[0];
  load.SetStart(load.GetStart() + Inches(120));
  load.SetEnd(load.GetEnd() + Inches(120));
  const BuildingDesignResults results = house.Design(1, WLoadType::WindShear);
  EXPECT_NEAR(getUplift(results), 1800, 1);
  // No wall stands below a part of the load, so the finding must say that a wall is missing, not a hold-down.
  const auto missing = std::ranges::find(results.findings, FindingCode::HolddownMissing, &RunFinding::code);
  ASSERT_NE(missing, results.findings.end());
  EXPECT_EQ(missing->detail, FindingDetail::NoWall);
  // Returns true if the design reports a roof truss without an uplift load at one of its ends, or at both.
  const auto lacksUplift = [](const RunFindings& findings) {
    return std::ranges::count(findings, FindingCode::UpliftMissing, &RunFinding::code) > 0;
  };
  EXPECT_TRUE(lacksUplift(results.findings));
  const auto bare = std::ranges::find(results.findings, FindingCode::UpliftMissing, &RunFinding::code);
  EXPECT_EQ(bare->subject, "Block 1");
  EXPECT_EQ(bare->line, FindLineOfWall(house.structure.lines, West));
  EXPECT_GT(InPounds(bare->values.at(0)), 1000);
  AddDead(West, 100, WLoadType::WindUplift);
  EXPECT_FALSE(lacksUplift(house.Design(1, WLoadType::WindShear).findings));
  EXPECT_EQ(std::ranges::count(results.findings, FindingCode::UpliftNegative, &RunFinding::code), 0);
  load.SetMagnitudes(-load.GetMagnitude(WLoadEnd::Start));  // a negative uplift would hold the wall down
  EXPECT_EQ(std::ranges::count(house.Design(1, WLoadType::WindShear).findings, FindingCode::UpliftNegative,
                               &RunFinding::code),
            1);
  house.structure.walls[East]->loads.DeleteAt(0);
  EXPECT_TRUE(lacksUplift(house.Design(1, WLoadType::WindShear).findings));
}

// The service wind speed stays the same when the user enters a lower design speed.
TEST_F(HolddownForces, ServiceWindAboveTheDesignWindIsReported) {
  WWindData& wind = house.structure.site.wind;
  const auto isTold = [&](WLoadType type) {
    return HasFinding(house.Design(1, type).findings, FindingCode::ServiceWindStronger);
  };
  EXPECT_FALSE(isTold(WLoadType::WindShear));
  wind.speed = 0.9f * wind.serviceSpeed;
  EXPECT_TRUE(isTold(WLoadType::WindShear));
  EXPECT_FALSE(isTold(WLoadType::Seismic));
}

// The design reports a strength factor above 1 for wind. Older codes allowed a third more strength under wind.
TEST_F(HolddownForces, AStrengthFactorAboveOneIsReported) {
  const auto countTold = [&](float wind, WLoadType type) {
    house.input.settings.design.capacityFactor.wind = wind;
    return std::ranges::count(house.Design(1, type).findings, FindingCode::WindStrengthRaised, &RunFinding::code);
  };
  EXPECT_EQ(countTold(1.33f, WLoadType::WindShear), 1);
  EXPECT_EQ(countTold(1.33f, WLoadType::Seismic), 0);
  EXPECT_EQ(countTold(0.75f, WLoadType::WindShear), 0);
}

// The loads-only program generates a roof uplift for the wind on each corner of a building. The wind on the south-west
// corner and that on the north-west corner both lift the west wall. Wind along this wall from one of the two corners is
// combined with the uplift of that corner, which has a load factor of 0.6.
TEST_F(HolddownForces, IncludeUpliftOfWindOnEachCorner) {
  using enum WLateralCase;
  const auto addUplift = [&](float plf, float from, float to, WLateralCase corner, WLoadPattern pattern) {
    AddDead(West, plf, WLoadType::WindUplift);
    const WShearWall& wall = *house.structure.walls[West];
    WLoad& load = *house.structure.walls[West]->loads[wall.loads.GetSize() - 1];
    load.SetStart(wall.GetStart() + Inches(from));
    load.SetEnd(wall.GetStart() + Inches(to));
    load.SetWindSide(WWindSide::Side1);
    load.SetCaseSlot(corner);
    load.SetPattern(pattern);
  };
  const auto expectUplift = [&](float near, float far, float farFromNorth) {
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const HolddownResult* ends[] = {Find(results, West, WEndSide::Near, DesignRow::WindSide1),
                                    Find(results, West, WEndSide::Far, DesignRow::WindSide1),
                                    Find(results, West, WEndSide::Far, DesignRow::WindSide0)};
    ASSERT_TRUE(ends[0] && ends[1] && ends[2]);
    EXPECT_NEAR(InPounds(ends[0]->uplift), near, 5);
    EXPECT_NEAR(InPounds(ends[1]->uplift), far, 5);
    EXPECT_NEAR(InPounds(ends[2]->uplift), farFromNorth, 5);
  };
  // Near the corner that the wind meets, the uplift is twice as high, in an end zone of 10 ft.
  addUplift(200, 0, 120, WindSide1, WLoadPattern::B1);
  addUplift(100, 120, 360, WindSide1, WLoadPattern::B1);
  addUplift(100, 0, 240, FromNorthWest, WLoadPattern::B1);
  addUplift(200, 240, 360, FromNorthWest, WLoadPattern::B1);
  expectUplift(1402, 998, 1402);
  // Tests two roofs whose ridges cross: each has its own load pattern, B1 or B2.
  house.structure.walls[West]->loads = {};
  addUplift(100, 0, 180, WindSide1, WLoadPattern::B1);
  addUplift(100, 180, 360, WindSide1, WLoadPattern::B2);
  addUplift(50, 0, 360, FromNorthWest, WLoadPattern::B1);
  expectUplift(900, 900, 450);
}

// Wind on the house lifts the near end of the wall by 322.7 lb, and compresses the far end by as much. Suction of 600
// lb on the far third of the wall adds 98.3 lb of uplift at the near end, and 501.7 lb at the far end. Of the dead load
// on the near third, 5/6 act at the near end, and 1/6 at the far end.
TEST_F(HolddownForces, AreZeroWhereDeadLoadExceedsUplift) {
  constexpr float lift = 501.7f - 322.7f;
  const auto addOnThird = [&](float plf, WLoadType type, float from) {
    AddDead(West, plf, type);
    WLoad& load = *house.structure.walls[West]->loads[house.structure.walls[West]->loads.GetSize() - 1];
    load.SetStart(Inches(from));
    load.SetEnd(Inches(from + 120));
  };
  for (const float dead : {100.0f, 300.0f, 1000.0f}) {
    SCOPED_TRACE(dead);
    house.structure.walls[West]->loads = {};
    addOnThird(dead, WLoadType::Dead, 0);
    addOnThird(100, WLoadType::WindUplift, 240);
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const HolddownResult* near = Find(results, West, WEndSide::Near, DesignRow::WindSide1);
    const HolddownResult* far = Find(results, West, WEndSide::Far, DesignRow::WindSide1);
    ASSERT_TRUE(near && far);
    EXPECT_NEAR(std::max(0.0f, InPounds(far->total)), std::max(0.0f, lift - 0.6f * dead * 10 / 6), 0.5);
    EXPECT_LE(InPounds(near->total), 0.5);
  }
}

// Each hold-down resists 1200 lb of wind x 8 / 29.75 = 322.7 lb, which is compared with the published capacity of the
// product. The design reports a product without a capacity for these studs, and an end without a product.
TEST_F(HolddownForces, AreComparedWithThePublishedCapacity) {
  const auto design = [&](const WHolddown& product) {
    house.input.defaultHolddown = product;
    return house.Design(100, WLoadType::WindShear);
  };
  const BuildingDesignResults strong = design(MakeHolddown(Pounds(400)));
  const HolddownResult* end = Find(strong, West, WEndSide::Near, DesignRow::WindSide1);
  ASSERT_NE(end, nullptr);
  EXPECT_NEAR(InPounds(end->total), 322.7, 0.1);
  EXPECT_NEAR(end->tension.ratio, 322.7 / 400, 1e-3);
  EXPECT_EQ(end->product, DefaultRestraint);
  EXPECT_TRUE(end->governs);
  EXPECT_FALSE(HasFinding(strong.findings, FindingCode::HolddownFailed));

  EXPECT_TRUE(HasFinding(design(MakeHolddown(Pounds(300))).findings, FindingCode::HolddownFailed));
  WHolddown forDouglasFir = MakeHolddown(Pounds(400)), forWideStuds = forDouglasFir, forDeepStuds = forDouglasFir;
  forDouglasFir.displacements[0].capacitySPF = 0;  // no capacity for S-P-F, the species of the studs
  forWideStuds.displacements[0].studWidth = Inches(6);
  forDeepStuds.displacements[0].studDepth = Inches(7.25f);
  for (const auto& [product, reason] : {std::pair(MakeHolddown(0), FindingDetail::None),
                                        {forDouglasFir, FindingDetail::LightWood},
                                        {forWideStuds, FindingDetail::FewStuds},
                                        {forDeepStuds, FindingDetail::ShallowStuds}}) {
    const RunFindings findings = design(product).findings;
    const auto unchecked = std::ranges::find(findings, FindingCode::HolddownUnchecked, &RunFinding::code);
    ASSERT_NE(unchecked, findings.end()) << static_cast<int>(reason);
    EXPECT_EQ(unchecked->detail, reason);
  }
  const RunFindings without = design(WHolddown()).findings;
  const auto missing = std::ranges::find(without, FindingCode::HolddownMissing, &RunFinding::code);
  ASSERT_NE(missing, without.end());
  EXPECT_EQ(missing->detail, FindingDetail::None);
}

// Each segment of 8 x 8 ft next to the door resists 3200 lb of wind. The force at each of
// its ends is 3200 lb x 8 / 7.75 = 3303 lb.
TEST_F(HolddownForces, ActAtEverySegmentOfASegmentedWall) {
  for (int wall : {East, West}) house.AddOpening(wall, 96, 264, 0, 80);
  const BuildingDesignResults results = house.Design(6400 * 2 / 0.6f / 40, WLoadType::WindShear);
  for (int opening : {-1, 0}) {
    const HolddownResult* end =
        Find(results, East, opening < 0 ? WEndSide::Near : WEndSide::Far, DesignRow::WindSide1, opening);
    ASSERT_NE(end, nullptr);
    EXPECT_NEAR(InPounds(end->total), 3303, 1);
  }
}

// Tests a wall with a segment of 5 ft and one of 19 ft. Before the wood shrinks, the hold-down of the short segment
// resists as much as one that compensates for shrinkage. After shrinkage, the short segment rotates so far that the
// long one resists nearly everything, and needs a stronger hold-down.
TEST_F(HolddownForces, OfShortSegmentsAreAlsoDesignedForTheTimeBeforeShrinkage) {
  for (int wall : {East, West}) house.AddOpening(wall, 60, 132, 0, 80);
  house.structure.storeys[0].shrinkageLength = Inches(12);
  const auto getTension = [&](bool takesUp, int opening) {
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.compensatesShrinkage = takesUp;
    const BuildingDesignResults results = house.Design(200, WLoadType::WindShear);
    const HolddownResult* end =
        Find(results, East, opening < 0 ? WEndSide::Near : WEndSide::Far, DesignRow::WindSide1, opening);
    return end ? InPounds(end->tension.demand) : 0;
  };
  const float tight = getTension(true, -1);
  EXPECT_GT(tight, 300);
  EXPECT_NEAR(getTension(false, -1), tight, 0.01f * tight);
  EXPECT_GT(getTension(false, 0), 1.1f * getTension(true, 0));
}

// Before the wood shrinks, short upper segments resist more shear, and so they pull harder at the segments below.
TEST_F(HolddownForces, BelowShortSegmentsAreAlsoDesignedForTheTimeBeforeShrinkage) {
  for (int wall : {East, West}) house.AddOpening(wall, 60, 132, 0, 80);
  AddStorey();
  for (int wall : {East + 4, West + 4}) house.AddOpening(wall, 60, 132, 0, 80);
  for (WStorey& storey : house.structure.storeys) storey.shrinkageLength = Inches(12);
  const auto getTension = [&](bool takesUp) {
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.compensatesShrinkage = takesUp;
    const BuildingDesignResults results = DesignUnderWindAbove(200);
    const HolddownResult* end = Find(results, East, WEndSide::Near, DesignRow::WindSide1);
    return end ? InPounds(end->tension.demand) : 0;
  };
  const float tight = getTension(true);
  EXPECT_GT(tight, 1000);
  EXPECT_NEAR(getTension(false), tight, 0.02f * tight);
}

// Tests a house with short segments in one side wall. After the wood shrinks, these segments rotate so far that
// a rigid diaphragm transfers their force to the opposite wall. Before shrinkage, their hold-downs resist as
// much as those that compensate for shrinkage.
TEST_F(HolddownForces, UnderRigidDiaphragmsAreAlsoDesignedForTheTimeBeforeShrinkage) {
  house.structure.rigidAnalysis = true;
  house.structure.flexibleAnalysis = false;
  house.AddOpening(West, 60, 300, 0, 80);
  AddStorey();
  house.AddOpening(West + 4, 60, 300, 0, 80);
  for (WStorey& storey : house.structure.storeys) storey.shrinkageLength = Inches(12);
  const auto design = [&](bool takesUp) {
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.compensatesShrinkage = takesUp;
    return DesignUnderWindAbove(200);
  };
  const BuildingDesignResults tight = design(true), loose = design(false);
  for (const int wall : {West, West + 4}) {
    const HolddownResult *expected = Find(tight, wall, WEndSide::Near, DesignRow::WindSide1),
                         *end = Find(loose, wall, WEndSide::Near, DesignRow::WindSide1);
    ASSERT_TRUE(expected && end);
    EXPECT_GT(InPounds(expected->total), 300);
    EXPECT_NEAR(end->total, expected->total, 0.02f * expected->total);
  }
}

// Segments of 28 in have room for 9 studs at each end, whether the program places the
// end forces or the user enters their offset.
TEST_F(HolddownForces, AreForNoMoreEndStudsThanFitIntoASegment) {
  for (int wall : {East, West}) house.AddOpening(wall, 28, 332, 0, 80);
  for (const bool autoOffset : {false, true})
    for (const int studs : {9, 10}) {
      house.input.settings.holddowns.autoOffset = autoOffset;
      for (size_t end : {0u, 1u}) SetEndStuds(*house.structure.walls[East], end, studs);
      EXPECT_EQ(HasFinding(house.Design(10).findings, FindingCode::PieceWithoutLever), studs > 9) << autoOffset;
    }
}

// The offset is the distance of an end force from the end of its segment. If the entered offset is more than half of
// the segment, the lever between the end forces is negative, and the design fails. It must not use a smaller offset
// instead: the end forces would be too small.
TEST_F(HolddownForces, FailIfTheEnteredOffsetIsTooLarge) {
  for (int wall : {East, West}) house.AddOpening(wall, 28, 332, 0, 80);
  for (const float offset : {13.0f, 15.0f}) {
    house.input.settings.holddowns.offset = Inches(offset);
    EXPECT_EQ(HasFinding(house.Design(10).findings, FindingCode::PieceWithoutLever), offset > 14) << offset;
  }
}

// At the lifted end of the wall, dead load resists 0.9 x 100 lb/ft x 15 ft = 1350 lb of the uplift. The nails of the
// panels resist the rest, so no hold-down is needed.
TEST_F(CanadianHolddowns, AreNotNeededIfDeadLoadAndNailsSuffice) {
  for (int wall : {East, West}) AddDead(wall, 100);
  const BuildingDesignResults results = house.Design(60, WLoadType::WindShear);
  const SegmentCase& piece = results.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
  EXPECT_NEAR(InPounds(piece.upliftRestraint), 0.9 * 1500, 1);
  EXPECT_LT(piece.holddownFactor, 1);
  EXPECT_GT(piece.holddownFactor, 0.75);
  const HolddownResult* end = Find(results, East, WEndSide::Near, DesignRow::WindSide1);
  ASSERT_NE(end, nullptr);
  EXPECT_FALSE(end->held);
  EXPECT_EQ(end->tension.status, CheckStatus::NotChecked);

  for (int wall : {East, West}) house.structure.walls[wall]->holddownArrangement = HolddownArrangement::AllSegments;
  const BuildingDesignResults held = house.Design(60, WLoadType::WindShear);
  EXPECT_EQ(held.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible).holddownFactor, 1);
  EXPECT_TRUE(Find(held, East, WEndSide::Near, DesignRow::WindSide1)->held);
}

// Tests the strength factor for missing hold-downs, Jhd. Without dead load, Jhd is (1 + (h / L)^2)^1/2 - h / L for a
// segment of length L on which the force acts at the height h. Below a gable, h is 4.33 ft greater for the whole wall
// of 30 ft, and 2.89 ft greater for a segment of 10 ft next to an opening.
TEST_F(CanadianHolddowns, IfMissingBelowAGableReduceTheStrengthOfWallsMore) {
  const struct {
    WRoofStyle style;
    bool opening;
    float height, length;
  } cases[] = {{WRoofStyle::Hip, false, 8, 30},
               {WRoofStyle::Gable, false, 8 + 4.33f, 30},
               {WRoofStyle::Hip, true, 8, 10},
               {WRoofStyle::Gable, true, 8 + 2.887f, 10}};
  double liftOfFirst = 0;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.height);
    WBlock& block = *house.structure.blocks.GetAt(0);
    block.ApplyDefaultRoof({each.style, 30});
    block.BuildRoofPanels();
    if (each.opening && house.structure.walls[East]->openings.empty())
      for (int wall : {East, West}) house.AddOpening(wall, 120, 240, 0, 80);
    const BuildingDesignResults results = house.Design(20, WLoadType::WindShear);
    const SegmentCase& piece = results.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
    const float slenderness = each.height / each.length;
    EXPECT_NEAR(piece.holddownFactor, std::sqrt(1 + slenderness * slenderness) - slenderness, 0.001);
    // The slip of the nails at the lifted end is proportional to (v h / L)^1.7, with the unit shear v, and with the
    // height h and the length L of the segment.
    const DeflectionSteps& moved = piece.deflection[0];
    ASSERT_TRUE(moved.endDisplacement.nailed);
    const double lift = moved.endDisplacement.total / std::pow(moved.unitShear * slenderness, 1.7);
    if (liftOfFirst == 0) liftOfFirst = lift;
    EXPECT_NEAR(lift / liftOfFirst, 1, 0.002);
  }
}

// A wind force of 60 lb/ft x 20 ft x 1.4 = 1680 lb acts on the upper wall only. The upper wall is 8 ft high and 30 ft
// long, so it lifts the end of the lower wall by 1680 lb x 8 / 30. The dead load of each storey resists 0.9 x 1500 lb.
TEST_F(CanadianHolddowns, IncludeTheUpliftOfTheSegmentAbove) {
  AddStorey();
  for (int wall : {East, West, East + 4, West + 4}) AddDead(wall, 100);
  const BuildingDesignResults results = DesignUnderWindAbove(60);
  const SegmentCase& piece = results.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
  EXPECT_NEAR(InPounds(piece.upliftRestraint), 2 * 0.9 * 1500 - 1680 * 8 / 30.0, 2);
}

// The wind force is 200 lb/ft x 20 ft x 1.4 = 5600 lb. If the upper hold-down is bolted through the floor, it pulls at
// the end studs of the lower wall. Otherwise it pulls at the plate between the walls, and so at the nails of the lower
// wall. The lower hold-down resists the force in both cases.
TEST_F(CanadianHolddowns, WithoutABoltThroughTheFloorLoadTheNailsBelow) {
  AddStorey();
  for (const bool bolted : {false, true}) {
    for (WShearWall* wall : house.structure.walls) {
      wall->holddownArrangement = HolddownArrangement::AllSegments;
      for (WOpeningSide& end : wall->ends) end.attachmentCode = bolted && wall->level == 2 ? 2 : 1;
    }
    const BuildingDesignResults results = DesignUnderWindAbove(200);
    const SegmentCase& piece = results.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
    EXPECT_NEAR(InPounds(piece.upliftRestraint), bolted ? 0 : -5600 * 8 / 30.0, 2);
    EXPECT_EQ(piece.holddownFactor == 1, bolted);
    const HolddownResult* lower = Find(results, East, WEndSide::Near, DesignRow::WindSide1);
    ASSERT_TRUE(lower);
    EXPECT_NEAR(InPounds(lower->carried), 5600 * 8 / 29.75, 2);
  }
}

// The upper wall has a segment of 10 ft at each end. Its hold-downs are bolted through the floor, so they pull at the
// studs of the lower wall, not at its nails. All other forces from the upper wall compress the lifted end of the lower
// wall. So the nails of the lower wall resist no uplift.
TEST_F(CanadianHolddowns, WithABoltThroughTheFloorDoNotLoadTheNailsBelow) {
  AddStorey();
  for (const int wall : {East + 4, West + 4}) house.AddOpening(wall, 120, 240, 0, 80);
  for (WShearWall* wall : house.structure.walls) {
    wall->holddownArrangement = HolddownArrangement::AllSegments;
    for (WOpeningSide& end : wall->ends) end.attachmentCode = wall->level == 2 ? 2 : 1;
  }
  const BuildingDesignResults results = DesignUnderWindAbove(200);
  const SegmentCase& piece = results.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
  EXPECT_EQ(piece.upliftRestraint, 0);
  EXPECT_EQ(piece.holddownFactor, 1);
}

// Under a wind force of 100 lb/ft x 20 ft = 2000 lb, the upper wall pulls at the lower one with 2000 x 8 / 30 = 533 lb.
// The dead load of both walls resists 600 lb. So only the design wind, 1.4 times the wind, requires a hold-down below
// the lower wall. This hold-down also resists the service wind, 0.75 x 2000 lb, with the same lever arm as if the user
// had entered it. Without a hold-down, as in the upper wall, the lever arm is 30 ft - 300 mm = 29.02 ft. So the tension
// is 1500 x 8 / 29.02 + 1500 x 8 / 29.75 - 600 = 217 lb.
TEST_F(CanadianHolddowns, HaveTheSameLeverUnderServiceWind) {
  house.input.defaultHolddown = MakeElasticHolddown();
  AddStorey();
  for (const int wall : {East, West, East + 4, West + 4}) AddDead(wall, 20);
  for (const HolddownArrangement arrangement : {HolddownArrangement::WhereRequired, HolddownArrangement::AllSegments}) {
    for (const int wall : {East, West}) house.structure.walls[wall]->holddownArrangement = arrangement;
    const BuildingDesignResults results = DesignUnderWindAbove(100);
    EXPECT_TRUE(Find(results, East, WEndSide::Near, DesignRow::WindSide1)->held);
    EXPECT_FALSE(Find(results, East + 4, WEndSide::Near, DesignRow::WindSide1)->held);
    const SegmentCase& piece = results.walls[East].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
    EXPECT_NEAR(InPounds(piece.deflection[1].endDisplacement.tension), 217, 2);
  }
}

// Once the wood has shrunk, the long upper segment resists more force, and pulls at the lower one with more than the
// dead load there. So the lower one needs a hold-down, although the dead load suffices before the wood shrinks.
TEST_F(CanadianHolddowns, AreListedIfOnlyShrinkageRequiresThem) {
  for (const int wall : {East, West}) house.AddOpening(wall, 60, 132, 0, 80);
  AddStorey();
  for (const int wall : {East + 4, West + 4}) {
    house.AddOpening(wall, 60, 132, 0, 80);
    house.structure.walls[wall]->holddownArrangement = HolddownArrangement::AllSegments;
  }
  for (const int wall : {East, West}) AddDead(wall, 95);
  for (WStorey& storey : house.structure.storeys) storey.shrinkageLength = Inches(12);
  house.input.defaultHolddown = MakeElasticHolddown();
  for (const bool takesUp : {true, false}) {
    house.input.defaultHolddown.compensatesShrinkage = takesUp;
    const BuildingDesignResults results = DesignUnderWindAbove(100);
    const HolddownResult* end = Find(results, East, WEndSide::Far, DesignRow::WindSide1, 0);
    ASSERT_TRUE(end);
    EXPECT_EQ(end->held, !takesUp);
  }
}

// The capacity of a hold-down depends on the density of the studs. The stiffest machine-graded S-P-F is as dense
// as Douglas fir, so the capacity for Douglas fir counts. Northern species have a density of 0.35 instead of
// 0.42, and reduce the capacity by this ratio.
TEST_F(CanadianHolddowns, HaveTheCapacityForTheDensityOfTheStuds) {
  house.input.defaultHolddown.displacements[0].capacitySPF = Pounds(3500);
  for (WShearWall* wall : house.structure.walls) wall->holddownArrangement = HolddownArrangement::AllSegments;
  const auto getCapacity = [&](const char* grade, const char* material = "MSR", const char* species = "S-P-F") {
    for (WShearWall* wall : house.structure.walls)
      EXPECT_TRUE(wall->studModel.SetMaterial(material) && wall->studModel.SetSpecies(species) &&
                  wall->studModel.SetGrade(grade));
    const BuildingDesignResults results = house.Design(300);
    const HolddownResult* found = Find(results, East, WEndSide::Near, DesignRow::SeismicSide1);
    return found ? found->tension.capacity : 0;
  };
  const float light = getCapacity("1650Fb-1.5E");
  EXPECT_GT(light, 0);
  EXPECT_NEAR(getCapacity("2400Fb-2.0E") / light, 5000 / 3500.0f, 0.001f);
  EXPECT_NEAR(getCapacity("No.1/No.2", "Lumber-soft", "Northern") / light, 0.35f / 0.42f, 0.001f);
}

// The factor J of the NBC reduces the overturning by earthquakes in high buildings. A design for the NBC of 2010 leaves
// it out, which is on the safe side.
TEST_F(CanadianHolddowns, AreReducedByTheOverturningFactor) {
  for (const auto& [edition, row, factor] : {std::tuple(2010, DesignRow::SeismicSide1, 1.0f),
                                             {2015, DesignRow::SeismicSide1, 0.8f},
                                             {2020, DesignRow::SeismicSide1, 0.8f},
                                             {2020, DesignRow::WindSide1, 1.0f}}) {
    house.input.settings.design.nbcEdition = edition;
    WProgress progress;
    LateralRun run(house.structure, house.input, progress);
    run.results.seismic.storeys.resize(1);
    for (auto& direction : run.results.seismic.storeys[0].directions) direction.overturning = 0.8f;
    const VerticalFactors factors =
        GetVerticalFactors(run, 1, 0, row, WDiaphragmMode::Flexible, AnchorageUse::Strength);
    EXPECT_EQ(factors.overturning, factor) << edition;
  }
}

// A door divides the east walls of both storeys into two equal segments. Each lower segment carries the forces of the
// upper one that stands on it, so both are held down alike.
TEST_F(CanadianHolddowns, OfEqualSegmentsAreEqual) {
  AddStorey();
  for (const int index : {East, 4 + East}) {
    house.AddOpening(index, 150, 210, 0, 80);
    WShearWall& wall = *house.structure.walls[index];
    wall.holddownArrangement = HolddownArrangement::AllSegments;
    for (WOpeningSide* end : {&wall.ends[0], &wall.ends[1], &wall.openings[0].sides[0], &wall.openings[0].sides[1]})
      end->attachmentCode = 1;
  }
  const BuildingDesignResults results = DesignUnderWindAbove(200);
  const auto& segments = results.walls[East].segments;
  ASSERT_EQ(segments.size(), 2u);
  for (const DesignRow row : {DesignRow::WindSide1, DesignRow::WindSide0}) {
    const SegmentCase &first = segments[0].cases(row, WDiaphragmMode::Flexible),
                      &second = segments[1].cases(row, WDiaphragmMode::Flexible);
    EXPECT_LT(first.upliftRestraint, 0);
    EXPECT_NEAR(second.upliftRestraint / first.upliftRestraint, 1, 0.01);
  }
}

// A wind force of 60 lb/ft x 20 ft x 1.4 = 1680 lb acts on a wall of 360 x 96 in. If dead load alone holds the lifted
// end, an anchor bolt is assumed 2 in from the end studs. The bolt of a hold-down is 3 in from the end studs.
TEST_F(CanadianHolddowns, IfMissingAreReplacedByAnAnchorBoltNextToTheStuds) {
  house.input.settings.holddowns.autoOffset = true;
  house.input.defaultHolddown.anchor = HolddownAnchor::Bolt;
  house.input.defaultHolddown.boltCentreLine = Inches(3);
  for (int wall : {East, West}) AddDead(wall, 100);
  const struct {
    int studs;
    HolddownArrangement arrangement;
    // In inches: distance of the bolt from the end of the wall, and distance between the two end forces.
    float place, lever;
  } cases[] = {
      // With two studs, the bolt is 5 in from one end of the wall, and the compression force 1.5 in from the other end.
      // That would leave more than the greatest distance allowed between the end forces, which is the length of the
      // wall less 300 mm. So the greatest distance counts.
      {2, HolddownArrangement::WhereRequired, 2 * 1.5f + 2, 360 - 300 / 25.4f},
      // With five studs, the bolt is 9.5 in from one end of the wall, and the compression force 3.75 in from the other
      // end. The distance between the end forces is then below the greatest one allowed, and counts.
      {5, HolddownArrangement::WhereRequired, 5 * 1.5f + 2, 360 - 9.5f - 3.75f},
      {5, HolddownArrangement::AllSegments, 5 * 1.5f + 3, 360 - 10.5f - 3.75f}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.lever);
    for (WShearWall* wall : house.structure.walls) {
      wall->holddownArrangement = each.arrangement;
      for (WOpeningSide& end : wall->ends) end.endStuds = each.studs;
    }
    const BuildingDesignResults results = house.Design(60, WLoadType::WindShear);
    const HolddownResult* end = Find(results, East, WEndSide::Near, DesignRow::WindSide1);
    ASSERT_NE(end, nullptr);
    EXPECT_EQ(end->held, each.arrangement == HolddownArrangement::AllSegments);
    EXPECT_NEAR(end->y / Inches(1), each.place, 0.01);
    EXPECT_NEAR(InPounds(end->shear), 1680 * 96 / each.lever, 0.1);
  }
}

// The wind force is 60 lb/ft x 20 ft x load factor 1.4. Seismic forces are multiplied
// by 1.2 where the seismic hazard is high.
TEST_F(CanadianHolddowns, HaveTheFactorsOfTheCode) {
  for (int wall : {East, West}) house.structure.walls[wall]->holddownArrangement = HolddownArrangement::AllSegments;
  const float lever = 8 / 29.75f;
  const auto getShear = [&](WLoadType type, DesignRow row) {
    return InPounds(Find(house.Design(60, type), West, WEndSide::Near, row)->shear);
  };
  EXPECT_NEAR(getShear(WLoadType::WindShear, DesignRow::WindSide1), 1200 * 1.4 * lever, 0.5);
  house.structure.site.seismic.acceleration = {0.1f, 0.05f, 0.02f, 0.01f, 0.005f};
  const float low = getShear(WLoadType::Seismic, DesignRow::SeismicSide1);
  EXPECT_NEAR(low, 1200 * 1.1 * lever, 0.5) << "torsion adds a tenth";
  house.structure.site.seismic.acceleration = {1.2f, 0.9f, 0.5f, 0.3f, 0.1f};
  EXPECT_NEAR(getShear(WLoadType::Seismic, DesignRow::SeismicSide1), 1.2 * low, 0.5);
}

// The wind force of 200 lb/ft x 20 ft x 1.4 = 5600 lb compresses the studs at the far end. Half of the dead
// load of 100 lb/ft x 30 ft acts there, too.
TEST_F(CanadianHolddowns, AddDeadLoadToTheCompressedStuds) {
  for (int wall : {East, West}) {
    house.structure.walls[wall]->holddownArrangement = HolddownArrangement::AllSegments;
    AddDead(wall, 100);
  }
  const BuildingDesignResults results = house.Design(200, WLoadType::WindShear);
  const HolddownResult* end = Find(results, East, WEndSide::Far, DesignRow::WindSide1);
  ASSERT_NE(end, nullptr);
  EXPECT_NEAR(-InPounds(end->total), 5600 * 8 / 29.75 + 1.25 * 1500, 1) << "NBC table 4.1.3.2: 1.25 D beside wind";
}

// The framing below a wall is loaded by the end forces at which the wall reaches its strength. O86 11.8: OSB of 12 mm
// resists 5.09 kN/m with nails at 150 mm, and 7.55 kN/m with nails at 100 mm. The wall is 9.144 m long and 2.438 m
// high, and its end forces are 9.068 m apart. So these forces are 12.51 and 18.57 kN.
TEST_F(CanadianHolddowns, LoadTheFramingBelowWithTheStrengthOfTheWall) {
  for (WShearWall* wall : house.structure.walls) {
    wall->holddownArrangement = HolddownArrangement::AllSegments;
    SheathingSide& side = wall->sides[0];
    side.sheathing.material = SheathingMaterial::Osb;
    side.sheathing.thickness = 12;
    side.fastening.kind = FastenerKind::CommonNail;
    side.fastening.size = 10;
    side.fastening.blocked = true;
  }
  struct Case {
    WLoadType type;
    // Lateral load in lb/ft, nail spacing in mm, seismic hazard relative to a high one, and expected end force in kN.
    float plf, nails, hazard, expected;
    float gypsum = 0;  // thickness in mm of gypsum board below the panels; doesn't reduce the strength here
  };
  const float perPound = 0.0044482f * 8 / 29.75f;
  const Case cases[] = {
      {WLoadType::Seismic, 60, 150, 1, 12.51f},
      {WLoadType::Seismic, 60, 150, 1, 12.51f, 12.7f},
      {WLoadType::Seismic, 60, 100, 1, 18.57f},
      {WLoadType::Seismic, 500, 150, 1, 1.2f * 11000 * perPound},  // the load exceeds the strength of the wall
      {WLoadType::Seismic, 60, 150, 0.1f, 1320 * perPound},        // includes a tenth more for accidental torsion
      {WLoadType::WindShear, 60, 150, 1, 1200 * perPound},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(&each - cases);
    for (WShearWall* wall : house.structure.walls) {
      wall->sides[0].fastening.edgeSpacing = each.nails;
      wall->sides[0].sheathing.underlayThickness = each.gypsum;
    }
    house.structure.site.seismic.acceleration = {1.2f * each.hazard, 0.9f * each.hazard, 0.5f * each.hazard,
                                                 0.3f * each.hazard, 0.1f * each.hazard};
    const BuildingDesignResults results = house.Design(each.plf, each.type);
    const std::vector<WallEndForces> found = FindWallEndForces(results, house.input.settings.design);
    ASSERT_FALSE(found.empty());
    const CarriedLoads& ends = found.front().strong.at(East);
    ASSERT_EQ(ends.size(), 2u);
    for (const CarriedLoad& end : ends)
      EXPECT_NEAR(std::abs(FromInternalForce(static_cast<float>(end.first), Metric, Scale::Kilonewton)), each.expected,
                  0.005f * each.expected);
    EXPECT_NEAR(ends[0].first + ends[1].first, 0, 1);
  }
}

// The upper wall stands above a partition. The seismic load causes end forces of 1.9 kN in the upper wall, but at the
// strength of the wall they are 12.51 kN. A dead load of 6.67 kN at each end exceeds the smaller force, but not the
// greater one, so the studs of the partition are lifted. All editions of the code require this (NBC 4.1.8.15).
TEST_F(CanadianHolddowns, LiftStudsBelowIfTheWallsStrengthExceedsDeadLoad) {
  AddStorey();
  WStructure& structure = house.structure;
  structure.walls[East]->type = WallType::NotShearWall;
  AddWall(structure, {Inches(400), 0}, {Inches(400), Inches(360)}, 1);
  for (WShearWall* wall : structure.walls) {
    wall->holddownArrangement = HolddownArrangement::AllSegments;
    wall->sides[0].sheathing.material = SheathingMaterial::Osb;
    wall->sides[0].sheathing.thickness = 12;
    wall->sides[0].fastening = {};
    wall->sides[0].fastening.kind = FastenerKind::CommonNail;
    wall->sides[0].fastening.size = 10;
    wall->sides[0].fastening.edgeSpacing = 150;
    wall->sides[0].fastening.blocked = true;
  }
  structure.site.seismic.acceleration = {1.2f, 0.9f, 0.5f, 0.3f, 0.1f};
  AddFaceLoad(structure,
              {.type = WLoadType::Seismic, .end = Inches(480), .atStart = Plf(60), .atEnd = Plf(60), .level = 2});
  // By NBC 2010 and 2015, the supports need this strength if IEFaSa(0.2) is 0.35 or more.
  struct Case {
    int edition;
    float hazard, plf, lift;
  };
  for (const auto& [edition, hazard, plf, lift] : {Case{2020, 1.2f, 0, 12.51f},
                                                   {2020, 1.2f, 100, 12.51f - 6.67f},
                                                   {2020, 1.2f, 200, 0},
                                                   {2015, 0.36f, 0, 12.51f},
                                                   {2015, 0.34f, 0, 1.58f},
                                                   {2010, 0.36f, 0, 12.51f},
                                                   {2010, 0.34f, 0, 1.58f}}) {
    SCOPED_TRACE(testing::Message() << edition << ", Sa(0.2) " << hazard << ", dead load " << plf);
    house.input.settings.design.nbcEdition = edition;
    structure.site.seismic.acceleration[0] = hazard;
    structure.site.seismic.siteClass = SiteClass::C;
    structure.site.seismic.Fa = 1;
    structure.walls[East + 4]->loads = {};
    AddDead(East + 4, plf);
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(structure, house.input, progress);
    const HolddownResult* studs = Find(results, East, WEndSide::Near, DesignRow::SeismicSide1);
    ASSERT_NE(studs, nullptr);
    EXPECT_NEAR(FromInternalForce(studs->tension.demand, Metric, Scale::Kilonewton), lift, 0.1);
  }
}

// Where two upper segments meet, one compresses the studs below and the other lifts them. If both
// segments reached their strength, these forces could cancel. The design has to include at least the
// compression that the seismic load causes.
TEST_F(CanadianHolddowns, CompressStudsAtLeastWithTheSeismicForce) {
  AddStorey();
  WStructure& structure = house.structure;
  structure.walls[East]->type = WallType::NotShearWall;
  AddWall(structure, {Inches(400), 0}, {Inches(400), Inches(360)}, 1);
  for (WShearWall* wall : structure.walls) {
    Sheathe(*wall, 4);
    wall->holddownArrangement = HolddownArrangement::AllSegments;
  }
  structure.site.seismic.acceleration = {1.2f, 0.9f, 0.5f, 0.3f, 0.1f};
  AddFaceLoad(structure,
              {.type = WLoadType::Seismic, .end = Inches(480), .atStart = Plf(300), .atEnd = Plf(300), .level = 2});
  int relieved = 0;
  for (const float opening : {60.0f, 90.0f, 120.0f}) {
    SCOPED_TRACE(opening);
    for (const int level : {0, 4}) structure.walls[East + level]->openings.clear();
    house.AddOpening(East, opening, opening + 40, 0, 80);
    house.AddOpening(East + 4, opening, opening + 4, 0, 80);
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(structure, house.input, progress);
    for (const HolddownResult& end : results.holddowns) {
      if (end.level != 1 || end.wall != East || end.lintel || !IsSeismic(end.row) || end.total > -1) continue;
      if (end.end == WEndSide::Unset || end.shear + end.carried >= 0) continue;
      const auto pressesAsMuch = [&](const HolddownResult& other) {
        return other.level == 1 && other.wall == East && other.row == end.row && other.diaphragm == end.diaphragm &&
               other.x == end.x && other.y == end.y && other.compression.demand >= -end.total - 1;
      };
      EXPECT_TRUE(std::ranges::any_of(results.holddowns, pressesAsMuch)) << end.total;
      relieved += end.overstrengthTotal > end.total + 1;
    }
  }
  EXPECT_GT(relieved, 0);
}

// By NBC 2010, hold-downs may be designed for the strength of the wall segments that they hold. Their elongation is
// then computed for the same force, not for the segment's share of the load on the line.
TEST_F(CanadianHolddowns, ElongateUnderTheStrengthOfTheWall) {
  DesignHolddownsByWallCapacity();
  house.AddOpening(East, 100, 140, 0, 80);
  house.AddOpening(East, 250, 290, 0, 80);
  for (WShearWall* wall : house.structure.walls) {
    Sheathe(*wall, 4);
    wall->sides[0].sheathing.material = SheathingMaterial::Osb;
    wall->sides[0].sheathing.thickness = 12;
    wall->sides[0].fastening.size = 10;
    wall->holddownArrangement = HolddownArrangement::AllSegments;
  }
  const BuildingDesignResults results = house.Design(100);
  int pieces = 0;
  for (const HolddownResult& end : results.holddowns) {
    if (end.wall != East || end.row != DesignRow::SeismicSide1 || end.total <= 0) continue;
    const SegmentResults& piece = results.walls[East].segments[pieces++];
    const SegmentCase& own = piece.cases(DesignRow::SeismicSide1, WDiaphragmMode::Flexible);
    EXPECT_NEAR(end.total, own.resistance * own.length * piece.height / (own.length - Inches(3)), 0.001f * end.total);
    const EndDisplacement& moved = own.deflection[0].endDisplacement;
    EXPECT_NEAR(moved.device, end.total / moved.capacity * moved.atCapacity, 0.001f * moved.device);
  }
  EXPECT_EQ(pieces, 3);
}

// The first upper segment compresses the lifted end of the second lower segment, and so relieves the hold-down
// there. Only the compression under the seismic load counts. The full strength of the upper segment, which closer
// nails increase, doesn't count as relief.
TEST_F(CanadianHolddowns, AreNotRelievedByTheStrengthOfTheWallAbove) {
  AddStorey();
  DesignHolddownsByWallCapacity();
  house.AddOpening(East, 100, 140, 0, 80);
  house.AddOpening(East + 4, 150, 300, 0, 80);
  const auto getCarried = [&](float nailSpacing) {
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, wall->level == 2 ? nailSpacing : 4);
      wall->sides[0].sheathing.material = SheathingMaterial::Osb;
      wall->sides[0].sheathing.thickness = 12;
      wall->sides[0].fastening.size = 10;
      wall->holddownArrangement = HolddownArrangement::AllSegments;
    }
    house.structure.loads = {};
    AddFaceLoad(house.structure,
                {.type = WLoadType::Seismic, .end = Inches(480), .atStart = Plf(60), .atEnd = Plf(60), .level = 2});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const HolddownResult* end = Find(results, East, WEndSide::Far, DesignRow::SeismicSide1, 0);
    return end ? InPounds(end->carried) : 0;
  };
  const float relief = getCarried(6);
  EXPECT_LT(relief, 0);
  // With nails at 2 in instead of 6 in, the upper segments share the force differently. This may increase
  // the relief, but by no more than a fifth.
  EXPECT_GE(getCarried(2), 1.2f * relief);
}

// The wall of 30 ft has a window that is 4 ft high and w ft wide. The strength factor Co of the wall is 240 / (3 x 4 w
// + 8 (30 - w)). Under 1200 lb of wind, the end force is 1200 x 8 / (Co (30 - w - 0.25)) lb.
TEST_F(HolddownForces, OfAPerforatedWallIncreaseWithItsOpenings) {
  for (int wall : {East, West}) house.structure.walls[wall]->type = WallType::Perforated;
  for (const auto& [from, to, expected] : {std::tuple(156.0f, 204.0f, 397.7f), std::tuple(96.0f, 312.0f, 1062.1f)}) {
    for (int wall : {East, West}) {
      house.structure.walls[wall]->openings.clear();
      house.AddOpening(wall, from, to, 36, 84);
    }
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const HolddownResult* end = Find(results, East, WEndSide::Near, DesignRow::WindSide1);
    ASSERT_NE(end, nullptr);
    EXPECT_NEAR(InPounds(end->shear), expected, 0.2);
    EXPECT_EQ(Find(results, East, WEndSide::Near, DesignRow::WindSide1, 0), nullptr) << "none beside the window";
  }
}

// Two storeys of 40 x 30 x 8 ft, in pounds and inches, with 100 lb/ft of wind on each level.
class TwoStoreys : public ::testing::Test {
 protected:
  TwoStoreys() {
    input.extent = RunExtent::Forces;
    input.settings.holddowns.autoOffset = false;
    input.settings.holddowns.offset = 1.5f;
    for (int level : {1, 2})
      AddFaceLoad(
          building.structure,
          {.type = WLoadType::WindShear, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = level});
  }
  BuildingDesignResults Run() {
    building.Update();
    WProgress progress;
    return DesignBuilding(building.structure, input, progress);
  }
  static void AddOpening(WShearWall& wall, float from, float to, float bottom, float top) {
    const WLine base = wall.GetBaseLine();
    const auto at = [&](float along, float above) {
      WPoint place = base.GetPointAtPlanDistance(along);
      place.z = wall.GetBaseElevation() + above;
      return place;
    };
    ASSERT_TRUE(wall.AddOpening(at(from, top), at(to, bottom), {WOpeningSide(1), WOpeningSide(1)}));
  }
  void PutWallAboveDoor() {
    building.GetWall(WFaceIndex::West, 2).type = WallType::NotShearWall;
    building.GetWall(WFaceIndex::West, 1).type = WallType::NotShearWall;
    const int door = AddWall(building.structure, {0, 0}, {0, 200}, 1);
    AddOpening(*building.structure.walls[door], 60, 120, 0, 80);
    AddWall(building.structure, {0, 90}, {0, 300}, 2);
  }
  static const HolddownResult* Find(const BuildingDesignResults& results, int level, float x, float y) {
    for (const HolddownResult& each : results.holddowns)
      if (each.level == level && each.row == DesignRow::WindSide1 && each.diaphragm == WDiaphragmMode::Flexible &&
          std::abs(each.x - x) < 0.1f && std::abs(each.y - y) < 0.1f)
        return &each;
    return nullptr;
  }

  Country country{REGION::USA};
  SmallBuilding building{2};
  DesignInput input;
};

// The force in the upper hold-down is 1200 lb of wind x 96 in of height / 357 in between the hold-downs = 322.7 lb. The
// lower storey, 106 in high with its floor, adds 2400 lb x 106 / 357 = 712.6 lb in the lower hold-down.
TEST_F(TwoStoreys, AddUpTheirHolddownForces) {
  const BuildingDesignResults results = Run();
  for (const auto& [y, sign] : {std::pair(1.5f, 1), std::pair(358.5f, -1)}) {
    const HolddownResult *upper = Find(results, 2, 480, y), *lower = Find(results, 1, 480, y);
    ASSERT_TRUE(upper && lower);
    EXPECT_NEAR(upper->total, sign * 322.7, 0.1);
    EXPECT_NEAR(lower->shear, sign * 712.6, 0.1);
    EXPECT_NEAR(lower->carried, sign * 322.7, 0.1);
    EXPECT_EQ(lower->fromLevel, 2);
  }
  EXPECT_TRUE(results.posts.empty());
}

// Suction on the roof has a resultant of 150 lb/ft against the wind, on the upper level only. So it
// loads the shear lines like wind from the other side, and lifts the same ends of the walls as that
// wind would, by 1800 lb x 8 / 29.75 = 484 lb.
TEST_F(TwoStoreys, AddUpTheirHolddownForcesUnderRoofSuction) {
  building.structure.loads = {};
  for (const auto& [side, slot] :
       {std::pair(WWindSide::Side1, WLateralCase::WindSide1), std::pair(WWindSide::Side0, WLateralCase::WindSide0)}) {
    const auto add = [&](int level, WLoadPattern pattern, float plf) {
      AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                       .end = 480,
                                       .atStart = plf / 12,
                                       .atEnd = plf / 12,
                                       .level = level,
                                       .side = side,
                                       .slot = slot,
                                       .pattern = pattern});
    };
    for (int level : {1, 2}) add(level, WLoadPattern::A1, 100);
    add(2, WLoadPattern::B1, -150);
  }
  const BuildingDesignResults results = Run();
  for (const auto& [y, sign] : {std::pair(1.5f, 1), std::pair(358.5f, -1)}) {
    const HolddownResult *upper = Find(results, 2, 480, y), *lower = Find(results, 1, 480, y);
    ASSERT_TRUE(upper && lower);
    EXPECT_NEAR(upper->total, sign * 484, 0.1);
    EXPECT_NEAR(lower->shear, sign * 712.6, 0.1);
    EXPECT_NEAR(lower->carried, sign * 484, 0.1);
  }
}

// The bolt of the hold-down is 6 in from the end of the wall if there are three end studs, and 10.5 in if there are
// six. It is at the same place on both levels, so the upper hold-down needs no post below it.
TEST_F(TwoStoreys, WithManyEndStudsNeedNoExtraPost) {
  input.settings.holddowns.autoOffset = true;
  input.defaultHolddown = MakeElasticHolddown();
  input.defaultHolddown.anchor = HolddownAnchor::Bolt;
  input.defaultHolddown.boltCentreLine = 1.5f;
  for (const auto& [studs, bolt] : {std::pair(3, 6.f), {6, 10.5f}}) {
    for (WShearWall* wall : building.structure.walls)
      for (WOpeningSide& side : wall->ends) {
        side.endStuds = studs;
        side.holddown = DefaultRestraint;
      }
    const BuildingDesignResults results = Run();
    EXPECT_NE(Find(results, 2, 480, bolt), nullptr);
    EXPECT_TRUE(results.posts.empty()) << studs;
  }
}

// The bolt of an upper hold-down is aligned with the end studs below, even if they belong to a segment that
// is too slender to resist shear. With studs 2.5 in wide, the bolt is 6.25 in from the end of the wall
// behind two studs, and 8.75 in behind three.
TEST_F(TwoStoreys, AreAlignedAlsoAtSlenderSegments) {
  input.settings.holddowns.autoOffset = true;
  input.defaultHolddown = MakeElasticHolddown();
  input.defaultHolddown.anchor = HolddownAnchor::Bolt;
  input.defaultHolddown.boltCentreLine = 1.25f;
  for (WShearWall* wall : building.structure.walls) {
    wall->studModel.SetWidth(2.5f, SizeForm::Actual);
    for (WOpeningSide& side : wall->ends) side.holddown = DefaultRestraint;
  }
  AddOpening(building.GetWall(WFaceIndex::East, 1), 20, 80, 0, 80);
  for (const auto& [studs, bolt] :
       {std::pair(2, 6.25f), {3, 8.75f}}) {  // strong hold-downs need three studs, above and below
    for (WShearWall* wall : building.structure.walls)
      for (WOpeningSide& side : wall->ends) side.endStuds = studs;
    const BuildingDesignResults results = Run();
    const HolddownResult* below = Find(results, 1, 480, bolt);
    ASSERT_NE(below, nullptr);
    EXPECT_GT(below->carried, 0);
    EXPECT_NE(below->tension.missing, HolddownResult::Check::Missing::NoWall);
  }
}

// The upper perforated wall lifts the lower wall by 1280 lb, distributed over its length: its wind force V, divided
// by its strength factor Co. Half of this uplift acts at the lifted end of the lower wall. The uplift doesn't
// reduce the compression at the other end.
TEST_F(TwoStoreys, LoadTheLowerWallByThePullOfAPerforatedWall) {
  WShearWall& upper = building.GetWall(WFaceIndex::East, 2);
  AddOpening(upper, 156, 204, 36, 84);
  upper.type = WallType::Perforated;
  const BuildingDesignResults results = Run();
  EXPECT_NEAR(Find(results, 1, 480, 1.5f)->carried, 397.7 + 640, 0.5);
  EXPECT_NEAR(Find(results, 1, 480, 358.5f)->carried, -397.7, 0.5);
  upper.type = WallType::ForceTransfer;  // its ends hold it down alone
  EXPECT_NEAR(Find(Run(), 1, 480, 1.5f)->carried, 322.7, 0.5);
}

// If the user has moved only the lower wall, it may stand just beside the upper hold-down. The design then reports that
// a wall stands beside the hold-down, not that a wall is missing.
TEST_F(TwoStoreys, ReportHolddownsWithoutAWallBelow) {
  input.extent = RunExtent::Design;
  const WShearWall* lower = &building.GetWall(WFaceIndex::East, 1);
  const int index = building.structure.walls.IndexOf(lower);
  for (const auto& [to, detail] : {std::pair(504.0f, FindingDetail::WallBeside), {600.0f, FindingDetail::NoWall}}) {
    ASSERT_FALSE(MoveAcross(building.structure, index, to, {}));
    const BuildingDesignResults results = Run();
    EXPECT_TRUE(std::ranges::any_of(results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::HolddownMissing && finding.detail == detail;
    })) << to;
  }
}

// A perforated wall is designed as a segmented one if no opening lies between two segments that resist shear.
TEST_F(TwoStoreys, TreatAPerforatedWallWithOneSegmentAsSegmented) {
  WShearWall& upper = building.GetWall(WFaceIndex::East, 2);
  for (const bool door : {false, true}) {
    if (door) AddOpening(upper, 12, 60, 0, 80);  // the segment before the door is too slender
    std::array<float, 2> carried{};
    for (const bool perforated : {false, true}) {
      upper.type = perforated ? WallType::Perforated : WallType::Segmented;
      const BuildingDesignResults results = Run();
      const HolddownResult* below = Find(results, 1, 480, 1.5f);
      ASSERT_NE(below, nullptr);
      carried[perforated ? 1 : 0] = below->carried;
    }
    EXPECT_GT(carried[0], 0);
    EXPECT_NEAR(carried[1], carried[0], 0.5);
  }
}

// The upper perforated wall may lift the lower wall by 945 lb, distributed over its length. Half of this uplift acts at
// the far end of the lower wall, and exceeds the compression there. But the uplift doesn't always act, so the design
// also reports the compression alone. This is the wind force of 900 lb, multiplied by height / length of both walls in
// ft: 900 x (8 / (Co x 35.75) + 8.83 / 39.75) = 411.5 lb.
TEST_F(TwoStoreys, IncludeCompressionBelowAPerforatedWall) {
  building.structure.loads = {};
  AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                   .face = WFaceIndex::West,
                                   .end = 360,
                                   .atStart = 100 / 12.0f,
                                   .atEnd = 100 / 12.0f,
                                   .level = 2});
  WShearWall& upper = building.GetWall(WFaceIndex::South, 2);
  AddOpening(upper, 216, 264, 36, 84);
  upper.type = WallType::Perforated;
  float least = 0, most = 0;
  for (const HolddownResult& each : Run().holddowns)
    if (each.level == 1 && each.row == DesignRow::WindSide1 && each.diaphragm == WDiaphragmMode::Flexible &&
        std::abs(each.x - 478.5f) < 0.1f && each.y == 0) {
      least = std::min(least, each.total);
      most = std::max(most, each.total);
    }
  EXPECT_NEAR(least, -411.5, 1);
  EXPECT_NEAR(most, 472.5 - 411.5, 1);
}

// An upper perforated wall of 20 ft ends above the middle of a lower wall of 20 ft. In each wall, the two end forces
// are 237 in apart. The test computes two forces at the near end of the lower wall, for the wind that lifts this end.
// Relief: the upper wall compresses the lower one by its end force, 1200 lb x 96 in / 237 in. Half of this acts at the
// near end. The strength factor Co doesn't increase the relief.
// Pull: the part of the upper wall above the lower one lifts it by 825 lb. The middle of this part is 178.5 in from the
// far end force, so 825 lb x 178.5 / 237 act at the near end.
TEST_F(TwoStoreys, CountOnlyTheStaticReliefOfAPerforatedWall) {
  for (int level : {1, 2}) building.GetWall(WFaceIndex::West, level).type = WallType::NotShearWall;
  AddWall(building.structure, {0, 120}, {0, 360}, 1);
  const int upper = AddWall(building.structure, {0, 0}, {0, 240}, 2, WallType::Perforated);
  AddOpening(*building.structure.walls[upper], 60, 108, 36, 84);
  const float relief = 1200 * 96 / 237.0f * 120 / 237, pull = 825 * 178.5f / 237;
  int found = 0;
  for (const HolddownResult& force : Run().holddowns) {
    if (force.level != 1 || force.x != 0 || force.y != 121.5f || IsSeismic(force.row)) continue;
    if (force.diaphragm != WDiaphragmMode::Flexible) continue;
    EXPECT_NEAR(force.carried, force.row == DesignRow::WindSide1 ? pull - relief : relief, 0.5);
    ++found;
  }
  EXPECT_EQ(found, 2);
}

// A short upper wall stands partly above a door, and partly beyond the wall below. One of its ends stands on the
// lintel, the other on a post without a hold-down.
TEST_F(TwoStoreys, NeedPostsBelowTheEndsOfUpperWalls) {
  PutWallAboveDoor();
  const BuildingDesignResults results = Run();
  ASSERT_EQ(results.posts.size(), 2u);
  const PostResult &overDoor = results.posts[0], &free = results.posts[1];
  EXPECT_NEAR(overDoor.y, 91.5, 0.01);
  EXPECT_NEAR(overDoor.top - overDoor.bottom, 16, 0.01);
  EXPECT_NEAR(free.y, 298.5, 0.01);
  EXPECT_NEAR(free.top - free.bottom, 96, 0.01);
  // Wind to the north lifts the near end of the upper wall from the lintel. The wind force of 1200 lb acts 96 in high,
  // and the end forces of the upper wall are 207 in apart. The lifted end is 30 in from the far jamb of the door, and
  // the studs of the two jambs are 63 in apart. So the near jamb resists 30 / 63 of the uplift.
  const float lift = 1200 * 96 / 207.0f;
  const HolddownResult* jamb = Find(results, 1, 0, 58.5f);
  ASSERT_NE(jamb, nullptr);
  EXPECT_NEAR(jamb->carried, lift * 30 / 63, 0.1);
  const HolddownResult* post = Find(results, 1, 0, 298.5f);
  ASSERT_NE(post, nullptr);
  EXPECT_NEAR(post->carried, -lift, 0.5);

  // Without wind to the south, one end of the upper wall only pulls, and the other end only presses.
  for (WLoad* load : building.structure.loads) load->SetWindSide(WWindSide::Side1);
  const std::vector<PostResult> posts = Run().posts;
  ASSERT_EQ(posts.size(), 2u);
  EXPECT_EQ(posts[0].force, 0);
  EXPECT_NEAR(posts[0].pull, lift, 0.5);
  EXPECT_NEAR(posts[1].force, lift, 0.5);
  EXPECT_EQ(posts[1].pull, 0);
}

// The design of a building runs several times if the building has to be stiffened. The reported forces of the posts are
// those of the last run, including the uplift.
TEST_F(TwoStoreys, ReportTheFinalForcesOfPosts) {
  PutWallAboveDoor();
  input.extent = RunExtent::Design;
  for (int level : {1, 2})
    AddFaceLoad(building.structure,
                {.type = WLoadType::Seismic, .end = 480, .atStart = 200 / 12.0f, .atEnd = 200 / 12.0f, .level = level});
  const BuildingDesignResults results = Run();
  float largest = 0, pull = 0, told = 0, toldPull = 0;
  for (const PostResult& post : results.posts)
    for (const HolddownResult& force : results.holddowns) {
      if (force.level != post.level + 1 || force.lintel || force.x != post.x || force.y != post.y) continue;
      const float total = IsSeismic(force.row) ? force.overstrengthTotal : force.total;
      largest = std::max(largest, -total);
      pull = std::max(pull, total);
    }
  for (const RunFinding& finding : results.findings) {
    if (finding.code != FindingCode::PostUnchecked || finding.detail != FindingDetail::LintelPulled) continue;
    told = std::max(told, finding.values.at(0));
    toldPull = std::max(toldPull, finding.values.at(1));
    EXPECT_NEAR(finding.values.at(2), 91.5, 0.01);  // distance from the south end of the lower wall
    EXPECT_EQ(finding.cases, FindingCases(WForceGroup::Seismic, WDiaphragmMode::Both));
  }
  EXPECT_GT(pull, 0);
  EXPECT_GT(largest, 0);
  EXPECT_EQ(told, largest);
  EXPECT_NEAR(toldPull, pull, 0.001 * pull);  // forces to the north and to the south settle to about this accuracy
}

// ASCE 7 12.3.3.3: bearing walls have an overstrength factor of 3, or 2.5 with flexible diaphragms. The
// overstrength factor replaces the redundancy factor.
TEST_F(TwoStoreys, LoadLintelsWithOverstrength) {
  PutWallAboveDoor();
  for (int level : {1, 2})
    AddFaceLoad(building.structure,
                {.type = WLoadType::Seismic, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = level});
  building.structure.site.seismic.acceleration = {1.5f, 0.6f, 0.6f};
  constexpr float redundancy = 1.25f;
  building.structure.site.seismic.redundancy = {redundancy, redundancy};
  int lintels = 0;
  const BuildingDesignResults results = Run();
  for (const HolddownResult& force : results.holddowns) {
    if (!force.lintel || std::abs(force.total) < 1) continue;
    const float factor = (force.diaphragm == WDiaphragmMode::Rigid ? 3 : 2.5f) / redundancy;
    EXPECT_NEAR(force.overstrengthTotal, factor * force.total, 0.1);
    ++lintels;
  }
  EXPECT_GT(lintels, 0);
  // Checks that overstrength also increases the forces of posts without a wall below. `most`:
  // the greatest compression in these posts.
  float most = 0;
  for (const HolddownResult& force : results.holddowns) {
    if (!force.ofPost) continue;
    EXPECT_NEAR(force.GetForce(), (force.diaphragm == WDiaphragmMode::Rigid ? 3 : 2.5) / redundancy * force.total, 0.1);
    most = std::max(most, -force.GetForce());
  }
  EXPECT_GT(most, 1);
  EXPECT_NEAR(std::abs(results.posts.back().force), most, 0.5);
}

// A partition below a shear wall doesn't continue the shear wall, so the end forces on its studs
// are multiplied by the overstrength factor.
TEST_F(TwoStoreys, LoadPartitionsWithOverstrength) {
  building.GetWall(WFaceIndex::East).type = WallType::NotShearWall;
  AddWall(building.structure, {400, 0}, {400, 360});
  building.Update();
  AddFaceLoad(building.structure,
              {.type = WLoadType::Seismic, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = 2});
  building.structure.site.seismic.acceleration = {1.5f, 0.6f, 0.6f};
  std::array<int, 2> checked{};
  const BuildingDesignResults results = Run();
  for (const HolddownResult& force : results.holddowns) {
    if (force.level != 1 || force.wall != 1 || !IsSeismic(force.row) || std::abs(force.total) < 1) continue;
    const bool lifted = force.total > 0;
    const float factor = force.diaphragm == WDiaphragmMode::Rigid ? 3 : 2.5f;
    EXPECT_NEAR((lifted ? force.tension : force.compression).demand, factor * std::abs(force.total), 0.1);
    ++checked[lifted];
  }
  EXPECT_TRUE(checked[0] > 0 && checked[1] > 0);
}

// The dead load on the upper walls may be greater than their seismic uplift, but less than the uplift with
// overstrength. The difference lifts the studs of a partition below, or a post.
TEST_F(TwoStoreys, LiftPartitionsIfOverstrengthExceedsDeadLoad) {
  building.GetWall(WFaceIndex::East).type = WallType::NotShearWall;
  AddWall(building.structure, {400, 0}, {400, 360});
  const int free = AddWall(building.structure, {240, 0}, {240, 360}, 2);
  AddFaceLoad(building.structure,
              {.type = WLoadType::Seismic, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = 2});
  building.structure.site.seismic.acceleration = {1.5f, 0.6f, 0.6f};
  for (const float dead : {20.0f, 60.0f, 80.0f, 400.0f}) {
    SCOPED_TRACE(dead);
    for (WShearWall* upper : {&building.GetWall(WFaceIndex::East, 2), building.structure.walls[free]}) {
      upper->loads = {};
      WLoad& load = *upper->loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(WLoadType::Dead);
      load.SetLevel(2);
      load.SetWindSide(WWindSide::None);
      load.SetMagnitudes(dead / 12);
      load.GetLine().Set(upper->GetOrientation(), upper->GetPlaneCoordinate(), upper->GetStart(), upper->GetEnd());
    }
    std::array<int, 2> checked{};
    const BuildingDesignResults results = Run();
    for (const HolddownResult& force : results.holddowns) {
      if (force.level != 1 || force.carried <= 0 || !IsSeismic(force.row) || (force.x != 480 && force.x != 240) ||
          force.diaphragm != WDiaphragmMode::Flexible)
        continue;
      // The dead load on half of the wall resists the uplift. It counts with the factor
      // 0.6 - 0.14 SDS = 0.432, since SDS is 1.2.
      const float lift = std::max(2.5f * force.carried - 0.432f * dead * 15, 0.0f);
      EXPECT_NEAR(force.tension.demand, lift, 0.5) << force.x;
      EXPECT_EQ(force.tension.status, lift > 0 ? CheckStatus::Failed : CheckStatus::NotChecked) << force.x;
      EXPECT_NEAR(force.shear + force.carried - force.dead + force.vertical, force.total, 0.1);
      ++checked[force.x == 480];
    }
    EXPECT_TRUE(checked[0] > 0 && checked[1] > 0);
  }
}

// A partition of 30 ft stands below an upper wall. Its end studs carry a hold-down force up to 5.5 in from its end:
// that is the width of two studs, and 2.5 in for the bolt. Further away, nothing below resists the uplift.
TEST_F(TwoStoreys, LoadTheEndStudsOfPartitionsOnlyNearby) {
  using Missing = HolddownResult::Check::Missing;
  for (const float start : {3.9f, 4.1f, 4.9f, 120.0f}) {
    building = SmallBuilding(2);
    building.structure.walls[AddWall(building.structure, {240, 0}, {240, 360})]->type = WallType::NotShearWall;
    AddWall(building.structure, {240, start}, {240, 250}, 2);
    AddFaceLoad(building.structure,
                {.type = WLoadType::WindShear, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = 2});
    const BuildingDesignResults results = Run();
    const HolddownResult* lifted = Find(results, 1, 240, start + 1.5f);
    ASSERT_TRUE(lifted && lifted->total > 1) << start;
    EXPECT_EQ(lifted->tension.missing == Missing::NoWall, start > 4) << start;
  }
}

// The wall of the third storey stands on partitions in both storeys below. Each of these needs its own posts.
TEST_F(TwoStoreys, NeedPostsOnEachLevelBelowAnUpperWall) {
  building = SmallBuilding(3);
  for (const int level : {1, 2, 3}) building.GetWall(WFaceIndex::West, level).type = WallType::NotShearWall;
  AddWall(building.structure, {0, 90}, {0, 300}, 3);
  AddWall(building.structure, {60, 0}, {60, 360}, 1);
  AddWall(building.structure, {60, 0}, {60, 360}, 2);
  AddFaceLoad(building.structure,
              {.type = WLoadType::WindShear, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = 3});
  using Places = std::vector<std::pair<int, float>>;  // level, and distance from the south in inches
  const auto findPosts = [&] {
    Places places;
    for (const PostResult& post : Run().posts) places.emplace_back(post.level, std::round(post.y * 10) / 10);
    std::ranges::sort(places);
    return places;
  };
  EXPECT_EQ(findPosts(), (Places{{1, 91.5f}, {1, 298.5f}, {2, 91.5f}, {2, 298.5f}}));

  // A wall with a door stands on the second storey now. Its lintel carries the near end of the upper wall to the jambs
  // of the door, so the lowest storey has posts below these jambs.
  const int door = AddWall(building.structure, {0, 0}, {0, 200}, 2);
  AddOpening(*building.structure.walls[door], 60, 120, 0, 80);
  EXPECT_EQ(findPosts(), (Places{{1, 58.5f}, {1, 121.5f}, {1, 198.5f}, {1, 298.5f}, {2, 91.5f}, {2, 298.5f}}));
}

// The near end of an upper wall stands on the studs of a lower wall that is too short to resist
// shear. Below the far end, there is no wall.
TEST_F(TwoStoreys, LoadTheStudsOfWallsThatAreTooNarrowToCount) {
  AddWall(building.structure, {240, 0}, {240, 20}, 1);
  AddWall(building.structure, {240, 0}, {240, 200}, 2);
  using Missing = HolddownResult::Check::Missing;
  std::array<int, 2> found{};
  const BuildingDesignResults results = Run();
  for (const HolddownResult& force : results.holddowns) {
    if (force.level != 1 || force.x != 240 || force.total < 1) continue;
    const bool near = force.y < 20;
    EXPECT_EQ(force.tension.missing == Missing::NoWall, !near) << force.y;
    ++found[near];
  }
  EXPECT_TRUE(found[0] > 0 && found[1] > 0);
}

// The east wall has a tie-down rod at its north end, through both levels. The rod is 9 in from the end of the wall:
// behind 4.5 in of studs, and in the middle of its bay. Wind to the south pulls at the rod with 1200 lb x 96 / (360 - 9
// - 1.5) = 329.6 lb from the upper storey, and with 2400 lb x 106 / 349.5 = 727.9 lb from the lower one. The lower part
// of the rod carries both forces, but each bearing plate only that of its own storey.
TEST_F(TwoStoreys, WithOneTiedownRodAddUpItsForces) {
  input.settings.holddowns.autoOffset = true;
  WTiedownComponents& products = building.structure.tiedownComponents.emplace_back();
  products.id = 3;
  products.rod = {.rodDiameter = 0.625f, .tensionCapacity = 5000};
  products.bearingPlate = {.width = 3, .length = 3, .allowableLoadDF = 400, .allowableLoadSP = 400};
  products.bearingPlate.allowableLoadHF = products.bearingPlate.allowableLoadSPF = 400;
  products.takeupDevice = {.modelNumber = "T", .allowableLoad = 300};
  for (int level : {1, 2}) {
    WShearWall& wall = building.GetWall(WFaceIndex::East, level);
    WOpeningSide& side = wall.ends[1];
    ASSERT_EQ(wall.GetEnd(), 360);
    side.restraint = EndRestraint::Tiedown;
    side.tiedownComponents = 3;
  }
  const BuildingDesignResults results = Run();
  EXPECT_TRUE(results.posts.empty());
  const double pull = 1200 * 96 / (360 - 9 - 1.5), lower = 2400 * 106 / (360 - 9 - 1.5);
  int checked = 0;
  for (const RodResult& floor : results.rods) {
    if (floor.row != DesignRow::WindSide0 || floor.diaphragm != WDiaphragmMode::Flexible) continue;
    ++checked;
    EXPECT_EQ(floor.run, 0);
    EXPECT_NEAR(floor.rod.demand, floor.level == 1 ? pull + lower : pull, 1) << floor.level;
    EXPECT_NEAR(floor.plate.demand, floor.level == 1 ? lower : pull, 1);
    EXPECT_EQ(floor.rod.status, CheckStatus::Passed);
    EXPECT_EQ(floor.plate.status, floor.level == 1 ? CheckStatus::Failed : CheckStatus::Passed);
    EXPECT_EQ(floor.takeUpDevice.status, CheckStatus::Failed);
    EXPECT_EQ(floor.plate.capacity, 400);
  }
  EXPECT_EQ(checked, 2);
  input.settings.design.moisture[LayoutDesignSettings::InService] = 0.25f;  // wet wood below the plate: CM 0.67
  EXPECT_NEAR(Run().rods.at(0).plate.capacity, 268, 0.1);
}

// Plates have published loads for wood that resists 625, 565, 425 and 405 psi perpendicular to the grain. For LVL with
// 480 psi, the load for 425 psi counts. For southern spruce with 335 psi, the published load is reduced.
TEST_F(TwoStoreys, CheckTheBearingOfTiedownPlates) {
  WTiedownComponents& products = building.structure.tiedownComponents.emplace_back();
  products.id = 3;
  products.rod = {.rodDiameter = 0.625f, .tensionCapacity = 5000};
  products.bearingPlate = {.width = 3, .length = 3, .allowableLoadDF = 6250, .allowableLoadSP = 5650};
  products.bearingPlate.allowableLoadHF = 4050;
  products.bearingPlate.allowableLoadSPF = 4250;
  WShearWall& wall = building.GetWall(WFaceIndex::East, 2);
  wall.ends[1].restraint = EndRestraint::Tiedown;
  wall.ends[1].tiedownComponents = 3;
  struct {
    const char *material, *species, *grade;
    float load;
  } cases[] = {{"Lumber-soft", "D.Fir-L", "No.2", 6250},  {"Lumber-soft", "Southern Pine", "No.2", 5650},
               {"Lumber-soft", "S-P-F", "No.2", 4250},    {"Lumber-soft", "Hem-Fir", "No.2", 4050},
               {"Lumber-soft", "S-P-F(S)", "No.2", 3350}, {"LVL generic", "LVL", "1.9E generic", 4250}};
  for (const auto& [material, species, grade, load] : cases) {
    ASSERT_TRUE(wall.studModel.SetMaterial(material) && wall.studModel.SetSpecies(species) &&
                wall.studModel.SetGrade(grade))
        << species;
    EXPECT_NEAR(Run().rods.at(0).plate.capacity, load, 10) << species;
  }
}

// A dead load of 600 lb/ft on the lower wall exceeds the uplift from the lower storey. So the rod carries only the pull
// of the upper storey, all the way down, and the lower plate carries nothing.
TEST_F(TwoStoreys, WithAHeavyLowerWallCarryThePullInTheRod) {
  input.extent = RunExtent::Design;
  WTiedownComponents& products = building.structure.tiedownComponents.emplace_back();
  products.id = 3;
  products.rod = {.rodDiameter = 0.625f, .tensionCapacity = 300};
  products.bearingPlate = {.width = 3, .length = 3, .allowableLoadDF = 5000, .allowableLoadSP = 5000};
  products.bearingPlate.allowableLoadHF = products.bearingPlate.allowableLoadSPF = 5000;
  for (int level : {1, 2}) {
    WOpeningSide& side = building.GetWall(WFaceIndex::East, level).ends[1];
    side.restraint = EndRestraint::Tiedown;
    side.tiedownComponents = 3;
  }
  WShearWall& heavy = building.GetWall(WFaceIndex::East, 1);
  WLoad& load = *heavy.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load.SetLoadType(WLoadType::Dead);
  load.SetLevel(1);
  load.SetWindSide(WWindSide::None);
  load.SetMagnitudes(600 / 12.0f);
  load.GetLine().Set(heavy.GetOrientation(), heavy.GetPlaneCoordinate(), heavy.GetStart(), heavy.GetEnd());
  const BuildingDesignResults results = Run();
  const double pull = 1200 * 96 / (360 - 2 * 1.5);
  int checked = 0;
  for (const RodResult& floor : results.rods) {
    if (floor.row != DesignRow::WindSide0 || floor.diaphragm != WDiaphragmMode::Flexible) continue;
    ++checked;
    EXPECT_NEAR(floor.rod.demand, pull, 1) << floor.level;
    EXPECT_EQ(floor.rod.status, CheckStatus::Failed);
    EXPECT_NEAR(floor.plate.demand, floor.level == 1 ? 0 : pull, 1);
  }
  EXPECT_EQ(checked, 2);
  for (const int level : {1, 2})
    EXPECT_TRUE(std::ranges::any_of(results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::HolddownFailed && finding.level == level && finding.wall == 4 * level - 3;
    })) << level;
}

// The wall of the middle storey extends beyond the rod. The force in the rod doesn't load the ends of that wall.
TEST_F(TwoStoreys, WithARodInsideAWallDoNotLoadTheEndsOfThatWall) {
  building = SmallBuilding(3);
  WTiedownComponents& products = building.structure.tiedownComponents.emplace_back();
  products.id = 3;
  products.rod = {.rodDiameter = 0.625f, .tensionCapacity = 5000};
  for (const int level : {1, 3}) {
    building.GetWall(WFaceIndex::East, level).type = WallType::NotShearWall;
    const int wall = AddWall(building.structure, {480, 0}, {480, 200}, level);
    WOpeningSide& side = building.structure.walls[wall]->ends[1];
    side.restraint = EndRestraint::Tiedown;
    side.tiedownComponents = 3;
  }
  AddFaceLoad(building.structure,
              {.type = WLoadType::WindShear, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f, .level = 3});
  const BuildingDesignResults results = Run();
  const auto find = [&](int level) {
    return std::ranges::find_if(results.rods, [&](const RodResult& rod) {
      return rod.level == level && rod.row == DesignRow::WindSide0 && rod.diaphragm == WDiaphragmMode::Flexible;
    });
  };
  ASSERT_TRUE(find(1) != results.rods.end() && find(3) != results.rods.end());
  EXPECT_GT(find(3)->rod.demand, 100);
  EXPECT_GT(find(1)->plate.demand, 100);
  EXPECT_NEAR(find(1)->rod.demand, find(1)->plate.demand + find(3)->rod.demand, 0.1);
}

// Checks the force that anchors a wall against seismic loads perpendicular to the wall, by ASCE 7 12.11. Half a storey
// of the wall weighs 40 lb/ft, and the wall is 30 ft long. SDS is Fa x Ss / 1.5 = 1.2 x 1.5 / 1.5 = 1.2, and the
// seismic category is D. The reduced SDS of 1, used for the base shear, doesn't count here.
TEST_F(TwoStoreys, HaveAnchorageForcesForWallsOutOfPlane) {
  building.structure.site.seismic.acceleration[0] = 1.5f;
  building.structure.site.seismic.Fa = 1.2f;
  building.structure.generation.unlimitedSDS = 1.2f;
  building.structure.generation.sds = {{{1, 1}, {1, 1}}};
  WLoad& mass = *building.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated));
  mass.SetLoadType(WLoadType::BuildingMass);
  mass.SetSourceKind(WLoadSource::WallSelfWeight);
  mass.SetMagnitudes(40);
  mass.GetLine().Set(WLineOrientation::ConstantX, 0, 0, 360);
  WLoad& ofFloor = *building.structure.loads.AddCopy(mass);  // doesn't belong to the wall
  ofFloor.SetSourceKind(WLoadSource::None);
  ofFloor.SetMagnitudes(500);
  const BuildingDesignResults results = Run();
  const LineLevelResults& line = results.At(FindLineOfWall(building.structure.lines, 3), 1);
  EXPECT_NEAR(line.outOfPlaneForce(DesignRow::SeismicSide1, WDiaphragmMode::Flexible), 0.4 * 1.2 * 80 * 0.7, 0.01);
  EXPECT_NEAR(line.anchorageForce(DesignRow::SeismicSide0, WDiaphragmMode::Rigid), 0.4 * 1.2 * 1.3 * 40 * 0.7, 0.01);
}

// The vertical seismic load uses the SDS with which the program generated the base shear. If the loads were generated
// for another site, the SDS of the present site counts instead.
TEST_F(TwoStoreys, UseTheSameSdsForVerticalSeismicLoad) {
  building.structure.site.seismic.acceleration[0] = 1.5f;
  building.structure.site.seismic.Fa = 1.2f;
  LastGeneration& generation = building.structure.generation;
  for (const auto& [whole, capped, expected] : {std::array{1.2f, 1.0f, 1.0f}, {0.5f, 0.5f, 1.2f}}) {
    generation.unlimitedSDS = whole;
    generation.sds = {{{capped, capped}, {capped, capped}}};
    EXPECT_NEAR(GetDesignSDS(building.structure, building.settings, 0), expected, 1e-5);
  }
}

TEST_F(TwoStoreys, GiveTheSameForcesIfAStepRunsTwice) {
  building.Update();
  WProgress progress;
  LateralRun run(building.structure, input, progress);
  run.now.finalPass = true;
  BuildSegments(run);
  AssignLoadsToShearLines(run);
  std::vector<float> totals;
  for (int level : {2, 1}) {
    for (WallResults& wall : run.results.walls)
      for (SegmentResults& segment : wall.segments)
        for (SegmentCase& each : segment.cases) each.designShear = each.driftShear = 5;
    for (const int time : {1, 2}) {
      CollectWallLoads(run, level);
      ComputeShearLineLevels(run, level, WDiaphragmMode::Flexible);
      std::vector<float> now;
      for (const HolddownResult& force : run.results.holddowns) now.push_back(force.total);
      if (time == 2) EXPECT_EQ(now, totals);
      totals = now;
    }
  }
  EXPECT_FALSE(totals.empty());
}

// Two studs of spruce stand on a plate. The plate resists 425 psi on an area of 3 in x the depth of the studs.
TEST_F(HolddownForces, AreCheckedForBearingOnThePlate) {
  const float bearing = 425 * 3 * house.structure.walls[East]->GetStudDepth() / Inches(1);
  for (const float share : {0.9f, 1.1f}) {
    const float plf = share * bearing / (12 * 8 / 29.75f);
    const BuildingDesignResults results = house.Design(plf, WLoadType::WindShear);
    const HolddownResult* end = Find(results, East, WEndSide::Far, DesignRow::WindSide1);
    ASSERT_NE(end, nullptr);
    EXPECT_NEAR(InPounds(end->compression.capacity), bearing, 1);
    EXPECT_NEAR(end->compression.ratio, share, 0.01);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::CompressionFailed), share > 1);
    // The actual suction on the roof may be less than the entered uplift, so it doesn't relieve the plate.
    AddDead(East, 50, WLoadType::WindUplift);
    EXPECT_EQ(HasFinding(house.Design(plf, WLoadType::WindShear).findings, FindingCode::CompressionFailed), share > 1);
    house.structure.walls[East]->loads = {};
  }
}

// Two studs of 2x3 buckle under 2070 lb, and their plate resists 3188 lb.
TEST_F(HolddownForces, AreCheckedForBucklingOfTheStuds) {
  for (WShearWall* wall : house.structure.walls) {
    ASSERT_TRUE(wall->studModel.data.product.SetGrade("No.2"));
    ASSERT_TRUE(wall->studModel.data.product.SetWidth(2, SizeForm::Nominal));
    ASSERT_TRUE(wall->studModel.data.product.SetDepth(3, SizeForm::Nominal));
  }
  for (const float share : {0.9f, 1.1f}) {
    const BuildingDesignResults results = house.Design(share * 2070 / (12 * 8 / 29.75f), WLoadType::WindShear);
    const HolddownResult* end = Find(results, East, WEndSide::Far, DesignRow::WindSide1);
    ASSERT_NE(end, nullptr);
    EXPECT_NEAR(end->compression.ratio, share, 0.01);
    EXPECT_NEAR(InPounds(end->plateBearing), 425 * 7.5f, 1);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::EndStudsFailed), share > 1);
    EXPECT_FALSE(HasFinding(results.findings, FindingCode::CompressionFailed));
  }
}

TEST_F(HolddownForces, OfALightlyLoadedHousePass) {
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  for (const RunFinding& finding : results.findings)
    EXPECT_NE(finding.severity, RunFinding::Severity::Failure) << static_cast<int>(finding.code) << finding.subject;
  EXPECT_TRUE(results.passed);
  house.input.defaultHolddown = WHolddown();
  EXPECT_FALSE(house.Design(100, WLoadType::WindShear).passed);
}
}  // namespace
