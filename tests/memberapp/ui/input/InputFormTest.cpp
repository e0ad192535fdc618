// Tests the beam and column forms as a user operates them.
#include "common/edition/EditionTable.h"
#include "memberapp/choices/InputRules.h"
#include "platform/core/Archive.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

// The usual laptop, whose 1920 x 1080 pixels are enlarged by a half, less the bar of the desktop.
const CRect SmallScreen(0, 0, 1280, 680);

class InputForm : public MembrixCountryTest {
 protected:
  // Expects every page of the form to fit a small screen, and the controls on the
  // left to stay in place whatever is chosen.
  void ExpectWhole(const std::string& name) {
    CWnd& form = Doc().GetFrame()->GetInputPane();
    auto& pages = form.Control<CTabCtrl>(MemberForm::Pages);
    for (int page = pages.GetItemCount() - 1; page >= 0; --page) {
      pages.SetCurSel(page);
      Look(Format("form-%s-%s-%d", IsUSA() ? "us" : "ca", name, page));
      EXPECT_EQ(Input().FindClipped(), std::vector<std::string>()) << name << ", page " << page;
    }
    const CRect window = app_->GetMainWnd()->GetWindowRect(), tabs = pages.GetWindowRect();
    constexpr int margin = 10;  // if there is none, the form scrolls
    EXPECT_LE(tabs.right, window.right - margin) << name;
    // Below the form there must be room for the picture of a beam and the status bar.
    EXPECT_LE(tabs.bottom, window.bottom - (Member().beam ? 170 : 25)) << name;
    const CPoint place = form.Control<CWnd>(ProductForm::DepthFrom).GetWindowRect().TopLeft();
    EXPECT_EQ(places_.try_emplace(Member().IsColumnLike(), place).first->second, place) << name;
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1920, 1010));
    Look(Format("form-%s-%s-large", IsUSA() ? "us" : "ca", name));
    app_->GetMainWnd()->MoveWindow(SmallScreen);
  }

  std::vector<uint8_t> Stored() {
    std::vector<uint8_t> bytes;
    CArchive archive(bytes);
    Doc().GetContent().Serialize(archive);
    return bytes;
  }

  std::map<bool, CPoint> places_;
};
INSTANTIATE_TEST_SUITE_P(Countries, InputForm, BothCountries);

TEST_P(InputForm, OfEveryKindOfMemberFitsASmallScreen) {
  app_->GetMainWnd()->MoveWindow(SmallScreen);
  NewBeam();
  Input()
      .Type(SpanForm::Length, IsUSA() ? "12\n10\n" : "3.6\n3\n")
      .Choose(ProductForm::Material, "Glulam")
      .Click(FireForm::Bottom);
  ExpectWhole("beam");
  Input().Choose(MemberForm::Type, "Floor Joist").Choose(ProductForm::Species, "S-P-F");
  if (IsCanada()) Input().Choose(MembraneForm::Sheathing, "Gypsum");
  ExpectWhole("joist");
  Input().Choose(ProductForm::Material, IsUSA() ? "I-joists PRI" : "I-joist generic");
  ExpectWhole("i-joist");
  Input().Choose(MemberForm::Type, "Floor Panel");
  ExpectWhole("panel");
  NewColumn();
  Input().Type(ColumnForm::Height, "3\n").Choose(ProductForm::Material, IsUSA() ? "Built-up" : "Hollow steel");
  ExpectWhole("column");
  Input().Choose(MemberForm::Type, "Wall Stud");
  ExpectWhole("stud");
}

TEST_P(InputForm, HasTheSameHeightForAnOpenedFileAsForANewMember) {
  const auto height = [&] {
    Window().Settle();
    return Doc().GetFrame()->GetInputPane().Control<CTabCtrl>(MemberForm::Pages).GetWindowRect().Height();
  };
  NewLoaded();
  Input().Choose(MemberForm::Type, "Floor Joist");
  const double entered = height();
  Doc().DoSave(PathOf("Joist.qzb"));
  Start({PathOf("Joist.qzb")});
  EXPECT_EQ(height(), entered);
}

TEST_P(InputForm, AHeightThatIsBeingTypedCutsNoLoadAndIsWhatRunDesigns) {
  NewLoaded(DocumentKind::Column);
  WLoad& wind = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  wind.SetMemberLoadType(WMemberLoadType::Wind);
  wind.SetDistribution(WDistribution::Point);
  wind.SetMagnitudes(100);
  const float place = ToInternalLength(8, Imperial, Scale::Foot);
  wind.SetStart(place);
  Input().Type(ColumnForm::Height, IsUSA() ? "10" : "03.048");
  Window().Choose(MembrixCommand::Run);
  ASSERT_TRUE(Doc().GetResults().member);
  EXPECT_NEAR(Doc().GetResults().member->GetLength(), ToInternalLength(10, Imperial, Scale::Foot), 0.01f);
  EXPECT_EQ(wind.GetStart(), place);
}

