// Laws that hold for every joint, tried on ordinary ones drawn by lot: what the program suggests passes when it is
// typed as shown; more load never helps; small steps make small changes; the reason given is the true one. A long
// round: SUITE_ROUNDS=2000 test_joint_laws; SUITE_SEED names the first joint.
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <numeric>

#include "RandomJoint.h"
#include "platform/core/Text.h"

namespace {

unsigned GetSetting(const char* name, unsigned missing) {
  const char* value = std::getenv(name);
  return value ? static_cast<unsigned>(std::stoul(value)) : missing;
}

std::string Describe(RandomJoint joint) {
  std::string text;
  for (const RandomJoint::Value& value : joint.GetValues()) text += value.name + "=" + value.get() + " ";
  return text;
}

class JointLaws : public testing::TestWithParam<REGION> {
 protected:
  const JointCountry country_{GetParam()};

  // `check` gets each joint with its design. `rare`: joints further on, of a kind that few are.
  template <class Check>
  void ForEachJoint(unsigned rounds, Check check, std::vector<unsigned> rare = {}) {
    const unsigned first = GetSetting("SUITE_SEED", 1);
    std::vector<unsigned> seeds(GetSetting("SUITE_ROUNDS", rounds));
    std::iota(seeds.begin(), seeds.end(), first);
    if (first == 1) seeds.insert(seeds.end(), rare.begin(), rare.end());
    int passing = 0;
    for (const unsigned seed : seeds) {
      const RandomJoint joint = RandomJoint::Draw(seed);
      SCOPED_TRACE(Format("random_joints %s %u %u: ", IsCanada() ? "canada" : "us", seed, seed) + Describe(joint));
      DesignedJoint designed(joint);
      if (designed.GetRefusal()) continue;
      passing += designed.Passes();
      check(joint, designed);
    }
    EXPECT_GT(passing, 0);
  }
};

TEST_P(JointLaws, WhatIsSuggestedPassesWhenItIsTypedAsShown) {
  const std::vector<unsigned> atTheEndOfTheirRange = {81, 191};  // rivets
  ForEachJoint(
      IsCanada() ? 3 : 9,
      [](const RandomJoint&, DesignedJoint& joint) {
        if (!joint.Passes()) return;
        const float suggested = joint.GetRatio();
        ShownDetails shown[2];
        for (const UNIT_SYSTEM units : {Imperial, Metric}) {
          joint.GetConnector().SetUnits(units);
          shown[units == Metric] = joint.Accept();
        }
        for (const UNIT_SYSTEM units : {Imperial, Metric}) {
          joint.DesignWith(shown[units == Metric], units);
          EXPECT_TRUE(joint.Passes()) << (joint.GetRefusal() ? joint.GetRefusal()->detail : joint.GetReport());
          if (joint.Passes()) {
            EXPECT_NEAR(joint.GetRatio(), suggested, 0.05);
          }
        }
      },
      IsCanada() ? atTheEndOfTheirRange : std::vector<unsigned>());
}

// Nor does the least pull-out load.
TEST_P(JointLaws, MoreLoadNeverHelps) {
  ForEachJoint(IsCanada() ? 3 : 9, [](const RandomJoint& joint, DesignedJoint& designed) {
    const bool passedAtFirst = designed.Passes();
    if (joint.pullout == 0) {
      designed.ChangeLoads(1, IsCanada() ? 0.005f : 1);
      EXPECT_TRUE(passedAtFirst || !designed.Passes()) << "with a small pull-out load";
    }
    bool passed = passedAtFirst;
    for (const float more : {1.02f, 1.2f}) {
      designed.ChangeLoads(more, joint.pullout);
      EXPECT_TRUE(passed || !designed.Passes()) << more;
      passed = designed.Passes();
    }
  });
}

// The joint is loaded until it just fails, and names that check with a ratio just above 1. Where that is the girder's
// shear, a slightly wider girder suffices.
TEST_P(JointLaws, AJointThatIsSlightlyTooWeakSaysWhy) {
  // The steel fails by far where the wood passes, and the wood fails by little with thicker plates.
  const std::vector<unsigned> ofThickPlates = {24, 200};
  // The girder's shear asks for higher rivets, which fail by more than the shear does with lower ones.
  const std::vector<unsigned> ofHighRivets = {28};
  ForEachJoint(
      IsCanada() ? 1 : 3,
      [](const RandomJoint& joint, DesignedJoint& designed) {
        if (!designed.Passes() || joint.pullout > 0) return;
        const auto passesUnder = [&](float factor) {
          designed.ChangeLoads(factor, 0);
          return designed.Passes();
        };
        float low = 1, high = 1.25f;
        for (; passesUnder(high) && high < 30; high *= 1.25f) low = high;
        while (high / low > 1.02f) (passesUnder(std::sqrt(low * high)) ? low : high) = std::sqrt(low * high);
        if (passesUnder(high) || designed.GetRefusal()) return;
        EXPECT_NEAR(designed.GetRatio(), 1, 0.06) << high << ": " << designed.GetGoverning();
      },
      IsCanada() ? ofHighRivets : ofThickPlates);
}

INSTANTIATE_TEST_SUITE_P(Countries, JointLaws, testing::Values(REGION::USA, REGION::Canada),
                         [](const auto& country) { return country.param == REGION::USA ? "USA" : "Canada"; });

}  // namespace
