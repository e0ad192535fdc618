// Tests joists whose depth changes along the span. Their results are compared with statics, and with deflections from
// unit loads. The properties of their sections are linear in the depth.
#include <cmath>

#include "member/checks/openings/WebHoles.h"
#include "member/results/WDesign.h"
#include "tests/member/FirmJoists.h"
#include "tests/member/design/WholeMember.h"

namespace {

// Properties of a section with the depth d, in pounds and inches.
double Mr(double d) {
  return 6000 * d;
}
double Vr(double d) {
  return 130 * d;
}
double EI(double d) {
  return 50e6 * (d - 6);
}
double K(double d) {
  return 0.5 * d;
}
double Weight(double d) {
  return 0.1 + 0.01 * d;
}
constexpr double Length = 240, Dead = 3, Live = 7;

struct Shape {
  float left, ridge, ridgeAt, right;  // `ridge` 0: the depth changes evenly from left to right

  double At(double x) const {
    if (ridge == 0) return left + (right - left) * x / Length;
    return x < ridgeAt ? left + (ridge - left) * x / ridgeAt
                       : ridge + (right - ridge) * (x - ridgeAt) / (Length - ridgeAt);
  }
};

struct ByHand {
  double bending = 0, shear = 0, liveDeflection = 0, leftReaction = 0, listedMr = 0;

  // Calculates the forces in a simple span. `onDead` and `onLive` are the load factors.
  ByHand(const Shape& shape, double onDead, double onLive) {
    constexpr int parts = 480;
    constexpr double h = Length / parts;
    const auto load = [&](double x) { return onDead * (Dead + Weight(shape.At(x))) + onLive * Live; };
    for (double x = h / 2; x < Length; x += h) leftReaction += load(x) * h * (1 - x / Length);
    double V = leftReaction, M = 0;
    for (double x = 0; x <= Length; x += h) {
      shear = std::max(shear, std::fabs(V) / Vr(shape.At(x)));
      if (M / Mr(shape.At(x)) > bending) bending = M / Mr(shape.At(x)), listedMr = Mr(shape.At(x));
      M += V * h - load(x + h / 2) * h * h / 2;
      V -= load(x + h / 2) * h;
      double deflection = 0;
      for (double s = h / 2; s < Length; s += h) {
        const double v = s < x ? 1 - x / Length : -x / Length, m = s < x ? v * s : x * (1 - s / Length);
        const double d = shape.At(s);
        deflection += Live * h * (s * (Length - s) / 2 * m / EI(d) + (Length / 2 - s) * v * 8 / (K(d) * 1e6));
      }
      liveDeflection = std::max(liveDeflection, deflection);
    }
  }
};

class TaperedJoists : public WholeMember {
 protected:
  explicit TaperedJoists(REGION region = REGION::USA) : WholeMember(region, region == REGION::USA ? 3.5f : 89) {}

