// Tests how loads act together and how long: impact, patterns, companion loads and storage.
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using LoadedInTheUS = TestedInTheUS;
using LoadedInCanada = TestedInCanada;

// TQR 2.3.2: the load duration factor for impact is 1.6 for treated wood, instead of 2. M' = 2400 x 1.6 x 0.85 x S.
TEST_F(LoadedInTheUS, AFireRetardantLimitsTheFactorForImpact) {
  for (const bool said : {true, false}) {
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 5.125f, 12), 120);
    Line(girder, Impact, 50);
    girder.data.fireRetardantFactor = 0.85f;
    girder.data.useFireRetardantFactor = said;
    const auto bending = Design(girder).bending.sign[0];
    EXPECT_NEAR(bending.resistance, 2400 * 1.6f * 0.85f * 123, 1000) << said;
  }
}

// Wood in wet service is usually treated with preservatives, which limit the factor in the same way. Cedar isn't.
TEST_F(LoadedInTheUS, WetServiceLimitsTheFactorForImpact) {
  for (const auto& [species, isDry, factor] :
       {std::tuple{"Southern Pine", true, 2.0f}, {"Southern Pine", false, 1.6f}, {"Alaska Cedar", false, 2.0f}}) {
    WBeam girder = BracedBeam(Make<WBeam>("Lumber-soft", species, "No.2", 3.5f, 11.25f), 120);
    girder.data.dryService[0] = isDry;
    Line(girder, Impact, 50);
    EXPECT_EQ(Design(girder).bending.sign[0].durationFactor, factor) << species << isDry;
  }
}

// Two spans of 4 m carry 1.25 + 1.5 x 3 + 2 = 7.75 N/mm on one and 3.25 N/mm on the other. The moment over the support
// is 11.0e6 N-mm, and the reaction at the end of the loaded span is 12 750 N.
TEST_F(LoadedInCanada, PatternLoadsAreCombinedWithTheCompanionLoad) {
  WBeam beam = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 191, 292);
  Span(beam, {0, 4000, 8000}, 2);
  Line(beam, Dead, 1);
  Line(beam, Live, 3)->SetPatternFlag(true);
  Line(beam, Snow, 2);
  settings_.gravity.NBCversion = 2020;
  EXPECT_NEAR(Design(beam).bending.sign[0].moment, 12750.0 * 12750 / (2 * 7.75), 0.02e6);
}

// The live deflection is 5 x 60 x 360^4 / (384 x 1.8e6 x 7776) in. Impact is a part of the live load.
TEST_F(LoadedInTheUS, ImpactCausesTheSameDeflectionInBothDesignProcedures) {
  for (const DesignProcedure procedure : {DesignProcedure::ASD, DesignProcedure::LRFD}) {
    settings_.gravity.Procedure = procedure;
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 24), 360);
    Line(girder, Dead, 20);
    Line(girder, Live, 30);
    Line(girder, Impact, 30);
    EXPECT_NEAR(Design(girder).deflection.worst[LiveDeflection].value, -0.9375f, 0.001f);
    for (const WMemberLoadType roofLoad : {RoofLive, Snow}) {
      Line(girder, roofLoad, 1);
      EXPECT_NEAR(Design(girder).deflection.worst[LiveDeflection].value, -0.9375f, 0.001f);
    }
  }
}

// The beam has two live moments, at 97 in and at 53 in. The deflection is largest under the first one alone, even if
// that lifts the beam against the dead load.
TEST_F(LoadedInTheUS, LiveDeflectionIsTheLargestOfAnyLiveLoads) {
  for (const float moment : {20000.0f, -20000.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f), 120);
    Line(beam, Dead, 60);
    for (const float at : {97.0f, 53.0f})
      Load(beam, Live, WDistribution::Moment, moment)->SetStart(at + bearingLength_ / 2);
    EXPECT_NEAR(std::fabs(Design(beam).deflection.worst[LiveDeflection].value), 0.098f, 0.0005f) << moment;
  }
}

// Tests the load duration factor KD. It depends on the long-term loads, divided by the
// live load and snow of the same combination.
// First case, with liquids in tanks (Lt): 1.25 D + 1.5 S + 1.0 L + 1.0 Lt = 12.95 N/mm governs. KD
// is 0.7474, from 7.2 / (0.5 x 3.5 + 0.5).
// Second case, with storage (Ls): 1.25 D + 1.5 Ls + 1.0 S = 20.8 N/mm governs. KD has its
// smallest value, from 11.5 / (0.5 x 4.4).
TEST_F(LoadedInCanada, StorageCountsAsLongTermLoadNextToSnow) {
  struct Case {
    SustainedLiveSource stored;
    float dead, live, snow, storage, load, factor;
  };
  settings_.analysis.ManualSelfWeight = true;
  for (const Case& each : {Case{SustainedLiveSource::LiquidsInTanks, 6, 3.5f, 0.5f, 1.2f, 12.95f, 0.7474f},
                           Case{SustainedLiveSource::StorageAndEquipment, 3.4f, 1.9f, 4.4f, 8.1f, 20.8f, 0.65f}}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 286), 2000);
    beam.data.liveStorageKind = each.stored;
    Line(beam, Dead, each.dead);
    Line(beam, Live, each.live);
    Line(beam, Snow, each.snow);
    Line(beam, StorageLiveCanada, each.storage);
    const BendingResults::Sign bending = Design(beam).bending.sign[0];
    EXPECT_NEAR(bending.durationFactor, each.factor, 0.0002f);
    EXPECT_NEAR(bending.moment, each.load * 2000 * 2000 / 8, 2000);
  }
}

}  // namespace
