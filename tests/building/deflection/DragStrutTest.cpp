// Tests the forces in drag struts, the members that carry a diaphragm's force into the walls.
#include "building/deflection/CollectorForces.h"
#include "building/generation/GenerateLoads.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
constexpr int East = 1;
constexpr auto Seismic1 = static_cast<size_t>(DesignRow::SeismicSide1),
               Seismic0 = static_cast<size_t>(DesignRow::SeismicSide0),
               Wind1 = static_cast<size_t>(DesignRow::WindSide1);

const DragStrutResult* Find(const BuildingDesignResults& results, int wall, int opening, WEndSide edge) {
  for (const DragStrutResult& strut : results.dragStruts)
    if (strut.wall == wall && strut.opening == opening && strut.edge == edge && strut.diaphragm == Flexible)
      return &strut;
  return nullptr;
}
float Pounds(float force) {
  return FromInternalForce(force, Imperial, Scale::Pound);
}

// The diaphragm brings 2000 lb x 0.6 = 1200 lb to a line of 30 ft, or 40 lb/ft. A door reaches from 6 to 12 ft, so
// walls of 6 and 18 ft resist 50 lb/ft. Up to the start of the door, the wall resists 300 lb, and the diaphragm has
// brought 240 lb. The strut has the difference of 60 lb.
TEST(DragStruts, HaveTheDifferenceOfWallAndDiaphragmForces) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.settings.design.distribution = ForceSharing::ByStiffness;
  house.input.settings.design.distributeInLine = false;
  house.AddOpening(East, 72, 144, 0, 80);
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const DragStrutResult *before = Find(results, East, 0, WEndSide::Near),
                        *after = Find(results, East, 0, WEndSide::Far);
  ASSERT_TRUE(before && after);
  EXPECT_NEAR(Pounds(before->force[Wind1]), 60, 0.5);
  EXPECT_NEAR(Pounds(after->force[Wind1]), 300 - 480, 0.5);
  EXPECT_NEAR(before->force[2], -before->force[1], 0.01);  // force from the other side only changes the sign
  EXPECT_NEAR(Pounds(before->lineForce[Wind1]), 1200, 0.5);
  EXPECT_EQ(results.dragStruts.size() % 2, 0);
  for (int wall : {0, 2, 3}) EXPECT_EQ(Find(results, wall, -1, WEndSide::Far), nullptr);  // no gaps, so no struts
}

// A segment resists no force if its hold-downs have slack and those of other segments don't. The force that the
// diaphragm brings above this segment still passes through the strut over the door: 240 lb at the start of the door.
TEST(DragStruts, ContinueAboveSegmentsWithoutForce) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  house.input.defaultHolddown.compensatesShrinkage = false;
  house.structure.storeys[0].shrinkageLength = Inches(20);
  house.AddOpening(East, 72, 144, 0, 80);
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const SegmentCase& idle = results.walls[East].segments[0].cases(DesignRow::WindSide1, Flexible);
  ASSERT_TRUE(idle.counts && idle.designShear == 0);
  const DragStrutResult *before = Find(results, East, 0, WEndSide::Near),
                        *after = Find(results, East, 0, WEndSide::Far);
  ASSERT_TRUE(before && after);
  EXPECT_NEAR(Pounds(before->force[Wind1]), -240, 0.5);
  EXPECT_NEAR(Pounds(after->force[Wind1]), -480, 0.5);
}

// If a force-transfer wall fills its line, only the straps around its openings have strut forces. By Diekmann, 1200 lb
// x 8 / 30 ft over the 1.33 and 3 ft of wall above and below the window are 73.8 lb/ft, or 295 lb along the 4 ft of the
// window. The segments of 10 and 16 ft next to the window share these 295 lb by their lengths.
TEST(DragStruts, OfForceTransferWallsAreTheStrapsAroundOpenings) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.AddOpening(East, 120, 168, 36, 80);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const DragStrutResult *before = Find(results, East, 0, WEndSide::Near),
                        *after = Find(results, East, 0, WEndSide::Far);
  ASSERT_TRUE(before && after);
  EXPECT_EQ(before->force[Wind1], 0);
  const float shares[] = {Pounds(before->strap[Wind1]), Pounds(after->strap[Wind1])};
  EXPECT_NEAR(std::min(shares[0], shares[1]), 295.4f * 10 / 26, 0.5);
  EXPECT_NEAR(shares[0] + shares[1], 295.4f, 0.5);
}

