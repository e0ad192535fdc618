#include <gtest/gtest.h>

#include <cmath>

#include "building/generation/wind/WWindLoad.h"
#include "building/structure/StructureArchiving.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

std::vector<uint8_t> Store(WStructure& structure) {
  std::vector<uint8_t> bytes;
  StructureArchiving archiving;
  CArchive archive(bytes);
  archiving.LendTo(archive);
  structure.Serialize(archive);
  return bytes;
}

std::unique_ptr<WStructure> Read(const std::vector<uint8_t>& bytes) {
  auto read = std::make_unique<WStructure>();
  StructureArchiving archiving;
  CArchive archive{std::span<const uint8_t>(bytes)};
  archiving.LendTo(archive);
  read->Serialize(archive);
  EXPECT_EQ(archive.GetRemaining(), 0u);
  return read;
}

WLoad& AddGenerated(WStructure& structure, int block, int level, WFaceIndex face, const char* name) {
  WLoad& load = *structure.loads.Add(std::make_unique<WWindLoad>());
  load.SetName(name);
  load.SetBlockIndex(block);
  load.SetLevel(level);
  load.SetFace(face);
  return load;
}

TEST(StructureArchive, WritesTheSameFileAfterReadingIt) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    RegionScope scope(region);
    SmallBuilding house(2);
    WStructure& structure = house.structure;
    structure.blocks[0]->storeys.SetBlockIndex(0);
    auto& south = dynamic_cast<WWindLoad&>(AddGenerated(structure, 0, 2, WFaceIndex::South, "south"));
    south.target = WindTarget::Wall | WindTarget::Windward;
    structure.loads.AddNew()->SetName("entered");
    AddGenerated(structure, -1, 1, WFaceIndex::None, "nowhere");
    AddGenerated(structure, 0, 1, WFaceIndex::North, "north");
    structure.holddowns.resize(2);
    structure.holddowns[1].id = 7;
    structure.tiedownComponents.resize(1);
    structure.generation.baseShear = {10, 20};
    structure.flexibleAnalysis = false;

    const std::vector<uint8_t> bytes = Store(structure);
    const auto read = Read(bytes);
    EXPECT_EQ(Store(*read), bytes);
    ASSERT_EQ(read->walls.GetSize(), structure.walls.GetSize());
    EXPECT_EQ(read->walls[3]->GetVertex(0), structure.walls[3]->GetVertex(0));
    EXPECT_EQ(read->walls[3]->GetSharedPoints(), &read->points);
    EXPECT_EQ(read->GetLevelCount(), 2);
    EXPECT_FALSE(read->flexibleAnalysis);
    const auto* wind = dynamic_cast<WWindLoad*>(read->loads[1]);
    ASSERT_NE(wind, nullptr);
    EXPECT_TRUE(Has(wind->target, WindTarget::Windward));
    std::vector<std::string> names;
    for (const WLoad* load : read->loads) names.push_back(load->GetName());
    EXPECT_EQ(names, (std::vector<std::string>{"entered", "south", "nowhere", "north"}));
  }
}

// Returns a building without objects as a file of an older schema stores it. Each
// condition shows which schema has added the value.
std::vector<uint8_t> WriteOld(int schema) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  const auto number = [&](float value) { archive& value; };
  const auto word = [&](int value) { archive& value; };
  const auto lists = [&](int count) {
    for (int i = 0; i < count; ++i) archive.Count(0);
  };
  const auto site = [&](Importance importance) {
    WBuildingSite written;
    written.general.importance = importance;
    written.Serialize(archive);
  };
  WPolygon().Serialize(archive);
  lists((schema >= 7) + (schema >= 16) + (schema >= 17));  // empty lists of hold-downs, tie-downs and their runs
  lists(3);                                                // empty lists of points, walls and blocks
  if (schema >= 4) lists(3);                               // empty lists of beams, columns and joist areas
  if (schema >= 3) {
    for (const float value : {1.3f, 100.0f, 20.0f, 30.0f, 0.8f}) number(value);
  }
  if (schema >= 12) word(4);
  if (schema >= 15) {
    for (const float value : {0.1f, 0.2f, 0.3f, 0.4f}) number(value);
  }
  if (schema >= 18) word(1);
  lists(1);                   // an empty list of entered loads
  if (schema >= 2) word(0);   // no generated loads
  if (schema >= 1) lists(1);  // an empty list of storeys
  if (schema >= 1) word(1);
  if (schema >= 2) site(Importance::High);
  if (schema >= 14) site(Importance::Low);  // the site for which the loads were generated
  if (schema >= 5) word(0);
  if (schema >= 6) word(0);
  if (schema >= 8) word(0), word(1);
  return bytes;
}

