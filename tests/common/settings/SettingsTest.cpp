#include <gtest/gtest.h>

#include "common/settings/ViewOptions.h"
#include "common/settings/WSSettings.h"
#include "common/units/RegionScope.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "platform/core/Profile.h"

namespace {

template <class Settings>
Settings ThroughProfile(const Settings& settings) {
  Profile profile("/nowhere.ini");
  settings.SaveToProfile(profile);
  Settings read;
  read.LoadFromProfile(profile);
  return read;
}

template <class Settings>
Settings ThroughArchive(Settings settings) {
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  settings.Serialize(storing);
  CArchive loading{std::span<const uint8_t>(bytes)};
  Settings read;
  read.Serialize(loading);
  EXPECT_EQ(loading.GetRemaining(), 0u);
  return read;
}

class SettingsInRegion : public testing::TestWithParam<REGION> {
 protected:
  RegionScope region_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Regions, SettingsInRegion, testing::Values(REGION::Canada, REGION::USA));

TEST_P(SettingsInRegion, GravitySettingsAreReadAsStoredInProfileAndDocument) {
  WGravityDesignSettings settings;
  settings.LuZeroMoment = true;
  settings.SpanType = 1;
  settings.BendRatio = 0.25f;
  settings.TotalDeflectionFactor = 1.125f;
  settings.OmitSecondaryMoment = IsCanada();
  settings.Procedure = IsUSA() ? DesignProcedure::LRFD : DesignProcedure::ASD;
  EXPECT_EQ(ThroughProfile(settings), settings);
  EXPECT_EQ(ThroughArchive(settings), settings);
}

TEST_P(SettingsInRegion, AnalysisAndFormatSettingsAreReadAsStoredInTheProfile) {
  WAnalysisSettings analysis;
  analysis.ManualSelfWeight = true;
  analysis.TwoSpanAreaSupport = true;
  analysis.TwoSpanAreaSupportRatio = 2.0f / 3;
  EXPECT_EQ(ThroughProfile(analysis), analysis);
  EXPECT_EQ(ThroughArchive(analysis).DurationFactors, analysis.DurationFactors);

  WFormatSettings format;
  format.ForceUnits = Scale::Kip;
  format.FontSizes[1][0] = 14;
  EXPECT_EQ(ThroughProfile(format), format);
}

TEST(Settings, SettingsOfOlderDocumentsAreRead) {
  RegionScope usa(REGION::USA);
  WGravityDesignSettings settings;
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  settings.Serialize(storing);
  CArchive loading{std::span<const uint8_t>(bytes)};
  loading.context.schemas["WSavedGravityDesignSettings"] = 25;
  EXPECT_THROW(settings.Serialize(loading), ArchiveError);

  // A document of the first schema. It has 13 values; later schemas no longer have
  // three of the floats and two of the integers.
  std::vector<uint8_t> old(13 * 4, 0);
  CArchive first{std::span<const uint8_t>(old)};
  first.context.schemas["WSavedGravityDesignSettings"] = 0;
  WGravityDesignSettings read;
  read.Serialize(first);
  EXPECT_EQ(first.GetRemaining(), 0u);
  EXPECT_TRUE(read.LegacyBuiltupKL);
  EXPECT_FALSE(read.BuiltupSinglePlyKL);
  EXPECT_EQ(read.ASCEEdition, 2016);

  read.BuiltupSinglePlyKL = true;  // as if the user changed this setting
  std::vector<uint8_t> saved;
  CArchive saving(saved);
  read.Serialize(saving);
  EXPECT_TRUE(read.BuiltupSinglePlyKL);
}

TEST(Settings, OldAndImpossibleProfileValuesAreReplaced) {
  RegionScope usa(REGION::USA);
  Profile profile("/nowhere.ini");
  profile.Set("Startup", "LuZeroMoment", "1");  // wrong section, so it has no effect
  profile.Set("Startup", "Calculate KL", "0");  // older profiles have this setting in Startup, as an integer
  profile.Set("Gravity Design", "MinBearingLengthExterior", "0.1");
  profile.Set("Gravity Design", "MinBearingLengthInterior", "30");
  profile.Set("Definition", "TemperatureFactor", "100F<T<=125F");
  WGravityDesignSettings settings;
  settings.LoadFromProfile(profile);
  EXPECT_FALSE(settings.LuZeroMoment);
  EXPECT_FALSE(settings.CalculateKL);
  EXPECT_FLOAT_EQ(settings.MinBearingLengthExterior, 0.5f);
  EXPECT_FLOAT_EQ(settings.MinBearingLengthInterior, 12);
  EXPECT_EQ(settings.TemperatureFactor, 1);
}

TEST(Settings, ProfileWordsAreReadInAnyCaseAndUnknownOnesReported) {
  RegionScope usa(REGION::USA);
  ScriptedUser user;
  Profile profile("/nowhere.ini");
  profile.Set("Gravity Design", "FireRatingCheck", "yes");
  profile.Set("Gravity Design", "DesignProcedure", "asd");
  profile.Set("Startup", "Mode", "column");
  profile.Set("Analysis", "CD_Live", "99");
  profile.Set("Gravity Design", "BendRatio", "half");
  profile.Set("Format", "Unit System", "SI");
  WSSettings settings, expected;
  settings.LoadAllFromProfile(profile);
  expected.preferences.StartMode = DocumentKind::Column;
  EXPECT_EQ(settings, expected);
  ASSERT_EQ(user.asked.size(), 3u);
  EXPECT_NE(user.asked.back().text.find("CD_Live=99"), std::string::npos);
}

TEST(Settings, ADocumentWithAnImpossibleDurationFactorIsRefused) {
  RegionScope usa(REGION::USA);
  WAnalysisSettings settings;
  settings.DurationFactors[1] = 99;
  EXPECT_THROW(ThroughArchive(settings), ArchiveError);
}

TEST_P(SettingsInRegion, StoredSettingsAreReadWithoutAWarning) {
  ScriptedUser user;
  WSSettings settings, read;
  settings.project.Lines[3] = "Job 17";
  settings.notes.Notes[7] = {"Verify in field", true};
  settings.preferences.SaveMode = SaveBeforeRun::Never;
  settings.preferences.MuteVersionCheck = settings.preferences.SpanTableMode = true;
  settings.defaults.DeflectionLimits[DeflectionLimitRow::Live][DeflectionLimitColumn::RoofPanel] = 300;
  settings.defaults.DeflectionLimits[DeflectionLimitRow::Absolute][DeflectionLimitColumn::Beam] = 0.75f;
  settings.defaults.DeflectionLimits[DeflectionLimitRow::Absolute][DeflectionLimitColumn::FloorJoist] = 0.75f;
  Profile profile("/nowhere.ini");
  settings.SaveAllToProfile(profile);
  read.LoadAllFromProfile(profile);
  EXPECT_EQ(read, settings);
  EXPECT_EQ(ThroughArchive(settings.GetSaved()), settings.GetSaved());

  ConceptViewOptions view;
  view.GroupName = true;
  EXPECT_NEAR(ThroughProfile(view).WorkAreaX, IsCanada() ? 20000 : 720, 0.01);
  EXPECT_TRUE(ThroughProfile(view).GroupName);
  EXPECT_TRUE(user.asked.empty());
}

TEST(Settings, ADocumentChangesUnitsButNotTheUsersFormats) {
  RegionScope usa(REGION::USA);
  WSSettings application;
  WSSavedSettings document = application.GetSaved();
  document.format.UnitSystem = Metric;
  application.format.ForceUnits = Scale::Kip;
  const WSSettings joined = SettingsFor(application, document);
  EXPECT_EQ(joined.format.ForceUnits, Scale::Kip);
  {
    const AppliedSettings applied(joined);
    EXPECT_TRUE(IsMetric());
  }
  EXPECT_FALSE(IsMetric());
}

TEST(Settings, LoadDurationFactorsAreFixedInCanada) {
  RegionScope canada(REGION::Canada);
  Profile profile("/nowhere.ini");
  profile.Set("Analysis", "CD_Dead", "0.9");
  WAnalysisSettings settings;
  settings.LoadFromProfile(profile);
  EXPECT_FLOAT_EQ(settings.DurationFactors[0], 0.65f);
}

TEST(Settings, FormatsAreAppliedToTheProgram) {
  RegionScope usa(REGION::USA);
  WFormatSettings format;
  format.ForceUnits = Scale::Kip;
  format.Apply();
  EXPECT_EQ(Formats.ForcePrecision, 3);
  format.ForceUnits = Scale::Pound;
  format.Apply();
  EXPECT_EQ(Formats.ForcePrecision, 0);
  EXPECT_EQ(Formats.MomentScales.first, Scale::Pound);
}

}  // namespace
