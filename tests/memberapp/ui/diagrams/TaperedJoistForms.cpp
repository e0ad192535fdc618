// Tests tapered and pitched joists from the form to the summary, and after they are saved and reopened.
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/files/FileKinds.h"
#include "platform/ui/Print.h"
#include "tests/Folders.h"
#include "tests/member/FirmJoists.h"
#include "tests/memberapp/ui/diagrams/PicturesTest.h"

namespace {

class TaperedJoistForms : public PicturesTest {
 protected:
  void BeginJoist(ProductCode code) {
    UseEditionOf(JoistFirm::Ostrevin);
    const Product product{"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f};
    WMember& joist = Begin(Usage::RoofJoist, product, product, {16});
    if (code != ProductCode::TaperedIJoist) MakeOpenWeb(joist, code);
    JoistRecords(joist).material.productCode = code;
    joist.SetMaterial("Lumber-soft");
    ApplyDefaultDeflectionLimits(joist, app_->GetSettings().defaults);
    Uniform(Type::Dead, 30);
    Uniform(Type::Snow, 60);
    Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::MemberReplaced); });
    Input().Choose(ProductForm::Material, product.material).Choose(ProductForm::Grade, product.grade);
  }

  // Runs the design, saves the document and opens it again. The report must state the
  // depths, and be the same after reopening.
  void RunAndReopen(const std::string& name, const std::string& depths) {
    Look(name + "-input");
    RunAndShowDiagrams();
    Look(name + "-diagrams");
    const auto ratio = [&] {
      return Doc().GetResults().member->data.product.GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio;
    };
    const float first = ratio();
    const std::string report = Doc().GetResults().GetText(ResultFile::CheckReport);
    EXPECT_NE(report.find(depths), std::string::npos) << report;
    Window().Run([&] { Doc().ShowResultFrame(ResultFile::CheckReport); });
    EXPECT_TRUE(SaveViewAsPdf(ActiveView(), BuildPath() + name + "-summary.pdf"));

    const std::string path = PathOf(name + GetRegionalExtension(DocumentKind::Beam));
    Window().Run([&] {
      ASSERT_TRUE(Doc().OnSaveDocument(path));
      Doc().OnCloseDocument();
      ASSERT_TRUE(app_->OpenDocumentFile(path));
    });
    RunAndShowDiagrams();
    EXPECT_FLOAT_EQ(ratio(), first);
  }
};

TEST_P(TaperedJoistForms, TheRightEndFollowsTheSlope) {
  BeginJoist(ProductCode::TaperedIJoist);
  Input().Type(ProductForm::DepthFrom, "10.25\n").Choose(TaperForm::Slope, "0.250\"");
  EXPECT_FLOAT_EQ(Member().data.depth.to, 14.25f);
  Add(Type::WebHole, WDistribution::RoundOpening, 4, 4);
  RunAndReopen("tapered", "10.25\" - 14.25\"");
  EXPECT_NE(TextsOf(Record(Picture(MemberHint::MemberChanged))).find("10.25\" - 14.25\""), std::string::npos);
}

TEST_P(TaperedJoistForms, AHoleFitsAtTheDeepEndOnly) {
  BeginJoist(ProductCode::TaperedIJoist);
  Input().Type(ProductForm::DepthFrom, "10.25\n").Choose(TaperForm::Slope, "0.250\"");
  app_->GetSettings().preferences.UseModalLoadView = false;
  Window().Choose(MembrixCommand::ShowWebHoles);
  Input().Type(LoadForm::FirstValue, "6\t3\n");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(user_.asked[0].text.starts_with("The web hole must clear the flange"));
  Input().Type(LoadForm::FirstValue, "6\t12\n");
  RunAndReopen("tapered-hole", "Web hole 1");
}

TEST_P(TaperedJoistForms, TheRidgeStandsWhereItIsChosen) {
  BeginJoist(ProductCode::PinnedRidged);
  Input().Type(ProductForm::DepthFrom, "10\n").Choose(TaperForm::RidgeLocation, "(Center)");
  Input().Type(TaperForm::RidgeHeight, "16\n").Type(ProductForm::DepthTo, "12\n");
  EXPECT_FLOAT_EQ(Member().data.ridgeLocation, 96);
  EXPECT_NEAR(Member().data.secondSlope, 2.386f, 0.001f);  // degrees: a rise of 4 in on 96 in
  RunAndReopen("pitched", "10\" - 16\" - 12\"");
  Window().Run([&] { Doc().ActivateInputFrame(); });
  Input().Type(TaperForm::SecondSlope, "0\n");
  EXPECT_FLOAT_EQ(Member().data.depth.to, 16);
  Input().Choose(ProductForm::Material, "Lumber-soft");
  EXPECT_FALSE(Member().data.pitched);
  EXPECT_EQ(Member().data.depth.to, 0) << "the two ends are no range to search";
}

INSTANTIATE_TEST_SUITE_P(US, TaperedJoistForms, testing::Values(REGION::USA));

}  // namespace
