#include <gtest/gtest.h>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/MissingWind.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteWind.h"
#include "common/units/Numerics.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "tests/building/House.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"

namespace {
constexpr float psf = 1 / 144.0f;

WindConditions MakeAsceWind(int exposure = 2, float speed = 115) {
  WindConditions wind;
  wind.data.exposure = exposure;
  wind.data.openings = 0;
  wind.speed = speed;
  return wind;
}

// The velocity pressure is 0.00256 Kz Kd V^2 = 0.00256 x 0.849 x 0.85 x 115^2 psf, with Kz from ASCE 7 table 26.10-1.
TEST(WindPressures, OfAsceHaveTheValuesOfItsTables) {
  const RegionScope region(REGION::USA);
  EXPECT_NEAR(GetVelocityPressure(MakeAsceWind(), 15, false), 24.43f, 0.01f);
  EXPECT_NEAR(GetExposureFactor(MakeAsceWind(1), 40, false), 0.76f, 0.005f);
  EXPECT_NEAR(GetExposureFactor(MakeAsceWind(1), 15, true), 0.70f, 0.005f);  // a height of 15 ft counts as 30 ft
  EXPECT_NEAR(GetExposureFactor(MakeAsceWind(3), 100, false), 1.43f, 0.005f);
  EXPECT_LE(GetRigidGustFactor(2, 20, 40), 0.85f);

  // The building is on the crest of a ridge 100 ft high, which is half as high 250 ft away. The topographic factors are
  // K1 = 0.4 x 1.45, K2 = 1 and K3 = e^(-3 x 30 / 250).
  WindConditions hill = MakeAsceWind();
  hill.data.topography = Topography::Ridge;
  hill.hillHeight = 100;
  hill.hillLength = 250;
  const float speedUp = 0.4f * 1.45f * std::exp(-0.36f);
  EXPECT_NEAR(GetTopographicFactor(hill, 30), (1 + speedUp) * (1 + speedUp), 1e-4f);
  hill.crestDistance = 1000;
  EXPECT_EQ(GetTopographicFactor(hill, 30), 1);

  // The building is at the edge of a cliff whose length wasn't entered. The cliff then counts as
  // half as high as long, so K1 is 0.5 x 0.85.
  hill.data.topography = Topography::Escarpment;
  hill.hillLength = hill.crestDistance = 0;
  const float overCliff = 0.5f * 0.85f * std::exp(-0.375f);
  EXPECT_NEAR(GetTopographicFactor(hill, 30), (1 + overCliff) * (1 + overCliff), 1e-4f);
  EXPECT_EQ(FindMissingWindValue(hill), "");
  hill.hillHeight = 0;
  EXPECT_EQ(FindMissingWindValue(hill), "height of the hill");

  // ASCE 7-16 26.8.1 includes hills only from a ratio of height to length H / Lh of 0.2 on.
  hill.hillHeight = 20;
  for (const float length : {100.f, 101.f}) {
    hill.hillLength = length;
    EXPECT_NEAR(GetTopographicFactor(hill, 0), length == 100 ? 1.17f * 1.17f : 1, 1e-4f) << length;
  }
}

// The roof of a shed of 80 x 20 ft slopes down towards the wind. So its high side is leeward, and has the same
// suction as the wall below it: Cp is -0.2.
TEST(WindPressures, OnTheHighSideOfAShedAreThoseOfAWallByAsce) {
  const RegionScope region(REGION::USA);
  WindConditions wind = MakeAsceWind();
  wind.method = WWindMethod::AsceGeneral;
  WindSurfaceShape surface;
  surface.height = {8, 8};
  surface.eaveHeight = 10, surface.meanRoofHeight = 14, surface.ridgeHeight = surface.buildingHeight = 18;
  surface.width = 20, surface.depth = 80;
  surface.roofSlope = 90;
  surface.steepestSlope = 20;
  for (const WindTarget part : {WindTarget::Wall, WindTarget::Roof | WindTarget::AtticWall}) {
    surface.target = part | WindTarget::Leeward;
    EXPECT_FLOAT_EQ(ComputeWindPressure(wind, surface).external[0], -0.2f);
  }
}

// By the low-rise methods, the high side of a shed has the greater of two suctions: that of a leeward wall (zones 4 and
// 4E) for the slope of the roof, or that of zone 3 for a roof of 90 degrees.
TEST(WindPressures, OnTheHighSideOfAShedAreNoLessThanOnTheWallByLowRiseMethods) {
  struct Row {
    bool canada, end;
    float slope, coefficient;
  };
  for (const Row& row : {Row{false, false, 20, -0.43f}, Row{false, true, 20, -0.64f}, Row{false, false, 5, -0.37f},
                         Row{true, false, 20, -0.8f}, Row{true, true, 20, -1.2f}, Row{true, false, 5, -0.7f}}) {
    const RegionScope region(row.canada ? REGION::Canada : REGION::USA);
    WindConditions wind = MakeAsceWind();
    if (row.canada) wind.code = WindCode::Nbc;
    wind.method = row.canada ? WWindMethod::LowRise : WWindMethod::AsceLowRise;
    WindSurfaceShape surface;
    surface.height = {8, 8};
    surface.eaveHeight = 10, surface.meanRoofHeight = 14, surface.ridgeHeight = surface.buildingHeight = 18;
    surface.width = surface.depth = 24;
    surface.roofSlope = 90;
    surface.steepestSlope = row.slope;
    surface.pattern = WLoadPattern::A1;
    surface.target = WindTarget::Roof | WindTarget::AtticWall | WindTarget::Leeward;
    if (row.end) surface.target = surface.target | WindTarget::EndZone;
    EXPECT_NEAR(ComputeWindPressure(wind, surface).external[0], row.coefficient, 1e-4f)
        << row.canada << row.end << row.slope;
  }
}

// Wind 6 m above the edge of a cliff 10 m high, by NBC 4.1.7.4. The speed-up S is 1.3 x 0.5 x e^(-2.5 x 6 / 20) =
// 0.3070. The topographic factor Ct is (1 + S / Cg) (1 + S), where Cg is the gust factor of the building or component.
// Before 2015, Ct was (1 + S)^2. The effect of the cliff ends 4 Lh = 80 m behind its edge.
TEST(WindPressures, OfNbcIncreaseAboveCliffs) {
  const RegionScope region(REGION::Canada);
  struct Row {
    int edition;
    bool ofComponent, upwind;
    float distance, factor;
  };
  for (const Row& row :
       {Row{2020, false, false, 0, 1.5077f}, Row{2020, true, false, 0, 1.4676f}, Row{2010, true, false, 0, 1.7084f},
        Row{2020, false, false, 40, 1.2419f}, Row{2020, false, true, 30, 1}, Row{2020, false, false, 80, 1}}) {
    WindConditions wind;
    wind.code = WindCode::Nbc;
    wind.nbcEdition = row.edition;
    wind.data.topography = Topography::Escarpment;
    wind.data.upwindOfCrest = row.upwind;
    wind.hillHeight = 10;
    wind.crestDistance = row.distance;
    EXPECT_NEAR(GetTopographicFactor(wind, 6, row.ofComponent), row.factor, 2e-4f) << row.edition << row.distance;
  }
}

TEST(WindPressures, OfNbcHaveTheExposureFactorOfTheWallsHeight) {
  const RegionScope region(REGION::Canada);
  WindConditions wind;
  wind.code = WindCode::Nbc;
  wind.method = WWindMethod::LowRise;
  wind.nbcEdition = 2020;
  wind.data.pressure = 0.5f;
  wind.data.exposure = 0;
  wind.data.openings = 0;
  wind.data.importanceFactor = 1.15f;
  WindSurfaceShape wall;
  wall.target = WindTarget::Wall | WindTarget::Windward | WindTarget::InteriorZone;
  wall.pattern = WLoadPattern::A1;
  wall.roofSlope = 20;
  wall.height = {2, 2};
  wall.eaveHeight = 3;
  wall.meanRoofHeight = 4;
  wall.ridgeHeight = wall.buildingHeight = 5;
  wall.depth = wall.width = 10;
  // The exposure factor Ce at a height of 6 m is 0.6^0.2 = 0.903, and the wall's coefficient CpCg is 1.0.
  EXPECT_NEAR(ComputeWindPressure(wind, wall).pressure[0], 1.15f * 0.5f * 0.9029f * 1.0f, 1e-4f);
  // By the codes before 2015, a cliff with S = 0.3070 at this height reduces the gust factor Cg from 2.5 to 1 + 1.5 /
  // 1.307 = 2.1477. The coefficient CpCg of 1.75 is reduced in proportion.
  WindConditions cliff = wind;
  cliff.nbcEdition = 2010;
  cliff.data.topography = Topography::Escarpment;
  cliff.hillHeight = 10;
  WindSurfaceShape component = wall;
  component.type = WLoadType::WindCladding;
  component.area = 1;
  const float outside = 1.75f * 2.1477f / 2.5f, inside = 2 * -0.15f;
  EXPECT_NEAR(ComputeWindPressure(cliff, component).pressure[1], 1.15f * 0.5f * 1.7084f * 0.9029f * (outside - inside),
              2e-3f);
  // For a ratio H / D of 0.5, Cp is 0.27 x 2.5. The exposure factor Ce is 0.9 at this
  // low height, and the gust factor Cg is 2.
  wind.method = WWindMethod::General;
  EXPECT_NEAR(ComputeWindPressure(wind, wall).pressure[0], 1.15f * 0.5f * 0.9f * 2 * 0.675f, 1e-4f);
}

// A house of 20 m stands in open terrain. On the wall of its first storey, the exposure factor is that at 3 m
// for pressure, and that at 20 m for suction.
TEST(WindPressures, OfNbcHaveTheSameSuctionOnAllStoreys) {
  WindConditions wind;
  wind.code = WindCode::Nbc;
  wind.method = WWindMethod::General;
  wind.nbcEdition = 2020;
  wind.data.pressure = 0.5f;
  wind.data.exposure = 0;
  WindSurfaceShape wall;
  wall.type = WLoadType::WindCladding;
  wall.height = {3, 3};
  wall.eaveHeight = wall.meanRoofHeight = wall.ridgeHeight = wall.buildingHeight = 20;
  wall.depth = wall.width = 10;
  wall.target = WindTarget::Wall | WindTarget::Windward;
  EXPECT_NEAR(ComputeWindPressure(wind, wall).exposure, 0.9f, 1e-4f);
  wall.target = WindTarget::Wall | WindTarget::Leeward;
  EXPECT_NEAR(ComputeWindPressure(wind, wall).exposure, 1.1487f, 1e-4f);  // (20 m / 10 m)^0.2
}

// NBC 4.1.7.3: rough terrain reduces the wind only if it extends for 1 km or 20 times the height of the building,
// whichever is more. 0 and 1001 mean that the user has entered no distance.
TEST(WindPressures, OfNbcAreReducedOnlyWhereRoughTerrainIsLongEnough) {
  const RegionScope region(REGION::Canada);
  WStructure house = MakeHouse();
  LayoutDesignSettings settings;
  settings.windMethod = WWindMethod::LowRise;
  const auto getFactor = [&](float distance) {
    house.site.wind.terrainDistance = distance;
    return GetExposureFactor(GetWindConditions(house, settings), 6, false);
  };
  house.site.wind.exposure = 1;
  for (const float distance : {0.f, 1.f, 1001.f}) EXPECT_FLOAT_EQ(getFactor(distance), 0.7f) << distance;
  for (const float distance : {0.1f, 0.99f}) EXPECT_NEAR(getFactor(distance), 0.9029f, 1e-4f) << distance;
  house.site.wind.terrainDistance = 1.1f;
  for (const float height : {50.f, 60.f})
    EXPECT_EQ(IsOpenTerrain(house.site.wind, ToInternalLength(height, Metric, Scale::Metre)), height == 60) << height;
}

TEST(WindPressures, NeedAllWindValues) {
  WindConditions wind = MakeAsceWind();
  EXPECT_EQ(FindMissingWindValue(wind), "");
  wind.speed = 0;
  EXPECT_EQ(FindMissingWindValue(wind), "wind speed");
  wind.code = WindCode::Nbc;
  wind.data.exposure = 0;
  EXPECT_EQ(FindMissingWindValue(wind), "reference velocity pressure");
}

// A tower 183 m high and 30.5 m wide in rough terrain, with a wind of 27.4 m/s, a
// frequency of 0.2 Hz and a damping of 1.5 %.
TEST(WindPressures, OfFlexibleBuildingsIncludeResonance) {
  const float pressure = 27.4f * 27.4f * 1.2929f / 2000;
  const DynamicGust gust = ComputeDynamicGust({pressure, 1, 183, 30.5f, 0.2f, 0.015f});
  EXPECT_NEAR(gust.background, 0.62f, 0.005f);
  EXPECT_NEAR(gust.size, 0.11f, 0.005f);
  EXPECT_NEAR(gust.energy, 0.28f, 0.005f);
  EXPECT_NEAR(gust.peak, 3.75f, 0.01f);
  EXPECT_NEAR(gust.factor, 2.41f, 0.01f);
}

class WindLoads : public ::testing::Test {
 protected:
  static GenerationInput MakeInput(WWindMethod method) {
    GenerationInput input;
    input.settings.design.windMethod = method;
    input.preferences.SetAll(true);
    input.preferences.levels = {1, 7};
    return input;
  }
  static void SetWind(WStructure& structure) {
    structure.site.wind.speed = 115 * 63360 / 3600.0f;
    structure.site.wind.exposure = 2;
  }
  static LoadGenerationResult Generate(const WStructure& structure, WWindMethod method) {
    WProgress progress;
    return GenerateLoads(structure, MakeInput(method), progress);
  }

