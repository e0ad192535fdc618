// Loads are generated, looked through and entered in the forms beside the plan.
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/ui/plan/WLPlanView.h"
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

}  // namespace