TEST_P(InputForm, ARefusedValueSaysWhyAndStopsTheRun) {
  NewLoaded();
  Input().Type(CriteriaForm::TopBracing, "");
  Window().Choose(MembrixCommand::Run);
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(user_.asked[0].text,
            "Enter the spacing of the lateral supports, or choose \"At supports\" or \"Continuous\".");
  EXPECT_EQ(Input().Text(CriteriaForm::TopBracing), "At supports");
  EXPECT_EQ(Doc().GetResults().outcome, RunOutcome::NotRun);
}

TEST_P(InputForm, EnterDoesNotDropALengthThatIsNotASpanYet) {
  NewLoaded();
  Input().Type(SpanForm::Length, "7.5");
  Window().Choose(MembrixCommand::Run);  // the user cancels the question
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(user_.asked[0].PresetAnswer(), Answer::Cancel);
  EXPECT_EQ(Input().Text(SpanForm::Length), "7.5");
  EXPECT_EQ(Doc().GetResults().outcome, RunOutcome::NotRun);
}

TEST_P(InputForm, FocusingFieldsAndChangingUnitsChangesNoValue) {
  NewBeam();
  Input()
      .Type(SpanForm::Length, "3.3333\n4.0101\n")
      .Choose(ProductForm::Species, "S-P-F")
      .Type(ProductForm::WidthFrom, "41.37\t");
  Doc().SetModifiedFlag(false);
  const auto before = Stored();
  Input().Select(SpanForm::List, 0).TypeKeys("7");
  for (int field = 0; field < 30; ++field) Input().Press("Tab");
  EXPECT_FALSE(Doc().IsModified());
  for (const UNIT_SYSTEM system : {IsUSA() ? Metric : Imperial, IsUSA() ? Imperial : Metric}) {
    WSSavedSettings settings = Doc().GetContent().settings;
    settings.format.UnitSystem = system;
    Window().Run([&] { Doc().TakeSettings(settings), app_->ApplyActiveSettings(); });
    EXPECT_EQ(Doc().GetFrame()->GetInputPane().Control<CWnd>(SpanForm::Length).GetUnit(),
              system == Metric ? "m" : "ft");
    Input().Click(ProductForm::WidthFrom).Press("Escape").Click(CriteriaForm::LiveLimit);
  }
  EXPECT_TRUE(Stored() == before);
}

TEST_P(InputForm, ABeamOfTwoSpansIsEnteredByKeysAlone) {
  NewBeam();
  Input().Settle().TypeKeys("4\n3\n").Press("Alt+N").Press("Down").Press("Down").TypeKeys("\t\tG");
  EXPECT_EQ(Member().GetSpanCount(), 2);
  EXPECT_EQ(Member().GetCantilevers(), Cantilevers::Last);
  EXPECT_EQ(Member().GetMaterialType(), MaterialType::Glulam);
  EXPECT_TRUE(user_.asked.empty());
}

TEST_P(InputForm, TypedProjectLinesGoOnToTheNextDocument) {
  InitEdition(OXRCustomer::Ostrevin, region_);
  const int line = MemberForm::ProjectLines[0];
  NewBeam();
  Input().Type(line, "Lot 7\n");
  NewBeam();
  EXPECT_EQ(Input().Text(line), "Lot 7");
  Doc().SetModifiedFlag(false);
  Window().Run([&] { Doc().OnCloseDocument(); });
  NewBeam();
  EXPECT_EQ(Input().Text(line), "") << "the next house is another one";
}

TEST_P(InputForm, OfANewDocumentHasNotTheProjectOfAnOpenFile) {
  NewLoaded().GetDocumentSettings().project.Lines[0] = "Miller house";
  ASSERT_TRUE(Doc().DoSave(PathOf("Beam.qzb")));
  Start({PathOf("Beam.qzb")});
  ASSERT_EQ(Doc().GetDocumentSettings().project.Lines[0], "Miller house");
  NewBeam();
  EXPECT_EQ(Doc().GetDocumentSettings().project.Lines[0], "");
  NewColumn();
  EXPECT_EQ(Doc().GetDocumentSettings().project.Lines[0], "");
}

TEST_P(InputForm, OfEveryFirmHasTheControlsThatItsRulesName) {
  using enum OXRCustomer;
  for (const OXRCustomer edition : {Ulvenar, Ostrevin, Pemrose, Folvey}) {
    SCOPED_TRACE(static_cast<int>(edition));
    InitEdition(edition, region_);
    NewBeam();
    Input().Type(SpanForm::Length, "4\n");
    EXPECT_EQ(Input().FindClipped(), std::vector<std::string>());
    NewColumn();
    EXPECT_EQ(Input().FindClipped(), std::vector<std::string>());
    if (edition != Pemrose) continue;
    bool opened = false;
    Window().InDialog([&](Driver& dialog) { opened = true, dialog.Click(IDCANCEL); });
    Input().Click(ColumnForm::FireDetails).Settle();
    EXPECT_TRUE(opened);
  }
}

}  // namespace
