// Tests the forms next to the plan in which loads are generated, listed and entered.
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Frame.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class LoadForms : public TolvaneTest {
 protected:
  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  const LayoutContent& Content() { return Doc().GetContent(); }
  const WLoadArray& Loads() { return Content().structure.loads; }
  void SetUpHouse() {
    DrawBlock(0, 0, 40, 24);
    Window().Press("Ctrl+2").Press("Ctrl+U").Press("Ctrl+4");
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, LoadForms, BothCountries);

TEST_P(LoadForms, LoadsAreGeneratedAsChosen) {
  SetUpHouse();
  Window().Press("Ctrl+6");
  Look("generation-form");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Form().Click(GenerationForm::Seismic).Click(GenerationForm::Cladding);
  Form().Choose(GenerationForm::WindDirection, "South to north");
  Form().Click(GenerationForm::Generate);
  ASSERT_FALSE(Loads().IsEmpty()) << user_.asked.back().text;
  for (const WLoad* load : Loads()) {
    if (load->GetLoadType() == WLoadType::Dead) continue;  // load generation always adds the weight of walls
    EXPECT_EQ(load->GetLoadType(), WLoadType::WindShear);
    EXPECT_NE(load->GetFace(), WFaceIndex::East);
  }
  const int made = Loads().GetSize();
  Form().Click(GenerationForm::Generate);
  EXPECT_EQ(Loads().GetSize(), made);
  Look("generation-form-after");
  Form().Click(GenerationForm::Delete);
  EXPECT_TRUE(Loads().IsEmpty());
  Window().Press("Ctrl+Z");
  EXPECT_EQ(Loads().GetSize(), made);
}

TEST_P(LoadForms, LoadsAreEnteredChangedAndUndone) {
  SetUpHouse();
  Doc().GetEditor().Select({});
  Window().Press("Ctrl+6");
  Form().Click(GenerationForm::Seismic).Click(GenerationForm::Generate);
  const int generated = Loads().GetSize();
  Window().InDialog([](Driver& note) { note.Click(IDOK); }).Press("Ctrl+7");
  Look("load-list");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Window()
      .InDialog([&](Driver& dialog) {
        dialog.Settle().Grab(BuildPath() + "new-load.png");
        EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>());
        EXPECT_EQ(dialog.Text(NewLoadForm::LastLevel), "2");  // the highest level in the list
        dialog.Choose(NewLoadForm::LastLevel, "1");
        dialog.Click(NewLoadForm::Type[4]).Type(LoadForm::StartMagnitude, "50\t").Click(IDOK);
      })
      .In(Form().GetWindow())
      .Click(LoadListForm::Add);
  ASSERT_EQ(Loads().GetSize(), generated + 1);
  const WLoad& load = *Loads()[generated];
  EXPECT_EQ(load.GetLoadType(), WLoadType::Dead);
  EXPECT_GT(load.GetMagnitude(WLoadEnd::End), 0);
  Look("load-list-selected");
  const float before = load.GetMagnitude(WLoadEnd::End);
  Form().Click(LoadListForm::HoldForces);
  Form().Type(LoadForm::EndMagnitude, "100\t");
  EXPECT_NEAR(Loads()[generated]->GetMagnitude(WLoadEnd::End), 2 * before, 0.001);
  EXPECT_FALSE(Doc().GetEditor().AreForcesCurrent());
  Form().Click(LoadListForm::HoldForces);
  EXPECT_TRUE(Doc().GetEditor().AreForcesCurrent());
  Window().Press("Ctrl+Z");
  EXPECT_NEAR(Loads()[generated]->GetMagnitude(WLoadEnd::End), before, 0.001);
  // Undo also works while the cursor is still in the field. It has to restore the load itself, and not only the text.
  Form().Type(LoadForm::EndMagnitude, "100\n").Press("Ctrl+Z");
  EXPECT_NEAR(Loads()[generated]->GetMagnitude(WLoadEnd::End), before, 0.001);
  Form().Click(LoadListForm::Delete);
  EXPECT_EQ(Loads().GetSize(), generated);
  // The Delete key also belongs to a menu command for drawn objects. In the list it has to delete a load.
  Form().Select(LoadListForm::List, 1).Press("Delete");
  EXPECT_EQ(Loads().GetSize(), generated - 1);
  Window().Press("Ctrl+Z");
  EXPECT_EQ(Loads().GetSize(), generated);

  // A new name changes the order of the list. Arrow keys have to continue from the new row.
  const auto& list = dynamic_cast<const CListCtrl&>(*Form().GetWindow().GetDlgItem(LoadListForm::List));
  Form().Select(LoadListForm::List, 2).DoubleClick(LoadListForm::List, 2, static_cast<int>(WLoadColumn::Name));
  const int renamed = Doc().GetEditor().GetSelection().loads.front();
  Form().TypeKeys("Sign").Press("Return").Settle();
  EXPECT_EQ(Loads()[renamed]->GetName(), "Sign");
  const int row = list.GetCurSel();
  Form().Press("Up");
  EXPECT_EQ(list.GetCurSel(), row - 1);
}

