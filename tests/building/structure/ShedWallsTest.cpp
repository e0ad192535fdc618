// Tests walls below the high side and below the ends of a shed roof. They extend up to the roof.
#include "building/capacity/WallCheck.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/GableHeight.h"
#include "building/structure/PieceRulesOnLine.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr int North = 0, East = 1, South = 2, West = 3;
constexpr float Storey = 96, Rise = 93.6f;  // inches

// Gives the building of 40 x 30 ft a shed roof that rises by 7.8 ft to its north or south side.
void AddShedRoof(WStructure& structure, Side high = Side::North, float rise = Rise, int block = 0) {
  WBlock& shed = *structure.blocks[block];
  shed.SetFlatRoof(false);
  shed.SetRidge(WRidge::AlongX);
  shed.SetRidgeCoordinate(shed.GetSideCoordinate(high));
  shed.rise = Inches(rise);
  shed.RecomputePlaneSlopes();
  for (const int end : {East, West}) {
    shed.panels[end].type = WRoofPanelType::Gable;
    shed.panels[end].slope = WRoofPanel::Vertical;
  }
  shed.BuildRoofPanels();
}

TEST(ShedWalls, ExtendUpToTheRoof) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    AddShedRoof(house.structure);
    const PieceRules rules = GetPieceRules(house.structure, house.input.settings.design, 3, -1, 1);
    for (const int face : {North, East, South}) {
      WShearWall& wall = *house.structure.walls[face];
      Sheathe(wall, 6);
      const float height = face == South ? Storey : Storey + Rise;
      EXPECT_NEAR(GetResistingHeight(wall, rules), Inches(height), Inches(0.01f)) << face;
      // The height of a segment of 42 in is 2.3 times its length, or 4.5 times below the highest part of the roof.
      EXPECT_EQ(IsSegmentExcluded(wall, Inches(42), WForceGroup::Wind, rules), face != South) << face;
      EXPECT_FALSE(IsSegmentExcluded(wall, Inches(60), WForceGroup::Wind, rules)) << face;
    }
  }
}

// The east wall is 30 ft long, and the roof above it rises to the north from 96 to 189.6 in. Two segments of 42 in are
// at the ends of this wall, and a wide one is in the middle. Each is as high as the roof over its higher end. A
// perforated wall resists forces as a whole, so all of its segments are as high as the wall.
TEST(ShedWalls, HaveSegmentsAsHighAsTheRoofAboveThem) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    AddShedRoof(house.structure);
    WShearWall& wall = *house.structure.walls[East];
    Sheathe(wall, 6);
    house.AddOpening(East, 42, 90, 0, 80);
    house.AddOpening(East, 270, 318, 0, 80);
    const PieceRules rules = GetPieceRules(house.structure, house.input.settings.design, 3, -1, 1);
    const std::array<float, 3> ends{42, 270, 360};  // the higher end of each segment, in inches from the low side
    std::vector<WallPiece> pieces = GetPieces(wall);
    ASSERT_EQ(pieces.size(), ends.size());
    for (size_t i = 0; i < ends.size(); ++i) {
      wall.type = WallType::Segmented;
      EXPECT_NEAR(GetResistingHeight(wall, pieces[i], rules), Inches(Storey + Rise * ends[i] / 360), Inches(0.01f))
          << i;
      EXPECT_EQ(IsSegmentExcluded(wall, pieces[i], WForceGroup::Wind, rules), i == 2) << i;
      wall.type = WallType::Perforated;
      EXPECT_NEAR(GetResistingHeight(wall, pieces[i], rules), Inches(Storey + Rise), Inches(0.01f)) << i;
    }
  }
}

// The high side of the shed roof stands on the wall between the shed and a lower house with a flat or gable roof.
TEST(ShedWalls, ReachUpToTheHigherRoofBetweenTwoBlocks) {
  const Country country(REGION::USA);
  for (const auto roof : {WRoofStyle::Flat, WRoofStyle::Gable}) {
    DesignedHouse house;
    AddShedRoof(house.structure);
    house.structure.blocks.AddNewBlock({0, Inches(360)}, {Inches(480), Inches(720)}, house.structure.storeys, 1,
                                       {roof});
    const WShearWall& wall = *house.structure.walls[North];
    EXPECT_NEAR(GetRiseToShedRoof(house.structure, wall, wall.GetStart(), wall.GetEnd()), Inches(Rise), Inches(0.01f));
  }
}

