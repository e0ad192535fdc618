#include "layoutapp/drawing/PlanDrawing.h"

#include <algorithm>
#include <cmath>

#include "building/walls/WallBand.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/LoadLegend.h"
#include "layoutapp/drawing/LoadSymbols.h"
#include "platform/core/StringTable.h"

namespace {

using enum ItemColour;

constexpr ItemStyle SelectedStyle{Orange}, BackgroundStyle{Grey};

// Returns the outline of the flat roof on a block, including its overhangs.
std::vector<WPoint> GetFlatRoof(const WBlock& block) {
  std::vector<WPoint> corners = block.GetPoints();
  const auto overhang = [&](Side side) { return block.panels[side].overhang; };
  for (int corner = 0; corner < 4; ++corner) {
    const bool highX = corner == 1 || corner == 2, highY = corner < 2;
    corners[corner].x += highX ? overhang(Side::East) : -overhang(Side::West);
    corners[corner].y += highY ? overhang(Side::North) : -overhang(Side::South);
  }
  return corners;
}

// Returns the name of a block. If the building has several levels, the number of the block's levels follows.
std::string DescribeBlock(const WBlock& block, const WStructure& structure) {
  if (structure.GetLevelCount() < 2) return block.name;
  const int levels = block.GetTopStoreyIndex();
  return Format("%s: %d level%s", block.name, levels, levels == 1 ? "" : "s");
}

}  // namespace

float GetGridStep(const LayoutViewSettings& view) {
  return view.gridSpacing * static_cast<float>(view.gridInterval);
}

void ShowBlocks(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const bool edited = EditsBlocks(content.action);
  if (!edited && !(input.options.plan[PlanSwitch::RoofOutline] && content.progress.roofsSetUp)) return;
  for (int i = 0; i < content.structure.blocks.GetSize(); ++i) {
    const WBlock& block = *content.structure.blocks.GetAt(i);
    const bool selected = edited && i == input.selection.block;
    const ItemStyle style = selected                                 ? SelectedStyle
                            : content.action == LayoutAction::Blocks ? ItemStyle{Blue}
                            : edited                                 ? ItemStyle{Green}
                                                                     : BackgroundStyle;
    picture.Add(ShownShape{.item = ShownItem::Block,
                           .index = i,
                           .points = block.GetPoints(),
                           .style = style,
                           .line = selected ? ShapeLine::Bold : ShapeLine::Thin,
                           .reason = selected ? ShownAs::Selected
                                     : edited ? ShownAs::Plain
                                              : ShownAs::Background});
    if (content.action == LayoutAction::Blocks)
      picture.Add(ShownText{.item = ShownItem::Block,
                            .index = i,
                            .text = DescribeBlock(block, content.structure),
                            .anchor = (block.GetHigh() + block.GetLow()) / 2,
                            .style = style});
  }
}

// Shows the roofs. The selected roof has its own colour; others are green on the
// level below them, and grey on other levels.
void ShowRoofs(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const bool edited = content.action == LayoutAction::Roofs;
  const bool behind = input.options.plan[PlanSwitch::RoofOutline] && content.progress.roofsSetUp;
  if (content.action == LayoutAction::Blocks || !(edited || behind)) return;
  for (int i = 0; i < content.structure.blocks.GetSize(); ++i) {
    const WBlock& block = *content.structure.blocks.GetAt(i);
    const bool onTop = content.level == block.GetTopStoreyIndex(), selected = edited && i == input.selection.block;
    if (!edited && !onTop) continue;
    ShownShape shape{.item = ShownItem::Roof,
                     .index = i,
                     .style = selected            ? SelectedStyle
                              : !edited || !onTop ? BackgroundStyle
                                                  : ItemStyle{Green},
                     .reason = selected ? ShownAs::Selected
                               : edited ? ShownAs::Plain
                                        : ShownAs::Background};
    if (block.IsFlatRoof()) {
      shape.points = GetFlatRoof(block);
      picture.Add(shape);
      continue;
    }
    for (const Side side : Sides) {
      shape.points = block.panels[side].GetPoints();
      shape.fill = edited ? (Axis(side) == 0 ? ShapeFill::Vertical : ShapeFill::Horizontal) : ShapeFill::None;
      if (!shape.points.empty()) picture.Add(shape);
    }
  }
}

