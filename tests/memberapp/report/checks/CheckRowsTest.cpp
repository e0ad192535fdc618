// Tests rows, warnings and verdicts that don't occur for the members calculated by hand.
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

class CheckRows : public ReportTest {
 protected:
  using ReportTest::ReportTest;

  template <class Member>
  Member Loaded(Member member, float span, float dead, float live) {
    Span(member, {0, span}, 1);
    Line(member, Dead, dead);
    Line(member, Live, live);
    return member;
  }
  template <class Member>
  Member Pressed(Member member, float height, float force) {
    Span(member, {0, height}, 1);
    Axial(member, Live, force);
    return member;
  }
  std::string OnThePage(const WMember& member, SectionBuilder build) {
    ReportSection section;
    build(ReportInput(member, settings, RunKind::Check, ReportMedium::Page), section);
    return RenderText(section);
  }
};

class USCheckRows : public CheckRows {
 protected:
  USCheckRows() : CheckRows(REGION::USA) {}

  WBeam MakeBracedBeam(float depth, float live = 200) {
    WBeam beam = Loaded(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, depth), 144, 80, live);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    return beam;
  }
};

class CanadianCheckRows : public CheckRows {
 protected:
  CanadianCheckRows() : CheckRows(REGION::Canada) {}
};

// 289.35 plf cause M = 289.35 x 12² / 8 = 5208 lb-ft. With S = 73.83 in³, the
// stress is 847 psi; Fb' is 900 x 1.1 = 990 psi.
TEST_F(USCheckRows, ABeamPassesAndASmallerOneNamesWhatFails) {
  WBeam beam = MakeBracedBeam(11.25f);
  EXPECT_TRUE(Reads(
      Run(beam), {"PASS – all checks that were made are satisfied. Governing: bending, 0.86.", "Build: D.Fir-L, No.2",
                  "PASSES", "fb = 847 Fb' = 990 psi fb/Fb' = 0.86", "Fb'+ 900 1.00", "M(+) = 5208 lbs-ft"}));
  EXPECT_TRUE(Reads(RenderCsv(report), {"847", "990"}));
  WBeam smaller = MakeBracedBeam(7.25f);
  EXPECT_TRUE(
      Reads(Run(smaller), {"FAILURE – Bending, Deflection. Governing: bending, 1.72.", "Checked: D.Fir-L, No.2, 4x8",
                           "design criteria: Bending and deflection", "fb/Fb' = 1.72", "Total Defl'n", "1.44"}));
}

// A birdsmouth as wide as a 2x4 wall is longer than a third of the depth of a 2x10. TQR 3.2.3.2 needs 3 x 3.5 in.
TEST_F(USCheckRows, ANotchThatIsTooLargeNamesTheSizesThatFit) {
  for (const float depth : {9.25f, 11.25f}) {
    WJoist rafter = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, depth);
    rafter.SetUsage(Usage::RoofJoist);
    Span(rafter, {0, 120, 144}, 2, Cantilevers::Last);
    rafter.beam->notches.push_back({.kind = NotchKind::Bottom, .depth = 1.25f, .support = 1});
    Area(rafter, WMemberLoadType::Dead, 10);
    Area(rafter, WMemberLoadType::Snow, 20);
    EXPECT_EQ(bool(Reads(Run(rafter), {"may be 1-1/2\" deep and", "3-1/16\" long", "10-1/2\" deep."})), depth < 10)
        << Run(rafter);
  }
}

TEST_F(USCheckRows, ADeflectionWithoutALimitIsReportedAsUnchecked) {
  WBeam beam = MakeBracedBeam(11.25f);
  EXPECT_EQ(Run(beam).find("has no limit"), std::string::npos);
  beam.data.totalDeflectionLimit = 0;
  EXPECT_TRUE(Reads(Run(beam), {"PASSES", "Total deflection has no limit, so it is not checked"}));
  beam.data.liveDeflectionLimit = 0;
  EXPECT_TRUE(Reads(Run(beam), {"PASSES", "Deflection has no limit, so it is not checked"}));
  beam.data.useAbsoluteLimit = true;
  beam.data.absoluteDeflectionLimit = 1;
  EXPECT_EQ(Run(beam).find("has no limit"), std::string::npos);
}