TEST(ShedWalls, HaveTheStoreyHeightBelowAnotherStorey) {
  const Country country(REGION::USA);
  DesignedHouse house;
  AddShedRoof(house.structure);
  house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
  AddWall(house.structure, {0, Inches(360)}, {Inches(480), Inches(360)}, 2);
  const WShearWall& wall = *house.structure.walls[North];
  EXPECT_EQ(GetRiseToShedRoof(house.structure, wall, wall.GetStart(), wall.GetEnd()), 0);
  EXPECT_EQ(GetRiseToShedRoof(house.structure, wall, wall.GetStart(), wall.GetStart() + Inches(12)), 0) << "its end";
  EXPECT_EQ(GetRiseOfStuds(house.structure, wall, wall.GetStart()), 0);
}

// An upper storey stands on a part of the east and west walls, which are 30 ft long. Only the rest of a segment reaches
// up to the shed roof.
TEST(ShedWalls, AreAsHighAsTheRoofBesideAnUpperStorey) {
  struct Case {
    float start, end;            // of the segment, in inches from the low side of the roof
    float upperStart, upperEnd;  // of the wall above
    float highest;               // where the roof is highest above the rest of the segment. 0: nowhere
  };
  const Case cases[] = {
      {300, 360, 0, 270, 360},  // beside the upper wall
      {300, 360, 0, 313, 360},   {300, 360, 0, 358, 360},   {300, 360, 0, 360, 0},
      {300, 360, 0, 359.5f, 0},  {300, 360, 324, 360, 324},  // the upper wall stands below the high end of the segment
      {300, 360, 302, 360, 302}, {300, 360, 300, 360, 0},   {0, 360, 100, 300, 360},
      {0, 360, 100, 360, 100},   {300, 306, 300, 360, 0},   {300, 306, 0, 302, 306},
  };
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const Side high : {Side::North, Side::South})
      for (const int face : {East, West})
        for (const Case& c : cases) {
          const Country country(region);
          SCOPED_TRACE(testing::Message() << c.start << " to " << c.end << ", below " << c.upperStart << " to "
                                          << c.upperEnd << ", high side " << static_cast<int>(high));
          DesignedHouse house;
          AddShedRoof(house.structure, high);
          house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
          const auto at = [&](float place) { return Inches(high == Side::North ? place : 360 - place); };
          const float x = Inches(face == East ? 480 : 0);
          AddWall(house.structure, {x, at(c.upperStart)}, {x, at(c.upperEnd)}, 2);
          const WShearWall& wall = *house.structure.walls[face];
          const auto [start, end] = std::minmax({at(c.start), at(c.end)});
          EXPECT_NEAR(GetRiseToShedRoof(house.structure, wall, start, end), Inches(Rise * c.highest / 360),
                      Inches(0.01f));
        }
}

