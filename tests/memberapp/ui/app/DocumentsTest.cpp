#include "memberapp/ui/app/WSNewTypeDlg.h"
#include "memberapp/ui/app/WSSectionsBar.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

using Documents = MembrixCountryTest;
INSTANTIATE_TEST_SUITE_P(Countries, Documents, BothCountries);

TEST_P(Documents, MenusAndBarsFollowTheActiveDocument) {
  Look("membrix start");
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  Window().InDialog([](Driver& dialog) { dialog.Click(IDOK); }).Press("Ctrl+N");
  EXPECT_EQ(Doc().GetFrame()->GetWindowText(), "Beam1: Beam Input");
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::Run));
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::ShowLoads));
  Look("membrix beam");
  Window().Choose(MembrixCommand::ColumnMode);
  EXPECT_EQ(Doc().GetFrame()->GetWindowText(), "Column1: Column Input");
  Window().Choose(MembrixCommand::BeamMode);
  EXPECT_EQ(Doc().GetTitle(), "Beam1");
  EXPECT_EQ(Window().Caption(MembrixCommand::CloseProject), "Close All");
  Window().Choose(MembrixCommand::CloseProject);
  EXPECT_TRUE(app_->CollectDocuments().empty());
  EXPECT_FALSE(app_->GetMainFrame().GetSectionsBar().IsWindowVisible());
  Window().Choose(MembrixCommand::NewColumn);
  EXPECT_EQ(Doc().GetTitle(), "Column2");
}

TEST_P(Documents, ASuggestedSectionIsCheckedAndTheOthersStay) {
  for (const DocumentKind kind : {DocumentKind::Beam, DocumentKind::Column}) {
    NewLoaded(kind);
    Window().Choose(MembrixCommand::Run);
    ASSERT_EQ(Doc().GetResults().outcome, RunOutcome::Done);
    WSSectionsBar& bar = app_->GetMainFrame().GetSectionsBar();
    auto& list = bar.Control<CComboBox>(SectionsBarForm::List);
    const int rows = list.GetCount();
    ASSERT_GT(rows, 2);
    Window().In(bar).Choose(SectionsBarForm::List, list.GetLBText(2)).Settle();
    EXPECT_EQ(Doc().GetResults().kind, RunKind::Check);
    EXPECT_TRUE(Doc().GetResults().Passed());
    EXPECT_EQ(list.GetCount(), rows);
    EXPECT_EQ(list.GetCurSel(), 2);
    Window().In(bar).Choose(SectionsBarForm::List, "Select a section").Settle();
    EXPECT_TRUE(Member().IsSectionUnknown());
  }
}

TEST_P(Documents, ARunAsksToSaveAsThePreferenceSays) {
  NewLoaded();
  app_->GetSettings().preferences.SaveMode = SaveBeforeRun::Prompt;
  const ScriptedUser user{Answer::Cancel, Answer::Yes};
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(Doc().GetResults().outcome, RunOutcome::NotRun);
  const ScriptedFiles files{PathOf("Lintel.qzb")};
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(files.asked.at(0).filters.at(0), IsCanada() ? "Beams (*.qzbc)" : "Beams (*.qzbu)");
  EXPECT_FALSE(Doc().IsModified());
  EXPECT_TRUE(FileExists(PathOf("Lintel.qbd")));
}

TEST_P(Documents, AFailedRunLeavesNoOldResult) {
  ASSERT_TRUE(NewLoaded().DoSave(PathOf("Lintel.qzb")));
  Window().Choose(MembrixCommand::Run);
  EXPECT_TRUE(Window().IsOffered(MembrixCommand::Diagrams));
  const std::string passing = ReadTextFile(PathOf("Lintel.qbd"));
  Member().data.loads[0]->SetMagnitudes(ToInternalForcePerLength(900, Imperial, Scale::Kip, Scale::Foot));
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(user_.asked.back().text, "Cannot find a section");
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::Diagrams));
  EXPECT_TRUE(Doc().GetSuggestedSections().empty());
  EXPECT_NE(ReadTextFile(PathOf("Lintel.qbd")), passing);
  EXPECT_FALSE(FileExists(PathOf("Lintel.qbg")));
}