  WJoist MakeJoist(const Shape& shape, float length = Length) {
    WJoist joist = IsUSA() ? Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f)
                           : Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f);
    for (SectionEntry& section : const_cast<WidthEntry*>(joist.GetWidthRecord())->sections) {
      const double d = section.d / inch_;
      section.Mr = static_cast<float>(Mr(d)) * pound_ * inch_;
      section.Vr = static_cast<float>(Vr(d)) * pound_;
      section.EI = static_cast<float>(EI(d)) * pound_ * inch_ * inch_;
      section.K = static_cast<float>(K(d)) * pound_;
      section.weightPerLength = static_cast<float>(Weight(d)) * pound_ / inch_;
    }
    JoistRecords(joist).material.productCode = ProductCode::TaperedIJoist;
    joist.data.usage = Usage::RoofJoist;
    joist.data.pitched = shape.ridge > 0;
    joist.data.tapered = !joist.data.pitched;
    joist.data.depth = {shape.left * inch_, shape.right * inch_};
    joist.data.ridgeDepth = shape.ridge * inch_;
    joist.data.ridgeLocation = shape.ridgeAt * inch_;
    Span(joist, {0, length * inch_}, 1);
    Load(joist, WMemberLoadType::Dead, WDistribution::Line, static_cast<float>(Dead) * pound_ / inch_);
    Load(joist, WMemberLoadType::Live, WDistribution::Line, static_cast<float>(Live) * pound_ / inch_);
    return joist;
  }

  void ExpectAsByHand(double onDead, double onLive) {
    for (const Shape& shape : {Shape{9.5f, 0, 0, 16}, Shape{15, 0, 0, 10.25f}, Shape{11, 16, 84, 9.5f}}) {
      SCOPED_TRACE(shape.left);
      WJoist joist = MakeJoist(shape);
      ASSERT_NO_FATAL_FAILURE(Design(joist));
      const MemberDesignData& found = *joist.data.product.GetDesignResults(WDesignResults::Governing);
      const ByHand hand(shape, onDead, onLive);
      EXPECT_NEAR(found.bending.sign[0].ratio, hand.bending, 0.001);
      EXPECT_NEAR(found.shear.ratio, hand.shear, 0.001);
      EXPECT_NEAR(-found.deflection.worst[LiveDeflection].value / inch_ / hand.liveDeflection, 1, 0.002);
      EXPECT_NEAR(found.reference.MomentResistance(0) / pound_ / inch_ / hand.listedMr, 1, 0.006);
      EXPECT_NEAR(found.reference.shearResistance / pound_, Vr(std::min(shape.left, shape.right)), 0.5);
    }
  }

  const MemberDesignData& Check(WJoist& joist) {
    Design(joist);
    if (HasFatalFailure()) throw SuiteError("no design");
    return *joist.data.product.GetDesignResults(WDesignResults::Governing);
  }

  std::string DesignRefusal(WJoist joist) {
    MErrorArray log;
    return DesignMember(joist, settings_, log) == DesignOutcome::Refused ? (*log.begin())->GetErrorText() : "";
  }

  const float inch_ = ToInternalLength(1, Imperial, Scale::Inch), pound_ = ToInternalForce(1, Imperial, Scale::Pound);
};

class CanadianTaperedJoists : public TaperedJoists {
 protected:
  CanadianTaperedJoists() : TaperedJoists(REGION::Canada) {}
};

TEST_F(TaperedJoists, EveryPointIsCheckedWithItsOwnSection) {
  UseEditionOf(JoistFirm::Ostrevin);
  ExpectAsByHand(1, 1);
}

TEST_F(CanadianTaperedJoists, EveryPointIsCheckedWithItsOwnSection) {
  UseEditionOf(JoistFirm::Ostrevin);
  ExpectAsByHand(1.25, 1.5);
}

// The expected moments were calculated with the force method. An end bearing resists 45.876 d sqrt(3.5) +
// 723.4 lb. The inner bearing resists 1.7 times what an end would resist on half the length. The depths d
// at the supports are 9.5, 12.39 and 16 in.
TEST_F(TaperedJoists, MomentsOfTwoSpansFollowTheirStiffness) {
  UseEditionOf(JoistFirm::Ostrevin);
  WJoist joist = MakeJoist({9.5f, 0, 0, 16}, 360);
  Span(joist, {0, 160, 360}, 2);
  for (const auto& support : joist.data.supportingMembers) support->support.webStiffeners = WebStiffeners::None;
  const MemberDesignData& found = Check(joist);
  EXPECT_NEAR(found.bending.sign[0].ratio, 0.3815f, 0.001f);
  EXPECT_NEAR(found.bending.sign[1].ratio, 0.5362f, 0.001f);
  EXPECT_NEAR(found.shear.ratio, 0.7592f, 0.001f);
  EXPECT_NEAR(found.deflection.worst[LiveDeflection].value, -0.2261f, 0.0005f);
  const float capacities[] = {1538.8f, 2507.9f, 2096.6f};
  for (int i = 0; i < 3; ++i) EXPECT_NEAR(found.bearing.supports[i].capacity, capacities[i], 0.5f) << i;

  // A truss on pins has no shear constant, so that it only bends. It is weaker over the support.
  MakeOpenWeb(joist, ProductCode::PinnedTapered);
  WJoist truss = MakeJoist({9.5f, 0, 0, 16}, 360);
  Span(truss, {0, 160, 360}, 2);
  JoistRecords(truss).material.productCode = ProductCode::PinnedTapered;
  for (SectionEntry& section : const_cast<WidthEntry*>(truss.GetWidthRecord())->sections)
    section.K = 0, section.pinShear = 1500, section.chordBearing = 3;
  EXPECT_NEAR(Check(truss).bending.sign[0].ratio, 0.3739f, 0.001f);
  EXPECT_NEAR(Check(truss).bending.sign[1].ratio, 0.5573f * 1.35f, 0.001f);
  EXPECT_NEAR(Check(truss).deflection.worst[LiveDeflection].value, -0.1794f, 0.0005f);
}

