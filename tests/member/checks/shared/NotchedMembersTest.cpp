// Designs whole members with notches and with seats on a slope.
#include "member/texts/LoadValues.h"
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using NotchedInTheUS = TestedInTheUS;
using NotchedInCanada = TestedInCanada;

// A plank on its side is 3.5 in high, not 11.25 in. With a notch of 0.8 in it resists a shear of 180 x 0.9 x 2/3 x
// 39.375 x (2.7 / 3.5)³ lb. A notch may take up to a quarter of the height.
TEST_F(NotchedInTheUS, NotchesInAPlankOnItsSide) {
  const auto notched = [&](float depth) {
    WBeam plank = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 96);
    plank.data.orientationAngle = 90;
    Line(plank, Dead, 3);
    plank.SetEndNotches(depth, 1, NotchedEnds::Both, NotchKind::Bottom);
    return Design(plank);
  };
  EXPECT_NEAR(notched(0.8f).shear.resistanceWeak, 1952, 2);
  EXPECT_FALSE(notched(1).notch.accepted);
}

// The notch for the seat of a sloped beam is as deep as its bearing needs. The depth that the user has entered doesn't
// matter, whether 10 mm or the 10 tan 30 mm that the form makes of it.
TEST_F(NotchedInCanada, ASeatOnASlopeIsAsDeepAsItsBearingNeeds) {
  for (const float depth : {10.0f, 5.77f}) {
    WBeam rafter = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 286);
    rafter.data.slopeAngle = 30;
    rafter = BracedBeam(rafter, 3000);
    rafter.SetEndNotches(depth, 10, NotchedEnds::Both, NotchKind::Bottom);
    Line(rafter, Live, 5);
    const MemberDesignData results = Design(rafter);
    const float bearing = results.bearing.supports[0].requiredLength;
    EXPECT_GT(bearing, 40);
    EXPECT_NEAR(results.notch.supports[0].depth, bearing * 0.5f, 0.1f) << "across the member: tan 30 x cos 30";
    EXPECT_TRUE(Logged("is not deep enough for the bearing length"));
    EXPECT_NEAR(rafter.GetCutNotch(0).depth, bearing * 0.57735f, 0.1f) << "so it is drawn and described";
    EXPECT_NEAR(rafter.GetCutNotch(0).length, bearing, 0.1f);
    rafter.SetEndNotches(bearing * 0.57735f, bearing, NotchedEnds::Both, NotchKind::Bottom);
    EXPECT_NEAR(results.shear.ratio, Design(rafter).shear.ratio, 0.02f) << "as one that is entered so";
    EXPECT_FALSE(Logged("is not deep enough for the bearing length"));
  }
}

TEST_F(NotchedInTheUS, ASeatOnASlopeIsAsDeepAsItsBearingNeeds) {
  WBeam rafter = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1", 1.5f, 11.25f), 120);
  rafter.data.slopeAngle = 30;
  for (const auto& support : rafter.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  rafter.SetEndNotches(0.3f, 0, NotchedEnds::Both, NotchKind::Bottom);
  Line(rafter, Live, 30);
  const MemberDesignData results = Design(rafter);
  const float depth = results.bearing.supports[0].requiredLength * 0.57735f;
  EXPECT_GT(depth, 0.6f);
  EXPECT_NEAR(results.shear.notchFactor, std::pow(1 - depth / 11.25f, 3), 0.001f);
  EXPECT_TRUE(Logged("is not deep enough for the bearing length"));
}

// The reaction acts about 45 mm from the end of the member, so a notch of 10 mm doesn't reach into the span.
TEST_F(NotchedInCanada, TheLengthOfANotchCountsFromTheReactionPoint) {
  for (const float length : {10.0f, 120.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3000);
    beam.SetEndNotches(20, length, NotchedEnds::Both, NotchKind::Bottom);
    beam.AddNotchEndLoads();
    for (const int support : {0, 1}) {
      EXPECT_TRUE(beam.HasNotchAt(support));
      EXPECT_EQ(beam.HasNotchAt(support, WMember::NotchReach::IntoSpan), length > 45) << support;
    }
  }
}

// A notch above an inner support is 90 mm long, so it ends e = 45 mm from the middle of the support. The notch leaves α
// = 0.9 of the depth. The notch factor is KN = (0.006 x 286 x (1.6 x 0.1111 + 0.1573² x 0.3717))^-0.5.
TEST_F(NotchedInCanada, AnInteriorNotchExtendsHalfItsLengthToEachSide) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
  Span(beam, {0, 3000, 6000}, 2);
  Line(beam, Dead, 0.2f);
  beam.beam->notches.push_back({.kind = NotchKind::Top, .length = 90, .depth = 28.6f});
  beam.beam->notches.back().support = 1;
  beam.GetSupportAt(1)->SetBearingLength(90);
  EXPECT_NEAR(Design(beam).shear.notchRule.notchFactor, 1.7654f, 0.002f);
}

