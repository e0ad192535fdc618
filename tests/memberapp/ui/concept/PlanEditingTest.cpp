// Mouse, commands and data bar of the plan.
#include "memberapp/ui/concept/WSElevationView.h"
#include "memberapp/ui/concept/drawing/PlanDrawing.h"
#include "tests/memberapp/ui/concept/ConceptWindowTest.h"

namespace {

namespace Field = ConceptBarForm;
using Kind = PlanItemKind;

class PlanEditing : public ConceptWindowTest {
 protected:
  float PositionOf(const char* name, GridAxis axis = GridAxis::NorthSouth) {
    return Plan().gridlines[FindGridlineByName(Plan(), name, axis)].position;
  }
  size_t Selected() { return Concept().GetEditor().GetSelection().size(); }
};

TEST_F(PlanEditing, ModesOpenAsThePlanGrows) {
  EXPECT_EQ(Prompt(), "Click in work area to create intersecting gridlines; in margin to create one line");
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::ColumnMode));
  Mouse().ClickAt(At(0.02f, 0));
  EXPECT_TRUE(Window().IsOffered(ConceptCommand::ColumnMode));
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::WallMode));
  Mouse().ClickAt(At(-0.1f, 1.02f));
  EXPECT_EQ(Plan().gridlines.GetCount(), 3);
  EXPECT_EQ(PositionOf("2", GridAxis::EastWest), 144);
  Window().Press("Ctrl+C");
  Click({"A.1", "A.1"});  // the second selects it
  EXPECT_EQ(Plan().verticals.GetCount(), 1);
  EXPECT_EQ(Selected(), 1u);
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::BeamMode));
  Click({"A.2"});
  Window().Press("Ctrl+B");
  EXPECT_EQ(ActiveView().GetParentFrame()->GetWindowText(), "Concept1: Beam View*");
  EXPECT_EQ(LastMessage(), "");
}

TEST_F(PlanEditing, GridlinesAreDraggedTypedAndRaised) {
  DrawGrid();
  Mouse().DragFromTo(At(2, 0.5f), At(2.3f, 0.6f));  // 3.6 ft, in whole feet
  EXPECT_EQ(PositionOf("C"), 27 * 12);
  Mouse().DragFromTo(At(2.25f, 0.5f), At(0.98f, 0.5f));
  EXPECT_EQ(LastMessage(), "Gridline(s) not moved to avoid overlap");
  EXPECT_EQ(PositionOf("C"), 27 * 12);

  ScriptedUser user{Answer::Cancel, Answer::Ok, Answer::Ok, Answer::Ok, Answer::Ok};
  Bar().Type(Field::Position, "20\n");
  EXPECT_EQ(Bar().Text(Field::Position), "27");
  Bar().Type(Field::Position, "20\n").Type(Field::Name, "K\n");
  EXPECT_EQ(PositionOf("K"), 240);
  Click({"B.2"});
  Bar().Type(Field::Elevation, "+3\n");
  EXPECT_EQ(Bar().Text(Field::Elevation), "13 (+3)");
  Look("concept-grid");
  Bar().Type(Field::Elevation, "13 (+0)\n");
  EXPECT_EQ(Plan().GetGridpointElevation(Point("B.2"), 0), 120);
  EXPECT_EQ(user.asked.size(), 5u);
}

TEST_F(PlanEditing, WhatIsHalfDrawnLeavesNothing) {
  DrawGrid();
  DrawFraming();
  Window().Press("Ctrl+A").Press("Del");
  EXPECT_TRUE(Plan().joistAreas.IsEmpty());
  Click({"A.1", "B.1", "B.1"});
  EXPECT_TRUE(Prompt().starts_with("That gridpoint is a corner already"));
  Click({"B.2"});
  Look("concept-outline");
  Window().Press("Escape");
  Click({"A.2", "B.2"});
  Mouse().RightClickAt(At(1, 1));  // and no menu
  Click({"A.1", "B.1"});
  Window().Press("Ctrl+B").Press("Ctrl+J");
  EXPECT_TRUE(Concept().GetEditor().GetPendingCorners().empty());
  EXPECT_TRUE(Plan().joistAreas.IsEmpty());

  Window().Press("Ctrl+B");
  Mouse().DragFromTo(At("B.1"), At(1.5f, 0.5f));
  EXPECT_TRUE(Prompt().starts_with("Nothing was created"));
  EXPECT_EQ(LastMessage(), "");
  Drag("B.1", "B.2");
  EXPECT_NE(LastMessage(), "");
  EXPECT_EQ(Plan().beams.GetCount(), 2);
}

TEST_F(PlanEditing, SupportsAreDeletedOnlyWhenConfirmed) {
  DrawGrid();
  DrawFraming();
  Window().Press("Ctrl+C");
  Click({"B.1"});
  Mouse().ClickAt(At("C.1"), "Ctrl");
  ScriptedUser user{Answer::Cancel, Answer::Ok};
  Window().Press("Del");
  EXPECT_NE(FindColumnAt(Plan(), Point("B.1"), 0), NoSlot);
  EXPECT_EQ(FindColumnAt(Plan(), Point("C.1"), 0), NoSlot);

  app_->GetSettings().preferences.DeleteSupports = false;
  Click({"B.1"});
  Window().Press("Del").Press("Ctrl+G").Press("Ctrl+A").Press("Del");
  EXPECT_NE(FindColumnAt(Plan(), Point("B.1"), 0), NoSlot);
  EXPECT_EQ(Plan().gridlines.GetCount(), 5);
  Window().Press("Ctrl+R");
  EXPECT_TRUE(user.asked.back().text.starts_with("Cannot perform engineering design"));
}

