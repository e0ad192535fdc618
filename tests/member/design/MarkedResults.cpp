// Checks on random members that the diagrams mark the results of the checks as critical.
// For a long run: SUITE_ROUNDS=2000 test_member --gtest_filter='*MarkedResults*'. SUITE_SEED selects the first member.
#include <cmath>

#include "common/errors/MError.h"
#include "common/units/Numerics.h"
#include "member/design/MemberDesign.h"
#include "member/results/WDesign.h"
#include "tests/member/Country.h"
#include "tests/member/design/RandomMember.h"

namespace {

class MarkedResults : public testing::TestWithParam<REGION> {
 protected:
  static void ExpectNear(float marked, float checked) {
    EXPECT_NEAR(std::fabs(marked), std::fabs(checked), 0.002f * std::fabs(checked) + 1e-4f);
  }

  static void Compare(const MemberDesignData& found, const GoverningDiagrams& diagrams, bool turned) {
    const MemberDiagramData& curves = diagrams.curves;
    if (!turned && curves.criticalShear.index >= 0)
      ExpectNear(curves.shear.at(curves.criticalShear.index).design, found.shear.force);
    for (const int sign : {0, 1}) {
      const std::vector<CurvePoint>& moments = sign ? curves.momentNegative : curves.momentPositive;
      const int index = (sign ? curves.criticalMomentNegative : curves.criticalMomentPositive).index;
      const BendingResults::Sign& checked = found.bending.sign[sign];
      if (index >= 0) ExpectNear(moments.at(index).value, checked.moment + checked.selfWeightMoment);
    }
    using Deflection = MemberDiagramData::Deflection;
    for (const auto& [kind, value] :
         {std::pair{TotalDeflection, &Deflection::total}, {LiveDeflection, &Deflection::live}}) {
      const float checked = found.deflection.worst[kind].value;
      const auto reaches = [&](const Deflection& at) {
        return std::fabs(at.*value - checked) <= 0.002f * std::fabs(checked);
      };
      EXPECT_TRUE(curves.deflection.empty() || std::ranges::any_of(curves.deflection, reaches)) << checked;
    }
  }
  const Country country_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Countries, MarkedResults, testing::Values(REGION::USA, REGION::Canada));

TEST_P(MarkedResults, DiagramsMarkTheResultsOfTheChecks) {
  const unsigned first = GetSetting("SUITE_SEED", 1), rounds = GetSetting("SUITE_ROUNDS", 60);
  for (unsigned seed = first; seed < first + rounds; ++seed) {
    const RandomMember random = RandomMember::Draw(seed);
    SCOPED_TRACE(std::to_string(seed) + "\n" + random.Describe());
    WMember member = random.Build();
    MErrorArray log;
    if (DesignMember(member, random.settings, log) != DesignOutcome::Designed) continue;
    Compare(*member.GetDesignResults(WDesignResults::Governing), *member.results.diagrams, random.turn != 0);

    // The diagrams measure places in plan, as the user enters them. This holds for sloped members, too.
    const float length = member.results.diagrams->curves.length, inPlan = member.GetDesignSpanLength(0);
    if (member.GetSpanCount() == 1 && !random.IsUpright()) EXPECT_NEAR(length, inPlan, 1e-4f * length);
  }
}

// The listing contains a single KD for each check of a combination in a span or on a
// support. This has to be the KD that governed.
TEST_P(MarkedResults, ListedDurationsAreThoseThatGoverned) {
  if (IsUSA()) return;
  const unsigned first = GetSetting("SUITE_SEED", 1), rounds = GetSetting("SUITE_ROUNDS", 100);
  for (unsigned seed = first; seed < first + rounds; ++seed) {
    const RandomMember random = RandomMember::Draw(seed);
    SCOPED_TRACE(std::to_string(seed) + "\n" + random.Describe());
    WMember member = random.Build();
    MErrorArray log;
    if (DesignMember(member, random.settings, log) != DesignOutcome::Designed || member.IsSteel()) continue;
    const MemberDesignData& found = *member.GetDesignResults(WDesignResults::Governing);
    const auto expect = [&](const char* check, int entry, int row, KdFactors::Column column, float governing) {
      if (entry < 0) return;
      ASSERT_TRUE(entry < std::ssize(found.kdFactors) && row < std::ssize(found.kdFactors[entry].rows)) << check;
      EXPECT_NEAR(found.kdFactors[entry].rows[row][column].factor, governing, 1e-4f) << check;
    };
    const ShearResults& shear = found.shear;
    const bool splits = shear.notchRule.ran && shear.notchRule.entry == shear.entry &&
                        std::fabs(shear.ratio * shear.notchRule.resistance / shear.notchRule.force - 1) < 0.001f;
    if (!shear.notchRule.ran || random.turn == 0)
      expect("shear", shear.entry, shear.span, KdFactors::Shear,
             splits ? shear.notchRule.durationFactor : shear.durationFactor);
    for (const int sign : {0, 1}) {
      const BendingResults::Sign& at = found.bending.sign[sign];
      expect("bending", at.ratio > 0 ? at.entry : -1, at.span,
             sign ? KdFactors::NegativeMoment : KdFactors::PositiveMoment, at.durationFactor);
    }
    expect("axial", found.axial.ratio > 0 ? found.axial.entry : -1, 0, KdFactors::Axial, found.axial.durationFactor);
    for (int i = 0; i < std::ssize(found.bearing.supports) && !random.IsUpright(); ++i)
      expect("bearing", found.bearing.supports[i].entry, i, KdFactors::Bearing,
             found.bearing.supports[i].durationFactor);
  }
}

}  // namespace
