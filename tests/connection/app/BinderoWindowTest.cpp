// Tests Bindero by keys and clicks. If BINDERO_PICTURES is set to a folder, screens and pages are saved there.
#include "connection/app/input/MemberInputTexts.h"
#include "connection/app/shell/CKrovelApp.h"
#include "connection/app/shell/SettingsDialogs.h"
#include "connection/app/views/CKrovelChildWnd.h"
#include "connection/app/views/CMaterialDialog.h"
#include "connection/app/views/CMaterialView.h"
#include "connection/app/views/ChoiceViews.h"
#include "connection/app/views/ConnectionTree.h"
#include "connection/app/views/OutputViews.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "tests/DecimalComma.h"
#include "tests/ProgramTest.h"

namespace {

using namespace std::string_literals;
namespace Input = MemberInputForm;
namespace Command = BinderoCommand;

class Bindero : public ProgramTest<CKrovelApp> {
 protected:
  explicit Bindero(REGION region = REGION::USA) : ProgramTest(region) { Start(); }

  void Start(std::vector<std::string> arguments = {}) {
    Launch(std::move(arguments));
    Window().Settle();
  }
  CMDIFrameWnd& Main() { return static_cast<CMDIFrameWnd&>(*app_->GetMainWnd()); }
  CKrovelChildWnd& Frame() { return static_cast<CKrovelChildWnd&>(*Main().MDIGetActive()); }
  CKrovelDoc& Doc() { return static_cast<CKrovelDoc&>(*Main().GetActiveDocument()); }
  CMaterialView& Materials() { return dynamic_cast<CMaterialView&>(Frame().GetRightView()); }
  Driver Panel() { return Driver(Materials().GetPanel()); }
  Driver Tree() { return Driver(Frame().GetTreeView()); }

  void ClickPicture(int picture) {
    auto& view = dynamic_cast<PictureGridView&>(Frame().GetRightView());
    Driver(view).ClickAt(view.GetCellRect(picture).CenterPoint()).Settle();
  }
  void EnterGlulamHanger() {
    Panel().Choose(Input::Material, "Glulam").Choose(Input::Grade, "24F-V4");
    Panel().Choose(Input::Breadth, "5.125").Choose(Input::Depth, "24").Choose(Input::Tabs, "Side");
    Panel().Choose(Input::Material, "Glulam").Choose(Input::Grade, "24F-V4");
    Panel().Type(Input::Breadth, "3 1/8\t").Type(Input::Depth, "12\t").Type(Input::Force2, "3000\n");
  }
  void DesignBolts() {
    Tree().Choose(ConnectionTreeForm::Tree, "Bolts").Settle();
    EnterGlulamHanger();
    ASSERT_TRUE(Doc().GetDesign().IsAdequate());
    user_.asked.clear();
  }
  // Presses Tab, starting at Run Design, until the hint of a detail begins with this text.
  void TabToDetail(const std::string& hint) {
    Panel().Click(Input::RunDesign);
    for (int field = 0; field < 20 && !Main().GetMessageText().starts_with(hint); ++field)
      Window().Press("Tab").Settle();
    ASSERT_TRUE(Main().GetMessageText().starts_with(hint));
  }
  bool ReportHas(const std::string& text) {
    return std::ranges::any_of(Doc().GetDesign().GetResultLines(),
                               [&](const auto& line) { return line.find(text) != line.npos; });
  }
  std::string KeptPath(const std::string& name) const {
    const char* kept = getenv("BINDERO_PICTURES");
    return JoinPath(kept ? kept : folder_.path, name);
  }
  void Look(const std::string& name) {
    if (getenv("BINDERO_PICTURES")) Window().Settle().Grab(KeptPath(name + ".png"));
  }
  void SaveAs(int command, const std::string& path) {
    ScriptedFiles files{path};
    Window().Choose(command);
    EXPECT_TRUE(FileExists(path)) << path;
  }

