// Tests the drift of storeys and their torsion.
#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/StoreyDrifts.h"
#include "building/deflection/TorsionRules.h"
#include "building/deflection/WallDeflection.h"
#include "building/forces/ForceSteps.h"
#include "building/lateral/FindingCode.h"
#include "building/review/ReviewSteps.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible, Rigid = WDiaphragmMode::Rigid;

const StoreyDrift* Find(const BuildingDesignResults& results, int direction, DesignRow row, WDiaphragmMode diaphragm) {
  for (const StoreyDrift& drift : results.storeys[0].drifts)
    if (drift.force.direction == direction && drift.force.GetRow() == row && drift.force.diaphragm == diaphragm &&
        !drift.ofGypsum)
      return &drift;
  return nullptr;
}

// A run after its design, whose deflections a test sets by hand.
struct HandMadeDrift {
  explicit HandMadeDrift(SeismicRun seismicRun = SeismicRun::Design, bool wallInside = false, int levels = 1) {
    house.input.seismicRun = seismicRun;
    for (int level = 2; level <= levels; ++level)
      house.structure.storeys.emplace_back(level + 1, Inches(34 + 96 * static_cast<float>(level)), 0.0f, Inches(96));
    if (wallInside) {
      AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(360)});
      UpdateShearLines(house.structure, house.input.settings.design);
    }
    run.emplace(house.structure, house.input, progress);
    run->now.lastCycle = true;
    run->results.rigidPossible = {};
    BuildSegments(*run);
  }
  // Sets the deflection of a wall. Wall 1 is the east wall, and wall 3 the west wall.
  void SetDeflection(int wall, DesignRow row, WDiaphragmMode diaphragm, float total, float shrinkage = 0) {
    DeflectionSteps& steps = run->results.walls[wall].segments[0].cases(row, diaphragm).deflection[1];
    steps.unitShear = 1;
    steps.total = total;
    steps.height = steps.lever = 1;
    steps.endDisplacement.shrinkage = shrinkage;
  }
  // Sets the weight above storey 1, the seismic force calculated from it, the strength of the storey, and the design
  // ratio of wall 1.
  void SetWeight(float weight, float force, float capacity, float ratio) {
    StoreySeismicForces forces{.weight = weight};
    forces.directions[0].force = force;
    run->results.seismic.storeys = {forces};
    run->results.storeys[0].capacity(DesignRow::SeismicSide1, Flexible)[0] = capacity;
    run->results.walls[1].designs(DesignRow::SeismicSide1, Flexible).ratio = ratio;
  }
  DesignedHouse house;
  WProgress progress;
  std::optional<LateralRun> run;
};

// ASCE 7 12.8-15: the wall deflects by 0.30 in, of which 0.05 in are shrinkage. Only the rest is multiplied by Cd = 4,
// so the drift is 0.05 + (0.30 - 0.05) x 4 = 1.05 in. The allowed drift is 0.025 x 96 = 2.4 in.
TEST(StoreyDrift, DoesNotAmplifyShrinkageAndSlack) {
  const Country country(REGION::USA);
  HandMadeDrift drift;
  const_cast<WStructure&>(drift.run->structure).site.seismic.Cd = {4, 4};
  drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 0.30f, 0.05f);
  drift.SetDeflection(3, DesignRow::SeismicSide1, Flexible, 0.20f);
  CheckStoreyDrifts(*drift.run);
  const StoreyDrift* found = Find(drift.run->results, 0, DesignRow::SeismicSide1, Flexible);
  ASSERT_NE(found, nullptr);
  EXPECT_NEAR(found->constantPart, 0.05, 1e-6);
  EXPECT_NEAR(found->amplified, 1.05, 1e-5);
  EXPECT_EQ(found->wall, 1);
  EXPECT_NEAR(found->limit, 0.025 * 96, 1e-4);
  EXPECT_TRUE(found->passed);
  drift.SetDeflection(3, DesignRow::SeismicSide1, Flexible, 0.7f);
  CheckStoreyDrifts(*drift.run);
  EXPECT_TRUE(HasFinding(drift.run->results.findings, FindingCode::DriftFailed));
}

// ASCE 7 12.8-16: the stability coefficient is P dx Ie / (V h Cd) = 120000 x 0.5 / (5000 x 96) = 0.125. So the weight
// above multiplies forces by 1 / (1 - 0.125). A wall with a design ratio of 0.88 then has a ratio of 1.006, and a
// hold-down force of 1000 lb less 500 lb of dead load becomes 643 lb.
// 12.8-17: the coefficient may be at most 0.25. If the storey has no reserve of
// strength, the limit is 0.5 / Cd = 0.125.
TEST(StoreyDrift, IncludesTheForceThatTheWeightAboveAddsInTheUS) {
  const Country country(REGION::USA);
  struct Case {
    float weight, capacity, ratio, holddown;
    FindingCode told;
    std::vector<float> values;
  };
  for (const Case& each :
       {Case{90000, 10000, 0.99f, 510, FindingCode::None, {}},
        {120000, 10000, 0.87f, 645, FindingCode::None, {}},
        {120000, 10000, 0.88f, 645, FindingCode::StoreyLeans, {0.125f, 1 / 0.875f}},
        {120000, 10000, 0.87f, 640, FindingCode::StoreyLeans, {0.125f, 1 / 0.875f}},
        {144000, 5000, 0.5f, 1000, FindingCode::StoreyTopples, {0.15f, 0.125f}},  // a coefficient of 0.15 is too high
        {249600, 50000, 0.1f, 5000, FindingCode::StoreyTopples, {0.26f, 0.25f}}}) {  // 0.26 is too high
    HandMadeDrift drift;
    const_cast<WStructure&>(drift.run->structure).site.seismic.Cd = {4, 4};
    drift.SetWeight(each.weight, 5000, each.capacity, each.ratio);
    drift.run->results.storeys[0].shear(DesignRow::SeismicSide1, Flexible)[0] = 5000;
    HolddownResult end{.level = 1, .line = drift.run->GetLines(0).front(), .shear = 1000, .dead = 500, .total = 500};
    end.tension.capacity = each.holddown;
    drift.run->results.holddowns = {end};
    drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 0.5f);
    CheckStoreyDrifts(*drift.run);
    const RunFindings& findings = drift.run->results.findings;
    for (const FindingCode code : {FindingCode::StoreyLeans, FindingCode::StoreyTopples})
      EXPECT_EQ(HasFinding(findings, code), code == each.told);
    const auto found = std::ranges::find(findings, each.told, &RunFinding::code);
    if (found == findings.end()) continue;
    EXPECT_EQ(found->severity, RunFinding::Severity::Failure);
    for (const size_t value : {0u, 1u}) EXPECT_NEAR(found->values.at(value), each.values[value], 1e-4);
  }
}

