#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "building/design/DesignBuilding.h"
#include "building/overturning/StandingWalls.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"
#include "tests/member/Country.h"

namespace {
constexpr int Levels = 3;

// Builds three storeys with short walls at random places of one shear line. Walls of more than 130 in have a
// door, and each wall has its own dead load.
class VerticalBalance : public ::testing::TestWithParam<int> {
 protected:
  float Draw(float low, float high) { return std::uniform_real_distribution<float>(low, high)(random_); }

  // `mirrored`: a wall at y is built at 360 - y instead.
  WStructure Build(bool mirrored = false) {
    random_.seed(static_cast<unsigned>(GetParam()));
    dead = deadMoment = {};
    SmallBuilding building(Levels);
    WStructure& structure = building.structure;
    for (int level = 1; level <= Levels; ++level) {
      for (float start = Draw(0, 60); start < 300;) {
        const float length = std::min(Draw(50, 200), 360 - start);
        const bool shearWall = Draw(0, 1) < 0.8f;
        const float from = mirrored ? 360 - start - length : start;
        const int wall = AddWall(structure, {200, from}, {200, from + length}, level,
                                 shearWall ? WallType::Segmented : WallType::NotShearWall);
        const float door = Draw(40, 60);
        if (length > 130) AddDoor(*structure.walls[wall], mirrored ? length - 36 - door : door);
        const float dead = Draw(0, 20), gap = Draw(0, 50);
        AddDead(*structure.walls[wall], dead);
        start += length + gap;
      }
      AddFaceLoad(structure, {.end = 480, .atStart = 10, .atEnd = 10, .level = level});
    }
    building.Update();
    return structure;
  }

  // By level: the dead load in lb on the walls of the line at x = 200, and its moment.
  std::array<double, Levels + 1> dead{}, deadMoment{};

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
    const double weight = static_cast<double>(perLength) * wall.GetLength();
    dead[static_cast<size_t>(wall.level)] += weight;
    deadMoment[static_cast<size_t>(wall.level)] += weight * (wall.GetStart() + wall.GetEnd()) / 2;
  }