// A shear line has two walls with a gap between them, over which a strut transfers force.
TEST(DragStruts, TransferTheForceAcrossGaps) {
  const Country country(REGION::USA);
  DesignedHouse house;
  const int first = AddWall(house.structure, {240, 0}, {240, 120}),
            second = AddWall(house.structure, {240, 240}, {240, 360});
  for (int wall : {first, second}) {
    house.structure.walls[wall]->spacing = 16;
    house.structure.walls[wall]->sides[1] = house.structure.walls[East]->sides[1];
  }
  UpdateShearLines(house.structure, house.input.settings.design);
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const DragStrutResult *end = Find(results, first, -1, WEndSide::Far),
                        *start = Find(results, second, -1, WEndSide::Near);
  ASSERT_TRUE(end && start);
  // The diaphragm brings 1200 lb on 30 ft, and two walls of 10 ft resist them: the strut has 600 -
  // 400 lb at 10 ft, and 600 - 800 lb at 20 ft.
  EXPECT_NEAR(Pounds(end->force[Wind1]), 200, 1);
  EXPECT_NEAR(Pounds(start->force[Wind1]), -200, 1);
  EXPECT_EQ(end->y, 120);
  EXPECT_EQ(Find(results, first, -1, WEndSide::Near), nullptr);
}

// A strong wall of 10 ft resists more than the diaphragm brings along its length. The rest comes through the strut
// above the next wall, which is 20 ft long.
TEST(DragStruts, TransferForceBetweenWallsOfDifferentStrength) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    house.input.settings.design.distribution = ForceSharing::ByCapacity;
    const int strong = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(120)}),
              weak = AddWall(house.structure, {Inches(240), Inches(120)}, {Inches(240), Inches(360)});
    Sheathe(*house.structure.walls[strong], 3);
    Sheathe(*house.structure.walls[weak], 6);
    UpdateShearLines(house.structure, house.input.settings.design);
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const float taken = results.walls[strong].segments[0].cases(DesignRow::WindSide1, Flexible).force;
    const float line =
        results.At(FindLineOfWall(house.structure.lines, strong), 1).force(DesignRow::WindSide1, Flexible);
    EXPECT_GT(taken, 1.2f * line / 3);
    const DragStrutResult* between = Find(results, weak, -1, WEndSide::Near);
    ASSERT_NE(between, nullptr);
    EXPECT_NEAR(between->force[Wind1], taken - line / 3, 0.001f * line);
    EXPECT_EQ(Find(results, strong, -1, WEndSide::Far), nullptr);  // listed once, as the strut of the weak wall
  }
}

