// Checks the tables of the NBC for the loads on a building against a second copy.
#include <gtest/gtest.h>

#include "building/generation/wind/WindPressure.h"
#include "building/site/SiteTables.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "common/units/RegionScope.h"

namespace {
// NBC 2010 table 4.1.8.4.B, for Sa(0.2) of 0.25, 0.5, 0.75, 1 and 1.25. Rows: classes A to E.
constexpr double Fa[5][5] = {{0.7, 0.7, 0.8, 0.8, 0.8},
                             {0.8, 0.8, 0.9, 1, 1},
                             {1, 1, 1, 1, 1},
                             {1.3, 1.2, 1.1, 1.1, 1},
                             {2.1, 1.4, 1.1, 0.9, 0.9}};
// NBC 2010 table 4.1.8.4.C, for Sa(1.0) of 0.1 to 0.5.
constexpr double Fv[5][5] = {{0.5, 0.5, 0.5, 0.6, 0.6},
                             {0.6, 0.7, 0.7, 0.8, 0.8},
                             {1, 1, 1, 1, 1},
                             {1.4, 1.3, 1.2, 1.1, 1.1},
                             {2.1, 2.0, 1.9, 1.7, 1.7}};

// NBC 2015 tables 4.1.8.4.-B to F, for PGAref of 0.1 to 0.5. Each class has a row for 0.2, 0.5, 1, 2 and 5 s.
constexpr double F[5][5][5] = {{{0.69, 0.69, 0.69, 0.69, 0.69},
                                {0.57, 0.57, 0.57, 0.57, 0.57},
                                {0.57, 0.57, 0.57, 0.57, 0.57},
                                {0.58, 0.58, 0.58, 0.58, 0.58},
                                {0.61, 0.61, 0.61, 0.61, 0.61}},
                               {{0.77, 0.77, 0.77, 0.77, 0.77},
                                {0.65, 0.65, 0.65, 0.65, 0.65},
                                {0.63, 0.63, 0.63, 0.63, 0.63},
                                {0.63, 0.63, 0.63, 0.63, 0.63},
                                {0.64, 0.64, 0.64, 0.64, 0.64}},
                               {{1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}},
                               {{1.24, 1.09, 1.00, 0.94, 0.90},
                                {1.47, 1.30, 1.20, 1.14, 1.10},
                                {1.55, 1.39, 1.31, 1.25, 1.21},
                                {1.57, 1.44, 1.36, 1.31, 1.27},
                                {1.58, 1.48, 1.41, 1.37, 1.34}},
                               {{1.64, 1.24, 1.05, 0.93, 0.85},
                                {2.47, 1.80, 1.48, 1.30, 1.17},
                                {2.81, 2.08, 1.74, 1.53, 1.39},
                                {2.90, 2.24, 1.92, 1.72, 1.58},
                                {2.93, 2.40, 2.14, 1.96, 1.84}}};

// Table 4.1.8.11, walls (type 3) and other systems (type 4): Mv and J, with a row for Ta of 0.5, 1, 2 and 5 s. Columns:
// S(0.2)/S(5.0) of 5, 20, 40 and 65 before 2020, and of 5, 20, 40 and 70 since then.
constexpr struct {
  int edition, type;
  double mv[4][4], j[4][4];
} HigherModes[] = {{2015,
                    3,
                    {{1, 1, 1, 1}, {1, 1, 1.19, 1.55}, {1, 1.18, 1.75, 2.25}, {1.25, 2.30, 3.70, 4.65}},
                    {{1, 1, 1, 1}, {0.97, 0.80, 0.63, 0.51}, {0.85, 0.60, 0.46, 0.39}, {0.55, 0.35, 0.28, 0.23}}},
                   {2020,
                    3,
                    {{1, 1, 1, 1}, {1, 1, 1.25, 1.25}, {1, 1.18, 1.85, 2.30}, {1.30, 2.50, 4.10, 6.40}},
                    {{1, 1, 0.80, 0.80}, {1, 0.80, 0.59, 0.56}, {0.85, 0.60, 0.42, 0.30}, {0.59, 0.35, 0.23, 0.18}}}};

// Table 4.1.8.9: height limits in metres by category; 0: not permitted. All systems of timber (O86), and some others.
constexpr double Unlimited = 1e10;
constexpr struct {
  int material, system;
  double rd, ro, limits[4];
} Systems[] = {{2, 0, 3, 1.7, {Unlimited, Unlimited, 30, 20}},    // timber: wood panels
               {2, 1, 2, 1.7, {Unlimited, Unlimited, 20, 20}},    // wood panels with gypsum board
               {2, 2, 2, 1.5, {Unlimited, Unlimited, 20, 20}},    // moderately ductile frames
               {2, 3, 1.5, 1.5, {Unlimited, Unlimited, 15, 15}},  // frames of limited ductility
               {2, 4, 1, 1, {15, 15, 0, 0}},                      // other timber systems
               {2, 5, 2, 1.5, {30, 30, 30, 20}},                  // cross-laminated timber, moderately ductile
               {2, 6, 1, 1.3, {30, 30, 30, 20}},                  // cross-laminated timber, limited ductility
               {0, 0, 5, 1.5, {Unlimited, Unlimited, Unlimited, Unlimited}},
               {0, 12, 1, 1, {15, 15, 0, 0}},
               {1, 8, 1.5, 1.3, {Unlimited, Unlimited, 20, 10}},
               {3, 2, 1.5, 1.5, {Unlimited, 60, 30, 15}},
               {4, 0, 2.5, 1.7, {20, 20, 20, 20}}};

// Table 4.1.8.5.-B of 2020: values of IE S(0.2) and IE S(1.0) above which categories SC2, SC3 and SC4 begin.
constexpr double Categories[3][2] = {{0.2, 0.1}, {0.35, 0.2}, {0.75, 0.3}};

// Tables 4.1.8.5 and 4.1.7.3: the importance factors IE and Iw.
constexpr struct {
  Importance importance;
  double earthquake, wind;
} Factors[] = {{Importance::Low, 0.8, 0.8},
               {Importance::Normal, 1, 1},
               {Importance::High, 1.3, 1.15},
               {Importance::PostDisaster, 1.5, 1.25}};

// 4.1.7.3 (5): constants of the exposure factor in open and in rough terrain.
constexpr struct { double least, factor, height, power; } Exposure[] = {{0.9, 1, 10, 0.2}, {0.7, 0.7, 12, 0.3}};

// 4.1.7.4, wind on hills: slope factor, alpha, and k upwind and downwind of the crest.
constexpr double Hills[3][4] = {{2.2, 3, 1.5, 1.5}, {1.3, 2.5, 1.5, 4}, {1.6, 4, 1.5, 1.5}};

// Table 4.1.7.7: internal pressure coefficients (suction, pressure) for categories 1 to 3 of openings.
constexpr double InternalPressure[3][2] = {{-0.15, 0}, {-0.45, 0.3}, {-0.7, 0.7}};

// Figure 4.1.7.6.-A, wind perpendicular to the ridge: CpCg of zones 1 to 4 at slopes of 5, 20, 30 to 45 and 90 degrees.
constexpr double LowRiseEnds[4][4] = {
    {1.15, 1.5, 1.3, 1.3}, {-2.0, -2.0, 0.5, 1.3}, {-1.0, -1.3, -1.0, -0.9}, {-0.8, -1.2, -0.9, -0.9}};
constexpr double LowRiseMiddle[4][4] = {
    {0.75, 1.0, 1.05, 1.05}, {-1.3, -1.3, 0.4, 1.05}, {-0.7, -0.9, -0.8, -0.7}, {-0.55, -0.8, -0.7, -0.7}};
// Figure 4.1.7.6.-A, wind along the ridge: CpCg of zones 1 to 6, at the end and in the middle of the building.
constexpr double LowRiseAlong[6][2] = {{-0.9, -0.85}, {-2.0, -1.3}, {-1.0, -0.7},
                                       {-0.9, -0.85}, {1.15, 0.75}, {-0.8, -0.55}};

// Figure 4.1.7.6.-B, parts of walls: CpCg at 1 and 50 m2.
constexpr double WallSuction[2][2] = {{-2.1, -1.5}, {-1.8, -1.5}};  // at the ends of a wall, in its middle
constexpr double WallPressure[] = {1.75, 1.3};

// 4.1.7.5: height / depth of the building, then Cp of windward walls and of leeward walls.
constexpr double Walls[][3] = {{0.2, 0.6, -0.3},
                               {0.25, 0.27 * 2.25, -0.27 * 1.13},
                               {0.6, 0.27 * 2.6, -0.27 * 1.48},
                               {1, 0.8, -0.5},
                               {3, 0.8, -0.5}};
// Cp of roofs up to one building height from the windward edge, and further away. Then Cp of parts of
// walls, under pressure and under suction.
constexpr double Roofs[] = {-1, -0.5}, PartsPushed = 0.9, PartsPulled[] = {-1.2, -0.9};

class Nbc : public testing::Test {
 protected:
  Nbc() {
    wind_.code = WindCode::Nbc;
    wind_.nbcEdition = 2020;
    wind_.data.pressure = 0.5f;
    wind_.data.exposure = wind_.data.openings = 0;
    surface_.depth = surface_.width = 20;
    SetHeight(6);
  }
  void SetHeight(double height) {
    surface_.eaveHeight = surface_.meanRoofHeight = surface_.ridgeHeight = surface_.buildingHeight =
        static_cast<float>(height);
  }
  double GetCoefficient(WindTarget target, size_t zone = 0) {
    surface_.target = target;
    return ComputeWindPressure(wind_, surface_).external[zone];
  }
  RegionScope canada_{REGION::Canada};
  LayoutDesignSettings settings_;
  WindConditions wind_;
  WindSurfaceShape surface_;
};

// Checks the site coefficients in each column of the tables, and halfway between the columns.
TEST_F(Nbc, SiteCoefficients) {
  for (int soil = 0; soil < 5; ++soil)
    for (int i = 0; i < 5; ++i)
      for (const int before : {i, std::max(i - 1, 0)}) {
        const float place = static_cast<float>(i + before + 2) / 2;
        SCOPED_TRACE(testing::Message() << "class "
                                        << "ABCDE"[soil] << ", column " << place);
        const auto siteClass = static_cast<SiteClass>(soil);
        const auto between = [&](const double(&row)[5]) { return (row[i] + row[before]) / 2; };
        EXPECT_NEAR(*GetSiteFa(siteClass, 0.25f * place, {}), between(Fa[soil]), 1e-5) << "NBC 2010 table 4.1.8.4.B";
        EXPECT_NEAR(*GetSiteFv(siteClass, 0.1f * place, {}), between(Fv[soil]), 1e-5) << "NBC 2010 table 4.1.8.4.C";
        for (int period = 0; period < 5; ++period)
          EXPECT_NEAR(GetSiteF(siteClass, period, 0.1f * place), between(F[soil][period]), 1e-5)
              << "NBC 2015 tables 4.1.8.4.-B to F, period " << period;
      }
}

// Checks the spectrum S(T) of 2010 with Fa 1.2 and Fv 1.4, and the factor Mv of walls. Mv is 1 for periods up to 1 s.
// For longer periods, Mv is greater if the spectrum is steep.
TEST_F(Nbc, SpectrumOf2010) {
  settings_.nbcEdition = 2010;
  WBuildingSite site;
  site.seismic.Fa = 1.2f;
  site.seismic.Fv = 1.4f;
  for (const bool steep : {false, true}) {
    site.seismic.acceleration = {1, 0.7f, 0.4f, steep ? 0.1f : 0.2f, 0};
    const WSeismicSite seismic(site, settings_);
    const double at2 = steep ? 0.14 : 0.28;
    for (const auto& [period, value] : {std::pair{0.1, 1.2},
                                        {0.2, 1.2},
                                        {0.5, 0.98},
                                        {0.75, 0.77},
                                        {1.0, 0.56},
                                        {2.0, at2},
                                        {4.0, at2 / 2},
                                        {6.0, at2 / 2}})
      EXPECT_NEAR(seismic.GetDesignSpectrum().GetAt(static_cast<float>(period)), value, 1e-4)
          << "NBC 2010 4.1.8.4 (7), " << period << " s";
    for (const auto& [period, flat, rising] : {std::tuple{1.0f, 1.0, 1.0}, {2.0f, 1.2, 2.2}, {4.0f, 1.6, 3.0}})
      EXPECT_NEAR(seismic.GetMv(period, 3), steep ? rising : flat, 1e-5)
          << "NBC 2010 table 4.1.8.11, Mv of walls, " << period << " s";
  }
}

TEST_F(Nbc, FactorsOfHigherModes) {
  for (const auto& [edition, type, mv, j] : HigherModes)
    for (int period = 0; period < 4; ++period)
      for (int i = 0; i < 4; ++i) {
        const float ratios[] = {5, 20, 40, edition < 2020 ? 65.0f : 70.0f};
        const auto row = static_cast<PeriodRow>(period);
        EXPECT_NEAR(GetMvAt(type, row, ratios[i], edition), mv[period][i], 1e-5)
            << "table 4.1.8.11 of " << edition << ", Mv " << period << " " << ratios[i];
        EXPECT_NEAR(GetJAt(type, row, ratios[i], edition), j[period][i], 1e-5)
            << "table 4.1.8.11 of " << edition << ", J " << period << " " << ratios[i];
      }
}

TEST_F(Nbc, SeismicSystems) {
  for (const auto& each : Systems) {
    SCOPED_TRACE(testing::Message() << "table 4.1.8.9, material " << each.material << ", system " << each.system);
    const SeismicSystem* system = FindSeismicSystem(LateralCode::NBC, each.material, each.system);
    ASSERT_NE(system, nullptr);
    EXPECT_FLOAT_EQ(system->R, static_cast<float>(each.rd));
    EXPECT_FLOAT_EQ(system->overstrength, static_cast<float>(each.ro));
    for (size_t i = 0; i < std::size(each.limits); ++i)
      EXPECT_FLOAT_EQ(system->heightLimits.at(i).value(),
                      each.limits[i] == Unlimited ? NoHeightLimit : static_cast<float>(each.limits[i]))
          << "SC" << i + 1;
  }
}

TEST_F(Nbc, SeismicCategories) {
  settings_.nbcEdition = 2020;
  const auto getCategory = [&](size_t period, double acceleration) {
    WBuildingSite site;
    site.seismic.acceleration.fill(0.01f);
    site.seismic.acceleration.at(period) = static_cast<float>(acceleration);
    return WSeismicSite(site, settings_).GetDesignCategory();
  };
  for (int i = 0; i < 3; ++i)
    for (const size_t period : {0u, 2u}) {
      const double border = Categories[i][period / 2];
      EXPECT_EQ(getCategory(period, border * 0.998), i + 1) << "table 4.1.8.5.-B, " << border;
      EXPECT_EQ(getCategory(period, border * 1.002), i + 2) << "table 4.1.8.5.-B, " << border;
    }
}

// Checks the height limits in metres. They depend on IE Fa Sa(0.2), and on whether IE Fv Sa(1.0) is above 0.3.
TEST_F(Nbc, HeightLimitsOfWoodPanelWallsBefore2020) {
  settings_.nbcEdition = 2015;
  const SeismicSystem& panels =
      *FindSeismicSystem(LateralCode::NBC, CanadianSystem::Timber, CanadianSystem::WoodPanels);
  for (const auto& [Sa02, Sa10, limit] : {std::tuple{0.34f, 0.1f, Unlimited},
                                          {0.36f, 0.1f, 30.0},
                                          {0.74f, 0.1f, 30.0},
                                          {0.76f, 0.1f, 20.0},
                                          {0.1f, 0.29f, Unlimited},
                                          {0.1f, 0.31f, 20.0}}) {
    WBuildingSite site;
    site.seismic.siteClass = SiteClass::C;
    site.seismic.acceleration = {Sa02, 0, Sa10, 0, 0};
    const WSeismicSite seismic(site, settings_);
    EXPECT_FLOAT_EQ(seismic.GetHeightLimit(panels),
                    limit == Unlimited ? NoHeightLimit : static_cast<float>(1000 * limit))
        << "table 4.1.8.9 of 2015, " << Sa02 << " and " << Sa10;
    EXPECT_EQ(seismic.IsHighSeismic(), Sa02 >= 0.35f) << "IE Fa Sa(0.2) " << Sa02;
    EXPECT_EQ(seismic.IsVeryHighSeismic(), Sa02 > 0.75f) << "IE Fa Sa(0.2) " << Sa02;
    EXPECT_EQ(seismic.IsLowSeismic(), Sa02 < 0.2f) << "IE Fa Sa(0.2) " << Sa02;
  }
}

TEST_F(Nbc, ImportanceFactors) {
  for (const auto& [importance, earthquake, wind] : Factors) {
    EXPECT_NEAR(GetDefaultIe(importance), earthquake, 1e-5) << "table 4.1.8.5, " << static_cast<int>(importance);
    EXPECT_NEAR(GetWindImportance(importance, LimitState::Ultimate), wind, 1e-5)
        << "table 4.1.7.3, " << static_cast<int>(importance);
    EXPECT_NEAR(GetWindImportance(importance, LimitState::Service), 0.75, 1e-5) << "table 4.1.7.3, service";
  }
}

TEST_F(Nbc, WindFactorsOfTerrainHeightAndHills) {
  for (int exposure : {0, 1}) {
    wind_.data.exposure = exposure;
    const auto& [least, factor, height, power] = Exposure[exposure];
    EXPECT_NEAR(GetExposureFactor(wind_, 2, false), least, 1e-5) << "4.1.7.3 (5), terrain " << exposure;
    for (const double z : {15.0, 40.0})
      EXPECT_NEAR(GetExposureFactor(wind_, static_cast<float>(z), false), factor * std::pow(z / height, power), 1e-4)
          << "4.1.7.3 (5), terrain " << exposure << ", " << z << " m";
  }
  // The hill rises 30 m over a length of 120 m. The wind is computed 18 m above the ground, and 30 m from the crest.
  wind_.hillHeight = 30;
  wind_.hillLength = 120;
  wind_.crestDistance = 30;
  for (int hill = 0; hill < 3; ++hill)
    for (const bool upwind : {false, true}) {
      wind_.data.topography = static_cast<Topography>(hill + 1);
      wind_.data.upwindOfCrest = upwind;
      const auto& [factor, alpha, kUpwind, kDownwind] = Hills[hill];
      const double S = factor / 4 * (1 - 0.25 / (upwind ? kUpwind : kDownwind)) * std::exp(-alpha * 18 / 120);
      EXPECT_NEAR(GetTopographicFactor(wind_, 18), (1 + S / 2) * (1 + S), 1e-4)
          << "4.1.7.4, hill " << hill << (upwind ? ", upwind" : "");
    }
}

TEST_F(Nbc, GeneralWind) {
  wind_.method = WWindMethod::General;
  for (const auto& [ratio, windward, leeward] : Walls) {
    SetHeight(20 * ratio);
    EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Windward), windward, 1e-4)
        << "4.1.7.5 (2), H/D " << ratio;
    EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Leeward), leeward, 1e-4) << "4.1.7.5 (2), H/D " << ratio;
  }
  EXPECT_FLOAT_EQ(GetCoefficient(WindTarget::Wall | WindTarget::ParallelLeeward), -0.7f) << "4.1.7.5 (2), sides";
  SetHeight(8);
  surface_.type = WLoadType::WindUplift;
  for (const size_t beyond : {0u, 1u}) {
    surface_.upliftFrom = beyond ? 8 : 0;
    surface_.upliftTo = beyond ? 20 : 8;
    EXPECT_NEAR(GetCoefficient(WindTarget::Roof | WindTarget::Windward), Roofs[beyond], 1e-5) << "4.1.7.5 (3), roofs";
  }
  surface_.type = WLoadType::WindCladding;
  for (const size_t zone : {0u, 1u}) {
    EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Windward, zone), PartsPushed, 1e-5) << "4.1.7.5 (4)";
    EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Leeward, zone), PartsPulled[zone], 1e-5) << "4.1.7.5 (4)";
  }
}

