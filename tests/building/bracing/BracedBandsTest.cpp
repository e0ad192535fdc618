#include <gtest/gtest.h>

#include "building/bracing/BandSegments.h"
#include "building/bracing/BracingNeeds.h"
#include "building/bracing/JudgeBracing.h"
#include "building/bracing/PanelRating.h"
#include "building/design/DesignBuilding.h"
#include "building/structure/NewWalls.h"
#include "building/walls/StandardWalls.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/settings/layout/LayoutSettings.h"
#include "common/units/AreaLoads.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {

// Canada, one storey of 10 m by 7.6 m. All walls have blocked panels of 9.5 mm, with nails of 51 x 2.84 mm at 150 mm.
class BracedBands : public testing::Test {
 protected:
  RegionScope canada{REGION::Canada};
  SetRevert<ProgramId> program{RunningProgram, ProgramId::Strutwell};
  LayoutParts settings;
  WStructure structure;

  void SetUp() override { Make({.length = 10000 / 25.4f, .width = 7600 / 25.4f, .slope = 38.29f}); }

  void Make(const PlainHouse& house) {
    structure = Build(house);
    Finish();
  }
  void Finish() {
    structure.site.wind.exposure = 0;
    structure.site.wind.pressure = 0.5f;
    structure.site.seismic.acceleration[0] = 0.2f;
    for (WShearWall* wall : structure.walls) {
      wall->spacing = 400;
      wall->type = WallType::Segmented;
      wall->sides[0].sheathing = {.material = SheathingMaterial::Osb, .thickness = 9.5f};
      wall->sides[0].fastening = {.kind = FastenerKind::PowerDrivenNail,
                                  .customDiameter = 2.84f,
                                  .customLength = 51,
                                  .blocked = true,
                                  .edgeSpacing = 150,
                                  .fieldSpacing = 300};
      wall->sides[1] = {};
      wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
    }
    UpdateShearLines(structure, settings.design);
  }
  void AddInnerWall(int level, const WPoint& from, const WPoint& to) {
    const int wall = AddWall(structure, level, from, to, *structure.walls[0]);
    structure.walls[wall]->interior = WFrameInterior::Interior;
    UpdateShearLines(structure, settings.design);
  }
  BracedBandResults Check() { return CheckBracedBands(structure, settings); }
  int FindLine(const char* name) {
    const auto line = std::find_if(structure.lines.begin(), structure.lines.end(),
                                   [&](const WShearLine& each) { return each.name == name; });
    return static_cast<int>(line - structure.lines.begin());
  }
  const WBracedWallBand& Band(const BracedBandResults& results, const char* name, int level = 1) {
    return results.lines.at(FindLine(name))[level - 1].at(0);
  }
  void CutOpening(int wall, float from, float to, float height) {
    WShearWall& own = *structure.walls[wall];
    const auto at = [&](float along, float z) {
      return own.GetAlongAxis() == 0 ? WPoint(along, own.GetPlaneCoordinate(), z)
                                     : WPoint(own.GetPlaneCoordinate(), along, z);
    };
    const float bottom = own.GetBaseElevation();
    ASSERT_TRUE(own.AddOpening(at(from, bottom + height), at(to, bottom), {WOpeningSide(1), WOpeningSide(1)}));
  }
};

TEST_F(BracedBands, OfARectangleNeedTheLengthsCalculatedByHand) {
  const BracedBandResults results = Check();
  ASSERT_EQ(structure.lines.size(), 4u);
  for (const auto& levels : results.lines) ASSERT_EQ(levels[0].size(), 1u);
  EXPECT_TRUE(results.spacing[0].holds);
  const WBracedWallBand& band = Band(results, "A");
  EXPECT_NEAR(band.panelLength, 10000, 1);
  // Line A needs 2.97 m of panels against wind: 3.84 m per kPa of wind pressure, here 0.5 kPa, times 1.29 for
  // open terrain and 1.2 for missing gypsum board. The factors for the height of the roof (3 m) and for the
  // distance to the next band (7.6 m) are 1.
  ASSERT_TRUE(band.windLength);
  EXPECT_NEAR(*band.windLength, 2972, 15);
  EXPECT_FALSE(band.insufficient || band.panelGap || band.endGap || band.lacksPanels);
  EXPECT_EQ(results.walls[0].text, "WSP-A");
  // Line A needs the same length of panels if the opposite wall, on line B, isn't braced.
  structure.walls[structure.lines[FindLine("B")].walls.front()]->type = WallType::NotShearWall;
  EXPECT_NEAR(*Band(Check(), "A").windLength, 2972, 15);
}

// A house, and the length of panels that its line A needs against wind and against earthquakes. The lengths
// were calculated separately from the rules.
struct RequiredCase {
  const char* about;
  int level, levels;
  float length, width, slope;  // of the house in mm; slope of the roof in degrees
  int exposure;                // 0: open terrain
  float q, Sa, snow, floor;    // wind pressure q, snow load and floor weight in kPa; Sa in g
  int veneer;
  const char* panels;
  bool bothSides;
  float windLength, seismicLength;
};

