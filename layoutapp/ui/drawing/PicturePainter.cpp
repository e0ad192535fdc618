#include "layoutapp/ui/drawing/PicturePainter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <span>

#include "common/ui/Drawing.h"
#include "common/units/QuantityText.h"
#include "platform/core/Text.h"

namespace {

constexpr double TextGap = 6;     // pixels between a text and what it names
constexpr double HandleSize = 3;  // half the width of a handle, in pixels
const CSize AboveLine[] = {{0, -1}}, BeforeLine[] = {{-1, 0}};
constexpr Color Paper = Rgb(255, 255, 255), HatchColour = Rgb(215, 215, 215);

Color GetColour(ItemStyle style) {
  return GetItemColour(style.colour, style.shade);
}

CBrush GetBrush(const ShownShape& shape) {
  const Color colour = shape.item == ShownItem::Roof ? HatchColour : GetColour(shape.style);
  switch (shape.fill) {
    case ShapeFill::None: return {BrushStyle::None};
    case ShapeFill::White: return {BrushStyle::Solid, Paper};
    case ShapeFill::Solid: return {BrushStyle::Solid, colour};
    case ShapeFill::Diagonal: return {BrushStyle::RisingLines, colour};
    case ShapeFill::Crossed: return {BrushStyle::Cross, colour};
    case ShapeFill::DiagonalCrossed: return {BrushStyle::DiagonalCross, colour};
    case ShapeFill::Horizontal: return {BrushStyle::Horizontal, colour};
    case ShapeFill::Vertical: return {BrushStyle::Vertical, colour};
  }
  return {};
}

CPen GetPen(const ShownShape& shape) {
  static constexpr PenStyle Styles[] = {PenStyle::Solid, PenStyle::Solid, PenStyle::Dash, PenStyle::Dot};
  return {.style = Styles[static_cast<int>(shape.line)],
          .width = shape.line == ShapeLine::Bold ? 2.0 : 1.0,
          .color = GetColour(shape.style)};
}

TextSide GetOpposite(TextSide side) {
  switch (side) {
    case TextSide::Above: return TextSide::Below;
    case TextSide::Below: return TextSide::Above;
    case TextSide::Left: return TextSide::Right;
    case TextSide::Right: return TextSide::Left;
    default: return side;
  }
}

CRect PlaceText(CPoint anchor, CSize size, TextSide side) {
  const double dx = side == TextSide::Left ? -1 : side == TextSide::Right ? 1 : 0;
  const double dy = side == TextSide::Above ? -1 : side == TextSide::Below ? 1 : 0;
  const CPoint centre(anchor.x + dx * (size.cx / 2 + TextGap), anchor.y + dy * (size.cy / 2 + TextGap));
  return {CPoint(centre.x - size.cx / 2, centre.y - size.cy / 2), size};
}

// Returns the direction in which a text moves if there is no room for it: away from the object that it names. A
// horizontal text at the left or right of the object moves up.
CSize GetRowStep(TextSide side, bool upwards) {
  if (side == TextSide::Above || (!upwards && (side == TextSide::Left || side == TextSide::Right))) return {0, -1};
  return side == TextSide::Left ? CSize(-1, 0) : side == TextSide::Right ? CSize(1, 0) : CSize(0, 1);
}

CRect GetBounds(const std::vector<CPoint>& points) {
  const auto [left, right] = std::ranges::minmax(points, {}, &CPoint::x);
  const auto [top, bottom] = std::ranges::minmax(points, {}, &CPoint::y);
  return {left.x, top.y, right.x, bottom.y};
}

}  // namespace

PicturePainter::PicturePainter(CDC& dc, const ModelWindow& window)
    : dc_(dc), window_(window), labels_(dc, window.visible), font_(dc.GetFont()), line_(dc.GetTextMetrics().height) {}

CPoint PicturePainter::ToPixel(const WPoint& point, ShownOffset offset) const {
  return window_.ToPixel(point) + CSize(offset.across * line_, -offset.up * line_);
}

std::vector<CPoint> PicturePainter::ToPixels(const std::vector<WPoint>& points) const {
  std::vector<CPoint> pixels;
  pixels.reserve(points.size());
  for (const WPoint& point : points) pixels.push_back(window_.ToPixel(point));
  return pixels;
}

