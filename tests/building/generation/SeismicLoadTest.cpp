// Weights, base shear and storey forces, compared with calculations by hand from the codes.
#include <gtest/gtest.h>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/seismic/BaseShear.h"
#include "building/generation/seismic/ComputeSeismicForces.h"
#include "building/generation/seismic/SeismicLimits.h"
#include "building/generation/seismic/SystemFactors.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/NewWalls.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "tests/building/House.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"

namespace {
// Returns the settings for generating loads: floors and roofs weigh 10 psf, exterior walls 10,
// interior walls 6, and there is no ceiling.
GenerationInput MakeInput() {
  GenerationInput input;
  input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, false);
  input.preferences.SelectKind(WLoadType::Seismic, true);
  input.preferences.levels = {1, 7};
  return input;
}

LoadGenerationResult Generate(const WStructure& structure, const GenerationInput& input = MakeInput()) {
  WProgress progress;
  return GenerateLoads(structure, input, progress);
}

std::string Describe(const RunFindings& findings) {
  std::string text;
  for (const RunFinding& finding : findings)
    if (finding.severity == RunFinding::Severity::Failure)
      text += std::to_string(static_cast<int>(finding.code)) + " " + finding.subject + "\n";
  return text;
}

double GetForce(const WStructure& structure, int level, int direction) {
  double sum = 0;
  for (const WLoad* load : structure.loads)
    if (load->GetLoadType() == WLoadType::Seismic && load->GetLevel() == level &&
        GetDirection(load->GetFace()) == direction)
      sum += load->GetTotal();
  return sum;
}

// Gives all walls wood panels on the outside, and nothing on the inside.
void SheatheWalls(WStructure& structure) {
  for (WShearWall* wall : structure.walls) {
    wall->sides[0].sheathing.material = SheathingMaterial::StructuralSheathing;  // means softwood plywood in Canada
    wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
  }
}

class SeismicLoads : public testing::Test {
 protected:
  // Sets a site with SDS 1 g and SD1 0.6 g, walls with wood panels, and a flat roof.
  static void SetSite(WStructure& structure) {
    SheatheWalls(structure);
    WSeismicData& seismic = structure.site.seismic;
    seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
    seismic.Fa = 1;
    seismic.Fv = 1.5f;
    seismic.R = {6.5f, 6.5f};
    seismic.Cd = {4, 4};
    structure.blocks[0]->SetFlatRoof(true);
    structure.blocks[0]->rise = 0;
  }

 private:
  RegionScope region_{REGION::USA};
};

// The building is 40 x 30 ft. The walls of a storey weigh 140 ft x 8 ft x 10 psf, half of which belongs to the floor
// above and half to the floor below. Roof and floor weigh 12000 lb each.
TEST_F(SeismicLoads, ComeFromTheWeightOfEachStorey) {
  SmallBuilding building(2);
  SetSite(building.structure);
  const LoadGenerationResult made = Generate(building.structure);
  ASSERT_EQ(Describe(made.findings), "");
  const auto& [height, category, base, storeys] = made.seismic;
  EXPECT_NEAR(storeys[1].weight, 12000 + 5600, 1);
  EXPECT_NEAR(storeys[0].weight, 12000 + 11200, 1);
  // The base shear V is the whole weight times SDS / (R / Ie). The period for a height of 17.7 ft is 0.17 s, so the
  // storey forces are proportional to weight and height.
  const double V = 40800 / 6.5, top = 17600 * 212, low = 23200 * 116;
  for (int direction : {0, 1}) {
    EXPECT_NEAR(base[direction].period, 0.02 * std::pow(212 / 12.0, 0.75), 1e-4);
    EXPECT_NEAR(base[direction].shear, V, 1);
    EXPECT_NEAR(storeys[1].directions[direction].force, V * top / (top + low), 1);
    EXPECT_NEAR(storeys[0].directions[direction].force, V * low / (top + low), 1);
    for (int level : {1, 2})
      EXPECT_NEAR(GetForce(*made.structure, level, direction), storeys[level - 1].directions[direction].force, 0.5);
  }
}

// Snow counts as weight only if earthquakes aren't weak: then 20 % of 40 psf on 1200 sq ft, 9600 lb. For weak
// earthquakes, the force is 1 % of the dead load (ASCE 7 1.4.2).
TEST_F(SeismicLoads, CountNoSnowInCategoryA) {
  for (const bool weak : {true, false}) {
    SmallBuilding building;
    SetSite(building.structure);
    if (weak) building.structure.site.seismic.acceleration = {0.1f, 0, 0.04f, 0, 0};
    GenerationInput input = MakeInput();
    const auto getWeight = [&](bool snow) {
      input.preferences.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = snow;
      return Generate(building.structure, input).seismic.baseShear[0].weight;
    };
    input.preferences.gravityIntensities[static_cast<size_t>(GravityKind::Snow)] = 40 / 144.0f;
    EXPECT_NEAR(getWeight(true) - getWeight(false), weak ? 0 : 9600, 1);
  }
}

