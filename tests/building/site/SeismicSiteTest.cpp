#include <gtest/gtest.h>

#include "building/site/ChosenSystem.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteTables.h"
#include "building/site/SiteTexts.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr int northSouth = 0;

LayoutDesignSettings OfEdition(int year) {
  LayoutDesignSettings settings;
  settings.nbcEdition = year;
  settings.logLogSpectrum = false;
  return settings;
}

WBuildingSite MakeSite(SiteClass siteClass, const std::array<float, 5>& acceleration) {
  WBuildingSite site;
  site.seismic.siteClass = siteClass;
  site.seismic.acceleration = acceleration;
  return site;
}

// ASCE 7-16: class D, Ss 0.75 and S1 0.4 give Fa 1.2, Fv 1.9, SDS 0.6, SD1 0.507.
TEST(SeismicSite, TheDefaultUsSiteIsInCategoryD) {
  RegionScope us(REGION::USA);
  WBuildingSite site;
  site.seismic.Fa = *GetSiteFa(SiteClass::D, 0.75f, {});
  site.seismic.Fv = *GetSiteFv(SiteClass::D, 0.4f, {});
  const LayoutDesignSettings settings;
  const WSeismicSite seismic(site, settings);
  EXPECT_FLOAT_EQ(site.seismic.Fa, 1.2f);
  EXPECT_FLOAT_EQ(site.seismic.Fv, 1.9f);
  EXPECT_NEAR(seismic.GetUnlimitedSDS(), 0.600, 1e-5);
  EXPECT_NEAR(seismic.GetSD1(), 0.507, 0.001);
  EXPECT_NEAR(seismic.GetSD1() / seismic.GetUnlimitedSDS(), 0.844, 0.001);
  EXPECT_EQ(seismic.GetCategoryText(), "D");
}

TEST(SeismicSite, HasTheDesignCategoriesOfTheUS) {
  RegionScope us(REGION::USA);
  const struct {
    float Ss, S1;
    Importance importance;
    const char* category;
  } cases[] = {{0.2f, 0.05f, Importance::Normal, "A"},       {0.3f, 0.05f, Importance::Normal, "B"},
               {0.3f, 0.05f, Importance::PostDisaster, "C"}, {0.2f, 0.25f, Importance::Normal, "C"},
               {0.2f, 0.25f, Importance::PostDisaster, "D"}, {2, 0.8f, Importance::High, "E"},
               {2, 0.8f, Importance::PostDisaster, "F"}};
  const LayoutDesignSettings settings;
  for (const auto& c : cases) {
    WBuildingSite site = MakeSite(SiteClass::B, {c.Ss, 0, c.S1, 0, 0});
    site.seismic.Fa = site.seismic.Fv = 1;
    site.general.importance = c.importance;
    EXPECT_EQ(WSeismicSite(site, settings).GetCategoryText(), c.category) << c.Ss << " " << c.S1;
  }
}

// ASCE 7 12.3.3.1: categories E and F forbid extreme torsion (2), and weak storeys with or without it (3). Category D
// only forbids extremely weak storeys (1).
TEST(SeismicSite, ForbidsIrregularitiesByCategory) {
  const RegionScope us(REGION::USA);
  using enum SiteIrregularity;
  constexpr float D = 0.4f, E = 0.8f;  // S1 in g, which decides about the category
  const std::tuple<float, std::vector<SiteIrregularity>, int> cases[] = {{D, {}, 0},
                                                                         {D, {ExtremeTorsional}, 0},
                                                                         {D, {WeakStorey}, 0},
                                                                         {D, {ExtremeWeakStorey}, 1},
                                                                         {E, {}, 0},
                                                                         {E, {Torsional}, 0},
                                                                         {E, {ExtremeTorsional}, 2},
                                                                         {E, {WeakStorey}, 3},
                                                                         {E, {ExtremeWeakStorey}, 3},
                                                                         {E, {ExtremeTorsional, WeakStorey}, 3},
                                                                         {E, {ExtremeTorsional, ExtremeWeakStorey}, 3}};
  const LayoutDesignSettings settings;
  for (const auto& [S1, entered, found] : cases) {
    WBuildingSite site = MakeSite(SiteClass::B, {0.9f, 0, S1, 0, 0});
    site.seismic.Fa = site.seismic.Fv = 1;
    site.seismic.irregularities = {};
    for (const SiteIrregularity each : entered) site.seismic.SetIrregularity(each);
    EXPECT_EQ(WSeismicSite(site, settings).GetIrregularityCase(), found) << &S1 - &std::get<0>(cases[0]);
  }
}

