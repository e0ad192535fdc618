#include <map>

#include "common/app/ui/settings/TitlePages.h"
#include "common/app/ui/settings/WSFormatPage.h"
#include "member/design/input/MemberAnalysis.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/settings/WSDefaultSettingsPage.h"
#include "memberapp/ui/settings/WSDesignSettingsPage.h"
#include "memberapp/ui/settings/WSNotePage.h"
#include "memberapp/ui/settings/WSOptionsPage.h"
#include "memberapp/ui/settings/WSSettingsSheet.h"
#include "memberapp/ui/settings/WSViewPage.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

enum Page { Preferences, Design, Defaults, Formats, Company, Project, Notes, PageCount };

Driver Turn(Driver& sheet, int page) {
  auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
  sheet.Run([&] { pages.SetActivePage(page); });
  return sheet.In(pages.GetPage(page));
}

using Shown = std::map<int, std::string>;

// Returns the values that the controls of a page show, by control number.
Shown ReadPage(const Driver& page) {
  constexpr int last = 22000;
  Shown shown;
  for (int control = 1; control <= last; ++control) {
    const CWnd* window = page.GetWindow().GetDlgItem(control);
    if (!window || !page.IsShown(control) || control == SettingsForm::SaveAsDefault) continue;
    if (dynamic_cast<const CButton*>(window))
      shown[control] = page.IsOn(control) ? "on" : "off";
    else if (const auto* combo = dynamic_cast<const CComboBox*>(window))
      shown[control] = std::to_string(combo->GetCurSel());
    else if (dynamic_cast<const CEdit*>(window))
      shown[control] = window->GetWindowText();
  }
  return shown;
}

// Changes the value of each control. Returns the values that the page then shows.
Shown ChangePage(Driver page) {
  for (const auto& [control, text] : ReadPage(page)) {
    const CWnd* window = page.GetWindow().GetDlgItem(control);
    const double number = std::atof(text.c_str());
    if (!page.IsEnabled(control) || control == SettingsForm::Reset || control == CompanyForm::Browse) continue;
    if (const auto* combo = dynamic_cast<const CComboBox*>(window))
      page.Choose(control, combo->GetLBText(text == "0" ? 1 : 0));
    else if (dynamic_cast<const CEdit*>(window))
      page.Type(control, text == "1/2" ? "3/4" : text == "0.5" ? "0.75" : Format("%g", number + 25));
    else if (!static_cast<const CButton*>(window)->IsRadio() || text == "off")
      page.Click(control);
  }
  return ReadPage(page);
}

class SettingsSheet : public MembrixCountryTest {
 protected:
  void Edit(const std::function<void(Driver& sheet)>& work, int button = IDOK) {
    Window().InDialog([&](Driver& sheet) {
      work(sheet);
      sheet.Click(button);
    });
    Window().Choose(MembrixCommand::Settings);
  }
  static const char* OtherUnits() { return IsCanada() ? "Imperial (English)" : "Metric"; }
  static const char* OtherCode() { return IsCanada() ? "CSA O86-14 / NBC 2010" : "IBC 2021 (TQR 2018, ASCE 7 2016)"; }
};
INSTANTIATE_TEST_SUITE_P(Countries, SettingsSheet, BothCountries);

TEST_P(SettingsSheet, LookingAtEveryPageChangesNothing) {
  NewBeam();
  const WSSettings before = Doc().GetSettings();
  Edit([](Driver& sheet) {
    for (int page = 0; page < PageCount; ++page) {
      Turn(sheet, page);
      sheet.Grab(Format(BuildPath("settings %s %d.png"), IsCanada() ? "Canada" : "US", page));
      EXPECT_EQ(sheet.FindClipped(), std::vector<std::string>()) << page;
    }
  });
  EXPECT_TRUE(Doc().GetSettings() == before);
  EXPECT_FALSE(Doc().IsModified());
}

