// Tests how far columns, posts and braced members buckle.
#include "tests/member/MadeMaterials.h"
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using ColumnsInTheUS = TestedInTheUS;
using ColumnsInCanada = TestedInCanada;

// Braces at the top of this column prevent buckling in one direction only. In the other direction, the next
// brace is a storey higher: le/b = 192 / 5.5.
TEST_F(ColumnsInTheUS, BracesMayBeFartherApartThanAColumnIsHigh) {
  WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
  Span(post, {0, 96}, 1);
  post.column->widthLateralSupport = 192;
  Axial(post, Live, 10000);
  EXPECT_NEAR(Design(post).axial.stabilityFactor, 0.354f, 0.002f);  // FcE = 0.822 x 584 500 / 34.9² = 394 psi
}

// Short plies that buckle separately resist more axial force than the whole column does, but they bend more. A dry
// column with such plies once had a worse ratio than a wet one.
TEST_F(ColumnsInTheUS, ABuiltUpColumnIsNoStrongerWhenWet) {
  const auto ratio = [&](bool dry) {
    WColumn post = Make<WColumn>("Built-up", "Hem-Fir", "Utility", 1.5f, 2.5f, 3);
    Span(post, {0, 75}, 1);
    post.column->loadedFace = LoadedFace::Depth;
    post.column->widthLateralSupport = 24;
    post.data.dryService[0] = dry;
    Axial(post, Dead, 664);
    post.SetAxialLoadEccentricity(0.22f);
    return Design(post).combined.ratioEccentric;
  };
  EXPECT_GT(ratio(true), 0.1f);
  EXPECT_GE(ratio(false), ratio(true));
}

// Only plies that are fastened together resist lateral buckling as one wide section.
TEST_F(ColumnsInTheUS, UnconnectedPliesBuckleSidewaysSeparately) {
  const auto bend = [&](BuiltUpFastener fastener, bool onePly) {
    settings_.gravity.BuiltupSinglePlyKL = onePly;
    WColumn post = Make<WColumn>("Built-up", "S-P-F", "No.2", 1.5f, 9.25f, 3);
    Span(post, {0, 120}, 1);
    post.data.builtUpFastener = fastener;
    Line(post, Wind, 20);
    return Design(post).bending.sign[0].ratio;
  };
  using enum BuiltUpFastener;
  EXPECT_GT(bend(Nailed, true), 1.5f * bend(Nailed, false));
  EXPECT_EQ(bend(NotConnected, false), bend(Nailed, true));
}

// TQR 15.3.1: plies of a column that are thinner than 1-1/2 in count as not fastened.
TEST_F(ColumnsInTheUS, ThinPliesOfAColumnBuckleSidewaysSeparately) {
  settings_.gravity.BuiltupSinglePlyKL = false;
  const auto bend = [&](BuiltUpFastener fastener) {
    WColumn post = Make<WColumn>("LVL generic", "LVL", "1.9E generic", 1.25f, 9.5f, 3);
    Span(post, {0, 192}, 1);
    post.column->widthLateralSupport = 48;
    post.data.builtUpFastener = fastener;
    Line(post, Wind, 20);
    return Design(post).bending.sign[0].ratio;
  };
  EXPECT_GT(bend(BuiltUpFastener::Nailed), 0.1f);
  EXPECT_EQ(bend(BuiltUpFastener::Nailed), bend(BuiltUpFastener::NotConnected));
}

// The bending strength Fby is 1600 psi for three laminations and 1300 psi for two. The user has to type the size for
// two laminations, since no listed section has so few.
TEST_F(ColumnsInTheUS, AGlulamPostOfTwoLaminationsHasALowerStrength) {
  std::vector<float> strengths;
  for (const float depth : {4.5f, 3.0f}) {
    WColumn post = Make<WColumn>("Glulam axial", "Western Species", "2 DF", 5.125f, depth);
    Span(post, {0, 60}, 1);
    post.column->loadedFace = LoadedFace::Depth;
    post.column->widthLateralSupport = post.column->depthLateralSupport = LateralSupport::Continuous;
    Axial(post, Live, 1000);
    Line(post, Live, 10);
    strengths.push_back(Design(post).combined.bendingStrength);
  }
  EXPECT_NEAR(strengths[0], 1600 * 1.099f, 5);
  EXPECT_LE(strengths[1], 1300 * 1.099f);
  EXPECT_GE(strengths[1], 1250 * 1.099f);
}

