// Edits a building many times at random. A refused edit must change nothing, no reference may point to a removed
// object, and a copy must equal the building.
#include <gtest/gtest.h>

#include <random>

#include "building/structure/NewWalls.h"
#include "building/structure/StructureArchiving.h"
#include "building/structure/WallMoves.h"
#include "common/units/RegionScope.h"
#include "tests/building/House.h"

namespace {

// Returns the building as the bytes of a file, without points that nothing uses any more.
std::vector<uint8_t> Store(const WStructure& structure) {
  WStructure copy = structure;
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  StructureArchiving lent;
  lent.LendTo(archive);
  copy.Serialize(archive);
  return bytes;
}

void ExpectSoundReferences(const WStructure& structure) {
  const int walls = structure.walls.GetSize(), blocks = structure.blocks.GetSize();
  std::ptrdiff_t corners = 0;
  const float near = ToInternalLength(2, Metric, Scale::Millimetre);
  const auto isPosition = [](int position, int count) { return position >= -2 && position < count; };
  for (const WShearWall* wall : structure.walls) {
    EXPECT_TRUE(isPosition(wall->blockIndex, blocks)) << wall->name;
    EXPECT_EQ(wall->GetSharedPoints(), &structure.points);
    for (int index : wall->GetIndices()) EXPECT_LT(index, std::ssize(structure.points));
    corners += 4 + 4 * std::ssize(wall->openings);
    for (const WOpening& opening : wall->openings) {
      EXPECT_GE(opening.GetStart(), wall->GetStart() - near) << wall->name;
      EXPECT_LE(opening.GetEnd(), wall->GetEnd() + near) << wall->name;
    }
    EXPECT_LE(wall->level, structure.GetLevelCount());
  }
  EXPECT_LE(std::ssize(structure.points), corners + 100);  // points that nothing uses are removed
  std::vector<int> onLine(walls);
  for (const WShearLine& line : structure.lines) {
    for (int wall : line.walls) ++onLine.at(wall);
  }
  for (int i = 0; i < walls; ++i) {
    const bool skew = structure.walls[i]->GetOrientation() == WLineOrientation::Skew;
    EXPECT_EQ(onLine[i], skew ? 0 : 1) << structure.walls[i]->name;
  }
  for (const WLoad* load : structure.loads) EXPECT_TRUE(isPosition(load->GetBlockIndex(), blocks));
  for (const WBlock* block : structure.blocks) {  // all blocks must have the same storeys
    const auto top = block->storeys.end() - 1;
    EXPECT_TRUE(std::equal(block->storeys.begin(), top, structure.storeys.begin()));
    EXPECT_EQ(top->floorDepth, structure.storeys.back().floorDepth);
  }
  for (const WTiedownSystem& run : structure.tiedownRuns) {
    for (const auto& floor : run.floors) EXPECT_LT(floor.wall, walls);
  }
}

class Gestures {
 public:
  explicit Gestures(unsigned seed) : random_(seed) {}

