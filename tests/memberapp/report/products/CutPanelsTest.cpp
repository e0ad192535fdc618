// Compares the design of cross-laminated timber with calculations by hand: beams and columns, and panels for which a
// maker lists resistances. The timber has grade E1, layers of 35 mm and no self-weight.
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "member/results/WDesign.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

class CutPanels : public ReportTest {
 protected:
  explicit CutPanels(REGION region) : ReportTest(region) { settings.analysis.ManualSelfWeight = 1; }

  template <class Member>
  static Member Cut(float depth, PanelOrientation outerLayers = PanelOrientation::AlongSpan, int layers = 5) {
    const float thickness = ToInternalLength(35.0f * static_cast<float>(layers), Metric, Scale::Millimetre);
    Member member = Make<Member>("CLT cut", "S-P-F", "E1", thickness, depth);
    member.data.loadSharing = LoadSharing::None;
    member.data.outerLayerOrientation = outerLayers;
    if (member.column) member.column->loadedFace = LoadedFace::Depth;
    return member;
  }
  // Returns a beam that spans 6 m under a dead load of 3 kN/m and a live load of 6 kN/m,
  // or in the US 20 ft under 240 and 360 plf.
  WBeam MakeBeam(float depth, PanelOrientation outerLayers = PanelOrientation::AlongSpan) {
    WBeam beam = Cut<WBeam>(depth, outerLayers);
    Span(beam, {0, IsUSA() ? 240.0f : 6000.0f}, 1);
    Line(beam, Dead, IsUSA() ? 240 : 3);
    Line(beam, Live, IsUSA() ? 360 : 6);
    return beam;
  }
  static void Expose(WMember& member, int sides, float minutes) {
    member.data.fireDesign.exposedSides = sides;
    member.data.fireDesign.requiredMinutes = minutes;
    member.UpdateFireSides();
  }
  static const MemberDesignData& Found(const WMember& member, int key = WDesignResults::Governing) {
    return *member.data.product.GetDesignResults(key);
  }
  std::string GetRefusal(WMember& member) {
    MErrorArray log;
    const DesignOutcome outcome = DesignMember(member, {settings.gravity, settings.analysis}, log);
    return outcome == DesignOutcome::Refused && log.GetSize() > 0 ? log[0]->GetErrorText() : "";
  }
};

struct CanadianCutPanels : CutPanels {
  CanadianCutPanels() : CutPanels(REGION::Canada) {}

  // Returns a column 4 m high, under 100 kN of dead load, 150 kN of live load and a side load of 3 kN/m.
  WColumn MakeColumn(float width = 400) {
    WColumn column = Cut<WColumn>(width);
    Span(column, {0, 4000}, 1);
    Axial(column, Dead, 100e3f);
    Axial(column, Live, 150e3f);
    Line(column, Live, 3);
    return column;
  }
};
struct USCutPanels : CutPanels {
  USCutPanels() : CutPanels(REGION::USA) {}
};

// Outer layers along the span, 600 mm deep: the factored load is 12.75 kN/m, and Mf = 57.375e6 N-mm. Only the three
// layers along the span resist bending: S = 105 x 600² / 6 mm³, CB = 25.04, KL = 0.65 x 11 700 / (CB² x 28.2) =
// 0.4302 and Mr = 0.9 x 28.2 S KL = 68.78e6 N-mm. All five layers resist shear: Vf = 12.75 (3000 - 44.5 - 600) N
// and Vr = 0.6 x 1.5 x 175 x 600 = 94 500 N.
// Outer layers across the span, 500 mm deep: two layers resist bending, with fb = 7 MPa, E = 9000 MPa, CB = 34.29, CK =
// 35.31, KL = 0.7039 and Mr = 12.93e6 N-mm. Vr is 99 750 N.
TEST_F(CanadianCutPanels, BeamBendsWithItsLayersAlongTheSpan) {
  AddCutPanels(DatabaseType::Beam);
  WBeam beam = MakeBeam(600);
  EXPECT_TRUE(Reads(Run(beam), {"Mr = 68.78", "Fv 1.5", "Fb+ 28.2", "0.430", "Es 11700", "b = 105 mm", "CB = 25.0"}));
  ExpectRatios(beam, {.bending = 0.8342f, .shear = 0.3178f, .deflection = 0.2747f, .bearing = 0.5878f});
  WBeam typed = MakeBeam(500, PanelOrientation::AcrossSpan);
  EXPECT_TRUE(Reads(Run(typed), {"Fv 1.9", "Fb+ 7.0", "Es 9000", "b = 70 mm"}));
  ExpectRatios(typed, {.bending = 4.4362f, .shear = 0.3139f, .deflection = 0.9257f, .bearing = 0.5878f});
}