TEST_P(Documents, ARefusedFileGivesOneMessageAndChangesNothing) {
  WSMemberDoc& beam = NewLoaded();
  ASSERT_TRUE(beam.DoSave(PathOf("Whole.qzb")));
  SaveFile(PathOf("Short.qzb"), ReadFile(PathOf("Whole.qzb"), 900));
  SaveFile(PathOf("Beam.qzc"), ReadFile(PathOf("Whole.qzb")));
  for (const char* name : {"Notes.txt", "Broken.xml", "Job.qprj", "Old.qz"})
    SaveTextFile(PathOf(name), "nothing of use");
  for (const char* name : {"Short.qzb", "Beam.qzc", "Missing.qzb", "Notes.txt", "Broken.xml", "Job.qprj", "Old.qz"}) {
    const ScriptedUser user;
    const ScriptedFiles files{PathOf(name)};
    Window().Choose(ID_FILE_OPEN);
    EXPECT_EQ(user.asked.size(), 1u) << name;
    EXPECT_EQ(app_->CollectDocuments(), std::vector<CDocument*>{&beam}) << name;
    EXPECT_EQ(app_->GetRecentFiles(), std::vector{PathOf("Whole.qzb")}) << name;
    EXPECT_FALSE(app_->IsProjectOpen());
  }
  EXPECT_FALSE(beam.DoSave(PathOf("Wrong.qzc")));
  EXPECT_FALSE(FileExists(PathOf("Wrong.qzc")));
}

TEST_P(Documents, AResultFileOpensItsDocumentAndTheRecentFilesRemember) {
  ASSERT_TRUE(NewLoaded(DocumentKind::Column).DoSave(PathOf("Post.qzc")));
  Window().Choose(MembrixCommand::Run);
  const std::string report = Doc().GetResults().GetText(ResultFile::DesignReport);
  Start({PathOf("Post.qcd")});
  EXPECT_EQ(Doc().GetPathName(), PathOf("Post.qzc"));
  EXPECT_EQ(Doc().GetResults().GetText(ResultFile::DesignReport), report);
  EXPECT_FALSE(Doc().IsModified());
  Window().Run([&] { Doc().GetFrame()->CloseWindow(); });
  EXPECT_TRUE(app_->GetMainFrame().GetChildren().empty());
  Window().Run([&] { app_->SendCommand(ID_FILE_RECENT); });
  EXPECT_EQ(Doc().GetTitle(), "Post.qzc");
}

TEST_P(Documents, ARequestThatIsNotSilentIsSavedAndAnsweredByEveryRun) {
  const std::string example =
      ReadTextFile(Format(SOURCE_DIR "/examples/membrix/beam-%s.xml", IsCanada() ? "canada" : "usa"));
  const std::string place =
      Format(R"(name="Save folder" VALUE="%s"/><Field name="Save file" VALUE="Header")", folder_.path);
  SaveTextFile(PathOf("in.xml"), ReplaceAll(example, R"(name="Mode" VALUE="Silent")", place));
  Start({"-x", PathOf("in.xml"), PathOf("out.xml")});
  EXPECT_EQ(app_->CollectDocuments().size(), 1u);
  EXPECT_EQ(Doc().GetPathName(), PathOf("Header.qzb"));
  EXPECT_FALSE(FileExists(PathOf("out.xml")));
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(Doc().GetResults().kind, RunKind::Check);
  EXPECT_TRUE(FileExists(PathOf("out.xml")));
}

TEST_P(Documents, WithoutMemoryEachIsSavedInItsOwnForm) {
  NewLoaded(), NewLoaded(), NewLoaded(DocumentKind::Column);
  const std::string folder = app_->GetFolder(OXRApp::ProgramIni);
  Window().Run([&] { app_->OnOutOfMemory(); });
  Start({folder + "/outofmem.qzb", folder + "/outofmem2.qzb", folder + "/outofmem.qzc"});
  EXPECT_EQ(app_->CollectDocuments().size(), 3u);
}

}  // namespace
