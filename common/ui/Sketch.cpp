#include "common/ui/Sketch.h"

#include <cmath>
#include <numbers>

#include "common/ui/Drawing.h"
#include "platform/core/Text.h"

namespace {

constexpr double SmallestPoints = 5, ScreenDpi = 96;
constexpr double LabelClearance = 0.2;  // space before and behind a text, in heights of a line
constexpr Color DimensionColour = Rgb(90, 90, 90);

// Returns the offset from the anchor to the upper left corner of a label, in fractions of the label's size.
CSize CornerOf(LabelSide side) {
  static const CSize corners[] = {{-0.5, 0.5}, {-0.5, 1}, {-0.5, 0}, {-1, 0.5}, {0, 0.5},
                                  {-1, 1},     {0, 1},    {-1, 0},   {0, 0}};
  return corners[static_cast<int>(side)];
}

// True if all of `b` lies on the outer side of one edge of `a`, so that the two don't overlap.
bool Separates(const std::array<CPoint, 4>& a, const std::array<CPoint, 4>& b) {
  for (size_t i = 0; i < a.size(); ++i) {
    const CSize edge = a[(i + 1) % a.size()] - a[i];
    const auto outside = [&](CPoint p) { return edge.cx * (p.y - a[i].y) - edge.cy * (p.x - a[i].x) >= -1e-6; };
    if (std::ranges::all_of(b, outside)) return true;
  }
  return false;
}

double LengthOf(CSize size) {
  return std::hypot(size.cx, size.cy);
}

}  // namespace

Color BlendColours(Color from, Color to, double share) {
  const auto channel = [&](int shift) {
    return static_cast<int>(std::lerp(double(from >> shift & 0xff), double(to >> shift & 0xff), share));
  };
  return Rgb(channel(16), channel(8), channel(0));
}

Sketch::Sketch(CDC& dc, const CRect& area, double points, CSize leastLines)
    : dc_(&dc),
      area_(area),
      yDown_(dc.LPtoDP(CPoint(0, 1)).y > dc.LPtoDP(CPoint(0, 0)).y),
      points_(std::max(points, SmallestPoints)),
      pixel_(dc.DPtoLP(CSize(dc.GetDpi() / ScreenDpi, 0)).cx) {
  area_.NormalizeRect();
  bounds_ = GetPage();
  line_ = Measure("0").cy;
  double share = 1;
  if (leastLines.cx > 0) share = std::min(share, area_.Width() / (leastLines.cx * line_));
  if (leastLines.cy > 0) share = std::min(share, area_.Height() / (leastLines.cy * line_));
  if (share >= 1) return;
  points_ = std::max(SmallestPoints, std::floor(points_ * share * 2) / 2);
  line_ = Measure("0").cy;
}

CPen Sketch::Pen(Color colour, double pixels, PenStyle style) const {
  return {style, pixels <= 1 ? 0 : pixels * pixel_ * (IsPrinting() ? 0.7 : 1), colour};
}

void Sketch::AddLine(std::vector<CPoint> points, const CPen& pen) {
  if (points.size() > 1) shapes_.push_back({.kind = DrawnItem::Kind::Line, .points = std::move(points), .pen = pen});
}

void Sketch::AddPolygon(std::vector<CPoint> corners, const CPen& pen, const CBrush& brush) {
  shapes_.push_back({.kind = DrawnItem::Kind::Polygon, .points = std::move(corners), .pen = pen, .brush = brush});
}

void Sketch::AddBox(const SketchBox& box, const CPen& pen, const CBrush& brush) {
  AddPolygon({{box.left, box.bottom}, {box.left, box.top}, {box.right, box.top}, {box.right, box.bottom}}, pen, brush);
}

void Sketch::AddEllipse(CPoint centre, CSize radii, const CPen& pen, const CBrush& brush) {
  shapes_.push_back(
      {.kind = DrawnItem::Kind::Ellipse, .points = {centre - radii, centre + radii}, .pen = pen, .brush = brush});
}

void Sketch::AddDot(CPoint centre, double radius, Color colour) {
  AddEllipse(centre, {radius, radius}, Pen(colour), {BrushStyle::Solid, colour});
}

void Sketch::FillArrowHead(CPoint from, CPoint tip, Color colour, double size) {
  const double length = LengthOf(from - tip);
  if (length <= 0) return;
  const CSize back = (from - tip) * (size * 0.55 * line_ / length), side = CSize(-back.cy, back.cx) * 0.36;
  AddPolygon({tip, tip + back + side, tip + back - side}, {PenStyle::None}, {BrushStyle::Solid, colour});
}

void Sketch::AddArrow(CPoint tail, CPoint tip, Color colour, double pixels) {
  const double length = LengthOf(tail - tip);
  if (length <= 0) return;
  const double size = std::min(0.8 + 0.2 * pixels, length / (0.55 * line_));
  AddLine({tail, tip + (tail - tip) * (size * 0.4 * line_ / length)}, Pen(colour, pixels));
  FillArrowHead(tail, tip, colour, size);
}

