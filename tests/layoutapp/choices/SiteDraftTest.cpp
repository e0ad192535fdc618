#include <gtest/gtest.h>

#include "building/lateral/GeneratedLoads.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/document/NewBuilding.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "tests/building/House.h"
#include "tests/layoutapp/TolvaneTexts.h"

namespace {

// Returns a different entry from the one shown, or none for a field that only shows a value.
std::optional<FieldEntry> MakeOtherEntry(const FieldState& field) {
  if (field.checked) return FieldEntry{.control = field.control, .checked = !*field.checked};
  if (field.choices && !field.editable) {
    const int other = field.choices->selected == 0 ? 1 : 0;
    return FieldEntry{.control = field.control, .text = field.choices->texts.at(other), .index = other};
  }
  const bool leastWind = field.control == SiteForm::MinimumWall || field.control == SiteForm::MinimumRoof;
  return field.text ? std::optional(FieldEntry{.control = field.control, .text = leastWind ? "20" : "1.6"})
                    : std::nullopt;
}

// Returns the site as a file stores it, without derived values and those that belong to the settings.
WBuildingSite SaveAndRead(WBuildingSite site) {
  std::vector<uint8_t> bytes;
  CArchive writing(bytes);
  site.Serialize(writing);
  WBuildingSite read;
  CArchive reading{std::span<const uint8_t>(bytes)};
  read.Serialize(reading);
  return read;
}

// A house with the site of new documents, by country and edition of the NBC.
class SiteEntries : public testing::TestWithParam<std::pair<REGION, int>> {
 protected:
  SiteEntries() {
    if (IsCanada()) settings_.design.nbcEdition = GetParam().second;
    ApplySiteDefaults(house_.site, settings_, true);
  }

