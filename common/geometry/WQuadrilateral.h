#pragma once
#include "common/geometry/WPolygon.h"

enum class WQuadCorner : int { LowTop = 0, HighTop = 1, HighBottom = 2, LowBottom = 3 };

// How a segment lies to a wall's base line in plan.
enum class WWallContact : int {
  None = 0,
  Crossing = 1,
  Tee = 2,            // one end on the wall, leaving it there
  CrossingAtEnd = 3,  // crosses or meets the wall at one of its ends
  BeyondLowEnd = 4,   // continues the wall from its low end
  BeyondHighEnd = 5,
  CornerJoint = 6,
  SameEnds = 7,
  OnWall = 8,  // both ends on the wall, neither at a corner
  Overlapping = 9,
  LeavingAlong = 10,  // one end on the wall, continuing past the wall's end
  OnWallSecondAtCorner = 11,
  OnWallFirstAtCorner = 12,
  PointOnWall = 13,
};

enum class WHeightOf : int { Lower = 0, Higher = 1, Mean = 2, LowEnd = 3, HighEnd = 4 };

// A wall, a floor or roof area, a block's outline, an opening, a pier: four corners in the order of WQuadCorner. A
// plane runs from its low to its high end, along x or y; the top of a horizontal one is its side of high y.
class WQuadrilateral : public WPolygon {
 public:
  static constexpr float Missing = -999999;  // what an incomplete quadrilateral answers

  WQuadrilateral() = default;
  WQuadrilateral(const WPoint& corner, const WPoint& opposite) { SetFromCorners(corner, opposite); }

  // From two diagonal corners; false, and empty, when they span no plane. `skew`: a vertical plane at any angle.
  bool SetFromCorners(const WPoint& corner, const WPoint& opposite, bool skew = false);
  bool SetFromCorners(const WPoint& corner, const WPoint& opposite, WPointArray& shared, bool skew = false);

  const WPoint* GetCorner(WQuadCorner corner) const { return GetPoint(static_cast<int>(corner)); }
  int GetAlongAxis() const { return OtherAxis(GetOrientation()); }
  float GetPlaneCoordinate() const;
  float GetStart() const;
  float GetEnd() const;
  float GetSpan() const;  // signed: from corner 3 to corner 2
  // The extent along the axis. Skew walls are longer: GetWallLength.
  float GetLength() const { return GetEnd() - GetStart(); }
  WPoint GetLowEnd(bool top = false) const;
  WPoint GetHighEnd(bool top = false) const;
  float GetBaseElevation() const;
  float GetHeight(WHeightOf which) const;
  void SetTopElevation(float elevation);  // moves shared corners for every user
  WPoint GetBaseDirection() const { return GetHighEnd() - GetLowEnd(); }
  WLine GetBaseLine() const { return WLine(GetLowEnd(), GetHighEnd()); }
  float GetPlanAngle() const { return GetBaseLine().GetPlanAngle(); }  // radians, 0 to pi

  // On the line of a wall of this width; a skew wall takes points in twice the width.
  bool IsPointOn(const WPoint& point, float width) const;
  bool IsElevationWithin(float elevation) const;
  WWallContact LocateSegment(const WPoint& from, const WPoint& to, float width = 0) const;
  WWallContact LocateBottomEdge(const WQuadrilateral& other) const;
  std::optional<WQuadCorner> FindBottomCorner(const WPoint& point) const;  // in plan
};
