#pragma once
// The beams and walls under a joist area, and the joists that lie on them.
#include "memberapp/concept/PlanIndex.h"

enum class JoistAreaResult : int {
  Supported = 0,
  NoParallelSides = 1,
  SupportsIntersect = 2,
  NotSpanned = 3,
  TooManyBeams = 4,
  TooManyWalls = 5,
  TooManySupports = 6,
  PartialSupport = 7,
  TooManySides = 8,
  IntersectAndTooMany = 9,
  BadCorners = 10,
  Overlaps = 11,
  SupportsNotInPlane = 12,
  NoName = 13,
};
const std::string& DescribeJoistAreaResult(JoistAreaResult result, int cornerCount);

// Its outline, against the other areas of its level, and its supports. Crossed corners are put in order.
JoistAreaResult CheckJoistArea(const PlanIndex& index, JOISTAREA& area, int ownSlot);
// Fills the area's supports and support result. Where only one direction is supported, the joists take it.
JoistAreaResult CheckJoistAreaSupports(const PlanIndex& index, JOISTAREA& area);
bool IsJoistDirectionSupported(const PlanIndex& index, const JOISTAREA& area, int direction);
// The supports of its joist direction, in their order along the joists; none where that direction is not supported.
std::vector<PlanItem> GetJoistAreaSupports(const PlanIndex& index, const JOISTAREA& area);

// The corners with the elevations that the supports give them; without supports, with those of their gridpoints.
std::vector<WPoint> GetJoistAreaCorners(const PlanIndex& index, const JOISTAREA& area);

// The two outermost joists, each from one corner to another. Of a triangle the second is its apex twice.
enum class JoistSide : int { First = 1, Second = 2 };
std::array<int, 2> GetJoistSideCorners(const JOISTAREA& area, JoistSide side);
JoistSide GetLongerJoistSide(const ConceptPlan& plan, const JOISTAREA& area);

// A beam or wall with the points at which the first and the last joist lie on it.
struct JoistSupport {
  PlacedMember member;
  PlanSegment bearing;
};

// The joists of an area: parallel, from `first` to `last`, which in a triangle is a point. With their elevations.
struct JoistField {
  PlanSegment first, last;
  std::vector<JoistSupport> supports;  // in the order along the joists; none where the area is not supported

  PlanSegment GetJoist(double share) const;  // 0 the first, 1 the last
  double GetPlanWidth() const;
  double GetCrossSlopeCosine() const;  // plan width over the width in the plane of the joists
};
JoistField GetJoistField(const PlanIndex& index, const JOISTAREA& area);
