#pragma once
#include <cmath>
#include <vector>

class CArchive;
class WLine;
class WPolygon;

// The tolerance for all comparisons of points, in stored length units. Below 0, the comparison is relative (1e-5). It
// is changed only for a scope, with SetRevert.
extern float GeometryTolerance;

// The direction of a line, found from its two end points or given by its axis form.
enum class WLineOrientation : int {
  None = -1,
  ConstantX = 0,  // runs along y
  ConstantY = 1,  // runs along x
  Vertical = 3,
  Skew = 4,
};

enum class WPlaceOnLine : int { Off = 0, Before = 1, AtStart = 2, Between = 3, AtEnd = 4, Beyond = 5 };
enum class WPlaceInPolygon : int { Outside = 2, AtVertex = 3, OnEdge = 4, Inside = 5 };

// A point or a direction, in stored length units. The plan is x and y, and z is the elevation.
class WPoint {
 public:
  float x = 0, y = 0, z = 0;

  WPoint() = default;
  WPoint(float x, float y, float z = 0) : x(x), y(y), z(z) {}

  float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
  float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }

  // Compares each coordinate with GeometryTolerance.
  bool operator==(const WPoint& other) const;
  bool IsEqualInPlan(const WPoint& other) const;
  bool operator<(const WPoint& other) const { return x < other.x || (x == other.x && y < other.y); }

  WPoint operator+(const WPoint& other) const { return {x + other.x, y + other.y, z + other.z}; }
  WPoint operator-(const WPoint& other) const { return {x - other.x, y - other.y, z - other.z}; }
  WPoint operator-() const { return {-x, -y, -z}; }
  WPoint operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
  WPoint operator/(float divisor) const;  // unchanged if the divisor is nearly 0
  WPoint& operator+=(const WPoint& other) { return *this = *this + other; }
  WPoint& operator-=(const WPoint& other) { return *this = *this - other; }
  WPoint& operator*=(float factor) { return *this = *this * factor; }
  WPoint& operator/=(float divisor) { return *this = *this / divisor; }

  float Dot(const WPoint& other) const { return x * other.x + y * other.y + z * other.z; }
  WPoint Cross(const WPoint& other) const {
    return {y * other.z - z * other.y, z * other.x - x * other.z, x * other.y - y * other.x};
  }
  float GetLength() const { return std::hypot(x, y, z); }
  float GetPlanLength() const { return std::hypot(x, y); }
  WPoint InPlan() const { return {x, y, 0}; }

  float SetLength(float length);  // returns the old length; a zero vector stays 0
  WPoint GetUnitVector() const;   // a zero vector stays 0; exactly (1, 0, 0) if the vector runs nearly along x
  void Normalize() { *this = GetUnitVector(); }
  float GetAngle(const WPoint& other) const;  // angle between the two directions, 0 to pi
  // Returns the orientation of the segment from this point to the other one.
  WLineOrientation GetOrientation(const WPoint& other) const;

  WPoint Min(const WPoint& other) const;
  WPoint Max(const WPoint& other) const;
  void ClearSmallComponents(float limit);
  void Rotate(double angle);  // about the z axis, counter-clockwise
  // Turns the vector upwards within its own vertical plane. A vertical vector turns towards x or y.
  void Tilt(double angle, bool towardsX = true);

  WPoint ToDisplayUnits() const;
  WPoint ToInternalUnits() const;

  // These functions return where the point lies on the line through two points, or whether it lies there. The point is
  // on the line if its distance is at most |GeometryTolerance|, or 0.001 if GeometryTolerance is relative.
  WPlaceOnLine LocateOnLineInSpace(const WLine& line) const;
  bool IsOnSegmentInSpace(const WLine& line) const;
  bool IsAtLineEndInSpace(const WLine& line) const;
  // Returns where the point lies on the line in plan.
  WPlaceOnLine LocateOnLine(const WLine& line) const;
  bool IsOnLine(const WLine& line) const;
  bool IsAtLineEnd(const WLine& line) const;
  WPoint GetFootOnLine(const WLine& line) const;
  // Returns the line from this point to its foot on `line`.
  WLine GetPerpendicular(const WLine& line) const;
  float GetDistanceToLine(const WLine& line) const;
  void SnapElevationToSegment(const WPoint& from, const WPoint& to);

  // Returns where the point lies relative to a convex polygon, in plan. `edge`, if given, becomes the
  // edge or the vertex on which the point lies.
  WPlaceInPolygon LocateInPolygon(const WPolygon& polygon, WLine* edge = nullptr) const;

  // Returns the distance below which another point counts as the same as this one: 0.001,
  // or more where single precision is coarser.
  float GetResolution() const;

  void Serialize(CArchive& archive);
};

inline const WPoint ORIGIN{0, 0, 0}, X_AXIS{1, 0, 0}, Y_AXIS{0, 1, 0}, Z_AXIS{0, 0, 1};

inline float Distance(const WPoint& a, const WPoint& b) {
  return (b - a).GetLength();
}

// Points of one outline, or the points that all objects of a building share.
class WPointArray : public std::vector<WPoint> {
 public:
  using std::vector<WPoint>::vector;
  bool IsEqual(const WPointArray& other) const;
  int FindOrAdd(const WPoint& point);  // index of the first equal point, or of the new one
  void SortInPlan();
  void ToDisplayUnits();
  void ToInternalUnits();
  void Serialize(CArchive& archive);
};
// Stores an outline or a line as indices of shared points, or loads it. Loading refuses indices for which the
// document has no point. The outline of a building is in the file before the shared points, so the building
// checks the indices of its outline later.
void SerializeSharedIndices(CArchive& archive, std::vector<int>& indices, WPointArray*& shared);

float RoundToIncrement(float value, float increment);  // halves are rounded away from 0; increment 0: the default grid
inline float RadiansToDegrees(float radians) {
  return 180 * radians / 3.1415927f;
}
// Returns the index of the coordinate that changes along a line of this orientation: y if x is constant, otherwise x.
inline int OtherAxis(WLineOrientation orientation) {
  return orientation == WLineOrientation::ConstantX ? 1 : 0;
}