TEST(StructureArchive, OlderFilesGetTheMinimumWindPressuresOfTheCode) {
  RegionScope us(REGION::USA);
  SmallBuilding house(1);
  house.structure.site.wind.minimumWallPressure = 9.6f;
  house.structure.site.wind.minimumRoofPressure = 12;
  const WWindData read = Read(Store(house.structure))->site.wind;
  EXPECT_EQ(read.minimumWallPressure, 16);
  EXPECT_EQ(read.minimumRoofPressure, 12);
}

// Files with an invalid height are refused, so that no such building is designed.
TEST(StructureArchive, StoreysAndRoofsWithInvalidNumbersAreRefused) {
  const RegionScope scope(REGION::USA);
  SmallBuilding house(2);
  WBlock& block = *house.structure.blocks[0];
  WStorey &storey = house.structure.storeys[1], &ofBlock = block.storeys[0];
  for (float* number : {&storey.elevation, &storey.floorDepth, &storey.height, &storey.shrinkageLength,
                        &storey.boltLength, &ofBlock.height, &block.rise, &block.ridgeOffset}) {
    const SetRevert<float> damaged(*number, std::nanf(""));
    EXPECT_THROW(Read(Store(house.structure)), ArchiveError);
  }
  EXPECT_EQ(Read(Store(house.structure))->GetLevelCount(), 2);
  block.GetPoint(2)->x += 1;  // the block is no rectangle any more
  EXPECT_THROW(Read(Store(house.structure)), ArchiveError);
}

// If a file gave a wall or an opening a wrong corner, the plan would show another shape than the design uses.
TEST(StructureArchive, WallsAndOpeningsWithAWrongCornerAreRefused) {
  const RegionScope scope(REGION::USA);
  SmallBuilding house;
  WStructure& structure = house.structure;
  WShearWall& wall = house.GetWall(WFaceIndex::South);
  const float floor = wall.GetBaseElevation();
  ASSERT_TRUE(wall.AddOpening({100, 0, floor}, {136, 0, floor + 80}, {WOpeningSide(1), WOpeningSide(1)}));
  EXPECT_EQ(Read(Store(structure))->walls[2]->openings.size(), 1u);

  WPointArray& points = structure.points;
  const int elsewhere = points.FindOrAdd({0, 360, floor}), beyond = points.FindOrAdd({520, 0, floor}),
            aboveBeyond = points.FindOrAdd({520, 0, floor + 80}), low = points.FindOrAdd({480, 0, floor + 10});
  const auto isRefused = [&](WQuadrilateral& plane, std::initializer_list<std::pair<int, int>> corners) {
    const std::vector<int> own = plane.GetIndices();
    std::vector<int> changed = own;
    for (const auto& [corner, point] : corners) changed[static_cast<size_t>(corner)] = point;
    plane.SetIndices(changed, points);
    const std::vector<uint8_t> bytes = Store(structure);
    plane.SetIndices(own, points);
    try {
      Read(bytes);
      return false;
    } catch (const ArchiveError&) {
      return true;
    }
  };
  WOpening& opening = wall.openings[0];
  for (int corner = 0; corner < 4; ++corner) EXPECT_TRUE(isRefused(opening, {{corner, elsewhere}})) << corner;
  EXPECT_TRUE(isRefused(opening, {{1, aboveBeyond}, {2, beyond}})) << "beyond the end of the wall";
  EXPECT_TRUE(isRefused(wall, {{1, low}})) << "a top corner that no plan shows";
}

