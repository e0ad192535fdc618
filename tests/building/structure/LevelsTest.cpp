#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <set>
#include <tuple>

#include "building/blocks/BlockEdits.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "building/structure/WallMoves.h"
#include "building/walls/WallConstruction.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/RegionScope.h"

namespace {

constexpr float Foot = 12;

std::array<WOpeningSide, 2> Sides() {
  return {WOpeningSide(1), WOpeningSide(1)};
}

// Tests use blocks with sizes in feet. Each level has walls of 96 in on a floor of 10
// in, and the foundation is at elevation 0.
class Levels : public testing::Test {
 protected:
  Levels() {
    ResetStoreys(structure, defaults);
    SetFoundationElevation(structure, 0);
  }
  void AddBlock(const WPoint& low, const WPoint& high, int levels) {
    ASSERT_TRUE(structure.blocks.AddNewBlock(low * Foot, high * Foot, structure.storeys, 0, {}));
    SetLevelCount(structure, structure.blocks.GetSize() - 1, levels, defaults);
  }
  float GetLength(int level) const {
    float length = 0;
    for (const WShearWall* wall : structure.walls)
      if (wall->level == level) length += wall->GetLength() / Foot;
    return length;
  }
  int CountWalls(int level) const {
    return static_cast<int>(structure.walls.MatchIndices([=](const WShearWall& w) { return w.level == level; }).size());
  }
  // Checks that every end of an exterior wall meets the end of another exterior wall.
  void ExpectClosedOutline(int level) const {
    std::vector<WPoint> ends;
    for (const WShearWall* wall : structure.walls) {
      if (wall->level != level || wall->IsInterior()) continue;
      ends.push_back(wall->GetLowEnd().InPlan());
      ends.push_back(wall->GetHighEnd().InPlan());
    }
    for (const WPoint& end : ends)
      EXPECT_EQ(std::ranges::count(ends, end) % 2, 0) << "level " << level << ", " << end.x << ", " << end.y;
  }

