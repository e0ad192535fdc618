// Follows a beam from its creation through Run, save, restart and open to the same results.
#include "common/errors/MError.h"
#include "member/design/OldDatabases.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/summary/WSResultsView.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/Print.h"
#include "tests/DecimalComma.h"
#include "tests/PdfText.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class WholeWay : public MembrixCountryTest {
 protected:
  // Returns the report without its heading, which states the file and the time.
  std::string Report() {
    const std::string& text = Doc().GetResults().GetText(ResultFile::CheckReport);
    return text.substr(text.find("Lintel over the door"));
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, WholeWay, BothCountries);

TEST_P(WholeWay, ABeamIsReopenedWithTheSameResults) {
  Window().Press("Alt+B");
  Input().Type(MemberForm::Description, "Lintel over the door\t").Type(SpanForm::Length, IsUSA() ? "12\n" : "3.6\n");
  Input().Choose(ProductForm::Species, "D.Fir-L").Choose(ProductForm::Grade, IsUSA() ? "No.2" : "No.1/No.2");
  Input().Choose(ProductForm::WidthFrom, IsUSA() ? "4" : "89").Choose(ProductForm::DepthFrom, IsUSA() ? "12" : "286");
  Input().Choose(CriteriaForm::TopBracing, "Continuous");
  Window().InDialog([](Driver& loads) {  // types name, type, distribution and magnitude of each load
    loads.Settle().TypeKeys(IsUSA() ? "Floor\t\t\t80\n" : "Floor\t\t\t1.2\n");
    loads.TypeKeys(IsUSA() ? "People\tL\t\t200\n" : "People\tL\t\t2.9\n").Press("Escape");
  });
  Window().Press("Ctrl+L");
  ASSERT_EQ(Member().data.loads.GetSize(), 2);
  Window().Press("Ctrl+R");
  ASSERT_EQ(Doc().GetResults().kind, RunKind::Check);
  EXPECT_TRUE(Doc().GetResults().Passed());
  const std::string report = Report();
  // US: the moment of 289.4 plf x 12^2 / 8 on S = 73.83 in3 causes a bending stress of 0.855 x 900 x 1.1 psi.
  if (IsUSA()) {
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
  EXPECT_EQ(Report(), report);  // the results are valid, although they were made before the document had a name
  EXPECT_TRUE(Doc().AreResultsCurrent());
  Window().Press("Ctrl+R");
  EXPECT_EQ(Report(), report);
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
}

TEST_P(WholeWay, TheReportIsTheSameWhereDecimalsHaveAComma) {
  const std::string name = IsUSA() ? "girder-usa.qzbu" : "girder-canada.qzbc";
  const auto run = [&] {
    std::filesystem::copy_file(SourcePath("examples/membrix/" + name), PathOf(name),
                               std::filesystem::copy_options::overwrite_existing);
    Start({PathOf(name)});
    Window().Press("Ctrl+R");
    EXPECT_TRUE(SaveViewAsPdf(ActiveView(), PathOf("page.pdf")));
    return LeaveOutTimes(Doc().GetResults().GetText(ResultFile::CheckReport) +
                         ReadPdfText(PathOf("page.pdf"), "-layout"));
  };
  const std::string report = run();
  const DecimalComma comma;
  EXPECT_EQ(run(), report);
}

TEST_P(WholeWay, TheCheckIsShownAsAPageOrTextAndADialogReplacesTheDockedLoads) {
  app_->GetSettings().preferences.UseModalLoadView = false;
  WSMemberDoc& document = NewLoaded();
  Window().Press("Ctrl+L").Press("Ctrl+R").Run([&] { document.ChooseSuggestedSection(0); });
  const WSTextFrame* frame = document.FindResultFrame(ResultFile::CheckReport);
  for (const bool page : {true, false, true}) {
    EXPECT_EQ(dynamic_cast<WSGraphicalResultsView*>(&ActiveView()) != nullptr, page);
    EXPECT_EQ(app_->GetMainFrame().MDIGetActive(), frame);
    EXPECT_TRUE(frame->IsZoomed());  // still maximised, although the tab of the search was closed
    EXPECT_EQ(Window().Settle().FindClipped(), std::vector<std::string>());
    Window().Choose(MembrixCommand::EnhancedDesignCheck);
  }
  Window().Press("Ctrl+I");
  EXPECT_EQ(document.GetFrame()->GetWindowText(), "Beam1: Points of Interest*");
  app_->GetSettings().preferences.UseModalLoadView = true;
  Window().InDialog([](Driver& sheet) { sheet.Click(IDOK); }).Press("Ctrl+Q");
  EXPECT_FALSE(document.GetFrame()->IsLoadViewShown());
  EXPECT_TRUE(Window().IsOffered(ID_VIEW_TOOLBAR) && Window().IsOffered(ID_VIEW_STATUS_BAR));
  NewLoaded(DocumentKind::Column);
  EXPECT_EQ(Window().Settle().FindClipped(), std::vector<std::string>());
}

TEST_P(WholeWay, TheTabOfAResultNamesItsFile) {
  WSMemberDoc& document = NewLoaded();
  ASSERT_TRUE(document.DoSave(PathOf(IsUSA() ? "Girder.qzbu" : "Girder.qzbc")));
  Window().Press("Ctrl+R");
  EXPECT_EQ(document.FindResultFrame(ResultFile::DesignReport)->GetWindowText(), "Girder.qbd: Design Results");
}

// The program reports only once what a material from an older database lacks.
TEST_P(WholeWay, AnOldDatabaseIsReportedOnceInARunOfTheProgram) {
  const auto told = [&] {
    return std::ranges::count_if(user_.asked, [](const UserQuestion& question) {
      return question.text.find("older version of the program") != std::string::npos;
    });
  };
  for (const int text : {LacksTrueModulusText, OldIJoistText})
    for (const int run : {1, 2}) {
      MErrorArray log;
      log.AddErrorOnce(std::make_unique<MError>(ErrorCode::Unspecified, LoadText(text)))->messageId = text;
      log.LogErrorText(ErrorCode::Unspecified, "Something else");
      app_->GetWorkspace().DropToldNotices(log);
      EXPECT_EQ(log.GetSize(), run == 1 ? 2 : 1);
    }

  Start();
  WSMemberDoc& document = NewLoaded();
  WMember& member = document.GetMember();
  const DatabaseType list = member.data.databaseType;
  const auto materials = GetMaterialData().GetMaterialsInOrder(list);
  const auto composite = std::ranges::find(materials, MaterialType::SCL, &MaterialEntry::materialType);
  ASSERT_NE(composite, materials.end());
  member.SetMaterial((*composite)->name);
  member.SetSpecies(member.GetMaterial()->GetSpeciesNames().front());
  member.SetGrade(member.GetSpecies()->GetGradeNames().front());
  const WidthEntry& width = member.GetGrade()->GetWidths().front();
  member.SetWidth(width.actual, SizeForm::Actual);
  member.SetDepth(width.sections.back().d, SizeForm::Actual);
  member.data.width = {width.actual, width.actual};
  member.data.depth = {member.GetDepthValue(), member.GetDepthValue()};
  member.data.plies = {1, 1};
  const_cast<GradeEntry*>(member.GetGrade())->ETrue = 0;  // as in an older database
  document.GetDocumentSettings().gravity.SclModulusTrueE = true;
  for (int run = 0; run < 3; ++run) Window().Press("Ctrl+R");
  EXPECT_TRUE(document.GetResults().HasResults());
  EXPECT_EQ(told(), 1);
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

  Window().Choose(MembrixCommand::Run);  // runs a search, which has no design check
  EXPECT_EQ(document.FindResultFrame(ResultFile::CheckReport), nullptr);
  open(ResultFile::DiagramData);
  const ScriptedUser user{Answer::No};
  Window().Run([&] { document.GetFrame()->CloseWindow(); });
  EXPECT_EQ(user.asked.size(), 1u);
  EXPECT_TRUE(app_->GetMainFrame().GetChildren().empty());
  EXPECT_TRUE(app_->CollectDocuments().empty());
}

}  // namespace
