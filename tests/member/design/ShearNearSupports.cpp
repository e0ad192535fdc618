// Tests which loads near a support cause shear, and the shear strength at connections.
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using ShearedInTheUS = TestedInTheUS;
using ShearedInCanada = TestedInCanada;

// A wide timber on its side is the same beam as a deep one that stands upright.
TEST_F(ShearedInTheUS, LoadsNearASupportOfAMemberOnItsSide) {
  const auto shear = [&](float b, float d, float angle) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", b, d), 120);
    beam.data.orientationAngle = angle;
    settings_.analysis.ManualSelfWeight = true;
    Load(beam, Live, WDistribution::Point, 3000)->SetStart(3);
    const ShearResults found = Design(beam).shear;
    return std::hypot(found.force, found.forceWeak);
  };
  EXPECT_GE(shear(11.5f, 5.5f, 90), shear(5.5f, 11.5f, 0) - 1);
}

// If joists hang from the side of the beam, the shear at the support is 20 lb/in x 72 in. If the load acts on the top,
// the load within 13 in of each end doesn't count.
TEST_F(ShearedInTheUS, LoadsOnTheSideNearASupportAreNotReduced) {
  settings_.analysis.ManualSelfWeight = true;
  for (const auto& [side, shear] : {std::pair(WLoadOrientation::Front, 1440),
                                    {WLoadOrientation::Back, 1440},
                                    {WLoadOrientation::Transverse, 1180}}) {
    WBeam beam = BracedBeam(Make<WBeam>("Built-up", "D.Fir-L", "No.2", 1.5f, 11.25f, 2), 144);
    Line(beam, Live, 20)->SetOrientation(side);
    EXPECT_NEAR(Design(beam).shear.force, shear, 1);
  }
}

// A wall across the beam, near its support, presses on a short part of it. It causes the same shear as a post, although
// it is a line load, and a light floor load acts on the same part of the beam.
TEST_F(ShearedInTheUS, AWallAcrossABeamCausesTheShearOfAPost) {
  settings_.analysis.ManualSelfWeight = true;
  const auto shear = [&](float thickness) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    WLoad* load = Load(beam, Live, thickness > 0 ? WDistribution::Line : WDistribution::Point, 3000);
    load->SetFullLength(false);
    load->SetStart(8 - thickness / 2);
    load->SetEnd(8 + thickness / 2);
    if (thickness > 0) load->SetMagnitudes(3000 / thickness);
    WLoad* floor = Load(beam, Live, WDistribution::Line, 1);
    floor->SetFullLength(false);
    floor->SetEnd(60);
    return Design(beam).shear.force;
  };
  const float ofPost = shear(0);
  EXPECT_GT(ofPost, 1000);
  for (const float thickness : {1.0f, 5.5f, 11.0f}) EXPECT_NEAR(shear(thickness), ofPost, 0.03f * ofPost) << thickness;
}

// A load near a support counts with x / d for shear, where x is its distance from the support. On a cantilever that is
// shorter than d, the design reduces the load slightly less.
TEST_F(ShearedInTheUS, ALoadOnAShortCantileverCountsByItsDistanceFromTheSupport) {
  const auto shear = [&](float cantilever) {
    WBeam beam = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 11.5f);
    Span(beam, {0, 120, 120 + cantilever}, 2, Cantilevers::Last);
    settings_.analysis.ManualSelfWeight = true;
    Load(beam, Live, WDistribution::Point, 3000)->SetStart(126);
    return Design(beam).shear;
  };
  const ShearResults onLong = shear(48), onShort = shear(12);
  EXPECT_NEAR(onLong.force, 3000 * 2.5f / 11.5f, 1);
  EXPECT_GE(onShort.force, onLong.force - 1);
  EXPECT_LT(onShort.force, 1000);
  EXPECT_NEAR(onShort.supportForce, 3000, 1);
}