void Sheathe(SheathingSide& side, const std::string& panels) {
  const bool strong = panels == "WSP-D";
  side.sheathing = {.material = SheathingMaterial::Osb, .thickness = strong ? 11 : 9.5f};
  side.fastening = {.kind = FastenerKind::PowerDrivenNail,
                    .customDiameter = strong ? 3.25f : 2.84f,
                    .customLength = strong ? 63.0f : 51.0f,
                    .blocked = true,
                    .edgeSpacing = strong ? 75.0f : 150.0f,
                    .fieldSpacing = 300};
  if (panels != "GWB-A") return;
  side.sheathing = {.material = SheathingMaterial::GypsumBoardTypeX, .thickness = 12.5f};
  side.fastening = {.kind = FastenerKind::DrywallScrew, .edgeSpacing = 300, .fieldSpacing = 300};
}

TEST_F(BracedBands, NeedTheLengthsOfASeparateCalculation) {
  const RequiredCase cases[] = {
      {"one storey", 1, 1, 10000, 7600, 38.29f, 0, 0.5f, 0.2f, 0.5f, 0.5f, 0, "WSP-A", false, 2972, 624},
      {"a long house", 1, 1, 15000, 6000, 30, 1, 0.6f, 0.9f, 1.5f, 0.5f, 0, "WSP-A", false, 1304, 1717},
      {"below another storey", 1, 2, 9000, 8000, 30, 0, 0.45f, 0.7f, 1.5f, 0.5f, 0, "WSP-D", false, 1635, 1053},
      {"above it", 2, 2, 9000, 8000, 30, 0, 0.45f, 0.7f, 1.5f, 0.5f, 0, "WSP-D", false, 686, 446},
      {"heavy floors", 1, 3, 9000, 8000, 20, 1, 0.4f, 0.6f, 2, 1.4f, 0, "WSP-D", false, 1512, 2449},
      {"gypsum on both sides", 1, 1, 9000, 7000, 25, 1, 0.4f, 0.3f, 1, 0.5f, 0, "GWB-A", true, 1135, 1082},
      {"gypsum on one", 1, 1, 9000, 7000, 25, 1, 0.4f, 0.3f, 1, 0.5f, 0, "GWB-A", false, 2271, 2164},
      {"masonry round the lowest storey", 1, 2, 9000, 7000, 25, 1, 0.4f, 0.8f, 1, 0.5f, 11, "WSP-D", false, 819, 1237},
      {"which the upper one lacks", 2, 2, 9000, 7000, 25, 1, 0.4f, 0.8f, 1, 0.5f, 11, "WSP-D", false, 277, 408},
      {"larger than the tables", 1, 1, 22000, 18000, 15, 1, 0.4f, 0.5f, 1, 0.5f, 0, "WSP-A", false, 3303, 3306},
  };
  for (const RequiredCase& c : cases) {
    SCOPED_TRACE(c.about);
    Make({.levels = c.levels, .length = c.length / 25.4f, .width = c.width / 25.4f, .slope = c.slope});
    structure.site.wind.exposure = c.exposure;
    structure.site.wind.pressure = c.q;
    structure.site.seismic.acceleration[0] = c.Sa;
    structure.site.general.veneer = {0, c.veneer};
    settings.buildingDefaults.gravity.snow = Kilopascals(c.snow);
    settings.buildingDefaults.gravity.floor = Kilopascals(c.floor);
    for (WShearWall* wall : structure.walls) {
      wall->spacing = std::string(c.panels) == "GWB-A" ? 600 : 400;
      Sheathe(wall->sides[0], c.panels);
      if (c.bothSides) Sheathe(wall->sides[1], c.panels);
    }
    const BracedBandResults results = Check();
    const WBracedWallBand& band = Band(results, "A", c.level);
    EXPECT_EQ(results.walls[structure.lines[FindLine("A")].walls.front()].text, c.panels);
    ASSERT_TRUE(band.windLength && band.seismicLength);
    EXPECT_NEAR(*band.windLength, c.windLength, 0.002f * c.windLength);
    EXPECT_NEAR(*band.seismicLength, c.seismicLength, 0.002f * c.seismicLength);
  }
}