  RegionScope us{REGION::USA};
  const StoreyDefaults defaults{.height = 96, .floorDepth = 10, .shrinkageLength = 9};
  WStructure structure;
  WallModels models;
};

// Each of the two levels has 2 x (40 + 24) ft of walls.
TEST_F(Levels, OfOneBlockHaveFourWallsEach) {
  AddBlock({0, 0}, {40, 24}, 2);
  SetUpLevel(structure, 1, models);
  CopyLevelUp(structure, 1, 2, models);
  ASSERT_EQ(structure.walls.GetSize(), 8);
  EXPECT_EQ(GetLength(1) + GetLength(2), 256);
  for (const WShearWall* wall : structure.walls) {
    EXPECT_EQ(wall->GetBaseElevation(), wall->level == 1 ? 10 : 116);
    EXPECT_EQ(wall->GetBaseElevation() + wall->GetHeight(WHeightOf::Lower), wall->level == 1 ? 106 : 212);
    EXPECT_EQ(wall->blockIndex, 0);
  }
  EXPECT_EQ(GetHighestLevelWithWalls(structure), 2);
}

// The concrete walls of a basement are entered as proprietary walls. The wood walls above don't have their strength.
TEST_F(Levels, AboveProprietaryWallsStandStandardWalls) {
  AddBlock({0, 0}, {40, 24}, 2);
  SetUpLevel(structure, 1, models);
  ASSERT_EQ(AddWall(structure, 1, WPoint(20, 0) * Foot, WPoint(20, 24) * Foot, models.interior), 4);
  structure.walls[4]->interior = WFrameInterior::Interior;
  for (const int wall : {0, 4}) {
    WallConstruction concrete = GetConstruction(*structure.walls[wall]);
    concrete.type = WallType::Proprietary;
    SetConstruction(*structure.walls[wall], concrete);
  }
  structure.walls[1]->ends[0].holddown = NoRestraint;  // the user has removed this hold-down
  models.exterior.spacing = 12, models.interior.spacing = 24;
  const WStructure basement = structure;
  for (const bool ownTopStorey : {false, true}) {
    SCOPED_TRACE(ownTopStorey);
    structure = basement;
    if (ownTopStorey) models.topStorey = WShearWall(0, -1), models.topStorey->spacing = 19.2f;
    CopyLevelUp(structure, 1, 2, models);
    ASSERT_EQ(structure.walls.GetSize(), 10);
    const WShearWall &above = *structure.walls[5], &beside = *structure.walls[6], &inner = *structure.walls[9];
    EXPECT_FALSE(above.IsProprietary());
    EXPECT_EQ(above.ends[0].holddown, DefaultRestraint);
    EXPECT_EQ(above.spacing, ownTopStorey ? 19.2f : 12);
    EXPECT_EQ(beside.ends[0].holddown, NoRestraint);
    EXPECT_EQ(beside.spacing, ownTopStorey ? 19.2f : basement.walls[1]->spacing);
    EXPECT_FALSE(inner.IsProprietary());
    EXPECT_TRUE(inner.IsInterior());
    EXPECT_EQ(inner.spacing, 24);
  }
}

struct PlanCase {
  const char* about;
  WPoint low, high;    // corners of the second block; the first one is 40 x 24 ft
  float outline;       // length of the walls around both blocks, in ft
  float upperOutline;  // length of the walls around the upper level, in ft; the second block doesn't reach it
};

TEST_F(Levels, BlocksGetTheDefaultStoreysIfAFileHasNone) {
  AddBlock({0, 0, 0}, {40, 30, 0}, 2);
  structure.storeys.clear();
  structure.blocks[0]->storeys.clear();
  ResetStoreys(structure, defaults);
  EXPECT_EQ(structure.blocks[0]->GetTopStoreyIndex(), 1);
  EXPECT_EQ(structure.blocks[0]->storeys[0].blockIndex, 0);
  EXPECT_EQ(structure.blocks[0]->buildingFaces[0].eaveElevation, structure.storeys.back().elevation);
}

TEST_F(Levels, TwoBlocksHaveOneOutline) {
  const PlanCase cases[] = {
      {"a wing at a side", {40, 6}, {60, 18}, 168, 128},     {"flush with a corner", {40, 0}, {60, 12}, 168, 128},
      {"as deep as the house", {40, 0}, {60, 24}, 168, 128}, {"reaching into the house", {30, 6}, {60, 18}, 168, 128},
      {"across a corner", {30, 12}, {60, 36}, 192, 128},
  };
  for (const PlanCase& c : cases) {
    SCOPED_TRACE(c.about);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    AddBlock({0, 0}, {40, 24}, 2);
    AddBlock(c.low, c.high, 1);
    ASSERT_EQ(structure.blocks.GetSize(), 2);
    SetUpLevel(structure, 1, models);
    EXPECT_FLOAT_EQ(GetLength(1), c.outline);
    ExpectClosedOutline(1);
    CopyLevelUp(structure, 1, 2, models);
    EXPECT_FLOAT_EQ(GetLength(2), c.upperOutline);
    ExpectClosedOutline(2);
  }
}

// One lower wall runs along a high and a low block. The wall copied up ends with the
// high block, and so does an opening in it.
TEST_F(Levels, AnOpeningCopiedUpEndsWhereTheWallAboveEnds) {
  for (const float at : {30.f, 38.f, 44.f}) {
    structure = WStructure();
    ResetStoreys(structure, defaults);
    AddBlock({0, 0}, {40, 24}, 2);
    AddBlock({40, 0}, {60, 24}, 1);
    SetUpLevel(structure, 1, models);
    const auto isSouth = [](const WShearWall& wall) { return wall.faceIndex == WFaceIndex::South; };
    const std::vector<int> south = structure.walls.MatchIndices(isSouth);
    ASSERT_EQ(south.size(), 2u);
    WShearWall& wall = *structure.walls[south[0]];
    wall.SetFromCorners({0, 0, 10}, {60 * Foot, 0, 106}, structure.points, false);
    structure.RemoveWall(south[1]);
    wall.name = "A-1";
    ASSERT_TRUE(wall.AddOpening({at * Foot, 0, 40}, {(at + 4) * Foot, 0, 76}, Sides()));
    const UnfitOpenings unfit = CopyLevelUp(structure, 1, 2, models);
    EXPECT_TRUE(unfit.lost.empty());
    EXPECT_EQ(unfit.narrowed, at == 38 ? "opening 1 of wall A-1 on level 2" : "") << at;
    float cut = 0;  // total width of the openings in the upper wall, which is 40 ft long
    for (const WShearWall* upper : structure.walls)
      if (upper->level == 2)
        for (const WOpening& opening : upper->openings) cut += opening.GetEnd() - opening.GetStart();
    EXPECT_FLOAT_EQ(cut, std::clamp(40 - at, 0.f, 4.f) * Foot) << at;
  }
}

// A house of two levels stands next to a garage of one level.
TEST_F(Levels, InteriorWallsAreCopiedUpOnlyBelowTheNextLevel) {
  AddBlock({0, 0}, {40, 24}, 2);
  AddBlock({40, 0}, {60, 24}, 1);
  SetUpLevel(structure, 1, models);
  const auto draw = [&](const WPoint& from, const WPoint& to) {
    const int made = AddWall(structure, 1, from * Foot, to * Foot, WShearWall(3, -1));
    structure.walls[made]->interior = WFrameInterior::Interior;
    return structure.walls[made];
  };
  draw({20, 0}, {20, 24});
  draw({40, 0}, {40, 24});  // between house and garage: an exterior wall of the upper level stands above this wall
  draw({50, 0}, {50, 24});
  ASSERT_TRUE(draw({10, 12}, {60, 12})->AddOpening({38 * Foot, 144, 10}, {42 * Foot, 144, 90}, Sides()));
  draw({36, 4}, {44, 8});  // a wall that is neither parallel to x nor to y
  const UnfitOpenings unfit = CopyLevelUp(structure, 1, 2, models);
  ExpectClosedOutline(2);
  EXPECT_NE(unfit.narrowed, "");
  std::vector<std::array<long, 4>> inner;
  for (const WShearWall* wall : structure.walls) {
    const WPoint low = wall->GetLowEnd() * (1 / Foot), high = wall->GetHighEnd() * (1 / Foot);
    if (wall->level == 2 && wall->IsInterior())
      inner.push_back({std::lround(low.x), std::lround(low.y), std::lround(high.x), std::lround(high.y)});
  }
  EXPECT_EQ(inner, (std::vector<std::array<long, 4>>{{20, 0, 20, 24}, {10, 12, 40, 12}, {36, 4, 40, 6}}));
  EXPECT_EQ(NameWallsWithoutUpperOne(structure, 1), "");
}

TEST_F(Levels, WallsBelowAnotherStoreyHaveHolddownsAtAllSegments) {
  using enum HolddownArrangement;
  AddBlock({0, 0}, {40, 24}, 2);
  SetUpLevel(structure, 1, models);
  constexpr std::array entered{None, AllSegments, WallEnds, WhereRequired};
  for (size_t i = 0; i < entered.size(); ++i) {
    structure.walls[i]->type = WallType::Segmented;
    structure.walls[i]->holddownArrangement = entered[i];
    structure.walls[i]->name = "W" + std::to_string(i);
  }
  CopyLevelUp(structure, 1, 2, models);
  EXPECT_EQ(HoldAllSegmentsBelow(structure, 2), "W2, W3");
  std::vector<HolddownArrangement> now;
  for (const WShearWall* wall : structure.walls) now.push_back(wall->holddownArrangement);
  EXPECT_EQ(now,
            (std::vector{None, AllSegments, AllSegments, AllSegments, None, AllSegments, WallEnds, WhereRequired}));
}

// Two houses of 20 x 24 ft have two levels each. The low block between them is
// narrower than the houses, as wide, or wider.
TEST_F(Levels, UpperWallsEncloseTwoHousesWithALowBlockBetween) {
  for (const auto& [low, high] : {std::pair(6.f, 18.f), std::pair(0.f, 24.f), std::pair(-4.f, 30.f)}) {
    SCOPED_TRACE(high);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    AddBlock({0, 0}, {20, 24}, 2);
    AddBlock({20, low}, {40, high}, 1);
    AddBlock({40, 0}, {60, 24}, 2);
    SetUpLevel(structure, 1, models);
    CopyLevelUp(structure, 1, 2, models);
    EXPECT_FLOAT_EQ(GetLength(2), 2 * 88);
    ExpectClosedOutline(2);
    for (const WShearWall* wall : structure.walls)
      if (wall->level == 2) EXPECT_NE(wall->blockIndex, 1) << wall->GetLowEnd().x / Foot;
  }
}

// Builds random blocks that may lie within one another, touch at a corner, or have any height. Checks for every square
// foot that the walls of each level stand around the blocks that reach this level.
TEST_F(Levels, WallsEncloseTheBlocksThatReachTheirLevel) {
  std::mt19937 random(5);
  const auto pick = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
  using Place = std::tuple<int, int, int>;  // x and y of a square foot, and one of its sides
  constexpr std::array<std::pair<int, int>, 4> Beside{{{0, 1}, {1, 0}, {0, -1}, {-1, 0}}};
  for (int round = 0; round < 150; ++round) {
    SCOPED_TRACE(round);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    for (int tries = 5; tries > 0; --tries) {
      const WPoint low(static_cast<float>(pick(9)), static_cast<float>(pick(9))),
          size(static_cast<float>(3 + pick(6)), static_cast<float>(3 + pick(6)));
      if (structure.blocks.AddNewBlock(low * Foot, (low + size) * Foot, structure.storeys, 0, {}))
        SetLevelCount(structure, structure.blocks.GetSize() - 1, 1 + pick(3), defaults);
    }
    SetUpLevel(structure, 1, models);
    for (int level = 1; level <= structure.GetLevelCount(); ++level) {
      if (level > 1) CopyLevelUp(structure, level - 1, level, models);
      std::set<std::pair<int, int>> covered;
      for (const WBlock* block : structure.blocks)
        for (float x = block->GetOrigin().x; block->GetTopStoreyIndex() >= level && x < block->GetVertex(1).x;
             x += Foot)
          for (float y = block->GetOrigin().y; y < block->GetVertex(1).y; y += Foot)
            covered.emplace(std::lround(x / Foot), std::lround(y / Foot));
      std::multiset<Place> outline, walls;
      for (const auto& [x, y] : covered)
        for (int side = 0; side < 4; ++side)
          if (!covered.contains({x + Beside[side].first, y + Beside[side].second})) outline.emplace(x, y, side);
      for (const WShearWall* wall : structure.walls) {
        const int side = static_cast<int>(wall->faceIndex),
                  plane = static_cast<int>(std::lround(wall->GetPlaneCoordinate() / Foot)) - (side < 2 ? 1 : 0);
        for (int at = static_cast<int>(std::lround(wall->GetStart() / Foot));
             wall->level == level && at < std::lround(wall->GetEnd() / Foot); ++at)
          side % 2 == 0 ? walls.emplace(at, plane, side) : walls.emplace(plane, at, side);
      }
      ASSERT_EQ(walls, outline) << "level " << level;
    }
  }
}

// The upper storey of a house needs a new wall beside the roof of a wing. The new wall has the panels of the other
// walls: of those on the same line, or else of those of the same block. The house is 40 x 24 ft.
TEST_F(Levels, NewUpperWallsBesideAWingAreBuiltLikeTheWallsBelow) {
  const struct {
    const char* about;
    WPoint low, high;    // of the wing, in ft
    bool onLine, below;  // other walls below stand on the line of the new wall; there are any walls to follow
  } cases[] = {{"a narrow wing", {40, 6}, {60, 18}, true, true},
               {"a wing as deep as the house", {40, 0}, {60, 24}, false, true},
               {"no shear walls", {40, 6}, {60, 18}, false, false}};
  using enum SheathingMaterial;
  models.exterior = WShearWall(0, 2019);
  models.exterior.sides[0].sheathing.material = StructuralI;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    AddBlock({0, 0}, {40, 24}, 2);
    AddBlock(c.low, c.high, 1);
    SetUpLevel(structure, 1, models);
    UpdateShearLines(structure, {});
    const auto isOnLine = [](const WShearWall& wall) {
      return wall.GetOrientation() == WLineOrientation::ConstantX && wall.GetPlaneCoordinate() == 40 * Foot;
    };
    for (WShearWall* wall : structure.walls) {
      wall->sides[0].sheathing.material = isOnLine(*wall) ? PlywoodSiding : StructuralSheathing;
      if (!c.below) wall->type = WallType::NotShearWall;
    }
    CopyLevelUp(structure, 1, 2, models);
    const std::vector<int> made =
        structure.walls.MatchIndices([&](const WShearWall& wall) { return wall.level == 2 && isOnLine(wall); });
    ASSERT_FALSE(made.empty());
    float length = 0;
    for (const int index : made) {
      const WShearWall& wall = *structure.walls[index];
      length += wall.GetLength() / Foot;
      const bool isNew = wall.GetStart() < c.high.y * Foot && wall.GetEnd() > c.low.y * Foot;
      if (!c.below && !isNew) continue;  // copied from the wall below
      EXPECT_EQ(wall.sides[0].sheathing.material, c.onLine  ? PlywoodSiding
                                                  : c.below ? StructuralSheathing
                                                            : StructuralI);
    }
    EXPECT_FLOAT_EQ(length, 24);
  }
}

