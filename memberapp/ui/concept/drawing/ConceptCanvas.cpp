#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr double CellSize = 3;       // of the map of what texts have taken
constexpr double BubbleCentre = 18;  // from the edge of the window
constexpr double LabelGap = 6;
constexpr Color Paper = Rgb(255, 255, 255);

}  // namespace

double ConceptWindow::FitScale(const WPoint& extent, CSize room) {
  constexpr double LeastRoom = 50;
  return std::max({extent.x / std::max(room.cx - LeftMargin - RightMargin, LeastRoom),
                   extent.y / std::max(room.cy - TopMargin - BottomMargin, LeastRoom), 0.01});
}

CSize ConceptWindow::GetSize(const WPoint& extent, double scale) {
  return {extent.x / scale + LeftMargin + RightMargin, extent.y / scale + TopMargin + BottomMargin};
}

ConceptWindow ConceptWindow::Place(double scale, const CRect& whole, const CRect& visible) {
  const CSize origin = LengthsToDisplay(
      {(ConceptScale::Margin - whole.left - LeftMargin) * scale, (whole.bottom - BottomMargin) * scale});
  return {{.origin = {origin.cx, origin.cy}, .scale = scale}, visible};
}

// Whole pixels keep thin lines sharp.
CPoint ConceptWindow::ToPixel(const WPoint& point) const {
  const CSize shown = LengthsToDisplay({point.x, point.y});
  const CPoint pixel = scale.ConceptToDevice({shown.cx, shown.cy});
  return {std::round(pixel.x), std::round(pixel.y)};
}

WPoint ConceptWindow::ToPlan(CPoint pixel) const {
  const CPoint shown = scale.DeviceToConcept(pixel);
  const CSize stored = LengthsToInternal({shown.x, shown.y});
  return {static_cast<float>(stored.cx), static_cast<float>(stored.cy)};
}

ConceptCanvas::ConceptCanvas(CDC& dc, const ConceptWindow& window)
    : dc(dc),
      window(window),
      metrics(dc.GetTextMetrics()),
      columns_(static_cast<int>(window.visible.Width() / CellSize) + 1),
      rows_(static_cast<int>(window.visible.Height() / CellSize) + 1),
      taken_(static_cast<size_t>(std::max(columns_ * rows_, 0))) {}

std::vector<CPoint> ConceptCanvas::ToPixels(const std::vector<WPoint>& points) const {
  std::vector<CPoint> pixels;
  for (const WPoint& point : points) pixels.push_back(window.ToPixel(point));
  return pixels;
}

void ConceptCanvas::DrawLine(CPoint from, CPoint to, const CPen& pen) {
  dc.SetPen(pen);
  dc.MoveTo(from);
  dc.LineTo(to);
}

void ConceptCanvas::DrawGridline(const GRIDLINE& line, const CPen& pen) {
  const CPoint at = window.ToPixel({line.position, line.position});
  const CRect& area = window.visible;
  const double beyond = dc.IsPrinting() ? 6 * metrics.averageWidth + 3 * LabelGap : 0;  // room for the position
  if (line.axis == GridAxis::NorthSouth)
    DrawLine({at.x, area.top + (dc.IsPrinting() ? 3 * metrics.height : 0)}, {at.x, area.bottom - BubbleCentre}, pen);
  else
    DrawLine({area.left + BubbleCentre, at.y}, {area.right - beyond, at.y}, pen);
}

