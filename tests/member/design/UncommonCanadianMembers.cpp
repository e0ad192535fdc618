// Canadian members that are turned, notched, supported or treated in unusual ways, with hand calculations.
#include "common/edition/EditionTable.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/Compression.h"
#include "member/checks/csa/Shear.h"
#include "member/design/ShearStiffness.h"
#include "member/results/WDesign.h"
#include "tests/member/design/CanadianDesign.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class UncommonInCanada : public WholeMember {
 protected:
  UncommonInCanada() : WholeMember(REGION::Canada, 89) { settings_.analysis.ManualSelfWeight = true; }

  MemberDesignData Check(WMember& member) {
    MErrorArray log;
    if (DesignMember(member, settings_, log) != DesignOutcome::Designed)
      throw SuiteError(log.GetSize() > 0 ? log[0]->GetErrorText() : "no design");
    return *member.GetDesignResults(WDesignResults::Governing);
  }
  std::string RefusalOf(WMember& member) {
    MErrorArray log;
    return DesignMember(member, settings_, log) == DesignOutcome::Refused ? log[0]->GetErrorText() : "";
  }
  WBeam Lumber(float b, float d, float angle, int plies = 1) {
    WBeam beam = Make<WBeam>(plies > 1 ? "Built-up" : "Lumber-soft", "S-P-F", "No.1/No.2", b, d, plies);
    Span(beam, {0, 3000}, 1);
    beam.data.orientationAngle = angle;
    return beam;
  }
  WColumn Tube(EndConditions ends, float lengthFactor) {
    WColumn column = Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127);
    column.data.third = {6, 7};
    Span(column, {0, 2500}, 1);
    column.column->endConditions = ends;
    column.column->widthLengthFactor = column.column->depthLengthFactor = lengthFactor;
    Axial(column, Dead, 50000);
    return column;
  }
  // `x` is measured from the middle of the first bearing.
  static void Point(WMember& member, float force, float x) {
    WLoad* load = Load(member, Dead, WDistribution::Point, force);
    load->SetStart(x + 44.5f);
    load->SetEnd(x + 44.5f);
  }
};

// Shear is checked at a distance from the support that equals the height of the beam. On their side, four plies of 38 x
// 89 mm are 152 mm high: V = 1.4 x (1500 - 152 - 44.5).
TEST_F(UncommonInCanada, ShearOfAMemberOnItsSideIsTakenAtItsHeight) {
  WBeam beam = Lumber(38, 89, 90, 4);
  Load(beam, Dead, WDistribution::Line, 1);
  EXPECT_NEAR(Check(beam).shear.forceWeak, 1824.9f, 1);
}

// The load is 200 mm from the support: this is less than the depth d, but more than the width b. So it counts in full
// for shear in the direction of the width: 1.4 x (2800 + 16.7) x sin 30.
TEST_F(UncommonInCanada, ShearOfATurnedMemberFromALoadNearASupport) {
  WBeam beam = Lumber(38, 286, 30);
  Point(beam, 3000, 200);
  Point(beam, 100, 2500);
  EXPECT_NEAR(Check(beam).shear.forceWeak, 1971.7f, 1);
}

// A load counts as above a support if its distance is less than the height of the beam. On their side, four plies of 38
// x 89 mm are 152 mm high, but one plank of 89 x 286 mm is only 89 mm high.
TEST_F(UncommonInCanada, BearingOfAMemberOnItsSideUnderALoadAboveASupport) {
  WBeam stack = Lumber(38, 89, 90, 4), plank = Lumber(89, 286, 90);
  for (WBeam* beam : {&stack, &plank}) Point(*beam, 3000, 120);
  EXPECT_GT(Check(stack).bearing.supports[0].nearSupport.ratio, 0);
  EXPECT_EQ(Check(plank).bearing.supports[0].nearSupport.ratio, 0);
}

// The lever arm of the panel above is half the height of the joist, whichever dimension that is.
TEST_F(UncommonInCanada, CompositeActionOfAJoistOnItsSide) {
  WJoist turned = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 140),
         flat = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 140, 38);
  turned.data.orientationAngle = 90;
  for (WJoist* joist : {&turned, &flat}) {
    Span(*joist, {0, 1200}, 1);
    Load(*joist, Live, WDistribution::Line, 0.5f);
  }
  const float gain = Check(turned).deflection.stiffnessFactor;
  EXPECT_GT(gain, 1);
  EXPECT_FLOAT_EQ(gain, Check(flat).deflection.stiffnessFactor);
}

