#include <random>
#include <set>

#include "analysis/CarriedLoads.h"
#include "memberapp/concept/run/LoadPath.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

class LoadPaths : public ConceptTest {
 protected:
  double Between(double low, double high) { return std::uniform_real_distribution(low, high)(random_); }

  // Draws a floor on a wall, a straight beam and a skew beam, with cantilevered joists and a triangular area. Above are
  // columns on beams, a wall across the joists, a wall on a wall, and a roof that slopes in both directions.
  void DrawAwkwardBuilding() {
    std::vector<double> xs{0}, ys{0};
    for (int i = 0; i < 6; ++i) xs.push_back(xs.back() + Between(1, 2.5)), ys.push_back(ys.back() + Between(1, 2.5));
    Start(xs, ys, {3, 6});
    Made(Wall("A.1, A.5"));
    Columns("C.1, C.3, C.4, E.1, F.5");
    Made(Beam("C.1, C.5"));
    Made(Beam("E.1, F.5"));
    Made(Joists("A.1, G.1, G.5, A.5"));
    Columns("A.7, C.7");
    Made(Beam("A.7, C.7"));
    Made(Beam("C.5, B.7", 0, "Beam2"));
    Made(Wall("A.5, B.7"));
    Made(Joists("A.5, C.5, B.7"));

    const double rise = Between(0, 1.5), fall = Between(0, 1);
    for (const auto& [point, height] : {std::pair("C.2", rise), {"C.5", rise + fall}, {"A.5", fall}})
      Made(SetGridpointElevation(plan, At(point), 1, Metres(6 + height)));
    Made(Wall("A.2, A.5", 1));
    Columns("C.2, C.5", 1);
    Made(Beam("C.2, C.5", 1));
    Made(Joists("A.2, D.2, D.5, A.5", 1, "Roof_Jst1"));
    Made(Wall("E.1, E.5", 1));
    Made(Wall("G.2, G.4", 1));
  }

  // Adds a load somewhere on the grid, on a member or next to it.
  void AddAnyLoad(int level, Type type) {
    std::vector<GRIDPOINT> points(1 + random_() % 4);
    const std::vector<int> lines = plan.gridlines.Slots();
    const auto isLettered = [&](int line) { return plan.gridlines[line].axis == GridAxis::NorthSouth; };
    const size_t lettered = std::ranges::count_if(lines, isLettered);  // gridlines with letters come first in `lines`
    for (GRIDPOINT& point : points)
      point = {lines[random_() % lettered], lines[lettered + random_() % (lines.size() - lettered)]};
    const double size = Between(-1, 3);
    if (points.size() == 2) {
      PlanItemKind kind = random_() % 2 ? PlanItemKind::Beam : PlanItemKind::Wall;
      if (plan.GetSlots(kind, level).empty())
        kind = kind == PlanItemKind::Beam ? PlanItemKind::Wall : PlanItemKind::Beam;
      const std::vector<int> slots = plan.GetSlots(kind, level);
      Made(AddLineLoad(plan, {type, PerMetre(size)}, {kind, slots[random_() % slots.size()]}));
    } else if (!(points.size() == 1 ? AddPointLoad(plan, {type, Kilonewtons(size)}, points[0], level)
                                    : AddAreaLoad(plan, {type, Kilopascals(size)}, points, level))) {
      AddAnyLoad(level, type);
    }
  }

  double PutOn(Type type) const {
    double sum = 0;
    for (int slot : plan.loads.Slots([&](const LOAD& load) { return LoadTypeIndex(load.loadType) == type; })) {
      const auto p = plan.GetGridPoints(plan.GetPoints({PlanItemKind::Load, slot}));
      double twiceArea = 0;
      for (size_t i = 0; i < p.size(); ++i) twiceArea += (p[i] - p[0]).Cross(p[(i + 1) % p.size()] - p[0]).z;
      sum += plan.loads[slot].startMagnitude * (p.size() == 1   ? 1
                                                : p.size() == 2 ? Distance(p[0], p[1])
                                                                : std::fabs(twiceArea) / 2);
    }
    return sum / Kilonewtons(1);
  }

  LoadPath Walk(float weight = 0) {
    return HandLoadsDown(plan, [&](int, const std::vector<MemberTask>& members) {
      tasks.insert(tasks.end(), members.begin(), members.end());
      return weight;
    });
  }
  static double Arrived(const LoadPath& path, Type type) {
    ConceptResults results;
    results.baseReactions = path.baseReactions;
    return Total(results, type);
  }