// Seven laminations are 10.5 in, which is near the usual width of 10.75 in. Such a post still stands upright, and
// doesn't have the lower strength of two or three laminations.
TEST_F(ColumnsInTheUS, AGlulamPostOfSevenLaminationsStandsUpright) {
  std::vector<float> strengths;
  for (const float depth : {10.5f, 12.0f}) {
    WColumn post = Make<WColumn>("Glulam axial", "Western Species", "2 DF", 3.5f, depth);
    Span(post, {0, 60}, 1);
    post.column->widthLateralSupport = post.column->depthLateralSupport = LateralSupport::Continuous;
    Axial(post, Live, 1000);
    Line(post, Live, 10);
    strengths.push_back(Design(post).combined.compressionStrength);
  }
  EXPECT_GT(strengths[0], 0);
  EXPECT_NEAR(strengths[0], strengths[1], 1);
}

// Glulam of 20f-E resists 25.6 MPa if one face is in tension, and 19.2 MPa if the other one is. The usual eccentricity
// may be towards either face, so the design has to use the lower strength.
TEST_F(ColumnsInCanada, TheUsualEccentricityBendsAGlulamColumnTowardsItsWeakerFace) {
  const auto findRatio = [&](float eccentricity, bool automatic) {
    WColumn column = Make<WColumn>("Glulam", "Spruce-Pine", "20f-E", 175, 266);
    Span(column, {0, 2000}, 1);
    Axial(column, Dead, 200000);
    column.SetAxialLoadEccentricity(eccentricity);
    if (automatic) column.SetAxialLoadAutoFlags(true, settings_.gravity);
    Design(column);
    const MemberDesignData& found = *column.GetDesignResults(WDesignResults::Governing);
    return std::max(found.bending.sign[0].ratio, found.bending.sign[1].ratio);
  };
  const float e = 266 * settings_.gravity.DefaultEccentricity,
              weaker = std::max(findRatio(e, false), findRatio(-e, false));
  EXPECT_NEAR(weaker / std::min(findRatio(e, false), findRatio(-e, false)), 25.6f / 19.2f, 0.01f);
  EXPECT_NEAR(findRatio(0, true), weaker, 0.001f);
}

TEST_F(ColumnsInTheUS, BracesOnASlopeAreFartherApartThanInPlan) {
  WBeam rafter = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  rafter.data.slopeAngle = 45;
  Span(rafter, {0, 192}, 1);
  rafter.beam->topLateralSupport = 96;
  Line(rafter, Live, 5);
  EXPECT_NEAR(Design(rafter).bending.sign[0].unsupportedLength, 135.8f, 0.1f);
}

TEST_F(ColumnsInTheUS, AMomentAtTheEndOfAColumnBendsIt) {
  for (const float at : {0.0f, 60.0f, 120.0f}) {
    WColumn column = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
    Span(column, {0, 120}, 1);
    Axial(column, Dead, 1000);
    Load(column, Dead, WDistribution::Moment, 20000)->SetStart(at);
    const BendingResults bending = Design(column).bending;
    EXPECT_NEAR(std::max(bending.sign[0].moment, -bending.sign[1].moment), at == 60 ? 10000 : 20000, 1) << at;
  }
}

// A user's own database may lack the modulus for buckling, E05. The design may not find the member more stable then.
TEST_F(ColumnsInCanada, LumberWithoutABucklingModulusIsNoMoreStable) {
  const struct {
    const char *material, *own, *species, *grade;
    float b, d;
  } kinds[] = {{"Lumber-soft", "lumber", "D.Fir-L", "No.3/Stud", 89, 89},
               {"Timber-soft", "timber", "D.Fir-L", "No.1", 140, 140},
               {"MSR", "graded", "S-P-F", "M-10", 38, 89}};
  for (const auto& [material, own, species, grade, b, d] : kinds) {
    AddMadeMaterial(own, DatabaseType::Column, material, DatabaseType::Column, [](MaterialDatabase& database) {
      ChangeEveryGrade(database, [](DatabaseGrade& each) {
        for (DBGrade& values : each.records) values.E05 = 0;
      });
    });
    std::array<float, 2> ratios{};
    for (const int open : {0, 1}) {
      auto post = Make<WColumn>(open ? own : material, species, grade, b, d);
      Span(post, {0, 30 * b}, 1);
      Axial(post, Live, 5000);
      ratios[open] = Design(post).axial.ratio;
    }
    EXPECT_GT(ratios[0], 0.01f);
    EXPECT_GE(ratios[1], 0.999f * ratios[0]) << material;
  }
}

}  // namespace
