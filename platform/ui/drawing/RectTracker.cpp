#include "platform/ui/RectTracker.h"

#include <cmath>

namespace {

constexpr double handle = 8;  // size of a handle in pixels; handles lie just outside the rectangle
constexpr double smallest = 4;

// A handle, and the edges that it moves. -1: the left or upper edge; 1: the right or lower edge; 0: none.
struct Handle {
  CRectTracker::Hit hit;
  int x, y;
  CursorShape cursor;
};
using Hit = CRectTracker::Hit;
constexpr Handle handles[] = {
    {Hit::TopLeft, -1, -1, CursorShape::SizeFalling},   {Hit::TopRight, 1, -1, CursorShape::SizeRising},
    {Hit::BottomRight, 1, 1, CursorShape::SizeFalling}, {Hit::BottomLeft, -1, 1, CursorShape::SizeRising},
    {Hit::Top, 0, -1, CursorShape::SizeVertical},       {Hit::Right, 1, 0, CursorShape::SizeHorizontal},
    {Hit::Bottom, 0, 1, CursorShape::SizeVertical},     {Hit::Left, -1, 0, CursorShape::SizeHorizontal}};

CRect HandleArea(const CRect& rect, const Handle& at) {
  const CPoint center = rect.CenterPoint();
  const double x = center.x + at.x * (rect.Width() + handle) / 2, y = center.y + at.y * (rect.Height() + handle) / 2;
  return {x - handle / 2, y - handle / 2, x + handle / 2, y + handle / 2};
}

}  // namespace

void CRectTracker::Draw(CDC& dc) const {
  const CSavedDC saved(dc);
  dc.SetMapMode(MapMode::Text);
  dc.SetWindowOrg({});
  dc.SetViewportOrg({});
  CRect shown = rect;
  shown.NormalizeRect();
  const Color color = Rgb(31, 111, 178);
  dc.SetPen({.style = PenStyle::Dash, .color = color});
  dc.SetBrush({BrushStyle::None});
  dc.Rectangle(shown);
  for (const Handle& each : handles) dc.FillRect(HandleArea(shown, each), color);
}

CRectTracker::Hit CRectTracker::HitTest(CPoint point) const {
  for (const Handle& each : handles)
    if (HandleArea(rect, each).PtInRect(point)) return each.hit;
  return rect.PtInRect(point) ? Hit::Middle : Hit::Nothing;
}

bool CRectTracker::SetCursor(CWnd& view, CPoint point) const {
  const Hit hit = HitTest(point);
  if (hit == Hit::Nothing) return false;
  view.SetCursor(hit == Hit::Middle ? CursorShape::SizeAll : handles[int(hit)].cursor);
  return true;
}

bool CRectTracker::BeginDrag(CPoint point) {
  hit_ = HitTest(point);
  before_ = rect;
  from_ = point;
  return IsDragging();
}

void CRectTracker::DragTo(CPoint point) {
  if (!IsDragging()) return;
  const CSize way = point - from_;
  rect = before_;
  if (hit_ == Hit::Middle) return rect.OffsetRect(way.cx, way.cy);
  const Handle& at = handles[int(hit_)];
  if (at.x) (at.x < 0 ? rect.left : rect.right) += way.cx;
  if (at.y) (at.y < 0 ? rect.top : rect.bottom) += way.cy;
  rect.NormalizeRect();
}

bool CRectTracker::EndDrag() {
  if (!IsDragging()) return false;
  hit_ = Hit::Nothing;
  // A click with a tiny movement doesn't count as dragging.
  if (rect.Width() < smallest && rect.Height() < smallest) rect = before_;
  return !(rect == before_);
}
