// Glulam with openings and joists with holes, compared with calculations by hand.
#include "common/edition/EditionTable.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/openings/HoleStrength.h"
#include "member/checks/openings/WebHoles.h"
#include "member/design/tables/WebHoleTable.h"
#include "member/results/WDesign.h"
#include "tests/member/design/TestedMember.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;
constexpr OXRCustomer Drumlett{3}, Pemrose{12}, Morvik{13};

// No firm's database is installed. The tests use the installed glulam and joists, and add the values that these lack.
class WithOpenings : public WholeMember {
 protected:
  explicit WithOpenings(REGION region = REGION::USA) : WholeMember(region, region == REGION::USA ? 4 : 150) {
    InitEdition(Pemrose, region);
    settings_.analysis.ManualSelfWeight = true;
  }

  void Carry(WMember& member, float span, float dead, float live) {
    member.data.spanType = SpanType::Design;
    Span(member, {0, span}, 1);
    Load(member, Dead, WDistribution::Line, dead);
    Load(member, Live, WDistribution::Line, live);
  }
  static WLoad* Cut(WMember& member, float x, float length, float height = 0, float centreHeight = 0) {
    WLoad* hole =
        Load(member, WebHole, height > 0 ? WDistribution::RectangularOpening : WDistribution::RoundOpening, length);
    hole->SetMagnitudes(length, height);
    hole->SetStart(x), hole->SetInitialStart(x), hole->SetInitialEnd(x);
    hole->SetCentreHeight(centreHeight);
    return hole;
  }
  static void SetFtp(WMember& member, float strength) { const_cast<float&>(member.GetGrade()->Ftp) = strength; }

  // Returns a girder over 20 ft with 20 lb/in dead and 40 lb/in live load. Its bending strength Fb is 2400 psi, its
  // shear strength Fv 265 psi. The hand calculations are in pounds and inches.
  template <class Member = WBeam>
  Member Girder(const char* species = "Western Species") {
    Member girder = Make<Member>("Glulam", "Western Species", "24F-V4", 5.125f, 21);
    const_cast<std::string&>(girder.GetSpecies()->name) = species;
    girder = Make<Member>("Glulam", species, "24F-V4", 5.125f, 21);
    Carry(girder, 240, 20, 40);
    return girder;
  }
  const MemberDesignData& Found(WMember& member) {
    MErrorArray log;
    EXPECT_EQ(DesignMember(member, settings_, log), DesignOutcome::Designed);
    return *member.data.product.GetDesignResults(WDesignResults::Governing);
  }
  static void ExpectAt(const HoleResult::Place& found, float demand, float resistance) {
    EXPECT_NEAR(found.demand, demand, demand * 0.001f);
    EXPECT_NEAR(found.resistance, resistance, resistance * 0.001f);
    EXPECT_NEAR(found.ratio, demand / resistance, 0.002f);
  }
};

TEST_F(WithOpenings, ARoundOpeningInAGirder) {
  WBeam girder = Girder();
  SetFtp(girder, 40);
  Cut(girder, 60, 3, 0, 10.5f);
  const HoleResult found = Found(girder).webHoles.holes.at(0);
  EXPECT_TRUE(girder.results.passed);
  // Shear at the left edge of the opening, from dead load and from live load to the right of this edge: 20 x 61.5 + 40
  // x 181.5^2 / 480. Resistance: Vr = 2/3 x 265 x 5.125 x 18 x 0.72.
  ExpectAt(found.shear.places.at(0), 3975.2f, 11734);
  ExpectAt(found.shear.places.at(1), 3795.2f, 11734);
  // Moment at the right edge of the opening, 30 x 61.5 x 178.5, plus that of the shear of 3510 lb within the opening,
  // 3510 / 2 x 1.5. Section modulus: S = 5.125 (21^3 - 3^3) / 126.
  ExpectAt(found.moment.places.at(1), 331965, 2400 * 375.59f);
  // Tension across the grain at 58.94 in, from a shear of 3663.6 lb and a moment of 320147 lb.in: 3663.6 x 2.1 / 84 x
  // 2.99 + 0.008 x 320147 / 9.45. It acts on an area of 0.5 x 11.559 x 5.125 x (450 / 533.4)^0.5.
  ExpectAt(found.tension.places.at(0), 544.9f, 27.206f * 40);

  SetFtp(girder, 15);
  const MemberDesignData::WebHoles weak = Found(girder).webHoles;
  EXPECT_TRUE(weak.shearPassed && weak.momentPassed);
  EXPECT_FALSE(weak.tensionPassed || girder.results.passed);
}

