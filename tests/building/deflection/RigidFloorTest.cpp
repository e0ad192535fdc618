// Tests the equilibrium of rigid floors: drift and torsion follow from it.
#include <gtest/gtest.h>

#include "building/deflection/FloorEquilibrium.h"
#include "building/lateral/FindingCode.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
// Two N-S walls stand 10 ft apart, and two E-W walls 8 ft. Their stiffness is 2, 1, 3 and 3. A force of 12 acts half
// way between the N-S walls. The floor moves by u at the first wall and by u + 10 r at the second, and rotates by r:
//   2 u + 1 (u + 10 r - gap) = 12, and the moments about the first wall are 10 (u + 10 r - gap) + 2 x 3 x 4^2 r = 12
//   x 5.
// Without a gap r = 20 / 162.67, and with a gap of 2 at the second wall r = 33.33 / 162.67.
TEST(RigidFloor, IsInEquilibriumOnItsWalls) {
  const struct { double gap, rotation, atFirst; } cases[] = {{0, 0.12295, 3.5902}, {2, 0.20492, 3.9836}};
  for (const auto& each : cases)
    for (const double towards : {1.0, -1.0}) {
      std::vector<FloorSupport> supports;
      const auto add = [&](int direction, double location, double stiffness, double gap) {
        FloorSupport& made = supports.emplace_back();
        made.line = static_cast<int>(supports.size());
        made.direction = direction;
        made.location = location;
        for (std::vector<PushedSegment>& side : made.segments)
          side.emplace_back(
              0, 0, [=](double force, double) { return force / stiffness + gap; }, 5);
      };
      add(0, 0, 2, 0);
      add(0, 10, 1, each.gap);
      add(1, 0, 3, 0);
      add(1, 8, 3, 0);
      FloorEquilibrium floor(std::move(supports));
      const PlanMovement moved = floor.Move(floor.GetLoad(0, 12 * towards, 5, 0));
      EXPECT_NEAR(moved.rotation, towards * each.rotation, 0.002 * each.rotation);
      EXPECT_NEAR(moved.Get(0, 0), towards * each.atFirst, 0.002 * each.atFirst);
      EXPECT_NEAR(moved.Get(1, 4), 0, 0.005) << "the floor rotates about a place half way between the E-W walls";
    }
}

// Under a force F, a segment deflects by F / 2 and by its uplift, which is F + 10 a - 5: the storeys above add up to
// 10, and dead load holds down 5. With a = 0.4, it deflects by 0.4 without uplift, and by 3.5 with an uplift of 2.
TEST(RigidFloor, AWallLiftsUnderAPartOfTheForcesFromAbove) {
  PushedSegment segment(
      0, 0, [](double force, double above) { return force / 2 + std::max(force + 10 * above - 5, 0.0); }, 2);
  const struct {
    double above, moved, force;
  } cases[] = {{0.4, 0.4, 0.8}, {0.4, 3.5, 3}, {0, 2, 4}, {0, 4, 6}, {0.2, 3, 4}, {0.5, 3, 2}, {3, 28, 2}};
  for (const auto& [above, moved, force] : cases) {
    segment.above = above;
    EXPECT_NEAR(segment.Get(moved).force, force, 0.02 * force) << above << " of the forces from above, moves " << moved;
  }
}

const StoreyDrift& GetDrift(const BuildingDesignResults& results, int direction, DesignRow row) {
  const std::vector<StoreyDrift>& drifts = results.storeys[0].drifts;
  return *std::ranges::find_if(drifts, [&](const StoreyDrift& each) {
    return each.force.direction == direction && each.force.GetRow() == row &&
           each.force.diaphragm == WDiaphragmMode::Rigid;
  });
}

// Designs a house for forces from the south. Its west wall is weak, so it also rotates.
BuildingDesignResults DesignWithGaps(float gap, float plf, WLoadType type) {
  DesignedHouse house;
  house.structure.flexibleAnalysis = false;
  house.input.settings.design.fourTerm = true;
  house.input.defaultHolddown = MakeElasticHolddown();
  house.input.settings.holddowns.extraDeformation = Inches(gap);
  for (const int wall : {0, 1, 2, 3}) {
    Sheathe(*house.structure.walls[static_cast<size_t>(wall)], 4);
    house.HoldDown(wall, 40);
  }
  house.AddOpening(3, 60, 270, 0, 80);
  return house.Design(plf, type);
}

