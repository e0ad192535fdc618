// Tests I-joists with the bearing and reinforcement rules of the firms, and
// open-web joists, from the input to the ratios.
#include "tests/member/FirmJoists.h"

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "member/checks/ijoist/JoistBearingRules.h"
#include "member/results/WDesign.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum JoistFirm;
using enum WMemberLoadType;
using Kind = ReinforcementKind;

// Joists PRI-80 of 11-7/8 in. They resist a moment of 83 280 lb.in and a shear of 1420 lb, and have EI 518e6. An
// end bearing resists 1280 lb on 1-3/4 in and 1420 lb on 4 in, and an inner support 2760 lb. Own weight is left
// out, and all supports are 3-1/2 in long.
class FirmJoists : public WholeMember {
 protected:
  FirmJoists() : WholeMember(REGION::USA, 3.5f) { settings_.analysis.ManualSelfWeight = true; }

  void Begin(JoistFirm firm, PerSupport places, int spans, Cantilevers cantilevers = Cantilevers::None) {
    UseEditionOf(firm);
    joist_ = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-80", 3.5f, 11.875f);
    joist_.data.usage = Usage::FloorJoist;
    joist_.data.loadSharing = LoadSharing::None;
    Span(joist_, places, spans, cantilevers);
  }
  // Adds a point load at `x`, measured from the first reaction point.
  void Point(float pounds, float x, WMemberLoadType type = Live) {
    Load(joist_, type, WDistribution::Point, pounds)->SetStart(x + (joist_.HasStartCantilever() ? 0 : 1.75f));
  }
  void Uniform(float plf, WMemberLoadType type = Live) { Load(joist_, type, WDistribution::Line, plf / 12); }
  WSupportingMember& Support(int i) { return *joist_.GetSupportAt(i); }
  WReinforcement& Entered() { return joist_.iJoist.reinforcement; }

  const MemberDesignData& Check() {
    MErrorArray log;
    if (DesignMember(joist_, settings_, log) != DesignOutcome::Designed) throw SuiteError("no design");
    return *joist_.data.product.GetDesignResults(WDesignResults::Governing);
  }
  std::string DesignRefusal() {
    MErrorArray log;
    return DesignMember(joist_, settings_, log) == DesignOutcome::Refused ? (*log.begin())->GetErrorText() : "";
  }
  std::array<float, 2> ReachAt(int support) {
    const auto [left, right] = Check().iJoist.supports[support].reach;
    return {std::round(left * 100) / 100, std::round(right * 100) / 100};
  }

  WJoist joist_;
};
using Reach = std::array<float, 2>;

// --- Tests of joists with open webs ---

// A truss with a span of 20 ft carries 120 plf. The moment is 72 000 lb.in, the shear 1200 lb, and the
// reaction 1217.5 lb, since the truss extends beyond its reaction points. The deflection is 5 w L^4 / 384 EI +
// w L² / K = 0.834 + 0.093 in; L/240 is allowed.
TEST_F(FirmJoists, APinnedTrussAgreesWithHandCalculations) {
  Begin(Ostrevin, {0, 240}, 1);
  MakeOpenWeb(joist_, ProductCode::PinnedTruss);
  joist_.data.liveDeflectionLimit = joist_.data.totalDeflectionLimit = 240;
  Uniform(120);
  Support(0).support.pinToEndDistance = 2.75f;
  Support(1).support.pinToEndDistance = 10;
  Expect(joist_, {.bending = 0.75f, .shear = 0.48f, .deflection = 0.927f, .bearing = 1217.5f / 2200});
  EXPECT_FLOAT_EQ(Check().bearing.supports[1].capacity, 2600);
  Support(0).support.pinToEndDistance = 2;
  EXPECT_FALSE(Check().bearing.passed) << "nearer than any that is listed";
}