 private:
  RegionScope region_{REGION::USA};
};

double GetForce(const WStructure& structure, int direction, WWindSide towards, WLateralCase slot,
                WLoadPattern pattern = WLoadPattern::None) {
  double sum = 0;
  for (const WLoad* load : structure.loads) {
    const bool turned = load->GetFace() == WFaceIndex::North || load->GetFace() == WFaceIndex::East;
    const bool side1 = (load->GetWindSide() == WWindSide::Side1) != turned;
    if (load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Generated &&
        static_cast<int>(load->GetFace()) % 2 == direction && side1 == (towards == WWindSide::Side1) &&
        load->GetCaseSlot() == slot && load->GetPattern() == pattern)
      sum += load->GetTotal();
  }
  return sum;
}

// A house of 40 x 30 ft with a flat roof has one storey of 8 ft, so only the wind on the upper 4 ft of its
// walls loads the roof. The wind is 115 mph in exposure C: the velocity pressure at 15 ft is 24.43 psf, and
// the gust factor G is 0.85. The coefficients Cp are 0.8 and 0.5 on the sides of 40 ft. On those of 30 ft
// they are 0.8 and 0.4333, since L/B is 1.333.
TEST_F(WindLoads, OfAFlatBuildingAreThoseOfTheUpperHalfOfItsWalls) {
  SmallBuilding building;
  SetWind(building.structure);
  building.structure.blocks[0]->SetFlatRoof(true);
  const LoadGenerationResult result = Generate(building.structure, WWindMethod::AsceGeneral);
  ASSERT_EQ(result.outcome, LateralOutcome::Done);
  const WStructure& made = *result.structure;
  for (WWindSide side : {WWindSide::Side1, WWindSide::Side0}) {
    EXPECT_NEAR(GetForce(made, 0, side, WLateralCase::None), 24.43 * 0.85 * 1.3 * 40 * 4, 5);
    EXPECT_NEAR(GetForce(made, 1, side, WLateralCase::None), 24.43 * 0.85 * 1.2333 * 30 * 4, 5);
    EXPECT_NEAR(GetForce(made, 0, side, WLateralCase::Minimum), 16 * 40 * 4, 0.5);
  }
}

// A gable in the east is 30 ft wide and 15 ft high, so its area is 225 ft2. For wind on the gable, this area counts as
// wall, with 16 psf. For wind on the hip at the other end, half of the area counts as roof, with 8 psf.
TEST_F(WindLoads, WithMinimumPressureTreatAGableInFrontOfAHipAsWall) {
  SmallBuilding building;
  SetWind(building.structure);
  WBlock& block = *building.structure.blocks[0];
  block.ApplyDefaultRoof({WRoofStyle::Hip, 45, 0});
  block.panels[1].type = WRoofPanelType::Gable;
  block.panels[1].slope = WRoofPanel::Vertical;
  block.BuildRoofPanels();
  const LoadGenerationResult result = Generate(building.structure, WWindMethod::AsceLowRise);
  EXPECT_NEAR(GetForce(*result.structure, 1, WWindSide::Side0, WLateralCase::Minimum), 16 * 30 * 4 + 16 * 225, 1);
  EXPECT_NEAR(GetForce(*result.structure, 1, WWindSide::Side1, WLateralCase::Minimum), 16 * 30 * 4 + 12 * 225, 1);
}

// A hip may be vertical, and is then a gable wall: on its 225 ft2, in a house of 40 x
// 30 ft, the wind is the same as on a wall.
TEST_F(WindLoads, OnVerticalHipsAreThoseOfWalls) {
  for (const WWindMethod method : {WWindMethod::AsceGeneral, WWindMethod::AsceLowRise}) {
    std::array<double, 2> force{};
    for (const bool hip : {false, true}) {
      SmallBuilding building;
      SetWind(building.structure);
      WBlock& block = *building.structure.blocks[0];
      block.ApplyDefaultRoof({WRoofStyle::Gable, 45, 0});
      for (const size_t end : {1, 3})
        if (hip) block.panels[end].type = WRoofPanelType::Hip;
      block.BuildRoofPanels();
      const LoadGenerationResult result = Generate(building.structure, method);
      const WLateralCase slot = method == WWindMethod::AsceLowRise ? WLateralCase::WindSide1 : WLateralCase::None;
      for (const WLoadPattern pattern : {WLoadPattern::None, WLoadPattern::A1, WLoadPattern::B2})
        force.at(hip) += GetForce(*result.structure, 1, WWindSide::Side1, slot, pattern);
      if (!hip) continue;
      EXPECT_NEAR(GetForce(*result.structure, 1, WWindSide::Side1, WLateralCase::Minimum), 16 * 30 * 4 + 16 * 225, 1);
    }
    EXPECT_GT(force[0], 0);
    EXPECT_GT(force[1], 0.99 * force[0]);
  }
}

TEST_F(WindLoads, AreTheSameWhenGeneratedTwice) {
  for (WWindMethod method : {WWindMethod::AsceGeneral, WWindMethod::AsceLowRise}) {
    WStructure house = MakeHouse();
    SetWind(house);
    const LoadGenerationResult once = Generate(house, method);
    ASSERT_EQ(once.outcome, LateralOutcome::Done);
    const LoadGenerationResult twice = Generate(*once.structure, method);
    const WLoadArray &first = once.structure->loads, &second = twice.structure->loads;
    ASSERT_GT(first.GetSize(), 50);
    ASSERT_EQ(first.GetSize(), second.GetSize());
    for (int i = 0; i < first.GetSize(); ++i) EXPECT_TRUE(*first[i] == *second[i]) << i << first[i]->GetName();
    for (const WindPressureSteps& steps : once.windSteps) EXPECT_LT(steps.load, first.GetSize());
  }
}

// A symmetrical building has the same force from both sides, with a gable roof too.
TEST_F(WindLoads, OfMirroredSidesAreEqual) {
  SmallBuilding building(2);
  SetWind(building.structure);
  const LoadGenerationResult general = Generate(building.structure, WWindMethod::AsceGeneral);
  for (int direction : {0, 1}) {
    const double force = GetForce(*general.structure, direction, WWindSide::Side1, WLateralCase::None);
    EXPECT_GT(force, 1000);
    EXPECT_NEAR(GetForce(*general.structure, direction, WWindSide::Side0, WLateralCase::None), force, 1);
  }
  const LoadGenerationResult lowRise = Generate(building.structure, WWindMethod::AsceLowRise);
  const WBlock& block = *building.structure.blocks[0];
  const int across = block.IsPlaneSide(Side::North) ? 0 : 1;
  const double force =
      GetForce(*lowRise.structure, across, WWindSide::Side1, WLateralCase::WindSide1, WLoadPattern::A1);
  EXPECT_GT(force, 1000);
  EXPECT_NEAR(GetForce(*lowRise.structure, across, WWindSide::Side0, WLateralCase::WindSide0, WLoadPattern::A1), force,
              1);
}

// Loads depend on storeys, blocks and roofs. When these change, a design must not pass with the old loads.
TEST_F(WindLoads, AreOutdatedAfterTheShapeOfTheBuildingChanges) {
  SmallBuilding building;
  SetWind(building.structure);
  WStructure made = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
  DesignInput input;
  input.settings.design = building.settings;
  WProgress progress;
  EXPECT_FALSE(HasFinding(DesignBuilding(made, input, progress).findings, FindingCode::BuildingChanged));
  made.blocks[0]->rise += 24;
  EXPECT_TRUE(HasFinding(DesignBuilding(made, input, progress).findings, FindingCode::BuildingChanged));
  const WStructure anew = *Generate(made, WWindMethod::AsceGeneral).structure;
  EXPECT_FALSE(HasFinding(DesignBuilding(anew, input, progress).findings, FindingCode::BuildingChanged));
}

// A large door in one wall makes an enclosed building a partially enclosed one, with three times the internal pressure.
TEST_F(WindLoads, OnComponentsAreOutdatedAfterALargeDoorIsAdded) {
  SmallBuilding building;
  SetWind(building.structure);
  WStructure made = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
  DesignInput input;
  input.settings.design = building.settings;
  WProgress progress;
  const auto isOutdated = [&](const WStructure& structure) {
    return HasFinding(DesignBuilding(structure, input, progress).findings, FindingCode::LoadsOutdated);
  };
  EXPECT_FALSE(isOutdated(made));
  WShearWall& wall = *made.walls[1];
  const auto at = [&](float along, float height) {
    return WPoint(wall.GetPlaneCoordinate(), along, wall.GetBaseElevation() + height);
  };
  ASSERT_TRUE(wall.AddOpening(at(60, 80), at(220, 0), {WOpeningSide(1), WOpeningSide(1)}));
  EXPECT_TRUE(isOutdated(made));
  EXPECT_FALSE(isOutdated(*Generate(made, WWindMethod::AsceGeneral).structure));
}

// The drawing shows an enclosed building, but the user has chosen a partially enclosed one. Unless
// the user answers otherwise, the program keeps this choice with its higher internal pressure, as
// openings that aren't drawn may let the wind in.
TEST_F(WindLoads, KeepTheInternalPressureOfAPartiallyEnclosedBuilding) {
  constexpr int enclosed = 0, partially = 1, partlyOpen = 2;
  SmallBuilding building;
  SetWind(building.structure);
  WStructure made = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
  ASSERT_EQ(made.site.wind.openings, enclosed);
  for (const auto& [chosen, kept] : {std::pair(partially, partially), {partlyOpen, enclosed}}) {
    made.site.wind.openings = chosen;
    EXPECT_EQ(Generate(made, WWindMethod::AsceGeneral).structure->site.wind.openings, kept);
  }
}

// Wind acts on one face with pressure and on the opposite face with suction at the same time. If there are loads on
// only one of both faces, they are less than the force on the building, so the program reports this.
TEST_F(WindLoads, OnOnlyOneOfTwoFacesAreReported) {
  constexpr int bothFaces = 0, windward = 1, leeward = 2;
  for (const int chosen : {bothFaces, windward, leeward}) {
    SmallBuilding building;
    SetWind(building.structure);
    WStructure house = building.structure;
    GenerationInput input = MakeInput(WWindMethod::AsceGeneral);
    input.preferences.axisSelector = chosen;
    WProgress progress;
    for (const int from : {1, 2, 3, 4}) {
      input.preferences.directionSelector = from;
      house = *GenerateLoads(house, input, progress).structure;
    }
    const auto isTold = [&] {
      return std::ranges::count(CheckGeneratedLoads(house, {}), FindingCode::WindOnOneFace, &RunFinding::code) > 0;
    };
    EXPECT_EQ(isTold(), chosen != bothFaces);
    // A load that the user enters may be for the face without generated loads, so nothing is reported.
    AddFaceLoad(house, {.type = WLoadType::WindShear, .end = 12, .atStart = 1, .atEnd = 1});
    EXPECT_FALSE(isTold());
  }
}

TEST_F(WindLoads, OnGableEndsAreMissingUntilTheyExistForEveryWindDirection) {
  SmallBuilding building(1, 1, {WRoofStyle::Gable});
  SetWind(building.structure);
  GenerationInput input = MakeInput(WWindMethod::AsceGeneral);
  input.preferences.surfaces = {true, true, false};
  WProgress progress;
  WStructure house = *GenerateLoads(building.structure, input, progress).structure;
  EXPECT_EQ(FindMissingWind(house, input.settings.design), MissingWind::OnAllOfAKind);
  for (const auto& [load, missing] : {std::pair(0.1f, MissingWind::OnAllOfAKind), {20.0f, MissingWind::None}}) {
    WStructure entered = house;  // the small load may be for a canopy; the large one counts as wind on the gables
    AddFaceLoad(entered, {.type = WLoadType::WindShear, .end = 360, .atStart = load, .atEnd = load});
    EXPECT_EQ(FindMissingWind(entered, input.settings.design), missing);
  }
  input.preferences.surfaces = {false, false, true};
  for (const int from : {2, 4}) {  // wind on the gables in the east and in the west
    input.preferences.directionSelector = from;
    house = *GenerateLoads(house, input, progress).structure;
    EXPECT_EQ(FindMissingWind(house, input.settings.design), from == 2 ? MissingWind::OnSome : MissingWind::None);
  }
}

// Wind pressure on the parts of a wall doesn't replace the horizontal wind force on it.
TEST_F(WindLoads, AreMissingOnWallsIfOnlyThoseOnComponentsAreLeft) {
  SmallBuilding building(1, 1, {WRoofStyle::Gable, 45});
  SetWind(building.structure);
  WStructure house = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
  const LayoutDesignSettings settings = MakeInput(WWindMethod::AsceGeneral).settings.design;
  EXPECT_EQ(FindMissingWind(house, settings), MissingWind::None);
  for (int i = house.loads.GetSize() - 1; i >= 0; --i)
    if (const auto* wind = dynamic_cast<const WWindLoad*>(house.loads.GetAt(i));
        wind && wind->GetLoadType() == WLoadType::WindShear && GetWindSurface(*wind) == WindSurface::Walls)
      house.loads.DeleteAt(i);
  ASSERT_TRUE(house.loads.HasLoadType(WLoadType::WindCladding));
  EXPECT_EQ(FindMissingWind(house, settings), MissingWind::OnAllOfAKind);
}

// The wind speed changes, and the user generates only some of the loads again. All loads of the earlier wind are
// removed, so those that weren't generated again are missing.
TEST_F(WindLoads, AreMissingIfOnlySomeWereGeneratedForANewWind) {
  using Preferences = WLoadGenerationPreferences;
  void (*const choices[])(Preferences&) = {
      [](Preferences& chosen) { chosen.directionSelector = 1; },
      [](Preferences& chosen) { chosen.surfaces[static_cast<size_t>(WindSurface::Roofs)] = false; }};
  for (const auto& choose : choices) {
    SmallBuilding building(1, 1, {});
    SetWind(building.structure);
    WStructure house = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
    GenerationInput input = MakeInput(WWindMethod::AsceGeneral);
    choose(input.preferences);
    WProgress progress;
    const auto isMissed = [](const WStructure& structure) {
      return structure.generation.missing[static_cast<size_t>(WLoadType::WindShear)];
    };
    EXPECT_FALSE(isMissed(*GenerateLoads(house, input, progress).structure));
    const auto tells = [](const WStructure& structure, FindingCode code) {
      return HasFinding(CheckGeneratedLoads(structure, {}), code);
    };
    const auto lacksASide = [&](const WStructure& structure) {
      return tells(structure, FindingCode::MissingFromASide);
    };
    EXPECT_FALSE(lacksASide(house));
    WStructure fromOneSide = house;
    for (int i = house.loads.GetSize() - 1; i >= 0; --i) {
      const bool north = house.loads[i]->GetFace() == WFaceIndex::North;
      const bool south = house.loads[i]->GetFace() == WFaceIndex::South;
      if ((north || south) && (house.loads[i]->GetWindSide() == WWindSide::Side1) == north)
        fromOneSide.loads.DeleteAt(i);
    }
    EXPECT_TRUE(lacksASide(fromOneSide));
    EXPECT_FALSE(tells(house, FindingCode::OnlyEnteredWind));
    AddFaceLoad(fromOneSide, {.type = WLoadType::WindShear, .end = 12, .atStart = 1, .atEnd = 1});
    EXPECT_FALSE(lacksASide(fromOneSide));  // any entered load counts, even a small one
    EXPECT_TRUE(tells(fromOneSide, FindingCode::OnlyEnteredWind));
    house.site.wind.speed *= 1.1f;
    house = *GenerateLoads(house, input, progress).structure;
    EXPECT_TRUE(isMissed(house));
    EXPECT_FALSE(isMissed(*Generate(house, WWindMethod::AsceGeneral).structure));
  }
}

// If the user enters wind from one side only, the program reports this: such wind lifts only one end of each wall, and
// the other ends would have no hold-downs.
TEST_F(WindLoads, ThatWereEnteredMustActFromBothSides) {
  const SmallBuilding building(2);
  using enum WWindSide;
  struct Case {
    std::vector<std::pair<WFaceIndex, WWindSide>> loads;
    bool refused;
  };
  constexpr auto South = WFaceIndex::South, North = WFaceIndex::North, West = WFaceIndex::West;
  for (const Case& each : {Case{{{South, Side1}, {North, Side0}}, true},
                           {{{South, Side1}, {North, Side1}}, false},
                           {{{South, Side1}, {South, Side0}}, false},
                           {{{South, Both}}, false},
                           {{{South, Both}, {West, Side0}}, true}}) {
    WStructure house = building.structure;
    for (const auto& [face, side] : each.loads)
      AddFaceLoad(house,
                  {.type = WLoadType::WindShear, .face = face, .end = 360, .atStart = 1, .atEnd = 1, .side = side});
    const RunFindings findings = CheckGeneratedLoads(house, {});
    EXPECT_EQ(std::ranges::count(findings, FindingCode::MissingFromASide, &RunFinding::code), each.refused ? 1 : 0);
  }
}

// If the user enters wind on the upper storey only, the program reports this: the
// walls of the lower storey have wind too.
TEST_F(WindLoads, ThatWereEnteredMustActOnLowerLevelsToo) {
  const SmallBuilding building(2);
  for (const int only : {1, 2}) {
    WStructure house = building.structure;
    AddFaceLoad(house, {.type = WLoadType::WindShear, .end = 360, .atStart = 1, .atEnd = 1, .level = only});
    const RunFindings findings = CheckGeneratedLoads(house, {});
    EXPECT_EQ(std::ranges::count(findings, FindingCode::MissingOnLevel, &RunFinding::code), only == 2 ? 1 : 0);
  }
}

// If the user moves an exterior wall, the block and its roof stay where they
// are. The wind loads no longer fit the wall.
TEST_F(WindLoads, AreOutdatedAfterExteriorWallsMove) {
  SmallBuilding building(2);
  SetWind(building.structure);
  const WStructure made = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
  const auto place = [](WStructure& house, int index, const WPoint& from, const WPoint& to) {
    WShearWall& wall = *house.walls[index];
    const float base = wall.GetBaseElevation();
    wall.SetFromCorners({from.x, from.y, base}, {to.x, to.y, base + SmallBuilding::Height}, house.points, false);
  };
  const int west = building.structure.walls.IndexOf(&building.GetWall(WFaceIndex::West, 2));
  constexpr float Width = SmallBuilding::Width;
  WStructure same = made;
  place(same, west, {0, 0}, {0, 100});
  same.walls[AddWall(same, {0, 100}, {0, Width}, 2)]->interior = WFrameInterior::Exterior;
  AddWall(same, {200, 0}, {200, Width}, 2);  // an interior wall
  EXPECT_FALSE(HasShapeChanged(same));
  WStructure moved = made;
  place(moved, west, {36, 0}, {36, Width});
  EXPECT_TRUE(HasFinding(CheckGeneratedLoads(moved, building.settings), FindingCode::BuildingChanged));

  // Where two blocks meet, a wall may be assigned to the other block or to the opposite face without
  // moving. Its wind loads are then outdated too.
  building.structure.blocks.AddNewBlock({-100, 0}, {0, Width}, building.structure.storeys, 2, {});
  const WStructure joined = *Generate(building.structure, WWindMethod::AsceLowRise).structure;
  WStructure other = joined, turned = joined;
  other.walls[west]->blockIndex = 1;
  turned.walls[west]->faceIndex = WFaceIndex::East;
  EXPECT_TRUE(HasShapeChanged(other));
  EXPECT_TRUE(HasShapeChanged(turned));
}

// Wind loads on components depend on the wind method too. So they are outdated after the method changes,
// even if no other wind loads were generated.
TEST_F(WindLoads, OnComponentsAreOutdatedAfterTheMethodChanges) {
  SmallBuilding building;
  SetWind(building.structure);
  GenerationInput input = MakeInput(WWindMethod::AsceGeneral);
  input.preferences.SelectKind(WLoadType::WindShear, false);
  WProgress progress;
  WStructure made = *GenerateLoads(building.structure, input, progress).structure;
  EXPECT_FALSE(HasSiteChanged(made, WLoadType::WindCladding));
  made.site.wind.method = WWindMethod::AsceLowRise;
  EXPECT_TRUE(HasSiteChanged(made, WLoadType::WindCladding));
}

// Blocks can be moved and deleted without the walls below them, which then have no wind.
TEST_F(WindLoads, AreRefusedIfBlocksAreSmallerThanTheWalls) {
  DesignInput input;
  WProgress progress;
  for (const float less : {0.0f, 60.0f}) {
    SmallBuilding building;
    SetWind(building.structure);
    input.settings.design = building.settings;
    WBlock& block = *building.structure.blocks[0];
    block.MoveSideTo(Side::East, block.GetSideCoordinate(Side::East) - less);
    const WStructure made = *Generate(building.structure, WWindMethod::AsceGeneral).structure;
    const RunFindings findings = DesignBuilding(made, input, progress).findings;
    const auto found = std::ranges::find(findings, std::vector{less}, &RunFinding::values);
    EXPECT_EQ(found != findings.end() && found->severity == RunFinding::Severity::Failure, less > 0);
  }
}

// A U-shaped house of 40 x 30 ft is drawn as three blocks. The block of one wing is unchanged, moved inwards or
// deleted, but the walls of this wing stay in place. The program must report this, although the other two blocks
// together are as long and as wide as the walls.
TEST_F(WindLoads, AreRefusedIfAWingIsNotUnderItsBlock) {
  const StoreyDefaults storey{96, 10, 13.75f};
  WStructure house;
  ResetStoreys(house, storey);
  for (const auto& [low, high] :
       {std::pair{WPoint{0, 0}, WPoint{480, 180}}, {{0, 180}, {120, 360}}, {{360, 180}, {480, 360}}})
    house.blocks.AddNewBlock(low, high, house.storeys, 1, {});
  SetLevelCount(house, 0, 1, storey);
  SetUpLevel(house, 1, {});
  UpdateShearLines(house, {});
  SetWind(house);
  const auto findBeyond = [](const WStructure& structure) {
    const RunFindings findings = Generate(structure, WWindMethod::AsceGeneral).findings;
    const auto found = std::ranges::find(findings, FindingCode::WallsBeyondBlocks, &RunFinding::code);
    if (found == findings.end()) return 0.0f;
    EXPECT_EQ(found->severity, RunFinding::Severity::Failure);
    return static_cast<float>(found->values.at(0));
  };
  for (const auto& [moved, beyond] : {std::pair{0.0f, 0.0f}, {12, 0}, {30, 30}}) {
    WStructure other = house;
    WBlock& wing = *other.blocks[2];
    wing.MoveTo(wing.GetOrigin().x - moved, wing.GetOrigin().y);
    wing.BuildRoofPanels();
    EXPECT_FLOAT_EQ(findBeyond(other), beyond) << moved;
  }
  for (WShearWall* wall : house.walls)
    if (wall->blockIndex == 2) wall->blockIndex = -1;
  house.RemoveBlock(2);
  EXPECT_GT(findBeyond(house), 0);
}

// In this program, the low-rise method doesn't include torsion. Buildings of three
// storeys need torsion, so their design fails.
TEST_F(WindLoads, OfTheLowRiseMethodAreRefusedForThreeStoreys) {
  for (const int levels : {2, 3}) {
    for (const WWindMethod method : {WWindMethod::AsceGeneral, WWindMethod::AsceLowRise}) {
      WStructure house = Build({.levels = levels, .length = 600, .width = 600});
      SetWind(house);
      const LoadGenerationResult made = Generate(house, method);
      const DesignInput input;
      WProgress progress;
      const RunFindings findings = DesignBuilding(*made.structure, input, progress).findings;
      const bool lacks = levels == 3 && method == WWindMethod::AsceLowRise;
      EXPECT_EQ(HasFinding(made.findings, FindingCode::WindTorsionMissing), lacks) << levels;
      const auto found = std::ranges::find(findings, FindingCode::WindTorsionMissing, &RunFinding::code);
      ASSERT_EQ(found != findings.end(), lacks) << levels;
      if (lacks) EXPECT_EQ(found->severity, RunFinding::Severity::Failure);
    }
  }
}

// A narrow tower stands next to a wide house. Depending on a setting, the limit for height to width applies to each
// block, which the tower exceeds, or to the whole building.
TEST_F(WindLoads, OfTheLowRiseMethodNeedBlocksAtLeastAsWideAsHigh) {
  SmallBuilding building;
  building.structure.blocks.AddNewBlock({480, 0}, {580, 80}, building.structure.storeys, 1, {});
  SetWind(building.structure);
  LayoutDesignSettings settings = building.settings;
  settings.windMethod = WWindMethod::AsceLowRise;
  for (const bool whole : {true, false}) {
    settings.wholeBuildingRatio = whole;
    const RunFindings findings = CheckWindProcedure(building.structure, settings, /*severalBlocks=*/true);
    EXPECT_EQ(HasFinding(findings, FindingCode::WindLimitExceeded), !whole);
  }
}

// A part of the house is two storeys high, 20 ft, but only 16 ft wide. By ASCE 7 26.2, the low-rise method isn't
// permitted if a building is higher than its least width.
TEST_F(WindLoads, OfTheLowRiseMethodAreRefusedForNarrowUpperStoreys) {
  for (const float width : {16.0f, 24.0f}) {
    const StoreyDefaults storey{96, 10, 13.75f};
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {600, 360}, house.storeys, 1, {WRoofStyle::Flat});
    house.blocks.AddNewBlock({0, 360}, {360, 360 + 12 * width}, house.storeys, 1, {WRoofStyle::Flat});
    SetLevelCount(house, 0, 1, storey);
    SetLevelCount(house, 1, 2, storey);
    for (const int level : {1, 2}) SetUpLevel(house, level, {});
    UpdateShearLines(house, {});
    SetWind(house);
    EXPECT_EQ(Generate(house, WWindMethod::AsceLowRise).structure->loads.HasLoadType(WLoadType::WindShear), width > 16);
    EXPECT_TRUE(Generate(house, WWindMethod::AsceGeneral).structure->loads.HasLoadType(WLoadType::WindShear));
  }
}

