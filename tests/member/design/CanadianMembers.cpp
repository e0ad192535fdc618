// Everyday members of Canada, from the user's input to the ratio of each check. The ratios were calculated by hand with
// the formulas of CSA O86, in newtons and millimetres. g is the own weight per
// millimetre, w the load per millimetre, M and V are moment and shear, Mr and Vr the resistances.
#include "member/api/IMembrixBeam.h"
#include "member/results/WDesign.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class CanadianMembers : public WholeMember {
 protected:
  CanadianMembers() : WholeMember(REGION::Canada, 89) {}

  // Makes a member that doesn't share its load with others.
  template <class Member>
  static Member MakeSingle(const char* material, const char* species, const char* grade, float b, float d) {
    Member member = Make<Member>(material, species, grade, b, d);
    member.data.loadSharing = LoadSharing::None;
    return member;
  }
  // Makes a joist with sheathing that doesn't help it in bending.
  static WJoist MakeJoist(Usage usage, float b, float d, float spacing, LoadSharing sharing) {
    WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", b, d);
    joist.joist->sheathing = {
        .kind = 2, .thicknessIndex = 4, .attachment = PanelAttachment::Nailed};  // OSB of 18, nailed
    joist.SetUsage(usage);
    joist.SetSpacing(spacing);
    joist.data.loadSharing = sharing;
    return joist;
  }
  static WLoad* Line(WMember& member, WMemberLoadType type, float perMillimetre) {
    return Load(member, type, WDistribution::Line, perMillimetre);
  }
};

// A beam of 89 x 286 with a span of 3600. It has no bracing, and needs none since d/b is below 4.
//   section: S = 1 213 300, I = 173.5e6; load: g = 0.134, w = 1.25 x 1.134 + 4.5 = 5.918
//   moment: M = 5.918 x 3600² / 8 = 9.587e6; Mr = 0.9 x 10 x 1.1 S = 12.012e6
//   shear: V = 5.918 (1800 - 286 - 44.5) = 8696; Vr = 0.9 x 1.9 x 25 454 / 1.5 x 1.1 = 31 919
//   live deflection: 5 x 3 x 3600^4 / (384 x 11 000 I) = 3.438, of 10 allowed
//   bearing force: 5.918 x 1800 + 5.75 x 44.5 = 10 908; resistance: 0.8 x 7 x 89 x 89 = 44 358
TEST_F(CanadianMembers, FloorBeam) {
  WBeam beam = MakeSingle<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
  Span(beam, {0, 3600}, 1);
  Line(beam, Dead, 1);
  Line(beam, Live, 3);
  Expect(beam, {.bending = 0.7981f, .shear = 0.2724f, .deflection = 0.3438f, .bearing = 0.2459f});
}

// A header of two plies of 38 x 235 carries a roof, and a truss 600 from the reaction.
//   section: S = 699 517, I = 82.19e6, g = 0.0816
//   w = 1.25 x 2.0816 + 6 = 8.602; R = 8.602 x 900 + 6000 x 1200 / 1800 = 11 742
//   moment: M at (11 742 - 6000) / 8.602 = 667: 5.516e6; built up: KH 1.1, Mr = 0.9 x 11.8 x 1.1 x 1.1 S = 8.989e6
//   shear: V = 11 742 - 8.602 x 279.5 = 9338; Vr = 0.9 x 1.5 x 17 860 / 1.5 x 1.1 x 1.1 = 19 450
//   deflection under 0.9 S near midspan: 1.109, of 5 allowed
//   bearing force: 11 742 + 8.5 x 44.5 = 12 120; resistance: 0.8 x 5.3 x 76 x 89 = 28 679
TEST_F(CanadianMembers, Header) {
  WBeam header = Make<WBeam>("Built-up", "S-P-F", "No.1/No.2", 38, 235, 2);
  header.data.loadSharing = LoadSharing::Case1;
  Span(header, {0, 1800}, 1);
  header.beam->topLateralSupport = LateralSupport::Continuous;
  Line(header, Dead, 2);
  Line(header, Snow, 4);
  Load(header, Snow, WDistribution::Point, 4000)->SetStart(600 + 44.5f);  // measured from the end of the member
  Expect(header, {.bending = 0.6137f, .shear = 0.4801f, .deflection = 0.2219f, .bearing = 0.4226f});
}