// Snow replaces the live load, and a post of 2000 lb is at 160 in. The opening leaves 9.5
// in of wood above it and 8.5 in below it.
TEST_F(WithOpenings, ARectangularOpeningUnderSnowAndAPost) {
  WBeam girder = Girder();
  SetFtp(girder, 40);
  girder.data.loads[1]->SetMemberLoadType(Snow);
  girder.data.loads[1]->SetMagnitudes(40 / 0.7f);  // the load combination is D + 0.7 S
  WLoad* post = Load(girder, Dead, WDistribution::Point, 2000);
  post->SetStart(160), post->SetInitialStart(160), post->SetInitialEnd(160);
  Cut(girder, 80, 8, 3, 10);
  const HoleResult found = Found(girder).webHoles.holes.at(0);
  EXPECT_EQ(found.brokenRule, 0);
  // Shear from dead load, the post, and snow to the right of the opening's left edge: 20 x 44 + 667 + 40 x 164^2 / 480.
  ExpectAt(found.shear.Governing(), 3788, 11734 * 1.15f);
  // Moment from line loads, the post, and the shear of 2827 lb within the opening: 30 x 84 x 156 + 667 x 84 + 2827 x
  // 8.5 / 18 x 4. Moment of inertia: I = 3939.2, with the axis 10.583 in above the bottom.
  ExpectAt(found.moment.Governing(), 454459, 2400 * 1.15f * 372.21f);
  // Tension across the grain, from a shear of 3307 lb and a moment of 424587 lb.in: 3307 x 3 / 84 x 2.98 + 0.008 x
  // 424587 / 8.5. It acts on an area of 0.5 x 12 x 5.125 x (450 / 533.4)^0.5.
  ExpectAt(found.tension.Governing(), 751.5f, 28.244f * 40 * 1.15f);
}

TEST_F(WithOpenings, TwoSpansAreLoadedUpToEachOpening) {
  WBeam girder = Girder();
  Span(girder, {0, 240, 480}, 2);
  girder.data.loads[1]->SetPatternFlag(true);
  Cut(girder, 60, 3, 0, 10.5f);
  Cut(girder, 180, 3, 0, 10.5f);
  Cut(girder, 300, 3, 0, 10.5f);
  const std::vector<HoleResult> found = Found(girder).webHoles.holes;
  // Shear from dead load, from live load between 58.5 in and the middle support, and from the moment of 127397 lb.in
  // that this live load causes over the support: 630 + 2745.2 - 127397 / 240.
  ExpectAt(found.at(0).shear.Governing(), 2844.4f, 11734);
  // Shear from dead load, from live load up to 181.5 in, and from the moments over the middle support that live load on
  // each span causes: 1830 + 2745.2 + (117611 + 144000) / 240.
  for (const size_t i : {1, 2}) ExpectAt(found.at(i).shear.Governing(), 5665.3f, 11734);
}

// Live load is placed wherever the influence line of the shear has the same sign. The shear is calculated by
// hand with the equation of three moments.
TEST_F(WithOpenings, PartialLoadingFindsTheLargestShearBesideACantilever) {
  WBeam girder = Girder();
  Span(girder, {0, 60, 300, 480}, 3, Cantilevers::First);
  girder.data.loads[1]->SetPatternFlag(true);
  const std::pair<float, float> shears[] = {{30, 1890}, {120, 3459.6f}, {200, 3076.3f}, {400, 2217.1f}};
  for (const auto& [x, shear] : shears) Cut(girder, x, 3, 0, 10.5f);
  const std::vector<HoleResult> found = Found(girder).webHoles.holes;
  for (size_t i = 0; i < std::size(shears); ++i) ExpectAt(found.at(i).shear.Governing(), shears[i].second, 11734);
}