TEST_F(USCheckRows, ARatioJustAboveTheLimitDoesNotReadAsOne) {
  // The line load of 339.35 plf causes a bending stress of 992.8 psi; the beam resists 990 psi.
  WBeam beam = MakeBracedBeam(11.25f, 250);
  EXPECT_TRUE(Reads(Run(beam), {"design criteria: Bending\n", "fb/Fb' = 1.0029"}));
}

TEST_F(USCheckRows, OlderEditionsShowShearAsAStressAndThePageHasGreekHeadings) {
  WBeam beam = MakeBracedBeam(11.25f);
  settings.gravity.ASCEEdition = 2016;
  EXPECT_TRUE(Reads(Run(beam), {"= 54 Fv' = 180 psi", "V max = 1736 lbs"}));
  settings.gravity.Procedure = DesignProcedure::LRFD;
  EXPECT_TRUE(Reads(Run(beam), {"Lambda", "Phi", "KF", "Fb'+ 900 0.80", "0.85 1.00 2.54"}));
  EXPECT_TRUE(Reads(OnThePage(beam, PrintDesignCalculations), {"FACTORS:", "λ", "ϕ", "CRITICAL LOAD COMBINATIONS:"}));
}

// The live load alone deflects the beam by 5 w L⁴ / 384 EI = 5 x 16.67 x 144⁴ / (384 x 1.6e6 x 415.3 x 0.9) = 0.156 in.
TEST_F(USCheckRows, TheStiffnessOfAWetBeamIsPrintedWithItsFactor) {
  WBeam beam = MakeBracedBeam(11.25f);
  EXPECT_EQ(Run(beam).find("EI x"), std::string::npos);
  beam.data.dryService[0] = false;
  EXPECT_TRUE(Reads(Run(beam), {"Live Defl'n 0.16", "EI = 664.45e06 lb-in^2", "EI x 0.900 (adjustment factors of E)"}));
}

// The reaction at the left support is 604 lb. A load of 6000 lb acts upwards at 20 in. Up to there, the line load takes
// 333 lb off the shear, so beyond that point the shear is 604 - 333 + 6000 lb.
TEST_F(USCheckRows, TheLargestShearMayLieWithinTheSpan) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  Span(beam, {0, 96}, 1);
  Load(beam, Dead, WDistribution::Point, -6000)->SetStart(20);
  Load(beam, Dead, WDistribution::Point, 6000)->SetStart(23.6f);
  Line(beam, Dead, 200);
  settings.analysis.ManualSelfWeight = true;
  EXPECT_TRUE(Reads(Run(beam), {"V = 6271 Vr = 4252", "V design within span 1, V max = 6271"}));
}

TEST_F(USCheckRows, ATurnedBeamHasRowsForBothAxes) {
  WBeam beam = MakeBracedBeam(11.25f, 20);
  beam.data.orientationAngle = 30;
  EXPECT_TRUE(Reads(Run(beam), {"Shear x-x", "y-y", "Biaxial", "Bending(+) x-x fb = 277", "y-y fb = 514", "3.9-3",
                                "Fvy'", "Fby'", "Ey'", "EIy ="}));

  WBeam slender = Make<WBeam>("MSR", "S-P-F", "1350f-1.3E", 1.5f, 11.25f);
  Span(slender, {0, 219, 360}, 2);
  Line(slender, Dead, 24);
  Line(slender, Live, 42);
  slender.data.orientationAngle = 20;
  slender.beam->bottomLateralSupport = LateralSupport::Continuous;
  EXPECT_TRUE(Reads(Run(slender), {"Bending(+) x-x", "Biaxial 3.9-3: Failed, fbx / FbEx >= 1.0", "Bending(-) x-x",
                                   "Biaxial 3.9-3: fb1/Fb1'+fb2/Fb2'/(1-(fb1/FbE)^2) = 1."}));
}

TEST_F(USCheckRows, ChecksWithoutAResultSayWhy) {
  WColumn column = Pressed(Make<WColumn>("Lumber-soft", "S-P-F", "No.2", 1.5f, 3.5f), 120, 500);
  EXPECT_TRUE(Reads(Run(column), {"Axial due to", "Failed due to invalid slenderness ratio (TQR 3.7.1.4)", "fc = 97",
                                  "le/b = 80.0"}));
  WBeam notched = MakeBracedBeam(11.25f);
  notched.SetEndNotches(4, 3.5f, NotchedEnds::First, NotchKind::Bottom);
  EXPECT_TRUE(
      Reads(Run(notched), {"Invalid Notch Depth", "V = 1736 Vr = N/A", "no results due to invalid notch size"}));
  WBeam burnt = MakeBracedBeam(11.25f);
  burnt.data.fireDesign.exposedSides = 3;
  burnt.data.fireDesign.requiredMinutes = 90;
  EXPECT_TRUE(Reads(Run(burnt), {"violates", "fire section", "Fire\n", "the remaining section is too small",
                                 "Required duration = 1.5 h"}));
}

