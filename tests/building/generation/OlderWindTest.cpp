// Wind by the US codes before ASCE 7. Expected values were calculated from the codes' tables.
#include <gtest/gtest.h>

#include "building/generation/GenerateLoads.h"
#include "building/generation/wind/OlderWind.h"
#include "building/lateral/FindingCode.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {

constexpr auto WindwardWall = WindTarget::Wall | WindTarget::Windward,
               LeewardWall = WindTarget::Wall | WindTarget::Leeward,
               WindwardRoof = WindTarget::Roof | WindTarget::Windward,
               LeewardRoof = WindTarget::Roof | WindTarget::Leeward,
               LiftedRoof = WindTarget::Roof | WindTarget::ParallelWindward;

// Returns a wind of 100 mph on an enclosed building in exposure C. The velocity pressure,
// called qs or Pv in these codes, is 25.6 psf.
WindConditions MakeWind(WindCode code) {
  WindConditions wind;
  wind.code = code;
  wind.method = WWindMethod::General;
  wind.speed = 100;
  wind.data.exposure = 2;
  wind.data.openings = 0;
  return wind;
}

// Returns a surface of a building of 40 x 40 ft, 25 ft high.
WindSurfaceShape MakeSurface(WindTarget target, float slope = 0, WLoadType type = WLoadType::WindShear) {
  return {
      .target = target, .type = type, .roofSlope = slope, .meanRoofHeight = 25, .depth = 40, .width = 40, .area = 10};
}

TEST(NormalForceMethod, HasTheCoefficientsOfItsTables) {
  constexpr float base = 25.6f * 1.19f;  // pressure qs in psf x exposure factor Ce
  struct Case {
    WindTarget target;
    float slope, coefficient, partiallyEnclosed;
  };
  const Case cases[] = {{WindwardWall, 0, 0.8f, 0.8f},   {LeewardWall, 0, -0.5f, -0.5f},
                        {WindwardRoof, 5, -0.7f, -1.2f}, {WindwardRoof, 20, 0.3f, 0.3f},
                        {WindwardRoof, 45, 0.4f, 0.4f},  {WindwardRoof, 50, 0.7f, 0.7f},
                        {LeewardRoof, 20, -0.7f, -1.2f}, {WindwardRoof | WindTarget::AtticWall, 90, 0.8f, 0.8f}};
  for (const Case& each : cases) {
    WindConditions wind = MakeWind(WindCode::NormalForce);
    const WindSurfaceShape surface = MakeSurface(each.target, each.slope);
    EXPECT_NEAR(ComputeWindPressure(wind, surface).pressure[0], base * each.coefficient, 0.01f) << each.slope;
    wind.data.openings = 1;
    EXPECT_NEAR(ComputeWindPressure(wind, surface).pressure[0], base * each.partiallyEnclosed, 0.01f) << each.slope;
  }
  // At 85 mph, the pressure qs is midway between 16.4 and 20.8 psf. Ce is 0.62 up to 15 ft in exposure B, and the
  // importance factor of essential buildings is 1.15.
  WindConditions wind = MakeWind(WindCode::NormalForce);
  wind.speed = 85;
  wind.data.exposure = 1;
  wind.importance = Importance::PostDisaster;
  WindSurfaceShape wall = MakeSurface(WindwardWall);
  wall.meanRoofHeight = 12;
  EXPECT_NEAR(ComputeWindPressure(wind, wall).pressure[0], 18.6f * 0.62f * 0.8f * 1.15f, 0.01f);
  // Uplift is greatest on roofs with slopes between 2 and 9 in 12.
  const std::pair<float, float> lifts[] = {{0, -0.7f}, {20, -0.9f}, {40, -0.7f}};
  for (const auto& [slope, coefficient] : lifts) {
    const WindSurfaceShape roof = MakeSurface(LiftedRoof, slope, WLoadType::WindUplift);
    EXPECT_NEAR(ComputeWindPressure(MakeWind(WindCode::NormalForce), roof).pressure[0], base * coefficient, 0.01f);
  }
}

