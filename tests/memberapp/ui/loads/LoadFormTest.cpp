// Tests the load input and its dialogs with keys and clicks.
#include "common/edition/EditionTable.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class LoadFormTest : public MembrixCountryTest {
 protected:
  LoadFormTest() { Prepare(); }

  void Prepare() {
    app_->GetSettings().preferences.UseModalLoadView = false;
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1366, 730));
  }

  void NewTwoSpans(const std::string& type = {}) {
    NewBeam();
    if (!type.empty()) Input().Choose(MemberForm::Type, type);
    Input().Type(SpanForm::Length, IsUSA() ? "12\n12\n" : "4\n4\n");
  }
  void NewPost() {
    NewColumn();
    Input().Type(ColumnForm::Height, IsUSA() ? "10\n" : "3\n");
  }
  WLoadArray& Loads() { return Member().data.loads; }
  std::string Named(const std::string& picture) const { return picture + (IsUSA() ? "-us" : "-canada"); }
  void LookAt(Driver window, const std::string& picture) {
    window.Settle().Grab(BuildPath() + Named(picture) + ".png");
    EXPECT_EQ(window.FindClipped(), std::vector<std::string>()) << picture;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, LoadFormTest, BothCountries);

TEST_P(LoadFormTest, ATwoSpanFloorBeamWithThreeLoadsIsEnteredAndRunByKeyboardAlone) {
  const auto typeLoads = [](Driver& keys) {
    keys.Settle().TypeKeys(IsUSA() ? "Floor\t\t\t100\n" : "Floor\t\t\t1.5\n");
    keys.TypeKeys(IsUSA() ? "People\tL\t\t200\n" : "People\tL\t\t3\n");
    keys.TypeKeys("Post\t").Press("Down").TypeKeys("\t").Press("End").Press("Up");
    keys.TypeKeys(IsUSA() ? "\t1600\t6\n" : "\t8\t2\n");
  };
  for (const bool asDialog : {true, false}) {
    app_->GetSettings().preferences.UseModalLoadView = asDialog;
    NewBeam();
    Driver keys = Window();
    if (asDialog) keys.InDialog([&](Driver& dialog) { typeLoads(dialog), dialog.Press("Escape"); });
    keys.Settle().TypeKeys(IsUSA() ? "12\n12\n" : "4\n4\n").Press("Ctrl+L");
    if (!asDialog) {
      typeLoads(keys);
      LookAt(Input().Settle(), "loads-beam");  // saves a picture, now that this beam covers the first one
    }
    ASSERT_EQ(Loads().GetSize(), 3);
    EXPECT_TRUE(Loads()[1]->GetPatternFlag());
    EXPECT_EQ(Loads()[2]->GetName(), "Post");
    EXPECT_EQ(Loads()[2]->GetMemberLoadType(), WMemberLoadType::Snow);
    EXPECT_FLOAT_EQ(Loads()[2]->GetMagnitude(WLoadEnd::Start), IsUSA() ? 1600 : 8000);
    EXPECT_FLOAT_EQ(Loads()[2]->GetStart(), IsUSA() ? 72 : 2000);

    keys.Press("Ctrl+R").Settle();
    EXPECT_TRUE(Member().results.passed);
    EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  }
}

TEST_P(LoadFormTest, EveryPageFitsASmallScreen) {
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  for (const char* shape : {"Partial Area", "Triangular Line", "Applied Moment", "Trapezoidal Line"})
    EXPECT_EQ(Input().Choose(LoadForm::Distribution, shape).Settle().FindClipped(), std::vector<std::string>());
  Input().Type(LoadForm::FirstValue, "1\t2\t1\t3\n").Click(LoadOptionForm::ContinuousJoists);
  LookAt(Window(), "loads-entry");
  if (IsUSA()) Input().Click(LoadOptionForm::CreepFactor), LookAt(Window(), "loads-duration");
  Window().Choose(MembrixCommand::ShowPointsOfInterest).Settle().TypeKeys("2\n3\n");
  EXPECT_EQ(Loads().GetSize(), 3);
  LookAt(Window(), "loads-points");
  NewPost();
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Type(LoadForm::FirstValue, "20\n");
  LookAt(Window(), "loads-column");
}