// The upper wall has a door from 10 to 20 ft, and the lower wall fills the line of 30 ft. Up to the start of the door,
// one half of the force from above enters the line, and the lower wall resists a third of it.
TEST(DragStruts, CollectTheForceOfWallsAboveAtTheirPosition) {
  const Country country(REGION::USA);
  SmallBuilding house(2);
  const auto isUpperEast = [](const WShearWall& wall) { return wall.level == 2 && wall.faceIndex == WFaceIndex::East; };
  WShearWall& upper = *house.structure.walls.FindMatch(isUpperEast);
  const WLine base = upper.GetBaseLine();
  const auto at = [&](float along, float above) {
    WPoint place = base.GetPointAtPlanDistance(along);
    place.z = upper.GetBaseElevation() + above;
    return place;
  };
  ASSERT_TRUE(upper.AddOpening(at(120, 80), at(240, 0), {WOpeningSide(1), WOpeningSide(1)}));
  house.Update();
  const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
  for (const int level : {1, 2})
    AddFaceLoad(house.structure,
                {.type = WLoadType::WindShear, .end = 480, .atStart = load, .atEnd = load, .level = level});
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house.structure, {}, progress);
  const int line = FindLineOfWall(house.structure.lines, East);
  for (const WDiaphragmMode diaphragm : Diaphragms) {
    const float above = results.lines[static_cast<size_t>(line)].levels[1].force(DesignRow::WindSide1, diaphragm);
    if (diaphragm == Flexible) EXPECT_NEAR(Pounds(above), 1200, 1);
    std::vector<float> found;
    for (const DragStrutResult& strut : results.dragStruts)
      if (strut.level == 1 && strut.line == line && strut.diaphragm == diaphragm) {
        EXPECT_EQ(strut.edge, WEndSide::Unset);
        EXPECT_NEAR(std::abs(strut.force[Wind1]), above * (1 / 2.0f - 1 / 3.0f), 0.01f * above);
        found.push_back(strut.y);
      }
    std::ranges::sort(found);
    ASSERT_EQ(found.size(), 2);
    EXPECT_NEAR(found[0], 120, 0.1);
    EXPECT_NEAR(found[1], 240, 0.1);
  }
}

// The line has 15 ft of wall at its north end above, and 5 ft at its south end below. A rigid floor transfers
// most of the upper wall's force to other lines, evenly along 30 ft. Where the lower wall ends, a sixth of
// this transferred force has left the line.
TEST(DragStruts, BringForceToRigidFloorsForOtherLines) {
  const struct {
    REGION region;
    WLoadType type;
    float least;
    float end, place;  // end of the lower wall, and place of its largest strut force
    bool gap = false;  // true: two lower walls with a gap, not one with a door
  } cases[] = {{REGION::USA, WLoadType::WindShear, 1, 60, 60},
               {REGION::Canada, WLoadType::WindShear, 1, 60, 60},
               {REGION::Canada, WLoadType::Seismic, 1.2f, 60, 60},
               {REGION::USA, WLoadType::WindShear, 1, 216, 180},
               {REGION::USA, WLoadType::WindShear, 1, 60, 180, true}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.least);
    const Country country(each.region);
    SmallBuilding house(2, Inches(1));
    AddWall(house.structure, {Inches(240), Inches(180)}, {Inches(240), Inches(360)}, 2);
    const int lower = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(each.end)}, 1);
    if (each.gap) AddWall(house.structure, {Inches(240), Inches(300)}, {Inches(240), Inches(360)}, 1);
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    if (each.place < each.end) {
      WShearWall& wall = *house.structure.walls[lower];
      WPoint from = wall.GetBaseLine().GetPointAtPlanDistance(60), to = wall.GetBaseLine().GetPointAtPlanDistance(192);
      from.z += 80;
      ASSERT_TRUE(wall.AddOpening(from, to, {WOpeningSide(1), WOpeningSide(1)}));
    }
    house.Update();
    const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure, {.type = each.type, .end = Inches(480), .atStart = load, .atEnd = load, .level = 2});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, {}, progress);
    const DesignRow row = each.type == WLoadType::Seismic ? DesignRow::SeismicSide1 : DesignRow::WindSide1;
    const int line = FindLineOfWall(house.structure.lines, lower);
    const auto getForce = [&](int level) { return results.At(line, level).force(row, WDiaphragmMode::Rigid); };
    ASSERT_GT(getForce(2), 1.5f * getForce(1));
    const auto isThere = [&](const DragStrutResult& strut) {
      return strut.level == 1 && strut.line == line && std::abs(strut.y - Inches(each.place)) < Inches(0.1f) &&
             strut.diaphragm == WDiaphragmMode::Rigid;
    };
    const auto strut = std::ranges::find_if(results.dragStruts, isThere);
    ASSERT_NE(strut, results.dragStruts.end());
    const SegmentCase& first = results.walls[lower].segments[0].cases(row, WDiaphragmMode::Rigid);
    const float taken = first.designShear * first.length, left = (getForce(2) - getForce(1)) * each.place / 360;
    EXPECT_NEAR(strut->force[static_cast<size_t>(row)], each.least * (taken + left), 0.01f * getForce(1));
  }
}