bool PicturePainter::IsInSight(const std::vector<CPoint>& points) const {
  const CRect& area = window_.visible;
  const auto beyond = [&](auto test) { return std::ranges::all_of(points, test); };
  return !points.empty() && !beyond([&](CPoint p) { return p.x < area.left; }) &&
         !beyond([&](CPoint p) { return p.x > area.right; }) && !beyond([&](CPoint p) { return p.y < area.top; }) &&
         !beyond([&](CPoint p) { return p.y > area.bottom; });
}

void PicturePainter::DrawGrid(float step) {
  constexpr double LeastPixels = 4;
  if (step <= 0 || window_.ToPixels(step) < LeastPixels) return;
  dc_.SetPen({.style = PenStyle::Dash, .color = GetItemColour(ItemColour::Grey, Shade::Light)});
  const CRect& area = window_.visible;
  const WPoint low = window_.ToModel({area.left, area.bottom}), high = window_.ToModel({area.right, area.top});
  const auto draw = [&](int axis, bool upright) {
    const double first = std::ceil(low[axis] / step), count = (high[axis] - low[axis]) / step;
    for (int line = 0; line <= count; ++line) {  // far from the origin, adding a step may not change the position
      const float at = static_cast<float>((first + line) * step);
      if (at > high[axis]) break;
      WPoint point;
      point[axis] = at;
      const CPoint pixel = window_.ToPixel(point);
      dc_.MoveTo(upright ? CPoint(pixel.x, area.top) : CPoint(area.left, pixel.y));
      dc_.LineTo(upright ? CPoint(pixel.x, area.bottom) : CPoint(area.right, pixel.y));
      // Printed drawings have no rulers, so positions are written at the grid lines.
      if (dc_.IsPrinting())
        labels_.DrawLabel({FormatLength(at, {.label = true})},
                          upright ? CPoint(pixel.x, area.bottom) : CPoint(area.right, pixel.y),
                          upright ? AboveLine : BeforeLine, GetItemColour(ItemColour::Grey, Shade::Dark));
    }
  };
  draw(window_.axes.across, true);
  draw(window_.axes.up, false);
}

void PicturePainter::DrawShape(const ShownShape& shape) {
  const std::vector<CPoint> points = ToPixels(shape.points);
  if (!IsInSight(points)) return;
  dc_.SetPen(GetPen(shape));
  if (!shape.closed) return dc_.Polyline(points);
  dc_.SetBrush(GetBrush(shape));
  dc_.Polygon(points);
}

// --- symbols ---

double PicturePainter::GetSymbolBase(SymbolSize size) const {
  static constexpr double Factors[] = {0.5, 0.75, 1, 1.5, 2.25};
  constexpr double Least = 9.6;  // least size of a symbol in pixels: a tenth of an inch
  return std::max(line_ * Factors[static_cast<int>(size)], Least);
}

void PicturePainter::DrawArrow(const ShownArrow& arrow) {
  const CPoint from = ToPixel(arrow.from, arrow.offsetFrom), to = ToPixel(arrow.to, arrow.offsetTo);
  if (!IsInSight({from, to})) return;
  const Color colour = GetColour(arrow.style);
  dc_.SetPen({.width = arrow.heavy ? 2.0 : 1.0, .color = colour});
  dc_.SetBrush({BrushStyle::Solid, colour});
  dc_.MoveTo(from);
  dc_.LineTo(to);
  DrawArrowHead(to, from, arrow.headTo, arrow.size);
  DrawArrowHead(from, to, arrow.headFrom, arrow.size);
  if (!arrow.heavy && arrow.headFrom != ArrowHead::Dot && arrow.headFrom != ArrowHead::Plate) return;
  // The area of the arrow, which is reserved so that texts don't cover it.
  CRect area(CPoint(std::min(from.x, to.x), std::min(from.y, to.y)),
             CSize(std::abs(to.x - from.x), std::abs(to.y - from.y)));
  area.DeflateRect(-4, -4);
  labels_.Reserve(area);
}