// The seismic response coefficient by ASCE 7 12.8.1.1. The building is low and has a short
// period, so the test sets longer periods.
TEST_F(SeismicLoads, HaveTheCoefficientOfEachBranchOfTheSpectrum) {
  struct Case {
    const char* what;
    float period, s1;
    SiteClass soil;
    float coefficient;
    bool studied = false;
    float ss = 1.5f;
  };
  const Case cases[] = {
      {"plateau", 0.3f, 0.4f, SiteClass::C, 1 / 6.5f},
      {"falling", 1.2f, 0.6f, SiteClass::C, 0.6f / 1.2f / 6.5f},
      {"soft soil up to 1.5 Ts", 0.8f, 0.6f, SiteClass::D, 1 / 6.5f},
      {"soft soil beyond", 1.2f, 0.6f, SiteClass::D, 1.5f * 0.6f / 1.2f / 6.5f},
      {"soft soil, studied", 0.8f, 0.6f, SiteClass::D, 0.6f / 0.8f / 6.5f, true},
      {"the least near a fault, last", 3, 0.7f, SiteClass::D, 0.5f * 0.7f / 6.5f},
      {"the least", 3, 0.3f, SiteClass::C, 0.044f},
      {"11.4.8: soft soil below 1.5 Ts", 0.88f, 0.6f, SiteClass::D, 1 / 6.5f},
      {"11.4.8: soft soil above 1.5 Ts", 0.92f, 0.6f, SiteClass::D, 1.5f * 0.6f / 0.92f / 6.5f},
      {"11.4.8: from S1 of 0.2 on", 0.8f, 0.2f, SiteClass::D, 1 / 6.5f},
      {"11.4.8: not below", 0.8f, 0.19f, SiteClass::D, 0.6f / 0.8f / 6.5f},
      {"12.8-6: from S1 of 0.6 on", 3, 0.6f, SiteClass::C, 0.5f * 0.6f / 6.5f},
      {"12.8-6: not below", 3, 0.59f, SiteClass::C, 0.044f},
      {"12.8-5: at least 0.01", 30, 0.3f, SiteClass::C, 0.01f, false, 0.3f},
  };
  for (const Case& each : cases) {
    SmallBuilding building;
    SetSite(building.structure);
    WSeismicData& data = building.structure.site.seismic;
    data.siteClass = each.soil;
    data.acceleration = {each.ss, 0, each.s1, 0, 0};
    data.Fv = 0.9f / each.s1;  // so that SD1 is 0.6 g
    data.enteredFv = each.studied;
    const WSeismicSite site(building.structure.site, building.settings);
    SeismicBaseShear shear;
    shear.period = each.period;
    shear.reduction = 6.5f;
    ComputeAsceShear({building.structure, site, building.structure.site, building.settings}, shear);
    EXPECT_NEAR(shear.coefficient, each.coefficient, 1e-5) << each.what;
  }
}

// In category A, each storey has a force of 1 % of its weight.
TEST_F(SeismicLoads, AreOnePercentOfTheWeightInCategoryA) {
  SmallBuilding building;
  SetSite(building.structure);
  building.structure.site.seismic.acceleration = {0.2f, 0, 0.05f, 0, 0};
  const WSeismicSite site(building.structure.site, building.settings);
  SeismicBaseShear shear;
  shear.period = 0.2f;
  shear.reduction = 6.5f;
  ComputeAsceShear({building.structure, site, building.structure.site, building.settings}, shear);
  EXPECT_FLOAT_EQ(shear.coefficient, 0.01f) << "ASCE 7 1.4.2";
}

// Eight storeys have a period above 0.5 s: the upper ones have more force than in proportion to weight and height.
TEST_F(SeismicLoads, AreLargerAtTheTopForLongPeriods) {
  SmallBuilding building(8);
  SetSite(building.structure);
  building.structure.site.seismic.periodByProgram = false;
  building.structure.site.seismic.period = {10, 10};
  for (WStorey& storey : building.structure.storeys) storey.deadWeight = 10000;
  RunFindings findings;
  const SeismicForces forces = ComputeSeismicForces(building.structure, building.structure.site, building.settings,
                                                    SeismicRun::Design, findings);
  const double T = forces.baseShear[0].period, k = 1 + (T - 0.5) / 2;
  ASSERT_GT(T, 0.6);
  const StoreySeismicForces &low = forces.storeys.at(0), &high = forces.storeys.at(7);
  EXPECT_NEAR(high.directions[0].force / low.directions[0].force, std::pow(high.height / low.height, k), 1e-3)
      << "ASCE 7 12.8.3, k";
}

// Base shear by equations (30-4) and (30-5) of UBC 1997, in zone 3 on soil D: Ca is 0.36 and Cv is 0.54.
TEST_F(SeismicLoads, HaveTheBaseShearOfTheUbc) {
  SmallBuilding building;
  WSeismicData& data = building.structure.site.seismic;
  data.standard = LoadStandard::UBC;
  data.zone = 4;
  data.siteClass = SiteClass::D;
  const WSeismicSite site(building.structure.site, building.settings);
  SeismicBaseShear shear;
  shear.reduction = 5.5f;
  shear.period = 0.2f;
  ComputeUbcShear({building.structure, site, building.structure.site, building.settings}, shear);
  EXPECT_NEAR(shear.coefficient, 2.5 * 0.36 / 5.5, 1e-4);
  shear.period = 0.8f;
  ComputeUbcShear({building.structure, site, building.structure.site, building.settings}, shear);
  EXPECT_NEAR(shear.coefficient, 0.54 / 0.8 / 5.5, 1e-4);
}

// NBC 4.1.8.11.(2): Vancouver on very dense soil, for which the site coefficients are 1.
TEST(SeismicLoadsOfCanada, HaveTheBaseShearOfTheirEdition) {
  struct Case {
    const char* what;
    int edition;
    float Rd, Ro, period, coefficient;
  };
  const double S = 0.848 - (0.281 - 0.2) / 0.3 * (0.848 - 0.751);
  const Case cases[] = {
      {"2015: S(0.5) limits", 2015, 3, 1.7f, 0.281f, 0.751f / 5.1f},
      {"2015: without ductility nothing does", 2015, 1, 1, 0.281f, static_cast<float>(S)},
      {"2015: from Rd 1.5 on S(0.5) limits", 2015, 1.5f, 1.3f, 0.281f, 0.751f / 1.95f},
      {"2015: not below", 2015, 1.4f, 1, 0.281f, static_cast<float>(S / 1.4)},
      {"2015: a slow building", 2015, 3, 1.7f, 1, 0.425f / 5.1f},
      {"2010: two thirds of S(0.2)", 2010, 3, 1.7f, 0.281f, 0.848f * 2 / 3 / 5.1f},
  };
  const RegionScope region(REGION::Canada);
  for (const Case& each : cases) {
    SmallBuilding building;
    building.settings.nbcEdition = each.edition;
    WSeismicData& data = building.structure.site.seismic;
    data.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    data.PGA = 0.369f;
    data.siteClass = SiteClass::C;
    data.Fa = data.Fv = 1;
    const WSeismicSite site(building.structure.site, building.settings);
    SeismicBaseShear shear;
    shear.reduction = each.Rd;
    shear.overstrength = each.Ro;
    shear.period = each.period;
    ComputeNbcShear({building.structure, site, building.structure.site, building.settings}, shear);
    EXPECT_NEAR(shear.coefficient, each.coefficient, 1e-4) << each.what;
  }
}

