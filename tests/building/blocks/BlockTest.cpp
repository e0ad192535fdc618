#include <cmath>
#include <numbers>

#include "building/blocks/BlockEdits.h"
#include "building/blocks/BlockPieces.h"
#include "building/blocks/WBlock.h"
#include "common/loads/WGeneratedLoad.h"
#include "platform/core/Archive.h"
#include "tests/common/geometry/Places.h"

namespace {

WStoreyArray MakeStoreys(int count, float base = 0) {
  WStoreyArray storeys;
  for (int i = 0; i <= count; ++i) storeys.push_back(WStorey(i + 1, base + static_cast<float>(i) * 3000, 300, 2700));
  return storeys;
}

WBlock MakeBlock(const WPoint& low, const WPoint& high, const WRoofDefaults& roof = {}, int storeys = 1) {
  WBlock block;
  EXPECT_TRUE(block.SetUp(low, high, MakeStoreys(storeys), 0, roof));
  return block;
}

void ExpectPanel(const WRoofPanel& panel, const WPointArray& corners) {
  ASSERT_EQ(panel.GetVertexCount(), 4);
  for (int i = 0; i < 4; ++i) {
    SCOPED_TRACE("side " + std::to_string(static_cast<int>(panel.side)) + ", vertex " + std::to_string(i));
    ExpectNear(panel.GetVertex(i), corners[i], 0.2f);
  }
}

TEST(Blocks, AreResizedWithoutBlocksThatShareTheirCorners) {
  WBlock house = MakeBlock({0, 0}, {12000, 8000}), wing = MakeBlock({0, -6000}, {5000, 0});
  const WPointArray before = house.GetPoints();
  WPointArray shared;
  for (WBlock* block : {&house, &wing}) block->SetPoints(block->GetPoints(), shared);
  ASSERT_EQ(shared.size(), 7u);
  wing.MoveSideTo(Side::West, 1000);
  EXPECT_EQ(wing.GetSideCoordinate(Side::West), 1000);
  EXPECT_TRUE(house.GetPoints().IsEqual(before));
}

TEST(Blocks, HaveTheWidthOfOneSideAndTheDepthBehindIt) {
  const WBlock house = MakeBlock({1000, 2000}, {13000, 10000});
  const auto is = [](const WBlock::PlanExtent& extent, float start, float end) {
    return extent.start == start && extent.end == end && extent.length == end - start;
  };
  for (const Side side : {Side::North, Side::South}) {
    EXPECT_TRUE(is(house.GetExtentAlong(side), 1000, 13000));
    EXPECT_TRUE(is(house.GetExtentBeside(side), 2000, 10000));
  }
  for (const Side side : {Side::West, Side::East}) {
    EXPECT_TRUE(is(house.GetExtentAlong(side), 2000, 10000));
    EXPECT_TRUE(is(house.GetExtentBeside(side), 1000, 13000));
  }
}

// A house of 12000 x 8000 mm with a wing of 5000 x 6000 mm at its south-west corner. All roofs slope at 45 degrees, so
// each plane rises as much as it runs. The ridges are 4000 and 2500 mm above the top of the walls. The wing's ridge
// ends at the house's southern plane, 2500 mm north of the wing.
TEST_P(Anywhere, HipRoofOverAnLShapedPlan) {
  const WRoofDefaults hip{WRoofStyle::Hip, 45, 500};
  const WStoreyArray storeys = MakeStoreys(1, GetParam().origin.z);
  WBlockArray blocks;
  WBlock* house = blocks.AddNewBlock(At(0, 0), At(12000, 8000), storeys, 0, hip);
  WBlock* wing = blocks.AddNewBlock(At(5000, 0), At(0, -6000), storeys, 0, hip);
  ASSERT_TRUE(house && wing);
  blocks.JoinRoofs(false);

  const float eave = 3000 - 500;  // the eaves are lower than the walls, since the roof overhangs by 500
  ExpectPanel(house->panels[0],
              {At(-500, 8500, eave), At(4000, 4000, 7000), At(8000, 4000, 7000), At(12500, 8500, eave)});
  ExpectPanel(house->panels[1],
              {At(12500, -500, eave), At(8000, 4000, 7000), At(8000, 4000, 7000), At(12500, 8500, eave)});
  ExpectPanel(house->panels[2],
              {At(-500, -500, eave), At(4000, 4000, 7000), At(8000, 4000, 7000), At(12500, -500, eave)});

  EXPECT_EQ(wing->panels[0].type, WRoofPanelType::Joined);
  ExpectPanel(wing->panels[2],
              {At(-500, -6500, eave), At(2500, -3500, 5500), At(2500, -3500, 5500), At(5500, -6500, eave)});
  ExpectPanel(wing->panels[3],
              {At(-500, -6500, eave), At(2500, -3500, 5500), At(2500, 2500, 5500), At(-500, -500, eave)});
  ExpectPanel(wing->panels[1],
              {At(5500, -6500, eave), At(2500, -3500, 5500), At(2500, 2500, 5500), At(5500, -500, eave)});

  // The roof's area is that of the plan, increased by the slope.
  EXPECT_NEAR(blocks.GetTotalRoofArea(), 126e6 * std::sqrt(2), 126e6 * 1e-4);
  EXPECT_NEAR(blocks.GetHighestRoof(WRoofHeight::Ridge), GetParam().origin.z + 7000, 0.2);
}

TEST(BlockRoof, OfAWingEndsAtTheWallOfATallerHouse) {
  const WRoofDefaults gable{WRoofStyle::Gable, 30, 0};
  WBlockArray blocks;
  blocks.AddNewBlock({0, 0}, {12000, 8000}, MakeStoreys(2), 0, gable);
  WBlock* wing = blocks.AddNewBlock({0, -6000}, {5000, 0}, MakeStoreys(2), 1, gable);
  ASSERT_TRUE(wing);
  EXPECT_EQ(wing->GetEaveElevation(), 3000);
  blocks.JoinRoofs(false);
  EXPECT_EQ(wing->panels[0].type, WRoofPanelType::Joined);
  EXPECT_EQ(wing->panels[0].slope, 90);
  EXPECT_EQ(wing->panels[0].GetVertex(1).y, 0);
}

// A house, its wing, and a block at the end of the wing, in a row. The roof of that last block keeps its
// height, whatever the height of the wing is.
TEST(BlockRoof, HasAGableWhereNoOtherRoofOrWallMeetsIt) {
  const WRoofDefaults gable{WRoofStyle::Gable, 30, 0}, flat{WRoofStyle::Flat, 0, 0};
  const auto make = [&](const WRoofDefaults& middle, int levels) {
    WBlockArray blocks;
    blocks.AddNewBlock({0, 0}, {12000, 8000}, MakeStoreys(2), 1, gable);
    blocks.AddNewBlock({1000, -6000}, {9000, 0}, MakeStoreys(2), 1, middle);
    blocks.AddNewBlock({2000, -12000}, {7000, -6000}, MakeStoreys(2), levels, gable);
    FitAllRoofs(blocks);
    EXPECT_EQ(blocks[2]->panels[0].type, WRoofPanelType::Gable) << "until the user joins it";
    blocks.JoinRoofs(false);
    return blocks;
  };
  const float rise = 2500 * std::tan(std::numbers::pi_v<float> / 6);
  for (const bool isFlat : {false, true}) {
    SCOPED_TRACE(isFlat ? "beside a flat roof" : "beside a gable roof");
    WBlockArray blocks = make(isFlat ? flat : gable, 1);
    ASSERT_EQ(blocks.GetSize(), 3);
    EXPECT_EQ(blocks[2]->panels[0].type == WRoofPanelType::Joined, !isFlat);
    EXPECT_NEAR(blocks[2]->rise, rise, 1);
    blocks[1]->SetFlatRoof(true);
    FitAllRoofs(blocks);
    EXPECT_NE(blocks[2]->panels[0].type, WRoofPanelType::Joined);
    EXPECT_NEAR(blocks[2]->rise, rise, 1);
  }
  WBlockArray left = make(gable, 1);
  ASSERT_EQ(left[2]->panels[0].type, WRoofPanelType::Joined);
  left.DeleteAt(1);
  FitAllRoofs(left);
  EXPECT_EQ(left[1]->panels[0].type, WRoofPanelType::Gable);
  EXPECT_EQ(left[1]->panels[0].slope, 90);
}

TEST_P(Anywhere, DefaultRoofsHaveTheirStyleAndSlope) {
  const double tangent = std::tan(std::numbers::pi / 6);
  const WBlock gable = MakeBlock(At(0, 0), At(4000, 2000), {WRoofStyle::Gable, 30, 120});
  EXPECT_EQ(gable.ridge, WRidge::AlongX);
  EXPECT_NEAR(gable.rise, tangent * 1000, 0.05);
  for (int side : {0, 2}) EXPECT_EQ(gable.panels[side].type, WRoofPanelType::Plane);
  for (int side : {1, 3}) EXPECT_EQ(gable.panels[side].type, WRoofPanelType::Gable);
  EXPECT_NEAR(gable.panels[1].GetVertex(1).x, At(4000, 0).x, 0.05);
  EXPECT_NEAR(gable.panels[0].GetVertex(2).x, At(4120, 0).x, 0.05);  // the roof overhangs the gable by 120
  EXPECT_NEAR(gable.GetRoofArea(), 8e6 / std::cos(std::numbers::pi / 6), 2000);

  const WBlock square = MakeBlock(At(0, 0), At(3000, 3000), {WRoofStyle::Hip, 30, 0});
  EXPECT_EQ(square.ridge, WRidge::AlongY);
  ExpectNear(square.panels[0].GetVertex(1), WPoint(At(1500, 1500).x, At(1500, 1500).y, 3000 + 1500 * float(tangent)),
             0.2f);

  WBlock flat = MakeBlock(At(0, 0), At(4000, 2000), {WRoofStyle::Flat, 0, 0});
  EXPECT_TRUE(flat.IsFlatRoof());
  EXPECT_NEAR(flat.GetRoofArea(), 8e6, 1000);
}

TEST(BlockRoof, HasTheSlopeOfEachPanel) {
  WBlock block = MakeBlock({0, 0}, {4000, 2000}, {WRoofStyle::Hip, 45, 0});
  block.panels[1].slope = 60;
  block.SetFlatRoof(true);
  EXPECT_TRUE(block.IsFlatRoof());
  block.SetFlatRoof(false);
  EXPECT_EQ(block.panels[1].slope, 60);
  EXPECT_EQ(block.panels[0].slope, 45);

  // Planes with different slopes meet in one ridge.
  block.panels[0].slope = 60;
  block.BuildRoofPanels();
  const double high = std::tan(std::numbers::pi / 3);
  EXPECT_NEAR(block.GetRidgeCoordinate(), 2000 - 2000 / (high + 1), 0.05);
  EXPECT_NEAR(block.rise, 2000 / (high + 1) * high, 0.05);

  // A shed roof: one plane is vertical, and the other one spans the whole width.
  block.panels[0].slope = 90;
  block.BuildRoofPanels();
  EXPECT_NEAR(block.rise, 2000, 0.05);
  EXPECT_NEAR(block.GetRidgeCoordinate(), 2000, 0.05);
  EXPECT_TRUE(block.IsShedSlope(Side::South));
  EXPECT_FALSE(block.IsShedSlope(Side::North));

  // A shed roof can also be made by moving the ridge above a wall. Rounding may put the ridge slightly next to that
  // wall: as floats, 2.8 + 202.8 gives 205.59999 and not 205.6.
  WBlock shed = MakeBlock({0, 2.8f}, {600, 205.6f}, {WRoofStyle::Gable, 30, 0});
  for (const Side side : {Side::North, Side::South}) {
    shed.SetRidgeCoordinate(shed.GetSideCoordinate(side));
    shed.RecomputePlaneSlopes();
    EXPECT_TRUE(shed.HasVerticalPlane());
    EXPECT_EQ(shed.panels[side].slope, 90);
  }

  // If a ridge is lowered to the eaves and raised again, it returns to its former place.
  block = MakeBlock({0, 0}, {4000, 2000}, {WRoofStyle::Gable, 30, 0});
  block.SetRidgeCoordinate(800);
  for (const float rise : {0, 500}) {
    block.rise = rise;
    block.RecomputePlaneSlopes();
    block.BuildRoofPanels();
    EXPECT_NEAR(block.GetRidgeCoordinate(), 800, 0.05);
    EXPECT_NEAR(block.rise, rise, 0.05);
  }

  // If two hips are so shallow that they wouldn't meet the ridge within the length of the block, they become steeper.
  block = MakeBlock({0, 0}, {4000, 2000}, {WRoofStyle::Hip, 60, 0});
  // The ridge is 1732 above the eaves, and each hip may reach 2000 inwards. So hips need
  // at least atan(1732 / 2000) = 40.9 degrees.
  block.panels[1].slope = 10, block.panels[3].slope = 10;
  EXPECT_EQ(block.AdjustHipSlope(Side::East, false), 50);
  EXPECT_EQ(block.panels[3].slope, 50);
  EXPECT_EQ(block.AdjustHipSlope(Side::North, false), std::nullopt);

  // If the block becomes narrower while the ridge is lowered, the ridge stays above the block.
  block = MakeBlock({0, 0}, {4000, 2000}, {WRoofStyle::Gable, 30, 0});
  block.SetRidgeCoordinate(1900);
  for (const float rise : {0, 500}) {
    block.rise = rise;
    block.RecomputePlaneSlopes();
    block.MoveSideTo(Side::North, 1000);
    block.BuildRoofPanels();
  }
  EXPECT_NEAR(block.GetRidgeCoordinate(), 1000, 0.05);
  EXPECT_EQ(block.panels[0].slope, 90);
}

// If the sloped ends take up the whole length, each panel still keeps its slope, and a gable stays vertical.
TEST(BlockRoof, KeepsTheSlopesOfHipsThatMeet) {
  using enum WRoofPanelType;
  struct Case {
    float length, width;
    std::array<float, 2> slopes;  // first the slope of both planes, then that of the hips before FitRoof, in degrees
    std::array<WRoofPanelType, 2> ends;
    float apex;  // where the sloped ends meet the ridge, as a share of the length
  };
  const Case cases[] = {{360, 720, {20, 20}, {Hip, Gable}, 1},  // rounding made this hip longer than the block
                        {360, 720, {20, 20}, {Gable, Hip}, 0},
                        {720, 1440, {45, 45}, {Hip, Gable}, 1},
                        {100, 3000, {45, 20}, {Hip, Hip}, 0.5f},  // even at the greatest slope these hips don't meet
                        {100, 3000, {45, 20}, {Hip, Gable}, 1}};
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    WBlock block = MakeBlock({0, 0}, {c.length, c.width}, {WRoofStyle::Hip, c.slopes[0], 0});
    block.SetRidge(WRidge::AlongX);
    for (const int side : {0, 2}) block.panels[side].type = Plane, block.panels[side].slope = c.slopes[0];
    for (const int end : {0, 1}) {
      WRoofPanel& panel = block.panels[end == 0 ? 3 : 1];
      panel.type = c.ends[end];
      panel.slope = c.ends[end] == Gable ? 90 : c.slopes[1];
    }
    block.PlaceRidgeBySlopes(Side::North);
    FitRoof(block);
    for (const int side : {1, 3}) {
      const WRoofPanel& panel = block.panels[side];
      EXPECT_NEAR(panel.GetVertex(1).x, c.apex * c.length, 0.05);
      EXPECT_NEAR(panel.slope, std::atan2(panel.GetRise(), panel.GetRun()) * 180 / std::numbers::pi, 0.05);
    }
  }
}

