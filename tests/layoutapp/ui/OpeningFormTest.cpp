// Tests the form next to the plan in which doors and windows are entered.
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Frame.h"
#include "platform/ui/PropertySheet.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class OpeningFormWindow : public TolvaneTest {
 protected:
  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  const WShearWall& Wall() {
    return *Doc().GetContent().structure.walls[Doc().GetEditor().GetSelection().GetReferenceWall()];
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, OpeningFormWindow, BothCountries);

TEST_P(OpeningFormWindow, OpeningsAreAddedChangedAndDeleted) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  Window().Press("Ctrl+3");
  Look("opening-form-empty");
  const CPoint south = WLPlanView::Find(Doc())->GetWindow().ToPixel({20 * Foot(), 0});
  Window().In(*WLPlanView::Find(Doc())).DragFromTo(south, south);
  EXPECT_EQ(Form().Text(OpeningForm::Wall).find("WALL: "), 0u);
  EXPECT_NE(Form().Text(OpeningForm::Wall).find(", Y= 0"), std::string::npos) << Form().Text(OpeningForm::Wall);
  Form().InDialog([](Driver& sheet) {
    EXPECT_EQ(static_cast<CPropertySheet&>(sheet.GetWindow()).GetActiveIndex(), 1);  // the page with default values
    sheet.Click(IDCANCEL);
  });
  Form().Click(OpeningForm::Settings);
  Form().Type(OpeningForm::Start, "2\t");
  Form().Type(OpeningForm::Width, "1\t");
  Doc().Design();  // asks about the opening that wasn't added yet; the user cancels
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("not part of a wall yet"), std::string::npos) << user_.asked[0].text;
  EXPECT_EQ(user_.asked[0].PresetAnswer(), Answer::Cancel);
  user_.asked.clear();
  Form().Click(OpeningForm::Add);
  ASSERT_EQ(Wall().openings.size(), 1u) << (user_.asked.empty() ? "" : user_.asked.back().text);
  const float unit = IsMetric() ? 1000 : 12;
  EXPECT_NEAR(Wall().openings[0].GetStartOffset(Wall()), 2 * unit, 0.01);
  EXPECT_NEAR(Wall().openings[0].GetSpan(), unit, 0.01);

  Form().Choose(OpeningForm::Opening, "(new opening)");
  Form().Type(OpeningForm::Start, "4\t");
  Form().Click(OpeningForm::Add);
  ASSERT_EQ(Wall().openings.size(), 2u);
  Form().Choose(OpeningForm::Opening, "1");
  Form().Type(OpeningForm::Width, "1.5\t");
  EXPECT_NEAR(Wall().openings[0].GetSpan(), 1.5 * unit, 0.01);
  EXPECT_TRUE(user_.asked.empty());
  Form().Type(OpeningForm::Width, "2\t");  // refused: would touch the next opening
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_NEAR(Wall().openings[0].GetSpan(), 1.5 * unit, 0.01);
  user_.asked.clear();
  Form().Choose(OpeningForm::EndStuds[0], "3");
  for (const WOpening& opening : Wall().openings)  // the box for equal openings is checked
    EXPECT_EQ(opening.sides[1].endStuds, 3);
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Look("opening-form");

  Form().Click(OpeningForm::AsWallEnds);
  Form().Click(OpeningForm::Alike);
  Form().Choose(OpeningForm::Holddown[0], "None");
  EXPECT_EQ(Wall().openings[1].sides[1].holddown, NoRestraint);
  EXPECT_EQ(Wall().openings[1].sides[1].endStuds, 3);
  WLPlanView& plan = *WLPlanView::Find(Doc());
  const auto at = [&](float feet) { return plan.GetWindow().ToPixel({feet * Foot(), 0}); };
  Window().In(plan).DragFromTo(at(25), at(30));  // a drawn opening gets the same values
  ASSERT_EQ(Wall().openings.size(), 3u);
  EXPECT_EQ(Wall().openings[2].sides[1].holddown, NoRestraint);
  EXPECT_EQ(Wall().openings[2].sides[1].endStuds, 3);
  Form().Type(OpeningForm::Width, "300\t");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(user_.asked[0].text.starts_with("The width of the opening must be larger than")) << user_.asked[0].text;
  user_.asked.clear();
  const float top = Wall().GetHeight(WHeightOf::Lower);
  Form().Type(OpeningForm::Height, IsMetric() ? "2.1\t" : "7\t");  // refused: too high for an opening above a sill
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("above the bottom of the wall"), std::string::npos) << user_.asked[0].text;
  EXPECT_LT(Wall().openings[2].GetHeight(WHeightOf::Lower), top / 2);
  Form().Type(OpeningForm::Bottom, "0\t");
  // The form has kept the typed height, which fits now that the opening begins at the floor.
  EXPECT_NEAR(Wall().openings[2].GetHeight(WHeightOf::Lower), IsMetric() ? 2100 : 84, 0.01);
  Form().Click(OpeningForm::Delete);
  EXPECT_EQ(Wall().openings.size(), 2u);
  EXPECT_TRUE(Form().IsEnabled(OpeningForm::Delete));  // another opening is selected now

  // After another form was open, the box for equal openings still has to be checked.
  Window().Press("Ctrl+2");
  Window().Press("Ctrl+3");
  for (CView* view : Doc().GetViews())
    if (auto* form = dynamic_cast<CFormView*>(view))
      EXPECT_NE(form->Control<CButton>(OpeningForm::Alike).GetCheck(), 0);
}

}  // namespace