// The weight is known from generated loads, but the user has entered or changed those of one direction. The drift is
// then that of the entered force V: 60000 x 0.5 / (2500 x 96) = 0.125. Forces above the calculated 5000 lb don't lower
// the coefficient, since they may come from a weight that the program doesn't know.
TEST(StoreyDrift, ComparesTheWeightWithTheEnteredForceThatCausesTheDrift) {
  const Country country(REGION::USA);
  for (const auto& [entered, coefficient] :
       {std::pair(5000.0f, 0.0f), {10000.0f, 0.0f}, {2500.0f, 0.125f}, {1250.0f, 0.25f}}) {
    HandMadeDrift drift;
    auto& structure = const_cast<WStructure&>(drift.run->structure);
    structure.site.seismic.Cd = {4, 4};
    AddFaceLoad(structure, {.face = WFaceIndex::South, .end = 100, .atStart = entered / 100, .atEnd = entered / 100});
    drift.SetWeight(60000, 5000, 50000, 0.95f);
    drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 0.5f);
    CheckStoreyDrifts(*drift.run);
    const RunFindings& findings = drift.run->results.findings;
    const auto found = std::ranges::find(findings, FindingCode::StoreyLeans, &RunFinding::code);
    EXPECT_EQ(found != findings.end(), coefficient > 0) << entered;
    if (found != findings.end()) EXPECT_NEAR(found->values.at(0), coefficient, 1e-4);
  }
}

// NBC commentary J: the weight above multiplies forces by 1 + W dmx / (Ro V h). With W = 400 kN, dmx = 10 mm x Rd Ro =
// 51 mm, Ro = 1.7, V = 30 kN and h = 2438 mm, this factor is 1.164.
TEST(StoreyDrift, IncludesTheForceThatTheWeightAboveAddsInCanada) {
  const Country country(REGION::Canada);
  HandMadeDrift drift;
  drift.SetWeight(400000, 30000, 30000, 0.9f);
  drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 10);
  CheckStoreyDrifts(*drift.run);
  const RunFindings& findings = drift.run->results.findings;
  const auto found = std::ranges::find(findings, FindingCode::StoreyLeans, &RunFinding::code);
  ASSERT_NE(found, findings.end());
  EXPECT_NEAR(found->values.at(1), 1 + 400 * 51 / (1.7 * 30 * 2438), 1e-3);
  // The walls are used to 0.9, so they bear 1 / 0.9 times the force. The storey has to be 0.164 x 0.9 / 0.1 times as
  // stiff to need no more. The program may overestimate this slightly.
  const float lacking = drift.run->results.storeys[0].drifts.front().lackingForWeight, exact = 0.1641f * 0.9f / 0.1f;
  EXPECT_GE(lacking, exact);
  EXPECT_LT(lacking, 1.03f * exact);
}

// The finding names only the wall whose stiffness is unknown, not the wall of the other line.
TEST(StoreyDrift, NamesTheWallOfUnknownStiffness) {
  const Country country(REGION::USA);
  for (const int unknown : {1, 3}) {
    HandMadeDrift drift;
    drift.SetDeflection(4 - unknown, DesignRow::SeismicSide1, Flexible, 0.1f);
    drift.SetDeflection(unknown, DesignRow::SeismicSide1, Flexible, 0);
    drift.run->results.walls[unknown]
        .segments[0]
        .cases(DesignRow::SeismicSide1, Flexible)
        .deflection[1]
        .noPublishedValue = true;
    CheckStoreyDrifts(*drift.run);
    const auto& findings = drift.run->results.findings;
    const auto found = std::ranges::find(findings, FindingCode::DriftUnchecked, &RunFinding::code);
    ASSERT_NE(found, findings.end());
    EXPECT_EQ(found->wall, unknown);
    EXPECT_EQ(found->line, FindLineOfWall(drift.run->structure.lines, unknown));
  }
}

// A loose hold-down on the second segment causes the drift. If this hold-down has no capacity, the
// finding says that there are too few studs.
TEST(StoreyDrift, NamesTheLooseHolddownThatCausesIt) {
  const Country country(REGION::USA);
  for (const float capacity : {0.0f, 5000.0f}) {
    HandMadeDrift drift;
    drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 3);
    auto& segments = drift.run->results.walls[1].segments;
    segments.push_back(segments[0]);
    EndDisplacement& end = segments[1].cases(DesignRow::SeismicSide1, Flexible).deflection[1].endDisplacement;
    end.product = "HD";
    end.device = 1;
    end.capacity = capacity;
    CheckStoreyDrifts(*drift.run);
    const auto& findings = drift.run->results.findings;
    const auto found = std::ranges::find(findings, FindingCode::DriftFailed, &RunFinding::code);
    ASSERT_NE(found, findings.end());
    EXPECT_EQ(found->detail, capacity > 0 ? FindingDetail::None : FindingDetail::FewStuds);
  }
}

// With nails at 150 mm the walls are strong enough for the wind, but the storey drifts more than a 500th of its height.
// If the nail spacing is left to the design, the design chooses a closer one.
TEST(StoreyDrift, IsReducedByCloserNails) {
  const Country country(REGION::Canada);
  const auto design = [](float plf, float nailSpacing) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.displacements[0].displacement = Inches(0.4f);
    for (WShearWall* wall : house.structure.walls) {
      wall->sides[0].sheathing.material = SheathingMaterial::Osb;
      wall->sides[0].fastening.edgeSpacing = nailSpacing;
    }
    for (int wall : {1, 3}) house.AddOpening(wall, 60, 300, 0, 80);
    return house.Design(plf, WLoadType::WindShear);
  };
  int mended = 0;
  for (float plf = 20; plf < 300; plf *= 1.1f) {
    const BuildingDesignResults entered = design(plf, 150);
    if (!HasFinding(entered.findings, FindingCode::DriftFailed) ||
        HasFinding(entered.findings, FindingCode::WallFailed))
      continue;
    const BuildingDesignResults open = design(plf, 0);
    if (!open.passed) continue;
    ++mended;
    EXPECT_LT(open.walls[1].designs(DesignRow::WindSide1, Flexible).construction.sides[0].fastening.edgeSpacing, 150);
  }
  EXPECT_GT(mended, 0);
}

// ASCE 7 table 12.12-1, footnote c: a building of one storey needs no drift limit if its interior walls and cladding
// can follow the drift. So a drift above the limit is only a warning.
// With two storeys, half of a live load of 40 lb/sq ft on the floor between them counts: 20 lb/sq ft x 1200 sq ft. The
// coefficient is then P dx Ie / (V h Cd) = (50000 + 60000 + 24000) x 0.5 / (5000 x 106).
TEST(StoreyDrift, IncludesHalfOfTheLiveLoadAbove) {
  const Country country(REGION::USA);
  SmallBuilding building(2);
  building.structure.site.seismic.Cd = {4, 4};
  HandMadeDrift drift;
  drift.run.emplace(building.structure, drift.house.input, drift.progress);
  drift.run->now.lastCycle = true;
  BuildSegments(*drift.run);
  StoreySeismicForces lower{.weight = 50000}, upper{.weight = 60000};
  lower.directions[0].force = 2000, upper.directions[0].force = 3000;
  drift.run->results.seismic.storeys = {lower, upper};
  drift.run->results.storeys[0].capacity(DesignRow::SeismicSide1, Flexible)[0] = 5000;
  drift.run->results.storeys[0].shear(DesignRow::SeismicSide1, Flexible)[0] = 5000;
  drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 0.5f);
  CheckStoreyDrifts(*drift.run);
  const RunFindings& findings = drift.run->results.findings;
  const auto found = std::ranges::find(findings, FindingCode::StoreyTopples, &RunFinding::code);
  ASSERT_NE(found, findings.end());
  EXPECT_NEAR(found->values.at(0), 134000 * 0.5 / (5000 * 106), 1e-4);
}

