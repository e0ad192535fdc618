// Everyday members of the US, from the user's input to the ratio of each check. The ratios were calculated by hand with
// the formulas of the standard, in pounds and inches. g is the own weight per inch, w the load
// per inch, M and V are moment and shear, M' and V' the resistances.
#include "member/api/IMembrixBeam.h"
#include "member/results/WDesign.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class USMembers : public WholeMember {
 protected:
  USMembers() : WholeMember(REGION::USA, 3.5f) {}

  static WJoist MakeJoist(Usage usage, const char* species, float b, float d, float spacing) {
    WJoist joist = Make<WJoist>("Lumber-soft", species, "No.2", b, d);
    joist.SetUsage(usage);
    joist.SetSpacing(spacing);
    return joist;
  }

  static WLoad* PerFoot(WMember& member, WMemberLoadType type, float magnitude) {
    return Load(member, type, WDistribution::Line, magnitude / 12);
  }
};

// A beam of 4 x 12 without bracing, with a span of 144 in.
//   section: S = 73.83, I = 415.3; load: g = 0.779, w = 5 + 0.779 + 16.667 = 22.446
//   moment: M = 22.446 x 144² / 8 = 58 180; Fb* = 900 x 1.1 = 990; le = 1.63 x 144 + 3 x 11.25 = 268.5, RB = 15.70,
//   FbE = 1.2 x 580 000 / 246.6 = 2823, CL = 0.9747; M' = 71 240
//   shear: V = 22.446 (72 - 11.25 - 1.75) = 1324; V' = 180 x 39.375 / 1.5 = 4725
//   total deflection: 5 (1.5 x 5.779 + 16.667) 144^4 / (384 x 1.6e6 x 415.3) = 0.2135, of 0.6 allowed
//   bearing force: 22.446 x 72 + 21.667 x 1.75 = 1654; resistance: 625 x 3.5 x 3.5 = 7656
TEST_F(USMembers, FloorBeam) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  Span(beam, {0, 144}, 1);
  PerFoot(beam, Dead, 60);
  PerFoot(beam, Live, 200);
  Expect(beam, {.bending = 0.8167f, .shear = 0.2803f, .deflection = 0.3558f, .bearing = 0.2160f});

  settings_.ownWeightPart = 0;  // w = 21.667; deflection under live load alone: 0.1404 of 0.4
  Expect(beam, {.bending = 0.7884f, .shear = 0.2706f, .deflection = 0.3511f, .bearing = 0.2087f});
  settings_.ownWeightPart = 1;

  // The same beam, designed with load and resistance factors.
  //   load: w = 1.2 x 5.779 + 1.6 x 16.667 = 33.602; time effect factor: lambda 0.8
  //   M = 87 096; Fb* = 990 x 2.54 x 0.85 x 0.8 = 1710, Emin' = 580 000 x 1.76 x 0.85, CL = 0.9687; M' = 122 290
  //   shear: V = 1983; V' = 4725 x 2.88 x 0.75 x 0.8 = 8165; bearing: 2476.5 of 7656 x 1.67 x 0.9 = 11 507
  settings_.gravity.Procedure = DesignProcedure::LRFD;
  Expect(beam, {.bending = 0.7122f, .shear = 0.2428f, .deflection = 0.3558f, .bearing = 0.2152f});
}