TEST_F(USCheckRows, AColumnOnAPlateAndOneInTension) {
  WColumn post = Pressed(Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f), 96, 21000);
  StandOn(post, SupportType::SillPlate);
  EXPECT_TRUE(Reads(Run(post), {"criteria: Support Bearing", "Support Bearin fcp = 696", "Fcp sup 625", "Support : LC",
                                "Cb = 1.07"}));
  StandOn(post, SupportType::Column);  // the bearing factors of a column are those parallel to the grain
  post.data.dryService[0] = false;
  EXPECT_TRUE(Reads(Run(post), {"Fcp = 1564", "Fc sup 1700 1.00 0.80"}));
  WColumn tall = Pressed(Make<WColumn>("Lumber-soft", "D.Fir-L", "SS", 1.5f, 11.25f), 72, 2400);
  // The post buckles perpendicular to the direction in which it bends, so Eq. 3.9-4 governs.
  Line(tall, Live, 120);
  EXPECT_TRUE(Reads(Run(tall), {"PASSES", "Combined", "Eq.3.9-4 = 0.62", "FcE2 = ", "fc/FcE2 + (fb/FbE)^2"}));
  WColumn hanger = Pressed(Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f), 96, -9000);
  Line(hanger, Live, 100);
  EXPECT_TRUE(Reads(Run(hanger), {"Ft' = 825", "Eq.3.9-1 or 3.9-2", "Ft' 825", "Fb* 1200", "Fb** 1200"}));
}

// Wind brings the column closest to buckling, with a stress of 2060 of 2310 psi. But the dead load uses most of the
// bearing strength at its ends, 1211 of 1500 x 1.15 x 0.9 psi, so the column needs a bearing plate.
TEST_F(USCheckRows, AColumnNeedsABearingPlateUnderTheLoadsThatPressItsEndsMost) {
  WColumn post = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.1", 3.5f, 3.5f);
  Span(post, {0, 36}, 1);
  Axial(post, Dead, 14830);
  Axial(post, Wind, 17300);
  EXPECT_TRUE(Reads(Run(post), {"PASSES", "Axial fc = 2", "Axial Bearing fc = 121", "Fc* = 1552", "0.78*",
                                "requires a bearing plate", "Fc* 1500 0.90"}));
}

// Tension uses 414 psi of 675 x 1.15 x 1.3 psi, and bending 381 psi of 1495 psi. The sum of these ratios is 0.66.
TEST_F(USCheckRows, AColumnInTensionAndBendingShowsItsCombinedStrengths) {
  WColumn post = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.1", 3.5f, 5.5f);
  Span(post, {0, 96}, 1);
  Axial(post, Dead, -8000);
  Line(post, Snow, 100);
  EXPECT_TRUE(
      Reads(Run(post), {"fb = 381", "ft = 414", "= 0.66", "Ft' 675 0.90", "Ft'comb 675 1.15", "Combined : LC #2"}));
}

// A dead load of 1.5 N/mm acts on the span, and a live load of 1 N/mm on its left half. Shear governs at the left
// support, where the dead load causes 2738 N and the live load 1325 N: KD = 1 - 0.5 log(2738 / 1325) = 0.84. From the
// totals of both loads on the span, KD would be 0.76.
TEST_F(CanadianCheckRows, GlulamOnItsSideHasItsOwnShearStrength) {
  WBeam beam = Make<WBeam>("Glulam", "Spruce-Pine", "20f-EX", 130, 494);
  Span(beam, {0, 4000}, 1);
  beam.data.orientationAngle = 90;
  Line(beam, Dead, 1.5f);
  WLoad* live = Line(beam, Live, 1);
  live->SetFullLength(false);
  live->SetStart(0);
  live->SetEnd(2000);
  settings.analysis.ManualSelfWeight = true;
  const std::string text = Run(beam);
  EXPECT_TRUE(Reads(text, {"Fvy 1.50 0.84"})) << text;
  EXPECT_EQ(text.find("Shear Wr"), std::string::npos);
}

