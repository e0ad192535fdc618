// Tests what a design keeps for its report, and what the search takes from the settings.
#include "member/checks/floor/JoistVibration.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/HangerChoices.h"
#include "member/design/Reactions.h"
#include "member/model/DesignCases.h"
#include "member/model/FireApplicability.h"
#include "member/results/WDesign.h"
#include "tests/member/MadeMaterials.h"
#include "tests/member/design/WholeMember.h"

namespace {

class KeptResults : public WholeMember {
 protected:
  using WholeMember::WholeMember;
  WBeam Loaded(WBeam beam, float span, float live) {
    Span(beam, {0, span}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    Load(beam, WMemberLoadType::Live, WDistribution::Line, live);
    return beam;
  }
  const MemberDesignData& Design(WMember& member) {
    MErrorArray log;
    EXPECT_EQ(DesignMember(member, settings_, log), DesignOutcome::Designed);
    static const MemberDesignData none;
    const MemberDesignData* found = member.GetDesignResults(WDesignResults::Governing);
    return found ? *found : none;
  }
  static void OpenSizes(WMember& member) {
    member.ClearWidth();
    member.data.width = member.data.depth = {};
  }
};
class KeptUS : public KeptResults {
 protected:
  KeptUS() : KeptResults(REGION::USA, 3.5f) {}
  WBeam Lumber(float b, float d, float span = 120, float live = 5) {
    return Loaded(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", b, d), span, live);
  }
};
class KeptCanada : public KeptResults {
 protected:
  KeptCanada() : KeptResults(REGION::Canada, 100) {}
  WBeam Glulam() { return Loaded(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456), 6000, 5); }
};

TEST_F(KeptUS, ALengthBeyondTheStockAndASizeBeyondLumberAreReported) {
  WBeam listed = Lumber(1.5f, 9.25f), longer = Lumber(1.5f, 9.25f, 360), typed = Lumber(6.1f, 11.3f);
  EXPECT_EQ(Design(listed).sizeClass, CustomSizeClass::None);
  EXPECT_TRUE(listed.GetCurrentDesign()->lengthWithinLimit);
  Design(longer);
  EXPECT_FALSE(longer.GetCurrentDesign()->lengthWithinLimit);
  EXPECT_EQ(longer.GetCurrentDesign()->governingCriterion, GoverningCriterion::Deflection);
  EXPECT_EQ(Design(typed).sizeClass, CustomSizeClass::TooLargeForLumber);
}

// The stock length of 20 ft is compared with the full length of the beam, not with the distance of its reaction points.
TEST_F(KeptUS, TheStockLengthIsComparedWithTheFullLength) {
  for (const float length : {240.0f, 240.25f}) {
    WBeam beam = Lumber(1.5f, 9.25f, length);
    beam.data.spanType = SpanType::Full;
    Design(beam);
    EXPECT_EQ(beam.GetCurrentDesign()->lengthWithinLimit, length <= 240) << length;
  }
}

// If a beam of 120 in is 1 lb/in heavier, each of its reactions is 60 lb larger.
TEST_F(KeptUS, ReactionsIncludeTheWeightOfTheirSection) {
  WBeam beam = Lumber(3.5f, 11.25f);
  const float weight = Design(beam).selfWeight;
  EXPECT_GT(weight, 0.7f);
  EXPECT_FLOAT_EQ(beam.results.analysisSelfWeight, weight);
  const WAnalysis& analysis = *beam.GetCurrentAnalysis();
  const SectionReactions heavier = GetSectionReactions(analysis, CollectDesignCurves(analysis), weight + 1);
  EXPECT_NEAR(heavier.supports[0].maximum - analysis.supports[0].maximum, 60, 0.01f);
}

TEST_F(KeptUS, TheDiagramShowsTheShearThatWasChecked) {
  for (const bool notched : {false, true}) {
    WBeam beam = Lumber(3.5f, 11.25f);
    if (notched) beam.SetEndNotches(1, 2, NotchedEnds::Both, NotchKind::Bottom);
    const ShearResults shear = Design(beam).shear;
    EXPECT_EQ(shear.force < shear.supportForce, !notched);
    EXPECT_NEAR(beam.results.diagrams->curves.shear.front().design, shear.force, 0.01f);
  }
}

TEST_F(KeptUS, ABuildingPlanDeterminesBearingLengthsButNotTheGrade) {
  WBeam beam = Lumber(3.5f, 11.25f);
  beam.GetSupportAt(0)->SetBearingLength(0.05f);
  EXPECT_FALSE(Design(beam).bearing.passed);
  settings_.conceptMode = true;
  Design(beam);
  EXPECT_TRUE(beam.results.passed);
  beam.data.product.ResetGrade();
  MErrorArray log;
  EXPECT_EQ(DesignMember(beam, settings_, log), DesignOutcome::Refused);
  EXPECT_EQ(log.GetSize(), 1);
}

TEST_F(KeptUS, GlulamIsSearchedInThePreferredLayup) {
  WBeam beam = Lumber(3.5f, 11.25f);
  ASSERT_TRUE(beam.SetMaterial("Glulam"));
  beam.data.product.ResetSpecies();
  OpenSizes(beam);
  settings_.glulamLayup = Layup::Combination;
  Design(beam);
  ASSERT_FALSE(beam.results.candidates.empty());
  for (const WProduct& found : beam.results.candidates) EXPECT_EQ(found.GetGrade()->GetLayup(), Layup::Combination);
}

// To save time, the search begins with the check in which the last sections failed. It must still find the
// lightest section that passes all checks.
TEST_F(KeptUS, TheSearchFindsTheLightestSectionThatPassesByItself) {
  const std::function<void(WBeam&)> governing[] = {
      [](WBeam& beam) { beam.SetEndNotches(0.5f, 20, NotchedEnds::Both, NotchKind::Top); }, [](WBeam&) {},
      [](WBeam& beam) { beam.data.liveDeflectionLimit = 3000; },
      [](WBeam& beam) { beam.GetSupportAt(1)->SetBearingLength(0.6f); },
      [](WBeam& beam) { Load(beam, WMemberLoadType::Live, WDistribution::Point, 3000)->SetStart(16); }};
  for (const auto& change : governing) {
    WBeam beam = Lumber(1.5f, 9.25f, 96, 12);
    Span(beam, {0, 96, 170}, 2);
    beam.data.loads[0]->SetPatternFlag(true);
    change(beam);
    OpenSizes(beam);
    float lightest = INFINITY;
    ForEachChoice(beam, settings_, [&](const CatalogueChoice& choice) {
      WMember given = WithSection(beam, choice);
      if (choice.GetWeightPerLength() < lightest && (Design(given), given.results.passed))
        lightest = choice.GetWeightPerLength();
      return CatalogueStep::Next;
    });
    Design(beam);
    ASSERT_FALSE(beam.results.candidates.empty());
    EXPECT_FLOAT_EQ(FindLightestProduct(beam.results.candidates)->GetWeightPerLength(), lightest);
  }
}

TEST_F(KeptUS, HangersFollowTheSpeciesOfTheHeader) {
  WBeam beam = Lumber(1.5f, 9.25f);
  WSupportingMember& header = *beam.GetSupportAt(0);
  header.SetSupportType(SupportType::TableHanger);
  const auto select = [&](const char* species) {
    EXPECT_TRUE(header.SetMaterial("Lumber-soft") && header.SetSpecies(species));
    return SelectHangers(beam, 0, settings_);
  };
  const HangerSelection onSpruce = select("S-P-F"), onFir = select("D.Fir-L");
  ASSERT_FALSE(onFir.empty());
  EXPECT_LT(onSpruce.front().download, onFir.front().download);
  const std::string model = onFir.GetDisplayNames().front();
  EXPECT_EQ(onFir.FindCandidate(model, onFir.GetNailTexts(model, HangerNails::Face).front()), &onFir.front());
  EXPECT_EQ(onFir.FindCandidate(model, "99-10d"), nullptr);

  header.support.hanger.style = HangerStyle::TopFlange;
  EXPECT_EQ(select("D.Fir-L").FindCandidate(model), nullptr);
  header.support.hanger.style = HangerStyle::Any;
  beam.data.slopeAngle = 20;
  EXPECT_TRUE(select("D.Fir-L").empty());
}

TEST_F(KeptUS, NotchedGlulamKeepsItsShearReduction) {
  WBeam beam = Loaded(Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 18), 240, 5);
  EXPECT_FLOAT_EQ(Design(beam).shear.glulamFactor, 1);
  beam.SetEndNotches(1, 2, NotchedEnds::Both, NotchKind::Top);
  EXPECT_FLOAT_EQ(Design(beam).shear.glulamFactor, 0.72f);
}

// A notch 2 in deep leaves 11.25 - 2 = 9.25 in of the depth. Notches longer than this
// reach past the place where shear is checked.
TEST_F(KeptUS, ShearAtANotchLongerThanTheRemainingDepth) {
  for (const float length : {9.0f, 9.5f}) {
    WBeam beam = Lumber(3.5f, 11.25f);
    beam.SetEndNotches(2, length, NotchedEnds::Both, NotchKind::Top);
    const ShearResults& shear = Design(beam).shear;
    EXPECT_EQ(shear.notchPastShearSection, length > 9.25f);
    EXPECT_NEAR(shear.notchFactor, 1 - 2 / 11.25f * std::min(1.0f, length / 9.25f), 0.001f);
  }
}

TEST_F(KeptUS, GlulamHasFourLaminationsAtLeast) {
  EXPECT_EQ(GetLaminationCount(5.99f, 0).count, 3);
  EXPECT_EQ(GetLaminationCount(6, 0).count, 4);
  EXPECT_FLOAT_EQ(GetLaminationCount(6, 1).leastDepth, 5.5f);
}

TEST_F(KeptCanada, FireMethodsApplyBeforeASideIsExposed) {
  WBeam beam = Glulam();
  WGravityDesignSettings& gravity = settings_.gravity;
  gravity.FireMethod = 0;
  EXPECT_FALSE(IsFireDesignApplicable(beam, gravity));
  EXPECT_TRUE(IsFireDesignAllowed(beam, gravity) && IsFireCheckable(beam, gravity));
  gravity.FireMethod = 1;
  EXPECT_TRUE(IsFireDesignApplicable(beam, gravity));
  EXPECT_FALSE(NeedsFireCheck(beam, gravity));

  beam.data.fireDesign.exposedSides = 3;
  beam.data.fireDesign.requiredMinutes = 30;
  EXPECT_TRUE(NeedsFireCheck(beam, gravity));
  const FireResults fire = Design(beam).fire;
  EXPECT_FLOAT_EQ(fire.strengthFactor, 1.35f);
  EXPECT_FLOAT_EQ(fire.charDepths[static_cast<int>(FireSide::Bottom)], 0.7f * 30);
}

// NBC D-2.11 is only for glulam: composite lumber is designed by O86 annex B, whatever the setting says.
TEST_F(KeptCanada, CompositeLumberAlwaysHasItsResidualSectionInAFire) {
  std::array<float, 2> ratios{};
  for (const int method : {0, 1}) {
    settings_.gravity.FireMethod = method;
    WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 177.8f, 301.625f);
    Span(beam, {0, 3000}, 1);
    Load(beam, WMemberLoadType::Live, WDistribution::Line, 4);
    beam.data.fireDesign.exposedSides = 3;
    beam.data.fireDesign.requiredMinutes = 30;
    beam.UpdateFireSides();
    Design(beam);
    const MemberDesignData* fire = beam.GetDesignResults(WDesignResults::Fire);
    ASSERT_TRUE(fire) << method;
    ratios[method] = fire->bending.sign[0].ratio;
  }
  EXPECT_GT(ratios[0], 0);
  EXPECT_FLOAT_EQ(ratios[0], ratios[1]);
}

