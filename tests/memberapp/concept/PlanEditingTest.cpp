#include "memberapp/concept/edit/PlanNames.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;
IN_BOTH_COUNTRIES(PlanEditing);

TEST_P(PlanEditing, EveryGridlineNameReadsBack) {
  EXPECT_EQ(GetGridlineName({27}) + GetGridlineName({52}) + GetGridlineName({53}) + GetGridlineName({103}), "AAAZBACY");
  for (GridAxis axis : {GridAxis::NorthSouth, GridAxis::EastWest}) {
    for (int number = 1; number <= 260; ++number)
      EXPECT_EQ(ParseGridlineName(GetGridlineName({number, 0, axis}), axis), number);
    for (const char* name : {"", "A1", "0", "ABC", "261"}) EXPECT_FALSE(ParseGridlineName(name, axis)) << name;
  }
  Start({0, 1, 2}, {0, 1, 2});
  EXPECT_TRUE(ParseGridpointList(plan, "b.2_C 3", 2, 2));
  for (const char* list : {"B.2 C.3", "B.2, B.2", "B.2, D.1", "B.2"})
    EXPECT_FALSE(ParseGridpointList(plan, list, 2, 2)) << list;
}

TEST_P(PlanEditing, ABeamFollowsTheColumnsUnderIt) {
  Start({0, 3, 6, 8}, {0});
  Columns("A.1, C.1");
  const int slot = Made(Beam("A.1, D.1"));
  EXPECT_EQ(plan.beams[slot].cantilevers, Cantilevers::Last);
  Columns("D.1, B.1");
  EXPECT_EQ(plan.beams[slot].cantilevers, Cantilevers::None);
  EXPECT_TRUE(std::ranges::equal(plan.GetPoints({PlanItemKind::Beam, slot}), Points("A.1, B.1, C.1, D.1")));
  DeletePlanItem(plan, {PlanItemKind::Column, FindColumnAt(plan, At("A.1"), 0)});
  EXPECT_EQ(plan.beams[slot].cantilevers, Cantilevers::First);
  Made(SetGridpointElevation(plan, At("C.1"), 0, Metres(3.5)));  // the beam's points are no longer in line
  EXPECT_EQ(plan.beams[slot].spanCount, 2);
}

TEST_P(PlanEditing, ARefusedPlacementReportsTheReason) {
  Start({0, 2, 4, 6}, {0, 2, 4}, {3, 6});
  Columns("A.1, A.3, C.1, C.3");
  Made(Beam("A.1, A.3"));
  Made(Beam("C.1, C.3"));
  Made(Joists("A.1, C.3, C.1, A.3"));
  const std::pair<PlanEdit, const char*> cases[] = {
      {Beam("A.1, A.2"), "overlaps"},
      {Beam("B.1, B.3"), "Not enough supports"},
      {Beam("A.2, C.2"), "identical load transfer number"},
      {Wall("C.2, C.3"), "Wall overlaps"},
      {Wall("A.2, C.2", 1), "j1 acts as an obstruction"},
      {CreateColumn(plan, At("A.1"), Slot("Column1"), 0), "Column duplicate"},
      {CreateColumn(plan, At("B.1"), Slot("Beam1"), 0), "Group name invalid"},
      {Joists("A.1, D.1, D.2, A.2"), "overlaps with another joist area"},
      {Joists("C.1, D.1, D.3, C.3"), "not fully spanned"},
      {AddAreaLoad(plan, {}, Points("A.1, B.1, C.1"), 0), "Invalid Load area"},
      {AddPointLoad(plan, {}, At("B.2"), 0), "on a beam or a column"},
      {SetJoistDirection(plan, 0, 2), "not supported in the chosen direction"},
      {DeleteGridline(plan, At("A.1").northSouth), "Gridline A in use"},
      {MoveGridlines(plan, {{At("A.1").northSouth, Metres(2)}}, {1, 1}), "avoid overlap"},
      {RenamePlanItem(plan, {PlanItemKind::Beam, 0}, "b2"), "Beam name not unique"},
      {DeleteDesignGroup(plan, Slot("Beam1")), "Group Beam1 in use"},
      {InsertLevel(plan, Metres(3), 1), "Level exists"},
  };
  for (const auto& [edit, reason] : cases) EXPECT_PRED_FORMAT2(IsSubstring, reason, edit.refusal);
  EXPECT_EQ(plan.beams.GetCount() + plan.verticals.GetCount() + plan.joistAreas.GetCount() + plan.loads.GetCount(), 7);
}

TEST_P(PlanEditing, ALineLoadOverSeveralMembersIsRefused) {
  Start({0, 3, 6, 9}, {0});
  Columns("A.1, B.1, C.1");
  Made(Beam("A.1, B.1"));
  Made(Beam("B.1, C.1"));
  Made(Wall("C.1, D.1"));
  const auto refusal = [&](const char* from, const char* to) {
    return AddLineLoad(plan, {}, At(from), At(to), 0).refusal;
  };
  EXPECT_PRED_FORMAT2(IsSubstring, "Draw one load for the beam and one for the wall.", refusal("B.1", "D.1"));
  EXPECT_PRED_FORMAT2(IsSubstring, "Draw one load for each member.", refusal("A.1", "C.1"));
  EXPECT_EQ(refusal("C.1", "D.1"), "");
}