  const RegionScope scope_{GetParam().first};
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  const TolvaneTexts texts_;
  LayoutSettings settings_;
  WStructure house_ = MakeHouse();
};

TEST_P(SiteEntries, EachEntryChangesTheSiteAndIsSaved) {
  // Some fields are offered only after other choices: the height of a hill if there is
  // one, and site coefficients for site class F.
  SiteDraft draft(house_, settings_);
  draft.site.wind.topography = Topography::Escarpment;
  draft.site.wind.flexible = IsUSA();
  draft.site.general.importance = Importance::PostDisaster;
  draft.site.seismic.siteClass = SiteClass::F;
  draft.site.seismic.periodByProgram = false;
  int entries = 0;
  for (const SiteRows& rows : {GetWindRows(), GetSeismicRows()}) {
    for (const SiteRow& row : rows) {
      const FieldStates shown = DescribeSite(rows, draft);
      const FieldState& field = *FindField(shown, row.control);
      const std::optional<FieldEntry> entry = row.apply && field.IsOffered() ? MakeOtherEntry(field) : std::nullopt;
      if (!entry) continue;
      SCOPED_TRACE(row.control);
      SiteDraft changed = draft;
      ASSERT_EQ(ApplySite(rows, changed, *entry), std::nullopt);
      // A click on the chosen one of several radio buttons changes nothing.
      const bool isRadioOff = field.checked.value_or(false) && changed.site == draft.site;
      const bool ofOneRun = row.control == SiteForm::DesignRun || row.control == SiteForm::FrequentRun;
      if (isRadioOff) continue;
      EXPECT_FALSE(changed.site == draft.site);
      if (!ofOneRun) EXPECT_FALSE(SaveAndRead(changed.site) == SaveAndRead(draft.site));
      if (!ofOneRun) EXPECT_TRUE(SaveAndRead(changed.site) == changed.site);
      ++entries;
    }
  }
  EXPECT_GT(entries, IsUSA() ? 40 : 20);
}

// If the soil is changed by mistake and then back again, the loads are up to date as before.
TEST_P(SiteEntries, LoadsAreUpToDateAgainWhenTheSoilIsRestored) {
  house_.generation.site = house_.site = SiteDraft(house_, settings_).GetResult();
  house_.generation.lateralCode = static_cast<int>(settings_.design.designCode);
  for (const SiteClass soil : {SiteClass::F, SiteClass::D}) {
    SiteDraft draft(house_, settings_);
    ASSERT_EQ(ApplySite(GetSeismicRows(), draft, {.control = SiteForm::SiteClass, .index = static_cast<int>(soil)}),
              std::nullopt);
    house_.site = draft.GetResult();
    EXPECT_EQ(HasSiteChanged(house_, WLoadType::Seismic), soil == SiteClass::F);
  }
}

TEST_P(SiteEntries, ChoosingTheShownValueAgainChangesNothing) {
  const int nbcEdition = GetParam().second;
  house_.site.seismic.acceleration = {0.7f, 0.6f, 0.5f, 0.4f, 0.3f};
  SiteDraft draft(house_, settings_);
  EXPECT_GT(draft.site.seismic.period[0], 0);  // the program has calculated the period of the building
  EXPECT_FALSE(FindSiteQuestions(draft).changed);
  const int siteClass = static_cast<int>(draft.site.seismic.siteClass);
  ASSERT_EQ(ApplySite(GetSeismicRows(), draft, {.control = SiteForm::SiteClass, .index = siteClass}), std::nullopt);
  EXPECT_EQ(draft.site.seismic.acceleration, house_.site.seismic.acceleration);
  EXPECT_FALSE(FindSiteQuestions(draft).changed || FindSiteQuestions(draft).missingCoefficients);
  for (const auto& [control, text] : {std::pair(SiteForm::RNS, "50"), {SiteForm::RoEW, "17"}})
    if (FindField(DescribeSite(GetSeismicRows(), draft), control))
      EXPECT_TRUE(ApplySite(GetSeismicRows(), draft, {.control = control, .text = text})) << control;
  // If the user types a period that is too long, the program asks about it later. Until then the period stays, even if
  // the user chooses another structural system.
  ApplySite(GetSeismicRows(), draft, {.control = SiteForm::PeriodByProgram, .checked = false});
  ApplySite(GetSeismicRows(), draft, {.control = SiteForm::PeriodNS, .text = "1.9"});
  ApplySite(GetSeismicRows(), draft, {.control = IsUSA() ? SiteForm::BuildingFrame : SiteForm::System, .index = 1});
  EXPECT_FLOAT_EQ(draft.site.seismic.period[0], 1.9f);
  EXPECT_TRUE(FindSiteQuestions(draft).longPeriods);
  // The site refuses a ground elevation of 50,000 ft, since it would reduce the wind pressure far too much. It also
  // refuses minimum pressures below 16 psf on walls and 8 psf on roofs: some users would enter 0.6 of these values,
  // but the design itself applies this factor.
  if (IsUSA())
    for (const auto& [control, text] : {std::pair(SiteForm::GroundElevation, "50000"),
                                        {SiteForm::MinimumWall, "9.6"},
                                        {SiteForm::MinimumRoof, "4.8"}})
      EXPECT_TRUE(ApplySite(GetWindRows(), draft, {.control = control, .text = text})) << control;
  // The site refuses a pressure or a factor that is ten times too small, as after a typing error.
  if (IsCanada())
    for (const auto& [control, text] : {std::pair(SiteForm::Pressure, "0.045"), {SiteForm::InternalGust, "0.2"}})
      EXPECT_TRUE(ApplySite(GetWindRows(), draft, {.control = control, .text = text})) << control;
  draft.site.seismic.acceleration[2] = 0;
  EXPECT_TRUE(FindSiteQuestions(draft).missingCoefficients);
  const FieldStates shown = DescribeSite(GetSeismicRows(), draft);
  if (IsCanada()) EXPECT_EQ(FindField(shown, SiteForm::FrequentRun)->shown, nbcEdition == 2020);
  if (nbcEdition == 2020) {
    EXPECT_TRUE(FindField(shown, SiteForm::Category)->text->starts_with("Enter each Sa(T, X)"));
  }
}

// The program suggests an eccentricity of the wind that depends on the size of the building. Only an entered
// eccentricity is stored, so that the suggested one changes when the building is enlarged.
TEST(SiteOfFlexibleBuildings, KeepsTheEccentricityThatWasEntered) {
  const RegionScope scope(REGION::USA);
  const TolvaneTexts texts;
  const LayoutSettings settings;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  const SiteRows rows = GetWindRows();
  ApplySite(rows, draft, {.control = SiteForm::Flexible, .checked = true});
  EXPECT_GT(draft.site.wind.eccentricity[0], 0);
  ApplySite(rows, draft, {.control = SiteForm::EccentricityEW, .text = "9"});
  EXPECT_EQ(draft.GetResult().wind.eccentricity, (std::array<float, 2>{0, 9 * 12}));
}

// Importance factors follow NBC table 4.1.8.5.
TEST(SiteOfCanada, RefusesASmallerImportanceFactorForHospitals) {
  const RegionScope scope(REGION::Canada);
  const LayoutSettings settings;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  const auto enter = [&](const char* text) {
    return ApplySite(GetSeismicRows(), draft, {.control = SiteForm::Ie, .text = text});
  };
  draft.site.general.importance = Importance::PostDisaster;
  EXPECT_TRUE(enter("1.2"));
  EXPECT_FALSE(enter("1.6"));
  EXPECT_FLOAT_EQ(draft.site.seismic.Ie, 1.6f);
}

// NBC 2020 has a second, weaker earthquake for important buildings. If the user returns to an older edition, the form
// must show the accelerations of the design earthquake again.
TEST(SiteOfCanada, HasNoSecondEarthquakeUnderOlderEditions) {
  const RegionScope scope(REGION::Canada);
  LayoutSettings settings;
  settings.design.nbcEdition = 2015;
  WStructure house = MakeHouse();
  house.site.seismic.acceleration.fill(0.25f);
  house.site.seismic.periodByProgram = false;
  house.site.seismic.chosenRun = SeismicRun::Frequent;
  const SiteDraft draft(house, settings);
  EXPECT_EQ(FindField(DescribeSite(GetSeismicRows(), draft), SiteForm::Sa02)->text, "0.25");
}

TEST(SiteOfTheUS, WindSpeedsAreInDisplayUnits) {
  const RegionScope scope(REGION::USA);
  LayoutSettings settings;
  settings.format.UnitSystem = Metric;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  const SiteRows rows = GetWindRows();
  const auto show = [&] { return *FindField(DescribeSite(rows, draft), SiteForm::Speed); };
  EXPECT_EQ(show().text, "209");  // 130 mph in km/h
  EXPECT_EQ(show().unit, "km/h");
  ApplySite(rows, draft, {.control = SiteForm::Speed, .text = "185"});
  EXPECT_NEAR(draft.site.wind.speed, 185 / 1.609344 * 63360 / 3600, 0.01);
}

// By ASCE 7 table 12.2-1, R and Cd are 2 and 2 for gypsum walls, and 6.5 and 4 for wood panels.
TEST(SiteOfTheUS, RAndCdAreOfTheSameWalls) {
  const RegionScope scope(REGION::USA);
  const LayoutSettings settings;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  WSeismicData& seismic = draft.site.seismic;
  seismic.R = seismic.Cd = {2, 2};
  ApplySite(GetSeismicRows(), draft, {.control = SiteForm::RNS, .text = "6.5"});
  EXPECT_EQ(seismic.Cd, (std::array<float, 2>{4, 2}));
  seismic.Cd[0] = 4.5f;  // entered by the user
  ApplySite(GetSeismicRows(), draft, {.control = SiteForm::RNS, .text = "2"});
  EXPECT_EQ(seismic.Cd[0], 4.5f);
}

// R and Cd follow from the chosen system, by ASCE 7 table 12.2-1.
TEST(SiteOfTheUS, FactorsFollowTheChosenSystem) {
  const RegionScope scope(REGION::USA);
  const LayoutSettings settings;
  WStructure house = MakeHouse();
  house.site.seismic.R = {6.5f, 6.5f};
  house.site.seismic.Cd = {4, 4};
  SiteDraft draft(house, settings);
  // The site counts as unchanged, although it names no structural system. Files of older programs have none.
  EXPECT_FALSE(FindSiteQuestions(draft).changed);
  const SiteRows rows = GetSeismicRows();
  const auto read = [&](int control) { return FindField(DescribeSite(rows, draft), control)->choices; };
  const auto getChosen = [&](int control) -> std::string {
    const auto list = read(control);
    return list->selected < 0 ? "" : list->texts.at(list->selected);
  };
  const auto choose = [&](int control, std::string_view start) {
    const auto list = read(control);
    const auto found = std::ranges::find_if(list->texts, [&](const auto& text) { return text.starts_with(start); });
    ASSERT_NE(found, list->texts.end()) << start;
    EXPECT_FALSE(ApplySite(rows, draft, {.control = control, .index = static_cast<int>(found - list->texts.begin())}));
  };
  const auto isChecked = [&](int control) { return *FindField(DescribeSite(rows, draft), control)->checked; };
  using Factors = std::array<float, 2>;
  const WSeismicData& seismic = draft.site.seismic;
  const char *wood = "Light-frame walls sheathed with wood structural panels",
             *others = "Light-frame walls with shear panels of all other materials";
  EXPECT_EQ(getChosen(SiteForm::Material), "Bearing wall systems");
  EXPECT_EQ(getChosen(SiteForm::System), wood);

  choose(SiteForm::System, "Ordinary reinforced masonry");
  EXPECT_EQ(seismic.R, (Factors{2, 2}));
  EXPECT_EQ(seismic.Cd, (Factors{1.75f, 1.75f}));
  choose(SiteForm::System, others);
  EXPECT_EQ(seismic.Cd, (Factors{2, 2}));
  // The two radio buttons for bearing walls and for building frames make the same choice as the
  // first two groups in the list of materials.
  choose(SiteForm::Material, "Building frame");
  EXPECT_TRUE(isChecked(SiteForm::BuildingFrame) && !isChecked(SiteForm::BearingWall));
  EXPECT_EQ(getChosen(SiteForm::System), others);
  EXPECT_EQ(seismic.R, (Factors{2.5f, 2.5f}));
  choose(SiteForm::System, wood);
  EXPECT_EQ(seismic.R, (Factors{7, 7}));
  ApplySite(rows, draft, {.control = SiteForm::BearingWall, .checked = true});
  EXPECT_EQ(getChosen(SiteForm::Material), "Bearing wall systems");
  EXPECT_EQ(seismic.R, (Factors{6.5f, 6.5f}));
  EXPECT_FALSE(FindSiteQuestions(draft).changed);  // the site is as it was at first

  choose(SiteForm::Material, "Moment-resisting");
  EXPECT_EQ(getChosen(SiteForm::System), "Special steel moment frames");
  EXPECT_EQ(seismic.R, (Factors{8, 8}));
  EXPECT_EQ(seismic.Cd, (Factors{5.5f, 5.5f}));
  EXPECT_FALSE(isChecked(SiteForm::BearingWall) || isChecked(SiteForm::BuildingFrame));
  // The structural system is stored with the site, and shown again after reading it.
  house.site = SaveAndRead(draft.GetResult());
  SiteDraft again(house, settings);
  EXPECT_EQ(FindField(DescribeSite(rows, again), SiteForm::System)->choices->selected, 0);
  ApplySite(rows, draft, {.control = SiteForm::BearingWall, .checked = true});
  EXPECT_EQ(seismic.R, (Factors{6.5f, 6.5f}));
  // A factor R that the user has typed belongs to no structural system, so the form no longer shows a system.
  ApplySite(rows, draft, {.control = SiteForm::RNS, .text = "5.5"});
  EXPECT_EQ(getChosen(SiteForm::System), "");
  EXPECT_EQ(getChosen(SiteForm::Material), "Bearing wall systems");
}

// A building that has lost its upper storey can't have a weak storey. If the user had entered one,
// the form still lets him remove this entry.
TEST(SiteOfTheUS, IrregularitiesCanBeRemoved) {
  const RegionScope scope(REGION::USA);
  const LayoutSettings settings;
  WStructure house = MakeHouse();
  house.site.seismic.SetIrregularity(SiteIrregularity::WeakStorey, 0, true);
  SetLevelCount(house, 0, 1, StoreyDefaults());
  SiteDraft draft(house, settings);
  const int weakNorthSouth = SiteForm::Irregularities[4][0], weakEastWest = SiteForm::Irregularities[4][1];
  EXPECT_TRUE(FindField(DescribeSite(GetSeismicRows(), draft), weakNorthSouth)->enabled);
  EXPECT_FALSE(FindField(DescribeSite(GetSeismicRows(), draft), weakEastWest)->enabled);
}

// While the program calculates torsion from the forces, the user can't enter torsional irregularities.
TEST(SiteOfTheUS, AsksForTorsionOnlyWhereTheProgramDoesNotFindIt) {
  const RegionScope scope(REGION::USA);
  const LayoutSettings settings;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  const SiteRows rows = GetSeismicRows();
  for (const bool byProgram : {true, false}) {
    ApplySite(rows, draft, {.control = SiteForm::TorsionByProgram, .checked = byProgram});
    for (const int type : {0, 1})
      EXPECT_EQ(FindField(DescribeSite(rows, draft), SiteForm::Irregularities[type][0])->enabled, !byProgram) << type;
  }
}

// From NBC 2020 on, the accelerations of the code are those of one site class. If the user has typed other values, the
// program asks whether they also hold for a newly chosen site class.
TEST(SiteInCanada, KeepsTypedAccelerationsIfTheUserSaysSo) {
  const RegionScope scope(REGION::Canada);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Tolvane);
  const TolvaneTexts texts;
  LayoutSettings settings;
  settings.design.nbcEdition = 2020;
  WStructure house = MakeHouse();
  ApplySiteDefaults(house.site, settings, true);
  const SiteRows rows = GetSeismicRows();
  const float byTable = house.site.seismic.acceleration[0];
  ASSERT_GT(byTable, 0);
  const struct {
    const char* typed;
    // Answers to the question whether typed accelerations also hold for a newly chosen site class. If the user keeps
    // them, the program asks again when he returns to the first site class.
    std::vector<Answer> answers;
    float ofOther, back;
  } cases[] = {{"", {}, 0, byTable},
               {"1.5", {Answer::Yes, Answer::Yes}, 1.5f, 1.5f},
               {"1.5", {Answer::Yes, Answer::No}, 1.5f, byTable},
               {"1.5", {Answer::No}, 0, byTable}};
  for (const auto& [typed, answers, ofOther, back] : cases) {
    SiteDraft draft(house, settings);
    const SiteClass first = draft.site.seismic.siteClass, other = first == SiteClass::C ? SiteClass::B : SiteClass::C;
    if (*typed) ASSERT_FALSE(ApplySite(rows, draft, {.control = SiteForm::Sa02, .text = typed}));
    size_t asked = 0;
    for (const auto& [soil, expected] : {std::pair(other, ofOther), {first, back}}) {
      const ScriptedUser user{asked < answers.size() ? answers[asked] : Answer::Cancel};
      ASSERT_FALSE(ApplySite(rows, draft, {.control = SiteForm::SiteClass, .index = static_cast<int>(soil)}));
      asked += user.asked.size();
      EXPECT_FLOAT_EQ(draft.site.seismic.acceleration[0], expected) << typed;
    }
    EXPECT_EQ(asked, answers.size());
  }
}