// A header of two plies of 2 x 10 carries a roof, and a truss 24 in from the reaction. The snow counts as 0.7 S.
//   section: S = 42.78, I = 197.9, g = 0.467; duration factor: CD 1.15
//   load: w = 12.5 + 17.5 + 0.467 = 30.467; reaction: R = 1096.8 + 700 x 48 / 72 = 1563.5
//   moment: M at (1563.5 - 700) / 30.467 = 28.34 in: 29 036; M' = 875 x 1.1 x 1.15 x 42.78 = 47 353
//   shear: V = 1563.5 - 30.467 x 11 = 1228; V' = 135 x 1.15 x 27.75 / 1.5 = 2872
//   total deflection near midspan: 0.0635, of 0.3 allowed
//   bearing force: 1563.5 + 30 x 1.75 = 1616; resistance: 425 x 3 x 3.5 = 4463
TEST_F(USMembers, Header) {
  WBeam header = Make<WBeam>("Built-up", "S-P-F", "No.2", 1.5f, 9.25f, 2);
  Span(header, {0, 72}, 1);
  header.beam->topLateralSupport = LateralSupport::Continuous;
  PerFoot(header, Dead, 150);
  PerFoot(header, Snow, 300);
  Load(header, Snow, WDistribution::Point, 1000)->SetStart(24 + 1.75f);  // measured from the end of the member
  Expect(header, {.bending = 0.6132f, .shear = 0.4277f, .deflection = 0.2115f, .bearing = 0.3621f});
}

// Roof joists of 2 x 8, 24 in apart, lie on a plate with a slope of 4 in 12: cos = 0.9487. The snow counts as 0.7 S.
//   section: S = 13.14, I = 47.63, g = 0.183; duration factor: CD 1.15
//   moment: M = ((2 + 0.183) / 0.9487 + 3.5) 144² / 8 = 15 037; M' = 875 x 1.2 x 1.15 x 1.15 x 13.14 = 18 247
//   across the joist w = 2.183 x 0.9487 + 3.5 x 0.9 = 5.221 on 151.8 in
//   shear: V = 5.221 (75.9 - 9) = 349; V' = 135 x 1.15 x 10.875 / 1.5 = 1126
//   total deflection: 5 (1.5 x 2.071 + 3.15) 151.8^4 / (384 x 1.4e6 x 47.63) = 0.6485, of 0.6325 allowed
//   bearing force: 417.7 + 5.6 x 1.75 = 427.3; strength: 1388.6 and 425 give 456.8 at 71.6 degrees to the grain
//   plate of D.Fir-L, 1.5 in along its grain: 625 x 1.25 x 1.5 x 3.5 = 4102
TEST_F(USMembers, RoofJoist) {
  WJoist joist = MakeJoist(Usage::RoofJoist, "S-P-F", 1.5f, 7.25f, 24);
  Span(joist, {0, 144}, 1);
  joist.data.slopeAngle = 18.4349f;
  for (const auto& support : joist.data.supportingMembers) {
    support->SetSupportType(SupportType::SillPlate);
    support->SetDefaultMaterial(DatabaseType::SillPlate);
  }
  PerFoot(joist, Dead, 24);
  PerFoot(joist, Snow, 60);
  Expect(joist, {.bending = 0.8241f, .shear = 0.3103f, .deflection = 1.0253f, .bearing = 0.1782f, .support = 0.1042f});
}

// A sheathed stud of 2 x 4, 8 ft high.
//   axial force: P = 1200 + 8.5; strength without buckling: Fc* = 725 x 1.05 = 761.3
//   le/d = 27.43, FcE = 0.822 x 440 000 / 752.3 = 480.7, CP = 0.5193; P' = 761.3 x 0.5193 x 5.25 = 2075
TEST_F(USMembers, WallStud) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "Stud", 1.5f, 3.5f);
  stud.SetSpacing(16);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 96}, 1);
  Axial(stud, Dead, 400);
  Axial(stud, Live, 800);
  Expect(stud, {.axial = 0.5823f});
}

// A post of 6 x 6, 10 ft high.
//   axial force: P = 15 000 + 71.9
//   buckling: le/d = 21.82, FcE = 0.822 x 580 000 / 476.0 = 1001.5, Fc = 1000, CP = 0.6915
//   resistance: P' = 691.5 x 30.25 = 20 918
TEST_F(USMembers, Post) {
  WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
  Span(post, {0, 120}, 1);
  Axial(post, Dead, 6000);
  Axial(post, Live, 9000);
  Expect(post, {.axial = 0.7205f});

  // The same post, designed with load and resistance factors.
  //   axial force: P = 1.2 x 6072 + 14 400 = 21 686; strength without buckling: Fc* = 1000 x 2.4 x 0.9 x 0.8 = 1728
  //   FcE = 1001.5 x 1.76 x 0.85 = 1498, CP = 0.6398; P' = 33 443
  settings_.gravity.Procedure = DesignProcedure::LRFD;
  Expect(post, {.axial = 0.6485f});
}

