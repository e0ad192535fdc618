// Tests floors of joists, from the user's input to the section.
#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "member/api/IMembrixBeam.h"
#include "member/checks/openings/WebHoles.h"
#include "member/design/MemberDesign.h"
#include "member/design/tables/SpanTable.h"
#include "member/model/WSupportingMember.h"
#include "member/model/joist/WReinforcement.h"
#include "member/results/WDesign.h"
#include "member/texts/MemberTexts.h"
#include "tests/member/Country.h"
#include "tests/member/FirmJoists.h"
#include "tests/member/design/TestedMember.h"

namespace {

// A floor joist with a simple span, measured between the middles of its supports. Area loads are in lb/ft2 or kPa.
class JoistFloor {
 public:
  JoistFloor(const std::string& material, float span, float spacing, float dead, float live) {
    EXPECT_TRUE(joist.SetMaterial(material));
    joist.SetSpecies(joist.GetMaterial()->GetSpecies().front().name);
    joist.data.product.ResetGrade();
    joist.SetSpacing(spacing);
    joist.BuildSupportList({0, span}, 1, Cantilevers::None);
    joist.CreateSupportingMembers();
    for (const auto& support : joist.data.supportingMembers)
      support->SetBearingLength(ToInternalLength(3.5f, Imperial, 1));
    joist.beam->topLateralSupport = LateralSupport::Continuous;
    joist.data.usage = Usage::FloorJoist;
    AddAreaLoad(WMemberLoadType::Dead, dead);
    AddAreaLoad(WMemberLoadType::Live, live);
  }
  void SetSection(const std::string& species, const std::string& grade, float b, float d) {
    EXPECT_TRUE(joist.SetSpecies(species));
    EXPECT_TRUE(joist.SetGrade(grade));
    EXPECT_TRUE(joist.SetWidth(b, SizeForm::Actual));
    EXPECT_TRUE(joist.SetDepth(d, SizeForm::Actual));
    joist.data.width = {b, b};
    joist.data.depth = {d, d};
  }
  void AddRoundHole(float x, float diameter) {
    WLoad& hole = *joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    hole.SetMemberLoadType(WMemberLoadType::WebHole);
    hole.SetDistribution(WDistribution::RoundOpening);
    hole.SetMagnitudes(diameter, 0);
    hole.SetStart(x);
  }
  const MemberDesignData& Design() {
    EXPECT_EQ(DesignMember(joist, settings, log), DesignOutcome::Designed);
    for (const MError* error : log) ADD_FAILURE() << error->GetErrorText();
    return *joist.data.product.GetDesignResults(WDesignResults::Governing);
  }

  WJoist joist;
  DesignSettings settings;
  MErrorArray log;