TEST_P(SettingsSheet, CancelChangesNothing) {
  NewBeam();
  Doc().GetContent().settings.gravity.LuZeroMoment = true;
  const WSSettings before = Doc().GetSettings();
  const UNIT_SYSTEM units = DisplayUnitSystem;
  const std::string profile = ReadTextFile(app_->GetProfile().GetPath());
  Edit(
      [](Driver& sheet) {
        Turn(sheet, Design).Click(SettingsForm::Reset).Click(SettingsForm::SaveAsDefault);
        Turn(sheet, Formats).Choose(FormatForm::UnitSystem, OtherUnits());
        EXPECT_EQ(Turn(sheet, Defaults).GetWindow().GetDlgItem(DefaultSettingsForm::EndBearing)->GetUnit(),
                  IsCanada() ? "in" : "mm");
      },
      IDCANCEL);
  EXPECT_TRUE(Doc().GetSettings() == before);
  EXPECT_EQ(DisplayUnitSystem, units);
  EXPECT_EQ(ReadTextFile(app_->GetProfile().GetPath()), profile);
}

TEST_P(SettingsSheet, DesignSettingsGoToTheActiveDocumentAndUnitsToAll) {
  WSMemberDoc& other = NewColumn();
  const WSSettings before = other.GetSettings();
  NewLoaded();
  Edit([](Driver& sheet) {
    Turn(sheet, Design).Choose(DesignSettingsForm::Code, OtherCode()).Click(DesignSettingsForm::ZeroMoment);
    Turn(sheet, Formats).Choose(FormatForm::UnitSystem, OtherUnits());
  });
  Window().Choose(MembrixCommand::Run);
  const WGravityDesignSettings& used = Doc().GetResults().settings.gravity;
  EXPECT_EQ(IsCanada() ? used.O86Version : used.ASCEEdition, IsCanada() ? 2014 : 2016);
  EXPECT_NE(used.LuZeroMoment, before.gravity.LuZeroMoment);
  EXPECT_TRUE(other.GetSettings().gravity == before.gravity);
  EXPECT_NE(other.GetSettings().format.UnitSystem, before.format.UnitSystem);
  EXPECT_FALSE(other.IsModified());

  // The changed settings weren't saved as default, so a new document doesn't have them. The units of the
  // display are those of the document in front.
  EXPECT_TRUE(NewBeam().GetSettings().gravity == before.gravity);
  EXPECT_EQ(DisplayUnitSystem, before.format.UnitSystem);
  Window().Choose(MembrixCommand::ColumnMode);
  EXPECT_NE(DisplayUnitSystem, before.format.UnitSystem);
}

// Another window saves its defaults while this one is open. Preferences and notes, which no file stores, also reach the
// next start. That the open document makes span tables isn't a default.
TEST_P(SettingsSheet, OkOnlyWritesWhatWasChangedInThisWindow) {
  NewBeam().GetDocumentSettings().preferences.SpanTableMode = true;
  WSSettings theirs;
  theirs.company.Name = "Oak & Ash";
  const auto limit = [](WLDefaultSettings& defaults) -> float& {
    return defaults.DeflectionLimits[DeflectionLimitRow::Live][DeflectionLimitColumn::Beam];
  };
  limit(theirs.defaults) = 480;
  Profile profile(app_->GetProfile().GetPath());
  theirs.SaveAllToProfile(profile);
  profile.Save();
  Edit([](Driver& sheet) {
    Turn(sheet, Preferences).Click(OptionsForm::StartColumn);
    Turn(sheet, Defaults);
    Turn(sheet, Company).Type(CompanyForm::Phone, "555 0100");
    Turn(sheet, Notes).Type(NoteForm::FirstNote, "Keep dry.");
  });
  Start();
  WSSettings settings = NewBeam().GetSettings();
  EXPECT_EQ(settings.company.Name + settings.company.Phone, "Oak & Ash555 0100");
  EXPECT_EQ(limit(settings.defaults), 480);
  EXPECT_EQ(settings.notes.Notes[0].text, "Keep dry.");
  EXPECT_EQ(settings.preferences.StartMode, DocumentKind::Column);
  EXPECT_FALSE(settings.preferences.SpanTableMode);
}

