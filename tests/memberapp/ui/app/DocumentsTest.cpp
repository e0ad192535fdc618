#include "common/materials/MaterialDatabase.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/concept/ConceptContent.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/files/HiddenRun.h"
#include "memberapp/transfer/TransferFile.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/WSNewTypeDlg.h"
#include "memberapp/ui/app/WSSectionsBar.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Print.h"
#include "tests/Folders.h"
#include "tests/PdfText.h"
#include "tests/memberapp/concept/OldFile.h"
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

// The window is as large as the screen of a laptop with 1280 points, if the display is enlarged by a half.
TEST_P(Documents, ANarrowWindowKeepsEveryCommandOfTheToolbar) {
  for (const DocumentKind kind : {DocumentKind::Beam, DocumentKind::Column}) {
    NewLoaded(kind);
    Window().Choose(MembrixCommand::Run);
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, 853, 480));
    Look("membrix narrow");
    for (const std::string& fault : Window().Settle().FindClipped())
      EXPECT_FALSE(fault.starts_with("toolbar")) << fault;
  }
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
    Window().Press("F8");
    EXPECT_EQ(bar.GetFocus(), &list) << "without a mouse";
    app_->GetSettings().preferences.SaveMode = SaveBeforeRun::Prompt;
    {
      const ScriptedUser user{Answer::Cancel};  // cancels the Run that follows the choice of another section
      Window().In(bar).Choose(SectionsBarForm::List, list.GetLBText(1)).Settle();
      EXPECT_TRUE(Member().IsSectionUnknown());
      EXPECT_TRUE(Doc().AreResultsCurrent());
      EXPECT_EQ(list.GetCount(), rows);
    }
    app_->GetSettings().preferences.SaveMode = SaveBeforeRun::Never;
    Window().In(bar).Choose(SectionsBarForm::List, list.GetLBText(2)).Settle();
    EXPECT_EQ(Doc().GetResults().kind, RunKind::Check);
    EXPECT_TRUE(Doc().GetResults().Passed());
    EXPECT_EQ(list.GetCount(), rows);
    EXPECT_EQ(list.GetCurSel(), 2);
    Window().In(bar).Choose(SectionsBarForm::List, "Select a section").Settle();
    EXPECT_TRUE(Member().IsSectionUnknown());
  }
}

TEST_P(Documents, OnlyTheCheckOfAJoistHasDetailedCalculations) {
  NewLoaded();
  Input().Choose(MemberForm::Type, "Floor Joist");
  Window().Choose(MembrixCommand::Run);
  ASSERT_EQ(Doc().GetResults().kind, RunKind::Search);
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::DetailedCalculations));
  Window().Run([&] { Doc().ChooseSuggestedSection(0); });
  ASSERT_TRUE(Doc().GetResults().Passed());
  // Only the vibration check of O86 A.5.4.5.1 has detailed calculations.
  EXPECT_EQ(Window().IsOffered(MembrixCommand::DetailedCalculations), IsCanada());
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
  EXPECT_TRUE(user_.asked.back().text.starts_with("Cannot find a section.\n\nThe strongest section that was checked, "))
      << user_.asked.back().text;
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::Diagrams));
  EXPECT_TRUE(Doc().GetSuggestedSections().empty());
  EXPECT_NE(ReadTextFile(PathOf("Lintel.qbd")), passing);
  EXPECT_FALSE(FileExists(PathOf("Lintel.qbg")));
}