void PicturePainter::DrawArrowHead(CPoint tip, CPoint from, ArrowHead head, SymbolSize size) {
  const double base = GetSymbolBase(size);
  const double length = 0.6 * base, half = 0.17 * base;
  if (head == ArrowHead::None) return;
  if (head == ArrowHead::Dot) {
    const double radius = 0.25 * base;
    return dc_.Ellipse({tip.x - radius, tip.y - radius, tip.x + radius, tip.y + radius});
  }
  if (head == ArrowHead::Corner) {
    const CPoint corner(tip.x - length / 3, tip.y + length / 3);
    return dc_.Polygon({corner, corner + CSize(length, 0), corner + CSize(0, -length)});
  }
  if (head == ArrowHead::Square)
    return dc_.Rectangle({tip.x - length / 2, tip.y - length / 2, tip.x + length / 2, tip.y + length / 2});
  const CSize back = from - tip;
  const double distance = std::hypot(back.cx, back.cy);
  if (distance == 0) return;
  const CSize along(back.cx / distance, back.cy / distance), aside(-along.cy, along.cx);
  const auto at = [&](double behind, double beside) {
    return tip + CSize(behind * along.cx + beside * aside.cx, behind * along.cy + beside * aside.cy);
  };
  switch (head) {
    case ArrowHead::Left: return dc_.Polygon({tip, at(length, half), at(length, 0)});
    case ArrowHead::Right: return dc_.Polygon({tip, at(length, -half), at(length, 0)});
    case ArrowHead::Plate: {
      const double mark = 0.45 * base, width = 1.7 * half;
      dc_.MoveTo(tip);
      dc_.LineTo(at(mark, 0));
      return dc_.Polygon({at(mark, width), at(mark, -width), at(mark * 4 / 3, -width), at(mark * 4 / 3, width)});
    }
    default: return dc_.Polygon({tip, at(length, half), at(length, -half)});
  }
}

void PicturePainter::DrawMarker(const ShownMarker& marker) {
  const CPoint centre = ToPixel(marker.at, marker.offset);
  if (!IsInSight({centre})) return;
  const double base = GetSymbolBase(SymbolSize::Normal), arm = 0.35 * base, radius = arm * std::sqrt(2);
  const Color colour = GetColour(marker.style);
  dc_.SetPen({.width = 1, .color = colour});
  dc_.SetBrush({BrushStyle::None});
  dc_.Ellipse({centre.x - radius, centre.y - radius, centre.x + radius, centre.y + radius});
  if (!marker.crossed) {
    const double dot = 0.15 * base;
    dc_.SetBrush({BrushStyle::Solid, colour});
    return dc_.Ellipse({centre.x - dot, centre.y - dot, centre.x + dot, centre.y + dot});
  }
  for (const double side : {-arm, arm}) {
    dc_.MoveTo(centre + CSize(-side, -arm));
    dc_.LineTo(centre + CSize(side, arm));
  }
}

// Draws a dimension, and reserves the place of its text, so that other texts avoid it. If there is no room for a
// dimension with `yields`, draws nothing and returns false. `rows`: moves the dimension further away.
bool PicturePainter::DrawDimension(const ShownDimension& dimension, double rows) {
  CPoint from = window_.ToPixel(dimension.from), to = window_.ToPixel(dimension.to);
  const CSize size = dc_.GetTextExtent(dimension.text);
  const bool upright = std::abs(to.y - from.y) > std::abs(to.x - from.x);
  const double away = dimension.away * line_, length = std::abs(upright ? to.y - from.y : to.x - from.x);
  const double moved = std::copysign(rows * line_, away);
  for (CPoint* end : {&from, &to}) *end = *end + (upright ? CSize(moved, 0) : CSize(0, moved));
  const bool fits = FitsIntoDimension(dc_, dimension.text, length);  // false: the text stands beyond the dimension line
  // Returns an area of the size `room`. Its centre is `beyond` text rows further away than the dimension line.
  const auto getArea = [&](double beyond, CSize room) {
    const double aside = away + std::copysign(beyond, away) * size.cy;
    if (upright) std::swap(room.cx, room.cy);
    const CPoint middle((from.x + to.x) / 2 + (upright ? aside : 0), (from.y + to.y) / 2 + (upright ? 0 : aside));
    return CRect(middle - CSize(room.cx / 2, room.cy / 2), room);
  };
  CRect text = getArea(fits ? 0.5 : 1.5, size);
  if (dimension.yields) {
    // The reserved area is smaller than the dimension by so many pixels at its ends and edges, so that another
    // dimension can begin where this one ends.
    constexpr double End = 4, Edge = 2;
    CRect line = getArea(0.5, {std::max(length - 2 * End, 1.0), size.cy});
    for (CRect* area : {&text, &line}) area->DeflateRect(Edge, Edge);
    if (!labels_.Reserve(std::array{text, line})) return false;
  } else {
    labels_.Reserve(text);
  }
  dc_.SetPen({.color = GetColour(dimension.style)});
  dc_.SetTextColor(GetColour(dimension.style));
  ::DrawDimension(dc_, from, to, dimension.text, {.offset = away});
  return true;
}

