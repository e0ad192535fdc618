// Tests the mouse, the commands and the data bar of the plan.
#include "common/app/ui/settings/WSFormatPage.h"
#include "memberapp/ui/concept/WSElevationView.h"
#include "memberapp/ui/concept/drawing/PlanDrawing.h"
#include "platform/ui/PropertySheet.h"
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

TEST_F(PlanEditing, ModesAreOfferedOnceThePlanHasWhatTheyNeed) {
  EXPECT_EQ(Prompt(), "Click in work area to create intersecting gridlines; in margin to create one line");
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::ColumnMode));
  Mouse().ClickAt(At(0.02f, 0));
  EXPECT_TRUE(Window().IsOffered(ConceptCommand::ColumnMode));
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::WallMode));
  Mouse().ClickAt(At(-0.1f, 1.02f));
  EXPECT_EQ(Plan().gridlines.GetCount(), 3);
  EXPECT_EQ(PositionOf("2", GridAxis::EastWest), 144);
  Window().Press("Ctrl+C");
  Click({"A.1", "A.1"});  // the first click draws a column, the second selects it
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
  Mouse().DragFromTo(At(2, 0.5f), At(2.3f, 0.6f));  // gridline C moves to 27.6 ft, which the status bar shows as 28
  EXPECT_EQ(PositionOf("C"), 28 * 12);
  Mouse().DragFromTo(At(28 / 12.0f, 0.5f), At(0.98f, 0.5f));
  EXPECT_EQ(LastMessage(), "Gridline(s) not moved to avoid overlap");
  EXPECT_EQ(PositionOf("C"), 28 * 12);

  ScriptedUser user{Answer::Cancel, Answer::Ok, Answer::Ok, Answer::Ok, Answer::Ok};
  Bar().Type(Field::Position, "20\n");
  EXPECT_EQ(Bar().Text(Field::Position), "28");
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

TEST_F(PlanEditing, TabLeadsFromTheDataBarBackToThePlan) {
  DrawGrid();
  Window().Press("Ctrl+E");  // opens the elevation view
  Window().Press("Ctrl+G");
  Click({"B.2"});
  const ScriptedUser user{Answer::Ok};
  Bar().Type(Field::Elevation, "+3");
  for (int control = 0; control < 8 && !Concept().GetPlanView()->HasFocus(); ++control) Window().Press("Tab");
  EXPECT_TRUE(Concept().GetPlanView()->HasFocus());
  EXPECT_EQ(&ActiveView(), Concept().GetPlanView());
  EXPECT_EQ(Plan().GetGridpointElevation(Point("B.2"), 0), 13 * 12);
}

TEST_F(PlanEditing, TheClickThatEndsAnEntryDrawsNothing) {
  DrawGrid();
  Click({"B.2"});
  Bar().Type(Field::Elevation, "+0\n");
  EXPECT_EQ(LastMessage(), "Invalid gridpoint elevation entered. ");
  ScriptedUser user{Answer::Ok};
  Bar().Type(Field::Elevation, "14");
  Mouse().ClickAt(At(3, 0.5f));
  EXPECT_EQ(Plan().GetGridpointElevation(Point("B.2"), 0), 168);
  EXPECT_EQ(Plan().gridlines.GetCount(), 5);
  Bar().Type(Field::Elevation, "20");
  Window().Press("Escape");  // undoes the entry without a question
  EXPECT_EQ(Bar().Text(Field::Elevation), "14 (+4)");
  EXPECT_EQ(user.asked.size(), 1u);
  Mouse().ClickAt(At(1.04f, -0.1f));
  EXPECT_TRUE(Prompt().starts_with("Nothing was created, because there is a gridline")) << Prompt();
}

TEST_F(PlanEditing, TheWholeGridMovesWithItsMembersAndStopsAtTheOrigin) {
  DrawGrid();
  DrawFraming();
  Window().Press("Ctrl+G");
  Mouse().DragFromTo(At("B.2"), At(1.3f, 1.7f));
  EXPECT_TRUE(LastMessage().starts_with("Multiple gridlines cannot be moved"));
  Window().Press("Ctrl+A");
  Mouse().DragFromTo(At(1, 0.5f), At(1.3f, 0.2f));
  EXPECT_EQ(PositionOf("A"), 48);
  EXPECT_EQ(PositionOf("C"), 336);
  EXPECT_EQ(PositionOf("2", GridAxis::EastWest), 192);
  Mouse().ClickAt(At(4 / 3.0f, 0.5f));
  EXPECT_EQ(Bar().Text(Field::Name), "B");
}