TEST_P(Anywhere, BlocksOverlapTouchOrAreApart) {
  using enum WBlockRelation;
  const WBlock block = MakeBlock(At(0, 0), At(1000, 1000));
  struct Case {
    WPoint low, high;
    WBlockRelation relation;
    Side side = Side::None, contactSide = Side::None;
  };
  const Case cases[] = {
      {At(2000, 0), At(3000, 1000), Apart},
      {At(1000, 0), At(2000, 1000), Contact, Side::East, Side::East},
      {At(-1000, 200), At(0, 700), Contact, Side::West, Side::West},
      {At(0, 1000), At(1000, 2000), Contact, Side::North, Side::North},
      {At(1000, 500), At(2000, 1500), StaggeredContact, Side::East, Side::East},
      {At(1000, 1000), At(2000, 2000), Corner},
      {At(200, 200), At(800, 800), Contained},
      {At(500, 300), At(1500, 1300), StaggeredOverlap, Side::None, Side::East},
      {At(800, 200), At(2000, 800), Overlap, Side::East, Side::East},
      {At(800, -500), At(2000, 1500), Overlap, Side::East, Side::East},
  };
  for (const Case& c : cases) {
    const WBlock other = MakeBlock(c.low, c.high);
    EXPECT_EQ(block.Classify(other).relation, c.relation) << &c - cases;
    EXPECT_EQ(block.Classify(other).side, c.side) << &c - cases;
    EXPECT_EQ(block.GetContactSide(other), c.contactSide) << &c - cases;
    EXPECT_EQ(other.Classify(block).relation, c.relation) << &c - cases;
  }
}

