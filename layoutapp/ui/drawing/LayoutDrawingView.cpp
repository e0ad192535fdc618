#include "layoutapp/ui/drawing/LayoutDrawingView.h"

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/edition/LayoutFeatures.h"
#include "common/ui/DiagramFonts.h"
#include "common/ui/Drawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/ViewArea.h"
#include "layoutapp/run/LayoutRun.h"
#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/drawing/KeyPainter.h"
#include "layoutapp/ui/drawing/PicturePainter.h"
#include "platform/core/StringTable.h"

namespace {

// True if the structure still has as many walls, lines and levels as when the forces were found.
// Settings may have changed the lines since.
bool FitsStructure(const BuildingDesignResults& forces, const WStructure& structure) {
  const WStructure& before = *forces.structure;
  return before.walls.GetSize() == structure.walls.GetSize() && before.lines.size() == structure.lines.size() &&
         before.GetLevelCount() == structure.GetLevelCount();
}

constexpr int OlderForces = 62173, NoRoomForForces = 62174, UndesignedForces = 62179;  // numbers of texts in plan.txt
constexpr double DragPixels = 5;
constexpr double StripGap = 0.4;  // space around the captions and the key, in heights of a line of text

// Returns the height of a strip of texts at an edge of the visible area. In a small window the strip is left out to
// make room for the drawing, but never on paper.
double GetStripHeight(CDC& dc, const KeyPainter& key, double room) {
  constexpr double LargestShare = 0.5;
  const double height = key.GetHeight() > 0 ? key.GetHeight() + 2 * StripGap * dc.GetTextMetrics().height : 0;
  return dc.IsPrinting() || height <= LargestShare * room ? height : 0;
}

void DrawStrip(CDC& dc, const KeyPainter& key, const CRect& area) {
  if (area.Height() <= 0) return;
  const double gap = StripGap * dc.GetTextMetrics().height;
  dc.FillRect(area, GetItemColour(ItemColour::White));
  key.Draw({area.left + gap, area.top + gap});
}

void CentreAcross(ModelArea& area, CSize room) {
  const double spare = (room.cx - area.GetSize(area.FitScale(room)).cx) / 2;
  if (spare > 0) area.margins.left += spare, area.margins.right += spare;
}

}  // namespace

LayoutDrawingView::LayoutDrawingView(LayoutViewSettings LayoutParts::*settings) : settings_(settings) {
  for (const Zoom zoom : {Zoom::In, Zoom::Out})
    OnCommand(zoom == Zoom::In ? LayoutCommand::ZoomIn : LayoutCommand::ZoomOut,
              [this, zoom] { ChangeAreaSoon([zoom](LayoutViewSettings& area) { ZoomArea(area, zoom); }); });
  OnCommand(
      LayoutCommand::FitToWindow,
      [this] {
        area_.fitToModel = !IsFitted();
        fitsForNow_ = false;
        isMoved_ = false;
        ShowArea();
      },
      [this](CCmdUI& ui) { ui.SetCheck(IsFitted()); });
  OnCommand(
      LayoutCommand::FollowWindow,
      [this] {
        area_.fitToWindow = !area_.fitToWindow;
        ShowArea();
      },
      [this](CCmdUI& ui) { ui.SetCheck(area_.fitToWindow); });
  const auto dialog = [this](int command, LayoutDialog which) {
    OnCommand(command, [this, which] {
      if (CommitInput()) RunLayoutDialog(which, &GetDoc());
    });
  };
  dialog(LayoutCommand::LoadSettings, LayoutDialog::LoadSettings);
  dialog(LayoutCommand::ViewSettings, LayoutDialog::ViewSettings);
  dialog(LayoutCommand::ProjectSettings, LayoutDialog::ProjectSettings);
  OnCommand(
      LayoutCommand::Grid, [this] { ToggleGrid(); }, [this](CCmdUI& ui) { ui.SetCheck(area_.gridInterval != 0); });
}

// Shows or hides the grid. It comes back with its former interval.
void LayoutDrawingView::ToggleGrid() {
  constexpr int FirstInterval = 5;
  const int hidden = std::exchange(hiddenGrid_, area_.gridInterval);
  area_.gridInterval = area_.gridInterval != 0 ? 0 : hidden != 0 ? hidden : FirstInterval;
  KeepArea();
  Invalidate();
}

WLDocument& LayoutDrawingView::GetDoc() const {
  return WLDocument::Of(*this);
}

void LayoutDrawingView::OnInitialUpdate() {
  area_ = GetDoc().GetContent().settings.*settings_;
  RuledView::OnInitialUpdate();
}

