// Tests the window of the design report: pages, continuous display, jumps, switches and files.
#include <filesystem>
#include <set>

#include "common/ui/ReportView.h"
#include "layoutapp/logs/RunLogs.h"
#include "platform/core/File.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/Print.h"
#include "tests/DecimalComma.h"
#include "tests/PdfText.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class ReportWindow : public TolvaneTest {
 protected:
  void Design() {
    DrawBlock(0, 0, 40, 24);
    Window().Press("Ctrl+2").Press("Ctrl+U").Press("Ctrl+4").Press("Ctrl+6");
    Window().Run([&] { Doc().GenerateLoads(); });
    Window().Run([&] { Doc().Design(); });
  }
  ReportView& View() { return dynamic_cast<ReportView&>(*app_->GetMainFrame().MDIGetActive()->GetActiveView()); }
  std::string Report() { return Describe(View().GetReport()); }
};
INSTANTIATE_TEST_SUITE_P(Countries, ReportWindow, BothCountries);

TEST_P(ReportWindow, ShowsPagesOrOneContinuousSheet) {
  Design();
  const std::string country = IsCanada() ? " Canada" : " US";
  Look("report" + country);
  EXPECT_GE(View().GetPageCount(), 1);
  Window().Choose(LayoutCommand::ContinuousReport);
  Look("report sheet" + country);

  const ScriptedFiles files{BuildPath() + "report" + country + ".pdf", BuildPath() + "report" + country + ".rtf"};
  Window().Choose(LayoutCommand::SaveReportAsPdf).Choose(LayoutCommand::SaveReportAsRtf);
  EXPECT_EQ(files.asked.size(), 2u);
  EXPECT_NE(ReadTextFile(BuildPath() + "report" + country + ".rtf").find("Elev"), std::string::npos);
}

// The print dialog suggests the title of the job as the name of a PDF file. Equal titles would let one file replace
// another.
TEST_P(ReportWindow, NoTwoDrawingsOrReportsArePrintedUnderOneTitle) {
  Design();
  ASSERT_TRUE(Doc().DoSave(PathOf(IsCanada() ? "house 2.5.qswc" : "house 2.5.qswu")));
  std::set<std::string> titles;
  size_t count = 0;
  const auto add = [&] {
    ++count;
    titles.insert(app_->GetMainFrame().MDIGetActive()->GetJobTitle());
  };
  for (const auto& frame : app_->GetMainFrame().GetChildren()) {
    app_->GetMainFrame().MDIActivate(*frame);
    add();
  }
  EXPECT_GE(count, 2u);
  for (const char* keys : {"Ctrl+2", "F6"})
    for (const int level : {1, 2}) {
      Window().Press(keys).Run([&] { Doc().GetEditor().SetLevel(level); });
      add();
    }
  EXPECT_EQ(titles.size(), count) << testing::PrintToString(titles);
  for (const char* title : {"house 2.5 Results", "house 2.5 Plan View Walls, Level 1 of 2"})
    EXPECT_EQ(titles.count(title), 1u) << testing::PrintToString(titles);
}

// Rich text has the sheet and the margins of the printed pages, in twentieths of a point.
TEST_P(ReportWindow, RichTextHasThePaperOfThePages) {
  Design();
  SetPaperSize(PaperSize::Letter);
  for (const bool landscape : {true, false}) {
    SetPageLandscape(landscape);
    const ScriptedFiles files{PathOf("report.rtf")};
    Window().Choose(LayoutCommand::SaveReportAsRtf);
    const std::string sheet = landscape ? "\\paperw15840\\paperh12240" : "\\paperw12240\\paperh15840",
                      text = ReadTextFile(PathOf("report.rtf"));
    EXPECT_NE(text.find(sheet + "\\margl709\\margr709\\margt737\\margb850"), std::string::npos) << text.substr(0, 400);
    EXPECT_EQ(text.find("\\landscape") != std::string::npos, landscape);
  }
}

