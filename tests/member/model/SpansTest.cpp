#include <set>

#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "tests/member/Country.h"

namespace {

WBeam MakeBeam(PerSupport locations, int spans, SpanType type, std::vector<float> bearings,
               Cantilevers cantilevers = Cantilevers::None) {
  WBeam beam;
  beam.data.spanType = type;
  beam.BuildSupportList(locations, spans, cantilevers);
  beam.CreateSupportingMembers();
  for (size_t i = 0; i < bearings.size(); ++i) beam.data.supportingMembers.at(i)->SetBearingLength(bearings[i]);
  return beam;
}

void AdoptDesign(WMember& member, std::vector<float> required) {
  WDesign& design = member.AddDesign(1);
  WDesignResults& results = design.results.emplace_back();
  results.key = WDesignResults::Governing;
  for (float length : required) {
    auto& support = results.data.bearing.supports.emplace_back();
    support.length = support.requiredLength = length;
  }
  member.SetDefaultBearingFlags(false);
}

TEST(Spans, ReactionPointsDependOnTheSpanType) {
  const Country canada(REGION::Canada);
  struct Case {
    SpanType type;
    PerSupport reactionPoints;
    float overall, clearSpan;
  };
  for (const Case& c :
       {Case{SpanType::Design, {0, 3000, 7000}, 7100, 2875}, Case{SpanType::Clear, {0, 3125, 7250}, 7350, 3000},
        Case{SpanType::Full, {0, 2950, 6900}, 7000, 2825}}) {
    const WBeam beam = MakeBeam({0, 3000, 7000}, 2, c.type, {100, 150, 100});
    EXPECT_EQ(beam.ComputeDesignSupportLocations(), c.reactionPoints);
    EXPECT_FLOAT_EQ(beam.GetOverallLength(), c.overall);
    EXPECT_FLOAT_EQ(beam.GetClearSpan(0), c.clearSpan);
    EXPECT_FLOAT_EQ(beam.GetSpanLength(0), 3000);
    EXPECT_FLOAT_EQ(beam.GetSpanLength(2), -1);
  }
}

TEST(Spans, BearingLengthsOfADesignHoldForItsSupportsOnly) {
  const Country canada(REGION::Canada);
  WBeam beam = MakeBeam({0, 3000}, 1, SpanType::Clear, {});
  AdoptDesign(beam, {40, 60});
  EXPECT_EQ(beam.GetBearingLengths(), (PerSupport{40, 60}));
  beam.InsertSpanSupport(0, WSupportingMember());
  beam.BuildSupportList({0, 3000, 7000}, 2, Cantilevers::None);
  EXPECT_FALSE(beam.AreBearingLengthsKnown());
  EXPECT_EQ(beam.GetBearingLengths()[2], beam.GetBearingLengths()[0]) << "neither is known";
}

TEST(Spans, LengthsAreBetweenReactionPointsWhileTheCacheExists) {
  const Country canada(REGION::Canada);
  WBeam beam = MakeBeam({0, 3000, 7000}, 2, SpanType::Clear, {100, 150, 100});
  {
    const WMember::LocationCache held(beam);
    EXPECT_FLOAT_EQ(beam.GetSpanLength(1), 4125);
  }
  EXPECT_FLOAT_EQ(beam.GetSpanLength(1), 4000);
}

TEST(Spans, CantileversHaveNoSupportAtTheirEnd) {
  const Country canada(REGION::Canada);
  WBeam beam = MakeBeam({0, 600, 3600, 4400}, 3, SpanType::Design, {}, Cantilevers::Both);
  EXPECT_EQ(beam.data.supportingMembers.size(), 2u);
  EXPECT_EQ(beam.GetSupportCount(), 2);
  EXPECT_EQ(beam.GetSupportAt(0), nullptr);
  EXPECT_EQ(beam.GetSupportAt(1), beam.data.supportingMembers[0].get());
  EXPECT_EQ(beam.GetSupportAt(3), nullptr);
  EXPECT_EQ(beam.ComputeSupportLocations(), (PerSupport{0, 600, 3600, 4400}));
  EXPECT_EQ(beam.GetBackSpanKind(1), Cantilevers::Both);
  EXPECT_FLOAT_EQ(beam.GetBearingLengths()[0], 0);

  beam.GetSupportAt(1)->SetSupportType(SupportType::Connection);
  EXPECT_TRUE(beam.IsConnection(1));
  EXPECT_FALSE(beam.IsConnection(2));
}

TEST(Bearing, ComesFromTheUserThenTheDesignThenTheDefault) {
  const Country us(REGION::USA);
  WBeam beam = MakeBeam({0, 120}, 1, SpanType::Clear, {3, -1});
  EXPECT_EQ(beam.GetBearingLengths(), (PerSupport{3, 5.5f}));
  EXPECT_FALSE(beam.AreBearingLengthsKnown());
  AdoptDesign(beam, {1.5f, 2});
  EXPECT_EQ(beam.GetBearingLengths(), (PerSupport{3, 2}));
  EXPECT_TRUE(beam.AreBearingLengthsKnown());
  beam.GetSupportAt(1)->SetBearingLength(4);
  beam.GetSupportAt(1)->SetBearingLength(-1);
  EXPECT_EQ(beam.GetBearingLengths(), (PerSupport{3, 5.5f})) << "a length that was edited since asks for a new design";
}

TEST(Spans, SearchFindsTheLongestSpanThatPasses) {
  const Country canada(REGION::Canada);
  for (const float rounding : {0.0f, 0.2f}) {  // by how many mm a span has to be shorter to pass a second time
    std::set<float> tried;
    WBeam beam = MakeBeam({0, 2000, 2500}, 2, SpanType::Design, {}, Cantilevers::Last);
    std::vector<float> fail, pass;
    bool done = false;
    int steps = 0;
    for (; !done && steps < 100; ++steps) {
      // At a span of 3160 mm, the bending ratio is 1, so this is the longest span that passes.
      const float span = beam.GetSpanLength(0), longest = 3160 - (tried.insert(span).second ? 0 : rounding);
      const float ratio = span * span / (3160.0f * 3160.0f);
      beam.data.product.designs.clear();
      AdoptDesign(beam, {50, 50});
      beam.GetCurrentDesign()->GetResults(WDesignResults::Governing)->bending.sign[0].ratio = ratio;
      done = beam.StepMaximumSpans(span <= longest, fail, pass);
    }
    EXPECT_TRUE(done) << rounding;
    EXPECT_NEAR(beam.GetSpanLength(0), 3160, 0.5f);
    EXPECT_FLOAT_EQ(beam.GetSpanLength(1), 500);
  }
}

TEST(Spans, SlopeAndRotationFollowFromTheRoof) {
  const Country canada(REGION::Canada);
  WJoist purlin(WPoint(0, 0), WPoint(0, 4000), 600), rafter(WPoint(0, 0), WPoint(3000, 0, 3000), 600);
  const WPoint roof(-1, 0, 1);
  for (WJoist* joist : {&purlin, &rafter}) {
    joist->UpdateSlopeFromLine();
    joist->UpdateOrientation(roof);
  }
  EXPECT_NEAR(purlin.data.orientationAngle, 45, 0.001f);
  EXPECT_FLOAT_EQ(purlin.data.slopeAngle, 0);
  EXPECT_NEAR(rafter.data.orientationAngle, 0, 0.001f);
  EXPECT_NEAR(rafter.data.slopeAngle, 45, 0.001f);
  EXPECT_NEAR(rafter.GetPlanLength(), 3000, 0.01f);
}

}  // namespace