// Dead load with live load up to the opening governs. An additional load must not hide this, by
// lifting the girder or by its shorter duration.
TEST_F(WithOpenings, AnAdditionalShortLoadNeverLowersTheRatio) {
  for (const auto& [type, magnitude] :
       {std::pair{Wind, -30.0f}, {Wind, 1}, {Seismic, 1}, {Impact, 1}, {RoofLive, 1}, {Snow, 1}}) {
    SCOPED_TRACE(static_cast<int>(type));
    WBeam girder = Girder();
    girder.data.roofLiveLoadsAreConstruction = true;
    Load(girder, type, WDistribution::Line, magnitude);
    Cut(girder, 60, 3, 0, 10.5f);
    const HoleResult::Place shear = Found(girder).webHoles.holes.at(0).shear.Governing();
    ExpectAt(shear, 3975.2f, 11734);
    EXPECT_EQ(girder.data.product.analyses.front().results.at(shear.entry).texts->name, "D+L");
  }
}

TEST_F(WithOpenings, AGradeWithoutTensionPerpendicularToGrainIsReported) {
  WBeam girder = Girder();
  SetFtp(girder, 0);
  WLoad* hole = Cut(girder, 60, 1.5f, 0, 10.5f);
  EXPECT_TRUE(Found(girder).messages.empty() && girder.results.passed);
  hole->SetMagnitudes(3);
  EXPECT_NE(Found(girder).messages.at(0).text.find("(Ftp)"), std::string::npos);
  EXPECT_FALSE(girder.results.passed);
}

TEST_F(WithOpenings, ASearchFindsTheFirstDepthThatAllowsTheOpening) {
  WBeam girder = Girder();
  SetFtp(girder, 100);
  girder.data.depth = {12, 36};
  const auto leastDepth = [&] {
    Found(girder);
    float least = INFINITY;
    for (const WProduct& passing : girder.results.candidates) least = std::min(least, passing.GetSection()->d);
    return least;
  };
  EXPECT_LT(leastDepth(), 18);
  Cut(girder, 60, 3.5f, 0, 12);
  EXPECT_EQ(leastDepth(), 24) << "3.5 in are 0.15 of 23.3 in";
}

TEST_F(WithOpenings, AChaseIsAsHighAsTheWebOfEachJoistThatIsTried) {
  for (const float typedHeight : {0.0f, 4.0f, 12.75f}) {
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
    Carry(joist, 180, 1, 4);
    WLoad* chase = Cut(joist, 90, 6, 1);
    chase->SetMemberLoadType(DuctChase);
    chase->SetMagnitudes(6, typedHeight);
    const HoleResult found = Found(joist).webHoles.holes.at(0);
    EXPECT_EQ(found.brokenRule, 0);
    EXPECT_NEAR(found.shear.Governing().resistance, 300 - 8.5f * 6, 0.1f);
    EXPECT_EQ(chase->GetMagnitude(WLoadEnd::End), GetHoleClearDepth(*joist.GetSection()));

    ASSERT_TRUE(joist.SetDepth(9.5f, SizeForm::Actual));
    joist.data.depth = {9.5f, 9.5f};
    joist.PlaceLoadsForAnalysis();
    ASSERT_TRUE(RemoveInvalidWebHoles(joist).empty());
    EXPECT_EQ(chase->GetMagnitude(WLoadEnd::End), GetHoleClearDepth(*joist.GetSection()));
  }
}

