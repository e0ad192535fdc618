// Tests the rules of each firm's edition for the deflection and vibration of floors.
#include "common/edition/CustomerOptions.h"
#include "member/checks/floor/FloorComposite.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/results/WDesign.h"
#include "tests/member/FirmJoists.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum JoistFirm;
constexpr PanelAttachment Glued = PanelAttachment::NailedAndGlued, Nailed = PanelAttachment::Nailed;

class FirmFloors : public WholeMember {
 protected:
  explicit FirmFloors(REGION region) : WholeMember(region, region == REGION::USA ? 3.5f : 89) {
    settings_.analysis.ManualSelfWeight = true;
    GetFloorAssemblies().assign(1, WFloor());
  }
  ~FirmFloors() override { GetFloorAssemblies().clear(); }

  // Makes a floor of I-joists that are 11-7/8 in deep. In the US the joists have EI 300e6 and EA 10e6, and are 16 in
  // apart. In Canada they have EI 900e9 and EA 50e6, and are 400 mm apart.
  void Begin(JoistFirm firm, PerSupport places, int spans = 1, Cantilevers cantilevers = Cantilevers::None) {
    UseEditionOf(firm);
    joist_ = IsUSA() ? Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f)
                     : Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f);
    JoistRecords(joist_).section.EI = IsUSA() ? 300e6f : 900e9f;
    JoistRecords(joist_).section.EA = IsUSA() ? 10e6f : 50e6f;
    joist_.data.usage = Usage::FloorJoist;
    joist_.SetSpacing(IsUSA() ? 16 : 400);
    Span(joist_, places, spans, cantilevers);
    Load(joist_, WMemberLoadType::Live, WDistribution::Line, IsUSA() ? 4 : 0.8f);
    Floor().subfloor = {SubfloorKind::OSB, IsUSA() ? 0.75f : 18.5f, Glued};
    Floor().bracing.type = BracingType::None;
  }
  WFloor& Floor() { return IsUSA() ? joist_.iJoist.ownFloor : GetFloorAssemblies().front(); }

  MemberDesignData Check(WMember& member) {
    MErrorArray log;
    if (DesignMember(member, settings_, log) != DesignOutcome::Designed) throw SuiteError("no design");
    return *member.data.product.GetDesignResults(WDesignResults::Governing);
  }
  MemberDesignData Check() { return Check(joist_); }

  WJoist joist_;
};
struct USFirmFloors : FirmFloors {
  USFirmFloors() : FirmFloors(REGION::USA) {}
};
struct CanadianFirmFloors : FirmFloors {
  CanadianFirmFloors() : FirmFloors(REGION::Canada) {}
};