// NBC 4.1.8.4.(4): PGAref is 0.8 PGA if Sa(0.2) is less than twice PGA, otherwise PGA.
TEST(SeismicSite, HasAReferenceAcceleration) {
  const RegionScope canada(REGION::Canada);
  const LayoutDesignSettings settings = OfEdition(2015);
  for (const auto& [PGA, reference] : {std::pair{0.4f, 0.4f}, {0.5f, 0.5f}, {0.51f, 0.408f}}) {
    WBuildingSite site = MakeSite(SiteClass::C, {1, 0.8f, 0.4f, 0.2f, 0.025f});
    site.seismic.PGA = PGA;
    EXPECT_FLOAT_EQ(WSeismicSite(site, settings).GetPGAref(), reference);
  }
}

TEST(SeismicSite, HasTheUsualFactorsOfItsCode) {
  const RegionScope us(REGION::USA);
  for (const auto& [code, R, Ro] :
       {std::tuple(LateralCode::NBC, 3.0f, 1.7f), {LateralCode::UBC, 5.5f, 1.0f}, {LateralCode::US, 6.5f, 1.0f}}) {
    WBuildingSite site;
    site.designCode = code;
    site.wind.method = WWindMethod::AsceGeneral;
    EXPECT_FLOAT_EQ(GetDefaultR(site), R);
    EXPECT_FLOAT_EQ(GetDefaultRo(site), Ro);
  }
  EXPECT_FALSE(GetUbcCoefficient(UbcCoefficient::Ca, 99, SiteClass::C));
}

// ASCE 7 table 12.2-1: R and Cd of light-frame walls with wood panels. UBC has no Cd.
TEST(SeismicSite, AUsSystemIsRecognisedByItsFactors) {
  const RegionScope us(REGION::USA);
  const std::tuple<LoadStandard, FrameSystem, float, float, bool> cases[] = {
      {LoadStandard::Asce7, FrameSystem::BearingWall, 6.5f, 4, true},
      {LoadStandard::Asce7, FrameSystem::BearingWall, 6.5f, 3, false},
      {LoadStandard::Asce7, FrameSystem::BuildingFrame, 7, 4.5f, true},
      {LoadStandard::UBC, FrameSystem::BearingWall, 5.5f, 0, true}};
  for (const auto& [standard, frame, R, Cd, known] : cases) {
    WSeismicData data;
    data.standard = standard;
    data.system = frame;
    data.R.fill(R);
    data.Cd.fill(Cd);
    const SeismicSystem* system = FindUSSystem(data);
    ASSERT_EQ(system != nullptr, known) << R << ' ' << Cd;
    if (known) EXPECT_EQ(system->group, static_cast<int>(frame));
  }
}

TEST(SeismicSite, HasSiteCoefficientsWithTheirExceptions) {
  RegionScope us(REGION::USA);
  EXPECT_FLOAT_EQ(*GetSiteFa(SiteClass::E, 1, {}), 1.2f);  // from Ss 1 on, class E has the coefficient of class C
  EXPECT_FLOAT_EQ(*GetSiteFa(SiteClass::D, 1.5f, {.classD = true}), 1.2f);
  EXPECT_FLOAT_EQ(*GetSiteFa(SiteClass::D, 1.5f, {}), 1);
  EXPECT_FLOAT_EQ(*GetSiteFv(SiteClass::B, 0.3f, {.classB = true}), 1);
  EXPECT_FALSE(GetSiteFa(SiteClass::F, 1, {}));
}

// If the rock shakes more strongly, the soil on it never shakes less. Checked for
// each class that the tables have values for.
TEST(SeismicSite, StrongerEarthquakesNeverShakeSoilLess) {
  RegionScope us(REGION::USA);
  for (const SiteClass soil : {SiteClass::A, SiteClass::B, SiteClass::C, SiteClass::D, SiteClass::E}) {
    float strongest = 0;
    for (int hundredths = 10; hundredths <= 200; ++hundredths) {
      const float Ss = static_cast<float>(hundredths) / 100, shaken = Ss * *GetSiteFa(soil, Ss, {});
      EXPECT_GE(shaken, strongest) << static_cast<int>(soil) << " " << Ss;
      strongest = std::max(strongest, shaken);
    }
  }
}

