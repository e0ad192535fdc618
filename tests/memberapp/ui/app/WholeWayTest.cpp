// From a new beam through Run, save, restart and open to the same results.
#include "memberapp/choices/InputControls.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/ui/FileDialog.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class WholeWay : public MembrixCountryTest {
 protected:
  void AddLineLoad(WMemberLoadType type, float plf) {
    WLoad& load = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetMemberLoadType(type);
    load.SetDistribution(WDistribution::Line);
    load.SetFullLength(true);
    load.SetMagnitudes(ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot));
    Doc().ContentChanged(nullptr, MemberHint::LoadsChanged);
  }

  // Without the heading, which names the file and the time.
  std::string Report() {
    const std::string& text = Doc().GetResults().GetText(ResultFile::CheckReport);
    return text.substr(text.find("Lintel over the door"));
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, WholeWay, BothCountries);

TEST_P(WholeWay, ABeamComesBackWithTheSameResults) {
  Window().Press("Alt+B");
  Input().Type(MemberForm::Description, "Lintel over the door\t").Type(SpanForm::Length, IsUSA() ? "12\n" : "3.6\n");
  Input().Choose(ProductForm::Species, "D.Fir-L").Choose(ProductForm::Grade, IsUSA() ? "No.2" : "No.1/No.2");
  Input().Choose(ProductForm::WidthFrom, IsUSA() ? "4" : "89").Choose(ProductForm::DepthFrom, IsUSA() ? "12" : "286");
  Input().Choose(CriteriaForm::TopBracing, "Continuous");
  AddLineLoad(WMemberLoadType::Dead, 80);
  AddLineLoad(WMemberLoadType::Live, 200);
  Window().Press("Ctrl+R");
  ASSERT_EQ(Doc().GetResults().kind, RunKind::Check);
  EXPECT_TRUE(Doc().GetResults().Passed());
  const std::string report = Report();
  if (IsUSA()) {  // M = 289.4 plf x 12^2 / 8 on S = 73.83 in3, against 900 x 1.1 psi
    const MemberDesignData& found = *Doc().GetResults().member->GetDesignResults(WDesignResults::Governing);
    EXPECT_NEAR(found.bending.sign[0].ratio, 0.855, 0.002);
  }

  const ScriptedFiles files{PathOf(IsUSA() ? "Lintel.qzbu" : "Lintel.qzbc"),
                            PathOf(IsUSA() ? "Lintel.qzbu" : "Lintel.qzbc")};
  Window().Press("Ctrl+S").Choose(ID_APP_EXIT);
  Start();
  Window().Press("Ctrl+O");
  EXPECT_FALSE(Doc().IsModified());
  EXPECT_EQ(Input().Text(ProductForm::Species), "D.Fir-L");
  Window().Press("Ctrl+R");
  EXPECT_EQ(Report(), report);
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
}

TEST_P(WholeWay, ResultFramesComeAndGoWithTheirDocument) {
  WSMemberDoc& document = NewLoaded();
  const auto open = [&](ResultFile file) -> WSTextFrame& {
    return WSTextFrame::LoadTextFrame(document, file, [] { return std::make_unique<CView>(); });
  };
  WSTextFrame& check = open(ResultFile::CheckReport);
  EXPECT_EQ(check.GetWindowText(), "Beam1: Design Check*");
  check.SetClientView(std::make_unique<CView>(), &document);
  Window().Settle();
  EXPECT_EQ(document.GetViews().size(), 3u);
  EXPECT_EQ(app_->GetMainFrame().MDIGetActive(), &check);
  Window().Choose(MembrixCommand::ShowBeam);
  EXPECT_TRUE(document.GetFrame()->IsActive());

  Window().Choose(MembrixCommand::Run);  // a search has no design check
  EXPECT_EQ(document.FindResultFrame(ResultFile::CheckReport), nullptr);
  open(ResultFile::DiagramData);
  const ScriptedUser user{Answer::No};
  Window().Run([&] { document.GetFrame()->CloseWindow(); });
  EXPECT_EQ(user.asked.size(), 1u);
  EXPECT_TRUE(app_->GetMainFrame().GetChildren().empty());
  EXPECT_TRUE(app_->CollectDocuments().empty());
}

}  // namespace