// Moves some lower walls and blocks before the level is copied up. No upper wall may stand outside the lower walls. The
// upper walls have to enclose every place that lies within the lower walls and within a block of two levels.
TEST_F(Levels, UpperWallsStandOnLowerWallsThatWereMoved) {
  std::mt19937 random(7);
  const auto pick = [&](int least, int most) {
    return static_cast<float>(least + static_cast<int>(random() % static_cast<unsigned>(most - least + 1)));
  };
  const auto encloses = [&](int level, const WPoint& at) {
    const auto isBeside = [&](const WShearWall& wall) {
      return wall.level == level && wall.GetOrientation() == WLineOrientation::ConstantX &&
             wall.GetPlaneCoordinate() > at.x && wall.GetStart() < at.y && wall.GetEnd() > at.y;
    };
    return structure.walls.MatchIndices(isBeside).size() % 2 == 1;
  };
  for (int round = 0; round < 80; ++round) {
    SCOPED_TRACE(round);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    AddBlock({20, 20}, {40, 36}, 2);
    const WPoint low(40, pick(14, 22));  // `low`: corner of the east wing; `left`: corner of the north wing
    AddBlock(low, low + WPoint(pick(8, 20), pick(8, 13)), 1);
    const WPoint left(pick(14, 30), 36);
    AddBlock(left, left + WPoint(pick(8, 20), pick(8, 20)), 2);
    SetUpLevel(structure, 1, models);
    for (int moves = 2; moves > 0; --moves) {
      UpdateShearLines(structure, {});
      const int wall = static_cast<int>(pick(0, structure.walls.GetSize() - 1));
      if (!MoveAcross(structure, wall, structure.walls[wall]->GetPlaneCoordinate() + pick(-4, 4) * Foot, {}))
        FitBlocksToWalls(structure);
    }
    CopyLevelUp(structure, 1, 2, models);
    ExpectClosedOutline(2);
    for (float x = 9.5f; x < 64; ++x)
      for (float y = 9.5f; y < 62; ++y) {
        const WPoint at = WPoint(x, y) * Foot;
        const bool below = encloses(1, at), above = encloses(2, at);
        ASSERT_TRUE(below || !above) << x << ", " << y;
        ASSERT_TRUE(above || !below || !structure.blocks.FindAtPoint(at, 0, 2)) << x << ", " << y;
      }
  }
}