 private:
  void AddAreaLoad(WMemberLoadType type, float intensity) {
    WLoad* load = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(type);
    load->SetDistribution(WDistribution::Area);
    load->SetFullLength(true);
    load->SetTributaryWidth(joist.GetSpacing());
    load->SetMagnitudes(IsUSA() ? Psf(intensity) : Kilopascals(intensity));
  }
};

TEST(JoistFloors, AmericanIJoists) {
  const Country us(REGION::USA);
  JoistFloor floor("I-joists PRI", 192, 16, 10, 40);
  floor.SetSection("Perf. rated", "PRI-40", 2.5f, 11.875f);
  floor.AddRoundHole(48, 4);
  const MemberDesignData& found = floor.Design();
  // The load is w = (50 x 16/12 + 2.8) / 12 = 5.789 lb/in. So the shear is V = 555.7 lb of 1420 lb, and the moment M =
  // 26 676 lb-in of 3545 x 12 lb-in. The joist extends 1.75 in beyond its reaction points, so the reaction is 565.9 lb.
  // The hole begins 44.25 in from a reaction point. The shear at this edge is greatest if the live load of 4.444 lb/in
  // acts only from there to the far support.
  EXPECT_NEAR(found.bending.sign[0].ratio, 26676 / 42540.0f, 0.002f);
  EXPECT_NEAR(found.shear.ratio, 555.7f / 1420, 0.002f);
  EXPECT_NEAR(found.bearing.supports[0].ratio, 565.9f / (1200 + 220 * 1.75f / 2.25f), 0.001f);
  ASSERT_EQ(found.webHoles.holes.size(), 1u);
  const float atHole = 1.345f * (96 - 44.25f) + 4.444f * (192 - 44.25f) * (192 - 44.25f) / (2 * 192);
  EXPECT_NEAR(found.webHoles.holes[0].shear.Governing().ratio, atHole / (1420 * (1 - 4 / 11.875f)), 0.001f);
  EXPECT_EQ(found.webHoles.ratio, found.webHoles.holes[0].shear.Governing().ratio);
  EXPECT_TRUE(found.webHoles.shearPassed && found.bearing.passed && found.vibration.passed);
}

// Panels of 23/32 in are glued to the joists: EI = 313 + 0.45 (0.11 + 6.29² x 11.55 x 4.4 / 15.95) = 369.8 million. The
// reaction points are 230 in apart. The deflection is 5 w L^4 / 384 EI + w L² / K = 0.476 in; L/480 is allowed.
TEST(JoistFloors, GluedFloorsStiffenIJoists) {
  const Country us(REGION::USA);
  JoistFloor floor("I-joists PRI", 230, 16, 10, 40);
  floor.SetSection("Perf. rated", "PRI-40", 2.5f, 11.875f);
  floor.joist.data.liveDeflectionLimit = 480;
  WSSheathing& sheathing = floor.joist.joist->sheathing;
  sheathing.kind = 3;
  sheathing.attachment = PanelAttachment::NailedAndGlued;
  sheathing.SetThicknessIndex(4);
  sheathing.compositeAction = 0.45f;
  EXPECT_NEAR(floor.Design().deflection.worst[LiveDeflection].ratio, 0.9933f, 0.002f);
}

// `span`: the longest span that the tables of building codes allow for D.Fir-L No. 2 at 16 in, with 40 lb/ft2 live
// load, 10 lb/ft2 dead load and a deflection limit of L/360. A span that is 1 in longer has to fail.
TEST(JoistFloors, AmericanLumberHasTheSpansOfTheBuildingCode) {
  const Country us(REGION::USA);
  const struct { float depth, span; } listed[] = {{7.25f, 12 * 12 + 9}, {9.25f, 15 * 12 + 7}, {11.25f, 18 * 12 + 1}};
  for (const auto& each : listed) {
    for (const float more : {0, 1}) {
      JoistFloor floor("Lumber-soft", each.span + more, 16, 10, 40);
      floor.SetSection("D.Fir-L", "No.2", 1.5f, each.depth);
      floor.joist.data.loadSharing = LoadSharing::Case2;
      floor.joist.data.totalDeflectionLimit = 180;
      floor.settings.analysis.ManualSelfWeight = true;  // the dead load includes the own weight
      const MemberDesignData& found = floor.Design();
      const float ratio = std::max(found.bending.sign[0].ratio, found.deflection.ratio);
      EXPECT_NEAR(ratio, 1, 0.015f) << each.depth;
      EXPECT_EQ(ratio > 1, more > 0) << each.depth;
      EXPECT_TRUE(found.shear.passed && found.bearing.passed);
    }
  }
}

// A cantilever of 20 in with 1450 lb at its end has more shear than the joist resists alone.
TEST(JoistFloors, ReinforcedCantilever) {
  const Country us(REGION::USA);
  const auto design = [](ReinforcementKind kind) {
    JoistFloor floor("I-joists PRI", 200, 16, 10, 10);
    floor.joist.BuildSupportList({0, 20, 200}, 2, Cantilevers::First);
    floor.joist.CreateSupportingMembers();
    for (const auto& support : floor.joist.data.supportingMembers) support->SetBearingLength(3.5f);
    floor.SetSection("Perf. rated", "PRI-80", 3.5f, 11.875f);
    floor.joist.iJoist.reinforcement.kind = kind;
    WLoad* load = floor.joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Live);
    load->SetDistribution(WDistribution::Point);
    load->SetMagnitudes(1450);
    load->SetStart(0);
    return floor.Design();
  };
  const MemberDesignData alone = design(ReinforcementKind::None);
  EXPECT_GT(alone.shear.ratio, 1);
  const MemberDesignData reinforced = design(ReinforcementKind::PanelSidesUnknown);
  EXPECT_LT(reinforced.shear.ratio, 1);
  EXPECT_NEAR(reinforced.shear.force / reinforced.shear.resistance, reinforced.shear.ratio, 0.001f);
  EXPECT_NEAR(reinforced.shear.force, alone.shear.force, 1) << "the force that acts";
  EXPECT_NEAR(reinforced.bending.sign[1].moment, alone.bending.sign[1].moment, 1);
  EXPECT_EQ(reinforced.iJoist.supports[1].reinforcement, ReinforcementKind::PanelOneSide);
  EXPECT_FLOAT_EQ(reinforced.iJoist.supports[1].reach[0], 20);
  EXPECT_FLOAT_EQ(reinforced.iJoist.supports[1].reach[1], 24);
  EXPECT_LT(reinforced.bending.sign[1].ratio, alone.bending.sign[1].ratio);
}