// The second wall is of gypsum board, which counts against wind only. In an earthquake the first wall resists all 1400
// lb, of which the diaphragm has brought 933 lb at 20 ft along the line.
TEST(DragStruts, TransferSeismicForcePastWallsOfGypsumBoard) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.settings.design.woodOnlySeismic = true;
  AddWall(house.structure, {240, 0}, {240, 120});
  const int second = AddWall(house.structure, {240, 240}, {240, 360});
  for (SheathingSide& side : house.structure.walls[second]->sides) {
    side.sheathing.material = SheathingMaterial::GypsumWallboard;
    side.sheathing.thickness = 0.5f;
    side.fastening = {.kind = FastenerKind::CoolerNail, .size = 5, .edgeSpacing = 7, .fieldSpacing = 7};
  }
  UpdateShearLines(house.structure, house.input.settings.design);
  for (WLoadType type : {WLoadType::Seismic, WLoadType::WindShear})
    AddFaceLoad(house.structure, {.type = type, .end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f});
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
  const DragStrutResult* start = Find(results, second, -1, WEndSide::Near);
  ASSERT_NE(start, nullptr);
  EXPECT_GT(std::abs(start->force[Wind1]), 0);
  EXPECT_NEAR(Pounds(start->force[Seismic1]) / start->factor[Seismic1], 1400 - 933.3, 1);
}

// Struts connect an inner wall with both sides of the building. They collect the force that the
// diaphragm brings to the line: 1200 lb on 30 ft.
TEST(DragStruts, ExtendAcrossTheWholeBuilding) {
  const Country country(REGION::USA);
  const struct {
    const char* what;
    float from, to;  // ends of the inner wall, ft
    float atStart, atEnd;
  } cases[] = {
      {"in the middle", 10, 20, -400, 400},
      {"at one side", 0, 10, 0, 800},
      {"short", 4, 10, -160, 800},
      {"from side to side", 0, 30, 0, 0},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    DesignedHouse house;
    const int inner = AddWall(house.structure, {240, each.from * 12}, {240, each.to * 12});
    house.structure.walls[inner]->spacing = 16;
    house.structure.walls[inner]->sides[1] = house.structure.walls[East]->sides[1];
    UpdateShearLines(house.structure, house.input.settings.design);
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    for (const auto& [edge, expected] :
         {std::pair{WEndSide::Near, each.atStart}, std::pair{WEndSide::Far, each.atEnd}}) {
      const DragStrutResult* strut = Find(results, inner, -1, edge);
      EXPECT_NEAR(strut ? Pounds(strut->force[Wind1]) : 0, expected, 1);
    }
  }
}

// One segment of a perforated wall may have a unit shear of v / Co, where v is the mean of all segments, and Co the
// factor by which openings reduce the strength.
TEST(DragStruts, OfPerforatedWallsHaveTheForceOfTheirGreatestUnitShear) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.walls[East]->type = WallType::Perforated;
  house.AddOpening(East, 120, 168, 24, 72);
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const WallDesign& design = results.walls[East].designs(DesignRow::WindSide1, Flexible);
  const double Co = 30.0 * 8 / (3 * 16 + 26 * 8), v = 1200 / 26.0, largest = v / Co;
  ASSERT_EQ(design.trials.size(), 2);
  EXPECT_NEAR(Pounds(design.trials[0].maximum) * 12, largest, 0.1);
  EXPECT_NEAR(Pounds(design.trials[0].others) * 12, (1200 - largest * 10) / 16, 0.1);
  const DragStrutResult* before = Find(results, East, 0, WEndSide::Near);
  ASSERT_NE(before, nullptr);
  EXPECT_NEAR(Pounds(before->force[Wind1]), largest * 10 - 400, 1);  // more than with the mean unit shear v
}