// Tests by how much the panels stiffen the joists: gain = 1 + 0.45 (B + a² EA C / (EA + C)) / EI, with a = (d + t) / 2.
// B is the bending stiffness of 16 in of the panel, and C its axial stiffness.
TEST_F(USFirmFloors, CompositeActionByTheRulesOfEachFirm) {
  const struct {
    JoistFirm firm;
    float thickness;
    PanelAttachment fastening;
    float gain;
    int deck = NoDeck;
    Usage usage = Usage::FloorJoist;
    float spacing = 16;
  } cases[] = {
      {Pemrose, 0.71875f, Glued, 1.2231f},  // panel: EI 34 667, EA 6.0e6
      {Pemrose, 1, Glued, 1.3068f},         // panel: EI 100 000, EA 9.733e6
      {Pemrose, 0.5f, Glued, 1},
      {Pemrose, 1, Nailed, 1},
      {Pemrose, 1, Glued, 1, NoDeck, Usage::RoofJoist},
      {Zelterra, 0.59375f, Glued, 1.2187f},  // panel: EI 17 333, EA 6.0e6
      {Zelterra, 1, Glued, 1.2332f},         // the panel counts as 3/4 in thick: EI 76 000
      {Morvik, 0.625f, Nailed, 1.0547f},     // panel: EI 33 480, EA = 12 EI / t² = 1.0285e6
      {Morvik, 0.75f, Glued, 1.0820f},       // panel: EI 74 400, EA 1.5872e6
      {Ostrevin, 1, Nailed, 1.2187f, Deck19},
      {Ostrevin, 1, Nailed, 1.2232f, Deck23},
      {Ostrevin, 1, Glued, 1},
      {Ostrevin, 1, Glued, 1, Deck23, Usage::RoofJoist},
      // This firm has a formula with four terms for the gain: 0.6828 - 2.0570 + 2.1643 + 0.3837.
      {Tarnfeld, 1, Glued, 1.1738f},
      {Tarnfeld, 1, Glued, 1.3065f, NoDeck, Usage::FloorJoist, 48},  // a spacing of 48 in counts as 24 in
      {Tarnfeld, 1, Nailed, 1.013f},
      {Ulvenar, 1, Glued, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    Begin(each.firm, {0, 192});
    Floor().subfloor = {SubfloorKind::OSB, each.thickness, each.fastening};
    joist_.iJoist.sheathingChoice = each.deck;
    joist_.data.usage = each.usage;
    joist_.SetSpacing(each.spacing);
    const DeflectionResults found = Check().deflection;
    EXPECT_NEAR(found.stiffnessFactor, each.gain, 0.0002f);
    // The deflection is 5 w L^4 / 384 EI from bending, and w L² / K from shear.
    EXPECT_NEAR(std::fabs(found.worst[LiveDeflection].value), 0.23593f / each.gain + 0.147456f / joist_.GetSection()->K,
                0.001f);
  }
}

// The joist is 9-1/2 in deep at one end and 16 in at the other. Its stiffness is EI = 50e6 (d - 6) and EA = 10e6, with
// almost no shear deflection. `byHand` finds the deflection from the curvature; the panel stiffens each section
// according to its own depth. The panel has a bending stiffness of 107 333 and an axial stiffness of 6.0e6.
TEST_F(USFirmFloors, CompositeActionOfATaperedJoist) {
  Begin(Ostrevin, {0, 192});
  for (SectionEntry& section : const_cast<WidthEntry*>(joist_.GetWidthRecord())->sections)
    section.EI = 50e6f * (section.d - 6), section.EA = 10e6f, section.K = 1000;
  JoistRecords(joist_).material.productCode = ProductCode::TaperedIJoist;
  joist_.data.tapered = true;
  joist_.data.depth = {9.5f, 16};
  JoistRecords(joist_).grade.webThickness = 0.375f;  // the maker's bearing formula needs this thickness
  const auto byHand = [](double share) {
    double largest = 0;
    for (double at = 72; at <= 96; ++at) {
      double sum = 0;
      for (double x = 0.5; x < 192; ++x) {
        const double d = 9.5 + 6.5 * x / 192, arm = (d + 0.71875) / 2;
        const double unit = x < at ? x * (1 - at / 192) : at * (1 - x / 192);
        sum += 4 * x * (192 - x) / 2 * unit / (50e6 * (d - 6) + share * (107333 + arm * arm * 3.75e6));
      }
      largest = std::max(largest, sum);
    }
    return largest;
  };
  EXPECT_NEAR(std::fabs(Check().deflection.worst[LiveDeflection].value) / byHand(0), 1, 0.003);
  joist_.iJoist.sheathingChoice = Deck23;
  const MemberDesignData found = Check();
  EXPECT_NEAR(std::fabs(found.deflection.worst[LiveDeflection].value) / byHand(0.45), 1, 0.003);
  EXPECT_NEAR(found.deflection.stiffnessFactor, 1.227f, 0.002f) << "of 12.6 in: 0.45 x 166.4e6 / 330e6";
}

// The loads act on a strip 1 ft wide, whatever the width of the planks. The strip has a bearing resistance of 560 psi x
// 3.5 x 12 in and a shear resistance of 230 psi x 6.75 x 12 in / 1.5.
TEST_F(USFirmFloors, BearingAndShearOfAGlulamSlabPerFootOfWidth) {
  for (const float plank : {9.0f, 24.0f}) {
    WBeam slab = Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, plank);
    slab.data.nonEdgeBonded = false;
    slab.data.usage = Usage::FloorPanel;
    Span(slab, {0, 156}, 1);
    Load(slab, WMemberLoadType::Live, WDistribution::Line, 5);
    const MemberDesignData found = Check(slab);
    EXPECT_NEAR(found.bearing.supports[0].capacity, 23520, 1) << plank;
    EXPECT_NEAR(found.shear.resistanceWeak, 12420, 1) << plank;
  }
}

