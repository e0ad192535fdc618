#include <gtest/gtest.h>

#include "building/site/FollowSite.h"
#include "common/units/RegionScope.h"

namespace {

struct Draft {
  LayoutDesignSettings settings;
  SiteFacts facts;
  WBuildingSite site;
  LocationIndex location = {};

  explicit Draft(int nbcEdition = -1) {
    settings.nbcEdition = nbcEdition;
    facts.directions[0] = {.planDimension = 400, .approximatePeriod = 0.21234f, .periodLimit = 0.3f};
    facts.directions[1] = {.planDimension = 600, .approximatePeriod = 0.21234f, .periodLimit = 0.3f};
  }
  WBuildingSite& Change(SiteEntry entry) {
    FollowSite(site, entry, {settings, facts, location});
    return site;
  }
};

TEST(SiteData, IsAppliedToABuildingInTheUS) {
  RegionScope us(REGION::USA);
  Draft draft;
  WSeismicData& seismic = draft.site.seismic;
  draft.Change(SiteEntry::Accelerations);
  EXPECT_FLOAT_EQ(seismic.Fv, 1.9f);

  seismic.R = {6.5f, 2};
  seismic.system = FrameSystem::BuildingFrame;
  draft.Change(SiteEntry::System);
  EXPECT_EQ(seismic.R, (std::array<float, 2>{7, 2.5f}));
  EXPECT_EQ(seismic.Cd, (std::array<float, 2>{4.5f, 2.5f}));

  // UBC 1997 table 16-N has R for wood panels and for other materials, in building frames and in bearing walls.
  draft.settings.seismicStandard = seismic.standard = LoadStandard::UBC;
  seismic.R = {5.5f, 4.5f};
  draft.Change(SiteEntry::System);
  EXPECT_EQ(seismic.R, (std::array<float, 2>{6.5f, 5}));
  seismic.system = FrameSystem::BearingWall;
  draft.Change(SiteEntry::System);
  EXPECT_EQ(seismic.R, (std::array<float, 2>{5.5f, 4.5f}));
  draft.settings.seismicStandard = seismic.standard = LoadStandard::Asce7;

  draft.Change(SiteEntry::Period);
  EXPECT_FLOAT_EQ(seismic.period[0], 0.2123f);
  seismic.periodByProgram = false;
  seismic.period = {0.5f, 0.25f};
  EXPECT_TRUE(CapPeriods(seismic, draft.facts));
  EXPECT_EQ(seismic.period, (std::array<float, 2>{0.3f, 0.25f}));

  draft.site.wind.flexible = true;
  EXPECT_FLOAT_EQ(draft.Change(SiteEntry::FlexibleBuilding).wind.eccentricity[1], 90);

  // In soft soil, and with a period above 1.5 Fv S1 / (Fa Ss), the user has to enter the site coefficient Fv.
  seismic.siteClass = SiteClass::E;
  seismic.acceleration = {1.5f, 0, 0.2f, 0, 0};
  seismic.period = {2, 2};
  draft.Change(SiteEntry::SiteClass);
  EXPECT_TRUE(seismic.enteredFv);
  EXPECT_FALSE(seismic.enteredFa);
  seismic.siteClass = SiteClass::F;
  draft.Change(SiteEntry::SiteClass);
  EXPECT_TRUE(seismic.enteredFa);
  EXPECT_EQ(seismic.Fa, 0);
  // If the user chooses another soil, the program takes the site coefficients from the tables again.
  const WBuildingSite before = draft.site;
  seismic.siteClass = SiteClass::D;
  ReleaseCoefficients(draft.site, before, draft.settings);
  draft.Change(SiteEntry::SiteClass);
  EXPECT_FLOAT_EQ(seismic.Fa, 1);
  EXPECT_FLOAT_EQ(seismic.Fv, 2.2f);
}

// NBC 4.1.8.23 of 2020: important buildings are designed for a second, more frequent earthquake, if earthquakes are
// strong.
TEST(SiteData, OffersTheFrequentEarthquakeSince2020) {
  for (const auto& [region, edition, offered] :
       {std::tuple(REGION::Canada, 2015, false), {REGION::Canada, 2020, true}, {REGION::USA, 2020, false}}) {
    const RegionScope country(region);
    Draft draft(edition);
    draft.site.general.importance = Importance::PostDisaster;
    draft.site.seismic.acceleration.fill(1);
    EXPECT_EQ(OffersFrequentRun(draft.site, draft.settings), offered) << edition;
  }
}

// ASCE 7 27.3.5: the eccentricity of wind on flexible buildings is shown as 15 % of the width, unless the user entered
// one.
TEST(SiteData, KeepsAnEnteredEccentricityOfWind) {
  const RegionScope us(REGION::USA);
  const Draft draft;
  for (const bool flexible : {true, false}) {
    WWindData wind;
    wind.flexible = flexible;
    wind.eccentricity = {100, 0};
    ShowEccentricity(wind, draft.facts);
    EXPECT_EQ(wind.eccentricity, (std::array<float, 2>{100, flexible ? 90.0f : 0}));
  }
}

TEST(SiteData, IsAppliedToABuildingInCanada) {
  RegionScope canada(REGION::Canada);
  Draft draft(2020);
  draft.location = FindLocation("Vancouver (City Hall)");
  draft.site.general.importance = Importance::PostDisaster;
  draft.Change(SiteEntry::Location);
  draft.Change(SiteEntry::Importance);
  WSeismicData& seismic = draft.site.seismic;
  EXPECT_FLOAT_EQ(seismic.Ie, 1.5f);
  EXPECT_FLOAT_EQ(draft.site.wind.importanceFactor, 1.25f);
  EXPECT_EQ(WSeismicSite(draft.site, draft.settings).GetCategoryText(), "SC4");
  // The program chooses the design earthquake first. For the frequent one, the user has to enter the accelerations.
  EXPECT_EQ(seismic.chosenRun, SeismicRun::Design);
  EXPECT_EQ(seismic.frequentAcceleration[0], 0);
  EXPECT_TRUE(OffersFrequentRun(draft.site, draft.settings));
  seismic.chosenRun = SeismicRun::Frequent;
  EXPECT_EQ(draft.Change(SiteEntry::Accelerations).seismic.chosenRun, SeismicRun::Frequent);
  draft.site.general.importance = Importance::Normal;
  EXPECT_EQ(draft.Change(SiteEntry::Importance).seismic.chosenRun, SeismicRun::Design);

  // The frequent earthquake of a hospital is rarer than that of a school, and so stronger. If a school becomes a
  // hospital, the program removes the accelerations that the user entered for the school.
  seismic.frequentAcceleration = {0.3f, 0.3f, 0.2f, 0.1f, 0.04f};
  for (const Importance importance : {Importance::High, Importance::PostDisaster}) {
    const WBuildingSite before = draft.site;
    draft.site.general.importance = importance;
    ReleaseCoefficients(draft.site, before, draft.settings);
    EXPECT_EQ(seismic.frequentAcceleration[0], importance == Importance::High ? 0.3f : 0);
  }
  draft.site.general.importance = Importance::Normal;
  draft.Change(SiteEntry::Importance);

  // The seismic category depends on the design earthquake, not on the frequent one.
  seismic.frequentAcceleration = {0.1f, 0.1f, 0.05f, 0.02f, 0.01f};
  EXPECT_EQ(WSeismicSite(draft.site, draft.settings, SeismicRun::Frequent).GetDesignCategory(), 4);

  seismic.siteClass = SiteClass::C;  // the program has no accelerations for this soil class
  EXPECT_EQ(draft.Change(SiteEntry::SiteClass).seismic.acceleration[0], 0);
  draft.location = FindLocation("Sherbrooke");
  EXPECT_FLOAT_EQ(draft.Change(SiteEntry::Location).seismic.acceleration[1], 0.272f);
  seismic.siteClass = SiteClass::E;
  EXPECT_FLOAT_EQ(draft.Change(SiteEntry::SiteClass).seismic.acceleration[4], 0.0466f);
  seismic.material = CanadianSystem::Timber;
  seismic.systemRow = CanadianSystem::WoodAndGypsum;
  seismic.period = {};
  EXPECT_FLOAT_EQ(draft.Change(SiteEntry::System).seismic.R[1], 2);
  EXPECT_FLOAT_EQ(seismic.period[0], 0.2123f);  // each system has its own period

  // Coefficients that were entered for the soil of another place, or come from
  // an older file, don't count for this place.
  seismic.F.fill(1);
  seismic.siteClass = SiteClass::F;
  EXPECT_EQ(draft.Change(SiteEntry::SiteClass).seismic.F, WSeismicData::ByPeriod());
}

}  // namespace
