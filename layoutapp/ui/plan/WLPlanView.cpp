#include "layoutapp/ui/plan/WLPlanView.h"

#include "common/units/QuantityText.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/BlockTool.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/LevelFields.h"
#include "layoutapp/editor/PictureImport.h"
#include "layoutapp/editor/PlanPicking.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLFrames.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/drawing/PicturePainter.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"

namespace {

constexpr double PickPixels = 5, KeyPointerPixels = 12;
constexpr double RoomAround = 40;  // margin around a new picture in pixels: without it there would be scroll bars

CursorShape GetShape(PlanCursor cursor) {
  switch (cursor) {
    case PlanCursor::Arrow: return CursorShape::Arrow;
    case PlanCursor::Draw:
    case PlanCursor::Pick: return CursorShape::Cross;
    case PlanCursor::MoveAlongX: return CursorShape::SizeHorizontal;
    case PlanCursor::MoveAlongY: return CursorShape::SizeVertical;
    case PlanCursor::MoveAnywhere: return CursorShape::SizeAll;
    case PlanCursor::ResizeRising: return CursorShape::SizeRising;
    case PlanCursor::ResizeFalling: return CursorShape::SizeFalling;
  }
  return CursorShape::Arrow;
}

}  // namespace

WLPlanView::WLPlanView() : LayoutDrawingView(&LayoutParts::plan) {
  AddToolCommand(ID_EDIT_CLEAR, &PlanTools::Delete, &PlanTools::CanDelete);
  AddToolCommand(ID_EDIT_SELECT_ALL, &PlanTools::SelectAll, &PlanTools::CanSelectAll);
  AddToolCommand(LayoutCommand::MergeWalls, &PlanTools::JoinWalls, &PlanTools::CanJoinWalls);
}

void WLPlanView::AddToolCommand(int command, void (PlanTools::*action)(), bool (PlanTools::*enabled)() const) {
  OnCommand(
      command,
      [this, action] {
        if (!CommitInput()) return;
        (*tools_.*action)();
        ShowRemark();
      },
      [this, enabled](CCmdUI& ui) { ui.Enable((*tools_.*enabled)()); });
}

WLPlanView* WLPlanView::Find(const WLDocument& document) {
  for (CView* view : document.GetViews())
    if (auto* plan = dynamic_cast<WLPlanView*>(view)) return plan;
  return nullptr;
}

void WLPlanView::OnCreate() {
  LayoutDrawingView::OnCreate();
  tools_ = std::make_unique<PlanTools>(GetDoc().GetEditor());
}

void WLPlanView::OnUpdate(CView* sender, int hint, CObject* object) {
  if (static_cast<LayoutHint>(hint) == LayoutHint::ActionChanged) {
    tools_->Abort();
    if (GetDoc().GetContent().action != LayoutAction::Import) tools_->GetPictureImport().Begin(0);
    keyPointer_ = {};
    // The focus doesn't go to a field of the form, so that the status bar says what to do in the plan.
    if (IsOnScreen()) Post([this] { SetFocus(); });
  }
  const LayoutContent& content = GetDoc().GetContent();
  // The numbers of forces need more room than the area for drawing may leave.
  if (std::exchange(action_, content.action) != content.action) FitForNow(content.action == LayoutAction::Loads);
  const WLLevelPicture* below = GetDoc().GetView().pictures ? content.GetPicture(content.level) : nullptr;
  if (!below) {
    background_ = {};
  } else if (background_.GetPath() != below->fileName) {
    background_ = CPicture(below->fileName);
    if (!background_.GetRefusal().empty()) Post([refusal = background_.GetRefusal()] { TellUser(refusal); });
  }
  LayoutDrawingView::OnUpdate(sender, hint, object);
}

ShownDrawing WLPlanView::Describe(const DrawingInput& input) const {
  return DescribePlan(input);
}

bool WLPlanView::ShowsForces() const {
  const LayoutAction action = GetDoc().GetContent().action;
  return action == LayoutAction::Generation || action == LayoutAction::Loads;
}