TEST_F(PlanEditing, WithThePreferenceOnlyDoubleClicksCreate) {
  app_->GetSettings().preferences.DoubleClick = true;
  Mouse().ClickAt(At(0, 0));
  EXPECT_TRUE(Plan().gridlines.IsEmpty());
  EXPECT_EQ(Prompt(), "Double-click in work area to create intersecting gridlines");
  // A double-click adds two gridlines. The last one is on an existing gridline, so it adds only one.
  Mouse().DoubleClickAt(At(0, 0)).DoubleClickAt(At(1, 1)).DoubleClickAt(At(1, 0.5f));
  EXPECT_EQ(Plan().gridlines.GetCount(), 5);
  Window().Press("Ctrl+C");
  Click({"A.1"});
  EXPECT_TRUE(Plan().verticals.IsEmpty());
  Mouse().DoubleClickAt(At("A.1"));
  EXPECT_EQ(Bar().Text(Field::Name), "c1");  // the new column is selected, so that it can be named
  Mouse().DoubleClickAt(At("A.1"));
  EXPECT_EQ(LastMessage(), "Column duplicate");
  EXPECT_EQ(Selected(), 1u);
  ChooseLoad("Live", "Point", "2");
  Click({"A.1"});
  EXPECT_TRUE(Plan().loads.IsEmpty());
  Mouse().DoubleClickAt(At("A.1"));
  EXPECT_EQ(Plan().loads.GetCount(), 1);
}

TEST_F(PlanEditing, JoistsTurnOnlyWhereBothDirectionsAreSupported) {
  DrawGrid();
  DrawFraming();
  Mouse().ClickAt(At(0.5f, 0.5f));
  EXPECT_EQ(Bar().Text(Field::Direction), "A.1 - B.1");
  EXPECT_ANY_THROW(Bar().Choose(Field::Direction, "B.1 - B.2"));
  Window().Press("Ctrl+W");
  Drag("A.1", "B.1");
  Drag("A.2", "B.2");
  Window().Press("Ctrl+J");
  Mouse().ClickAt(At(0.5f, 0.5f));
  ScriptedUser user{Answer::Cancel, Answer::Ok};
  Bar().Choose(Field::Direction, "B.1 - B.2");
  EXPECT_EQ(Bar().Text(Field::Direction), "A.1 - B.1");
  Bar().Choose(Field::Direction, "B.1 - B.2");
  DrawAreaLoad("Snow", "30");
  Window().Press("Ctrl+R");
  const auto snowOn = [&](int wall) {
    return Concept().GetResults().baseReactions.at(wall).peak[static_cast<size_t>(WMemberLoadType::Snow)] * 12;
  };
  EXPECT_NEAR(snowOn(Plan().GetSlots(Kind::Wall).back()), 30 * 8, 0.5);  // 30 psf on half of the joists' 16 ft
}

TEST_F(PlanEditing, OtherUnitsLeaveTheBuildingAndChangeAllNumbers) {
  DrawGrid();
  DrawFraming();
  DrawAreaLoad("Live", "40");
  Window().InDialog([](Driver& sheet) {
    auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
    for (int page = 0; !pages.GetPage(page).GetDlgItem(FormatForm::UnitSystem);)
      sheet.Run([&] { pages.SetActivePage(++page); });
    sheet.In(pages.GetPage(pages.GetActiveIndex())).Choose(FormatForm::UnitSystem, "Metric");
    sheet.Click(IDOK);
  });
  Window().Choose(MembrixCommand::Settings);
  EXPECT_EQ(Bar().Text(Field::Magnitude), "");  // 40 psf must not become 40 kN/m2
  Mouse().ClickAt(At(0.5f, 0.5f));
  EXPECT_EQ(Bar().Text(Field::Magnitude), "1.92");
  Look("concept-metric");
  Window().Press("Ctrl+G");
  Mouse().ClickAt(At(3, -0.1f));
  EXPECT_NEAR(PositionOf("D") * 0.0254, 11.1, 0.001);  // 36 ft, rounded to a step of 0.3 m
  Mouse().ClickAt(At(1, 0.5f));
  EXPECT_EQ(Bar().Text(Field::Position), "3.6576");
}