TEST_F(USFirmFloors, AJoistWithoutItsTableOfCompositeStiffnessIsRefused) {
  Begin(Drumlett, {0, 192});
  HangFromStrongHangers(joist_);
  EXPECT_EQ(Check().deflection.stiffnessFactor, 1) << "no product of the table";

  JoistRecords(joist_).material.productCode = ProductCode::TaperedIJoist;
  const_cast<std::string&>(joist_.GetSpecies()->name) = "MSR flanges";
  MErrorArray log;
  ASSERT_EQ(DesignMember(joist_, settings_, log), DesignOutcome::Refused);
  EXPECT_NE((*log.begin())->GetErrorText().find("with a glued subfloor"), std::string::npos);
  Floor().subfloor.fastening = Nailed;
  EXPECT_EQ(Check().deflection.stiffnessFactor, 1);
}

// The panel makes the joist 1.2503 times as stiff. The panel has a bending stiffness of 400 x 1.811e6 and an axial
// stiffness of 400 x 79 990. Its middle is 160.06 mm from the joist's axis.
TEST_F(CanadianFirmFloors, CompositeActionWithTheSubfloorOfTheFloorAssembly) {
  Begin(Pemrose, {0, 4000});
  EXPECT_NEAR(Check().deflection.stiffnessFactor, 1.2503f, 0.0002f);
  Floor().subfloor.fastening = Nailed;
  EXPECT_EQ(Check().deflection.stiffnessFactor, 1);
}

// Gain = 1 + 0.45 (B + a² EA C / (EA + C)) / EI. For 400 mm of the lighter deck, the bending stiffness B is 676 600,
// the axial stiffness C is 26.27e6, and the distance a from the joist's axis is 160.06.
TEST_F(CanadianFirmFloors, NailedPanelsWithoutGlueAddNoStiffness) {
  Begin(Ostrevin, {0, 4000});
  const double B = 40500 * 4.448222 * 645.16 * 400 / 304.8, C = 4.5e6 * 4.448222 * 400 / 304.8;
  const double a = (301.625 + 18.5) / 2, gain = 1 + 0.45 * (B + a * a * 50e6 * C / (50e6 + C)) / 900e9;
  EXPECT_NEAR(Check().deflection.stiffnessFactor, gain, 0.0002);
  Floor().subfloor.fastening = Nailed;
  EXPECT_EQ(Check().deflection.stiffnessFactor, 1);
}

// A floor joist needs the table of composite stiffness if its deflection limit is stricter than the limit for the joist
// without the floor. A roof joist never needs the table.
TEST_F(CanadianFirmFloors, ARoofJoistNeedsNoTableOfCompositeStiffness) {
  Begin(Drumlett, {0, 4000});
  HangFromStrongHangers(joist_);
  JoistRecords(joist_).material.productCode = ProductCode::TaperedIJoist;
  const_cast<std::string&>(joist_.GetSpecies()->name) = "MSR flanges";
  joist_.data.liveDeflectionLimit = 480;
  MErrorArray log;
  ASSERT_EQ(DesignMember(joist_, settings_, log), DesignOutcome::Refused);
  joist_.data.usage = Usage::RoofJoist;
  EXPECT_EQ(Check().deflection.stiffnessFactor, 1);
}

// Tests GetCompositeFloor, from which the form and the report take the composite action that they show.
TEST_F(CanadianFirmFloors, MembersWithoutCompositeAction) {
  Begin(Pemrose, {0, 4000});
  ASSERT_GT(GetCompositeFloor(joist_, settings_.gravity).share, 0);
  joist_.data.tapered = true;
  joist_.data.depth = {241.3f, 301.625f};
  EXPECT_EQ(GetCompositeFloor(joist_, settings_.gravity).share, 0);

  Begin(Pemrose, {0, 4000});
  Floor().subfloor.thickness = 9.5f;
  EXPECT_EQ(GetCompositeFloor(joist_, settings_.gravity).share, 0);
  joist_.iJoist.floorName = "not in the library";
  EXPECT_EQ(GetCompositeFloor(joist_, settings_.gravity).share, 0);
}