TEST_P(LoadFormTest, JoistsAndPanelsHaveFieldsOfTheirOwn) {
  NewTwoSpans("Floor Joist");
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Type(LoadForm::FirstValue, "2\n").Click(LoadOptionForm::Concentrated);
  LookAt(Window(), "loads-joist");

  Window().Choose(MembrixCommand::ShowBeam);
  auto& materials = Input().GetWindow().Control<CComboBox>(ProductForm::Material);
  for (int i = 0; i < materials.GetCount() && Member().GetMaterialType() != MaterialType::IJoist; ++i)
    Input().Choose(ProductForm::Material, materials.GetLBText(i));
  for (const int control : {ProductForm::Species, ProductForm::Grade, ProductForm::WidthFrom, ProductForm::DepthFrom})
    if (Input().IsEnabled(control)) Input().GetWindow().Control<CWnd>(control).SetFocus(), Input().Press("Down");
  Window().Choose(MembrixCommand::ShowWebHoles);
  Input().Type(LoadForm::FirstValue, IsUSA() ? "4\t6\n" : "100\t2\n");
  EXPECT_TRUE(Member().HasLoadOfType(WMemberLoadType::WebHole));
  LookAt(Window(), "loads-holes");

  NewTwoSpans("Floor Panel");
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Type(LoadForm::FirstValue, "2\n").Type(LoadOptionForm::CreepFactor, "2.5\n");
  EXPECT_EQ(Loads().GetSize(), 1);  // the Enter key in an option adds no load
  EXPECT_EQ(Doc().GetDocumentSettings().gravity.TotalDeflectionFactor, 2.5f);
  LookAt(Window(), "loads-panel");
}

TEST_P(LoadFormTest, OfEveryFirmHasTheControlsThatItsRulesName) {
  using enum OXRCustomer;
  for (const OXRCustomer edition : {Ulvenar, Ostrevin, Pemrose, Folvey}) {
    SCOPED_TRACE(static_cast<int>(edition));
    InitEdition(edition, region_);
    NewLoaded();
    Window().InDialog([](Driver& dialog) { dialog.Click(IDOK); }).Choose(MembrixCommand::BeamDetails);
    Window().Choose(MembrixCommand::ShowLoads);
    EXPECT_EQ(Input().FindClipped(), std::vector<std::string>());
  }
}

TEST_P(LoadFormTest, ARefusedEntryFocusesItsFieldAndAnUnfinishedOneStopsARun) {
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  Input()
      .Choose(LoadForm::Distribution, "Point Load")
      .Type(LoadForm::FirstLocation, "99\t")
      .Type(LoadForm::FirstValue, "50\n");
  EXPECT_TRUE(user_.asked.at(0).text.starts_with("Invalid load: the location has to be 0 to "));
  Window().TypeKeys("2\n");
  ASSERT_EQ(Loads().GetSize(), 1);

  Input().Type(LoadForm::FirstValue, "7");
  Window().Choose(MembrixCommand::Run);
  EXPECT_EQ(user_.asked.size(), 2u);
  EXPECT_EQ(Member().GetCurrentDesign(), nullptr);
  Input().Click(LoadForm::Modify);
  EXPECT_FLOAT_EQ(Loads()[0]->GetMagnitude(WLoadEnd::Start), IsUSA() ? 7 : 7000);
}

// The units change in another document while a load is typed but not added yet.
TEST_P(LoadFormTest, ALoadThatIsNotAddedYetStaysInOtherUnits) {
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Choose(LoadForm::Distribution, "Point Load").Type(LoadForm::FirstValue, "20\t2\t");
  WSSavedSettings other = Doc().GetDocumentSettings();
  other.format.UnitSystem = IsMetric() ? Imperial : Metric;
  Doc().TakeSettings(other);
  Doc().ActivateDocument();
  EXPECT_NE(Input().Settle().Text(LoadForm::FirstValue), "20");
  Input().Click(LoadForm::Add);
  ASSERT_EQ(Loads().GetSize(), 1);
  EXPECT_NEAR(Loads()[0]->GetMagnitude(WLoadEnd::Start), IsUSA() ? 20 : 20000, IsUSA() ? 0.01 : 10);
  EXPECT_NEAR(Loads()[0]->GetStart(), IsUSA() ? 24 : 2000, IsUSA() ? 0.02 : 1);
}