// A glulam girder of 5 1/8 x 21 with a span of 28 ft, braced every 4 ft.
//   section: S = 376.7, I = 3955; load: g = 2.065, w = 47.898
//   volume factor: CV = (21/28 x 12/21)^0.1 = 0.9188, less than the stability factor CL = 0.989
//   moment: M = 47.898 x 336² / 8 = 675 940; M' = 2400 x 0.9188 x 376.7 = 830 600
//   shear: V = 47.898 (168 - 21 - 1.75) = 6957; V' = 265 x 107.6 / 1.5 = 19 014
//   total deflection: 5 (1.5 x 14.565 + 33.333) 336^4 / (384 x 1.8e6 x 3955) = 1.286, of 1.4 allowed
//   bearing force: 47.898 x 168 + 45.833 x 1.75 = 8127; resistance: 650 x 5.125 x 3.5 = 11 659
TEST_F(USMembers, GlulamGirder) {
  WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 5.125f, 21);
  Span(girder, {0, 336}, 1);
  girder.beam->topLateralSupport = 48;
  PerFoot(girder, Dead, 150);
  PerFoot(girder, Live, 400);
  Expect(girder, {.bending = 0.8138f, .shear = 0.3659f, .deflection = 0.9188f, .bearing = 0.6970f});
}

// A beam of 4 x 10 with a span of 10 ft and a cantilever of 4 ft. The live load may act on one of them alone.
//   section: S = 49.91, I = 230.8, g = 0.641; load: D = 4.807, L = 12.5
//   moment in the span: M+ = 992.3² / (2 x 17.307) = 28 446 with R = 17.307 x 60 - 4.807 x 48² / 240 = 992.3
//   moment over the support: M- = 17.307 x 48² / 2 = 19 938; Fb* = 1200, lu = 120, CL = 0.9821; M' = 58 822
//   V, left of the inner support: 17.307 x 60 + 19 938 / 120 - 17.307 x 11 = 1014; V' = 180 x 32.375 / 1.5 = 3885
//   live load between supports lifts the free end: 12.5 x 120³ x 48 / (24 x 1.7e6 x 230.8) = 0.1101, of 48/180 allowed
//   bearing force on the inner support: 17.307 x 168² / 240 = 2035; resistance: 625 x 3.5 x (3.5 + 0.375) = 8477
TEST_F(USMembers, Overhang) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1", 3.5f, 9.25f);
  Span(beam, {0, 120, 168}, 2, Cantilevers::Last);
  PerFoot(beam, Dead, 50);
  PerFoot(beam, Live, 150)->SetPatternFlag(true);
  Expect(beam,
         {.bending = 0.4836f, .negativeBending = 0.3390f, .shear = 0.2611f, .deflection = 0.4128f, .bearing = 0.2401f});
}

// Joists of 2 x 10, 16 in apart, over two spans of 14 ft, with bridging every 2 ft.
//   section: S = 21.39, I = 98.93, g = 0.239; load: D = 1.572, L = 4.444
//   M- = 6.017 x 168² / 8 = 21 227; Fb* = 850 x 1.1 x 1.15 = 1075, CL of the lower edge 0.971; M' = 22 327
//   M+ with one span loaded: R = 168 (3/8 D + 7/16 L) = 425.7; 425.7² / (2 x 6.017) = 15 061; M' = 23 000
//   shear: V = 5/8 x 6.017 x 168 - 6.017 x 11 = 565.6; V' = 150 x 13.875 / 1.5 = 1388
//   live deflection with one span loaded: 0.00915 x 4.444 x 168^4 / (1.3e6 x 98.93) = 0.2517, of 0.4667 allowed
//   bearing force on the inner support: 1.25 x 6.017 x 168 = 1263; resistance: 405 x 1.5 (3.5 + 0.375) = 2354
TEST_F(USMembers, JoistOfTwoSpans) {
  WJoist joist = MakeJoist(Usage::FloorJoist, "Hem-Fir", 1.5f, 9.25f, 16);
  Span(joist, {0, 168, 336}, 2);
  joist.beam->bottomLateralSupport = 24;
  PerFoot(joist, Dead, 16);
  PerFoot(joist, Live, 160 / 3.0f)->SetPatternFlag(true);
  Expect(joist,
         {.bending = 0.6548f, .negativeBending = 0.9507f, .shear = 0.4076f, .deflection = 0.5394f, .bearing = 0.5367f});
}