// The wall has segments of 3 ft and 23 ft. The shorter one is 8 / 3 times as high as long: it counts as 2.25 ft in the
// length that vmax is based on, but resists vmax over its whole length.
TEST(DragStruts, OfPerforatedWallsWithANarrowSegmentUseItsWholeLength) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.walls[East]->type = WallType::Perforated;
  house.AddOpening(East, 36, 84, 24, 72);
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const WallDesign& design = results.walls[East].designs(DesignRow::WindSide1, Flexible);
  const double largest = 1200 / (23 + 2.25) / design.perforationFactor;
  ASSERT_EQ(design.trials.size(), 2);
  EXPECT_NEAR(Pounds(design.trials[0].maximum) * 12, largest, 0.1);
  EXPECT_NEAR(Pounds(design.trials[0].others) * 12, (1200 - largest * 3) / 23, 0.1);
  EXPECT_NEAR(Pounds(design.trials[1].others) * 12, (1200 - largest * 23) / 3, 0.2);
  const DragStrutResult* before = Find(results, East, 0, WEndSide::Near);
  ASSERT_NE(before, nullptr);
  // The strut has the larger of two forces. It occurs if the segment of 23 ft has the greatest unit shear.
  EXPECT_NEAR(Pounds(before->force[Wind1]), (1200 - largest * 23) - 120, 1);
}

// The wall has a segment of 3.5 ft, which counts, and one of 2 ft, which is too narrow. The wider segment resists all
// 1200 lb, of which the diaphragm brings 140 lb along this segment. The strut has the rest.
TEST(DragStruts, OfAPerforatedWallWithOneSegmentAreLimitedByTheAppliedForce) {
  const Country country(REGION::USA);
  for (const bool mirrored : {false, true}) {
    DesignedHouse house;
    house.structure.walls[East]->type = WallType::Perforated;
    house.AddOpening(East, mirrored ? 24 : 42, mirrored ? 318 : 336, 24, 72);
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const DragStrutResult* beside = Find(results, East, 0, mirrored ? WEndSide::Far : WEndSide::Near);
    ASSERT_NE(beside, nullptr);
    EXPECT_NEAR(std::abs(Pounds(beside->force[Wind1])), 1200 - 140, 1);
  }
}

// The user has chosen struts that are as strong as the walls. If only the rigidity of a wall is entered, its strength
// is unknown, so the struts next to it are designed at least for the force that the diaphragm brings.
TEST(DragStruts, HaveTheWholeForceNextToAWallOfUnknownStrength) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  const int known = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(120)}),
            unknown = AddWall(house.structure, {Inches(240), Inches(240)}, {Inches(240), Inches(360)});
  Sheathe(*house.structure.walls[known], 6);
  WShearWall& own = *house.structure.walls[unknown];
  own.type = WallType::Proprietary;
  own.proprietary.notDesigned = true;
  own.proprietary.deflection = {20, 20};
  house.input.settings.design.nbcEdition = 2010;
  UpdateShearLines(house.structure, house.input.settings.design);
  const auto find = [&](ForceBasis basis) {
    house.input.settings.design.dragStrutBasis = basis;
    const BuildingDesignResults results = house.Design(400, WLoadType::WindShear);
    const WallDesign& design = results.walls[known].designs(DesignRow::WindSide1, Flexible);
    const DragStrutResult* end = Find(results, known, -1, WEndSide::Far);
    EXPECT_EQ(design.shear, CheckStatus::Passed);
    EXPECT_TRUE(end && design.capacity < end->lineForce[Wind1]);
    return end ? std::abs(Pounds(end->force[Wind1])) : 0;
  };
  const float required = find(ForceBasis::Required);
  EXPECT_GT(required, 100);
  EXPECT_NEAR(find(ForceBasis::WallCapacity), required, 0.01f * required);
}

