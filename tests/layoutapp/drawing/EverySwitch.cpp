// Every switch that the elevation offers changes its picture, on a house that has what the switch shows.
#include <gtest/gtest.h>

#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/editor/DisplaySwitches.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

std::string Print(const WPoint& point) {
  return Format("%.1f,%.1f,%.1f ", point.x, point.y, point.z);
}

std::string Print(const ShownDrawing& drawing) {
  std::string text;
  for (const ShownShape& shape : drawing.picture.shapes) {
    text += "\n" + std::to_string(static_cast<int>(shape.style.colour));
    for (const WPoint& point : shape.points) text += Print(point);
  }
  for (const ShownArrow& arrow : drawing.picture.arrows) text += "\n-> " + Print(arrow.from) + Print(arrow.to);
  for (const ShownDimension& each : drawing.picture.dimensions) text += "\n|" + Print(each.from) + each.text;
  for (const ShownText& each : drawing.picture.texts) text += "\n" + Print(each.anchor) + each.text;
  for (const ShownKey* key : {&drawing.above, &drawing.below})
    for (const KeyBlock& block : *key)
      for (const KeyEntry& entry : block.entries) text += "\n" + entry.text;
  return text;
}

class EverySwitch : public testing::TestWithParam<REGION> {
 protected:
  EverySwitch() {
    WWallArray& walls = house_.content.structure.walls;
    constexpr WallType Types[] = {WallType::Segmented, WallType::ForceTransfer, WallType::Perforated,
                                  WallType::Proprietary};
    for (int i = 0; i < walls.GetSize(); ++i) {
      walls[i]->standardWallName = "Usual";
      walls[i]->type = Types[i % 4];
    }
    house_.GenerateAll();
    AddFaceLoad(
        house_.content.structure,
        {.type = WLoadType::WindUplift, .end = ToInternalLength(40, Imperial, Scale::Foot), .atStart = 5, .atEnd = 5})
        .SetExtentKind(WExtentKind::ShearLine);
    house_.Design();
    house_.content.action = LayoutAction::Loads;
    house_.content.settings.design = house_.settings;
  }
  // Of each line, as no line has everything.
  std::string Draw(const LayoutOptions& options) const {
    std::string text;
    for (int line = 0; line < std::ssize(house_.content.structure.lines); ++line) {
      LayoutView view;
      view.line = line;
      text += Print(DescribeElevation({house_.content, {}, options, view, house_.results.design.get()}));
    }
    return text;
  }

  Country country_{GetParam()};
  TolvaneTexts texts_;
  ReportHouse house_;
};
INSTANTIATE_TEST_SUITE_P(Countries, EverySwitch, testing::Values(REGION::USA, REGION::Canada));

TEST_P(EverySwitch, OfTheElevationChangesIt) {
  const LayoutOptions options;
  const LoadDisplay loads = house_.content.settings.loadDisplay;
  const std::string before = Draw(options);
  for (int command = LayoutCommand::FirstPicture; command <= LayoutCommand::LastLoad; ++command) {
    const auto found = FindDisplaySwitch(command, LayoutTab::Elevation);
    if (!found || !IsOffered(*found, loads, house_.content.action)) continue;
    LayoutOptions others = options;
    Toggle(*found, others, house_.content.settings.loadDisplay, house_.settings.windMethod);
    EXPECT_NE(Draw(others), before) << command << " " << found->name;
    house_.content.settings.loadDisplay = loads;
  }
}

}  // namespace
