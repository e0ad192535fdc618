#include "common/geometry/WQuadrilateral.h"

#include <algorithm>
#include <array>

#include "common/base/SetRevert.h"
#include "common/units/Tolerances.h"

using enum WQuadCorner;

namespace {

constexpr float BuildingTolerance = 0.001f;

bool IsWithin(float value, float a, float b) {
  return value >= std::min(a, b) - DefaultTolerance && value <= std::max(a, b) + DefaultTolerance;
}

// Returns the four corners in order; none if the two points span no plane.
WPointArray GetCornersBetween(const WPoint& p, const WPoint& q, bool skew) {
  const WLineOrientation orientation = p.GetOrientation(q);
  const bool level = AreEqual(p.z, q.z, GeometryTolerance);
  const bool runsAlongX = orientation != WLineOrientation::ConstantX;
  switch (orientation) {
    case WLineOrientation::None:
    case WLineOrientation::Vertical: return {};
    case WLineOrientation::ConstantX:
    case WLineOrientation::ConstantY:
      if (level) return {};
      break;
    case WLineOrientation::Skew:
      if (level == skew) return {};
      break;
  }
  if (level) {
    const WPoint low = p.Min(q), high = p.Max(q);
    return {{low.x, high.y, p.z}, {high.x, high.y, p.z}, {high.x, low.y, p.z}, {low.x, low.y, p.z}};
  }
  const bool inOrder = runsAlongX ? q.x > p.x : q.y > p.y;
  const WPoint &low = inOrder ? p : q, &high = inOrder ? q : p;
  const float bottom = std::min(p.z, q.z), top = std::max(p.z, q.z);
  return {{low.x, low.y, top}, {high.x, high.y, top}, {high.x, high.y, bottom}, {low.x, low.y, bottom}};
}

}  // namespace

bool WQuadrilateral::SetFromCorners(const WPoint& corner, const WPoint& opposite, bool skew) {
  SetRevert tolerance(GeometryTolerance, BuildingTolerance);
  SetPoints(GetCornersBetween(corner, opposite, skew));
  return GetVertexCount() != 0;
}

bool WQuadrilateral::SetFromCorners(const WPoint& corner, const WPoint& opposite, WPointArray& shared, bool skew) {
  SetRevert tolerance(GeometryTolerance, BuildingTolerance);
  SetPoints(GetCornersBetween(corner, opposite, skew), shared);
  return GetVertexCount() != 0;
}

float WQuadrilateral::GetPlaneCoordinate() const {
  const WPoint* corner = GetCorner(LowBottom);
  if (!corner) return Missing;
  return GetOrientation() == WLineOrientation::ConstantY ? corner->y : corner->x;
}

float WQuadrilateral::GetStart() const {
  const WPoint *low = GetCorner(LowBottom), *high = GetCorner(HighBottom);
  if (!low || !high) return Missing;
  const int along = GetAlongAxis();
  return std::min((*low)[along], (*high)[along]);
}

float WQuadrilateral::GetEnd() const {
  const WPoint *low = GetCorner(LowBottom), *high = GetCorner(HighBottom);
  if (!low || !high) return Missing;
  const int along = GetAlongAxis();
  return std::max((*low)[along], (*high)[along]);
}

float WQuadrilateral::GetSpan() const {
  if (!GetCorner(LowBottom)) return Missing;
  const int along = GetAlongAxis();
  return (*GetCorner(HighBottom))[along] - (*GetCorner(LowBottom))[along];
}

// True if the corners for the low end have the greater coordinate.
static bool IsReversed(const WQuadrilateral& plane) {
  return !(plane.GetSpan() > 0);
}

WPoint WQuadrilateral::GetLowEnd(bool top) const {
  if (!GetCorner(LowBottom)) return ORIGIN;
  return *(IsReversed(*this) ? GetCorner(top ? HighTop : HighBottom) : GetCorner(top ? LowTop : LowBottom));
}

WPoint WQuadrilateral::GetHighEnd(bool top) const {
  if (!GetCorner(LowBottom)) return ORIGIN;
  return *(IsReversed(*this) ? GetCorner(top ? LowTop : LowBottom) : GetCorner(top ? HighTop : HighBottom));
}

