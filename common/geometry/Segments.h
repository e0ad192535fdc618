#pragma once
#include "common/geometry/WPoint.h"

// Geometry in plan of segments that are given by their end points, in stored length units.

// The point where the lines of two segments cross, even if the segments themselves don't reach it. `meet`:
// the point is within 25 mm of both segments.
struct WSegmentCrossing {
  bool parallel = true, meet = false;
  float x = 0, y = 0;
};
WSegmentCrossing IntersectSegmentsInPlan(const WPoint& from1, const WPoint& to1, const WPoint& from2,
                                         const WPoint& to2);

enum class WTurn : int { InLine = -1, Right = 0, Left = 1 };
// Returns whether the way from a over b to c turns left or right at b.
// Differences below one unit of length are ignored.
WTurn GetTurn(const WPoint& a, const WPoint& b, const WPoint& c);

// Returns the elevation at c of a slope that has `elevationA` at a and `elevationB` at b.
// Only the places of the points in plan count.
float InterpolateElevation(const WPoint& a, const WPoint& b, const WPoint& c, float elevationA, float elevationB);
inline float GetElevationOnSegment(const WPoint& a, const WPoint& b, const WPoint& c) {
  return InterpolateElevation(a, b, c, a.z, b.z);
}

// True if c is within 25 mm of the segment from a to b, in space.
bool IsPointOnSegment25(const WPoint& a, const WPoint& b, const WPoint& c);

inline constexpr float FarFromSegment = 1e10f;
// Returns the distance of the point from the line of the segment; FarFromSegment if the point lies outside the box
// around the segment, widened by `margin`.
float GetPlanDistanceToSegment(const WPoint& point, const WPoint& from, const WPoint& to, float margin);