// Roof joists of 38 x 184, 600 apart, share their load. They lie on a plate, with a slope of 1 in 3: cos = 0.9487.
//   section: S = 214 421, I = 19.73e6, g = 0.032
//   moment: M = (1.25 x 0.332 / 0.9487 + 1.8) 3600² / 8 = 3.625e6; Mr = 0.9 x 11.8 x 1.4 x 1.2 S = 3.826e6
//   across the joist w = 1.25 x 0.332 x 0.9487 + 1.8 x 0.9 = 2.014 on 3795
//   shear: V = 2.014 (1897 - 184 - 44.5) = 3361; Vr = 0.9 x 1.5 x 6992 / 1.5 x 1.4 x 1.2 = 10 572
//   deflection under 0.9 S: 5 x 0.972 x 3795^4 / (384 x 9500 I) = 14.00, of 10.54 allowed
//   bearing force: 4027 + 2.195 x 44.5 = 4125; resistance: 0.8 x 5.602 x 38 x 89
//   (strengths of 11.5 and 5.3 give 5.602 at 71.6 degrees to the grain)
//   plate, 38 along its grain and 89 across its thickness of 38: 0.8 x 5.3 x 1.2507 x 1.15 x 38 x 89 = 20 625
TEST_F(CanadianMembers, RoofJoist) {
  WJoist joist = MakeJoist(Usage::RoofJoist, 38, 184, 600, LoadSharing::Case2);
  Span(joist, {0, 3600}, 1);
  joist.data.slopeAngle = 18.4349f;
  for (const auto& support : joist.data.supportingMembers) {
    support->SetSupportType(SupportType::SillPlate);
    support->SetDefaultMaterial(DatabaseType::SillPlate);
    EXPECT_TRUE(support->SetSpecies("S-P-F"));
  }
  Line(joist, Dead, 0.3f);
  Line(joist, Snow, 1.2f);
  Expect(joist, {.bending = 0.9474f, .shear = 0.3179f, .deflection = 1.3285f, .bearing = 0.2722f, .support = 0.2000f});
}

// A sheathed stud of 38 x 89, 2.4 m high.
//   axial force: P = 1.25 x 2037 + 6000 = 8546
//   slenderness: Cc = 26.97; size factor: KZc = 6.3 (89 x 2400)^-0.13 = 1.278
//   KC = 1 / (1 + 9 x 1.278 x 26.97³ / (35 x 5500)) = 0.4605; Pr = 0.8 x 9 x 3382 x 1.278 x 0.4605 = 14 329
TEST_F(CanadianMembers, WallStud) {
  WWallStud stud = MakeSingle<WWallStud>("Lumber-soft", "S-P-F", "No.3/Stud", 38, 89);
  stud.SetSpacing(400);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 2400}, 1);
  Axial(stud, Dead, 2000);
  Axial(stud, Live, 4000);
  Expect(stud, {.axial = 0.5964f});
}

// A post of 140 x 140, 3 m high.
//   axial force: P = 1.25 x 40 310 + 90 000 = 140 388; slenderness: Cc = 21.43; factors: KZc = 1.170, KC = 0.6182
//   resistance: Pr = 0.8 x 12.2 x 19 600 x 1.170 x 0.6182 = 138 409
TEST_F(CanadianMembers, Post) {
  WColumn post = MakeSingle<WColumn>("Timber-soft", "D.Fir-L", "No.1", 140, 140);
  Span(post, {0, 3000}, 1);
  Axial(post, Dead, 40000);
  Axial(post, Live, 60000);
  Expect(post, {.axial = 1.0143f});
}

