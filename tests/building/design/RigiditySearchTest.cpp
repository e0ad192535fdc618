// Tests rigid diaphragms whose forces never agree with the stiffness of the walls.
#include "building/design/RigiditySearch.h"
#include "building/lateral/FindingCode.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Rigid = WDiaphragmMode::Rigid;

// The force of a wall alternates between `before` and `last`, with which the search ends. If these forces differ much,
// a finding reports it. The finding is a failure if the wall is too weak for the greater force.
TEST(RigiditySearch, ReportsForcesThatDidNotConverge) {
  const struct {
    float before, last, ratio;
    std::optional<RunFinding::Severity> told;
  } cases[] = {{1.01f, 1, 0.995f, {}},
               {1.2f, 1, 0.8f, RunFinding::Severity::Warning},
               {1.2f, 1, 0.85f, RunFinding::Severity::Failure},
               {0.5f, 1, 0.9f, RunFinding::Severity::Warning}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.ratio);
    DesignedHouse house;
    WProgress progress;
    LateralRun run(house.structure, house.input, progress);
    const auto getForce = [&](int line) -> float& { return run.At(line, 1).force(DesignRow::WindSide1, Rigid); };
    const int line = run.GetLines(0).front(), other = run.GetLines(0).back();
    for (int wall : run.GetShearWalls(line, 1))
      run.results.walls[wall].designs(DesignRow::WindSide1, Rigid).ratio = each.ratio;
    RigiditySearch search(run, 1);
    getForce(other) = 1;
    getForce(line) = each.before;
    search.Step();
    getForce(line) = each.last;
    search.Step();
    getForce(line) = each.before;
    search.Step();
    EXPECT_FALSE(search.Rests());
    getForce(line) = each.last;
    search.Finish();
    const RunFindings& found = run.results.findings;
    ASSERT_EQ(found.size(), each.told ? 1u : 0u);
    if (!each.told) continue;
    EXPECT_EQ(found.front().code, FindingCode::NotConverged);
    EXPECT_EQ(found.front().line, line);
    EXPECT_EQ(found.front().severity, each.told);
  }
}

// The search may end when forces hardly increase any more. Small increases add up in a long
// search, so they have to be smaller there.
TEST(RigiditySearch, ContinuesWhileForcesIncreaseSlowly) {
  const struct {
    int passes;
    float growth;
    bool rests;
  } cases[] = {{2, 5e-4f, true}, {2, 5e-3f, false}, {12, 5e-4f, false}, {12, 5e-5f, true}};
  for (const auto& each : cases) {
    SCOPED_TRACE(testing::Message() << each.passes << " passes, each " << each.growth << " more");
    DesignedHouse house;
    WProgress progress;
    LateralRun run(house.structure, house.input, progress);
    RigiditySearch search(run, 1);
    float& force = run.At(run.GetLines(0).front(), 1).force(DesignRow::WindSide1, Rigid);
    force = 1;
    for (int pass = 0; pass < each.passes; ++pass) {
      force *= 1 + each.growth;
      search.Step();
    }
    EXPECT_EQ(search.Rests(), each.rests);
  }
}

// The search finds two solutions: in the first one the ends of one line lift, and in the second one those of another
// line. Whichever solution comes last, both lines are designed for the larger of their forces and 2 % more, since there
// may be solutions that the search hasn't found. Next to slack hold-downs, 0.75 % of the greatest force is added.
TEST(RigiditySearch, DesignsLinesForTheLargestOfSeveralSolutions) {
  const Country country(REGION::USA);
  constexpr DesignRow row = DesignRow::WindSide1, opposite = DesignRow::WindSide0;
  for (const float slack : {0.0f, 0.1f}) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.settings.holddowns.extraDeformation = Inches(slack);
    const BuildingDesignResults designed = house.Design(300, WLoadType::WindShear);
    WProgress progress;
    LateralRun run(house.structure, house.input, progress);
    run.results.walls = designed.walls;
    for (WallResults& wall : run.results.walls)
      for (DesignRow each : DesignRows) wall.rigidityFactors(each, Rigid) = 1;
    const int line = run.GetLines(0).front(), other = run.GetLines(0).back();
    const int wall = run.GetShearWalls(line, 1).front();
    const auto getFactor = [&](DesignRow of) -> float& { return run.results.walls[wall].rigidityFactors(of, Rigid); };
    getFactor(row) = 4;
    RigiditySearch search(run, 1);
    const auto rest = [&](float force, float otherForce) {
      run.At(line, 1).force(row, Rigid) = run.At(line, 1).force(opposite, Rigid) = force;
      run.At(other, 1).force(row, Rigid) = run.At(other, 1).force(opposite, Rigid) = otherForce;
      run.shares = {{{line, force}, {other, otherForce}}};
      search.Step();
      search.Step();
      EXPECT_TRUE(search.Rests());
      return search.TryOther();
    };
    EXPECT_TRUE(rest(100, 50));
    EXPECT_NEAR(getFactor(row), 1, 1e-4);
    EXPECT_NEAR(getFactor(opposite), 4, 1e-4);
    EXPECT_TRUE(rest(60, 90));
    EXPECT_FALSE(rest(100, 50));
    EXPECT_NEAR(getFactor(row), 4, 1e-4);
    ASSERT_EQ(run.otherShares.size(), 1u);
    const float more = slack > 0 ? 0.75f : 0;
    EXPECT_NEAR(run.otherShares[0].at(line), 102 + more, 1e-3);
    EXPECT_NEAR(run.otherShares[0].at(other), 91.8 + more, 1e-3);

    run.At(other, 1).force(row, Rigid) = 90;
    search.Finish();
    ASSERT_EQ(run.results.findings.size(), 1u) << "why it is more than the analysis shows";
    EXPECT_EQ(run.results.findings[0].subject, LargestOfSeveralForces);
    EXPECT_EQ(run.results.findings[0].severity, RunFinding::Severity::Note);
  }
}
}  // namespace
