// What the reports of the firms' editions say of composite action and vibration.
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
    WJoist joist = sawn      ? Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 11.25f)
                   : IsUSA() ? Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f)
                             : Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f);
    joist.SetSpacing(IsUSA() ? 16 : 400);
    Span(joist, {0, IsUSA() ? 192.0f : 4500}, 1);
    Area(joist, WMemberLoadType::Live, IsUSA() ? 40 : 1.9f);
    return joist;
  }
};
struct USFloorReports : FirmFloorReports {
  USFloorReports() : FirmFloorReports(REGION::USA) {}
};
struct CanadianFloorReports : FirmFloorReports {
  CanadianFloorReports() : FirmFloorReports(REGION::Canada) {}
};

TEST_F(USFloorReports, TheStiffnessLineSaysWhatIsCounted) {
  WJoist joist = Floor(Pemrose);
  EXPECT_TRUE(Reads(Run(joist), {"(45% incl. comp. action)"}));
  joist = Floor(Zelterra, true);
  EXPECT_TRUE(Reads(Run(joist), {"(45% incl. comp. action)"}));
  joist = Floor(Tarnfeld);
  EXPECT_TRUE(Reads(Run(joist), {"EIeff = 367.41e06 lb-in^2 (incl. comp. action)"}));  // 313 x 1.1738
  joist = Floor(Ostrevin);
  EXPECT_TRUE(Reads(Run(joist), {"(no comp. action)", "EI of the component only"}));
  joist.iJoist.sheathingChoice = Deck23;
  EXPECT_TRUE(Reads(Run(joist), {"(45% incl. comp. action)", "based on composite action"}));
}

TEST_F(CanadianFloorReports, BareJoistAndOneKilonewton) {
  WJoist joist = Floor(Drumlett);
  HangFromStrongHangers(joist);
  EXPECT_TRUE(Reads(Run(joist), {"Bare Defl'n", "12.5 = L/360", "Vibration", "(bare joist)"}));
  joist = Floor(Tarnfeld);
  EXPECT_TRUE(Reads(Run(joist), {"Vibration", "* Clear Span", " Defl'n = "}));
}

TEST_F(CanadianFloorReports, AGlulamSlab) {
  UseEditionOf(Pemrose);
  WBeam slab = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456);
  slab.data.usage = Usage::FloorPanel;
  Span(slab, {0, 4000}, 1);
  Area(slab, WMemberLoadType::Live, 1.9f);
  EXPECT_TRUE(Reads(Run(slab), {"Vibration Lmax = 4.000", "Lmax/Lv", "no increase for Note 3"}));
}

TEST_F(CanadianFloorReports, LumberByTheOlderTableNamesIt) {
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 235);
  joist.joist->sheathing.SetThicknessIndex(3);
  Span(joist, {0, 3600}, 1);
  Area(joist, WMemberLoadType::Live, 1.9f);
  settings.gravity.VibrationMethodSawnLumber = 1;
  EXPECT_TRUE(Reads(Run(joist), {"Vibration", "NBC A-9.23.4.2"}));
}

}  // namespace
