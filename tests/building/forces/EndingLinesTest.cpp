// Tests lines whose shear walls end above another storey.
#include "building/lateral/FindingCode.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
// The house has two storeys of 40 x 30 ft, and the lower one is open on its east side. From a load of 100 lb/ft, the
// east line of the upper storey resists 2000 lb, times 0.6 for wind. Below, this force goes to the middle line.
TEST(EndingLines, AreReportedWithTheLineThatResistsTheirForce) {
  const Country country(REGION::USA);
  for (const bool open : {false, true}) {
    DesignedHouse house;
    house.structure = Build({.levels = 2, .roof = WRoofStyle::Flat});
    int east = -1;
    for (int i = 0; i < house.structure.walls.GetSize(); ++i) {
      const WShearWall& wall = *house.structure.walls[i];
      if (wall.level == 1 && wall.faceIndex == WFaceIndex::East) east = i;
    }
    const int middle = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(360)}, 1);
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->type = WallType::Segmented;
    }
    if (open) house.structure.walls[east]->type = WallType::NotShearWall;
    UpdateShearLines(house.structure, house.input.settings.design);
    const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure,
                {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load, .level = 2});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const auto told = std::ranges::find(results.findings, FindingCode::LineWithoutWalls, &RunFinding::code);
    ASSERT_EQ(told != results.findings.end(), open);
    if (!open) continue;
    EXPECT_EQ(told->level, 1);
    EXPECT_EQ(told->line, FindLineOfWall(results.structure->lines, east));
    EXPECT_EQ(told->subject, results.structure->lines[FindLineOfWall(results.structure->lines, middle)].name);
    EXPECT_NEAR(FromInternalForce(told->values.at(0), Imperial, Scale::Pound), 1200, 15);
  }
}

// The east wall of the lower storey is of gypsum board, which the settings exclude from resisting earthquakes, but not
// wind. So the seismic force from above has to reach the middle line.
TEST(EndingLines, AreReportedAboveWallsThatDoNotResistEarthquakes) {
  const Country country(REGION::Canada);
  for (const WLoadType type : {WLoadType::WindShear, WLoadType::Seismic}) {
    DesignedHouse house;
    house.input.settings.design.woodOnlySeismic = true;
    house.structure = Build({.levels = 2, .roof = WRoofStyle::Flat});
    AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(360)}, 1);
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->type = WallType::Segmented;
      if (wall->level == 1 && wall->faceIndex == WFaceIndex::East)
        wall->sides[0].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure, {.type = type, .end = Inches(480), .atStart = load, .atEnd = load, .level = 2});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const auto told = std::ranges::find(results.findings, FindingCode::LineWithoutWalls, &RunFinding::code);
    ASSERT_EQ(told != results.findings.end(), type == WLoadType::Seismic);
    if (type != WLoadType::Seismic) continue;
    EXPECT_EQ(told->detail, FindingDetail::NotCounted);
    EXPECT_GE(FromInternalForce(told->values.at(0), Imperial, Scale::Pound), 1999);
  }
}

