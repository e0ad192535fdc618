// Tests when ASCE 7 12.3.4.2 allows the redundancy factor rho to be 1.
#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <set>

#include "building/generation/GenerateLoads.h"
#include "building/lateral/FindingCode.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

// Each side of the building has 30 or 40 ft of wall, 8 ft high. A wide gate leaves 6 ft of one wall: half of the
// strength against N-S forces is gone, and less than one storey's height of wall is left.
TEST(Redundancy, IsOneForABuildingWithManyWalls) {
  struct Case {
    const char* what;
    float s1;  // S1 of 0.6: category D; of 0.05: B; of 0.8: E
    bool short_;
    float entered;
    uint16_t irregularity;
    float expected;
    WallType type = WallType::Segmented;
    float westEnd = 336;  // end of the gate in the west wall
  };
  const Case cases[] = {
      {"long walls", 0.6f, false, 0, 0, 1},
      {"short walls", 0.6f, true, 0, 0, 1.3f},
      {"short walls beside openings of whole ones", 0.6f, true, 0, 0, 1.3f, WallType::Perforated},
      {"table 12.3-3, a pier with 41 % of the storey", 0.6f, true, 0, 0, 1.3f, WallType::Segmented, 324},
      {"a weak earthquake", 0.05f, true, 0, 0, 1},
      {"entered", 0.6f, true, 1.2f, 0, 1.2f},
      {"entered below 1", 0.6f, false, 0.8f, 0, 1},
      {"an irregular plan near a fault", 0.8f, false, 0, static_cast<uint16_t>(SiteIrregularity::PlanShape), 1.3f},
  };
  const Country country(REGION::USA);
  for (const Case& each : cases) {
    DesignedHouse house;
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {each.s1 < 0.1f ? 0.2f : 1.5f, 0, each.s1, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    seismic.redundancy = {each.entered, each.entered};
    seismic.irregularities = {each.irregularity, each.irregularity};
    for (WShearWall* wall : house.structure.walls) wall->type = each.type;
    if (each.short_)
      for (int wall : {1, 3}) house.AddOpening(wall, 72, wall == 3 ? each.westEnd : 336, 0, 80);
    const BuildingDesignResults results = house.Design(100);
    EXPECT_NEAR(results.foundRedundancy(0, WDiaphragmMode::Flexible), each.expected, 1e-5) << each.what;
    EXPECT_NEAR(results.redundancy(0, WDiaphragmMode::Flexible), each.expected, 1e-5) << each.what;
    const bool lower = each.short_ && each.entered > 0;
    EXPECT_EQ(HasFinding(results.findings, FindingCode::RedundancyWorse), lower) << each.what << ", which is told";
  }
}

// Only levels that resist more than 35 % of the base shear need many walls. Entered loads are part of that shear.
TEST(Redundancy, IgnoresLevelsWithLittleBaseShear) {
  const Country country(REGION::USA);
  const auto getFactor = [](float upperPlf) {
    DesignedHouse house;  // only its design input is used; the building is replaced
    house.structure = Build({.levels = 2});
    house.structure.site.seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
    house.structure.site.seismic.Fa = house.structure.site.seismic.Fv = 1;
    for (int wall = 0; wall < house.structure.walls.GetSize(); ++wall) {
      WShearWall& one = *house.structure.walls[wall];
      one.type = WallType::Segmented;
      if (one.level == 2 && one.GetOrientation() == WLineOrientation::ConstantX) house.AddOpening(wall, 72, 336, 0, 80);
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    for (const auto& [level, plf] : {std::pair(1, 100.0f), {2, upperPlf}}) {
      const float load = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
      AddFaceLoad(house.structure, {.end = 480, .atStart = load, .atEnd = load, .level = level});
    }
    WProgress progress;
    return DesignBuilding(house.structure, house.input, progress).foundRedundancy(0, WDiaphragmMode::Flexible);
  };
  EXPECT_NEAR(getFactor(10), 1, 1e-5);
  EXPECT_NEAR(getFactor(100), 1.3, 1e-5);
}

// The redundancy factor rho follows from the final walls. With some walls that the design tries in earlier cycles, this
// house would rotate so much that rho would be 1.3. If a segment of the east wall is higher than long, rho is found for
// the house without this segment. This house also rotates too much, so rho is 1.3.
TEST(Redundancy, IsThatOfTheFinalWalls) {
  const Country country(REGION::USA);
  struct Case {
    float eastPiece, expected;
    bool byProgram;  // false: an engineer has entered the irregularities, but too few
  };
  for (const auto& [eastPiece, expected, byProgram] :
       {Case{100, 1, true}, {84, 1.3f, true}, {100, 1, false}, {84, 1.3f, false}}) {
    DesignedHouse house;
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    seismic.torsionByProgram = byProgram;
    if (!byProgram) seismic.SetIrregularity(SiteIrregularity::Torsional);
    house.structure.rigidAnalysis = true;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.AddOpening(0, 36, 108, 0, 80);
    house.AddOpening(1, eastPiece, eastPiece + 108, 0, 80);
    for (const auto& [x, from, to] : {std::tuple{72.0f, 84.0f, 216.0f}, {96.0f, 36.0f, 276.0f}}) {
      const int inner = AddWall(house.structure, {x, from}, {x, to});
      house.structure.walls[inner]->CopyConstruction(*house.structure.walls[1]);
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    const BuildingDesignResults results = house.Design(400);
    EXPECT_TRUE(results.passed);
    EXPECT_FLOAT_EQ(results.foundRedundancy(0, WDiaphragmMode::Rigid), expected) << eastPiece;
    EXPECT_FLOAT_EQ(results.redundancy(0, WDiaphragmMode::Rigid), expected) << eastPiece;
  }
}

// ASCE 7 table 12.3-3 allows a redundancy factor of 1 if the house rotates little enough without any one segment. The
// only west wall has segments of 92 and 48 in. Without the longer one, the west line loses 0.71 of its rigidity. If the
// east wall is 122 in long, the far end of the house then moves 1.41 times as far as the mean, which is too much. If
// the east wall is 100 in long, the far end moves 1.35 times as far, which is allowed.
// The west line loses only 0.66 of its strength. If strength counted instead of rigidity, the far end would move 1.39
// times as far as the mean with the wall of 122 in, and this would be allowed.
// The rigidities were calculated by hand with E = 1.5e6 psi, A = 16.5 in2 and Ga = 16.3 kips/in, for a height of 96 in:
// the longer segment deflects by 0.0474 in under 569 lb, and the shorter one under 237 lb.
TEST(Redundancy, RemovesTheRigidityOfOneSegment) {
  const Country country(REGION::USA);
  for (const auto& [east, expected] : {std::pair(100.0f, 1.0f), {122, 1.3f}}) {
    DesignedHouse house;
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    house.structure.rigidAnalysis = true, house.structure.flexibleAnalysis = false;
    house.input.defaultHolddown = MakeElasticHolddown();
    for (WShearWall* wall : house.structure.walls) wall->type = WallType::Segmented;
    house.AddOpening(3, 92, 312, 0, 80);
    house.AddOpening(1, east, 350, 0, 80);
    for (int wall : {0, 2}) house.AddOpening(wall, 100, 470, 0, 80);
    const int inner = AddWall(house.structure, {240, 20}, {240, 140});
    house.structure.walls[inner]->CopyConstruction(*house.structure.walls[1]);
    house.structure.walls[inner]->type = WallType::Segmented;
    UpdateShearLines(house.structure, house.input.settings.design);
    EXPECT_FLOAT_EQ(house.Design(60).foundRedundancy(0, WDiaphragmMode::Rigid), expected) << east;
  }
}

// Makes an east or west wall a force-transfer wall with a window 48 in wide. `beside`: the length of the segments on
// both sides of the window, in inches. `sill` and `top`: the heights of the window's edges.
void MakeForceTransferWall(DesignedHouse& house, int side, float beside, float sill, float top) {
  WShearWall& wall = *house.structure.walls[side];
  const float x = wall.GetLowEnd().x;
  wall.SetFromCorners({x, 0, wall.GetLowEnd().z}, {x, 2 * beside + 48, wall.GetHighEnd(true).z},
                      house.structure.points);
  wall.type = WallType::ForceTransfer;
  house.AddOpening(side, beside, beside + 48, sill, top);
}

// The east and the west side have one force-transfer wall each. Its window is 40 in high, and leaves two segments that
// share the force of the wall. Those in the east are 1.5 times as long. Without one of those in the west, this side
// loses half of its strength, and the house rotates too much. Segments that are longer than the wall is high needn't be
// left out.
TEST(Redundancy, RemovesOneSegmentOfForceTransferWalls) {
  const Country country(REGION::USA);
  for (const auto& [segment, expected] : {std::pair(22.0f, 1.3f), {26, 1.3f}, {100, 1}}) {
    DesignedHouse house;
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    house.structure.rigidAnalysis = true, house.structure.flexibleAnalysis = false;
    house.input.defaultHolddown = MakeElasticHolddown();
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    MakeForceTransferWall(house, 1, 1.5f * segment, 30, 70);
    MakeForceTransferWall(house, 3, segment, 30, 70);
    for (const int wall : {0, 2}) {
      house.structure.walls[wall]->type = WallType::Segmented;
      house.AddOpening(wall, 28, 470, 0, 80);
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    EXPECT_FLOAT_EQ(house.Design(20).foundRedundancy(0, WDiaphragmMode::Rigid), expected) << segment;
  }
}

// Each side of a regular building needs as much wall as the storey is high with its floor: 106 in. Otherwise no slender
// segment may have more than 33 % of the strength, but those of 59 in beside the east window do. A west wall of 116 in
// has only 68 in beside its window.
TEST(Redundancy, LeavesOutTheWindowsOfForceTransferWalls) {
  const Country country(REGION::USA);
  for (const auto& [segment, expected] : {std::pair(34.0f, 1.3f), {58, 1}}) {
    DesignedHouse house;
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    house.structure.rigidAnalysis = false, house.structure.flexibleAnalysis = true;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    Sheathe(*house.structure.walls[1], 3);
    MakeForceTransferWall(house, 1, 59, 18, 78);
    MakeForceTransferWall(house, 3, segment, 18, 78);
    UpdateShearLines(house.structure, house.input.settings.design);
    EXPECT_FLOAT_EQ(house.Design(20).foundRedundancy(0, WDiaphragmMode::Flexible), expected) << segment;
  }
}

// An earthquake from the south rotates a house that is stiffer in the east, and the north and
// south walls resist the rotation. Their forces have the redundancy factor of earthquakes from the
// south, not that of earthquakes from the west.
TEST(Redundancy, OfAnEarthquakeAppliesToPerpendicularWallsToo) {
  const Country country(REGION::USA);
  const auto getForce = [](std::array<float, 2> redundancy) {
    DesignedHouse house;
    house.AddOpening(3, 72, 336, 0, 80);
    house.structure.site.seismic.redundancy = redundancy;
    house.input.extent = RunExtent::Forces;
    const BuildingDesignResults results = house.Design(100);
    return results.At(FindLineOfWall(results.structure->lines, 0), 1)
        .force(DesignRow::SeismicSide1, WDiaphragmMode::Rigid);
  };
  const float plain = getForce({1, 1});
  EXPECT_GT(std::abs(plain), 50);
  EXPECT_NEAR(getForce({1.3f, 1}) / plain, 1.3, 1e-4);
  EXPECT_NEAR(getForce({1, 1.3f}) / plain, 1, 1e-4);
}

// ASCE 7 12.8.1.3: a short regular building may be designed for 0.7 times its SDS. If only flexible diaphragms are
// analysed, the torsion of rigid diaphragms is unknown, and isn't needed for this decision.
TEST(Redundancy, LimitOfSdsIsOnlyForRegularBuildings) {
  struct Case {
    const char* what;
    bool rigid, torsionEntered;
    std::vector<FindingCode> told;
    bool wing = false;
  };
  const Case cases[] = {
      {"flexible diaphragms alone", false, false, {}},
      {"both", true, false, {}},
      {"torsion that the user expects, but is not there", true, true, {FindingCode::ShortPeriodLimitUnused}},
      {"torsion that nobody looks for", false, true, {}},
      {"a re-entrant corner", false, false, {}, true},
  };
  const Country country(REGION::USA);
  for (const Case& each : cases) {
    DesignedHouse house;
    house.structure.rigidAnalysis = each.rigid;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    if (each.wing)
      house.structure.blocks.AddNewBlock({0, -150}, {200, 0}, house.structure.storeys, 1, {WRoofStyle::Flat});
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {3, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    seismic.R = {6.5f, 6.5f};
    seismic.Cd = {4, 4};
    seismic.torsionByProgram = !each.torsionEntered;
    if (each.torsionEntered) seismic.irregularities.fill(static_cast<uint16_t>(SiteIrregularity::Torsional));
    GenerationInput input;
    input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, false);
    input.preferences.SelectKind(WLoadType::Seismic, true);
    input.preferences.levels = {1, 1};
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house.structure, input, progress);
    ASSERT_EQ(made.outcome, LateralOutcome::Done);
    EXPECT_NEAR(made.seismic.baseShear[0].sds, each.torsionEntered || each.wing ? 2 : 1.4, 1e-4) << each.what;
    const BuildingDesignResults results = DesignBuilding(*made.structure, house.input, progress);
    std::vector<FindingCode> told;
    for (const RunFinding& finding : results.findings)
      if (finding.code == FindingCode::ShortPeriodLimitLost || finding.code == FindingCode::ShortPeriodLimitUnused)
        if (!std::ranges::count(told, finding.code)) told.push_back(finding.code);
    EXPECT_EQ(told, each.told) << each.what;
  }
}

// The limit of SDS concerns the whole structure: what rules it out in one direction rules it out in both. In older
// files, loads may have this limit in one direction only.
TEST(Redundancy, LimitOfSdsAppliesInBothDirectionsOrInNone) {
  const Country country(REGION::USA);
  struct Case {
    const char* what;
    float sds;
    std::function<void(WSeismicData&)> enter;
  };
  const Case cases[] = {
      {"regular", 1.4f, [](WSeismicData&) {}},
      {"irregular E-W", 2, [](WSeismicData& seismic) { seismic.SetIrregularity(SiteIrregularity::InPlaneOffset, 1); }},
      {"redundancy N-S", 2,
       [](WSeismicData& seismic) {
         seismic.redundancy = {1.3f, 0};
       }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    DesignedHouse house;
    house.structure.rigidAnalysis = false;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {3, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    seismic.R = {6.5f, 6.5f};
    seismic.Cd = {4, 4};
    each.enter(seismic);
    GenerationInput input;
    input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, false);
    input.preferences.SelectKind(WLoadType::Seismic, true);
    input.preferences.levels = {1, 1};
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house.structure, input, progress);
    for (const SeismicBaseShear& shear : made.seismic.baseShear) EXPECT_NEAR(shear.sds, each.sds, 1e-4);
    const auto isLost = [&](const WStructure& structure) {
      return HasFinding(DesignBuilding(structure, house.input, progress).findings, FindingCode::ShortPeriodLimitLost);
    };
    EXPECT_FALSE(isLost(*made.structure));
    WStructure ofOlderFile = *made.structure;
    ofOlderFile.generation.sds = {{{2, 2}, {1.4f, 1.4f}}};
    EXPECT_TRUE(isLost(ofOlderFile));
  }
}

// A door of 14 or 24 ft in one of two long walls leaves the lower storey 0.82 or 0.7 times the strength of the upper
// one, which only the design finds. Where upper walls end above the door or 12 ft beyond the lower wall, loads are
// generated without the limit.
TEST(Redundancy, LimitOfSdsIsNotForWeakOrDiscontinuousWalls) {
  const Country country(REGION::USA);
  struct Case {
    float door;
    bool window;
    std::optional<SiteIrregularity> entered;
    float sds;
    std::set<FindingDetail> told;
    float gap = 0;
  };
  for (const Case& each : {Case{168, false, {}, 1.4f, {}},
                           {288, false, {}, 1.4f, {FindingDetail::WeakStorey}},
                           {288, false, SiteIrregularity::WeakStorey, 2, {}},
                           {168, true, {}, 2, {}},
                           {168, true, SiteIrregularity::InPlaneOffset, 2, {}},
                           {0, false, {}, 2, {}, 144}}) {
    SCOPED_TRACE(Format("%g %d %d %g", each.door, each.window, each.entered.has_value(), each.gap));
    SmallBuilding house(2);
    house.structure.rigidAnalysis = false;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    const auto open = [&](int level, float start, float width) {
      WShearWall& south = house.GetWall(WFaceIndex::South, level);
      const float floor = south.GetBaseElevation();
      const WOpeningSide side(1);
      ASSERT_TRUE(south.AddOpening({start, 0, floor + 80}, {start + width, 0, floor}, {side, side}));
    };
    if (each.door > 0) open(1, 96, each.door);
    if (each.window) open(2, 144, 72);
    if (each.gap > 0) {
      WShearWall& south = house.GetWall(WFaceIndex::South);
      const float floor = south.GetBaseElevation();
      south.SetFromCorners({0, 0, floor}, {SmallBuilding::Length - each.gap, 0, floor + SmallBuilding::Height},
                           house.structure.points);
    }
    house.Update();
    WSeismicData& seismic = house.structure.site.seismic;
    seismic.acceleration = {3, 0, 0.6f, 0, 0};
    seismic.Fa = seismic.Fv = 1;
    seismic.R = {6.5f, 6.5f};
    seismic.Cd = {4, 4};
    if (each.entered) seismic.SetIrregularity(*each.entered);
    GenerationInput input;
    input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, false);
    input.preferences.SelectKind(WLoadType::Seismic, true);
    input.preferences.levels = {1, 2};
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house.structure, input, progress);
    EXPECT_NEAR(made.seismic.baseShear[0].sds, each.sds, 1e-4);
    const auto find = [&](const WStructure& structure) {
      std::set<FindingDetail> told;
      for (const RunFinding& finding : DesignBuilding(structure, DesignInput(), progress).findings)
        if (finding.code == FindingCode::ShortPeriodLimitLost) told.insert(finding.detail);
      return told;
    };
    EXPECT_EQ(find(*made.structure), each.told);
    if (each.sds < 2 || each.entered) continue;
    WStructure ofOlderFile = *made.structure;
    ofOlderFile.generation.sds = {{{1.4f, 2}, {1.4f, 2}}};
    EXPECT_EQ(find(ofOlderFile), std::set{FindingDetail::InPlaneDiscontinuity});
  }
}

}  // namespace