// A value of Fv that was entered for one soil doesn't hold for another, though that soil needs an entry too.
TEST(SiteOfTheUS, AnEnteredFvAppliesToItsSoilOnly) {
  const RegionScope scope(REGION::USA);
  const LayoutSettings settings;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  const SiteRows rows = GetSeismicRows();
  const auto enter = [&](int control, const char* text) { ApplySite(rows, draft, {.control = control, .text = text}); };
  const auto choose = [&](SiteClass soil) {
    ApplySite(rows, draft, {.control = SiteForm::SiteClass, .index = static_cast<int>(soil)});
  };
  ApplySite(rows, draft, {.control = SiteForm::PeriodByProgram, .checked = false});
  enter(SiteForm::PeriodNS, "5");
  enter(SiteForm::Sa10, "0.4");
  choose(SiteClass::F);
  enter(SiteForm::Fa, "1");
  enter(SiteForm::Fv, "1");
  choose(SiteClass::E);
  EXPECT_TRUE(draft.site.seismic.enteredFv);
  EXPECT_FLOAT_EQ(draft.site.seismic.Fv, 2.4f);  // ASCE 7 table 11.4-2, until the user enters another value
}

// The code has no Fv for soft soil and long periods, so the user can always enter it, even after an entry about wind.
TEST(SiteOfTheUS, FvOfSoftSoilCanAlwaysBeEntered) {
  const RegionScope scope(REGION::USA);
  const LayoutSettings settings;
  const WStructure house = MakeHouse();
  SiteDraft draft(house, settings);
  const SiteRows rows = GetSeismicRows();
  ApplySite(rows, draft, {.control = SiteForm::PeriodByProgram, .checked = false});
  ApplySite(rows, draft, {.control = SiteForm::PeriodNS, .text = "5"});
  ApplySite(rows, draft, {.control = SiteForm::SiteClass, .index = static_cast<int>(SiteClass::E)});
  const auto canEnter = [&] { return FindField(DescribeSite(rows, draft), SiteForm::Fv)->IsOffered(); };
  EXPECT_TRUE(canEnter());
  ApplySite(GetWindRows(), draft, {.control = SiteForm::ServiceSpeed, .text = "90"});
  EXPECT_TRUE(canEnter());
}

