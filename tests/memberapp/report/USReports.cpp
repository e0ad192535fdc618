#include "member/texts/LoadValues.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

class USReports : public ReportTest {
 protected:
  USReports() : ReportTest(REGION::USA) {}

  WBeam MakeFloorBeam(float depth = 11.25f) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, depth);
    Span(beam, {0, 144}, 1);
    Line(beam, Dead, 60);
    Line(beam, Live, 200);
    return beam;
  }
  WJoist MakeIJoist() {
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
    joist.SetSpacing(16);
    Span(joist, {0, 216}, 1);
    Area(joist, Dead, 12);
    Area(joist, Live, 40);
    return joist;
  }
  static void LeaveSizeOpen(WMember& member) {
    member.ClearWidth();
    member.data.width = member.data.depth = {};
  }
};

TEST_F(USReports, FloorBeam) {
  WBeam beam = MakeFloorBeam();
  beam.data.description = "100 %s, \"B1\"";
  settings.company.Name = "Müller & Sons";
  settings.project.Lines[1] = "Lot 7";
  settings.notes.Notes[0] = {"Not switched on", false};
  settings.notes.Notes[3] = {"At most 50%d, \"wet\"", true};
  Run(beam);
}

TEST_F(USReports, ContinuousGirderInAFire) {
  WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 21);
  Span(girder, {0, 240, 480, 552}, 3, Cantilevers::Last);
  StandOn(girder, SupportType::Column);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  girder.beam->topLateralSupport = 48;
  Line(girder, Dead, 300);
  Line(girder, Live, 600)->SetPatternFlag(true);
  Line(girder, Wind, -900);
  WLoad* drift = Line(girder, Snow, 0);
  drift->SetName("Drift behind parapet 2");
  drift->SetFullLength(false);
  drift->SetStart(60);
  drift->SetEnd(180);
  drift->SetMagnitudes(0, 25);
  Load(girder, Dead, WDistribution::Point, 2500)->SetStart(120);
  Load(girder, PointOfInterest, WDistribution::PointOfInterest, 0)->SetStart(120);
  girder.data.fireDesign.exposedSides = 3;
  girder.data.fireDesign.exposed = {true, false, true, true};
  girder.data.fireDesign.requiredMinutes = 90;
  girder.data.fireDesign.sideProtection[0] = BoardProtection::OneThick;
  Run(girder);
  settings.gravity.Procedure = DesignProcedure::LRFD;
  settings.format.UnitSystem = Metric;
  Run(girder);
}

TEST_F(USReports, IJoistWithAHole) {
  WJoist joist = MakeIJoist();
  StandOn(joist, SupportType::Wall);
  WLoad* hole = Load(joist, WebHole, WDistribution::RoundOpening, 6);
  hole->SetStart(72);
  Run(joist);
}

TEST_F(USReports, BuiltUpColumn) {
  WColumn column = Make<WColumn>("Built-up", "S-P-F", "No.2", 1.5f, 5.5f, 3);
  Span(column, {0, 120}, 1);
  column.column->widthLengthFactor = 0.8f;
  Axial(column, Dead, 2000);
  Axial(column, Snow, 3000);
  column.data.loads[1]->SetEccentricity(0.92f);
  Run(column);
}

TEST_F(USReports, WallStud) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "Stud", 1.5f, 5.5f);
  stud.SetSpacing(16);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 108}, 1);
  Axial(stud, Dead, 400);
  Axial(stud, Live, 800);
  Area(stud, Wind, 25);
  Run(stud);
}

TEST_F(USReports, PanelsOfCLT) {
  WBeam floor;
  floor.SetUsage(Usage::FloorPanel);
  ChoosePanel(floor, DatabaseType::Slab, 6.89f);
  Span(floor, {0, 192}, 1);
  Area(floor, Dead, 20);
  Area(floor, Live, 40);
  Run(floor);

  WColumn wall;
  wall.SetUsage(Usage::WallPanel);
  ChoosePanel(wall, DatabaseType::WallSlab, 4.134f);
  Span(wall, {0, 120}, 1);
  Axial(wall, Dead, 4000);
  Area(wall, Wind, 30);
  Run(wall);
}

TEST_F(USReports, MovingLoad) {
  WBeam beam = MakeFloorBeam();
  settings.analysis.DesignForConcentratedLoad = 1;
  WLoad* moving = Load(beam, ConcentratedLive, WDistribution::Line, 0);
  moving->SetFullLength(false);
  SetConcentratedLoad(beam, *moving, {2000, 30});
  Run(beam);
}

TEST_F(USReports, Search) {
  WBeam beam = MakeFloorBeam();
  beam.data.product.ResetGrade();
  LeaveSizeOpen(beam);
  Run(beam);
  Line(beam, Live, 90000);
  Run(beam);
}

TEST_F(USReports, Tables) {
  WJoist joist = MakeIJoist();
  LeaveSizeOpen(joist);
  Run(joist, RunKind::SpanTable);
  settings.preferences.DuctWebholeTable = true;
  Run(joist, RunKind::WebHoleTable);
}

}  // namespace
