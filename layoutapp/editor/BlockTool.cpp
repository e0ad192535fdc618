#include "layoutapp/editor/BlockTool.h"

#include <cmath>

#include "building/blocks/BlockEdits.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/StoreyEdits.h"
#include "common/units/QuantityText.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanPicking.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

enum BlockText : int {
  NotBesideOneBlock = 20851,
  WouldChangeNeighbours = 20852,
  BlockBetweenOthers = 20853,
  BlocksAreFixed = 20854,
  LastRoof = 20867,
  BlocksStay = 62197,
};

constexpr float LeastPixels = 2;  // least width and height of a new block, in mouse tolerances

std::string FormatSides(const WPoint& low, const WPoint& high) {
  return FormatLength(high.x - low.x, {.label = true}) + " x " + FormatLength(high.y - low.y, {.label = true});
}

std::vector<WPoint> GetCorners(const WPoint& low, const WPoint& high) {
  return {{low.x, high.y}, high, {high.x, low.y}, low};
}

}  // namespace

bool BlockTool::Rectangle::IsEmpty() const {
  return low.x >= high.x || low.y >= high.y;
}

bool BlockTool::AreBlocksFixed() const {
  const LayoutContent& content = editor_.GetContent();
  return content.action == LayoutAction::Blocks && content.progress.wallsSetUp;
}

std::optional<BlockTool::Grip> BlockTool::FindGrip(const PlanMouse& pointer) const {
  const WBlock* block = editor_.GetContent().structure.blocks[editor_.GetSelection().block];
  if (!block) return {};
  const WPoint low = block->GetLow(), high = block->GetHigh(), at = pointer.position;
  const float t = pointer.tolerance;
  const auto isAt = [&](int axis, int which) {
    const float handle = which < 0   ? low[axis] - HandleDistance * t
                         : which > 0 ? high[axis] + HandleDistance * t
                                     : (low[axis] + high[axis]) / 2;
    return std::abs(at[axis] - handle) <= t;
  };
  for (const int x : {-1, 0, 1})
    for (const int y : {-1, 0, 1})
      if ((x != 0 || y != 0) && isAt(0, x) && isAt(1, y)) return Grip{x, y};
  const bool inside = at.x > low.x + t && at.x < high.x - t && at.y > low.y + t && at.y < high.y - t;
  return inside ? std::optional(Grip()) : std::nullopt;
}

void BlockTool::Press(const PlanMouse& pointer) {
  grip_ = FindGrip(pointer);
  selectedByPress_ = false;
  if (grip_) return;
  LayoutSelection selection = editor_.GetSelection();
  const WBlockArray& blocks = editor_.GetStructure().blocks;
  // The block that the form next to the plan shows.
  const WBlock* shown = blocks[blocks.GetSize() == 1 ? 0 : selection.block];
  newLevels_ = shown ? shown->GetTopStoreyIndex() : 0;
  selection.block = FindBlockAt(editor_.GetContent().structure, pointer.position, -pointer.tolerance);
  selectedByPress_ = selection.block != -1;
  if (selection != editor_.GetSelection()) editor_.Select(selection);
}

BlockTool::Rectangle BlockTool::GetRectangle(const PlanDrag& drag) const {
  const LayoutContent& content = editor_.GetContent();
  const int selected = editor_.GetSelection().block;
  const auto snap = [&](const WPoint& point) {
    return SnapToBlocks(content, point, drag.to.tolerance, grip_ ? selected : -1);
  };
  const WBlock* block = content.structure.blocks[selected];
  if (!grip_ || !block) {
    const WPoint from = snap(drag.from.position), to = snap(drag.to.position);
    return {from.Min(to), from.Max(to)};
  }
  Rectangle moved{block->GetLow(), block->GetHigh()};
  const WPoint offset = (drag.to.position - drag.from.position).InPlan();
  if (grip_->IsMiddle()) {
    // Either corner may snap to another block.
    const WPoint size = moved.high - moved.low, low = snap(moved.low + offset), high = snap(moved.high + offset);
    const WPoint grid = SnapToBlockGrid(content, moved.low + offset, drag.to.tolerance);
    moved.low = {low.x != grid.x ? low.x : high.x - size.x, low.y != grid.y ? low.y : high.y - size.y};
    moved.high = moved.low + size;
    return moved;
  }
  const WPoint corner(grip_->x < 0 ? moved.low.x : moved.high.x, grip_->y < 0 ? moved.low.y : moved.high.y);
  const WPoint to = snap(corner + offset);
  if (grip_->x != 0) (grip_->x < 0 ? moved.low : moved.high).x = to.x;
  if (grip_->y != 0) (grip_->y < 0 ? moved.low : moved.high).y = to.y;
  return moved;
}

