// Tests conditions that the results of any member have to meet.
#include <cmath>

#include "member/results/WDesign.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class SoundResults : public WholeMember {
 protected:
  SoundResults() : WholeMember(REGION::Canada, 89) {}

  const MemberDesignData& Design(WMember& member) {
    log_.RemoveAll();
    EXPECT_EQ(DesignMember(member, settings_, log_), DesignOutcome::Designed);
    return *member.data.product.GetDesignResults(WDesignResults::Governing);
  }
  MErrorArray log_;
};

// No load bends this joist upwards, so its lower edge needs no lateral support. Rounding errors at the ends of the
// joist must not cause a check of the lower edge.
TEST_F(SoundResults, DeepJoistNeedsNoSupportOfItsLowerEdge) {
  for (float span = 5000; span < 9000; span += 133.3f) {
    WJoist joist = Make<WJoist>("LVL generic", "LVL", "1.9E generic", 44.45f, 457.2f);
    Span(joist, {0, span}, 1);
    joist.beam->topLateralSupport = LateralSupport::Continuous;
    joist.beam->bottomLateralSupport = LateralSupport::AtSupports;
    Load(joist, Dead, WDistribution::Line, 0.775f);
    Load(joist, Live, WDistribution::Point, 5830)->SetStart(0.46f * span);
    EXPECT_EQ(Design(joist).bending.sign[1].ratio, 0) << span;
    EXPECT_EQ(log_.GetSize(), 0) << span;
  }
}

// A load stands just beyond the place where shear is checked. The duration of the load applies to the shear next to it,
// whether the load is on the left or on the right of this place.
TEST_F(SoundResults, MirroredMemberHasTheSameShear) {
  float ratios[2];
  for (const bool mirrored : {false, true}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 184);
    Span(beam, mirrored ? PerSupport{0, 4500, 7500} : PerSupport{0, 3000, 7500}, 2);
    Load(beam, Dead, WDistribution::Line, 0.6f);
    Load(beam, Live, WDistribution::Point, 6800)->SetStart(44.5f + (mirrored ? 4500 - 300 : 3000 + 300));
    ratios[mirrored] = Design(beam).shear.ratio;
  }
  EXPECT_NEAR(ratios[0], ratios[1], 0.001f);
}

// The duration of an applied moment applies to the bending moment next to it,
// whether this is on the left or on the right.
TEST_F(SoundResults, MirroredMemberBendsTheSame) {
  float ratios[2];
  for (const bool mirrored : {false, true}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 184);
    Span(beam, {0, 3000}, 1);
    beam.beam->bottomLateralSupport = LateralSupport::Continuous;
    Load(beam, Dead, WDistribution::Line, 2);
    Load(beam, Live, WDistribution::Moment, mirrored ? -3e6f : 3e6f)->SetStart(44.5f + (mirrored ? 2200 : 800));
    const BendingResults& bending = Design(beam).bending;
    ratios[mirrored] = std::max(bending.sign[0].ratio, bending.sign[1].ratio);
  }
  EXPECT_NEAR(ratios[0], ratios[1], 0.001f);
}

TEST_F(SoundResults, AMemberWithALoadOfUnsupportedTypeIsRefused) {
  WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 184);
  Span(beam, {0, 3000}, 1);
  Load(beam, Hydrostatic, WDistribution::Line, 1);
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Refused);
  EXPECT_EQ(log_.GetSize(), 1);
}

TEST_F(SoundResults, AMemberWithoutStrengthsForWetServiceIsRefused) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 44.45f, 301.625f, 2);
  Span(beam, {0, 3000}, 1);
  beam.data.dryService[0] = false;
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Refused);
  EXPECT_EQ(log_.GetSize(), 1);
}