TEST_F(CanadianCutPanels, TheSearchFindsTheLightestBeam) {
  AddCutPanels(DatabaseType::Beam);
  WBeam beam = MakeBeam(600);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  beam.data.width = beam.data.depth = {};
  beam.data.product.ResetSize();
  // A section of 105 x 400 mm is too weak: Mr is only 0.9 x 28.2 x 70 x 400² / 6 = 47.4e6 N-mm.
  Run(beam);
  const WProduct* lightest = FindLightestProduct(beam.results.candidates);
  ASSERT_TRUE(lightest);
  EXPECT_EQ(std::pair(lightest->GetSection()->b, lightest->GetSection()->d), std::pair(105.0f, 600.0f));
}

TEST_F(CanadianCutPanels, BeamsWithoutRulesOrValuesAreRefused) {
  AddCutPanels(DatabaseType::Beam, [](DBSection& section) { section.cltFvTransverse = 0; });
  WBeam across = MakeBeam(600, PanelOrientation::AcrossSpan), turned = MakeBeam(600), thick = MakeBeam(600);
  turned.data.orientationAngle = 30;
  thick.data.width = {200, 200};
  EXPECT_TRUE(Reads(GetRefusal(across), {"no shear strength"}));
  EXPECT_TRUE(Reads(GetRefusal(turned), {"beam on edge"}));
  EXPECT_NE(GetRefusal(thick), "");
}

// Compression: A = 105 x 400 mm², I = 141.5e6 mm⁴, GA = 5.85e6 N, Cc = 4000 / 201.1, KZc = 1.0756 and KC =
// 0.6726. Pf is 350 000 N and Pr 469 126 N.
// Bending: Mf = 9e6 N-mm, and Mr = 0.9 x 28.2 x 0.85 x 1.628e6 = 35.12e6 N-mm.
// Both: the buckling load PE,v is 732 488 N, so the interaction is 0.7461 + 0.2563 / (1 - 0.4778) = 1.2369.
TEST_F(CanadianCutPanels, ColumnBendsAndBucklesAcrossItsLayers) {
  AddCutPanels(DatabaseType::Column);
  WColumn column = MakeColumn();
  EXPECT_TRUE(Reads(Run(column), {"Axial b", "Axial d", "Krb,0", "Fcb", "0.673", "Seff", "CCb = 19.9"}));
  EXPECT_NEAR(Found(column).axial.ratio, 0.7461f, 0.001f);
  EXPECT_NEAR(Found(column).shear.ratio, 0.4286f, 0.001f);
  EXPECT_NEAR(Found(column).combined.ratio, 1.2369f, 0.002f);

  WColumn narrow = MakeColumn(120);
  Run(narrow);
  EXPECT_NEAR(Found(narrow).axial.direction[0].slenderness, 4000 / 120.0f, 0.01f) << "in the plane of its layers";
}

// The fire removes 26.5 mm from each side. What remains is 347 mm wide, with layers of 8.5, 35, 35, 35 and 8.5 mm. With
// A = 18 044 mm², Cc = 34.45, Fc = 19.3 x 1.15 x 1.25 MPa and KC = 0.2513, Pr is 135 321 N.
TEST_F(CanadianCutPanels, ColumnCharsThroughItsLayers) {
  AddCutPanels(DatabaseType::Column);
  WColumn column = MakeColumn();
  Expose(column, 4, 30);
  EXPECT_TRUE(Reads(Run(column), {"Residual section = 122 x 347 mm"}));
  EXPECT_NEAR(Found(column, WDesignResults::Fire).axial.resistance, 135321, 100);
}

// Outer layers along the span, 24 in deep: M = 360 000 lb-in, b = 4.134 in, S = 396.9 in³, le = 463.2 in, RB = 25.51,
// Emin = 880 000 psi and CL = 0.7323. The shear V is 50 lb/in x (120 - 1.75 - 24) in.
// Outer layers across the span, 20 in deep: b = 2.756 in, Fb = 500 psi, Emin = 620 000 psi, RB = 34.47 and CL = 0.8905.
TEST_F(USCutPanels, BeamBendsWithItsLayersAlongTheSpan) {
  AddCutPanels(DatabaseType::Beam);
  WBeam beam = MakeBeam(24);
  EXPECT_TRUE(
      Reads(Run(beam), {"Fv' 175", "Fb'+ 1950", "0.732", "E' 1.7 million", "0.88 million", "b = 4.13", "RB = 25.5"}));
  ExpectRatios(beam, {.bending = 0.6353f, .shear = 0.2443f, .deflection = 0.3735f, .bearing = 0.5940f});
  WBeam across = MakeBeam(20, PanelOrientation::AcrossSpan);
  Run(across);
  ExpectRatios(across, {.bending = 4.4010f, .shear = 0.2276f, .deflection = 1.3716f, .bearing = 0.5940f});
}

