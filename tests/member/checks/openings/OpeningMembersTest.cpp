// Glulam with openings and joists with windows, by hand.
#include "common/edition/EditionTable.h"
#include "member/design/tables/WebHoleTable.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;
constexpr OXRCustomer Pemrose{12}, Morvik{13};

// No firm's database is installed: the installed glulam and joists stand in, with the values that they lack.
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

  // 20 ft under 240 plf dead and 480 plf live. Fb 2400, Fv 265 psi.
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
  // Live load from the left edge on: 20 x 61.5 + 40 x 181.5^2 / 480. Vr = 2/3 x 265 x 5.125 x 18 x 0.72.
  ExpectAt(found.shear.places.at(0), 3975.2f, 11734);
  ExpectAt(found.shear.places.at(1), 3795.2f, 11734);
  // 30 x 61.5 x 178.5 + 3510 / 2 x 1.5. S = 5.125 (21^3 - 3^3) / 126.
  ExpectAt(found.moment.places.at(1), 331965, 2400 * 375.59f);
  // At 58.94 in: 3663.6 x 2.1 / 84 x 2.99 + 0.008 x 320147 / 9.45, on 0.5 x 11.559 x 5.125 x (450 / 533.4)^0.5.
  ExpectAt(found.tension.places.at(0), 544.9f, 27.206f * 40);

  SetFtp(girder, 15);
  const MemberDesignData::WebHoles weak = Found(girder).webHoles;
  EXPECT_TRUE(weak.shearPassed && weak.momentPassed);
  EXPECT_FALSE(weak.tensionPassed || girder.results.passed);
}

class WithOpeningsInCanada : public WithOpenings {
 protected:
  WithOpeningsInCanada() : WithOpenings(REGION::Canada) {}
};

// 8 m under 1.25 x 4 + 1.5 x 10 kN/m; fb 30.6, fv 2.0 MPa. The chords are 304 and 280 mm deep.
TEST_F(WithOpeningsInCanada, ARectangularOpeningBelowTheAxis) {
  WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 684);
  Carry(girder, 8000, 4, 10);
  SetFtp(girder, 0.83f);
  Cut(girder, 2000, 250, 100, 330);
  const HoleResult found = Found(girder).webHoles.holes.at(0);
  EXPECT_EQ(found.brokenRule, 0);
  // 5 x 2125 + 15 x 6125^2 / 16000. Vr = 0.9 x 2.0 x 2/3 x 175 x 584.
  ExpectAt(found.shear.Governing(), 45796, 122640);
  // 10 x 2125 x 5875 + 37500 x 280 / 584 x 125. I = 4649.3e6, the bottom 344.06 mm from the axis.
  ExpectAt(found.moment.Governing(), 127.09e6f, 0.9f * 30.6f * 13.513e6f);
  // 42500 x 100 / 2736 x 2.9786 + 0.008 x 114.84e6 / 280, on 0.5 x 392 x 175 x (450 / 684)^0.5.
  ExpectAt(found.tension.Governing(), 7908, 27821 * 0.7f * 0.83f);
}

TEST_F(WithOpenings, LargeHolesSoftenIndustrialGlulam) {
  WBeam girder = Girder("Industrial");
  const float whole = Found(girder).deflection.ratio;
  WLoad* hole = Cut(girder, 120, 1, 0, 10.5f);
  EXPECT_NEAR(Found(girder).deflection.ratio, whole, 1e-4) << "a small one does not";
  hole->SetMagnitudes(8);
  const MemberDesignData& found = Found(girder);
  EXPECT_NEAR(found.deflection.ratio, whole / (1 - 1.6f * 8 / 240), 1e-3);
  // 20 x 4 + 40 x 124^2 / 480, against (13 / 21)^2 x 0.72 of 19014 lb.
  ExpectAt(found.webHoles.holes.at(0).shear.Governing(), 1361.3f, 5246.3f);
  EXPECT_TRUE(found.webHoles.holes[0].tension.places.empty());
}

TEST_F(WithOpenings, AGlulamJoistKeepsThreeQuartersOfItsNetMoment) {
  WBeam joist = Girder();
  joist.data.usage = Usage::FloorJoist;
  Cut(joist, 120, 6);
  const HoleResult found = Found(joist).webHoles.holes.at(0);
  ExpectAt(found.shear.Governing(), 1200, 19014 * 15 * 15 / 441.0f);
  ExpectAt(found.moment.Governing(), 432000, 0.75f * 2400 * 367.9f);  // S = 5.125 (21^3 - 6^3) / 126
}

TEST_F(WithOpenings, AreRefusedInWetOrTurnedGlulam) {
  WBeam girder = Girder();
  Cut(girder, 60, 3, 0, 10.5f);
  MErrorArray log;
  girder.data.orientationAngle = 90;
  EXPECT_EQ(DesignMember(girder, settings_, log), DesignOutcome::Refused);
  girder.data.orientationAngle = 0;
  girder.data.dryService[0] = false;
  EXPECT_EQ(DesignMember(girder, settings_, log), DesignOutcome::Refused);
}

TEST_F(WithOpenings, TheSegmentsOfATableEndWhereTheDesignBeginsToFail) {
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
  passes(100);  // finds the bearings
  for (const auto& [start, end] : segments) {
    EXPECT_TRUE(passes(start) && passes(end)) << start << " to " << end;
    EXPECT_FALSE(passes(start - 1.2f) || passes(end + 1.2f)) << start << " to " << end;
  }
}

TEST_F(WithOpenings, AWindowHasResistancesOfItsOwnUnlessItIsCovered) {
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

}  // namespace
