#include "common/geometry/WPoint.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/geometry/Segments.h"
#include "common/geometry/StoredNumber.h"
#include "common/geometry/WLine.h"
#include "common/geometry/WPolygon.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"

float GeometryTolerance = -1;

bool WPoint::operator==(const WPoint& other) const {
  return IsEqualInPlan(other) && AreEqual(z, other.z, GeometryTolerance);
}

bool WPoint::IsEqualInPlan(const WPoint& other) const {
  return AreEqual(x, other.x, GeometryTolerance) && AreEqual(y, other.y, GeometryTolerance);
}

WPoint WPoint::operator/(float divisor) const {
  if (IsNearZero(divisor)) return *this;
  return {x / divisor, y / divisor, z / divisor};
}

float WPoint::SetLength(float length) {
  const float before = GetLength();
  if (before != 0) *this *= length / before;
  return before;
}

WPoint WPoint::GetUnitVector() const {
  if (*this == ORIGIN) return *this;
  WPoint unit = *this * (1 / GetLength());
  for (int axis = 0; axis < 3; ++axis) {
    if (AreEqual(unit[axis], 1) && IsNearZero(unit[(axis + 1) % 3]) && IsNearZero(unit[(axis + 2) % 3])) {
      unit = {0, 0, 0};
      unit[axis] = 1;
      break;
    }
  }
  return unit;
}

float WPoint::GetAngle(const WPoint& other) const {
  SetRevert tolerance(GeometryTolerance, -1.0f);
  const WPoint a = GetUnitVector(), b = other.GetUnitVector();
  const float cosine = a.Dot(b);
  if (a == b || AreEqual(cosine, 1)) return 0;
  return std::acos(std::clamp(cosine, -1.0f, 1.0f));
}

WLineOrientation WPoint::GetOrientation(const WPoint& other) const {
  // Near the origin, a relative tolerance is almost 0.
  const auto isSame = [](float a, float b) { return std::fabs(a - b) < 0.001f || AreEqual(a, b, GeometryTolerance); };
  const bool sameX = isSame(x, other.x), sameY = isSame(y, other.y);
  if (sameX && sameY)
    return AreEqual(z, other.z, GeometryTolerance) ? WLineOrientation::None : WLineOrientation::Vertical;
  return sameX ? WLineOrientation::ConstantX : sameY ? WLineOrientation::ConstantY : WLineOrientation::Skew;
}

WPoint WPoint::Min(const WPoint& other) const {
  return {std::min(x, other.x), std::min(y, other.y), std::min(z, other.z)};
}

WPoint WPoint::Max(const WPoint& other) const {
  return {std::max(x, other.x), std::max(y, other.y), std::max(z, other.z)};
}

void WPoint::ClearSmallComponents(float limit) {
  for (int axis = 0; axis < 3; ++axis) {
    if (std::abs((*this)[axis]) < limit) (*this)[axis] = 0;
  }
}

void WPoint::Rotate(double angle) {
  const double sine = std::sin(angle);
  double cosine = std::cos(angle);
  if (std::abs(cosine) <= DefaultTolerance) cosine = 0;
  *this = {static_cast<float>(x * cosine - y * sine), static_cast<float>(x * sine + y * cosine), z};
}

void WPoint::Tilt(double angle, bool towardsX) {
  const double length = GetLength(), planLength = GetPlanLength();
  const double elevation = std::atan2(z, planLength) + angle;
  double newPlanLength = length * std::cos(elevation);
  if (std::abs(newPlanLength) <= DefaultTolerance * length) newPlanLength = 0;
  z = static_cast<float>(length * std::sin(elevation));
  if (planLength == 0) {
    x = towardsX ? static_cast<float>(newPlanLength) : 0;
    y = towardsX ? 0 : static_cast<float>(newPlanLength);
  } else {
    x = static_cast<float>(x * newPlanLength / planLength);
    y = static_cast<float>(y * newPlanLength / planLength);
  }
}

WPoint WPoint::ToDisplayUnits() const {
  auto shown = [](float value) { return FromInternalLength(value, DisplayUnitSystem, Formats.LengthScale); };
  return {shown(x), shown(y), shown(z)};
}

WPoint WPoint::ToInternalUnits() const {
  auto stored = [](float value) { return ToInternalLength(value, DisplayUnitSystem, Formats.LengthScale); };
  return {stored(x), stored(y), stored(z)};
}

namespace {

// The foot of the perpendicular from a point to a line. It is calculated in double precision, relative to the first end
// of the line: far from the origin, single precision is too coarse.
struct Foot {
  double share = 0;  // along the line: 0 the first end, 1 the second
  double distance = 0;
};

Foot FindFoot(const WPoint& point, const WLine& line) {
  const WPoint &from = line.GetPoint1(), &to = line.GetPoint2();
  double along = 0, square = 0;
  for (int axis = 0; axis < 3; ++axis) {
    const double direction = double(to[axis]) - from[axis];
    along += direction * (double(point[axis]) - from[axis]);
    square += direction * direction;
  }
  Foot foot{square > 0 ? along / square : 0};
  double apart = 0;
  for (int axis = 0; axis < 3; ++axis) {
    const double off = double(point[axis]) - from[axis] - foot.share * (double(to[axis]) - from[axis]);
    apart += off * off;
  }
  foot.distance = std::sqrt(apart);
  return foot;
}

}  // namespace