// The truss has two spans of 12 ft under 240 plf. Over the middle support the moment is -w L² / 8 = -51 840 lb.in and
// the reaction 3600 lb. Shear deformation makes these values a little smaller.
TEST_F(FirmJoists, APinnedTrussOverAnInteriorSupport) {
  Begin(Ostrevin, {0, 144, 288}, 2);
  MakeOpenWeb(joist_, ProductCode::PinnedTruss);
  Uniform(240);
  EXPECT_NEAR(Check().bending.sign[1].resistance, 96000 / 1.35f, 1);
  EXPECT_NEAR(Check().bending.sign[0].resistance, 96000, 1);
  EXPECT_NEAR(Check().bearing.supports[1].capacity, 3 * 3.5f * 1.07f * 415, 0.5f);
  JoistRecords(joist_).section.interiorMr = 50000;
  Support(1).SetBearingLength(5.5f);
  EXPECT_NEAR(Check().bending.sign[1].resistance, 50000, 1);
  EXPECT_NEAR(Check().bearing.supports[1].capacity, 2 * 1.7f * 1500, 0.5f);
  Support(1).SetBearingLength(BearingLength::Unknown);
  EXPECT_FLOAT_EQ(Check().bearing.supports[1].length, 3) << "2.70 in by strength";
}

TEST_F(FirmJoists, APinnedTrussResistsOnlySmallPointLoadsBetweenItsSupports) {
  Begin(Ostrevin, {0, 144}, 1);
  MakeOpenWeb(joist_, ProductCode::PinnedTruss);
  Point(1000, 0);
  Point(400, 60, Dead);
  Point(300, 60);
  EXPECT_FLOAT_EQ(Check().pointLoad.largest, 700);
  EXPECT_TRUE(joist_.results.passed);
  Point(10, 60);
  EXPECT_TRUE(Check().pointLoad.exceeded && !joist_.results.passed);
  JoistRecords(joist_).grade.pinDistance = {3.5f, 4, 5};
  EXPECT_FLOAT_EQ(Check().pointLoad.allowed, 1400);
  // A wall of 6 in that crosses the truss presses like a post. One along the truss doesn't.
  const auto wall = [&](float length) {
    WLoad* load = Load(joist_, Live, WDistribution::Line, 1500 / length);
    load->SetFullLength(false);
    load->SetStart(80);
    load->SetEnd(80 + length);
  };
  wall(60);
  EXPECT_FLOAT_EQ(Check().pointLoad.largest, 710);
  wall(6);
  EXPECT_NEAR(Check().pointLoad.largest, 1500, 0.5f);
}

TEST_F(FirmJoists, BearingOfAPlatedTrussHasTheDurationFactor) {
  Begin(Ulvenar, {0, 240}, 1);
  MakeOpenWeb(joist_, ProductCode::PlatedTruss);
  Uniform(120, Snow);
  EXPECT_NEAR(Check().bearing.supports[0].capacity, 1.15f * 2500, 0.5f);
}

// The listed moment resistance of the installed joists includes load sharing. In one firm's edition they got 1.07 times
// as much, which is for its own joists.
TEST_F(FirmJoists, InstalledJoistsGainNothingBySharingTheirLoad) {
  for (const JoistFirm firm : {Standard, Ostrevin, Drumlett}) {
    Begin(firm, {0, 144}, 1);
    if (firm == Drumlett) HangFromStrongHangers(joist_);
    joist_.data.loadSharing = LoadSharing::Case2;
    joist_.SetSpacing(16);
    Uniform(60);
    EXPECT_NEAR(Check().bending.sign[0].resistance, 83280, 1);
  }
}

// --- Tests of the bearing resistance ---

// An end bearing resists 45.876 x 11.875 x sqrt(3.5) + 723.4 lb. An inner support resists 1.7
// times what an end resists on half the length.
TEST_F(FirmJoists, BearingByFormula) {
  Begin(Ostrevin, {0, 144, 288}, 2);
  Uniform(60);
  JoistRecords(joist_).grade.webThickness = 0.5f;
  EXPECT_NEAR(Check().bearing.supports[0].capacity, 1742.6f, 0.2f);
  EXPECT_NEAR(Check().bearing.supports[1].capacity, 1.7f * 1444.07f, 0.2f);
  Support(0).support.webStiffeners = WebStiffeners::Present;
  EXPECT_NEAR(Check().bearing.supports[0].capacity, 2692.9f, 0.2f);
  JoistRecords(joist_).grade.webThickness = 0.375f;
  EXPECT_NEAR(Check().bearing.supports[0].capacity, 2235.2f, 0.2f);
  Support(0).SetBearingLength(1.5f);  // the least length is 1-3/4 in
  EXPECT_FALSE(Check().bearing.passed);
  EXPECT_EQ(Check().bearing.supports[0].capacity, 0);
}