// A segment ends at the high side of the roof, where the wall is 189.6 in high. It counts if it is at least 189.6 / 3.5
// = 54.2 in long, unless the upper storey leaves no part of it below the shed roof.
TEST(ShedWalls, LimitSegmentsBesideAnUpperStorey) {
  struct Case {
    float length, upperEnd;  // of the segment; of the wall above, which begins at the low side of the roof
    WallType type;
    float height;
    bool counts;
  };
  using enum WallType;
  const Case cases[] = {
      {55, 320, Segmented, Storey + Rise, true},
      {53, 320, Segmented, Storey + Rise, false},
      {53, 360, Segmented, Storey, true},
      {55, 320, Perforated, Storey + Rise, true},
      {53, 320, Perforated, Storey + Rise, false},
      {53, 360, Perforated, Storey, true},
      {53, 320, ForceTransfer, Storey + Rise, false},
  };
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const Case& c : cases) {
      const Country country(region);
      SCOPED_TRACE(testing::Message() << c.length << " below " << c.upperEnd << " type " << static_cast<int>(c.type));
      DesignedHouse house;
      AddShedRoof(house.structure);
      WShearWall& wall = *house.structure.walls[East];
      Sheathe(wall, 6);
      house.AddOpening(East, 100, 360 - c.length, 0, 80);
      wall.type = c.type;
      // O86 11.8.8: gypsum board resists forces in walls of up to 3.6 m.
      wall.sides[1] = wall.sides[0];
      wall.sides[1].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
      house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
      AddWall(house.structure, {Inches(480), 0}, {Inches(480), Inches(c.upperEnd)}, 2);
      const PieceRules rules = GetPieceRules(house.structure, house.input.settings.design, 3, -1, 1);
      const WallPiece segment = GetPieces(wall).at(1);
      EXPECT_NEAR(GetResistingHeight(wall, segment, rules), Inches(c.height), Inches(0.01f));
      EXPECT_EQ(IsSegmentExcluded(wall, segment, WForceGroup::Wind, rules), !c.counts);
      if (region == REGION::Canada && c.type != ForceTransfer)
        EXPECT_EQ(IsSideExcluded(wall, 1, WForceGroup::Wind, AnyPiece, rules) == SideExclusion::GypsumTooHigh,
                  c.height > Storey);
    }
}

// O86 11.4.5: walls of up to 3.6 m may stand without hold-downs. In some cases the upper storey covers the highest part
// of the side walls, from 240 in on. The wind acts on the south side, so only the side walls resist it.
TEST(ShedWalls, StandWithoutHolddownsUpTo3600Millimetres) {
  const Country country(REGION::Canada);
  struct Case {
    float highest;  // of the side walls beside the upper storey, in mm
    bool belowUpperStorey, stands;
  };
  for (const Case& c : {Case{3595, false, true}, {3605, false, false}, {3595, true, true}, {3605, true, false}}) {
    DesignedHouse house;
    const float rise = (c.highest - Inches(Storey)) / Inches(1);
    AddShedRoof(house.structure, Side::North, c.belowUpperStorey ? rise * 360 / 240 : rise);
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->holddownArrangement = HolddownArrangement::WhereRequired;
    }
    if (c.belowUpperStorey) {
      house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
      for (const float x : {0.0f, Inches(480)}) AddWall(house.structure, {x, Inches(240)}, {x, Inches(360)}, 2);
    }
    house.input.features.escalatesHolddowns = false;
    const BuildingDesignResults results = house.Design(20, WLoadType::WindShear, WFaceIndex::South);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::WallStandsFree), !c.stands)
        << c.highest << " " << c.belowUpperStorey;
  }
}

// Each part of a wall has studs of the height of what stands above that part.
TEST(ShedWalls, HaveHighStudsOnlyBesideAnUpperStorey) {
  const Country country(REGION::USA);
  DesignedHouse house;
  AddShedRoof(house.structure);
  house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
  AddWall(house.structure, {Inches(480), 0}, {Inches(480), Inches(200)}, 2);
  const WShearWall& wall = *house.structure.walls[East];
  for (const auto& [place, height] : {std::pair(0.0f, 0.0f), {198, 0}, {202, 214}, {300, 312}, {360, 360}, {370, 360}})
    EXPECT_NEAR(GetRiseOfStuds(house.structure, wall, Inches(place)), Inches(Rise * height / 360), Inches(0.01f))
        << place;
}

