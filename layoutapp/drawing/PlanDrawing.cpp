#include "layoutapp/drawing/PlanDrawing.h"

#include <algorithm>
#include <set>

#include "building/walls/WallBand.h"

namespace {

using enum ItemColour;

constexpr ItemStyle SelectedStyle{Orange}, LineStyle{Orange, Shade::Dark}, BelowStyle{Grey, Shade::Light},
    BackgroundStyle{Grey};

// Of the walls of the level that is shown.
ItemStyle GetWallStyle(LayoutAction action) {
  switch (action) {
    case LayoutAction::Walls: return {Blue};
    case LayoutAction::Openings: return {Magenta, Shade::Dark};
    case LayoutAction::Generation:
    case LayoutAction::Loads: return {Teal};
    case LayoutAction::Beams:
    case LayoutAction::Columns: return {Grey, Shade::Light};
    default: return BackgroundStyle;
  }
}

// Blocks and roofs are edited over the walls, which are plain then.
bool EditsBlocks(LayoutAction action) {
  return action == LayoutAction::Blocks || action == LayoutAction::Roofs;
}

bool ShowsWallDetails(LayoutAction action) {
  return !EditsBlocks(action) && action != LayoutAction::Beams && action != LayoutAction::Columns;
}

ShapeFill GetWallFill(const WShearWall& wall) {
  if (wall.type == WallType::Perforated) return ShapeFill::DiagonalCrossed;
  if (wall.type == WallType::ForceTransfer && !wall.openings.empty()) return ShapeFill::Crossed;
  return wall.IsShearWall() ? ShapeFill::Solid : ShapeFill::White;
}

void ShowOpening(const WOpening& opening, int wall, float thickness, ItemStyle style, ShownPicture& picture) {
  const std::vector<WPoint> band = GetWallBand(opening, thickness);
  const auto add = [&](std::vector<WPoint> points, bool closed, ItemStyle colour, ShapeFill fill) {
    picture.Add(ShownShape{.item = ShownItem::Opening,
                           .index = wall,
                           .points = std::move(points),
                           .closed = closed,
                           .style = colour,
                           .fill = fill});
  };
  add(band, true, {White}, ShapeFill::White);
  add({band[0], band[3]}, false, style, ShapeFill::None);
  add({band[1], band[2]}, false, style, ShapeFill::None);
  add({(band[0] + band[3]) / 2, (band[1] + band[2]) / 2}, false, style, ShapeFill::None);
}

// Outside the building, or above and at the left of an interior wall.
TextSide GetNameSide(const WShearWall& wall) {
  const bool upright = wall.GetOrientation() == WLineOrientation::ConstantX;
  if (wall.faceIndex == WFaceIndex::South && !upright) return TextSide::Below;
  if (wall.faceIndex == WFaceIndex::East && upright) return TextSide::Right;
  return upright ? TextSide::Left : TextSide::Above;
}

class WallShower {
 public:
  WallShower(const PlanDrawingInput& input, ShownPicture& picture)
      : input_(input), picture_(picture), thickness_(input.content.settings.buildingDefaults.wallThickness) {}

  void Show(int index, ItemStyle style, ShownAs reason, bool detailed) {
    const WShearWall& wall = *input_.content.structure.walls[index];
    if (!wall.GetPoint(3)) return;
    const float shorter = thickness_ / 1.8f;  // corners show where one wall ends
    picture_.Add(ShownShape{.index = index,
                            .points = GetWallBand(wall, thickness_, shorter),
                            .style = style,
                            .fill = detailed ? GetWallFill(wall) : ShapeFill::White,
                            .reason = reason});
    for (const WOpening& opening : wall.openings) ShowOpening(opening, index, thickness_, style, picture_);
    if (detailed && input_.options.plan[PlanSwitch::WallNames] && !wall.name.empty()) ShowName(index, wall, style);
  }

 private:
  void ShowName(int index, const WShearWall& wall, ItemStyle style) {
    const TextSide side = GetNameSide(wall);
    const WPoint low = wall.GetLowEnd().InPlan(), high = wall.GetHighEnd().InPlan();
    picture_.Add(ShownText{.index = index,
                           .text = wall.GetBaseName(),
                           .anchor = (low + high) / 2,
                           .side = side,
                           .upwards = side == TextSide::Left || side == TextSide::Right,
                           .style = style});
  }