  std::mt19937 random_{18};
  std::vector<MemberTask> tasks;
};
INSTANTIATE_TEST_SUITE_P(Countries, LoadPaths, testing::Values(REGION::USA, REGION::Canada));

TEST_P(LoadPaths, EveryLoadReachesTheGroundOrIsReported) {
  // Each level has its own types of load, so that their sums can be compared. Dead loads depend on
  // the slope, so they are only on the floor.
  const std::pair<int, Type> cases[] = {{0, Type::Dead}, {0, Type::Live}, {0, Type::Seismic},
                                        {1, Type::Snow}, {1, Type::Wind}, {1, Type::RoofLive}};
  for (int building = 0; building < 25; ++building) {
    DrawAwkwardBuilding();
    for (const auto& [level, type] : cases)
      for (int i = 0; i < 4; ++i) AddAnyLoad(level, type);
    ASSERT_EQ(FindRunObstacle(content), "");
    const LoadPath path = Walk();
    for (const auto& [level, type] : cases) {
      double named = 0;
      for (const LoadWithoutReceiver& load : path.lostLoads) {
        EXPECT_TRUE(load.name.starts_with("Load")) << load.name;  // a load that the user entered, not a reaction
        if (load.type == type) named += load.force / Kilonewtons(1);
      }
      EXPECT_NEAR(Arrived(path, type) + named, PutOn(type), 0.02) << building << " type " << static_cast<int>(type);
    }
  }
}

// All walls and beams are on columns, so the forces in the columns must have the same moments as the loads.
TEST_P(LoadPaths, ForcesInColumnsHaveTheSameMomentsAsTheLoads) {
  for (int building = 0; building < 20; ++building) {
    std::vector<double> xs{0}, ys{0};
    for (int i = 0; i < 3; ++i) xs.push_back(xs.back() + Between(1, 2.5)), ys.push_back(ys.back() + Between(1, 2.5));
    Start(xs, ys, {3, 6});
    Columns("A.1, A.4, B.1, C.4, D.1, D.4, D.2");
    for (const char* ends : {"A.1, A.4", "B.1, C.4", "D.1, D.4"}) Made(Beam(ends));
    Made(Joists("A.1, D.1, D.4, A.4"));
    Made(Wall("A.1, A.4", 1));
    Made(Wall("C.1, C.4", 1));  // stands across the joists below
    Made(Joists("A.1, D.1, D.4, A.4", 1, "Roof_Jst1"));
    for (int i = 0; i < 6; ++i) AddAnyLoad(i % 2, Type::Live);
    const LoadPath path = Walk();

    WPoint put, arrived;
    double gross = 0;
    const auto add = [](WPoint& sum, const WPoint& at, double force) { sum += at * static_cast<float>(force); };
    for (int slot : plan.loads.Slots()) {
      const auto p = plan.GetGridPoints(plan.GetPoints({PlanItemKind::Load, slot}));
      const double size = plan.loads[slot].startMagnitude / Kilonewtons(1);
      const auto count = [&](const WPoint& at, double part) {
        add(put, at, size * part);
        gross += std::fabs(size * part);
      };
      if (p.size() == 1) count(p[0], 1);
      if (p.size() == 2) count((p[0] + p[1]) / 2, Distance(p[0], p[1]));
      for (size_t i = 2; i < p.size(); ++i) count((p[0] + p[i - 1] + p[i]) / 3, GetPlanArea({p[0], p[i - 1], p[i]}));
    }
    for (const auto& [slot, reaction] : path.baseReactions)
      add(arrived, plan.GetGridPoint(plan.verticals[slot].points[0]),
          reaction.total[static_cast<size_t>(Type::Live)] / Kilonewtons(1));
    EXPECT_TRUE(path.lostLoads.empty());
    EXPECT_LT(Distance(put, arrived) / gross / Metres(1), 0.01) << building;
  }
}

TEST_P(LoadPaths, LoadsOnMembersAreNotReportedAsLost) {
  DrawAwkwardBuilding();
  AreaLoad("B.1, G.2, F.5, A.4", Type::Live, 2);
  AreaLoad("A.5, C.5, B.7", Type::Live, 2);
  AreaLoad("A.2, D.3, B.5", Type::Snow, 1, 1);
  const LoadPath path = Walk();
  EXPECT_TRUE(path.lostLoads.empty());
  for (Type type : {Type::Live, Type::Snow}) EXPECT_NEAR(Arrived(path, type), PutOn(type), 0.01);
}

