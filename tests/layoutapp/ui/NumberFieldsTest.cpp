// Types invalid texts into every field that takes numbers.
#include "building/structure/BuildingQueries.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/ui/Controls.h"
#include "platform/ui/PropertySheet.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class NumberFields : public TolvaneTest {
 protected:
  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }

  // Types a text that isn't a number, and numbers that no building can have, into each field of a form. The field has
  // to refuse them, with a message that names the field and says what it takes.
  void Try(Driver form, const std::string& where) {
    for (const int control : form.GetTabOrder()) {
      if (!dynamic_cast<CEdit*>(form.GetWindow().GetDlgItem(control)) || !form.IsEnabled(control)) continue;
      const auto type = [&](const char* text) {
        user_.asked.clear();
        form.Type(control, std::string(text) + "\t");
        return user_.asked.empty() ? std::string() : user_.asked.front().text;
      };
      const std::string refusal = type("x");
      if (refusal.empty()) continue;  // this field takes any text
      ++tried_;
      EXPECT_FALSE(refusal.starts_with("This field")) << where << " " << control << ": " << refusal;
      for (const char* absurd : {"98765432100", "-98765432100"})
        EXPECT_NE(type(absurd), "") << where << " " << control << " takes " << absurd << ". " << refusal;
    }
    user_.asked.clear();
  }
  // Opens a dialog by its command, types invalid texts into its fields, and closes it with Cancel.
  void TryDialog(int command, const std::string& where) {
    Window().InDialog([&](Driver& dialog) {
      Try(dialog, where);
      dialog.Click(IDCANCEL);
    });
    Window().Choose(command);
  }

  int tried_ = 0;
};
INSTANTIATE_TEST_SUITE_P(Countries, NumberFields, BothCountries);

TEST_P(NumberFields, OfSettingsAndSiteRefuseInvalidTexts) {
  DrawBlock(0, 0, 40, 24);
  Window().InDialog([&](Driver& sheet) {
    auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
    for (int page = 0; page < pages.GetPageCount(); ++page) {
      sheet.Run([&] { pages.SetActivePage(page); });
      Try(sheet.In(pages.GetPage(page)), "page " + std::to_string(page));
    }
    sheet.Click(IDCANCEL);
  });
  Window().Choose(LayoutCommand::Settings);
  Window().Run([&] {
    Doc().Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
      WBuildingSite& site = content.structure.site;
      site.wind.flexible = IsUSA();
      site.wind.topography = Topography::Escarpment;
      site.seismic.periodByProgram = false;
      site.seismic.siteClass = SiteClass::F;
      return {};
    });
  });
  TryDialog(LayoutCommand::Site, "site");
  TryDialog(LayoutCommand::Products, "products");
  EXPECT_GT(tried_, 50);
}

TEST_P(NumberFields, OfTheBuildingRefuseInvalidTexts) {
  DrawBlock(0, 0, 40, 24);
  Try(Form(), "blocks");
  Window().Press("Ctrl+2").Press("Ctrl+U");
  const CPoint south = WLPlanView::Find(Doc())->GetWindow().ToPixel({20 * Foot(), 0});
  Window().In(*WLPlanView::Find(Doc())).DragFromTo(south, south);
  for (const char* tab : {"Sheathing", "Studs", "Hold-downs"}) {
    Form().Choose(WallForm::Details, tab);
    Try(Form(), tab);
  }
  Window().Press("Ctrl+3");
  Form().Type(OpeningForm::Start, "2\t").Type(OpeningForm::Width, "1\t").Click(OpeningForm::Add);
  Try(Form(), "openings");
  Window().Press("Ctrl+2");
  Form().Choose(WallForm::Type, "Non-wood/Proprietary");
  Try(Form(), "proprietary wall");
  Window().Press("Ctrl+4");
  Try(Form(), "roofs");
  Window().Press("Ctrl+6");
  Try(Form(), "generation");
  Window().InDialog([](Driver& note) { note.Click(IDOK); }).Press("Ctrl+7");
  Window()
      .InDialog([&](Driver& dialog) {
        Try(dialog, "new load");
        dialog.Type(LoadForm::StartMagnitude, "50\t").Click(IDOK);
      })
      .In(Form().GetWindow())
      .Click(LoadListForm::Add);
  Try(Form(), "loads");
  EXPECT_GT(tried_, 40);
}