// A building of 100 x 100 ft with storeys of 106 in: six storeys are 54 ft high, seven 63 ft.
TEST_F(WindLoads, OfTheLowRiseMethodAreRefusedAbove60Feet) {
  for (const int levels : {6, 7}) {
    WStructure house = Build({.levels = levels, .length = 1200, .width = 1200, .roof = WRoofStyle::Flat});
    SetWind(house);
    LayoutDesignSettings settings;
    settings.windMethod = WWindMethod::AsceLowRise;
    const RunFindings findings = CheckWindProcedure(house, settings, /*severalBlocks=*/true);
    EXPECT_EQ(HasFinding(findings, FindingCode::WindLimitExceeded), levels == 7) << "ASCE 7 26.2, storeys: " << levels;
  }
}

// The figures of NBC 4.1.7.5 show only buildings with flat roofs. The low-rise figures of NBC 2010 are
// for buildings up to half as high as wide.
TEST(WindLoadsOfCanada, ReportRoofsThatTheFiguresOfTheCodeDoNotShow) {
  const RegionScope region(REGION::Canada);
  struct Case {
    WWindMethod method;
    int edition, levels;
    WRoofStyle roof;
    FindingCode told;
  };
  constexpr auto Nothing = FindingCode::None, Doubt = FindingCode::WindMethodDoubtful,
                 Limit = FindingCode::WindLimitExceeded;
  for (const Case& each : {Case{WWindMethod::General, 2020, 1, WRoofStyle::Gable, Doubt},
                           {WWindMethod::General, 2020, 1, WRoofStyle::Flat, Nothing},
                           {WWindMethod::LowRise, 2020, 3, WRoofStyle::Gable, Nothing},
                           {WWindMethod::LowRise, 2010, 3, WRoofStyle::Gable, Limit},
                           {WWindMethod::LowRise, 2010, 1, WRoofStyle::Gable, Nothing}}) {
    WStructure house = Build({.levels = each.levels, .length = 600, .width = 480, .roof = each.roof, .slope = 20});
    house.site.wind.pressure = 0.5f;
    house.site.wind.frequency = {5, 5};
    LayoutDesignSettings settings;
    settings.windMethod = each.method;
    settings.nbcEdition = each.edition;
    const RunFindings findings = CheckWindProcedure(house, settings, /*severalBlocks=*/true);
    EXPECT_EQ(findings.empty() ? Nothing : findings.front().code, each.told) << each.edition << each.levels;
    if (each.told == Limit) EXPECT_EQ(findings.front().detail, FindingDetail::HalfAsHighAsWide);
    EXPECT_FALSE(::HasFailure(findings));
  }
}