void PicturePainter::DrawDimension(const ShownDimension& dimension) {
  if (!IsInSight({window_.ToPixel(dimension.from), window_.ToPixel(dimension.to)})) return;
  constexpr int MostRows = 2;  // further away, the dimension would seem to belong to another opening
  for (int rows = 0; !DrawDimension(dimension, rows) && rows < MostRows;) ++rows;
}

// True if the text is at least as near to its own wall as to each parallel wall beside it. Otherwise the reader would
// take it for the name of another wall.
bool PicturePainter::IsBesideOwnWall(const ShownText& text, const CRect& area) const {
  const auto isBeside = [&](const CRect& wall) {
    return text.upwards ? wall.Height() > wall.Width() && wall.top < area.bottom && wall.bottom > area.top
                        : wall.Width() > wall.Height() && wall.left < area.right && wall.right > area.left;
  };
  const auto getDistance = [&](const CRect& wall) {
    const CPoint from = wall.CenterPoint(), to = area.CenterPoint();
    return std::abs(text.upwards ? to.x - from.x : to.y - from.y);
  };
  constexpr double samePlace = 1;  // pixels: a wall of another level stands in the same place
  double own = 0, other = std::numeric_limits<double>::max();
  for (const auto& [index, wall] : walls_) {
    if (index == text.index)
      own = getDistance(wall);
    else if (isBeside(wall))
      other = std::min(other, getDistance(wall));
  }
  return own <= other + samePlace;
}

// Draws a text next to the object that it names, a little further away, or on its other
// side. A text that finds no room is left out.
void PicturePainter::DrawText(const ShownText& text) {
  const CPoint anchor = ToPixel(text.anchor, text.offset);
  if (!IsInSight({anchor})) return;
  CFont font = font_;
  if (text.bold) font.weight = 700;
  dc_.SetFont(font);
  CSize size = MeasureLines(text.text);
  if (text.upwards) std::swap(size.cx, size.cy);
  const auto place = [&](TextSide side, double rows) {
    const CSize step = GetRowStep(side, text.upwards);
    return PlaceText(anchor + CSize(step.cx * rows * line_, step.cy * rows * line_), size, side);
  };
  const auto getInk = [&](CRect area) {
    area.DeflateRect(text.upwards ? 2 : 0, text.upwards ? 0 : 2);
    return area;
  };
  const auto write = [&](const CRect& area) {
    if (text.namesWall && !IsBesideOwnWall(text, area)) return false;
    const double space = line_ / 6;  // space between two texts in a row, which would otherwise read as one
    CRect room = getInk(area);
    room.InflateRect(text.upwards ? 0 : space, text.upwards ? space : 0);
    if (!labels_.Reserve(room)) return false;
    WriteText(text, font, area, getInk(area));
    return true;
  };
  if (text.side == TextSide::Centre) {
    for (const double lower : {0, 1, -1, 2, -2})
      if (write(place(text.side, lower))) return;
  } else {
    struct Place {
      bool opposite;
      double rows;
    };
    static constexpr Place Anywhere[] = {{false, 0}, {false, 1}, {true, 0}, {true, 1}, {false, 2}},
                           OnOneSide[] = {{false, 0}, {false, 1}, {false, 2}, {false, 3}};
    static constexpr Place Further[] = {{false, 0.5}, {true, 0.5}, {false, 1.5}, {true, 1.5},
                                        {true, 2},    {false, 3},  {true, 3}};
    const auto writeAt = [&](const Place& where) {
      return write(place(where.opposite ? GetOpposite(text.side) : text.side, where.rows));
    };
    if (std::ranges::any_of(text.keepsSide ? std::span<const Place>(OnOneSide) : Anywhere, writeAt)) return;
    if (text.needed && !text.keepsSide && std::ranges::any_of(Further, writeAt)) return;
  }
  const bool ofLoad = text.item == ShownItem::Load;
  if (!text.needed) {
    isComplete_ &= !ofLoad;
    return;
  }
  for (const double rows : {3, 4, 5, 6})  // rows to move the text by: enough to get past another text of several lines
    if (text.side != TextSide::Centre && write(place(text.side, rows))) return;
  const bool isStacked = text.side == TextSide::Above || text.side == TextSide::Below;
  for (const double aside : {0.5, -0.5, 1.0, -1.0})
    for (const TextSide side : {text.side, GetOpposite(text.side)}) {
      CRect area = place(side, 0);
      area.OffsetRect(isStacked ? aside * size.cx : 0, isStacked ? 0 : aside * size.cy);
      if (write(area)) return;
    }
  if (ofLoad)  // not written at all, since a partly covered number would be misread
    isComplete_ = false;
  else
    WriteText(text, font, place(text.side, 0), getInk(place(text.side, 0)));
}