TEST_F(CanadianCheckRows, AFailedNegativeMomentLeavesTheSizeFactorOfThePositiveOne) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 44.45f, 457.2f, 2);
  Span(beam, {0, 8200, 9400}, 2, Cantilevers::Last);
  Line(beam, Dead, 0.5f);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  EXPECT_TRUE(Reads(Run(beam), {"Moment(+) Mf =", "Moment(-) Failed", "Fb+ 33.0 0.65 1.00 0.956"}));
}

TEST_F(CanadianCheckRows, ChecksWithoutAResultSayWhy) {
  WColumn column = Pressed(Make<WColumn>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 89), 3000, 2000);
  EXPECT_TRUE(Reads(Run(column), {"Axial due to", "Invalid slenderness ratio (O86 6.5.5.2.2, 7.5.8.2)"}));
  WBeam notched = Loaded(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3600, 1, 3);
  notched.SetEndNotches(100, 89, NotchedEnds::First, NotchKind::Bottom);
  notched.data.totalDeflectionLimit = 179;
  EXPECT_TRUE(Reads(Run(notched), {"greater than L / 180", "Invalid Notch Depth", "Vr = N/A"}));
}

TEST_F(CanadianCheckRows, ATurnedGirderAndAPostOnAPlate) {
  WBeam girder = Loaded(Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 215, 456), 6000, 2, 3);
  girder.data.orientationAngle = 20;
  EXPECT_TRUE(Reads(Run(girder), {"Vfx", "Vfy", "Biaxial", "Mfx", "Mfy", "(Mf/Mr)x + (Mf/Mr)y", "Fvy", "Fby+", "Esy"}));
  WColumn post = Pressed(Make<WColumn>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 89), 2400, 10000);
  StandOn(post, SupportType::SillPlate);
  EXPECT_TRUE(Reads(Run(post), {"Support Bearin Qf =", "Fcp sup", "KB ="}));
  WColumn tube = Pressed(Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127), 2400, 10000);
  tube.data.third = {6.4f, 6.4f};
  tube.data.product.SetSectionBySize(6.4f, 127, false);
  StandOn(tube, SupportType::SillPlate);
  EXPECT_TRUE(Reads(Run(tube), {"Support Bearin Qf =", "FACTORS: f/E(MPa)", "Fcp sup", "KB ="}));
}

TEST_F(CanadianCheckRows, ANotchLowersBothShearsOfATurnedBeam) {
  WBeam beam = Loaded(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3600, 1, 2);
  beam.data.orientationAngle = 20;
  beam.SetEndNotches(40, 76, NotchedEnds::Both, NotchKind::Bottom);
  EXPECT_TRUE(Reads(Run(beam), {"Vry = 27.46", "Vf/Fr = 0.45", "Vf/Fr + Vfy/Vry = 0.54",
                                "Fvy 1.90 1.00 1.00 1.100 - 1.00 1.00 0.860"}));
}

TEST_F(CanadianCheckRows, NotchedGlulamNamesTheClausesOfItsEdition) {
  WBeam girder = Loaded(Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 130, 456), 6000, 2, 4);
  girder.SetEndNotches(76, 150, NotchedEnds::Both, NotchKind::Bottom);
  EXPECT_TRUE(Reads(Run(girder), {"Shear 7.5.7.3b", "Shear 7.5.7.3a", "Shear 7.5.7.5.2", "Ff",
                                  "Notch 1: dn = 76 mm e = 106 mm", "Notch 2"}));
  girder.SetEndNotches(76, 150, NotchedEnds::Both, NotchKind::Top);
  settings.gravity.O86Version = 2014;
  EXPECT_TRUE(Reads(Run(girder), {"Shear 7.5.7.3b", "Shear 7.5.7.2a", "ec ="}));
  settings.gravity.O86Version = 2009;
  EXPECT_TRUE(Reads(Run(girder), {"Shear (b)", "Shear (a)", "O86 6.5.7.2.1"}));
}