TEST_F(Levels, UpperStoreysRiseWithTheHeightOfALowerOne) {
  AddBlock({0, 0}, {40, 24}, 2);
  SetUpLevel(structure, 1, models);
  WShearWall& south = *structure.walls[2];
  ASSERT_TRUE(south.AddOpening({60, 0, 10 + 30}, {96, 0, 10 + 66}, Sides()));
  CopyLevelUp(structure, 1, 2, models);

  SetWallHeight(structure, 1, 108);
  SetFloorDepth(structure, 2, 14);
  EXPECT_EQ(structure.walls[2]->GetHeight(WHeightOf::Lower), 108);
  const WShearWall& upper = *structure.walls[6];
  EXPECT_EQ(upper.GetBaseElevation(), 10 + 108 + 14);
  ASSERT_EQ(upper.openings.size(), 1u);
  EXPECT_EQ(upper.openings[0].GetBottomOffset(upper), 30);
  EXPECT_EQ(upper.openings[0].GetHeight(WHeightOf::Lower), 36);
  EXPECT_EQ(structure.storeys[1].shrinkageLength, 9 + 4);
  EXPECT_EQ(structure.blocks[0]->GetEaveElevation(), 10 + 108 + 14 + 96);
  EXPECT_EQ(structure.blocks[0]->panels[0].GetVertex(0).z, structure.blocks[0]->GetEaveElevation());

  for (const auto& [wall, opening] : {std::pair(84, 36), {69, 36}, {60, 27}, {84, 27}}) {
    SetWallHeight(structure, 2, static_cast<float>(wall));
    EXPECT_EQ(structure.walls[6]->openings[0].GetHeight(WHeightOf::Lower), opening) << wall;
  }

  SetLevelCount(structure, 0, 1, defaults);
  EXPECT_EQ(CountWalls(2), 0);
  EXPECT_EQ(structure.GetLevelCount(), 1);
}

