#pragma once
#include "common/geometry/WPoint.h"

// Plan geometry of segments given by their end points; stored length units.

// Where the two lines cross, also when the segments miss each other; `meet`: within 25 mm of both segments.
struct WSegmentCrossing {
  bool parallel = true, meet = false;
  float x = 0, y = 0;
};
WSegmentCrossing IntersectSegmentsInPlan(const WPoint& from1, const WPoint& to1, const WPoint& from2,
                                         const WPoint& to2);

enum class WTurn : int { InLine = -1, Right = 0, Left = 1 };
// Which way one turns at b, coming from a, to reach c. Differences below one unit count as none.
WTurn GetTurn(const WPoint& a, const WPoint& b, const WPoint& c);

// Elevation at the plan position of c on the slope from a to b and beyond.
float InterpolateElevation(const WPoint& a, const WPoint& b, const WPoint& c, float elevationA, float elevationB);
inline float GetElevationOnSegment(const WPoint& a, const WPoint& b, const WPoint& c) {
  return InterpolateElevation(a, b, c, a.z, b.z);
}

bool IsPointOnSegment25(const WPoint& a, const WPoint& b, const WPoint& c);  // in space, within 25 mm

inline constexpr float FarFromSegment = 1e10f;
// To the line of the segment; FarFromSegment outside the segment's box widened by the margin.
float GetPlanDistanceToSegment(const WPoint& point, const WPoint& from, const WPoint& to, float margin);