TEST_F(PlanEditing, LoadsArePlacedPickedInTurnAndChanged) {
  DrawGrid();
  DrawFraming();
  ChooseLoad("Dead", "Point", "0");
  Click({"B.1"});
  EXPECT_EQ(LastMessage(), "Load magnitude invalid");
  ChooseLoad("Dead", "Point", "2.5");
  Mouse().DoubleClickAt(At("B.1"));
  ASSERT_EQ(Plan().loads.GetCount(), 1);
  EXPECT_EQ(Plan().loads[0].startMagnitude, 2500);
  Mouse().ClickAt(At(3, 1.8f));
  for (const char* type : {"Dead", "Live"}) {  // the second on top of the first
    ChooseLoad(type, "Line", type == std::string("Dead") ? "120" : "240");
    Mouse().DoubleClickAt(At(2, 0.5f));
  }
  ASSERT_EQ(Plan().loads.GetCount(), 3);
  EXPECT_EQ(Plan().loads[2].loadType, LoadCode::Live);
  EXPECT_FLOAT_EQ(Plan().loads[2].startMagnitude, 20);

  for (const char* type : {"Snow", "Roof Live"}) {
    ChooseLoad(type, "Area", "25");
    Click({"B.2", "C.2", "C.1", "B.1"});
  }
  EXPECT_TRUE(LastMessage().starts_with("The maximum roof live load"));
  Mouse().ClickAt(At(1.5f, 0.5f));
  EXPECT_EQ(Bar().Text(Field::LoadType), "Snow");
  Mouse().ClickAt(At(1.5f, 0.6f));
  EXPECT_EQ(Bar().Text(Field::LoadType), "Roof Live");
  EXPECT_EQ(Bar().Text(Field::Magnitude), "20");
  Look("concept-picked-load");
  Bar().Choose(Field::Distribution, "Line");
  EXPECT_TRUE(LastMessage().starts_with("Cannot change the distribution"));

  ScriptedUser user{Answer::Ok, Answer::Yes, Answer::Ok};
  Bar().Choose(Field::LoadType, "Live Storage").Type(Field::Magnitude, "72\n").Type(Field::Loads, "Shelves\n");
  EXPECT_EQ(Plan().loads[4].name, "Shelves");
  EXPECT_EQ(Plan().loads[4].loadType, LoadCode::StorageOrSoil);
  EXPECT_FLOAT_EQ(Plan().loads[4].startMagnitude, 0.5);
  Mouse().ClickAt(At(2, 0.5f), "Ctrl");
  EXPECT_EQ(Bar().Text(Field::Loads), "(Multiple)");
  EXPECT_FALSE(Bar().IsEnabled(Field::Magnitude));
}

// On B.1 stand 12 x 8 ft of roof: 0.6 x 10 psf of dead load hold down 0.6 x 50 psf of wind, 24 x 96 = 2304 lb.
TEST_F(PlanEditing, ReactionsShowUpliftAndGoWithTheNextChange) {
  Concept().GetDocumentSettings().analysis.ManualSelfWeight = true;
  DrawGrid();
  DrawFraming();
  DrawAreaLoad("Dead", "10");
  DrawAreaLoad("Wind", "-50");
  Window().Press("Ctrl+R").Press("Alt+R");
  const BaseReaction& reaction = Concept().GetResults().baseReactions.at(FindColumnAt(Plan(), Point("B.1"), 0));
  EXPECT_EQ(DescribeBaseReaction(reaction, false), (std::vector<std::string>{"-4800 W", "960 D", "2304 U"}));
  Window().Press("Ctrl+C");
  Click({"B.1"});
  ScriptedUser user{Answer::Ok};
  Window().Press("Del");
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::ReactionsAtBase));
}

TEST_F(PlanEditing, TheSectionFollowsThePlanAndForgetsADeletedGridline) {
  DrawGrid();
  Mouse().ClickAt(At(1, 0.5f));
  Window().Press("Ctrl+E").Press("Ctrl+Right");
  const WSElevationView& section = *Concept().GetElevationView();
  EXPECT_EQ(section.GetCurrentGridline(), Point("C.1").northSouth);
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::NextGridline));
  Window().InMenu("Tile with Grid View").In(ActiveView()).RightClickAt({200, 200});
  Window().Press("Ctrl+G").Press("Del");
  Mouse().ClickAt(At(3, -0.1f));  // takes the slot
  Window().Press("Ctrl+E");
  EXPECT_TRUE(LastMessage().starts_with("Previously selected gridline is no longer valid"));

  ScriptedUser user{Answer::No};
  Window().Run([&] { Concept().GetPlanView()->GetParentFrame()->CloseWindow(); });
  EXPECT_EQ(WSConceptDoc::Find(), nullptr);
}

TEST_F(PlanEditing, AGeneratedGridFillsTheViewingAreaAndALargerPlanScrolls) {
  DrawGrid();
  ConceptViewDraft draft = *Concept().GetViewDraft();
  draft.options.SnapX = draft.options.SnapY = 5;
  draft.options.WorkAreaX = 60 * 12;
  draft.options.WorkAreaY = 45 * 12;
  Concept().TakeViewDraft(draft);
  Window().Press("Ctrl+Shift+G");
  EXPECT_EQ(Plan().gridlines.GetCount(), 12 + 9);  // those that were there stand for their neighbours

  draft.options.WorkAreaX = draft.options.WorkAreaY = 240;
  Concept().TakeViewDraft(draft);
  Window().Press("Ctrl+C");
  Look("concept-scrolled");
  const ConceptWindow window = Concept().GetPlanView()->GetWindow();
  EXPECT_GT(window.visible.top, 0);
  EXPECT_TRUE(window.visible.PtInRect(At("A.1")));
  Click({"B.2"});
  EXPECT_NE(FindColumnAt(Plan(), Point("B.2"), 0), NoSlot);
}

}  // namespace