float WQuadrilateral::GetBaseElevation() const {
  return GetCorner(LowBottom) ? std::min(GetCorner(HighBottom)->z, GetCorner(LowBottom)->z) : Missing;
}

float WQuadrilateral::GetHeight(WHeightOf which) const {
  if (!GetCorner(LowBottom)) return Missing;
  const float lowEnd = GetLowEnd(true).z - GetLowEnd().z, highEnd = GetHighEnd(true).z - GetHighEnd().z;
  switch (which) {
    case WHeightOf::Lower: return std::min(lowEnd, highEnd);
    case WHeightOf::Higher: return std::max(lowEnd, highEnd);
    case WHeightOf::Mean: return (lowEnd + highEnd) / 2;
    case WHeightOf::LowEnd: return lowEnd;
    case WHeightOf::HighEnd: return highEnd;
  }
  return Missing;
}

void WQuadrilateral::SetTopElevation(float elevation) {
  for (const WQuadCorner corner : {LowTop, HighTop})
    if (WPoint* point = GetPoint(static_cast<int>(corner))) point->z = elevation;
}

bool WQuadrilateral::IsElevationWithin(float elevation) const {
  return GetCorner(LowBottom) && IsWithin(elevation, GetCorner(LowBottom)->z, GetCorner(LowTop)->z);
}

bool WQuadrilateral::IsPointOn(const WPoint& point, float width) const {
  if (!GetCorner(LowBottom)) return false;
  const float tolerance = IsNearZero(width) ? -1 : width / 2;
  const WPoint &from = *GetCorner(LowTop), &to = *GetCorner(HighTop);
  switch (GetOrientation()) {
    case WLineOrientation::ConstantX: return AreEqual(point.x, from.x, tolerance) && IsWithin(point.y, from.y, to.y);
    case WLineOrientation::ConstantY: return AreEqual(point.y, from.y, tolerance) && IsWithin(point.x, from.x, to.x);
    case WLineOrientation::Skew: break;
    default: return false;
  }
  const WLine line(from.InPlan(), to.InPlan());
  const float share = (point - from).InPlan().Dot(line.GetDirection()) / (line.GetLength() * line.GetLength());
  if (!IsWithin(share, 0, 1)) return false;
  return point.InPlan().GetDistanceToLine(line) <= (tolerance < 0 ? point.GetResolution() : 2 * tolerance);
}

std::optional<WQuadCorner> WQuadrilateral::FindBottomCorner(const WPoint& point) const {
  for (WQuadCorner corner : {HighBottom, LowBottom}) {
    if (const WPoint* at = GetCorner(corner); at && point.IsEqualInPlan(*at)) return corner;
  }
  return std::nullopt;
}

WWallContact WQuadrilateral::LocateBottomEdge(const WQuadrilateral& other) const {
  const WPoint *low = other.GetCorner(LowBottom), *high = other.GetCorner(HighBottom);
  return low ? LocateSegment(*low, *high) : WWallContact::None;
}