TEST_F(PlanEditing, LoadsOnTopOfOneAnotherAreAllNamed) {
  DrawGrid();
  DrawFraming();
  for (const char* type : {"Dead", "Snow", "Wind"}) DrawAreaLoad(type, "15");
  ChooseLoad("Live", "Line", "120");
  Drag("C.1", "C.2");
  ChooseLoad("Dead", "Point", "1500");
  Click({"B.2"});
  Look("concept-load-labels");
  const std::string page = Print("concept-load-labels");
  for (const char* label : {"Load1: Dead 15 psf", "Load2: Snow 15 psf", "Load3: Wind 15 psf", "Load4: Live 120 plf",
                            "Load5: Dead 1500 lbs"})
    EXPECT_NE(page.find(label), std::string::npos) << label << page;
}

TEST_F(PlanEditing, LoadsOnAGridlineThatMovesAreToBeChecked) {
  DrawGrid();
  DrawFraming();
  ChooseLoad("Live", "Line", "120");
  Drag("C.1", "C.2");
  Window().Press("Ctrl+G");
  const std::string notice =
      "Line and point loads do not change when you move a gridline. Check the loads on and beside gridline C";
  ScriptedUser user{Answer::Ok, Answer::Ok, Answer::Ok};
  Mouse().DragFromTo(At(2, 0.5f), At(2.3f, 0.5f));
  ASSERT_EQ(user.asked.size(), 1u);
  EXPECT_TRUE(user.asked[0].text.starts_with(notice)) << user.asked[0].text;
  Mouse().ClickAt(At(28 / 12.0f, 0.5f));
  Bar().Type(Field::Position, "26\n");
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_NE(user.asked[1].text.find("\n\n" + notice), std::string::npos) << user.asked[1].text;
  Mouse().DragFromTo(At(1, 0.5f), At(1.3f, 0.5f));  // the load only crosses gridline B, so no message appears
  EXPECT_EQ(user.asked.size(), 2u);
}

TEST_F(PlanEditing, CrowdedReactionsAreListedOnPaper) {
  DrawGrid();
  for (const float bays : {2.25f, 2.5f, 2.75f, 3.0f, 3.25f}) Mouse().ClickAt(At(bays, -0.1f));
  Mouse().ClickAt(At(-0.1f, 0.25f));
  ConceptPlan& plan = Concept().GetContent().plan;
  ASSERT_TRUE(AddGridline(plan, GridAxis::EastWest, Bays(10), 1));
  Window().Press("Ctrl+W");
  Drag("A.2", "B.2");
  Window().Press("Ctrl+C");
  for (const int x : SortGridlines(plan, GridAxis::NorthSouth))
    for (const int y : SortGridlines(plan, GridAxis::EastWest)) {
      ASSERT_TRUE(CreateColumn(plan, {x, y}, Concept().GetEditor().GetCurrentGroup(), 0));
      ASSERT_TRUE(AddPointLoad(plan, {WMemberLoadType::Live, 1234}, {x, y}, 0));
    }
  Window().Press("Ctrl+R").Press("Alt+R");
  Mouse().MoveTo(At("E.1"));
  Look("concept-crowded");
  const std::string pages = Print("concept-crowded");
  const size_t second = pages.find('\f');
  for (const int column : plan.GetSlots(Kind::Column))
    ASSERT_NE(pages.find(plan.verticals[column].name + " at ", second), std::string::npos) << pages;
}