// If a wing gets another height, the outline of the house next to it changes on the upper level.
TEST_F(Levels, AWingOfAnotherHeightNeedsNewWalls) {
  for (const bool lower : {true, false}) {
    SCOPED_TRACE(lower);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    AddBlock({0, 0}, {40, 24}, 3);
    AddBlock({40, 6}, {60, 18}, lower ? 3 : 1);
    SetUpLevel(structure, 1, models);
    CopyLevelUp(structure, 1, 2, models);
    SetLevelCount(structure, 1, lower ? 1 : 2, defaults);
    EXPECT_EQ(GetHighestLevelWithWalls(structure), 1);
    CopyLevelUp(structure, 1, 2, models);
    EXPECT_FLOAT_EQ(GetLength(2), lower ? 128 : 168);
    ExpectClosedOutline(2);
    SetLevelCount(structure, 0, 3, defaults);  // the house has three levels already
    EXPECT_FLOAT_EQ(GetLength(2), lower ? 128 : 168);
  }
}

// Tests an opening that is as high as its wall. The opening becomes lower only if the wall does,
// not by rounding errors in the elevations.
TEST_F(Levels, OpeningsKeepTheirHeightIfTheWallIsHighEnough) {
  AddBlock({0, 0}, {40, 24}, 1);
  SetUpLevel(structure, 1, models);
  WShearWall& wall = *structure.walls[0];
  const WLine base = wall.GetBaseLine();
  WPoint from = base.GetPointAtPlanDistance(60), to = base.GetPointAtPlanDistance(100);
  to.z += 96;
  ASSERT_TRUE(wall.AddOpening(from, to, Sides()));
  // Elevations of the foundation in inches, some with rounding errors.
  for (const float ground : {40.f, 1e4f / 3, 77.7f}) {
    SetFoundationElevation(structure, ground);
    ASSERT_EQ(wall.openings.size(), 1u) << ground;
    EXPECT_NEAR(wall.openings[0].GetHeight(WHeightOf::Lower), 96, 0.01);
  }
  SetWallHeight(structure, 1, 90);
  ASSERT_EQ(wall.openings.size(), 1u);
  EXPECT_NEAR(wall.openings[0].GetHeight(WHeightOf::Lower), 87, 0.01);
}

