// Tests members that lie on their side or were turned.
#include "tests/member/MadeMaterials.h"
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

class Turned : public TestedMember {
 protected:
  using TestedMember::TestedMember;

  // Checks that composite lumber has the same ratios if it was typed as lying flat, and if it was turned by 90 degrees.
  void ExpectFlatLumberToBeWeakHoweverEntered(float thickness, float width) {
    AddMadeMaterial("softer flat", DatabaseType::Beam, "LVL generic", DatabaseType::Beam,
                    [](MaterialDatabase& database) {
                      ChangeEveryGrade(database, [](DatabaseGrade& grade) { grade.records[0].E2 *= 0.7f; });
                    });
    std::array<MemberDesignData, 2> found;
    for (const bool turned : {false, true}) {
      WBeam shelf = BracedBeam(
          Make<WBeam>("softer flat", "LVL", "1.9E generic", turned ? thickness : width, turned ? width : thickness),
          40 * thickness);
      shelf.data.orientationAngle = turned ? 90 : 0;
      Line(shelf, Live, IsCanada() ? 1 : 10);
      found[turned] = Design(shelf);
    }
    EXPECT_NEAR(found[0].bending.sign[0].ratio / found[1].bending.sign[0].ratio, 1, 0.005f);
    EXPECT_NEAR(found[0].shear.ratio / std::max(found[1].shear.ratio, found[1].shear.ratioCombined), 1, 0.005f);
    EXPECT_NEAR(found[0].deflection.ratio / found[1].deflection.ratio, 1, 0.005f);
  }
  // Checks that glulam that was typed as lying flat isn't stronger than the listed section turned by 90 degrees.
  void ExpectFlatGlulamToBeWeakHoweverEntered(const char* species, const char* grade, float width, float depth) {
    std::array<MemberDesignData, 2> found;
    for (const bool turned : {false, true}) {
      WBeam beam =
          BracedBeam(Make<WBeam>("Glulam", species, grade, turned ? width : depth, turned ? depth : width), 20 * width);
      beam.data.orientationAngle = turned ? 90 : 0;
      Line(beam, Live, IsCanada() ? 1 : 10);
      found[turned] = Design(beam);
    }
    for (const auto& [flat, listed] : {std::pair(found[0].bending.sign[0].ratio, found[1].bending.sign[0].ratio),
                                       {found[0].deflection.ratio, found[1].deflection.ratio}}) {
      EXPECT_GT(flat / listed, 0.99f);
      EXPECT_LT(flat / listed, 1.2f);
    }
  }
  // Checks that an oblique purlin deflects as the parts of the load about its two axes make it, over one and two spans.
  void ExpectPurlinToDeflectAboutBothAxes(const char* material, const char* species, const char* grade, float b,
                                          float d) {
    constexpr float angle = 20, radians = 0.349066f;
    for (const int spans : {1, 2}) {
      SCOPED_TRACE(Format("%s, %d spans", material, spans));
      const auto deflect = [&](float turn) {
        WBeam purlin = Make<WBeam>(material, species, grade, b, d);
        Span(purlin, {0, 8 * d, 16 * d}, spans);
        purlin.data.orientationAngle = turn;
        Line(purlin, Live, 1);
        return std::fabs(Design(purlin).deflection.worst[LiveDeflection].value);
      };
      const float both = std::hypot(std::cos(radians) * deflect(0), std::sin(radians) * deflect(90));
      EXPECT_GT(deflect(angle), 0.995f * both);
      EXPECT_LT(deflect(angle), 1.05f * both);
    }
  }
};

struct TurnedInTheUS : Turned {
  TurnedInTheUS() : Turned(REGION::USA) {}
};
struct TurnedInCanada : Turned {
  TurnedInCanada() : Turned(REGION::Canada) {}
};

// The shear strength is 285 psi on edge and 150 psi flat. A typed size of 11.875 x 1.75 in had that on edge.
TEST_F(TurnedInTheUS, CompositeLumberThatIsWiderThanDeepLiesFlat) {
  ExpectFlatLumberToBeWeakHoweverEntered(1.75f, 11.875f);
}

TEST_F(TurnedInCanada, CompositeLumberThatIsWiderThanDeepLiesFlat) {
  ExpectFlatLumberToBeWeakHoweverEntered(44.45f, 301.625f);
}