// A hole of 8 in does not fit a joist 9.5 in deep, and leaves one of 11.875 in too little shear resistance.
TEST_F(WithOpenings, ASearchFindsTheFirstJoistThatPassesWithItsHole) {
  for (const OXRCustomer edition : {OXRCustomer::Standard, Pemrose}) {
    InitEdition(edition, REGION::USA);
    const auto makeJoist = [&](float depth) {
      WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, depth);
      Carry(joist, 144, 2, 9);
      Cut(joist, 14, 8);
      return joist;
    };
    WJoist open = makeJoist(9.5f);
    open.data.depth = {9.5f, 16};
    Found(open);
    EXPECT_EQ(open.results.candidates.at(0).GetSection()->d, 14);
    for (const float depth : {9.5f, 11.875f, 14.0f}) {
      WJoist given = makeJoist(depth);
      const MemberDesignData::WebHoles found = Found(given).webHoles;
      EXPECT_EQ(found.Passed(), depth == 14) << depth;
      EXPECT_EQ(found.holes.at(0).brokenRule != 0, depth == 9.5f) << depth;
    }
  }
}

TEST_F(WithOpenings, HolesInIndustrialGlulamStayAFootAwayFromANotch) {
  WBeam girder = Girder("Industrial");
  girder.SetEndNotches(1, 6, NotchedEnds::Both, NotchKind::Bottom);
  WLoad* hole = Cut(girder, 0, 4, 0, 10.5f);
  // Least distance from the reaction point to the centre of the hole: half the
  // bearing, the notch, 12 in and half the hole.
  for (const auto& [x, text] : {std::pair{21.8f, 1647}, {22.0f, 0}, {218.0f, 0}, {218.2f, 1647}}) {
    hole->SetInitialStart(x);
    girder.PlaceLoadsForAnalysis();
    EXPECT_EQ(CheckWebHole(girder, *hole), text) << x;
  }
}

TEST_F(WithOpenings, DeletedOpeningsAreReportedByName) {
  WBeam girder = Girder();
  for (const auto& [name, x] : {std::pair{"Duct", 60.0f}, {"Pipe", 120.0f}, {"Cable", 180.0f}})
    Cut(girder, x, x == 120 ? 2.5f : 3, 0, 9)->SetName(name);
  girder.data.depth = {18, 18};
  girder.PlaceLoadsForAnalysis();
  EXPECT_TRUE(DescribeRemovedWebHoles(girder, RemoveInvalidWebHoles(girder)).ends_with("deleted:\n  Duct, Cable"));
  EXPECT_EQ(GetWebHoles(girder).size(), 1u);
}

TEST_F(WithOpenings, SomeJoistSeriesLimitTheNumberOfPlies) {
  InitEdition(Drumlett, REGION::USA);
  EXPECT_EQ(GetMostJoistPlies(0, "40", false), 3);
  EXPECT_EQ(GetMostJoistPlies(2, "40", false), 2);
  EXPECT_EQ(GetMostJoistPlies(0, "40H", false), 5);
  EXPECT_EQ(GetMostJoistPlies(5, "40H", true), 2);
  EXPECT_EQ(GetMostJoistPlies(5, "40", true), 3);
  InitEdition(Morvik, REGION::USA);
  EXPECT_EQ(GetMostJoistPlies(0, "40", true), 4);
}

class WithOpeningsInCanada : public WithOpenings {
 protected:
  WithOpeningsInCanada() : WithOpenings(REGION::Canada) {}
};

// A girder over 8 m carries 1.25 x 4 + 1.5 x 10 = 20 kN/m. Its bending strength is 30.6 MPa, its shear strength 2.0
// MPa. The opening leaves 304 mm of wood above it and 280 mm below it.
TEST_F(WithOpeningsInCanada, ARectangularOpeningBelowTheAxis) {
  WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 684);
  Carry(girder, 8000, 4, 10);
  SetFtp(girder, 0.83f);
  Cut(girder, 2000, 250, 100, 330);
  const HoleResult found = Found(girder).webHoles.holes.at(0);
  EXPECT_EQ(found.brokenRule, 0);
  // Shear at the left edge of the opening, from dead load and from live load to the right of this edge: 5 x 2125 + 15 x
  // 6125^2 / 16000. Resistance: Vr = 0.9 x 2.0 x 2/3 x 175 x 584.
  ExpectAt(found.shear.Governing(), 45796, 122640);
  // Moment at the right edge of the opening, 10 x 2125 x 5875, plus that of the shear of 37500 N within the opening,
  // 37500 x 280 / 584 x 125. Moment of inertia: I = 4649.3e6, with the axis 344.06 mm above the bottom.
  ExpectAt(found.moment.Governing(), 127.09e6f, 0.9f * 30.6f * 13.513e6f);
  // Tension across the grain, from a shear of 42500 N and a moment of 114.84e6 N.mm: 42500 x 100 / 2736 x 2.9786 +
  // 0.008 x 114.84e6 / 280. It acts on an area of 0.5 x 392 x 175 x (450 / 684)^0.5.
  ExpectAt(found.tension.Governing(), 7908, 27821 * 0.7f * 0.83f);
}