TEST_F(KeptCanada, TheDiagramOfAFireShowsTheShearThatWasChecked) {
  WBeam beam = Glulam();
  settings_.gravity.FireMethod = 1;
  beam.data.fireDesign.exposedSides = 3;
  beam.data.fireDesign.requiredMinutes = 30;
  Design(beam);
  const MemberDesignData* fire = beam.GetDesignResults(WDesignResults::Fire);
  ASSERT_TRUE(fire && fire->shear.entry > 0);
  float largest = 0;
  for (const auto& [x, shear, designShear] : beam.GetCurrentAnalysis()->diagramData[fire->shear.entry - 1].shear)
    largest = std::max(largest, std::fabs(designShear));
  EXPECT_NEAR(largest, fire->shear.force, 1);
}

// The size factor is KZbg = (130/b x 610/912 x 9100/12000)^0.1, where b is the
// width of the widest piece in a lamination.
TEST_F(KeptCanada, GlulamIsCheckedWithTheReportedLaminationWidth) {
  AddMadeMaterial("Split", DatabaseType::Beam, "Glulam", DatabaseType::Beam, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBSection& section : grade.sections) section.laminationWidth = 130;
    });
  });
  WBeam beam = Loaded(Make<WBeam>("Split", "D.Fir-L", "24f-E", 215, 912), 12000, 20);
  for (const float width : {130.0f, 215.0f}) {
    beam.data.useMemberWidth = width > 130;
    EXPECT_FLOAT_EQ(beam.GetGlulamWidth(), width);
    const double KZbg = std::pow(130.0 / width * 610 / 912 * 9100 / 12000, 0.1);
    EXPECT_NEAR(Design(beam).bending.sign[0].resistance / (0.9 * 30.6 * 215 * 912 * 912 / 6), KZbg, 0.002);
  }
}