TEST(DragStruts, HaveIncreasedSeismicForcesInCanada) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
  house.AddOpening(East, 72, 144, 0, 80);
  house.input.settings.design.distributeInLine = false;
  const BuildingDesignResults results = house.Design(100);
  const DragStrutResult* before = Find(results, East, 0, WEndSide::Near);
  ASSERT_NE(before, nullptr);
  EXPECT_NEAR(Pounds(before->force[Seismic1]), 1.2 * Pounds(before->lineForce[Seismic1]) * (6 / 24.0 - 6 / 30.0), 2);
  EXPECT_NEAR(before->force[Seismic0], -before->force[Seismic1], 1);
  house.input.settings.design.dragStrutBasis = ForceBasis::WallCapacity;
  // The design multiplies the strength of panels over gypsum board by 0.75. But nails through the gypsum board may
  // resist more, so the struts are designed for the strength without this factor.
  for (const float gypsum : {0.0f, 12.7f}) {
    house.structure.walls[East]->sides[0].sheathing.underlayThickness = gypsum;
    const BuildingDesignResults strong = house.Design(100);
    const float capacity = strong.walls[East].designs(DesignRow::SeismicSide1, Flexible).capacity;
    const DragStrutResult* byWall = Find(strong, East, 0, WEndSide::Near);
    EXPECT_NEAR(byWall->force[Seismic1] / before->force[Seismic1] * 1.2,
                capacity / (gypsum > 0 ? 0.75 : 1) / before->lineForce[Seismic1], 0.02);
  }
}

// A wall of the upper level ends above a wall that is too narrow to count. The force of the upper wall reaches the
// outer lines with the overstrength factor, just as if there were no wall below.
TEST(DragStruts, OfOtherLinesCollectTheForceAboveANarrowWall) {
  const Country country(REGION::USA);
  const auto findCollected = [](bool narrowBelow) {
    SmallBuilding house(2);
    const int upper = AddWall(house.structure, {240, 0}, {240, 360}, 2);
    if (narrowBelow) AddWall(house.structure, {240, 170}, {240, 190}, 1);
    for (WShearWall* wall : house.structure.walls) wall->spacing = 16;
    house.structure.walls[upper]->sides[1] = house.structure.walls[East]->sides[1];
    house.Update();
    const float load = ToInternalForcePerLength(200, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure, {.type = WLoadType::Seismic, .end = 480, .atStart = load, .atEnd = load, .level = 2});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, {}, progress);
    const int line = FindLineOfWall(house.structure.lines, East);
    const LineLevelResults& own = results.lines[static_cast<size_t>(line)].levels[0];
    EXPECT_GT(own.collectorForce(DesignRow::SeismicSide1, Flexible),
              1.2f * own.force(DesignRow::SeismicSide1, Flexible));
    return own.collectorForce(DesignRow::SeismicSide1, Flexible);
  };
  EXPECT_NEAR(Pounds(findCollected(true)), Pounds(findCollected(false)), 1);
}

// An upper front overhangs the last wall of the lower level by 40 in, and this lever arm increases the force on the
// lower wall. The collector force is this force times the overstrength factor of 2.5, and 25 % more because the
// walls of the front end above the lower level.
TEST(DragStruts, IncludeTheLeverActionOfAnOverhangingWall) {
  const Country country(REGION::USA);
  SmallBuilding house(2);
  house.structure.walls[East]->type = WallType::NotShearWall;
  AddWall(house.structure, {440, 0}, {440, 360});
  house.structure.rigidAnalysis = false;
  house.structure.site.seismic.redundancy = {1, 1};
  house.Update();
  AddFaceLoad(house.structure, {.type = WLoadType::Seismic, .end = 480, .atStart = 10, .atEnd = 10, .level = 2});
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house.structure, {}, progress);
  const LineLevelResults& own =
      results.At(FindLineOfWall(results.structure->lines, house.structure.walls.GetSize() - 1), 1);
  EXPECT_NEAR(Pounds(own.force(DesignRow::SeismicSide1, Flexible)), 0.7 * 2400 * 480 / 440, 1);
  EXPECT_NEAR(own.collectorForce(DesignRow::SeismicSide1, Flexible) / own.force(DesignRow::SeismicSide1, Flexible),
              2.5f * 1.25f, 0.001f);
}