// The design makes the notch as long as the bearing that it finds. It reports a warning if this
// is more than a third of the depth, 95 mm.
TEST_F(NotchedInCanada, AnInteriorNotchIsAtLeastAsLongAsItsBearing) {
  WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 286);
  Span(beam, {0, 3000, 6000}, 2);
  WLoad* load = Line(beam, Live, 3);
  beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 20, .depth = 20, .support = 1});
  beam.GetSupportAt(1)->SetBearingLength(BearingLength::Unknown);
  EXPECT_LT(Design(beam).bearing.supports[1].length, 95);
  EXPECT_FALSE(Logged("interior notches"));
  load->SetMagnitudes(12);
  EXPECT_GT(Design(beam).bearing.supports[1].length, 96);
  EXPECT_TRUE(Logged("interior notches"));
}

// Beside an overhang of 18 in, the bottom of the beam is in compression up to 2.25 in from the reaction point. The
// notch begins at the edge of the bearing, 1.75 in from this point. If it reaches into the tension zone, it may split
// the beam.
TEST_F(NotchedInTheUS, ANotchBesideAnOverhangMayReachIntoTheTensionZone) {
  const auto design = [&](float length, float bearing) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 16);
    Span(beam, {0, 144, 162}, 2, Cantilevers::Last);
    Line(beam, Dead, 10);
    beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = length, .depth = 2, .support = 1});
    beam.GetSupportAt(1)->SetBearingLength(bearing);
    return Design(beam).shear.notchFactor;
  };
  EXPECT_NEAR(design(0.4f, 3.5f), 1 - 2 * 0.4f / 14 / 16, 0.001f);
  EXPECT_NEAR(design(0.6f, 3.5f), std::pow(14 / 16.0f, 3.0f), 0.001f);
  // The design finds a bearing of less than 1 in. The wall is wider, and the notch, too.
  EXPECT_NEAR(design(0.6f, BearingLength::Unknown), std::pow(14 / 16.0f, 3.0f), 0.001f);
}

// The bottom of this girder is in compression up to 2.3 in from the reaction point. Its notch ends 2.05 in from this
// point, and after a fire of an hour 1.8 in farther. 13.7 in are left of the depth then, and 11.2 in at the notch.
TEST_F(NotchedInTheUS, AFireMayBurnANotchBackIntoTheTensionZone) {
  WBeam girder = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 7.5f, 15.5f);
  Span(girder, {0, 144, 162}, 2, Cantilevers::Last);
  Line(girder, Dead, 120);
  girder.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 0.3f, .depth = 2.5f, .support = 1});
  EXPECT_NEAR(Design(girder).shear.notchFactor, 1 - 2.5f * 0.3f / 13 / 15.5f, 0.001f);
  EXPECT_NEAR(Burn(girder, 3, 60).shear.notchFactor, std::pow(11.2f / 13.7f, 3.0f), 0.001f);
}

// In an end span of 6 ft beside one of 12 ft, the top is in compression up to 18 in from the outer support.
TEST_F(NotchedInTheUS, ALongNotchInAShortEndSpanMayReachIntoTheTensionZone) {
  for (const float length : {14.0f, 18.0f}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 72, 216}, 2);
    Line(beam, Dead, 10);
    beam.beam->notches.push_back({.kind = NotchKind::Top, .length = length, .depth = 2, .support = 0});
    EXPECT_EQ(Design(beam).notch.supports[0].onTensionFace, length > 16) << length;
  }
}