// Floors are 10 in deep and walls 96 in high, so the walls of the wing end at 106 in.
TEST_F(Levels, TheRoofOfALowerWingRestsOnItsWalls) {
  for (const bool drawnLow : {true, false}) {
    SCOPED_TRACE(drawnLow);
    structure = WStructure();
    ResetStoreys(structure, defaults);
    SetFoundationElevation(structure, 0);
    AddBlock({0, 0}, {40, 24}, 2);
    if (drawnLow)
      ASSERT_TRUE(structure.blocks.AddNewBlock(WPoint(40, 6) * Foot, WPoint(60, 18) * Foot, structure.storeys, 1, {}));
    else
      AddBlock({40, 6}, {60, 18}, 1);
    const WBlock &house = *structure.blocks[0], &wing = *structure.blocks[1];
    EXPECT_EQ(wing.GetEaveElevation(), 106);
    SetFloorDepth(structure, 2, 14);
    EXPECT_EQ(wing.GetEaveElevation(), 106);
    EXPECT_EQ(house.GetEaveElevation(), 106 + 14 + 96);
    SetFloorDepth(structure, 3, 2);  // sets the depth of the ceilings below all roofs
    EXPECT_EQ(wing.GetEaveElevation(), 108);
    EXPECT_EQ(house.GetEaveElevation(), 106 + 14 + 96 + 2);
    SetLevelCount(structure, 1, 2, defaults);
    EXPECT_EQ(wing.GetEaveElevation(), house.GetEaveElevation());
  }
}

TEST_F(Levels, RoofsKeepTheirOverhangs) {
  AddBlock({0, 0}, {40, 24}, 2);
  AddBlock({40, 6}, {60, 18}, 2);
  WBlock& wing = *structure.blocks[1];
  structure.blocks.ChangePanelType(wing, Side::East, WRoofPanelType::Hip, false);
  structure.blocks.JoinRoofTo(wing, *structure.blocks[0], true, false);
  for (int side = 0; side < 4; ++side) wing.panels[side].overhang = 10.0f + side;
  SetWallHeight(structure, 1, 108);
  SetFloorDepth(structure, 2, 14);
  SetLevelCount(structure, 0, 2, defaults);
  for (int side = 0; side < 4; ++side) EXPECT_EQ(wing.panels[side].overhang, 10.0f + side);
}

TEST_F(Levels, ColumnsReachUpToAHigherCeiling) {
  AddBlock({0, 0}, {40, 24}, 2);
  structure.columns.Add(std::make_unique<WColumn>(WPoint(60, 60, 10), WPoint(60, 60, 106)));
  SetWallHeight(structure, 1, 108);
  EXPECT_EQ(structure.columns[0]->GetPoint1().z, 10);
  EXPECT_EQ(structure.columns[0]->GetPoint2().z, 118);
}

TEST_F(Levels, DeletingTheHighestBlockLowersTheBuilding) {
  AddBlock({0, 0}, {40, 24}, 1);
  AddBlock({40, 6}, {60, 18}, 3);
  const WStructure drawn = structure;
  structure.RemoveBlock(1);
  LowerToBlocks(structure);
  EXPECT_EQ(structure.GetLevelCount(), 1);
  EXPECT_EQ(structure.storeys.back().elevation, structure.blocks[0]->GetEaveElevation());

  structure = drawn;  // tests walls that stay when only their roof is deleted
  SetUpLevel(structure, 1, models);
  CopyLevelUp(structure, 1, 2, models);
  for (WShearWall* wall : structure.walls) wall->blockIndex = -1;
  structure.RemoveBlock(1);
  LowerToBlocks(structure);
  EXPECT_EQ(structure.GetLevelCount(), 2);
  EXPECT_GT(CountWalls(2), 0);
}

// Files of the first version have no storeys, neither for the building nor for its
// blocks. Both then get the default storeys.
TEST_F(Levels, BlocksWithoutStoreysGetThem) {
  AddBlock({0, 0}, {40, 24}, 1);
  structure.storeys.clear();
  structure.blocks[0]->storeys.clear();
  ResetStoreys(structure, defaults);
  SetUpLevel(structure, 1, models);
  EXPECT_EQ(GetLength(1), 128);
}