// ASCE 7 table 12.12-1: the drift limit is 0.025 hsx. For a wall that extends up to the
// roof, hsx is the whole height of the wall.
TEST(ShedWalls, HaveTheDriftLimitOfTheirWholeHeight) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.rigidAnalysis = false;
  house.input.defaultHolddown = MakeElasticHolddown();
  for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
  const auto design = [&] { return house.Design(200, WLoadType::Seismic, WFaceIndex::West); };
  const BuildingDesignResults level = design();
  AddShedRoof(house.structure);
  const BuildingDesignResults shed = design();
  const auto getSteps = [](const BuildingDesignResults& results, int face) {
    return results.walls[face].segments[0].cases(DesignRow::SeismicSide1, WDiaphragmMode::Flexible).deflection[1];
  };
  EXPECT_NEAR(getSteps(shed, North).height, Storey + Rise, 0.01);
  EXPECT_NEAR(getSteps(shed, South).height, Storey, 0.01);
  EXPECT_GT(getSteps(shed, North).total, 1.5f * getSteps(level, North).total);
  for (const StoreyDrift& drift : shed.storeys[0].drifts) {
    if (drift.force.direction != 1 || !IsSeismic(drift.force.GetRow())) continue;
    const bool ofHighWall = drift.wall == North;
    EXPECT_NEAR(drift.limit, 0.025f * (Storey + (ofHighWall ? Rise : 0)), 0.01);
    const float north = getSteps(shed, North).total / (Storey + Rise), south = getSteps(shed, South).total / Storey;
    EXPECT_EQ(ofHighWall, north > south) << "the wall that drifts most for its height";
  }
}

// LTRP 4.3.5.3: the top of a perforated wall has to be level. That of the east wall slopes with the roof, if this rises
// by more than 3 in.
TEST(ShedWalls, AreNotPerforatedIfTheirTopSlopes) {
  const Country country(REGION::USA);
  struct Case {
    int face;
    WallType type;
    float rise;
    bool hasWindow, refused;
  };
  for (const Case& each : {Case{East, WallType::Perforated, Rise, true, true},
                           {East, WallType::Perforated, 4, true, true},
                           {East, WallType::Perforated, 2, true, false},
                           {East, WallType::Perforated, Rise, false, false},
                           {East, WallType::Segmented, Rise, true, false},
                           {North, WallType::Perforated, Rise, true, false},
                           {South, WallType::Perforated, Rise, true, false}}) {
    SCOPED_TRACE(Format("%d %d %g %d", each.face, static_cast<int>(each.type), each.rise, each.hasWindow));
    DesignedHouse house;
    AddShedRoof(house.structure, Side::North, each.rise);
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    house.structure.walls[each.face]->type = each.type;
    if (each.hasWindow) house.AddOpening(each.face, 150, 200, 30, 80);
    const RunFindings findings =
        house.Design(10, WLoadType::WindShear, each.face == East ? WFaceIndex::South : WFaceIndex::West).findings;
    const auto found = std::ranges::find(findings, FindingCode::NoPublishedValue, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), each.refused);
    if (each.refused) EXPECT_EQ(found->detail, FindingDetail::StrengthOfSlopingPerforated);
  }
}
// Two shed roofs meet over the middle of the east wall, at their high or at their low sides. So both ends of this wall
// are equally high, but its top isn't level.
TEST(ShedWalls, AreNotPerforatedBelowTwoSheds) {
  const Country country(REGION::USA);
  for (const bool highInTheMiddle : {true, false}) {
    DesignedHouse house;
    WStructure& structure = house.structure;
    AddShedRoof(structure, highInTheMiddle ? Side::North : Side::South);
    structure.blocks.AddNewBlock({0, Inches(360)}, {Inches(480), Inches(720)}, structure.storeys, 1,
                                 {WRoofStyle::Flat});
    AddShedRoof(structure, highInTheMiddle ? Side::South : Side::North, Rise, 1);
    WShearWall& wall = *structure.walls[East];
    const WPoint low = wall.GetLowEnd(), high = wall.GetHighEnd(true);
    wall.SetFromCorners(low, {high.x, Inches(720), high.z}, structure.points);
    wall.type = WallType::Perforated;
    house.AddOpening(East, 300, 348, 30, 70);
    const float start = wall.GetStart(), end = wall.GetEnd();
    EXPECT_NEAR(GetRiseToShedRoof(structure, wall, start, start + Inches(24)),
                GetRiseToShedRoof(structure, wall, end - Inches(24), end), Inches(0.01f));
    EXPECT_EQ(FindPerforationFault(structure, wall), PerforationFault::SlopingTop) << highInTheMiddle;
  }
}

}  // namespace