TEST_P(PlanEditing, AWallDoesNotStandOnTheTipsOfTwoFloors) {
  Start({0, 2, 3, 4, 6}, {0, 4}, {3, 6});
  for (const char* ends : {"A.1, A.2", "B.1, B.2", "D.1, D.2", "E.1, E.2"}) Made(Wall(ends));
  Made(Joists("A.1, C.1, C.2, A.2"));
  Made(Wall("C.1, C.2", 1));
  EXPECT_EQ(FindRunObstacle(content), "");
  Made(Joists("C.1, E.1, E.2, C.2"));  // now two joist areas could support the wall
  EXPECT_PRED_FORMAT2(IsSubstring, "j2 acts as an obstruction below wall w5", FindRunObstacle(content));
}

TEST_P(PlanEditing, AGridlineDoesNotMoveAwayFromUnderASkewBeam) {
  Start({0, 2, 4}, {0, 2, 4});
  Columns("A.1, B.2");
  Made(Beam("A.1, C.3"));
  const int line = At("B.2").northSouth;
  EXPECT_PRED_FORMAT2(IsSubstring, "would make Beam 'b1' invalid",
                      MoveGridlines(plan, {{line, Metres(3)}}, {}).refusal);
  EXPECT_EQ(plan.gridlines[line].position, Metres(2));
}

// The load is a trapezoid, 4 m long and 6 m wide at one end. At the other end, moving a gridline from 6 to 1 m changes
// the width from 4 to 1 m: the area is then 14 m2.
TEST_P(PlanEditing, AnAreaLoadKeepsItsOutlineWhenAGridlinePassesAnother) {
  Start({0, 2, 6, 8}, {0, 4});
  for (const char* ends : {"A.1, A.2", "D.1, D.2"}) Made(Wall(ends));
  Made(Joists("A.1, D.1, D.2, A.2"));
  AreaLoad("B.1, D.1, C.2, B.2", Type::Live, 1);
  Made(MoveGridlines(plan, {{At("C.1").northSouth, Metres(1)}}, {}));
  EXPECT_NEAR(Total(Run(), Type::Live), 14, 0.01);
}

TEST_P(PlanEditing, DeletedPartsLeaveNoReferences) {
  DrawHouse();
  const int line = Made(AddGridline(plan, GridAxis::NorthSouth, Metres(2), 0));
  Made(SetGridpointElevation(plan, At("C.1"), 1, Metres(7)));
  Made(DeleteGridline(plan, line));
  EXPECT_TRUE(plan.elevations.IsEmpty());

  EXPECT_TRUE(IsBeamInUse(plan, 0));
  DeletePlanItem(plan, {PlanItemKind::Beam, 0});
  EXPECT_EQ(plan.joistAreas[0].beams, JOISTAREA::NoSupports);
  EXPECT_EQ(Run().outcome, RunOutcome::Refused);
  EXPECT_PRED_FORMAT2(IsSubstring, "Joist 'j1' is not properly supported", TakeLog());

  Made(SetGridpointElevation(plan, At("B.1"), 1, Metres(7)));
  DeleteLevel(plan, 0);
  EXPECT_NEAR(plan.GetGridpointElevation(At("B.1"), 0), Metres(7), 0.01);
  EXPECT_NEAR(plan.verticals[plan.GetSlots(PlanItemKind::Column).front()].locations[1], Metres(6), 0.01);
  EXPECT_NEAR(Total(Run(), Type::Snow), 20, 0.01);
}

TEST_P(PlanEditing, JoistsRegainTheirDirectionWhenTheirSupportIsDrawnAgain) {
  Start({0, 3}, {0, 5});
  const int wall = Made(Wall("A.1, A.2"));
  for (const char* ends : {"B.1, B.2", "A.1, B.1", "A.2, B.2"}) Made(Wall(ends));
  const int area = Made(Joists("A.1, B.1, B.2, A.2"));
  DeletePlanItem(plan, {PlanItemKind::Wall, wall});
  EXPECT_EQ(plan.joistAreas[area].direction, 2);
  Made(Wall("A.1, A.2"));
  EXPECT_EQ(plan.joistAreas[area].direction, 1);
}

TEST_P(PlanEditing, ALevelIsCopiedCompletelyOrNotAtAll) {
  DrawHouse();
  const BEAM column = plan.verticals[plan.verticals.Slots().front()];
  while (plan.verticals.GetCount() < MostPlanRecords) plan.verticals.Add(column);
  EXPECT_EQ(Made(InsertLevel(plan, Metres(4.5), 1)), 1);
  EXPECT_NE(CopyLevelMembers(plan, 1, 0).refusal, "");
  EXPECT_FALSE(HasItemsOnLevel(plan, 1));
}

TEST_P(PlanEditing, ACopiedLevelHasItsOwnSupportsAndTheSameSlopes) {
  DrawHouse();
  for (const char* point : {"B.1", "B.2"}) Made(SetGridpointElevation(plan, At(point), 0, Metres(3.2)));
  EXPECT_EQ(Made(InsertLevel(plan, Metres(4.5), 1)), 1);
  EXPECT_TRUE(CopyLevelMembers(plan, 1, 0));
  EXPECT_NEAR(plan.GetGridpointElevation(At("B.2"), 1), Metres(4.7), 0.01);
  const JOISTAREA& copy = plan.joistAreas[plan.GetSlots(PlanItemKind::JoistArea, 1).at(0)];
  EXPECT_EQ(plan.beams[copy.beams[0]].level, 1);
  const ConceptResults results = Run();
  EXPECT_NEAR(Total(results, Type::Live), 2 * 40, 0.01);
  EXPECT_NEAR(Total(results, Type::Snow), 20, 0.01);
}

}  // namespace