// The joist has a span of 200 in, with a load of 900 lb at 150 in, and a cantilever of 40 in. The
// expected values were calculated with unit loads.
TEST_F(TaperedJoists, TwoPliesWithACantileverAndAPointLoad) {
  UseEditionOf(JoistFirm::Ostrevin);
  WJoist joist = MakeJoist({11, 16, 84, 9.5f});
  Span(joist, {0, 200, 240}, 2, Cantilevers::Last);
  joist.data.plies = {2, 2};
  joist.data.builtUpFastener = BuiltUpFastener::Nailed;
  joist.data.loadSharing = LoadSharing::None;
  Load(joist, WMemberLoadType::Live, WDistribution::Point, 900)->SetStart(151.75f);
  const MemberDesignData& found = Check(joist);
  EXPECT_NEAR(found.bending.sign[0].ratio, 0.4251f, 0.001f);
  EXPECT_NEAR(found.bending.sign[1].ratio, 0.0620f, 0.001f);
  EXPECT_NEAR(found.shear.ratio, 0.6073f, 0.001f);
  EXPECT_NEAR(found.deflection.interior.kind[LiveDeflection].value, -0.3190f, 0.0005f);
  EXPECT_NEAR(found.deflection.cantilever.kind[LiveDeflection].value, 0.1910f, 0.0005f);
}

// A hole of 4 in is 60 in from the shallow end of the joist. At the edge that is nearer to this end, the depth d is
// 11.071 in, and the shear resistance is Vr (1 - 4 / (d - 1.75)) = 821.6 lb.
TEST_F(TaperedJoists, AHoleIsCheckedAtItsShallowerEdge) {
  UseEditionOf(JoistFirm::Ostrevin);
  for (const auto& [shape, x] : {std::pair(Shape{9.5f, 0, 0, 16}, 60.0f), {Shape{16, 0, 0, 9.5f}, 180}}) {
    WJoist joist = MakeJoist(shape);
    Load(joist, WMemberLoadType::WebHole, WDistribution::RoundOpening, 4)->SetStart(x + 1.75f);
    EXPECT_NEAR(Check(joist).webHoles.holes.at(0).shear.Governing().resistance, 821.6f, 0.5f);
  }
}

TEST_F(TaperedJoists, WithEqualEndsHaveTheResultsOfAPlainJoist) {
  UseEditionOf(JoistFirm::Ostrevin);
  WJoist tapered = MakeJoist({11.875f, 0, 0, 11.875f});
  tapered.data.slopeAngle = 30;
  tapered.data.spanType = SpanType::Clear;
  WJoist plain = tapered;
  plain.data.tapered = false;
  const MemberDesignData &found = Check(tapered), &expected = Check(plain);
  EXPECT_NEAR(found.bending.sign[0].ratio, expected.bending.sign[0].ratio, 0.0005f);
  EXPECT_NEAR(found.shear.ratio, expected.shear.ratio, 0.0005f);
  EXPECT_NEAR(found.deflection.ratio, expected.deflection.ratio, 0.001f);
  EXPECT_NEAR(found.bearing.supports[1].reaction, expected.bearing.supports[1].reaction, 1);
}

