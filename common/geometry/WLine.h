#pragma once
#include <array>
#include <vector>

#include "common/geometry/WPoint.h"

class WPolygon;
class WQuadrilateral;

enum class WCrossing : int {
  None = 0,
  Crossing = 1,
  Parallel = 2,  // on different lines
  Disjoint = 3,  // on the same line with a gap between them; the types below are also on the same line
  TouchingEnds = 4,
  Overlapping = 5,
  Within = 6,  // this line lies within the other
  SameEnds = 7,
  Containing = 8,
};

// Where a segment lies relative to a convex polygon.
enum class WPolygonCrossing : int {
  None = -1,
  Apart = 0,
  TouchesVertex = 1,
  TouchesWithEnd = 2,
  AlongEdgeFromEnd = 3,
  OnEdge = 4,
  OnEdgeFromVertex = 5,
  ContainsEdge = 6,
  Leaves = 7,  // one end inside, the other outside
  InsideToBoundary = 8,
  Inside = 9,
  Chord = 10,
  ThroughFromBoundary = 11,
  Through = 12,
};

// A line or segment, in stored length units. It has either an axis form (orientation, constant
// coordinate, and range along the axis) or two end points. The end points are its own, or two of the
// points that the objects of a building share.
class WLine {
 public:
  explicit WLine(WLineOrientation orientation = WLineOrientation::ConstantX, float constant = 0);
  WLine(const WPoint& point1, const WPoint& point2);
  WLine(const WPoint& point1, const WPoint& point2, WPointArray& shared);  // adds the points to `shared`
  WLine WithOwnPoints() const;

  // Compares the end points if this line has them. Otherwise compares orientation, constant coordinate and range.
  bool operator==(const WLine& other) const;

  bool HasEndPoints() const { return hasEndPoints_; }
  void SetHasEndPoints(bool has) { hasEndPoints_ = has; }
  const WPoint& GetPoint1() const { return shared_ ? (*shared_)[indices_[0]] : points_[0]; }
  const WPoint& GetPoint2() const { return shared_ ? (*shared_)[indices_[1]] : points_[1]; }
  WPoint GetStartPoint() const;
  WPoint GetEndPoint() const;
  WLineOrientation GetOrientation() const;
  // GetConstant returns 0.00001 unless the line runs along x or y. GetStart and GetEnd return
  // that value if the line has no orientation.
  float GetConstant() const;
  float GetStart() const;
  float GetEnd() const;
  float GetLength() const;
  float GetPlanLength() const { return GetDirection().GetPlanLength(); }
  WPoint GetMidPoint() const { return (GetPoint1() + GetPoint2()) / 2; }
  const WPoint& GetLowerPoint() const { return GetPoint2().z >= GetPoint1().z ? GetPoint1() : GetPoint2(); }
  const WPoint& GetUpperPoint() const { return GetPoint1().z > GetPoint2().z ? GetPoint1() : GetPoint2(); }
  WPoint GetDirection() const { return GetPoint2() - GetPoint1(); }
  // Returns the angle from the x axis in radians: 0 to pi, or with `fullCircle` 0 to 2 pi,
  // which depends on the direction of the line.
  float GetPlanAngle(bool fullCircle = false) const;
  float GetDistanceFromStart(const WPoint& point, bool inPlan) const;

  void SetPoint1(const WPoint& point);  // a shared point moves for all objects that use it
  void SetPoint2(const WPoint& point);
  void SetStart(float start);
  void SetEnd(float end);
  void SetConstant(float constant);
  void SetOrientation(WLineOrientation orientation);
  void Set(WLineOrientation orientation, float constant, float start, float end);
  void SetFromFace(const WQuadrilateral& face);
  void Reverse();
  // Shortens this line to the range of `other` along the axis. Returns true if the line has changed.
  bool ClipTo(const WLine& other);
  // Cut off the part of the line above or below the elevation. Return false if nothing of the line would remain.
  bool TrimAbove(float elevation);
  bool TrimBelow(float elevation);
  bool TrimToElevations(float bottom, float top);
  void SetElevationsFromSegment(const WPoint& from, const WPoint& to);

  WPoint GetPointAtShare(float share) const;            // share 0: the first end point; 1: the second
  WPoint GetPointAtPlanDistance(float distance) const;  // on a vertical line, the distance is a height
  float GetElevationAt(float x, float y) const;
  WPointArray GetOutline(const WPoint& offset, bool centred) const;
  // True if both lines have the same orientation and the same constant coordinate.
  bool IsCollinear(const WLine& other) const;
  bool IsParallel(const WLine& other) const;
  bool IsParallelInPlan(const WLine& other) const;
  bool ContainsValue(float value) const;
  // True if the other line starts (or ends) on this line. False if the lines only follow one another: if the other line
  // starts where this one ends, or the reverse.
  bool ContainsStartOf(const WLine& other) const;
  bool ContainsEndOf(const WLine& other) const;
  bool TouchesInPlan(const WLine& other) const;
  // Returns -1 if both ends of the other segment lie on one side of this line. Otherwise returns 1 if the second end
  // point of this line is at least as near to the other line as the first one, and 0 if not.
  int CompareEndDistances(const WLine& other) const;
  // Returns how the lines meet in plan, with a tolerance of 25 mm.
  WCrossing Intersect(const WLine& other, WPoint* crossing = nullptr) const;
  WPolygonCrossing LocateInPolygon(const WPolygon& polygon, std::array<WPoint, 2>* crossings = nullptr) const;
  bool CrossesPolygon(const WPolygon& polygon) const;

  void Serialize(CArchive& archive);

  // Returns the shared points that the end points belong to; null if the line has its own.
  WPointArray* GetSharedPoints() const { return shared_; }
  // Called after the building was copied: the line then uses the copied points instead of the original ones.
  void FollowPoints(WPointArray& copy) {
    if (shared_) shared_ = &copy;
  }

 private:
  void RebuildPoints();

  WLineOrientation orientation_ = WLineOrientation::ConstantX;
  float constant_ = 0, start_ = 0, end_ = 0;
  bool hasEndPoints_ = false;
  std::array<WPoint, 2> points_;
  std::array<int, 2> indices_{-1, -1};
  WPointArray* shared_ = nullptr;  // not owned
};

using WLineArray = std::vector<WLine>;
float GetTotalLength(const WLineArray& lines);
float GetTotalPlanLength(const WLineArray& lines);