// NBC 2015: Sa(0.2) / PGA = 0.4 / 0.25 is below 2, so PGAref is 0.8 x 0.25.
TEST(SeismicSite, HasTheSpectraOfThreeEditions) {
  RegionScope canada(REGION::Canada);
  WBuildingSite site = MakeSite(SiteClass::D, {0.4f, 0.3f, 0.2f, 0.1f, 0.05f});
  site.seismic.PGA = 0.25f;
  const LayoutDesignSettings of2010 = OfEdition(2010), of2015 = OfEdition(2015), of2020 = OfEdition(2020);
  const WSeismicSite in2015(site, of2015);
  EXPECT_FLOAT_EQ(in2015.GetPGAref(), 0.2f);
  EXPECT_FLOAT_EQ(in2015.GetSiteCoefficient(0), 1.09f);
  EXPECT_NEAR(in2015.GetDesignSpectrum().GetAt(0.2f), 1.09 * 0.4, 1e-5);

  site.seismic.acceleration = {0.5f, 0.6f, 0.4f, 0.2f, 0.1f};
  const DesignSpectrum in2020 = WSeismicSite(site, of2020).GetDesignSpectrum();
  EXPECT_FLOAT_EQ(in2020.GetAt(0.1f), 0.6f);
  EXPECT_FLOAT_EQ(in2020.GetAt(7), 0.1f);
  EXPECT_NEAR(in2020.GetAt(0.75f), 0.5, 1e-5);

  site.seismic.Fa = site.seismic.Fv = 1;
  EXPECT_FLOAT_EQ(WSeismicSite(site, of2010).GetDesignSpectrum().GetAt(0.5f), 0.5f);
}

TEST(SeismicSite, HigherModesAreInterpolatedBetweenPeriods) {
  RegionScope canada(REGION::Canada);
  const WBuildingSite site = MakeSite(SiteClass::C, {1, 0.8f, 0.4f, 0.2f, 0.025f});  // S(0.2) / S(5.0) = 40
  const LayoutDesignSettings settings = OfEdition(2020);
  const WSeismicSite seismic(site, settings);
  // Between two periods, Mv x S is interpolated. Mv of walls is 1.25 at 1 s and 1.85 at 2 s. S is
  // 0.4 at 1 s, 0.3 at 1.5 s and 0.2 at 2 s.
  EXPECT_NEAR(seismic.GetMv(1.5f, 3), (0.4 * 1.25 + 0.2 * 1.85) / 2 / 0.3, 1e-4);
  EXPECT_FLOAT_EQ(seismic.GetMv(3, 4), 1.85f);  // beyond 2 s, systems other than walls keep the Mv of 2 s
  EXPECT_FLOAT_EQ(seismic.GetMv(0.3f, 3), 1);
  EXPECT_NEAR(seismic.GetJ(1, 3), 0.59, 1e-5);
  // The period of walls counts up to 4 s. Before 2015, Mv of walls is 1.6 from 4 s on.
  EXPECT_FLOAT_EQ(seismic.GetMv(4.5f, 3), seismic.GetMv(4, 3));
  EXPECT_FLOAT_EQ(WSeismicSite(site, OfEdition(2010)).GetMv(4.5f, 3), 1.6f);
  EXPECT_FLOAT_EQ(WSeismicSite(site, OfEdition(2010)).GetMv(3, 4), 1.2f);  // other systems keep the Mv of 2 s then, too
}

TEST(SeismicSite, TheFrequentEarthquakeHasItsOwnFactors) {
  RegionScope canada(REGION::Canada);
  const WBuildingSite site;
  const LayoutDesignSettings settings = OfEdition(2020);
  const WSeismicSite frequent(site, settings, SeismicRun::Frequent);
  EXPECT_FLOAT_EQ(frequent.GetRd(northSouth), 1.3f);
  EXPECT_FLOAT_EQ(frequent.GetSpectralValue(0), 0.634f);
  EXPECT_FLOAT_EQ(WSeismicSite(site, settings).GetRd(northSouth), 3);
}