TEST_P(LoadPaths, FourMetreJoistsPutFourKilonewtonsPerMetreOnEachBeam) {
  Start({0, 4}, {0, 5});
  Group("Floor_Jst1").spacing = Metres(0.4);
  Columns("A.1, A.2, B.1, B.2");
  Made(Beam("A.1, A.2"));
  Made(Beam("B.2, B.1"));
  Made(Joists("A.1, B.1, B.2, A.2"));
  AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 2);
  Walk();
  ASSERT_EQ(tasks.size(), 8u);
  for (const MemberTask& task : tasks) {
    ASSERT_EQ(task.loads.size(), 1u);
    const PlanItemKind kind = task.item.kind;
    const float expected =
        kind == PlanItemKind::Column ? Kilonewtons(10) : PerMetre(kind == PlanItemKind::Beam ? 4 : 0.8);
    EXPECT_NEAR(task.loads[0].startMagnitude / expected, 1, 1e-4);
  }
}

// 30 kN act on half of the floor, with the centre at a third of the span. The near wall gets 20 kN, the far one 10 kN.
TEST_P(LoadPaths, ASkewLoadIsSharedByThePositionOfItsCentre) {
  Start({0, 4}, {0, 5});
  const int near = Made(Wall("A.1, A.2")), far = Made(Wall("B.1, B.2"));
  Made(Joists("A.1, B.1, B.2, A.2"));
  AreaLoad("A.1, B.1, A.2", Type::Live, 3);
  const LoadPath path = Walk();
  for (const auto& [wall, force] : {std::pair(near, 20), {far, 10}})
    EXPECT_NEAR(path.baseReactions.at(wall).total[static_cast<size_t>(Type::Live)] / Kilonewtons(1), force, 0.05);
}

