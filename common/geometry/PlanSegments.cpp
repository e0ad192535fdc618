#include "common/geometry/PlanSegments.h"

#include <algorithm>
#include <cmath>

#include "common/geometry/WLine.h"
#include "common/units/UnitConversion.h"

namespace {

double GetSignedArea(const PlanPolygon& polygon) {
  double twice = 0;
  for (size_t i = 2; i < polygon.size(); ++i) {
    const PlanAxis base(polygon[0], polygon[i - 1]);
    twice += base.length * base.Across(polygon[i]);
  }
  return twice / 2;
}

// Returns the edges of the polygon, each directed so that the inside lies to its left.
std::vector<PlanAxis> GetInwardEdges(const PlanPolygon& polygon) {
  const bool clockwise = GetSignedArea(polygon) < 0;
  std::vector<PlanAxis> edges;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const auto [from, to] = GetEdge(polygon, i);
    edges.push_back(clockwise ? PlanAxis(to, from) : PlanAxis(from, to));
  }
  return edges;
}

bool AreApart(const PlanSegment& a, const PlanSegment& b) {
  const float margin = 2 * GetPlanTolerance();
  const auto apart = [&](int axis) {
    return std::min(a.from[axis], a.to[axis]) > std::max(b.from[axis], b.to[axis]) + margin ||
           std::min(b.from[axis], b.to[axis]) > std::max(a.from[axis], a.to[axis]) + margin;
  };
  return apart(0) || apart(1);
}

// Returns the part of the segment that lies within the outline, as ratios of the segment's length.
// The outline is first widened by `margin`.
std::optional<PlanRange> FindPartWithin(const PlanSegment& segment, const PlanPolygon& polygon, double margin) {
  PlanSegment box{polygon[0], polygon[0]};
  for (const WPoint& corner : polygon) box = {box.from.Min(corner), box.to.Max(corner)};
  if (AreApart(segment, box)) return std::nullopt;
  PlanRange inside{0, 1};
  for (const PlanAxis& edge : GetInwardEdges(polygon)) {
    const double from = edge.Across(segment.from) + margin, to = edge.Across(segment.to) + margin;
    if (from <= 0 && to <= 0) return std::nullopt;
    if (from < 0) inside.start = std::max(inside.start, from / (from - to));
    if (to < 0) inside.end = std::min(inside.end, from / (from - to));
  }
  return inside.GetLength() > 0 ? std::optional(inside) : std::nullopt;
}

}  // namespace

PlanSegment GetSegment(const WLine& line) {
  return {line.GetPoint1(), line.GetPoint2()};
}

float GetPlanResolution() {
  return ToInternalLength(1, Metric, Scale::Millimetre);
}

float GetPlanTolerance() {
  return 25 * GetPlanResolution();
}

PlanAxis::PlanAxis(const WPoint& from, const WPoint& to) : x_(from.x), y_(from.y) {
  const double dx = to.x - x_, dy = to.y - y_;
  length = std::sqrt(dx * dx + dy * dy);
  if (length > 0) cosine_ = dx / length, sine_ = dy / length;
}

WPoint Interpolate(const WPoint& a, const WPoint& b, double share) {
  const auto mix = [&](double from, double to) { return static_cast<float>(std::lerp(from, to, share)); };
  return {mix(a.x, b.x), mix(a.y, b.y), mix(a.z, b.z)};
}

float GetElevationAt(const PlanSegment& segment, const WPoint& point) {
  const PlanAxis axis(segment);
  return axis.length > 0 ? Interpolate(segment.from, segment.to, axis.Along(point) / axis.length).z : segment.from.z;
}

double GetSlopeCosine(const PlanSegment& segment) {
  return std::cos(std::atan2(segment.to.z - segment.from.z, PlanAxis(segment).length));
}

bool IsOnSegment(const WPoint& point, const PlanSegment& segment) {
  const PlanAxis axis(segment);
  const double along = axis.Along(point), tolerance = GetPlanTolerance();
  return std::fabs(axis.Across(point)) <= tolerance && along >= -tolerance && along <= axis.length + tolerance;
}

bool IsSegmentAlong(const PlanSegment& part, const PlanSegment& whole) {
  return IsOnSegment(part.from, whole) && IsOnSegment(part.to, whole);
}

bool AreParallel(const PlanSegment& a, const PlanSegment& b) {
  const PlanAxis axis(a);
  return std::fabs(axis.Across(b.to) - axis.Across(b.from)) < GetPlanResolution();
}