TEST_F(WithOpeningsInCanada, ARoundOpeningAtTheAxis) {
  WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 684);
  Carry(girder, 8000, 4, 10);
  SetFtp(girder, 0.83f);
  Cut(girder, 2500, 90, 0, 342);
  const HoleResult found = Found(girder).webHoles.holes.at(0);
  // Shear at the left edge of the opening, from dead load and from live load to the right of
  // this edge: 5 x 1545 + 15 x 5545^2 / 16000.
  ExpectAt(found.shear.Governing(), 36550, 124740);
  ExpectAt(found.moment.Governing(), 139.48e6f, 0.9f * 30.6f * 13.615e6f);
  // Tension across the grain at 2468.2 mm, from a shear of 30636 N and a moment of 136.54e6 N.mm: 30636 x 63 / 2736 x
  // 2.9915 + 0.008 x 136.54e6 / 310.5. It acts on an area of 0.5 x 373.77 x 175 x (450 / 684)^0.5.
  ExpectAt(found.tension.Governing(), 5628, 26527 * 0.7f * 0.83f);

  Load(girder, Wind, WDistribution::Line, -6);
  ExpectAt(Found(girder).webHoles.holes.at(0).shear.Governing(), 36550, 124740);
}

// KD is lower at the left edge of the hole, where dead load is a greater part of the shear: 0.5 x 650 = 325 N, beside
// 114 N from a live load that lifts the joist up to the right edge. At the right edge there are 275 N and 184 N: the
// shear is greater, but KD is higher.
TEST_F(WithOpeningsInCanada, TheEdgeWithLessShearGovernsIfItsLoadsLastLonger) {
  WJoist joist = Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 241.3f);
  Carry(joist, 4000, 0.5f, -0.7f);
  Cut(joist, 1400, 100, 100);
  const float duration = 1 - 0.5f * std::log10(325 / 113.97f);
  const float resistance = joist.GetSection()->Vr * (1 - 4 / 3.0f * 100 / 241.3f);
  ExpectAt(Found(joist).webHoles.holes.at(0).shear.Governing(), 1.25f * 325 + 1.5f * 113.97f, duration * resistance);
}

// At the left edge of the hole, dead load causes a shear of 325 N. The load of 0.15 N/mm to the right of this edge adds
// 0.15 x 2650^2 / 8000 N. As a companion load it has the factor 1.0, and half of it counts for KD (O86 5.3.2.2). This
// is worse than 1.5 without the principal load, however small that is.
TEST_F(WithOpeningsInCanada, ACompanionLoadOnOneSideOfAHoleLowersKD) {
  for (const auto& [live, snow] : {std::pair{0.15f, 0.001f}, {0.001f, 0.15f}}) {
    WJoist joist = Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 241.3f);
    Carry(joist, 4000, 0.5f, live);
    Load(joist, Snow, WDistribution::Line, snow);
    Cut(joist, 1400, 100, 100);
    const float companion = 131.67f, principal = 0.878f;
    const float duration = 1 - 0.5f * std::log10(325 / (0.5f * companion + principal));
    const float resistance = joist.GetSection()->Vr * (1 - 4 / 3.0f * 100 / 241.3f);
    ExpectAt(Found(joist).webHoles.holes.at(0).shear.Governing(), 1.25f * 325 + companion + 1.5f * principal,
             duration * resistance);
  }
}

