#pragma once
// Finds the beams and walls that support a joist area, and the position of its joists.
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

// Checks the outline of an area, whether it overlaps others of its level, and its supports. Puts
// the corners into the order of the outline.
JoistAreaResult CheckJoistArea(const PlanIndex& index, JOISTAREA& area, int ownSlot);
// Finds the beams and walls that support an area, and stores them in the area. Also stores for which directions of the
// joists there are supports. If there is only one such direction, the joists get it.
JoistAreaResult CheckJoistAreaSupports(const PlanIndex& index, JOISTAREA& area);
bool IsJoistDirectionSupported(const PlanIndex& index, const JOISTAREA& area, int direction);
// Returns the supports in the order along the joists; none if the present direction of the joists isn't supported.
std::vector<PlanItem> GetJoistAreaSupports(const PlanIndex& index, const JOISTAREA& area);

// Returns the corners with the elevations of the supports, or of the gridpoints if there are no supports.
std::vector<WPoint> GetJoistAreaCorners(const PlanIndex& index, const JOISTAREA& area);

// The two outermost joists, each between two corners. In a triangle the second
// joist is a point: its apex is both corners.
enum class JoistSide : int { First = 1, Second = 2 };
std::array<int, 2> GetJoistSideCorners(const JOISTAREA& area, JoistSide side);
JoistSide GetLongerJoistSide(const ConceptPlan& plan, const JOISTAREA& area);

// A beam or wall, and the part of it between the first and the last joist.
struct JoistSupport {
  PlacedMember member;
  PlanSegment bearing;
};

// The parallel joists of an area, from `first` to `last`, with elevations. In a triangle `last` is a point.
struct JoistField {
  PlanSegment first, last;
  std::vector<JoistSupport> supports;  // in the order along the joists; empty if the area isn't supported

  PlanSegment GetJoist(double share) const;  // `share` 0: the first joist; 1: the last joist
  double GetPlanWidth() const;
  double GetCrossSlopeCosine() const;  // returns the cosine of the slope perpendicular to the joists
};
JoistField GetJoistField(const PlanIndex& index, const JOISTAREA& area);
