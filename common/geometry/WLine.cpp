#include "common/geometry/WLine.h"

#include <algorithm>
#include <numbers>

#include "common/base/SetRevert.h"
#include "common/geometry/Segments.h"
#include "common/geometry/StoredNumber.h"
#include "common/geometry/WPolygon.h"
#include "common/geometry/WQuadrilateral.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

namespace {
constexpr float Undefined = 0.00001f;  // stands for the constant coordinate of a line that isn't parallel to an axis
}

WLine::WLine(WLineOrientation orientation, float constant) : orientation_(orientation), constant_(constant) {
  RebuildPoints();
}

WLine::WLine(const WPoint& point1, const WPoint& point2) : hasEndPoints_(true), points_{point1, point2} {
  if (point1.x == point2.x) {
    orientation_ = WLineOrientation::ConstantX;
    constant_ = point1.x, start_ = point1.y, end_ = point2.y;
  } else if (point1.y == point2.y) {
    orientation_ = WLineOrientation::ConstantY;
    constant_ = point1.y, start_ = point1.x, end_ = point2.x;
  } else {
    orientation_ = WLineOrientation::None;
  }
}

WLine::WLine(const WPoint& point1, const WPoint& point2, WPointArray& shared) : WLine(point1, point2) {
  indices_[0] = shared.FindOrAdd(point1);
  indices_[1] = shared.FindOrAdd(point2);
  shared_ = &shared;
}

WLine WLine::WithOwnPoints() const {
  WLine line = *this;
  line.points_ = {GetPoint1(), GetPoint2()};
  line.shared_ = nullptr;
  line.hasEndPoints_ = true;
  return line;
}

bool WLine::operator==(const WLine& other) const {
  if (hasEndPoints_) return GetPoint1() == other.GetPoint1() && GetPoint2() == other.GetPoint2();
  return orientation_ == other.orientation_ && AreEqual(constant_, other.constant_) && AreEqual(start_, other.start_) &&
         AreEqual(end_, other.end_);
}

WPoint WLine::GetStartPoint() const {
  if (hasEndPoints_) return GetPoint1();
  if (orientation_ == WLineOrientation::ConstantY) return {start_, constant_};
  if (orientation_ == WLineOrientation::ConstantX) return {constant_, start_};
  return GetPoint1();
}

WPoint WLine::GetEndPoint() const {
  if (hasEndPoints_) return GetPoint2();
  if (orientation_ == WLineOrientation::ConstantY) return {end_, constant_};
  if (orientation_ == WLineOrientation::ConstantX) return {constant_, end_};
  return GetPoint2();
}

void WLine::RebuildPoints() {
  points_ = {GetStartPoint(), GetEndPoint()};
}

WLineOrientation WLine::GetOrientation() const {
  if (!hasEndPoints_) return orientation_;
  const WPoint direction = GetDirection();
  const WPoint unit = direction.GetUnitVector();
  if (unit == Z_AXIS || unit == -Z_AXIS) return WLineOrientation::Vertical;
  const WPoint inPlan = direction.InPlan().GetUnitVector();
  if (inPlan == X_AXIS || inPlan == -X_AXIS) return WLineOrientation::ConstantY;
  if (inPlan == Y_AXIS || inPlan == -Y_AXIS) return WLineOrientation::ConstantX;
  return WLineOrientation::Skew;
}

float WLine::GetConstant() const {
  if (!hasEndPoints_) return constant_;
  switch (GetOrientation()) {
    case WLineOrientation::ConstantX: return GetPoint1().x;
    case WLineOrientation::ConstantY: return GetPoint1().y;
    default: return Undefined;
  }
}

namespace {
float GetPlaceAlongAxis(const WPoint& point, WLineOrientation orientation) {
  switch (orientation) {
    case WLineOrientation::ConstantX: return point.y;
    case WLineOrientation::ConstantY: return point.x;
    case WLineOrientation::Vertical: return point.z;
    case WLineOrientation::Skew: return point.GetPlanLength();
    default: return Undefined;
  }
}
}  // namespace

float WLine::GetStart() const {
  return hasEndPoints_ ? GetPlaceAlongAxis(GetPoint1(), GetOrientation()) : start_;
}
float WLine::GetEnd() const {
  return hasEndPoints_ ? GetPlaceAlongAxis(GetPoint2(), GetOrientation()) : end_;
}
float WLine::GetLength() const {
  return hasEndPoints_ ? Distance(GetPoint1(), GetPoint2()) : end_ - start_;
}

float WLine::GetPlanAngle(bool fullCircle) const {
  WPoint direction = GetDirection().InPlan();
  const bool backward = direction.y < 0;
  if (backward) direction = -direction;
  const float angle = direction.GetAngle(X_AXIS);
  return fullCircle && backward ? angle + std::numbers::pi_v<float> : angle;
}

float WLine::GetDistanceFromStart(const WPoint& point, bool inPlan) const {
  const WPoint away = point - GetStartPoint();
  return inPlan ? away.GetPlanLength() : away.GetLength();
}