void LayoutDrawingView::OnUpdate(CView*, int hint, CObject*) {
  const auto what = static_cast<LayoutHint>(hint);
  if (what == LayoutHint::Everything || what == LayoutHint::SettingsChanged)
    area_ = GetDoc().GetContent().settings.*settings_;
  isCurrent_ = false;
  mustFit_ |= what != LayoutHint::SelectionChanged || FollowsSelection();
  if (IsOnScreen() && std::exchange(mustFit_, false)) Refit();
  Invalidate();
}

const ShownDrawing& LayoutDrawingView::GetDrawing() const {
  if (std::exchange(isCurrent_, true)) return drawing_;
  WLDocument& document = GetDoc();
  LayoutEditor& editor = document.GetEditor();
  const bool held =
      GetDoc().GetView().holdForces && editor.GetContent().action == LayoutAction::Loads && editor.GetResults().forces;
  if (ShowsForces() && !held && !editor.AreResultsCurrent()) UpdateForces(editor);
  const BuildingDesignResults* forces = editor.GetShownResults();
  const bool older = held && !forces && FitsStructure(*editor.GetResults().forces, editor.GetStructure());
  if (older) forces = editor.GetResults().forces.get();
  const LayoutSettings settings = document.GetSettings();
  const AppliedSettings applied(settings);
  drawing_ = Describe({.content = document.GetContent(),
                       .selection = editor.GetSelection(),
                       .options = settings.options,
                       .view = document.GetView(),
                       .results = forces,
                       .framingLoads = editor.GetShownFramingLoads()});
  const bool isDesigned = editor.AreResultsCurrent() || !GetLayoutFeatures().holddowns;
  if (forces && !drawing_.above.empty() && !drawing_.picture.texts.empty() && GetLayoutFeatures().holddowns)
    drawing_.above[0].entries.push_back({.text = older         ? LoadText(OlderForces)
                                                 : !isDesigned ? LoadText(UndesignedForces)
                                                               : "",
                                         .style = {ItemColour::Red},
                                         .roomFor = LoadText(UndesignedForces)});
  return drawing_;
}

// --- the visible area ---

// Returns the area of the drawing, with room for the texts around it up to a share of the window's height.
ModelArea LayoutDrawingView::FitAround(const ShownDrawing& drawing, double largestShare) const {
  ModelArea area{.low = {}, .high = {}, .axes = GetAxes()};
  if (!drawing.GetExtent(area.low, area.high)) return area;
  WithFormats([&](const WFormatSettings& format) {
    CMeasureDC dc;
    dc.SetFont(CreateMFont(dc, format, FontKind::Diagram));
    const double line = dc.GetTextMetrics().height;
    const CSize size = GetWindow().visible.Size();
    const double room = std::min(drawing.room * line, largestShare * size.cy);
    area.margins = {
        .left = room + drawing.moreAtLeft * line,
        .top = room + drawing.moreAbove * line + GetStripHeight(dc, KeyPainter(dc, drawing.above, size.cx), size.cy),
        .right = room + drawing.moreAtRight * line,
        .bottom =
            room + drawing.moreBelow * line + GetStripHeight(dc, KeyPainter(dc, drawing.below, size.cx), size.cy)};
  });
  return area;
}

// Returns the area to show: the whole drawing if the user has chosen this, otherwise the area in the settings. Older
// files may lack that area. Until something is drawn, the area in the settings is always shown.
ModelArea LayoutDrawingView::GetFittedArea() const {
  // In a small window, the texts of loads in the plan would leave no room for the building.
  ModelArea model = FitAround(GetDrawing(), GetKind() == LayoutViewSettings::Plan ? 0.12 : 1);
  const ModelAxes axes = GetAxes();
  const bool hasLimits = area_.right > area_.left && area_.top > area_.bottom;
  if ((IsFitted() || !hasLimits) && model.GetWidth() > 0) {
    const CSize room = GetWindow().visible.Size();
    CentreAcross(model, room);
    return model;
  }
  ModelArea area{.axes = axes};
  area.low[axes.across] = area_.left, area.low[axes.up] = area_.bottom;
  area.high[axes.across] = area_.right, area.high[axes.up] = area_.top;
  const Strips strips = GetStrips();
  area.margins.top = strips.above, area.margins.bottom = strips.below;
  return area;
}

