#pragma once
#include <array>
#include <vector>

#include "common/geometry/WPoint.h"

class WPolygon;
class WQuadrilateral;

enum class WCrossing : int {
  None = 0,
  Crossing = 1,
  Parallel = 2,  // and apart
  Disjoint = 3,  // on one line, as all that follow
  TouchingEnds = 4,
  Overlapping = 5,
  Within = 6,  // this line lies within the other
  SameEnds = 7,
  Containing = 8,
};

// How a segment lies to a convex polygon.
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

// A line or segment: in axis form (orientation, constant coordinate, range along the axis) or by two end points, which
// are its own or two of the points that a building's objects share. Stored length units.
class WLine {
 public:
  explicit WLine(WLineOrientation orientation = WLineOrientation::ConstantX, float constant = 0);
  WLine(const WPoint& point1, const WPoint& point2);
  WLine(const WPoint& point1, const WPoint& point2, WPointArray& shared);  // enters the points there
  WLine WithOwnPoints() const;

  // By end points where both lines have them, else by the axis form.
  bool operator==(const WLine& other) const;

  bool HasEndPoints() const { return hasEndPoints_; }
  void SetHasEndPoints(bool has) { hasEndPoints_ = has; }
  const WPoint& GetPoint1() const { return shared_ ? (*shared_)[indices_[0]] : points_[0]; }
  const WPoint& GetPoint2() const { return shared_ ? (*shared_)[indices_[1]] : points_[1]; }
  WPoint GetStartPoint() const;
  WPoint GetEndPoint() const;
  WLineOrientation GetOrientation() const;
  float GetConstant() const;  // 0.00001 where the line has none, as the next two
  float GetStart() const;
  float GetEnd() const;
  float GetLength() const;
  float GetPlanLength() const { return GetDirection().GetPlanLength(); }
  WPoint GetMidPoint() const { return (GetPoint1() + GetPoint2()) / 2; }
  const WPoint& GetLowerPoint() const { return GetPoint2().z >= GetPoint1().z ? GetPoint1() : GetPoint2(); }
  const WPoint& GetUpperPoint() const { return GetPoint1().z > GetPoint2().z ? GetPoint1() : GetPoint2(); }
  WPoint GetDirection() const { return GetPoint2() - GetPoint1(); }
  // Radians from the x axis: 0 to pi, or to 2 pi with the sense of the line.
  float GetPlanAngle(bool fullCircle = false) const;
  float GetDistanceFromStart(const WPoint& point, bool inPlan) const;

  void SetPoint1(const WPoint& point);  // moves a shared point for every user
  void SetPoint2(const WPoint& point);
  void SetStart(float start);
  void SetEnd(float end);
  void SetConstant(float constant);
  void SetOrientation(WLineOrientation orientation);
  void Set(WLineOrientation orientation, float constant, float start, float end);
  void SetFromFace(const WQuadrilateral& face);
  void Reverse();
  bool ClipTo(const WLine& other);  // true when changed
  // What lies above, below or outside is cut off; false when nothing of the line would remain.
  bool TrimAbove(float elevation);
  bool TrimBelow(float elevation);
  bool TrimToElevations(float bottom, float top);
  void SetElevationsFromSegment(const WPoint& from, const WPoint& to);

  WPoint GetPointAtShare(float share) const;            // 0 the first end point, 1 the second
  WPoint GetPointAtPlanDistance(float distance) const;  // along a vertical line: height
  float GetElevationAt(float x, float y) const;
  WPointArray GetOutline(const WPoint& offset, bool centred) const;
  bool IsCollinear(const WLine& other) const;  // the same orientation and constant
  bool IsParallel(const WLine& other) const;
  bool IsParallelInPlan(const WLine& other) const;
  bool ContainsValue(float value) const;
  // A start counts at this line's start and not at its end, an end the other way round.
  bool ContainsStartOf(const WLine& other) const;
  bool ContainsEndOf(const WLine& other) const;
  bool TouchesInPlan(const WLine& other) const;
  // -1: both ends of the other segment lie on one side; 1: its line is nearer to this line's second end point; else 0.
  int CompareEndDistances(const WLine& other) const;
  WCrossing Intersect(const WLine& other, WPoint* crossing = nullptr) const;  // in plan, allowing 25 mm
  WPolygonCrossing LocateInPolygon(const WPolygon& polygon, std::array<WPoint, 2>* crossings = nullptr) const;
  bool CrossesPolygon(const WPolygon& polygon) const;

  void Serialize(CArchive& archive);

  // The shared points of the end points; null when the line has its own.
  WPointArray* GetSharedPoints() const { return shared_; }
  void FollowPoints(WPointArray& copy) {  // after the building was copied with its points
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
