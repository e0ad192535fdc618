// Tests the bearing of members on plates, beams and columns.
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using BorneInTheUS = TestedInTheUS;
using BorneInCanada = TestedInCanada;

// The plate resists 425 psi x 1.5 x 5.5 in = 3506 lb, and 1.25 times as much if it continues on both sides of the stud.
TEST_F(BorneInTheUS, APlateOfTheStudsOwnWoodIsChecked) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
  Span(stud, {0, 96}, 1);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(stud, Live, 8000);
  WSupportingMember& plate = *stud.GetSupportAt(0);
  plate.SetSupportType(SupportType::Wall);
  plate.support.sameAsWallStud = true;
  const float helped = Design(stud).bearing.supports[0].supportCapacity;
  EXPECT_FALSE(stud.results.passed);
  plate.support.bearingAtEnd = 1;
  EXPECT_NEAR(Design(stud).bearing.supports[0].supportCapacity, 3506, 1);
  EXPECT_GT(helped, 3507);
}

// The search tries several species. A 2x6 plate fails under 8000 lb with each of them.
TEST_F(BorneInTheUS, APlateHasTheSpeciesOfTheStudThatASearchTries) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
  Span(stud, {0, 96}, 1);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(stud, Live, 8000);
  stud.data.product.ResetSpecies();
  EXPECT_EQ(DesignMember(stud, settings_, log_), DesignOutcome::Designed) << "on steel";
  stud.GetSupportAt(0)->SetSupportType(SupportType::Wall);
  stud.GetSupportAt(0)->support.sameAsWallStud = true;
  stud.GetSupportAt(0)->support.bearingAtEnd = 1;
  EXPECT_EQ(DesignMember(stud, settings_, log_), DesignOutcome::NoSection);
}

// The bearing factor of the beam below a joist is KB = (38 + 9.525) / 38 = 1.25.
// It is 1 if that beam ends under the joist.
TEST_F(BorneInCanada, NoBearingFactorAtTheEndOfASupportingBeam) {
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3000);
  Line(beam, Live, 1);
  for (const auto& support : beam.data.supportingMembers) {
    support->SetSupportType(SupportType::Beam);
    ASSERT_TRUE(support->SetMaterial("Lumber-soft") && support->SetSpecies("S-P-F") && support->SetGrade("No.1/No.2"));
  }
  beam.GetSupportAt(1)->support.bearingAtEnd = 1;
  const auto supports = Design(beam).bearing.supports;
  EXPECT_NEAR(supports[1].supportRatio / supports[0].supportRatio, 1.25f, 0.002f);
}

// Cb = (Lb + 0.375) / Lb, where Lb is the side along the plate: 1.25 for 1.5 in, 1.068 for 5.5 in, and 1 from 6 in on.
TEST_F(BorneInTheUS, TheBearingFactorOfAPlateFollowsTheColumnSideAlongItsGrain) {
  const struct {
    float depth, side, length, factor;
  } cases[] = {{5.5f, BearingLength::SupportWidth, 1.5f, 1.25f},
               {5.5f, BearingLength::SupportDepth, 5.5f, 1.068f},
               {7.25f, BearingLength::SupportDepth, 7.25f, 1}};
  for (const auto& each : cases) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, each.depth);
    Span(stud, {0, 96}, 1);
    stud.column->widthLateralSupport = LateralSupport::Continuous;
    Axial(stud, Live, 2000);
    WSupportingMember& plate = *stud.GetSupportAt(0);
    plate.SetSupportType(SupportType::Wall);
    plate.support.sameAsWallStud = true;
    plate.SetBearingLength(each.side);
    const BearingResults::Support found = Design(stud).bearing.supports[0];
    EXPECT_FLOAT_EQ(found.length, each.length);
    EXPECT_NEAR(found.supportCapacity, 425 * 1.5f * each.depth * each.factor, 2);
  }
}

// The compressive strength of a timber column is the listed one, multiplied by 0.91 if wet. Lumber has 1350 psi,
// multiplied by a size factor: 1.15 for a 4x4 and 1.05 for a 4x8.
TEST_F(BorneInTheUS, ASupportingColumnHasTheSizeFactorsOfItsOwnSection) {
  const struct {
    const char *material, *grade;
    float length;
    bool dry;
    float stress;
  } cases[] = {{"Timber-soft", "No.1", 3.5f, true, 1000},
               {"Timber-soft", "No.2", 5.5f, false, 700 * 0.91f},
               {"Lumber-soft", "No.2", 3.5f, true, 1350 * 1.15f},
               {"Lumber-soft", "No.2", 7.25f, true, 1350 * 1.05f}};
  for (const auto& each : cases) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    beam.data.dryService[0] = each.dry;
    Line(beam, Live, 20);
    StandOn(*beam.GetSupportAt(0), SupportType::Column, each.material, "D.Fir-L", each.grade);
    beam.GetSupportAt(0)->SetBearingLength(each.length);
    EXPECT_NEAR(Design(beam).bearing.supports[0].supportCapacity / (3.5f * each.length), each.stress, 0.5f);
  }
}