// In files, the number of the first system in the table, the ductile steel frame, also means that no system is chosen.
// Only its factors Rd 5.0 and Ro 1.5 show that the user has chosen it.
TEST(SeismicSite, AChosenSystemIsRecognisedByItsFactors) {
  RegionScope canada(REGION::Canada);
  const struct {
    float Rd, Ro;
    int material;
  } cases[] = {{3, 1.7f, CanadianSystem::Timber}, {5, 1.5f, CanadianSystem::Steel}, {4, 1.5f, CanadianSystem::Steel}};
  for (const auto& c : cases) {
    WSeismicData data;
    data.R.fill(c.Rd);
    data.overstrength.fill(c.Ro);
    EXPECT_EQ(GetChosenSystem(data).material, c.material) << c.Rd;
  }
}

TEST(SeismicSite, HasHeightLimitsByHazard) {
  RegionScope canada(REGION::Canada);
  const SeismicSystem* panels = FindSeismicSystem(LateralCode::NBC, CanadianSystem::Timber, CanadianSystem::WoodPanels);
  ASSERT_NE(panels, nullptr);
  EXPECT_FLOAT_EQ(panels->R, 3);
  const LayoutDesignSettings settings = OfEdition(2020);
  const struct {
    float Sa02, Sa10, limit;
  } cases[] = {{0.1f, 0.05f, NoHeightLimit}, {0.5f, 0.1f, 30000}, {0.8f, 0.1f, 20000}, {0.1f, 0.4f, 20000}};
  for (const auto& c : cases) {
    const WBuildingSite site = MakeSite(SiteClass::C, {c.Sa02, 0, c.Sa10, 0, 0});
    EXPECT_FLOAT_EQ(WSeismicSite(site, settings).GetHeightLimit(*panels), c.limit) << c.Sa02;
  }
  // Before 2020 the limit of strong earthquakes also applies if Ie Fv Sa(1.0) is above 0.3.
  WBuildingSite soft = MakeSite(SiteClass::C, {0.5f, 0, 0.25f, 0, 0});
  soft.seismic.Fa = 1;
  soft.seismic.Fv = 1.3f;
  EXPECT_FLOAT_EQ(WSeismicSite(soft, settings).GetHeightLimit(*panels), 30000);
  EXPECT_FLOAT_EQ(WSeismicSite(soft, OfEdition(2010)).GetHeightLimit(*panels), 20000);
  WBuildingSite school = MakeSite(SiteClass::C, {0.5f, 0, 0.1f, 0, 0});
  school.general.importance = Importance::High;  // limits conventional steel structures only
  EXPECT_FLOAT_EQ(WSeismicSite(school, settings).GetHeightLimit(*panels), 30000);
  const WBuildingSite strong = MakeSite(SiteClass::C, {0.8f, 0, 0.1f, 0, 0});
  const WSeismicSite site(strong, settings);
  EXPECT_TRUE(site.CheckHeightLimit(20000, *panels).within);
  EXPECT_FALSE(site.CheckHeightLimit(20250, *panels).within);
  EXPECT_FALSE(site.CheckHeightLimit(1, *FindSeismicSystem(LateralCode::NBC, 3, 4)).within);  // unreinforced masonry
}

TEST(SeismicSite, APlaceHasTheHazardValuesOfItsEdition) {
  RegionScope canada(REGION::Canada);
  const LocationIndex vancouver = FindLocation("Vancouver (City Hall)"),
                      montreal = FindLocation("Montréal (City Hall)");
  WBuildingSite site;
  FollowLocation(site, vancouver, 2015);
  EXPECT_FLOAT_EQ(site.wind.pressure, 0.45f);
  EXPECT_FLOAT_EQ(site.seismic.acceleration[0], 0.848f);
  EXPECT_FLOAT_EQ(site.seismic.PGA, 0.369f);
  FollowLocation(site, vancouver, 2020);
  EXPECT_FLOAT_EQ(site.seismic.acceleration[0], 1.15f);
  FollowLocation(site, montreal, 2020);
  EXPECT_FLOAT_EQ(site.seismic.acceleration[0], 0.802f);
  FollowLocation(site, FindLocation("Abbotsford"), 2020);  // the program knows no accelerations here
  EXPECT_EQ(site.seismic.acceleration, WSeismicData::ByPeriod());
}

