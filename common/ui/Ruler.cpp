#include "common/ui/Ruler.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Text.h"

namespace {

// Returns the number of decimals that multiples of this step need.
int DecimalsOf(double step) {
  int decimals = 0;
  for (double scaled = std::fabs(step); decimals < 4 && std::fabs(scaled - std::round(scaled)) > 1e-6; scaled *= 10)
    ++decimals;
  return decimals;
}

}  // namespace

bool MRuler::SetScale(RulerScale scale) {
  if (scale.subdivisions.empty() || scale.subdivisions.front() <= 0) return false;
  if (std::ranges::adjacent_find(scale.subdivisions, std::greater_equal()) != scale.subdivisions.end()) return false;
  if (scale.step == 0 || scale.start == scale.end || !std::isfinite((scale.end - scale.start) / scale.step))
    return false;
  scale.step = std::fabs(scale.step);
  scale_ = std::move(scale);
  unit_.reset();
  Invalidate();
  return true;
}

void MRuler::SetUnit(Unit unit, double origin) {
  unit_ = std::move(unit);
  origin_ = origin;
  Invalidate();
}
void MRuler::SetInches(double origin) {
  SetUnit({1, {1, 2, 4, 8}}, origin);
}
void MRuler::Scroll(double pixels) {
  if (pixels == 0) return;
  origin_ += pixels;
  Invalidate();
}

void MRuler::SetColours(const Colours& colours) {
  colours_ = colours;
  Invalidate();
}

void MRuler::SetFont(const CFont& font) {
  font_ = font;
  Invalidate();
}

bool MRuler::MoveMarker(CPoint screenPoint) {
  const CPoint point = ScreenToClient(screenPoint);
  const CRect own = GetClientRect();
  const double along = vertical_ ? point.y : point.x, across = vertical_ ? point.x : point.y;
  const double length = vertical_ ? own.Height() : own.Width(), breadth = vertical_ ? own.Width() : own.Height();
  CRect view = own;
  if (const CWnd* parent = GetParent()) {
    view = parent->GetClientRect();
    const CPoint corner = ScreenToClient(parent->ClientToScreen(view.TopLeft()));
    view = CRect(corner, view.Size());
  }
  const bool beside = viewAfter_ ? across >= breadth && across < (vertical_ ? view.right : view.bottom)
                                 : across < 0 && across >= (vertical_ ? view.left : view.top);
  std::optional<double> marker;
  if (beside && along >= 0 && along < length) marker = along;
  if (marker != marker_) Invalidate();
  marker_ = marker;
  return marker.has_value();
}

RulerScale MRuler::CurrentScale(double length, double dpi) const {
  if (!unit_) return scale_;
  const double pixels = dpi / unit_->perInch;
  return {-origin_ / pixels, (length - origin_) / pixels, 1, unit_->subdivisions};
}

void MRuler::Draw(CDC& dc, CSize size) const {
  const CSavedDC saved(dc);
  const double length = vertical_ ? size.cy : size.cx, breadth = vertical_ ? size.cx : size.cy;
  dc.FillRect({CPoint(0, 0), size}, colours_.background);
  dc.SetFont(font_);
  dc.SetTextColor(colours_.text);
  dc.SetPen({.color = colours_.ticks});
  const double edge = viewAfter_ ? breadth - 1 : 0;
  dc.MoveTo(vertical_ ? CPoint(edge, 0) : CPoint(0, edge));
  dc.LineTo(vertical_ ? CPoint(edge, length) : CPoint(length, edge));
  DrawTicks(dc, CurrentScale(length, dc.GetDpi()), length, breadth);
  if (!marker_) return;
  dc.SetPen({.color = colours_.marker});
  dc.MoveTo(vertical_ ? CPoint(0, *marker_) : CPoint(*marker_, 0));
  dc.LineTo(vertical_ ? CPoint(breadth, *marker_) : CPoint(*marker_, breadth));
}

void MRuler::DrawTicks(CDC& dc, const RulerScale& scale, double length, double breadth) const {
  constexpr double shortest = 3;
  const int whole = scale.subdivisions.back(), smallest = scale.subdivisions.front();
  const double perTick = scale.step / whole, pixels = length / (scale.end - scale.start) * perTick;
  const double textHeight = dc.GetTextMetrics().height;
  const double longest = std::max({breadth / 2, shortest * 2, breadth - textHeight});
  const int decimals = DecimalsOf(scale.step);

  // Labels that would overlap are left out, and so are ticks closer than two pixels.
  const double widest = vertical_ ? textHeight
                                  : 1.2 * std::max(dc.GetTextExtent(Format("%.*f", decimals, scale.start)).cx,
                                                   dc.GetTextExtent(Format("%.*f", decimals, scale.end)).cx);
  const double labelDistance = std::fabs(pixels) * whole;
  const int64_t labelEvery =
      std::max<int64_t>(1, int64_t(std::ceil(std::min(widest / std::max(labelDistance, 1e-9), 1e9))));
  int64_t tickEvery = labelEvery * whole;
  for (const int value : {whole, smallest})
    if (std::fabs(pixels) * value >= 2) tickEvery = value;

  const double from = std::min(scale.start, scale.end) / perTick, to = std::max(scale.start, scale.end) / perTick;
  constexpr double farthest = 1e15;  // above this, a double can't distinguish two ticks
  if (!(std::max(std::fabs(from), std::fabs(to)) < farthest)) return;
  for (int64_t tick = int64_t(std::ceil(from / double(tickEvery) - 1e-6)) * tickEvery; double(tick) <= to + 1e-6;
       tick += tickEvery) {
    const double at = (double(tick) - scale.start / perTick) * pixels;
    const auto largest = std::ranges::find_if(scale.subdivisions.rbegin(), scale.subdivisions.rend(),
                                              [&](int value) { return tick % value == 0; });
    const double part = largest == scale.subdivisions.rend() ? 0 : double(*largest) / whole;
    const double reach = std::max(shortest, longest * part);
    const double foot = viewAfter_ ? breadth : 0, tip = viewAfter_ ? breadth - reach : reach;
    dc.MoveTo(vertical_ ? CPoint(foot, at) : CPoint(at, foot));
    dc.LineTo(vertical_ ? CPoint(tip, at) : CPoint(at, tip));

    if (tick % whole != 0 || (tick / whole) % labelEvery != 0) continue;
    const std::string label = Format("%.*f", decimals, double(tick) * perTick + 0.0);
    if (vertical_) {
      dc.SetTextAlign(AlignX::Center, AlignY::Top);
      dc.TextOut(breadth / 2, at, label);
    } else {  // left of its tick, on the side away from the drawing
      dc.SetTextAlign(AlignX::Right, viewAfter_ ? AlignY::Top : AlignY::Bottom);
      dc.TextOut(at - 2, viewAfter_ ? 0 : breadth, label);
    }
  }
}
