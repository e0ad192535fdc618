#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/records/PackedRecords.h"
#include "platform/core/Errors.h"

namespace {

using Bytes = std::vector<uint8_t>;

int WordAt(const Bytes& bytes, size_t place) {
  return bytes.at(place) | bytes.at(place + 1) << 8;
}
float FloatAt(const Bytes& bytes, size_t place) {
  float value = 0;
  std::copy_n(bytes.begin() + static_cast<std::ptrdiff_t>(place), sizeof value, reinterpret_cast<uint8_t*>(&value));
  return value;
}

TEST(PackedRecords, LoadsHaveAFixedByteLayout) {
  LOAD load;
  load.name = "Café";
  load.distribution = LoadCode::Trapezoid;
  load.loadType = LoadCode::Snow;
  load.startMagnitude = 1.5f;
  load.onLevel[8] = true;
  load.pointCount = 2;
  load.points[1] = {3, 4};
  const Bytes bytes = PackLoad(load);
  ASSERT_EQ(bytes.size(), 80u);
  EXPECT_EQ(bytes[3], 0xE9);
  EXPECT_EQ(WordAt(bytes, 16), 9477);
  EXPECT_EQ(WordAt(bytes, 18), 9483);
  EXPECT_EQ(FloatAt(bytes, 22), 1.5f);
  EXPECT_EQ(WordAt(bytes, 60), 1);
  EXPECT_EQ(WordAt(bytes, 66), 3);
  EXPECT_EQ(WordAt(bytes, 74), 4);

  const LOAD read = UnpackLoad(bytes);
  EXPECT_EQ(read.name, load.name);
  EXPECT_EQ(read.points, load.points);
  EXPECT_EQ(PackLoad(read), bytes);
}

TEST(PackedRecords, WallsAndBeamsShareOneByteLayout) {
  BEAM beam;
  beam.spanCount = 3;
  beam.cantilevers = Cantilevers::First;
  beam.orientationAngle = 12;
  beam.locations = {0, 24, 144, 264};
  beam.loadedFace = LoadedFace::Depth;
  const Bytes bytes = PackMember(beam, false);
  ASSERT_EQ(bytes.size(), 1112u);
  EXPECT_EQ(FloatAt(bytes, 46), 144);
  EXPECT_EQ(WordAt(bytes, 94), 0xFFFF) << "no loads";
  const BEAM read = UnpackMember(bytes, false);
  EXPECT_EQ(read.locations, beam.locations);
  EXPECT_EQ(PackMember(read, false), bytes);

  BEAM wall;
  wall.carryingArea = 7;
  wall.carryingEdge = 2;
  wall.locations[1] = 96;
  wall.startHeight = 96;
  wall.endHeight = 120;
  const Bytes wallBytes = PackMember(wall, true);
  EXPECT_EQ(WordAt(wallBytes, 24), 7);
  EXPECT_EQ(FloatAt(wallBytes, 50), 120);
  const BEAM wallRead = UnpackMember(wallBytes, true);
  EXPECT_EQ(wallRead.cantilevers, Cantilevers::None);
  EXPECT_EQ(wallRead.carryingEdge, 2);
  EXPECT_EQ(wallRead.endHeight, 120);
  EXPECT_EQ(wallRead.locations, wall.locations);
}

DesignGroupRecord Group(Usage kind) {
  DesignGroupRecord group;
  group.name = "G1";
  group.databaseFile = "US built-up.oxb";
  group.kind = kind;
  group.spacing = 406.4f;
  group.supportTop = 0;
  group.fireExposure = 3;
  group.fireDuration = 45;
  group.fireResistance = 1e10f;
  group.sheathingThickness = 5;
  group.panelOrientation = PanelOrientation::NoPanel;
  return group;
}

TEST(PackedRecords, GroupsOfEveryKindAreRestoredCompletely) {
  const RegionScope canada(REGION::Canada);
  const Bytes beam = PackGroup(Group(Usage::Beam));
  ASSERT_EQ(beam.size(), 330u);
  EXPECT_EQ(WordAt(beam, 100), 4064);
  EXPECT_EQ(WordAt(beam, 156), 3);
  EXPECT_EQ(WordAt(beam, 158), 2700);
  EXPECT_EQ(WordAt(beam, 160), 65535) << "unlimited";
  EXPECT_EQ(WordAt(beam, 210), 0xFFFF);
  EXPECT_EQ(UnpackGroup(beam).fireDuration, 45);
  EXPECT_EQ(UnpackGroup(beam).fireResistance, 1e10f);
  EXPECT_EQ(PackGroup(UnpackGroup(beam)), beam);

  const DesignGroupRecord floor = UnpackGroup(PackGroup(Group(Usage::FloorJoist)));
  ASSERT_TRUE(floor.floor);
  EXPECT_EQ(floor.floor->construction, FloorConstruction::StrappingAndBridging);
  EXPECT_EQ(floor.sheathingThickness, 5);

  DesignGroupRecord joists = Group(Usage::FloorJoist);
  joists.iJoist = {.subfloorThickness = 18.5f, .exteriorBearing = 45, .webStiffeners = WebStiffeners::Present};
  const Bytes joistBytes = PackGroup(joists);
  EXPECT_EQ(WordAt(joistBytes, 156), 1111);
  const DesignGroupRecord read = UnpackGroup(joistBytes);
  ASSERT_TRUE(read.iJoist);
  EXPECT_EQ(read.iJoist->exteriorBearing, 45);
  EXPECT_EQ(read.iJoist->place, -1);
  EXPECT_FALSE(read.floor);
  EXPECT_EQ(PackGroup(read), joistBytes);
}

TEST(PackedRecords, RefusesLongNamesAndImpossibleValues) {
  LOAD load;
  load.name = "sixteen letters!";
  EXPECT_THROW(PackLoad(load), SuiteError);

  const RegionScope us(REGION::USA);
  const auto refuses = [](Bytes bytes, size_t place, uint8_t value, auto unpack) {
    bytes.at(place) = value;
    EXPECT_THROW(unpack(bytes), ArchiveError) << place;
  };
  const auto unpackBeam = [](const Bytes& bytes) { UnpackMember(bytes, false); };
  const Bytes loadBytes = PackLoad({}), beam = PackMember({}, false), group = PackGroup({});
  refuses(loadBytes, 62, 5, [](const Bytes& bytes) { UnpackLoad(bytes); });
  refuses(beam, 20, 0, unpackBeam);
  refuses(beam, 20, 7, unpackBeam);
  refuses(group, 48, 12, [](const Bytes& bytes) { UnpackGroup(bytes); });
  refuses(group, 84, 3, [](const Bytes& bytes) { UnpackGroup(bytes); });
  EXPECT_THROW(UnpackLoad(Bytes(79)), ArchiveError);
  Bytes noNumber = loadBytes;
  noNumber[24] = 0x80;
  noNumber[25] = 0x7F;
  EXPECT_THROW(UnpackLoad(noNumber), ArchiveError);
}

}  // namespace
