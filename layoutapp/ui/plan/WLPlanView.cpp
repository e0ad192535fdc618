#include "layoutapp/ui/plan/WLPlanView.h"

#include "common/units/QuantityText.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/PictureImport.h"
#include "layoutapp/editor/PlanPicking.h"
#include "layoutapp/editor/ViewArea.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/plan/PicturePainter.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"

namespace {

constexpr int ContextMenu = 20102;
constexpr double PickPixels = 5;
constexpr double TextRoom = 34;  // pixels around the building, for names and lengths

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

WLPlanView::WLPlanView() {
  AddToolCommand(ID_EDIT_CLEAR, &PlanTools::Delete, &PlanTools::CanDelete);
  AddToolCommand(ID_EDIT_SELECT_ALL, &PlanTools::SelectAll, &PlanTools::CanSelectAll);
  AddToolCommand(LayoutCommand::MergeWalls, &PlanTools::JoinWalls, &PlanTools::CanJoinWalls);
  for (const Zoom zoom : {Zoom::In, Zoom::Out})
    OnCommand(zoom == Zoom::In ? LayoutCommand::ZoomIn : LayoutCommand::ZoomOut,
              [this, zoom] { ChangeArea([zoom](LayoutViewSettings& area) { ZoomArea(area, zoom); }); });
  OnCommand(
      LayoutCommand::FitToWindow,
      [this] {
        area_.fitToModel = !area_.fitToModel;
        ShowArea();
      },
      [this](CCmdUI& ui) { ui.SetCheck(area_.fitToModel); });
  OnCommand(
      LayoutCommand::Grid, [this] { ToggleGrid(); }, [this](CCmdUI& ui) { ui.SetCheck(area_.gridInterval != 0); });
}

// It comes back as it was.
void WLPlanView::ToggleGrid() {
  constexpr int FirstInterval = 5;
  const int hidden = std::exchange(hiddenGrid_, area_.gridInterval);
  area_.gridInterval = area_.gridInterval != 0 ? 0 : hidden != 0 ? hidden : FirstInterval;
  KeepArea();
  Invalidate();
}

void WLPlanView::AddToolCommand(int command, void (PlanTools::*action)(), bool (PlanTools::*enabled)() const) {
  OnCommand(
      command,
      [this, action] {
        if (CommitInput()) (*tools_.*action)();
      },
      [this, enabled](CCmdUI& ui) { ui.Enable((*tools_.*enabled)()); });
}

WLDocument& WLPlanView::GetDoc() const {
  return WLDocument::Of(*this);
}

WLPlanView* WLPlanView::Find(const WLDocument& document) {
  for (CView* view : document.GetViews())
    if (auto* plan = dynamic_cast<WLPlanView*>(view)) return plan;
  return nullptr;
}

void WLPlanView::OnCreate() {
  RuledView::OnCreate();
  tools_ = std::make_unique<PlanTools>(GetDoc().GetEditor());
}

void WLPlanView::OnInitialUpdate() {
  area_ = GetDoc().GetContent().settings.plan;
  RuledView::OnInitialUpdate();
}

void WLPlanView::OnUpdate(CView*, int hint, CObject*) {
  const LayoutContent& content = GetDoc().GetContent();
  const auto what = static_cast<LayoutHint>(hint);
  if (what == LayoutHint::Everything || what == LayoutHint::SettingsChanged) area_ = content.settings.plan;
  if (what == LayoutHint::ActionChanged) tools_->Abort();
  picture_ = DescribePlan({content, GetDoc().GetEditor().GetSelection(), GetDoc().GetSettings().options});
  const WLLevelPicture* below = GetDoc().GetView().pictures ? content.GetPicture(content.level) : nullptr;
  if (!below)
    background_ = {};
  else if (background_.GetPath() != below->fileName)
    background_ = CPicture(below->fileName);
  if (what != LayoutHint::SelectionChanged) Refit();
  Invalidate();
}

// --- what is in sight ---

// Until something is drawn the limits of the settings are shown, whatever is asked for.
ModelArea WLPlanView::GetFittedArea() const {
  ModelArea model = GetScrollArea();
  if (area_.fitToModel && model.low.x < model.high.x) return model;
  return {.low = {area_.left, area_.bottom}, .high = {area_.right, area_.top}};
}

ModelArea WLPlanView::GetScrollArea() const {
  ModelArea area{.low = {area_.left, area_.bottom}, .high = {area_.left, area_.bottom}};
  WPoint low, high;
  if (!picture_.GetExtent(low, high)) return area;
  return {.low = low.InPlan(), .high = high.InPlan(), .margins = {TextRoom, TextRoom, TextRoom, TextRoom}};
}

// That is no change of the building.
void WLPlanView::KeepArea() {
  GetDoc().GetEditor().ChangeBeside(LayoutHint::SelectionChanged, [this](LayoutContent& content) -> Refusal {
    content.settings.plan = area_;
    return {};
  });
}

void WLPlanView::ShowArea() {
  KeepArea();
  Refit();
  ScrollToFitted();
  Invalidate();
}

void WLPlanView::ChangeArea(const std::function<void(LayoutViewSettings&)>& change) {
  if (std::exchange(area_.fitToModel, false)) {  // go on from what is in sight
    const ModelWindow window = GetWindow();
    const WPoint low = window.ToModel({window.visible.left, window.visible.bottom}),
                 high = window.ToModel({window.visible.right, window.visible.top});
    area_.left = low.x, area_.bottom = low.y, area_.right = high.x, area_.top = high.y;
  }
  change(area_);
  ShowArea();
}

void WLPlanView::WithFormats(const std::function<void(const WFormatSettings&)>& action) const {
  const LayoutSettings settings = GetDoc().GetSettings();
  const AppliedSettings applied(settings);
  action(settings.format);
}

WLLevelPicture WLPlanView::PlaceInSight(const std::string& fileName, float aspect) const {
  const ModelWindow window = GetWindow();
  const CRect& area = window.visible;
  WLLevelPicture picture{.fileName = fileName};
  PlacePicture(picture, window.ToModel({area.left, area.bottom}), window.ToModel({area.right, area.top}), aspect);
  return picture;
}

void WLPlanView::DrawBackground(CDC& dc, const ModelWindow& window) const {
  const LayoutContent& content = GetDoc().GetContent();
  const WLLevelPicture* below = content.GetPicture(content.level);
  if (background_.IsEmpty() || !below) return;
  const CPoint low = window.ToPixel(below->origin), high = window.ToPixel(below->origin + below->size);
  dc.DrawPicture(background_, {low.x, high.y, high.x, low.y}, false);
}

bool WLPlanView::DrawContent(CDC& dc, const ModelWindow& window) {
  const LayoutContent& content = GetDoc().GetContent();
  PicturePainter painter(dc, window);
  DrawBackground(dc, window);
  painter.DrawGrid(GetGridStep(content));
  painter.DrawPicture(picture_);
  if (dc.IsPrinting()) return true;
  const WBlock* block = content.structure.blocks[GetDoc().GetEditor().GetSelection().block];
  if (block && (content.action == LayoutAction::Blocks || content.action == LayoutAction::Roofs))
    painter.DrawHandles(block->GetVertex(3), block->GetVertex(1));
  painter.DrawPreview(tools_->GetPreview());
  return true;
}

void WLPlanView::ShowPosition(const WPoint& position) const {
  WithFormats([&](const WFormatSettings&) {
    const WPoint snapped = SnapToGrid(GetDoc().GetContent(), position, GetWindow().ToLength(PickPixels));
    WLApp::Get().GetMainFrame().ShowCoordinates("X: " + FormatLength(snapped.x, {.label = true}),
                                                "Y: " + FormatLength(snapped.y, {.label = true}));
  });
}

// --- paper ---

PageHeader WLPlanView::MakePrintHeader() const {
  const LayoutContent& content = GetDoc().GetContent();
  return GetDoc().MakePageHeader(Format("Level %d of %d", content.level, content.structure.GetLevelCount()));
}

// The building, in the middle between left and right.
ModelArea WLPlanView::GetPrintedArea(CDC& dc, CSize page) const {
  ModelArea area = GetScrollArea();
  if (area.low.x >= area.high.x) area = GetFittedArea();
  const double text = 3 * dc.GetTextMetrics().height;
  area.margins = {text, text, text, text};
  const double spare = (page.cx - area.GetSize(area.FitScale(page)).cx) / 2;
  if (spare > 0) area.margins.left += spare, area.margins.right += spare;
  return area;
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
  SetCursor(panned_ ? CursorShape::Hand : GetShape(tools_->GetCursor(MakePointer(mouse))));
}

void WLPlanView::ShowRemark() const {
  if (const std::string remark = tools_->GetRemark(); !remark.empty())
    WLApp::Get().GetMainFrame().SetMessageText(remark);
}

void WLPlanView::OnLButtonDown(const MousePress& mouse) {
  if (!CommitInput()) return;
  SetFocus();
  WithFormats([&](const WFormatSettings&) { tools_->Press(MakePointer(mouse)); });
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
  RuledView::OnMouseMove(mouse);
  if (panned_) {
    const ModelWindow window = GetWindow();
    const WPoint moved = window.ToModel(panned_->point) - window.ToModel(mouse.point);
    if (moved.GetPlanLength() > window.ToLength(hasPanned_ ? 0 : PickPixels)) {
      hasPanned_ = true;
      panned_ = mouse;
      ChangeArea([&](LayoutViewSettings& area) { MoveArea(area, moved); });
    }
    return;
  }
  tools_->Move(MakePointer(mouse));
  ShowCursor(mouse);
  if (mouse.left) Invalidate();
}

void WLPlanView::OnMouseLeave() {
  WLApp::Get().GetMainFrame().ShowCoordinates({}, {});
}

void WLPlanView::OnRButtonDown(const MousePress& mouse) {
  if (tools_->Abort()) return Invalidate();
  panned_ = mouse;
  hasPanned_ = false;
  SetCursor(CursorShape::Hand);
}

void WLPlanView::OnRButtonUp(const MousePress& mouse) {
  const bool clicked = std::exchange(panned_, {}).has_value() && !hasPanned_;
  ShowCursor(mouse);
  if (clicked) OnContextMenu(ClientToScreen(mouse.point));
}

// A press of the right button asks for it too, but that may begin a drag.
void WLPlanView::OnContextMenu(CPoint screenPoint) {
  if (!panned_ && CommitInput()) WLApp::Get().GetMainFrame().TrackPopupMenu(ContextMenu, screenPoint);
}

bool WLPlanView::OnMouseWheel(const MousePress& mouse, double steps) {
  if (mouse.ctrl || steps == 0) return false;
  const WPoint about = GetWindow().ToModel(mouse.point);
  ChangeArea([&](LayoutViewSettings& area) { ZoomArea(area, steps > 0 ? Zoom::In : Zoom::Out, about); });
  return true;
}

bool WLPlanView::OnKeyDown(const KeyPress& press) {
  if (press.key != Key::Escape || !tools_->Abort()) return false;
  Invalidate();
  return true;
}