// A design finds the bearing lengths, and from then on locations are shown from the member's end.
TEST_P(LoadFormTest, ALoadStaysInItsPlaceWhenItIsModifiedAfterARun) {
  for (const SpanType spans : {SpanType::Design, SpanType::Clear, SpanType::Full}) {
    SCOPED_TRACE(static_cast<int>(spans));
    NewTwoSpans();
    Member().data.spanType = spans;
    Window().Choose(MembrixCommand::ShowLoads);
    Input().Choose(LoadForm::Distribution, "Point Load").Type(LoadForm::FirstValue, IsUSA() ? "900\t3\n" : "4\t1\n");
    Window().Choose(MembrixCommand::Run);
    const float designedAt = Loads()[0]->GetLocation(WLoadEnd::Start);
    Window().Choose(MembrixCommand::ShowLoads);
    Input().Click(LoadForm::Modify);
    Window().Choose(MembrixCommand::Run);
    EXPECT_TRUE(Member().results.passed);
    EXPECT_NEAR(Loads()[0]->GetLocation(WLoadEnd::Start), designedAt, IsUSA() ? 0.07 : 2);
  }
}

TEST_P(LoadFormTest, ShowingLoadsChangesNothingAndSavedOptionsComeBackAfterARestart) {
  NewLoaded();
  Doc().SetModifiedFlag(false);
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Choose(LoadForm::Type, "Snow").Select(LoadForm::List, 0).Click(LoadForm::CombineInDrawing);
  Input().Choose(LoadForm::Type, "Dead");
  Window()
      .Choose(MembrixCommand::ShowPointsOfInterest)
      .Choose(MembrixCommand::ShowBeam)
      .Choose(MembrixCommand::ShowLoads);
  EXPECT_FALSE(Doc().IsModified());

  ScriptedUser agrees{Answer::Ok, Answer::Ok};
  Input().Click(LoadOptionForm::ManualSelfWeight);
  EXPECT_TRUE(Doc().IsModified());
  Input().Click(LoadOptionForm::SaveOptions).Click(LoadOptionForm::SaveLoads).Click(LoadOptionForm::ResetOptions);
  EXPECT_TRUE(Input().IsOn(LoadOptionForm::AutomaticSelfWeight));
  Start();
  Prepare();
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  EXPECT_TRUE(Input().IsOn(LoadOptionForm::ManualSelfWeight));
  EXPECT_EQ(Loads().GetSize(), 1);
}

// Without "Beam supports area loads from continuous joists" a beam gets less load, so the question must not say that
// this option stays.
TEST_P(LoadFormTest, TheQuestionBeforeAResetNamesTheBeamOptionsThatStay) {
  NewLoaded();
  Member().data.usage = Usage::Beam;
  Window().Choose(MembrixCommand::ShowLoads);
  ScriptedUser agrees{Answer::Ok};
  Input()
      .Click(LoadOptionForm::Concentrated)
      .Click(LoadOptionForm::DesignSpanOnly)
      .Click(LoadOptionForm::ContinuousJoists);
  ASSERT_TRUE(Input().IsOn(LoadOptionForm::ContinuousJoists));
  Input().Click(LoadOptionForm::ResetOptions);
  const std::string& question = agrees.asked.at(0).text;
  for (const auto& [option, caption] : {std::pair(LoadOptionForm::Concentrated, "Add concentrated live load"),
                                        {LoadOptionForm::DesignSpanOnly, "design span only"},
                                        {LoadOptionForm::ContinuousJoists, "continuous joists"}})
    EXPECT_EQ(Input().IsOn(option), question.find(caption) != question.npos) << caption;
}