TEST(Blocks, MustTouchAnotherBlockOfTheBuilding) {
  WBlockArray blocks;
  const auto add = [&](float x, float y) {
    return blocks.AddNewBlock({x, y}, {x + 1000, y + 1000}, MakeStoreys(1), 0, {});
  };
  EXPECT_EQ(add(0, 0)->name, "Block 1");
  EXPECT_FALSE(add(5000, 0));  // away from the other blocks
  EXPECT_EQ(add(1000, 0)->name, "Block 2");
  blocks[1]->name = "block 3";
  EXPECT_EQ(add(2000, 0)->name, "Block 4");
  EXPECT_FALSE(add(1500, 1000));  // overlaps two blocks
  EXPECT_FALSE(blocks.AddNewBlock({0, 1000}, {0, 2000}, MakeStoreys(1), 0, {}));
  EXPECT_EQ(blocks.GetSize(), 3);
  EXPECT_TRUE(blocks.AreAllLinked());
  WBlockArray pairs = blocks;  // each block has a neighbour, but there are two buildings
  *pairs.AddCopy(*blocks[0]) = MakeBlock({3000, 0}, {4000, 1000});
  pairs[1]->MoveSideTo(Side::East, 1500);
  EXPECT_FALSE(pairs.AreAllLinked());
  EXPECT_EQ(blocks.FindAtPoint({1500, 1004}, 5), blocks[1]);
  EXPECT_EQ(blocks.FindAllAtPoint({1000, 500}, 5).size(), 2u);
  EXPECT_EQ(blocks.FindAtPoint({1500, 500}, 5, 2), nullptr);
  EXPECT_EQ(blocks.GetExtents().high.x, 3000);
}