TEST_P(ReportWindow, FollowsThePaperOrientation) {
  Design();
  const double upright = View().GetTotalSize().cx;
  for (const bool landscape : {true, false}) {
    Window().Press("F5");  // the paper is turned while the plan is in front
    SetPageLandscape(landscape);
    Window().Press("F7");
    EXPECT_EQ(View().GetTotalSize().cx > upright, landscape);
  }
}

// The first page has to contain the result, the governing check, and the help page that lists what the program doesn't
// check. A house that fails has a longer report, but needs the same on its first page.
TEST_P(ReportWindow, ShowsTheResultOnTheFirstPage) {
  const std::string name = IsCanada() ? "house-canada.qswc" : "house-usa.qswu", pages = PathOf("report.pdf");
  std::filesystem::copy_file(SourcePath("examples/tolvane/" + name), PathOf(name));
  Start({PathOf(name)});
  for (const bool fails : {false, true}) {
    if (fails)
      Doc().Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
        for (int i = 0; i < content.structure.walls.GetSize(); i += 3)
          content.structure.walls[i]->type = WallType::NotShearWall;
        return {};
      });
    Window().Run([&] { Doc().Design(); });
    ASSERT_TRUE(SaveViewAsPdf(View(), pages));
    const std::string first = ReadPdfText(pages, "-l 1");
    for (const char* text : {fails ? "FAILURE" : "PASS", "Governing check", "Help > Before You Sign"})
      EXPECT_PRED_FORMAT2(testing::IsSubstring, text, first);
  }
}

TEST_P(ReportWindow, IsTheSameWhereDecimalsHaveAComma) {
  const std::string name = IsCanada() ? "house-canada.qswc" : "house-usa.qswu";
  const auto design = [&] {
    std::filesystem::copy_file(SourcePath("examples/tolvane/" + name), PathOf(name),
                               std::filesystem::copy_options::overwrite_existing);
    Start({PathOf(name)});
    user_.asked.clear();
    Window().Run([&] { Doc().Design(); });
    EXPECT_TRUE(SaveViewAsPdf(View(), PathOf("report.pdf")));
    return LeaveOutTimes(Describe(View().GetReport()) + user_.asked.back().text +
                         ReadPdfText(PathOf("report.pdf"), "-l 1 -layout"));
  };
  const std::string report = design();
  const DecimalComma comma;
  EXPECT_EQ(design(), report);
}

// While a building has no file, the logs of its load generation are in the working folder. They
// have to be saved together with the building.
TEST_P(ReportWindow, SavingABuildingAlsoSavesItsLoadLogs) {
  {
    const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes};  // answers questions about the site
    Design();
  }
  std::vector<LayoutTab> written;
  for (const LayoutTab tab : {LayoutTab::WindLog, LayoutTab::SeismicLog})
    if (!Doc().GetLogText(tab).empty()) written.push_back(tab);
  ASSERT_FALSE(written.empty());
  const std::string path = PathOf(IsCanada() ? "house.qswc" : "house.qswu");
  ASSERT_TRUE(Doc().DoSave(path));
  Start({path});
  for (const LayoutTab tab : written) EXPECT_NE(Doc().GetLogText(tab), "") << static_cast<int>(tab);
}

// A building must not get the file name of one of the program's logs, since that log would later replace it.
TEST_P(ReportWindow, ABuildingIsNotSavedUnderTheNameOfALog) {
  Design();
  for (const char* name : {"house.tvw", "house.TVS", "house.tor", "house.tvd"}) {
    const ScriptedUser user;
    EXPECT_FALSE(Doc().DoSave(PathOf(name)));
    EXPECT_EQ(user.asked.size(), 1u);
    EXPECT_FALSE(FileExists(PathOf(name)));
  }
}