// Cb doesn't apply to bearings of 6 in and more. So 5.9 in may be enough with Cb, and 6 in may not.
TEST_F(USMembers, ABearingThatIsRoundedUpToSixInchesIsLongEnough) {
  for (float load = 80; load < 100; load += 2) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 15.25f);
    Span(beam, {0, 120, 240}, 2);
    beam.GetSupportAt(1)->SetBearingLength(BearingLength::Unknown);
    beam.data.unknownBearingRule = UnknownBearingRule::Rounded;
    beam.data.bearingIncrement = 0.5f;
    Load(beam, Live, WDistribution::Line, load);
    ASSERT_NO_FATAL_FAILURE(Design(beam));
    const BearingResults::Support& found =
        beam.data.product.GetDesignResults(WDesignResults::Governing)->bearing.supports[1];
    EXPECT_LE(found.ratio, 1.0001f) << load;
    EXPECT_GT(found.ratio, 0.85f) << load;
  }
}

// A braced beam of three plies of 2 x 12. More than two plies share their load: Cr 1.15.
//   section: S = 94.92, I = 533.9; load: g = 1.094, w = 30.260
//   moment: M = 30.260 x 144² / 8 = 78 435; M' = 750 x 1.15 x 94.92 = 81 870
//   shear: V = 30.260 x 59 = 1785; V' = 175 x 50.625 / 1.5 = 5906
//   total deflection: 5 (1.5 x 8.594 + 21.667) 144^4 / (384 x 1.4e6 x 533.9) = 0.2588, of 0.6 allowed
//   bearing force: 30.260 x 72 + 29.167 x 1.75 = 2230; resistance: 565 x 4.5 x 3.5 = 8899
TEST_F(USMembers, BuiltUpBeam) {
  WBeam beam = Make<WBeam>("Built-up", "Southern Pine", "No.2", 1.5f, 11.25f, 3);
  beam.data.loadSharing = LoadSharing::Case1;
  Span(beam, {0, 144}, 1);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  PerFoot(beam, Dead, 90);
  PerFoot(beam, Live, 260);
  Expect(beam, {.bending = 0.9580f, .shear = 0.3023f, .deflection = 0.4314f, .bearing = 0.2506f});
}

// Joists of 2 x 10, 16 in apart, with a notch 2 in deep at the left end.
//   section: S = 21.39, I = 98.93; load: g = 0.275, w = 6.052
//   moment: M = 6.052 x 144² / 8 = 15 688; M' = 900 x 1.1 x 1.15 x 21.39 = 24 353
//   shear: V = 6.052 x 72 = 435.8; V' = 180 x 1.5 x 7.25 (7.25 / 9.25)² / 1.5 = 801.7
//   total deflection: 5 (1.5 x 1.608 + 4.444) 144^4 / (384 x 1.6e6 x 98.93) = 0.2425, of 0.6 allowed
//   bearing force: 435.8 + 5.778 x 1.75 = 445.9; resistance: 625 x 1.5 x 3.5 = 3281
TEST_F(USMembers, NotchedJoist) {
  WJoist joist = MakeJoist(Usage::FloorJoist, "D.Fir-L", 1.5f, 9.25f, 16);
  Span(joist, {0, 144}, 1);
  joist.SetEndNotches(2, 3.5f, NotchedEnds::First, NotchKind::Bottom);
  PerFoot(joist, Dead, 16);
  PerFoot(joist, Live, 160 / 3.0f);
  Expect(joist, {.bending = 0.6442f, .shear = 0.5436f, .deflection = 0.4042f, .bearing = 0.1359f});
}

