// Compares the analysis of a single member with closed formulas and the three-moment equation.
#include <gtest/gtest.h>

#include <functional>
#include <random>

#include "tests/analysis/TestMember.h"

namespace {
constexpr double EI = 1e16;  // N mm², the reference stiffness

void ExpectClose(double value, double truth, const std::string& what) {
  EXPECT_NEAR(value, truth, std::abs(truth) * 2e-4 + 1e-6) << what;
}
float Reaction(const WAnalysisResults& results, int node) {
  return results.supports[node].reaction + results.supports[node].uplift;
}
float MiddleDeflection(const WAnalysisResults& results, int span = 0) {
  return results.spans[span].deflections[12].value;
}
float EndDeflection(const WAnalysisResults& results, int span, bool left = false) {
  const std::vector<CurvePoint>& points = results.spans[span].deflections;
  return left ? points.front().value : points.back().value;
}

class Member : public testing::Test {
  RegionScope canada_{REGION::Canada};
};

TEST_F(Member, SimpleBeamsAgreeWithClosedFormulas) {
  const double L = 6000, w = 10, P = 20000, a = 2000, b = L - a, M = 5e6, L4 = std::pow(L, 4);
  const struct {
    const char* name;
    LOAD load;
    double left, right, moment, deflection;  // reactions, largest moment, and deflection in the middle
  } cases[] = {
      {"uniform", Uniform(10), w * L / 2, w * L / 2, w * L * L / 8, -5 * w * L4 / 384 / EI},
      {"triangle", Trapezoid(0, 10, 0, 6000), w * L / 6, w * L / 3, w * L * L / (9 * std::sqrt(3)),
       -5 * w * L4 / 768 / EI},
      {"point", Point(20000, 2000), P * b / L, P * a / L, P * a * b / L, -P * a * (3 * L * L - 4 * a * a) / 48 / EI},
      {"half", Partial(10, 0, 3000), 3 * w * L / 8, w * L / 8, 9 * w * L * L / 128, -5 * w * L4 / 768 / EI},
      {"moment at the middle", Moment(5e6, 3000), M / L, -M / L, M / 2, 0},
      {"moment at the end", Moment(5e6, 0), M / L, -M / L, M, M * L * L / 16 / EI},
  };
  for (const auto& test : cases) {
    const WAnalysis analysis = TestMember({6000}, {test.load}).Analyze();
    ASSERT_FALSE(analysis.Failed()) << test.name;
    const WAnalysisResults& results = analysis.results[DeadOnly];
    const SpanResults& span = results.spans[0];
    ExpectClose(Reaction(results, 0), test.left, test.name);
    ExpectClose(Reaction(results, 1), test.right, test.name);
    ExpectClose(span.shear.front().value, test.left, test.name);
    ExpectClose(-span.shear.back().value, test.right, test.name);
    ExpectClose(std::abs(Extreme(span, span.maxMoment)), test.moment, test.name);
    EXPECT_EQ(span.deflections[12].x, 3000);
    EXPECT_NEAR(MiddleDeflection(results), test.deflection, 2e-4 * std::abs(test.deflection) + 1e-12) << test.name;
  }
}

TEST_F(Member, CantileversAndFixedEndsAgreeWithClosedFormulas) {
  const double L = 3000, w = 10, P = 20000, L4 = std::pow(L, 4);
  using Type = NodeSupportType;
  const struct {
    const char* name;
    LOAD load;
    Type left, right;
    double leftMoment, rightMoment, middle, leftEnd, rightEnd;  // `middle`, `leftEnd`, `rightEnd`: deflections
  } cases[] = {
      {"cantilever to the right", Uniform(10), Type::Fixed, Type::Free, -w * L * L / 2, 0, 0, 0, -w * L4 / 8 / EI},
      {"cantilever to the left", Point(20000, 0), Type::Free, Type::Fixed, 0, -P * L, 0, -P * L * L * L / 3 / EI, 0},
      {"both ends fixed", Uniform(10), Type::Fixed, Type::Fixed, -w * L * L / 12, -w * L * L / 12, -w * L4 / 384 / EI,
       0, 0},
      {"one end fixed", Uniform(10), Type::Fixed, Type::Roller, -w * L * L / 8, 0, -w * L4 / 192 / EI, 0, 0},
      {"fixed under a point load", Point(20000, 1500), Type::Fixed, Type::Fixed, -P * L / 8, -P * L / 8,
       -P * L * L * L / 192 / EI, 0, 0},
  };
  for (const auto& test : cases) {
    TestMember member({3000}, {test.load});
    member.supports = {test.left, test.right};
    const WAnalysis analysis = member.Analyze();
    const WAnalysisResults& results = analysis.results[DeadOnly];
    ExpectClose(results.spans[0].moments.front().value, test.leftMoment, test.name);
    ExpectClose(results.spans[0].moments.back().value, test.rightMoment, test.name);
    if (test.middle != 0) ExpectClose(MiddleDeflection(results), test.middle, test.name);
    if (test.leftEnd != 0) ExpectClose(EndDeflection(results, 0, true), test.leftEnd, test.name);
    if (test.rightEnd != 0) ExpectClose(EndDeflection(results, 0), test.rightEnd, test.name);
    // Compares the moment that a fixed support resists.
    if (test.left == Type::Fixed) ExpectClose(results.supports[0].appliedMoment, test.leftMoment, test.name);
  }
}

// Three equal spans, of which one end is fixed. The moments at the supports are 11, 8 and 9 / 104 w L², the last one at
// the fixed end.
TEST_F(Member, ContinuousBeamsMayBeFixedAtEitherEnd) {
  using Type = NodeSupportType;
  TestMember member({3000, 3000, 3000}, {Uniform(10)});
  const double unit = -10 * 3000.0 * 3000 / 104;
  member.supports = {Type::Pinned, Type::Roller, Type::Roller, Type::Fixed};
  const WAnalysis right = member.Analyze();
  const std::vector<SpanResults>& spans = right.results[DeadOnly].spans;
  ExpectClose(spans[0].moments.back().value, 11 * unit, "second support");
  ExpectClose(spans[1].moments.back().value, 8 * unit, "third support");
  ExpectClose(spans[2].moments.back().value, 9 * unit, "fixed end");
  member.supports = {Type::Fixed, Type::Roller, Type::Roller, Type::Roller};
  ExpectClose(member.Analyze().results[DeadOnly].spans[0].moments.front().value, 9 * unit, "fixed at the left");
}

TEST_F(Member, SupportMomentsNameTheirCombination) {
  TestMember member({4000}, {Partial(10, 0, 4000)});
  EXPECT_EQ(member.Analyze().CriticalSupportMomentCombination(0, MomentExtreme::LargestMagnitude), -1);
  member.supports = {NodeSupportType::Fixed, NodeSupportType::Fixed};
  const WAnalysis analysis = member.Analyze();
  ExpectClose(analysis.ExtremeSupportMoment(0, MomentExtreme::Smallest), -10 * 4000 * 4000 / 12.0, "w L²/12");
  EXPECT_EQ(analysis.ExtremeSupportMoment(0, MomentExtreme::Largest), 0);
  EXPECT_EQ(analysis.CriticalSupportMomentCombination(1, MomentExtreme::Largest), DeadOnly);
  EXPECT_FALSE(analysis.PointLoadsAtSupports());
}

TEST_F(Member, LoadsOnOverhangsBendTheirBackSpans) {
  // A back span has a loaded overhang at one end or both. The moment at the support is w a²/2.
  const double a = 1000, L = 4000, w = 10;
  TestMember member({1000, 4000, 1000}, {Partial(10, 0, 1000), Partial(10, 5000, 6000)});
  member.beam.cantilevers = Cantilevers::Both;
  const WAnalysis analysis = member.Analyze();
  const WAnalysisResults& results = analysis.results[DeadOnly];
  ExpectClose(MomentAt(results, 1, 2000), -w * a * a / 2, "constant moment");
  ExpectClose(Reaction(results, 1), w * a, "reaction");
  ExpectClose(MiddleDeflection(results, 1), w * a * a / 2 * L * L / 8 / EI, "the back span rises");
  const double tip = -w * std::pow(a, 4) / 8 / EI - w * a * a / 2 * L / 2 / EI * a;
  ExpectClose(EndDeflection(results, 0, true), tip, "left end");
  ExpectClose(EndDeflection(results, 2), tip, "right end");
  EXPECT_EQ(results.supports[0].reaction, 0);
}

TEST_F(Member, ShearDeformationAddsToTheDeflection) {
  const double L = 3000, w = 10, stiffness = 2e12, GA = 5e6;
  TestMember member({3000}, {Uniform(10)});
  member.bendingStiffness = static_cast<float>(stiffness);
  member.shearStiffness = static_cast<float>(GA);
  const double truth = -5 * w * std::pow(L, 4) / 384 / stiffness - w * L * L / 8 / GA;
  const WAnalysis simple = member.Analyze();
  // The analysis computes deflections with a reference stiffness. They are converted to
  // the bending stiffness EI of this section.
  ExpectClose(MiddleDeflection(simple.results[DeadOnly]) * simple.spanStiffness[0][12] / stiffness, truth, "simple");

  // Two equal spans: shear deformation reduces the reaction of the middle support.
  const double phi = 12 * stiffness / GA / L / L;
  member.beam.spanCount = 2;
  member.beam.locations[2] = 6000;
  const WAnalysis two = member.Analyze();
  const double middle = -w * L * L / 8 / (1 + phi / 4);
  ExpectClose(two.results[DeadOnly].spans[0].moments.back().value, middle, "two spans");
}

TEST_F(Member, SlopedMembersHaveEachLoadInItsDirection) {
  const double c = std::cos(30 * M_PI / 180), L = 6000, w = 10, P = 20000;
  const double along = L / c;
  const struct {
    const char* name;
    LOAD load;
    double across;  // component perpendicular to the member: load per length, or force
    double reaction;
  } cases[] = {
      {"dead loads go with the slope", Uniform(10), w * c, w * along / 2},
      {"live loads with the plan", Uniform(10, LoadCode::Live), w * c * c, w * L / 2},
      {"wind stands on the member", Uniform(10, LoadCode::Wind), w, w * L / 2},
      {"a force hangs down", Point(20000, 3000), P * c, P / 2},
  };
  for (const auto& test : cases) {
    TestMember member({6000}, {test.load});
    member.beam.slopeAngle = 30;
    member.options.ignoreAllFactors = true;
    const WAnalysis analysis = member.Analyze();
    const WAnalysisResults* results = nullptr;  // those of the first combination that contains the load
    for (const WAnalysisResults& each : analysis.results) {
      if (!results && each.supports[0].reaction > 0) results = &each;
    }
    ASSERT_NE(results, nullptr) << test.name;
    const bool force = test.load.distribution == LoadCode::Point;
    const double moment = force ? test.across * along / 4 : test.across * along * along / 8;
    const double deflection =
        force ? test.across * std::pow(along, 3) / 48 : 5 * test.across * std::pow(along, 4) / 384;
    ExpectClose(results->supports[0].reaction, test.reaction, test.name);
    ExpectClose(Extreme(results->spans[0], results->spans[0].maxPositive), moment, test.name);
    ExpectClose(MiddleDeflection(*results), -deflection / EI, test.name);
    ExpectClose(results->spans[0].shear.back().x, along, test.name);
  }
}

// In the US, this load code means storage. In Canada it means soil, whose load is given along the slope.
TEST(SlopedMembers, StorageIsALiveLoadInTheUS) {
  const auto getReaction = [](REGION region, int type) {
    const RegionScope scope(region);
    TestMember rafter({6000}, {Uniform(10, type)});
    rafter.beam.slopeAngle = 40;
    rafter.options.standard = region == REGION::USA ? OXRDesignCode::TQR : OXRDesignCode::CSA;
    rafter.options.ignoreAllFactors = true;
    return rafter.Analyze().supports[0].maximum;
  };
  ExpectClose(getReaction(REGION::USA, LoadCode::StorageOrSoil), 30000, "storage");
  ExpectClose(getReaction(REGION::Canada, LoadCode::StorageOrSoil), 30000 / std::cos(40 * M_PI / 180), "soil");
}

// The reactions are the same as for a horizontal member, since supports need not resist a thrust.
TEST_F(Member, VerticalLoadsOnASlopeHaveTheReactionsOfALevelBeam) {
  TestMember rafter({3000, 3000}, {Uniform(10, LoadCode::Live)});
  rafter.beam.slopeAngle = 45;
  rafter.options.ignoreAllFactors = true;
  ExpectClose(rafter.Analyze().supports[1].maximum, 1.25 * 10 * 3000, "5/4 w L");
}

double Simpson(const std::function<double(double)>& f, double from, double to, int parts = 2000) {
  double sum = f(from) + f(to);
  for (int i = 1; i < parts; ++i) sum += f(from + (to - from) * i / parts) * (i % 2 == 1 ? 4 : 2);
  return sum * (to - from) / parts / 3;
}

TEST_F(Member, TaperedMembersHaveTheStiffnessOfEachSection) {
  const double L = 6000, w = 10;
  TestMember member({6000}, {Uniform(10)});
  member.taper = {{0, 1}, {0.25f, 5}, {1, 2}};
  const auto stiffness = [&](double x) { return EI * (x < 1500 ? 1 + 4 * x / 1500 : 5 - 3 * (x - 1500) / 4500); };
  // Expected deflection in the middle, by the method of virtual work: from the moments of the load
  // and those of a unit force in the middle.
  const double truth =
      Simpson([&](double x) { return w * x * (L - x) / 2 * std::min(x, L - x) / 2 / stiffness(x); }, 0, L);
  const WAnalysis simple = member.Analyze();
  ExpectClose(MiddleDeflection(simple.results[DeadOnly]), -truth, "simple beam");

  // With two spans, the reaction of the middle support is the force that reverses
  // the deflection of a single long span there.
  member.beam.spanCount = 2;
  member.beam.locations[1] = 3000;
  member.beam.locations[2] = 6000;
  const double unit = Simpson([&](double x) { return std::pow(std::min(x, L - x) / 2, 2) / stiffness(x); }, 0, L);
  ExpectClose(Reaction(member.Analyze().results[DeadOnly], 1), truth / unit, "two spans");
}

// Support moments from the three-moment equation. The input is the moment of each span as a simple beam.
struct ThreeMoments {
  std::vector<double> spans;
  std::vector<std::function<double(double)>> simple;  // moment of the loads on a span as a simple beam
  double left = 0, right = 0;                         // moments at the first and the last support