void WLine::SetPoint1(const WPoint& point) {
  hasEndPoints_ = true;
  (shared_ ? (*shared_)[indices_[0]] : points_[0]) = point;
}

void WLine::SetPoint2(const WPoint& point) {
  hasEndPoints_ = true;
  (shared_ ? (*shared_)[indices_[1]] : points_[1]) = point;
}

namespace {
void MoveAlongAxis(WPoint& point, WLineOrientation orientation, float value) {
  if (orientation == WLineOrientation::ConstantX) point.y = value;
  if (orientation == WLineOrientation::ConstantY) point.x = value;
  if (orientation == WLineOrientation::Vertical) point.z = value;
}
}  // namespace

void WLine::SetStart(float start) {
  const WLineOrientation orientation = GetOrientation();
  start_ = start;
  if (hasEndPoints_)
    MoveAlongAxis(points_[0], orientation, start);
  else
    RebuildPoints();
}

void WLine::SetEnd(float end) {
  const WLineOrientation orientation = GetOrientation();
  end_ = end;
  if (hasEndPoints_)
    MoveAlongAxis(points_[1], orientation, end);
  else
    RebuildPoints();
}

void WLine::SetConstant(float constant) {
  constant_ = constant;
  if (!hasEndPoints_) RebuildPoints();
}

void WLine::SetOrientation(WLineOrientation orientation) {
  orientation_ = orientation;
  RebuildPoints();
}

void WLine::Set(WLineOrientation orientation, float constant, float start, float end) {
  if (!hasEndPoints_) {
    orientation_ = orientation;
    constant_ = constant, start_ = start, end_ = end;
    RebuildPoints();
  } else if (orientation == WLineOrientation::ConstantX) {
    points_ = {WPoint(constant, start), WPoint(constant, end)};
  } else if (orientation == WLineOrientation::ConstantY) {
    points_ = {WPoint(start, constant), WPoint(end, constant)};
  }
}

void WLine::SetFromFace(const WQuadrilateral& face) {
  orientation_ = face.GetOrientation();
  constant_ = face.GetPlaneCoordinate(), start_ = face.GetStart(), end_ = face.GetEnd();
}

void WLine::Reverse() {
  if (shared_)
    std::swap(indices_[0], indices_[1]);
  else
    std::swap(points_[0], points_[1]);
}

bool WLine::ClipTo(const WLine& other) {
  const bool endsEarlier = other.GetEnd()<GetEnd(), startsLater = other.GetStart()> GetStart();
  if (endsEarlier) SetEnd(other.GetEnd());
  if (startsLater) SetStart(other.GetStart());
  return endsEarlier || startsLater;
}

namespace {
WPoint GetPointAtElevation(const WPoint& low, const WPoint& high, float elevation) {
  WPoint point = low + (high - low) * ((elevation - low.z) / (high.z - low.z));
  point.z = elevation;
  return point;
}
}  // namespace

bool WLine::TrimAbove(float elevation) {
  const WPoint low = GetLowerPoint(), high = GetUpperPoint();
  if (elevation <= low.z) return false;
  if (elevation >= high.z) return true;
  const WPoint cut = GetPointAtElevation(low, high, elevation);
  if (GetPoint2().z > GetPoint1().z)
    SetPoint2(cut);
  else
    SetPoint1(cut);
  return true;
}

bool WLine::TrimBelow(float elevation) {
  const WPoint low = GetLowerPoint(), high = GetUpperPoint();
  if (elevation >= high.z) return false;
  if (elevation <= low.z) return true;
  const WPoint cut = GetPointAtElevation(low, high, elevation);
  if (GetPoint1().z > GetPoint2().z)
    SetPoint2(cut);
  else
    SetPoint1(cut);
  return true;
}

bool WLine::TrimToElevations(float bottom, float top) {
  return TrimAbove(top) && TrimBelow(bottom);
}

void WLine::SetElevationsFromSegment(const WPoint& from, const WPoint& to) {
  WPoint point1 = GetPoint1(), point2 = GetPoint2();
  point1.z = GetElevationOnSegment(from, to, point1);
  point2.z = GetElevationOnSegment(from, to, point2);
  SetPoint1(point1);
  SetPoint2(point2);
}

WPoint WLine::GetPointAtShare(float share) const {
  return GetPoint1() + GetDirection() * share;
}

WPoint WLine::GetPointAtPlanDistance(float distance) const {
  const WPoint direction = GetDirection();
  const float planLength = direction.GetPlanLength();
  if (planLength == 0) return GetPoint1() + WPoint(0, 0, direction.z == 0 ? 0 : distance);
  return GetPoint1() + direction * (distance / planLength);
}

float WLine::GetElevationAt(float x, float y) const {
  if (!hasEndPoints_) return 0;
  const WPoint direction = GetDirection();
  const float planLength = direction.GetPlanLength(), away = (WPoint(x, y) - GetPoint1()).GetPlanLength();
  return IsNearZero(planLength) ? GetPoint1().z : GetPoint1().z + direction.z * away / planLength;
}