WLLevelPicture WLPlanView::PlaceInSight(const std::string& fileName, float aspect) const {
  const ModelWindow window = GetWindow();
  CRect area = window.visible;
  area.DeflateRect(RoomAround, RoomAround);
  WLLevelPicture picture{.fileName = fileName};
  PlacePicture(picture, window.ToModel({area.left, area.bottom}), window.ToModel({area.right, area.top}), aspect);
  return picture;
}

// True if the grid is shown. It is hidden while a picture is placed, since the picture has no scale until then.
bool WLPlanView::ShowsGrid() const {
  const LayoutContent& content = GetDoc().GetContent();
  return content.action != LayoutAction::Import ||
         (content.GetPicture(content.level) && tools_->GetPictureImport().level == 0);
}

void WLPlanView::DrawBehind(CDC& dc, const ModelWindow& window) const {
  const LayoutContent& content = GetDoc().GetContent();
  const WLLevelPicture* below = content.GetPicture(content.level);
  if (background_.IsEmpty() || !below) return;
  const CPoint low = window.ToPixel(below->origin), high = window.ToPixel(below->origin + below->size);
  dc.DrawPicture(background_, {low.x, high.y, high.x, low.y}, false);
}

void WLPlanView::DrawEdited(PicturePainter& painter) const {
  const LayoutContent& content = GetDoc().GetContent();
  const WBlock* block = content.structure.blocks[GetDoc().GetEditor().GetSelection().block];
  if (block && (content.action == LayoutAction::Blocks || content.action == LayoutAction::Roofs))
    painter.DrawHandles(block->GetLow(), block->GetHigh(), BlockTool::HandleDistance * PickPixels);
  painter.DrawPreview(tools_->GetPreview());
  if (!keyPointer_) return;
  const float arm = GetWindow().ToLength(KeyPointerPixels);
  const WPoint at = keyPointer_->position, across(arm, 0), up(0, arm);
  painter.DrawPreview({.outlines = {{at - across, at + across}, {at - up, at + up}}});
}

void WLPlanView::ShowPosition(const WPoint& position) const {
  WithFormats([&](const WFormatSettings&) {
    const WPoint snapped = SnapToGrid(GetDoc().GetContent(), position, GetWindow().ToLength(PickPixels));
    WLApp::Get().GetMainFrame().ShowCoordinates("X: " + FormatLength(snapped.x, {.label = true}),
                                                "Y: " + FormatLength(snapped.y, {.label = true}));
  });
}

// --- printing ---

PageHeader WLPlanView::MakePrintHeader() const {
  const LayoutContent& content = GetDoc().GetContent();
  return GetDoc().MakePageHeader(DescribeShownLevel(content));
}

// --- the mouse ---

PlanMouse WLPlanView::MakePointer(const MousePress& mouse) const {
  const ModelWindow window = GetWindow();
  return {.position = window.ToModel(mouse.point),
          .tolerance = window.ToLength(PickPixels),
          .shift = mouse.shift,
          .ctrl = mouse.ctrl};
}

void WLPlanView::ShowCursor(const MousePress& mouse) {
  SetCursor(IsPanned() ? CursorShape::Hand : GetShape(tools_->GetCursor(MakePointer(mouse))));
}

void WLPlanView::ShowRemark() const {
  if (const std::string remark = tools_->GetRemark(); !remark.empty())
    WLApp::Get().GetMainFrame().SetMessageText(remark);
}

void WLPlanView::Press(const PlanMouse& pointer) {
  const WLPlanFrame* frame = WLPlanFrame::Find(GetDoc());
  if (frame && frame->IsLibraryEdited()) return TellUser(LoadText(LayoutText::LibraryIsEdited), Severity::Information);
  WithFormats([&](const WFormatSettings&) { tools_->Press(pointer); });
}