// The logs of unsaved loads must not stay next to the file, because they don't describe the loads in it.
TEST_P(ReportWindow, UnsavedLoadsDoNotChangeTheLogsOfTheFile) {
  // Answers the program's questions about the site with yes.
  const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes,
                            Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes};
  Design();
  const std::string extension = IsCanada() ? ".qswc" : ".qswu", path = PathOf("house" + extension);
  ASSERT_TRUE(Doc().DoSave(path));
  const std::string ofFile = Doc().GetLogText(LayoutTab::WindLog);
  ASSERT_NE(ofFile, "");
  enum How { Closed, OpenedAgain, SavedElsewhere };
  for (const How how : {Closed, OpenedAgain, SavedElsewhere}) {
    Doc().Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
      content.structure.site.wind.speed *= 1.1f;
      content.structure.site.wind.pressure *= 1.1f;
      return {};
    });
    Window().Run([&] { Doc().GenerateLoads(); });
    const std::string later = Doc().GetLogText(LayoutTab::WindLog);
    ASSERT_NE(later, ofFile);
    if (how == SavedElsewhere) {
      ASSERT_TRUE(Doc().DoSave(PathOf("other" + extension)));
      EXPECT_NE(ReadTextFile(PathOf("other.tvw")), ofFile);
    }
    const ScriptedUser discards{how == OpenedAgain ? Answer::Yes : Answer::No};
    if (how != OpenedAgain) Window().Choose(ID_FILE_CLOSE).Settle();
    ASSERT_TRUE(app_->OpenDocumentFile(path));
    EXPECT_EQ(discards.asked.size(), how == SavedElsewhere ? 0u : 1u);
    EXPECT_EQ(Doc().GetLogText(LayoutTab::WindLog), ofFile) << how;
  }
}

// A colleague saves the building while it is open here. The logs of this window then don't belong to the file, neither
// those of the loads that it was opened with nor those of unsaved ones. The colleague's own log stays.
TEST_P(ReportWindow, ClosingABuildingKeepsTheLogsOfAColleague) {
  const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes,
                            Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes};
  Design();
  const std::string path = PathOf(IsCanada() ? "house.qswc" : "house.qswu"), log = PathOf("house.tvw");
  ASSERT_TRUE(Doc().DoSave(path));
  for (const bool colleagueIsLast : {true, false}) {
    const auto saveElsewhere = [&] {
      SaveFile(path, ReadFile(path));
      SaveTextFile(log, "of the colleague");
    };
    if (!colleagueIsLast) saveElsewhere();
    Window().Run([&] { Doc().GenerateLoads(); });
    if (colleagueIsLast) saveElsewhere();
    const ScriptedUser leaves{Answer::No};
    Window().Choose(ID_FILE_CLOSE).Settle();
    EXPECT_EQ(FileExists(log) ? ReadTextFile(log) : "", colleagueIsLast ? "of the colleague" : "");
    ASSERT_TRUE(app_->OpenDocumentFile(path));
  }
}

// After a crash, the logs may belong to loads that were never saved. They are newer than the file then.
TEST_P(ReportWindow, LogsNewerThanTheFileAreIgnored) {
  // Answers the program's questions about the site with yes.
  const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes};
  Design();
  const std::string path = PathOf(IsCanada() ? "house.qswc" : "house.qswu");
  ASSERT_TRUE(Doc().DoSave(path));
  EXPECT_TRUE(ReadRunLogs(path).contains(".tvw"));
  // Further west, the local time in the log seems later than that of the file.
  setenv("TZ", "UTC+10", 1);
  tzset();
  EXPECT_TRUE(ReadRunLogs(path).contains(".tvw"));
  unsetenv("TZ");
  tzset();
  std::filesystem::last_write_time(path, std::filesystem::last_write_time(path) - std::chrono::minutes(2));
  EXPECT_FALSE(ReadRunLogs(path).contains(".tvw"));
}