TEST(StoreyDrift, OfOneStoreyAboveTheLimitIsAWarning) {
  const Country country(REGION::USA);
  int found = 0;
  for (float plf = 50; plf < 800; plf *= 1.2f) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.displacements[0].displacement = Inches(2);
    house.input.defaultHolddown.displacements[0].displacementAtStrength = Inches(2);
    for (int wall : {1, 3}) house.AddOpening(wall, 60, 300, 0, 80);
    const BuildingDesignResults results = house.Design(plf);
    for (const RunFinding& finding : results.findings)
      if (finding.code == FindingCode::DriftFailed) {
        ++found;
        EXPECT_EQ(finding.severity, RunFinding::Severity::Warning);
      }
  }
  EXPECT_GT(found, 0);
}

// ASCE 7 table 12.12-1, note c: only buildings with one storey may drift further than the limit.
TEST(StoreyDrift, IsLimitedInBuildingsWithMoreStoreysAndOtherCodes) {
  struct Case {
    REGION region;
    int levels;
    LateralCode code;
    bool free;
  };
  for (const Case& each :
       {Case{REGION::USA, 1, LateralCode::US, true}, Case{REGION::USA, 2, LateralCode::US, false},
        Case{REGION::USA, 1, LateralCode::UBC, false}, Case{REGION::Canada, 1, LateralCode::NBC, false}}) {
    const Country country(each.region);
    HandMadeDrift drift(SeismicRun::Design, false, each.levels);
    drift.house.input.settings.design.SetCode(each.code);
    EXPECT_EQ(MayDriftFreely(*drift.run), each.free) << each.levels;
  }
}

// The drift of 0.7 x 4 = 2.8 in is more than the allowed 2.4 in, which alone is a warning. A heavy
// storey is also unstable: its stability coefficient P dx Ie / (V h Cd) = 120000 x 0.7 / (5000 x 96) =
// 0.175 is greater than the allowed 0.125.
TEST(StoreyDrift, OfOneStoreyFailsIfItIsUnstable) {
  const Country country(REGION::USA);
  for (const bool heavy : {false, true}) {
    HandMadeDrift drift;
    WStructure& structure = const_cast<WStructure&>(drift.run->structure);
    structure.site.seismic.Cd = {4, 4};
    AddFaceLoad(structure, {.type = WLoadType::Seismic, .face = WFaceIndex::South, .end = 480});
    StoreySeismicForces forces{.weight = heavy ? 120000.0f : 30000.0f};
    forces.directions[0].force = 5000;
    drift.run->results.seismic.storeys = {forces};
    StoreyResults& storey = drift.run->results.storeys[0];
    storey.shear(DesignRow::SeismicSide1, Flexible)[0] = storey.capacity(DesignRow::SeismicSide1, Flexible)[0] = 5000;
    drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 0.7f);
    CheckStoreyDrifts(*drift.run);
    CheckConsistency(*drift.run);
    const RunFindings& findings = drift.run->results.findings;
    const auto found = std::ranges::find(findings, FindingCode::DriftFailed, &RunFinding::code);
    ASSERT_NE(found, findings.end());
    EXPECT_EQ(found->severity, heavy ? RunFinding::Severity::Failure : RunFinding::Severity::Warning);
  }
}

// One of the three piers of a force-transfer wall lifts by 0.06 in from shrinkage. The part of the wall's deflection
// that comes from shrinkage is the mean of the three piers.
TEST(StoreyDrift, IncludesTheShrinkageUnderTheLiftedPier) {
  DeflectionSteps steps;
  steps.height = 96;
  steps.lever = 32;
  steps.endDisplacement.shrinkage = 0.06f;
  EXPECT_NEAR(GetConstantPart(steps), 0.18, 1e-6);
  steps.piers.resize(3);
  EXPECT_NEAR(GetConstantPart(steps), 0.06, 1e-6);
}

TEST(StoreyDrift, HasALimitByRiskCategoryInTheUS) {
  const Country country(REGION::USA);
  struct Case {
    Importance importance;
    float low, high;  // allowed drift / height: up to four storeys, and above
  };
  for (const Case& each : {Case{Importance::Low, 0.025f, 0.02f},
                           {Importance::Normal, 0.025f, 0.02f},
                           {Importance::High, 0.02f, 0.015f},
                           {Importance::PostDisaster, 0.015f, 0.01f}})
    for (const int levels : {4, 5}) {
      HandMadeDrift drift(SeismicRun::Design, false, levels);
      const_cast<WStructure&>(drift.run->structure).site.general.importance = each.importance;
      drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 0.3f);
      CheckStoreyDrifts(*drift.run);
      const StoreyDrift* found = Find(drift.run->results, 0, DesignRow::SeismicSide1, Flexible);
      ASSERT_NE(found, nullptr);
      EXPECT_NEAR(found->limit, (levels > 4 ? each.high : each.low) * 96, 1e-3)
          << "ASCE 7 table 12.12-1, " << levels << " storeys, importance " << static_cast<int>(each.importance);
    }
}

// The house rotates: one end moves 1.3 times as far as the middle. With SDS of 0.3, 0.4 and 0.6, the building
// is in seismic design category B, C and D.
TEST(Torsion, AddsToTheDriftFromCategoryCOn) {
  const Country country(REGION::USA);
  for (const auto& [Ss, atEdges] : {std::pair{0.45f, false}, {0.6f, true}, {0.9f, true}}) {
    DesignedHouse house;
    house.structure.site.seismic.acceleration = {Ss, 0, 0.05f, 0, 0};
    house.structure.site.seismic.Fa = house.structure.site.seismic.Fv = 1;
    WProgress progress;
    LateralRun run(house.structure, house.input, progress);
    for (StoreyResults::Torsion& torsion : run.results.storeys[0].torsion) {
      torsion.checked = true;
      torsion.found = 1.3f;
    }
    EXPECT_EQ(JudgesDriftAtEdges(run, Rigid), atEdges) << "ASCE 7 12.12.1, Ss " << Ss;
  }
}

// An earthquake load of 100 lb/ft brings 2000 lb to each wall of 30 ft. The wall needs strength for 0.7 of this force,
// but its drift is computed for the whole force.
TEST(StoreyDrift, IsFoundForTheFullSeismicForce) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.site.seismic.redundancy = {1, 1};
  const BuildingDesignResults results = house.Design(100);
  const SegmentCase& piece = results.walls[1].segments[0].cases(DesignRow::SeismicSide1, Flexible);
  EXPECT_NEAR(std::abs(piece.designShear) * 12, 0.7 * 2000 / 30, 0.1) << "ASCE 7 2.4.5";
  EXPECT_NEAR(std::abs(piece.driftShear) * 12, 2000 / 30.0, 0.1) << "ASCE 7 12.8.6";
}