// In a building plan, too, a notch in glulam may be a tenth of the depth deep on the tension side.
TEST_F(NotchedInTheUS, PlansLimitTheDepthOfNotches) {
  settings_.conceptMode = true;
  for (const float depth : {1.1f, 1.3f}) {
    WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-V4", 3.125f, 12);
    Span(beam, {0, 144}, 1);
    Line(beam, Dead, 3);
    beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 1, .depth = depth, .support = 0});
    EXPECT_EQ(Design(beam).notch.accepted, depth < 1.2f) << depth;
    EXPECT_EQ(beam.results.passed, depth < 1.2f) << depth;
  }
}

// A share of 0.124 of what makes the middle of this beam sink bends it within 42 in from one end. There, the notches
// leave 0.470 of the stiffness.
TEST_F(NotchedInTheUS, LongNotchesIncreaseTheDeflection) {
  std::array<float, 2> deflections{};
  for (const int i : {0, 1}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 144);
    Line(beam, Live, 10);
    if (i > 0) beam.SetEndNotches(2.5f, 40.25f, NotchedEnds::Both, NotchKind::Top);
    deflections[i] = Design(beam).deflection.worst[LiveDeflection].value;
  }
  EXPECT_NEAR(deflections[1] / deflections[0], 1 + 2 * 0.124f * (1 / 0.470f - 1), 0.005f);
}

// The bottom is in compression up to 67 mm from the reaction point. In Canada the length of a notch includes the
// bearing, and half of it is on each side.
TEST_F(NotchedInCanada, ANotchBesideAnOverhangMayReachIntoTheTensionZone) {
  for (const float length : {89.0f, 130.0f, 140.0f}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
    Span(beam, {0, 3000, 3450}, 2, Cantilevers::Last);
    Line(beam, Dead, 2);
    beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = length, .depth = 40, .support = 1});
    EXPECT_EQ(Design(beam).shear.notchRule.ran, length > 135) << length;
  }
}

// The moving load of 9 kN stretches the bottom at the end of the notch, 194.5 mm from the reaction point, only while it
// begins 640 to 760 mm before this point. The greatest shear next to the support is then 12.91 kN, by the formulas for
// a beam with two spans.
TEST_F(NotchedInCanada, AMovingLoadMaySplitAJoistAtANotchOverASupport) {
  settings_.analysis.DesignForConcentratedLoad = settings_.analysis.ManualSelfWeight = true;
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 286);
  Span(joist, {0, 2400, 5520}, 2);
  Line(joist, Dead, 0.6f / 1.25f);
  WLoad* moving = Line(joist, ConcentratedLive, 0);
  moving->SetFullLength(false);
  SetConcentratedLoad(joist, *moving, {9000, 762});
  moving->SetMagnitudes(9000 / 762.0f);  // no other joist carries a share of it
  joist.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 389, .depth = 30, .support = 1});
  EXPECT_NEAR(Design(joist).shear.notchRule.force, 12906, 200);
}

// A rafter may be notched over its wall. The eaves mainly move because the rafter turns there, so the notch hardly
// affects their deflection.
TEST_F(NotchedInCanada, ANotchOverTheWallDoesNotMoveTheEaves) {
  std::array<float, 2> deflections{};
  for (const int i : {0, 1}) {
    WBeam rafter = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 184);
    rafter.data.slopeAngle = 25;
    Span(rafter, {0, 600, 4200}, 2, Cantilevers::First);
    Line(rafter, Snow, 0.8f);
    if (i > 0) rafter.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 89, .depth = 42, .support = 1});
    deflections[i] = Design(rafter).deflection.cantilever.kind[LiveDeflection].value;
  }
  EXPECT_FLOAT_EQ(deflections[1], deflections[0]);
}

// Turned by 30 or by 60 degrees, a square timber looks the same, and its notches split it under the same load.
TEST_F(NotchedInCanada, NotchesMaySplitATurnedTimber) {
  std::array<float, 2> ratios{};
  for (const int i : {0, 1}) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 241, 241), 3000);
    beam.data.orientationAngle = i == 0 ? 30 : 60;
    Line(beam, Live, 10);
    beam.SetEndNotches(50, 89, NotchedEnds::Both, NotchKind::Bottom);
    ratios[i] = Design(beam).shear.ratioCombined;
  }
  EXPECT_GT(ratios[0], 0.5f);
  EXPECT_NEAR(ratios[1], ratios[0], 0.001f);
}

}  // namespace