  Country country_{REGION::USA};
  std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

// The forces at the ground balance the overturning moments and the dead load of all storeys. This must hold for any
// walls below, any places of their hold-downs, and any rule for the dead load at their ends.
TEST_P(VerticalBalance, HoldsAtTheFoundation) {
  const WStructure structure = Build();
  DesignInput input;
  input.extent = RunExtent::Forces;
  constexpr HolddownSettings::DeadLoad rules[] = {{HolddownSettings::DeadLoadRule::HalfPiece},
                                                  {HolddownSettings::DeadLoadRule::None},
                                                  {HolddownSettings::DeadLoadRule::OfHeight, 0.2f}};
  input.settings.holddowns.deadLoad.fill(rules[GetParam() % 3]);
  const bool farFromEdge = GetParam() % 2 == 1;
  if (farFromEdge) {
    input.settings.holddowns.autoOffset = false;
    input.settings.holddowns.offset = 12;
  }
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(structure, input, progress);
  int line = 0;
  while (structure.lines[line].GetConstant() != 200 ||
         structure.lines[line].GetOrientation() != WLineOrientation::ConstantX)
    ++line;
  for (const DesignRow row : DesignRows) {
    for (const WDiaphragmMode diaphragm : Diaphragms) {
      double overturning = 0, weight = 0, weightMoment = 0;
      for (int level = Levels; level >= 1; --level) {
        const float floor = level < Levels ? structure.GetStorey(level + 1).floorDepth : 0;  // depth of the next floor
        overturning += results.At(line, level).force(row, diaphragm) * (SmallBuilding::Height + floor);
        weight += dead[static_cast<size_t>(level)];
        weightMoment += deadMoment[static_cast<size_t>(level)];
        double moment = 0, shear = 0, size = 0, held = 0, heldMoment = 0;
        const AnchoredForces& forces =
            results.loads.lines[line].anchorage[level - 1].Get(row, diaphragm, AnchorageUse::Strength);
        for (const AnchorPlace& place : forces.places) {
          const double force = place.overturning.GetSum();
          shear += force;
          size += std::abs(force);
          moment += force * place.position;
          held += place.dead + place.deadAbove;
          heldMoment += (place.dead + place.deadAbove) * place.position;
        }
        for (const SpreadLoad& load : forces.spread) {
          const SpreadResultant sum = GetResultant(load);
          held += sum.force;
          heldMoment += sum.force * sum.centre;
        }
        EXPECT_NEAR(held, weight, 1e-3 * weight);
        EXPECT_NEAR(heldMoment, weightMoment, (farFromEdge ? 12 : 3) * weight) << "level " << level;
        EXPECT_NEAR(shear, 0, 1e-3 * size + 0.01);
        const double expected = GetSide(row) == WWindSide::Side1 ? -overturning : overturning;
        // The tolerance is for forces that a post carries: it may stand up to 5.5 in from the force.
        EXPECT_NEAR(moment, expected, 0.5 * size + 1) << "level " << level;
        if (IsSeismic(row)) EXPECT_GT(size, 0);
      }
    }
  }
}

// There is a rule for how much dead load counts at lifted ends, and one for compressed ends. Neither rule changes the
// force at the other kind of end, on any level.
TEST_P(VerticalBalance, KeepsTheDeadLoadRulesOfBothEndsSeparate) {
  using enum HolddownSettings::DeadLoadRule;
  const WStructure structure = Build();
  const auto design = [&](HolddownSettings::DeadLoad lifted, HolddownSettings::DeadLoad pressed) {
    DesignInput input;
    input.extent = RunExtent::Forces;
    input.settings.holddowns.deadLoad = {lifted, pressed};
    WProgress progress;
    return DesignBuilding(structure, input, progress).holddowns;
  };
  const HolddownSettings::DeadLoad some{OfHeight, 0.2f}, half{HalfPiece};
  for (const auto& [lifted, pressed] : {std::pair(some, half), std::pair(half, some)}) {
    const std::vector<HolddownResult> both = design(lifted, pressed), asLifted = design(lifted, lifted),
                                      asPressed = design(pressed, pressed);
    const auto find = [](const std::vector<HolddownResult>& results, const HolddownResult& force) {
      return std::ranges::find_if(results, [&](const HolddownResult& each) {
        return each.level == force.level && each.diaphragm == force.diaphragm && each.row == force.row &&
               each.wall == force.wall && each.x == force.x && each.y == force.y;
      });
    };
    int compared = 0;
    for (const HolddownResult& force : both) {
      if (force.wall < 0 || std::abs(force.shear) < 1) continue;
      const std::vector<HolddownResult>& alike = force.shear > 0 || force.total > 0 ? asLifted : asPressed;
      const auto same = find(alike, force);
      ASSERT_NE(same, alike.end());
      EXPECT_NEAR(force.total, same->total, 1e-3 * std::abs(same->total) + 0.5) << force.level << " " << force.y;
      ++compared;
    }
    EXPECT_GT(compared, 0);
  }
}

TEST_P(VerticalBalance, HoldsForTheMirroredBuilding) {
  DesignInput input;
  input.extent = RunExtent::Forces;
  WProgress progress;
  const BuildingDesignResults one = DesignBuilding(Build(), input, progress),
                              other = DesignBuilding(Build(true), input, progress);
  ASSERT_EQ(one.holddowns.size(), other.holddowns.size());
  int compared = 0;
  for (const HolddownResult& force : one.holddowns) {
    if (force.x != 200) continue;
    const auto isMirrored = [&](const HolddownResult& there) {
      return there.level == force.level && there.diaphragm == force.diaphragm && there.row == GetOpposite(force.row) &&
             there.x == 200 && std::abs(there.y + force.y - 360) < 0.01f;
    };
    const auto there = std::find_if(other.holddowns.begin(), other.holddowns.end(), isMirrored);
    ASSERT_NE(there, other.holddowns.end()) << force.level << " " << force.y;
    EXPECT_NEAR(there->total, force.total, 1e-3 * std::abs(force.total) + 0.5);
    EXPECT_EQ(there->tension.status, force.tension.status);
    ++compared;
  }
  EXPECT_GT(compared, 0);
}

// A hold-down that has failed still fails under more wind.
TEST_P(VerticalBalance, FailedHolddownsAlsoFailUnderMoreWind) {
  WStructure structure = Build();
  DesignInput input;
  input.extent = RunExtent::Forces;
  input.defaultHolddown.id = 1;
  input.defaultHolddown.displacements = {{.studWidth = 1.5f, .studDepth = 3.5f, .capacity = 2000, .capacitySPF = 2000}};
  WProgress progress;
  std::vector<bool> failed;
  for (int step = 0; step < 4; ++step) {
    const BuildingDesignResults results = DesignBuilding(structure, input, progress);
    std::vector<bool> now;
    for (const HolddownResult& force : results.holddowns) now.push_back(force.tension.status == CheckStatus::Failed);
    ASSERT_TRUE(failed.empty() || failed.size() == now.size());
    for (size_t i = 0; i < failed.size(); ++i) EXPECT_TRUE(now[i] || !failed[i]) << step << " " << i;
    failed = now;
    for (WLoad* load : structure.loads) load->Scale(1.7f);
  }
}
INSTANTIATE_TEST_SUITE_P(Buildings, VerticalBalance, ::testing::Range(0, 12));
}  // namespace