// The roof is 4 m by 5 m in plan. It rises 3 m along the joists or 3.75 m across
// them, so its area is 25 m2 in both cases.
TEST_P(LoadPaths, DeadLoadActsOnTheSlopedAreaAndSnowOnThePlanArea) {
  for (const auto& [raised, height] : {std::pair("B.1, B.2", 6.0), {"A.2, B.2", 6.75}}) {
    Start({0, 4}, {0, 5});
    for (GRIDPOINT point : Points(raised)) Made(SetGridpointElevation(plan, point, 0, Metres(height)));
    Columns("A.1, A.2");
    Made(Beam("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
    for (Type type : {Type::Dead, Type::Snow}) AreaLoad("A.1, B.1, B.2, A.2", type, 1);
    const LoadPath path = Walk();
    EXPECT_NEAR(Arrived(path, Type::Dead), 25, 0.01);
    EXPECT_NEAR(Arrived(path, Type::Snow), 20, 0.01);
  }
}

// The wall is 4 m long in plan and rises 3 m, so its length along the slope is 5 m.
TEST_P(LoadPaths, ADeadLineLoadActsAlongTheSlopeOfItsWall) {
  Start({0, 4}, {0, 5});
  Made(SetGridpointElevation(plan, At("B.1"), 0, Metres(6)));
  const int wall = Made(Wall("A.1, B.1"));
  for (Type type : {Type::Dead, Type::Snow}) Made(AddLineLoad(plan, {type, PerMetre(2)}, {PlanItemKind::Wall, wall}));
  const LoadPath path = Walk();
  EXPECT_NEAR(Arrived(path, Type::Dead), 10, 0.01);
  EXPECT_NEAR(Arrived(path, Type::Snow), 8, 0.01);
}

// The joists are 6 m long. They rest on a wall at their start, and on a beam at a distance s, which grows from 2 to 6 m
// over a width of 4 m. The wall gets 6 - 18 / s kN/m, which is 24 - 18 ln 3 in total. Where s is less than 3 m, the
// joists lift the wall. The uplift is 1.3 kN, and the forces in both directions add up to 6.8 kN.
TEST_P(LoadPaths, LoadsOnASkewBeamAndItsWallVaryAlongACurve) {
  Start({0, 2, 6}, {0, 4});
  const int wall = Made(Wall("A.1, A.2"));
  Columns("B.1, C.2");
  Made(Beam("B.1, C.2"));
  Made(Joists("A.1, C.1, C.2, A.2"));
  AreaLoad("A.1, C.1, C.2, A.2", Type::Live, 1);
  EXPECT_NEAR(Walk().baseReactions.at(wall).total[static_cast<size_t>(Type::Live)] / Kilonewtons(1), 4.225,
              0.005 * 6.8);
}

// The joists are 3 m long, and rest on two walls that meet in a corner. At a distance y from the corner, the
// skew wall gets 9 / y kN/m. The joists are 0.4 m apart, but the first and the last one carry only half of this
// width. The strip of the first joist is 0.1 m from the corner on average. So the skew wall gets 9 (0.2 / 0.1 +
// 1 + 1/2 .. + 1/9 + 1/20) = 43.9 kN in total.
TEST_P(LoadPaths, LoadsNearACornerComeFromTheActualJoists) {
  Start({0, 2, 3}, {0, 4});
  Group("Floor_Jst1").spacing = Metres(0.4);
  const int straight = Made(Wall("A.1, A.2")), skew = Made(Wall("A.1, B.2"));
  Made(Joists("A.1, C.1, C.2, A.2"));
  AreaLoad("A.1, C.1, C.2, A.2", Type::Live, 1);
  const LoadPath path = Walk();
  for (const auto& [wall, force] : {std::pair(skew, 43.9), {straight, 12 - 43.9}})
    EXPECT_NEAR(path.baseReactions.at(wall).total[static_cast<size_t>(Type::Live)] / Kilonewtons(1), force,
                0.02 * 43.9);
}

// Two beams meet over the support at 4 m. One has an uplift of 10 kN there, caused by a load at its tip. The other one
// has a downward reaction of 4 kN, and a column above one of 6 kN. The forces must be the same in a mirrored drawing.
TEST_P(LoadPaths, ReactionsOfBeamsThatMeetAndOfAColumnAboveAreAdded) {
  for (const bool onGirder : {false, true})
    for (const bool mirrored : {false, true}) {
      SCOPED_TRACE(std::string(onGirder ? "girder" : "column") + (mirrored ? ", mirrored" : ""));
      Start({0, 2, 4, 6, 8}, {0, 1, 2}, {3, 6});
      const auto at = [&](int place) {
        return std::string(1, static_cast<char>(mirrored ? 'E' - place : 'A' + place));
      };
      Columns(at(1) + ".2, " + at(4) + ".2");
      Columns(onGirder ? at(2) + ".1, " + at(2) + ".3" : at(2) + ".2");
      if (onGirder) Made(Beam(at(2) + ".1, " + at(2) + ".3"));
      const PlanItem support{onGirder ? PlanItemKind::Beam : PlanItemKind::Column, onGirder ? 0 : 2};
      Made(Beam(at(0) + ".2, " + at(2) + ".2", 0, "Beam2"));
      Made(Beam(at(2) + ".2, " + at(4) + ".2", 0, "Beam2"));
      Columns(at(2) + ".2", 1);
      for (const auto& [place, level, force] : {std::tuple(0, 0, 10), {3, 0, 8}, {2, 1, 6}})
        Made(AddPointLoad(plan, {Type::Live, Kilonewtons(force)}, At(at(place) + ".2"), level));
      tasks.clear();
      Walk();
      const auto task = std::ranges::find(tasks, support, &MemberTask::item);
      ASSERT_NE(task, tasks.end());
      float presses = 0, lifts = 0;
      for (const LOAD& load : task->loads) (load.startMagnitude > 0 ? presses : lifts) += load.startMagnitude;
      EXPECT_NEAR(presses / Kilonewtons(1), 10, 1e-3);
      EXPECT_NEAR(lifts / Kilonewtons(1), -10, 1e-3);
    }
}

// A beam continues beyond its second column. A load of 10 kN between the columns compresses the first one with 5 kN,
// and a load at the tip lifts it with 5 kN. If these are live loads or hoists, each of them may act alone.
TEST_P(LoadPaths, LoadsThatMayBeAbsentDoNotRelieveASupport) {
  for (const Type type : {Type::Dead, Type::Live, IsUSA() ? Type::Impact : Type::StorageLiveCanada}) {
    Start({0, 2, 4, 6}, {0});
    Columns("A.1, C.1");
    Made(Beam("A.1, D.1"));
    for (const char* place : {"B.1", "D.1"}) Made(AddPointLoad(plan, {type, Kilonewtons(10)}, At(place), 0));
    tasks.clear();
    Walk();
    const auto first = std::ranges::find(tasks, PlanItem{PlanItemKind::Column, 0}, &MemberTask::item);
    std::vector<int> forces;
    for (const LOAD& load : first->loads)
      forces.push_back(static_cast<int>(std::round(load.startMagnitude / Kilonewtons(1))));
    EXPECT_EQ(forces, type == Type::Dead ? std::vector<int>() : std::vector({5, -5})) << static_cast<int>(type);
  }
}

// The cantilever of the second joist is only 0.1 m long. Its support rotates as much as that of the longest cantilever,
// so the deflection is greater in relation to the length.
TEST_P(LoadPaths, TheShortestCantileverNextToASkewBeamIsDesigned) {
  Start({0, 3, 4}, {0, 4});
  Made(Wall("A.1, A.2"));
  Columns("C.1, B.2");
  Made(Beam("C.1, B.2"));
  Made(Joists("A.1, C.1, C.2, A.2"));
  Group("Floor_Jst1").spacing = Metres(0.4);
  AreaLoad("A.1, C.1, C.2, A.2", Type::Live, 2);
  double shortest = 1;
  HandLoadsDown(plan, [&](int, const std::vector<MemberTask>& members) {
    for (const MemberTask& task : members)
      if (task.record.cantilevers == Cantilevers::Last)
        shortest = std::min<double>(shortest, (task.record.locations[2] - task.record.locations[1]) / Metres(1));
    return 0.0f;
  });
  EXPECT_NEAR(shortest, 0.1, 1e-4);
}

// There are 10 joists of 4 m, a beam of 4 m, 10 studs and 2 columns of 3 m. All weigh 0.1 kN/m.
TEST_P(LoadPaths, OwnWeightsReachTheGround) {
  Start({0, 4}, {0, 4});
  Group("Floor_Jst1").spacing = Group("Wall1").spacing = Metres(0.4);
  Columns("A.1, A.2");
  Made(Beam("A.1, A.2"));
  Made(Wall("B.1, B.2"));
  Made(Joists("A.1, B.1, B.2, A.2"));
  EXPECT_NEAR(Arrived(Walk(PerMetre(0.1)), Type::Dead), 4 + 0.4 + 3 + 0.6, 0.001);
}

// The roof has a slope of 45 degrees.
TEST_P(LoadPaths, AgainstWindUpliftOwnWeightCountsPerpendicularToTheSlope) {
  Start({0, 1}, {0, 2});
  for (GRIDPOINT point : Points("A.2, B.2")) Made(SetGridpointElevation(plan, point, 0, Metres(5)));
  Made(Wall("A.1, A.2"));
  Made(Wall("B.1, B.2"));
  Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
  AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, -1);
  Walk();
  std::set<int> percent;
  for (const MemberTask& task : tasks) percent.insert(static_cast<int>(std::round(100 * task.ownWeightPart)));
  EXPECT_EQ(percent, (std::set{71, 100}));
}

TEST_P(LoadPaths, SixHundredLoadsOnOneBeamAllReachTheGround) {
  Start({0, 2, 4}, {0});
  Columns("A.1, C.1");
  Made(Beam("A.1, C.1"));
  const LOAD load = plan.loads[Made(AddPointLoad(plan, {Type::Live, Kilonewtons(0.1)}, At("B.1"), 0))];
  for (int slot = 1; slot < 600; ++slot) plan.loads.PutAt(slot, load);
  EXPECT_NEAR(Arrived(Walk(), Type::Live), 60, 0.01);
}

// From beam tables: the reactions of two equal spans are 3/8, 10/8 and 3/8 wL. A load at the tip of a cantilever of
// half a span causes uplift at the far end.
TEST(ContinuousBeam, ReactionsAreThoseOfTheTables) {
  const RegionScope canada(REGION::Canada);
  const auto uniform =
      SolveReactions(std::array{0.f, 8.f, 16.f}, {CarriedLoad::Line("", WMemberLoadType::Dead, 0, 16, 1, 1)});
  const auto tip = SolveReactions(std::array{0.f, 8.f, 16.f}, {CarriedLoad::Force("", WMemberLoadType::Dead, 20, 8)});
  const double expected[2][3] = {{3, 10, 3}, {1, -6, 13}};
  for (size_t i = 0; i < 3; ++i) {
    EXPECT_NEAR(uniform[i][0], expected[0][i], 1e-9);
    EXPECT_NEAR(tip[i][0], expected[1][i], 1e-9);
  }
}

}  // namespace
