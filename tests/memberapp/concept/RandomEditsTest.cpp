// Adds, changes and deletes parts of plans at random, as no careful user would.
#include <random>

#include "memberapp/concept/run/LoadPath.h"
#include "memberapp/files/ConceptFiles.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using enum PlanItemKind;
constexpr PlanItemKind AllKinds[] = {Column, PlanItemKind::Wall, PlanItemKind::Beam, JoistArea, Load};

class RandomEdits : public ConceptTest {
 protected:
  int Below(size_t count) { return static_cast<int>(random_() % count); }
  int AnyOf(const std::vector<int>& slots) { return slots.empty() ? NoSlot : slots[Below(slots.size())]; }
  int AnyLine(GridAxis axis) {
    return AnyOf(plan.gridlines.Slots([&](const GRIDLINE& line) { return line.axis == axis; }));
  }
  GRIDPOINT AnyPoint() { return {AnyLine(GridAxis::NorthSouth), AnyLine(GridAxis::EastWest)}; }

  // Tries to add a random member or load to the plan. Most attempts are refused.
  void Build() {
    const int level = Below(plan.levels.size());
    const GRIDPOINT a = AnyPoint(), c = AnyPoint(), b{c.northSouth, a.eastWest}, d{a.northSouth, c.eastWest};
    const GRIDPOINT end = std::array{b, c, d, b, d}[Below(5)];
    const std::vector corners = Below(4) ? std::vector{a, b, c, d} : std::vector{a, b, c};
    switch (Below(12)) {
      case 0:
      case 1: std::ignore = CreateColumn(plan, a, Slot("Column1"), level); break;
      case 2: std::ignore = CreateWall(plan, a, end, Slot("Wall1"), level); break;
      case 3:
      case 4:
      case 5: std::ignore = CreateBeam(plan, a, end, Slot(Below(2) ? "Beam1" : "Beam2"), level); break;
      case 6: std::ignore = AddPointLoad(plan, {Type::Live, Kilonewtons(1)}, a, level); break;
      case 7: std::ignore = AddLineLoad(plan, {Type::Live, PerMetre(1)}, a, end, level); break;
      case 8: std::ignore = AddAreaLoad(plan, {Type::Live, Kilopascals(1)}, corners, level); break;
      default: std::ignore = PlaceJoistArea(plan, corners, Slot("Floor_Jst1"), level);
    }
  }

  void Disturb() {
    const int level = Below(plan.levels.size()), line = AnyOf(plan.gridlines.Slots());
    const PlanItemKind kind = AllKinds[Below(5)];
    const float elevation = Metres(1 + Below(9));
    switch (Below(12)) {
      case 0: std::ignore = MoveGridlines(plan, {{line, Metres(Below(24) / 2.0)}}, {}); break;
      case 1: std::ignore = SetGridpointElevation(plan, AnyPoint(), level, plan.levels[level] + Metres(0.5)); break;
      case 2: std::ignore = SetLevelElevation(plan, level, elevation, 1); break;
      case 3: DeleteLevel(plan, level); break;
      case 4:
        if (const PlanEdit added = InsertLevel(plan, elevation, 1))
          std::ignore = CopyLevelMembers(plan, added.slot, added.slot == 0 ? 1 : added.slot - 1);
        break;
      case 5:
        if (const GRIDLINE gone = plan.gridlines[line]; DeleteGridline(plan, line))
          Made(AddGridline(plan, gone.axis, gone.position + Metres(0.013), 0));
        break;
      default:
        if (const int slot = AnyOf(plan.GetSlots(kind)); slot != NoSlot) DeletePlanItem(plan, {kind, slot});
    }
  }

  void ExpectNothingDangles() const {
    const auto expectOnGrid = [&](GRIDPOINT point) {
      EXPECT_TRUE(plan.gridlines.Has(point.northSouth) && plan.gridlines.Has(point.eastWest));
    };
    for (int slot : plan.elevations.Slots()) expectOnGrid(plan.elevations[slot].point);
    for (PlanItemKind kind : AllKinds) {
      for (int slot : plan.GetSlots(kind)) {
        EXPECT_LT(plan.GetLevel({kind, slot}), plan.GetLevelCount());
        std::ranges::for_each(plan.GetPoints({kind, slot}), expectOnGrid);
      }
    }
    const auto isOnLevel = [&](PlanItem item, int first, int last) {
      return item.slot == NoSlot || (plan.Has(item) && plan.GetLevel(item) >= first && plan.GetLevel(item) <= last);
    };
    for (int slot : plan.joistAreas.Slots()) {
      const JOISTAREA& area = plan.joistAreas[slot];
      for (int beam : area.beams) EXPECT_TRUE(isOnLevel({PlanItemKind::Beam, beam}, area.level, area.level));
      for (int wall : area.walls) EXPECT_TRUE(isOnLevel({PlanItemKind::Wall, wall}, area.level, area.level));
    }
    for (int slot : plan.GetSlots(PlanItemKind::Wall))
      EXPECT_TRUE(isOnLevel({JoistArea, plan.verticals[slot].carryingArea}, 0, plan.verticals[slot].level - 1));
  }