void ConceptCanvas::DrawGridlineName(const GRIDLINE& line, GridAxis drawnAs, Color colour) {
  const CPoint at = window.ToPixel({line.position, line.position});
  const CRect& area = window.visible;
  const bool upright = drawnAs == GridAxis::NorthSouth;
  CPoint centre = upright ? CPoint(at.x, area.bottom - BubbleCentre) : CPoint(area.left + BubbleCentre, at.y);
  const std::string name = GetGridlineName(line);
  const double radius = std::max(metrics.height, dc.GetTextExtent(name).cx) / 2 + 3;
  if (!Reserve(SquareAround(centre, radius - 2))) {
    centre = centre + (upright ? CSize(0, -2 * radius) : CSize(2 * radius, 0));
    if (!Reserve(SquareAround(centre, radius - 2))) return;
  }
  dc.SetPen({.width = 1, .color = colour});
  dc.SetBrush({BrushStyle::Solid, Paper});
  dc.Ellipse(SquareAround(centre, radius));
  dc.SetTextColor(colour);
  dc.SetTextAlign(AlignX::Center, AlignY::Top);
  dc.TextOut(centre.x, centre.y - metrics.height / 2, name);
  if (!dc.IsPrinting()) return;
  static const CSize Top[] = {{0, 1}, {0, -1}}, Right[] = {{-1, 0}, {-1, -1}, {-1, 1}};
  const CPoint end = upright ? CPoint(at.x, area.top + 1.2 * metrics.height + LabelGap) : CPoint(area.right, at.y);
  DrawLabel({FormatPlanLength(line.position)}, end, upright ? std::span<const CSize>(Top) : Right, 0);
}

bool ConceptCanvas::Reserve(const CRect& area) {
  const auto cell = [](double offset) { return static_cast<int>(std::floor(offset / CellSize)); };
  const int left = cell(area.left - window.visible.left), right = cell(area.right - window.visible.left);
  const int top = cell(area.top - window.visible.top), bottom = cell(area.bottom - window.visible.top);
  if (left < 0 || top < 0 || right >= columns_ || bottom >= rows_) return false;
  const auto row = [&](int y) { return taken_.begin() + y * columns_; };
  for (int y = top; y <= bottom; ++y)
    if (std::find(row(y) + left, row(y) + right + 1, true) != row(y) + right + 1) return false;
  for (int y = top; y <= bottom; ++y) std::fill(row(y) + left, row(y) + right + 1, true);
  return true;
}

bool ConceptCanvas::DrawLabel(const std::vector<std::string>& lines, CPoint anchor, std::span<const CSize> places,
                              Color colour, bool needed) {
  if (lines.empty() || lines[0].empty() || !window.visible.PtInRect(anchor - CSize(1, 1))) return true;
  CSize size(0, metrics.height * static_cast<double>(lines.size()));
  for (const std::string& line : lines) size.cx = std::max(size.cx, dc.GetTextExtent(line).cx);
  const auto areaAt = [&](CSize side) {
    const auto offset = [](double place, double length) {
      return (std::fmod(place, 2) == 0 ? 0 : std::copysign(LabelGap, place)) + (place - 1) * length / 2;
    };
    return CRect(anchor + CSize(offset(side.cx, size.cx), offset(side.cy, size.cy)), size);
  };
  const auto free = std::ranges::find_if(places, [&](CSize side) {
    CRect ink = areaAt(side);
    ink.DeflateRect(0, 2);
    return Reserve(ink);
  });
  if (free == places.end() && !needed) return false;
  const CRect area = areaAt(free == places.end() ? places.front() : *free);
  dc.FillRect({area.left - 1, area.top, area.right + 1, area.bottom}, Paper);
  dc.SetTextColor(colour);
  dc.SetTextAlign(AlignX::Left, AlignY::Top);
  for (size_t i = 0; i < lines.size(); ++i)
    dc.TextOut(area.left, area.top + static_cast<double>(i) * metrics.height, lines[i]);
  return true;
}

CPoint GetMeanPoint(const std::vector<CPoint>& points) {
  CPoint sum;
  for (const CPoint& point : points) sum = sum + CSize(point.x, point.y);
  return {sum.x / static_cast<double>(points.size()), sum.y / static_cast<double>(points.size())};
}

std::string GetMemberLabel(const ConceptPlan& plan, PlanItem member, const ConceptViewOptions& options) {
  std::string label = options.MemberName ? plan.GetName(member) : "";
  if (options.MemberName && options.GroupName) label += LoadText(PlanText::NameSeparator);
  return options.GroupName ? label + plan.groups[plan.GetGroup(member)].name : label;
}