// Returns the heights of the strips above and below a drawing of forces. Without these strips, its
// high key would cover a part of the drawing.
LayoutDrawingView::Strips LayoutDrawingView::GetStrips() const {
  Strips strips;
  if (!ShowsForces()) return strips;
  WithFormats([&](const WFormatSettings& format) {
    CMeasureDC dc;
    dc.SetFont(CreateMFont(dc, format, FontKind::Diagram));
    const ShownDrawing& drawing = GetDrawing();
    const CSize size = GetWindow().visible.Size();
    strips = {GetStripHeight(dc, KeyPainter(dc, drawing.above, size.cx), size.cy),
              GetStripHeight(dc, KeyPainter(dc, drawing.below, size.cx), size.cy)};
  });
  return strips;
}

std::optional<float> LayoutDrawingView::GetProportion() const {
  const CSize size = GetWindow().visible.Size();
  const Strips strips = GetStrips();
  const double height = size.cy - strips.above - strips.below;
  if (size.cx <= 0 || height <= 0) return {};
  return static_cast<float>(height / size.cx);
}

ModelArea LayoutDrawingView::GetScrollArea() const {
  ModelArea area = FitAround(GetDrawing());
  const ModelAxes axes = GetAxes();
  if (area.GetWidth() > 0 || area.GetHeight() > 0) return area;
  area.low[axes.across] = area.high[axes.across] = area_.left;
  area.low[axes.up] = area.high[axes.up] = area_.bottom;
  return area;
}

CSize LayoutDrawingView::GetFittedSize() const {
  return area_.fitToWindow || paintedSize_.cx <= 0 ? GetOuterSize() : paintedSize_;
}

// Stores the visible area in the document. That doesn't count as a change of the building.
void LayoutDrawingView::KeepArea() {
  GetDoc().GetEditor().ChangeBeside(LayoutHint::SelectionChanged, [this](LayoutContent& content) -> Refusal {
    content.settings.*settings_ = area_;
    return {};
  });
}

void LayoutDrawingView::ShowArea() {
  KeepArea();
  Refit();
  ScrollToFitted();
  Invalidate();
}

void LayoutDrawingView::ChangeArea(const std::function<void(LayoutViewSettings&)>& change) {
  const bool wasFitted = IsFitted();
  area_.fitToModel = fitsForNow_ = false;
  if (wasFitted) {  // the change starts from the area that is visible now
    const ModelWindow window = GetWindow();
    const ModelAxes axes = GetAxes();
    const Strips strips = GetStrips();
    // The drawing was fitted to a part of the window that leaves a margin. Stores the area that this part shows,
    // without the margin, so that the scale stays the same.
    const CSize room = GetFittedRoom();
    const double right = std::min(window.visible.right, window.visible.left + room.cx),
                 top = std::max(window.visible.top, window.visible.bottom - room.cy);
    const WPoint low = window.ToModel({window.visible.left, window.visible.bottom - strips.below}),
                 high = window.ToModel({right, top + strips.above});
    area_.left = low[axes.across], area_.bottom = low[axes.up];
    area_.right = high[axes.across], area_.top = high[axes.up];
  }
  change(area_);
  isMoved_ = true;
  ShowArea();
}

// Changes the visible area after scrolls that wait. An entry that was just finished may have made the drawing larger:
// it is fitted to the window then, but the window scrolls to it with a delay.
void LayoutDrawingView::ChangeAreaSoon(std::function<void(LayoutViewSettings&)> change) {
  Post([this, change = std::move(change)] { ChangeArea(change); });
}

void LayoutDrawingView::WithFormats(const std::function<void(const WFormatSettings&)>& action) const {
  const LayoutSettings settings = GetDoc().GetSettings();
  const AppliedSettings applied(settings);
  action(settings.format);
}

bool LayoutDrawingView::DrawContent(CDC& dc, const ModelWindow& window) {
  const ShownDrawing& drawing = GetDrawing();
  if (!dc.IsPrinting() && (area_.fitToWindow || paintedSize_.cx <= 0)) paintedSize_ = GetOuterSize();
  const bool scrolls = !dc.IsPrinting() && std::exchange(mustScroll_, false);
  if (std::exchange(mustFit_, false) || scrolls)
    Post([this, scrolls] {
      if (scrolls) isMoved_ = false;
      Refit();
      if (scrolls) ScrollToFitted();
    });
  const CRect& page = window.visible;
  const KeyPainter above(dc, drawing.above, page.Width()), below(dc, drawing.below, page.Width());
  ModelWindow inner = window;
  inner.visible.top += GetStripHeight(dc, above, page.Height());
  inner.visible.bottom -= GetStripHeight(dc, below, page.Height());

  PicturePainter painter(dc, inner);
  DrawBehind(dc, inner);
  if (ShowsGrid()) painter.DrawGrid(GetGridStep(area_));
  painter.DrawPicture(drawing.picture);
  if (!dc.IsPrinting()) DrawEdited(painter);
  DrawStrip(dc, above, {page.left, page.top, page.right, inner.visible.top});
  DrawStrip(dc, below, {page.left, inner.visible.bottom, page.right, page.bottom});
  return painter.IsComplete();
}