// From five storeys on, V is multiplied by 1.2 if the calculated period that was entered is longer than that of the
// formula. The factor Jx reduces the overturning moment that forces above cause in lower storeys.
TEST(SeismicLoadsOfCanada, AreRaisedForALongEnteredPeriodFromFiveStoreysOn) {
  const RegionScope region(REGION::Canada);
  for (const int levels : {4, 5}) {
    SmallBuilding building(levels, ToInternalLength(1, Imperial, Scale::Inch));
    SheatheWalls(building.structure);
    building.settings.nbcEdition = 2015;
    WSeismicData& data = building.structure.site.seismic;
    data.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    data.PGA = 0.369f;
    data.siteClass = SiteClass::C;
    data.periodByProgram = false;
    data.period = {10, 10};
    for (WStorey& storey : building.structure.storeys) storey.deadWeight = 100000;
    RunFindings findings;
    const SeismicForces forces = ComputeSeismicForces(building.structure, building.structure.site, building.settings,
                                                      SeismicRun::Design, findings);
    const SeismicBaseShear& shear = forces.baseShear[0];
    ASSERT_GT(shear.period, 0.5f);
    EXPECT_NEAR(shear.calculated / (shear.spectral * shear.higherModes * shear.importance) * 3 * 1.7,
                levels == 5 ? 1.2 : 1, 1e-4)
        << "NBC 4.1.8.11 (12), storeys: " << levels;
    const StoreySeismicForces& low = forces.storeys.front();
    const double J = shear.overturning;
    ASSERT_LT(J, 0.999);
    EXPECT_NEAR(low.directions[0].overturning, J + (1 - J) * low.height / (0.6 * forces.height), 1e-4)
        << "NBC 4.1.8.11 (8), Jx";
  }
}

// The simplified method is allowed if Ie F(0.2) Sa(0.2) and Ie F(2.0) Sa(2.0) are low. F is 1.6 for soil class D and
// 2.8 for E. By NBC 2010, only S(0.2) has to be low.
TEST(SeismicLoadsOfCanada, AllowTheSimplifiedMethodForWeakEarthquakes) {
  const RegionScope region(REGION::Canada);
  struct Case {
    int edition;
    SiteClass soil;
    float Sa02, Sa20;
    bool simpler;
  };
  for (const Case& each : {Case{2010, SiteClass::C, 0.12f, 0.1f, true},
                           {2010, SiteClass::C, 0.125f, 0.1f, false},
                           {2015, SiteClass::C, 0.155f, 0.029f, true},
                           {2015, SiteClass::C, 0.165f, 0.029f, false},
                           {2015, SiteClass::C, 0.155f, 0.031f, false},
                           {2015, SiteClass::D, 0.098f, 0.01f, true},
                           {2015, SiteClass::D, 0.102f, 0.01f, false},
                           {2015, SiteClass::E, 0.056f, 0.01f, true},
                           {2015, SiteClass::E, 0.059f, 0.01f, false}}) {
    SmallBuilding building(1, ToInternalLength(1, Imperial, Scale::Inch));
    SheatheWalls(building.structure);
    building.settings.nbcEdition = each.edition;
    WSeismicData& data = building.structure.site.seismic;
    data.acceleration = {each.Sa02, 0.05f, 0.04f, each.Sa20, 0.005f};
    data.PGA = 0.05f;
    data.siteClass = each.soil;
    data.Fa = data.Fv = 1;
    const WSeismicSite site(building.structure.site, building.settings);
    const RunFindings findings =
        CheckSeismicLimits({building.structure, site, building.structure.site, building.settings});
    EXPECT_EQ(HasFinding(findings, FindingCode::SeismicNotRequired), each.simpler)
        << "NBC 4.1.8.1 of " << each.edition << ", " << each.Sa02 << " and " << each.Sa20;
  }
}

// NBC 4.1.8.2: the seismic weight includes 25 % of the snow load. The snow load
// includes the importance factor of 4.1.6.2.
TEST(SeismicLoadsOfCanada, IncludeTheImportanceFactorOfSnow) {
  const RegionScope region(REGION::Canada);
  constexpr float kilopascal = 0.001f;  // N/mm2
  for (const auto& [importance, factor] : {std::pair(Importance::Low, 1.0),
                                           {Importance::Normal, 1.0},
                                           {Importance::High, 1.15},
                                           {Importance::PostDisaster, 1.25}}) {
    SmallBuilding building(1, ToInternalLength(1, Imperial, Scale::Inch));
    SheatheWalls(building.structure);
    WBuildingSite& site = building.structure.site;
    site.general.importance = importance;
    site.seismic.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    site.seismic.PGA = 0.369f;
    site.seismic.siteClass = SiteClass::C;
    GenerationInput input = MakeInput();
    input.settings.design.nbcEdition = 2015;
    const auto getWeight = [&](float snow) {
      input.preferences.gravityIntensities[static_cast<size_t>(GravityKind::Snow)] = snow * kilopascal;
      return Generate(building.structure, input).seismic.baseShear[0].weight;
    };
    const double area = 480 * 25.4 * 360 * 25.4;
    EXPECT_NEAR(getWeight(3) - getWeight(1), 0.25 * factor * 2 * kilopascal * area, 1);
  }
}

TEST(SeismicLoadsOfCanada, AreRefusedIfASiteCoefficientIsMissing) {
  const RegionScope region(REGION::Canada);
  for (int missing = -1; missing < 5; ++missing) {
    SmallBuilding building;
    building.settings.nbcEdition = 2015;
    WSeismicData& data = building.structure.site.seismic;
    data.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    data.siteClass = SiteClass::F;
    data.F.fill(1.2f);
    if (missing >= 0) data.F.at(static_cast<size_t>(missing)) = 0;
    const WSeismicSite site(building.structure.site, building.settings);
    EXPECT_EQ(FindMissingSeismicValue({building.structure, site, building.structure.site, building.settings}),
              missing < 0 ? "" : "site coefficients")
        << missing;
  }
}

// NBC table 4.1.8.9 limits the height to 20 m for strong earthquakes. Seven storeys are 19 m high, eight are 21 m.
TEST(SeismicLoadsOfCanada, FailAboveTheHeightLimitAlsoIfTheyWereEntered) {
  const RegionScope region(REGION::Canada);
  struct Case {
    int levels;
    float acceleration;
    bool fails;
  };
  for (const Case& each : {Case{7, 1, false}, Case{8, 1, true}, Case{8, 0.1f, false}}) {
    SmallBuilding building(each.levels, ToInternalLength(1, Imperial, Scale::Inch));
    SheatheWalls(building.structure);
    building.structure.site.seismic.acceleration.fill(each.acceleration);
    AddFaceLoad(building.structure, {.end = 10000, .atStart = 0.1f, .atEnd = 0.1f, .level = 1});
    DesignInput input;
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::HeightLimitExceeded), each.fails) << each.levels;
  }
}