// The load is 1.25 x 0.5 + 1.5 x 1.9 = 3.475 kPa on a width of 400 mm, and 1.25 x 0.041 N/mm of own
// weight. This makes 1.441 N/mm, over 5 m.
// The moment is 4.503 kN.m of 7350 lb.ft = 9.965 kN.m. The shear is 3.603 kN of 2130 lb = 9.475 kN.
// The reaction is 3.667 kN with the ends beyond the supports. The bearing resists
// 1800 + 330 x 39.45 / 57.15 lb on 88.9 mm.
// The shear at the hole is greatest if the live load of 1.14 N/mm begins at the left edge
// of the hole, 1105.5 mm from the support.
TEST(JoistFloors, CanadianIJoists) {
  const Country canada(REGION::Canada);
  GetFloorAssemblies().assign(1, WFloor());
  GetFloorAssemblies()[0].subfloor = {SubfloorKind::OSB, 18.5f, PanelAttachment::NailedAndGlued};
  GetFloorAssemblies()[0].bracing.type = BracingType::None;
  JoistFloor floor("I-joist generic", 5000, 400, 0.5f, 1.9f);
  floor.SetSection("Generic", "Generic 60", 63.5f, 301.625f);
  floor.AddRoundHole(1200, 100);
  const MemberDesignData& found = floor.Design();
  GetFloorAssemblies().clear();
  EXPECT_NEAR(found.bending.sign[0].ratio, 4.503f / 9.965f, 0.002f);
  EXPECT_NEAR(found.shear.ratio, 3.603f / 9.475f, 0.002f);
  EXPECT_NEAR(found.bearing.supports[0].ratio, 3667 / (4.448222f * (1800 + 330 * 44.45f / 57.15f)), 0.002f);
  ASSERT_EQ(found.webHoles.holes.size(), 1u);
  const float atHole = 0.301f * (2500 - 1105.5f) + 1.14f * (5000 - 1105.5f) * (5000 - 1105.5f) / (2 * 5000);
  EXPECT_NEAR(found.webHoles.holes[0].shear.Governing().ratio, atHole / (9475 * (1 - 100 / 301.6f)), 0.002f);
  // The allowed span is that of the test SpansAgreeWithHandCalculations, for joists 400 mm apart.
  EXPECT_NEAR(found.vibration.limit, 5527 + 25.4f, 8);
  EXPECT_TRUE(found.vibration.passed);
}