TEST(VelocityPressureMethod, HasTheCoefficientsOfItsTables) {
  constexpr float base = 25.6f * 0.93f, gust = 1.27f;  // pressure Pv in psf x exposure factor Kz; gust factor Gh
  struct Case {
    WindTarget target;
    float slope, depth, coefficient;
  };
  const Case cases[] = {{WindwardWall, 0, 40, 0.8f},
                        {LeewardWall, 0, 40, -0.5f},
                        {LeewardWall, 0, 80, -0.3f},
                        {LeewardRoof, 20, 40, -0.7f},
                        {WindwardRoof, 30, 50, -0.2f},  // ratio of height to length h/L = 0.5
                        {WindwardRoof, 25, 50, (-0.75f - 0.2f) / 2},
                        {WindwardRoof, 12, 100, 0.2f},  // h/L = 0.25
                        {WindwardRoof, 55, 40, 0.55f},
                        {WindwardRoof, 60, 40, 0.6f}};
  const WindConditions wind = MakeWind(WindCode::VelocityPressure);
  for (const Case& each : cases) {
    WindSurfaceShape surface = MakeSurface(each.target, each.slope);
    surface.depth = each.depth;
    EXPECT_NEAR(ComputeWindPressure(wind, surface).pressure[0], base * gust * each.coefficient, 0.01f) << each.slope;
  }
  // Uplift on a roof of 12 degrees: the coefficient for suction on its windward side
  // is -0.9, and internal pressure adds -0.25.
  WindSurfaceShape roof = MakeSurface(LiftedRoof, 12, WLoadType::WindUplift);
  EXPECT_NEAR(ComputeWindPressure(wind, roof).pressure[0], base * (-0.9f * gust - 0.25f), 0.01f);
  // The coefficient of a flat roof on a narrow tower is -0.8.
  roof.roofSlope = 0;
  roof.depth = 9;
  EXPECT_NEAR(ComputeWindPressure(wind, roof).pressure[0], base * (-0.8f * gust - 0.25f), 0.01f);
}

// Coefficients of components and cladding in the end zones of a surface, and between them.
TEST(OlderComponents, HaveTheCoefficientsOfTheirTables) {
  struct Case {
    WindCode code;
    WindTarget target;
    float slope, area;
    int openings;
    std::array<float, 2> coefficients;  // in and between the end zones, with internal pressure
  };
  using enum WindCode;
  constexpr auto Wall = WindTarget::Wall, Roof = WindTarget::Roof;
  const Case cases[] = {{NormalForce, Wall, 0, 10, 0, {-1.5f, -1.2f}},
                        {NormalForce, Wall, 0, 10, 3, {-1.5f, -1.2f}},
                        {NormalForce, Wall, 0, 10, 1, {-1.6f, -1.6f}},
                        {NormalForce, Roof, 5, 10, 0, {-2.3f, -1.3f}},
                        {NormalForce, Roof, 20, 10, 1, {-2.6f, -1.6f}},
                        {VelocityPressure, Wall, 0, 10, 0, {-2.25f, -1.75f}},
                        {VelocityPressure, Wall, 0, 500, 1, {-1.85f, -1.85f}},
                        {VelocityPressure, Roof, 5, 10, 0, {-2.85f, -1.7f}},
                        {VelocityPressure, Roof | WindTarget::CornerZone, 5, 100, 0, {-1.75f, -1.45f}}};
  for (const Case& each : cases) {
    WindConditions wind = MakeWind(each.code);
    wind.data.openings = each.openings;
    WindSurfaceShape surface = MakeSurface(each.target, each.slope, WLoadType::WindCladding);
    surface.area = each.area;
    const WindPressureSteps steps = ComputeWindPressure(wind, surface);
    for (const size_t zone : {0, 1})
      EXPECT_NEAR(steps.pressure[zone], 25.6f * (each.code == NormalForce ? 1.19f : 0.93f) * each.coefficients[zone],
                  0.01f)
          << each.slope << " " << each.openings << " " << zone;
  }
  WindSurfaceShape wall = MakeSurface(Wall);
  EXPECT_FLOAT_EQ(GetEdgeZoneWidth(MakeWind(NormalForce), wall), 4);
  wall.depth = wall.width = 200;
  EXPECT_FLOAT_EQ(GetEdgeZoneWidth(MakeWind(NormalForce), wall), 10);
  EXPECT_FLOAT_EQ(GetEdgeZoneWidth(MakeWind(VelocityPressure), wall), 10);  // 0.4 x the height of 25 ft
}