TEST_P(Documents, ResultsOfAnotherInputSayThatTheyAreOutdated) {
  NewLoaded();
  Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
  ASSERT_EQ(Doc().GetResults().kind, RunKind::Check);
  const auto isSaid = [&] {
    const bool said = !Doc().GetOutdatedNotice().empty();
    for (const ResultFile file : {ResultFile::CheckReport, ResultFile::Listing, ResultFile::DiagramData}) {
      Window().Run([&] { Doc().ShowResultFrame(file); });
      EXPECT_EQ(Doc().FindResultFrame(file)->GetWindowText().find("outdated") != std::string::npos, said)
          << Doc().FindResultFrame(file)->GetWindowText();
    }
    EXPECT_EQ(Doc().GetSuggestedSections().empty(), said);
    return said;
  };
  const auto scale = [&](float factor) {
    Window().Run([&] {
      Member().data.loads[0]->Scale(factor);
      Doc().ContentChanged(nullptr, MemberHint::LoadsChanged);
    });
  };
  const auto change = [&](auto set) {
    WSSavedSettings settings = Doc().GetContent().settings;
    set(settings);
    Window().Run([&] { Doc().TakeSettings(settings); });
  };
  EXPECT_FALSE(isSaid());
  scale(4);
  EXPECT_TRUE(isSaid());
  Look("membrix outdated results");
  scale(0.25f);
  EXPECT_FALSE(isSaid());
  change([](WSSavedSettings& settings) { settings.gravity.TotalDeflectionFactor += 1; });
  EXPECT_TRUE(isSaid());
  change([](WSSavedSettings& settings) { settings.gravity.TotalDeflectionFactor -= 1; });
  change([](WSSavedSettings& settings) { settings.project.Lines[0] = "Job 17"; });
  EXPECT_FALSE(isSaid());

  // Each saved file records the input to which its results apply, also after the document got another name.
  ASSERT_TRUE(Doc().DoSave(PathOf("First.qzb")));
  ASSERT_TRUE(Doc().DoSave(PathOf("Second.qzb")));
  scale(4);
  ASSERT_TRUE(Doc().DoSave(PathOf("Second.qzb")));
  for (const bool outdated : {false, true}) {
    Start({PathOf(outdated ? "Second.qzb" : "First.qzb")});
    EXPECT_TRUE(Window().IsOffered(MembrixCommand::DesignCheck));
    EXPECT_EQ(Doc().AreResultsCurrent(), !outdated);
  }
}

TEST_P(Documents, TwoUnnamedDocumentsKeepTheirOwnResults) {
  WSMemberDoc& first = NewLoaded();
  Window().Choose(MembrixCommand::Run);
  const std::string report = ReadTextFile(first.GetResultPath(ResultFile::DesignReport));
  WSMemberDoc& second = NewLoaded();
  Window().Run([&] {
    second.GetMember().data.loads[0]->Scale(4);
    second.ContentChanged(nullptr, MemberHint::LoadsChanged);
  });
  Window().Choose(MembrixCommand::Run);
  EXPECT_NE(ReadTextFile(second.GetResultPath(ResultFile::DesignReport)), report);
  EXPECT_EQ(ReadTextFile(first.GetResultPath(ResultFile::DesignReport)), report);
  EXPECT_EQ(first.GetResultText(ResultFile::DesignReport), report);
}

TEST_P(Documents, ResultsOfOtherMaterialValuesAreOutdated) {
  NewLoaded();
  ASSERT_TRUE(Doc().DoSave(PathOf("Lintel.qzb")));
  Window().Choose(MembrixCommand::Run);
  const std::string file = JoinPath(GetFolder(app_->GetIniPath(OXRApp::DatabaseIni)), Member().GetMaterial()->fileName);
  Start({PathOf("Lintel.qzb")});
  EXPECT_TRUE(Doc().AreResultsCurrent());
  app_.reset();
  MaterialDatabase database = ReadDatabase(file);
  database.material.custom = true;  // a standard database would get its installed values back
  database.species.at(0).grades.at(0).records.at(0).Fb *= 0.9f;
  WriteDatabase(database, file);
  Start({PathOf("Lintel.qzb")});
  EXPECT_FALSE(Doc().AreResultsCurrent());
}

TEST_P(Documents, ResultsFollowTheUnitsOfTheirDocument) {
  NewLoaded();
  Window().Choose(MembrixCommand::Run);
  const std::string before = Doc().GetResultText(ResultFile::DesignReport);
  WSSavedSettings settings = Doc().GetContent().settings;
  settings.format.UnitSystem = IsMetric() ? Imperial : Metric;
  Window().Run([&] { Doc().TakeSettings(settings); });
  EXPECT_TRUE(Doc().AreResultsCurrent());
  const std::string after = Doc().GetResultText(ResultFile::DesignReport);
  EXPECT_NE(after, before);

  // Results that were read from the disk follow the settings of their document, too.
  ASSERT_TRUE(Doc().DoSave(PathOf("Lintel.qzb")));
  Start({PathOf("Lintel.qzb")});
  settings.project.Lines[0] = "Job 17";
  Window().Run([&] { Doc().TakeSettings(settings); });
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Job 17", Doc().GetResultText(ResultFile::DesignReport));
}