TEST_F(Levels, AResizedBlockStaysNextToItsNeighbours) {
  AddBlock({0, 0}, {40, 24}, 1);
  AddBlock({40, 6}, {60, 18}, 1);
  WBlock& wing = *structure.blocks[1];
  EXPECT_FALSE(SetBlockOutline(structure.blocks, wing, WPoint(41, 6) * Foot, WPoint(60, 18) * Foot));
  EXPECT_EQ(wing.GetOrigin(), WPoint(40, 6) * Foot);
  EXPECT_TRUE(SetBlockOutline(structure.blocks, wing, WPoint(40, 4) * Foot, WPoint(64, 18) * Foot));
  EXPECT_EQ(wing.GetWidthX(), 24 * Foot);
  // Makes the roof of the wing continue over the house. Each overhang stays as it was entered.
  structure.blocks.ChangePanelType(wing, Side::East, WRoofPanelType::Hip, false);
  structure.blocks.JoinRoofTo(wing, *structure.blocks[0], true, false);
  for (int side = 0; side < 4; ++side) wing.panels[side].overhang = 10.0f + side;
  EXPECT_TRUE(SetBlockOutline(structure.blocks, wing, WPoint(40, 4) * Foot, WPoint(60, 18) * Foot, false));
  for (int side = 0; side < 4; ++side) EXPECT_EQ(wing.panels[side].overhang, 10.0f + side);
  EXPECT_TRUE(SetBlockOutline(structure.blocks, wing, WPoint(40, 4) * Foot, WPoint(64, 18) * Foot));
  EXPECT_NE(wing.panels[1].overhang, 11);
}

// --- Walls that the user draws ---

class DrawnWalls : public Levels {
 protected:
  DrawnWalls() {
    AddBlock({0, 0}, {40, 24}, 1);
    SetUpLevel(structure, 1, models);
  }
  NoWallReason Find(const WPoint& from, const WPoint& to) {
    return FindPlaceForWall(structure, 1, from * Foot, to * Foot, 5.5f, place);
  }
  int Draw(const WPoint& from, const WPoint& to) {
    return Find(from, to) == NoWallReason::None ? DrawWall(structure, 1, place, models.interior) : -1;
  }
  NewWallPlace place;
};

TEST_F(DrawnWalls, MustBeInsideTheBuilding) {
  const struct {
    const char* about;
    WPoint from, to;
    NoWallReason reason;
  } cases[] = {
      {"from wall to wall", {10, 0}, {10, 24}, NoWallReason::None},
      {"free in the middle", {12, 8}, {30, 8}, NoWallReason::None},
      {"a hand's breadth out of line", {12, 8}, {30, 8.3f}, NoWallReason::None},
      {"shorter than walls are thick", {12, 8}, {12.2f, 8}, NoWallReason::TooShort},
      {"askew", {12, 8}, {30, 16}, NoWallReason::SkewNotAllowed},
      {"out of the house", {12, 8}, {50, 8}, NoWallReason::MeetsWalls},
      {"beside the house", {50, 8}, {60, 8}, NoWallReason::Outside},
      {"on all of another one", {0, 0}, {40, 0}, NoWallReason::MeetsWalls},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    EXPECT_EQ(Find(c.from, c.to), c.reason);
  }
}

TEST_F(DrawnWalls, ReplaceThePartOfTheWallOnWhichTheyLie) {
  WShearWall& south = *structure.walls[2];
  ASSERT_TRUE(south.AddOpening({180, 0, 40}, {216, 0, 76}, Sides()));
  const int made = Draw({10, 0}, {20, 0});
  ASSERT_NE(made, -1);
  const WShearWall& middle = *structure.walls[made];
  EXPECT_EQ(structure.walls.GetSize(), 6);
  EXPECT_EQ(middle.GetStart(), 120);
  EXPECT_EQ(middle.GetEnd(), 240);
  EXPECT_EQ(middle.openings.size(), 1u);
  EXPECT_FALSE(middle.IsInterior());
  EXPECT_EQ(GetLength(1), 128);

  // Joins the parts of the divided wall again.
  std::vector<int> pieces =
      structure.walls.MatchIndices([](const WShearWall& w) { return w.faceIndex == WFaceIndex::South; });
  // Number of the hold-down at the corner of the building. The joined wall has to keep this hold-down.
  constexpr int strong = 7;
  for (const int piece : pieces)
    if (structure.walls[piece]->GetEnd() == 480) structure.walls[piece]->ends[1].holddown = strong;
  const int joined = JoinWalls(structure, pieces);
  ASSERT_NE(joined, -1);
  EXPECT_EQ(structure.walls.GetSize(), 4);
  EXPECT_EQ(structure.walls[joined]->ends[1].holddown, strong);
  EXPECT_NE(structure.walls[joined]->ends[0].holddown, strong);
  EXPECT_EQ(structure.walls[joined]->GetLength(), 480);
  EXPECT_EQ(structure.walls[joined]->openings.size(), 1u);
}

