#include "layoutapp/editor/PlanTools.h"

#include <algorithm>

#include "layoutapp/editor/BlockTool.h"
#include "layoutapp/editor/FramingTools.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/OpeningTool.h"
#include "layoutapp/editor/PictureTool.h"
#include "layoutapp/editor/TargetTool.h"
#include "layoutapp/editor/WallTool.h"

PlanTools::PlanTools(LayoutEditor& editor) : editor_(editor) {
  tools_[LayoutAction::Import] = std::make_unique<PictureTool>(editor);
  tools_[LayoutAction::Blocks] = std::make_unique<BlockTool>(editor);
  tools_[LayoutAction::Roofs] = std::make_unique<BlockTool>(editor);
  tools_[LayoutAction::Walls] = std::make_unique<WallTool>(editor);
  tools_[LayoutAction::Openings] = std::make_unique<OpeningTool>(editor);
  tools_[LayoutAction::Generation] = std::make_unique<TargetTool>(editor);
  tools_[LayoutAction::Loads] = std::make_unique<TargetTool>(editor);
  tools_[LayoutAction::Beams] = std::make_unique<BeamTool>(editor);
  tools_[LayoutAction::Columns] = std::make_unique<ColumnTool>(editor);
  tools_[LayoutAction::JoistAreas] = std::make_unique<JoistAreaTool>(editor);
}

PlanTools::~PlanTools() = default;

PlanTool* PlanTools::GetTool() const {
  const auto found = tools_.find(editor_.GetContent().action);
  return found == tools_.end() ? nullptr : found->second.get();
}

void PlanTools::Press(const PlanMouse& pointer) {
  if (drag_) Abort();
  dragging_ = GetTool();
  if (!dragging_) return;
  drag_ = PlanDrag{pointer, pointer};
  dragging_->Press(pointer);
}

void PlanTools::Move(const PlanMouse& pointer) {
  if (drag_) drag_->to = pointer;
}

// Ends the drag when the button is released. If the user has changed the action
// since the press, the drag has no effect.
void PlanTools::Release(const PlanMouse& pointer) {
  if (!drag_) return;
  drag_->to = pointer;
  const PlanDrag drag = *drag_;
  drag_.reset();
  if (dragging_ == GetTool())
    dragging_->Finish(drag);
  else
    dragging_->Abort();
}

bool PlanTools::Abort() {
  if (!drag_) return std::ranges::any_of(tools_, [](const auto& tool) { return tool.second->GiveUp(); });
  drag_.reset();
  dragging_->Abort();
  return true;
}

bool PlanTools::SelectNothing() {
  LayoutSelection nothing;
  nothing.block = editor_.GetSelection().block;  // the block stays selected, since the form shows it
  if (nothing == editor_.GetSelection()) return false;
  editor_.Select(nothing);
  return true;
}

PlanPreview PlanTools::GetPreview() const {
  if (drag_ && dragging_ == GetTool()) return dragging_->GetPreview(*drag_);
  const PlanTool* tool = GetTool();
  return tool ? tool->GetUnfinished() : PlanPreview();
}

PlanCursor PlanTools::GetCursor(const PlanMouse& pointer) const {
  const PlanTool* tool = GetTool();
  return tool ? tool->GetCursor(pointer, drag_.has_value()) : PlanCursor::Arrow;
}

std::string PlanTools::GetRemark() const {
  const PlanTool* tool = GetTool();
  return tool ? tool->GetRemark() : "";
}

bool PlanTools::CanDelete() const {
  const PlanTool* tool = GetTool();
  return tool && tool->CanDelete();
}
void PlanTools::Delete() {
  if (CanDelete()) GetTool()->Delete();
}

bool PlanTools::CanJoinWalls() const {
  const auto* tool = dynamic_cast<const WallTool*>(GetTool());
  return tool && tool->CanJoin();
}
void PlanTools::JoinWalls() {
  if (CanJoinWalls()) dynamic_cast<WallTool&>(*GetTool()).Join();
}

bool PlanTools::CanSelectAll() const {
  const PlanTool* tool = GetTool();
  return tool && tool->CanSelectAll();
}
void PlanTools::SelectAll() {
  if (CanSelectAll()) GetTool()->SelectAll();
}

PictureImport& PlanTools::GetPictureImport() {
  return dynamic_cast<PictureTool&>(*tools_.at(LayoutAction::Import)).import;
}
