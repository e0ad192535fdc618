#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Distance in pixels between the edge of the window and the centre of a bubble with a gridline's name.
constexpr double BubbleCentre = 18;
constexpr double LabelGap = 6;
constexpr Color Paper = Rgb(255, 255, 255);

}  // namespace

ConceptCanvas::ConceptCanvas(CDC& dc, const ModelWindow& window)
    : dc(dc), window(window), metrics(dc.GetTextMetrics()), labels_(dc, window.visible) {}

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
  // On paper the position of a gridline is written beyond its end.
  const double beyond = dc.IsPrinting() ? 6 * metrics.averageWidth + 3 * LabelGap : 0;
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
