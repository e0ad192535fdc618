// Tests rules that apply to all joints, with ordinary joints made at random. A suggested design passes when it is
// entered as shown. More load never helps. Small changes have small effects. The reported reason is the true one.
// For a long run use SUITE_ROUNDS=2000 test_joint_laws; SUITE_SEED is the number of the first joint.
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

  // Designs random joints, and calls `check` with each joint and its design. `rare`:
  // numbers of further joints of an unusual kind.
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

TEST_P(JointLaws, ASuggestedDesignPassesWhenEnteredAsShown) {
  // The numbers of joints whose rivets have the least or the greatest possible edge distance.
  const std::vector<unsigned> atTheEndOfTheirRange = {81, 191};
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

// Tests that a joint that fails also fails with more gravity load, or with a small pull-out load in addition.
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

// Finds the greatest load with which each joint passes, and adds 0.5 %. The report then has to name the check that
// fails, with a ratio just above 1. Most ratios are at most 1.01. They may be up to 1.08 where the girder's bearing at
// the foot of the plates governs: near its limit the pull on the top fastener increases 15 times as fast as the load.
TEST_P(JointLaws, TheReasonIsReportedForAJointThatIsSlightlyTooWeak) {
  static constexpr float Excess = 1.005f, MostRatio = 1.08f;
  // The numbers of the joints in the usual test run, which are quick to design. In most of them, the
  // first layouts that the search tries fail by more than 0.5 %, or have no ratio. So the report has to
  // describe a layout that the search tries later.
  const std::vector<unsigned> joints =
      IsCanada() ? std::vector<unsigned>{28} : std::vector<unsigned>{3, 5, 12, 21, 78, 118, 177, 192};
  ForEachJoint(
      0,
      [](const RandomJoint& joint, DesignedJoint& designed) {
        const float factor = designed.Overload(joint.pullout, Excess);
        if (factor == 0 || designed.GetRefusal() || designed.Passes()) return;
        if (!designed.GetHanger().seatIsHeld) {
          EXPECT_NE(designed.GetReport().find("set \"Max. Plate Length\" of the side plates"), std::string::npos);
          return;
        }
        EXPECT_GT(designed.GetRatio(), 1) << factor << ": " << designed.GetReport();
        EXPECT_LT(designed.GetRatio(), MostRatio) << factor << ": " << designed.GetGoverning();
      },
      joints);
}

INSTANTIATE_TEST_SUITE_P(Countries, JointLaws, testing::Values(REGION::USA, REGION::Canada),
                         [](const auto& country) { return country.param == REGION::USA ? "USA" : "Canada"; });

}  // namespace