// A glulam girder of 175 x 684 with a span of 9 m, braced every 1.2 m.
//   section: S = 13.65e6, I = 4667e6; load: g = 0.631, w = 20.789
//   moment: M = 20.789 x 9000² / 8 = 210.5e6; CB = 7.2; KZbg = (130/175 x 610/684 x 9100/9000)^0.1 = 0.9607;
//   Mr = 0.9 x 30.6 x 0.9607 S = 361.0e6
//   shear: V = 78 406 of 143 640, or by the total load, which gives a lower ratio: 187 102 of
//   0.9 x 0.48 x 2 x 119 700 x 3.565 x 1.0773^-0.18 = 363 789
//   live deflection: 5 x 10 x 9000^4 / (384 x 12 800 I) = 14.30, of 25 allowed
//   bearing force: 93 551 + 20 x 44.5 = 94 441; resistance: 0.8 x 7 x 1.15 x 175 x 89 = 100 303
TEST_F(CanadianMembers, GlulamGirder) {
  WBeam girder = MakeSingle<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 684);
  Span(girder, {0, 9000}, 1);
  girder.beam->topLateralSupport = 1200;
  Line(girder, Dead, 4);
  Line(girder, Live, 10);
  Expect(girder, {.bending = 0.5830f, .shear = 0.5143f, .deflection = 0.5721f, .bearing = 0.9416f});

  // An hour of fire takes 42 + 7 from each of three sides, and leaves 77 x 635 of the girder.
  //   section: S = 5.175e6; load: D + L = 14.631
  //   M = 148.1e6; Fb = 30.6 x 1.35 x 1.15 = 47.5, CB = 15.71, CK = 16.17, KL = 0.7029; Mr = 47.5 x 0.7029 S = 172.8e6
  //   shear by the total load: 131 682 of 0.48 x 2 x 1.35 x 1.15 x 48 895 x 3.565 x 1.0773^-0.18 = 256 340
  girder.data.fireDesign.exposedSides = 3;
  MErrorArray log;
  ASSERT_EQ(DesignMember(girder, settings_, log), DesignOutcome::Designed);
  const MemberDesignData* burnt = girder.data.product.GetDesignResults(WDesignResults::Fire);
  ASSERT_NE(burnt, nullptr);
  EXPECT_NEAR(burnt->bending.sign[0].ratio, 0.8574f, 0.001f);
  EXPECT_NEAR(burnt->shear.ratio, 0.5137f, 0.001f);
}

// A beam of 89 x 235 with a span of 3 m and a cantilever of 1.2 m. The live load may act on one of them alone.
//   section: S = 819 171, I = 96.25e6, g = 0.110
//   load: 1.25 D = 1.138, 1.5 L = 3.6
//   moment in the span: M+ = 6834² / (2 x 4.738) = 4.928e6 with R = 4.738 x 1500 - 1.138 x 1200² / 6000 = 6834
//   moment over the support: M- = 4.738 x 1200² / 2 = 3.411e6; Mr = 0.9 x 10 x 1.2 S = 8.847e6
//   shear left of the inner support: V = 4.738 x 1500 + 3.411e6 / 3000 - 4.738 x 279.5 = 6920; Vr = 28 612
//   live load between the supports lifts the free end: 2.4 x 3000³ x 1200 / (24 x 11 000 I) = 3.060; 1200/180 allowed
//   bearing force on the inner support: 4.738 x 4200² / 6000 = 13 929; resistance: 0.8 x 7 x 89 (89 + 9.5) = 49 105
TEST_F(CanadianMembers, Overhang) {
  WBeam beam = MakeSingle<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 235);
  Span(beam, {0, 3000, 4200}, 2, Cantilevers::Last);
  Line(beam, Dead, 0.8f);
  Line(beam, Live, 2.4f)->SetPatternFlag(true);
  Expect(beam,
         {.bending = 0.5571f, .negativeBending = 0.3856f, .shear = 0.2418f, .deflection = 0.4590f, .bearing = 0.2837f});
}