TEST_F(CanadianCheckRows, NotchesAreAlsoCheckedInAFire) {
  WBeam girder = Loaded(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 215, 608), 6000, 5, 10);
  girder.data.fireDesign.exposedSides = 3;
  girder.SetEndNotches(40, 200, NotchedEnds::First, NotchKind::Bottom);
  EXPECT_TRUE(Reads(
      Run(girder), {"PASSES the design code check", "Fire", "Vf/Fr =", "Ff (fire)", "Notch 1 (fire): dn = 40 mm e ="}));
}

TEST_F(CanadianCheckRows, ShortenedNotchesAreReported) {
  WBeam girder = Loaded(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 215, 608), 6000, 5, 10);
  girder.SetEndNotches(40, 2800, NotchedEnds::First, NotchKind::Top);
  WBeam searched = girder;
  EXPECT_TRUE(Reads(Run(girder), {"WARNING: Membrix imposes a practical limit of 1/3"}));
  searched.data.depth = {570, 646};
  EXPECT_TRUE(Reads(Run(searched), {"SUGGESTED SECTIONS", "WARNING: Membrix imposes a practical limit of 1/3"}));
}

TEST_F(CanadianCheckRows, ColumnsAndWallsInAFire) {
  WColumn column = Pressed(Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 265, 304), 3600, 300000);
  Line(column, Live, 3);
  column.data.fireDesign.exposedSides = 4;
  EXPECT_TRUE(
      Reads(Run(column), {"Fire\n", "Axial d", "E (fire)", "Cmb Fc (f)", "Cmb Fb (f)", "Kfi = 1.35", "1/(1-Pf/Pe)"}));
  settings.gravity.FireMethod = 0;
  EXPECT_TRUE(Reads(Run(column), {"Req'd = 60.0", "Fire : LC", "Load ratio ="}));

  WColumn wall;
  wall.SetUsage(Usage::WallPanel);
  ChoosePanel(wall, DatabaseType::WallSlab, 175);
  wall = Pressed(wall, 3000, 200000);
  Area(wall, Wind, 1);
  wall.data.fireDesign.exposedSides = 1;
  EXPECT_TRUE(Reads(Run(wall), {"Pf/Pr + (Mfp-Δ/Mr)", "Fire\n", "Pf/Pr + (Mfp-Δ/Mr)", "Krb,0", "Effective section"}));
  EXPECT_TRUE(Reads(OnThePage(wall, PrintDesignCalculations), {"E⊥ =", "G⊥ ="}));
}

TEST_F(USCheckRows, ColumnsAndProductsByLoadAndResistanceFactorsInMetricUnits) {
  settings.gravity.Procedure = DesignProcedure::LRFD;
  settings.format.UnitSystem = Metric;
  WColumn column = Pressed(Make<WColumn>("Built-up", "S-P-F", "No.2", 1.5f, 5.5f, 3), 120, 3000);
  Line(column, Wind, 40);
  EXPECT_TRUE(Reads(Run(column), {"PASSES", "Eq.3.9-4", "Fc' 7.9 0.80", "0.90 1.00 2.40", "Combined (MPa)"}));
  WJoist joist = Loaded(Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f), 216, 16, 50);
  EXPECT_TRUE(Reads(Run(joist), {"Vr 6.32 0.80", "K = 27.49e06 N"}));
  WColumn wall;
  wall.SetUsage(Usage::WallPanel);
  ChoosePanel(wall, DatabaseType::WallSlab, 6.875f);
  wall = Pressed(wall, 120, 10000);
  Area(wall, Wind, 30);
  wall.data.fireDesign.exposedSides = 1;
  EXPECT_TRUE(Reads(Run(wall), {"Fire\n", "Eq.C15.4-5", "kN,m,MPa", "M'cmb(f)", "Fs,0 = 0.31 MPa", "Fb x 2.85"}));
}

TEST_F(CanadianCheckRows, AColumnAndAJoistInImperialUnits) {
  settings.format.UnitSystem = Imperial;
  WColumn column = Pressed(Make<WColumn>("Built-up", "S-P-F", "No.1/No.2", 38, 140, 3), 3000, 12000);
  Line(column, Wind, 0.6f);
  EXPECT_TRUE(Reads(Run(column), {"Axial b full Pf = 4108", "f/E(psi)", "Fcb full 1668"}));
  WJoist joist = Loaded(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3600, 0.2f, 0.8f);
  joist.SetSpacing(400);
  EXPECT_TRUE(Reads(Run(joist), {"Vibration L = 11.811", " ft ", "e06 lb-in^2; mL =", "lb/ft"}));
}