// NBC table 4.1.8.9 doesn't permit all structural systems for strong earthquakes. Only the program for loads has
// structures that are not of wood, so other programs ignore a steel system that was entered.
TEST(SeismicLoadsOfCanada, AreRefusedForASystemThatIsNotPermitted) {
  const RegionScope region(REGION::Canada);
  constexpr int OtherSteel = 12;
  for (const ProgramId program : {ProgramId::Tolvane, ProgramId::Pavrel}) {
    const SetRevert running(RunningProgram, program);
    WStructure house = MakeHouse();
    SheatheWalls(house);
    WSeismicData& data = house.site.seismic;
    data.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    data.PGA = 0.369f;
    data.material = CanadianSystem::Steel;
    data.structuralSystem.fill(CanadianSystem::OtherStructure);
    data.systemRow = OtherSteel;
    const RunFindings findings = Generate(house).findings;
    EXPECT_EQ(Describe(findings).find("Other steel systems") != std::string::npos, program == ProgramId::Pavrel)
        << Describe(findings);
  }
}

// NBC 4.1.8.10: post-disaster buildings need an Rd of at least 2, and since 2020 those of high importance too.
TEST(SeismicLoadsOfCanada, NeedALeastRdInImportantBuildings) {
  const RegionScope region(REGION::Canada);
  struct Case {
    int edition;
    Importance importance;
    float Rd;
    bool refused;
  };
  for (const auto& [edition, importance, Rd, refused] : {Case{2010, Importance::High, 1.5f, false},
                                                         {2015, Importance::High, 1.5f, false},
                                                         {2020, Importance::High, 1.99f, true},
                                                         {2020, Importance::High, 2, false},
                                                         {2020, Importance::Normal, 1.5f, false},
                                                         {2015, Importance::PostDisaster, 1.99f, true},
                                                         {2015, Importance::PostDisaster, 2, false}}) {
    SCOPED_TRACE(testing::Message() << edition << ", importance " << static_cast<int>(importance) << ", Rd " << Rd);
    WStructure house = MakeHouse();
    SheatheWalls(house);
    house.site.general.importance = importance;
    house.site.seismic.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    house.site.seismic.PGA = 0.369f;
    house.site.seismic.Fa = house.site.seismic.Fv = 1;
    house.site.seismic.R.fill(Rd);
    house.site.seismic.overstrength.fill(1.7f);
    GenerationInput input = MakeInput();
    input.settings.design.nbcEdition = edition;
    const std::string findings = Describe(Generate(house, input).findings);
    EXPECT_EQ(findings.find("Rd is below 2") != std::string::npos, refused) << findings;
  }
}

// O86 11.8.8: gypsum board resists no earthquakes in buildings of more than four storeys, nor in storeys higher than
// 3.6 m. It doesn't lower Rd there, so no question is asked, and the drift limit for gypsum board doesn't apply.
TEST(SeismicLoadsOfCanada, KeepTheRdOfWoodPanelsWhereGypsumBoardDoesNotCount) {
  const RegionScope region(REGION::Canada);
  for (const auto& [levels, storeyHeight, counts] :
       {std::tuple{4, 3000.0f, true}, {5, 3000.0f, false}, {1, 3590.0f, true}, {1, 3610.0f, false}}) {
    SCOPED_TRACE(testing::Message() << levels << " levels of " << storeyHeight << " mm");
    WStructure house = Build(
        {.levels = levels, .wallHeight = storeyHeight / 25.4f - (levels > 1 ? 10.0f : 0), .roof = WRoofStyle::Flat});
    for (WShearWall* wall : house.walls) {
      wall->type = WallType::Segmented;
      wall->sides[0].sheathing.material = SheathingMaterial::SoftwoodPlywood;
      wall->sides[1].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    }
    house.site.seismic.R.fill(3);
    house.site.seismic.overstrength.fill(1.7f);
    const std::vector<OpenQuestion> questions = FindGenerationQuestions(house, MakeInput());
    EXPECT_EQ(std::ranges::count(questions, RunQuestion::LowerRdMixed, &OpenQuestion::question), counts ? 1 : 0);
    EXPECT_EQ(HasOtherMaterials(house, {}, 0), counts);
  }
}

