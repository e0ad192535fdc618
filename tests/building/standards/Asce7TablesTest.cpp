// Checks the tables of ASCE 7-16 for the loads on a building against a second copy, and a few numbers of the UBC.
#include <gtest/gtest.h>

#include "building/generation/wind/WindPressure.h"
#include "building/lateral/Overstrength.h"
#include "building/site/SiteTables.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Numerics.h"
#include "common/units/RegionScope.h"

namespace {
// Table 11.4-1: site coefficient Fa of classes A to E, for Ss of 0.25, 0.5, 0.75, 1, 1.25 and 1.5. From Ss 1 on,
// class E has the values of class C, by 11.4.8.
constexpr double Fa[5][6] = {{0.8, 0.8, 0.8, 0.8, 0.8, 0.8},
                             {0.9, 0.9, 0.9, 0.9, 0.9, 0.9},
                             {1.3, 1.3, 1.2, 1.2, 1.2, 1.2},
                             {1.6, 1.4, 1.2, 1.1, 1.0, 1.0},
                             {2.4, 1.7, 1.3, 1.2, 1.2, 1.2}};
// Table 11.4-2: site coefficient Fv of classes A to E, for S1 of 0.1 to 0.6.
constexpr double Fv[5][6] = {{0.8, 0.8, 0.8, 0.8, 0.8, 0.8},
                             {0.8, 0.8, 0.8, 0.8, 0.8, 0.8},
                             {1.5, 1.5, 1.5, 1.5, 1.5, 1.4},
                             {2.4, 2.2, 2.0, 1.9, 1.8, 1.7},
                             {4.2, 3.3, 2.8, 2.4, 2.2, 2.0}};

// Table 1.5-2: the seismic importance factor Ie.
constexpr std::pair<Importance, double> Factors[] = {
    {Importance::Low, 1}, {Importance::Normal, 1}, {Importance::High, 1.25}, {Importance::PostDisaster, 1.5}};

// Table 12.8-1: SD1, and the factor Cu that limits the computed period.
constexpr double Cu[][2] = {{0.05, 1.7}, {0.1, 1.7}, {0.15, 1.6}, {0.2, 1.5}, {0.3, 1.4}, {0.4, 1.4}};

// Tables 11.6-1 and 11.6-2: the least SDS and SD1 of each category, for risk categories I to III and for IV.
constexpr struct {
  double sds, sd1;
  char ordinary, essential;
} Categories[] = {{0, 0, 'A', 'A'}, {0.167, 0.067, 'B', 'C'}, {0.33, 0.133, 'C', 'D'}, {0.5, 0.2, 'D', 'D'}};

// Table 12.2-1: seismic systems with R, overstrength factor, Cd, and height limits in feet
// for categories B to F; 0: not permitted.
constexpr double Unlimited = 1e10;
constexpr struct {
  int group, row;
  double r, omega, cd, limits[5];
} Systems[] = {{0, 12, 6.5, 3, 4, {Unlimited, Unlimited, 65, 65, 65}},    // A, bearing walls: wood panels
               {0, 13, 2, 2.5, 2, {Unlimited, Unlimited, 35, 0, 0}},      // bearing walls with panels other than wood
               {0, 14, 4, 2, 3.5, {Unlimited, Unlimited, 65, 65, 65}},    // bearing walls with flat straps
               {1, 22, 7, 2.5, 4.5, {Unlimited, Unlimited, 65, 65, 65}},  // B, building frames: wood panels
               {1, 23, 2.5, 2.5, 2.5, {Unlimited, Unlimited, 35, 0, 0}},  // building frames with panels other than wood
               {0, 0, 5, 2.5, 5, {Unlimited, Unlimited, 160, 160, 100}},  // this row and those below: not of wood
               {0, 8, 2, 2.5, 1.75, {Unlimited, 160, 0, 0, 0}},
               {1, 3, 3.25, 2, 3.25, {Unlimited, Unlimited, 35, 35, 0}},
               {2, 3, 3.5, 3, 3, {Unlimited, Unlimited, 0, 0, 0}},
               {3, 0, 8, 2.5, 4, {Unlimited, Unlimited, Unlimited, Unlimited, Unlimited}},
               {4, 1, 6.5, 2.5, 5, {Unlimited, Unlimited, 160, 100, 100}},
               {7, 0, 3, 3, 3, {Unlimited, Unlimited, 0, 0, 0}}};

// Table 26.9-1: elevation of the ground in feet, and the factor Ke on wind pressure.
constexpr double Ke[][2] = {{0, 1}, {1000, 0.96}, {2000, 0.93}, {3000, 0.9}, {4000, 0.86}, {5000, 0.83}, {6000, 0.8}};

// Table 26.11-1: constants of the wind profile in exposures B, C and D; lengths in feet.
constexpr struct {
  double alpha, zg, c, l, epsilon, zmin;
} Terrain[] = {{7, 1200, 0.30, 320, 1 / 3., 30}, {9.5, 900, 0.20, 500, 1 / 5., 15}, {11.5, 700, 0.15, 650, 1 / 8., 7}};

// Figure 26.8-1, wind on hills: ratio of K1 to H/Lh in exposures B, C and D;
// gamma; mu upwind and downwind of the crest.
constexpr double Hills[3][6] = {{1.30, 1.45, 1.55, 3, 1.5, 1.5},   // wind on a ridge
                                {0.75, 0.85, 0.95, 2.5, 1.5, 4},   // wind on an escarpment
                                {0.95, 1.05, 1.15, 4, 1.5, 1.5}};  // wind on a hill

// Table 26.13-1: internal pressure coefficients of enclosed, partially enclosed and partially open buildings.
constexpr double InternalPressure[] = {0.18, 0.55, 0.18};

// Figure 27.3-1: length / width of the building, and the pressure coefficient of leeward walls. Those of
// windward and side walls are always 0.8 and -0.7.
constexpr double LeewardWalls[][2] = {{1, -0.5}, {2, -0.3}, {4, -0.2}};
// Figure 27.3-1: pressure coefficients of leeward roofs, for slopes of 10, 15 and
// 20 degrees. Rows: h/L of 0.25, 0.5 and 1.
constexpr double LeewardRoofs[3][3] = {{-0.3, -0.5, -0.6}, {-0.5, -0.5, -0.6}, {-0.7, -0.6, -0.6}};
// Figure 27.3-1: coefficients of windward roofs for suction, then for pressure. Columns: slopes of
// 10, 15, 20, 25, 30, 35, 45 and 60 degrees.
constexpr double WindwardSuction[3][8] = {{-0.7, -0.5, -0.3, -0.2, -0.2, 0, 0, 0},
                                          {-0.9, -0.7, -0.4, -0.3, -0.2, -0.2, 0, 0},
                                          {-1.3, -1.0, -0.7, -0.5, -0.3, -0.2, 0, 0}};
constexpr double WindwardPressure[3][8] = {{-0.18, 0, 0.2, 0.3, 0.3, 0.4, 0.4, 0.6},
                                           {-0.18, -0.18, 0, 0.2, 0.2, 0.3, 0.4, 0.6},
                                           {-0.18, -0.18, -0.18, 0, 0.2, 0.2, 0.3, 0.6}};
// Figure 27.3-1: coefficients of flat roofs, and of all roofs under wind along the ridge. Columns: distance from the
// windward edge of up to h/2, h and 2h, and beyond. Rows: h/L up to 0.5, and from 1.
constexpr double FlatRoofs[2][4] = {{-0.9, -0.9, -0.5, -0.3}, {-1.3, -0.7, -0.7, -0.7}};
// Figure 27.3-1: area of the roof in ft2, and the factor that reduces the coefficient -1.3 at the windward edge.
constexpr double LargeRoofs[][2] = {{100, 1}, {250, 0.9}, {1000, 0.8}};

// Figure 28.3-1, wind perpendicular to the ridge: coefficients of zones 1 to 4 at
// slopes of 5, 20, 30 to 45 and 90 degrees.
constexpr double LowRiseEnds[4][4] = {
    {0.61, 0.80, 0.69, 0.69}, {-1.07, -1.07, 0.27, 0.69}, {-0.53, -0.69, -0.53, -0.48}, {-0.43, -0.64, -0.48, -0.48}};
constexpr double LowRiseMiddle[4][4] = {
    {0.40, 0.53, 0.56, 0.56}, {-0.69, -0.69, 0.21, 0.56}, {-0.37, -0.48, -0.43, -0.37}, {-0.29, -0.43, -0.37, -0.37}};
// Figure 28.3-1, wind along the ridge: coefficients of zones 1 to 6, at the end and in the middle of the building.
constexpr double LowRiseAlong[6][2] = {{-0.48, -0.45}, {-1.07, -0.69}, {-0.53, -0.37},
                                       {-0.48, -0.45}, {0.61, 0.40},   {-0.43, -0.29}};

// Figure 30.3-1: coefficients for components of walls, for areas of 10 and 500 ft2. Below roofs of up to 10 degrees,
// they are multiplied by 0.9. Figure 30.5-1: the same for buildings above 60 ft, for areas of 20 and 500 ft2.
constexpr double WallSuction[2][2] = {{-1.4, -0.8}, {-1.1, -0.8}};  // zone 5 at corners, zone 4 between them
constexpr double HighWallSuction[2][2] = {{-1.8, -1.0}, {-0.9, -0.7}};

// UBC 1997, by seismic zone: Z, then Ca and Cv for soil A and soil D.
constexpr double Zones[][5] = {
    {0.075, 0.06, 0.12, 0.06, 0.18}, {0.15, 0.12, 0.22, 0.12, 0.32}, {0.4, 0.32, 0.44, 0.32, 0.64}};

class Asce7 : public testing::Test {
 protected:
  Asce7() {
    wind_.speed = 100;
    wind_.data.exposure = 2;
    wind_.data.openings = 0;
    surface_.depth = surface_.width = 100;
    SetHeight(10);
  }
  // Sets the height of the roof and of the walls.
  void SetHeight(double height) {
    surface_.eaveHeight = surface_.meanRoofHeight = surface_.ridgeHeight = surface_.buildingHeight =
        static_cast<float>(height);
  }
  void SetSlope(double slope) { surface_.roofSlope = surface_.steepestSlope = static_cast<float>(slope); }
  double GetCoefficient(WindTarget target, size_t zone = 0) {
    surface_.target = target;
    return ComputeWindPressure(wind_, surface_).external[zone];
  }
  RegionScope us_{REGION::USA};
  LayoutDesignSettings settings_;
  WindConditions wind_;
  WindSurfaceShape surface_;
};

// Returns the value of a table at `x` and `y`, interpolated between its columns and its rows.
template <size_t columns, size_t rows>
double Between(double x, double y, const std::array<float, columns>& xs, const std::array<float, rows>& ys,
               const double (&table)[rows][columns]) {
  std::array<float, rows> at{};
  for (size_t row = 0; row < rows; ++row)
    at[row] = InterpolateTable(static_cast<float>(x), xs, std::vector<float>(table[row], table[row] + columns));
  return InterpolateTable(static_cast<float>(y), ys, at);
}

// Checks the site coefficients in each column of the tables, and halfway between the columns.
TEST_F(Asce7, SiteCoefficients) {
  for (int soil = 0; soil < 5; ++soil)
    for (int i = 0; i < 6; ++i)
      for (const int before : {i, std::max(i - 1, 0)}) {
        const float place = static_cast<float>(i + before + 2) / 2;
        SCOPED_TRACE(testing::Message() << "class "
                                        << "ABCDE"[soil] << ", column " << place);
        const auto siteClass = static_cast<SiteClass>(soil);
        EXPECT_NEAR(*GetSiteFa(siteClass, 0.25f * place, {}), (Fa[soil][i] + Fa[soil][before]) / 2, 1e-5)
            << "table 11.4-1";
        EXPECT_NEAR(*GetSiteFv(siteClass, 0.1f * place, {}), (Fv[soil][i] + Fv[soil][before]) / 2, 1e-5)
            << "table 11.4-2";
      }
  EXPECT_EQ(GetSiteFa(SiteClass::B, 1, {.classB = true}), 1.0f) << "11.4.3";
  EXPECT_EQ(GetSiteFv(SiteClass::B, 1, {.classB = true}), 1.0f) << "11.4.3";
  EXPECT_EQ(GetSiteFa(SiteClass::D, 2, {.classD = true}), 1.2f) << "11.4.4";
}

TEST_F(Asce7, DesignCategories) {
  WBuildingSite site;
  site.seismic.siteClass = SiteClass::B;
  site.seismic.Fa = site.seismic.Fv = 1;
  const auto getCategory = [&](double sds, double sd1) {
    site.seismic.acceleration = {static_cast<float>(1.5 * sds), 0, static_cast<float>(1.5 * sd1), 0, 0};
    return WSeismicSite(site, settings_).GetCategoryText().front();
  };
  for (const bool essential : {false, true}) {
    site.general.importance = essential ? Importance::PostDisaster : Importance::High;
    for (size_t i = 0; i < std::size(Categories); ++i) {
      const auto& [sds, sd1, ordinary, ofEssential] = Categories[i];
      const char category = essential ? ofEssential : ordinary;
      EXPECT_EQ(getCategory(sds * 1.001, 0), category) << "table 11.6-1, SDS " << sds;
      EXPECT_EQ(getCategory(0, sd1 * 1.001), category) << "table 11.6-2, SD1 " << sd1;
      if (i == 0) continue;
      const char below = essential ? Categories[i - 1].essential : Categories[i - 1].ordinary;
      EXPECT_EQ(getCategory(sds * 0.999, 0), below) << "table 11.6-1, SDS " << sds;
      EXPECT_EQ(getCategory(0, sd1 * 0.999), below) << "table 11.6-2, SD1 " << sd1;
    }
    EXPECT_EQ(getCategory(2, 0.749 / 1.5), 'D') << "11.6, S1";
    EXPECT_EQ(getCategory(2, 0.751 / 1.5), essential ? 'F' : 'E') << "11.6, S1";
  }
}

TEST_F(Asce7, ImportanceAndLongestPeriods) {
  WBuildingSite site;
  for (const auto& [importance, factor] : Factors) {
    site.general.importance = importance;
    EXPECT_NEAR(WSeismicSite(site, settings_).GetImportanceFactorByCode(), factor, 1e-5)
        << "table 1.5-2, Ie of importance " << static_cast<int>(importance);
  }
  site.seismic.Fv = 1;
  site.seismic.Fa = 1;
  for (const auto& [sds, counted] : {std::pair{0.9, 0.9}, {1.2, 1.0}, {2.0, 1.4}}) {
    site.seismic.acceleration[0] = static_cast<float>(1.5 * sds);
    EXPECT_NEAR(WSeismicSite(site, settings_).GetSDS(/*regular=*/true), counted, 1e-5) << "12.8.1.3, SDS " << sds;
  }
  for (const auto& [sd1, factor] : Cu) {
    site.seismic.acceleration[2] = static_cast<float>(1.5 * sd1);
    EXPECT_NEAR(WSeismicSite(site, settings_).GetCu(), factor, 1e-5) << "table 12.8-1, SD1 " << sd1;
  }
}

TEST_F(Asce7, SeismicSystems) {
  constexpr double foot = 0.3048;
  for (const auto& each : Systems) {
    SCOPED_TRACE(testing::Message() << "table 12.2-1, "
                                    << "ABCDEFGH"[each.group] << each.row + 1);
    const SeismicSystem* system = FindSeismicSystem(LateralCode::US, each.group, each.row);
    ASSERT_NE(system, nullptr);
    EXPECT_FLOAT_EQ(system->R, static_cast<float>(each.r));
    EXPECT_FLOAT_EQ(system->overstrength, static_cast<float>(each.omega));
    EXPECT_FLOAT_EQ(system->Cd, static_cast<float>(each.cd));
    for (size_t i = 0; i < std::size(each.limits); ++i)
      EXPECT_FLOAT_EQ(system->heightLimits.at(i).value(),
                      each.limits[i] == Unlimited ? NoHeightLimit : static_cast<float>(each.limits[i] * foot))
          << "in category "
          << "BCDEF"[i];
  }
  for (const auto& [frame, low, row] : {std::tuple{FrameSystem::BearingWall, false, 0},
                                        {FrameSystem::BearingWall, true, 1},
                                        {FrameSystem::BuildingFrame, false, 3},
                                        {FrameSystem::BuildingFrame, true, 4}}) {
    EXPECT_EQ(GetLightFrameFactors(frame, low).R, Systems[row].r) << "table 12.2-1, walls";
    EXPECT_EQ(GetLightFrameFactors(frame, low).Cd, Systems[row].cd) << "table 12.2-1, walls";
    if (low) continue;
    EXPECT_EQ(GetOverstrengthFactor(frame, WDiaphragmMode::Rigid), Systems[row].omega) << "table 12.2-1, overstrength";
    EXPECT_EQ(GetOverstrengthFactor(frame, WDiaphragmMode::Flexible), Systems[row].omega - 0.5)
        << "table 12.2-1, note b";
  }
}

TEST_F(Asce7, WindFactorsOfElevationTerrainAndHeight) {
  for (const auto& [feet, factor] : Ke)
    EXPECT_NEAR(GetElevationFactor(static_cast<float>(feet)), factor, 1e-5) << "table 26.9-1, " << feet;
  for (int i = 0; i < 3; ++i) {
    SCOPED_TRACE(testing::Message() << "table 26.11-1, exposure "
                                    << "BCD"[i]);
    const auto& [alpha, zg, c, l, epsilon, zmin] = Terrain[i];
    wind_.data.exposure = i + 1;
    for (const double height : {15.0, 50.0, 200.0})
      EXPECT_NEAR(GetExposureFactor(wind_, static_cast<float>(height), false), 2.01 * std::pow(height / zg, 2 / alpha),
                  1e-4);
    EXPECT_FLOAT_EQ(GetExposureFactor(wind_, 5, false), GetExposureFactor(wind_, 15, false)) << "table 26.10-1";
    const float lowest = i == 0 ? 30 : 15;
    EXPECT_FLOAT_EQ(GetExposureFactor(wind_, 5, true), GetExposureFactor(wind_, lowest, false)) << "table 26.10-1";
    // 26.11.4: checks buildings that are so wide that their gust factor is below 0.85.
    for (const double height : {5.0, 100.0}) {
      const double width = 2000, z = std::max(0.6 * height, zmin), I = c * std::pow(33 / z, 1 / 6.),
                   L = l * std::pow(z / 33, epsilon),
                   Q = 1 / std::sqrt(1 + 0.63 * std::pow((width + height) / L, 0.63));
      EXPECT_NEAR(GetRigidGustFactor(i + 1, static_cast<float>(height), static_cast<float>(width)),
                  0.925 * (1 + 5.8 * I * Q) / (1 + 5.8 * I), 1e-4)
          << height;
    }
  }
  EXPECT_FLOAT_EQ(GetRigidGustFactor(2, 20, 40), 0.85f) << "26.11.4";
  EXPECT_NEAR(GetVelocityPressure(wind_, 33, false), 0.00256 * GetExposureFactor(wind_, 33, false) * 0.85 * 1e4, 1e-3)
      << "26.10.2, Kd of table 26.6-1";
}

// The hill rises 100 ft over a length of 400 ft. The wind is computed 60 ft
// above the ground, and 100 ft from the crest.
TEST_F(Asce7, WindFactorsOfHills) {
  wind_.hillHeight = 100;
  wind_.hillLength = 400;
  wind_.crestDistance = 100;
  for (int hill = 0; hill < 3; ++hill)
    for (int exposure = 0; exposure < 3; ++exposure)
      for (const bool upwind : {false, true}) {
        wind_.data.topography = static_cast<Topography>(hill + 1);
        wind_.data.exposure = exposure + 1;
        wind_.data.upwindOfCrest = upwind;
        const double K1 = Hills[hill][exposure] / 4, K2 = 1 - 0.25 / Hills[hill][upwind ? 4 : 5],
                     K3 = std::exp(-Hills[hill][3] * 60 / 400);
        EXPECT_NEAR(GetTopographicFactor(wind_, 60), std::pow(1 + K1 * K2 * K3, 2), 1e-4)
            << "figure 26.8-1, hill " << hill << ", exposure "
            << "BCD"[exposure] << (upwind ? ", upwind" : "");
      }
}

TEST_F(Asce7, GeneralWindOnWalls) {
  wind_.method = WWindMethod::AsceGeneral;
  EXPECT_FLOAT_EQ(GetCoefficient(WindTarget::Wall | WindTarget::Windward), 0.8f) << "figure 27.3-1, windward";
  EXPECT_FLOAT_EQ(GetCoefficient(WindTarget::Wall | WindTarget::ParallelLeeward), -0.7f) << "figure 27.3-1, side";
  for (const auto& [ratio, value] : LeewardWalls) {
    surface_.depth = static_cast<float>(100 * ratio);
    EXPECT_NEAR(GetCoefficient(WindTarget::Wall | WindTarget::Leeward), value, 1e-5) << "figure 27.3-1, L/B " << ratio;
  }
}

// Checks the coefficients for slopes in the table, and between them. The uplift is that of
// the side of the ridge with more suction.
TEST_F(Asce7, GeneralWindOnRoofs) {
  constexpr std::array<float, 8> slopes{10, 15, 20, 25, 30, 35, 45, 60};
  constexpr std::array<float, 3> leewardSlopes{10, 15, 20}, ratios{0.25f, 0.5f, 1};
  wind_.method = WWindMethod::AsceGeneral;
  for (int slope = 10; slope <= 60; ++slope)
    for (const double ratio : {0.2, 0.25, 0.4, 0.5, 0.8, 1.0, 1.5}) {
      SCOPED_TRACE(testing::Message() << "figure 27.3-1, slope " << slope << ", h/L " << ratio);
      SetSlope(slope);
      SetHeight(100 * ratio);
      surface_.type = WLoadType::WindShear;
      surface_.depth = 100;
      const double leeward = Between(slope, ratio, leewardSlopes, ratios, LeewardRoofs),
                   suction = Between(slope, ratio, slopes, ratios, WindwardSuction);
      EXPECT_NEAR(GetCoefficient(WindTarget::Roof | WindTarget::Leeward), leeward, 1e-4);
      EXPECT_NEAR(GetCoefficient(WindTarget::Roof | WindTarget::Windward),
                  Between(slope, ratio, slopes, ratios, WindwardPressure), 1e-4);
      surface_.type =
          // The uplift is computed far from the ends of a long building, where wind
          // along the ridge has the coefficient -0.3.
          WLoadType::WindUplift;
      surface_.depth = 10000;
      surface_.upliftFrom = 5000;
      surface_.upliftTo = 6000;
      EXPECT_NEAR(GetCoefficient(WindTarget::Roof | WindTarget::Windward), std::min({leeward, suction, -0.3}), 1e-4);
    }
}

TEST_F(Asce7, GeneralWindOnFlatRoofs) {
  constexpr double zones[] = {0, 0.5, 1, 2, 3};
  wind_.method = WWindMethod::AsceGeneral;
  surface_.type = WLoadType::WindUplift;
  const auto getLift = [&](double height, int zone) {
    SetHeight(height);
    surface_.upliftFrom = static_cast<float>(zones[zone] * height);
    surface_.upliftTo = static_cast<float>(zones[zone + 1] * height);
    return GetCoefficient(WindTarget::Roof | WindTarget::Windward);
  };
  for (int zone = 0; zone < 4; ++zone) {
    EXPECT_NEAR(getLift(50, zone), FlatRoofs[0][zone], 1e-4)
        << "figure 27.3-1, flat, h/L 0.5, from h x " << zones[zone];
    EXPECT_NEAR(getLift(100, zone), FlatRoofs[1][zone], 1e-4) << "figure 27.3-1, flat, h/L 1, from h x " << zones[zone];
  }
  for (const auto& [area, share] : LargeRoofs) {
    surface_.area = static_cast<float>(area);
    EXPECT_NEAR(getLift(100, 0), -1.3 * share, 1e-4) << "figure 27.3-1, flat, " << area << " ft2";
  }
}

// ASCE 7 figure 27.3-1: above a height of half the depth, the first half of the height from the edge has a higher
// suction.
TEST_F(Asce7, ZonesOfFlatRoofs) {
  wind_.method = WWindMethod::AsceGeneral;
  SetHeight(49);
  EXPECT_EQ(GetUpliftBorders(wind_, surface_), (std::vector<float>{49, 98}));
  SetHeight(51);
  EXPECT_EQ(GetUpliftBorders(wind_, surface_), (std::vector<float>{25.5f, 51, 102}));
}

TEST_F(Asce7, WindOnFlatAndVerticalRoofs) {
  wind_.method = WWindMethod::AsceGeneral;
  for (const auto& [slope, value] : {std::pair{0, -0.18}, {9, -0.18}, {70, 0.7}, {80, 0.8}, {90, 0.8}}) {
    SetSlope(slope);
    EXPECT_NEAR(GetCoefficient(WindTarget::Roof | WindTarget::Windward), value, 1e-5)
        << "figure 27.3-1, windward, slope " << slope;
  }
}

// Each case has the shorter side of the building, the height of the roof, and the expected width a, all in feet.
TEST_F(Asce7, WidthsOfEndZones) {
  wind_.method = WWindMethod::AsceLowRise;
  for (const auto& [least, height, a] :
       {std::tuple{100, 60, 10}, {100, 15, 6}, {100, 5, 4}, {40, 5, 3}, {400, 15, 12}}) {
    surface_.width = static_cast<float>(least);
    surface_.depth = 1000;
    SetHeight(height);
    EXPECT_NEAR(GetEdgeZoneWidth(wind_, surface_), a, 1e-4) << "figure 28.3-1, a of " << least << " x " << height;
    EXPECT_NEAR(GetEnvelopeZoneWidth(wind_, surface_), 2 * a, 1e-4)
        << "figure 28.3-1, 2a of " << least << " x " << height;
  }
}

TEST_F(Asce7, LowRiseWind) {
  constexpr WindTarget zones[] = {WindTarget::Wall | WindTarget::Windward, WindTarget::Roof | WindTarget::Windward,
                                  WindTarget::Roof | WindTarget::Leeward,  WindTarget::Wall | WindTarget::Leeward,
                                  WindTarget::Wall | WindTarget::Windward, WindTarget::Wall | WindTarget::Leeward};
  wind_.method = WWindMethod::AsceLowRise;
  for (int zone = 0; zone < 6; ++zone)
    for (const bool end : {true, false}) {
      SCOPED_TRACE(testing::Message() << "figure 28.3-1, zone " << zone + 1 << (end ? "E" : ""));
      const WindTarget target = zones[zone] | (end ? WindTarget::EndZone : WindTarget::InteriorZone);
      surface_.pattern = zone < 4 ? WLoadPattern::B1 : WLoadPattern::B2;
      EXPECT_NEAR(GetCoefficient(target), LowRiseAlong[zone][end ? 0 : 1], 1e-5) << "along the ridge";
      if (zone > 3) continue;
      surface_.pattern = WLoadPattern::A1;
      for (const auto& [slope, column] : {std::pair{5, 0}, {20, 1}, {30, 2}, {45, 2}, {90, 3}}) {
        SetSlope(slope);
        EXPECT_NEAR(GetCoefficient(target), (end ? LowRiseEnds : LowRiseMiddle)[zone][column], 1e-5) << slope;
      }
    }
}

TEST_F(Asce7, WindOnPartsOfWalls) {
  surface_.type = WLoadType::WindCladding;
  SetSlope(20);
  for (size_t zone : {0u, 1u})
    for (size_t large : {0u, 1u}) {
      SetHeight(60);
      surface_.area = large ? 500 : 10;
      EXPECT_NEAR(GetCoefficient(WindTarget::Wall, zone), WallSuction[zone][large], 1e-5)
          << "figure 30.3-1, zone " << 5 - zone << ", " << surface_.area;
      SetHeight(61);
      surface_.area = large ? 500 : 20;
      EXPECT_NEAR(GetCoefficient(WindTarget::Wall, zone), HighWallSuction[zone][large], 1e-5)
          << "figure 30.5-1, zone " << 5 - zone << ", " << surface_.area;
    }
  SetHeight(30);
  surface_.area = 10;
  SetSlope(10);
  EXPECT_NEAR(GetCoefficient(WindTarget::Wall), -1.4 * 0.9, 1e-5) << "figure 30.3-1, note 5";
  for (int openings = 0; openings < 3; ++openings) {
    wind_.data.openings = openings;
    EXPECT_NEAR(ComputeWindPressure(wind_, surface_).internal, InternalPressure[openings], 1e-5)
        << "table 26.13-1, enclosure " << openings;
  }
}

TEST_F(Asce7, SeismicFactorsOfTheUbcOf1997) {
  using enum UbcCoefficient;
  for (const auto& [zone, row] : {std::pair{1, 0}, {2, 1}, {5, 2}}) {
    SCOPED_TRACE(testing::Message() << "UBC tables 16-I, 16-Q and 16-R, zone " << zone);
    const auto& [Z, CaOfA, CaOfD, CvOfA, CvOfD] = Zones[row];
    EXPECT_NEAR(*GetZoneFactor(zone), Z, 1e-5);
    EXPECT_NEAR(*GetUbcCoefficient(Ca, zone, SiteClass::A), CaOfA, 1e-5);
    EXPECT_NEAR(*GetUbcCoefficient(Ca, zone, SiteClass::D), CaOfD, 1e-5);
    EXPECT_NEAR(*GetUbcCoefficient(Cv, zone, SiteClass::A), CvOfA, 1e-5);
    EXPECT_NEAR(*GetUbcCoefficient(Cv, zone, SiteClass::D), CvOfD, 1e-5);
  }
  WBuildingSite site;
  site.seismic.standard = LoadStandard::UBC;
  for (const auto& [importance, factor] : {std::pair{Importance::Low, 1.0f},
                                           {Importance::Normal, 1.0f},
                                           {Importance::High, 1.0f},
                                           {Importance::PostDisaster, 1.25f},
                                           {Importance::Hazardous, 1.25f}}) {
    site.general.importance = importance;
    EXPECT_EQ(WSeismicSite(site, settings_).GetImportanceFactorByCode(), factor)
        << "UBC table 16-K, I of importance " << static_cast<int>(importance);
  }
  for (const auto& [group, row, R] : {std::tuple{0, 0, 5.5f}, {0, 1, 4.5f}, {1, 0, 6.5f}, {1, 1, 5.0f}}) {
    const SeismicSystem* walls = FindSeismicSystem(LateralCode::UBC, group, row);
    ASSERT_NE(walls, nullptr);
    EXPECT_EQ(walls->R, R) << "UBC table 16-N, light-framed walls";
    EXPECT_EQ(walls->overstrength, 2.8f) << "UBC table 16-N, light-framed walls";
  }
  EXPECT_FLOAT_EQ(*GetNearSourceFactor(Ca, 1, 2), 1.5f) << "UBC table 16-S";
  EXPECT_FLOAT_EQ(*GetNearSourceFactor(Cv, 2, 2), 1.6f) << "UBC table 16-T";
}
}  // namespace