// NBC 4.1.7.6 is for buildings that are at least as wide as high, seen from every side. NBC 4.1.7.5 is for
// buildings up to four times as high as wide.
TEST(WindLoadsOfCanada, AreRefusedForNarrowBuildings) {
  const RegionScope region(REGION::Canada);
  struct Case {
    WWindMethod method;
    float width;  // of the house, in; it is about 33 ft high
    bool fails;
  };
  for (const Case& each : {Case{WWindMethod::LowRise, 480, false},
                           {WWindMethod::LowRise, 240, true},
                           {WWindMethod::General, 240, false},
                           {WWindMethod::General, 60, true}}) {
    WStructure house = Build({.levels = 3, .length = 600, .width = each.width});
    house.site.wind.pressure = 0.5f;
    house.site.wind.frequency = {5, 5};
    GenerationInput input;
    input.settings.design.windMethod = each.method;
    input.preferences.SetAll(true);
    input.preferences.levels = {1, 7};
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house, input, progress);
    ASSERT_TRUE(made.structure->loads.HasLoadType(WLoadType::WindShear)) << each.width;
    EXPECT_TRUE(HasFinding(made.findings, FindingCode::WindLimitExceeded) == each.fails) << each.width;
    const RunFindings found = DoubtGeneratedWind(*made.structure, input.settings.design, /*severalBlocks=*/true);
    EXPECT_EQ(::HasFailure(found), each.fails) << each.width;
  }
}