TEST_F(FirmJoists, BearingTablesOfTheFirms) {
  Begin(Pemrose, {0, 144}, 1);
  Uniform(60, Snow);
  const JoistRecords records(joist_);
  records.grade.bearingLength[1][1] = 3.5f;
  records.section.bearingTable[1][1][0] = 1400;
  EXPECT_NEAR(Check().bearing.supports[0].capacity, 1.15f * 1400, 0.1f);

  // The listed bearing resistances are for lengths in steps of 1/2 in. This firm counts at most 3-1/2 in at an end.
  UseEditionOf(Zelterra);
  records.material.fileVersion = 33;
  records.material.edition = static_cast<int>(Zelterra);
  for (int i = 0; i < 7; ++i) records.section.bearingByLength[1][i][0] = 1300.0f + 50 * static_cast<float>(i);
  Support(0).SetBearingLength(2.75f);
  Support(1).SetBearingLength(5);
  EXPECT_NEAR(Check().bearing.supports[0].capacity, 1375, 0.1f);
  EXPECT_NEAR(Check().bearing.supports[1].capacity, 1450, 0.1f);
}

// By the formula, an end bearing resists 1444 lb on 1-3/4 in, 1494 lb on 2 in and 1541 lb on 2-1/4 in.
TEST_F(FirmJoists, OptionalBearingRulesOfMakers) {
  const auto under = [&](const JoistBearingRules& rules, int support) {
    const SetRevert chosen(GetJoistBearingRules(), rules);
    return Check().bearing.supports[support];
  };
  Begin(Ostrevin, {0, 144, 288}, 2);
  JoistRecords(joist_).grade.webThickness = 0.5f;
  Support(0).support.webStiffeners = WebStiffeners::None;
  Point(1470, 0);
  Point(1000, 144);
  EXPECT_FLOAT_EQ(under({}, 0).requiredLength, 2.25f);
  EXPECT_FLOAT_EQ(under({.quarterInchFirstStep = true}, 0).requiredLength, 2);
  JoistRecords(joist_).grade.bearingLength[1][1] = 3;
  EXPECT_FLOAT_EQ(under({.endsFromIntermediate = true}, 0).requiredLength, 3);

  JoistRecords(joist_).section.Vr = 1100;
  EXPECT_FLOAT_EQ(under({.cap = JoistBearingRules::ShearOfEachSpan}, 0).capacity, 1100);
  EXPECT_FLOAT_EQ(under({.cap = JoistBearingRules::ShearOfEachSpan}, 1).capacity, 2200);
  EXPECT_FLOAT_EQ(under({.cap = JoistBearingRules::ShearOfOneSpan}, 1).capacity, 1100);

  const SetRevert deep(GetJoistBearingRules(), JoistBearingRules{.stiffenersFrom16Inches = true});
  EXPECT_FALSE(Check().iJoist.supports[0].webStiffeners);
  joist_ = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-80", 3.5f, 16);
  Span(joist_, {0, 144}, 1);
  Uniform(60);
  EXPECT_TRUE(Check().iJoist.supports[0].webStiffeners);
}

TEST_F(FirmJoists, ASectionThatIsListedWithWebStiffenersGetsThem) {
  Begin(Standard, {0, 144}, 1);
  Uniform(60);
  JoistRecords(joist_).section.stiffenersPresent = true;
  EXPECT_TRUE(Check().iJoist.supports[0].webStiffeners);
}