TEST_P(LoadFormTest, SavingDefaultLoadsKeepsThoseOfAnotherWindow) {
  NewLoaded();
  const std::string path = WDefaultMembers::GetFilePath(app_->GetUserDataFolder());
  const auto countLoads = [](WDefaultMembers& defaults, Usage usage) {
    return defaults.GetMember(usage, WDefaultMembers::Set::General)->data.loads.GetSize();
  };
  WDefaultMembers theirs, saved;
  theirs.GetMember(Usage::Column, WDefaultMembers::Set::General)->data.loads = Member().data.loads;
  theirs.Save(path);
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Click(LoadOptionForm::SaveLoads);
  saved.Load(path);
  EXPECT_GT(countLoads(saved, Usage::Column), 0);
  EXPECT_GT(countLoads(saved, Usage::Beam), 0);
}

TEST_P(LoadFormTest, OptionsAreAppliedToAnOpenConcept) {
  Window().Press("Alt+O");
  WSConceptDoc& plan = *WSConceptDoc::Find();
  plan.SetModifiedFlag(false);
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Click(LoadOptionForm::ManualSelfWeight);
  if (IsUSA()) Input().Type(LoadOptionForm::FirstDuration, "0.8\n");
  ScriptedUser answers{Answer::Cancel, Answer::Ok};
  for (const bool agreed : {false, true}) {
    Input().Click(LoadOptionForm::ApplyToConcept);
    EXPECT_EQ(plan.GetDocumentSettings().analysis.ManualSelfWeight, agreed);
    EXPECT_EQ(plan.IsModified(), agreed);
  }
  EXPECT_EQ(plan.GetDocumentSettings().analysis.DurationFactors[0], IsUSA() ? 0.8f : 0.65f);
}

// The creep factor of CLT panels is at least 2. The question names it if the panels of the building get another one.
TEST_P(LoadFormTest, TheQuestionNamesAChangedCreepFactorOfAConcept) {
  if (IsUSA()) return;  // the US question always names the long-term deflection factor
  Window().Press("Alt+O");
  WSConceptDoc& plan = *WSConceptDoc::Find();
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  for (const float present : {1.5f, 2.5f}) {
    WSSavedSettings settings = plan.GetDocumentSettings();
    settings.gravity.TotalDeflectionFactor = present;
    plan.TakeSettings(settings);
    ScriptedUser answers{Answer::Ok};
    Input().Click(LoadOptionForm::ApplyToConcept);
    ASSERT_EQ(answers.asked.size(), 1u);
    EXPECT_EQ(answers.asked[0].text.find("Kcreep of CLT panels in that file, from 2.5 to 2.") != std::string::npos,
              present > 2)
        << answers.asked[0].text;
    EXPECT_LE(plan.GetDocumentSettings().gravity.TotalDeflectionFactor, 2);
  }
}

TEST_P(LoadFormTest, AnOpenConceptHasTheSameImportance) {
  if (IsUSA()) return;  // the US form has no importance category
  Window().Press("Alt+O");
  WSConceptDoc& plan = *WSConceptDoc::Find();
  plan.SetModifiedFlag(false);
  NewTwoSpans();
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Choose(LoadForm::Type, "Snow");
  const std::string postDisaster =
      Doc().GetFrame()->GetInputPane().Control<CComboBox>(LoadOptionForm::Importance).GetLBText(3);
  ScriptedUser user;
  Input().Choose(LoadOptionForm::Importance, postDisaster);
  EXPECT_EQ(Member().data.importanceCategory, ImportanceCategory::PostDisaster);
  EXPECT_EQ(plan.GetDocumentSettings().analysis.ImportanceFactor, 3);
  EXPECT_TRUE(plan.IsModified());
  // The member may belong to another building, so the user is told which one has changed, and what it had.
  ASSERT_EQ(user.asked.size(), 1u);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, plan.GetTitle(), user.asked[0].text);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "from \"Normal\" to \"Post-disaster\"", user.asked[0].text);
  NewTwoSpans();  // this member gets the category that the building has already
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Choose(LoadForm::Type, "Snow");
  Input().Choose(LoadOptionForm::Importance, postDisaster);
  EXPECT_EQ(Member().data.importanceCategory, ImportanceCategory::PostDisaster);
  EXPECT_EQ(user.asked.size(), 1u);
}