TEST_F(DrawnWalls, DeletingAnExteriorWallLeavesNoGap) {
  EXPECT_FALSE(DeleteWall(structure, 2));
  const int made = Draw({10, 0}, {20, 0});
  EXPECT_TRUE(DeleteWall(structure, made));
  EXPECT_EQ(GetLength(1), 128);
  const int interior = Draw({10, 0}, {10, 24});
  EXPECT_TRUE(DeleteWall(structure, interior));
  EXPECT_EQ(GetLength(1), 128);
}

// A house of 40 x 24 ft has a roof with hips of 30 degrees. If the house becomes only 16 ft long, such hips would
// meet below the ridge, so the program makes them steeper. If the house also becomes narrower, its ridge is lower,
// and hips of 30 degrees are possible again.
TEST_F(DrawnWalls, HipsAndJoinedRoofsFollowMovedWalls) {
  WBlock& house = *structure.blocks[0];
  house.ApplyDefaultRoof({WRoofStyle::Hip, 30, 0});
  ASSERT_TRUE(structure.blocks.AddNewBlock({0, -120}, {96, 0}, structure.storeys, 1, {WRoofStyle::Gable, 60, 0}));
  WBlock& wing = *structure.blocks[1];
  ASSERT_TRUE(structure.blocks.JoinRoofTo(wing, house, true, false));
  const WallMoveRules rules{6, 6};
  ASSERT_FALSE(MoveAcross(structure, 1, 16 * Foot, rules));
  FitBlocksToWalls(structure);
  ASSERT_EQ(house.GetWidthX(), 16 * Foot);
  for (const int side : {1, 3}) {
    EXPECT_EQ(house.panels[side].type, WRoofPanelType::Hip);
    EXPECT_EQ(house.panels[side].slope, 50) << "at least atan(12 tan 30 / 8) = 40.9";
  }
  EXPECT_NEAR(wing.rise, 48 * std::tan(std::numbers::pi_v<float> / 3), 0.1f);
  // A lower roof of the house also lowers the roof of the wing.
  ASSERT_FALSE(MoveAcross(structure, 0, 12 * Foot, rules));
  FitBlocksToWalls(structure);
  ASSERT_EQ(house.GetDepthY(), 12 * Foot);
  EXPECT_NEAR(house.rise, 72 * std::tan(std::numbers::pi_v<float> / 6), 0.1f);
  EXPECT_NEAR(wing.rise, house.rise, 0.1f);
  for (const int side : {1, 3}) EXPECT_EQ(house.panels[side].slope, 30) << "at least atan(6 tan 30 / 8) = 23.4";
}

// The roof reaches 4 ft beyond the east wall. It keeps this distance when the north wall moves.
TEST_F(DrawnWalls, RoofsKeepTheirDistanceBeyondMovedWalls) {
  WBlock& house = *structure.blocks[0];
  UpdateFaces(structure);
  ASSERT_TRUE(SetBlockOutline(structure.blocks, house, {0, 0}, {44 * Foot, 24 * Foot}));
  ASSERT_FALSE(MoveAcross(structure, 0, 28 * Foot, {6, 6}));
  FitBlocksToWalls(structure, true);
  EXPECT_EQ(house.GetDepthY(), 28 * Foot);
  EXPECT_EQ(house.GetWidthX(), 44 * Foot);
  FitBlocksToWalls(structure);
  EXPECT_EQ(house.GetWidthX(), 40 * Foot);
}

// The block is smaller than the area within the walls, and the south wall moves past the north side of the block. The
// block must not shrink to nothing: a file can't hold a block without an area.
TEST_F(DrawnWalls, AWallMovedPastItsBlockLeavesTheBlockAnArea) {
  WBlock& house = *structure.blocks[0];
  UpdateFaces(structure);
  ASSERT_TRUE(SetBlockOutline(structure.blocks, house, {0, 0}, {40 * Foot, 10 * Foot}));
  ASSERT_FALSE(MoveAcross(structure, 2, 12 * Foot, {6, 6}));
  FitBlocksToWalls(structure, true);
  EXPECT_GT(house.GetWidthX(), 0);
  EXPECT_GT(house.GetDepthY(), 0);
}

TEST_F(DrawnWalls, TheWholeBuildingMoves) {
  MoveBuilding(structure, {24, -12});
  EXPECT_EQ(structure.walls[0]->GetLowEnd().InPlan(), WPoint(24, 276));
  EXPECT_EQ(structure.blocks[0]->GetOrigin(), WPoint(24, -12));
  UpdateShearLines(structure, LayoutDesignSettings());
  FitBlocksToWalls(structure);
  EXPECT_EQ(structure.blocks[0]->GetOrigin(), WPoint(24, -12));
}

}  // namespace