// Tests that a veneer of masonry or stone increases the length of panels that a house needs against earthquakes. That
// is also true with heavy floors, and above a basement.
TEST_F(BracedBands, NeedMoreLengthForMasonryVeneer) {
  struct House {
    int storeys, veneer;
    bool basement;
    float floor;
  };
  const auto getLength = [&](const House& house) {
    Make({.levels = house.storeys + house.basement, .length = 12200 / 25.4f, .width = 7600 / 25.4f});
    structure.bracingOption = house.basement;
    structure.site.general.veneer = {0, house.veneer};
    settings.buildingDefaults.gravity.floor = Kilopascals(house.floor);
    UpdateShearLines(structure, settings.design);
    return Band(Check(), "A", house.basement ? 2 : 1).seismicLength;
  };
  const float plain = *getLength({1, 0, false, 0.5f});
  EXPECT_NEAR(*getLength({1, 2, false, 0.5f}), 1.15f * plain, 2);
  EXPECT_NEAR(*getLength({1, 0, false, 1.4f}), 1.42f * plain, 2);
  EXPECT_NEAR(*getLength({1, 2, false, 1.4f}), 1.57f * plain, 2);
  EXPECT_FALSE(getLength({1, 2, false, 1.6f}));  // floors of 1.6 kPa are too heavy even without veneer
  // Veneers 23 and 25 are of stone, on the lowest storey or the two lowest storeys of a higher building. This house has
  // no further storeys, so the veneer counts as one that covers the whole house.
  EXPECT_NEAR(*getLength({1, 23, true, 0.5f}), 1.6f * plain, 2);
  EXPECT_NEAR(*getLength({2, 25, false, 0.5f}), *getLength({2, 15, false, 0.5f}), 1);
  // There are two sets of rules: panels need a certain length, or a certain share of the length of a band. The
  // rules by share have no values for veneers.
  SetUp();
  structure.site.general.veneer = {0, 2};
  EXPECT_TRUE(FindBracingFaults(structure, settings).empty());
  structure.site.general.bracedByLength = false;
  const RunFindings findings = FindBracingFaults(structure, settings);
  ASSERT_EQ(findings.size(), 1u);
  EXPECT_EQ(findings[0].severity, RunFinding::Severity::Warning);
}

TEST_F(BracedBands, CountOnlyThePartsWithPanels) {
  const int line = FindLine("A");
  const int first = structure.lines[line].walls.front();
  const int second = SplitWall(structure, first, 4000);
  structure.walls[second]->sides[0].sheathing.thickness = 7.5f;
  UpdateShearLines(structure, settings.design);
  EXPECT_NEAR(Band(Check(), "A").panelLength, 4000, 1);
  structure.walls[second]->sides[0].sheathing.thickness = 9.5f;
  EXPECT_NEAR(Band(Check(), "A").panelLength, 10000, 1);
  structure.walls[second]->type = WallType::NotShearWall;
  EXPECT_NEAR(Band(Check(), "A").panelLength, 4000, 1);
}

TEST_F(BracedBands, WithTooManyWindowsFail) {
  const int wall = structure.lines[FindLine("A")].walls.front();
  CutOpening(wall, 1000, 9000, 2000);
  const BracedBandResults results = Check();
  EXPECT_EQ(results.lines[FindLine("A")][0].size(), 2u);  // panels more than 6.4 m apart belong to two bands
  const WBracedWallBand& band = Band(results, "A");
  EXPECT_NEAR(band.panelLength, 1000, 1);
  EXPECT_TRUE(band.insufficient);
  EXPECT_TRUE(band.panelGap);
  EXPECT_TRUE(results.walls[wall].isShort);
  EXPECT_FALSE(results.walls[structure.lines[FindLine("B")].walls.front()].isShort);
  for (const bool byLength : {true, false}) {
    structure.site.general.bracedByLength = byLength;
    const RunFindings faults = FindBracingFaults(structure, settings);
    ASSERT_FALSE(faults.empty());
    EXPECT_EQ(faults[0].line, FindLine("A"));
  }
}

// An interior wall ends the band 1.6 m from the corner, and up to there the exterior wall has enough panels. The
// exterior wall still fails if the rest of it is glass.
TEST_F(BracedBands, WithTooManyWindowsFailAlsoNextToAnInteriorWall) {
  for (const bool byLength : {true, false}) {
    for (const float from : {1500.0f, 7800.0f}) {
      SetUp();
      structure.site.general.bracedByLength = byLength;
      structure.site.wind.pressure = 0.1f;
      AddInnerWall(1, {1600, 0}, {1600, 7600});
      const int wall = structure.lines[FindLine("A")].walls.front();
      CutOpening(wall, from, 9900, 2000);
      const RunFindings faults = FindBracingFaults(structure, settings);
      EXPECT_EQ(faults.empty(), from == 7800);
      EXPECT_EQ(Check().walls[wall].isShort, from == 1500);
    }
  }
}

// A wing with a steep roof stands next to a house of two storeys with a flat roof.
TEST_F(BracedBands, NeedMoreLengthForWindOnTheRoofOfAWing) {
  Make({.levels = 2, .length = 10000 / 25.4f, .width = 7600 / 25.4f, .slope = 1});
  const auto getLength = [&] { return *Band(Check(), "A").windLength; };
  const float flat = getLength();
  const WRoofDefaults steep{WRoofStyle::Gable, 45, 0};
  WBlock* wing = structure.blocks.AddNewBlock({10000, 0}, {16000, 6000}, structure.storeys, 1, steep);
  ASSERT_NE(wing, nullptr);
  EXPECT_NEAR(getLength(), flat / 0.79f, 2);  // factors for the height of the roof: 0.79 for the flat one, 1 for 3 m
}