TEST_F(TaperedJoists, ValuesAreInterpolatedForATypedDepth) {
  UseEditionOf(JoistFirm::Ostrevin);
  WJoist joist = MakeJoist({13, 0, 0, 13});
  joist.data.tapered = false;
  ASSERT_NO_FATAL_FAILURE(Design(joist));
  EXPECT_NEAR(joist.data.product.GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio,
              (Dead + Live + Weight(13)) * Length * Length / 8 / Mr(13), 0.001);
  joist.data.depth = {30, 30};
  EXPECT_NE(DesignRefusal(joist).find("range of listed values"), std::string::npos);
}

TEST_F(TaperedJoists, TheRulesForOpeningsUseTheShallowerEdge) {
  UseEditionOf(JoistFirm::Ostrevin);
  const Shape shape{9.5f, 0, 0, 16};
  WJoist joist = MakeJoist(shape);
  WLoad* hole = Load(joist, WMemberLoadType::WebHole, WDistribution::RoundOpening, 4);
  const auto designAt = [&](float x) {
    hole->SetStart(x), hole->SetInitialStart(x), hole->SetInitialEnd(x);
    MErrorArray log;
    EXPECT_EQ(DesignMember(joist, settings_, log), DesignOutcome::Designed);
    const MemberDesignData* found = joist.data.product.GetDesignResults(WDesignResults::Governing);
    return found ? found->webHoles.holes.at(0) : HoleResult();
  };

  // Next to each flange, 1.5 in of the web have to stay free. The form and the design have to use the same limit.
  const float least = 4 + 3 + 2 * joist.GetWidthRecord()->sections.front().flangeThickness;
  const float edge = (least - shape.left) / (shape.right - shape.left) * static_cast<float>(Length);
  for (const auto& [x, text] : {std::pair{edge + 1.5f, 4652}, {edge + 2.5f, 0}}) {
    EXPECT_EQ(designAt(x).brokenRule, text) << x;
    EXPECT_EQ(CheckWebHole(joist, *hole), text) << x;
  }

  GetCustomer().ijoistRuleSet = static_cast<int>(HoleRuleSet::Zelterra);
  hole->SetMemberLoadType(WMemberLoadType::DuctChase);
  hole->SetDistribution(WDistribution::RectangularOpening);
  hole->SetMagnitudes(12, 0);
  const HoleResult chase = designAt(120);
  EXPECT_EQ(chase.brokenRule, 0);
  EXPECT_NEAR(chase.shear.Governing().resistance, 430 - 11.5 * 12, 0.1);
  EXPECT_NEAR(hole->GetMagnitude(WLoadEnd::End), shape.At(114) - (least - 7) - 0.25, 0.01);
}

TEST_F(TaperedJoists, AreRefusedBeyondTheLimitsOfTheirMakers) {
  const auto expect = [&](const WJoist& joist, const char* reason) {
    EXPECT_NE(DesignRefusal(joist).find(reason), std::string::npos) << reason;
  };
  UseEditionOf(JoistFirm::Ulvenar);
  expect(MakeJoist({9, 0, 0, 16}), "range of listed values");
  expect(MakeJoist({10, 30, 120, 10}), "range of listed values");
  expect(MakeJoist({10, 16, 250, 10}), "ridge is beyond");
  expect(MakeJoist({10, 0, 0, 0}), "depths at both ends");
  expect(MakeJoist({10, 0, 0, 16}, 541), "is 45'");
  UseEditionOf(JoistFirm::Ostrevin);
  EXPECT_EQ(DesignRefusal(MakeJoist({10, 0, 0, 16}, 541)), "");
  UseEditionOf(JoistFirm::Morvik);
  expect(MakeJoist({10, 0, 0, 16}), "bearing resistances of tapered");
}

}  // namespace
