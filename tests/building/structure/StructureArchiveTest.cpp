#include <gtest/gtest.h>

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

TEST(StructureArchive, SavedReadAndSavedAgainItIsTheSame) {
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

}  // namespace
