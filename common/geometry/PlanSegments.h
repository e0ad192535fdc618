#pragma once
// Functions for segments and convex outlines in a framing plan. A point counts as on a member
// if it is within the plan tolerance of it.
#include <optional>
#include <vector>

#include "common/geometry/WPoint.h"

// A beam or wall from end to end; z is the elevation of its top.
struct PlanSegment {
  WPoint from, to;
};
PlanSegment GetSegment(const WLine& line);

float GetPlanTolerance();  // 25 mm: members that are nearer than this meet

float GetPlanResolution();  // 1 mm: shorter lengths count as 0

// Measures where points lie along a segment and perpendicular to it, in plan.
class PlanAxis {
 public:
  PlanAxis(const WPoint& from, const WPoint& to);
  explicit PlanAxis(const PlanSegment& segment) : PlanAxis(segment.from, segment.to) {}

  double length;
  double Along(const WPoint& point) const { return (point.x - x_) * cosine_ + (point.y - y_) * sine_; }
  // Returns the distance from the line of the segment, positive to its left.
  double Across(const WPoint& point) const { return (point.y - y_) * cosine_ - (point.x - x_) * sine_; }

 private:
  double x_, y_, cosine_ = 1, sine_ = 0;
};

inline double PlanDistance(const WPoint& a, const WPoint& b) {
  return PlanAxis(a, b).length;
}
WPoint Interpolate(const WPoint& a, const WPoint& b, double share);
// Returns the elevation of the line through the segment at the point, even beyond the ends of the segment.
float GetElevationAt(const PlanSegment& segment, const WPoint& point);
double GetSlopeCosine(const PlanSegment& segment);

struct PlanRange {
  double start = 0, end = 0;
  double GetLength() const { return end - start; }
};

bool IsOnSegment(const WPoint& point, const PlanSegment& segment);
bool IsSegmentAlong(const PlanSegment& part, const PlanSegment& whole);
bool AreParallel(const PlanSegment& a, const PlanSegment& b);
// Returns the range of `segment` that `other` covers, if both lie in one line. Nothing if they only touch.
std::optional<PlanRange> FindOverlap(const PlanSegment& segment, const PlanSegment& other);
inline bool SegmentsOverlap(const PlanSegment& a, const PlanSegment& b) {
  return FindOverlap(a, b).has_value();
}
// Returns the point at which the segments meet in plan; nothing if they are parallel or don't meet.
std::optional<WPoint> IntersectSegments(const PlanSegment& a, const PlanSegment& b);

using PlanPolygon = std::vector<WPoint>;  // convex; clockwise or counter-clockwise
bool IsConvex(const PlanPolygon& polygon);
inline PlanSegment GetEdge(const PlanPolygon& polygon, size_t edge) {
  return {polygon[edge], polygon[(edge + 1) % polygon.size()]};
}
double GetPlanArea(const PlanPolygon& polygon);
PlanPolygon ClipPolygon(PlanPolygon polygon, const PlanPolygon& window);
bool ConvexPolygonsOverlap(const PlanPolygon& a, const PlanPolygon& b);
// True if the point is inside the polygon or on an edge.
bool IsInsideConvexPolygon(const WPoint& point, const PlanPolygon& polygon);
// True if a part of the segment is inside the polygon; false if the segment only runs along an edge.
bool SegmentCrossesPolygon(const PlanSegment& segment, const PlanPolygon& polygon);
// True if the outlines, including their edges, cover the line from end to end. Gaps up to `longestGap` are
// allowed. The line may be a single point.
bool IsCovered(const PlanSegment& line, const std::vector<PlanPolygon>& outlines, double longestGap);
// Returns the distance in space, not in plan.
double DistanceToLine(const WPoint& point, const PlanSegment& line);
double DistanceToPlane(const WPoint& point, const PlanSegment& line, const WPoint& third);
bool IsQuadPlanar(const PlanPolygon& corners);