// Each case has the shorter side of the building, the height of the roof, and
// the expected widths z and y, all in metres.
TEST_F(Nbc, WidthsOfEndZones) {
  wind_.method = WWindMethod::LowRise;
  for (const auto& [least, height, z, y] :
       {std::tuple{50, 20, 5.0, 10.0}, {50, 10, 4.0, 8.0}, {60, 4, 2.4, 6.0}, {20, 2, 1.0, 6.0}}) {
    surface_.width = static_cast<float>(least);
    surface_.depth = 1000;
    SetHeight(height);
    EXPECT_NEAR(GetEdgeZoneWidth(wind_, surface_), z, 1e-4) << "figure 4.1.7.6.-A, z of " << least << " x " << height;
    EXPECT_NEAR(GetEnvelopeZoneWidth(wind_, surface_), y, 1e-4)
        << "figure 4.1.7.6.-A, y of " << least << " x " << height;
  }
}

TEST_F(Nbc, LowRiseWind) {
  constexpr WindTarget zones[] = {WindTarget::Wall | WindTarget::Windward, WindTarget::Roof | WindTarget::Windward,
                                  WindTarget::Roof | WindTarget::Leeward,  WindTarget::Wall | WindTarget::Leeward,
                                  WindTarget::Wall | WindTarget::Windward, WindTarget::Wall | WindTarget::Leeward};
  wind_.method = WWindMethod::LowRise;
  for (int zone = 0; zone < 6; ++zone)
    for (const bool end : {true, false}) {
      SCOPED_TRACE(testing::Message() << "figure 4.1.7.6.-A, zone " << zone + 1 << (end ? "E" : ""));
      const WindTarget target = zones[zone] | (end ? WindTarget::EndZone : WindTarget::InteriorZone);
      surface_.pattern = zone < 4 ? WLoadPattern::B1 : WLoadPattern::B2;
      EXPECT_NEAR(GetCoefficient(target), LowRiseAlong[zone][end ? 0 : 1], 1e-5) << "along the ridge";
      if (zone > 3) continue;
      surface_.pattern = WLoadPattern::A1;
      for (const auto& [slope, column] : {std::pair{5, 0}, {20, 1}, {30, 2}, {45, 2}, {90, 3}}) {
        surface_.roofSlope = static_cast<float>(slope);
        EXPECT_NEAR(GetCoefficient(target), (end ? LowRiseEnds : LowRiseMiddle)[zone][column], 1e-5) << slope;
      }
    }
}