TEST_P(LoadFormTest, TheDialogAddsLoadsAndCanBeDocked) {
  app_->GetSettings().preferences.UseModalLoadView = true;
  NewPost();
  Window().InDialog([&](Driver& dialog) { LookAt(dialog, "loads-column-dialog"), dialog.Click(IDOK); });
  Window().Choose(MembrixCommand::ShowLoads);
  NewTwoSpans();
  Window().InDialog([&](Driver& dialog) {
    dialog.Type(LoadForm::FirstValue, "2\n");
    dialog.InDialog([&](Driver& row) {
      EXPECT_EQ(row.GetWindow().GetWindowText(), "Repeating Point Loads: " + dialog.Text(LoadForm::Type));
      row.Type(RepeatForm::Magnitude, IsUSA() ? "1\t0\t4\t24" : "1\t0\t4\t2000");  // the spacing is in inches or mm
      LookAt(row, "loads-repeating");
      row.Click(IDOK);
    });
    LookAt(dialog.Click(LoadForm::Repeat), "loads-dialog");
    EXPECT_FALSE(Window().IsOffered(MembrixCommand::Run));  // a Run isn't possible while the dialog is open
    dialog.Click(LoadForm::Dock);
  });
  Window().Choose(MembrixCommand::ShowLoads);
  EXPECT_TRUE(Window().IsOffered(MembrixCommand::Run));
  EXPECT_EQ(Loads().GetSize(), 4);
  EXPECT_TRUE(Doc().GetFrame()->IsLoadViewShown());
}

TEST_P(LoadFormTest, EscapeDropsNoLoadWithoutAQuestion) {
  app_->GetSettings().preferences.UseModalLoadView = true;
  NewTwoSpans();
  const int count = Loads().GetSize();
  Window().InDialog([&](Driver& dialog) { dialog.Click(LoadForm::FirstValue).Press("Escape"); });
  Window().Choose(MembrixCommand::ShowLoads);
  // An option is no load. The text that was typed last is dropped there.
  Window().InDialog([&](Driver& dialog) {
    if (IsUSA()) dialog.Type(LoadOptionForm::FirstDuration, "wrong");
    dialog.Press("Escape");
  });
  Window().Choose(MembrixCommand::ShowLoads);
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  // A load that waits for the button "Add" would be lost.
  ScriptedUser user{Answer::Cancel, Answer::Cancel};
  Window().InDialog([&](Driver& dialog) {
    for (const char* end : {"\t", ""}) {
      dialog.Type(LoadForm::FirstValue, (IsUSA() ? "200" : "2") + std::string(end)).Press("Escape");
      EXPECT_EQ(std::exchange(user.asked, {}).size(), 1u);
    }
    dialog.Click(LoadForm::Add).Press("Escape");
  });
  Window().Choose(MembrixCommand::ShowLoads);
  EXPECT_TRUE(user.asked.empty());
  EXPECT_EQ(Loads().GetSize(), count + 1);
}

TEST_P(LoadFormTest, DetailsAreStoredInTheMemberOnlyByOK) {
  NewTwoSpans("Floor Joist");
  for (const int button : {IDCANCEL, IDOK}) {
    Window().InDialog([&](Driver& dialog) {
      dialog.Choose(DetailsForm::Connection, "Nailed or screwed")
          .Choose(DetailsForm::Connection, "Nailed/screwed and glued");
      dialog.Type(DetailsForm::CompositeAction, "0.3");
      LookAt(dialog, "details-floor");
      dialog.Click(button);
    });
    Window().Choose(MembrixCommand::BeamDetails);
    EXPECT_EQ(Member().joist->sheathing.compositeAction == 0.3f, button == IDOK);
  }
  if (IsCanada()) {
    Window().InDialog([](Driver& dialog) {
      dialog.Click(DetailsForm::GypsumCeiling).Click(DetailsForm::SaveOptions).Click(IDCANCEL);
    });
    Window().Choose(MembrixCommand::BeamDetails);
    const bool own = Member().joist->gypsumCeiling;
    NewTwoSpans("Floor Joist");
    EXPECT_NE(Member().joist->gypsumCeiling, own);
  }
  NewPost();
  Window().InDialog([&](Driver& dialog) { LookAt(dialog, "details-column"), dialog.Click(IDOK); });
  Window().Choose(MembrixCommand::ColumnDetails);
}

}  // namespace
