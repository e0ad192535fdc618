// Tests beams, columns and floors in the windows of a program that frames buildings.
#include "building/structure/SupportSearch.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "layoutapp/ui/input/WLMemberVerticesDlg.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "memberapp/choices/InputControls.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Frame.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

constexpr int BottomNotch = 1102;

class FramingWindow : public TolvaneTest {
 protected:
  // The test starts with the standard walls of Tolvane, and replaces them by those of the program ShearWalls: only this
  // program also has standard beams, columns and joist areas. 2019 is the edition of O86.
  FramingWindow() { app_->GetWorkspace().standardWalls = StandardWalls::MakeBuiltIn(2019); }

  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  CPoint At(float x, float y) { return WLPlanView::Find(Doc())->GetWindow().ToPixel({x * Foot(), y * Foot()}); }
  void Drag(float x, float y, float toX, float toY) {
    Window().In(*WLPlanView::Find(Doc())).DragFromTo(At(x, y), At(toX, toY));
  }
  void Work(LayoutAction action) {
    Window().Run([&] { Doc().SetAction(action); });
  }

  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::ShearWalls};
};
INSTANTIATE_TEST_SUITE_P(Countries, FramingWindow, BothCountries);

TEST_P(FramingWindow, AFloorIsDrawnChangedAndDesigned) {
  DrawBlock(0, 0, 40, 24, 1);
  Work(LayoutAction::Walls);
  Work(LayoutAction::Beams);
  Drag(0, 12, 20, 12);
  Drag(20, 12, 40, 12);
  Look("framing-beams");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Work(LayoutAction::Columns);
  for (const float x : {0.0f, 20.0f, 40.0f}) {
    Drag(x, 12, x, 12);
    Window().Run([&] { Doc().GetEditor().Select({}); });
  }
  Drag(20, 12, 20, 12);
  Look("framing-columns");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Work(LayoutAction::JoistAreas);
  const WStructure& structure = Doc().GetContent().structure;
  Drag(0, 0, 40, 0.7f);
  EXPECT_TRUE(structure.joistAreas.IsEmpty()) << "a sliver";
  Drag(0, 0, 40, 12);
  Look("framing-floor");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  ASSERT_EQ(structure.joistAreas.GetSize(), 1);
  EXPECT_TRUE(FindUnsupportedParts(structure).empty());

  // A deflection limit that is typed for a joist area applies to its joists at once. It also changes the standard joist
  // area in the library, and a message says so.
  Window()
      .InDialog([](Driver& notice) { notice.Click(IDOK); })
      .In(Form().GetWindow())
      .Type(CriteriaForm::LiveLimit, "480\t")
      .Type(FramingForm::Name, "South floor\t");
  EXPECT_EQ(structure.joistAreas[0]->members[0]->data.liveDeflectionLimit, 480);
  EXPECT_EQ(structure.joistAreas[0]->name, "South floor");
  Form().Choose(NotchForm::Kind, LoadText(BottomNotch)).Type(NotchForm::Depth, "1\t");
  EXPECT_GT(structure.joistAreas[0]->members[0]->GetNotchDepthAt(0), 0);
  for (int click = 0; click < 2; ++click) Drag(20, 6, 20, 6);
  EXPECT_NE(Doc().GetEditor().GetSelection().framed, -1);
  Look("framing-joist");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Window().Run([&] { Doc().DesignFraming(); });
  Look("framing-results");

  // After a standard joist area was edited, the next joist area has to be built like it.
  Window().Run([&] { Doc().GetEditor().Select({}); });
  Work(LayoutAction::JoistAreas);
  Form().Click(StandardForm::EditLibrary);
  Form().Click(StandardForm::Copy).Type(StandardForm::Name, "Attic\t").Type(CriteriaForm::LiveLimit, "240\t");
  // The library is still being edited after the user has opened another form and returned.
  Work(LayoutAction::Walls);
  Work(LayoutAction::JoistAreas);
  Look("framing-standards");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Form().Click(StandardForm::Save);
  Drag(0, 12, 40, 24);
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  EXPECT_EQ(structure.joistAreas[1]->GetJoistModel().data.liveDeflectionLimit, 240);
  EXPECT_LT(structure.joistAreas[1]->members[0]->GetPlanLength(), 15 * Foot()) << "across the narrow side";

  // Adds a load on a wall line, and then one on a part of a beam.
  Window().Run([&] { Doc().GetEditor().Select({}); });
  Work(LayoutAction::Roofs);
  Work(LayoutAction::Loads);
  Window()
      .InDialog(
          [](Driver& load) { load.Click(NewLoadForm::Type[4]).Type(LoadForm::StartMagnitude, "50\t").Click(IDOK); })
      .In(Form().GetWindow())
      .Click(LoadListForm::Add);
  const auto& list = dynamic_cast<const CListCtrl&>(*Form().GetWindow().GetDlgItem(LoadListForm::List));
  EXPECT_EQ(list.GetCount(), 1);
  EXPECT_NEAR(structure.loads[0]->GetEnd(), 24 * Foot(), 0.1f) << "as long as the line, not as the building";
  Form().Click(LoadListForm::OnMembers);
  EXPECT_EQ(list.GetCount(), 0) << "they stand in the other list";
  Drag(4, 12, 12, 12);
  ASSERT_EQ(structure.beams[0]->data.loads.GetSize(), 1);
  Form().Choose(MemberLoadForm::Kind, "Snow").Type(LoadForm::EndMagnitude, "5\t");
  EXPECT_EQ(structure.beams[0]->data.loads[0]->GetMemberLoadType(), WMemberLoadType::Snow);
  Look("framing-loads");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
}

