#include "common/geometry/PlanShapes.h"

#include <algorithm>

namespace {

// Returns how far c lies to the left of the line from a to b.
double LeftOf(const WPoint& a, const WPoint& b, const WPoint& c) {
  const double dx = double(b.x) - a.x, dy = double(b.y) - a.y, length = std::hypot(dx, dy);
  return length == 0 ? 0 : (dx * (double(c.y) - a.y) - dy * (double(c.x) - a.x)) / length;
}

// True if an edge of `outline` has all of `other` on its outer side.
bool IsSeparatedByEdge(const WPointArray& outline, const WPointArray& other) {
  for (size_t i = 0; i < outline.size(); ++i) {
    const WPoint &from = outline[i], &to = outline[(i + 1) % outline.size()];
    if (from.x == to.x && from.y == to.y) continue;
    double inner = 0;  // distance of the farthest corner of `outline` from the edge; below 0: to the right
    for (const WPoint& corner : outline) {
      if (const double left = LeftOf(from, to, corner); std::abs(left) > std::abs(inner)) inner = left;
    }
    const auto isOutside = [&](const WPoint& point) {
      const double left = LeftOf(from, to, point);
      return (inner < 0 ? -left : left) <= 2 * point.GetResolution();
    };
    if (std::all_of(other.begin(), other.end(), isOutside)) return true;
  }
  return false;
}

}  // namespace

bool DoPolygonsOverlap(const WPointArray& a, const WPointArray& b) {
  return a.size() >= 3 && b.size() >= 3 && !IsSeparatedByEdge(a, b) && !IsSeparatedByEdge(b, a);
}

bool IsAcceptableQuadrilateral(const WPointArray& corners, float tolerance) {
  if (corners.size() != 4) return false;
  int left = 0, right = 0;
  for (int i = 0; i < 4; ++i) {
    const double out = LeftOf(corners[(i + 3) % 4], corners[(i + 1) % 4], corners[i]);
    if (out > tolerance) ++left;
    if (out < -tolerance) ++right;
  }
  return left == 4 || right == 4;
}