TEST_P(SettingsSheet, OkReplacesAValueThatTheProgramCannotUse) {
  Profile profile(app_->GetProfile().GetPath());
  profile.Set("Preferences", "SaveMode", "Sometimes");
  profile.Save();
  const ScriptedUser user;
  Start();
  EXPECT_EQ(user.asked.size(), 1u);
  Edit([](Driver& sheet) { Turn(sheet, Preferences); });
  Start();
  EXPECT_EQ(user.asked.size(), 1u);
}

TEST_P(SettingsSheet, WithoutADocumentTheValuesReachTheNextStart) {
  Edit([](Driver& sheet) {
    Driver preferences = Turn(sheet, Preferences);
    EXPECT_TRUE(preferences.IsOn(SettingsForm::SaveAsDefault) && !preferences.IsEnabled(SettingsForm::SaveAsDefault));
    preferences.Click(OptionsForm::StartColumn);
    Turn(sheet, Design).Choose(DesignSettingsForm::FireDuration, "1.5 h");
    Turn(sheet, Defaults)
        .Type(DefaultSettingsForm::FloorBeamLive, "480")
        .Type(DefaultSettingsForm::EndBearing, IsCanada() ? "50.8" : "2");
    Turn(sheet, Company).Type(CompanyForm::Name, "Oak & Ash");
    Turn(sheet, Notes).Click(NoteForm::FirstSwitch + 2).Type(NoteForm::FirstNote + 2, "Keep dry.");
  });
  Start();
  const WSSettings settings = NewBeam().GetSettings();
  EXPECT_EQ(settings.preferences.StartMode, DocumentKind::Column);
  EXPECT_EQ(settings.gravity.FireRating, 90);
  EXPECT_NEAR(settings.gravity.MinBearingLengthExterior, IsCanada() ? 50.8 : 2, 0.01);
  EXPECT_EQ(Member().data.liveDeflectionLimit, 480);
  EXPECT_EQ(settings.defaults.DeflectionLimits[DeflectionLimitRow::Live][DeflectionLimitColumn::FloorJoist], 480);
  EXPECT_EQ(settings.company.Name, "Oak & Ash");
  EXPECT_TRUE(settings.notes.Notes[2].active && settings.notes.Notes[2].text == "Keep dry.");

  const ScriptedUser user{Answer::Ok, Answer::Ok};
  Window().Choose(MembrixCommand::RestoreSuppliedSettings);
  EXPECT_TRUE(Doc().GetSettings().gravity == WGravityDesignSettings());
  Window().Choose(MembrixCommand::SaveSettingsAsDefault);
  Start();
  EXPECT_EQ(app_->GetSettings().gravity.FireRating, WGravityDesignSettings().FireRating);
}

TEST_P(SettingsSheet, TheOriginalSettingsLeaveTheMemberItsLoadsAndItsImportance) {
  NewLoaded();
  MemberContent& content = Doc().GetContent();
  content.settings.analysis.DesignForConcentratedLoad = 1;
  ASSERT_TRUE(AddVibrationPointLoad(content));
  Member().data.importanceCategory = ImportanceCategory::PostDisaster;
  Member().data.spanType = SpanType::Clear;
  Member().data.dryService[0] = false;
  const ScriptedUser user{Answer::Ok};
  Window().Choose(MembrixCommand::RestoreSuppliedSettings);
  EXPECT_TRUE(IsDesignedForConcentratedLoad(Member(), Doc().GetSettings().analysis));
  EXPECT_EQ(Member().data.importanceCategory, ImportanceCategory::PostDisaster);
  EXPECT_EQ(Member().data.spanType, SpanType::Design);
  if (IsUSA()) {
    EXPECT_EQ(Doc().GetSettings().gravity.TotalDeflectionFactor, 2);  // dead load factor for wet wood
  }
}

// The name of the company and the preferences are saved as default at once. The display units only apply to the
// session.
TEST_P(SettingsSheet, FeetAndInchesOutliveASessionInMetricUnits) {
  const WFormatSettings before = app_->GetSettings().format;
  NewBeam();
  Edit([](Driver& sheet) {
    Turn(sheet, Preferences).Click(OptionsForm::Percentages);
    Turn(sheet, Company).Type(CompanyForm::Name, "Oak & Ash");
    Turn(sheet, Formats).Choose(FormatForm::UnitSystem, OtherUnits());
  });
  EXPECT_NE(DisplayUnitSystem, before.UnitSystem);
  EXPECT_TRUE(Doc().GetSettings().preferences.ResultPercentage);
  Start();
  EXPECT_EQ(app_->GetSettings().company.Name, "Oak & Ash");
  EXPECT_TRUE(app_->GetSettings().format == before);
  EXPECT_TRUE(app_->GetSettings().preferences.ResultPercentage);
}