// The shear resistance is Vr = 0.9 x 1.5 x 0.65 x 2/3 x 184 x (89 - 20) x KZv 1.3.
TEST_F(UncommonInCanada, ANotchReducesTheShearResistanceOfAMemberOnItsSide) {
  WBeam beam = Lumber(89, 184, 90);
  Load(beam, Dead, WDistribution::Line, 1);
  beam.SetEndNotches(20, 89, NotchedEnds::Both, NotchKind::Bottom);
  const ShearResults found = Check(beam).shear;
  EXPECT_NEAR(found.resistanceWeak, 9655, 2);
  // The beam may split at the notch.
  EXPECT_FLOAT_EQ(found.ratioWeak, found.notchRule.force / found.notchRule.resistance);
}

// A lifting load near the support leaves a reaction of 583 N. At 330.5 mm from the support, the
// shear is greater: 1.4 x (3000 - 661 + 83.3).
TEST_F(UncommonInCanada, TheCriticalSectionMayHaveMoreShearThanTheSupport) {
  WBeam beam = Lumber(38, 286, 0);
  Load(beam, Dead, WDistribution::Line, 2);
  Point(beam, -2500, 100);
  EXPECT_NEAR(Check(beam).shear.force, 3391.3f, 1);
}

// The size factor of the column is KZc = 6.3 (89 x 3000)^-0.13.
TEST_F(UncommonInCanada, TheSizeFactorOfAColumnIgnoresTheEndConditions) {
  settings_.gravity.O86Version = 2014;
  WColumn post = Make<WColumn>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 89);
  Span(post, {0, 3000}, 1);
  post.column->widthLengthFactor = post.column->depthLengthFactor = 0.65f;
  Axial(post, Dead, 10000);
  EXPECT_NEAR(Check(post).axial.sizeFactor, 1.241f, 0.001f);
}

// The moment is constant along the column. The buckling load is Ce = 9.87 x 200 000 x 4.70e6 / 5000² = 371 100 N, so
// the moment is amplified by U1 = 1 / (1 - 70 000 / Ce).
TEST_F(UncommonInCanada, AFreeStandingSteelColumnHasAUniformMoment) {
  WColumn column = Tube(EndConditions::FixedBaseFreeTop, 2);
  column.SetAxialLoadEccentricity(20);
  EXPECT_NEAR(Check(column).combined.amplification, 1.2325f, 0.002f);
}

// The slenderness is L/r = 83.06, so lambda = 1.106, and the column resists Cr = 0.9
// x 2320 x 350 (1 + 1.106^2.68)^(-1/1.34).
TEST_F(UncommonInCanada, ASteelColumnGainsNothingFromAFixedBase) {
  WColumn column = Tube(EndConditions::FixedBase, 0.8f);
  EXPECT_NEAR(Check(column).axial.resistance, 391200, 400);
}

// The buckling load is that of the full height: Ce = 9.87 x 200 000 x 4.70e6 / 2500² = 1 484 400 N. The moment is
// amplified by U1 = 1 / (1 - 70 000 / Ce).
TEST_F(UncommonInCanada, BracesDoNotLessenTheMagnifiedMomentOfASteelColumn) {
  WColumn column = Tube(EndConditions::Pinned, 1);
  column.column->depthLateralSupport = 500;
  Load(column, Dead, WDistribution::Line, 1);
  EXPECT_NEAR(Check(column).combined.amplification, 1.0495f, 0.001f);
}

// The size factor in tension is 1.2 for four plies, which are 152 mm wide together. A
// single ply of 38 x 89 mm would have 1.5.
TEST_F(UncommonInCanada, ABuiltUpTensionMemberHasTheSizeFactorOfItsWholeWidth) {
  WColumn tie = Make<WColumn>("Built-up", "S-P-F", "No.1/No.2", 38, 89, 4);
  Span(tie, {0, 2000}, 1);
  Axial(tie, Dead, -10000);
  EXPECT_FLOAT_EQ(Check(tie).axial.sizeFactor, 1.2f);
}

// 90 kN of dead load and 60 kN of live load, wherever they act: KD = 1 - 0.5 log 1.5.
TEST_F(UncommonInCanada, TheWholeLoadOnAGlulamBeamHasTheDurationFactorOfAllLoads) {
  settings_.gravity.GlulamCasebBeam = false;
  for (const float x : {1000.0f, 5000.0f}) {
    WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 608);
    Span(girder, {0, 6000}, 1);
    Load(girder, Dead, WDistribution::Line, 15);
    WLoad* live = Load(girder, Live, WDistribution::Point, 60000);
    live->SetStart(x + 44.5f);
    live->SetEnd(x + 44.5f);
    const ShearResults found = Check(girder).shear;
    EXPECT_EQ(found.glulam.rule, GlulamShearRule::TotalLoad);
    EXPECT_NEAR(found.durationFactor, 0.912f, 0.003f);
  }
}

