#include <gtest/gtest.h>

#include "building/structure/NewWalls.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/structure/ProjectProducts.h"
#include "building/structure/Restraints.h"
#include "building/structure/TiedownEdits.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "tests/building/SmallBuilding.h"

namespace {

class TiedownRuns : public testing::Test {
 protected:
  RegionScope us{REGION::USA};
  SmallBuilding house{3};
  std::vector<WTiedownSystem>& runs = house.structure.tiedownRuns;

  WOpeningSide& End(int level, int end) { return house.GetWall(WFaceIndex::South, level).ends[end]; }
  void SetFloors(float depth) {
    for (WStorey& storey : house.structure.storeys) storey.floorDepth = depth;
  }
  // Puts a rod at the right end of the second-storey wall, and shortens this wall, so
  // that the lower wall extends beyond the rod.
  void HangRodAboveLongerWall() {
    const int upper = static_cast<int>(WFaceIndex::South) + 4;
    End(2, 1).restraint = EndRestraint::Tiedown;
    const float end = house.structure.walls[upper]->GetEnd();
    CutFromWall(house.structure, upper, end - 60, end);
    house.Update();
    ASSERT_EQ(runs.size(), 1u);
    ASSERT_EQ(runs[0].bottomFloor, 1);
  }
};

TEST_F(TiedownRuns, ARodHoldsThreeFloors) {
  SetFloors(12);
  for (int level : {1, 2, 3}) {
    End(level, 0).restraint = EndRestraint::Tiedown;
    End(level, 0).tiedown.bottomExtension = 10;
    End(level, 0).tiedown.topTermination = 0;
  }
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(runs[0].bottomFloor, 1);
  EXPECT_EQ(runs[0].topFloor, 3);
  EXPECT_FLOAT_EQ(runs[0].floors[0].rodLength, 121.5f);
  EXPECT_FLOAT_EQ(runs[0].floors[1].rodLength, 108);
  EXPECT_FLOAT_EQ(runs[0].floors[2].rodLength, 94.5f);
  EXPECT_EQ(End(2, 0).tiedown.system, runs[0].id);
  EXPECT_EQ(GetConfiguration(house.structure, runs[0], 2), &End(2, 0).tiedown);
  house.Update();
  EXPECT_EQ(runs.size(), 1u);  // the new run has replaced the old one
}

// A rod elongates from the level that it holds down to the next such level below, or to the foundation. Each floor has
// 96 in of wall and 12 in of joists, and the lowest part of the rod also reaches into the foundation.
TEST_F(TiedownRuns, TheElongationOfARodIncludesTheFloorsBelow) {
  SetFloors(12);
  const auto hold = [&](int level, EndRestraint restraint) {
    End(level, 0).restraint = restraint;
    End(level, 0).holddown = NoRestraint;
    End(level, 0).tiedown.bottomExtension = 10;
    End(level, 0).tiedown.topTermination = 0;
  };
  for (int level : {1, 2, 3}) hold(level, level == 3 ? EndRestraint::Tiedown : EndRestraint::Holddown);
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  ASSERT_EQ(runs[0].bottomFloor, 1);
  EXPECT_FLOAT_EQ(GetStretchedLength(runs[0], 3), 121.5f + 108 + 94.5f);
  hold(2, EndRestraint::Tiedown);
  house.Update();
  EXPECT_FLOAT_EQ(GetStretchedLength(runs[0], 3), 94.5f);
  EXPECT_FLOAT_EQ(GetStretchedLength(runs[0], 2), 121.5f + 108);
}

TEST_F(TiedownRuns, TheFirstProductIsTheDefault) {
  std::vector<WTiedownComponents>& products = house.structure.tiedownComponents;
  products.resize(2);
  products[0].id = 4;
  products[1].id = 7;
  EXPECT_EQ(FindTiedownComponents(house.structure, DefaultRestraint), &products[0]);
  EXPECT_EQ(FindTiedownComponents(house.structure, 7), &products[1]);
  EXPECT_EQ(FindTiedownComponents(house.structure, 5), nullptr);
  EXPECT_EQ(FindTiedownComponents(house.structure, NoRestraint), nullptr);
}

TEST_F(TiedownRuns, TheUsersDefaultProductIsThatOfNewBuildings) {
  WTiedownComponents former, usual;
  former.name = "old";
  usual.name = "new";
  house.structure.tiedownComponents = {former};
  EXPECT_EQ(FindOtherDefault(house.structure, usual), "") << "it stands nowhere";
  End(1, 0).restraint = EndRestraint::Tiedown;
  End(1, 0).tiedownComponents = DefaultRestraint;
  EXPECT_EQ(FindOtherDefault(house.structure, usual), "old");
  AdoptDefault(house.structure, usual);
  EXPECT_EQ(FindTiedownComponents(house.structure, End(1, 0).tiedownComponents)->name, "new");
  EXPECT_EQ(house.structure.tiedownComponents.size(), 2u);
  EXPECT_EQ(FindOtherDefault(house.structure, usual), "");
}

// If a rod passes through the middle part of a wall, the tie-down configuration at the nearer end of that wall counts.
TEST_F(TiedownRuns, ARodThroughALongerWallHasTheConfigurationOfItsNearerEnd) {
  const int south = static_cast<int>(WFaceIndex::South);
  ASSERT_NO_FATAL_FAILURE(HangRodAboveLongerWall());
  const WShearWall& lower = *house.structure.walls[south];
  EXPECT_EQ(GetConfiguration(house.structure, runs[0], 1), &lower.ends[1].tiedown);
}

TEST_F(TiedownRuns, AHolddownSeparatesTwoRuns) {
  for (int level : {1, 3}) End(level, 1).restraint = EndRestraint::Tiedown;
  house.Update();
  ASSERT_EQ(runs.size(), 2u);  // the hold-down on the second level separates the rods
  EXPECT_EQ(runs[1].bottomFloor, 3);
  End(2, 1).holddown = NoRestraint;
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(runs[0].topFloor, 3);
  End(1, 1).restraint = EndRestraint::Holddown;
  End(1, 1).holddown = NoRestraint;
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(runs[0].bottomFloor, 1);  // nothing stops the rod above level 1
  End(1, 1).holddown = 1;             // a hold-down ends the rod above it
  house.Update();
  EXPECT_EQ(runs.at(0).bottomFloor, 3);
}

TEST_F(TiedownRuns, TheStudsAndTheRodNextToAnOpeningMustFitIntoTheSegment) {
  WShearWall& wall = house.GetWall(WFaceIndex::South);
  ASSERT_TRUE(wall.AddOpening({100, 0, 120}, {136, 0, 40}, wall.GetNewOpeningSides([](int) { return false; })));
  // The tie-down holds the end of the segment before the opening.
  WOpeningSide& side = wall.openings[0].sides[0];
  side.restraint = EndRestraint::Tiedown;
  side.tiedown.offset = 1;
  side.tiedown.endStudCount = 2;
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(runs[0].position, 100);
  const TiedownGeometry place = GetTiedownGeometry(house.structure, runs[0], 1, side.tiedown);
  EXPECT_FLOAT_EQ(place.studEdge, 100 - 4);
  EXPECT_FLOAT_EQ(place.rod, 100 - 8.5f);
  EXPECT_FLOAT_EQ(place.farStud, 100 - 4 - 9 - 4.5f);
  const PieceRules rules =
      GetPieceRules(house.structure, house.settings, GetWallCategory(house.structure.site, house.settings), -1, 1);
  // The tie-down needs 17.5 in of the segment of 50 in.
  EXPECT_TRUE(FitsTiedown(wall, 0, 1, TiedownPlace::Held, rules));
  side.tiedown.bayWidth = 41.50001f;  // the tie-down now needs all 50 in, with a rounding error
  EXPECT_TRUE(FitsTiedown(wall, 0, 1, TiedownPlace::Held, rules));
  side.tiedown.bayWidth = 41.6f;
  EXPECT_FALSE(FitsTiedown(wall, 0, 1, TiedownPlace::Held, rules));
  // A perforated wall has tie-downs only at its ends, so next to the opening any size fits. If only one segment is long
  // enough to resist shear, the wall is a segmented one, and the tie-down has to fit.
  wall.type = WallType::Perforated;
  side.tiedown.bayWidth = 60;
  EXPECT_TRUE(FitsTiedown(wall, 0, 1, TiedownPlace::Held, rules));
  ASSERT_TRUE(wall.ChangeOpening(0, WOpeningDimension::Width, 370));  // leaves a segment of 10 in
  EXPECT_FALSE(FitsTiedown(wall, 0, 1, TiedownPlace::Held, rules));
}

TEST_F(TiedownRuns, APerforatedWallIsHeldAtItsFirstFullHeightSegment) {
  WShearWall& wall = house.GetWall(WFaceIndex::South);
  wall.type = WallType::Perforated;
  ASSERT_TRUE(wall.AddOpening({12, 0, 120}, {48, 0, 40}, {WOpeningSide(1), WOpeningSide(1)}));
  WOpeningSide& beside = wall.openings[0].sides[1];
  wall.ends[0].restraint = beside.restraint = EndRestraint::Tiedown;
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(runs[0].position, 48);
  EXPECT_EQ(beside.tiedown.system, runs[0].id);
}

// The doors of two storeys are a hundredth of an inch out of line, because the user measured them from different
// corners. A rod next to them still passes through both storeys.
TEST_F(TiedownRuns, ARodPassesDoorsThatAreSlightlyOutOfLine) {
  for (int level : {1, 2}) {
    WShearWall& wall = house.GetWall(WFaceIndex::South, level);
    const float from = level == 1 ? 100.01f : 100, ground = wall.GetBaseElevation();
    ASSERT_TRUE(wall.AddOpening({from, 0, ground + 80}, {from + 36, 0, ground}, {WOpeningSide(1), WOpeningSide(1)}));
    for (WOpeningSide& side : wall.openings[0].sides) side.restraint = EndRestraint::Tiedown;
  }
  house.Update();
  ASSERT_EQ(runs.size(), 2u);
  for (const WTiedownSystem& run : runs) EXPECT_EQ(run.topFloor, 2);
}

// The lower shear wall ends 4 in before the upper one. Each of the two ends has its own rod.
TEST_F(TiedownRuns, EveryHeldEndHasARod) {
  for (int level : {1, 2}) End(level, 1).restraint = EndRestraint::Tiedown;
  const int south = static_cast<int>(WFaceIndex::South);
  const int rest = SplitWall(house.structure, south, house.structure.walls[south]->GetEnd() - 4);
  ASSERT_GE(rest, 0);
  house.structure.walls[rest]->type = WallType::NotShearWall;
  End(1, 1).restraint = EndRestraint::Tiedown;
  house.Update();
  EXPECT_GE(End(1, 1).tiedown.system, 0);
  EXPECT_GE(End(2, 1).tiedown.system, 0);
}

class TiedownEdits : public TiedownRuns {
 protected:
  void SetUp() override {
    for (int level : {1, 2, 3}) {
      WTiedownConfiguration& held = End(level, 0).tiedown;
      End(level, 0).restraint = EndRestraint::Tiedown;
      held.endStudCount = held.farStudCount = 2;
      held.offset = 1;
      held.bayWidth = 9;
    }
    house.Update();
  }
  std::vector<std::string> Edit(const WTiedownConfiguration& held,
                                HolddownSettings::Alignment by = HolddownSettings::Alignment::Edge) {
    return EditTiedown(house.structure, {.run = 0, .level = 1, .configuration = held}, house.settings, by);
  }
};

TEST_F(TiedownEdits, AreCopiedToOtherFloorsExceptForTheEndsOfTheRod) {
  WTiedownConfiguration held = End(1, 0).tiedown;
  held.bayWidth = 12;
  held.floorOption = WTiedownConfiguration::FloorOption::CopyToFloors;
  held.bottomExtension = 20;
  End(2, 0).tiedown.bottomExtension = 3;
  End(3, 0).tiedown.topTermination = 0;
  EXPECT_TRUE(Edit(held).empty());
  EXPECT_EQ(End(3, 0).tiedown.topTermination, 0);
  EXPECT_EQ(End(1, 0).tiedown.bottomExtension, 20);
  EXPECT_EQ(End(2, 0).tiedown.bayWidth, 12);
  EXPECT_EQ(End(2, 0).tiedown.bottomExtension, 3);
  // Adds an opening that leaves no room for the rod on the second floor.
  ASSERT_TRUE(
      house.GetWall(WFaceIndex::South, 2).AddOpening({20, 0, 220}, {400, 0, 150}, {WOpeningSide(1), WOpeningSide(1)}));
  house.Update();
  held.bayWidth = 14;
  EXPECT_EQ(Edit(held), std::vector<std::string>{"Failed to copy configuration to floors: 2"});
  EXPECT_EQ(End(2, 0).tiedown.bayWidth, 12);
  EXPECT_EQ(End(3, 0).tiedown.bayWidth, 14);
}

TEST_F(TiedownEdits, AlignTheStudsOfAllFloors) {
  using enum HolddownSettings::Alignment;
  WTiedownConfiguration held = End(1, 0).tiedown;
  held.floorOption = WTiedownConfiguration::FloorOption::AlignFloors;
  held.offset = 4;
  End(2, 0).tiedown.endStudCount = 3;
  End(3, 0).tiedown.endStudCount = 6;  // six studs don't fit so near to the end of the wall
  EXPECT_EQ(Edit(held), std::vector<std::string>{"Failed to align the following floors: 3"});
  EXPECT_NEAR(End(2, 0).tiedown.offset, 2.5f, 1e-4);
  EXPECT_EQ(End(3, 0).tiedown.offset, 1);
  Edit(held, Centre);
  EXPECT_NEAR(End(2, 0).tiedown.offset, 3.25f, 1e-4);
  EXPECT_NEAR(End(2, 0).tiedown.bayWidth, 8.25f, 1e-4);
}

TEST_F(TiedownEdits, TheRodLeansByOneDegreeAtMost) {
  WTiedownConfiguration held = End(1, 0).tiedown;
  held.adjustOption = WTiedownConfiguration::AdjustOption::Adjust;
  // On the second floor, the bay now begins at 8 in, and the rod is at 8.5 in.
  End(2, 0).tiedown.offset = 5;
  EXPECT_TRUE(Edit(held).empty());
  EXPECT_NEAR(End(1, 0).tiedown.rodShift, 0.75f, 1e-4);
  End(1, 0).tiedown.rodShift = 0;
  End(2, 0).tiedown.offset = 9;
  EXPECT_EQ(Edit(held), std::vector<std::string>{"Cannot align the tie-rod system"});
  held.adjustOption = WTiedownConfiguration::AdjustOption::CheckOnly;
  EXPECT_EQ(Edit(held),
            std::vector<std::string>{
                "The tie-down rod is outside its stud bay, or is inclined by more than one degree, on floors: 2"});
  EXPECT_EQ(End(1, 0).tiedown.rodShift, 0);
}

// If the rod is outside its bay, the program moves it away from the end of the
// wall. At the right end, that is to the left.
TEST_F(TiedownEdits, TheRodIsMovedIntoTheBayAtEitherEnd) {
  for (int level : {1, 2, 3}) {
    End(level, 0).restraint = EndRestraint::Holddown;
    End(level, 1).restraint = EndRestraint::Tiedown;
    End(level, 1).tiedown = End(level, 0).tiedown;
  }
  house.Update();
  ASSERT_EQ(runs.size(), 1u);
  End(2, 1).tiedown.offset = 5;
  WTiedownConfiguration held = End(1, 1).tiedown;
  held.adjustOption = WTiedownConfiguration::AdjustOption::Adjust;
  EXPECT_TRUE(Edit(held).empty());
  EXPECT_NEAR(End(1, 1).tiedown.rodShift, 0.75f, 1e-4);
}

TEST_F(TiedownEdits, AWallThatTheRodPassesKeepsItsOwnRestraints) {
  for (int level : {1, 2, 3}) End(level, 0).restraint = EndRestraint::Holddown;
  ASSERT_NO_FATAL_FAILURE(HangRodAboveLongerWall());
  const float before = End(1, 1).tiedown.bayWidth;
  WTiedownConfiguration held = End(2, 1).tiedown;
  held.bayWidth = before + 2;
  held.adjustOption = WTiedownConfiguration::AdjustOption::Adjust;
  using enum WTiedownConfiguration::FloorOption;
  for (const auto option : {CopyToFloors, AlignFloors}) {
    held.floorOption = option;
    const TiedownEdit edit{.run = 0, .level = 2, .configuration = held};
    EXPECT_TRUE(EditTiedown(house.structure, edit, house.settings, HolddownSettings::Alignment::Edge).empty());
    EXPECT_EQ(End(1, 1).tiedown.bayWidth, before);
  }
}

}  // namespace
