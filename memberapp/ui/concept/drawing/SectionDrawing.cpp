#include "memberapp/ui/concept/drawing/SectionDrawing.h"

#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/editor/PlanPicking.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

const Color Faint = GetItemColour(ItemColour::Grey, Shade::Light), Dark = GetItemColour(ItemColour::Grey, Shade::Dark),
            Red = GetItemColour(ItemColour::Red), LightRed = GetItemColour(ItemColour::Red, Shade::Light);

bool TouchesPlane(const SectionShape& shape) {
  return shape.place >= SectionPlace::Cut;
}

Color GetColour(const SectionShape& shape) {
  if (shape.place == SectionPlace::InPlane || (TouchesPlane(shape) && shape.form == SectionForm::EndOn)) return Red;
  if (shape.place == SectionPlace::Cut) return LightRed;
  const bool thin = shape.form == SectionForm::Bar &&
                    (shape.item.kind == PlanItemKind::Wall || shape.item.kind == PlanItemKind::JoistArea);
  return shape.place == SectionPlace::Positive || thin ? Dark : Faint;
}

// Returns the points of a member in pixels. Beams are drawn a little below their elevation and joists a
// little above it, so that both are visible.
std::vector<CPoint> GetPixels(const ConceptCanvas& canvas, const SectionShape& shape) {
  const double down = shape.item.kind == PlanItemKind::Beam ? 2 : shape.item.kind == PlanItemKind::JoistArea ? -4 : 0;
  std::vector<CPoint> pixels = canvas.ToPixels(shape.points);
  for (CPoint& pixel : pixels) pixel.y += down;
  return pixels;
}

void DrawShape(ConceptCanvas& canvas, const SectionShape& shape) {
  const std::vector<CPoint> points = GetPixels(canvas, shape);
  const Color colour = GetColour(shape);
  const bool joists = shape.item.kind == PlanItemKind::JoistArea;
  canvas.dc.SetPen({.width = 1, .color = colour});
  if (shape.form == SectionForm::Bar) {
    if (colour == LightRed)
      canvas.DrawLine(points[0], points[1], {.width = 5, .color = Red});  // light red alone is too faint on paper
    canvas.DrawLine(points[0], points[1], {.width = joists ? 2.0 : 3.0, .color = colour});
  } else if (shape.form == SectionForm::EndOn) {
    const CRect square = SquareAround(points[0] + CSize(0, 2), 5);
    canvas.dc.SetBrush({BrushStyle::Solid, GetItemColour(ItemColour::White)});
    canvas.dc.Rectangle(square);
    canvas.dc.Polyline(
        {square.TopLeft(), square.BottomRight(), {square.right, square.top}, {square.left, square.bottom}});
  } else {
    canvas.dc.SetBrush({joists ? BrushStyle::Horizontal : BrushStyle::Vertical, TouchesPlane(shape) ? 0 : colour});
    canvas.dc.Polygon(points);
  }
}

std::span<const CSize> GetLabelPlaces(const SectionShape& shape) {
  if (shape.item.kind == PlanItemKind::JoistArea) return LabelPlaces::Above;
  if (shape.form == SectionForm::EndOn) return LabelPlaces::LowerCorner;
  if (shape.item.kind == PlanItemKind::Beam || shape.form == SectionForm::Face) return LabelPlaces::Below;
  return LabelPlaces::Beside;
}

void DrawLevels(ConceptCanvas& canvas, const ConceptPlan& plan) {
  const CRect& area = canvas.window.visible;
  const auto drawLine = [&](float elevation, const CPen& pen) {
    const double y = canvas.window.ToPixel({0, elevation}).y;
    canvas.DrawLine({area.left + 2, y}, {area.right, y}, pen);
    return y;
  };
  drawLine(0, {.width = 1, .color = Dark});
  for (int level = 0; level < plan.GetLevelCount(); ++level) {
    static const CSize Right[] = {{1, 0}}, Left[] = {{-1, 0}};
    const double y = drawLine(plan.levels[level], {PenStyle::Dash, canvas.dc.IsPrinting() ? 0.6 : 0, Faint});
    canvas.DrawLabel({std::to_string(level + 1)}, {area.left + 8, y}, Right, Dark);
    if (canvas.dc.IsPrinting()) canvas.DrawLabel({FormatPlanLength(plan.levels[level])}, {area.right, y}, Left, 0);
  }
}

// Draws a title such as "Gridline B: North-South 12'".
void DrawTitle(ConceptCanvas& canvas, const GRIDLINE& line) {
  static const CSize Below[] = {{1, 1}};
  const int direction = line.axis == GridAxis::NorthSouth ? PlanText::NorthSouth : PlanText::EastWest;
  canvas.DrawLabel({Format("%s %s: %s %s", LoadText(PlanText::Gridline), GetGridlineName(line), LoadText(direction),
                           FormatPlanLength(line.position))},
                   canvas.window.visible.TopLeft() + CSize(2, 1), Below, 0, /*needed=*/true);
}

}  // namespace

void DrawSection(CDC& dc, const ModelWindow& window, const ConceptContent& content, int gridline, GridAxis axis,
                 const std::vector<SectionShape>& shapes) {
  ConceptCanvas canvas(dc, window);
  const ConceptPlan& plan = content.plan;
  std::vector<GRIDLINE> axes;
  for (const int slot : SortGridlines(plan, GetCrossAxis(axis))) axes.push_back(plan.gridlines[slot]);
  for (const GRIDLINE& line : axes)
    canvas.DrawGridline({.position = line.position}, {PenStyle::Dot, dc.IsPrinting() ? 0.6 : 0, Faint});
  DrawLevels(canvas, plan);
  for (const SectionShape& shape : shapes) DrawShape(canvas, shape);
  if (plan.gridlines.Has(gridline)) DrawTitle(canvas, plan.gridlines[gridline]);
  for (const GRIDLINE& line : axes) canvas.DrawGridlineName(line, GridAxis::NorthSouth, Dark);
  for (const SectionShape& shape : shapes)
    if (TouchesPlane(shape) && plan.Has(shape.item))
      canvas.DrawLabel({GetMemberLabel(plan, shape.item, content.view.options)}, GetMeanPoint(GetPixels(canvas, shape)),
                       GetLabelPlaces(shape), Red);
}