// Returns the space that loads and their texts need around the plan. Wind pressures stand furthest out.
static float FindRoomForLoads(const ShownPicture& picture) {
  float room = 7;
  for (const ShownText& text : picture.texts)
    room = std::max({room, std::abs(text.offset.across) + 1.5f, std::abs(text.offset.up) + 1.5f});
  return room;
}

ShownDrawing DescribePlan(const DrawingInput& input) {
  ShownDrawing drawing;
  ShownPicture& picture = drawing.picture;
  const LayoutAction action = input.content.action;
  if (const WLLevelPicture* below = input.content.GetPicture(input.content.level); below && input.view.pictures)
    drawing.behind = {below->origin, below->origin + below->size};
  if (!EditsBlocks(action)) {
    ShowBlocks(input, picture);
    ShowRoofs(input, picture);
  }
  ShowWeightAreas(input, picture);
  ShowWallsBelow(input, picture);
  ShowShearLines(input, picture);
  const ShownBracing bracing = ShowBracedBands(input, picture);
  const DesignFailure failure = ShowWalls(input, bracing, picture);
  ShowFraming(input, picture);
  if (EditsBlocks(action)) {
    ShowRoofs(input, picture);
    ShowBlocks(input, picture);
  }
  ShowPlanLoads(input, picture);
  ShowSelectedLoads(input, picture);
  ShowPlanHolddowns(input, picture);
  ShowPlanPosts(input, picture);
  ShowPlanDragStruts(input, picture);
  ShowWindArrows(input, picture);
  ShowCentres(input, picture);
  drawing.below = MakePlanKey(input, bracing, failure);
  if (ShowsLoads(action)) drawing.room = FindRoomForLoads(picture);
  if (action == LayoutAction::Loads && input.results) {
    const bool rigid = input.MakeFilter(LoadDisplay::Plan).GetDiaphragm() == WDiaphragmMode::Rigid;
    const WDiaphragmMode diaphragm = rigid ? WDiaphragmMode::Rigid : WDiaphragmMode::Flexible;
    const bool wind = input.Shows(LoadDisplay::Plan, LoadOption::Wind);
    // True: the plan shows the larger of wind and seismic forces.
    const bool governing = input.Shows(LoadDisplay::Plan, LoadOption::Governing);
    drawing.above = {{}};
    std::vector<KeyEntry>& entries = drawing.above[0].entries;
    if (wind || governing) entries.push_back({.text = MakeWindLegend(input, diaphragm), .style = {Blue}});
    if (!wind || governing) entries.push_back({.text = MakeSeismicLegend(input, diaphragm), .style = {Blue}});
    // Adds a text that is shown only with certain loads. The space for the text is
    // always kept, so that the plan doesn't move.
    const auto addAtTimes = [&](bool shown, const std::string& text) {
      entries.push_back({.text = shown ? text : "", .style = {Blue}, .roomFor = text});
    };
    if (wind && !input.ShowsCriticalOnly()) addAtTimes(HidesLargerWind(input), LoadText(LayoutText::OtherWindIsLarger));
    const std::vector<int> walls = input.content.structure.walls.MatchIndices(
        [&](const WShearWall& wall) { return wall.level == input.content.level; });
    const std::string kind = governing ? FindLargerKind(input, LoadDisplay::Plan, walls) : "";
    if (governing) addAtTimes(!kind.empty(), Format(LoadText(LayoutText::OtherForceIsLarger), kind));
    if (const std::string torsion = DescribeTorsion(input); !torsion.empty())
      entries.push_back({.text = torsion, .style = {Blue}});
  }
  return drawing;
}
