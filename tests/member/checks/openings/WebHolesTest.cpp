#include "member/checks/openings/HoleStrength.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/WSupportingMember.h"
#include "platform/core/StringTable.h"
#include "tests/member/Country.h"

namespace {

// A joist 11-7/8 in deep spans 15 ft between supports 3.5 in long. All holes lie in the middle of its web.
class WebHoles : public testing::Test {
 protected:
  WebHoles() {
    EXPECT_TRUE(joist_.SetMaterial("I-joists PRI"));
    joist_.SetSpecies("Perf. rated");
    joist_.SetGrade("PRI-40");
    joist_.SetWidth(2.5f, SizeForm::Actual);
    joist_.SetDepth(11.875f, SizeForm::Actual);
    joist_.data.depth = {11.875f, 11.875f};
    joist_.data.spanType = SpanType::Full;
    joist_.BuildSupportList({0, 180}, 1, Cantilevers::None);
    joist_.CreateSupportingMembers();
    for (const auto& support : joist_.data.supportingMembers) support->SetBearingLength(3.5f);
  }
  // Adds a hole to the joist. `face`: the distance from the inner face of the first support to the edge of the hole.
  WLoad& AddHole(WDistribution shape, float length, float height, float face) {
    WLoad& hole = *joist_.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    hole.SetMemberLoadType(WMemberLoadType::WebHole);
    hole.SetDistribution(shape);
    hole.SetMagnitudes(length, height);
    hole.SetStart(3.5f + face + length / 2);
    joist_.PlaceLoadsForAnalysis();
    return hole;
  }
  int Round(float diameter, float face) {
    return CheckWebHole(joist_, AddHole(WDistribution::RoundOpening, diameter, 0, face));
  }
  int Rectangle(float length, float height, float face = 60) {
    return CheckWebHole(joist_, AddHole(WDistribution::RectangularOpening, length, height, face),
                        {.ignoreSpacing = true});
  }