// Fire design has no method for built-up members. They fail both in a search and as given sections.
TEST_F(SoundResults, AMemberWithoutAFireMethodFails) {
  for (const bool searched : {false, true}) {
    WBeam beam = Make<WBeam>("Built-up", "S-P-F", "No.1/No.2", 38, 286, 3);
    if (searched) beam.data.depth = {};
    Span(beam, {0, 2000}, 1);
    Load(beam, Live, WDistribution::Line, 1);
    beam.data.fireDesign.exposedSides = 3;
    EXPECT_EQ(DesignMember(beam, settings_, log_) == DesignOutcome::Designed, !searched);
    EXPECT_FALSE(beam.results.passed);
    const WProduct& judged = searched ? *beam.results.closest : beam.data.product;
    const MemberDesignData& results = *judged.GetDesignResults(WDesignResults::Governing);
    EXPECT_FALSE(results.fire.passed);
    EXPECT_EQ(log_.GetSize(), 1);
    log_.RemoveAll();
  }
}

// If the number of plies is open, a single thick one may pass in a fire.
TEST_F(SoundResults, SolidBeamIsFoundForAFire) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 177.8f, 301.625f);
  beam.data.width = beam.data.depth = {};
  beam.data.plies = {AnyPlies, AnyPlies};
  beam.data.builtUpFastener = BuiltUpFastener::Nailed;
  Span(beam, {0, 3000}, 1);
  Load(beam, Live, WDistribution::Line, 5);
  beam.data.fireDesign.exposedSides = 3;
  ASSERT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Designed);
  EXPECT_EQ(FindLightestProduct(beam.results.candidates)->plies, 1);
}

// A moment on the last support bends the whole span before it, 6 m. So the unsupported length is 6 m.
TEST_F(SoundResults, AMomentOnTheLastSupportBendsTheSpanBeforeIt) {
  settings_.gravity.LuZeroMoment = true;
  WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 80, 570);
  Span(beam, {0, 6000}, 1);
  Load(beam, Live, WDistribution::Moment, 2e7f)->SetStart(7000);
  WColumn column = Make<WColumn>("Glulam", "D.Fir-L", "20f-EX", 175, 570);
  Span(column, {0, 6000}, 1);
  Axial(column, Live, 1e5f);
  column.SetAxialLoadEccentricity(100);
  for (WMember* member : std::initializer_list<WMember*>{&beam, &column}) {
    const auto moment = std::ranges::max(Design(*member).bending.sign, {}, &BendingResults::Sign::ratio);
    EXPECT_NEAR(moment.unsupportedLength, 6000, 1);
    EXPECT_NEAR(moment.volumeFactor, std::pow(130 / member->GetWidthValue() * 610 / 570 * 9100 / 6000, 0.1f), 0.001f);
  }
}

// A live load of 100 kN in the middle of a span of 6 m causes a moment of 150 kN.m. Snow on the cantilever would
// reduce this by 20 kN.m, but may be absent.
TEST_F(SoundResults, SnowOnACantileverDoesNotRelieveTheSpanInAFire) {
  settings_.analysis.ManualSelfWeight = true;
  WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 265, 798);
  Span(beam, {0, 6000, 8000}, 2, Cantilevers::Last);
  beam.data.fireDesign.exposedSides = 3;
  beam.UpdateFireSides();
  Load(beam, Live, WDistribution::Point, 1e5f)->SetStart(3044.5f);
  Load(beam, Snow, WDistribution::Point, 2e4f)->SetStart(9000);
  Design(beam);
  EXPECT_NEAR(beam.GetDesignResults(WDesignResults::Fire)->bending.sign[0].moment, 150e6f, 1e5f);
}

// Tests that bending at the inner end of a notch is checked with the remaining section,
// however the place of this end is rounded.
TEST_F(SoundResults, ALongNotchHasTheSameBendingRatioAtEitherEnd) {
  for (float span = 2100; span < 3000; span += 133.3f) {
    float ratios[2];
    for (const bool last : {false, true}) {
      WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 286);
      Span(beam, {0, span}, 1);
      beam.SetEndNotches(70, 650.3f, last ? NotchedEnds::Last : NotchedEnds::First, NotchKind::Top);
      Load(beam, Live, WDistribution::Line, 5);
      ratios[last] = Design(beam).bending.sign[0].ratio;
    }
    EXPECT_NEAR(ratios[0], ratios[1], 0.005f) << span;
  }
}