// Panels that are only nailed don't stiffen the joist, since the nails slip too much: O86 A.5.4.5.1.1.
TEST(JoistFloors, CanadianIJoistsAreStiffenedByAGluedFloorOnly) {
  const Country canada(REGION::Canada);
  const auto gain = [](PanelAttachment fastening, float factor) {
    GetFloorAssemblies().assign(1, WFloor());
    GetFloorAssemblies()[0].subfloor = {SubfloorKind::OSB, 18.5f, fastening};
    GetFloorAssemblies()[0].factor = factor;
    JoistFloor floor("I-joist generic", 4000, 400, 0.5f, 1.9f);
    floor.SetSection("Generic", "Generic 60", 63.5f, 301.625f);
    const float found = floor.Design().deflection.stiffnessFactor;
    GetFloorAssemblies().clear();
    return found;
  };
  constexpr float notEntered = 1;
  EXPECT_EQ(gain(PanelAttachment::Nailed, notEntered), 1);
  const float glued = gain(PanelAttachment::NailedAndGlued, notEntered);
  EXPECT_GT(glued, 1.1f);
  EXPECT_LT(gain(PanelAttachment::NailedAndGlued, 0.2f), glued);
}

TEST(JoistFloors, AnIJoistWithoutAxialStiffnessIsReportedAsNotCheckedForVibration) {
  const Country canada(REGION::Canada);
  JoistFloor floor("I-joist generic", 5000, 400, 0.5f, 1.9f);
  floor.SetSection("Generic", "Generic 60", 63.5f, 301.625f);
  const SetRevert withoutProductData(GetCustomer().ijoistProductData, 0);
  const JoistRecords old(floor.joist);
  old.material.fileVersion = 22;
  old.section.EA = 0;
  ASSERT_EQ(DesignMember(floor.joist, floor.settings, floor.log), DesignOutcome::Designed);
  EXPECT_EQ(floor.joist.GetDesignResults(WDesignResults::Governing)->vibration.ratio, 0);
  ASSERT_EQ(floor.log.GetSize(), 1);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "vibration design has been disabled", floor.log[0]->GetErrorText());
}

// The flange without lateral support may be at most 50 times as long as wide, which is 125 in. The search for the
// longest span also tries a tenth of the entered span, which has no room for the hole.
TEST(JoistFloors, LongestSpanOfASlenderIJoistWithAHole) {
  const Country us(REGION::USA);
  JoistFloor floor("I-joists PRI", 192, 16, 10, 40);
  floor.SetSection("Perf. rated", "PRI-40", 2.5f, 11.875f);
  floor.joist.beam->topLateralSupport = LateralSupport::AtSupports;
  floor.AddRoundHole(96, 4);
  ASSERT_TRUE(FindMaximumSpans(floor.joist, floor.settings));
  EXPECT_GT(floor.joist.GetSpanLength(0), 100);
  EXPECT_LT(floor.joist.GetSpanLength(0), 125);
}

// If the database lacks the shear constant or the weight of an I-joist, the design
// leaves out its shear deflection or own weight.
TEST(JoistFloors, AMissingShearConstantOrWeightOfAnIJoistIsReported) {
  const Country us(REGION::USA);
  const std::pair<float DBSection::*, const char*> values[] = {{&DBSection::K, "no shear constant K"},
                                                               {&DBSection::weightPerLength, "no weight"}};
  for (const auto& [value, told] : values) {
    JoistFloor floor("I-joists PRI", 192, 16, 10, 40);
    floor.SetSection("Perf. rated", "PRI-40", 2.5f, 11.875f);
    const SetRevert missing(JoistRecords(floor.joist).section.*value, 0.0f);
    ASSERT_EQ(DesignMember(floor.joist, floor.settings, floor.log), DesignOutcome::Designed);
    ASSERT_EQ(floor.log.GetSize(), 1);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, told, floor.log[0]->GetErrorText());
  }
}