class OlderWind : public testing::Test {
 protected:
  OlderWind() {
    house_.site.wind.speed = 100 * 63360 / 3600.0f;
    house_.site.wind.openings = 0;
    input_.preferences.SetAll(true);
    input_.preferences.levels = {1, 7};
    input_.features.upliftByBlock = true;
  }
  LoadGenerationResult Generate(LateralCode code, WWindMethod method = WWindMethod::General) {
    input_.settings.design.SetCode(code);
    input_.settings.design.designCode = code;
    input_.settings.design.windMethod = method;
    house_.site.designCode = code;
    house_.site.wind.method = method;
    WProgress progress;
    return GenerateLoads(house_, input_, progress);
  }
  // Returns the whole force of the wind on one face, with the suction on the opposite one.
  static double GetForce(const WStructure& structure, WFaceIndex windward) {
    double force = 0;
    for (const WLoad* load : structure.loads) {
      const bool pressed = load->GetFace() == windward;
      const bool drawn = (static_cast<int>(load->GetFace()) + 2) % 4 == static_cast<int>(windward);
      const WWindSide side = load->GetWindSide();
      if (load->GetLoadType() == WLoadType::WindShear &&
          ((pressed && side == WWindSide::Side1) || (drawn && side == WWindSide::Side0)))
        force += load->GetTotal();
    }
    return std::abs(force);
  }
  static std::string GetRefusal(const LoadGenerationResult& made) {
    for (const RunFinding& finding : made.findings)
      if (finding.code == FindingCode::KindRefused) return finding.subject;
    return "";
  }
  RegionScope region_{REGION::USA};
  WStructure house_ = Build({.slope = 26.565f});  // 40 x 30 ft, walls of 8 ft, roof 6 in 12: 7.5 ft high
  GenerationInput input_;
};

TEST_F(OlderWind, AddsUpToTheForceOnAWholeBuilding) {
  struct Case {
    LateralCode code;
    double pressure, walls, roof;  // velocity pressure in psf; sums of the windward and leeward coefficients
  };
  // Up to a height of 15 ft, Ce is 1.06, Kz 0.80 and Gh 1.32. The coefficient of the windward roof is interpolated
  // between those for h/L 0.3 and 0.5, at 26.6 degrees.
  const double height = house_.blocks[0]->GetRoofHeight(WRoofHeight::Mean) / 12;
  ASSERT_LT(height, 15);
  const double pushLow = 0.2 + 0.1 * 0.6565, pushHigh = -0.75 + 0.55 * 0.6565;
  const double push = pushLow + (pushHigh - pushLow) * (height / 30 - 0.3) / 0.2;
  const Case cases[] = {{LateralCode::UBC, 25.6 * 1.06, 0.8 + 0.5, 0.3 + 0.7},
                        {LateralCode::BOCA, 25.6 * 0.80 * 1.32, 0.8 + 0.5, push + 0.7}};
  for (const Case& each : cases) {
    const LoadGenerationResult made = Generate(each.code);
    ASSERT_EQ(GetRefusal(made), "");
    bool lifted = false, clad = false;
    for (const WLoad* load : made.structure->loads) {
      lifted |= load->GetLoadType() == WLoadType::WindUplift && load->GetTotal() > 0;
      clad |= load->GetLoadType() == WLoadType::WindCladding && load->GetMagnitude(WLoadEnd::Start) > 0;
      EXPECT_NE(load->GetCaseSlot(), WLateralCase::Minimum);
    }
    const double wallHeight = 4 + house_.storeys[1].floorDepth / 12;
    EXPECT_NEAR(GetForce(*made.structure, WFaceIndex::North),
                each.pressure * 40 * (wallHeight * each.walls + 7.5 * each.roof), 3);
    EXPECT_TRUE(lifted && clad);
  }
}

