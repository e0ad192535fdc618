#include "common/units/RegionScope.h"
#include "member/checks/Fire.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/shared/SectionValues.h"
#include "member/design/input/FireExposure.h"
#include "tests/member/Country.h"
#include "tests/member/design/CanadianDesign.h"
#include "tests/member/design/DesignFixture.h"

namespace {

constexpr std::array<bool, 4> ThreeSides{true, false, true, true};

class TQRFire : public TQRDesign {
 protected:
  TQRFire() {
    candidate_.material.materialType = MaterialType::Glulam;
    run_.member.fire = {.method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 3, .sides = ThreeSides};
  }
};

// Char depths of TQR table 16.2.1B: 1.8 in after 1 h, 2.5 in after 1 1/2 h, 3.2 in after 2 h.
TEST_F(TQRFire, CharDepths) {
  for (const auto& [minutes, depth] : {std::pair{60.0f, 1.8f}, {90.0f, 2.5f}, {120.0f, 3.2f}}) {
    run_.member.fire.minutes = minutes;
    const CharDepths lost = ComputeCharDepths(run_, candidate_);
    EXPECT_NEAR(lost.Of(FireSide::Bottom), depth, 0.05f) << minutes;
    EXPECT_EQ(lost.Of(FireSide::Top), 0);
  }
  run_.member.fire.protection = {120, 0, 60, 0};
  const CharDepths lost = ComputeCharDepths(run_, candidate_);
  EXPECT_EQ(lost.Of(FireSide::Bottom), 0);
  EXPECT_NEAR(lost.Of(FireSide::Right), 1.8f, 0.001f);
}

// Section modulus of a 6 3/4 x 13 1/2 beam after an hour of fire on three sides:
// (6.75 - 3.6)(13.5 - 1.8)² / 6 = 71.9 in³
TEST_F(TQRFire, ResidualSection) {
  SetSection(6.75f, 13.5f);
  FireResults fire;
  const Candidate charred = MakeCharredCandidate(run_, candidate_, fire);
  EXPECT_NEAR(charred.section.S, 71.87f, 0.01f);
  EXPECT_TRUE(fire.passed);
  SetSection(3.5f, 13.5f);
  EXPECT_EQ(MakeCharredCandidate(run_, candidate_, fire).section.b, 0);
  EXPECT_FALSE(fire.passed);
}

// After the fire, three plies of 3 1/2 x 12 side by side are 1.7, 3.5 and 1.7 in thick and 10.2 in deep. All have the
// same curvature, so the thickest one has the greatest stress: S = 10.2 (2 x 1.7³ + 3.5³) / 6 / 3.5 = 25.6 in³.
TEST_F(TQRFire, TheThickestOfUnequalPliesHasTheGreatestStress) {
  SetSection(10.5f, 12);
  candidate_.plies = 3;
  FireResults fire;
  const auto modulus = [&] {
    return GetSectionModulus(run_.member.service, MakeCharredCandidate(run_, candidate_, fire), SectionAxis::Weak);
  };
  EXPECT_NEAR(modulus(), 25.6f, 0.02f);
  run_.member.fire.sides = {};
  EXPECT_NEAR(modulus(), 3 * 12 * 3.5f * 3.5f / 6, 0.01f);
}

// A lamination falls off when the heated layer of 7 mm ahead of the char reaches its glue line. A lamination of 35 mm
// chars at 0.65 mm/min and falls off after 28 / 0.65 = 43.08 min. The next one, 17.5 mm thick, chars at 0.65^0.5 =
// 0.8062 mm/min and falls off 13.02 min later.
TEST(CanadianLaminations, FallOffOneAfterAnother) {
  const Country canada(REGION::Canada);
  const struct {
    float minutes;
    std::vector<float> layers;
    float depth, zeroStrength;
  } cases[] = {{0, {35, 35}, 0, 0},
               {30, {35, 35, 35}, 19.5f, 7},
               {60, {35, 35, 35}, 46.0f, 5.92f},
               {20, {17.5f, 35}, 22.03f, 2.44f},
               {120, {35, 35}, 70, 0}};
  for (const auto& each : cases) {
    const LaminationChar lost = GetCLTCharDepth(each.minutes, each.layers);
    EXPECT_NEAR(lost.depth, each.depth, 0.01f) << each.minutes;
    EXPECT_NEAR(lost.zeroStrength, each.zeroStrength, 0.01f) << each.minutes;
    EXPECT_NEAR(lost.rate * each.minutes, each.depth, 0.01f);
  }
}

// A load 3 in off the axis of a wall may act on either face. A fire moves the axis by 0.5 in.
TEST_F(TQRFire, EccentricLoadsOfWallsActOnEitherFace) {
  analysis_.results[1].eccentricity = analysis_.results[1].onEitherSide = 3;
  run_.member.service.usage = Usage::WallPanel;
  EXPECT_EQ(GetEccentricitiesInFire(run_, 1, 0.5f), (std::array{3.5f, -3.5f}));
  run_.member.service.usage = Usage::Column;
  EXPECT_EQ(GetEccentricitiesInFire(run_, 1, 0.5f), (std::array{3.5f, 2.5f}));
}

TEST_F(TQRFire, BurntIJoistHasNoResistance) {
  candidate_.material.materialType = MaterialType::IJoist;
  SetSection(3.5f, 16);
  candidate_.section.Mr = 60000;
  run_.member.fire.minutes = 15;
  FireResults fire;
  EXPECT_EQ(MakeCharredCandidate(run_, candidate_, fire).section.Mr, 0);
  EXPECT_FALSE(fire.passed);
}

// Fire resistance of a fully loaded 5 1/8 x 12 beam with three exposed sides: 2.54 x 5.125 x (4 - 5.125/12) = 46.5 min
TEST_F(TQRFire, ResistanceByLoadRatio) {
  SetSection(5.125f, 12);
  run_.member.fire.method = FireMethod::LoadRatio;
  run_.member.fire.minutes = 45;
  const auto check = [&](float bending, float axial) {
    results_ = {};
    results_.Critical(1).moment[0].ratio = bending;
    results_.Critical(1).axial = axial;
    return CheckFireResistance(run_, candidate_, 1, results_);
  };
  EXPECT_TRUE(check(1, 0));
  EXPECT_NEAR(results_.fire.resistance, 46.51f, 0.01f);
  EXPECT_EQ(results_.fire.governingKind, FireLoadKind::Bending);
  EXPECT_TRUE(check(0.4f, 1));  // bending ratio 0.4, axial ratio 1: the larger one governs
  EXPECT_NEAR(results_.fire.resistance, 46.51f, 0.01f);
  EXPECT_EQ(results_.fire.governingKind, FireLoadKind::Axial);
  EXPECT_TRUE(check(0.4f, 0));
  EXPECT_NEAR(results_.fire.loadFactor, 1.3f, 0.0001f);
  run_.member.fire.minutes = 60;
  EXPECT_FALSE(check(1, 0));
  run_.member.fire.protection = {25, 0, 25, 25};
  EXPECT_TRUE(check(1, 0));
  run_.member.service.usage = Usage::FloorJoist;
  EXPECT_FALSE(check(0, 0));
}

// The fire resistance of NBC D-2.11.2 has a factor for members with little load. If a member uses 40 % of its
// resistance, this load factor is 1.3, or 1.5 for columns that are stocky in both directions.
TEST_F(CanadianDesign, ColumnsAreStockyInBothDirections) {
  struct Case {
    const char* what;
    float length, braceAcrossWidth, factor;
  };
  constexpr float none = LateralSupport::AtSupports;
  analysis_.results.resize(2);
  run_.analysis = &analysis_;
  run_.member.service.usage = Usage::Column;
  run_.member.fire = {.method = FireMethod::LoadRatio, .minutes = 30, .exposedSides = 4};
  SetSection(175, 342);
  for (const Case& c : {Case{"short", 2000, none, 1.5f},
                        {"slender across its width", 3000, none, 1.3f},
                        {"braced there", 3000, 1500, 1.5f},
                        {"slender", 4200, 1500, 1.3f}}) {
    run_.member.spans = {{0, c.length}};
    run_.member.lateral.width = c.braceAcrossWidth;
    results_ = {};
    results_.Critical(1).axial = 0.4f;
    CheckFireResistance(run_, candidate_, 1, results_);
    EXPECT_NEAR(results_.fire.loadFactor, c.factor, 0.0001f) << c.what;
  }
}

// By the NBC, decks of glulam have a fire resistance of 30 min from a thickness of 89 mm on. Boards below them add to
// it.
TEST_F(CanadianDesign, GlulamDecksHaveAFireResistanceByThickness) {
  analysis_.results.resize(2);
  run_.analysis = &analysis_;
  run_.member.service.usage = Usage::FloorPanel;
  run_.member.fire = {.method = FireMethod::LoadRatio, .minutes = 30, .exposedSides = 1, .protection = {15, 0, 0, 0}};
  candidate_.material.materialType = MaterialType::Glulam;
  for (const float thickness : {88.0f, 89.0f}) {
    SetSection(thickness, 1000);
    results_ = {};
    EXPECT_EQ(CheckFireResistance(run_, candidate_, 1, results_), thickness == 89);
    EXPECT_EQ(results_.fire.resistance, thickness == 89 ? 45 : 15);
  }
}

// 175 x 380 glulam after an hour of fire on three sides: 0.7 mm/min of char and 7 mm
// without strength remove 49 mm from each side.
TEST(CSAFire, ResidualSection) {
  const RegionScope canada(REGION::Canada);
  DesignRun run;
  run.member.fire = {.method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 3, .sides = ThreeSides};
  run.member.fire.leastWidth = 70;
  Candidate beam;
  beam.material.materialType = MaterialType::Glulam;
  beam.section.b = 175;
  beam.section.d = 380;
  beam.section.laminationThickness = 38;
  FireResults fire;
  const DBSection left = MakeCharredCandidate(run, beam, fire).section;
  EXPECT_NEAR(left.b, 77, 0.001f);
  EXPECT_NEAR(left.d, 331, 0.001f);
  EXPECT_TRUE(fire.passed);
  beam.section.b = 160;  // the fire leaves a width of 62 mm, but 70 mm are needed between two exposed sides
  MakeCharredCandidate(run, beam, fire);
  EXPECT_FALSE(fire.passed);
  run.member.fire.thinLaminationsCount = true;  // decks need only one lamination
  MakeCharredCandidate(run, beam, fire);
  EXPECT_TRUE(fire.passed);
  run.member.fire.minutes = 10;
  EXPECT_NEAR(ComputeCharDepths(run, beam).zeroStrength[0], 3.5f, 0.001f);
}

// KZb and KZv of O86 table 6.4.5 are lower for thinner and higher for shallower sections. A charred section gets the
// lower factor of its new thickness, but not the higher one of its new depth.
TEST_F(CanadianDesign, CharredLumberGetsTheLowerSizeFactor) {
  struct Case {
    float b, d, leftB, leftD, factor;
  };
  Analyse({4000}, {Uniform(0.2f)});
  for (const Case& c :
       {Case{140, 241, 78, 210, 1.1f}, {241, 241, 179, 179, 1.2f}, {140, 343, 78, 312, 0.9f}, {89, 89, 58, 58, 1.7f}}) {
    SetSection(c.b, c.d);
    const auto whole = std::make_shared<const Candidate>(candidate_);
    SetSection(c.leftB, c.leftD);
    candidate_.unburnt = whole;
    EXPECT_EQ(CSACase(run_, candidate_, 0).LumberSizeFactor(), c.factor) << c.b << " x " << c.d;
    candidate_.unburnt.reset();
  }
}

// Joists char at 0.8 mm/min like beams if they burn on more than one side. This rate is higher than that of a single
// side because fire rounds off the corners.
TEST(CSAFire, JoistsCharLikeBeams) {
  const RegionScope canada(REGION::Canada);
  DesignRun run;
  run.member.fire = {.method = FireMethod::ResidualSection, .minutes = 30, .exposedSides = 3, .sides = ThreeSides};
  Candidate joist;
  joist.material.materialType = MaterialType::Sawn;
  for (const Usage usage : {Usage::Beam, Usage::FloorJoist, Usage::WallStud}) {
    run.member.service.usage = usage;
    EXPECT_EQ(ComputeCharDepths(run, joist).rates[0], 0.8f) << static_cast<int>(usage);
  }
  run.member.fire.exposedSides = 1;
  EXPECT_EQ(ComputeCharDepths(run, joist).rates[0], 0.65f);
}

// CLT chars at 0.65 mm/min, and at 0.8 mm/min from the time at which its first lamination of 35 mm is burnt: O86 B.4.
TEST(CSAFire, PanelsCharFasterOnceALaminationIsBurnt) {
  const RegionScope canada(REGION::Canada);
  DesignRun run;
  run.member.service.usage = Usage::FloorPanel;
  run.member.service.outerLayers = PanelOrientation::AlongSpan;
  run.member.fire = {.method = FireMethod::ResidualSection, .exposedSides = 1, .sides = {true}};
  Candidate panel;
  panel.material.materialType = MaterialType::CLT;
  panel.section.b = 1000;
  panel.section.d = 175;
  panel.section.cltLayers = 5;
  panel.section.cltLongitudinalT = panel.section.cltTransverseT = 35;
  for (const auto& [minutes, depth] : {std::pair{53.0f, 34.45f}, {55.0f, 44.0f}}) {
    run.member.fire.minutes = minutes;
    EXPECT_NEAR(ComputeCharDepths(run, panel).depths[static_cast<size_t>(FireSide::Bottom)], depth, 0.01f) << minutes;
  }
}

TEST(FireExposure, MethodFollowsCountryMaterialAndUse) {
  struct Case {
    REGION region;
    const char* material;
    Usage usage;
    int nbcFormulas;
    FireMethod method;
  };
  for (const Case& each : std::initializer_list<Case>{
           {REGION::USA, "Glulam", Usage::Beam, 0, FireMethod::ResidualSection},
           {REGION::USA, "Lumber-soft", Usage::FloorJoist, 0, FireMethod::ResidualSection},
           {REGION::Canada, "Glulam", Usage::Beam, 0, FireMethod::ResidualSection},
           {REGION::Canada, "Glulam", Usage::Beam, 1, FireMethod::LoadRatio},
           {REGION::Canada, "Lumber-soft", Usage::Beam, 1, FireMethod::ResidualSection},
       }) {
    const Country country(each.region);
    WBeam beam;
    ASSERT_TRUE(beam.SetMaterial(each.material));
    beam.data.usage = each.usage;
    WGravityDesignSettings settings;
    settings.FireMethod = !each.nbcFormulas;
    EXPECT_EQ(DescribeFire(beam, settings).method, FireMethod::None);
    beam.data.fireDesign.exposedSides = 3;
    beam.data.fireDesign.sideProtection = {BoardProtection::OneThick, BoardProtection::OneThick,
                                           BoardProtection::OneThick, BoardProtection::OneThick};
    const FireExposure fire = DescribeFire(beam, settings);
    EXPECT_EQ(fire.method, each.method) << each.material << ' ' << each.nbcFormulas;
    EXPECT_EQ(fire.sides, ThreeSides);
    EXPECT_EQ(fire.protection[0], each.region == REGION::USA || settings.O86Version > 2023 ? 40 : 30);
    settings.FireRatingCheck = false;
    EXPECT_EQ(DescribeFire(beam, settings).method, FireMethod::None);
  }
}

// A fire on one side chars a glulam panel across the width of its section, and a glulam beam across the depth. In this
// direction, at least 35 mm have to be left.
TEST(FireExposure, PanelsKeepTheirLeastThickness) {
  const Country canada(REGION::Canada);
  WGravityDesignSettings settings;
  settings.FireMethod = 1;
  for (const Usage usage : {Usage::Beam, Usage::FloorPanel}) {
    WBeam member;
    ASSERT_TRUE(member.SetMaterial("Glulam"));
    member.data.usage = usage;
    member.data.fireDesign.exposedSides = 1;
    const FireExposure fire = DescribeFire(member, settings);
    ASSERT_EQ(fire.method, FireMethod::ResidualSection);
    EXPECT_EQ(fire.leastWidth, usage == Usage::Beam ? 0 : 35);
    EXPECT_EQ(fire.leastDepth, usage == Usage::Beam ? 35 : 0);
  }
}

TEST(FireExposure, WallPanelsBurnAtTheirFacesOnly) {
  const Country usa(REGION::USA);
  WColumn wall;
  ASSERT_TRUE(wall.SetMaterial("Timber-soft"));
  wall.data.usage = Usage::WallPanel;
  wall.data.fireDesign.exposedSides = 1;
  wall.data.fireDesign.exposed = {false, false, true, false};
  EXPECT_TRUE(DescribeFire(wall, WGravityDesignSettings()).IsExposed(FireSide::Bottom));
  wall.data.fireDesign.exposed = {false, true, false, false};
  EXPECT_FALSE(DescribeFire(wall, WGravityDesignSettings()).IsExposed(FireSide::Bottom));
}

// One gypsum board of 15.9 mm protects a floor of 38 x 235 joists, 400 mm apart, for at least 45 min. The rules for
// protected floors don't apply to joists of 38 x 64, which fail.
TEST(FireExposure, MembraneProtectsAFramedAssembly) {
  const Country canada(REGION::Canada);
  WJoist joist;
  joist.SetSpacing(400);
  joist.data.fireDesign.membrane = FireMembrane::GypsumBoard;
  joist.data.fireDesign.membranePlies = 1;
  joist.data.fireDesign.membraneThickness = MembraneThickness::ThickBoard;
  WAnalysis analysis;
  analysis.results.resize(2);
  DesignRun run;
  run.analysis = &analysis;
  run.member.service.usage = Usage::FloorJoist;
  run.member.fire = DescribeFire(joist, run.gravity);
  ASSERT_EQ(run.member.fire.method, FireMethod::Assembly);
  run.member.fire.minutes = 45;
  Candidate candidate;
  candidate.section.b = 38;
  candidate.section.d = 235;
  MemberDesignData results;
  EXPECT_TRUE(CheckFireResistance(run, candidate, 1, results));
  EXPECT_GE(results.fire.resistance, 45);
  candidate.section.d = 64;
  EXPECT_FALSE(CheckFireResistance(run, candidate, 1, results));
  EXPECT_EQ(results.fire.resistance, 0);
}

}  // namespace