TEST(SeismicSite, HasTheNearSourceFactorsOfTheUbc) {
  RegionScope us(REGION::USA);
  WBuildingSite site = MakeSite(SiteClass::C, {});
  site.seismic.sourceDistance = ToInternalLength(2, Metric, Scale::Kilometre);
  const LayoutDesignSettings settings;
  EXPECT_NEAR(*WSeismicSite(site, settings).GetCa(), 0.6, 1e-5);
  site.seismic.siteClass = SiteClass::F;
  site.seismic.Ca = 0.5f;
  site.seismic.Cv = 0;
  EXPECT_EQ(WSeismicSite(site, settings).GetCa(), 0.5f);  // the entered Ca counts, whatever the distance from the fault
  EXPECT_EQ(WSeismicSite(site, settings).GetCv(), std::nullopt);
}

TEST(SeismicSite, KeepsIrregularitiesForEachDirection) {
  RegionScope us(REGION::USA);
  WSeismicData data;
  data.SetIrregularity(SiteIrregularity::Torsional, 0);
  data.SetIrregularity(SiteIrregularity::ExtremeTorsional);
  EXPECT_FALSE(data.HasIrregularity(SiteIrregularity::Torsional));
  data.SetIrregularity(SiteIrregularity::WeakStorey);
  EXPECT_TRUE(data.HasIrregularity(SiteIrregularity::ExtremeTorsional));
  data.irregularities = {0, static_cast<uint16_t>(SiteIrregularity::Torsional)};
  EXPECT_TRUE(data.HasIrregularity(SiteIrregularity::Torsional)) << "one direction suffices";
  EXPECT_EQ(GetIrregularityReport(data),
            "SFRS = Bearing wall structure\nIrregular\nHorizontal Irregularities:\n\t1a Torsional (E-W)");
}

TEST(WindSite, HasFactorsOfElevationAndImportance) {
  EXPECT_NEAR(GetElevationFactor(2500), 0.915, 1e-5);
  EXPECT_NEAR(GetElevationFactor(-100), 1.00363, 1e-5);
  EXPECT_NEAR(GetElevationFactor(7000), 0.77616, 1e-4);
  EXPECT_FLOAT_EQ(GetWindImportance(Importance::PostDisaster, LimitState::Ultimate), 1.25f);
  EXPECT_EQ(ClassifyNaturalFrequency(0.25f, 2010), WindSensitivity::Dynamic);
  EXPECT_EQ(ClassifyNaturalFrequency(0.25f, 2015), WindSensitivity::VeryDynamic);
  RegionScope us(REGION::USA);
  EXPECT_NEAR(WWindData().speed, 2288, 0.1);  // 130 mph in inches per second
}

// ASCE 7-16 26.10.2: the velocity pressure is 0.00256 Ke times other factors. At 5000 ft, Ke is 0.83. In older files,
// the stored constant already includes Ke.
TEST(WindSite, TheElevationFactorOfOlderFilesCountsOnce) {
  const RegionScope region(REGION::USA);
  WBuildingSite site;
  site.wind.groundElevation = 5000;
  site.wind.pressureConstant = 0.00212f;
  FollowCodesOfToday(site, {});
  EXPECT_NEAR(site.wind.pressureConstant * site.wind.elevationFactor, 0.00256f * 0.83f, 1e-7f);
}

// Damaged files may hold impossible wind speeds. These must neither reduce the uplift nor lead to invalid numbers.
TEST(WindSite, ImpossibleServiceWindsDoNotReduceUplift) {
  WWindData wind;
  for (const auto& [service, design, ratio] : std::vector<std::array<float, 3>>{
           {50, 100, 0.25f}, {0, 100, 1}, {100, 0, 1}, {0, 0, 1}, {1e30f, 100, 1}, {100, 1e-30f, 1}}) {
    wind.serviceSpeed = service;
    wind.speed = design;
    EXPECT_FLOAT_EQ(wind.GetSpeedRatio(), ratio) << service << " " << design;
  }
}

}  // namespace