// NBC 4.1.8.13: the drift is 10 mm x Rd Ro / Ie = 34 mm. The allowed drift is 2.5 % of the storey height, 2 % for
// buildings of high importance, and 1 % for post-disaster buildings.
TEST(StoreyDrift, HasALimitByImportanceInCanada) {
  const Country country(REGION::Canada);
  const struct {
    Importance importance;
    double ratio;
  } cases[] = {{Importance::Normal, 0.025}, {Importance::High, 0.02}, {Importance::PostDisaster, 0.01}};
  for (const auto& each : cases) {
    HandMadeDrift drift;
    WBuildingSite& site = const_cast<WStructure&>(drift.run->structure).site;
    site.general.importance = each.importance;
    site.seismic.R = {3, 3};
    site.seismic.overstrength = {1.7f, 1.7f};
    site.seismic.Ie = 1.5f;
    drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 10);
    CheckStoreyDrifts(*drift.run);
    const StoreyDrift* found = Find(drift.run->results, 0, DesignRow::SeismicSide1, Flexible);
    ASSERT_NE(found, nullptr);
    EXPECT_NEAR(found->amplified, 10 * 3 * 1.7 / 1.5, 0.01);
    EXPECT_NEAR(found->limit, each.ratio * Inches(96), 0.1);
    EXPECT_EQ(found->passed, each.importance != Importance::PostDisaster);
  }
}

// The wall of the first storey lifts at one end and leans by 0.01, without amplification. In earthquakes, it leans Rd
// Ro = 5.1 times as far in Canada. So the top of the wall above moves by 5.1 x 1 mm + 0.051 x 2438 mm = 129.5 mm, while
// 61 mm are allowed. Slack isn't amplified. A shorter wall leans as much as the longer one on which it stands. Wind
// isn't amplified either, but its limit is 4.9 mm, a 500th of the height. In the US, Cd is 4 here, lengths are in
// inches, and the code only recommends a limit for wind.
TEST(StoreyDrift, IsGreaterIfTheWallsBelowLift) {
  constexpr DesignRow seismic = DesignRow::SeismicSide1, wind = DesignRow::WindSide1;
  struct Case {
    REGION region;
    DesignRow row;
    float own, lift, slack, from;  // `from`: the start of the upper wall in inches
    double drift, limit;           // drift 0: there is no warning
    float below = own;             // deflection of the lower wall; beyond its limit, only this wall is told
  };
  for (const Case& each : {Case{REGION::Canada, seismic, 1, 0.01f, 0, 0, 129.5, 61},
                           {REGION::Canada, seismic, 1, 0.001f, 0, 0, 0, 0},
                           {REGION::Canada, seismic, 1, 0.01f, 0.01f, 0, 0, 0},
                           {REGION::Canada, seismic, 1, 0.01f, 0, 236, 129.5, 61},
                           {REGION::Canada, wind, 1, 0.002f, 0, 0, 5.88, 4.88},
                           {REGION::Canada, wind, 1, 0.002f, 0.002f, 0, 5.88, 4.88},
                           {REGION::Canada, wind, 1, 0.0015f, 0, 0, 0, 0},
                           {REGION::USA, seismic, 0.1f, 0.01f, 0, 0, 4.24, 2.4},
                           {REGION::USA, seismic, 0.1f, 0.005f, 0, 0, 0, 0},
                           {REGION::USA, wind, 0.1f, 0.01f, 0, 0, 0, 0},
                           {REGION::Canada, wind, 1, 0.002f, 0, 0, 0, 0, 6}}) {
    const Country country(each.region);
    SCOPED_TRACE(Format("%s %g %g %g", each.row == wind ? "wind" : "earthquake", each.lift, each.slack, each.from));
    HandMadeDrift made(SeismicRun::Design, false, 2);
    WStructure structure = made.run->structure;
    AddWall(structure, {0, Inches(each.from)}, {0, Inches(360)}, 2);
    UpdateShearLines(structure, made.house.input.settings.design);
    if (IsUSA()) structure.site.seismic.Cd = {4, 4};
    made.run.emplace(structure, made.house.input, made.progress);
    made.run->now.lastCycle = true;
    BuildSegments(*made.run);
    const int west = 3, above = structure.walls.GetSize() - 1;
    made.SetDeflection(west, each.row, Flexible, each.below);
    made.SetDeflection(above, each.row, Flexible, each.own);
    DeflectionSteps& below = made.run->results.walls[west].segments[0].cases(each.row, Flexible).deflection[1];
    below.holddown = each.lift;
    below.endDisplacement.shrinkage = each.slack;
    CheckStoreyDrifts(*made.run);
    const RunFindings& findings = made.run->results.findings;
    EXPECT_EQ(HasFinding(findings, FindingCode::DriftFailed), each.below != each.own);
    const auto told = std::ranges::find(findings, FindingCode::DriftOfTiltedWalls, &RunFinding::code);
    ASSERT_EQ(told != findings.end(), each.drift > 0);
    if (each.drift == 0) continue;
    EXPECT_EQ(told->level, 2);
    EXPECT_EQ(told->severity, RunFinding::Severity::Warning);
    EXPECT_NEAR(told->values.at(0), each.drift, 0.005 * each.drift);
    EXPECT_NEAR(told->values.at(1), each.limit, 0.005 * each.limit);
    EXPECT_TRUE(told->cases == FindingCases(each.row, Flexible));
  }
}

// NBC 4.1.3.5.(3), O86 11.7.1: drift follows from the service wind, which is 0.75 of the wind, and the dead load
// without a load factor. Each wall resists half of the wind on 40 ft, 8 ft high, with a lever of 29.75 ft. 750 lb of
// dead load restrain its end. 150 lb/ft lift the end only with load factors: 1.4 x 807 - 0.9 x 750 = 454 lb, but 0.75 x
// 807 is less than 750. 250 lb/ft lift it by 0.75 x 1345 - 750 = 258 lb, with 0.1 in of displacement under 10000 lb.
TEST(StoreyDrift, IsThatOfTheServiceWindInCanada) {
  const Country country(REGION::Canada);
  constexpr DesignRow wind = DesignRow::WindSide1;
  for (const auto& [plf, factored, service] : {std::tuple(150.0f, 454.0, 0.0), {250.0f, 1208.0, 258.0}}) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.structure.rigidAnalysis = false;
    for (const int wall : {1, 3}) house.HoldDown(wall, 50);
    const BuildingDesignResults results = house.Design(plf, WLoadType::WindShear);
    const SegmentCase& east = results.walls[1].segments[0].cases(wind, Flexible);
    const auto pounds = [](double force) { return ToInternalForce(static_cast<float>(force), Imperial, Scale::Pound); };
    EXPECT_NEAR(east.ends[0].tension, pounds(factored), pounds(2)) << "the design of the hold-down has load factors";
    const EndDisplacement& end = east.deflection[1].endDisplacement;
    EXPECT_NEAR(end.tension, pounds(service), pounds(2));
    EXPECT_NEAR(end.device, Inches(0.1f) * service / 10000, 0.01);
    const StoreyDrift* drift = Find(results, 0, wind, Flexible);
    ASSERT_NE(drift, nullptr);
    EXPECT_NEAR(drift->GetJudged(), east.deflection[1].total, 1e-4);
  }
}