PlanPreview BlockTool::GetPreview(const PlanDrag& drag) const {
  if (selectedByPress_ || !drag.HasMoved() || AreBlocksFixed()) return {};
  const Rectangle rectangle = GetRectangle(drag);
  if (rectangle.IsEmpty()) return {};
  return {.outlines = {GetCorners(rectangle.low, rectangle.high)},
          .text = FormatSides(rectangle.low, rectangle.high),
          .textAt = (rectangle.low + rectangle.high) / 2};
}

void BlockTool::Finish(const PlanDrag& drag) {
  if (!selectedByPress_ && drag.HasMoved()) {
    const Rectangle rectangle = GetRectangle(drag);
    const float least = LeastPixels * drag.to.tolerance;
    const bool meant = rectangle.high.x - rectangle.low.x > least && rectangle.high.y - rectangle.low.y > least;
    if (AreBlocksFixed())
      TellUser(LoadText(BlocksAreFixed));
    else if (grip_)
      Resize(rectangle);
    else if (meant)
      Draw(rectangle);
  }
  grip_.reset();
}

void BlockTool::Resize(const Rectangle& rectangle) {
  if (rectangle.IsEmpty()) return;
  const int position = editor_.GetSelection().block;
  const Refusal refusal = editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WBlockArray& blocks = content.structure.blocks;
    const WBlock before = *blocks.GetAt(position);
    if (before.GetLow() == rectangle.low && before.GetHigh() == rectangle.high) return "";
    const RoofFraming framing(content.structure);
    if (!SetBlockOutline(blocks, *blocks.GetAt(position), rectangle.low, rectangle.high,
                         editor_.GetRoofChoices().matchOverhangs))
      return LoadText(WouldChangeNeighbours);
    GiveWallsToBlocks(content.structure);
    editor_.TellGoneFraming(framing.Follow(content.structure));
    return {};
  });
  if (refusal) TellUser(*refusal);
}

// Draws a new block. While roofs are edited, it gets all levels up to the one in the plan. Otherwise it gets as many
// levels as the block that the form showed before the drag.
void BlockTool::Draw(const Rectangle& rectangle) {
  const Refusal refusal = editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const int storeys = content.action == LayoutAction::Roofs ? content.level : newLevels_;
    WBlock* block = structure.blocks.AddNewBlock(rectangle.low, rectangle.high, structure.storeys, storeys,
                                                 GetRoofDefaults(content.settings.buildingDefaults));
    if (!block) return LoadText(NotBesideOneBlock);
    if (content.action == LayoutAction::Roofs) {
      const bool matchOverhangs = editor_.GetRoofChoices().matchOverhangs;
      for (WBlock* neighbour : structure.blocks.GetNeighbours(*block))
        structure.blocks.JoinRoofTo(*block, *neighbour, true, matchOverhangs);
      FitAllRoofs(structure.blocks, matchOverhangs);
      GiveWallsToBlocks(structure);
    }
    LayoutSelection selection;
    selection.block = structure.blocks.IndexOf(block);
    editor_.Select(selection);
    return {};
  });
  if (refusal) TellUser(*refusal);
}

PlanCursor BlockTool::GetCursor(const PlanMouse& pointer, bool pressed) const {
  const std::optional<Grip> grip = pressed ? grip_ : FindGrip(pointer);
  if (!grip || AreBlocksFixed()) return PlanCursor::Draw;
  if (grip->IsMiddle()) return PlanCursor::MoveAnywhere;
  if (grip->y == 0) return PlanCursor::MoveAlongX;
  if (grip->x == 0) return PlanCursor::MoveAlongY;
  return grip->x == grip->y ? PlanCursor::ResizeRising : PlanCursor::ResizeFalling;
}

bool BlockTool::CanDelete() const {
  return editor_.GetContent().structure.blocks[editor_.GetSelection().block] != nullptr;
}

void BlockTool::Delete() {
  const LayoutContent& now = editor_.GetContent();
  const int position = editor_.GetSelection().block;
  const WBlock* block = now.structure.blocks[position];
  if (!block) return;
  if (AreBlocksFixed()) return TellUser(LoadText(BlocksStay));
  const WBlockArray& blocks = now.structure.blocks;
  WBlockArray others = blocks;  // will be the list without the deleted block
  others.DeleteAt(position);
  if (blocks.GetNeighbours(*block).size() > 1 || (blocks.AreAllLinked() && !others.AreAllLinked()))
    return TellUser(LoadText(BlockBetweenOthers));
  if (now.action == LayoutAction::Roofs && now.structure.blocks.GetSize() == 1) return TellUser(LoadText(LastRoof));
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    for (WShearWall* wall : content.structure.walls)  // walls under the deleted block stay, but lose their roof
      if (wall->blockIndex == position) wall->blockIndex = -1;
    const RoofFraming framing(content.structure);
    content.structure.RemoveBlock(position);
    LowerToBlocks(content.structure);
    FitAllRoofs(content.structure.blocks, editor_.GetRoofChoices().matchOverhangs);
    GiveWallsToBlocks(content.structure);
    editor_.TellGoneFraming(framing.Follow(content.structure));
    editor_.Select({});
    return {};
  });
}