// The band of the exterior wall continues past a perpendicular interior wall. So the band has 2.5 m of panels on 10
// m, a smaller share than the rules require.
TEST_F(BracedBands, ContinuePastAPerpendicularInteriorWall) {
  for (const bool inside : {false, true}) {
    SetUp();
    structure.site.general.bracedByLength = false;
    if (inside) AddInnerWall(1, {7800, 0}, {7800, 7600});
    const int wall = structure.lines[FindLine("A")].walls.front();
    CutOpening(wall, 1250, 6500, 2000);
    CutOpening(wall, 7750, 9900, 2000);
    const BracedBandResults results = Check();
    EXPECT_NEAR(*Band(results, "A").panelRatio, 0.248f, 0.001f);
    EXPECT_TRUE(Band(results, "A").insufficient);
  }
}

// The two panels of line 2 are 6.6 m apart, too far for one band. The perpendicular wall at
// the corner, on line A, isn't braced either.
TEST_F(BracedBands, FailIfTheirPanelsAreTooFarApart) {
  Make({.length = 10000 / 25.4f, .width = 8500 / 25.4f});
  structure.site.general.bracedByLength = false;
  structure.walls[structure.lines[FindLine("A")].walls.front()]->type = WallType::NotShearWall;
  CutOpening(structure.lines[FindLine("2")].walls.front(), 800, 7400, 2000);
  const BracedBandResults results = Check();
  EXPECT_LE(*Band(results, "2").panelRatio, 1);
  EXPECT_EQ(std::ranges::count(results.unbracedLines[0], FindLine("2")), 1);
}

// An interior wall doesn't have to brace the house. So a weak one doesn't fail, and doesn't
// reduce the length that exterior walls need.
TEST_F(BracedBands, AreNotAffectedByAWeakInteriorWall) {
  const float alone = *Band(Check(), "A").requiredLength;
  struct Partition {
    const char* about;
    float end;
    WallType type;
    bool windows;
  };
  const Partition partitions[] = {{"not meant to brace", 10000, WallType::NotShearWall, false},
                                  {"short", 1500, WallType::Segmented, false},
                                  {"of doors", 10000, WallType::Segmented, true}};
  for (const Partition& each : partitions) {
    SCOPED_TRACE(each.about);
    SetUp();
    AddInnerWall(1, {0, 3800}, {each.end, 3800});
    const int wall = structure.walls.GetSize() - 1;
    structure.walls[wall]->type = each.type;
    if (each.windows) CutOpening(wall, 1000, 5000, 2000), CutOpening(wall, 5500, 9500, 2000);
    UpdateShearLines(structure, settings.design);
    EXPECT_NEAR(*Band(Check(), "A").requiredLength, alone, 1);
    for (const bool byLength : {true, false}) {
      structure.site.general.bracedByLength = byLength;
      EXPECT_TRUE(FindBracingFaults(structure, settings).empty())
          << FindBracingFaults(structure, settings).front().subject;
    }
  }
}

// On one side of the wing, the house has an exterior wall of only 0.65 m. Panels of one line may be further apart than
// 0.65 m, so this short wall needs no panel.
TEST_F(BracedBands, NeedNoPanelOnAShortStepOfAnExteriorWall) {
  structure = WStructure();
  ResetStoreys(structure, {2440, 254, 350});
  structure.blocks.AddNewBlock({0, 0}, {8240, 5440}, structure.storeys, 1, {});
  structure.blocks.AddNewBlock({4300, 5440}, {7590, 8810}, structure.storeys, 1, {});
  SetUpLevel(structure, 1, {});
  Finish();
  structure.site.wind.pressure = 0.25f;
  for (const bool byLength : {true, false}) {
    structure.site.general.bracedByLength = byLength;
    EXPECT_TRUE(FindBracingFaults(structure, settings).empty())
        << FindBracingFaults(structure, settings).front().subject;
  }
}

// A short wall next to a wing doesn't divide the wall behind the wing into several bands.
TEST_F(BracedBands, AreNotDividedByAShortWallNextToAWing) {
  for (const bool mirrored : {false, true}) {
    structure = WStructure();
    ResetStoreys(structure, {2440, 254, 350});
    const auto add = [&](float from, float to, float low, float high) {
      structure.blocks.AddNewBlock({mirrored ? 13000 - to : from, low}, {mirrored ? 13000 - from : to, high},
                                   structure.storeys, 1, {});
    };
    add(0, 13000, 0, 6700);
    add(230, 3080, 6700, 9500);
    SetUpLevel(structure, 1, {});
    Finish();
    structure.site.general.bracedByLength = true;
    int wall = 0;
    while (!AreEqual(structure.walls[wall]->GetLength(), 9920, 1)) ASSERT_LT(++wall, structure.walls.GetSize());
    const float from = mirrored ? 2000 : 10200;
    CutOpening(wall, from, from + 800, 1500);
    UpdateShearLines(structure, settings.design);
    const BracedBandResults results = Check();
    EXPECT_EQ(results.lines.at(FindLine("B"))[0].size(), 1u) << mirrored;
  }
}