// The wall is 130 mm thick, and consists of planks 380 mm wide. For 1 m of the wall, I is 183.1e6 mm4 and the modulus
// 0.87 x 12 400 MPa, so it buckles at PE = 2166 kN.
TEST_F(UncommonInCanada, AGlulamWallBucklesAndBendsAcrossItsThickness) {
  WColumn wall = Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 130, 380);
  wall.data.usage = Usage::WallPanel;
  Span(wall, {0, 3000}, 1);
  wall.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(wall, Dead, 200000);
  Load(wall, Dead, WDistribution::Line, 1);
  const MemberDesignData found = Check(wall);
  EXPECT_EQ(found.axial.governing, AxialMode::FullWidth);
  EXPECT_NEAR(found.axial.direction[1].slenderness, 3000 / 130.0f, 0.01f);
  EXPECT_NEAR(found.combined.amplification, 1 / (1 - 280 / 2166.0f), 0.002f);
  const float weak = std::max(found.bending.sign[0].resistanceWeak, found.bending.sign[1].resistanceWeak);
  EXPECT_FLOAT_EQ(found.combined.momentResistance, weak);
}

// The eccentricity e is a sixth of the thickness of 215 mm, whatever the width of the planks. M = 1.4 x 100 000 e.
TEST_F(UncommonInCanada, TheEccentricityOfAGlulamWallFollowsItsThickness) {
  settings_.gravity.DefaultEccentricity = 1 / 6.0f;
  for (const float plank : {228.0f, 380.0f}) {
    WColumn wall = Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 215, plank);
    wall.data.usage = Usage::WallPanel;
    Span(wall, {0, 3000}, 1);
    Axial(wall, Dead, 100000);
    wall.SetAxialLoadAutoFlags(true, settings_.gravity);
    EXPECT_NEAR(wall.GetLargestEccentricity(), 35.83f, 0.01f) << plank;
    EXPECT_NEAR(std::fabs(Check(wall).combined.moment), 5.017e6f, 5000) << plank;
  }
}

// The column has three plies of 50 mm. Its eccentricity is e = 150 / 6, and the moment M = 1.4 x 10 000 e.
TEST_F(UncommonInCanada, TheEccentricityOfATypedSizeIsThatOfAllPlies) {
  WColumn post = Make<WColumn>("Built-up", "S-P-F", "No.1/No.2", 50, 150, 3);
  post.column->loadedFace = LoadedFace::Depth;
  Span(post, {0, 2400}, 1);
  Axial(post, Dead, 10000);
  settings_.gravity.DefaultEccentricity = 1 / 6.0f;
  post.SetAxialLoadAutoFlags(true, settings_.gravity);
  EXPECT_NEAR(std::fabs(Check(post).combined.moment), 350000, 500);
}

// A moment at the end of a beam may put its top in tension. The beam may then split at a notch in the top.
TEST_F(UncommonInCanada, AMomentAtAnEndMayPutATopNotchInTension) {
  WBeam beam = Lumber(89, 286, 0);
  Load(beam, Dead, WDistribution::Line, 2);
  beam.SetEndNotches(40, 150, NotchedEnds::First, NotchKind::Top);
  EXPECT_FALSE(Check(beam).shear.notchRule.ran);
  WLoad* moment = Load(beam, Dead, WDistribution::Moment, 0);
  moment->SetStart(44.5f);
  moment->SetEnd(44.5f);
  for (const float size : {1e6f, -1e6f}) {
    moment->SetMagnitudes(size);
    const MemberDesignData found = Check(beam);
    EXPECT_EQ(found.shear.notchRule.ran, found.bending.sign[1].ratio > 0) << size;
  }
}

// No form offers I-joists that are turned, notched or treated with fire retardant, but a file may have them.
TEST_F(UncommonInCanada, IJoistsAreRefusedInUsesWithoutListedValues) {
  WJoist listed = Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f);
  Span(listed, {0, 3000}, 1);
  Load(listed, Dead, WDistribution::Line, 1);
  ASSERT_EQ(RefusalOf(listed), "");

  WJoist turned = listed, notched = listed, treated = listed;
  turned.data.orientationAngle = 90;
  EXPECT_NE(RefusalOf(turned).find("oblique angle"), std::string::npos);
  notched.SetEndNotches(50, 89, NotchedEnds::Both, NotchKind::Bottom);
  EXPECT_NE(RefusalOf(notched).find("notch"), std::string::npos);
  treated.data.treatment = Treatment::FireRetardant;
  treated.data.fireRetardantFactor = 0.8f;
  EXPECT_NE(RefusalOf(treated).find("fire-retardant"), std::string::npos);
}