TEST_F(KeptCanada, CompositeLumberReportsTheFullShearThatWasChecked) {
  WBeam beam = Glulam();
  for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(DatabaseType::Beam)) {
    if (material->materialType != MaterialType::SCL) continue;
    const SpeciesEntry& species = material->GetSpecies().front();
    const DBSection& section = species.grades.front().GetWidths().front().sections.back();
    beam = Loaded(Make<WBeam>(material->name.c_str(), species.name.c_str(), species.grades.front().name.c_str(),
                              section.b, section.d),
                  3000, 2);
  }
  ASSERT_EQ(beam.GetMaterialType(), MaterialType::SCL);
  const ShearResults shear = Design(beam).shear;
  EXPECT_NEAR(beam.results.diagrams->curves.shear.front().design, shear.force, 1);
  EXPECT_NEAR(shear.force, shear.supportForce, 1);
}

TEST_F(KeptCanada, GlulamShearReportsItsClauseAndBothResistances) {
  const struct {
    NotchKind face;
    float length;
    GlulamShearClause clause;
    bool viaNotchClause, netArea;
  } cases[] = {{NotchKind::None, 0, GlulamShearClause::General, false, false},
               {NotchKind::Top, 200, GlulamShearClause::ShortCompressionNotch, false, false},
               {NotchKind::Top, 700, GlulamShearClause::LongCompressionNotch, false, false},
               {NotchKind::Bottom, 200, GlulamShearClause::General, true, false},
               {NotchKind::Bottom, 700, GlulamShearClause::General, true, true}};
  for (const auto& each : cases) {
    WBeam beam = Glulam();
    beam.SetEndNotches(50, each.length, NotchedEnds::Both, each.face);
    const ShearResults shear = Design(beam).shear;
    EXPECT_EQ(shear.glulam.clause, each.clause) << each.length;
    EXPECT_EQ(shear.glulam.viaNotchClause, each.viaNotchClause) << each.length;
    EXPECT_EQ(shear.glulam.netArea, each.netArea) << each.length;
    if (each.face == NotchKind::None || (each.face == NotchKind::Bottom && !each.netArea)) {
      EXPECT_NEAR(shear.resistance, 0.9f * 2 * 130 * 456 * 2 / 3, 1) << "Vr, whichever rule governs";
    }
  }
}