// Returns a house of two storeys with generated seismic loads, whose SDS equals `Fa`.
WStructure MakeShakenHouse(float Fa) {
  SmallBuilding house(2);
  for (WShearWall* wall : house.structure.walls) {
    wall->spacing = 16;
    wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
  }
  WSeismicData& site = house.structure.site.seismic;
  site.acceleration = {1.5f, 0, 0.6f, 0, 0};
  site.Fa = Fa;
  site.Fv = 1.5f;
  site.R = {6.5f, 6.5f};
  site.redundancy = {1, 1};
  GenerationInput generation;
  generation.preferences = WLoadGenerationPreferences(generation.settings.buildingDefaults.gravity, false);
  generation.preferences.SelectKind(WLoadType::Seismic, true);
  generation.preferences.levels = {1, 2};
  WProgress progress;
  return *GenerateLoads(house.structure, generation, progress).structure;
}

// On the lower of two storeys the least diaphragm force, 0.2 SDS wpx, is greater than the seismic force of the
// storey's masses. The user has also entered 4000 lb in the middle, as for a machine. This adds 0.7 x 2000 lb to
// the force that each of two lines collects.
TEST(DragStruts, AddEnteredForcesToTheDiaphragmForce) {
  const Country country(REGION::USA);
  const auto collect = [](float machine) {
    WStructure loaded = MakeShakenHouse(1);
    WProgress progress;
    if (machine > 0) AddFaceLoad(loaded, {.start = 240, .end = 240, .atStart = machine, .atEnd = machine});
    const BuildingDesignResults results = DesignBuilding(loaded, {}, progress);
    const LineLevelResults& own = results.At(FindLineOfWall(loaded.lines, East), 1);
    EXPECT_GT(own.collectorForce(DesignRow::SeismicSide1, Flexible),
              1.05f * own.force(DesignRow::SeismicSide1, Flexible));
    return own.collectorForce;
  };
  const auto without = collect(0), with = collect(4000);
  for (WDiaphragmMode diaphragm : Diaphragms)
    EXPECT_NEAR(with(DesignRow::SeismicSide1, diaphragm) - without(DesignRow::SeismicSide1, diaphragm), 1400,
                diaphragm == Flexible ? 1 : 30);
}

// ASCE 7 12.10.1.1: collectors resist forces from above times the redundancy factor, here 1.3, under
// flexible and rigid diaphragms. In a house that doesn't rotate, the ratio of collector force to line force
// is then the same for both kinds of diaphragm.
TEST(DragStruts, HaveForcesFromAboveTimesTheRedundancyFactor) {
  const Country country(REGION::USA);
  WStructure house = MakeShakenHouse(1);
  house.site.seismic.redundancy = {1.3f, 1.3f};
  house.site.seismic.torsionByProgram = false;
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house, {}, progress);
  const LineLevelResults& own = results.At(FindLineOfWall(house.lines, East), 1);
  const auto getRatio = [&](WDiaphragmMode diaphragm) {
    return own.collectorForce(DesignRow::SeismicSide1, diaphragm) / own.force(DesignRow::SeismicSide1, diaphragm);
  };
  EXPECT_GT(getRatio(Flexible), 1.05f);
  EXPECT_NEAR(getRatio(WDiaphragmMode::Rigid), getRatio(Flexible), 0.001f);
}

// ASCE 7 12.8.1.3 limits SDS for Cs and Ev only, so the least diaphragm force has the full SDS.
TEST(DiaphragmForce, UsesSdsWithoutItsLimit) {
  const Country country(REGION::USA);
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(MakeShakenHouse(1.4f), {}, progress);
  EXPECT_NEAR(results.seismic.baseShear[0].sds, 1, 1e-5);
  EXPECT_NEAR(results.storeys[0].diaphragm[0].least / results.seismic.storeys[0].weight, 0.2 * 1.4, 1e-5);
}