// One load acts upwards and an equal one downwards. Their sum is zero, but there is shear.
TEST_F(ShearedInCanada, OpposingLoadsCauseShearInGlulam) {
  settings_.analysis.ManualSelfWeight = true;
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 315, 912), 9000);
  for (const auto& [x, force] : {std::pair{4000.0f, 3e5f}, {5000.0f, -3e5f}}) {
    WLoad* load = Load(beam, Dead, WDistribution::Point, force);
    load->SetStart(x);
    load->SetEnd(x);
  }
  // The shear is 1.4 x 266.7 kN over 1 m, and 1.4 x 33.3 kN over 8 m. This makes a total load of Wf / CV =
  // (6 x 373.3^5 / 9)^0.2 / 1.825 = 188.6 kN.
  // The resistance is Wr / CV = 0.9 x 2 x 0.65 x 0.48 x 287 280 x 2.586^-0.18 = 136.0 kN.
  EXPECT_NEAR(Design(beam).shear.ratio, 1.387f, 0.01f);
}

// Hangs both ends of a beam from fasteners. The lowest fastener is 0.4 d above the bottom of the beam, and the highest
// one 0.2 d below the top. For loads from above, only the depth above the lowest fastener resists shear; for uplift,
// only the depth below the highest one. TQR 3.4.3.3: near the end of a beam, the factor (de / d)³ applies.
void HangBetweenFasteners(WBeam& beam, float d) {
  for (int i : {0, 1}) {
    beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    WNotch& distances = beam.beam->notches.emplace_back();
    distances.kind = NotchKind::Bottom;
    distances.support = i;
    distances.depth = 0.4f * d;
    distances.length = 0.2f * d;
  }
}

// Without the place of the fasteners, nobody knows which part of the depth resists shear. Their distance from the top
// only matters if there is uplift. `passes`: designs the beam, and returns whether it passes in shear.
void ExpectShearOnlyAtKnownFasteners(WBeam& beam, float d, bool lifted, const std::function<bool()>& passes) {
  EXPECT_FALSE(passes());
  HangBetweenFasteners(beam, d);
  EXPECT_TRUE(passes());
  for (WNotch& distances : beam.beam->notches) (lifted ? distances.depth : distances.length) = 0;
  EXPECT_TRUE(passes());
  for (WNotch& distances : beam.beam->notches) distances.length = distances.depth = 0;
  EXPECT_FALSE(passes());
}

TEST_F(ShearedInTheUS, ShearFailsAtConnectionsWithoutThePlaceOfTheirFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {10.0f, -10.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    for (const int i : {0, 1}) beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    Line(beam, Wind, load);
    ExpectShearOnlyAtKnownFasteners(beam, 11.25f, load < 0, [&] { return Design(beam).shear.passed; });
  }
}

TEST_F(ShearedInCanada, ShearFailsAtConnectionsWithoutThePlaceOfTheirFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {1.0f, -1.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3000);
    for (const int i : {0, 1}) beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    Line(beam, Wind, load);
    ExpectShearOnlyAtKnownFasteners(beam, 286, load < 0, [&] { return Design(beam).shear.passed; });
  }
}

TEST_F(ShearedInTheUS, UpliftAtAConnectionCountsTheDepthOnTheOtherSideOfTheFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {10.0f, -10.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    HangBetweenFasteners(beam, 11.25f);
    Line(beam, Wind, load);
    const MemberDesignData found = Design(beam);
    EXPECT_TRUE(found.notch.accepted);
    EXPECT_NEAR(found.shear.notchFactor, load > 0 ? 0.216f : 0.512f, 0.001f);
  }
}

TEST_F(ShearedInCanada, UpliftAtAConnectionCountsTheDepthOnTheOtherSideOfTheFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {1.0f, -1.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3000);
    Line(beam, Wind, load);
    const float whole = Design(beam).shear.resistance;
    HangBetweenFasteners(beam, 286);
    const MemberDesignData found = Design(beam);
    EXPECT_TRUE(found.notch.accepted);
    EXPECT_NEAR(found.shear.resistance / whole, load > 0 ? 0.6f : 0.8f, 0.001f);
  }
}

}  // namespace
