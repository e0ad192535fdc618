#pragma once
#include "common/geometry/WPolygon.h"

enum class WQuadCorner : int { LowTop = 0, HighTop = 1, HighBottom = 2, LowBottom = 3 };

// Where a segment lies relative to the base line of a wall, in plan.
enum class WWallContact : int {
  None = 0,
  Crossing = 1,
  Tee = 2,            // one end is on the wall, between its corners; the segment leaves the wall there
  CrossingAtEnd = 3,  // crosses or meets the wall at one of the wall's ends
  BeyondLowEnd = 4,   // continues the wall from its low end
  BeyondHighEnd = 5,
  CornerJoint = 6,
  SameEnds = 7,
  OnWall = 8,  // both ends are on the wall, but at no corner
  Overlapping = 9,
  LeavingAlong = 10,  // one end is on the wall; the segment continues beyond the end of the wall
  OnWallSecondAtCorner = 11,
  OnWallFirstAtCorner = 12,
  PointOnWall = 13,
};

enum class WHeightOf : int { Lower = 0, Higher = 1, Mean = 2, LowEnd = 3, HighEnd = 4 };

// Four corners in the order of WQuadCorner: of a wall or a segment of it, an opening, a floor or roof area,
// or the outline of a block. A wall runs from its low to its high end, along x or y. The top of a
// horizontal area is its side with the greater y.
class WQuadrilateral : public WPolygon {
 public:
  static constexpr float Missing = -999999;  // returned for a quadrilateral without corners

  WQuadrilateral() = default;
  WQuadrilateral(const WPoint& corner, const WPoint& opposite) { SetFromCorners(corner, opposite); }

  // Sets the corners from two opposite ones. False if these span no plane; there are no corners
  // then. `skew`: a vertical plane at any angle.
  bool SetFromCorners(const WPoint& corner, const WPoint& opposite, bool skew = false);
  bool SetFromCorners(const WPoint& corner, const WPoint& opposite, WPointArray& shared, bool skew = false);

  const WPoint* GetCorner(WQuadCorner corner) const { return GetPoint(static_cast<int>(corner)); }
  int GetAlongAxis() const { return OtherAxis(GetOrientation()); }
  float GetPlaneCoordinate() const;
  float GetStart() const;
  float GetEnd() const;
  float GetSpan() const;  // from the low bottom corner to the high one; below 0 if the corners are in reverse order
  // Returns the extent along the axis. A skew wall is longer: GetWallLength returns its length.
  float GetLength() const { return GetEnd() - GetStart(); }
  WPoint GetLowEnd(bool top = false) const;
  WPoint GetHighEnd(bool top = false) const;
  float GetBaseElevation() const;
  float GetHeight(WHeightOf which) const;
  void SetTopElevation(float elevation);  // shared corners move for all objects that use them
  WPoint GetBaseDirection() const { return GetHighEnd() - GetLowEnd(); }
  WLine GetBaseLine() const { return WLine(GetLowEnd(), GetHighEnd()); }
  float GetPlanAngle() const { return GetBaseLine().GetPlanAngle(); }  // radians, 0 to pi

  // True if the point lies on a wall of this width, in plan. For a skew wall, the tolerance is twice as large.
  bool IsPointOn(const WPoint& point, float width) const;
  bool IsElevationWithin(float elevation) const;
  WWallContact LocateSegment(const WPoint& from, const WPoint& to, float width = 0) const;
  WWallContact LocateBottomEdge(const WQuadrilateral& other) const;
  // Returns the bottom corner that has the same place in plan as the point, or nothing.
  std::optional<WQuadCorner> FindBottomCorner(const WPoint& point) const;
};