// Finds the span lv that vibration allows for joists of 38 x 235 mm, S-P-F No. 2 at 400 mm, under 15.5 mm of nailed
// plywood. The stiffness EIeff is 401 500 N.m2, the mass mL 7.7 kg/m and the factor Ktss 0.369, so lv = 4.03 m.
// Strapping below the joists or a ceiling adds 5 %.
TEST(JoistFloors, CanadianLumberUnderVibration) {
  const Country canada(REGION::Canada);
  const auto design = [](float span, bool ceiling) {
    JoistFloor floor("Lumber-soft", span, 400, 0.5f, 1.9f);
    floor.SetSection("S-P-F", "No.1/No.2", 38, 235);
    WJoistData& data = *floor.joist.joist;
    data.sheathing.kind = 1;
    data.sheathing.SetThicknessIndex(3);
    data.sheathing.attachment = PanelAttachment::Nailed;
    data.lateralBracing = false;
    data.gypsumCeiling = ceiling;
    return floor.Design();
  };
  const MemberDesignData found = design(4000, false);
  EXPECT_NEAR(found.vibration.limit, 4030, 15);
  EXPECT_NEAR(found.vibration.stiffness, 401500, 1000);
  EXPECT_NEAR(found.vibration.ktss, 0.369f, 0.001f);
  EXPECT_TRUE(found.vibration.passed && found.bending.passed && found.bearing.passed);
  EXPECT_FALSE(design(4100, false).vibration.passed);
  EXPECT_NEAR(design(4100, true).vibration.limit / found.vibration.limit, 1.05f, 0.001f);
}

TEST(JoistFloors, TheLightestIJoistIsFound) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    const bool us = region == REGION::USA;
    GetFloorAssemblies().assign(1, WFloor());
    JoistFloor floor(us ? "I-joists PRI" : "I-joist generic", us ? 180 : 4500, us ? 16 : 400, us ? 10 : 0.5f,
                     us ? 40 : 1.9f);
    floor.AddRoundHole(us ? 60 : 1500, us ? 7 : 178);  // this hole needs a joist at least 11-7/8 in deep
    floor.joist.ClearWidth();
    floor.joist.data.width = floor.joist.data.depth = {};
    MErrorArray log;
    ASSERT_EQ(DesignMember(floor.joist, {}, log), DesignOutcome::Designed);
    const WProduct* best = FindLightestProduct(floor.joist.results.candidates);
    EXPECT_GT(best->GetSection()->d, us ? 11.8f : 300);
    EXPECT_TRUE(best->GetDesignResults(WDesignResults::Governing)->webHoles.shearPassed);
    GetFloorAssemblies().clear();
  }
}

// Each end of a 2 x 8 joist has a reaction of 80 lb from dead load and 320 lb from live
// load. The lightest hanger resists 1100 lb in Douglas fir, and 946 lb on a header of unknown wood.
TEST(JoistFloors, JoistsHangFromABeam) {
  const Country us(REGION::USA);
  JoistFloor floor("Lumber-soft", 144, 16, 10, 40);
  floor.SetSection("D.Fir-L", "No.2", 1.5f, 7.25f);
  for (const auto& support : floor.joist.data.supportingMembers) support->SetSupportType(SupportType::TableHanger);
  const MemberDesignData& found = floor.Design();
  EXPECT_EQ(found.bearing.supports[0].hanger, "Generic face 2x8");
  EXPECT_EQ(found.bearing.supports[0].hangerNails, "F 6-10d, S 4-10d");
  EXPECT_NEAR(found.bearing.supports[0].ratio, 420 / 946.0f, 0.02f);
  EXPECT_TRUE(found.bearing.passed);
}

