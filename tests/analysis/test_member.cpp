// One member against closed formulas and the three-moment equation.
#include <gtest/gtest.h>

#include <numbers>
#include <random>

#include "tests/analysis/TestMember.h"

namespace {
constexpr double EI = 1e16;  // N mm², the reference
void ExpectClose(double value, double truth, const char* what) {
  EXPECT_NEAR(value, truth, std::abs(truth) * 1e-4 + 1e-6) << what;
}

struct OneSpan {
  const char* name;
  LOAD load;
  double left, right, moment, deflection;  // reactions, largest moment, deflection at the middle
};

TEST(Member, SimpleBeamFollowsTheClosedFormulas) {
  RegionScope canada(REGION::Canada);
  const double L = 6000, w = 10, P = 20000, a = 2000, b = L - a, M = 5e6;
  const OneSpan cases[] = {
      {"uniform", Uniform(10), w * L / 2, w * L / 2, w * L * L / 8, -5 * w * std::pow(L, 4) / 384 / EI},
      {"triangle", Trapezoid(0, 10, 0, 6000), w * L / 6, w * L / 3, w * L * L / (9 * std::sqrt(3)),
       -5 * w * std::pow(L, 4) / 768 / EI},
      {"point", Point(20000, 2000), P * b / L, P * a / L, P * a * b / L, -P * a * (3 * L * L - 4 * a * a) / 48 / EI},
      {"half", Partial(10, 0, 3000), 3 * w * L / 8, w * L / 8, 9 * w * L * L / 128, -5 * w * std::pow(L, 4) / 768 / EI},
      {"moment at the middle", Moment(5e6, 3000), M / L, -M / L, M / 2, 0},
  };
  for (const OneSpan& test : cases) {
    const WAnalysis analysis = TestMember({6000}, {test.load}).Analyze();
    ASSERT_FALSE(analysis.Failed()) << test.name;
    const WAnalysisResults& results = analysis.results[DeadOnly];
    const SpanResults& span = results.spans[0];
    ExpectClose(results.supports[0].reaction + results.supports[0].uplift, test.left, test.name);
    ExpectClose(results.supports[1].reaction + results.supports[1].uplift, test.right, test.name);
    ExpectClose(span.shear.front().value, test.left, test.name);
    ExpectClose(-span.shear.back().value, test.right, test.name);
    ExpectClose(std::abs(Extreme(span, span.maxMoment)), test.moment, test.name);
    EXPECT_EQ(span.deflections[12].x, 3000);
    EXPECT_NEAR(span.deflections[12].value, test.deflection, 1e-4 * std::abs(test.deflection) + 1e-12) << test.name;
  }
}
}  // namespace
