#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/IJoistBearing.h"
#include "member/model/wmember/WMember.h"
#include "tests/member/Country.h"

namespace {

// A performance-rated joist 11-7/8 in deep. Its ends carry 1200 lb on 1-3/4 in and 1420 lb on 4 in.
// Interior bearings carry 2500 lb on 3-1/2 in.
class IJoistBearings : public testing::Test {
 protected:
  IJoistBearings() {
    WJoist joist;
    EXPECT_TRUE(joist.SetMaterial("I-joists PRI"));
    joist.SetSpecies("Perf. rated");
    joist.SetGrade("PRI-40");
    joist.SetWidth(2.5f, SizeForm::Actual);
    EXPECT_TRUE(joist.SetDepth(11.875f, SizeForm::Actual));
    if (!joist.GetSection()) return;
    candidate_.material = *joist.GetMaterial();
    candidate_.grade = *joist.GetGrade();
    candidate_.section = *joist.GetSection();
    run_.analysis = &analysis_;
    analysis_.results.resize(2);
    analysis_.combinationCount = 2;
  }

  void SetReactions(const std::vector<float>& reactions, float duration = 1) {
    run_.member.supports.resize(reactions.size());
    run_.member.spans.resize(reactions.size() - 1, {0, 180});
    for (int entry : {0, 1}) {
      analysis_.results[entry].spans = std::vector<SpanResults>(reactions.size() - 1);
      analysis_.results[entry].supports.assign(reactions.size(), {});
    }
    for (size_t i = 0; i < reactions.size(); ++i) analysis_.results[1].supports[i].reaction = reactions[i];
    analysis_.results[1].durationFactor = duration;
    run_.curves = CollectDesignCurves(analysis_);
  }
  void SetStiffeners(WebStiffeners choice) {
    DesignedJoist joist;
    joist.webStiffeners.assign(run_.member.supports.size(), choice);
    run_.member.joist = std::make_shared<const DesignedJoist>(joist);
  }
  bool Check(float length) {
    FindIJoistBearings(run_, candidate_, results_);
    for (auto& support : results_.bearing.supports) support.length = length > 0 ? length : support.requiredLength;
    return CheckIJoistBearings(run_, candidate_, results_);
  }

  Country us_{REGION::USA};
  WAnalysis analysis_;
  DesignRun run_;
  Candidate candidate_;
  MemberDesignData results_;
};

TEST_F(IJoistBearings, ResistanceGrowsWithTheLength) {
  const auto atEnd = [&](float length) {
    return GetBearingResistance(candidate_, BearingPlace::Exterior, length, false);
  };
  EXPECT_FLOAT_EQ(atEnd(1.75f), 1200);
  EXPECT_FLOAT_EQ(atEnd(2.875f), 1310);
  EXPECT_FLOAT_EQ(atEnd(6), 1420);
  EXPECT_FLOAT_EQ(atEnd(1.5f), 0);
  EXPECT_FLOAT_EQ(GetBearingResistance(candidate_, BearingPlace::Interior, 3.5f, false), 2500);
  candidate_.plies = 2;
  EXPECT_FLOAT_EQ(atEnd(1.75f), 2400);
  candidate_.grade.bearingLength[1][0] = 0;  // a user's database may list only the greatest bearing length
  EXPECT_FLOAT_EQ(atEnd(3), 0);
  EXPECT_FLOAT_EQ(atEnd(4), 2840);
}

TEST_F(IJoistBearings, LengthFollowsTheReaction) {
  SetReactions({800, 2400, 1310});
  EXPECT_TRUE(Check(0));
  EXPECT_FLOAT_EQ(results_.bearing.supports[0].length, 1.75f);
  EXPECT_FLOAT_EQ(results_.bearing.supports[1].length, 3.5f);
  EXPECT_NEAR(results_.bearing.supports[2].length, 2.875f, 1e-4);
  EXPECT_NEAR(results_.bearing.supports[2].ratio, 1, 1e-5);
  EXPECT_FALSE(Check(1.5f)) << "shorter than the product allows";
}

TEST_F(IJoistBearings, FailsBeyondTheListedResistance) {
  SetReactions({1500, 1500});
  EXPECT_FALSE(Check(0));
  EXPECT_TRUE(results_.iJoist.supports[0].atGreatestLength);
  EXPECT_FALSE(results_.bearing.passed);
}

TEST_F(IJoistBearings, WebStiffenersAreAddedWhereNeeded) {
  candidate_.section.bearingTable[1][2][1] = 1700;  // end resistance with web stiffeners, at the greatest length
  SetReactions({1100, 1500});
  EXPECT_TRUE(Check(0));
  EXPECT_FALSE(results_.iJoist.supports[0].webStiffeners);
  EXPECT_TRUE(results_.iJoist.supports[1].webStiffeners);
  SetStiffeners(WebStiffeners::None);
  EXPECT_FALSE(Check(0));
  SetStiffeners(WebStiffeners::Present);
  EXPECT_TRUE(Check(0));
  EXPECT_TRUE(results_.iJoist.supports[0].webStiffeners);
}

TEST_F(IJoistBearings, ANarrowBearingResistsLess) {
  SetReactions({800, 640});
  for (DesignSupport& support : run_.member.supports) support.bearing.width = 1.25f;  // half the width of the flange
  EXPECT_FALSE(Check(0));
  EXPECT_NEAR(results_.bearing.supports[0].capacity, 1420 / 2, 0.1f);
  EXPECT_NEAR(results_.bearing.supports[1].length, 1.75f + 2.25f * 80 / 220, 1e-3);
  EXPECT_NEAR(results_.bearing.supports[1].ratio, 1, 1e-5);
}

TEST_F(IJoistBearings, LongTermLoadsLowerTheResistance) {
  SetReactions({1200, 1200}, 0.9f);
  EXPECT_TRUE(Check(0));
  EXPECT_GT(results_.bearing.supports[0].length, 1.75f);
  SetReactions({1400, 1400}, 0.9f);
  EXPECT_FALSE(Check(0));
  SetReactions({1500, 1500}, 1.6f);
  EXPECT_FALSE(Check(0)) << "short loads give no more";
}

TEST_F(IJoistBearings, ASupportNextToAShortCantileverCountsAsAnEndSupport) {
  SetReactions({0, 1500, 1000});
  run_.member.spans[0] = {0, 3, true, false};
  // If a bearing is less than half the joist's depth (5.9375 in) from the end of the joist, its resistance is between
  // those of an end support and an interior support.
  const float interior = GetBearingResistance(candidate_, BearingPlace::Interior, 3.5f, false);
  const float end = GetBearingResistance(candidate_, BearingPlace::Exterior, 3.5f, false);
  Check(3.5f);
  EXPECT_NEAR(results_.bearing.supports[1].capacity, end + 3 / 5.9375f * (0.9f * interior - end), 0.1f);
  run_.member.spans[0].length = 1.75f;  // the cantilever ends at the edge of the bearing
  Check(3.5f);
  EXPECT_NEAR(results_.bearing.supports[1].capacity, end, 0.1f);
}

}  // namespace