// Joists of 38 x 235, 400 apart, over two spans of 4.2 m. They share their load, and have bridging every 600.
//   section: S = 349 758, I = 41.10e6, g = 0.041
//   load: 1.25 D = 0.351, 1.5 L = 1.35
//   M- = 1.701 x 4200² / 8 = 3.751e6; CB = 13.69, CK = sqrt(0.97 x 9500 / 16.52) = 23.62, KL = 0.9623;
//   Mr = 0.9 x 16.52 x 1.1 x 0.9623 S = 5.504e6
//   M+ with one span loaded: R = 4200 (3/8 D + 7/16 L) = 3034; 3034² / (2 x 1.701) = 2.705e6 of 5.720e6
//   shear: V = 5/8 x 1.701 x 4200 - 1.701 x 279.5 = 3990; Vr = 0.9 x 1.5 x 8930 / 1.5 x 1.4 x 1.1 = 12 377
//   live deflection with one span loaded: 0.00915 x 0.9 x 4200^4 / (9500 I) = 6.564, of 11.67 allowed
//   OSB of 18 makes the joist stiffer: with EA 8.484e7 and 44 000 x 400 = 1.76e7, 126.5 apart,
//   EI = 3.904e11 + 2.88e8 + 126.5² x 1.458e7 = 6.239e11; 45 % of the increase count: x 1.269
//   span allowed by vibration: EIeff = 1.2 x 401 685, mL = 8.482, Ktss = 0.3815: 4.165, braced: 4.374
//   bearing force on the inner support: 1.25 x 1.701 x 4200 = 8930; resistance without a bearing factor,
//   since the bending stress is high: 0.8 x 5.3 x 38 x 89 = 14 340
TEST_F(CanadianMembers, JoistOfTwoSpans) {
  WJoist joist = MakeJoist(Usage::FloorJoist, 38, 235, 400, LoadSharing::Case2);
  Span(joist, {0, 4200, 8400}, 2);
  joist.beam->bottomLateralSupport = 600;
  joist.joist->sheathing.compositeAction = 0.45f;
  Line(joist, Dead, 0.24f);
  Line(joist, Live, 0.9f)->SetPatternFlag(true);
  Expect(joist, {.bending = 0.4729f,
                 .negativeBending = 0.6814f,
                 .shear = 0.3224f,
                 .deflection = 0.4433f,
                 .bearing = 0.6228f,
                 .vibration = 0.9603f});
}

// A braced beam of three plies of 38 x 286, which share the load. The dead load is greater than the live load.
//   section: S = 1.554e6, I = 222.2e6, g = 0.149
//   load: w = 1.25 x 3.149 + 3 = 6.936; duration factor: PL/PS = 1.574, KD = 1 - log 1.574 / 2 = 0.9014
//   moment: M = 6.936 x 3600² / 8 = 11.24e6; Mr = 0.9 x 11.8 x 1.1 x 0.9014 S = 16.37e6
//   shear: V = 6.936 x 1469.5 = 10 193; Vr = 0.9 x 1.5 x 32 604 / 1.5 x 1.1 x 0.9014 = 29 096
//   total deflection: 5 x 5.149 x 3600^4 / (384 x 9500 I) = 5.334, of 15 allowed
//   bearing force: 12 485 + 6.75 x 44.5 = 12 786; resistance: 0.8 x 5.3 x 0.9014 x 114 x 89 = 38 778
TEST_F(CanadianMembers, BuiltUpBeam) {
  WBeam beam = Make<WBeam>("Built-up", "S-P-F", "No.1/No.2", 38, 286, 3);
  Span(beam, {0, 3600}, 1);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  beam.data.loadSharing = LoadSharing::Case1;
  Line(beam, Dead, 3);
  Line(beam, Live, 2);
  Expect(beam, {.bending = 0.6866f, .shear = 0.3503f, .deflection = 0.3556f, .bearing = 0.3297f});
}

// Joists of 38 x 235, 400 apart. A notch at the left end is 40 deep, and ends 60 beyond the bearing.
//   section: S = 349 758, I = 41.10e6; load: w = 1.501
//   moment: M = 1.501 x 3600² / 8 = 2.432e6; Mr = 0.9 x 11.8 x 1.1 S = 4.086e6
//   the notch reaches 60 + 44.5 from the centre of the support: KN = 1.220;
//   shear: V = 1.501 x 1800 = 2702; Fr = 0.9 x 0.5 x 8930 x 1.220 = 4902
//   live deflection: 5 x 0.8 x 3600^4 / (384 x 9500 I) = 4.481, of 10 allowed
//   span allowed by vibration: EIeff = 401 685, mL = 8.482, Ktss = 0.3842: 3.951, braced: 4.149
//   bearing force: 2702 + 1.45 x 44.5 = 2766; resistance: 0.8 x 5.3 x 38 x 89 = 14 340
TEST_F(CanadianMembers, NotchedJoist) {
  WJoist joist = MakeJoist(Usage::FloorJoist, 38, 235, 400, LoadSharing::None);
  Span(joist, {0, 3600}, 1);
  joist.SetEndNotches(40, 149, NotchedEnds::First, NotchKind::Bottom);
  Line(joist, Dead, 0.2f);
  Line(joist, Live, 0.8f);
  Expect(joist,
         {.bending = 0.5951f, .shear = 0.5512f, .deflection = 0.4481f, .bearing = 0.1929f, .vibration = 0.8677f});
}