// Older files store the hanger and its nails by name.
TEST(JoistFloors, AHangerThatIsNoLongerListedIsReplacedAndReported) {
  const Country us(REGION::USA);
  const struct {
    const char *model, *nails, *checked, *kept;
  } cases[] = {{"Discontinued", "", "Generic face 2x8", ""},
               {"Generic face 2x10", "8-10d", "Generic face 2x8", ""},
               {"Generic heavy face 2x8", "16-16d", "Generic heavy face 2x8", "Generic heavy face 2x8 Hanger, 16-16d"},
               {"Generic heavy face 2x8", "4-10d", "Generic heavy face 2x8", "Generic heavy face 2x8 Hanger"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    JoistFloor floor("Lumber-soft", 144, 16, 10, 40);
    floor.SetSection("D.Fir-L", "No.2", 1.5f, 7.25f);
    for (const auto& support : floor.joist.data.supportingMembers) {
      support->SetSupportType(SupportType::TableHanger);
      support->support.hanger.model = each.model;
      support->support.hanger.fasteners = each.nails;
    }
    MErrorArray log;
    ASSERT_EQ(DesignMember(floor.joist, {}, log), DesignOutcome::Designed);
    const auto& found = floor.joist.GetDesignResults(WDesignResults::Governing)->bearing.supports[0];
    EXPECT_EQ(found.hanger, each.checked);
    EXPECT_EQ(DescribeSupports(floor.joist, false).lines.front(), *each.kept ? each.kept : "Hanger");
    EXPECT_EQ(log.GetSize(), &each - cases == 2 ? 0 : 2) << "one for each support";
  }
}

// An I-joist on a connection has no bearing length. So the entered capacity is the
// force that the whole connection resists.
TEST(JoistFloors, IJoistsHangFromConnectionsOfKnownCapacity) {
  const Country us(REGION::USA);
  for (const float capacity : {700.0f, 500.0f}) {
    JoistFloor floor("I-joists PRI", 192, 16, 10, 40);
    floor.SetSection("Perf. rated", "PRI-40", 2.5f, 11.875f);
    for (const auto& support : floor.joist.data.supportingMembers) {
      support->SetSupportType(SupportType::Hanger);
      support->support.connection.design = true;
      support->support.connection.woodCapacity = capacity;
    }
    const MemberDesignData& found = floor.Design();
    EXPECT_NEAR(found.bearing.supports[0].ratio, 570 / capacity, 0.02f);
    EXPECT_EQ(found.bearing.passed, capacity > 600);
  }
}

using enum WMemberLoadType;
using FloorInCanada = TestedInCanada;

TEST_F(FloorInCanada, TheIncreasedVibrationSpanNeedsTwoSpansAndEndsAt8m) {
  const auto limit = [&](float depth, float length, const std::vector<float>& supports) {
    IMembrixBeam floor;
    floor.SetUp({.kind = "FLOOR PANEL",
                 .material = "CLT",
                 .species = "S-P-F",
                 .grade = "E1",
                 .depth = depth,
                 .vibrationIncrease = true});
    floor.SetSupports(length, supports);
    floor.SetAreaLoad(1.9f, 1000, Live);
    EXPECT_TRUE(floor.Design(log_));
    return floor.GetMember().GetDesignResults(WDesignResults::Governing)->vibration.limit;
  };
  const float single = limit(175, 5, {0, 5});
  EXPECT_FLOAT_EQ(limit(175, 10, {0, 5, 10}), 1.2f * single);
  EXPECT_FLOAT_EQ(limit(175, 6, {0, 5}), single) << "a cantilever";
  EXPECT_GT(1.2f * limit(315, 5, {0, 5}), 8000);
  EXPECT_FLOAT_EQ(limit(315, 10, {0, 5, 10}), 8000);
}

// The database contains the shear constant K in millions of newtons. A K of 21.97 is 4.94e6 lb.
TEST_F(FloorInCanada, TheShearConstantOfIJoistsIsInNewtons) {
  EXPECT_NEAR(Make<WJoist>("I-joist generic", "Generic", "Generic 20", 38.1f, 241.3f).GetSection()->K, 21.97f, 0.01f);
}

}  // namespace