TEST_P(FramingWindow, TheEndsOfABeamCanBeTyped) {
  using namespace VerticesForm;
  DrawBlock(0, 0, 40, 24, 1);
  Work(LayoutAction::Walls);
  Work(LayoutAction::Beams);
  Drag(0, 12, 20, 12);
  const QuantityField place{.kind = Quantity::Length};
  const ScriptedUser user;  // gets the message that nothing supports the moved end of the beam
  Window().InDialog([&](Driver& dialog) {
    const std::string same = dialog.Text(Points[0][0]);
    dialog.Grab(BuildPath("corner points.png"));
    EXPECT_FALSE(dialog.IsEnabled(Points[2][0]));
    dialog.Type(Points[1][0], same).Click(IDOK);
    EXPECT_EQ(user.asked.size(), 1u) << "both ends at one place: it stays open";
    dialog.Type(Points[1][0], place.Write(16 * Foot())).Type(Points[1][1], place.Write(10 * Foot())).Click(IDOK);
  });
  Window().Run([&] { EditVertices(Doc()); });
  const WPoint end = Doc().GetContent().structure.beams[0]->GetPoint2();
  EXPECT_NEAR(end.x, 16 * Foot(), 25);  // the end of the beam lies on the grid
  EXPECT_NEAR(end.y, 10 * Foot(), 25);
}

// If selected members differ in a check box or radio button, it has no state, and a click changes all of them.
TEST_P(FramingWindow, AClickedBoxChangesAllSelectedMembers) {
  DrawBlock(0, 0, 40, 24, 1);
  Work(LayoutAction::Walls);
  Work(LayoutAction::Columns);
  for (const float x : {10.0f, 30.0f}) {
    Drag(x, 12, x, 12);
    Window().Run([&] { Doc().GetEditor().Select({}); });
  }
  const WMemberArray& columns = Doc().GetContent().structure.columns;
  ASSERT_EQ(columns.GetSize(), 2);
  for (int i = 0; i < 2; ++i) columns.GetAt(i)->results.groupName.clear();
  const auto select = [&](std::vector<int> which) {
    Window().Run([&] { Doc().GetEditor().Select({.columns = std::move(which)}); });
  };
  select({0});
  Form().Click(CriteriaForm::UseAbsoluteLimit).Click(ColumnForm::FixedBase);
  select({0, 1});
  for (const int radio : {ColumnForm::PinnedBase, ColumnForm::FixedBase}) EXPECT_FALSE(Form().IsOn(radio));
  Form().Click(CriteriaForm::UseAbsoluteLimit).Click(ColumnForm::FixedBase);
  for (const WMember* column : columns) {
    EXPECT_TRUE(column->data.useAbsoluteLimit);
    EXPECT_EQ(column->column->endConditions, EndConditions::FixedBase);
  }
  select({1});
  Form().Click(ColumnForm::PinnedBase);
  select({1, 0});
  Form().Click(ColumnForm::PinnedBase);
  for (const WMember* column : columns) EXPECT_EQ(column->column->endConditions, EndConditions::Pinned);
}

// The forms for beams, columns and floors need the same width. Otherwise the scale
// of the plan would change with each form.
TEST_P(FramingWindow, ThePlanHasTheSameScaleForBeamsColumnsAndFloors) {
  DrawBlock(0, 0, 40, 24, 1);
  Work(LayoutAction::Walls);
  std::vector<double> widths;
  for (const LayoutAction action : {LayoutAction::Beams, LayoutAction::Columns, LayoutAction::JoistAreas}) {
    Work(action);
    Window().Settle();
    widths.push_back(WLPlanView::Find(Doc())->GetWindow().visible.Width());
  }
  EXPECT_NEAR(widths[1], widths[0], 1);
  EXPECT_NEAR(widths[2], widths[0], 1);
}

}  // namespace