// The joist resists 2760 lb on a bearing of 3-1/2 in. Two reinforcing panels add 400 lb per inch each, so 2800 lb. The
// load is 400 lb more than that, and would need 1/2 in more of bearing.
TEST_F(FirmJoists, ReinforcingPanelsMayRequireALongerBearing) {
  Begin(Standard, {0, 20, 200}, 2, Cantilevers::First);
  GetCustomer().cantileverRuleSet = -1;
  JoistRecords(joist_).grade.bearingLength[0] = {3.5f, 0, 3.5f};
  Support(1).support.webStiffeners = WebStiffeners::None;
  Entered().kind = Kind::PanelTwoSides;
  Point(2760 + 2800 + 400, 20);
  EXPECT_NEAR(Check().bearing.supports[1].requiredLength, 4, 0.01f);
  EXPECT_TRUE(Check().iJoist.supports[1].atGreatestLength && !Check().bearing.passed);
  const SetRevert alone(GetJoistBearingRules().requiredLengthOfJoistAlone, true);
  EXPECT_FLOAT_EQ(Check().bearing.supports[1].requiredLength, 3.5f);
}

TEST_F(FirmJoists, SquashBlocksCarryThePostAbove) {
  for (const auto& [firm, post, passes] :
       {std::tuple{Standard, 3000, false}, {Pemrose, 3000, true}, {Pemrose, 4000, false}}) {
    Begin(firm, {0, 160}, 1);
    Support(0).SetSupportType(SupportType::Wall);
    Support(0).SetDefaultMaterial(DatabaseType::Wall);
    Uniform(60);
    Point(static_cast<float>(post), 0);
    const BearingResults bearing = Check().bearing;
    EXPECT_EQ(bearing.passed, passes) << "2 x 4 blocks carry 3800 lb";
    if (!passes) continue;
    const BearingResults::Support& at = bearing.supports[0];
    EXPECT_TRUE(at.squashBlocks && at.blocksGovernSupport);
    EXPECT_NEAR(at.reaction, 400, 10);
    EXPECT_NEAR(at.supportRatio, 3000 / (3.5f * 2.25f * at.wood->strength * at.supportAreaFactor), 0.003f);
    Support(0).SetBearingLength(2.5f);  // shorter than the blocks
    const BearingResults::Support shorter = Check().bearing.supports[0];
    EXPECT_NEAR(shorter.supportRatio, 3000 / (2.5f * 2.25f * shorter.wood->strength * shorter.supportAreaFactor),
                0.003f);
  }
}

TEST_F(FirmJoists, AnEditionMayAllowBearingsBelowTheMinimumLength) {
  Begin(Standard, {0, 144}, 1);
  Uniform(60);
  Support(0).SetBearingLength(BearingLength::Unknown);
  joist_.data.unknownBearingRule = UnknownBearingRule::Exact;
  settings_.gravity.MinBearingLengthInDesignSpan = false;
  settings_.gravity.MinBearingLengthExterior = 3;
  EXPECT_FLOAT_EQ(Check().bearing.supports[0].length, 3);
  GetCustomer().keepsRequiredBearing = 1;
  EXPECT_FLOAT_EQ(Check().bearing.supports[0].length, 1.75f);
}

TEST_F(FirmJoists, JoistsAndPanelsWithoutListedValuesAreRefused) {
  Begin(Drumlett, {0, 144}, 1);
  Uniform(60);
  EXPECT_NE(DesignRefusal().find("has no values for this joist"), std::string::npos);

  Begin(Standard, {0, 20, 200}, 2, Cantilevers::First);
  Uniform(60);
  Entered().panel.kind = 2;  // OSB
  EXPECT_EQ(DesignRefusal(), "");
  Entered().kind = Kind::PanelOneSide;
  EXPECT_NE(DesignRefusal().find("no strengths are listed"), std::string::npos);
}