TEST_P(Documents, PositionsOfLoadsFollowTheUnits) {
  NewLoaded();
  WSSavedSettings settings = Doc().GetContent().settings;
  settings.analysis.DesignForConcentratedLoad = 1;
  Window().Run([&] {
    Doc().TakeSettings(settings);
    WLoad& moving = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    moving.SetMemberLoadType(WMemberLoadType::ConcentratedLive);
    SetConcentratedLoad(Member(), moving, {ToInternalForce(5, Metric, Scale::Kilonewton), Inches(30)});
    Doc().ContentChanged(nullptr, MemberHint::LoadsChanged);
  });
  Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
  settings.format.UnitSystem = IsMetric() ? Imperial : Metric;
  Window().Run([&] { Doc().TakeSettings(settings); });
  ASSERT_TRUE(Doc().AreResultsCurrent());
  const std::string renewed = Doc().GetResultText(ResultFile::CheckReport);
  EXPECT_NE(renewed.find("Lc@"), std::string::npos) << renewed;
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(Doc().GetResultText(ResultFile::CheckReport), renewed);
}

TEST_P(Documents, ASpanTableFollowsTheUnitsOfItsDocument) {
  NewLoaded();
  Input()
      .Choose(MemberForm::Type, "Floor Joist")
      .Choose(ProductForm::Material, IsUSA() ? "I-joists PRI" : "I-joist generic");
  WSSavedSettings settings = Doc().GetContent().settings;
  settings.preferences.SpanTableMode = true;
  std::vector<std::string> titles;
  Window().Run([&] { Doc().TakeSettings(settings); });
  for (const bool maximum : {true, false}) {
    app_->GetSettings().preferences.WebHoleTableMaximumSpan = maximum;
    Window().InProgress([&](Driver& progress) {
      titles.push_back(progress.Text(3));
      progress.Click(IDCANCEL);
    });
    Window().Choose(MembrixCommand::Run);
  }
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(titles, (std::vector<std::string>{"Calculating Maximum Spans", "Generating Span Table"}));
  ASSERT_EQ(Doc().GetResults().kind, RunKind::SpanTable);
  for (const UNIT_SYSTEM units : {Metric, Imperial}) {
    settings.format.UnitSystem = units;
    Window().Run([&] { Doc().TakeSettings(settings); });
    const std::string table = Doc().GetResultText(ResultFile::DesignReport);
    const bool follows = table.find(units == Metric ? "SPANS(m)" : "'-") != std::string::npos;
    // The table changes its units only while its results are current. Those of a Canadian joist
    // aren't, since its spacing depends on the units.
    EXPECT_EQ(follows, Doc().AreResultsCurrent());
  }
}

TEST_P(Documents, ARefusedFileGivesOneMessageAndChangesNothing) {
  WSMemberDoc& beam = NewLoaded();
  ASSERT_TRUE(beam.DoSave(PathOf("Whole.qzb")));
  SaveFile(PathOf("Short.qzb"), ReadFileStart(PathOf("Whole.qzb"), 900));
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

// The menu bar for columns differs from that for beams. Choosing a column in the Window menu of a beam exchanges the
// menu bar while this menu is still in use.
TEST_P(Documents, TheWindowMenuLeadsFromAColumnToABeam) {
  const WSMemberDoc &beam = NewBeam(), &column = NewColumn();
  Window().Press("Alt+W, 1").Press("Escape");
  EXPECT_EQ(&Doc(), &beam);
  Window().Press("Alt+M, C").Press("Escape");
  EXPECT_EQ(&Doc(), &column);
}

TEST_P(Documents, ARequestThatIsNotSilentIsSavedAndAnsweredByEveryRun) {
  const std::string example =
      ReadTextFile(Format(SourcePath("examples/membrix/beam-%s.xml"), IsCanada() ? "canada" : "usa"));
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

// A request that is opened may come from a stranger, so it saves in its own folder only, or asks. With -x a request
// comes from a program, which knows where it saves its documents.
TEST_P(Documents, ARequestThatIsOpenedSavesInItsOwnFolderOrAsks) {
  const std::string example =
      ReadTextFile(Format(SourcePath("examples/membrix/beam-%s.xml"), IsCanada() ? "canada" : "usa"));
  const auto open = [&](const std::string& folder) {
    const std::string place =
        Format(R"(name="Save folder" VALUE="%s"/><Field name="Save file" VALUE="Header")", folder);
    SaveTextFile(PathOf("in.xml"), ReplaceAll(example, R"(name="Mode" VALUE="Silent")", place));
    Window().DropFiles({PathOf("in.xml")});
  };
  const std::string elsewhere = PathOf("Autostart"), target = JoinPath(elsewhere, "Header.qzb");
  CreateFolders(elsewhere);
  {
    const ScriptedUser user{Answer::No, Answer::Yes};
    open(elsewhere);
    ASSERT_EQ(user.asked.size(), 1u);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, target, user.asked[0].text);
    EXPECT_FALSE(FileExists(target));
    EXPECT_EQ(Doc().GetPathName(), "");
    open(elsewhere);
    EXPECT_EQ(Doc().GetPathName(), target);
  }
  const ScriptedUser user;
  open(folder_.path);
  EXPECT_TRUE(user.asked.empty());
  EXPECT_EQ(Doc().GetPathName(), PathOf("Header.qzb"));
}

// Files store Western European letters.
TEST_P(Documents, ANameWithAccentsIsKeptInEveryFile) {
  const std::string name = "Träger é à Québec";
  NewLoaded();
  Input().Type(MemberForm::Description, name + "\n");
  const std::string path = PathOf("Träger é.qzb");
  Window().Run([&] { Doc().DoSave(path); });
  Window().Choose(MembrixCommand::Run);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, name, Doc().GetResults().GetText(ResultFile::DesignReport));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, name, ReadTextFile(PathOf("Träger é.qbd")));
  const std::string pages = PathOf("Träger é.pdf"), answer = PathOf("é.xml");
  EXPECT_TRUE(SaveViewAsPdf(ActiveView(), pages));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, name, ReadPdfText(pages));
  TransferFile().WriteTransferOutput(answer, Doc().GetContent(), Doc().GetResults());
  Window().Run([&] { Doc().DoFileSave(); });
  app_.reset();

  testing::internal::CaptureStdout();
  EXPECT_EQ(RunHidden({"-r", path}, {region_}), ExitCode::Passes);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, name, testing::internal::GetCapturedStdout());
  EXPECT_EQ(ListFiles(folder_.path, "Träger é*.csv").size(), 2u);
  for (const std::string& file : {path, answer}) {
    Start({file});
    EXPECT_EQ(Member().data.description, name) << file;
  }
}