// The column is 16 in wide and 12 ft high. Compression: A = 66.14 in², EIapp-min = 240.75e6 lb-in², PcE = 114 589 lb
// and CP = 0.7449. Bending: M = 38 880 lb-in and M' = 167 198 lb-in.
TEST_F(USCutPanels, ColumnBendsAndBucklesAcrossItsLayers) {
  AddCutPanels(DatabaseType::Column);
  WColumn column = Cut<WColumn>(16);
  Span(column, {0, 144}, 1);
  Axial(column, Dead, 20000);
  Axial(column, Live, 30000);
  Line(column, Live, 180);
  EXPECT_TRUE(Reads(Run(column), {"Fc' 1800", "0.745", "EIappmin"}));
  EXPECT_NEAR(Found(column).axial.ratio, 0.5638f, 0.001f);
  EXPECT_NEAR(Found(column).shear.ratio, 0.3266f, 0.001f);
  EXPECT_NEAR(Found(column).combined.ratio, 0.7304f, 0.001f);
}

// Treated beam of three layers, with a treatment factor KT of 0.75 for strength and 0.9 for stiffness: CB = 25.04, KL =
// 0.4302, Mf = 20e6 N-mm, Mr = 15.28e6 N-mm, Vr = 28 350 N and EI = 0.9 x 4.368e12 N-mm².
// Column of three layers: Cc = 19.81, KZc = 1.2147, KC = 0.6482, Pf = 210 000 N, Pr = 510 566
// N, Mr = 22.93e6 N-mm and PE,v = 708 144 N.
TEST_F(CanadianCutPanels, TreatedBeamAndShortColumnOfThreeLayers) {
  AddCutPanels(DatabaseType::Beam);
  WBeam beam = Cut<WBeam>(400, PanelOrientation::AlongSpan, 3);
  beam.data.treatment = Treatment::Preservative;
  Span(beam, {0, 4000}, 1);
  Line(beam, Dead, 2);
  Line(beam, Live, 5);
  Run(beam);
  EXPECT_NEAR(Found(beam).bending.sign[0].ratio, 1.3085f, 0.001f);
  EXPECT_NEAR(Found(beam).shear.ratio, 0.5487f, 0.001f);
  EXPECT_NEAR(Found(beam).deflection.ratio, 0.3816f, 0.001f);

  AddCutPanels(DatabaseType::Column);
  WColumn column = Cut<WColumn>(600, PanelOrientation::AlongSpan, 3);
  Span(column, {0, 2500}, 1);
  Axial(column, Dead, 60e3f);
  Axial(column, Live, 90e3f);
  Line(column, Live, 2);
  Run(column);
  EXPECT_NEAR(Found(column).axial.ratio, 0.4113f, 0.001f);
  EXPECT_NEAR(Found(column).shear.ratio, 0.1984f, 0.001f);
  EXPECT_NEAR(Found(column).combined.ratio, 0.5566f, 0.001f);
}

// The load is 1.2 D + 1.6 L, with a time effect factor lambda of 0.8.
// Beam: RB = 26.04 and CL = 0.6362.
// Column: EIapp-min = 75.77e6 lb-in², PcE = 121 394 lb with the factors 1.76 x
// 0.85, CP = 0.6117 and M' = 157 177 lb-in.
TEST_F(USCutPanels, ThreeLayersByLoadAndResistanceFactors) {
  settings.gravity.Procedure = DesignProcedure::LRFD;
  AddCutPanels(DatabaseType::Beam);
  WBeam beam = Cut<WBeam>(16, PanelOrientation::AlongSpan, 3);
  Span(beam, {0, 168}, 1);
  Line(beam, Dead, 150);
  Line(beam, Live, 300);
  Run(beam);
  EXPECT_NEAR(Found(beam).bending.sign[0].ratio, 0.7702f, 0.001f);
  EXPECT_NEAR(Found(beam).shear.ratio, 0.2733f, 0.001f);

  AddCutPanels(DatabaseType::Column);
  WColumn column = Cut<WColumn>(20, PanelOrientation::AlongSpan, 3);
  Span(column, {0, 96}, 1);
  Axial(column, Dead, 10000);
  Axial(column, Live, 15000);
  Line(column, Live, 120);
  Run(column);
  EXPECT_NEAR(Found(column).axial.ratio, 0.3433f, 0.001f);
  EXPECT_NEAR(Found(column).combined.ratio, 0.2845f, 0.001f);
}