// Laminations of an unknown species count as Northern species, the weakest in O86 table 6.4.
TEST_F(UncommonInCanada, TheLaminationsOfGlulamAreOfItsSpeciesOrOfTheWeakest) {
  for (const auto& [species, Fb] : {std::pair("D.Fir-L", 10.0f),
                                    {"Douglas Fir", 10.0f},
                                    {"Spruce-Pine", 11.8f},
                                    {"Hem-Fir", 11.0f},
                                    {"Western Cedar", 7.6f}}) {
    const DBGrade* grade = FindLaminationGrade(&GetMaterialData(), species);
    ASSERT_TRUE(grade);
    EXPECT_EQ(grade->Fb, Fb) << species;
  }
}

// The database lists the shear stiffness GA of the layers. Only the 2014 edition
// of O86 divides it by a form factor of 1.2.
TEST_F(UncommonInCanada, APanelByO86Of2014HasAFormFactorInShear) {
  Candidate panel;
  panel.material.materialType = MaterialType::CLT;
  panel.section.EI = panel.section.cltGA = 12;
  for (const auto& [year, GA] : {std::pair(2009, 12.0f), {2014, 10.0f}, {2019, 12.0f}}) {
    settings_.gravity.O86Version = year;
    EXPECT_FLOAT_EQ(GetExplicitStiffness({}, panel, settings_.gravity)->GA, GA) << year;
  }
}

// The tables have no bearing strength of Hem-Fir glulam along the grain. So the
// strength across the grain applies on any slope.
TEST_F(UncommonInCanada, GlulamWithoutStrengthAlongTheGrainStillBearsOnASlope) {
  WBeam rafter = Make<WBeam>("Glulam", "Hem-Fir", "24f-E", 130, 304);
  Span(rafter, {0, 4000}, 1);
  Load(rafter, Dead, WDistribution::Line, 4);
  const float level = Check(rafter).bearing.supports[0].ratio;
  rafter.data.slopeAngle = 20;
  const float sloped = Check(rafter).bearing.supports[0].ratio;
  EXPECT_GT(level, 0);
  EXPECT_NEAR(sloped / level, 1, 0.1);
}

// If reports show ratios in percent, a ratio of up to 1.000005 passes.
TEST_F(UncommonInCanada, ABearingLengthOnAPlatePassesTheStrictestLimit) {
  const SetRevert<CustomerOptions> edition = UseStandardEdition(true);
  SetStrictRatioLimit(true);
  for (float load = 10; load < 16; load += 0.3f) {
    WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 80, 456);
    Span(beam, {0, 4000}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    Load(beam, Live, WDistribution::Line, load / 2);
    WSupportingMember& plate = *beam.GetSupportAt(0);
    plate.SetSupportType(SupportType::SillPlate);
    plate.SetDefaultMaterial(DatabaseType::SillPlate);
    plate.SetBearingLength(BearingLength::Unknown);
    const BearingResults found = Check(beam).bearing;
    EXPECT_TRUE(found.passed) << found.supports[0].length << ' ' << found.supports[0].supportRatio - 1;
  }
}

using UncommonGlulam = CanadianDesign;

TEST_F(UncommonGlulam, AThinGlulamSectionIsNotDesignedAsLumber) {
  candidate_.material.materialType = MaterialType::Glulam;
  SetSection(38, 140);
  Analyse({3000}, {});
  for (const auto& [product, factor] : {std::pair{ProductCode{}, 1.4f}, {ProductCode::PemroseGlulamWeakAxis, 1.0f}}) {
    candidate_.material.productCode = product;
    const CSACase design(run_, candidate_, 0);
    EXPECT_NEAR(CSAGrossShearResistance(design, 1), 0.9f * 1.5f * 38 * 140 * 2 / 3 * factor, 1);
  }
}

// A single ply is too slender: 4500 / 80 is more than 50.
TEST_F(UncommonGlulam, UnconnectedPliesBuckleSeparatelyForLoadsOnEitherFace) {
  candidate_.material.materialType = MaterialType::Glulam;
  SetSection(80, 228, 2);
  Analyse({4500}, {});
  run_.member.service.fastener = BuiltUpFastener::NotConnected;
  for (const SectionAxis axis : {SectionAxis::Strong, SectionAxis::Weak})
    EXPECT_TRUE(CSAResistCompression(CSACase(run_, candidate_, 0, axis), 0, 1).tooSlender);
}

}  // namespace