// NBC 4.1.7.3.(7): the internal pressure is that at half the height of the building, but of at least 6 m. Above 20 m it
// is that at the highest opening.
TEST_F(Nbc, HeightOfInternalPressure) {
  surface_.type = WLoadType::WindCladding;
  surface_.target = WindTarget::Wall | WindTarget::Windward;
  surface_.openingHeight = 17;
  for (const auto& [height, internal] : {std::pair{8.0, 6.0f}, {16.0, 8.0f}, {20.0, 10.0f}, {21.0, 17.0f}}) {
    SetHeight(height);
    EXPECT_FLOAT_EQ(ComputeWindPressure(wind_, surface_).internalHeight, internal);
  }
}

TEST_F(Nbc, LowRiseWindOnPartsOfWalls) {
  wind_.method = WWindMethod::LowRise;
  surface_.type = WLoadType::WindCladding;
  for (const size_t large : {0u, 1u}) {
    surface_.area = large ? 50 : 1;
    for (const size_t zone : {0u, 1u}) {
      SCOPED_TRACE(testing::Message() << "figure 4.1.7.6.-B, " << surface_.area << " m2, zone " << (zone ? "w" : "e"));
      EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Leeward, zone), WallSuction[zone][large], 0.02);
      EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Windward, zone), WallPressure[large], 0.02);
    }
  }
  for (int openings = 0; openings < 3; ++openings)
    // `pulls`: 0 for pressure on the outside of the wall and suction inside, 1 for
    // suction on the outside and pressure inside.
    for (const size_t pulls : {0u, 1u}) {
      wind_.data.openings = openings;
      surface_.target = WindTarget::Wall | (pulls ? WindTarget::Leeward : WindTarget::Windward);
      EXPECT_NEAR(ComputeWindPressure(wind_, surface_).internal, InternalPressure[openings][pulls], 1e-5)
          << "table 4.1.7.7, category " << openings + 1;
    }
}
}  // namespace