CSize PicturePainter::MeasureLines(const std::string& text) const {
  CSize size;
  for (const std::string& line : Split(text, '\n')) {
    size.cx = std::max(size.cx, dc_.GetTextExtent(line).cx);
    size.cy += line_;
  }
  return size;
}

void PicturePainter::WriteText(const ShownText& text, CFont font, const CRect& area, const CRect& ink) {
  dc_.FillRect(ink, Paper);
  dc_.SetTextColor(GetColour(text.style));
  dc_.SetTextAlign(AlignX::Left, AlignY::Top);
  if (text.upwards) font.rotation = 90;
  dc_.SetFont(font);
  if (text.upwards) return dc_.TextOut(area.left, area.bottom, text.text);
  double y = area.top;
  for (const std::string& line : Split(text.text, '\n')) {
    dc_.TextOut(area.left + (area.Width() - dc_.GetTextExtent(line).cx) / 2, y, line);
    y += line_;
  }
}

void PicturePainter::DrawPicture(const ShownPicture& picture) {
  walls_.clear();
  for (const ShownShape& shape : picture.shapes) {
    DrawShape(shape);
    if (shape.item == ShownItem::Wall && shape.index >= 0 && !shape.points.empty())
      walls_.emplace_back(shape.index, GetBounds(ToPixels(shape.points)));
  }
  for (const ShownArrow& arrow : picture.arrows) DrawArrow(arrow);
  for (const ShownMarker& marker : picture.markers) DrawMarker(marker);
  const auto drawDimensions = [&](bool yielding) {
    for (const ShownDimension& dimension : picture.dimensions)
      if (dimension.yields == yielding) DrawDimension(dimension);
  };
  drawDimensions(false);
  // An elevation begins with the texts of loads. Finds the first text after them.
  const auto others =
      std::ranges::find_if(picture.texts, [](const ShownText& text) { return text.item != ShownItem::Load; });
  std::for_each(picture.texts.begin(), others, [&](const ShownText& text) { DrawText(text); });
  dc_.SetFont(font_);
  drawDimensions(true);
  std::for_each(others, picture.texts.end(), [&](const ShownText& text) { DrawText(text); });
  dc_.SetFont(font_);
}

void PicturePainter::DrawPreview(const PlanPreview& preview) {
  const Color colour = GetItemColour(preview.allowed ? ItemColour::Black : ItemColour::Red);
  dc_.SetPen({.style = preview.allowed ? PenStyle::Solid : PenStyle::Dash, .width = 2, .color = colour});
  dc_.SetBrush({BrushStyle::None});
  for (const std::vector<WPoint>& outline : preview.outlines) dc_.Polygon(ToPixels(outline));
  if (preview.text.empty()) return;
  const CSize size = dc_.GetTextExtent(preview.text);
  const CRect area = PlaceText(window_.ToPixel(preview.textAt), size, TextSide::Above);
  dc_.FillRect({area.left - 2, area.top, area.right + 2, area.bottom}, Paper);
  dc_.SetTextColor(colour);
  dc_.SetTextAlign(AlignX::Left, AlignY::Top);
  dc_.TextOut(area.left, area.top, preview.text);
}

void PicturePainter::DrawHandles(const WPoint& low, const WPoint& high, double distance) {
  const CPoint lowest = window_.ToPixel(low), highest = window_.ToPixel(high);  // y grows downwards
  const CPoint from(lowest.x - distance, lowest.y + distance), to(highest.x + distance, highest.y - distance);
  const CPoint middle((from.x + to.x) / 2, (from.y + to.y) / 2);
  for (const double x : {from.x, middle.x, to.x})
    for (const double y : {from.y, middle.y, to.y})
      if (x != middle.x || y != middle.y)
        dc_.FillRect({x - HandleSize, y - HandleSize, x + HandleSize + 1, y + HandleSize + 1},
                     GetItemColour(ItemColour::Orange));
}