TEST_F(BracedBands, DoNotCountWallsOfOtherMaterials) {
  for (WShearWall* wall : structure.walls) wall->sides[0].sheathing.thickness = 7.5f;
  const BracedBandResults results = Check();
  EXPECT_FALSE(Band(results, "A").requiredLength);
  EXPECT_TRUE(Band(results, "A").insufficient);
}

// The default walls of a new building are braced without any choice of materials.
TEST_F(BracedBands, CountTheDefaultWallsOfNewBuildings) {
  const StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  ASSERT_EQ(library.walls.GetSize(), 2);
  for (const WShearWall* model : library.walls) {
    for (WShearWall* wall : structure.walls) wall->sides = model->sides;
    const BracedBandResults results = Check();
    EXPECT_TRUE(Band(results, "A").requiredLength) << model->name;
    EXPECT_FALSE(Band(results, "A").insufficient) << model->name;
  }
}

// The basement has concrete walls, whatever sheathing its drawn walls have, and all rooms have gypsum board.
TEST_F(BracedBands, OfABasementHaveConcreteWalls) {
  const StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  for (const bool byLength : {true, false}) {
    for (const int storeys : {1, 2, 3}) {
      SCOPED_TRACE(storeys);
      Make({.levels = storeys + 1, .length = 10000 / 25.4f, .width = 7600 / 25.4f});
      structure.site.wind.pressure = 0.4f;
      structure.site.general.bracedByLength = byLength;
      for (WShearWall* wall : structure.walls) {
        wall->sides = library.walls[0]->sides;
        if (storeys == 3) Sheathe(wall->sides[0], "WSP-D");
      }
      structure.bracingOption = 1;
      UpdateShearLines(structure, settings.design);
      EXPECT_TRUE(FindBracingFaults(structure, settings).empty())
          << FindBracingFaults(structure, settings).front().subject;
    }
  }
}

// Nails of 2 in at 6 in, and studs at 16 in, count as the 51, 150 and 400 mm of the rules.
TEST_F(BracedBands, AcceptSizesInInches) {
  const auto nail = [&](float edge, float field, float studs) {
    for (WShearWall* wall : structure.walls) {
      wall->spacing = studs;
      wall->sides[0].fastening.customLength = 50.8f;
      wall->sides[0].fastening.edgeSpacing = edge;
      wall->sides[0].fastening.fieldSpacing = field;
    }
  };
  nail(152.4f, 304.8f, 406.4f);
  EXPECT_EQ(Check().walls[0].text, "WSP-A");
  EXPECT_TRUE(FindBracingFaults(structure, settings).empty());
  EXPECT_EQ(GetPanelGrade(*structure.walls[0], 0), 1);
  nail(155, 304.8f, 406.4f);
  EXPECT_FALSE(Check().walls[0].counts);
  EXPECT_LT(GetPanelGrade(*structure.walls[0], 0), 0);
}

TEST_F(BracedBands, AreNotCheckedInTheUS) {
  const RegionScope us(REGION::USA);
  const RunFindings findings = FindBracingFaults(structure, settings);
  ASSERT_EQ(findings.size(), 1u);
  EXPECT_EQ(findings[0].severity, RunFinding::Severity::Failure);
  EXPECT_EQ(findings[0].subject, BracingIsCanadian);
}

TEST_F(BracedBands, FailIfTheyAreTooFarApart) {
  Make({.length = 12000 / 25.4f, .width = 11000 / 25.4f});
  const BracedBandResults results = Check();
  EXPECT_FALSE(results.spacing[0].holds);  // the bands are more than 10.6 m apart
  EXPECT_FALSE(results.spacing[0].wideAreas.empty());
  structure.bracingOption = 1;  // level 1 is now a basement, where 15 m are permitted
  EXPECT_TRUE(Check().spacing[0].holds);
}

// The distance between bands isn't measured across the open space between two wings.
TEST_F(BracedBands, AreNotTooFarApartAcrossACourt) {
  for (const bool turned : {false, true}) {
    structure = WStructure();
    ResetStoreys(structure, {2440, 254, 350});
    const auto add = [&](float x, float y, float endX, float endY) {
      const WPoint low = turned ? WPoint(y, x) : WPoint(x, y), high = turned ? WPoint(endY, endX) : WPoint(endX, endY);
      structure.blocks.AddNewBlock(low, high, structure.storeys, 1, {});
    };
    add(0, 0, 20000, 5000);
    add(0, 5000, 4500, 10000);
    add(15500, 5000, 20000, 10000);
    SetUpLevel(structure, 1, {});
    Finish();
    EXPECT_FALSE(Check().spacing[0].holds);  // in the front part the bands are 20 m apart
    const auto at = [&](float x, float y) { return turned ? WPoint(y, x) : WPoint(x, y); };
    AddInnerWall(1, at(10000, 0), at(10000, 5000));
    EXPECT_TRUE(Check().spacing[0].holds);
  }
}