TEST_P(SettingsSheet, TheOriginalSettingsComeBackWithoutADocumentToo) {
  Edit([](Driver& sheet) { Turn(sheet, Design).Choose(DesignSettingsForm::Code, OtherCode()); });
  const ScriptedUser user{Answer::Ok, Answer::Ok};
  Window().Press("Ctrl+Alt+R").Press("Ctrl+Alt+S");
  Start();
  EXPECT_EQ(app_->GetSettings().gravity.O86Version, WGravityDesignSettings().O86Version);
  EXPECT_EQ(app_->GetSettings().gravity.ASCEEdition, WGravityDesignSettings().ASCEEdition);
}

TEST_P(SettingsSheet, TheSnapOfNewConceptsFollowsTheirUnits) {
  Edit([](Driver& sheet) { Turn(sheet, Formats).Choose(FormatForm::UnitSystem, OtherUnits()); });
  EXPECT_FLOAT_EQ(app_->GetWorkspace().viewOptions.SnapX, IsCanada() ? 1 : 0.3f);  // snap step of 1 ft or 0.3 m
}

TEST_P(SettingsSheet, TheDesignPageKeepsToTheChosenCode) {
  if (IsUSA()) return;
  using namespace DesignSettingsForm;
  NewBeam();
  Edit([&](Driver& sheet) {
    Driver page = Turn(sheet, Design).Choose(Code, "CSA O86-09 / NBC 2010");
    EXPECT_TRUE(page.IsOn(SawnByNbc) && !page.IsEnabled(SawnByO86));
    EXPECT_EQ(page.Text(CalculateKL), "Calculate KL using O86 6.5.6.4");
    page.Choose(Code, "CSA O86-19 / NBC 2015");
    EXPECT_TRUE(page.IsOn(SawnByO86));
    page.Type(KBThreshold, "1.2");
    sheet.Click(IDOK);
    EXPECT_EQ(user_.asked.size(), 1u);
    page.Type(KBThreshold, "0.3");
  });
  EXPECT_FLOAT_EQ(Member().data.kbThreshold, 0.3f);
  EXPECT_EQ(Doc().GetSettings().gravity.NBCversion, 2015);
  EXPECT_EQ(Doc().GetSettings().gravity.VibrationMethodSawnLumber, 0);
}

TEST_P(SettingsSheet, TheViewingAreaTakesTheProportionsOfItsWindow) {
  WSSettingsSheet sheet(app_->GetMainWnd(), SettingsPage::View, 0,
                        {.settings = app_->GetSettings(), .view = ConceptViewDraft{.options = {}, .proportion = 2}});
  Window().InDialog([&](Driver& dialog) {
    Driver page = Turn(dialog, 0).Type(ViewForm::AreaEastWest, "100").Type(ViewForm::AreaNorthSouth, "20");
    page.Type(ViewForm::SnapEastWest, "0.5");
    dialog.Click(IDOK);
    EXPECT_EQ(user_.asked.at(0).text,
              IsCanada() ? "Minimum snap increment is 2.5 cm." : "Minimum snap increment is 1 in.");
    page.Type(ViewForm::SnapEastWest, "6");
    dialog.Grab(BuildPath("settings view.png"));
    dialog.Click(IDOK);
  });
  Window().Run([&] { sheet.DoModal(); });
  EXPECT_FLOAT_EQ(sheet.GetDraft().view->options.WorkAreaY, IsCanada() ? 50000 : 600);
  EXPECT_FLOAT_EQ(sheet.GetDraft().view->options.SnapX, IsCanada() ? 0.06f : 0.5f);
}