// The wood below the hold-downs shrinks by 0.2 % x 9 x 1500 = 27 mm. The wind first closes this gap, and the wall
// of 9.1 m drifts by 27 x 2.44 / 9.1 = 7.3 mm, beyond the limit of 2438 / 500 = 4.9 mm. Up to three storeys, the
// building passes if the hold-downs are tightened again when the wood is dry. A gap that the user entered counts, and
// so does any gap in an earthquake.
TEST(StoreyDrift, UnderWindIsPermittedIfHolddownsAreTightenedAgain) {
  struct Case {
    REGION region;
    int levels;
    WLoadType load = WLoadType::WindShear;
    std::optional<float> entered = {};
    bool passes = true;
  };
  for (const Case& each : {Case{REGION::Canada, 1},
                           {REGION::Canada, 3},
                           {REGION::Canada, 4, WLoadType::WindShear, {}, false},
                           {REGION::Canada, 1, WLoadType::WindShear, 27.0f, false},
                           {REGION::Canada, 1, WLoadType::Seismic, {}, false},
                           {REGION::USA, 1}}) {
    const Country country(each.region);
    SCOPED_TRACE(
        Format("%d levels, load %d, entered %g", each.levels, static_cast<int>(each.load), each.entered.value_or(0)));
    SmallBuilding building(each.levels, Inches(1));
    building.structure.rigidAnalysis = false;
    for (WShearWall* wall : building.structure.walls) Sheathe(*wall, 4);
    for (WStorey& storey : building.structure.storeys) storey.shrinkageLength = Inches(1500 / 25.4f);
    const float load = ToInternalForcePerLength(50, Imperial, Scale::Pound, Scale::Foot);
    for (int level = 1; level <= each.levels; ++level)
      AddFaceLoad(building.structure,
                  {.type = each.load, .end = Inches(480), .atStart = load, .atEnd = load, .level = level});
    DesignInput input;
    input.defaultHolddown = MakeElasticHolddown();
    input.defaultHolddown.compensatesShrinkage = false;
    if (each.entered) input.settings.holddowns.shrinkage = *each.entered;
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
    const bool seismic = each.load == WLoadType::Seismic;
    const DesignRow row = seismic ? DesignRow::SeismicSide1 : DesignRow::WindSide1;
    const float gap = results.walls[1].segments[0].cases(row, Flexible).deflection[1].endDisplacement.shrinkage;
    EXPECT_NEAR(gap, each.passes ? 0 : 27, 0.1);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::DriftUntilTightened), each.passes);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::DriftFailed), !each.passes && !seismic);
  }
}

// O86 11.7.1.2: without a hold-down, the end lifts by the power 1.7 of the uplift v H less the dead load. With the
// values above, and without load factors, this is 1000 - 750 lb.
TEST(StoreyDrift, OfAWallWithoutHolddownsCountsItsWholeDeadLoad) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.structure.rigidAnalysis = false;
  for (const int index : {1, 3}) {
    house.HoldDown(index, 50);
    WShearWall& wall = *house.structure.walls[index];
    Sheathe(wall, 6);
    wall.holddownArrangement = HolddownArrangement::None;
    for (WOpeningSide& end : wall.ends) end.holddown = NoRestraint;
  }
  const BuildingDesignResults results = house.Design(250, WLoadType::WindShear);
  const SegmentCase& east = results.walls[1].segments[0].cases(DesignRow::WindSide1, Flexible);
  const EndDisplacement &sharing = east.deflection[0].endDisplacement, &drift = east.deflection[1].endDisplacement;
  ASSERT_TRUE(drift.nailed);
  EXPECT_NEAR(drift.total / sharing.total, std::pow((1000 - 750.0) / (1000 - 0.9 * 750), 1.7), 0.01);
}

TEST(StoreyDrift, HasAFifthOfTheLimitForFrequentEarthquakes) {
  const Country country(REGION::Canada);
  HandMadeDrift drift(SeismicRun::Frequent);
  drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 10);
  CheckStoreyDrifts(*drift.run);
  const StoreyDrift* found = Find(drift.run->results, 0, DesignRow::SeismicSide1, Flexible);
  ASSERT_NE(found, nullptr);
  EXPECT_NEAR(found->limit, 0.005 * Inches(96), 0.01) << "NBC 2020 4.1.8.23: 0.005 h";
}

// O86 11.8: if gypsum board counts in the strength of a storey, the drift is limited to 1 % of the storey height.
// Gypsum board that a wall had before it became proprietary doesn't count.
TEST(StoreyDrift, HasALowerLimitIfGypsumBoardCounts) {
  const Country country(REGION::Canada);
  for (const bool proprietary : {false, true}) {
    HandMadeDrift drift;
    for (const int wall : {1, 3}) {
      const_cast<WShearWall&>(*drift.run->structure.walls[wall]).type =
          proprietary ? WallType::Proprietary : WallType::Segmented;
      drift.run->results.walls[wall]
          .designs(DesignRow::SeismicSide1, Flexible)
          .construction.sides[1]
          .sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    }
    drift.run->results.walls[1].designs(DesignRow::WindSide1, Flexible) =
        drift.run->results.walls[1].designs(DesignRow::SeismicSide1, Flexible);
    drift.SetDeflection(1, DesignRow::SeismicSide1, Flexible, 10);
    drift.SetDeflection(1, DesignRow::WindSide1, Flexible, 5);
    CheckStoreyDrifts(*drift.run);
    const std::vector<StoreyDrift>& drifts = drift.run->results.storeys[0].drifts;
    const auto ofGypsum = std::ranges::find_if(drifts, &StoreyDrift::ofGypsum);
    ASSERT_EQ(std::ranges::count_if(drifts, &StoreyDrift::ofGypsum), proprietary ? 0 : 1);
    if (!proprietary) EXPECT_NEAR(ofGypsum->limit, 0.01 * Inches(96), 0.01) << "O86 11.8: one per cent";
  }
}