// ASCE 7 12.3.3.4: the collectors of a building with a torsional irregularity have 25 % more force. Only the last cycle
// shows that the house with a door in its west wall has this irregularity.
TEST(DragStruts, HaveMoreForceInATorsionallyIrregularHouse) {
  const Country country(REGION::USA);
  for (const bool turns : {false, true}) {
    DesignedHouse house;
    house.structure.site.seismic.redundancy = {1, 1};
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.settings.holddowns.shrinkage = 0.3f;
    house.HoldDown(East, 500);
    house.HoldDown(3, 180);
    if (turns) house.AddOpening(3, 60, 270, 0, 80);
    const BuildingDesignResults results = house.Design(100);
    EXPECT_EQ(results.storeys[0].torsion[0].found > 1.2f, turns);
    const LineLevelResults& own = results.At(FindLineOfWall(results.structure->lines, East), 1);
    EXPECT_NEAR(own.collectorForce(DesignRow::SeismicSide1, WDiaphragmMode::Rigid) /
                    own.force(DesignRow::SeismicSide1, WDiaphragmMode::Rigid),
                turns ? 1.25 : 1, 0.01);  // the tolerance covers the margin for slack hold-downs
  }
}

// If the east side is open, the other three walls resist torsion: the north and south walls keep the house from
// rotating under a force perpendicular to them. The collectors of these two walls must also have 25 % more force.
TEST(DragStruts, PerpendicularToTheForceAlsoHaveMoreInAnIrregularHouse) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.site.seismic.redundancy = {1, 1};
  house.structure.walls[East]->type = WallType::NotShearWall;
  UpdateShearLines(house.structure, house.input.settings.design);
  const BuildingDesignResults results = house.Design(100);
  for (const int wall : {0, 2}) {
    const LineLevelResults& own = results.At(FindLineOfWall(results.structure->lines, wall), 1);
    const float force = own.force(DesignRow::SeismicSide1, WDiaphragmMode::Rigid);
    EXPECT_GT(Pounds(std::abs(force)), 1000);
    EXPECT_NEAR(own.collectorForce(DesignRow::SeismicSide1, WDiaphragmMode::Rigid) / force, 1.25, 0.001);
  }
}

// With more studs at one end of the west wall, the house rotates less under earthquakes from one side. The
// rotation pushes the north wall one way and the south wall the other. In each direction, the collector force
// has to be 1.25 times the force of the wall.
TEST(DragStruts, HaveTheTorsionOfTheDirectionInWhichTheyAreLoaded) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.site.seismic.redundancy = {1, 1};
  house.input.defaultHolddown = MakeElasticHolddown();
  house.structure.site.seismic.irregularities.fill(static_cast<uint16_t>(SiteIrregularity::InPlaneOffset));
  house.structure.walls[3]->ends[0].endStuds = 6;
  house.AddOpening(3, 200, 320, 0, 80);
  const BuildingDesignResults results = house.Design(100);
  std::array<float, 2> forces;
  for (const int wall : {0, 2}) {
    const LineLevelResults& own = results.At(FindLineOfWall(results.structure->lines, wall), 1);
    for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
      const float force = own.force(row, WDiaphragmMode::Rigid);
      forces[row == DesignRow::SeismicSide1] = force;
      EXPECT_NEAR(own.collectorForce(row, WDiaphragmMode::Rigid) / force, 1.25, 0.002);
    }
    EXPECT_GT(std::abs(forces[1] / forces[0] - 1), 0.02f);
  }
}

// ASCE 7 12.10: the storey forces from this level up are 30 kips, and the weights from this level up 200 kips. The
// weight of 100 kips at this level gets 15 kips. With SDS 1, at least 20 and at most 40 kips count.
TEST(DiaphragmForce, IsBetweenItsLimits) {
  EXPECT_NEAR(GetDiaphragmForce(30, 200, 100, 1, 1).design, 20, 1e-4);
  EXPECT_NEAR(GetDiaphragmForce(60, 200, 100, 1, 1).design, 30, 1e-4);
  EXPECT_NEAR(GetDiaphragmForce(120, 200, 100, 1, 1).design, 40, 1e-4);
  EXPECT_NEAR(GetDiaphragmForce(120, 200, 100, 1, 1.5f).design, 60, 1e-4);
  EXPECT_EQ(GetDiaphragmForce(0, 0, 0, 1, 1).design, 0);
}
}  // namespace