// A braced beam of two plies of laminated veneer lumber, 44 x 302 each.
//   section: S = 1.348e6, I = 203.3e6; load: g = 0.131, w = 8.789
//   moment: M = 8.789 x 4800² / 8 = 25.31e6; Mr = 0.9 x 33 x 1.001 S = 40.08e6
//   shear: V = 8.789 x 2400 = 21 094; Vr = 0.9 x 3.6 x 26 815 / 1.5 = 57 919
//   live deflection: 5 x 4.5 x 4800^4 / (384 x 13 800 I) = 11.09, and 1.2 x 4.5 x 4800² / (8 x 862.5 x 26 815)
//   = 0.67 from shear, of 13.33 allowed
//   bearing force: 21 094 + 8.625 x 44.5 = 21 478; resistance: 0.8 x 9.4 x 88.9 x 89 = 59 500
TEST_F(CanadianMembers, LaminatedVeneerBeam) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 44.45f, 301.625f, 2);
  Span(beam, {0, 4800}, 1);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  Line(beam, Dead, 1.5f);
  Line(beam, Live, 4.5f);
  Expect(beam, {.bending = 0.6316f, .shear = 0.3642f, .deflection = 0.8820f, .bearing = 0.3610f});
}

// Dead load only: KD is 0.65, except for one maker's product, which still resists 59 500 N.
TEST_F(CanadianMembers, OneMakersLVLBearingHasNoLongTermFactor) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 44.45f, 301.625f, 2);
  Span(beam, {0, 4800}, 1);
  beam.GetSupportAt(0)->SetSupportType(SupportType::Wall);
  beam.GetSupportAt(0)->SetDefaultMaterial(DatabaseType::Wall);
  Line(beam, Dead, 1.5f);
  const auto bearing = [&] {
    Design(beam);
    return beam.data.product.GetDesignResults(WDesignResults::Governing)->bearing.supports[0];
  };
  const BearingResults::Support generic = bearing();
  EXPECT_NEAR(generic.capacity, 0.65f * 59500, 50);
  const_cast<MaterialEntry*>(beam.GetMaterial())->productCode = ProductCode::LVL14;
  EXPECT_NEAR(bearing().capacity, 59500, 50);
  EXPECT_FLOAT_EQ(bearing().durationFactor, 1);
  EXPECT_FLOAT_EQ(bearing().supportCapacity, generic.supportCapacity) << "the plate below gains nothing";
}

// A column of 89 x 140 in a wall, 3 m high, with wind on its narrow face.
//   section: A = 12 460, S = 290 733, I = 20.35e6; own weight: g x 3000 = 171
//   axial force under 1.25 D + 1.5 S: 28 214; Cc = 21.43, KZc = 1.170, KC = 0.6321;
//   Pr = 0.8 x 11.5 A x 1.170 x 0.6321 = 84 798
//   1.25 D + 1.4 W + 0.5 S, KD 1.15: 16 214 of 92 417; M = 1.26 x 3000² / 8 = 1.418e6; Mr = 0.9 x 11.8 x 1.15 x 1.5 S =
//   5.326e6; PE = 9.87 x 6500 I / 3000² = 145 065: 0.1754² + 0.2661 / (1 - 0.1118) = 0.3304
//   shear: V = 1.26 x 1500 = 1890; Vr = 0.9 x 1.5 x 1.15 x 1.5 A / 1.5 = 19 344
//   deflection under 0.75 W: 5 x 0.675 x 3000^4 / (384 x 9500 I) = 3.682, of 3000/180 allowed
TEST_F(CanadianMembers, ColumnInTheWind) {
  WColumn column = MakeSingle<WColumn>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 140);
  Span(column, {0, 3000}, 1);
  column.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(column, Dead, 8000);
  Axial(column, Snow, 12000);
  Line(column, Wind, 0.9f);
  Expect(column, {.bending = 0.2661f, .shear = 0.0977f, .deflection = 0.2209f, .axial = 0.3327f, .combined = 0.3304f});
}