WPointArray WLine::GetOutline(const WPoint& offset, bool centred) const {
  const WPoint back = centred ? offset / 2 : ORIGIN, forth = offset - back;
  return {GetPoint2() - back, GetPoint2() + forth, GetPoint1() + forth, GetPoint1() - back};
}

bool WLine::IsCollinear(const WLine& other) const {
  return GetOrientation() == other.GetOrientation() && AreEqual(GetConstant(), other.GetConstant());
}

bool WLine::IsParallel(const WLine& other) const {
  const WPoint unit = GetDirection().GetUnitVector(), otherUnit = other.GetDirection().GetUnitVector();
  return unit == otherUnit || unit == -otherUnit;
}

bool WLine::IsParallelInPlan(const WLine& other) const {
  const WPoint a = GetDirection(), b = other.GetDirection();
  if (a.GetPlanLength() == 0 || b.GetPlanLength() == 0) return false;
  return AreEqual(a.x * b.y, b.x * a.y);
}

bool WLine::ContainsValue(float value) const {
  const float start = GetStart(), end = GetEnd();
  return (start < value && value < end) || AreEqual(value, start) || AreEqual(value, end);
}

bool WLine::ContainsStartOf(const WLine& other) const {
  const float start = GetStart(), end = GetEnd(), value = other.GetStart();
  return (start < value && value < end) || AreEqual(value, start) || (AreEqual(start, end) && AreEqual(value, end));
}

bool WLine::ContainsEndOf(const WLine& other) const {
  const float start = GetStart(), end = GetEnd(), value = other.GetEnd();
  return (start < value && value < end) || AreEqual(value, AreEqual(start, end) ? start : end);
}

bool WLine::TouchesInPlan(const WLine& other) const {
  return GetPoint1().IsOnLine(other) || GetPoint2().IsOnLine(other);
}

int WLine::CompareEndDistances(const WLine& other) const {
  const WPoint unit1 = other.GetPoint1().GetPerpendicular(*this).GetDirection().GetUnitVector();
  const WPoint unit2 = other.GetPoint2().GetPerpendicular(*this).GetDirection().GetUnitVector();
  SetRevert tolerance(GeometryTolerance, 0.001f);
  if (unit1 != -unit2) return -1;
  return GetPoint1().GetDistanceToLine(other) >= GetPoint2().GetDistanceToLine(other) ? 1 : 0;
}

WCrossing WLine::Intersect(const WLine& other, WPoint* crossing) const {
  const WPoint from = GetPoint1(), to = GetPoint2();
  const WSegmentCrossing found = IntersectSegmentsInPlan(from, to, other.GetPoint1(), other.GetPoint2());
  if (crossing) *crossing = {found.x, found.y};
  if (found.meet) {
    if (crossing) crossing->z = GetElevationOnSegment(from, to, *crossing);
    return WCrossing::Crossing;
  }
  if (!IsParallelInPlan(other)) return WCrossing::None;
  using enum WCrossing;
  // Row and column are the places of this line's first and second end point on the
  // other line, in the order of WPlaceOnLine.
  static constexpr WCrossing results[6][6] = {
      {Parallel, Parallel, Parallel, Parallel, Parallel, Parallel},
      {Overlapping, Disjoint, TouchingEnds, Overlapping, Containing, Containing},
      {Within, TouchingEnds, Within, Within, SameEnds, Containing},
      {Overlapping, Overlapping, Within, Within, Within, Overlapping},
      {Within, Containing, SameEnds, Within, Within, TouchingEnds},
      {Containing, Containing, Containing, Overlapping, TouchingEnds, Disjoint},
  };
  return results[static_cast<int>(from.LocateOnLine(other))][static_cast<int>(to.LocateOnLine(other))];
}

void WLine::Serialize(CArchive& archive) {
  archive& hasEndPoints_;
  if (!hasEndPoints_) {
    archive& orientation_& constant_& start_& end_;
    const bool directed = orientation_ >= WLineOrientation::None && orientation_ <= WLineOrientation::Skew;
    const bool placed = IsStoredNumber(constant_) && IsStoredNumber(start_) && IsStoredNumber(end_);
    if (archive.IsLoading() && !(directed && placed))
      throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a line has no valid position.");
    if (archive.IsLoading()) RebuildPoints();
    return;
  }
  bool shared = shared_ != nullptr;
  archive& shared;
  if (!shared) {
    shared_ = nullptr;
    for (WPoint& point : points_) point.Serialize(archive);
    return;
  }
  std::vector<int> indices(indices_.begin(), indices_.end());
  SerializeSharedIndices(archive, indices, shared_);
  if (indices.size() != 2)
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a line does not have two ends.");
  indices_ = {indices[0], indices[1]};
}

float GetTotalLength(const WLineArray& lines) {
  float total = 0;
  for (const WLine& line : lines) total += line.GetLength();
  return total;
}

float GetTotalPlanLength(const WLineArray& lines) {
  float total = 0;
  for (const WLine& line : lines) total += line.GetPlanLength();
  return total;
}
