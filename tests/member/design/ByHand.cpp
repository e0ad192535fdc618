// Members that were once designed wrongly, with ratios from hand calculations. Their own weight is left out.
#include <functional>

#include "member/api/IMembrixBeam.h"
#include "member/checks/shared/BearingLengths.h"
#include "member/results/WDesign.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

// A post in a fire, with continuous lateral support. `sides`: which sides are
// exposed, in the order bottom, top, right, left.
struct BurningPost {
  const char* name;
  std::array<bool, 4> sides;
  float eccentricity, ratio;
};

class ByHand : public WholeMember {
 protected:
  ByHand(REGION region, float bearing) : WholeMember(region, bearing) {}

  struct Case {
    const char* name;
    float ratio;
    std::function<float()> find;
  };
  static void Check(std::initializer_list<Case> cases) {
    for (const Case& each : cases) EXPECT_NEAR(each.find(), each.ratio, 0.005f * each.ratio) << each.name;
  }

  MemberDesignData Design(WMember& member) {
    MErrorArray log;
    EXPECT_EQ(DesignMember(member, settings_, log), DesignOutcome::Designed);
    const MemberDesignData* results = member.GetDesignResults(WDesignResults::Governing);
    return results ? *results : MemberDesignData();
  }
  // Makes a beam that has continuous lateral support along both edges, and doesn't share its load with other members.
  WBeam Beam(const char* material, const char* species, const char* grade, float b, float d, PerSupport supports,
             int spans = 1, int plies = 1) {
    WBeam beam = Make<WBeam>(material, species, grade, b, d, plies);
    beam.data.loadSharing = LoadSharing::None;
    Span(beam, supports, spans);
    beam.beam->topLateralSupport = beam.beam->bottomLateralSupport = LateralSupport::Continuous;
    return beam;
  }
  WColumn Column(const char* material, const char* species, const char* grade, float b, float d, float height) {
    WColumn column = Make<WColumn>(material, species, grade, b, d);
    column.data.loadSharing = LoadSharing::None;
    Span(column, {0, height}, 1);
    return column;
  }
  void Burn(WColumn post, float force, float minutes, std::initializer_list<BurningPost> cases) {
    settings_.gravity.FireRatingCheck = true;
    post.column->widthLateralSupport = post.column->depthLateralSupport = LateralSupport::Continuous;
    Axial(post, Live, force);
    for (const BurningPost& each : cases) {
      post.SetAxialLoadEccentricity(each.eccentricity);
      post.data.fireDesign.exposed = each.sides;
      post.data.fireDesign.exposedSides = static_cast<int>(std::ranges::count(each.sides, true));
      post.data.fireDesign.requiredMinutes = minutes;
      Design(post);
      const MemberDesignData* burnt = post.GetDesignResults(WDesignResults::Fire);
      ASSERT_TRUE(burnt) << each.name;
      EXPECT_NEAR(std::max(burnt->combined.ratio, burnt->combined.ratioEccentric), each.ratio, 0.005f * each.ratio)
          << each.name;
    }
  }
  // Returns the shear ratio in a fire of a beam with notched ends and a force in its middle.
  float ShearWhenBurnt(WBeam beam, float force, float minutes, std::array<bool, 4> sides) {
    settings_.gravity.FireRatingCheck = true;
    Point(beam, Live, force, beam.GetOverallLength() / 2);
    beam.data.fireDesign.exposed = sides;
    beam.data.fireDesign.exposedSides = static_cast<int>(std::ranges::count(sides, true));
    beam.data.fireDesign.requiredMinutes = minutes;
    Design(beam);
    const MemberDesignData* burnt = beam.GetDesignResults(WDesignResults::Fire);
    return burnt ? burnt->shear.ratio : 0;
  }
  static WLoad* Line(WMember& member, WMemberLoadType type, float magnitude) {
    return Load(member, type, WDistribution::Line, magnitude);
  }
  static WLoad* Part(WMember& member, WMemberLoadType type, float magnitude, float from, float to) {
    WLoad* load = Line(member, type, magnitude);
    load->SetFullLength(false);
    load->SetStart(from);
    load->SetEnd(to);
    return load;
  }
  static void Point(WMember& member, WMemberLoadType type, float force, float place) {
    Load(member, type, WDistribution::Point, force)->SetStart(place);
  }
};