// The whole wind force reaches the shear lines, with a factor of 0.6 for allowable stress.
TEST_F(WindLoads, AreDistributedInFullToTheShearLines) {
  SmallBuilding building;
  SetWind(building.structure);
  const LoadGenerationResult made = Generate(building.structure, WWindMethod::AsceGeneral);
  DesignInput input;
  input.settings.design = building.settings;
  input.extent = RunExtent::Forces;
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(*made.structure, input, progress);
  for (int direction : {0, 1}) {
    double sum = 0;
    for (size_t line = 0; line < made.structure->lines.size(); ++line)
      if (GetDirection(made.structure->lines[line].GetOrientation()) == direction)
        sum += results.At(static_cast<int>(line), 1).force(DesignRow::WindSide1, WDiaphragmMode::Flexible);
    const double full = GetForce(*made.structure, direction, WWindSide::Side1, WLateralCase::None);
    const double least = GetForce(*made.structure, direction, WWindSide::Side1, WLateralCase::Minimum);
    EXPECT_NEAR(sum, 0.6 * std::max(full, least), 2);
  }
}

// The velocity pressure is 24.43 psf. For a wall area of 10 ft2, GCp is -1.4 in end zones and -1.1 elsewhere, or 0.9
// times these values if the roof is flat. Internal pressure adds 0.18.
TEST_F(WindLoads, OnComponentsAreLargerInEndZones) {
  for (const auto& [steep, factor] : {std::pair(0.0f, 0.9), std::pair(40.0f, 1.0)}) {
    SmallBuilding building;
    SetWind(building.structure);
    WBlock& block = *building.structure.blocks[0];
    block.SetFlatRoof(steep == 0);
    if (steep > 0) {
      block.panels[block.ridge == WRidge::AlongX ? 0 : 1].slope = 5;
      block.panels[block.ridge == WRidge::AlongX ? 2 : 3].slope = steep;
      block.BuildRoofPanels();
    }
    const LoadGenerationResult made = Generate(building.structure, WWindMethod::AsceGeneral);
    int found = 0;
    for (const WLoad* load : made.structure->loads) {
      if (load->GetLoadType() != WLoadType::WindCladding) continue;
      ++found;
      EXPECT_NEAR(load->GetMagnitude(WLoadEnd::End), 24.43 * (1.4 * factor + 0.18) * psf, 1e-3);
      EXPECT_NEAR(load->GetMagnitude(WLoadEnd::Start), 24.43 * (1.1 * factor + 0.18) * psf, 1e-3);
    }
    EXPECT_EQ(found, 8);
  }
}