TEST_P(Documents, AFileOfTheFirstVersionBecomesAFileForEachOfItsParts) {
  const MemberWorkspace& workspace = app_->GetWorkspace();
  const ConceptPlan plan = MakeNewConcept(workspace.settings, workspace.defaultMembers, workspace.viewOptions).plan;
  const bool canada = IsCanada();
  OldFile old(10, canada ? 560 : 586);
  const auto addMember = [&](const char* group, int listsBetween, float length) -> OldFile& {
    const int slot = plan.groups.Find([&](const DesignGroupRecord& each) { return each.name == group; });
    old.EndLists(2).Group(plan.groups[slot], canada ? 180 : 188).EndLists(listsBetween);
    return old.Record(0, canada ? 1104 : 312).Word(20, 1).Float(canada ? 38 : 42, length);
  };
  old.Begin(48).EndLists(7);
  addMember("Beam1", 1, 4000).EndLists(4);
  addMember("Column1", 2, 3000).EndLists(3);
  SaveFile(PathOf("Barn.qz"), old.bytes);
  SaveTextFile(PathOf("Barn.qzc"), "somebody else's");

  const ScriptedUser user{Answer::Cancel, Answer::Ok};
  const ScriptedFiles files{PathOf("Post.qzc")};
  Window().DropFiles({PathOf("Barn.qz")});
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Barn.qzb, Barn.qzc", user.asked.at(0).text);
  EXPECT_FALSE(FileExists(PathOf("Barn.qzb")));
  Window().DropFiles({PathOf("Barn.qz")});
  ASSERT_EQ(user.asked.size(), 4u);  // 2 questions about the file names, 2 messages about default settings
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Your default settings are used", user.asked.back().text);
  ASSERT_EQ(app_->CollectDocuments().size(), 2u);
  EXPECT_EQ(Doc().GetPathName(), PathOf("Barn.qzb"));
  EXPECT_EQ(ReadFile(PathOf("Barn.qz")), old.bytes);
  EXPECT_EQ(ReadTextFile(PathOf("Barn.qzc")), "somebody else's");
  Start();
  Window().DropFiles({PathOf("Barn.qzb"), PathOf("Post.qzc")});
  EXPECT_EQ(app_->CollectDocuments().size(), 2u);
  EXPECT_NEAR(Member().GetLength(), ToInternalLength(3, Metric, Scale::Metre), 0.01);
}

