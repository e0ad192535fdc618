// What has to hold for the result of any member.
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

// Braced along its top, and nothing bends it up: rounding at its ends does not ask for support of its lower edge.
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

// The load stands just beyond the place where shear is taken: its duration is that of the shear beside it, whichever
// side it comes from.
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

// So is that of the moment beside an applied moment.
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

TEST_F(SoundResults, NoLoadIsLeftOut) {
  WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 184);
  Span(beam, {0, 3000}, 1);
  Load(beam, Hydrostatic, WDistribution::Line, 1);
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Refused);
  EXPECT_EQ(log_.GetSize(), 1);
}

TEST_F(SoundResults, NoStrengthIsInventedForWetService) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 44.45f, 301.625f, 2);
  Span(beam, {0, 3000}, 1);
  beam.data.dryService[0] = false;
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Refused);
  EXPECT_EQ(log_.GetSize(), 1);
}

// No method of fire design knows built-up members: they fail whether they are searched or given.
TEST_F(SoundResults, FireThatNoMethodCoversIsNoPass) {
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
    EXPECT_EQ(results.messages.size(), 1u);
  }
}

// While the number of plies is open, a single thick one may hold in a fire.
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

}  // namespace