// Without the stiffness of the floor, the joist deflects by 5 x 0.8 x 6000^4 / (384 x 900e9) = 15 mm from
// bending, and by 28.8 / K = 2 mm from shear.
TEST_F(CanadianFirmFloors, TheBareJoistHasADeflectionLimitOfItsOwn) {
  Begin(Drumlett, {0, 6000});
  HangFromStrongHangers(joist_);
  JoistRecords(joist_).section.K = 14.4f;
  joist_.data.liveDeflectionLimit = 240;
  joist_.data.totalDeflectionLimit = 180;
  const DeflectionResults found = Check().deflection;
  EXPECT_NEAR(found.worst[BareJoistDeflection].ratio, 17 / (6000 / 360.0f), 0.005f);
  EXPECT_LT(found.worst[LiveDeflection].ratio, 1);
  EXPECT_FALSE(found.passed);
  EXPECT_EQ(found.totalLimitUsed, 180);
  joist_.data.liveDeflectionLimit = 480;
  EXPECT_EQ(Check().deflection.totalLimitUsed, 240);
}

// The span that vibration allows is 1 in longer than the span at which a load of 1 kN causes the greatest deflection
// allowed. So a floor whose span is just allowed deflects too much.
TEST_F(CanadianFirmFloors, OneEditionAlsoChecksTheDeflectionUnderOneKilonewton) {
  Begin(Standard, {0, 4000});
  Span(joist_, {0, Check().vibration.limit - 1}, 1);
  const VibrationResults found = Check().vibration;
  ASSERT_TRUE(found.passed && found.deflection > found.deflectionLimit);
  GetCustomer().floorDeflectionCheck = 1;
  EXPECT_FALSE(Check().vibration.passed);
}

TEST_F(CanadianFirmFloors, StrongbacksImproveTheVibrationOfTheSpanWithTheWindow) {
  const auto limit = [&](float secondSpan, int strongbacks) {
    Begin(Morvik, {0, 5000, 5000 + secondSpan}, 2);
    const JoistRecords records(joist_);
    records.grade.windowLength = 500, records.grade.uprightWidth = 64, records.grade.uprightSpacing = 600;
    records.grade.flangeE = 10000;
    WLoad* window = Load(joist_, WMemberLoadType::ReinforcedOpening, WDistribution::RectangularOpening, 0);
    window->SetMagnitudes(500, 200);
    window->SetStart(2400);
    Floor().strapping.strongbackRows = strongbacks;
    return Check().vibration.limit;
  };
  EXPECT_GT(limit(3000, 2), limit(3000, 0) + 200);
  EXPECT_EQ(limit(5000, 2), limit(5000, 0));
}

// Finds the span that vibration allows for a slab 130 mm thick, of 500 kg/m3. The mass is m = 65 kg/m2 and the
// stiffness EI = 12 800 x 130^3 / 12 = 2.343e6 N.m2/m, so the span is 0.11 EI^0.29 / m^0.12 = 4.689 m.
TEST_F(CanadianFirmFloors, AGlulamSlabHasTheVibrationSpanOfAPanel) {
  WBeam slab = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456);
  slab.data.usage = Usage::FloorPanel;
  const_cast<float&>(slab.GetSpecies()->unitWeight) = 4.9033e-6f;
  Span(slab, {0, 4800, 8000}, 2);
  Load(slab, WMemberLoadType::Live, WDistribution::Line, 1);
  settings_.gravity.SpanAdjustment = 10;
  EXPECT_EQ(Check(slab).vibration.limit, 0) << "another maker's";

  JoistRecords(slab).material.productCode = ProductCode::PemroseGlulam;
  EXPECT_NEAR(Check(slab).vibration.limit, 1.1f * 4689, 3);
  UseEditionOf(Pemrose);
  EXPECT_NEAR(Check(slab).vibration.limit, 4689, 3);
  EXPECT_FALSE(slab.results.passed);
  slab.data.vibrationIncrease = true;
  EXPECT_NEAR(Check(slab).vibration.limit, 1.2f * 4689, 3);
}

// The size factor follows from the width of the planks, as for lumber on edge: 0.8 for 456 mm.
// The thickness of 130 mm would give 1.44.
TEST_F(CanadianFirmFloors, AGlulamSlabHasTheSizeFactorOfItsLargerDimension) {
  WBeam slab = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456);
  slab.data.usage = Usage::FloorPanel;
  Span(slab, {0, 4000}, 1);
  Load(slab, WMemberLoadType::Live, WDistribution::Line, 1);
  EXPECT_FLOAT_EQ(Check(slab).bending.sizeFactorWeak, 0.8f);
  slab.data.laminationWidth = 89;
  EXPECT_NEAR(Check(slab).bending.sizeFactorWeak, 1.44f, 0.002f);
}