struct ByHandCanada : ByHand {  // units: newtons, millimetres
  ByHandCanada() : ByHand(REGION::Canada, 89) {}
};
struct ByHandInTheUS : ByHand {  // units: pounds, inches
  ByHandInTheUS() : ByHand(REGION::USA, 3.5f) { settings_.analysis.ManualSelfWeight = true; }
  WBeam FourByTwelve(PerSupport supports, int spans = 1) {
    return Beam("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f, supports, spans);
  }
};

TEST_F(ByHandCanada, Shear) {
  Check({{"a load beside a column's foot", 1.95f,
          [&] {
            WColumn column = Column("Lumber-soft", "D.Fir-L", "SS", 89, 387, 2400);
            Point(column, Live, 50000, 190);
            return Design(column).shear.ratio;
          }},
         {"a notch reaches from the centre of the support", 1.52f, [&] {
            WBeam beam = Beam("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 140, {0, 1800});
            for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(190);
            beam.SetEndNotches(30, 240, NotchedEnds::Both, NotchKind::Bottom);
            Line(beam, Dead, 1);
            Line(beam, Live, 4.6f);
            return Design(beam).shear.ratio;
          }}});
}

TEST_F(ByHandCanada, LoadDuration) {
  Check({{"axial force and bending each by their own loads", 1.38f,
          [&] {
            WColumn column = Column("Timber-soft", "D.Fir-L", "No.1", 140, 140, 3000);
            Axial(column, Dead, 20000);
            Axial(column, Snow, 30000);
            Line(column, StorageLiveCanada, 2.2f);
            return Design(column).combined.ratio;
          }},
         {"bending between the loads", 1.054f,
          [&] {
            WBeam beam = Beam("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286, {0, 3600});
            Point(beam, StorageLiveCanada, 5900, 1200);
            Point(beam, Live, 6200, 2500);
            return Design(beam).bending.sign[0].ratio;
          }},
         {"where the lasting moment is five times the other", 0.528f,
          [&] {
            WColumn column = Column("Lumber-soft", "Hem-Fir", "No.1/No.2", 89, 184, 1340);
            column.column->loadedFace = LoadedFace::Depth;
            Axial(column, Dead, 6570);
            Axial(column, StorageLiveCanada, 37550);
            column.SetAxialLoadEccentricity(14.83f);
            Part(column, Live, 3.49f, 270, 1070);
            return Design(column).bending.sign[0].ratio;
          }},
         // At 1720 mm the dead and the live load cause opposite moments of 3.44 kN-m each. The ratio is the moment (1.5
         // - 0.9) x 3.44 kN-m, divided by KD 0.65 and by the resistance 0.9 x 15 MPa x 290 733 mm3.
         {"where the lasting moment outweighs one that opposes it", 0.809f,
          [&] {
            const SetRevert manual(settings_.analysis.ManualSelfWeight, true);
            WBeam beam = Beam("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 140, {0, 3000});
            Point(beam, Dead, -5375, 1500);
            Point(beam, Live, 5000, 1800);
            return Design(beam).bending.sign[0].ratio;
          }},
         {"the whole load of a glulam beam", 1.00f,
          [&] {
            WBeam beam = Beam("Glulam", "D.Fir-L", "20f-E", 130, 570, {0, 5600, 10200}, 2);
            Line(beam, Dead, 12.6f);
            Part(beam, Live, 16.4f, 900, 5600);
            return Design(beam).shear.ratio;
          }},
         {"the whole load of a large glulam beam", 0.845f,
          [&] {
            WBeam beam = Beam("Glulam", "D.Fir-L", "24f-E", 175, 950, {0, 10000, 20000}, 2);
            Line(beam, Dead, 9);
            Part(beam, Live, 15, 0, 10000);
            return Design(beam).shear.ratio;
          }},
         // The live load acts on the first span only. The shears at the ends of the four spans are 28.3, 39.2
         // | 15.9, 6.6 | 9.4, 13.1 | 13.9, 8.6 kN, so the total load Wf / CV is 15.41 kN. The long-term load
         // over the standard-term load is 72 / 28.5, so KD is 0.799. The resistance is Wr / CV = 0.9 x 2 x
         // 0.799 x 0.48 x 34 580 x 0.415^-0.18 = 27.96 kN.
         {"the whole load, where one loaded span of four is the worst", 0.551f,
          [&] {
            const SetRevert manual(settings_.analysis.ManualSelfWeight, true);
            WBeam beam = Beam("Glulam", "D.Fir-L", "24f-EX", 130, 266, {0, 3000, 6000, 9000, 12000}, 4);
            Line(beam, Dead, 6);
            Line(beam, Live, 8)->SetPatternFlag(true);
            Part(beam, Snow, 3, 0, 3000)->SetPatternFlag(true);
            return Design(beam).shear.ratio;
          }},
         // With live load on two spans and snow on all, the spans carry 14.5, 14.5 and 5.5 kN/m. The negative moments
         // over the supports are 189.4 and 67.9 kN-m, and the inner span keeps at least 4.7 kN-m. The distance between
         // zero moments is 12.24 m: KZbg = 0.9235, Mr = 0.9 x 30.6 x 13.25e6 x KZbg = 336.9 kN-m.
         {"the size factor of glulam, where an inner span does not sag", 0.562f,
          [&] {
            const SetRevert manual(settings_.analysis.ManualSelfWeight, true);
            WBeam beam = Beam("Glulam", "D.Fir-L", "24f-EX", 215, 608, {0, 12000, 20000, 32000}, 3);
            Line(beam, Dead, 2);
            Line(beam, Live, 6)->SetPatternFlag(true);
            Line(beam, Snow, 3)->SetPatternFlag(true);
            return Design(beam).bending.sign[1].ratio;
          }},
         // With live load and snow on the last two spans and half of the snow on the others, the spans carry 7, 7, 16.5
         // and 16.5 kN/m. The negative moments over the supports are 229.5, 98.3 and 608.6 kN-m, and the third span
         // keeps at least 1.7 kN-m. The distance between zero moments is 17.71 m: KZbg = 0.8330, Mr = 0.9 x 30.6 x
         // 49.73e6 x KZbg = 1140.8 kN-m. If either load were on the first span, too, the third span would sag.
         {"the size factor of glulam, where two loads have to go before a span ceases to sag", 0.533f, [&] {
            const SetRevert manual(settings_.analysis.ManualSelfWeight, true);
            WBeam beam = Beam("Glulam", "D.Fir-L", "24f-EX", 215, 1178, {0, 16000, 34000, 46000, 66000}, 4);
            Line(beam, Dead, 4);
            Line(beam, Live, 5)->SetPatternFlag(true);
            Line(beam, Snow, 4)->SetPatternFlag(true);
            return Design(beam).bending.sign[1].ratio;
          }}});
}

// Tests beams whose volume is close to 2 m3: smaller ones are checked for the shear force, larger ones for the total
// load. The beam is 175 x 1064 mm, with 28 kN/m and bearings of 89 mm. The shear force is 118.8 of 145.2 kN, a ratio of
// 0.818. The total load is 299.6 of 329 kN, a ratio of 0.910. The volumes are 2.009 and 1.9995 m3 from end to end.
// Between the reactions, both would be less than 2 m3.
TEST_F(ByHandCanada, TheVolumeOfAGlulamBeamIsThatOfItsFullLength) {
  settings_.analysis.ManualSelfWeight = true;
  const auto getRatio = [&](float span) {
    WBeam beam = Beam("Glulam", "D.Fir-L", "24f-E", 175, 1064, {0, span});
    Line(beam, Dead, 20);
    return Design(beam).shear.ratio;
  };
  Check(
      {{"2.009 m3", 0.910f, [&] { return getRatio(10700); }}, {"1.9995 m3", 0.812f, [&] { return getRatio(10650); }}});
}

// A post of 241 x 241 mm carries 200 kN. In 45 min the fire takes 43 mm from each exposed side. Three exposed sides
// leave 155 x 198 mm, which resist an axial force of 704 kN and a moment of 28.9 kN-m. The load is then 21.5 mm from
// the middle, and causes a moment of 4.3 kN-m. So the ratio is (200 / 704)² + 4.3 / 28.9.
TEST_F(ByHandCanada, FireOnOneSideMakesTheLoadOnAPostEccentric) {
  settings_.gravity.FireMethod = 1;
  settings_.analysis.ManualSelfWeight = true;
  Burn(Column("Timber-soft", "D.Fir-L", "No.1", 241, 241, 3000), 200000, 45,
       {{"three sides", {true, false, true, true}, 0, 0.2293f},
        {"a corner bends it both ways", {true, false, true, false}, 0, 0.2821f}});
}

// An hour of fire from below takes 55 mm off the depth of 343 mm. It also takes 55 mm off the edge of a
// notch that ends 61 mm past its bearing. KN is 1.155 at 160.5 mm from the middle of the bearing, Fr = 0.5
// x 1.15 x 1.5 x 241 x 288 x KN = 69.1 kN.
TEST_F(ByHandCanada, FireMovesTheEdgeOfANotchIntoTheSpan) {
  settings_.gravity.FireMethod = 1;
  settings_.analysis.ManualSelfWeight = true;
  WBeam beam = Beam("Timber-soft", "D.Fir-L", "No.1", 241, 343, {0, 3000});
  beam.SetEndNotches(40, 150, NotchedEnds::Both, NotchKind::Bottom);
  Check({{"from below", 20 / 69.1f, [&] { return ShearWhenBurnt(beam, 40000, 60, {true, false, false, false}); }}});
}

// Tests the deflection of a floor under 3.0 kPa of dead load, 1.9 kPa of live load and its own weight. Permanent
// loads count twice, since the panel creeps.
TEST_F(ByHandCanada, Panels) {
  Check(
      {{"CLT creeps by 2", 1.19f, [&] {
          IMembrixBeam floor;
          floor.SetUp({.kind = "FLOOR PANEL",
                       .material = "CLT",
                       .species = "S-P-F",
                       .grade = "V2",
                       .depth = 175,
                       .span = 5,
                       .totalDeflectionLimit = 240});
          floor.SetAreaLoad(3.0f, 1000, Dead);
          floor.SetAreaLoad(1.9f, 1000, Live);
          MErrorArray log;
          floor.Design(log);
          return floor.GetMember().GetDesignResults(WDesignResults::Governing)->deflection.worst[TotalDeflection].ratio;
        }}});
}

TEST_F(ByHandCanada, ARoofJoistHasNoSubfloor) {
  for (const Usage usage : {Usage::FloorJoist, Usage::RoofJoist}) {
    WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235);
    joist.SetUsage(usage);
    Span(joist, {0, 3600}, 1);
    Line(joist, Live, 0.8f);
    EXPECT_EQ(Design(joist).deflection.stiffnessFactor > 1, usage == Usage::FloorJoist);
  }
}

// A joist of 38 x 235 mm lies on its side. Its middle is 25.25 mm below the middle of the 12.5 mm plywood. The axial
// stiffness EA is 9500 x 8930 N for the joist, and 400 x 47 000 N for the plywood.
TEST_F(ByHandCanada, CompositeActionOfAJoistOnItsSide) {
  WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235);
  Span(joist, {0, 1500}, 1);
  Line(joist, Live, 0.4f);
  joist.data.orientationAngle = 90;
  constexpr double joistEA = 9500.0 * 38 * 235, panelEA = 400.0 * 47000, alone = joistEA * 38 * 38 / 12;
  constexpr double together = 25.25 * 25.25 * joistEA * panelEA / (joistEA + panelEA);
  // The tolerance covers the bending stiffness of the panel itself.
  EXPECT_NEAR(Design(joist).deflection.stiffnessFactor, 1 + 0.45 * together / alone, 0.02);
}

TEST_F(ByHandCanada, Bearing) {
  Check({{"KZcp of one ply", 1.0f,
          [&] {
            WBeam beam = Beam("Built-up", "S-P-F", "No.1/No.2", 38, 89, {0, 1500}, 1, 5);
            Line(beam, Live, 5);
            return Design(beam).bearing.sizeFactor;
          }},
         {"KB at 125 mm", 1.05f, [] { return BearingAreaFactor(125); }},
         {"the length for it", 125, [] { return ReducedBearingLength(125 * 1.05f); }},
         {"the length beyond that help", 155, [] { return ReducedBearingLength(155); }}});
}

// The joist is 355.6 mm deep, and an interior support resists 16 681 N. The cantilever begins 5.6 m from the start,
// where floats are only exact to half a thousandth.
TEST_F(ByHandCanada, IJoistsWithAShortCantilever) {
  const auto design = [&](float cantilever) {
    WJoist joist = Make<WJoist>("I-joist generic", "Generic", "Generic 60", 63.5f, 355.6f);
    Span(joist, {0, 5638.8f, 5638.8f + cantilever}, 2, Cantilevers::Last);
    joist.iJoist.reinforcement.panel.kind = 0;
    joist.iJoist.reinforcement.panel.SetThicknessIndex(3);
    joist.iJoist.reinforcement.kind = cantilever > 500 ? ReinforcementKind::PanelOneSide : ReinforcementKind::None;
    Line(joist, Live, 1);
    return Design(joist);
  };
  Check({{"bears nine tenths at half its depth", 15013, [&] { return design(177.8f).bearing.supports[1].capacity; }},
         {"is reinforced up to 24 in", 609.6f, [&] { return design(609.6f).iJoist.supports[1].reach[1]; }},
         {"which are typed as 610 mm", 610, [&] { return design(610).iJoist.supports[1].reach[1]; }},
         {"adds 0.95 x 38 x d² / 6 / 610 mm", 1247.2f, [&] { return design(610).iJoist.supports[1].addedShear; }}});
}

TEST_F(ByHandInTheUS, Shear) {
  Check({{"a load beside a column's foot", 1.58f,
          [&] {
            WColumn column = Column("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 7.25f, 96);
            Point(column, Live, 5000, 0.29f * 12);
            return Design(column).shear.ratio;
          }},
         // The head of the column has a reaction of only 2.5 lb. Below the load that relieves it, the shear is 2.5 -
         // 160 + 1500 lb. The column resists 2740 lb.
         {"below a load that relieves a column's head", 0.4899f,
          [&] {
            WColumn column = Column("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 7.25f, 96);
            Part(column, Dead, 40, 48, 96);
            Point(column, Dead, -1500, 92);
            return Design(column).shear.ratio;
          }},
         {"between opposed loads near a support", 1.183f,
          [&] {
            WBeam beam = FourByTwelve({0, 96});
            Point(beam, Live, -6000, 0.9f * 12);
            Point(beam, Live, 6000, 1.2f * 12);
            return Design(beam).shear.ratio;
          }},
         // A load lifts the tip with 1500 lb, and the dead load next to it takes off 80
         // lb. The beam resists a shear of 4725 lb.
         {"near a tip that is lifted", 0.3005f,
          [&] {
            WBeam beam = FourByTwelve({0, 36, 156}, 2);
            Span(beam, {0, 36, 156}, 2, Cantilevers::First);
            Line(beam, Dead, 20);
            Point(beam, Live, -1500, 4);
            return Design(beam).shear.ratio;
          }},
         {"all of a load on an I-joist, behind one that lifts it", 1.487f, [&] {
            WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-80", 3.5f, 11.875f);
            Span(joist, {0, 160}, 1);
            Point(joist, Dead, -2000, 4 + 1.75f);
            Point(joist, Dead, 2000, 12 + 1.75f);
            return Design(joist).shear.ratio;
          }}});
}

// The beam has a slope of 45 degrees on its inner support. Along the grain the bearing strength is 1350
// psi. Across the grain it is 625 x 3.875 / 3.5 psi on a length of 3.5 in, and 781 psi on 1.5 in. At 45
// degrees, 1.5 in have 990 psi and resist 5196 lb.
TEST_F(ByHandInTheUS, Bearing) {
  const auto find = [&] {
    WBeam beam = FourByTwelve({0, 96, 192}, 2);
    beam.data.slopeAngle = 45;
    Line(beam, Live, 5196 / 120.0f);
    return Design(beam).bearing.supports[1];
  };
  Check({{"the wood beside helps across the grain", 915 * 12.25f, [&] { return find().capacity; }},
         {"on the least length, too", 1.5f, [&] { return find().requiredLength; }}});
}

// Returns the part of the ratio for bending over the middle support that doesn't come from the moment.
float GetRatioOfTension(const MemberDesignData& found) {
  const BendingResults::Sign& hogging = found.bending.sign[1];
  return hogging.ratio - std::fabs(hogging.moment + hogging.selfWeightMoment) / hogging.resistance;
}

// Below the middle support, the beam hangs from it: the vertical shear is 5/8 x 50 x 96 = 3000 lb, of which 2121 lb act
// along the beam. The section resists 575 x 39.375 = 22 641 lb in tension.
TEST_F(ByHandInTheUS, TensionOfASlopedBeam) {
  const auto find = [&](float slope) {
    WBeam beam = FourByTwelve({0, 96, 192}, 2);
    beam.data.slopeAngle = slope;
    Line(beam, Live, 50);
    return GetRatioOfTension(Design(beam));
  };
  Check({{"level", 0, [&] { return find(0); }}, {"rises", 0.0937f, [&] { return find(45); }}, {"falls", 0.0937f, [&] {
                                                                                                 return find(-45);
                                                                                               }}});
}

// The vertical shear is 5/8 x 1.5 x 10 x 2400 = 22 500 N, and 360 N by the own weight. Of these, 16 160 N act along the
// beam. The section resists 0.9 x 5.8 x 89 x 286 = 132 900 N in tension.
TEST_F(ByHandCanada, TensionOfASlopedBeam) {
  Check({{"beside the middle support", 0.1216f, [&] {
            WBeam beam = Beam("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286, {0, 2400, 4800}, 2);
            beam.data.slopeAngle = 45;
            Line(beam, Live, 10);
            return GetRatioOfTension(Design(beam));
          }}});
}

TEST_F(ByHandInTheUS, Patterns) {
  Check({{"storage alone under LRFD", 0.88f, [&] {
            settings_.gravity.Procedure = DesignProcedure::LRFD;
            WBeam beam = FourByTwelve({0, 144, 288, 432}, 3);
            Line(beam, StorageLiveUS, 300 / 12.0f)->SetPatternFlag(true);
            Line(beam, Live, 1 / 12.0f)->SetPatternFlag(true);
            const MemberDesignData found = Design(beam);
            return std::max(found.bending.sign[0].ratio, found.bending.sign[1].ratio);
          }}});
}

// An axial load of 5000 lb bends the post, since it has an eccentricity of 2 in. A side load of 9
// lb/in bends the post the other way. The largest moment is 11 586 lb-in at 50.7 in, and is amplified
// by 1 / 0.835. The resistance is 33 275 lb-in.
TEST_F(ByHandInTheUS, Columns) {
  const auto stringer = [&](LoadedFace face) {
    WColumn post = Column("Timber-soft", "S-P-F", "No.1", 9.5f, 13.5f, 363);
    post.column->loadedFace = face;
    Axial(post, Dead, 2062);
    Axial(post, Live, 10585.85f);
    return Design(post).axial.ratio;
  };
  // A beam or stringer of 9.5 x 13.5 in, 363 in long, buckles about its weak axis. Emin is 470 000 psi x 0.9, le/b is
  // 38.2 and FcE 238 psi. So CP is 0.345, with Fc of 625 psi.
  Check({{"a beam or stringer of No.1 buckles on its flat", 0.4577f, [&] { return stringer(LoadedFace::Depth); }},
         {"whichever face its side loads have", 0.4577f, [&] { return stringer(LoadedFace::Width); }},
         {"eccentric load against side load", 0.474f, [&] {
            WColumn post = Column("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f, 120);
            Axial(post, Live, 5000);
            post.SetAxialLoadEccentricity(2);
            Line(post, Live, -9);
            return Design(post).combined.ratioEccentric;
          }}});
}

// With a fixed base, the eccentric load bends the column most at its top, and half as much the other way at the base.
// The moment is zero at a third of the height of 240 in. So the volume factor at the top is that of 160 in: (252 / 160
// x 12 / 15 x 5.125 / 10.75)^0.1. For tension, the same place counts.
TEST_F(ByHandInTheUS, TheVolumeFactorOfAColumnIsThatOfItsGreatestMoment) {
  for (const float load : {30000.0f, -30000.0f}) {
    WColumn column = Column("Glulam axial", "Western Species", "2 DF", 10.75f, 15, 240);
    column.column->endConditions = EndConditions::FixedBase;
    Axial(column, Live, load);
    column.SetAxialLoadEccentricity(2.5f);
    EXPECT_NEAR(Design(column).combined.CV, 0.9503f, 0.0005f) << load;
  }
}

// A post of 11.5 x 11.5 in carries 40 000 lb. In an hour the fire takes 1.8 in from each exposed side. The
// strengths are 2580 psi in compression and 3420 psi in bending. With three exposed sides, the load is 0.9 in
// from the middle of the remaining 9.7 in. The stresses are 522 psi from compression and 291 psi from bending, so
// the ratio is (522 / 2580)² + 291 / 3420.
TEST_F(ByHandInTheUS, FireOnOneSideMakesTheLoadOnAPostEccentric) {
  Burn(Column("Timber-soft", "D.Fir-L", "No.1", 11.5f, 11.5f, 96), 40000, 60,
       {{"three sides", {true, false, true, true}, 0, 0.1259f},
        {"a corner bends it both ways", {true, false, true, false}, 0, 0.1656f},
        {"one side", {false, true, false, false}, 0, 0.0775f},
        {"one side, and 1 in beside the axis", {true, false, false, false}, 1, 0.1425f},
        {"on the other side", {true, false, false, false}, -1, 0.1425f}});
}

// The same post is 240 in high and may buckle: FcE is 1581 psi, and Fc' 1310 psi. The fire leaves an eccentricity of
// 0.9 in both ways, which causes 237 psi each. So the ratio is (425 / 1310)² + 2 x 237 (1 + 0.234 x 0.269) / (3420 x
// 0.731).
TEST_F(ByHandInTheUS, AFireAtACornerBendsASlenderPostBothWays) {
  settings_.gravity.FireRatingCheck = true;
  WColumn post = Column("Timber-soft", "D.Fir-L", "No.1", 11.5f, 11.5f, 240);
  Axial(post, Live, 40000);
  post.data.fireDesign.exposed = {true, false, true, false};
  post.data.fireDesign.exposedSides = 2;
  post.data.fireDesign.requiredMinutes = 60;
  Design(post);
  EXPECT_NEAR(post.GetDesignResults(WDesignResults::Fire)->combined.ratioEccentric, 0.3066f, 0.001f);
  // The same force in tension: 425 / (2.85 x 825) + 2 x 237 / 3420.
  post.data.loads[0]->SetMagnitudes(-40000);
  Design(post);
  EXPECT_NEAR(post.GetDesignResults(WDesignResults::Fire)->combined.ratioEccentric, 0.3192f, 0.001f);
}

// A building plan doesn't say which side of a post isn't exposed to the fire. The load is 2 in from the axis. If the
// fire takes 3.6 in off the post in the direction of this eccentricity, the bending stresses are 793 psi in this
// direction and 291 psi in the other one. If it takes only 1.8 in there, the bending stress is 936 psi. The first
// case governs: 0.202² + (793 + 291) / 3420.
TEST_F(ByHandInTheUS, InABuildingPlanFireActsOnTheWorstSidesOfAPost) {
  const WColumn post = Column("Timber-soft", "D.Fir-L", "No.1", 11.5f, 11.5f, 96);
  Burn(post, 40000, 60, {{"as entered", {true, false, true, true}, 2, 0.3147f}});
  settings_.conceptMode = true;
  Burn(post, 40000, 60, {{"as a plan has it", {true, false, true, true}, 2, 0.3577f}});
}

// A fire of 45 min on three sides leaves 2.651 x 10.075 in of the beam, and 9.075 in above the notch: V' = 2.75 x 170 x
// 2 / 3 x 24.06 x 0.9007² = 6083 lb. An hour on four sides leaves 3.9 x 7.9 in, and moves the edge of a notch in the
// top from 3 to 4.8 in: V' = 9602 x (7.9 - 2 / 5.9 x 4.8) / 7.9 = 7625 lb.
TEST_F(ByHandInTheUS, NotchesReduceTheShearResistanceInAFire) {
  WBeam below = Beam("Timber-soft", "D.Fir-L", "No.1", 5.5f, 11.5f, {0, 120});
  below.SetEndNotches(1, 2, NotchedEnds::Both, NotchKind::Bottom);
  WBeam above = Beam("Timber-soft", "D.Fir-L", "No.1", 7.5f, 11.5f, {0, 120});
  above.SetEndNotches(2, 3, NotchedEnds::Both, NotchKind::Top);
  Check({{"below", 2000 / 6083.0f,
          [&] {
            return ShearWhenBurnt(below, 4000, 45, {true, false, true, true});
          }},
         {"above", 2000 / 7625.0f, [&] {
            return ShearWhenBurnt(above, 4000, 60, {true, true, true, true});
          }}});
}

// A line load of 100 lb/in bends the post by 114 890 lb-in at 45.5 in. The fire on one side puts the axial load of 40
// 000 lb 0.9 in off the axis. Its eccentricity of 0.6 in at the top acts the other way, with 0.2845 in at this height:
// 40 000 (0.9 - 0.2845) = 24 620 lb-in. The ratio is 0.139² + (114 890 + 24 620) / 180.3 / 3420.
TEST_F(ByHandInTheUS, EccentricityMayRelieveAPostInAFire) {
  WColumn post = Column("Timber-soft", "D.Fir-L", "No.1", 11.5f, 11.5f, 96);
  Line(post, Live, 100);
  Burn(post, 40000, 60, {{"pushed and pulled", {true, false, false, false}, -0.6f, 0.2455f}});
}

// LTRP 3.1.1.1: a sheathed 2 x 4 has a factor of 1.5 against wind on its wall, but not
// against vertical wind load from its roof.
TEST_F(ByHandInTheUS, SheathingFactorOfStudsAppliesToWindOnTheWallOnly) {
  const auto factor = [&](float onTheWall, int alternative) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 3.5f);
    Span(stud, {0, 96}, 1);
    stud.data.loadSharing = LoadSharing::Case1;
    stud.data.sheathedBothSides = true;
    stud.column->widthLateralSupport = LateralSupport::Continuous;
    Axial(stud, Wind, 1500);
    stud.SetAxialLoadEccentricity(0.58f);
    for (const auto& load : stud.data.loads) load->SetAlternative(alternative);
    if (onTheWall != 0) Line(stud, Wind, onTheWall)->SetAlternative(alternative != 0 ? 2 : 0);
    return Design(stud).combined.Cr;
  };
  EXPECT_EQ(factor(2, 0), 1.5f);
  EXPECT_EQ(factor(0, 0), 1.15f);
  // The wind on the wall and the wind on the roof come from different sides, so they don't act together.
  EXPECT_EQ(factor(0.1f, 1), 1.15f);
}

// 6000 lb downwards at a quarter of the span and 6000 lb upwards in its middle cause reactions of 4500 and -3000 lb.
// Each is reported by itself, since either load may be absent.
TEST_F(ByHandInTheUS, ReactionsToOpposingLoadsAreReportedSeparately) {
  WBeam beam = FourByTwelve({0, 96});
  Point(beam, Live, 6000, 24 + 1.75f);
  Point(beam, Live, -6000, 48 + 1.75f);
  Design(beam);
  const auto [down, up] = beam.GetCurrentAnalysis()->supports[0].byLoadType[static_cast<size_t>(Live)];
  EXPECT_NEAR(down, 4500, 1);
  EXPECT_NEAR(up, -3000, 1);
}

// The live load and the dead load cause a deflection of 0.078 in each, on a span of 12 ft with wet wood (E
// = 1.44e6 psi). The limit L/240 is 0.6 in.
TEST_F(ByHandInTheUS, Deflection) {
  Check({{"wet wood creeps by 2", 0.390f,
          [&] {
            WBeam beam = FourByTwelve({0, 144});
            beam.data.dryService[0] = false;
            Line(beam, Dead, 100 / 12.0f);
            Line(beam, Live, 100 / 12.0f);
            return Design(beam).deflection.worst[TotalDeflection].ratio;
          }},
         {"storage without the live load that relieves it", 0.1713f, [&] {
            settings_.gravity.Procedure = DesignProcedure::LRFD;
            WBeam beam = FourByTwelve({0, 120, 240}, 2);
            Part(beam, Live, 20, 0, 120);
            Part(beam, StorageLiveUS, 20, 120, 240);
            return Design(beam).deflection.worst[LiveDeflection].ratio;
          }}});
}

TEST_F(ByHandInTheUS, Panels) {
  Check(
      {{"CLT creeps by 2, and its shear has a form factor", 1.13f, [&] {
          IMembrixBeam floor;
          floor.SetUp({.units = "IMPERIAL",
                       .kind = "FLOOR PANEL",
                       .material = "CLT",
                       .species = "S-P-F",
                       .grade = "V2",
                       .depth = 4.125f,
                       .span = 10.5f,
                       .totalDeflectionLimit = 240});
          floor.SetAreaLoad(60, 12, Dead);
          floor.SetAreaLoad(40, 12, Live);
          MErrorArray log;
          floor.Design(log);
          return floor.GetMember().GetDesignResults(WDesignResults::Governing)->deflection.worst[TotalDeflection].ratio;
        }}});
}

// After an hour of fire only the upper layer of the panel is left. It is 1.378 in thick, with a strength of 1200 psi,
// and resists 3.798 in³ x 0.85 x 1200 x 2.85 = 11 040 lb-in. It has almost no shear deformation, so the moment at the
// support is w L² / 8 = 9600 lb-in. The whole panel would have a tenth less moment there.
TEST_F(ByHandInTheUS, FireIncreasesTheMomentOverASupportOfAPanel) {
  constexpr float width = 12, depth = 105 / 25.4f;
  WBeam floor;
  floor.data.databaseType = DatabaseType::Slab;
  floor.SetUsage(Usage::FloorPanel);
  EXPECT_TRUE(floor.SetMaterial("CLT") && floor.SetSpecies("E. Softwoods") && floor.SetGrade("E3"));
  EXPECT_TRUE(floor.SetWidth(width, SizeForm::Actual) && floor.SetDepth(depth, SizeForm::Actual));
  floor.data.width = {width, width};
  floor.data.depth = {depth, depth};
  floor.data.builtUpFastener = BuiltUpFastener::NoPlies;
  floor.data.outerLayerOrientation = PanelOrientation::AlongSpan;
  floor.data.fireDesign.exposedSides = 1;
  floor.UpdateFireSides();
  Span(floor, {0, 96, 192}, 2);
  Line(floor, Dead, 40 / 12.0f);
  Line(floor, Live, 60 / 12.0f);
  Design(floor);
  EXPECT_NEAR(floor.GetDesignResults(WDesignResults::Fire)->bending.sign[1].ratio, 0.869f, 0.003f);
}

// 8 x 5.5 in is nominally 8 x 6, which is neither a beam nor a stringer. So Fb is 1200 psi,
// and the section modulus is 8 x 5.5^2 / 6.
TEST_F(ByHandInTheUS, TypedTimberSizesAreClassifiedByNominalSize) {
  WBeam beam = Beam("Timber-soft", "D.Fir-L", "No.1", 8, 5.5f, {0, 96});
  Line(beam, Live, 20);
  EXPECT_NEAR(Design(beam).bending.sign[0].resistance, 1200 * 40.33, 20);
}

// The seat of a hanger has a fixed length. So the design knows the bearing lengths of a joist on hangers from
// the start, and with them its clear span.
TEST_F(ByHandInTheUS, ClearSpansOfJoistsOnHangersAreDesigned) {
  for (const auto& [depth, span, load] :
       {std::tuple{9.5f, 110.0f, 18.7628f}, {9.5f, 125, 16.6043f}, {14, 200, 14.694f}}) {
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, depth);
    joist.data.spanType = SpanType::Clear;
    Span(joist, {0, span}, 1);
    for (const auto& support : joist.data.supportingMembers) support->SetSupportType(SupportType::TableHanger);
    Line(joist, Live, load);
    MErrorArray log;
    EXPECT_EQ(DesignMember(joist, settings_, log), DesignOutcome::Designed) << span;
  }
}

TEST_F(ByHandInTheUS, LateralStabilityOfIJoistFlanges) {
  WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
  Span(joist, {0, 192}, 1);
  Line(joist, Dead, 20 / 12.0f);
  Line(joist, Live, 60 / 12.0f);
  EXPECT_NEAR(Design(joist).bending.sign[0].ratio, 0.72f, 0.01f);
  joist.beam->topLateralSupport = LateralSupport::AtSupports;
  const std::vector<DesignMessage> messages = Design(joist).messages;
  EXPECT_FALSE(joist.results.passed) << "le/b = 77";
  ASSERT_FALSE(messages.empty());
  EXPECT_TRUE(messages[0].text.starts_with("TQR 7.3.5 ")) << messages[0].text;
  joist.beam->topLateralSupport = 48;
  // Finds the stability factor of the flange. Its stress at the moment resistance is 1093 psi, le/b is 19.2, and the
  // buckling stress is FcE = 0.822 x 1.55e6 x 0.5184 / 368.6.
  EXPECT_NEAR(Design(joist).bending.sign[0].stabilityFactor, 0.830f, 0.001f);
  joist.data.dryService[0] = false;
  MErrorArray log;
  EXPECT_EQ(DesignMember(joist, settings_, log), DesignOutcome::Refused);
}

// The flange is 38.1 mm thick and has an E of 10 690 MPa. Its stress at the moment resistance is 12.57 MPa, and le/b is
// 18.90: KC = 1 / (1 + 12.57 x 18.90³ / (35 x 0.82 x 10 690)).
TEST_F(ByHandCanada, LateralStabilityOfIJoistFlanges) {
  WJoist joist = Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f);
  Span(joist, {0, 4800}, 1);
  Line(joist, Live, 1);
  joist.beam->topLateralSupport = 1200;
  EXPECT_NEAR(Design(joist).bending.sign[0].stabilityFactor, 0.7835f, 0.0005f);
}

// Wind lifts the joist between its supports. This compresses 103 in of the lower flange, which is 1.5 in wide and has
// no lateral support there. The moment over the support is greater, but the flange is supported there.
TEST_F(ByHandInTheUS, LowerFlangesOfIJoistsMayBuckleUnderUplift) {
  WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-20", 1.5f, 9.5f);
  Span(joist, {0, 192, 384}, 2);
  Line(joist, Dead, 20 / 12.0f);
  joist.beam->bottomLateralSupport = LateralSupport::AtSupports;
  EXPECT_TRUE(Design(joist).bending.passed);
  Point(joist, Wind, -130 / 0.6f, 48);
  EXPECT_FALSE(Design(joist).bending.passed);
  joist.beam->bottomLateralSupport = 48;
  EXPECT_TRUE(Design(joist).bending.passed);

  WJoist overhanging = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-20", 1.5f, 9.5f);
  Span(overhanging, {0, 192, 240}, 2, Cantilevers::Last);
  Part(overhanging, Live, 40 / 12.0f, 0, 192);
  Point(overhanging, Live, 1, 216);
  overhanging.beam->bottomLateralSupport = LateralSupport::AtSupports;
  EXPECT_TRUE(Design(overhanging).bending.passed);
}

}  // namespace