TEST_P(Documents, AFileThatIsDroppedWaitsForAnEntryThatIsRefused) {
  NewLoaded();
  Window().Run([&] { Doc().DoSave(PathOf("Beam.qzb"), false); });
  const ScriptedUser user;
  Input().Type(CriteriaForm::LiveLimit, "x");
  Window().DropFiles({PathOf("Beam.qzb")});
  EXPECT_EQ(user.asked.size(), 1u);
  EXPECT_EQ(app_->CollectDocuments().size(), 1u);
  Window().DropFiles({PathOf("Beam.qzb")});
  EXPECT_EQ(app_->CollectDocuments().size(), 2u);
}

TEST_P(Documents, ChangedMaterialsAreTakenUpWhenNoFileIsOpen) {
  const std::string list = app_->GetIniPath(OXRApp::DatabaseIni);
  const std::string material = NewLoaded().GetMember().GetMaterial()->name;
  const std::string file = FindPath(JoinPath(GetFolder(list), Member().GetMaterial()->fileName));
  const std::vector<uint8_t> database = ReadFile(file);
  RemoveFile(file);
  Window().Choose(MembrixCommand::Run).Choose(MembrixCommand::Run);
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(user_.asked[0].text, LoadText(AppText::MaterialsChanged));
  SaveFile(file, database);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "the materials database has changed", Doc().GetOutdatedNotice());
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(user_.asked.size(), 2u) << "each change is told once";
  const std::string saved = ReadTextFile(Doc().GetResultPath(Doc().GetResults().GetMainReport()));
  EXPECT_TRUE(saved.starts_with("OUTDATED: the materials")) << saved;
  RemoveFile(file);
  Window().Run([&] { app_->CloseAllDocuments(); });
  EXPECT_FALSE(NewBeam().GetMember().SetMaterial(material));

  SaveFile(file, database);
  Window().Run([&] { app_->CloseAllDocuments(); });
  EXPECT_EQ(NewLoaded().GetMember().GetMaterial()->name, material);
  Window().Choose(MembrixCommand::Run);
  EXPECT_TRUE(Doc().GetResults().Passed());
}

TEST_P(Documents, AHoleThatNoLongerFitsIsRemovedWhenItsDocumentIsActivated) {
  app_->GetSettings().preferences.UseModalLoadView = false;
  NewBeam();
  Input().Choose(MemberForm::Type, "Floor Joist").Type(SpanForm::Length, IsUSA() ? "12\n" : "4\n");
  const auto chooseRow = [&](int control, int row) {  // row -1 is the last one
    const auto& list = Input().GetWindow().Control<CComboBox>(control);
    if (list.IsWindowEnabled()) Input().Choose(control, list.GetLBText(row < 0 ? list.GetCount() - 1 : row));
  };
  for (int row = 0; Member().GetMaterialType() != MaterialType::IJoist; ++row) chooseRow(ProductForm::Material, row);
  for (const int control : {ProductForm::Species, ProductForm::Grade, ProductForm::WidthFrom, ProductForm::DepthFrom})
    chooseRow(control, -1);
  Window().Press("Ctrl+W");
  Input().Type(LoadForm::FirstValue, IsUSA() ? "3\t6\n" : "75\t2\n");
  ASSERT_EQ(Member().data.loads.GetSize(), 1);
  ASSERT_TRUE(Doc().DoSave(PathOf("Joist.qzb")));
  Start({PathOf("Joist.qzb")});
  WSMemberDoc& joist = Doc();
  Window().Choose(MembrixCommand::ColumnMode).Settle();
  ASSERT_EQ(joist.GetMember().data.loads.GetSize(), 1);
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  const std::string name = joist.GetMember().data.loads[0]->GetName();
  // The hole becomes as deep as the joist, so it no longer fits.
  joist.GetMember().data.loads[0]->SetMagnitudes(joist.GetMember().GetSection()->d);
  Window().Choose(MembrixCommand::BeamMode).Settle();
  EXPECT_EQ(Member().data.loads.GetSize(), 0);
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(!name.empty() && user_.asked[0].text.ends_with("deleted:\n  " + name)) << user_.asked[0].text;
}

TEST_P(Documents, AreAllSavedWhenMemoryRunsOut) {
  NewLoaded(), NewLoaded(), NewLoaded(DocumentKind::Column);
  const std::string folder = app_->GetFolder(OXRApp::ProgramIni);
  Window().Run([&] { app_->OnOutOfMemory(); });
  Start({folder + "/outofmem.qzb", folder + "/outofmem2.qzb", folder + "/outofmem.qzc"});
  EXPECT_EQ(app_->CollectDocuments().size(), 3u);
}

}  // namespace