// Two blocks side by side, of which the first has one storey more, and a third block that fills a corner of the first.
TEST(Blocks, JoinTheBlockThatSurroundsThem) {
  WBlockArray blocks;
  const auto add = [&](const WPoint& low, const WPoint& high, int levels) {
    const WBlock* made = blocks.AddNewBlock(low, high, MakeStoreys(levels), 0, {});
    ASSERT_TRUE(made);
    EXPECT_EQ(made->GetTopStoreyIndex(), levels);
  };
  add({0, 0}, {1000, 1000}, 2);
  add({1000, 0}, {2000, 1000}, 1);
  add({500, 0}, {1000, 500}, 2);  // inside the first block, next to the second one
  const auto countJoined = [&](int block, int level) { return GetJoinedBlocks(blocks, *blocks[block], level).size(); };
  for (const int block : {0, 1, 2}) EXPECT_EQ(countJoined(block, 1), 3);
  for (const int block : {0, 2}) EXPECT_EQ(countJoined(block, 2), 2);
  EXPECT_EQ(countJoined(1, 2), 1);
}

void ExpectOwnLinks(const WBlockArray& blocks) {
  for (WBlock* block : blocks) {
    for (const WRoofPanel& panel : block->panels) EXPECT_EQ(panel.block, block);
  }
}