// With rigid diaphragms the drift at the centre of mass counts, unless the building rotates too much.
TEST(StoreyDrift, IsCheckedAtTheCentreOfMassOfRegularBuildings) {
  const Country country(REGION::USA);
  for (const float ratio : {1.1f, 1.3f}) {
    HandMadeDrift drift;
    for (auto& torsion : drift.run->results.storeys[0].torsion) {
      torsion.checked = true;
      torsion.found = ratio;
    }
    LoadCentre& centre = drift.run->results.storeys[0].loadCentres.emplace_back();
    centre.force = {.lateral = WLateralCase::SeismicSide1, .direction = 0, .diaphragm = Rigid};
    centre.ownForce = centre.total = 1000;
    centre.ownCentre = 120;      // centre of mass: a quarter of the way from the west line to the east one
    LoadCentre across = centre;  // of the earthquake in the other direction
    across.force.direction = 1;
    across.ownCentre = 300;
    drift.run->results.storeys[0].loadCentres.push_back(across);
    drift.SetDeflection(1, DesignRow::SeismicSide1, Rigid, 1.2f);
    drift.SetDeflection(3, DesignRow::SeismicSide1, Rigid, 0.4f);
    const_cast<WStructure&>(drift.run->structure).site.seismic.Cd = {4, 4};
    CheckStoreyDrifts(*drift.run);
    const StoreyDrift* found = Find(drift.run->results, 0, DesignRow::SeismicSide1, Rigid);
    ASSERT_NE(found, nullptr);
    EXPECT_NEAR(found->elasticAtCentre, 0.6, 1e-5);
    EXPECT_NEAR(found->amplified, 4.8, 1e-5);
    EXPECT_EQ(found->atCentre, ratio < 1.2f);
    EXPECT_EQ(found->passed, ratio < 1.2f);  // a drift of 2.4 in is allowed
  }
}

// The line with the largest drift counts, wherever it is, also in a house that rotates too much.
TEST(StoreyDrift, IsThatOfTheWorstLine) {
  const Country country(REGION::USA);
  for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::WindSide1})
    for (const int worst : {0, 1, 2}) {
      HandMadeDrift drift(SeismicRun::Design, true);
      for (auto& torsion : drift.run->results.storeys[0].torsion) {
        torsion.checked = true;
        torsion.found = 1.3f;
      }
      const int walls[] = {3, 4, 1};  // from west to east
      for (const int line : {0, 1, 2}) drift.SetDeflection(walls[line], row, Rigid, line == worst ? 0.4f : 0.2f);
      CheckStoreyDrifts(*drift.run);
      const StoreyDrift* found = Find(drift.run->results, 0, row, Rigid);
      ASSERT_NE(found, nullptr);
      EXPECT_EQ(found->wall, walls[worst]);
      EXPECT_NEAR(found->elastic, 0.4, 1e-6);
    }
}

TEST(StoreyDrift, IsCheckedInADesign) {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    if (region == REGION::Canada)
      for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
    for (WLoadType type : {WLoadType::Seismic, WLoadType::WindShear}) {
      const BuildingDesignResults results = house.Design(200, type);
      const DesignRow row = type == WLoadType::Seismic ? DesignRow::SeismicSide1 : DesignRow::WindSide1;
      const StoreyDrift* drift = Find(results, 0, row, Flexible);
      ASSERT_NE(drift, nullptr);
      EXPECT_GT(drift->elastic, 0);
      EXPECT_GE(drift->amplified, drift->elastic);
      EXPECT_EQ(drift->passed, drift->amplified <= drift->limit);
    }
  }
}

// The ends of a storey move by `low` and `high`. The ratio is the larger movement over their mean; the
// amplification is (ratio / 1.2)^2, from 1 to 3.
TEST(Torsion, IsAmplifiedByTheRatioOfMovements) {
  const struct {
    float low, high, ratio, amplification;
  } cases[] = {{0.5f, 1.5f, 1.5f, 1.5625f},
               {1, 1, 1, 1},
               {0, 0, 1, 1},
               {1, -0.2f, 2.5f, 3},  // the high end moves the other way
               {-0.2f, 1, 2.5f, 3},
               {1, -1, GreatestTorsion, 3}};
  for (const auto& each : cases) {
    EXPECT_NEAR(GetTorsionRatio(each.low, each.high), each.ratio, 1e-5);
    EXPECT_NEAR(GetTorsionalAmplification(each.ratio), each.amplification, 1e-5);
  }
}

// ASCE 7 table 12.3-1: a storey is irregular in torsion if one side moves more than 1.2 times as far as the mean, and
// extremely irregular above 1.4 times. The NBC only knows torsional sensitivity, above 1.7.
TEST(Torsion, IsIrregularAboveTheRatiosOfTheCode) {
  struct Case {
    REGION region;
    float ratio;
    bool irregular, extreme;
  };
  for (const Case& each : {Case{REGION::USA, 1.19f, false, false}, Case{REGION::USA, 1.21f, true, false},
                           Case{REGION::USA, 1.39f, true, false}, Case{REGION::USA, 1.41f, true, true},
                           Case{REGION::Canada, 1.69f, false, false}, Case{REGION::Canada, 1.71f, true, false}}) {
    const Country country(each.region);
    HandMadeDrift drift;
    StoreyResults::Torsion& torsion = drift.run->results.storeys[0].torsion[0];
    torsion.foundCases = {{.ratio = each.ratio}};
    CollectTorsionResults(*drift.run);
    EXPECT_EQ(torsion.irregular, each.irregular) << each.ratio;
    EXPECT_EQ(torsion.extreme, each.extreme) << each.ratio;
  }
}

// O86 A.11.7.1 since 2019: the moment of the storey above bends the wall below.
TEST(StoreyDrift, IncludesTheMomentOfTheStoreyAboveSince2019) {
  for (const auto& [region, edition, includes] :
       {std::tuple(REGION::Canada, 2014, false), {REGION::Canada, 2019, true}, {REGION::USA, 2019, false}}) {
    const Country country(region);
    SmallBuilding building(2, Inches(1));
    for (WShearWall* wall : building.structure.walls) Sheathe(*wall, 4);
    const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
    for (const int level : {1, 2})
      AddFaceLoad(building.structure, {.end = Inches(480), .atStart = load, .atEnd = load, .level = level});
    DesignInput input;
    input.settings.design.o86Edition = edition;
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
    const SegmentCase& east = results.walls[1].segments[0].cases(DesignRow::SeismicSide1, Flexible);
    EXPECT_GT(east.deflection[1].total, 0);
    EXPECT_EQ(east.deflection[1].upperMoment > 0, includes) << edition;
  }
}

// An accidental eccentricity of 5 % of 40 ft hardly rotates a house with four equal walls. A house with a
// stiff side and a soft side rotates much more.
TEST(Torsion, IsSmallForHousesWithEqualWalls) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  const BuildingDesignResults even = house.Design(100);
  const StoreyResults::Torsion& torsion = even.storeys[0].torsion[0];
  ASSERT_TRUE(torsion.checked);
  EXPECT_EQ(torsion.foundCases.size(), 4);
  EXPECT_GT(torsion.found, 1);
  EXPECT_LT(torsion.found, 1.2);
  EXPECT_FALSE(torsion.irregular);
  for (const TorsionCase& each : torsion.foundCases)
    EXPECT_NEAR(each.low.force + each.high.force, 4000, 1);  // 100 lb/ft on 40 ft
  const TorsionCase &plus = torsion.foundCases[0], &minus = torsion.foundCases[1];
  EXPECT_NEAR(plus.low.drift, minus.high.drift, plus.low.drift * 0.01);  // opposite eccentricity: mirrored drifts

  house.AddOpening(3, 60, 300, 0, 84);  // the west wall keeps 10 of 30 ft
  const BuildingDesignResults uneven = house.Design(100);
  EXPECT_GT(uneven.storeys[0].torsion[0].found, torsion.found);
}