// The 2 x 10 of the test NotchedJoist, but without a notch. As a header it has no repetitive member factor.
//   moment: M' = 900 x 1.1 x 21.39 = 21 176
//   shear: V = 6.052 (72 - 9.25 - 1.75) = 369.2; V' = 180 x 1.5 x 9.25 / 1.5 = 1665
TEST_F(USMembers, JoistHeader) {
  WJoist header = MakeJoist(Usage::FloorJoist, "D.Fir-L", 1.5f, 9.25f, 16);
  header.data.loadSharing = LoadSharing::JoistHeader;
  Span(header, {0, 144}, 1);
  PerFoot(header, Dead, 16);
  PerFoot(header, Live, 160 / 3.0f);
  Expect(header, {.bending = 0.7408f, .shear = 0.2217f, .deflection = 0.4042f, .bearing = 0.1359f});
}

// A braced beam of two plies of laminated veneer lumber, 1 3/4 x 11 7/8 each.
//   section: S = 82.26, I = 488.4; load: g = 0.842, w = 34.175
//   moment: M = 34.175 x 192² / 8 = 157 480; M' = 2600 (12 / 11.875)^(1/9) x 82.26 = 214 120
//   shear: V = 34.175 (96 - 11.875 - 1.75) = 2815; V' = 285 x 41.56 / 1.5 = 7897
//   total deflection with w = 1.5 x 9.175 + 25 = 38.76: 5 w 192^4 / (384 x 2.0e6 x 488.4) = 0.7022, and
//   1.2 w 192² / (8 x 125 000 x 41.56) = 0.0413 from shear, of 0.8 allowed
//   bearing force: 34.175 x 96 + 33.333 x 1.75 = 3339; resistance: 750 x 3.5 x 3.5 = 9188
TEST_F(USMembers, LaminatedVeneerBeam) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 1.75f, 11.875f, 2);
  Span(beam, {0, 192}, 1);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  PerFoot(beam, Dead, 100);
  PerFoot(beam, Live, 300);
  Expect(beam, {.bending = 0.7356f, .shear = 0.3565f, .deflection = 0.9293f, .bearing = 0.3634f});
}

// A column of 4 x 6 in a wall, 10 ft high, with wind on its narrow face.
//   section: S = 17.65, A = 19.25; own weight: g x 120 = 45.7
//   buckling stress: FcE = 0.822 x 580 000 / 476.0 = 1001.5
//   axial force under D + 0.7 S: 4146; Fc* = 1350 x 1.1 x 1.15 = 1708, CP = 0.4915; resistance: P' = 16 157
//   D + 0.6 W: fc = 2046 / 19.25 = 106.3; Fc' = 2376 x 0.3762 = 893.7; fb = 3 x 120² / 8 / 17.65 = 306.0,
//   Fb' = 900 x 1.3 x 1.6 = 1872: (106.3 / 893.7)² + 306.0 / 1872 / (1 - 106.3 / 1001.5) = 0.1970
//   shear: V = 3 x 60 = 180; V' = 180 x 1.6 x 19.25 / 1.5 = 3696
//   deflection: 5 x 3 x 120^4 / (384 x 1.6e6 x 48.53) = 0.1043, of 120/180 allowed
TEST_F(USMembers, ColumnInTheWind) {
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 5.5f);
  Span(column, {0, 120}, 1);
  column.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(column, Dead, 2000);
  Axial(column, Snow, 3000);
  PerFoot(column, Wind, 60);
  Expect(column, {.bending = 0.1635f, .shear = 0.0487f, .deflection = 0.1565f, .axial = 0.2566f, .combined = 0.1970f});
}