// Joists of 44.45 x 241.3 mm, with E 12 400 MPa, carry 15.5 mm of glued panels and have strapping 400 mm apart.
// The longest span is 3957 exp(0.25 - 0.33 ln 1.311 + 0.1) = 5135 mm. The numbers 0.25 and 0.33 are for floors
// with strapping or a gypsum board ceiling.
TEST_F(CanadianFirmFloors, VibrationOfOneMakersGlulamJoistsByTheOlderTable) {
  DesignedJoist joist;
  joist.floorData.spacing = 400;
  joist.floorData.sheathing = {.kind = 0, .thicknessIndex = 3, .attachment = Glued};
  joist.floorData.floorConstruction = FloorConstruction::Strapping;
  DesignRun run;
  run.gravity.O86Version = 2014;
  run.member.service.usage = Usage::FloorJoist;
  run.member.spans = {{0, 5000}};
  run.member.joist = std::make_shared<const DesignedJoist>(joist);
  Candidate glulam;
  glulam.material.materialType = MaterialType::Glulam;
  glulam.grade.E = 12400;
  glulam.section.b = 44.45f, glulam.section.d = 241.3f, glulam.section.I = 52.043e6f;
  EXPECT_FALSE(VibrationApplies(run, glulam));

  glulam.material.productCode = ProductCode::PemroseGlulamWeakAxis;
  MemberDesignData found;
  EXPECT_TRUE(CheckJoistVibration(run, glulam, found));
  EXPECT_NEAR(found.vibration.limit, 5135, 2);
  for (const auto& [construction, limit] : {std::pair{FloorConstruction::GypsumBoard, 5135.0f},
                                            // Furred ceiling: 3957 exp(0.33 - 0.34 ln 1.311 + 0.1) mm.
                                            {FloorConstruction::FurredCeiling, 5547.0f},
                                            // Bridging and furred ceiling: 3957 exp(0.44 - 0.37 ln 1.311 + 0.1) mm.
                                            {FloorConstruction::BridgingAndFurredCeiling, 6142.0f},
                                            // Concrete topping: 3957 exp(0.51 - 0.35 ln 1.311 + 0.1) mm.
                                            {FloorConstruction::ConcreteTopping, 6623.0f}}) {
    joist.floorData.floorConstruction = construction;
    run.member.joist = std::make_shared<const DesignedJoist>(joist);
    EXPECT_TRUE(CheckJoistVibration(run, glulam, found));
    EXPECT_NEAR(found.vibration.limit, limit, 2);
  }
  for (const int thinner : {-1, 0, 1, 2}) {
    joist.floorData.sheathing.thicknessIndex = thinner;
    run.member.joist = std::make_shared<const DesignedJoist>(joist);
    EXPECT_FALSE(VibrationApplies(run, glulam)) << thinner;
  }
  joist.floorData.sheathing.thicknessIndex = 3;
  run.member.joist = std::make_shared<const DesignedJoist>(joist);
  EXPECT_TRUE(VibrationApplies(run, glulam));
  glulam.section.b = 46;
  EXPECT_FALSE(VibrationApplies(run, glulam));
  run.gravity.VibrationMethodSawnLumber = 1;
  glulam.material.materialType = MaterialType::Sawn;
  for (const float width : {38.0f, 40.0f}) {  // the table is for lumber of 38 mm
    glulam.section.b = width;
    EXPECT_EQ(VibrationApplies(run, glulam), width < 39) << width;
  }
}

// The table of one maker ends at joists of 16 in. Deeper ones are no stiffer with their floor.
TEST(GainsByDepth, EndAtTheDeepestJoist) {
  const RegionScope us(REGION::USA);
  const CompositeFloor floor{.source = CompositeFloor::Source::GainByDepth};
  for (const auto& [depth, gain] : {std::pair{9.25f, 1.0f}, {9.5f, 1.012f}, {16.0f, 1.016f}, {18.0f, 1.0f}}) {
    DBSection joist;
    joist.d = depth;
    EXPECT_EQ(GetCompositeGainOfIJoist(floor, joist, 1, 16), gain) << depth;
  }
}

}  // namespace