std::string LayoutDrawingView::GetPrintFootnote(bool complete) const {
  return complete || !ShowsForces() ? "" : LoadText(NoRoomForForces);
}

// Returns the area of the building, centred between left and right.
ModelArea LayoutDrawingView::GetPrintedArea(CDC& dc, CSize page) const {
  const ShownDrawing& drawing = GetDrawing();
  ModelArea area = GetScrollArea();
  if (area.GetWidth() <= 0) area = GetFittedArea();
  const double line = dc.GetTextMetrics().height, room = (drawing.room + 0.5) * line;
  // Room for the positions that are written at the ends of the grid lines.
  const CSize places = ShowsGrid() ? CSize(3 * line, 1.5 * line) : CSize();
  area.margins = {
      .left = room + drawing.moreAtLeft * line,
      .top = room + drawing.moreAbove * line + GetStripHeight(dc, KeyPainter(dc, drawing.above, page.cx), page.cy),
      .right = room + drawing.moreAtRight * line + places.cx,
      .bottom = room + drawing.moreBelow * line + places.cy +
                GetStripHeight(dc, KeyPainter(dc, drawing.below, page.cx), page.cy)};
  CentreAcross(area, page);
  return area;
}

// --- the mouse ---

void LayoutDrawingView::OnMouseMove(const MousePress& mouse) {
  RuledView::OnMouseMove(mouse);
  if (!panned_) return;
  panned_->to = ClientToScreen(mouse.point);
  const CSize moved = panned_->to - panned_->from;
  if (!panned_->hasMoved && std::abs(moved.cx) + std::abs(moved.cy) <= DragPixels) return;
  panned_->hasMoved = true;
  PanTo(*panned_);
}

// Moves the visible area as far as the mouse has moved since the drag began. Starts each time from the area
// before the drag, since the window scrolls with a delay. If a scroll bar has appeared below, the window has lost
// some height, which is added to the movement.
void LayoutDrawingView::PanTo(Pan& pan) {
  ChangeArea([&](LayoutViewSettings& area) {
    const ModelWindow window = GetWindow();
    if (!pan.corner) pan.corner = WPoint(area.left, area.bottom);
    const CSize moved = pan.to - pan.from;
    const WPoint offset(window.ToLength(-moved.cx), window.ToLength(moved.cy + pan.height - window.visible.Height()));
    MoveArea(area, *pan.corner + offset - WPoint(area.left, area.bottom));
  });
}

void LayoutDrawingView::OnMouseLeave() {
  WLApp::Get().GetMainFrame().ShowCoordinates({}, {});
}

void LayoutDrawingView::OnRButtonDown(const MousePress& mouse) {
  const CPoint point = ClientToScreen(mouse.point);
  panned_ = {.from = point, .to = point, .height = GetWindow().visible.Height()};
  SetCursor(CursorShape::Hand);
}

void LayoutDrawingView::OnRButtonUp(const MousePress& mouse) {
  std::optional<Pan> panned = std::exchange(panned_, {});
  const bool clicked = panned && !panned->hasMoved;
  if (panned && panned->hasMoved) Post([this, last = *panned]() mutable { PanTo(last); });
  SetCursor(CursorShape::Arrow);
  ShowCursor(mouse);
  if (clicked) OnContextMenu(ClientToScreen(mouse.point));
}

// Opens the menu after a click with the right button. While the button is pressed, no menu
// opens, since the user may drag the drawing.
void LayoutDrawingView::OnContextMenu(CPoint screenPoint) {
  if (!panned_ && CommitInput()) WLApp::Get().GetMainFrame().TrackPopupMenu(GetContextMenu(), screenPoint);
}

bool LayoutDrawingView::OnMouseWheel(const MousePress& mouse, double steps) {
  if (mouse.ctrl || steps == 0) return false;
  ChangeAreaSoon(
      [this, place = ClientToScreen(mouse.point), zoom = steps > 0 ? Zoom::In : Zoom::Out](LayoutViewSettings& area) {
        const ModelAxes axes = GetAxes();
        const WPoint at = GetWindow().ToModel(ScreenToClient(place)), about(at[axes.across], at[axes.up]);
        ZoomArea(area, zoom, about);
      });
  return true;
}