WPlaceOnLine WPoint::LocateOnLineInSpace(const WLine& line) const {
  if (*this == line.GetPoint1()) return WPlaceOnLine::AtStart;
  if (*this == line.GetPoint2()) return WPlaceOnLine::AtEnd;
  const Foot foot = FindFoot(*this, line);
  // A relative tolerance has no meaning for the distance from a line.
  if (foot.distance > (GeometryTolerance == -1 ? GetResolution() : std::abs(GeometryTolerance)))
    return WPlaceOnLine::Off;
  return foot.share < 0 ? WPlaceOnLine::Before : foot.share > 1 ? WPlaceOnLine::Beyond : WPlaceOnLine::Between;
}

namespace {
bool IsOnSegment(WPlaceOnLine place) {
  return place == WPlaceOnLine::AtStart || place == WPlaceOnLine::Between || place == WPlaceOnLine::AtEnd;
}
bool IsAtEnd(WPlaceOnLine place) {
  return place == WPlaceOnLine::AtStart || place == WPlaceOnLine::AtEnd;
}
}  // namespace

bool WPoint::IsOnSegmentInSpace(const WLine& line) const {
  return IsOnSegment(LocateOnLineInSpace(line));
}
bool WPoint::IsAtLineEndInSpace(const WLine& line) const {
  return IsAtEnd(LocateOnLineInSpace(line));
}
bool WPoint::IsOnLine(const WLine& line) const {
  return IsOnSegment(LocateOnLine(line));
}
bool WPoint::IsAtLineEnd(const WLine& line) const {
  return IsAtEnd(LocateOnLine(line));
}

WPlaceOnLine WPoint::LocateOnLine(const WLine& line) const {
  return InPlan().LocateOnLineInSpace(WLine(line.GetPoint1().InPlan(), line.GetPoint2().InPlan()));
}

WPoint WPoint::GetFootOnLine(const WLine& line) const {
  return line.GetPoint1() + line.GetDirection() * static_cast<float>(FindFoot(*this, line).share);
}

WLine WPoint::GetPerpendicular(const WLine& line) const {
  return WLine(*this, GetFootOnLine(line));
}
float WPoint::GetDistanceToLine(const WLine& line) const {
  return static_cast<float>(FindFoot(*this, line).distance);
}

void WPoint::SnapElevationToSegment(const WPoint& from, const WPoint& to) {
  if (z != from.z && z != to.z) z = GetElevationOnSegment(from, to, *this);
}

float WPoint::GetResolution() const {
  return std::max(0.001f, 4 * std::numeric_limits<float>::epsilon() * GetLength());
}

// Returns the usual grid spacing. If the user has changed the grid of a plan, the caller gives that spacing instead.
static float GetDefaultGridSpacing() {
  if (IsForBracedWalls()) return ToInternalLength(50, Metric, Scale::Millimetre);
  return IsCanada() ? ToInternalLength(25, Metric, Scale::Millimetre) : ToInternalLength(1, Imperial, Scale::Inch);
}

float RoundToIncrement(float value, float increment) {
  if (IsNearZero(increment)) increment = GetDefaultGridSpacing();
  return std::round(value / increment) * increment;
}

void WPoint::Serialize(CArchive& archive) {
  archive& x& y& z;
  if (archive.IsLoading() && !(IsStoredNumber(x) && IsStoredNumber(y) && IsStoredNumber(z)))
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a point has no valid position.");
}

bool WPointArray::IsEqual(const WPointArray& other) const {
  return std::equal(begin(), end(), other.begin(), other.end());
}

int WPointArray::FindOrAdd(const WPoint& point) {
  const auto found = std::find(begin(), end(), point);
  const int index = static_cast<int>(found - begin());
  if (found == end()) push_back(point);
  return index;
}

void WPointArray::SortInPlan() {
  std::stable_sort(begin(), end());
}

void WPointArray::ToDisplayUnits() {
  for (WPoint& point : *this) point = point.ToDisplayUnits();
}

void WPointArray::ToInternalUnits() {
  for (WPoint& point : *this) point = point.ToInternalUnits();
}

void WPointArray::Serialize(CArchive& archive) {
  resize(archive.Count(size(), 3 * sizeof(float)));
  for (WPoint& point : *this) point.Serialize(archive);
}

void SerializeSharedIndices(CArchive& archive, std::vector<int>& indices, WPointArray*& shared) {
  indices.resize(archive.Count(indices.size(), sizeof(int32_t)));
  for (int& index : indices) archive& index;
  if (archive.IsStoring() || indices.empty()) return;
  shared = archive.context.Borrow<WPointArray>();
  const bool known = shared && std::all_of(indices.begin(), indices.end(), [&](int index) {
                       return index >= 0 && (shared->empty() || index < static_cast<int>(shared->size()));
                     });
  if (!known)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: an outline uses points that the file does not contain.");
}