// Compares forces in pounds with those of a separate calculation, which was written only from the texts of the codes.
TEST_F(OlderWind, AgreesWithASecondCalculation) {
  struct Case {
    LateralCode code;
    PlainHouse house;
    float speed;
    int exposure, openings;
    Importance importance;
    double northSouth, eastWest, uplift;
  };
  const Case cases[] = {{LateralCode::UBC, {.slope = 20}, 100, 2, 1, Importance::Normal, 14533, 7122, 45588},
                        {LateralCode::UBC,
                         {.levels = 2, .length = 600, .roof = WRoofStyle::Hip, .slope = 50, .overhang = 24},
                         105,
                         3,
                         3,
                         Importance::Hazardous,
                         93722,
                         48894,
                         63946},
                        {LateralCode::BOCA, {.width = 600, .slope = 13}, 90, 2, 0, Importance::Low, 6216, 8534, 42938},
                        {LateralCode::BOCA,
                         {.levels = 2, .roof = WRoofStyle::Hip, .slope = 38, .overhang = 12},
                         100,
                         1,
                         1,
                         Importance::PostDisaster,
                         20160,
                         13754,
                         33535}};
  for (const Case& each : cases) {
    house_ = Build(each.house);
    house_.generation.enclosureClassified = true;  // keeps the enclosure class that is set below
    input_.answers[RunQuestion::Enclosure] = RunAnswer::No;
    house_.site.wind.speed = each.speed * 63360 / 3600;
    house_.site.wind.exposure = each.exposure;
    house_.site.wind.openings = each.openings;
    house_.site.general.importance = each.importance;
    const LoadGenerationResult made = Generate(each.code);
    ASSERT_EQ(GetRefusal(made), "");
    double uplift = 0;
    for (const WLoad* load : made.structure->loads)
      if (load->GetLoadType() == WLoadType::WindUplift && load->GetWindSide() == WWindSide::Side1)
        uplift += load->GetTotal();
    const double forces[] = {GetForce(*made.structure, WFaceIndex::North), GetForce(*made.structure, WFaceIndex::East),
                             uplift};
    const double expected[] = {each.northSouth, each.eastWest, each.uplift};
    for (const size_t i : {0, 1, 2})
      EXPECT_NEAR(forces[i], expected[i], expected[i] / 500) << &each - cases << " " << i;
  }
}

// Outside the range of the codes' tables, the program generates no wind loads and reports the reason.
TEST_F(OlderWind, IsRefusedOutsideTheRangeOfItsTables) {
  struct Case {
    LateralCode code;
    std::function<void(WStructure&)> change;
    const char* reason;
  };
  const Case cases[] = {
      {LateralCode::UBC, [](WStructure& house) { house.site.wind.speed *= 1.31f; }, "wind speeds above 130 mph"},
      {LateralCode::UBC, [](WStructure& house) { house.site.wind.exposure = 0; }, "exposure"},
      {LateralCode::BOCA, [](WStructure& house) { house.site.general.importance = Importance::Hazardous; },
       "importance category"},
      {LateralCode::BOCA,
       [](WStructure& house) {
         const WBuildingSite site = house.site;
         house = Build({.levels = 3, .width = 200});
         house.site = site;
       },
       "wind on roofs higher than 1.5 times their depth along the wind"},
      {LateralCode::SBC, [](WStructure&) {}, "low-rise wind procedure of the Standard Building Code"}};
  for (const Case& each : cases) {
    const WStructure before = house_;
    each.change(house_);
    const LoadGenerationResult made = Generate(each.code);
    EXPECT_TRUE(GetRefusal(made).ends_with(each.reason)) << GetRefusal(made);
    EXPECT_FALSE(made.structure && made.structure->loads.HasLoadType(WLoadType::WindShear));
    house_ = before;
  }
  EXPECT_EQ(GetRefusal(Generate(LateralCode::BOCA, WWindMethod::AsceGeneral)), "");
}

}  // namespace