TEST_F(WithOpeningsInCanada, ShearReductionOfOneMakerIsInNewtons) {
  Candidate joist;
  joist.section.d = 301.6f, joist.section.flangeThickness = 38, joist.section.Vr = 10000;
  joist.grade.name = "40";
  const HoleSite site{HoleRuleSet::Drumlett};
  const auto part = [&](WDistribution shape) {
    return GetShearReductionFactor(site, joist, {WebHole, shape, 0, 100, 100});
  };
  EXPECT_NEAR(part(WDistribution::RoundOpening).value(), 1 - (780 + 773.9f) / 10000, 1e-4);
  EXPECT_NEAR(part(WDistribution::SquareOpening).value(), 1 + (580 - 3797.6f) / 10000, 1e-4);
}

TEST_F(WithOpenings, LargeHolesReduceTheStiffnessOfIndustrialGlulam) {
  WBeam girder = Girder("Industrial");
  const float whole = Found(girder).deflection.ratio;
  WLoad* hole = Cut(girder, 120, 1, 0, 10.5f);
  EXPECT_NEAR(Found(girder).deflection.ratio, whole, 1e-4) << "a small one does not";
  hole->SetMagnitudes(8);
  const MemberDesignData& found = Found(girder);
  EXPECT_NEAR(found.deflection.ratio, whole / (1 - 1.6f * 8 / 240), 1e-3);
  // Shear at the left edge of the hole, from dead load and from live load to the right of this edge: 20 x 4 + 40 x
  // 124^2 / 480. Resistance: (13 / 21)^2 x 0.72 of 19014 lb.
  ExpectAt(found.webHoles.holes.at(0).shear.Governing(), 1361.3f, 5246.3f);
  EXPECT_TRUE(found.webHoles.holes[0].tension.places.empty());
}

TEST_F(WithOpenings, AGlulamJoistKeepsThreeQuartersOfItsNetMoment) {
  WBeam joist = Girder();
  joist.data.usage = Usage::FloorJoist;
  Cut(joist, 120, 6);
  const HoleResult found = Found(joist).webHoles.holes.at(0);
  ExpectAt(found.shear.Governing(), 1320.8f, 19014 * 15 * 15 / 441.0f);  // shear: 20 x 3 + 40 x 123^2 / 480
  ExpectAt(found.moment.Governing(), 432000, 0.75f * 2400 * 367.9f);     // section modulus: 5.125 (21^3 - 6^3) / 126
}

TEST_F(WithOpenings, OpeningsAreRefusedInWetOrTurnedGlulam) {
  WBeam girder = Girder();
  Cut(girder, 60, 3, 0, 10.5f);
  MErrorArray log;
  girder.data.orientationAngle = 90;
  EXPECT_EQ(DesignMember(girder, settings_, log), DesignOutcome::Refused);
  girder.data.orientationAngle = 0;
  girder.data.dryService[0] = false;
  EXPECT_EQ(DesignMember(girder, settings_, log), DesignOutcome::Refused);
}

TEST_F(WithOpenings, TablesAllowHolesOnlyWhereTheDesignPasses) {
  WBeam girder = Girder("Industrial");
  WLoad* post = Load(girder, Dead, WDistribution::Point, 2500);
  post->SetStart(140), post->SetInitialStart(140), post->SetInitialEnd(140);
  WBeam table = girder;
  ASSERT_TRUE(GenerateWebHoleTable(table, settings_, {.ducts = true}));
  const WDesign& design = table.results.candidates.at(0).designs.at(0);
  EXPECT_TRUE(design.webHoles[1].empty());
  EXPECT_TRUE(design.webHoles[0].at(14).segments.empty()) << "15 in leave less than 15 % at each side";
  const auto& segments = design.webHoles[0].at(7).segments;
  ASSERT_EQ(segments.size(), 2u) << "8 in: on each side of the post";

  WLoad* hole = Cut(girder, 0, 8, 0, 10.5f);
  const auto passes = [&](float fromEnd) {
    hole->SetInitialStart(fromEnd - girder.GetLeftOverhang());
    return Found(girder).webHoles.Passed();
  };
  passes(100);  // the first design finds the bearing lengths
  for (const auto& [start, end] : segments) {
    EXPECT_TRUE(passes(start) && passes(end)) << start << " to " << end;
    EXPECT_FALSE(passes(start - 1.2f) || passes(end + 1.2f)) << start << " to " << end;
  }
}