// An earthquake of 4,000 lb from the south or 3,000 lb from the west lifts the ends of walls along it if they have
// little dead load. Then their hold-downs elongate, and their side of the house moves more. Hold-downs with 1/4 in of
// slack don't change that, since the static forces don't cause this slack.
TEST(Torsion, FollowsTheWallsThatLiftUnderItsForces) {
  const Country country(REGION::Canada);
  const struct {
    const char* what;
    float westOpening, acrossOpening;  // widths of the openings in the west wall, and in both the north and south wall
    float onNorthSouth, onOthers;      // dead load on the north and south wall, and on the others
    size_t direction;
    double least, greatest;
  } cases[] = {
      {"the east and west wall lift only in an earthquake along them, so they resist the rotation", 150, 0, 20, 35, 1,
       1, 1.1},
      {"either eccentricity lifts one side of a symmetrical house", 0, 400, 20, 35, 0, 1.1, 1.3},
      {"the west wall lifts, and the east wall doesn't", 150, 400, 20, 60, 0, 1.4, 2},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    std::array<double, 2> found{};
    for (const size_t slack : {0u, 1u}) {
      DesignedHouse house;
      house.input.defaultHolddown = MakeElasticHolddown();
      house.input.settings.holddowns.extraDeformation = slack == 1 ? Inches(0.25f) : 0;
      for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
      if (each.westOpening > 0) house.AddOpening(3, 60, 60 + each.westOpening, 0, 84);
      for (int wall : {0, 2}) {
        if (each.acrossOpening > 0) house.AddOpening(wall, 40, 40 + each.acrossOpening, 0, 84);
        house.HoldDown(wall, each.onNorthSouth);
      }
      for (int wall : {1, 3}) house.HoldDown(wall, each.onOthers);
      const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
      for (const auto& [face, end] : {std::pair(WFaceIndex::South, 480.0f), {WFaceIndex::West, 360.0f}})
        AddFaceLoad(house.structure,
                    {.type = WLoadType::Seismic, .face = face, .end = Inches(end), .atStart = load, .atEnd = load});
      WProgress progress;
      found[slack] = DesignBuilding(house.structure, house.input, progress).storeys[0].torsion[each.direction].found;
    }
    EXPECT_GT(found[0], each.least);
    EXPECT_LT(found[0], each.greatest);
    EXPECT_NEAR(found[1], found[0], 0.02);
  }
}

// A house of 40 x 30 ft has one N-S wall of 30 ft near its west end, and two E-W walls of 40 ft that limit the
// rotation. Walls are as stiff as they are long, so a unit force moves the N-S wall by 1/30. The force acts 20 ft from
// the west end, with an accidental eccentricity of 2 ft. Its distance from the N-S wall is e. The torsional stiffness
// is J = 2 x 40 a^2, where a is the distance of the E-W walls from the middle. So a place at a distance d from the N-S
// wall moves by e d / J more than this wall.
TEST(Torsion, IncludesTheMovementOfAnOpenEnd) {
  const Country country(REGION::USA);
  const struct {
    double wall, apart;  // ft: N-S wall from the west end, E-W walls from the middle
    double ratio;
    float other = 0;            // ft: another N-S wall from the west end; 0: none
  } cases[] = {{0, 15, 1.423},  // the ends move by 0.0822 and 0.0333: 1/30 + 22 x 40 / 18000 and 1/30
               {5, 15, 1.398},  // the ends move by 0.0664 and 0.0286: 1/30 + 17 x 35 / 18000 and 1/30 - 17 x 5 / 18000
               {5, 5, 2.057},   // the ends move by 0.3308 and -0.0092: 1/30 + 17 x 35 / 2000 and 1/30 - 17 x 5 / 2000
               // Another N-S wall stands 5 ft from the east end. J = 2 x 30 x 17.5^2 + 2 x 40 x 15^2 = 36375, and the
               // ends move by 0.0194 and 0.0145: 1/60 + 4.5 x 22.5 / 36375 and 1/60 - 4.5 x 17.5 / 36375.
               {0, 15, 1.146, 35}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.ratio);
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.settings.design.distribution = ForceSharing::ByCapacity;
    for (WShearWall* wall : house.structure.walls) wall->type = WallType::NotShearWall;
    const auto add = [&](const WPoint& from, const WPoint& to) {
      Sheathe(*house.structure.walls[AddWall(house.structure, from, to)], 4);
    };
    const auto x = static_cast<float>(each.wall * 12), apart = static_cast<float>(each.apart * 12);
    add({x, 0}, {x, 360});
    if (each.other > 0) add({each.other * 12, 0}, {each.other * 12, 360});
    for (const float y : {180 - apart, 180 + apart}) add({0, y}, {480, y});
    UpdateShearLines(house.structure, house.input.settings.design);
    house.structure.site.seismic.redundancy = {1, 1};
    const StoreyResults storey = house.Design(50).storeys[0];
    EXPECT_NEAR(storey.torsion[0].found, each.ratio, 0.005);
    EXPECT_EQ(storey.torsion[0].irregular && storey.torsion[0].designedIrregular, each.ratio > 1.2);
    if (each.ratio < 1.2) continue;
    const auto ofEarthquake = std::ranges::find_if(storey.levelAnalyses, [](const LevelAnalysis& analysis) {
      return analysis.force.direction == 0 && analysis.force.GetRow() == DesignRow::SeismicSide1;
    });
    ASSERT_NE(ofEarthquake, storey.levelAnalyses.end());
    EXPECT_NEAR(ofEarthquake->accidentalEccentricity, 0.05 * 480 * std::min(3.0, std::pow(each.ratio / 1.2, 2)), 0.3)
        << "ASCE 7 12.8.4.3, Ax";
  }
}

TEST(Torsion, IncreasesTheDriftOfAnOpenEnd) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  house.input.settings.design.distribution = ForceSharing::ByCapacity;
  for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
  house.structure.walls[1]->type = WallType::NotShearWall;
  house.structure.site.seismic.redundancy = {1, 1};
  const BuildingDesignResults results = house.Design(50);
  for (const StoreyDrift& drift : results.storeys[0].drifts) {
    const bool open = drift.force.direction == 0 && drift.force.diaphragm == Rigid;
    if (open)
      EXPECT_GT(drift.timesFurther, 2.4);
    else
      EXPECT_NEAR(drift.timesFurther, 1, 1e-3);
  }
  const auto isOfOpenEnd = [](const RunFinding& finding) {
    return finding.code == FindingCode::DriftFailed && finding.detail == FindingDetail::OpenEnd;
  };
  EXPECT_TRUE(std::ranges::any_of(house.Design(3000).findings, isOfOpenEnd));
}