// Without a document all settings are saved as default.
TEST_P(SettingsSheet, EveryControlComesBackAfterARestart) {
  for (int number = 0; number < PageCount; ++number) {
    if (number == Project) continue;
    Shown chosen, found;
    Edit([&](Driver& sheet) { chosen = ChangePage(Turn(sheet, number)); });
    Start();
    Edit([&](Driver& sheet) { found = ReadPage(Turn(sheet, number)); }, IDCANCEL);
    // These options can't be compared: they are lost when the program ends, and each test starts
    // with the option never to save before a Run.
    for (const int control :
         {OptionsForm::WholeInch, OptionsForm::PromptToSave, OptionsForm::AlwaysSave, OptionsForm::NeverSave})
      if (number == Preferences) found[control] = chosen[control];
    EXPECT_EQ(found, chosen) << "page " << number;
  }
}

TEST_P(SettingsSheet, ADocumentKeepsItsDesignSettings) {
  NewLoaded();
  Shown chosen, found;
  Edit([&](Driver& sheet) { chosen = ChangePage(Turn(sheet, Design)); });
  const std::string path = PathOf(IsCanada() ? "kept.qzbc" : "kept.qzbu");
  Window().Run([&] { Doc().DoSave(path, true); });
  Start();
  Window().Run([&] { app_->OpenDocumentFile(path); });
  Edit([&](Driver& sheet) { found = ReadPage(Turn(sheet, Design)); }, IDCANCEL);
  EXPECT_EQ(found, chosen);
}

// The dialog must refuse values above the greatest ones that a file can hold: the document could not be opened again.
TEST_P(SettingsSheet, ADocumentOpensAgainWithTheGreatestDefaults) {
  using namespace DefaultSettingsForm;
  NewLoaded();
  const char *longest = IsUSA() ? "12" : "304", *tooLong = IsUSA() ? "13" : "306";
  for (const auto& [control, most, tooMuch] : {std::tuple{EndBearing, longest, tooLong},
                                               {InteriorBearing, longest, tooLong},
                                               {FloorBeamLive, "480", "1/360"},  // no deflection exceeds L / (1/360)
                                               {FloorBeamLive, "360", "36"},
                                               {FloorBeamLive, "240", "0"},
                                               {Eccentricity, "16.7", "1/6"},  // a fraction instead of a percentage
                                               {Eccentricity, "1000", "1001"}}) {
    Edit([&](Driver& sheet) {
      const ScriptedUser user;
      Turn(sheet, Defaults).Type(control, tooMuch);
      sheet.Click(IDOK);
      EXPECT_EQ(user.asked.size(), 1u);
      Turn(sheet, Defaults).Type(control, most);
    });
  }
  const std::string path = PathOf(IsCanada() ? "greatest.qzbc" : "greatest.qzbu");
  Window().Run([&] { Doc().DoSave(path, true); });
  Start();
  Window().Run([&] { app_->OpenDocumentFile(path); });
  EXPECT_FLOAT_EQ(Doc().GetSettings().gravity.DefaultEccentricity, 10);
}

TEST_P(SettingsSheet, NewDocumentsTakeNothingFromTheLoadsOfAnother) {
  Window().Run([&] { app_->NewDocumentOfKind(DocumentKind::Concept); });
  WAnalysisSettings& building = app_->GetActiveDocument()->GetDocumentSettings().analysis;
  building.ImportanceFactor = static_cast<int>(ImportanceCategory::Low);
  const ScriptedUser user{Answer::Ok, Answer::Ok};
  Window().Choose(MembrixCommand::SaveSettingsAsDefault);
  building.ImportanceFactor = static_cast<int>(ImportanceCategory::PostDisaster);
  Window().Choose(MembrixCommand::RestoreSuppliedSettings);
  EXPECT_EQ(building.ImportanceFactor, static_cast<int>(ImportanceCategory::PostDisaster));

  NewBeam();
  EXPECT_EQ(Member().data.importanceCategory, ImportanceCategory::Normal);
  // The factor for the total deflection is chosen together with the loads. So the buttons of the Design and
  // Defaults pages don't save it as default.
  Doc().GetDocumentSettings().gravity.TotalDeflectionFactor = 1;
  Edit([](Driver& sheet) {
    Turn(sheet, Design).Click(SettingsForm::SaveAsDefault);
    Turn(sheet, Defaults).Click(SettingsForm::SaveAsDefault).Type(DefaultSettingsForm::FloorBeamLive, "480");
  });
  Start();
  EXPECT_EQ(NewBeam().GetSettings().gravity.TotalDeflectionFactor, WGravityDesignSettings().TotalDeflectionFactor);
  EXPECT_EQ(Member().data.liveDeflectionLimit, 360);
}