// The test enters the factors of steel frames for a house with wood panels. In Canada these are Rd and Ro. In the
// US, ASCE 7 permits R = 6.5 for wood panels.
TEST(SeismicLoadsOfWood, AreRefusedForAnRAboveThatOfWoodPanels) {
  struct Case {
    REGION region;
    float R, overstrength;
    bool refused;
  };
  for (const auto& [region, R, overstrength, refused] : {Case{REGION::Canada, 5, 1.5f, true},
                                                         {REGION::Canada, 3, 1.7f, false},
                                                         {REGION::USA, 8, 1, true},
                                                         {REGION::USA, 6.5f, 1, false}}) {
    const RegionScope scope(region);
    WStructure house = MakeHouse();
    SheatheWalls(house);
    WSeismicData& data = house.site.seismic;
    data.acceleration =
        IsUSA() ? std::array{1.5f, 0.0f, 0.6f, 0.0f, 0.0f} : std::array{0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    data.PGA = 0.369f;
    data.Fa = data.Fv = 1;
    data.R.fill(R);
    data.overstrength.fill(overstrength);
    const std::string findings = Describe(Generate(house).findings);
    EXPECT_EQ(findings.find("the code permits at most") != std::string::npos, refused) << R << ' ' << findings;
  }
}

// NBC 2015 4.1.8.11.(4): the period of a hall 90 m long depends on the sway of its roof, and is 0.5 s. A shear line in
// the middle shortens the period and increases the loads, so the former loads are outdated.
TEST(SeismicLoadsOfCanada, IncreaseWithAShearLineInTheMiddleOfAHall) {
  const RegionScope region(REGION::Canada);
  const auto metres = [](float length) { return ToInternalLength(length, Metric, Scale::Metre); };
  const auto at = [&](float x, float y) { return WPoint(metres(x), metres(y), 0); };
  WStructure hall;
  ResetStoreys(hall, {metres(3.6f), metres(0.25f), metres(0.3f)});
  hall.blocks.AddNewBlock(at(0, 0), at(90, 12), hall.storeys, 1, {});
  SetUpLevel(hall, 1, WallModels());
  GenerationInput input = MakeInput();
  DesignInput design;
  input.settings.design.nbcEdition = design.settings.design.nbcEdition = 2015;
  UpdateShearLines(hall, input.settings.design);
  SheatheWalls(hall);
  WSeismicData& data = hall.site.seismic;
  data.acceleration = {0.595f, 0.311f, 0.148f, 0.068f, 0.018f};
  data.PGA = 0.379f;
  data.siteClass = SiteClass::C;
  WStructure made = *Generate(hall, input).structure;
  const auto isOutdated = [&] {
    WProgress progress;
    return std::ranges::any_of(DesignBuilding(made, design, progress).findings,
                               [](const RunFinding& finding) { return finding.subject == "period of the building"; });
  };
  EXPECT_FALSE(isOutdated());
  AddWall(made, 1, at(45, 0), at(45, 12), WShearWall(*made.walls[0]));
  UpdateShearLines(made, input.settings.design);
  EXPECT_TRUE(isOutdated());
}

// The base shear V is distributed to all levels. The loads on the faces of each
// level add up to the force of this level.
TEST(SeismicLoadsOfCanada, AddUpToTheBaseShear) {
  const RegionScope region(REGION::Canada);
  WStructure house = MakeHouse();
  SheatheWalls(house);
  house.site.seismic.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
  house.site.seismic.PGA = 0.369f;
  const LoadGenerationResult made = Generate(house);
  ASSERT_FALSE(::HasFailure(made.findings)) << Describe(made.findings);
  for (int direction : {0, 1}) {
    const SeismicBaseShear& base = made.seismic.baseShear[direction];
    double sum = 0;
    for (int level : {1, 2}) {
      const double force = GetForce(*made.structure, level, direction);
      EXPECT_NEAR(force, made.seismic.storeys[level - 1].directions[direction].force, 1);
      sum += force;
    }
    EXPECT_GT(sum, 1000);
    EXPECT_NEAR(sum, base.shear, 2);
    EXPECT_NEAR(base.shear, base.coefficient * base.weight, 1);
  }
}

// Before loads are generated, the program asks whether to change the reduction factor R to that of the walls'
// materials. Without an answer, it uses the smaller R, which gives the larger force.
TEST_F(SeismicLoads, UseTheLargerForceIfTheQuestionHasNoAnswer) {
  for (const bool gypsum : {false, true}) {
    SmallBuilding building;
    SetSite(building.structure);
    building.structure.site.seismic.R = gypsum ? std::array{6.5f, 6.5f} : std::array{2.0f, 2.0f};
    for (WShearWall* wall : building.structure.walls) {
      wall->sides[0].sheathing.material = SheathingMaterial::StructuralI;
      wall->sides[1].sheathing.material = gypsum ? SheathingMaterial::GypsumWallboard : SheathingMaterial::NoSheathing;
    }
    GenerationInput input = MakeInput();
    const std::vector<OpenQuestion> questions = FindGenerationQuestions(building.structure, input);
    ASSERT_EQ(questions.size(), 1);
    EXPECT_EQ(questions[0].question, gypsum ? RunQuestion::LowerReduction : RunQuestion::RaiseReduction);
    // Enter alone must not make the loads three times as large.
    EXPECT_EQ(questions[0].preset, gypsum ? RunAnswer::No : RunAnswer::Yes);
    EXPECT_EQ(questions[0].values.back(), gypsum ? "the seismic loads 3.25 times as large" : "");
    EXPECT_NEAR(Generate(building.structure, input).seismic.baseShear[0].reduction, 2, 1e-5);
    input.answers[questions[0].question] = gypsum ? RunAnswer::No : RunAnswer::Yes;
    const LoadGenerationResult made = Generate(building.structure, input);
    EXPECT_NEAR(made.seismic.baseShear[0].reduction, 6.5, 1e-5);
    EXPECT_EQ(made.woodOnlySeismic, gypsum);
  }
}

// Around openings in a force-transfer wall, only wood panels transfer force, on whichever side of the wall they are.
TEST_F(SeismicLoads, UseTheFactorsOfWoodWhereGypsumTransfersNoForce) {
  for (const size_t gypsumSide : {0u, 1u})
    for (const WallType type : {WallType::Segmented, WallType::ForceTransfer}) {
      SmallBuilding building;
      SetSite(building.structure);
      WShearWall& wall = building.GetWall(WFaceIndex::South);
      wall.type = type;
      wall.sides[gypsumSide].sheathing.material = SheathingMaterial::GypsumWallboard;
      wall.sides[1 - gypsumSide].sheathing.material = SheathingMaterial::StructuralI;
      const float ground = wall.GetBaseElevation();
      ASSERT_TRUE(wall.AddOpening({200, 0, ground + 72}, {236, 0, ground + 36}, {WOpeningSide(1), WOpeningSide(1)}));
      EXPECT_EQ(FindGenerationQuestions(building.structure, MakeInput()).empty(), type == WallType::ForceTransfer);
    }
}

// The user has entered a Cd of 2, but the walls have wood panels with a Cd of 4. The
// smaller Cd would halve the calculated drifts.
TEST_F(SeismicLoads, UseTheCdOfTheWallsIfASmallerOneWasEntered) {
  SmallBuilding building;
  SetSite(building.structure);
  building.structure.site.seismic.Cd = {2, 2};
  const LoadGenerationResult made = Generate(building.structure);
  EXPECT_EQ(made.structure->site.seismic.R, (std::array{6.5f, 6.5f}));
  EXPECT_EQ(made.structure->site.seismic.Cd, (std::array{4.0f, 4.0f}));
  building.structure.site.seismic.Cd = {4, 0};
  GenerationInput input = MakeInput();
  input.answers[RunQuestion::RaiseReduction] = RunAnswer::No;
  EXPECT_NE(Describe(Generate(building.structure, input).findings).find("do not include Cd"), std::string::npos);
}

// ASCE 7 table 12.2-1 gives R and Cd together: the more forces are reduced, the more storeys sway. Wood panels have R =
// 6.5 and Cd = 4, so with R = 2 they need a Cd of at least 1.23. For gypsum board, R and Cd are both 2.
TEST_F(SeismicLoads, AreRefusedIfCdIsTooLowForR) {
  struct Case {
    float R, Cd;
    bool gypsum, refused;
  };
  for (const auto& [R, Cd, gypsum, refused] : {Case{6.5f, 4, false, false},
                                               {6.5f, 2, false, true},
                                               {2, 2, false, false},
                                               {2, 1.2f, false, true},
                                               {2, 2, true, false},
                                               {2, 1.5f, true, true},
                                               {2.5f, 2.5f, true, true}}) {
    SmallBuilding building;
    SetSite(building.structure);
    building.structure.site.seismic.R.fill(R);
    for (WShearWall* wall : building.structure.walls)
      if (gypsum) wall->sides[1].sheathing.material = SheathingMaterial::GypsumWallboard;
    building.structure.site.seismic.Cd.fill(Cd);
    GenerationInput input = MakeInput();
    input.answers = {{RunQuestion::RaiseReduction, RunAnswer::No}};
    EXPECT_EQ(!FindSeismicLimits(building.structure, input).empty(), refused) << R << ' ' << Cd;
  }
  // If the user changes Cd after loads were generated, the design refuses these loads.
  SmallBuilding building;
  SetSite(building.structure);
  WStructure made = *Generate(building.structure).structure;
  made.site.seismic.Cd = {2, 2};
  WProgress progress;
  EXPECT_TRUE(HasFinding(DesignBuilding(made, {}, progress).findings, FindingCode::SystemNotPermitted));
}

// If gypsum board is added to a wall later, R becomes lower, and the seismic loads are too small. This doesn't apply if
// the settings exclude gypsum board against earthquakes.
TEST_F(SeismicLoads, AreOutdatedAfterGypsumBoardIsAdded) {
  SmallBuilding building;
  SetSite(building.structure);
  WStructure made = *Generate(building.structure).structure;
  const auto isOutdated = [&](bool woodOnly) {
    DesignInput input;
    input.settings.design.woodOnlySeismic = woodOnly;
    WProgress progress;
    return HasFinding(DesignBuilding(made, input, progress).findings, FindingCode::LoadsOutdated);
  };
  EXPECT_FALSE(isOutdated(false));
  made.walls[0]->sides[1].sheathing.material = SheathingMaterial::GypsumWallboard;
  EXPECT_TRUE(isOutdated(false));
  EXPECT_FALSE(isOutdated(true));
}

// The user can choose that gypsum board doesn't count on narrow segments, such as those 8 ft high and 3 ft long. If the
// walls have only such segments, gypsum board doesn't lower R either.
TEST_F(SeismicLoads, UseTheFactorROfWoodWhereGypsumDoesNotCount) {
  for (const bool ignoresGypsum : {true, false}) {
    SmallBuilding building;
    SetSite(building.structure);
    GenerationInput input = MakeInput();
    input.settings.design.ignoreBesideNarrow = ignoresGypsum;
    building.structure.site.seismic.Cd = {4, 4};
    const auto asks = [&] { return !FindGenerationQuestions(building.structure, input).empty(); };
    for (WShearWall* wall : building.structure.walls) {
      wall->sides[0].sheathing.material = SheathingMaterial::StructuralI;
      wall->sides[0].fastening.blocked = true;
      wall->sides[1].sheathing.material = SheathingMaterial::GypsumWallboard;
    }
    for (WShearWall* wall : building.structure.walls) {
      EXPECT_TRUE(asks());
      const auto at = [&](float along, float height) {
        WPoint place(0, 0, wall->GetBaseElevation() + height);
        place[wall->GetAlongAxis()] = along;
        place[1 - wall->GetAlongAxis()] = wall->GetPlaneCoordinate();
        return place;
      };
      ASSERT_TRUE(wall->AddOpening(at(wall->GetStart() + 36, 80), at(wall->GetEnd() - 36, 0),
                                   {WOpeningSide(1), WOpeningSide(1)}));
    }
    EXPECT_NE(asks(), ignoresGypsum);
    EXPECT_NEAR(Generate(building.structure, input).seismic.baseShear[0].reduction, ignoresGypsum ? 6.5 : 2, 1e-5);
  }
}

// ASCE 7 table 12.2-1 limits wood shear walls to a height of 65 ft in categories D to F.
TEST_F(SeismicLoads, AreRefusedAboveTheHeightLimitOfTheSystem) {
  SmallBuilding building(8);
  SetSite(building.structure);
  GenerationInput input = MakeInput();
  const LoadGenerationResult refused = Generate(building.structure, input);
  EXPECT_TRUE(HasFinding(refused.findings, FindingCode::HeightLimitExceeded));
  EXPECT_FALSE(refused.structure->loads.HasLoadType(WLoadType::Seismic));
  input.answers[RunQuestion::ContinueSeismic] = RunAnswer::Yes;
  const LoadGenerationResult wanted = Generate(building.structure, input);
  EXPECT_TRUE(HasFinding(wanted.findings, FindingCode::HeightLimitExceeded));
  EXPECT_TRUE(wanted.structure->loads.HasLoadType(WLoadType::Seismic));
}

// The height limit is 35 ft if gypsum board resists a part of the force. Engineers who answer that gypsum board
// doesn't count are not asked about this limit.
TEST_F(SeismicLoads, AboveTheHeightLimitOfGypsumNeedAnAnswer) {
  SmallBuilding building(5);
  SetSite(building.structure);
  for (WShearWall* wall : building.structure.walls) {
    wall->sides[0].sheathing.material = SheathingMaterial::StructuralI;
    wall->sides[1].sheathing.material = SheathingMaterial::GypsumWallboard;
  }
  GenerationInput input = MakeInput();
  const auto asks = [&](RunQuestion question) {
    const std::vector<OpenQuestion> questions = FindGenerationQuestions(building.structure, input);
    return std::ranges::count(questions, question, &OpenQuestion::question) > 0;
  };
  EXPECT_TRUE(asks(RunQuestion::LowerReduction));
  for (const RunAnswer lower : {RunAnswer::Yes, RunAnswer::No}) {
    input.answers[RunQuestion::LowerReduction] = lower;
    EXPECT_EQ(asks(RunQuestion::ContinueSeismic), lower == RunAnswer::Yes);
    EXPECT_EQ(Generate(building.structure, input).structure->loads.HasLoadType(WLoadType::Seismic),
              lower == RunAnswer::No);
  }
}

// The whole seismic force reaches the shear lines, with a factor of 0.7 for allowable stress. In a symmetrical
// building, each of the two lines gets half of the force.
TEST_F(SeismicLoads, AreDistributedInFullToTheShearLines) {
  SmallBuilding building(2);
  SetSite(building.structure);
  const LoadGenerationResult made = Generate(building.structure);
  DesignInput input;
  input.settings.design = building.settings;
  input.extent = RunExtent::Forces;
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(*made.structure, input, progress);
  for (size_t line = 0; line < made.structure->lines.size(); ++line)
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
      EXPECT_NEAR(results.At(static_cast<int>(line), 1).force(row, WDiaphragmMode::Flexible), 0.7 * 40800 / 6.5 / 2, 1);
}

TEST_F(SeismicLoads, AreTheSameWhenGeneratedTwice) {
  WStructure house = MakeHouse();
  SetSite(house);
  const LoadGenerationResult once = Generate(house);
  ASSERT_EQ(Describe(once.findings), "");
  const LoadGenerationResult twice = Generate(*once.structure);
  const WLoadArray &first = once.structure->loads, &second = twice.structure->loads;
  ASSERT_EQ(first.GetSize(), second.GetSize());
  for (int i = 0; i < first.GetSize(); ++i) EXPECT_TRUE(*first[i] == *second[i]) << i << first[i]->GetName();
}

// The user adds an interior wall near the west end, and deletes it later. The wall hardly changes the weight of a
// level, but changes the seismic loads on the lines next to it. The loads are updated as if they were generated again,
// but a load that the user has changed stays.
TEST_F(SeismicLoads, AreShiftedTowardsInteriorWalls) {
  const auto describe = [](const WStructure& structure) {
    std::vector<std::array<float, 5>> loads;
    for (const WLoad* load : structure.loads)
      if (load->GetLoadType() == WLoadType::Seismic)
        loads.push_back({static_cast<float>(load->GetFace()), load->GetStart(), load->GetEnd(),
                         std::round(load->GetMagnitude(WLoadEnd::Start) * 100), std::round(load->GetTotal())});
    std::ranges::sort(loads);
    return loads;
  };
  for (const bool outerWallsWeigh : {true, false}) {
    SmallBuilding building;
    SetSite(building.structure);
    GenerationInput input = MakeInput();
    input.preferences.gravityKinds[static_cast<size_t>(GravityKind::ExteriorWall)] = outerWallsWeigh;
    building.structure = *Generate(building.structure, input).structure;
    const auto edit = [&](WStructure& structure, const auto& change) {
      const WStructure before = structure;
      change(structure.walls);
      SheatheWalls(structure);
      UpdateShearLines(structure, building.settings);
      FollowWalls(before, structure, input.preferences, input.preferences);
    };
    WStructure& structure = building.structure;
    const auto former = describe(structure);
    edit(structure, [&](WWallArray&) { AddWall(structure, {100, 0}, {100, 200}); });
    EXPECT_NE(describe(structure), former);
    EXPECT_EQ(describe(structure), describe(*Generate(structure, input).structure)) << outerWallsWeigh;

    WStructure changed = structure;  // the user changes a load in this building
    WLoad* load = changed.loads.FindMatch([](const WLoad& each) { return each.GetLoadType() == WLoadType::Seismic; });
    load->Scale(2);
    const auto entered = describe(changed);
    const int face = static_cast<int>(load->GetFace());
    edit(changed, [](WWallArray& walls) { walls.DeleteAt(4); });
    std::vector<std::array<float, 5>> kept;
    std::ranges::set_intersection(entered, describe(changed), std::back_inserter(kept));
    EXPECT_EQ(std::ranges::count(kept, face, [](const auto& each) { return static_cast<int>(each[0]); }),
              std::ranges::count(entered, face, [](const auto& each) { return static_cast<int>(each[0]); }));

    edit(structure, [](WWallArray& walls) { walls.DeleteAt(4); });
    EXPECT_EQ(describe(structure), former);
  }
}

// If the user has entered the weight of a wall as a line load, the seismic mass of the wall stays the same. This also
// holds if the weight of exterior walls is no longer selected.
TEST_F(SeismicLoads, IncludeTheWeightOfWallsThatWasEnteredAsALineLoad) {
  SmallBuilding building;
  WStructure& structure = building.structure;
  SetSite(structure);
  GenerationInput input = MakeInput();
  input.preferences.wallLineDeadLoads = true;
  structure = *Generate(structure, input).structure;
  const float weight = GetWeight(structure, 1);
  for (const bool selected : {true, false})
    for (const float load : {10.0f, 20.0f, 0.0f}) {
      input.preferences.gravityKinds[static_cast<size_t>(GravityKind::ExteriorWall)] = selected;
      const WStructure before = structure;
      structure.walls[0]->lineLoad = load;
      FollowWalls(before, structure, input.preferences, input.preferences);
      EXPECT_FLOAT_EQ(GetWeight(structure, 1), weight);
      float borne = 0;
      for (const WLoad* each : structure.loads)
        if (each->GetLoadType() == WLoadType::Dead && each->GetStage() != WLoadStage::Apart)
          borne += each->GetMagnitude(WLoadEnd::Start);
      EXPECT_EQ(borne, selected ? load : 0);
    }
}

TEST_F(SeismicLoads, OfOneDirectionDoNotReplaceThoseOfTheOther) {
  SmallBuilding building;
  SetSite(building.structure);
  GenerationInput northSouth = MakeInput();
  northSouth.preferences.joistFilter = 0;
  const LoadGenerationResult first = Generate(building.structure, northSouth);
  EXPECT_GT(GetForce(*first.structure, 1, 0), 0) << Describe(first.findings);
  EXPECT_EQ(GetForce(*first.structure, 1, 1), 0);
  WStructure both = *Generate(building.structure).structure;
  const double before = GetForce(both, 1, 0);
  both.site.seismic.R[0] /= 2;
  const LoadGenerationResult second = Generate(both, northSouth);
  EXPECT_NEAR(GetForce(*second.structure, 1, 0), 2 * before, 1e-3 * before);
  EXPECT_NEAR(GetForce(*second.structure, 1, 1), before, 1e-3 * before);
  // Only north-south loads are generated after the earthquake has changed. The east-west loads are for the
  // earlier earthquake, so they are removed.
  both.site.seismic.acceleration[0] *= 2;
  const LoadGenerationResult third = Generate(both, northSouth);
  EXPECT_EQ(GetForce(*third.structure, 1, 1), 0);
  EXPECT_TRUE(third.structure->generation.missing[static_cast<size_t>(WLoadType::Seismic)]);
}

TEST_F(SeismicLoads, OfMirroredBuildingsAreMirrored) {
  std::vector<double> centres;
  for (const float x : {120.0f, 360.0f}) {
    SmallBuilding building;
    SetSite(building.structure);
    AddWall(building.structure, {x, 0}, {x, 360});
    building.Update();
    const LoadGenerationResult made = Generate(building.structure);
    double force = 0, moment = 0;
    for (const WLoad* load : made.structure->loads) {
      if (load->GetLoadType() != WLoadType::Seismic || GetDirection(load->GetFace()) != 0) continue;
      force += load->GetTotal();
      moment += load->GetTotal() * (load->GetStart() + load->GetEnd()) / 2;  // all are point or uniform loads
    }
    centres.push_back(moment / force);
  }
  EXPECT_LT(centres[0], 238);
  EXPECT_NEAR(centres[0] + centres[1], 480, 0.1);
}

// Floors and roofs have the same weight for earthquakes in both directions, also in a house with a wing.
TEST_F(SeismicLoads, IncludeTheWholeWeightInEachDirection) {
  for (const bool simple : {true, false}) {
    WStructure house = MakeHouse();
    GenerationInput input = MakeInput();
    input.preferences.simpleRoofLoads = simple;
    const LoadGenerationResult made = Generate(house, input);
    for (int level : {1, 2}) {
      std::array<double, 2> weights{};
      for (const WLoad* load : made.structure->loads) {
        if (load->GetLoadType() != WLoadType::BuildingMass || load->GetLevel() != level) continue;
        const bool wall = load->GetSourceKind() == WLoadSource::WallSelfWeight ||
                          load->GetSourceKind() == WLoadSource::WallAbove ||
                          load->GetSourceKind() == WLoadSource::GableEnd;
        if (!wall) weights[load->GetLineOrientation() == WLineOrientation::ConstantX ? 0 : 1] += load->GetTotal();
      }
      EXPECT_GT(weights[0], 1000) << level;
      EXPECT_NEAR(weights[0], weights[1], 1) << level << simple;
    }
  }
}

// The weight of a roof includes overhangs of 2 ft around the building, but none between its blocks of 40 x 30
// and 20 x 30 ft, whichever was drawn first.
TEST_F(SeismicLoads, IncludeNoOverhangsBetweenBlocks) {
  for (const bool longerFirst : {true, false}) {
    WStructure structure;
    ResetStoreys(structure, {96, 12, 12});
    for (const bool longer : {longerFirst, !longerFirst})
      structure.blocks.AddNewBlock({longer ? 0.0f : 480.0f, 0}, {longer ? 480.0f : 720.0f, 360}, structure.storeys, 1,
                                   {WRoofStyle::Flat, 0, 24});
    ASSERT_EQ(structure.blocks.GetSize(), 2);
    MakeSurfaceLoads(structure, {MakeInput().preferences});
    double weight = 0;
    for (const WLoad* load : structure.loads)
      if (load->GetSourceKind() == WLoadSource::RoofDead && load->GetLineOrientation() == WLineOrientation::ConstantX)
        weight += load->GetTotal();
    EXPECT_NEAR(weight, 10 * 64 * 34, 1);
  }
}

// On soil of class F, the user enters Ca and Cv of the UBC. Both are needed.
TEST_F(SeismicLoads, OfTheUbcNeedBothCoefficients) {
  for (const auto& [Ca, Cv] : {std::pair{0.5f, 0.6f}, {0.5f, 0.0f}, {0.0f, 0.6f}}) {
    SmallBuilding building;
    WSeismicData& data = building.structure.site.seismic;
    data.standard = LoadStandard::UBC;
    data.siteClass = SiteClass::F;
    data.Ca = Ca;
    data.Cv = Cv;
    const WSeismicSite site(building.structure.site, building.settings);
    EXPECT_EQ(FindMissingSeismicValue({building.structure, site, building.structure.site, building.settings}).empty(),
              Ca > 0 && Cv > 0);
  }
}

TEST_F(SeismicLoads, AreRefusedWhereAValueIsMissing) {
  const std::pair<const char*, void (*)(WStructure&, GenerationInput&)> cases[] = {
      {"hazard", [](WStructure& structure, GenerationInput&) { structure.site.seismic.acceleration = {}; }},
      {"R", [](WStructure& structure, GenerationInput&) { structure.site.seismic.R[1] = 0; }},
      {"weight", [](WStructure&, GenerationInput& input) { input.preferences.gravityIntensities = {}; }},
      {"no kind of weight", [](WStructure&, GenerationInput& input) { input.preferences.gravityKinds = {}; }},
      {"weight in one direction",
       [](WStructure& structure, GenerationInput& input) {
         structure = *Generate(structure).structure;
         for (int i = structure.loads.GetSize() - 1; i >= 0; --i)
           if (const WLoad& load = *structure.loads[i]; load.GetLoadType() != WLoadType::BuildingMass ||
                                                        load.GetSourceKind() != WLoadSource::RoofDead ||
                                                        load.GetLineOrientation() != WLineOrientation::ConstantY)
             structure.loads.DeleteAt(i);
         input.preferences.keepGravityLoads = true;
       }},
  };
  for (const auto& [what, spoil] : cases) {
    SmallBuilding building;
    SetSite(building.structure);
    GenerationInput input = MakeInput();
    spoil(building.structure, input);
    const LoadGenerationResult made = Generate(building.structure, input);
    EXPECT_TRUE(::HasFailure(made.findings)) << what;
    EXPECT_FALSE(made.structure->loads.HasLoadType(WLoadType::Seismic)) << what;
    EXPECT_TRUE(made.structure->generation.missing[static_cast<size_t>(WLoadType::Seismic)]) << what;
  }
}
}  // namespace