  Country us_{REGION::USA};
  WJoist joist_;
};

TEST_F(WebHoles, KeepTheirDistanceFromSupports) {
  EXPECT_EQ(Round(1.5f, 5.8f), 1775);
  EXPECT_NE(LoadText(1775).find("too close to a support"), std::string::npos);
  joist_.ClearLoads();
  EXPECT_EQ(Round(1.5f, 6), 0);
  joist_.ClearLoads();
  EXPECT_EQ(Round(4, 174), 1785) << "beyond the end";
}

TEST_F(WebHoles, MessagesUseTheUnitsOfTheDisplay) {
  EXPECT_EQ(DescribeHoleRule(1775), LoadText(1775));
  const SetRevert metric(DisplayUnitSystem, Metric);
  const std::pair<int, const char*> cases[] = {{1775, "(within  152 mm)."},
                                               {1788, "minus 6 mm."},
                                               {599, "at least 152 mm from the edge"},
                                               {559, "( within 305 mm, or 610 mm for rectangular web holes)"},
                                               {562, "more than 406 mm for 241 mm joist; 457 mm for 302 mm; 508 mm"},
                                               {1643, "at least 152 mm from inside face"},
                                               {1642, "2/3 of member depth and 406 mm."},
                                               {598, "more than 3 web holes."}};
  for (const auto& [rule, part] : cases) EXPECT_NE(DescribeHoleRule(rule).find(part), std::string::npos) << rule;
}

TEST_F(WebHoles, FitIntoTheWeb) {
  // A round hole may be as high as the web less 1/8 in at each flange: 11.875 - 2 x 1.5 - 2 x 1/8 = 8.625 in. A
  // rectangular hole may have three quarters of this height.
  const struct {
    float length, height;
    int text;
  } cases[] = {{6, 4, 0}, {7, 4, 1793}, {4, 6, 0}, {4, 7, 1788}};
  for (const auto& each : cases) EXPECT_EQ(Rectangle(each.length, each.height), each.text) << each.length;
  joist_.ClearLoads();
  EXPECT_EQ(Round(8.7f, 80), 1786);
  joist_.ClearLoads();
  EXPECT_EQ(Round(8.6f, 80), 0);
}

TEST_F(WebHoles, KeepTheirDistanceFromEachOther) {
  Round(2, 60);
  EXPECT_EQ(Round(2, 62 + 3.99f), 1773);
  joist_.ClearLoads();
  Round(2, 60);
  EXPECT_EQ(Round(2, 62 + 4), 0);
}

TEST_F(WebHoles, AtMostThreeOfTheLargestSizeInASpan) {
  for (const float face : {10, 40, 70}) EXPECT_EQ(Round(8.6f, face), 0);
  EXPECT_EQ(Round(8.6f, 110), 1787);
  joist_.data.loads[3]->SetName("Hole4");
  for (int i = 0; i < 3; ++i) joist_.data.loads[i]->SetName("Hole" + std::to_string(i + 1));
  EXPECT_EQ(RemoveInvalidWebHoles(joist_), std::vector<std::string>{"Hole1"});
}

TEST_F(WebHoles, AreMeasuredAlongASlope) {
  Round(2, 60);
  const float level = DescribeOpenings(joist_)->holes[0].x;
  joist_.data.slopeAngle = 60;
  EXPECT_NEAR(DescribeOpenings(joist_)->holes[0].x, 2 * level, 0.001f);
  EXPECT_NEAR(GetDistanceFromMemberEnd(joist_, *GetWebHoles(joist_)[0]), 2 * 64.5f, 0.001f) << "as it is cut";
  const HoleSite::Support support = DescribeHoleSite(joist_).supports[0];
  EXPECT_NEAR(support.end - support.start, 2 * 3.5f, 0.001f) << "so far the joist lies on a level support";
}

// A wall that crosses the joist presses like a post. A load along the joist doesn't.
TEST_F(WebHoles, AWallAcrossTheJoistCountsAsAPointLoad) {
  for (const float length : {6, 60}) {
    WLoad* load = joist_.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetDistribution(WDistribution::Line);
    load->SetFullLength(false);
    load->SetStart(40);
    load->SetEnd(40 + length);
    for (const WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End}) load->SetMagnitude(end, 50);
  }
  joist_.PlaceLoadsForAnalysis();
  const auto loads = DescribeHoleSite(joist_).pointLoads;
  ASSERT_EQ(loads.size(), 1u);
  EXPECT_FLOAT_EQ(loads[0].force, 300);
  EXPECT_FLOAT_EQ(loads[0].x, 43 - 3.5f / 2) << "from the middle of the bearing";
}

TEST_F(WebHoles, ReduceTheShearResistance) {
  Candidate candidate;
  candidate.section = *joist_.GetSection();
  candidate.material = *joist_.GetMaterial();
  const auto factor = [&](WDistribution shape, float length, float height) {
    return *GetShearReductionFactor(DescribeHoleSite(joist_), candidate,
                                    {WMemberLoadType::WebHole, shape, 0, length, height});
  };
  EXPECT_NEAR(factor(WDistribution::RoundOpening, 2, 2), 0.8316f, 1e-4);
  EXPECT_NEAR(factor(WDistribution::RectangularOpening, 6, 4), 0.3263f, 1e-4);
  EXPECT_FLOAT_EQ(factor(WDistribution::RoundOpening, 1, 1), 1);
  const DesignedHole chase{WMemberLoadType::DuctChase, WDistribution::RectangularOpening, 0, 12,
                           GetHoleClearDepth(candidate.section)};
  EXPECT_NEAR(*GetShearReductionFactor(DescribeHoleSite(joist_), candidate, chase), (430 - 11.5f * 12) / 1420, 1e-4);
}

TEST_F(WebHoles, ACoordinateAtTheEdgeOfAHoleFindsIt) {
  AddHole(WDistribution::RectangularOpening, 8, 4, 30);
  const float centre = DescribeWebHoles(joist_)[0].x;
  EXPECT_EQ(FindSpecialLoadAt(joist_, centre + 4), 1);
  EXPECT_EQ(FindSpecialLoadAt(joist_, centre), 1);
  EXPECT_EQ(FindSpecialLoadAt(joist_, centre + 2), 0);
}

}  // namespace