// The program computes the corners of a roof panel anew, whatever the file says. Otherwise the plan could show one
// roof, and the design use the gable of another.
TEST(StructureArchive, RoofPanelsGetTheCornersOfTheirBlock) {
  const RegionScope scope(REGION::USA);
  SmallBuilding house(1, 1, {WRoofStyle::Gable, 30, 0});
  WStructure& structure = house.structure;
  WRoofPanel& gable = structure.blocks[0]->panels[Side::East];
  const WPointArray corners = gable.GetPoints();
  WPointArray changed = corners;
  changed[1] = WPoint(480, 10, 131);
  gable.SetPoints(changed);
  const auto read = Read(Store(structure));
  for (int corner = 0; corner < gable.GetVertexCount(); ++corner)
    EXPECT_EQ(read->blocks[0]->panels[Side::East].GetVertex(corner), corners[corner]) << corner;
}

// Files with a value that no form accepts are refused. Each of these values
// could make a building pass that should fail.
TEST(StructureArchive, ValuesBeyondTheirFieldsAreRefused) {
  struct Row {
    const char* fault;
    std::function<void(WStructure&)> change;
  };
  const auto wall = [](WStructure& structure) -> WShearWall& { return *structure.walls.GetAt(0); };
  const Row rows[] = {
      {"The thickness of the sheathing", [&](WStructure& s) { wall(s).sides[0].sheathing.thickness = 3; }},
      {"The edge spacing", [&](WStructure& s) { wall(s).sides[0].fastening.edgeSpacing = 0.1f; }},
      {"The size of the fastener has the unknown code 60",
       [&](WStructure& s) { wall(s).sides[0].fastening.size = 60; }},
      {"The number of end studs", [&](WStructure& s) { wall(s).ends[1].endStuds = 50; }},
      {"The type has the unknown code 4", [&](WStructure& s) { wall(s).type = WallType(4); }},
      {"The dead load", [&](WStructure& s) { wall(s).lineLoad = 1e6f; }},
      {"The stud spacing", [&](WStructure& s) { wall(s).spacing = std::nanf(""); }},
      {"The joist spacing", [](WStructure& s) { s.joistAreas.AddNew()->spacing = 0.01f; }},
      {"Hold-down Strong: The capacity", [](WStructure& s) { s.holddowns[0].displacements[0].capacity = 1e8f; }},
      {"Hold-down Strong: The displacement", [](WStructure& s) { s.holddowns[0].displacements[0].displacement = -1; }},
      {"Level 1: The wall height", [](WStructure& s) { s.blocks[0]->storeys[0].height = -96; }},
      {"The slope of the roof", [](WStructure& s) { s.blocks[0]->panels[0].slope = 120; }},
      {"Site: R takes a number from 0.5 to 8.5, not 60", [](WStructure& s) { s.site.seismic.R[1] = 60; }},
      {"The level has the unknown code 40", [](WStructure& s) { s.loads.AddNew()->SetLevel(40); }},
      {"a level that the building does not have", [&](WStructure& s) { wall(s).level = 0; }},
      {"a level that the building does not have", [&](WStructure& s) { wall(s).level = s.GetLevelCount() + 1; }},
      {"The magnitude", [](WStructure& s) { s.loads.AddNew()->SetMagnitude(WLoadEnd::Start, -1e8f); }},
  };
  const RegionScope us(REGION::USA);
  const auto build = [] {
    SmallBuilding house;
    house.structure.holddowns = {WHolddown()};
    house.structure.holddowns[0].name = "Strong";
    house.structure.holddowns[0].displacements.resize(1);
    return house.structure;
  };
  WStructure sound = build();
  for (const float none : {0.f, -1.f}) sound.walls[0]->sides[0].fastening.edgeSpacing = none, Read(Store(sound));
  // A generated load may be greater than any that the user may enter.
  WLoad& generated = *sound.loads.AddNew();
  generated.SetOrigin(WLoadOrigin::Generated);
  generated.SetMagnitude(WLoadEnd::Start, 1e8f);
  // A computed period may be longer than any that the user may enter.
  sound.site.seismic.periodByProgram = true;
  sound.site.seismic.period[0] = 30;
  // The slope of a roof that continues over the next block may be more than 90 degrees.
  sound.blocks[0]->panels[0].type = WRoofPanelType::Joined;
  sound.blocks[0]->panels[0].slope = 150;
  EXPECT_EQ(Read(Store(sound))->blocks[0]->panels[0].slope, 150);
  for (const auto& [fault, change] : rows) {
    WStructure changed = build();
    change(changed);
    const std::vector<uint8_t> bytes = Store(changed);
    try {
      Read(bytes);
      ADD_FAILURE() << fault;
    } catch (const ArchiveError& error) {
      EXPECT_NE(std::string(error.what()).find(fault), std::string::npos) << error.what() << "\n" << fault;
    }
  }
}

