#include "common/ui/Drawing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "common/loads/LoadCodes.h"
#include "platform/core/Text.h"

Color GetItemColour(ItemColour colour, Shade shade) {
  constexpr Color same = ~Color(0);
  struct Row {
    Color normal, light = same, bright = same, dark = same;
  };
  static constexpr std::array<Row, 12> rows{{
      {Rgb(255, 255, 255)},
      {Rgb(0, 0, 0)},
      {Rgb(160, 160, 160), Rgb(192, 192, 192), same, Rgb(128, 128, 128)},
      {Rgb(255, 0, 0), Rgb(255, 200, 200), same, Rgb(128, 0, 0)},
      {Rgb(255, 128, 0), Rgb(255, 224, 192), same, Rgb(160, 80, 0)},
      {Rgb(255, 255, 0)},
      {Rgb(0, 128, 0), Rgb(176, 255, 176), Rgb(0, 255, 0), Rgb(0, 64, 0)},
      {Rgb(0, 0, 255), Rgb(176, 176, 255), same, Rgb(0, 0, 128)},
      {Rgb(255, 0, 255), Rgb(255, 200, 255), same, Rgb(128, 0, 128)},
      {Rgb(0, 128, 128)},
      {Rgb(128, 128, 0)},
      {Rgb(0, 255, 255)},
  }};
  const size_t index = static_cast<size_t>(colour);
  if (index >= rows.size()) return Rgb(0, 0, 0);
  const Row& row = rows[index];
  const Color shaded = shade == Shade::Light    ? row.light
                       : shade == Shade::Bright ? row.bright
                       : shade == Shade::Dark   ? row.dark
                                                : row.normal;
  return shaded == same ? row.normal : shaded;
}

Color GetLoadTypeColour(WMemberLoadType type) {
  switch (type) {
    case WMemberLoadType::Dead: return GetItemColour(ItemColour::Red);
    case WMemberLoadType::Live: return GetItemColour(ItemColour::Green);
    case WMemberLoadType::Snow: return GetItemColour(ItemColour::Magenta);
    case WMemberLoadType::Wind: return GetItemColour(ItemColour::Blue);
    case WMemberLoadType::RoofLive: return GetItemColour(ItemColour::Olive, Shade::Dark);
    case WMemberLoadType::Hydrostatic:
    case WMemberLoadType::ConcentratedLive: return GetItemColour(ItemColour::Cyan);
    case WMemberLoadType::Seismic: return GetItemColour(ItemColour::Magenta, Shade::Dark);
    case WMemberLoadType::StorageLiveUS: return GetItemColour(ItemColour::Green, Shade::Bright);
    case WMemberLoadType::Impact: return GetItemColour(ItemColour::Green, Shade::Dark);
    default: return GetItemColour(ItemColour::Black);
  }
}

void FillWithItemColour(CDC& dc, ItemColour colour, Shade shade) {
  dc.FillRect(dc.GetClipBox(), GetItemColour(colour, shade));
}

void DrawFilledCircle(CDC& dc, CPoint centre, double radius, ItemColour colour) {
  const Color color = GetItemColour(colour);
  const CPen pen = dc.SetPen({.color = color});
  const CBrush brush = dc.SetBrush({BrushStyle::Solid, color});
  dc.Ellipse({centre.x - radius, centre.y - radius, centre.x + radius, centre.y + radius});
  dc.SetPen(pen);
  dc.SetBrush(brush);
}

CPoint RotatePoint(CPoint point, double angle, CPoint centre) {
  const CSize arm = point - centre;
  const double c = std::cos(angle), s = std::sin(angle);
  return {centre.x + arm.cx * c - arm.cy * s, centre.y + arm.cy * c + arm.cx * s};
}

static double GetLetterWidth(double textWidth, std::string_view text) {
  return text.empty() ? 0 : textWidth / static_cast<double>(CharacterCount(text));
}

bool FitsIntoDimension(const CDC& dc, std::string_view text, double length) {
  const double width = dc.GetTextExtent(text).cx;
  return width + 4 * GetLetterWidth(width, text) < length;
}