// The house has one storey of 40 x 30 ft. The middle line has two walls of 15 ft, and resists half of 8000 lb, times
// 0.6 for wind: 2400 lb. A wall with a door of 13 ft has no segment that counts. The other wall then resists the whole
// force, and half of this force reaches it through a strut.
TEST(EndingLines, WallsWithoutAnEffectiveSegmentAreReported) {
  const Country country(REGION::USA);
  for (const int doors : {0, 1, 2}) {
    SCOPED_TRACE(doors);
    DesignedHouse house;
    house.structure = Build({.levels = 1, .roof = WRoofStyle::Flat});
    std::array<int, 2> middle{};
    for (const int part : {0, 1}) {
      const float start = Inches(180.0f * static_cast<float>(part));
      middle[part] = AddWall(house.structure, {Inches(240), start}, {Inches(240), start + Inches(180)}, 1);
    }
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->type = WallType::Segmented;
    }
    for (int part = 2 - doors; part < 2; ++part) {
      WShearWall& wall = *house.structure.walls[middle[part]];
      WPoint from = wall.GetBaseLine().GetPointAtPlanDistance(Inches(12)),
             to = wall.GetBaseLine().GetPointAtPlanDistance(Inches(168));
      to.z += Inches(80);
      ASSERT_TRUE(wall.AddOpening(from, to, wall.ends));
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    const float load = ToInternalForcePerLength(200, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure, {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const auto leftOut = std::ranges::find(results.findings, FindingCode::WallLeftOut, &RunFinding::code),
               lineLeftOut = std::ranges::find(results.findings, FindingCode::LineLeftOut, &RunFinding::code);
    ASSERT_EQ(leftOut != results.findings.end(), doors == 1);
    ASSERT_EQ(lineLeftOut != results.findings.end(), doors == 2);
    if (doors == 1) {
      EXPECT_EQ(leftOut->wall, middle[1]);
      EXPECT_EQ(leftOut->detail, FindingDetail::None);  // the segments are too short
      EXPECT_EQ(leftOut->subject, "wall " + results.structure->walls[middle[0]]->GetBaseName());
      EXPECT_NEAR(FromInternalForce(leftOut->values.at(0), Imperial, Scale::Pound), 1200, 15);
    }
    if (doors == 2) EXPECT_EQ(lineLeftOut->subject, "lines 1 and 3");
  }
}

// The middle line has two walls of 15 ft. The second one transfers force around its window, which needs blocked wood
// panels. Without them it resists nothing, although it is long enough. If it is the only wall of its line, nothing
// resists the force on this line.
TEST(EndingLines, SheathingThatIsNotUsedIsTheReason) {
  enum class Panels { Blocked, Unblocked, Gypsum };
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const Panels panels : {Panels::Blocked, Panels::Unblocked, Panels::Gypsum})
      for (const bool alone : {false, true}) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(region) << static_cast<int>(panels) << alone);
        const Country country(region);
        DesignedHouse house;
        house.structure = Build({.levels = 1, .roof = WRoofStyle::Flat});
        const int first = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(180)}, 1);
        const int second = AddWall(house.structure, {Inches(240), Inches(180)}, {Inches(240), Inches(360)}, 1);
        for (WShearWall* wall : house.structure.walls) {
          Sheathe(*wall, 6);
          wall->type = WallType::Segmented;
        }
        if (alone) house.structure.walls[first]->type = WallType::NotShearWall;
        WShearWall& wall = *house.structure.walls[second];
        wall.type = WallType::ForceTransfer;
        wall.sides[0].fastening.blocked = panels != Panels::Unblocked;
        if (panels == Panels::Gypsum)
          wall.sides[0].sheathing.material =
              IsCanada() ? SheathingMaterial::GypsumBoardTypeX : SheathingMaterial::GypsumWallboard;
        WPoint from = wall.GetBaseLine().GetPointAtPlanDistance(Inches(70)),
               to = wall.GetBaseLine().GetPointAtPlanDistance(Inches(110));
        from.z += Inches(36);
        to.z += Inches(72);
        ASSERT_TRUE(wall.AddOpening(from, to, wall.ends));
        UpdateShearLines(house.structure, house.input.settings.design);
        const float load = ToInternalForcePerLength(200, Imperial, Scale::Pound, Scale::Foot);
        AddFaceLoad(house.structure,
                    {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load});
        WProgress progress;
        const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
        const auto expected = alone ? FindingCode::ForceWithoutWalls : FindingCode::WallLeftOut;
        const auto found = std::ranges::find(results.findings, expected, &RunFinding::code);
        ASSERT_EQ(found != results.findings.end(), panels != Panels::Blocked);
        if (panels != Panels::Blocked) EXPECT_EQ(found->detail, FindingDetail::NotCounted);
      }
}
}  // namespace