  std::vector<double> Solve() const {
    const int n = static_cast<int>(spans.size());
    std::vector<double> moments(n + 1, 0), diagonal(n + 1, 1), upper(n + 1, 0), rest(n + 1, 0);
    rest[0] = left;
    rest[n] = right;
    std::vector<double> lower(n + 1, 0);
    for (int i = 1; i < n; ++i) {
      const double a = spans[i - 1], b = spans[i];
      lower[i] = a;
      diagonal[i] = 2 * (a + b);
      upper[i] = b;
      rest[i] = -6 / a * Simpson([&](double x) { return simple[i - 1](x) * x; }, 0, a) -
                6 / b * Simpson([&](double x) { return simple[i](x) * (b - x); }, 0, b);
    }
    for (int i = 1; i <= n; ++i) {
      const double factor = lower[i] / diagonal[i - 1];
      diagonal[i] -= factor * upper[i - 1];
      rest[i] -= factor * rest[i - 1];
    }
    for (int i = n; i >= 0; --i) moments[i] = (rest[i] - (i < n ? upper[i] * moments[i + 1] : 0)) / diagonal[i];
    return moments;
  }
};

TEST_F(Member, ContinuousBeamsFollowTheThreeMomentEquation) {
  std::mt19937 random(7);
  std::uniform_real_distribution<double> length(1500, 7000), part(0, 1), force(2000, 30000);
  for (int spanCount = 1; spanCount <= 6; ++spanCount) {
    for (int kind = 0; kind < 4; ++kind) {  // uniform, partial, triangular, point loads
      ThreeMoments truth;
      TestMember member({});
      member.beam.spanCount = spanCount;
      double start = 0;
      for (int i = 0; i < spanCount; ++i) {
        const double L = kind == 0 ? 4000 : std::round(length(random));
        member.beam.locations[i + 1] = static_cast<float>(start + L);
        truth.spans.push_back(L);
        const double w = std::round(force(random) / 1000), a = std::round(L * part(random) * 0.5);
        const double b = kind == 0 ? L : std::round(a + (L - a) * (0.2 + 0.8 * part(random)));
        const double from = kind == 0 ? 0 : a;
        if (kind == 3) {
          const double P = w * 1000, x = a + 1;
          member.loads.push_back(Point(static_cast<float>(P), static_cast<float>(start + x)));
          truth.simple.push_back([=](double at) { return at < x ? P * (L - x) / L * at : P * x / L * (L - at); });
        } else {
          const double w1 = kind == 2 ? 0 : w, slope = (w - w1) / (b - from);
          member.loads.push_back(Trapezoid(static_cast<float>(w1), static_cast<float>(w),
                                           static_cast<float>(start + from), static_cast<float>(start + b)));
          const double total = (w1 + w) / 2 * (b - from);
          const double centre = from + (b - from) * (w1 + 2 * w) / (3 * (w1 + w));
          const double left = total * (L - centre) / L;
          truth.simple.push_back([=](double at) {
            const double t = std::clamp(at, from, b) - from;
            const double loaded = w1 * t + slope * t * t / 2, moment = w1 * t * t / 2 + slope * t * t * t / 6;
            return left * at - moment - loaded * (std::max(at, b) - b);
          });
        }
        start += L;
      }
      const WAnalysis analysis = member.Analyze();
      ASSERT_FALSE(analysis.Failed());
      const WAnalysisResults& results = analysis.results[DeadOnly];
      const std::vector<double> moments = truth.Solve();
      const std::string what = std::to_string(spanCount) + " spans, loads " + std::to_string(kind);
      for (int i = 0; i < spanCount; ++i) {
        const SpanResults& span = results.spans[i];
        const double L = truth.spans[i], scale = std::abs(truth.simple[i](L / 2)) * 1e-3;
        EXPECT_NEAR(span.moments.front().value, moments[i], scale) << what;
        EXPECT_NEAR(span.moments.back().value, moments[i + 1], scale) << what;
        double largest = 0;
        for (int x = 0; x <= L; ++x) {
          largest = std::max(largest, truth.simple[i](x) + moments[i] + (moments[i + 1] - moments[i]) * x / L);
        }
        EXPECT_NEAR(Extreme(span, span.maxPositive), largest, scale) << what;
      }
    }
  }
}

TEST_F(Member, OpeningsReduceStiffnessIfTheSettingsSaySo) {
  LOAD small = Point(100, 1000, LoadCode::WebHole), large = Point(150, 2000, LoadCode::WebHole);
  small.distribution = large.distribution = LoadCode::RoundOpening;
  TestMember member({3000}, {Uniform(10), small, large});
  const float whole = MiddleDeflection(member.Analyze().results[DeadOnly]);
  member.reduceStiffnessAtOpenings = true;
  const WAnalysis reduced = member.Analyze();
  ExpectClose(MiddleDeflection(reduced.results[DeadOnly]), whole / 0.84, "1 - 2 x 1.6 x 150 / 3000");
  member.loads.back().startMagnitude = 1000;
  const WAnalysis gone = member.Analyze();
  EXPECT_TRUE(gone.Failed());
  EXPECT_TRUE(gone.results.empty());
}

TEST_F(Member, ColumnsHaveAxialForces) {
  LOAD axial;
  axial.distribution = LoadCode::Axial;
  axial.startMagnitude = 50000;
  TestMember member({3000}, {axial});
  member.usage = Usage::Column;
  member.selfWeight = 1;
  const WAnalysis centric = member.Analyze();
  EXPECT_EQ(centric.results[DeadOnly].axialForce, -50000);
  EXPECT_EQ(centric.results[0].axialForce, -3000);
  EXPECT_EQ(centric.axial.maximum, 50000 * (member.procedure == DesignProcedure::LRFD ? 1.4f : 1));
  EXPECT_TRUE(centric.axialLoadPresent);
  EXPECT_FALSE(centric.bendingLoadPresent);

  member.loads[0].eccentricity = 20;
  const WAnalysis eccentric = member.Analyze();
  EXPECT_TRUE(eccentric.bendingLoadPresent);
  EXPECT_EQ(eccentric.results[DeadOnly].eccentricity, 20);
  ExpectClose(eccentric.results[DeadOnly].spans[0].moments.back().value, 50000 * 20, "moment at the top");
  EXPECT_EQ(eccentric.results[0].spans[0].moments.back().value, 0);
}

// Live loads that press on a column and others that lift it may act separately. The greater of them counts.
TEST_F(Member, OppositeAxialLoadsDoNotRelieveEachOther) {
  for (const float lifting : {-20000.0f, -80000.0f}) {
    TestMember member({3000}, {Uniform(50000, LoadCode::Live), Uniform(lifting, LoadCode::Live)});
    for (LOAD& load : member.loads) load.distribution = LoadCode::Axial;
    member.usage = Usage::Column;
    EXPECT_EQ(member.Analyze().axial.byLoadType[static_cast<size_t>(WMemberLoadType::Live)],
              lifting < -50000 ? lifting : 50000);
  }
}

TEST_F(Member, FreedCurvesAreMadeAgainUnlessTheyWereEdited) {
  const WAnalysis analysis = TestMember({3000, 4000}, {Uniform(10)}).Analyze();
  WAnalysisResults dead = analysis.results[DeadOnly];
  const float middle = MiddleDeflection(dead, 1);
  dead.spans.Forget();
  EXPECT_EQ(MiddleDeflection(dead, 1), middle);
  dead.spans[0].deflections[12].value = 2;
  dead.spans.Forget();
  EXPECT_EQ(MiddleDeflection(dead, 0), 2);
  EXPECT_EQ(MiddleDeflection(dead, 1), middle);
}

TEST_F(Member, EditedTextsStayAloneInTheirCombination) {
  WAnalysis analysis = TestMember({3000}, {Uniform(10)}).Analyze();
  const WAnalysisResults copy = analysis.results[DeadOnly];
  analysis.results[DeadOnly].texts.Edit().name = "edited";
  EXPECT_EQ(analysis.results[DeadOnly].texts->name, "edited");
  EXPECT_EQ(copy.texts->name, "D only");
}

TEST_F(Member, ImpossibleMembersAreRefusedWithAReason) {
  TestMember good({3000, 3000}, {Uniform(10)});
  const auto reason = [&](const std::function<void(TestMember&)>& change) {
    TestMember member = good;
    change(member);
    const WAnalysis analysis = member.Analyze();
    EXPECT_EQ(analysis.Failed(), analysis.results.empty());
    return analysis.errors.empty() ? std::string() : analysis.errors[0].text;
  };
  EXPECT_EQ(reason([](TestMember&) {}), "");
  EXPECT_EQ(reason([](TestMember& m) { m.beam.locations[2] = m.beam.locations[1]; }),
            "Warning: the length of a span between two supports is  0.00\n for member: B1");
  EXPECT_NE(reason([](TestMember& m) { m.supports = {NodeSupportType::Free, NodeSupportType::Pinned, {}}; }), "");
  EXPECT_NE(reason([](TestMember& m) { m.supports.assign(2, NodeSupportType::Pinned); }), "");
  EXPECT_NE(reason([](TestMember& m) { m.beam.spanCount = 0; }), "");
  EXPECT_EQ(reason([](TestMember& m) { m.loads.push_back(Point(100, 7000)); }), "Load  lies outside member B1.");
  EXPECT_NE(reason([](TestMember& m) { m.loads.push_back(Partial(100, 2000, 1000)); }), "");
  EXPECT_NE(reason([](TestMember& m) { m.loads.push_back(Point(3e38f, 1000)); }), "");
  EXPECT_NE(reason([](TestMember& m) { m.loads.push_back(Point(NAN, 1000)); }), "");
  EXPECT_NE(reason([](TestMember& m) { m.loads.push_back(Uniform(10, 1234)); }), "");
  EXPECT_NE(reason([](TestMember& m) { m.taper = {{0, 1}, {1, 0}}; }), "");
  EXPECT_EQ(reason([](TestMember& m) { m.loads.push_back(Partial(100, 1000, 1000)); }), "");
}
}  // namespace