// The reaction is 24.4 kN, from 1.5 x 5 N/mm over 3.1 m and the own weight. It is a standard-term load.
TEST_F(KeptCanada, AConnectionHasTheCapacityThatWasEnteredForTheLoadDuration) {
  WBeam beam = Glulam();
  WSupportingMember& support = *beam.GetSupportAt(0);
  support.SetSupportType(SupportType::Connection);
  support.support.connection = {.design = true, .shortTerm = 40000, .standardTerm = 30000, .longTerm = 20000};
  const MemberDesignData& results = Design(beam);
  EXPECT_FLOAT_EQ(results.bearing.supports[0].capacity, 30000);
  EXPECT_NEAR(results.bearing.supports[0].ratio, 24.4f / 30, 0.005f);
  EXPECT_EQ(results.reference.axes[0].sizeColumn, 1);
}

TEST_F(KeptCanada, TheVibrationCalculationOfAFloorIsStored) {
  WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235);
  Span(joist, {0, 3500}, 1);
  joist.joist->sheathing = {.kind = 2, .thicknessIndex = 4, .attachment = PanelAttachment::Nailed};
  Load(joist, WMemberLoadType::Live, WDistribution::Line, 0.8f);
  settings_.gravity.SolidMemberVibration = true;
  EXPECT_TRUE(CSAJoistVibrationReportApplies(joist, settings_.gravity));
  Design(joist);
  EXPECT_NE(joist.results.vibrationCalculation.find("Subfloor - OSB"), std::string::npos);
  const std::string header = WriteDetailedCalculationHeader("/jobs/floor.qb", 0, 2019);
  EXPECT_TRUE(header.find("\nfloor.qb ") != std::string::npos && header.ends_with("CSA O86-19\n\n")) << header;
}

}  // namespace