// The bearing resistance of an I-joist doesn't increase under loads of short duration. On 3-1/2 in an end resists
// 1280 + 140 x 1.75 / 2.25 lb. LRFD multiplies this by KF 2.88, phi 0.75 and the time effect factor of live load, 0.8,
// also under wind.
TEST_F(FirmJoists, ShortLoadsDoNotIncreaseTheBearingResistance) {
  for (const DesignProcedure procedure : {DesignProcedure::ASD, DesignProcedure::LRFD})
    for (const WMemberLoadType load : {Live, Wind}) {
      settings_.gravity.Procedure = procedure;
      Begin(Standard, {0, 144}, 1);
      Uniform(60, load);
      EXPECT_NEAR(Check().bearing.supports[0].capacity,
                  1388.9f * (procedure == DesignProcedure::LRFD ? 2.88f * 0.75f * 0.8f : 1), 1);
    }
}

// --- Tests of reinforced joists ---

TEST_F(FirmJoists, LengthOfTheReinforcementAtACantileverByFirm) {
  const struct {
    JoistFirm firm;
    float cantilever;
    Reach reach;
  } cases[] = {{Tarnfeld, 40, {36, 12}}, {Pemrose, 6, {6, 6}},   {Pemrose, 20, {20, 28}},
               {Pemrose, 30, {30, 30}},  {Morvik, 10, {10, 12}}, {Zelterra, 20, {20, 28}},
               {Standard, 20, {20, 24}}, {Standard, 4, {0, 0}},  {Standard, 30, {0, 0}}};
  for (const auto& each : cases) {
    Begin(each.firm, {0, each.cantilever, 200}, 2, Cantilevers::First);
    Entered().kind = Kind::PanelOneSide;
    Point(1450, 0);
    EXPECT_EQ(ReachAt(1), each.reach) << &each - cases;
  }
}

TEST_F(FirmJoists, APointLoadNearASupportRequiresReinforcement) {
  Begin(Tarnfeld, {0, 144, 288}, 2);
  Entered().kind = Kind::PanelSidesUnknown;
  Point(1900, 12);
  EXPECT_EQ(ReachAt(0), (Reach{0, 0})) << "an end without a cantilever";
  Point(1700, 156);
  EXPECT_EQ(ReachAt(1), (Reach{12, 36}));
  Point(100, 132);
  EXPECT_EQ(ReachAt(1), (Reach{24, 24}));
  Point(2200, 250);
  EXPECT_EQ(ReachAt(2), (Reach{0, 0})) << "farther than 2 ft";
  EXPECT_FALSE(Check().shear.passed);
}

// A load 12 in from one end of the joist causes a shear of 1440 lb there, which the joist has to resist alone.
TEST_F(FirmJoists, AnEndWithoutACantileverGetsNoReinforcement) {
  for (const auto& [span, x] : {std::pair{60.0f, 12.0f}, {60, 48}, {40, 12}}) {
    Begin(Pemrose, {0, span}, 1);
    Entered().kind = Kind::PanelOneSide;
    Point(1440 * span / (span - 12), x);
    EXPECT_NEAR(Check().shear.ratio, 1440 / 1420.0f, 0.002f) << x << " of " << span;
  }
}

TEST_F(FirmJoists, ReinforcementDoesNotCoverAnOpening) {
  Begin(Standard, {0, 20, 200}, 2, Cantilevers::First);
  Entered().kind = Kind::PanelOneSide;
  Uniform(60);
  WLoad* hole = Load(joist_, WebHole, WDistribution::RoundOpening, 2);
  hole->SetStart(46);
  EXPECT_EQ(ReachAt(1), (Reach{20, 24}));
  hole->SetStart(44);
  EXPECT_EQ(ReachAt(1), (Reach{0, 0}));
}

// A load of 2100 lb at the end of a cantilever of 40 in causes a moment of 84 000 lb.in at the support. The
// reinforcement ends 12 in behind the support. There, the joist alone resists 84 000 x (1 - 12 / 960) lb.in.
TEST_F(FirmJoists, TheJoistAloneIsCheckedWhereItsReinforcementEnds) {
  Begin(Tarnfeld, {0, 40, 1000}, 2, Cantilevers::First);
  Entered().kind = Kind::PanelTwoSides;
  Point(2100, 0);
  EXPECT_NEAR(Check().bending.sign[1].ratio, 82950 / 83280.0f, 0.001f);
}

