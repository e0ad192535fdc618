// The program for braced walls: its plan and its report show the bands that are found.
#include <gtest/gtest.h>

#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/report/BuildingReport.h"
#include "tests/building/PlainHouse.h"

TEST(BracedBandDrawing, PlanAndReportShowEveryBand) {
  const RegionScope canada(REGION::Canada);
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  LayoutContent content;
  content.structure = Build({.length = 10000 / 25.4f, .width = 7600 / 25.4f});
  content.action = LayoutAction::Walls;
  content.level = 1;
  LayoutOptions options;
  const ShownDrawing drawing = DescribePlan({content, {}, options, {}});
  const auto isCentreLine = [](const ShownShape& shape) { return shape.line == ShapeLine::Dotted; };
  EXPECT_EQ(std::ranges::count_if(drawing.picture.shapes, isCentreLine), 4);

  std::string report;
  for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(content, {}, {})))
    if (section.title == "Braced Wall Bands") report = Describe(section);
  for (const char* text : {"Level 1", "Required Length", "Lreq'd", "\nA | ", "\nB | ", "\n1 | ", "\n2 | "})
    EXPECT_NE(report.find(text), std::string::npos) << report;
}