// TQR 3.10.4: the plate below a stud runs along the wall. A 2x6 that wind loads on its wide face bears on 5.5 in of it,
// so that the bearing area factor is (5.5 + 0.375) / 5.5.
TEST_F(BorneInTheUS, AFlatStudBearsWithItsDepthAlongThePlate) {
  for (const auto& [face, alongPlate] : {std::pair{LoadedFace::Width, 1.5f}, {LoadedFace::Depth, 5.5f}}) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
    stud.SetUsage(Usage::WallStud);
    Span(stud, {0, 96}, 1);
    stud.column->loadedFace = face;
    WSupportingMember& base = *stud.GetSupportAt(0);
    base.SetSupportType(SupportType::Wall);
    base.SetBearingLength(BearingLength::SupportWidth);
    base.support.sameAsWallStud = true;
    Axial(stud, Dead, 1000);
    EXPECT_NEAR(Design(stud).bearing.supports[0].supportAreaFactor, (alongPlate + 0.375f) / alongPlate, 0.001f);
  }
}

TEST_F(BorneInTheUS, BearingsThatLeaveNoSpanAreRefused) {
  for (const SpanType type : {SpanType::Design, SpanType::Full})
    for (const float length : {60.0f, 150.0f, 500.0f}) {
      WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f), 144);
      beam.data.spanType = type;
      Line(beam, Live, 5);
      for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(length);
      log_.RemoveAll();
      DesignMember(beam, settings_, log_);
      EXPECT_EQ(beam.results.passed, length == 60) << length;
      EXPECT_EQ(log_.GetSize() == 0, length == 60) << length;
    }
}

// A beam with reactions of 600 lb has several kinds of support in turn. The bearing
// is 3.5 x 3.5 in, and later 9.25 x 3.5 in.
TEST_F(BorneInTheUS, BearingResistanceFollowsKindAndSizeOfTheSupport) {
  settings_.analysis.ManualSelfWeight = true;
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
  Line(beam, Live, 10);
  WSupportingMember& at = *beam.GetSupportAt(0);
  const auto standOn = [&](SupportType type, const char* material, const char* grade) {
    at.SetSupportType(type);
    at.data.product.ResetMaterial();
    EXPECT_TRUE(at.SetMaterial(material) && at.SetSpecies("D.Fir-L") && at.SetGrade(grade));
    return Design(beam).bearing.supports[0];
  };
  EXPECT_EQ(standOn(SupportType::Column, "Timber-soft", "No.2").wood->factors.SizeFactorFc, 1);
  EXPECT_EQ(standOn(SupportType::Column, "Lumber-soft", "No.2").wood->factors.SizeFactorFc, 1.15f);
  at.SetBearingLength(9.25f);
  EXPECT_EQ(standOn(SupportType::Column, "Lumber-soft", "No.2").wood->factors.SizeFactorFc, 1);

  at.support.connection = {.design = true, .woodCapacity = 5000};
  EXPECT_GT(Design(beam).bearing.supports[0].supportRatio, 0) << "capacities of a connection that is none any more";
  at.SetSupportType(SupportType::Connection);
  at.support.connection.includesDuration = false;
  Line(beam, Impact, 100);
  EXPECT_EQ(Design(beam).bearing.supports[0].capacity, 1.6f * 5000);
  at.support.connection.hasSteel = true;
  const BearingResults::Support unratedPlates = Design(beam).bearing.supports[0];
  EXPECT_EQ(unratedPlates.capacity, 0);
  EXPECT_GT(unratedPlates.ratio, 1);

  at.SetSupportType(SupportType::WallPanel);
  at.data.product.ResetMaterial();
  at.SetDefaultMaterial(DatabaseType::WallSlab);
  ASSERT_TRUE(at.GetGrade());
  const BearingResults::Support onPanel = Design(beam).bearing.supports[0];
  EXPECT_NEAR(onPanel.supportCapacity, at.GetGrade()->Fcp * 9.25f * (3.5f + 0.375f), 1);
}

}  // namespace
