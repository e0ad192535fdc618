#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "building/design/DesignBuilding.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"
#include "tests/member/Country.h"

namespace {
constexpr int Levels = 3;

// Three storeys with a line of short walls that stand where they like, doors in them, and dead load here and there.
class VerticalBalance : public ::testing::TestWithParam<int> {
 protected:
  float Draw(float low, float high) { return std::uniform_real_distribution<float>(low, high)(random_); }

  WStructure Build() {
    SmallBuilding building(Levels);
    WStructure& structure = building.structure;
    for (int level = 1; level <= Levels; ++level) {
      for (float start = Draw(0, 60); start < 300;) {
        const float length = std::min(Draw(50, 200), 360 - start);
        const bool shearWall = Draw(0, 1) < 0.8f;
        const int wall = AddWall(structure, {200, start}, {200, start + length}, level,
                                 shearWall ? WallType::Segmented : WallType::NotShearWall);
        if (length > 130) AddDoor(*structure.walls[wall], Draw(40, 60));
        const float dead = Draw(0, 20), gap = Draw(0, 50);
        AddDead(*structure.walls[wall], dead);
        start += length + gap;
      }
      AddFaceLoad(structure, {.end = 480, .atStart = 10, .atEnd = 10, .level = level});
    }
    building.Update();
    return structure;
  }

  std::array<double, Levels + 1> dead{};  // on that line, from each level

 private:
  static void AddDoor(WShearWall& wall, float from) {
    const WLine base = wall.GetBaseLine();
    const auto at = [&](float along, float above) {
      WPoint place = base.GetPointAtPlanDistance(along);
      place.z = wall.GetBaseElevation() + above;
      return place;
    };
    ASSERT_TRUE(wall.AddOpening(at(from, 80), at(from + 36, 0), {WOpeningSide(1), WOpeningSide(1)}));
  }
  void AddDead(WShearWall& wall, float perLength) {
    WLoad& load = *wall.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetLoadType(WLoadType::Dead);
    load.SetLevel(wall.level);
    load.SetMagnitudes(perLength);
    load.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
    dead[static_cast<size_t>(wall.level)] += static_cast<double>(perLength) * wall.GetLength();
  }

  Country country_{REGION::USA};
  std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

// Whatever the walls below, the forces at the ground hold the moments of all storeys and all dead load.
TEST_P(VerticalBalance, ReachesTheGround) {
  const WStructure structure = Build();
  DesignInput input;
  input.extent = RunExtent::Forces;
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(structure, input, progress);
  int line = 0;
  while (structure.lines[line].GetConstant() != 200 ||
         structure.lines[line].GetOrientation() != WLineOrientation::ConstantX)
    ++line;
  for (const DesignRow row : DesignRows) {
    for (const WDiaphragmMode diaphragm : Diaphragms) {
      double overturning = 0, weight = 0;
      for (int level = Levels; level >= 1; --level) {
        overturning += results.At(line, level).force(row, diaphragm) * SmallBuilding::Height;
        weight += dead[static_cast<size_t>(level)];
        double moment = 0, shear = 0, size = 0, held = 0;
        const AnchoredForces& forces =
            results.loads.lines[line].anchorage[level - 1].Get(row, diaphragm, AnchorageUse::Strength);
        for (const AnchorPlace& place : forces.places) {
          const double force = place.shear + place.shearAbove;
          shear += force;
          size += std::abs(force);
          moment += force * place.position;
          held += place.dead + place.deadAbove;
        }
        for (const SpreadLoad& load : forces.spread)
          held += load.IsForce() ? load.atStart : (load.atStart + load.atEnd) / 2 * (load.end - load.start);
        EXPECT_NEAR(held, weight, 1e-3 * weight);
        EXPECT_NEAR(shear, 0, 1e-3 * size + 0.01);
        const double expected = GetSide(row) == WWindSide::Side1 ? -overturning : overturning;
        EXPECT_NEAR(moment, expected, 3 * size + 1) << "level " << level;  // posts stand within 5.5 in
        if (IsSeismic(row)) EXPECT_GT(size, 0);
      }
    }
  }
}
INSTANTIATE_TEST_SUITE_P(Buildings, VerticalBalance, ::testing::Range(0, 12));
}  // namespace