TEST(StructureArchive, EveryOlderVersionIsRead) {
  RegionScope us(REGION::USA);
  for (int schema = 0; schema <= 18; ++schema) {
    SCOPED_TRACE(schema);
    const std::vector<uint8_t> bytes = WriteOld(schema);
    WStructure read;
    StructureArchiving archiving;
    CArchive archive{std::span<const uint8_t>(bytes)};
    archive.context.schemas["WStructure"] = schema;
    archiving.LendTo(archive);
    read.Serialize(archive);
    EXPECT_EQ(archive.GetRemaining(), 0u);
    const LastGeneration& last = read.generation;
    EXPECT_FLOAT_EQ(last.baseShear[1], schema >= 3 ? 30 : 0);
    EXPECT_FLOAT_EQ(last.sds[1][0], schema >= 15 ? 0.3f : schema >= 3 ? 0.8f : 0);
    EXPECT_EQ(last.designCode, schema >= 12 ? 4 : -1);
    EXPECT_EQ(last.enclosureClassified, schema >= 2);
    EXPECT_EQ(last.site.general.importance, schema >= 14  ? Importance::Low
                                            : schema >= 2 ? Importance::High
                                                          : Importance::Normal);
    EXPECT_EQ(last.appliesTo, (std::array<bool, 2>{schema < 5, schema < 6}));
    EXPECT_EQ(read.rigidAnalysis, schema < 8);
    EXPECT_TRUE(read.flexibleAnalysis);
  }
}

// Older files don't say how much wood shrinks between storeys, so the program computes it. Without
// shrinkage, walls would drift too little.
TEST(StructureArchive, OlderFilesGetWoodThatShrinksBetweenStoreys) {
  RegionScope us(REGION::USA);
  std::vector<uint8_t> bytes;
  CArchive writing(bytes);
  for (float value : {34.0f, 10.0f, 96.0f}) writing& value;
  int level = 1;
  writing& level;
  WStorey read;
  CArchive archive{std::span<const uint8_t>(bytes)};
  archive.context.schemas["WStorey"] = 0;
  read.Serialize(archive);
  EXPECT_FLOAT_EQ(read.shrinkageLength, 0.925f * 10 + 4.5f);
  EXPECT_FLOAT_EQ(read.boltLength, 14.5f);
}

// Files of the second version hold walls, blocks and the storeys of the building, but not those of its blocks.
TEST(StructureArchive, BlocksOfOlderFilesGetTheStoreysOfTheBuilding) {
  RegionScope us(REGION::USA);
  WStructure old;
  old.storeys.emplace_back(1, 34.0f, 10.0f, 96.0f);
  old.storeys.emplace_back(2, 130.0f, 0.0f, 0.0f);
  std::vector<uint8_t> bytes;
  CArchive writing(bytes);
  StructureArchiving archiving;
  writing.context.Lend(old.points);
  old.outline.Serialize(writing);
  old.points = WPointArray{{0, 100, 0}, {200, 100, 0}, {200, 0, 0}, {0, 0, 0}};
  old.points.Serialize(writing);
  writing.Count(0);
  writing.Count(1);
  WQuadrilateral plan;
  plan.SetIndices({0, 1, 2, 3}, old.points);
  plan.Serialize(writing);
  writing.Count(0);
  old.storeys.Serialize(writing);
  int dropped = 1;
  writing& dropped;

  WStructure read;
  CArchive archive{std::span<const uint8_t>(bytes)};
  archive.context.schemas["WStructure"] = 1;
  archive.context.schemas["WBlock"] = 0;
  archiving.LendTo(archive);
  read.Serialize(archive);
  ASSERT_EQ(read.blocks.GetSize(), 1);
  EXPECT_EQ(read.blocks[0]->name, "Block 1");
  EXPECT_EQ(read.blocks[0]->GetEaveElevation(), 130);
  EXPECT_EQ(read.blocks[0]->storeys[0].blockIndex, 0);
  EXPECT_FALSE(read.generation.enclosureClassified);
}