TEST_F(BracedBands, InABasementMustContinueAbove) {
  Make({.levels = 2, .length = 12000 / 25.4f, .width = 16000 / 25.4f});
  structure.bracingOption = 1;
  const auto isTold = [&] {
    return std::ranges::any_of(FindBracingFaults(structure, settings), [](const RunFinding& finding) {
      return finding.subject.find("basement") != std::string::npos;
    });
  };
  EXPECT_FALSE(isTold());
  AddInnerWall(1, {0, 8000}, {12000, 8000});
  EXPECT_TRUE(isTold());
  AddInnerWall(2, {0, 8000}, {12000, 8000});
  EXPECT_FALSE(isTold());
  // The program reports if no wall stands above a wall that has to brace the basement from inside. It reports this for
  // walls in either direction, but not for walls that the basement doesn't need.
  Make({.levels = 2, .length = 16000 / 25.4f, .width = 16000 / 25.4f});
  structure.bracingOption = 1;
  for (const int level : {1, 2}) AddInnerWall(level, {0, 8000}, {16000, 8000});
  for (WShearWall* wall : structure.walls) wall->sides[1] = wall->sides[0];
  AddInnerWall(1, {8000, 0}, {8000, 16000});
  EXPECT_TRUE(isTold());
  Make({.levels = 2, .length = 12000 / 25.4f, .width = 8000 / 25.4f});
  structure.bracingOption = 1;
  AddInnerWall(1, {0, 4000}, {12000, 4000});
  for (SheathingSide& side : structure.walls[structure.walls.GetSize() - 1]->sides) Sheathe(side, "WSP-D");
  EXPECT_FALSE(isTold());
}

TEST_F(BracedBands, AreTooFarApartAlsoBelowInteriorWallsOfTheUpperStorey) {
  Make({.levels = 2, .length = 12000 / 25.4f, .width = 11000 / 25.4f});
  AddInnerWall(2, {0, 5000}, {12000, 5000});
  AddInnerWall(2, {6000, 0}, {6000, 11000});
  const BracedBandResults results = Check();
  EXPECT_FALSE(results.spacing[0].holds);
  EXPECT_TRUE(results.spacing[1].holds);
}

// An interior wall ends the band within a window of the exterior wall, so only the
// first 3.7 m of that wall belong to the band.
TEST_F(BracedBands, AreCheckedIfTheyContainOnlyAPartOfAWall) {
  Make({.length = 12100 / 25.4f, .width = 6200 / 25.4f});
  structure.site.general.bracedByLength = false;
  AddInnerWall(1, {0, 3720}, {12100, 3720});
  CutOpening(structure.lines[FindLine("1")].walls.front(), 3500, 5800, 1100);
  EXPECT_FALSE(Band(Check(), "1").insufficient);
  settings.buildingDefaults.gravity.floor = Kilopascals(2);
  const BracedBandResults results = Check();
  ASSERT_LT(Band(results, "1").end.along, 4000);
  EXPECT_TRUE(Band(results, "1").insufficient);  // the rules permit no floor as heavy as this
}

TEST_F(BracedBands, ByShareNeedFewerPanelsWithLowOpenings) {
  structure.site.general.bracedByLength = false;
  Make({.levels = 3, .length = 12000 / 25.4f, .width = 7600 / 25.4f});
  structure.site.general.bracedByLength = false;
  EXPECT_NEAR(*Band(Check(), "A").requiredRatio, 0.4f, 1e-6);  // below two storeys, panels have to cover 0.4 of a band
  EXPECT_NEAR(*Band(Check(), "A", 2).requiredRatio, 0.25f, 1e-6);
  EXPECT_NEAR(*Band(Check(), "A", 3).requiredRatio, 0.25f, 1e-6);
  CutOpening(structure.lines[FindLine("A")].walls.front(), 3000, 9000, 2000);
  const WBracedWallBand braced = Band(Check(), "A");
  EXPECT_NEAR(braced.panelLength, 6000, 1);
  EXPECT_FALSE(braced.insufficient);
  settings.buildingDefaults.gravity.floor = Kilopascals(2);
  EXPECT_TRUE(Band(Check(), "A").insufficient);  // no share of panels suffices for floors of 2 kPa
}

TEST_F(BracedBands, ByShareHaveTheGradeOfTheWeakestWallInALine) {
  Make({.levels = 2, .length = 12000 / 25.4f, .width = 7600 / 25.4f});
  structure.site.general.bracedByLength = false;
  const int line = FindLine("A"), second = SplitWall(structure, structure.lines[line].walls.front(), 5000);
  UpdateShearLines(structure, settings.design);
  EXPECT_NEAR(*Band(Check(), "A").requiredRatio, 0.25f, 1e-6);
  Sheathe(structure.walls[second]->sides[0], "GWB-A");
  EXPECT_NEAR(*Band(Check(), "A").requiredRatio, 0.5f, 1e-6);
}