TEST(Blocks, AreCompleteInCopiesAndFiles) {
  WBlockArray blocks;
  blocks.AddNewBlock({0, 0}, {12000, 8000}, MakeStoreys(2), 0, {WRoofStyle::Hip, 40, 300});
  blocks.AddNewBlock({0, -6000}, {5000, 0}, MakeStoreys(1), 0, {WRoofStyle::Gable, 30, 300});
  blocks[1]->skipGableEnds = true;
  blocks[1]->ridgeOffset = 11;
  const WBlockArray copy = blocks;
  ExpectOwnLinks(copy);

  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  blocks.Serialize(out);
  CArchive in{std::span<const uint8_t>(bytes)};
  WBlockArray read;
  read.Serialize(in);
  EXPECT_EQ(in.GetRemaining(), 0u);
  ASSERT_EQ(read.GetSize(), 2);
  for (int i : {0, 1}) EXPECT_TRUE(read[i]->IsEqual(*blocks[i]));
  ExpectOwnLinks(read);
  EXPECT_EQ(read[1]->ridgeOffset, 11);
  EXPECT_TRUE(read[1]->skipGableEnds);
  EXPECT_TRUE(read[0]->panels[1].GetPoints().IsEqual(blocks[0]->panels[1].GetPoints()));
  EXPECT_EQ(read[0]->GetEaveElevation(), 6000);

  for (size_t length = 0; length < bytes.size(); length += 7) {
    CArchive cut({bytes.data(), length});
    EXPECT_THROW(read.Serialize(cut), ArchiveError) << length;
  }
  EXPECT_EQ(read.GetSize(), 2);  // a failed read leaves the blocks unchanged
}