// One face is protected from the fire, so the centroid moves towards that face. The side load may come from either
// side, so this eccentricity must not reduce its moment.
TEST_F(USCutPanels, ColumnThatCharsOnOneFaceIsNotRelievedBySideLoads) {
  AddCutPanels(DatabaseType::Column);
  const auto ratioUnder = [&](float sideLoad) {
    WColumn column = Cut<WColumn>(24);
    Span(column, {0, 120}, 1);
    Axial(column, Dead, 20000);
    Line(column, Dead, sideLoad);
    Expose(column, 4, 60);
    column.data.fireDesign.sideProtection[static_cast<size_t>(FireSide::Left)] = BoardProtection::TwoThick;
    Run(column);
    return Found(column, WDesignResults::Fire).combined.ratioEccentric;
  };
  EXPECT_GT(ratioUnder(200), ratioUnder(1) + 0.1f);
  EXPECT_NEAR(ratioUnder(-200), ratioUnder(200), 0.0001f);
}

// Tests panels of an edition that lists their resistances and still uses O86-09. For panels of five layers, the
// listed values along the panel are those that a calculation from the layers gives. The listed values
// perpendicular to the panel are a quarter of these.
struct MakersPanels : CanadianCutPanels {
  MakersPanels() {
    InitEdition(OXRCustomer::Pemrose, REGION::Canada);
    for (const DatabaseType list : {DatabaseType::Slab, DatabaseType::WallSlab})
      AddMadeMaterial("Listed CLT", list, "CLT", list, [](MaterialDatabase& database) {
        ChangeEveryGrade(database, [](DatabaseGrade& grade) {
          DBSection& five = grade.sections[1];
          five.Mr = 87.796e6f, five.Vr = 52500, five.EI = 4166.4e9f, five.cltGA = 14.625e6f;
          five.cltTransverseMr = five.Mr / 4, five.cltTransverseVr = five.Vr / 4;
          five.cltTransverseEI = five.EI / 4, five.cltTransverseGA = five.cltGA / 4;
        });
      });
  }
  template <class Member>
  Member MakePanel(Usage usage, DatabaseType list, float span) {
    Member panel;
    panel.SetUsage(usage);
    ChoosePanel(panel, list, 175);
    EXPECT_TRUE(panel.SetMaterial("Listed CLT"));
    Span(panel, {0, span}, 1);
    return panel;
  }
  WColumn MakeWall(float height) {
    WColumn wall = MakePanel<WColumn>(Usage::WallPanel, DatabaseType::WallSlab, height);
    Axial(wall, Dead, 100e3f);
    Axial(wall, Live, 150e3f);
    return wall;
  }
};

TEST_F(MakersPanels, SpanWithTheValuesOfTheirDirection) {
  WBeam floor = MakePanel<WBeam>(Usage::FloorPanel, DatabaseType::Slab, 3000);
  Area(floor, Live, 2);
  for (const auto& [direction, share] :
       {std::pair(PanelOrientation::AlongSpan, 1.0f), {PanelOrientation::AcrossSpan, 0.25f}}) {
    floor.data.outerLayerOrientation = direction;
    Run(floor);
    EXPECT_NEAR(Found(floor).bending.sign[0].resistance, share * 87.796e6f, 1e3f);
    EXPECT_NEAR(Found(floor).shear.resistance, share * 52500, 1);
  }
}

TEST_F(MakersPanels, AreRefusedWhereNoValuesAreListed) {
  WBeam floor = MakePanel<WBeam>(Usage::FloorPanel, DatabaseType::Slab, 3000);
  Area(floor, Live, 2);
  floor.data.outerLayerOrientation = PanelOrientation::AcrossSpan;
  ASSERT_TRUE(floor.SetDepth(105, SizeForm::Actual));
  floor.data.depth = {105, 105};
  EXPECT_TRUE(Reads(GetRefusal(floor), {"no such resistances for this section"}));
  AddCutPanels(DatabaseType::Column);
  WColumn column = MakeColumn();
  EXPECT_TRUE(Reads(GetRefusal(column), {"no such resistances for this section"}));
}