// The program that only generates loads asks for the seismic zone and the soil.
TEST(SiteByUbc, AsksForTheZoneAndTheSoil) {
  const RegionScope scope(REGION::USA);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  const TolvaneTexts texts;
  LayoutSettings settings;
  settings.design.SetCode(LateralCode::UBC);
  WStructure house = MakeHouse();
  ApplySiteDefaults(house.site, settings, true);
  SiteDraft draft(house, settings);
  const SiteRows rows = GetSeismicRows();
  const auto find = [&](int control) { return *FindField(DescribeSite(rows, draft), control); };
  EXPECT_FALSE(find(SiteForm::Sa02).shown);
  EXPECT_TRUE(find(SiteForm::SourceDistance).IsOffered());
  EXPECT_EQ(ApplySite(rows, draft, {.control = SiteForm::Zone, .index = 4}), std::nullopt);
  EXPECT_FALSE(find(SiteForm::SourceDistance).enabled);  // only faults in the strongest zone count
  EXPECT_EQ(find(SiteForm::Ca).text, "0.36");            // UBC table 16-Q, zone 3 on soil D
  ApplySite(rows, draft, {.control = SiteForm::SiteClass, .index = static_cast<int>(SiteClass::F)});
  EXPECT_TRUE(FindSiteQuestions(draft).missingCoefficients);
  for (const int control : {SiteForm::Ca, SiteForm::Cv}) ApplySite(rows, draft, {.control = control, .text = "0.5"});
  EXPECT_FALSE(FindSiteQuestions(draft).missingCoefficients);
}

INSTANTIATE_TEST_SUITE_P(Editions, SiteEntries,
                         testing::Values(std::pair(REGION::USA, -1), std::pair(REGION::Canada, 2010),
                                         std::pair(REGION::Canada, 2015), std::pair(REGION::Canada, 2020)));

}  // namespace