  const PlanDrawingInput& input_;
  ShownPicture& picture_;
  const float thickness_;
};

// The outline that the eaves make.
std::vector<WPoint> GetFlatRoof(const WBlock& block) {
  std::vector<WPoint> corners = block.GetPoints();
  const auto overhang = [&](int side) { return block.panels[side].overhang; };
  for (int corner = 0; corner < 4; ++corner) {
    const bool highX = corner == 1 || corner == 2, highY = corner < 2;
    corners[corner].x += highX ? overhang(1) : -overhang(3);
    corners[corner].y += highY ? overhang(0) : -overhang(2);
  }
  return corners;
}

}  // namespace

float GetGridStep(const LayoutContent& content) {
  const LayoutViewSettings& view = content.settings.plan;
  return view.gridSpacing * static_cast<float>(view.gridInterval);
}

void ShowBlocks(const PlanDrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const bool edited = EditsBlocks(content.action);
  if (!edited && !(input.options.plan[PlanSwitch::RoofOutline] && content.progress.roofsSetUp)) return;
  for (int i = 0; i < content.structure.blocks.GetSize(); ++i) {
    const WBlock& block = *content.structure.blocks[i];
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
                            .text = block.name,
                            .anchor = (block.GetVertex(1) + block.GetVertex(3)) / 2,
                            .style = style});
  }
}

// On the level below it a roof shows in colour, from elsewhere in grey.
void ShowRoofs(const PlanDrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const bool edited = content.action == LayoutAction::Roofs;
  const bool behind = input.options.plan[PlanSwitch::RoofOutline] && content.progress.roofsSetUp;
  if (content.action == LayoutAction::Blocks || !(edited || behind)) return;
  for (int i = 0; i < content.structure.blocks.GetSize(); ++i) {
    const WBlock& block = *content.structure.blocks[i];
    const bool onTop = content.level == block.GetTopStoreyIndex(), selected = edited && i == input.selection.block;
    if (!edited && !onTop) continue;
    ShownShape shape{.item = ShownItem::Roof,
                     .index = i,
                     .style = !edited || !onTop ? BackgroundStyle
                              : selected        ? SelectedStyle
                                                : ItemStyle{Green},
                     .reason = selected ? ShownAs::Selected
                               : edited ? ShownAs::Plain
                                        : ShownAs::Background};
    if (block.IsFlatRoof()) {
      shape.points = GetFlatRoof(block);
      picture.Add(shape);
      continue;
    }
    for (int side = 0; side < 4; ++side) {
      shape.points = block.panels[side].GetPoints();
      shape.fill = edited ? (side % 2 == 0 ? ShapeFill::Vertical : ShapeFill::Horizontal) : ShapeFill::None;
      if (!shape.points.empty()) picture.Add(shape);
    }
  }
}

void ShowWallsBelow(const PlanDrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (!ShowsWallDetails(content.action) || content.level < 2) return;
  WallShower shower(input, picture);
  const auto isBelow = [&](const WShearWall& wall) { return wall.level == content.level - 1; };
  for (const int wall : content.structure.walls.MatchIndices(isBelow))
    shower.Show(wall, BelowStyle, ShownAs::LevelBelow, false);
}

// The selected ones last, on top of the others.
void ShowWalls(const PlanDrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const bool detailed = ShowsWallDetails(content.action);
  const std::set<int> selected(input.selection.walls.begin(), input.selection.walls.end());
  std::set<int> inLine;
  for (const WShearLine& line : content.structure.lines)
    if (std::ranges::any_of(line.walls, [&](int wall) { return selected.contains(wall); }))
      inLine.insert(line.walls.begin(), line.walls.end());

  WallShower shower(input, picture);
  const ItemStyle style = GetWallStyle(content.action);
  const auto onLevel =
      content.structure.walls.MatchIndices([&](const WShearWall& wall) { return wall.level == content.level; });
  const auto show = [&](auto matches, ItemStyle colour, ShownAs reason) {
    for (const int wall : onLevel)
      if (matches(wall)) shower.Show(wall, colour, reason, detailed);
  };
  if (!detailed) return show([](int) { return true; }, style, ShownAs::Background);
  show([&](int wall) { return !inLine.contains(wall) && !selected.contains(wall); }, style, ShownAs::Plain);
  show([&](int wall) { return inLine.contains(wall) && !selected.contains(wall); }, LineStyle, ShownAs::OfSelectedLine);
  show([&](int wall) { return selected.contains(wall); }, SelectedStyle, ShownAs::Selected);
}

ShownPicture DescribePlan(const PlanDrawingInput& input) {
  ShownPicture picture;
  if (!EditsBlocks(input.content.action)) ShowBlocks(input, picture);
  ShowWallsBelow(input, picture);
  ShowWalls(input, picture);
  ShowRoofs(input, picture);
  if (EditsBlocks(input.content.action)) ShowBlocks(input, picture);
  return picture;
}