// Older files may give a load the level 0, and store its far end first. The program corrects both when it reads the
// file: otherwise the load would count in no design.
TEST(StructureArchive, LoadsOfOlderFilesGetALevelAndTheirEndsInOrder) {
  RegionScope us(REGION::USA);
  WLine typed;
  typed.Set(WLineOrientation::ConstantY, 0, 480, 120);
  for (const WLine& line : {typed, WLine(WPoint(480, 0), WPoint(120, 0)), WLine(WPoint(480, 0), WPoint(120, 12))}) {
    SmallBuilding house;
    WLoad& load = *house.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.GetLine() = line;
    load.SetMagnitudes(10, 20);
    load.SetLevel(0);
    const auto structure = Read(Store(house.structure));
    const WLoad& read = *structure->loads[0];
    EXPECT_EQ(read.GetLevel(), 1);
    EXPECT_EQ(read.GetConstant(), 0);
    EXPECT_EQ(read.GetStart(), 120);
    EXPECT_EQ(read.GetEnd(), 480);
    EXPECT_EQ(read.GetMagnitudeAt(480), 10);
  }
}

// Loads of the first version have no origin and no direction. The program adds both, since
// every design would omit the loads otherwise.
TEST(StructureArchive, LoadsOfTheFirstVersionCountAsEntered) {
  RegionScope us(REGION::USA);
  std::vector<uint8_t> bytes;
  CArchive writing(bytes);
  WPolygon().Serialize(writing);
  for (int i = 0; i < 3; ++i) writing.Count(0);
  const std::vector<WLoadType> types{WLoadType::WindShear, WLoadType::WindCladding, WLoadType::Seismic};
  writing.Count(types.size());
  for (const WLoadType type : types) {
    std::string name = "Old";
    auto stored = type;
    auto orientation = WLineOrientation::ConstantY;
    float constant = 7, dropped = 99, start = 2, end = 8, magnitude = 5;
    writing& name& orientation& stored& constant& dropped& start& end& magnitude& magnitude;
  }
  WStructure read;
  StructureArchiving archiving;
  CArchive archive{std::span<const uint8_t>(bytes)};
  archive.context.schemas["WStructure"] = archive.context.schemas["WLoad"] = 0;
  archiving.LendTo(archive);
  read.Serialize(archive);
  ASSERT_EQ(read.loads.GetSize(), 3);
  for (const WLoad* load : read.loads) {
    EXPECT_EQ(load->GetOrigin(), WLoadOrigin::Entered);
    EXPECT_EQ(load->GetConstant(), 7);
    EXPECT_EQ(load->GetMagnitude(WLoadEnd::Start), 5);
  }
  EXPECT_EQ(read.loads[0]->GetForceKind(), WForceKind::LineForce);
  EXPECT_EQ(read.loads[0]->GetWindSide(), WWindSide::Both);
  EXPECT_EQ(read.loads[1]->GetDistribution(), WDistribution::Area);
  EXPECT_EQ(read.loads[1]->GetLength(), 6);
  EXPECT_EQ(read.loads[1]->GetFace(), WFaceIndex::South);
  EXPECT_EQ(read.loads[2]->GetDistribution(), WDistribution::Line);
  EXPECT_EQ(read.loads[2]->GetFace(), WFaceIndex::South);  // the load runs along x, like the south face
}

}  // namespace