  // Makes a random edit. Returns false if the building refused the edit.
  bool Make(WStructure& building) {
    if (building.walls.IsEmpty()) return false;
    const int wall = Draw(building.walls.GetSize()), level = 1 + Draw(building.GetLevelCount());
    const WShearWall& chosen = *building.walls[wall];
    const float along = chosen.GetStart() + chosen.GetLength() * static_cast<float>(Draw(9)) / 8;
    switch (Draw(11)) {
      case 0: return !MoveAcross(building, wall, Place(), rules_);
      case 1: return !MoveEnd(building, wall, Draw(2) == 0 ? WallEnd::Start : WallEnd::End, Place(), rules_);
      case 2: return DrawInside(building, level);
      case 3: {
        const bool inOpening = std::any_of(
            chosen.openings.begin(), chosen.openings.end(),
            [&](const WOpening& opening) { return opening.GetStart() <= along && along <= opening.GetEnd(); });
        if (inOpening || along - chosen.GetStart() < Inches(12) || chosen.GetEnd() - along < Inches(12)) return false;
        SplitWall(building, wall, along);
        return true;
      }
      case 4: {
        std::vector<int> together = building.walls.MatchIndices([&](const WShearWall& other) {
          return other.level == chosen.level && other.GetOrientation() == chosen.GetOrientation() &&
                 other.GetPlaneCoordinate() == chosen.GetPlaneCoordinate();
        });
        return together.size() > 1 && JoinWalls(building, together) != -1;
      }
      case 5: return DeleteWall(building, wall);
      case 6: {
        WShearWall& opened = *building.walls[wall];
        WPoint from = opened.GetBaseLine().GetPointAtShare(0.25f), to = opened.GetBaseLine().GetPointAtShare(0.4f);
        from.z += Inches(80);
        return opened.AddOpening(from, to, opened.GetNewOpeningSides([](int) { return false; })).has_value();
      }
      case 7: SetWallHeight(building, level, Inches(96 + 6 * static_cast<float>(Draw(5)))); return true;
      case 8: {
        const int block = Draw(building.blocks.GetSize());
        SetLevelCount(building, block, 1 + Draw(3), {Inches(96), Inches(10), Inches(13.75f)});
        return true;
      }
      case 9: {
        if (building.blocks.GetSize() < 2 || Draw(4) != 0) return false;
        const int walls = building.walls.GetSize();
        const NewPositions moved = building.RemoveBlock(Draw(building.blocks.GetSize()));
        EXPECT_EQ(moved.size(), static_cast<size_t>(walls));
        EXPECT_EQ(std::count(moved.begin(), moved.end(), -1), walls - building.walls.GetSize());
        return true;
      }
      default: SetFloorDepth(building, level + Draw(2), Inches(8 + 2 * static_cast<float>(Draw(4)))); return true;
    }
  }

 private:
  int Draw(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }
  static float Inches(float length) { return ToInternalLength(length, Imperial, Scale::Inch); }
  float Place() { return Inches(12 * static_cast<float>(Draw(66) - 3)); }

  bool DrawInside(WStructure& building, int level) {
    const float x = Place(), y = Place(), length = Inches(24) + Place();
    const bool alongX = Draw(2) == 0;
    NewWallPlace place;
    const WPoint to = alongX ? WPoint(x + length, y) : WPoint(x, y + length);
    if (FindPlaceForWall(building, level, {x, y}, to, Inches(5.5f), place) != NoWallReason::None) return false;
    WShearWall model(3, -1);
    model.interior = WFrameInterior::Interior;
    return DrawWall(building, level, place, model) != -1;
  }

  const WallMoveRules rules_{Inches(6), Inches(6)};
  std::mt19937 random_;
};

class RandomGestures : public testing::TestWithParam<REGION> {};
INSTANTIATE_TEST_SUITE_P(Countries, RandomGestures, testing::Values(REGION::USA, REGION::Canada));

TEST_P(RandomGestures, LeaveAValidBuilding) {
  RegionScope region(GetParam());
  const LayoutDesignSettings settings;
  for (unsigned seed = 0; seed < 12; ++seed) {
    SCOPED_TRACE(seed);
    WStructure building = MakeHouse();
    Gestures gestures(seed);
    int done = 0;
    for (int step = 0; step < 120 && !testing::Test::HasFailure(); ++step) {
      SCOPED_TRACE(step);
      const std::vector<uint8_t> before = Store(building);
      if (!gestures.Make(building)) {
        EXPECT_EQ(Store(building) == before, true) << "refused, but something has changed";
        continue;
      }
      ++done;
      UpdateShearLines(building, settings);
      ExpectSoundReferences(building);
      if (step % 10 == 0) EXPECT_EQ(Store(WStructure(building)) == Store(building), true);
    }
    EXPECT_GT(done, 20);
  }
}

}  // namespace
