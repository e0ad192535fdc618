// Tests what the reports of the firms' editions state about composite action and vibration.
#include "member/model/joist/CompositeFloor.h"
#include "tests/member/FirmJoists.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum JoistFirm;

class FirmFloorReports : public ReportTest {
 protected:
  explicit FirmFloorReports(REGION region) : ReportTest(region) { GetFloorAssemblies().assign(1, WFloor()); }
  ~FirmFloorReports() override { GetFloorAssemblies().clear(); }

  WJoist Floor(JoistFirm firm, bool sawn = false) {
    UseEditionOf(firm);
    WJoist joist = sawn && IsCanada() ? Make<WJoist>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 286)
                   : sawn             ? Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 11.25f)
                   : IsUSA()          ? Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f)
                                      : Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f);
    joist.SetSpacing(IsUSA() ? 16 : 400);
    Span(joist, {0, IsUSA() ? 192.0f : 4500}, 1);
    Area(joist, WMemberLoadType::Live, IsUSA() ? 40 : 1.9f);
    return joist;
  }

  WBeam Slab(PerSupport places, int spans) {
    UseEditionOf(Pemrose);
    WBeam slab = IsUSA() ? Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 9)
                         : Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456);
    const JoistRecords records(slab);
    records.material.productCode = ProductCode::PemroseGlulamWeakAxis;
    if (IsCanada()) records.grade.Fby = 20, records.grade.Fvy = 1.5f, records.grade.E2 = 12000;
    slab.data.usage = Usage::FloorPanel;
    Span(slab, places, spans);
    Area(slab, WMemberLoadType::Live, IsUSA() ? 40 : 1.9f);
    return slab;
  }
};
struct USFloorReports : FirmFloorReports {
  USFloorReports() : FirmFloorReports(REGION::USA) {}
};
struct CanadianFloorReports : FirmFloorReports {
  CanadianFloorReports() : FirmFloorReports(REGION::Canada) {}
};

TEST_F(USFloorReports, TheStiffnessLineSaysWhetherCompositeActionCounts) {
  WJoist joist = Floor(Pemrose);
  EXPECT_TRUE(Reads(Run(joist), {"(45% incl. comp. action)"}));
  joist = Floor(Zelterra, true);
  EXPECT_TRUE(Reads(Run(joist), {"(45% incl. comp. action)"}));
  joist = Floor(Tarnfeld);
  // The joist alone has an EI of 313e06 lb-in^2. Composite action with the floor multiplies it by 1.1738.
  EXPECT_TRUE(Reads(Run(joist), {"EIeff = 367.41e06 lb-in^2 (incl. comp. action)"}));
  joist = Floor(Ostrevin);
  EXPECT_TRUE(Reads(Run(joist), {"(no comp. action)", "EI of the component only"}));
  joist.iJoist.sheathingChoice = Deck23;
  EXPECT_TRUE(Reads(Run(joist), {"(45% incl. comp. action)", "based on composite action"}));
}

TEST_F(USFloorReports, LumberDoesNotKeepTheReinforcementOfAnIJoist) {
  for (const bool sawn : {false, true}) {
    WJoist joist = Floor(Morvik, sawn);
    joist.iJoist.reinforcement.kind = ReinforcementKind::PanelOneSide;
    EXPECT_EQ(Run(joist).find("Reinforcing to be applied") == std::string::npos, sawn);
  }
}

TEST_F(CanadianFloorReports, VibrationChecksOfTheFirmsAreReported) {
  WJoist joist = Floor(Drumlett);
  HangFromStrongHangers(joist);
  EXPECT_TRUE(Reads(Run(joist), {"Bare Defl'n", "12.5 = L/360", "Vibration", "(bare joist)"}));
  joist = Floor(Tarnfeld);
  EXPECT_TRUE(Reads(Run(joist), {"Vibration", " Defl'n = ", "* Clear Span"}));
  joist = Floor(Tarnfeld, true);
  const std::string text = Run(joist);
  EXPECT_TRUE(Reads(text, {"Vibration L = 4.500"}));
  EXPECT_EQ(text.find("* Clear Span"), std::string::npos) << "lumber is checked by its design span";
}

// A strip 1 m wide of a slab 130 mm thick has Vr = 0.9 x 1.5 x 130 000 / 1.5 N and EI = 12 000 x 183.08e6 N-mm². The
// shear Vf is 3.707 kN/m x (2 - 0.1745) m.
TEST_F(CanadianFloorReports, AGlulamSlabBendsAboutItsWeakAxis) {
  WBeam slab = Slab({0, 4000}, 1);
  EXPECT_TRUE(Reads(Run(slab), {"Vf @d = 6.7", "Vr = 117.00", "Vibration Lmax = 4.000", "Lmax/Lv", "EIy = 2197.0e06",
                                "no increase for Note 3"}));
}

// A strip 12 in wide of a slab 6.75 in thick, made of planks 9 in wide, has Vr = 230 x
// 81 / 1.5 lb and EI = 1.6e6 x 307.5 lb-in².
TEST_F(USFloorReports, AGlulamSlabBendsAboutItsWeakAxis) {
  WBeam slab = Slab({0, 156}, 1);
  EXPECT_TRUE(Reads(Run(slab), {"Shear y-y", "Vr = 12420", "Bending(+) y-y", "Vibration", "Fby'", "EIy = 492.08e06"}));
}

// A fire of 240 minutes removes 5.55 in of the thickness of 6.75 in. Less than one lamination remains.
TEST_F(USFloorReports, AGlulamSlabThatBurnsToItsJointsSaysSo) {
  WBeam slab = Slab({0, 60}, 1);
  slab.data.fireDesign.exposedSides = 1;
  slab.data.fireDesign.requiredMinutes = 240;
  settings.gravity.FireRatingCheck = true;
  const JoistRecords records(slab);
  for (const auto& [lamination, fault] :
       {std::pair(1.375f, "fire reaches tongue and groove joint"), std::pair(1.5f, "residual fire section")}) {
    records.section.laminationThickness = lamination;
    EXPECT_TRUE(Reads(ToLower(Run(slab)), {"violates", fault}));
  }
}

TEST_F(CanadianFloorReports, AnIncreasedVibrationSpanOfAPanelIsReported) {
  WBeam slab = Slab({0, 4000, 7000}, 2);
  slab.data.vibrationIncrease = true;
  EXPECT_TRUE(Reads(Run(slab), {"increase of 20% has been applied"}));
  Span(slab, {0, 4000, 5000}, 2, Cantilevers::Last);
  EXPECT_TRUE(Reads(Run(slab), {"no increase for Note 3"}));
}

// The long span lifts the far end of the short one. So the only load on that bearing is the one directly above it.
TEST_F(CanadianFloorReports, AMarkedBearingRatioShowsItsPointLoad) {
  WBeam slab = Slab({0, 6000, 7000}, 2);
  EXPECT_TRUE(Reads(Run(slab), {" Pt. load |", "0.00^"}));
}

TEST_F(CanadianFloorReports, LumberDesignedByTheOlderTableNamesThatTable) {
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 235);
  joist.joist->sheathing.SetThicknessIndex(3);
  Span(joist, {0, 3600}, 1);
  Area(joist, WMemberLoadType::Live, 1.9f);
  settings.gravity.VibrationMethodSawnLumber = 1;
  EXPECT_TRUE(Reads(Run(joist), {"Vibration", "NBC A-9.23.4.2"}));
}

}  // namespace