// A floor panel of five layers, 35 thick each, with a span of 4.8 m. The values are for a strip 1 m wide.
//   load: g = 0.800, w = 1.25 x 1.8 + 3.6 = 5.850
//   stiffness and section modulus:
//   EI = 11 700 (3 x 3.573e6 + 2 x 35 000 x 70²) + 300 (2 x 3.573e6 + 2 x 35 000 x 35²) = 4.166e12, S = 4.070e6;
//   GA = 140² x 1000 / (2 x 35 / 731.25 + 2 x 35 / 56.25) = 14.62e6
//   moment: M = 5.850 x 4800² / 8 = 16.85e6; Mr = 0.9 x 28.2 x 0.85 S = 87.80e6
//   shear: V = 5.850 (2400 - 175 - 44.5) = 12 756; Vr = 0.9 x 0.5 x 175 000 / 1.5 = 52 500
//   total deflection with w = 2 x 1.8 + 2.4: 5 w 4800^4 / 384 EI + w 4800² / 8 GA = 11.14, of 4800/180 allowed
//   span allowed by vibration: 0.11 x (4.166e6)^0.29 / 81.57^0.12 = 5.392
//   bearing force: 5.850 x 2400 + 4.85 x 44.5 = 14 256; resistance: 0.8 x 5.3 x 1000 x 89 = 377 360
TEST_F(CanadianMembers, CrossLaminatedFloor) {
  IMembrixBeam floor;
  floor.SetUp({.units = "METRIC",
               .kind = "FLOOR PANEL",
               .material = "CLT",
               .species = "S-P-F",
               .grade = "E1",
               .depth = 175,
               .span = 4.8f});
  floor.SetAreaLoad(1, 1000, Dead);
  floor.SetAreaLoad(2.4f, 1000, Live);
  ASSERT_TRUE(floor.PrepareDesign());
  for (const auto& support : floor.GetMember().data.supportingMembers) {
    support->SetSupportType(SupportType::OtherNonWood);
    support->SetBearingLength(89);
  }
  Expect(floor.GetMember(),
         {.bending = 0.1919f, .shear = 0.2430f, .deflection = 0.4176f, .bearing = 0.0378f, .vibration = 0.8902f});
}

// A hollow steel column, HSS 127 x 76 x 6.4, is 3.5 m high. The wind acts on its narrow face.
//   section: A = 2320, Ix = 4.70e6, Zx = 93 400, rx = 45.1, ry = 30.1
//   axial force under 1.25 D + 1.5 L: 195 781; KL/r = 116.3, lambda = 1.548;
//   Cr = 0.9 A x 350 (1 + 1.548^2.68)^(-1/1.34) = 249 218
//   with 0.4 W: M = 0.6 x 3500² / 8 = 918 750; Mr = 0.9 x 350 Zx = 29.42e6; Ce = 9.87 x 200 000 Ix / 3500² = 757 341,
//   U1 = 1 / (1 - 0.2585) = 1.349: 0.7856 + 1.349 x 0.0312 = 0.8277
//   1.4 W: M = 3.216e6; V = 3675; h = 101.8, Vr = 0.9 x 2 x 101.8 x 6.3 x 0.66 x 350 = 266 669
//   deflection under 0.75 W: 5 x 1.125 x 3500^4 / (384 x 200 000 Ix) = 2.338, of 3500/180 allowed
TEST_F(CanadianMembers, HollowSteelColumn) {
  WColumn column = Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127);
  Span(column, {0, 3500}, 1);
  Axial(column, Dead, 60000);
  Axial(column, Live, 80000);
  Line(column, Wind, 1.5f);
  Expect(column, {.bending = 0.1093f, .shear = 0.0138f, .deflection = 0.1203f, .axial = 0.7856f, .combined = 0.8277f});
}

}  // namespace