void Sketch::AddDimension(CPoint first, CPoint second, CSize offset, const std::string& text) {
  if (first.x > second.x || (first.x == second.x && first.y > second.y)) std::swap(first, second);
  const double length = LengthOf(second - first), away = LengthOf(offset);
  if (length <= 0 || away <= 0) return;
  const CPen pen = Pen(DimensionColour);
  const CSize along = (second - first) * (1 / length), out = offset * (0.25 * line_ / away);
  const CSize stroke = CSize(along.cx - along.cy, along.cy + along.cx) * (0.18 * line_);
  for (const CPoint end : {first, second}) {
    AddLine({end + out, end + offset + out}, pen);
    AddLine({end + offset - stroke, end + offset + stroke}, Pen(0));
  }
  const CPoint middle = first + offset + along * (length / 2);
  const LabelStyle style{.rotation = std::atan2(along.cy, along.cx) * 180 / std::numbers::pi};
  const double gap = Measure(text).cx / 2 + 0.3 * line_;
  if (2 * gap + 0.6 * line_ < length && PlaceLabel(middle, text, {LabelSide::Centre}, style)) {
    AddLine({first + offset, middle - along * gap}, pen);
    AddLine({middle + along * gap, second + offset}, pen);
  } else {
    AddLine({first + offset, second + offset}, pen);
    // The text is longer than the line, so it goes above or below: first on the
    // side that is away from the measured points.
    const bool above = offset.cy * along.cx >= offset.cx * along.cy;
    PlaceLabel(middle, text, {above ? LabelSide::Above : LabelSide::Below, above ? LabelSide::Below : LabelSide::Above},
               style);
  }
}

CFont Sketch::FontOf(const LabelStyle& style) const {
  CFont font = GetFontDescription(style.font, points_ * style.scale);
  font.weight = style.bold ? 700 : 400;
  font.italic = style.italic;
  font.rotation = style.rotation;
  return font;
}

CSize Sketch::Measure(std::string_view text, const LabelStyle& style) const {
  const CFont before = dc_->SetFont(FontOf(style));
  const CSize size = dc_->GetTextExtent(text);
  dc_->SetFont(before);
  return size;
}

std::vector<std::string> Sketch::Wrap(const std::string& text, double width, const LabelStyle& style) const {
  std::vector<std::string> lines;
  for (std::string rest : Split(text, '\n')) {
    while (!rest.empty()) {
      size_t end = rest.size();
      while (Measure(std::string_view(rest).substr(0, end), style).cx > width) {
        const size_t blank = rest.rfind(' ', end - 1);
        if (blank == std::string::npos || blank == 0) break;
        end = blank;
      }
      lines.push_back(rest.substr(0, end));
      rest = Trim(rest.substr(end));
    }
  }
  return lines;
}

bool Sketch::MoveIntoBounds(Outline& outline) const {
  const auto [left, right] = std::ranges::minmax(outline, {}, &CPoint::x);
  const auto [low, high] = std::ranges::minmax(outline, {}, &CPoint::y);
  if (right.x - left.x > bounds_.Width() || low.y < bounds_.bottom - 1e-6 || high.y > bounds_.top + 1e-6) return false;
  const double shift = std::max(0.0, bounds_.left - left.x) - std::max(0.0, right.x - bounds_.right);
  for (CPoint& corner : outline) corner.x += shift;
  return true;
}

bool Sketch::PlaceLabel(CPoint anchor, const std::string& text, std::initializer_list<LabelSide> sides,
                        const LabelStyle& style) {
  if (text.empty()) return false;
  const double clearance = LabelClearance * line_, angle = style.rotation * std::numbers::pi / 180;
  CSize size = Measure(text, style);
  size.cx += 2 * clearance;
  for (const LabelSide side : sides) {
    const CPoint corner = anchor + CSize(CornerOf(side).cx * size.cx, CornerOf(side).cy * size.cy);
    Outline outline{corner, corner + CSize(size.cx, 0), corner + CSize(size.cx, -size.cy), corner - CSize(0, size.cy)};
    for (CPoint& point : outline) point = RotatePoint(point, angle, anchor);
    const auto collides = [&](const Outline& other) {
      return !Separates(outline, other) && !Separates(other, outline);
    };
    if (!MoveIntoBounds(outline) || std::ranges::any_of(taken_, collides)) continue;
    taken_.push_back(outline);
    if (style.backed) AddPolygon({outline.begin(), outline.end()}, {PenStyle::None}, {BrushStyle::Solid});
    DrawnItem& label = labels_.emplace_back();
    label.kind = DrawnItem::Kind::Text;
    label.points = {outline[0] + CSize(std::cos(angle), std::sin(angle)) * clearance};
    label.text = text;
    label.font = FontOf(style);
    label.textColor = style.colour;
    return true;
  }
  return false;
}

void Sketch::Paint(CDC& dc) const {
  const CSavedDC saved(dc);
  const auto place = [&](CPoint p) { return CPoint(area_.left + p.x, yDown_ ? area_.bottom - p.y : area_.top + p.y); };
  dc.SetOpaque(false);
  for (const DrawnItem& shape : shapes_) {
    std::vector<CPoint> points = shape.points;
    for (CPoint& point : points) point = place(point);
    dc.SetPen(shape.pen);
    dc.SetBrush(shape.brush);
    if (shape.kind == DrawnItem::Kind::Line)
      dc.Polyline(points);
    else if (shape.kind == DrawnItem::Kind::Polygon)
      dc.Polygon(points);
    else
      dc.Ellipse({points[0], points[1] - points[0]});
  }
  dc.SetTextAlign(AlignX::Left, AlignY::Top);
  for (const DrawnItem& label : labels_) {
    dc.SetFont(label.font);
    dc.SetTextColor(label.textColor);
    dc.TextOut(place(label.points.front()), label.text);
  }
}