TEST(Blocks, ReadOlderFiles) {
  WBlock block = MakeBlock({0, 0}, {4000, 2000});
  block.name = "Old";
  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  block.Serialize(out);
  const auto read = [&](int schema, size_t length) {
    CArchive in({bytes.data(), length});
    in.context.schemas["WBlock"] = schema;
    WBlock found;
    found.Serialize(in);
    EXPECT_EQ(in.GetRemaining(), 0u);
    return found;
  };
  EXPECT_EQ(read(1, bytes.size() - 4).name, "Old");
  const WBlock first = read(0, 4 + 2 + 4 * 12);  // this version stores only the outline of a block
  EXPECT_EQ(first.GetWidthX(), 4000);
  EXPECT_EQ(first.panels[0].slope, 30);

  std::vector<uint8_t> panelBytes;
  CArchive panelOut(panelBytes);
  WRoofPanel panel = block.panels[2];
  panel.WPolygon::Serialize(panelOut);
  panelOut& panel.slope& panel.overhang& panel.type& panel.side;
  panelOut.WriteObject(nullptr);
  CArchive panelIn{std::span<const uint8_t>(panelBytes)};
  panelIn.context.schemas["WRoofPanel"] = 0;
  WRoofPanel readPanel;
  readPanel.Serialize(panelIn);
  EXPECT_EQ(readPanel.type, panel.type);
  EXPECT_EQ(readPanel.side, Side::South);
  EXPECT_EQ(readPanel.block, nullptr);
}

// A model to test the copies for undo: nothing in a copy may refer to the original.
struct Model {
  WPointArray points;
  WWallArray walls;
  WDiaphragmArray areas;
  WBlockArray blocks;

  Model() = default;
  Model(const Model& other) : points(other.points), walls(other.walls), areas(other.areas), blocks(other.blocks) {
    for (WShearWall* wall : walls) wall->FollowPoints(points);
    for (WDiaphragm* area : areas) area->FollowPoints(points);
    for (WBlock* block : blocks) block->FollowPoints(points);
  }
};

TEST(Model, CopiesAreIndependent) {
  auto model = std::make_unique<Model>();
  WShearWall* wall = model->walls.AddNew();
  wall->SetFromCorners({0, 0, 0}, {4000, 0, 2700}, model->points);
  ASSERT_TRUE(wall->AddOpening({1000, 0, 2100}, {2000, 0, 0}, wall->GetNewOpeningSides([](int) { return false; })));
  WDiaphragm* area = model->areas.AddNew();
  area->SetFromCorners({0, 0, 0}, {4000, 3000, 0}, model->points);
  area->loads.AddNew()->SetPoints(area->GetPoints(), model->points);
  area->RebuildFraming();
  model->blocks.AddNew()->SetFromCorners({0, 0, 0}, {4000, 3000, 0}, model->points);

  const Model copy = *model;
  model.reset();
  WPoint* corner = copy.walls[0]->GetPoint(3);
  corner->x = -500;  // this point is also a corner of the area, of its load, and of the block
  EXPECT_EQ(copy.areas[0]->GetVertex(3).x, -500);
  EXPECT_EQ(copy.areas[0]->loads[0]->GetVertex(3).x, -500);
  EXPECT_EQ(copy.blocks[0]->GetOrigin().x, -500);
  EXPECT_EQ(copy.walls[0]->openings[0].GetStart(), 1000);
  EXPECT_EQ(copy.areas[0]->members[0]->results.frame, copy.areas[0]);
}