// The column has half the width of the listed piece, and so half its resistances.
TEST_F(MakersPanels, TypedColumnHasItsShareOfTheListedValues) {
  AddCutPanels(DatabaseType::Column, [](DBSection& section) {
    section.Mr = 80e3f * section.d, section.Vr = 50 * section.d, section.EI = 4e9f * section.d;
  });
  WColumn column = MakeColumn(200);
  Run(column);
  EXPECT_NEAR(Found(column).bending.sign[0].resistance, 16e6f, 1e3f);
  EXPECT_NEAR(Found(column).shear.resistance, 10000, 1);
}

TEST_F(MakersPanels, BeamKeepsBothShearStrengths) {
  AddCutPanels(DatabaseType::Beam);
  WBeam beam = MakeBeam(600, PanelOrientation::AcrossSpan);
  Run(beam);
  EXPECT_NEAR(Found(beam).shear.resistance, 0.6f * 1.9f * 175 * 600, 1);
}

// The column of the calculation for CanadianCutPanels, by the CLT Handbook: KZc = 6.3 (105 x 4000)^-0.13 = 1.1704, Pr =
// 496 152 N, and PE,v = 681 304 N with 0.75 GA. The moment includes a deflection of 7.03 mm and a crookedness of 8 mm:
// Mfp = 9e6 + 350 000 (7.03 + 8) / (1 - 0.5137) = 19.82e6 N-mm. The interaction is 0.7054² + 19.82 / 35.12 = 1.0619.
TEST_F(MakersPanels, TheHandbookAddsDeflectionAndCrookednessToTheMoment) {
  settings.gravity.O86Version = 2009;
  AddCutPanels(DatabaseType::Column,
               [](DBSection& section) { section.Mr = 35.118e6f, section.Vr = 21000, section.EI = 1666.55e9f; });
  WColumn column = MakeColumn();
  EXPECT_TRUE(Reads(Run(column), {"(Pf/Pr)^2 + (Mfp-Δ/Mr)", "Mf + Pf (Δf + e0 + Δ0)", "CLT Handbook Chp. 3"}));
  EXPECT_NEAR(Found(column).axial.ratio, 0.7054f, 0.001f);
  EXPECT_NEAR(Found(column).combined.ratio, 1.0619f, 0.002f);
}

TEST_F(MakersPanels, TheHandbookAllowsMoreSlenderWalls) {
  WColumn wall = MakeWall(10000);  // slenderness Cc = 49.7
  EXPECT_TRUE(Reads(Run(wall), {"Invalid slenderness ratio"}));
  settings.gravity.O86Version = 2009;
  EXPECT_FALSE(Reads(Run(wall), {"Invalid slenderness ratio"}));
}

// An hour of fire removes 46 mm and leaves three layers, with an eccentricity of 35 mm: KZc = 1.1863, KC = 0.4808, Pr =
// 1 107 708 N and PE,v = 996 910 N. The moment also includes a deflection of 4.65 mm and a crookedness of 6 mm: Mfp =
// 250 000 (4.65 + 35 + 6) / (1 - 0.2508) = 15.23e6 N-mm, and Mr = 60.97e6 N-mm.
TEST_F(MakersPanels, AWallInAFireAgreesWithTheHandbook) {
  settings.gravity.O86Version = 2009;
  WColumn wall = MakeWall(3000);
  Expose(wall, 1, 60);
  EXPECT_TRUE(Reads(Run(wall), {"PASSES", "Separation = 269 min"}));
  const MemberDesignData& burnt = Found(wall, WDesignResults::Fire);
  EXPECT_NEAR(burnt.axial.ratio, 0.2257f, 0.001f);
  EXPECT_NEAR(burnt.combined.ratio, 0.3008f, 0.001f);
}

// An unprotected half-lap joint resists fire for 0.35 of the time in which the panel burns
// through: 175 mm / 0.65 mm/min x 0.35 = 94 min.
TEST_F(MakersPanels, FirePassesThroughUnprotectedJoints) {
  settings.gravity.O86Version = 2009;
  WBeam floor = MakePanel<WBeam>(Usage::FloorPanel, DatabaseType::Slab, 3000);
  Area(floor, Live, 1);
  Expose(floor, 1, 120);
  EXPECT_TRUE(Reads(Run(floor), {"PASSES"}));
  floor.data.jointProtection = PanelJoint::UnprotectedHalfLap;
  EXPECT_TRUE(Reads(Run(floor), {"violates", "Fire separation", "Separation = 94 min at unprotected half-lap joints"}));
  EXPECT_FALSE(floor.results.passed);
}

}  // namespace