  // Opens a copy of the example, since results are written next to the document.
  void OpenExample(const std::string& name) {
    SaveFile(folder_ / name, ReadFile(SourcePath("examples/bindero/") + name));
    Start({folder_ / name});
    ASSERT_TRUE(Doc().GetDesign().IsAdequate());
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_TRUE(user_.asked.empty());
  }
  // Enters numbers that are far too small and far too large, one at a time. Each time there has to be
  // a drawing, or a reason why there is none.
  void TryAbsurdNumbers() {
    const std::pair<const char*, int> fields[] = {
        {"Main", Input::Slope},  {"Main", Input::Depth},  {"Side", Input::Depth},   {"Side", Input::Offset},
        {"Side", Input::Force1}, {"Side", Input::Force2}, {"Main", Input::Breadth}, {"Side", Input::Breadth}};
    for (const auto& [member, control] : fields) {
      Panel().Choose(Input::Tabs, member);
      const std::string shown = Panel().Text(control), before = shown.empty() ? "0" : shown;
      const std::string depth = Panel().Text(Input::Depth);
      for (const std::string& text : {"0.0001"s, std::string(30, '9'), before}) {
        Panel().Type(control, text + "\n");
        if (control == Input::Breadth) Panel().Type(Input::Depth, depth + "\n");
        Window().Settle();
        EXPECT_NE(Doc().GetDesign().IsDesigned(), !Doc().GetDesign().GetMessage().headline.empty()) << text;
      }
      EXPECT_TRUE(Doc().GetDesign().IsAdequate()) << control;
    }
  }
  // Opens damaged copies of the file. Each copy has one changed byte: the first copy at
  // position 0, the next one at `step`, and so on.
  void TryDamagedCopies(const std::string& path, size_t step) {
    const std::vector<uint8_t> whole = ReadFile(path);
    const std::string copy = folder_ / ("Damaged" + GetExtension(path));
    for (size_t place = 0; place < whole.size(); place += step) {
      std::vector<uint8_t> damaged = whole;
      damaged[place] ^= 0x3c;
      SaveFile(copy, damaged);
      user_.asked.clear();
      CDocument* document = app_->OpenDocumentFile(copy);
      Window().Settle();
      EXPECT_LE(user_.asked.size(), 1u) << place;
      EXPECT_TRUE(document || !user_.asked.empty()) << place;
      if (!document) continue;
      Window().Grab(folder_ / "painted.bmp");
      document->SetModifiedFlag(false);
      app_->CloseDocument(document);
    }
  }
};

TEST_F(Bindero, ABoltedJointIsEnteredDesignedDrawnAndPrinted) {
  Look("geometry");
  EXPECT_FALSE(Window().IsOffered(ID_FILE_SAVE));
  ClickPicture(0);
  ASSERT_EQ(Frame().GetViewNumber(), ViewNumber::Method);
  Look("method");
  Window().Press("Return").Settle();
  ASSERT_EQ(Doc().GetDesign().GetConnectorName(), "Bolts");
  EXPECT_FALSE(Window().IsOffered(Command::Results));
  Look("empty");
  EnterGlulamHanger();
  Look("designed");
  EXPECT_EQ(Panel().FindClipped(), std::vector<std::string>());
  EXPECT_TRUE(ReportHas("1077"));
  EXPECT_FALSE(Window().IsOffered(ID_FILE_PRINT));

  Window().Press("Ctrl+I").Settle();
  ASSERT_EQ(Frame().GetViewNumber(), ViewNumber::Diagram);
  Look("diagram");
  SaveAs(Command::SaveAsPdf, KeptPath("diagram.pdf"));
  Window().Press("Ctrl+R").Settle();
  ASSERT_EQ(Frame().GetViewNumber(), ViewNumber::Results);
  Look("results");
  SaveAs(Command::SaveAsPdf, KeptPath("results.pdf"));

  Window().Choose(Command::Accept).Settle();
  ASSERT_EQ(Frame().GetViewNumber(), ViewNumber::Materials);
  Look("accepted");
  const std::vector<std::string> report = Doc().GetDesign().GetResultLines();
  SaveAs(ID_FILE_SAVE, folder_ / "Hanger.con");
  EXPECT_EQ(ReadTextLines(folder_ / "Hanger.rlt"), report);
  EXPECT_FALSE(Doc().IsModified());

  user_.asked.clear();
  Start({folder_ / "Hanger.con"});
  ASSERT_EQ(Frame().GetViewNumber(), ViewNumber::Materials);
  EXPECT_EQ(Panel().Text(Input::Breadth), "5.125");
  EXPECT_EQ(Doc().GetDesign().GetResultLines(), report);
  EXPECT_FALSE(Doc().IsModified());
  Look("reopened");

  SaveTextFile(folder_ / "Hanger.rlt", "signed last year");
  Start({folder_ / "Hanger.con"});
  EXPECT_EQ(Doc().GetDesign().GetResultLines(), report);
  EXPECT_EQ(ReadTextFile(folder_ / "Hanger.rlt"), "signed last year");
  ASSERT_TRUE(Doc().DoFileSave());
  EXPECT_EQ(ReadTextLines(folder_ / "Hanger.rlt"), report);
}

TEST_F(Bindero, NeverShowsTheResultsOfAnEarlierInput) {
  DesignBolts();
  Window().Choose(Command::Diagram).Choose(Command::Results).Choose(Command::Details).Settle();
  EXPECT_EQ(Main().GetChildren().size(), 3u);
  Panel().Type(Input::Force2, "90000\t").Settle();
  EXPECT_EQ(Main().GetChildren().size(), 1u);
  EXPECT_FALSE(Doc().GetDesign().IsAdequate());
  Look("failed");

  Panel().Type(Input::Force2, "0\t");
  EXPECT_FALSE(Window().IsOffered(Command::Results));
  Panel().Type(Input::Force2, "2000");  // not accepted yet: the field still has the focus
  Window().Choose(Command::Results).Settle();
  EXPECT_TRUE(ReportHas("2000"));

  Window().Choose(Command::Details).Settle();
  Panel().Type(Input::Offset, "30\t").Settle();
  EXPECT_FALSE(Window().IsOffered(Command::Diagram));
  Look("refused");
}

TEST_F(Bindero, EnteredDetailsAreInTheResultsAndCountAsUnsaved) {
  DesignBolts();
  SaveAs(ID_FILE_SAVE, folder_ / "Hanger.con");
  Window().Choose(Command::Results).Settle();
  CKrovelChildWnd& results = Frame();
  const std::vector<std::string> searched = Doc().GetDesign().GetResultLines();

  Window().Choose(Command::Details).Settle();
  const std::string title = Main().GetWindowText(), prompt = Main().GetMessageText();
  Panel().Click(Input::RunDesign).Press("Tab").Press("Down").Settle();  // selects the thinnest bolts
  EXPECT_NE(Main().GetMessageText(), prompt);
  EXPECT_EQ(Main().GetWindowText(), title);
  Main().MDIActivate(results);  // as if the user had clicked on the tab of the results
  Window().Settle();
  EXPECT_NE(Doc().GetDesign().GetResultLines(), searched);
  EXPECT_TRUE(Doc().IsModified());
}

// Calculated by hand: with the spacing for their full strength, 4 bolts resist 4 x 1077 lb, times a group action factor
// of 0.9926 (see worked-examples.md of the manual).
TEST_F(Bindero, ChecksTheSpacingThatTheUserGives) {
  DesignBolts();
  Window().Choose(Command::Accept).Settle();
  TabToDetail("Spacing within rows");
  Window().TypeKeys("3").Press("Ctrl+R").Settle();
  EXPECT_TRUE(ReportHas("Z' =  4277 lbs")) << ReadTextFile(Doc().GetDesign().GetResultsPath());
}

// Enters two joints that are calculated by hand in worked-examples.md of the manual.
TEST_F(Bindero, AJointWithShearPlatesIsEnteredDesignedDrawnAndPrinted) {
  ClickPicture(0);
  ClickPicture(2);
  ASSERT_EQ(Doc().GetDesign().GetConnectorName(), "Shear Plates");
  EnterGlulamHanger();
  Look("shear-plates-designed");
  EXPECT_TRUE(Doc().GetDesign().IsAdequate() && user_.asked.empty());
  EXPECT_TRUE(ReportHas("N' =  4025 lbs"));

  Panel().Type(Input::Force1, "1500\t").Type(Input::Force2, "9000\n");
  const auto press = [&](const char* hint, int timesDown) {
    TabToDetail(hint);
    for (int i = 0; i < timesDown; ++i) Window().Press("Down").Settle();
  };
  press("Select combination of shear plate", 2);
  press("Select number of rows", 1);
  press("Select total number", 2);
  TabToDetail("Spacing within rows");
  Window().TypeKeys("5.5").Press("Ctrl+R").Settle();
  EXPECT_TRUE(ReportHas("N' = 11484 lbs")) << ReadTextFile(Doc().GetDesign().GetResultsPath());
  Look("shear-plates-results");
  SaveAs(Command::SaveAsPdf, KeptPath("shear-plates-results.pdf"));
  Window().Press("Ctrl+I").Settle();
  Look("shear-plates-diagram");
  SaveAs(Command::SaveAsPdf, KeptPath("shear-plates-diagram.pdf"));

  Window().Choose(Command::Accept).Settle();
  Look("shear-plates-accepted");
  EXPECT_EQ(Panel().FindClipped(), std::vector<std::string>());
  const std::vector<std::string> report = Doc().GetDesign().GetResultLines();
  SaveAs(ID_FILE_SAVE, folder_ / "Hanger.con");
  Start({folder_ / "Hanger.con"});
  EXPECT_EQ(Doc().GetDesign().GetResultLines(), report);
  EXPECT_TRUE(ReportHas("N' = 11484 lbs"));
  EXPECT_FALSE(Doc().IsModified());
}

TEST_F(Bindero, OtherFastenersKeepTheMembersAndAnotherJointNeedsConfirmation) {
  DesignBolts();
  Window().Choose(Command::Method).Settle();
  ClickPicture(1);
  EXPECT_EQ(Main().GetChildren().size(), 1u);
  EXPECT_EQ(Doc().GetDesign().GetConnectorName(), "Lag Screws");
  EXPECT_TRUE(Doc().GetDesign().IsDesigned());
  EXPECT_TRUE(user_.asked.empty());

  Window().Choose(Command::Geometry);
  Look("lag-screws");
  Tree().Choose(ConnectionTreeForm::Tree, "All Geometries").Settle();
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(Doc().GetDesign().IsDesigned());
  EXPECT_TRUE(Doc().IsModified());

  const ScriptedUser agrees{Answer::Yes};
  Tree().Choose(ConnectionTreeForm::Tree, "All Geometries").Settle();
  EXPECT_EQ(Frame().GetViewNumber(), ViewNumber::Geometry);
  EXPECT_TRUE(Doc().GetDesign().GetWorksheet().members.empty());
}

TEST_F(Bindero, UnsavedInputSurvivesErrorsAndTheUserIsAskedToSaveIt) {
  DesignBolts();
  SaveTextFile(folder_ / "Foreign.con", "something else");
  EXPECT_EQ(app_->OpenDocumentFile(folder_ / "Foreign.con"), nullptr);
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(user_.asked[0].text.starts_with("Incompatible file."));
  Window().Settle().Choose(ID_FILE_NEW);
  EXPECT_EQ(user_.asked.size(), 2u);
  EXPECT_TRUE(Doc().GetDesign().IsDesigned());
}

TEST_F(Bindero, AClickInTheSketchOrRunDesignOpensTheFormOfAMember) {
  Tree().Choose(ConnectionTreeForm::Tree, "Bolts").Settle();
  const CRect square = Materials().GetSketch().GetLayoutSquare();
  Driver(Materials().GetSketch()).ClickAt({square.CenterPoint().x, square.bottom - 5});
  EXPECT_EQ(Panel().Text(Input::Name), "Purlin");
  Panel().Click(Input::RunDesign).Settle();
  EXPECT_EQ(Panel().Text(Input::Name), "Girder");
  EXPECT_TRUE(Materials().GetPanel().GetDlgItem(Input::Breadth)->HasFocus());
  EXPECT_EQ(Main().GetMessageText(), "Select member breadth (thickness) from list, or enter a value");
  Panel().Click(Input::Name);  // this field has no prompt
}

TEST_F(Bindero, OutputOptionsShortenTheReportAndAreRemembered) {
  DesignBolts();
  const size_t whole = Doc().GetDesign().GetResultLines().size();
  Window().Choose(Command::SteelDesign).Settle();
  EXPECT_EQ(Frame().GetViewNumber(), ViewNumber::Results);
  EXPECT_LT(Doc().GetDesign().GetResultLines().size(), whole);
  Start();
  EXPECT_FALSE(Main().QueryCommand(Command::SteelDesign).checked);
  EXPECT_TRUE(Main().QueryCommand(Command::AdditionalData).checked);
}

TEST_F(Bindero, TheExampleOpensWithItsDetailsOnASmallScreen) {
  OpenExample("bolted-hanger-usa.con");
  EXPECT_TRUE(ReportHas("Z' =  3214 lbs"));
  Main().MoveWindow({0, 0, 1024, 600});
  Window().Settle();
  Look("small");
  EXPECT_EQ(Panel().FindClipped(), std::vector<std::string>());
  Panel().Choose(Input::Tabs, "Side").Type(Input::Force2, "4000\n");  // 4000 lb are too much for the accepted bolts
  EXPECT_FALSE(Doc().GetDesign().IsAdequate());
  EXPECT_TRUE(ReportHas("The plates or fasteners that you entered are too weak"));
  Main().MoveWindow({0, 0, 1366, 768});
  Look("too weak");
  Window().Press("Ctrl+R").Settle();
  Look("too weak report");
}

TEST_F(Bindero, TheResultsStoredNextToAFileBelongToItsSavedInput) {
  OpenExample("bolted-hanger-usa.con");
  const std::string original = ReadTextFile(folder_ / "bolted-hanger-usa.rlt"), results = folder_ / "Variant.rlt";
  Panel().Choose(Input::Tabs, "Side").Type(Input::Force2, "2000\n");
  SaveAs(ID_FILE_SAVE_AS, folder_ / "Variant.con");
  EXPECT_EQ(ReadTextFile(folder_ / "bolted-hanger-usa.rlt"), original);
  EXPECT_EQ(ReadTextLines(results), Doc().GetDesign().GetResultLines());

  Panel().Type(Input::Force2, "2500\n");
  EXPECT_NE(ReadTextLines(results), Doc().GetDesign().GetResultLines());
  ASSERT_TRUE(Doc().DoFileSave());
  const std::vector<std::string> saved = Doc().GetDesign().GetResultLines();
  EXPECT_EQ(ReadTextLines(results), saved);
  Panel().Click(Input::RunDesign).Press("Tab").Press("Down").Settle();  // changes a detail without designing
  ASSERT_TRUE(Doc().DoFileSave());
  EXPECT_NE(ReadTextLines(results), saved);
  EXPECT_EQ(ReadTextLines(results), Doc().GetDesign().GetResultLines());
  Panel().Choose(Input::Tabs, "Side").Type(Input::Offset, "30\n");  // this offset is refused
  ASSERT_TRUE(Doc().DoFileSave());
  EXPECT_FALSE(FileExists(results));

  CreateFolders(results);
  user_.asked.clear();
  ASSERT_TRUE(Doc().DoFileSave());
  EXPECT_EQ(user_.asked.size(), 1u);
}

TEST_F(Bindero, HasTheSameReportWithADecimalComma) {
  const auto design = [&] {
    OpenExample("bolted-hanger-usa.con");
    Panel().Choose(Input::Tabs, "Side").Type(Input::Force2, "2950.5\n").Settle();
    return Doc().GetDesign().GetResultLines();
  };
  const std::vector<std::string> report = design();
  const DecimalComma comma;
  EXPECT_EQ(design(), report);
}

TEST_F(Bindero, AMetricFileIsShownInTheUnitsOfTheProgram) {
  OpenExample("bolted-hanger-usa.con");
  DisplayUnitSystem = Metric;
  Doc().OnSettingsChanged();
  EXPECT_EQ(Panel().Text(Input::Breadth), "130");
  ASSERT_TRUE(Doc().DoFileSave());
  Start({folder_ / "bolted-hanger-usa.con"});
  EXPECT_EQ(Panel().Text(Input::Breadth), "5.125");
  EXPECT_TRUE(ReportHas("Z' =  3214 lbs"));
}

TEST_F(Bindero, ResultsAreAvailableAgainWhenRefusedDetailsAreCorrected) {
  OpenExample("bolted-hanger-usa.con");
  TabToDetail("Select thickness");
  Window().TypeKeys("0.1").Press("Ctrl+R").Settle();
  ASSERT_EQ(Doc().GetDesign().GetState(), DesignState::Refused);
  EXPECT_FALSE(Window().IsOffered(Command::Results));
  Window().Press("Ctrl+A").TypeKeys("0.25").Settle().Choose(Command::Results).Settle();
  EXPECT_EQ(Frame().GetViewNumber(), ViewNumber::Results);
}

TEST_F(Bindero, AbsurdNumbersAreDesignedOrRefused) {
  DesignBolts();
  for (const int fastener : {0, 1, 2}) {
    Window().Choose(Command::Method).Settle();
    ClickPicture(fastener);
    TryAbsurdNumbers();
  }
}

TEST_F(Bindero, ADamagedFileOpensOrCausesOneMessage) {
  EXPECT_EQ(app_->OpenDocumentFile(SourcePath("examples/bindero/riveted-hanger-canada.des")), nullptr);
  EXPECT_NE(user_.asked.at(0).text.find("Bindero Canada"), std::string::npos);
  TryDamagedCopies(SourcePath("examples/bindero/bolted-hanger-usa.con"), 61);
}

// The purlin is flush with the underside of the girder, so its load hangs below mid-depth of the girder.
TEST_F(Bindero, AGirderThatTheLoadMaySplitHasToBeReinforced) {
  ClickPicture(0);
  Tree().Choose(ConnectionTreeForm::Tree, "Bolts").Settle();
  EnterGlulamHanger();
  EXPECT_TRUE(ReportHas("PASS - all checks"));
  Panel().Type(Input::Offset, "12\n");
  EXPECT_TRUE(Doc().GetDesign().IsAdequate());
  EXPECT_TRUE(ReportHas("PASS only if the girder is reinforced"));
  Main().MoveWindow({0, 0, 1366, 768});
  Look("reinforced-girder");
}

class BinderoInCanada : public Bindero {
 protected:
  BinderoInCanada() : Bindero(REGION::Canada) {}
};

TEST_F(BinderoInCanada, ARivetedJointIsEnteredDesignedDrawnAndPrinted) {
  ClickPicture(0);
  ASSERT_EQ(Doc().GetDesign().GetConnectorName(), "Timber Rivets");
  Panel().Choose(Input::Material, "Glulam").Choose(Input::Species, "D.Fir-L").Choose(Input::Grade, "24f-E");
  Panel().Choose(Input::Breadth, "130").Choose(Input::Depth, "608").Choose(Input::Tabs, "Side");
  Panel().Choose(Input::Material, "Glulam").Choose(Input::Species, "D.Fir-L").Choose(Input::Grade, "24f-E");
  Panel()
      .Type(Input::Breadth, "80\t")
      .Type(Input::Depth, "304\t")
      .Type(Input::Force1, "0.5\t")
      .Type(Input::Force2, "25\n");
  Look("rivets-designed");
  ASSERT_TRUE(Doc().GetDesign().IsAdequate()) << ReadTextFile(Doc().GetDesign().GetResultsPath());
  EXPECT_EQ(Panel().FindClipped(), std::vector<std::string>());
  EXPECT_TRUE(ReportHas("Design Results using CSA O86-19") && ReportHas("(A.12.7.3.3.1(a))"));

  // This joint is calculated by hand in worked-examples.md of the manual.
  const auto type = [&](const char* hint, const char* keys) {
    TabToDetail(hint);
    Window().TypeKeys(keys).Press("Tab").Settle();
  };
  type("Select or enter number of rows", "4");
  type("Select or enter number of rivets per row", "6");
  type("Select the component of horizontal", "25");
  type("Select the component of vertical", "25");
  type("Select thickness", "6.35");
  type("Unloaded (free) edge distance", "100");
  Window().Press("Ctrl+R").Settle();
  EXPECT_TRUE(ReportHas("Nr =  29.90 kN")) << ReadTextFile(Doc().GetDesign().GetResultsPath());
  Look("rivets-results");
  SaveAs(Command::SaveAsPdf, KeptPath("rivets-results.pdf"));
  Window().Press("Ctrl+I").Settle();
  Look("rivets-diagram");
  SaveAs(Command::SaveAsPdf, KeptPath("rivets-diagram.pdf"));

  Window().Choose(Command::Accept).Settle();
  Look("rivets-accepted");
  const std::vector<std::string> report = Doc().GetDesign().GetResultLines();
  SaveAs(ID_FILE_SAVE, folder_ / "Hanger.con");
  Start({folder_ / "Hanger.con"});
  EXPECT_EQ(Doc().GetDesign().GetResultLines(), report);
  EXPECT_TRUE(ReportHas("Nr =  29.90 kN"));
  EXPECT_FALSE(Doc().IsModified());
}

TEST_F(BinderoInCanada, ALumberPurlinIsKeptInItsSeatByNails) {
  ClickPicture(0);
  Panel().Choose(Input::Material, "Glulam").Choose(Input::Species, "D.Fir-L").Choose(Input::Grade, "24f-E");
  Panel().Choose(Input::Breadth, "130").Choose(Input::Depth, "456").Choose(Input::Tabs, "Side");
  Panel().Choose(Input::Material, "Lumber-soft").Choose(Input::Species, "D.Fir-L");
  Panel().Type(Input::Breadth, "38\t").Type(Input::Depth, "286\t").Type(Input::Force2, "6\n");
  Main().MoveWindow({0, 0, 1366, 768});
  Look("nailed-purlin");
  EXPECT_TRUE(ReportHas("fasteners: 4 (nails or short screws)"));
  Window().Press("Ctrl+I").Settle();
  Look("nailed-purlin-diagram");
}

TEST_F(BinderoInCanada, TheExampleOpensAndSurvivesAbsurdNumbers) {
  OpenExample("riveted-hanger-canada.des");
  EXPECT_TRUE(ReportHas("2 rows of 12 rivets"));
  TryAbsurdNumbers();
}

TEST_F(BinderoInCanada, ADamagedFileOpensOrCausesOneMessage) {
  EXPECT_EQ(app_->OpenDocumentFile(SourcePath("examples/bindero/bolted-hanger-usa.con")), nullptr);
  EXPECT_NE(user_.asked.at(0).text.find("Bindero USA"), std::string::npos);
  TryDamagedCopies(SourcePath("examples/bindero/riveted-hanger-canada.des"), 61);
}

TEST_F(BinderoInCanada, ChangedUnitsAndEditionApplyToTheOpenDocument) {
  ClickPicture(0);
  Panel().Choose(Input::Breadth, "38");
  EXPECT_EQ(Panel().FindClipped(), std::vector<std::string>());
  Look("canada");
  Window().InDialog([](Driver& dialog) { dialog.Click(UnitForm::ImperialUnits).Click(IDOK); }).Choose(Command::Units);
  EXPECT_EQ(Panel().Text(Input::Breadth), "2");
  Window().InDialog([](Driver& dialog) { dialog.Click(O86VersionForm::Edition2009).Click(IDOK); });
  Window().Choose(Command::DesignStandard);
  EXPECT_EQ(Panel().Text(Input::Fabrication), "Seasoned");

  Panel().Choose(Input::Depth, "10").Choose(Input::Tabs, "Side");
  Panel().Choose(Input::Breadth, "2").Choose(Input::Depth, "8").Type(Input::Force2, "500\n");
  EXPECT_TRUE(Doc().GetDesign().GetMessage().detail.starts_with("Rivets not available"));
  Start();
  EXPECT_EQ(DisplayUnitSystem, Imperial);
  EXPECT_EQ(Doc().GetDesign().GetSettings().o86Edition, 2009);

  app_->GetProfile().SetInt("General", "O86Version", 2024);
  app_->GetProfile().Save();
  Start();
  EXPECT_EQ(Doc().GetDesign().GetSettings().o86Edition, 2019);
}

TEST_F(BinderoInCanada, AnEntryIsReadInItsUnitsBeforeAFileChangesThem) {
  OpenExample("riveted-hanger-canada.des");
  DisplayUnitSystem = Imperial;
  SaveAs(ID_FILE_SAVE_AS, folder_ / "Imperial.des");
  Start({folder_ / "riveted-hanger-canada.des"});
  const CKrovelDoc& metric = Doc();
  Panel().Choose(Input::Tabs, "Side").Type(Input::Force2, "20");  // not accepted yet: the field still has the focus
  Window().Run([this] { app_->OpenDocumentFile(folder_ / "Imperial.des"); }).Settle();
  ASSERT_EQ(DisplayUnitSystem, Imperial);
  EXPECT_EQ(metric.GetDesign().GetWorksheet().GetMember(1)->GetPointLoad()->force2, 20);
}

TEST_F(BinderoInCanada, NominalSizesInTheReportFollowTheUnitsWhenTheirFormIsClosed) {
  OpenExample("riveted-hanger-canada.des");
  CKrovelChildWnd& form = Frame();
  Panel().Choose(Input::Tabs, "Side").Choose(Input::Material, "Lumber-soft").Choose(Input::Breadth, "89");
  Panel().Choose(Input::Depth, "286").Type(Input::Force2, "5\n");
  Window().Choose(Command::Results).Settle();
  form.CloseWindow();
  Window().Settle();
  ASSERT_EQ(Main().GetChildren().size(), 1u);
  Window().InDialog([](Driver& dialog) { dialog.Click(UnitForm::ImperialUnits).Click(IDOK); }).Choose(Command::Units);
  EXPECT_TRUE(ReportHas("(4 x 12\")")) << ReadTextFile(Doc().GetDesign().GetResultsPath());
}

}  // namespace