// Under 150 plf on the span alone, the tip of the overhang rises by w L^3 a / 24 EI = 12.5
// x 120^3 x 48 / (24 x 369.3e6) = 0.12 in.
TEST_F(USCheckRows, AnIgnoredCantileverShowsItsDeflectionWithoutALimit) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f);
  Span(beam, {0, 120, 168}, 2, Cantilevers::Last);
  Line(beam, Live, 150)->SetPatternFlag(true);
  EXPECT_TRUE(Reads(Run(beam), {"Cantil. Live -0.12 = L/410 0.27 = L/180"}));
  settings.gravity.IgnoreCantileverDeflection = true;
  EXPECT_TRUE(Reads(Run(beam), {"Interior Live", "Cantil. Live -0.12 = L/410"}));
  EXPECT_FALSE(Reads(RenderText(report), {"L/180"}));
}

TEST_F(USCheckRows, TheNoteOnImmediateDeflectionDependsOnTheCreepFactor) {
  WBeam beam = MakeBracedBeam(11.25f);
  settings.analysis.IBCDeflection = true;
  EXPECT_FALSE(Reads(Run(beam), {"Immediate long-term"}));
  settings.gravity.TotalDeflectionFactor = 0.5f;
  EXPECT_TRUE(Reads(Run(beam), {"Immediate long-term deflection not included", "Total deflection = 0.50 permanent"}));
}

// The edge of the hole is 5.75 ft from the support. The shear there is 18.8 plf x (9 - 5.75) from dead load, and 53.3
// plf x 12.25² / 36 from live load beyond that edge. The joist resists 1420 lb x (1 - 6 / 11.875).
TEST_F(USCheckRows, TheReportHasARowForEachWebHole) {
  WJoist joist = Loaded(Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f), 216, 16, 160 / 3.0f);
  WLoad* hole = Load(joist, WebHole, WDistribution::RoundOpening, 6);
  hole->SetStart(72 + 1.75f);
  EXPECT_TRUE(Reads(Run(joist), {"PASSES", "Web hole 1 V = 283 Vr = 703 lbs V/Vr = 0.40"}));
  hole->SetMagnitudes(8.5f);
  hole->SetStart(24);
  EXPECT_TRUE(Reads(Run(joist), {"design criteria: Web hole Shear\n", "Web hole 1 V ="}));

  // Finds the smallest distance of the hole from the joist's end at which the joist passes. The ratio is 1 there.
  float fails = 24, passes = 100;
  while (passes - fails > 0.01f) {
    const float between = (fails + passes) / 2;
    hole->SetStart(between);
    Run(joist);
    (joist.results.passed ? passes : fails) = between;
  }
  hole->SetStart(passes);
  EXPECT_TRUE(Reads(Run(joist), {"PASSES", "Web hole 1 V ="}));
  EXPECT_NEAR(joist.GetDesignResults(WDesignResults::Governing)->webHoles.ratio, 1, 0.001f);
}

TEST_F(USCheckRows, APinnedTrussFailsUnderAPointLoadBeyondItsLimit) {
  WJoist joist = Loaded(Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f), 96, 5, 5);
  DBMaterial& material = const_cast<DBMaterial&>(static_cast<const DBMaterial&>(*joist.GetMaterial()));
  const ProductCode listed = std::exchange(material.productCode, ProductCode::PinnedTruss);
  WLoad* point = Load(joist, Live, WDistribution::Point, 690);
  point->SetStart(48);
  EXPECT_TRUE(Reads(Run(joist), {"PASSES"}));
  point->SetMagnitudes(770);
  EXPECT_TRUE(Reads(Run(joist), {"criteria: Maximum point load\n", "Max Point Load P = 770 Pr = 700 lbs P/Pr = 1.10"}));
  material.productCode = listed;
}

TEST_F(USCheckRows, SizesThatAreNotStockedAreWarnedOf) {
  WBeam beam = Loaded(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 480, 5, 5);
  EXPECT_TRUE(Reads(Run(beam), {"exceeds typical stock length of"}));
  beam.data.width = {6.1f, 6.1f};
  beam.data.depth = {11.3f, 11.3f};
  EXPECT_TRUE(Reads(Run(beam), {"This is a custom size", "too thick for the lumber grade"}));
}

}  // namespace