WShearWall* AddWall(WWallArray& walls, const WPoint& from, const WPoint& to, WFaceIndex face) {
  WShearWall* wall = walls.AddNew();
  wall->SetFromCorners(from, to + WPoint(0, 0, 2700));
  wall->faceIndex = face;
  if (face == WFaceIndex::None) wall->interior = WFrameInterior::Interior;
  return wall;
}

TEST_P(Anywhere, BuildingFacesAreThoseOfExteriorWalls) {
  WWallArray walls;
  AddWall(walls, At(0, 0), At(9000, 0), WFaceIndex::South);
  AddWall(walls, At(0, 2000), At(9000, 2000), WFaceIndex::None);
  AddWall(walls, At(0, 5000), At(4000, 5000), WFaceIndex::North);
  AddWall(walls, At(4000, 6000), At(9000, 6000), WFaceIndex::North);
  WFace north(0, 1), east(1, 1);
  north.BuildFromWalls(walls);
  east.BuildFromWalls(walls);
  EXPECT_EQ(north.GetWalls(), (std::vector{2, 3}));
  EXPECT_TRUE(east.GetWalls().empty());
  EXPECT_FALSE(east.GetWallLine());
  EXPECT_NEAR(*north.GetWallLine(), At(0, 6000).y, 0.05);
  EXPECT_EQ(north.FindWallAt(walls, At(4000, 0).x, At(0, 5100).y), 2);
  EXPECT_EQ(north.FindWallAt(walls, At(4000, 0).x, At(0, 5900).y), 3);
  EXPECT_EQ(north.FindWallAt(walls, At(9500, 0).x, At(0, 5900).y), -1);

  walls[3]->blockIndex = 1;  // a block's face consists only of its own walls
  walls[2]->blockIndex = 0;
  north.BuildFromWalls(walls, 0);
  EXPECT_EQ(north.GetWalls(), std::vector{2});
  EXPECT_NEAR(*north.GetWallLine(), At(0, 5000).y, 0.05);
  EXPECT_NEAR(north.GetEnd(), At(4000, 0).x, 0.05);
}

TEST(Faces, StoreGeneratedLoadsOfTheirBlock) {
  WStorey storey(1, 0, 0, 0);
  storey.blockIndex = 2;
  GeneratedFaceLoads lent;
  lent.loads.AddNew();
  for (const char* name : {"Wind", "Other block"}) {
    WLoad* load = lent.loads.Add(std::make_unique<WGeneratedLoad>());
    load->SetName(name);
    load->SetLevel(1);
    load->SetFace(WFaceIndex::East);
    load->SetBlockIndex(lent.loads.GetSize());  // first load: block 2, the block of the storey; second load: block 3
  }
  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  out.context.Lend(lent);
  storey.Serialize(out);
  CArchive in{std::span<const uint8_t>(bytes)};
  GeneratedFaceLoads pool;
  in.context.Lend(pool);
  WStorey read;
  read.Serialize(in);
  ASSERT_EQ(pool.loads.GetSize(), 1);
  EXPECT_EQ(pool.loads[0]->GetName(), "Wind");
}

TEST(RoofPanel, FindsTheHeightOfAGableAboveAPoint) {
  const WBlock block = MakeBlock({0, 0}, {4000, 2000}, {WRoofStyle::Gable, 45, 0});
  const WRoofPanel& gable = block.panels[1];  // 1000 high and 2000 wide
  EXPECT_NEAR(gable.GetMeanHeightAboveWall(3000, WLine({4000, 0, 0}, {4000, 2000, 0})), 500, 0.1);
  EXPECT_NEAR(gable.GetMeanHeightAboveWall(2900, WLine({4000, 0, 0}, {4000, 1000, 0})), 600, 0.1);
  EXPECT_NEAR(gable.GetMeanHeightAboveWall(3000, WLine({4000, -2000, 0}, {4000, 2000, 0})), 250, 0.1);
  EXPECT_EQ(gable.GetRafterLength(), gable.GetRise());
  EXPECT_NEAR(gable.GetProjectedArea(), 1e6, 100);
  EXPECT_EQ(WRoofPanel().GetRafterLength(), 0);
}

}  // namespace