// This maker's reinforcement adds to the moment resistance only beside cantilevers of up to 24 in.
TEST_F(FirmJoists, ReinforcementAtALongCantileverAddsNoMoment) {
  for (const float cantilever : {24.0f, 25.0f}) {
    Begin(Zelterra, {0, cantilever, 200}, 2, Cantilevers::First);
    Entered().kind = Kind::PanelTwoSides;
    Point(1450, 0);
    EXPECT_EQ(Check().iJoist.supports[1].addedMoment > 0, cantilever < 24.5f) << cantilever;
  }
}

// The reinforcement ends 12 in from the middle support, below a point load. The shear changes at this load.
TEST_F(FirmJoists, ShearWhereReinforcementEndsAtAPointLoad) {
  Begin(Pemrose, {0, 180, 288}, 2);
  Uniform(80);
  Point(1061, 168);
  const float alone = Check().shear.ratio;
  Entered().iJoistCutoff = true;
  Entered().kind = Kind::IJoist;
  EXPECT_EQ(ReachAt(1), (Reach{12, 36}));
  EXPECT_NEAR(Check().shear.ratio, alone / 2, 0.002f);
}

// The shear of 1720 lb is 300 lb more than the joist resists. The fasteners have to transfer these 300 lb to the
// reinforcement. They resist 251 lb for a panel on one side, and 451 lb for a second I-joist.
TEST_F(FirmJoists, FastenersGovernTheChoiceOfReinforcement) {
  Begin(Drumlett, {0, 20, 200}, 2, Cantilevers::First);
  HangFromStrongHangers(joist_);
  Point(1450, 0, Dead);  // alone, with a duration factor of 0.9, this load needs less of the fasteners
  Point(270, 0);
  Entered().kind = Kind::PanelOneSide;
  EXPECT_NEAR(Check().iJoist.fasteners.ratio, 300 / 251.0f, 0.001f);
  EXPECT_TRUE(Check().shear.passed && !Check().iJoist.fasteners.passed && !joist_.results.passed);
  Entered().kind = Kind::PanelSidesUnknown;
  EXPECT_EQ(Check().iJoist.supports[1].reinforcement, Kind::IJoist);
  EXPECT_NEAR(Check().iJoist.fasteners.ratio, 300 / 451.0f, 0.001f);
  GetCustomer().reinforcesByShearWhereAsked = 1;
  EXPECT_EQ(Check().iJoist.supports[1].reinforcement, Kind::PanelOneSide24) << "by the shear alone";
}

// The cantilever on the left needs the fasteners of its reinforcement, as above. That on the right hardly needs any.
TEST_F(FirmJoists, TheFastenersOfTheWorseReinforcementGovern) {
  Begin(Drumlett, {0, 20, 200, 220}, 3, Cantilevers::Both);
  HangFromStrongHangers(joist_);
  Entered().kind = Kind::PanelOneSide;
  Point(1720, 0);
  Point(100, 220);
  EXPECT_NE(ReachAt(2), (Reach{0, 0}));
  EXPECT_NEAR(Check().iJoist.fasteners.ratio, 300 / 251.0f, 0.001f);
}

// Without reinforcement, the bending of the cantilever itself moves its tip by P a³ / 3 EI = 0.0089
// in. A second joist halves this. The rotation of the span behind it moves the tip by another P a² L
// / 3 EI = 0.0667 in, which stays the same.
TEST_F(FirmJoists, AReinforcingJoistStiffensTheCantileverOnly) {
  Begin(Standard, {0, 24, 204}, 2, Cantilevers::First);
  Point(1000, 0);
  const auto atTip = [&] { return std::fabs(Check().deflection.cantilever.kind[LiveDeflection].value); };
  const float alone = atTip();
  Entered().iJoistCutoff = true;
  Entered().kind = Kind::IJoist;
  EXPECT_NEAR(alone - atTip(), 0.0089f / 2, 0.0006f);
}

}  // namespace