// Over two spans, shear causes a larger part of the deflection than over one. Composite lumber counted that of one, and
// deflected 18% too little.
TEST_F(TurnedInTheUS, ObliquePurlinsDeflectAboutBothAxes) {
  ExpectPurlinToDeflectAboutBothAxes("LVL generic", "LVL", "1.9E generic", 5.25f, 9.25f);
  ExpectPurlinToDeflectAboutBothAxes("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f);
}

TEST_F(TurnedInCanada, ObliquePurlinsDeflectAboutBothAxes) {
  ExpectPurlinToDeflectAboutBothAxes("LVL generic", "LVL", "1.9E generic", 133.35f, 234.95f);
  ExpectPurlinToDeflectAboutBothAxes("Glulam", "D.Fir-L", "24f-E", 130, 304);
}

// A glulam beam of 6.75 x 24 in that lies flat has 1450 psi in bending in place of 2400 psi. In Canada it has the
// strength of lumber.
TEST_F(TurnedInTheUS, GlulamThatIsTypedOnItsSideLiesFlat) {
  ExpectFlatGlulamToBeWeakHoweverEntered("Western Species", "24F-1.8E", 6.75f, 24);
  ExpectFlatGlulamToBeWeakHoweverEntered("Western Species", "24F-1.8E", 6.75f, 9);  // 8.75 in is a usual width
  ExpectFlatGlulamToBeWeakHoweverEntered("Western Species", "24F-1.8E", 6.75f,
                                         20);  // neither size has whole laminations
}

TEST_F(TurnedInCanada, GlulamThatIsTypedOnItsSideLiesFlat) {
  ExpectFlatGlulamToBeWeakHoweverEntered("D.Fir-L", "24f-E", 130, 380);
  ExpectFlatGlulamToBeWeakHoweverEntered("D.Fir-L", "24f-E", 175, 304);
  ExpectFlatGlulamToBeWeakHoweverEntered("D.Fir-L", "24f-E", 80, 266);  // 265 mm is a usual width
}

// Glulam that lies flat resists shear as lumber: 0.9 x 1.9 x 2/3 x 380 x 80 x KZv 1.7 = 58.9 kN, and 1.1 times as much
// if it was turned, since its laminations then count as a system. The rule for the total load gave it 1.4 times as much
// under a point load near a support. At a notch, ff is 0.5 MPa, as for lumber.
TEST_F(TurnedInCanada, GlulamThatLiesFlatResistsShearAsLumber) {
  settings_.analysis.ManualSelfWeight = true;
  for (const bool turned : {false, true}) {
    SCOPED_TRACE(turned);
    WBeam beam = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", turned ? 80 : 380, turned ? 380 : 80), 800);
    beam.data.orientationAngle = turned ? 90 : 0;
    Load(beam, Live, WDistribution::Point, 20000)->SetStart(44.5f + 160);  // from the end of the beam
    const MemberDesignData found = Design(beam);
    const ShearResults& whole = found.shear;
    EXPECT_EQ(found.bearing.sizeFactor, 1);  // it stands on the edges of its laminations
    EXPECT_NEAR(std::max(whole.ratio, whole.ratioCombined), 24000.0f / (turned ? 64807 : 58915), 0.001f);
    beam.SetEndNotches(15, 89, NotchedEnds::Both, NotchKind::Bottom);
    EXPECT_EQ(Design(beam).shear.notchRule.strength, 0.5f);
  }
}

// A girder that is upside down would resist only the 1850 psi of its top instead of 2400 psi.
TEST_F(TurnedInTheUS, ABeamThatIsUpsideDownIsRefused) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 10);
  for (const float angle : {91.0f, 180.0f, -30.0f}) {
    girder.data.orientationAngle = angle;
    log_.RemoveAll();
    ASSERT_EQ(DesignMember(girder, settings_, log_), DesignOutcome::Refused);
    EXPECT_NE(log_[0]->GetErrorText().find("between 0 and 90"), std::string::npos);
  }
}

// A timber of 7.5 x 5.5 in bears on its wider side until it is turned by more than 45 degrees.
TEST_F(TurnedInTheUS, ATurnedTimberBearsOnTheSideThatLooksDown) {
  for (const auto& [angle, width] : {std::pair{0.0f, 7.5f}, {30.0f, 7.5f}, {60.0f, 5.5f}, {90.0f, 5.5f}}) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 7.5f, 5.5f), 120);
    beam.data.orientationAngle = angle;
    Line(beam, Live, 10);
    EXPECT_FLOAT_EQ(Design(beam).bearing.supports[0].width, width) << angle;
  }
}

// A square purlin that is turned by 60 degrees burns at the bottom and at both sides, and so does its bearing.
TEST_F(TurnedInTheUS, TheBearingOfATurnedTimberBurnsOnBothSides) {
  for (const float angle : {0.0f, 60.0f, 90.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 9.5f, 9.5f), 120);
    beam.data.orientationAngle = angle;
    beam.UpdateFireSides();
    Line(beam, Live, 10);
    Burn(beam, 3, 60);
    const BearingResults::Support bearing = Design(beam).bearing.supports[0];
    EXPECT_NEAR(bearing.fire.width, 9.5f - 2 * 2.25f, 0.001f) << angle;
  }
}

}  // namespace