// The list of loads changes only after a load has got its new name. If the name is refused, the next control does
// nothing.
TEST_P(LoadForms, ALoadIsRenamedBeforeTheNextControlChangesTheList) {
  SetUpHouse();
  Doc().GetEditor().Select({});
  Window().Press("Ctrl+6");
  Form().Click(GenerationForm::Seismic).Click(GenerationForm::Generate);
  Window().InDialog([](Driver& note) { note.Click(IDOK); }).Press("Ctrl+7");
  const int generated = Loads().GetSize();
  const auto rename = [&](const char* name) {
    Form().Select(LoadListForm::List, 1).DoubleClick(LoadListForm::List, 1, static_cast<int>(WLoadColumn::Name));
    Form().TypeKeys(name);
    return Doc().GetEditor().GetSelection().loads.front();
  };
  const auto count = [&](const char* name) {
    return std::ranges::count_if(Loads(), [&](const WLoad* load) { return load->GetName() == name; });
  };
  rename("Sign");
  Form().Click(LoadListForm::Copy).Settle();
  EXPECT_EQ(Loads().GetSize(), generated + 1);
  EXPECT_EQ(count("Sign"), 2);
  const int renamed = rename("\u03a9");  // files can't store this letter
  const size_t asked = user_.asked.size();
  Form().Click(LoadListForm::Delete).Settle();
  EXPECT_EQ(user_.asked.size(), asked + 1);
  EXPECT_EQ(Loads().GetSize(), generated + 1);
  EXPECT_NE(Loads()[renamed]->GetName(), "\u03a9");
}

// The list has only the loads of the selected walls, so a load on another side selects the walls there.
TEST_P(LoadForms, ALoadOnAnotherSideIsSelectedInTheList) {
  SetUpHouse();
  const WWallArray& walls = Content().structure.walls;
  const auto getFace = [&](int wall) { return walls.GetAt(wall)->GetStoreyWallIndex(); };
  Window().InDialog([](Driver& note) { note.Click(IDOK); }).Press("Ctrl+7");
  Doc().GetEditor().Select({.walls = {0}});
  const int side = (static_cast<int>(getFace(0)) + 1) % 4;
  Window()
      .InDialog([&](Driver& dialog) {
        dialog.Choose(NewLoadForm::Source, "Building face").Choose(NewLoadForm::LastLevel, "1");
        dialog.Choose(NewLoadForm::SourceItem, std::array{"North", "East", "South", "West"}.at(side));
        dialog.Type(LoadForm::StartMagnitude, "10\t").Click(IDOK);
      })
      .In(Form().GetWindow())
      .Click(LoadListForm::Add);
  ASSERT_EQ(Loads().GetSize(), 1);
  const auto& list = dynamic_cast<const CListCtrl&>(*Form().GetWindow().GetDlgItem(LoadListForm::List));
  EXPECT_EQ(list.GetSelItems(), std::vector{0});
  EXPECT_EQ(static_cast<int>(getFace(Doc().GetEditor().GetSelection().walls.front())), side);
  Look("load-on-another-side");
  Window().Press("Ctrl+Z");
  EXPECT_EQ(Doc().GetEditor().GetSelection().walls, std::vector{0});
}

// Makes pictures for a visual check, and tests that no text extends beyond the window.
TEST_P(LoadForms, LoadsAreDrawnInPlanAndElevation) {
  SetUpHouse();
  Window().Press("Ctrl+6");
  {
    ScriptedUser lowerFactors{Answer::Yes, Answer::Yes};  // US: accepts the lower R for gypsum board
    Form().Click(GenerationForm::Generate);
    ASSERT_FALSE(Loads().IsEmpty()) << lowerFactors.asked.back().text;
  }
  Look("loads-plan-generation");
  Window().InDialog([](Driver& note) { note.Click(IDOK); }).Press("Ctrl+7");
  Look("loads-plan-wind");
  const LayoutSettings settings = Doc().GetSettings();
  const LayoutEditor& editor = Doc().GetEditor();
  const ShownDrawing plan = DescribePlan({.content = Content(),
                                          .selection = editor.GetSelection(),
                                          .options = settings.options,
                                          .view = Doc().GetView(),
                                          .results = editor.GetShownResults()});
  // Wind comes from the south-west. Each side of the building has a row of arrows outside.
  int north = 0, south = 0, east = 0, west = 0;
  for (const ShownArrow& arrow : plan.picture.arrows) {
    if (arrow.item != ShownItem::Load || arrow.headFrom == arrow.headTo) continue;
    north += arrow.offsetFrom.up > 1.5f, south += arrow.offsetFrom.up < -1.5f;
    east += arrow.offsetFrom.across > 1.5f, west += arrow.offsetFrom.across < -1.5f;
  }
  for (const int arrows : {north, south, east, west}) EXPECT_GT(arrows, 5);
  Form().Select(LoadListForm::List, 0);
  ASSERT_EQ(Doc().GetEditor().GetSelection().loads.size(), 1u);
  EXPECT_EQ(Content().level, Loads()[Doc().GetEditor().GetSelection().loads.front()]->GetLevel());
  Look("loads-plan-selected");
  Window().Choose(LayoutCommand::FirstLoad + static_cast<int>(LoadOption::Seismic));
  Look("loads-plan-seismic");
  Doc().GetEditor().Select({.walls = {0}});
  Window().Press("F6");
  Look("loads-elevation");
}

}  // namespace