// Slack in hold-downs lets the walls drift further, and never less far. Torsion doesn't depend on the slack.
TEST(RigidFloor, NeverDriftsLessWithSlackHolddowns) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const WLoadType type : {WLoadType::Seismic, WLoadType::WindShear})
      for (const float plf : {60.0f, 120.0f, 250.0f}) {
        const Country country(region);
        float before = 0;
        for (const float gap : {0.0f, 0.05f, 0.1f, 0.2f, 0.4f}) {
          SCOPED_TRACE(testing::Message() << static_cast<int>(region) << " " << plf << " lb/ft, gap " << gap);
          const DesignRow row = type == WLoadType::Seismic ? DesignRow::SeismicSide1 : DesignRow::WindSide1;
          const float drift = GetDrift(DesignWithGaps(gap, plf, type), 0, row).amplified;
          EXPECT_GT(drift, 0);
          EXPECT_GE(drift, 0.995f * before);
          before = drift;
        }
      }
}

// If the drift exceeds its limit, the results say how much of it is due to gaps below hold-downs. Without gaps, the
// house drifts less by this part.
TEST(RigidFloor, TellsWhichPartOfTheDriftIsDueToGaps) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const WLoadType type : {WLoadType::Seismic, WLoadType::WindShear}) {
      const Country country(region);
      const bool seismic = type == WLoadType::Seismic;
      SCOPED_TRACE(testing::Message() << static_cast<int>(region) << (seismic ? " earthquake" : " wind"));
      const auto getDrift = [&](const BuildingDesignResults& results) {
        const std::vector<StoreyDrift>& drifts = results.storeys[0].drifts;
        float most = 0;
        for (const StoreyDrift& each : drifts)
          if (IsSeismic(each.force.GetRow()) == seismic) most = std::max(most, each.GetJudged());
        return most;
      };
      const float plf = seismic ? 600.0f : 250.0f, gap = seismic ? 3.0f : 0.4f;
      const BuildingDesignResults loose = DesignWithGaps(gap, plf, type), tight = DesignWithGaps(0, plf, type);
      const auto found = std::ranges::find(loose.findings, FindingCode::DriftFailed, &RunFinding::code);
      ASSERT_NE(found, loose.findings.end());
      const float drift = getDrift(loose), caused = drift - getDrift(tight);
      EXPECT_FLOAT_EQ(found->values.at(0), drift);
      EXPECT_NEAR(found->values.at(2), caused, 0.02f * drift);
    }
}

// Neither gaps below the hold-downs nor a light wind changes how far the static seismic forces move a floor. On the
// lower storey this also depends on the forces from above. With gaps, the design leaves them little force on short
// segments.
TEST(RigidFloor, OfALowerStoreyMovesAlikeWithGapsAndWithWind) {
  const Country country(REGION::Canada);
  std::vector<double> moved;
  for (const auto& [gap, wind] : {std::pair(0.0f, 0.0f), {0.25f, 0.0f}, {0.0f, 20.0f}}) {
    DesignedHouse house;  // only its design input is used; the building is replaced
    house.structure = Build({.levels = 2});
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.settings.holddowns.extraDeformation = Inches(gap);
    for (int wall = 0; wall < house.structure.walls.GetSize(); ++wall) {
      WShearWall& own = *house.structure.walls[wall];
      Sheathe(own, 4);
      own.type = WallType::Segmented;
      if (own.GetPlaneCoordinate() == 0) house.AddOpening(wall, 60, 210, 30, 80);
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    for (const auto& [type, plf] : {std::pair(WLoadType::Seismic, 100.0f), {WLoadType::WindShear, wind}})
      for (const int level : {1, 2}) {
        const float load = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
        if (load > 0)
          AddFaceLoad(house.structure,
                      {.type = type, .end = Inches(480), .atStart = load, .atEnd = load, .level = level});
      }
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    moved.push_back(results.storeys[0].torsion[0].foundCases.at(0).low.drift);
  }
  EXPECT_GT(moved[0], 0.5);
  for (const double each : moved) EXPECT_NEAR(each, moved[0], 0.04 * moved[0]);
}
}  // namespace
