#pragma once
#include <algorithm>
#include <concepts>

// Points, sizes and rectangles, in whatever unit the caller uses. Whole numbers need no cast.
template <class T>
concept Number = std::integral<T> || std::floating_point<T>;

struct CSize {
  double cx = 0, cy = 0;
  CSize() = default;
  CSize(Number auto width, Number auto height) : cx(double(width)), cy(double(height)) {}
  bool operator==(const CSize&) const = default;
};

struct CPoint {
  double x = 0, y = 0;
  CPoint() = default;
  CPoint(Number auto px, Number auto py) : x(double(px)), y(double(py)) {}
  bool operator==(const CPoint&) const = default;
  CPoint operator+(CSize by) const { return {x + by.cx, y + by.cy}; }
  CPoint operator-(CSize by) const { return {x - by.cx, y - by.cy}; }
  CSize operator-(CPoint other) const { return {x - other.x, y - other.y}; }
};

// If y points up, `top` is greater than `bottom`, and Height() is negative. NormalizeRect swaps
// the values where the first one is greater.
struct CRect {
  double left = 0, top = 0, right = 0, bottom = 0;
  CRect() = default;
  CRect(Number auto l, Number auto t, Number auto r, Number auto b)
      : left(double(l)), top(double(t)), right(double(r)), bottom(double(b)) {}
  CRect(CPoint corner, CSize size)
      : left(corner.x), top(corner.y), right(corner.x + size.cx), bottom(corner.y + size.cy) {}
  bool operator==(const CRect&) const = default;

  double Width() const { return right - left; }
  double Height() const { return bottom - top; }
  CSize Size() const { return {Width(), Height()}; }
  CPoint TopLeft() const { return {left, top}; }
  CPoint BottomRight() const { return {right, bottom}; }
  CPoint CenterPoint() const { return {(left + right) / 2, (top + bottom) / 2}; }
  bool IsRectEmpty() const { return Width() <= 0 || Height() <= 0; }
  bool PtInRect(CPoint p) const { return p.x >= left && p.x < right && p.y >= top && p.y < bottom; }

  void NormalizeRect() {
    if (left > right) std::swap(left, right);
    if (top > bottom) std::swap(top, bottom);
  }
  void OffsetRect(double dx, double dy) { left += dx, right += dx, top += dy, bottom += dy; }
  void InflateRect(double dx, double dy) { left -= dx, right += dx, top -= dy, bottom += dy; }
  void DeflateRect(double dx, double dy) { InflateRect(-dx, -dy); }
  // Becomes the part that two normalised rectangles share. False if they share none; the result is then empty.
  bool IntersectRect(const CRect& a, const CRect& b) {
    *this = {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
             std::min(a.bottom, b.bottom)};
    if (!IsRectEmpty()) return true;
    *this = {};
    return false;
  }
};