// A file of an older version has another extension, but its logs have the same names.
TEST_P(ReportWindow, LogsOfAnotherFileWithTheSameNameAreNotShown) {
  // Answers the program's questions about the site with yes.
  const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes};
  Design();
  const std::string old = PathOf("house.qsw"), path = PathOf(IsCanada() ? "house.qswc" : "house.qswu");
  ASSERT_TRUE(Doc().DoSave(old));
  Start({old});
  Start({old});
  ASSERT_TRUE(Doc().DoSave(path));  // the log of the old file now belongs to the new file
  EXPECT_TRUE(ReadRunLogs(path).contains(".tvw"));
  EXPECT_FALSE(ReadRunLogs(old).contains(".tvw"));
  std::filesystem::remove(path);
  EXPECT_TRUE(ReadRunLogs(old).contains(".tvw"));  // the log is shown again: the user may only have renamed the file
}

// The log of an unsaved design must not stay next to the file, because it doesn't describe the building in it.
TEST_P(ReportWindow, UnsavedDesignsDoNotChangeTheLogsOfTheFile) {
  // Answers the program's questions about the site with yes.
  const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes,
                            Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes, Answer::Yes};
  Design();
  const std::string path = PathOf(IsCanada() ? "house.qswc" : "house.qswu"), log = PathOf("house.tor");
  ASSERT_TRUE(Doc().DoSave(path));
  const std::string ofFile = ReadTextFile(log);
  Doc().Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    content.structure.walls[0]->type = WallType::NotShearWall;
    return {};
  });
  Window().Run([&] { Doc().Design(); });
  ASSERT_NE(ReadTextFile(log), ofFile);
  const ScriptedUser leaves{Answer::No};
  Window().Choose(ID_FILE_CLOSE).Settle();
  EXPECT_EQ(ReadTextFile(log), ofFile);
}

// Switching a section off removes it from the report. The menu then no longer
// has the command that jumps to this section.
TEST_P(ReportWindow, ShowsTheChosenSectionsAndWhetherItIsOutdated) {
  constexpr int GoToLevels = LayoutCommand::FirstTarget;
  Design();
  const std::string title = IsCanada() ? "Storey Information" : "Story Information";
  EXPECT_EQ(Window().Caption(GoToLevels), title);
  Window().Choose(GoToLevels);
  Window().Choose(LayoutCommand::FirstSection + static_cast<int>(ReportSwitch::Storeys));
  EXPECT_EQ(Report().find("== " + title), std::string::npos);
  EXPECT_FALSE(Window().IsOffered(GoToLevels));
  Window().Choose(LayoutCommand::FirstSection + static_cast<int>(ReportSwitch::Storeys));
  EXPECT_NE(Report().find("== " + title), std::string::npos);

  // One command hides and shows all tables of loads.
  const std::string loads = Report();
  Window().Choose(LayoutCommand::LoadTables);
  EXPECT_EQ(Report().find("== Wind Forces on Shear Lines"), std::string::npos);
  EXPECT_LE(Report().size(), loads.size());
  Window().Choose(LayoutCommand::LoadTables);
  EXPECT_EQ(Report(), loads);

  // Later changes of the drawing don't affect the report. Each of its pages then says that it is outdated.
  const std::string before = Report();
  DrawBlock(40, 0, 20, 20);
  EXPECT_EQ(Report(), before);
  Window().Press("Ctrl+Home");
  Look(IsCanada() ? "report outdated Canada" : "report outdated US");
}

// The report of a large building takes longer than most edits, so it isn't written while another tab hides it.
TEST_P(ReportWindow, IsWrittenAgainWhenTheUserSeesIt) {
  {
    const ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes};  // answers questions about the site
    Design();
  }
  const ReportView& view = View();
  const std::string whole = Report();
  const auto showWind = [&](bool show) {
    Window().Run([&] {
      Doc().GetEditor().ChangeBeside(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
        content.settings.loadDisplay.Set(LoadDisplay::Results, LoadOption::Wind, show);
        return {};
      });
    });
  };
  Window().Press("F5");
  showWind(false);
  EXPECT_EQ(Describe(view.GetReport()), whole);
  Window().Press("F7");
  ASSERT_EQ(&View(), &view);
  EXPECT_NE(Report(), whole);
  showWind(true);
  EXPECT_EQ(Report(), whole);
}

}  // namespace