// Returns the direction in which the upper edge of a text lies: -1, or 1 if y runs upwards.
static double GetDirectionUp(const CDC& dc) {
  return dc.LPtoDP(CPoint(0, 1)).y > dc.LPtoDP(CPoint(0, 0)).y ? -1 : 1;
}

// Draws a text along a line at `angle`, in radians. `corner` is the upper left corner of the text.
static void DrawRotatedText(CDC& dc, CPoint corner, double angle, std::string_view text) {
  const CSavedDC saved(dc);
  CFont font = dc.GetFont();
  font.rotation = GetDirectionUp(dc) * angle * 180 / std::numbers::pi;
  dc.SetFont(font);
  dc.SetTextAlign(AlignX::Left, AlignY::Top);
  dc.TextOut(corner, text);
}

void DrawDimension(CDC& dc, CPoint first, CPoint second, std::string_view text, const DimensionStyle& style) {
  if (first == second) return;
  // The text runs from left to right, or upwards along a vertical line.
  if (first.x > second.x || (first.x == second.x && first.y < second.y)) std::swap(first, second);
  const double length = std::hypot(second.x - first.x, second.y - first.y);
  const double angle = std::atan2(second.y - first.y, second.x - first.x);
  const CSize size = dc.GetTextExtent(text);
  const double side = style.offset > 0 ? 1 : -1;
  const double gap = side * 0.5 * size.cy, stroke = 0.2 * size.cy;
  const double line = (style.offset != 0 ? style.offset : side * size.cy) + gap;

  // Compute points as if the line ran along x from the first point, and rotate them about that point.
  const auto at = [&](double x, double y) { return RotatePoint({first.x + x, first.y + y}, angle, first); };
  const auto draw = [&](double x1, double y1, double x2, double y2) {
    dc.MoveTo(at(x1, y1));
    dc.LineTo(at(x2, y2));
  };
  for (const double end : {0.0, length}) {
    draw(end, style.extensionLinesTouch ? 0 : gap, end, line + gap);
    draw(end - stroke, line + stroke, end + stroke, line - stroke);
  }

  const double letter = GetLetterWidth(size.cx, text);
  const bool fits = FitsIntoDimension(dc, text, length);
  double along = (length - size.cx) / 2, middle = line;
  if (fits && !text.empty()) {
    draw(0, line, along - letter, line);
    draw(length - along + letter, line, length, line);
  } else {
    draw(0, line, length, line);
    using Outside = DimensionStyle::Outside;
    if (style.outside == Outside::BeforeStart) along = -size.cx - 0.5 * size.cy;
    if (style.outside == Outside::AfterEnd) along = length + 0.5 * size.cy;
    if (style.outside == Outside::Beside) middle = line + side * size.cy;
  }

  DrawRotatedText(dc, at(along, middle + GetDirectionUp(dc) * size.cy / 2), angle, text);
}

void DrawArrowLabel(CDC& dc, float direction, CPoint first, CPoint second, std::string_view text, double offset) {
  if (first == second) return;
  if (first.x > second.x || (first.x == second.x && first.y < second.y)) std::swap(first, second);
  const double angle = std::atan2(second.y - first.y, second.x - first.x);
  const CPoint middle = CRect(first, second - first).CenterPoint();
  const CSize size = dc.GetTextExtent(text);
  const double h = size.cy, side = offset > 0 ? 1 : -1, sense = direction < 0 ? -1 : 1;
  const auto at = [&](double x, double y) { return RotatePoint({middle.x + x, middle.y + y}, angle, middle); };

  // Corners relative to the middle of the arrow, in units of the text height.
  static const CSize arrow[] = {{-0.25, -0.75}, {0.25, -0.75}, {0.25, 0.25},  {0.5, 0.25},
                                {0, 0.75},      {-0.5, 0.25},  {-0.25, 0.25}, {-0.25, -0.75}};
  std::vector<CPoint> outline;
  for (const CSize corner : arrow) outline.push_back(at(corner.cx * h, offset + (side + sense * corner.cy) * h));
  dc.Polyline(outline);

  DrawRotatedText(dc, at(-size.cx / 2, offset + (2.5 * side + GetDirectionUp(dc) / 2) * h), angle, text);
}