std::optional<PlanRange> FindOverlap(const PlanSegment& segment, const PlanSegment& other) {
  if (AreApart(segment, other)) return std::nullopt;
  const PlanAxis axis(segment), otherAxis(other);
  const double from = axis.Along(other.from), to = axis.Along(other.to);
  const PlanRange range{std::max(std::min(from, to), 0.0), std::min(std::max(from, to), axis.length)};
  if (range.GetLength() <= GetPlanTolerance()) return std::nullopt;
  for (double along : {range.start, range.end})
    if (std::fabs(otherAxis.Across(Interpolate(segment.from, segment.to, along / axis.length))) > GetPlanTolerance())
      return std::nullopt;
  return range;
}

std::optional<WPoint> IntersectSegments(const PlanSegment& a, const PlanSegment& b) {
  if (AreApart(a, b) || AreParallel(a, b)) return std::nullopt;
  const PlanAxis axis(a);
  const double from = axis.Across(b.from), to = axis.Across(b.to);
  const WPoint crossing = Interpolate(b.from, b.to, from / (from - to));
  return IsOnSegment(crossing, a) && IsOnSegment(crossing, b) ? std::optional(crossing) : std::nullopt;
}

bool IsConvex(const PlanPolygon& polygon) {
  const std::vector<PlanAxis> edges = GetInwardEdges(polygon);
  for (size_t i = 0; i < edges.size(); ++i)
    if (edges[i].Across(polygon[(i + 2) % polygon.size()]) < GetPlanResolution()) return false;
  return true;
}

double GetPlanArea(const PlanPolygon& polygon) {
  return std::fabs(GetSignedArea(polygon));
}

PlanPolygon ClipPolygon(PlanPolygon polygon, const PlanPolygon& window) {
  for (const PlanAxis& edge : GetInwardEdges(window)) {
    PlanPolygon kept;
    for (size_t i = 0; i < polygon.size(); ++i) {
      const auto [from, to] = GetEdge(polygon, i);
      const double first = edge.Across(from), second = edge.Across(to);
      if (first >= 0) kept.push_back(from);
      if (first * second < 0) kept.push_back(Interpolate(from, to, first / (first - second)));
    }
    polygon = std::move(kept);
  }
  return polygon;
}

bool ConvexPolygonsOverlap(const PlanPolygon& a, const PlanPolygon& b) {
  const auto reachesInto = [](const PlanPolygon& one, const PlanPolygon& other) {
    return std::ranges::all_of(GetInwardEdges(other), [&](const PlanAxis& edge) {
      return std::ranges::any_of(one, [&](const WPoint& corner) { return edge.Across(corner) > GetPlanResolution(); });
    });
  };
  return reachesInto(a, b) && reachesInto(b, a);
}

bool IsInsideConvexPolygon(const WPoint& point, const PlanPolygon& polygon) {
  return std::ranges::all_of(GetInwardEdges(polygon),
                             [&](const PlanAxis& edge) { return edge.Across(point) > -GetPlanResolution(); });
}

bool SegmentCrossesPolygon(const PlanSegment& segment, const PlanPolygon& polygon) {
  return FindPartWithin(segment, polygon, -GetPlanTolerance()).has_value();
}

bool IsCovered(const PlanSegment& line, const std::vector<PlanPolygon>& outlines, double longestGap) {
  std::vector<PlanRange> parts;
  for (const PlanPolygon& outline : outlines)
    if (const auto part = FindPartWithin(line, outline, GetPlanTolerance())) parts.push_back(*part);
  if (parts.empty()) return false;
  std::ranges::sort(parts, {}, &PlanRange::start);
  parts.push_back({1, 1});
  const double length = PlanAxis(line).length;
  double reached = 0;
  for (const PlanRange& part : parts) {
    if ((part.start - reached) * length > longestGap) return false;
    reached = std::max(reached, part.end);
  }
  return true;
}

double DistanceToLine(const WPoint& point, const PlanSegment& line) {
  return (point - line.from).Cross((line.to - line.from).GetUnitVector()).GetLength();
}

double DistanceToPlane(const WPoint& point, const PlanSegment& line, const WPoint& third) {
  const WPoint normal = (line.to - line.from).Cross(third - line.from).GetUnitVector();
  return std::fabs(normal.Dot(point - line.from));
}

bool IsQuadPlanar(const PlanPolygon& corners) {
  constexpr float allowedTwist = 4;  // a corner may be 4 plan tolerances away from the plane of the other three
  if (corners.size() < 4) return true;
  for (size_t i = 0; i < corners.size(); ++i)
    if (DistanceToPlane(corners[(i + 3) % 4], GetEdge(corners, i), corners[(i + 2) % 4]) <=
        allowedTwist * GetPlanTolerance())
      return true;
  return false;
}