// A large hole softens its span, which changes the forces of a continuous girder. A design with the hole
// has to pass wherever the table allows it.
TEST_F(WithOpenings, TablesOfContinuousGirdersAllowForTheReducedStiffness) {
  WBeam girder = Girder("Industrial");
  Span(girder, {0, 200, 480}, 2);
  WBeam table = girder;
  ASSERT_TRUE(GenerateWebHoleTable(table, settings_, {}));
  WLoad* hole = Cut(girder, 0, 0, 0, 10.5f);
  int compared = 0;
  for (const int size : {8, 10, 11, 12, 13}) {
    hole->SetMagnitudes(static_cast<float>(size));
    for (const auto& [start, end] : table.results.candidates.at(0).designs.at(0).webHoles[0].at(size - 1).segments)
      for (const float fromEnd : {start, end}) {
        hole->SetInitialStart(fromEnd - 2);
        EXPECT_TRUE(Found(girder).webHoles.Passed()) << size << " in at " << fromEnd;
        ++compared;
      }
  }
  EXPECT_GT(compared, 5);
}

// This maker's joists lose the part of their shear resistance that the hole takes of their depth. The resistance that
// is listed for windows has no effect.
TEST_F(WithOpenings, ARoundHoleLeavesAPartOfTheShearResistance) {
  InitEdition(Morvik, REGION::USA);
  WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
  Carry(joist, 180, 1, 4);
  auto& section = const_cast<SectionEntry&>(*joist.GetSection());
  section.windowVr = 2000;
  Cut(joist, 60, 4);
  EXPECT_NEAR(Found(joist).webHoles.holes.at(0).shear.Governing().resistance, section.Vr * (1 - 4 / 11.875f), 1);
}

TEST_F(WithOpenings, AWindowInTheWebHasListedResistancesUnlessReinforced) {
  InitEdition(Morvik, REGION::USA);
  WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
  Carry(joist, 180, 1, 4);
  auto& section = const_cast<SectionEntry&>(*joist.GetSection());
  section.windowVr = 300, section.windowMr = 20000;
  Cut(joist, 50, 20, 8.875f)->SetMemberLoadType(ReinforcedOpening);
  const MemberDesignData bare = Found(joist);
  ExpectAt(bare.webHoles.holes.at(0).shear.Governing(), 50 + 4 * 140 * 140 / 360.0f, 300);
  EXPECT_NEAR(bare.bending.sign[0].ratio, 2.5f * 60 * 120 / 20000, 0.001f) << "at its inner edge";
  EXPECT_TRUE(joist.results.passed);

  section.windowVr = 250;
  const MemberDesignData::WebHoles weak = Found(joist).webHoles;
  EXPECT_TRUE(weak.shearPassed);
  EXPECT_FALSE(weak.windowPassed || joist.results.passed);

  joist.iJoist.reinforcedOpenings = true;
  EXPECT_NEAR(Found(joist).bending.sign[0].ratio, 5 * 180 * 180 / 8.0f / section.Mr, 0.001f);
  EXPECT_TRUE(joist.results.passed);
}

using OpenedInTheUS = TestedInTheUS;

TEST_F(OpenedInTheUS, AnOpeningThatNoRuleChecksIsRefused) {
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f), 144);
  Line(beam, Live, 5);
  WLoad* hole = Load(beam, WebHole, WDistribution::RoundOpening, 8);
  hole->SetStart(68);
  hole->SetEnd(76);
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Refused);
  EXPECT_TRUE(Logged("it has an opening"));
  EXPECT_FALSE(beam.results.passed);
}

}  // namespace
