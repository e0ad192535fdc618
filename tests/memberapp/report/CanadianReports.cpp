#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

class CanadianReports : public ReportTest {
 protected:
  CanadianReports() : ReportTest(REGION::Canada) {}

  WBeam MakeFloorBeam() {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
    beam.data.loadSharing = LoadSharing::None;
    Span(beam, {0, 3600}, 1);
    Line(beam, Dead, 1);
    Line(beam, Live, 3);
    return beam;
  }
  WJoist Floor(WJoist joist, float span) {
    joist.joist->sheathing = {.kind = 2, .thicknessIndex = 4, .attachment = PanelAttachment::Nailed};
    joist.SetSpacing(400);
    Span(joist, {0, span}, 1);
    Area(joist, Dead, 0.5f);
    Area(joist, Live, 1.9f);
    return joist;
  }
};

TEST_F(CanadianReports, FloorBeam) {
  WBeam beam = MakeFloorBeam();
  Run(beam);
  settings.format.UnitSystem = Imperial;
  settings.gravity.O86Version = 2009;
  settings.gravity.NBCversion = 2010;
  settings.gravity.CalculateKL = false;
  Run(beam);
}

TEST_F(CanadianReports, ContinuousGirderInAFire) {
  WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 215, 684);
  Span(girder, {0, 7000, 14000}, 2);
  StandOn(girder, SupportType::SillPlate);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  girder.beam->topLateralSupport = 1200;
  girder.data.importanceCategory = ImportanceCategory::High;
  Line(girder, Dead, 9);
  Line(girder, Live, 5)->SetPatternFlag(true);
  Line(girder, Snow, 3);
  Load(girder, Live, WDistribution::Point, 200000)->SetStart(7100);
  girder.data.fireDesign.exposedSides = 3;
  Run(girder);
}

TEST_F(CanadianReports, IJoistWithAHole) {
  WJoist joist = Floor(Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f), 4800);
  const SetRevert library(GetFloorAssemblies(), WFloorArray(1));
  joist.iJoist.floorName = GetFloorAssemblies().front().name;
  Load(joist, WebHole, WDistribution::RoundOpening, 150)->SetStart(1800);
  Run(joist);
}

TEST_F(CanadianReports, SawnJoist) {
  WJoist joist = Floor(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3600);
  joist.joist->gypsumCeiling = true;
  joist.SetEndNotches(40, 149, NotchedEnds::First, NotchKind::Bottom);
  joist.data.dryService[0] = false;
  joist.data.treatment = Treatment::Preservative;
  settings.preferences.ReactionUDL = 1;
  Run(joist);
  joist.ClearSection();
  joist.data.depth = {};
  Run(joist);
  Run(joist, RunKind::SpanTable);
}

TEST_F(CanadianReports, BuiltUpColumn) {
  WColumn column = Make<WColumn>("Built-up", "S-P-F", "No.1/No.2", 38, 140, 3);
  Span(column, {0, 3000}, 1);
  Axial(column, Dead, 8000);
  Axial(column, Snow, 12000);
  Run(column);
}

TEST_F(CanadianReports, WallStud) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.3/Stud", 38, 140);
  stud.SetSpacing(400);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 2700}, 1);
  Axial(stud, Dead, 2000);
  Axial(stud, Live, 4000);
  Area(stud, Wind, 1);
  stud.data.fireDesign.membrane = FireMembrane::GypsumBoard;
  Run(stud);
}

TEST_F(CanadianReports, FloorOfCLT) {
  WBeam floor;
  floor.SetUsage(Usage::FloorPanel);
  ChoosePanel(floor, DatabaseType::Slab, 175);
  Span(floor, {0, 4800}, 1);
  Area(floor, Dead, 1);
  Area(floor, Live, 2.4f);
  Run(floor);
}

TEST_F(CanadianReports, SteelColumn) {
  WColumn column = Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127);
  column.data.third = {6.4f, 6.4f};
  column.data.product.SetSectionBySize(6.4f, 127, false);
  Span(column, {0, 3500}, 1);
  Axial(column, Dead, 60000);
  Axial(column, Live, 80000);
  Line(column, Wind, 1.5f);
  Run(column);
  column.ClearWidth();
  column.data.width = column.data.depth = column.data.third = {};
  Run(column);
}

}  // namespace