  // Deletes faulty members, as a user would, until the building can be designed.
  void DeleteWhatHangs() {
    while (!FindRunObstacle(content).empty()) {
      const auto fault = ValidateConceptPlan(plan);
      const int obstructed =
          plan.verticals.Find([&](const BEAM& one) { return FindVerticalSupport(plan, one).obstruction; });
      DeletePlanItem(plan, fault ? fault->item : PlanItem{PlanItemKind::Wall, obstructed});
    }
  }

  double PutOn() const {
    double sum = 0;
    for (int slot : plan.loads.Slots()) {
      const PlanPolygon points = plan.GetGridPoints(plan.GetPoints({Load, slot}));
      sum += plan.loads[slot].startMagnitude * (points.size() == 1   ? 1
                                                : points.size() == 2 ? Distance(points[0], points[1])
                                                                     : GetPlanArea(points));
    }
    return sum / Kilonewtons(1);
  }

  // Returns the live load reactions by member name. Loads that no member carries have an empty name.
  static std::map<std::string, double> FindLiveReactions(const ConceptPlan& plan) {
    const LoadPath path = HandLoadsDown(plan, [](int, const auto&) { return 0.0f; });
    std::map<std::string, double> forces{{"", 0}};
    for (const auto& [slot, reaction] : path.baseReactions)
      forces[plan.verticals[slot].name] = reaction.total[static_cast<size_t>(Type::Live)] / Kilonewtons(1);
    for (const LoadWithoutReceiver& load : path.lostLoads) {
      EXPECT_TRUE(load.name.starts_with("Load")) << load.name;  // a load that the user entered, not a reaction
      forces[""] += load.force / Kilonewtons(1);
    }
    return forces;
  }

  ConceptPlan EnterBackwards() const {
    ConceptPlan other = plan;
    const auto reverse = [](auto& list) {
      const auto old = std::exchange(list, {});
      const std::vector<int> slots = old.Slots();
      for (auto slot = slots.rbegin(); slot != slots.rend(); ++slot) list.Add(old[*slot]);
    };
    reverse(other.beams), reverse(other.verticals), reverse(other.joistAreas), reverse(other.loads);
    UpdatePlanSupports(other);
    return other;
  }

  std::mt19937 random_{static_cast<unsigned>(region_)};
};
INSTANTIATE_TEST_SUITE_P(Countries, RandomEdits, testing::Values(REGION::USA, REGION::Canada));

TEST_P(RandomEdits, LeaveAPlanThatCanBeSavedAndLosesNoLoad) {
  for (int building = 0; building < 6; ++building) {
    SCOPED_TRACE(building);
    Start({0, 2, 4, 7}, {0, 3, 5, 8}, {3, 6});
    for (int step = 1; step <= 300; ++step) {
      step % 20 ? Build() : Disturb();
      if (step % 20 == 0) ExpectNothingDangles();
    }
    SaveConceptDocument(content, folder_ / "Any.qza");
    EXPECT_TRUE(OpenConceptDocument(folder_ / "Any.qza", Workspace().settings, log_)) << Told();

    DeleteWhatHangs();
    const auto reactions = FindLiveReactions(plan), backwards = FindLiveReactions(EnterBackwards());
    SaveConceptDocument(content, folder_ / "Any.qza");
    const auto reopened = OpenConceptDocument(folder_ / "Any.qza", Workspace().settings, log_);
    EXPECT_EQ(FindLiveReactions(reopened->plan), reactions);
    double arrived = 0;
    for (const auto& [name, force] : reactions) {
      arrived += force;
      EXPECT_NEAR(backwards.at(name), force, 1e-3) << name;
    }
    EXPECT_NEAR(arrived, PutOn(), 0.02);
  }
}

}  // namespace