TEST_F(PlanEditing, CancelledDrawingsLeaveNothing) {
  DrawGrid();
  DrawFraming();
  {
    ScriptedUser user{Answer::Ok};
    Window().Press("Ctrl+A").Press("Del");
  }
  EXPECT_TRUE(Plan().joistAreas.IsEmpty());
  Click({"A.1", "B.1", "B.1"});
  EXPECT_TRUE(Prompt().starts_with("That gridpoint is already a corner"));
  Click({"B.2"});
  Look("concept-outline");
  Window().Press("Escape");
  Click({"A.2", "B.2"});
  Mouse().RightClickAt(At(1, 1));  // cancels the outline, and opens no menu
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
  EXPECT_EQ(Plan().GetSlots(PlanItemKind::Column).size(), 4u);
  Window().Press("Del");
  EXPECT_EQ(FindColumnAt(Plan(), Point("B.1"), 0), NoSlot);
  EXPECT_EQ(FindColumnAt(Plan(), Point("C.1"), 0), NoSlot);
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_EQ(user.asked.back().text, "Delete 2 objects? This can't be undone.\n\nColumn c1, c3 in use. Delete anyway?");

  app_->GetSettings().preferences.DeleteSupports = false;
  Click({"B.2"});
  Window().Press("Del").Press("Ctrl+G").Press("Ctrl+A").Press("Del");
  EXPECT_NE(FindColumnAt(Plan(), Point("B.2"), 0), NoSlot);
  EXPECT_EQ(user.asked.size(), 4u);  // two questions as before, one about the column, and one about all gridlines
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
  ChooseLoad("Dead", "Point", "2500");
  Mouse().DoubleClickAt(At("B.1"));
  ASSERT_EQ(Plan().loads.GetCount(), 1);
  EXPECT_EQ(Plan().loads[0].startMagnitude, 2500);
  Mouse().ClickAt(At(3, 1.8f));
  ChooseLoad("Live", "Area", "40");
  Click({"B.1"});  // selects the point load instead of beginning an area
  EXPECT_TRUE(Prompt().starts_with("The next load will be like the selected one"));
  Mouse().ClickAt(At(3, 1.8f));
  for (const char* type : {"Dead", "Live"}) {  // the live load lies on top of the dead load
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
  const size_t told = user_.asked.size();
  Bar().Choose(Field::LoadType, "Roof Live");  // 25 psf are too much for this type
  EXPECT_EQ(user_.asked.size(), told + 1);
  EXPECT_TRUE(LastMessage().starts_with("The maximum roof live load"));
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

// Column B.1 carries 12 x 8 ft of roof. The net uplift is 0.6 x 50 psf of wind minus 0.6 x 10 psf
// of dead load, 24 psf x 96 sq ft = 2304 lb.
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

TEST_F(PlanEditing, TheElevationViewLosesADeletedGridline) {
  DrawGrid();
  Mouse().ClickAt(At(1, 0.5f));
  Window().Press("Ctrl+E").Press("Ctrl+Right");
  const WSElevationView& section = *Concept().GetElevationView();
  EXPECT_EQ(section.GetCurrentGridline(), Point("C.1").northSouth);
  EXPECT_EQ(section.GetParentFrame()->GetJobTitle(), "Concept1 Elevation View, Gridline C");
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::NextGridline));
  Window().InMenu("Tile with Grid View").In(ActiveView()).RightClickAt({200, 200});
  Window().Press("Ctrl+G").Press("Del");
  Mouse().ClickAt(At(3, -0.1f));  // the new gridline takes the slot of the deleted one
  Window().Press("Ctrl+E");
  EXPECT_TRUE(LastMessage().starts_with("Previously selected gridline is no longer valid"));

  ScriptedUser user{Answer::No};
  Window().Run([&] { Concept().GetPlanView()->GetParentFrame()->CloseWindow(); });
  EXPECT_EQ(WSConceptDoc::Find(), nullptr);
}

TEST_F(PlanEditing, APlanThatOutgrowsItsWindowStaysInPlaceAndHasRoomForMore) {
  DrawGrid();
  const auto onScreen = [&] { return Concept().GetPlanView()->ClientToScreen(At("B.2")); };
  const CPoint before = onScreen();
  Mouse().ClickAt(At(-0.1f, 2.1f));
  EXPECT_NEAR(onScreen().y, before.y, 1);
  EXPECT_GT(At(0, 2.5f).y, 0);
}

TEST_F(PlanEditing, AGeneratedGridFillsTheViewingAreaAndALargerPlanScrolls) {
  DrawGrid();
  ConceptViewDraft draft = *Concept().GetViewDraft();
  draft.options.SnapX = draft.options.SnapY = 5;
  draft.options.WorkAreaX = 60 * 12;
  draft.options.WorkAreaY = 45 * 12;
  Concept().TakeViewDraft(draft);
  Window().Press("Ctrl+Shift+G");
  EXPECT_EQ(Plan().gridlines.GetCount(), 12 + 9);  // no gridline is generated close to an existing one

  draft.options.WorkAreaX = draft.options.WorkAreaY = 240;
  Concept().TakeViewDraft(draft);
  Window().Press("Ctrl+C");
  Look("concept-scrolled");
  const ModelWindow window = Concept().GetPlanView()->GetWindow();
  EXPECT_GT(window.visible.top, 0);
  EXPECT_TRUE(window.visible.PtInRect(At("A.1")));
  Click({"B.2"});
  EXPECT_NE(FindColumnAt(Plan(), Point("B.2"), 0), NoSlot);
}

}  // namespace