// Rules that require panels on a certain share of the band also require a certain grade of panels. Gypsum board on the
// inner side of an exterior wall doesn't raise the grade of that wall.
TEST_F(BracedBands, DoNotGetAHigherGradeFromGypsumBoardInside) {
  Make({.levels = 2, .length = 10000 / 25.4f, .width = 7600 / 25.4f});
  structure.site.general.bracedByLength = false;
  structure.site.seismic.acceleration[0] = 0.6f;
  const auto judge = [&](const char* name) {
    const BracedBandResults results = Check();
    const int line = FindLine(name);
    return JudgeBand(results, structure, line, 1, Band(results, name), structure.lines[line].walls.front()).result;
  };
  EXPECT_EQ(judge("A"), BandResult::Fail);  // the wall has panels of grade B, but needs grade C
  for (WShearWall* wall : structure.walls) Sheathe(wall->sides[1], "GWB-A");
  EXPECT_EQ(judge("A"), BandResult::Fail);
  for (WShearWall* wall : structure.walls) Sheathe(wall->sides[0], "WSP-D");
  EXPECT_EQ(judge("A"), BandResult::Pass);
  for (WShearWall* wall : structure.walls) wall->sides[0].fastening.kind = FastenerKind::Unset;
  EXPECT_EQ(judge("A"), BandResult::Fail);  // the kind of nails is unknown

  Make({.levels = 2, .length = 10000 / 25.4f, .width = 7600 / 25.4f});
  for (WShearWall* wall : structure.walls) Sheathe(wall->sides[0], "WSP-D");
  AddInnerWall(1, {0, 3800}, {10000, 3800});
  for (SheathingSide& side : structure.walls[structure.walls.GetSize() - 1]->sides) Sheathe(side, "GWB-A");
  EXPECT_EQ(judge("B"), BandResult::Pass);
}

// A wing covers most of one side of the house, so that only 1.05 m of the house's own wall remain at one end.
TEST_F(BracedBands, IncludeAShortSetBackWallOnEitherSide) {
  for (const bool mirrored : {false, true}) {
    structure = WStructure();
    const StoreyDefaults storey{2440, 254, 350};
    ResetStoreys(structure, storey);
    const auto add = [&](float from, float to, float low, float high) {
      const WPoint corner(mirrored ? 11500 - to : from, low), opposite(mirrored ? 11500 - from : to, high);
      structure.blocks.AddNewBlock(corner, opposite, structure.storeys, 1, {});
    };
    add(0, 11500, 0, 5280);
    add(1050, 8060, 5280, 9040);
    SetUpLevel(structure, 1, {});
    Finish();
    structure.site.general.bracedByLength = false;
    EXPECT_TRUE(FindBracingFaults(structure, settings).empty());
  }
}

// Walls that the user doesn't count as braced need no panels, but panels still have to begin within 2.4 m of a corner.
TEST_F(BracedBands, NeedNoPanelsOnWallsThatTheUserExcludes) {
  for (const bool byLength : {true, false}) {
    for (const float length : {2000.0f, 4000.0f}) {
      SetUp();
      structure.site.general.bracedByLength = byLength;
      SplitWall(structure, structure.lines[FindLine("A")].walls.front(), length);
      UpdateShearLines(structure, settings.design);
      WShearWall& bare = *structure.walls[structure.lines[FindLine("A")].walls.front()];
      bare.type = WallType::NotShearWall;
      bare.sides[0] = bare.sides[1];
      EXPECT_EQ(FindBracingFaults(structure, settings).empty(), length < 2400) << length;
    }
  }
}

// A wall with thin panels counts as a gap between good ones, at any place in the line.
TEST_F(BracedBands, ByLengthTreatAWallWithThinPanelsAsAGap) {
  for (const size_t thin : {0u, 1u, 2u}) {
    SetUp();
    structure.site.general.bracedByLength = true;
    const int first = structure.lines[FindLine("A")].walls.front();
    SplitWall(structure, SplitWall(structure, first, 3000), 5000);
    UpdateShearLines(structure, settings.design);
    const std::vector<int>& walls = structure.lines[FindLine("A")].walls;
    ASSERT_EQ(walls.size(), 3u);
    EXPECT_TRUE(FindBracingFaults(structure, settings).empty());
    structure.walls[walls[thin]]->sides[0].sheathing.thickness = 7.5f;
    const RunFindings faults = FindBracingFaults(structure, settings);
    ASSERT_EQ(faults.size(), 1u) << thin;
    EXPECT_EQ(faults[0].subject, "The braced wall band fails: Framing Type.") << thin;
  }
}

// A house with heavy floors may have only two storeys. The program also finds a third one too many if the weight of
// the floors is entered after the storeys.
TEST_F(BracedBands, OfHeavyHousesAllowOneStoreyLess) {
  Make({.levels = 3, .length = 10000 / 25.4f, .width = 7600 / 25.4f});
  structure.site.general.bracedByLength = false;
  for (WShearWall* wall : structure.walls) Sheathe(wall->sides[0], "WSP-D");
  EXPECT_TRUE(FindBracingFaults(structure, settings).empty());
  settings.buildingDefaults.gravity.floor = Kilopascals(1.2f);
  const RunFindings faults = FindBracingFaults(structure, settings);
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_EQ(faults[0].subject,
            "For the weight of this building and this site, the rules for braced walls permit at most 2 storeys.");
  // If the bracing is judged by the length of its panels, heavy floors don't reduce the permitted
  // number of storeys, but strong earthquakes do.
  structure.site.general.bracedByLength = true;
  EXPECT_EQ(GetMostBracedLevels(structure, settings), 3);
  structure.site.seismic.acceleration[0] = 0.5f;
  EXPECT_EQ(GetMostBracedLevels(structure, settings), 2);
}