// How far the open east end moves under rigid diaphragms doesn't depend on whether flexible ones are designed too.
TEST(Torsion, OfRigidDiaphragmsIgnoresFlexibleOnes) {
  const Country country(REGION::Canada);
  std::array<float, 2> further{};
  for (const bool flexible : {false, true}) {
    DesignedHouse house;
    house.input.settings.design.distribution = ForceSharing::ByCapacity;
    const int inner = AddWall(house.structure, {Inches(120), 0}, {Inches(120), Inches(360)});
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    house.structure.walls[inner]->spacing = Inches(16);
    house.structure.walls[1]->type = WallType::NotShearWall;
    UpdateShearLines(house.structure, house.input.settings.design);
    house.structure.flexibleAnalysis = flexible;
    const BuildingDesignResults results = house.Design(50);
    const StoreyDrift* found = Find(results, 0, DesignRow::SeismicSide1, Rigid);
    ASSERT_NE(found, nullptr);
    further[flexible] = found->timesFurther;
  }
  EXPECT_GT(further[0], 1.2f);
  EXPECT_NEAR(further[1], further[0], 0.01f);
}

// N-S forces rotate a house in which only the west wall resists them. Two E-W walls, 5 ft on either side of the middle,
// limit the rotation. The north and south ends, 15 ft from the middle, move three times as far as these walls.
TEST(Torsion, AlsoMovesTheEndsPerpendicularToTheForce) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  house.input.settings.design.distribution = ForceSharing::ByCapacity;
  Sheathe(*house.structure.walls[3], 4);
  for (const int open : {0, 1, 2}) house.structure.walls[open]->type = WallType::NotShearWall;
  for (const float y : {120.0f, 240.0f}) Sheathe(*house.structure.walls[AddWall(house.structure, {0, y}, {480, y})], 4);
  UpdateShearLines(house.structure, house.input.settings.design);
  AddFaceLoad(house.structure, {.face = WFaceIndex::South, .end = 480, .atStart = 4, .atEnd = 4});
  AddFaceLoad(house.structure, {.face = WFaceIndex::West, .end = 360, .atStart = 0.01f, .atEnd = 0.01f});
  float elastic = 0;
  for (const std::array<float, 2> redundancy : {std::array{1.0f, 1.0f}, {1.3f, 1.0f}, {1.0f, 1.3f}}) {
    house.structure.site.seismic.redundancy = redundancy;
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const StoreyDrift* across = Find(results, 1, DesignRow::SeismicSide1, Rigid);
    ASSERT_NE(across, nullptr);
    EXPECT_NEAR(across->timesFurther, 3, 0.02);
    if (elastic == 0) elastic = across->elastic;
    EXPECT_NEAR(across->elastic / elastic, 1, 0.001) << "drifts have no redundancy factor";
  }
}

// If each wall is built as it was designed, the house is regular. But if both walls are built like the
// stronger one, the house rotates too much.
TEST(Torsion, FoundForTheFinalWallsIsDesignedFor) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  house.AddOpening(3, 60, 180, 0, 84);
  const BuildingDesignResults results = house.Design(275);
  const StoreyResults::Torsion& torsion = results.storeys[0].torsion[0];
  EXPECT_TRUE(torsion.irregular);
  EXPECT_TRUE(torsion.designedIrregular);
  EXPECT_FALSE(HasFinding(results.findings, FindingCode::TorsionWorse));
}

// Only the final walls decide whether accidental torsion is needed, not walls that the design has given up. Otherwise a
// building close to the limit of 1.2 would get other forces when it is designed again with its own walls.
TEST(Torsion, IsCheckedForTheFinalWalls) {
  const struct {
    REGION region;
    std::vector<float> found;  // ratio of the larger drift to the mean, cycle by cycle
    bool designedFor;          // true: the last cycle is designed for a torsional irregularity
  } cases[] = {{REGION::USA, {1.3f, 1.1f}, false},
               {REGION::USA, {1.1f, 1.21f}, false},  // if the ratio stays above 1.2, the building is designed again
               {REGION::USA, {1.1f, 1.3f}, true},
               {REGION::Canada, {1.8f, 1.1f}, true},  // Canada: the building isn't designed again
               {REGION::Canada, {1.1f, 1.6f}, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(testing::Message() << static_cast<int>(each.region) << " " << each.found[0] << " " << each.found[1]);
    const Country country(each.region);
    HandMadeDrift drift;
    StoreyResults::Torsion &torsion = drift.run->results.storeys[0].torsion[0],
                           &across = drift.run->results.storeys[0].torsion[1];
    const auto find = [&](float ratio, bool last) {
      TorsionCase turned;
      turned.ratio = ratio;
      turned.low.drift = ratio;
      turned.high.drift = 2 - ratio;
      torsion.foundCases = {turned};
      across.foundCases = {TorsionCase()};
      across.foundCases[0].ratio = 1;
      drift.run->now.lastCycle = last;
      CollectTorsionResults(*drift.run);
    };
    for (const float ratio : each.found) find(ratio, false);
    EXPECT_EQ(torsion.designedIrregular, each.designedFor);
    EXPECT_EQ(across.designedIrregular, each.designedFor && each.region == REGION::USA)
        << "ASCE 7 12.8.4.2 speaks of irregular structures";
    if (each.region == REGION::Canada || each.designedFor) continue;
    find(1.198f, true);
    EXPECT_FALSE(DesignForFoundIrregularity(*drift.run));
    // If the design has chosen the walls, a ratio of 1.198 already counts as irregular, since the house may rotate a
    // little more when the user enters the same walls.
    drift.run->now.choosesWalls = true;
    EXPECT_TRUE(DesignForFoundIrregularity(*drift.run));
    find(1.1f, false);
    EXPECT_TRUE(torsion.designedIrregular && across.designedIrregular) << "walls made for it need it no less";
    find(1.1f, true);  // the last cycle is regular, so the increase for torsion may be left out
    ASSERT_TRUE(IsUnneeded(*drift.run, SeismicIncrease::Torsion, 0));
    LeaveOut(*drift.run, SeismicIncrease::Torsion, 0);
    EXPECT_FALSE(torsion.designedIrregular);
    EXPECT_FALSE(DesignForFoundIrregularity(*drift.run));
  }
}

TEST(StoreyDrift, OfMirroredHousesIsTheSame) {
  const Country country(REGION::USA);
  std::array<BuildingDesignResults, 2> results;
  for (size_t side : {0u, 1u}) {  // a door in the west wall, or in the east one
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.AddOpening(side == 0 ? 3 : 1, 60, 200, 0, 84);
    results[side] = house.Design(150);
  }
  for (const StoreyDrift& drift : results[0].storeys[0].drifts) {
    const StoreyDrift* other = Find(results[1], drift.force.direction, drift.force.GetRow(), drift.force.diaphragm);
    ASSERT_NE(other, nullptr);
    EXPECT_NEAR(drift.amplified, other->amplified, drift.amplified * 0.002 + 1e-5);
    EXPECT_NEAR(drift.amplifiedAtCentre, other->amplifiedAtCentre, drift.amplified * 0.002 + 1e-5);
  }
  EXPECT_NEAR(results[0].storeys[0].torsion[0].found, results[1].storeys[0].torsion[0].found, 0.002);
}
}  // namespace