// ASCE 7 chapter 30, part 3, walls at a height of 70 ft: the velocity pressure is 0.00256 x 1.174 x 0.85 x 115^2 psf.
// GCp is -1.8 in end zones and -0.9 elsewhere for areas up to 20 ft2, and -1.0 and -0.7 from 500 ft2 on.
TEST(WindPressures, OnComponentsOfHighBuildingsHaveATableOfTheirOwn) {
  const RegionScope region(REGION::USA);
  WindSurfaceShape wall;
  wall.target = WindTarget::Wall | WindTarget::Leeward;
  wall.type = WLoadType::WindCladding;
  wall.eaveHeight = wall.meanRoofHeight = 70;
  wall.depth = wall.width = 100;
  for (const auto& [area, end, interior] : {std::tuple(10.f, 1.98f, 1.08f), std::tuple(500.f, 1.18f, 0.88f)}) {
    wall.area = area;
    const WindPressureSteps steps = ComputeWindPressure(MakeAsceWind(), wall);
    EXPECT_NEAR(steps.pressure[0], -33.79f * end, 0.05f);
    EXPECT_NEAR(steps.pressure[1], -33.79f * interior, 0.05f);
  }
}

// A value that is zero or not a number is missing: then no wind is generated, and the reason is reported.
TEST_F(WindLoads, AreRefusedWithAReason) {
  const std::pair<const char*, void (*)(WWindData&, float)> cases[] = {
      {"wind speed", [](WWindData& wind, float value) { wind.speed = value; }},
      {"ground elevation factor", [](WWindData& wind, float value) { wind.elevationFactor = value; }},
      {"velocity pressure constant", [](WWindData& wind, float value) { wind.pressureConstant = value; }},
      {"percentage of pressure in wind case 2", [](WWindData& wind, float value) { wind.case2Share = value; }},
      {"gust factor", [](WWindData& wind, float value) { wind.flexible = true, wind.gustFactor = value; }}};
  for (const auto& [reason, spoil] : cases) {
    for (const float value : {0.0f, std::numeric_limits<float>::quiet_NaN()}) {
      SmallBuilding building;
      spoil(building.structure.site.wind, value);
      const LoadGenerationResult result = Generate(building.structure, WWindMethod::AsceGeneral);
      const auto refuses = [&](const RunFinding& finding) {
        return finding.code == FindingCode::KindRefused && finding.subject.ends_with(reason);
      };
      EXPECT_TRUE(std::ranges::any_of(result.findings, refuses)) << reason;
      EXPECT_EQ(GetForce(*result.structure, 0, WWindSide::Side1, WLateralCase::None), 0) << reason;
    }
  }
}