TEST_F(BracedBands, AreRefusedForMoreStoreysThanTheRulesCover) {
  Make({.levels = 5, .length = 12000 / 25.4f, .width = 7600 / 25.4f});
  EXPECT_TRUE(Check().tooManyLevels);
  Make({.levels = 4, .length = 12000 / 25.4f, .width = 7600 / 25.4f});
  // No length of panels is sufficient for a level with three storeys above it.
  EXPECT_TRUE(Band(Check(), "A").insufficient);
}

TEST_F(BracedBands, HaveTheFactorsAndGradesOfTheTables) {
  EXPECT_NEAR(GetRoofHeightFactor(7.5f, 0), 2.4f, 0.001f);
  EXPECT_NEAR(GetRoofHeightFactor(1, 0), 0.52f, 1e-6);
  EXPECT_EQ(GetBandCountFactor(BracingForce::Wind, 7), 1.43f);
  EXPECT_EQ(ClassifyConstructionCase(0, true, 1, {0.5f, 0.4f, 0.5f, 0.5f}), 0);
  EXPECT_EQ(ClassifyConstructionCase(0, false, 1, {0.5f, 0.4f, 0.5f, 0.5f}), 1);
  EXPECT_FALSE(ClassifyConstructionCase(0, true, 1, {1, 0.3f, 0.5f, 0.8f}));
  EXPECT_EQ(ClassifyConstructionCase(10, true, 1, {}), 10);  // veneer 10 clads only the lowest storey
  EXPECT_EQ(ClassifyConstructionCase(10, true, 2, {}), 0);
  WShearWall& wall = *structure.walls[0];
  wall.sides[0].sheathing.thickness = 12.5f;
  wall.sides[0].fastening.customDiameter = 3.33f;
  EXPECT_EQ(GetPanelGrade(wall, 0), 2);
  wall.sides[0].fastening.edgeSpacing = 75;
  EXPECT_EQ(GetPanelGrade(wall, 0), 3);
  EXPECT_EQ(FormatPanelGrade(3), "D");
}

// If the user hasn't chosen a spacing of nails or studs, it could be wide. So these walls don't count as braced.
TEST_F(BracedBands, DoNotCountWallsWithUnknownSpacings) {
  const WShearWall whole(0, 2019);
  ASSERT_GE(GetPanelGrade(whole, 0), 0);
  ASSERT_NE(GetSideDesignation(whole, 0), NoDesignation);
  WShearWall nails = whole, studs = whole;
  nails.sides[0].fastening.edgeSpacing = 0;
  studs.spacing = 0;
  studs.sides[0].fastening.blocked = false;
  // This wall has panels without blocking, and an unknown spacing of the nails along their edges.
  WShearWall edges = whole;
  edges.sides[0].fastening.blocked = false, edges.sides[0].fastening.edgeSpacing = 0;
  for (const WShearWall* wall : {&nails, &studs, &edges}) {
    EXPECT_LT(GetPanelGrade(*wall, 0), 0);
    EXPECT_EQ(GetSideDesignation(*wall, 0), NoDesignation);
  }
}

// The design of a house by the rules for braced walls needs no loads: the house passes or fails by these rules alone.
TEST_F(BracedBands, DecideWhetherTheHousePasses) {
  const auto design = [&] {
    DesignInput input;
    input.settings = settings;
    WProgress progress;
    return DesignBuilding(structure, input, progress);
  };
  const BuildingDesignResults sound = design();
  EXPECT_TRUE(sound.passed) << (sound.findings.empty() ? "" : sound.findings[0].subject);
  for (WShearWall* wall : structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::NoSheathing;
  const BuildingDesignResults bare = design();
  EXPECT_TRUE(bare.designed);
  EXPECT_FALSE(bare.passed);
  // A wind pressure or spectral acceleration of 0 counts as unknown, and the program reports it.
  for (const bool byLength : {true, false}) {
    for (const bool wind : {true, false}) {
      SetUp();
      structure.site.general.bracedByLength = byLength;
      (wind ? structure.site.wind.pressure : structure.site.seismic.acceleration[0]) = 0;
      const RunFindings open = FindBracingFaults(structure, settings);
      ASSERT_FALSE(open.empty());
      EXPECT_NE(open[0].subject.find(wind ? "wind pressure" : "acceleration"), std::string::npos);
    }
  }
  SetUp();
  structure.storeys[0].height = 3700;
  const RunFindings high = FindBracingFaults(structure, settings);
  ASSERT_FALSE(high.empty());
  EXPECT_EQ(high[0].subject.find("Walls on floor 1 are greater than 3.6 metres"), 0u);
}

}  // namespace