// The buttons for saving and resetting also apply to the service temperature of the member, as a note on the page says.
// They don't change the check for California, which the page doesn't show.
TEST_P(SettingsSheet, TheDesignPageSavesAndResetsTheTemperatureOfTheMember) {
  if (IsCanada()) return;
  NewLoaded();
  Member().data.temperature = ServiceTemperature::UpTo150F;
  Doc().GetDocumentSettings().gravity.TemperatureFactor = 2;
  Doc().GetDocumentSettings().gravity.CaliforniaDsaCheck = true;
  Edit([](Driver& sheet) { Turn(sheet, Design).Click(SettingsForm::SaveAsDefault); });
  EXPECT_EQ(Member().data.temperature, ServiceTemperature::UpTo150F);
  Edit([](Driver& sheet) { Turn(sheet, Design).Click(SettingsForm::Reset); });
  EXPECT_EQ(Member().data.temperature, ServiceTemperature::UpTo100F);
  EXPECT_TRUE(Doc().GetSettings().gravity.CaliforniaDsaCheck);
  const ScriptedUser user{Answer::Ok};
  Window().Choose(MembrixCommand::RestoreSuppliedSettings);
  EXPECT_TRUE(Doc().GetSettings().gravity.CaliforniaDsaCheck);
  Start();
  NewBeam();
  EXPECT_EQ(Member().data.temperature, ServiceTemperature::UpTo150F);
  EXPECT_FALSE(Doc().GetSettings().gravity.CaliforniaDsaCheck);
}

TEST_P(SettingsSheet, ANewDefaultFireDurationAppliesToTheNextFireDesign) {
  NewLoaded();
  Edit([](Driver& sheet) { Turn(sheet, Design).Choose(DesignSettingsForm::FireDuration, "2 h"); });
  EXPECT_EQ(Member().data.fireDesign.requiredMinutes, 120);
  // A member with exposed sides has a fire design, so it keeps its duration of two hours when the default changes.
  Member().data.fireDesign.exposedSides = 3;
  Edit([](Driver& sheet) { Turn(sheet, Design).Choose(DesignSettingsForm::FireDuration, "1 h"); });
  EXPECT_EQ(Member().data.fireDesign.requiredMinutes, 120);
}

// If the report settings change, the report changes with them, as long as its results are current.
TEST_P(SettingsSheet, TheCurrentReportFollowsTheReportSettings) {
  NewLoaded();
  Window().Choose(MembrixCommand::Run);
  const auto report = [&] { return Doc().GetResults().GetText(Doc().GetResults().GetMainReport()); };
  ASSERT_EQ(report().find("Keep dry."), std::string::npos);
  Edit([](Driver& sheet) {
    Turn(sheet, Project).Type(ProjectLinesForm::Line1, "Miller house");
    Turn(sheet, Notes).Click(NoteForm::FirstSwitch).Type(NoteForm::FirstNote, "Keep dry.");
  });
  EXPECT_NE(report().find("Keep dry."), std::string::npos);
  EXPECT_NE(report().find("Miller house"), std::string::npos);
}

TEST_P(SettingsSheet, LoadsFollowChangesOfTheDefaultEccentricity) {
  NewLoaded(DocumentKind::Column);
  Member().SetAxialLoadAutoFlags(true, Doc().GetDocumentSettings().gravity);
  for (const char* percent : {"0", "25"})
    Edit([&](Driver& sheet) { Turn(sheet, Defaults).Type(DefaultSettingsForm::Eccentricity, percent); });
  EXPECT_TRUE(Member().HasAutoEccentricityLoad());
}

}  // namespace