// The design finds the length of this bearing. The length determines how far the notch extends beyond the bearing.
TEST_F(SoundResults, ANotchExtendsBeyondTheBearingLengthThatIsFound) {
  WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 184);
  Span(beam, {0, 3000}, 1);
  for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  beam.SetEndNotches(20, 190, NotchedEnds::Last, NotchKind::Bottom);
  WLoad* load = Load(beam, Live, WDistribution::Point, 4000);
  load->SetInitialStart(1500), load->SetInitialEnd(1500);
  const MemberDesignData& found = Design(beam);
  const float bearing = std::max(found.bearing.supports[1].requiredLength, settings_.gravity.MinBearingLengthExterior);
  EXPECT_NEAR(found.notch.supports[1].extentLeft, 190 - bearing, 0.5f);
}

TEST_F(SoundResults, AShallowNotchDoesNotCancelTheEffectOfBoltHoles) {
  WBeam beam = Make<WBeam>("Built-up", "S-P-F", "No.1/No.2", 38, 184, 3);
  Span(beam, {0, 3000, 6000}, 2);
  beam.data.connector = PlyConnector::Bolts;
  beam.data.connectorSize = 2;
  Load(beam, Live, WDistribution::Line, 5);
  const float whole = Design(beam).bending.sign[1].ratio;
  beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 89, .depth = 1, .support = 1});
  EXPECT_GE(Design(beam).bending.sign[1].ratio, whole);
}

// Snow next to the middle support causes the largest reaction, with little bending. The live load causes almost the
// same reaction, but bends the beam too much for KB.
TEST_F(SoundResults, BearingFactorAppliesOnlyToLoadsWithLittleBending) {
  WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 184);
  Span(beam, {0, 3000, 6000}, 2);
  Load(beam, Live, WDistribution::Line, 4)->SetExteriorSurface(true);
  const float alone = Design(beam).bearing.supports[1].ratio;
  Load(beam, Snow, WDistribution::Point, 15800)->SetStart(44.5f + 2800);
  EXPECT_NEAR(Design(beam).bearing.supports[1].ratio, alone, 0.001f);
}

class SoundResultsInBothCountries : public WholeMember, public testing::WithParamInterface<REGION> {
 protected:
  SoundResultsInBothCountries() : WholeMember(GetParam(), GetParam() == REGION::USA ? 4 : 101.6f) {}
};

// A line load of 10 lb/in on 200 in causes a reaction of 1000 lb. A point load of 800 lb lifts the beam 4 in from the
// support. Together, the reaction and the point load are 1016 lb. At d + 2 in, before the first place at which the
// analysis stores results, the line load has reduced this shear by 132.5 lb.
TEST_P(SoundResultsInBothCountries, ShearNextToAnUpwardLoadNearASupport) {
  const float inch = IsUSA() ? 1 : 25.4f;
  settings_.analysis.ManualSelfWeight = true;
  settings_.gravity.MinBearingLengthExterior = bearingLength_;
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "SS", IsUSA() ? 3.5f : 89, IsUSA() ? 11.25f : 286);
  Span(beam, {0, 200 * inch}, 1);
  Load(beam, Dead, WDistribution::Line, 10 / inch);
  Load(beam, Dead, WDistribution::Point, -800)->SetStart(6 * inch);
  Design(beam);
  EXPECT_NEAR(beam.GetDesignResults(WDesignResults::Governing)->shear.force / (IsUSA() ? 1 : 1.4f), 883.5f, 1);
}
INSTANTIATE_TEST_SUITE_P(, SoundResultsInBothCountries, testing::Values(REGION::USA, REGION::Canada));

}  // namespace
