#include "common/geometry/Segments.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/geometry/WLine.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// Returns the largest gap between members that still count as meeting.
float GetAllowance() {
  return ToInternalLength(25, Metric, Scale::Millimetre);
}

bool IsWithin(double value, float a, float b, float allowance) {
  return value >= std::min(a, b) - allowance && value <= std::max(a, b) + allowance;
}
}  // namespace

WSegmentCrossing IntersectSegmentsInPlan(const WPoint& from1, const WPoint& to1, const WPoint& from2,
                                         const WPoint& to2) {
  // Coordinates are taken relative to the first point, so that they stay exact far from the origin.
  const double d1x = double(to1.x) - from1.x, d1y = double(to1.y) - from1.y;
  const double d2x = double(to2.x) - from2.x, d2y = double(to2.y) - from2.y;
  if (AreEqual(static_cast<float>(d1x * d2y), static_cast<float>(d2x * d1y))) return {};
  const double apartX = double(from2.x) - from1.x, apartY = double(from2.y) - from1.y;
  const double share = (apartX * d2y - apartY * d2x) / (d1x * d2y - d1y * d2x);
  const double x = from1.x + share * d1x, y = from1.y + share * d1y;
  const float u = GetAllowance();
  const bool meet = IsWithin(x, from1.x, to1.x, u) && IsWithin(x, from2.x, to2.x, u) &&
                    IsWithin(y, from1.y, to1.y, u) && IsWithin(y, from2.y, to2.y, u);
  return {false, meet, static_cast<float>(x), static_cast<float>(y)};
}

WTurn GetTurn(const WPoint& a, const WPoint& b, const WPoint& c) {
  auto whole = [](float to, float from) { return std::trunc(static_cast<double>(to) - from); };
  const double left = whole(b.x, a.x) * whole(c.y, a.y), right = whole(b.y, a.y) * whole(c.x, a.x);
  return left > right ? WTurn::Left : left < right ? WTurn::Right : WTurn::InLine;
}

float InterpolateElevation(const WPoint& a, const WPoint& b, const WPoint& c, float elevationA, float elevationB) {
  constexpr float Same = 0.001f;
  const float rise = elevationB - elevationA;
  if (std::abs(rise) < Same) return elevationA;
  if (std::abs(c.x - b.x) + std::abs(c.y - b.y) < Same) return elevationB;
  if (std::abs(c.x - a.x) + std::abs(c.y - a.y) < Same) return elevationA;
  const float side = (b - a).InPlan().Dot(c - a);
  if (IsNearZero(side)) return elevationA;
  const float step = rise * (c - a).GetPlanLength() / (b - a).GetPlanLength();
  return elevationA + (side > 0 ? step : -step);
}

bool IsPointOnSegment25(const WPoint& a, const WPoint& b, const WPoint& c) {
  SetRevert tolerance(GeometryTolerance, GetAllowance());
  return c.IsOnSegmentInSpace(WLine(a, b));
}

float GetPlanDistanceToSegment(const WPoint& point, const WPoint& from, const WPoint& to, float margin) {
  if (!IsWithin(point.x, from.x, to.x, margin) || !IsWithin(point.y, from.y, to.y, margin)) return FarFromSegment;
  const double dx = double(to.x) - from.x, dy = double(to.y) - from.y;
  const double length = std::hypot(dx, dy);
  if (length < DefaultTolerance) return Distance(point.InPlan(), from.InPlan());
  return static_cast<float>(std::abs(dx * (double(point.y) - from.y) - dy * (double(point.x) - from.x)) / length);
}