// NBC figure 4.1.7.6-A: on wide low buildings, the suction of zone 2 extends from the eave over 2.5 times the eave
// height. The rest of the slope has the suction of zone 3, or that of zone 2 if this is smaller.
TEST(LowRoofs, OnWideBuildingsHaveLessSuctionFarFromTheEave) {
  const RegionScope region(REGION::Canada);
  for (const auto& [slope, nearEave, farFromEave] :
       {std::array{20.0f, 1.3f / 0.9f, 1.0f}, std::array{26.0f, 0.28f / 0.84f, 0.28f / 0.84f}}) {
    WStructure barn = Build({.length = 1200, .width = 1200, .slope = slope});
    barn.site.wind.pressure = 0.5f;
    GenerationInput input;
    input.settings.design.windMethod = WWindMethod::LowRise;
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(barn, input, progress);
    float eaveZone = 0, leeward = 0, far = 0, reach = 0;
    for (const WindPressureSteps& steps : made.windSteps) {
      const auto& load = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
      if (load.GetPattern() != WLoadPattern::A1 || !Has(load.target, WindTarget::Roof) ||
          !Has(load.target, WindTarget::InteriorZone))
        continue;
      if (Has(load.target, WindTarget::Leeward)) {
        leeward = load.pressure;
      } else if (Has(load.target, WindTarget::FarFromEave)) {
        far = load.pressure;
      } else {
        eaveZone = load.pressure;
        reach = load.tributaryExtent[0] * std::cos(DegreesToRadians(slope));
      }
    }
    EXPECT_NEAR(eaveZone / leeward, nearEave, 0.001f);
    EXPECT_NEAR(far / leeward, farFromEave, 0.001f);
    EXPECT_NEAR(reach, 2.5f * barn.blocks[0]->GetEaveElevation(), 10);
  }
}