// A drawing that shows another area updates the form, which would then show the old number again.
TEST_P(NumberFields, AnEntryIsTakenBeforeTheDrawingIsZoomed) {
  DrawBlock(0, 0, 40, 24);
  constexpr int Height = BlockForm::WallHeight[0];
  const auto getHeight = [&] { return GetStoreyHeight(Doc().GetEditor().GetStructure(), 1); };
  Form().Type(Height, "4");
  Window().Press("Ctrl+0");
  EXPECT_EQ(Form().Text(Height), "4");
  EXPECT_FLOAT_EQ(getHeight(), IsMetric() ? 4000 : 48);
  Form().Type(Height, "3");
  Window().In(*WLPlanView::Find(Doc())).TurnWheelAt({200, 200}, 1);
  EXPECT_EQ(Form().Text(Height), "3");
  EXPECT_FLOAT_EQ(getHeight(), IsMetric() ? 3000 : 36);
  Form().Type(Height, "4");
  Window().Choose(LayoutCommand::FitToWindow);  // as a menu does that the desktop shows outside the window
  EXPECT_EQ(Form().Text(Height), "4");
}

// The entry moves the building back from far away, so that the drawing gets smaller and scrolls. The wheel then zooms
// about the place of the mouse on the screen, as it does some time after the entry.
TEST_P(NumberFields, TheWheelZoomsTheDrawingThatAnEntryHasChanged) {
  DrawBlock(0, 0, 40, 24);
  WLPlanView& plan = *WLPlanView::Find(Doc());
  const LayoutViewSettings start = Doc().GetContent().settings.plan;
  const auto zoom = [&](bool pauses) {
    Doc().GetEditor().ChangeBeside(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
      content.settings.plan = start;
      return {};
    });
    Form().Type(BlockForm::OriginY, "500").Press("Tab");
    Form().Type(BlockForm::OriginY, "0");
    if (pauses) Form().Press("Tab");
    Window().In(plan).TurnWheelAt(plan.GetDeviceScrollPosition() + CSize(200, 200), 1);
    const LayoutViewSettings& area = Doc().GetContent().settings.plan;
    return std::array{area.left, area.bottom, area.right, area.top};
  };
  zoom(true);  // from now on, the drawing has room on the right and at the top
  EXPECT_EQ(zoom(false), zoom(true));
}

// The entry and the next step both change the size of the drawing. The window scrolls only after that.
TEST_P(NumberFields, ADrawingThatGrowsTwiceStaysInPlace) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2").Press("Ctrl+U");
  WLPlanView& plan = *WLPlanView::Find(Doc());
  const auto moveRoof = [&](bool pauses) {
    Window().Press("Ctrl+4");
    Form().Type(BlockForm::OriginY, "0\t");
    Window().Choose(LayoutCommand::FitToWindow);
    for (int step = 0; step < 2; ++step)
      Window().In(plan).TurnWheelAt(plan.GetDeviceScrollPosition() + CSize(200, 200), 1);
    Form().Type(BlockForm::OriginY, IsMetric() ? "8" : "26");
    if (pauses) Form().Press("Tab");
    Window().Press("Ctrl+3").Settle();
    return plan.GetDeviceScrollPosition();
  };
  moveRoof(true);  // from now on, the drawing has room on the right and at the top
  EXPECT_EQ(moveRoof(false), moveRoof(true));
}

// The entry makes the drawing larger, and the window scrolls to it a moment later. A click in between would drag the
// building by this distance.
TEST_P(NumberFields, AClickDoesNotDragADrawingThatIsAboutToScroll) {
  DrawBlock(0, 0, 40, 24);
  WLPlanView& plan = *WLPlanView::Find(Doc());
  Window().In(plan).TurnWheelAt(plan.GetDeviceScrollPosition() + CSize(200, 200), 1);
  const CPoint inside = plan.GetWindow().ToPixel({15 * Foot(), 10 * Foot()});
  Window().In(plan).ClickAt(inside);
  Form().Type(BlockForm::DepthY, "200");
  Window().In(plan).ClickAt(inside);
  EXPECT_EQ(Form().Text(BlockForm::DepthY), "200");
  EXPECT_EQ(Form().Text(BlockForm::OriginY), "0");
}

}  // namespace