// A floor panel of five layers, 1.378 in thick each, with a span of 16 ft. The values are for a strip 1 ft wide.
//   load: g = 1.392, w = 6.392; bending stiffness: EI = 443.1e6
//   shear stiffness: GA = 12 x 5.512² / (1.378 x 2
//   (1 / 106 250 + 1 / 7500)) = 0.927e6
//   moment: M = 6.392 x 192² / 8 = 29 455; M' = 10 450 x 12
//   shear: V = 6.392 (96 - 6.89 - 1.75) = 558.4; V' = 45 x 2/3 x 12 x 6.89 = 2480
//   total deflection with w = 2 x 3.059 + 3.333: 5 w 192^4 / 384 EI + 1.2 w 192² / 8 GA = 0.3775 + 0.0564;
//   192/180 allowed
//   bearing force: 6.392 x 96 + 5 x 1.75 = 622.4; resistance: 425 x 12 x 3.5 = 17 850
//   span allowed by vibration: 0.11 x (4.172e6)^0.29 / 81.56^0.12 = 5.394 m of 4.172e6 N m2 and 81.56 kg
TEST_F(USMembers, CrossLaminatedFloor) {
  IMembrixBeam floor;
  floor.SetUp({.units = "IMPERIAL",
               .kind = "FLOOR PANEL",
               .material = "CLT",
               .species = "S-P-F",
               .grade = "E1",
               .depth = 6.89f,
               .span = 16});
  floor.SetAreaLoad(20, 12, Dead);
  floor.SetAreaLoad(40, 12, Live);
  ASSERT_TRUE(floor.PrepareDesign());
  for (const auto& support : floor.GetMember().data.supportingMembers) {
    support->SetSupportType(SupportType::OtherNonWood);
    support->SetBearingLength(3.5f);
  }
  Expect(floor.GetMember(),
         {.bending = 0.2349f, .shear = 0.2251f, .deflection = 0.4067f, .bearing = 0.0349f, .vibration = 0.9041f});

  // An hour of fire from below leaves three layers: S = 32.92; M' = 2.85 x 1950 x 0.85 x 32.92 = 155 500
  floor.SetFireDuration(60);
  Expect(floor.GetMember(),
         {.bending = 0.2349f, .shear = 0.2251f, .deflection = 0.4067f, .bearing = 0.0349f, .vibration = 0.9041f});
  const MemberDesignData* fire = floor.GetMember().data.product.GetDesignResults(WDesignResults::Fire);
  ASSERT_TRUE(fire);
  EXPECT_NEAR(fire->bending.sign[0].ratio, 0.1894f, 0.001f);
}

// A glulam girder of 6 3/4 x 13 1/2 under a floor, with a span of 18 ft. An hour of fire on three sides leaves
// 3.15 x 11.7.
//   remaining section: S = 71.87, A = 36.86
//   load: w = 12.5 + 50 + 1.748 = 64.25; moment: M = 64.25 x 216² / 8 = 374 700
//   volume factor of the section before the fire: CV = 0.9764
//   M' = 2.85 x 2400 x 0.9764 x 71.87 = 480 000
//   shear: V = 64.25 (108 - 11.7 - 1.75) = 6075; V' = 2.75 x 265 x 36.86 / 1.5 = 17 907
TEST_F(USMembers, GirderInFire) {
  WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f);
  Span(girder, {0, 216}, 1);
  girder.beam->topLateralSupport = LateralSupport::Continuous;
  PerFoot(girder, Dead, 150);
  PerFoot(girder, Live, 600);
  girder.data.fireDesign.exposedSides = 3;
  girder.data.fireDesign.requiredMinutes = 60;
  ASSERT_NO_FATAL_FAILURE(Design(girder));
  const MemberDesignData* fire = girder.data.product.GetDesignResults(WDesignResults::Fire);
  ASSERT_TRUE(fire);
  EXPECT_NEAR(fire->fire.sectionModulus, 71.87f, 0.01f);
  EXPECT_NEAR(fire->bending.sign[0].ratio, 0.7806f, 0.001f);
  EXPECT_NEAR(fire->shear.ratio, 0.3393f, 0.001f);
}

}  // namespace