// From 30 degrees on, the windward slope has pressure up to the ridge, by the
// low-rise figures of both countries (zone 2).
TEST(SteepRoofs, HavePressureUpToTheRidge) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    WStructure barn = Build({.length = 1200, .width = 1200, .slope = 35});
    barn.site.wind.pressure = 0.5f;
    barn.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
    GenerationInput input;
    input.settings.design.windMethod = IsUSA() ? WWindMethod::AsceLowRise : WWindMethod::LowRise;
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(barn, input, progress);
    int found = 0;
    for (const WLoad* each : made.structure->loads) {
      const auto* load = dynamic_cast<const WWindLoad*>(each);
      if (!load || load->GetPattern() != WLoadPattern::A1 || !Has(load->target, WindTarget::Roof) ||
          !Has(load->target, WindTarget::Windward))
        continue;
      ++found;
      EXPECT_GT(load->pressure, 0) << load->GetName();
    }
    EXPECT_GT(found, 0);
  }
}

// NBC 4.1.7.8: the gust factor is calculated for the whole building or for each block. A narrow wing alone has a larger
// gust factor, since one gust acts on its whole width. The house is 40 ft long and 30 ft deep, its wing 20 x 20 ft.
TEST(FlexibleBuildings, HaveTheGustFactorOfTheWholeOrOfEachBlock) {
  const RegionScope region(REGION::Canada);
  WStructure house = MakeHouse();
  house.loads = {};
  house.site.wind.pressure = 0.5f;
  house.site.wind.exposure = house.site.wind.openings = 0;
  house.site.wind.frequency = {0.8f, 0.8f};
  house.site.wind.damping = {0.015f, 0.015f};
  GenerationInput input;
  input.settings.design.windMethod = WWindMethod::General;
  input.settings.design.dynamicWind = true;
  const auto getGust = [&](int block) {  // returns the gust factor of the wind on the eastern wall
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house, input, progress);
    for (const WindPressureSteps& steps : made.windSteps) {
      const WLoad& load = *made.structure->loads[steps.load];
      if (load.GetLoadType() == WLoadType::WindShear && load.GetBlockIndex() == block &&
          load.GetFace() == WFaceIndex::East)
        return steps.gust;
    }
    return 0.0f;
  };
  EXPECT_GT(getGust(0), 1);
  EXPECT_FLOAT_EQ(getGust(0), getGust(1));
  const auto whole = GetDynamicGusts(house, input.settings.design);
  EXPECT_GT(whole[0][0].width, 40 * 0.3048);  // the width includes the wing, which has one level
  EXPECT_LT(whole[0][0].width, 60 * 0.3048);
  EXPECT_NEAR(whole[0][1].width, 30 * 0.3048, 0.01);
  input.settings.design.wholeBuilding = {true, false};
  EXPECT_GT(getGust(1), getGust(0) * 1.001f);
  const auto gusts = GetDynamicGusts(house, input.settings.design);
  EXPECT_NEAR(gusts[0][1].width, 30 * 0.3048, 0.01);
  EXPECT_NEAR(gusts[1][1].width, 20 * 0.3048, 0.01);
}

// NBC 4.1.7.2: from a frequency of 1 Hz on, the static procedure applies. At 0.25 Hz or less, no procedure does.
TEST(FlexibleBuildings, NeedTheDynamicProcedure) {
  const RegionScope region(REGION::Canada);
  WStructure house = MakeHouse();
  house.loads = {};
  house.site.wind.pressure = 0.5f;
  house.site.wind.exposure = house.site.wind.openings = 0;
  struct Case {
    float frequency;
    bool fixed, dynamic;  // whether the static and the dynamic procedure generate loads
  };
  for (const Case& each : {Case{1, true, true}, {0.8f, false, true}, {0.25f, false, false}}) {
    house.site.wind.frequency = {2, each.frequency};
    for (const bool dynamic : {false, true}) {
      GenerationInput input;
      input.settings.design.windMethod = WWindMethod::General;
      input.settings.design.dynamicWind = dynamic;
      WProgress progress;
      const LoadGenerationResult made = GenerateLoads(house, input, progress);
      EXPECT_EQ(made.structure && made.structure->loads.HasLoadType(WLoadType::WindShear),
                dynamic ? each.dynamic : each.fixed)
          << each.frequency << dynamic;
    }
  }
}

TEST(FlexibleBuildings, MayHaveADeepFoundation) {
  const RegionScope region(REGION::Canada);
  WStructure house = MakeHouse();
  house.loads = {};
  SetFoundationElevation(house, -2500);
  house.site.wind.pressure = 0.5f;
  house.site.wind.frequency = {0.8f, 0.8f};
  GenerationInput input;
  input.settings.design.windMethod = WWindMethod::General;
  input.settings.design.dynamicWind = true;
  for (const int terrain : {0, 1}) {
    house.site.wind.exposure = terrain;
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house, input, progress);
    ASSERT_TRUE(made.structure->loads.HasLoadType(WLoadType::WindShear));
    for (const WLoad* load : made.structure->loads)
      if (load->GetLoadType() == WLoadType::WindShear) EXPECT_GT(std::abs(load->GetTotal()), 0) << load->GetName();
  }
}

// NBC 4.1.7.2: buildings more than 4 times as high as wide also need the dynamic procedure, up to 6 times.
TEST(FlexibleBuildings, MayBeUpToSixTimesAsHighAsWide) {
  const RegionScope region(REGION::Canada);
  struct Case {
    float slenderness;
    bool fixed, dynamic;
  };
  for (const Case& each : {Case{3.9f, true, true}, {5, false, true}, {6.1f, false, false}}) {
    PlainHouse tower{.levels = 4, .roof = WRoofStyle::Flat};
    const float height = FromInternalLength(Build(tower).blocks[0]->GetEaveElevation(), Imperial, Scale::Inch);
    tower.length = tower.width = height / each.slenderness;
    WStructure house = Build(tower);
    house.site.wind.pressure = 0.5f;
    house.site.wind.exposure = house.site.wind.openings = 0;
    house.site.wind.damping = {0.015f, 0.015f};
    LayoutDesignSettings settings;
    settings.windMethod = WWindMethod::General;
    for (const bool dynamic : {false, true}) {
      house.site.wind.dynamic = dynamic;
      EXPECT_EQ(::HasFailure(CheckWindProcedure(house, settings, /*severalBlocks=*/true)),
                !(dynamic ? each.dynamic : each.fixed))
          << each.slenderness << dynamic;
    }
  }
}
}  // namespace