namespace {

struct SegmentEnd {
  WPoint point, otherEnd;
  bool on = false;
  std::optional<WQuadCorner> corner = std::nullopt;
};

// Returns how a segment with one end on the wall meets this wall, if the segment or the wall is skew. Returns
// nothing if the other end is on the wall, too.
std::optional<WWallContact> DecideSkew(const SegmentEnd& end, const WLine& base) {
  const WPlaceOnLine place = end.otherEnd.LocateOnLine(base);
  const bool before = place == WPlaceOnLine::Before, beyond = place == WPlaceOnLine::Beyond;
  if (place == WPlaceOnLine::Off) return end.corner ? WWallContact::CornerJoint : WWallContact::Tee;
  if (!before && !beyond) return std::nullopt;
  if (!end.corner) return WWallContact::LeavingAlong;
  const bool atLowEnd = end.point.IsEqualInPlan(base.GetPoint1());
  if (before && atLowEnd) return WWallContact::BeyondLowEnd;
  if (beyond && !atLowEnd) return WWallContact::BeyondHighEnd;
  return WWallContact::Overlapping;
}

// Returns how a segment with one end on the wall meets this wall, if both run along an axis. `along`: the
// axis of the wall, 0 for x and 1 for y. It can't be found from the base line of the wall: with a wide
// tolerance, this line seems to run along both axes.
WWallContact DecideStraight(const SegmentEnd& end, const WLine& base, int along, bool parallel) {
  if (!end.corner) return parallel ? WWallContact::LeavingAlong : WWallContact::Tee;
  if (!parallel) return WWallContact::CornerJoint;
  if (end.point.IsEqualInPlan(base.GetPoint1())) {
    return end.point[along] > end.otherEnd[along] ? WWallContact::BeyondLowEnd : WWallContact::Overlapping;
  }
  return end.otherEnd[along] > end.point[along] ? WWallContact::BeyondHighEnd : WWallContact::Overlapping;
}

// Returns how a segment with no end on the wall crosses or covers this wall, if both run along an axis.
WWallContact DecideAway(const WPoint& from, const WPoint& to, const WLine& base, int along, bool parallel) {
  const int across = 1 - along;
  const float low = base.GetPoint1()[along], high = base.GetPoint2()[along], constant = base.GetPoint1()[across];
  if (parallel) {
    const bool covers = AreEqual(constant, from[across]) && std::min(from[along], to[along]) < low &&
                        std::max(from[along], to[along]) > high;
    return covers ? WWallContact::Overlapping : WWallContact::None;
  }
  if (!IsWithin(from[along], low, high) || !IsWithin(constant, from[across], to[across])) return WWallContact::None;
  const bool atEnd = AreEqual(from[along], low) || AreEqual(from[along], high);
  return atEnd ? WWallContact::CrossingAtEnd : WWallContact::Crossing;
}

WWallContact DecideByCrossing(const WPoint& from, const WPoint& to, const WLine& base, bool anyEndOn) {
  WPoint at;
  switch (WLine(from, to).Intersect(base, &at)) {
    case WCrossing::None:
    case WCrossing::Parallel:
    case WCrossing::Disjoint: return WWallContact::None;
    case WCrossing::Within: return WWallContact::Overlapping;
    case WCrossing::Crossing: {
      const bool atEnd = anyEndOn || at.IsEqualInPlan(base.GetPoint1()) || at.IsEqualInPlan(base.GetPoint2());
      return atEnd ? WWallContact::CrossingAtEnd : WWallContact::Crossing;
    }
    default: return WWallContact::Crossing;
  }
}

}  // namespace

WWallContact WQuadrilateral::LocateSegment(const WPoint& from, const WPoint& to, float width) const {
  if (!GetCorner(LowBottom)) return WWallContact::None;
  if (from.IsEqualInPlan(to)) return IsPointOn(from, width) ? WWallContact::PointOnWall : WWallContact::None;

  std::array<SegmentEnd, 2> ends{SegmentEnd{from, to}, SegmentEnd{to, from}};
  for (SegmentEnd& end : ends) {
    end.on = IsPointOn(end.point, width);
    if (end.on) end.corner = FindBottomCorner(end.point);
  }
  const bool bothOn = ends[0].on && ends[1].on;
  if (ends[0].corner && ends[1].corner) return WWallContact::SameEnds;
  if (bothOn && ends[0].corner) return WWallContact::OnWallFirstAtCorner;
  if (bothOn && ends[1].corner) return WWallContact::OnWallSecondAtCorner;
  if (bothOn) return WWallContact::OnWall;

  const WLineOrientation own = GetOrientation(), others = from.GetOrientation(to);
  const WLine base = GetBaseLine();
  const SegmentEnd* onWall = ends[0].on ? &ends[0] : ends[1].on ? &ends[1] : nullptr;
  if (own == WLineOrientation::Skew || others == WLineOrientation::Skew) {
    const auto decided = onWall ? DecideSkew(*onWall, base) : std::nullopt;
    return decided ? *decided : DecideByCrossing(from, to, base, onWall != nullptr);
  }
  const int along = OtherAxis(own);
  return onWall ? DecideStraight(*onWall, base, along, own == others)
                : DecideAway(from, to, base, along, own == others);
}