void WLPlanView::OnLButtonDown(const MousePress& mouse) {
  if (!CommitInput()) return;
  keyPointer_ = {};
  SetFocus();
  if (HasClickEndedEntry() && IsScrollDue()) return;
  Press(MakePointer(mouse));
  ShowCursor(mouse);
  Invalidate();
}

void WLPlanView::OnLButtonUp(const MousePress& mouse) {
  WithFormats([&](const WFormatSettings&) { tools_->Release(MakePointer(mouse)); });
  ShowRemark();
  ShowCursor(mouse);
  Invalidate();
}

void WLPlanView::OnMouseMove(const MousePress& mouse) {
  LayoutDrawingView::OnMouseMove(mouse);
  if (IsPanned()) return;
  tools_->Move(MakePointer(mouse));
  ShowCursor(mouse);
  if (mouse.left) Invalidate();
}

void WLPlanView::OnRButtonDown(const MousePress& mouse) {
  if (tools_->Abort()) return Invalidate();
  LayoutDrawingView::OnRButtonDown(mouse);
}

int WLPlanView::GetContextMenu() const {
  return 20102;
}

// --- the keyboard ---

float WLPlanView::GetKeyStep() const {
  constexpr float StepsWithoutGrid = 60;
  const LayoutViewSettings& view = GetDoc().GetContent().settings.plan;
  return view.gridInterval > 0 ? GetGridStep(view) : view.gridSpacing * StepsWithoutGrid;
}

// Draws and selects by keyboard. Space shows a pointer, then presses and releases it, and the arrow keys move it.
bool WLPlanView::PointByKey(const KeyPress& press) {
  constexpr float SmallSteps = 5;
  const ModelWindow window = GetWindow();
  const float step = GetKeyStep() / (press.ctrl ? SmallSteps : 1);
  if (press.text == " ") {
    if (!keyPointer_) {
      const WPoint middle = window.ToModel(window.visible.CenterPoint());
      keyPointer_ = {.position = {RoundToIncrement(middle.x, step), RoundToIncrement(middle.y, step)}};
      isKeyPressed_ = false;
      return true;
    }
    keyPointer_->tolerance = window.ToLength(PickPixels);
    isKeyPressed_ = !isKeyPressed_;
    if (isKeyPressed_) keyPointer_->shift = press.shift, keyPointer_->ctrl = press.ctrl;
    const PlanMouse pointer = *keyPointer_;  // a copy, since a press or release may hide the pointer
    if (isKeyPressed_) return Press(pointer), true;
    WithFormats([&](const WFormatSettings&) { tools_->Release(pointer); });
    ShowRemark();
    return true;
  }
  if (!keyPointer_) return false;
  WPoint moved = keyPointer_->position;
  switch (press.key) {
    case Key::Left: moved.x -= step; break;
    case Key::Right: moved.x += step; break;
    case Key::Up: moved.y += step; break;
    case Key::Down: moved.y -= step; break;
    default: return false;
  }
  if (window.visible.PtInRect(window.ToPixel(moved))) keyPointer_->position = moved;
  keyPointer_->tolerance = window.ToLength(PickPixels);
  tools_->Move(*keyPointer_);
  ShowPosition(keyPointer_->position);
  return true;
}

// Moves the focus to the form next to the plan.
bool WLPlanView::GoToForm() {
  for (const CView* view : GetDoc().GetViews()) {
    if (view == this || view->GetParentFrame() != GetParentFrame()) continue;
    if (CWnd* first = view->GetNextDlgTabItem(*view)) return first->SetFocus(), true;
  }
  return false;
}

bool WLPlanView::OnKeyDown(const KeyPress& press) {
  if (press.key == Key::Tab && !press.shift && !press.ctrl) return GoToForm();
  if (press.key == Key::Escape) {
    isKeyPressed_ = false;
    if (!tools_->Abort() && !std::exchange(keyPointer_, {}) && !(CommitInput() && tools_->SelectNothing()))
      return false;
  } else if (!PointByKey(press)) {
    return false;
  }
  Invalidate();
  return true;
}
