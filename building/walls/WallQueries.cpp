#include "building/walls/WallQueries.h"

#include "common/base/SetRevert.h"
#include "common/units/Tolerances.h"

namespace WallWhere {

Test OnLevel(int level) {
  return [=](const WShearWall& wall) { return wall.level == level; };
}
Test Above(int level) {
  return [=](const WShearWall& wall) { return wall.level > level; };
}
Test Below(int level) {
  return [=](const WShearWall& wall) { return wall.level < level; };
}
Test Along(WLineOrientation orientation) {
  return [=](const WShearWall& wall) { return wall.GetOrientation() == orientation; };
}
Test InPlane(float coordinate) {
  return [=](const WShearWall& wall) { return AreEqual(wall.GetPlaneCoordinate(), coordinate); };
}
Test OnFace(WFaceIndex face) {
  return [=](const WShearWall& wall) { return wall.faceIndex == face; };
}
Test IsInterior() {
  return [](const WShearWall& wall) { return wall.IsInterior(); };
}
Test OfType(WallType type) {
  return [=](const WShearWall& wall) { return wall.type == type; };
}
Test IsShearWall() {
  return [](const WShearWall& wall) { return wall.IsShearWall(); };
}
Test HasMaterial(SheathingMaterial material) {
  return [=](const WShearWall& wall) {
    return wall.sides[0].sheathing.material == material || wall.sides[1].sheathing.material == material;
  };
}
Test HasClass(SheathingClass sheathing) {
  return [=](const WShearWall& wall) {
    return wall.sides[0].sheathing.GetDesignClass() == sheathing ||
           wall.sides[1].sheathing.GetDesignClass() == sheathing;
  };
}

Test HasCornerAt(const WPoint& point, float tolerance) {
  return [=](const WShearWall& wall) {
    SetRevert scope(GeometryTolerance, tolerance < 0 ? GeometryTolerance : tolerance);
    return wall.FindBottomCorner(point).has_value();
  };
}

Test MeetsLine(const WPoint& point, const WPoint& direction) {
  const WLine line(point, {point.x + direction.x, point.y + direction.y, point.z});
  return [=](const WShearWall& wall) {
    const WCrossing crossing = line.Intersect(wall.GetBaseLine());
    return crossing == WCrossing::Crossing || crossing == WCrossing::Overlapping || crossing == WCrossing::Within;
  };
}

Test OverlapsAlong(const WQuadrilateral& other) {
  const bool skew = other.GetOrientation() == WLineOrientation::Skew;
  const int axis = other.GetAlongAxis();
  const float low = other.GetStart(), high = other.GetEnd();
  return [=](const WShearWall& wall) {
    if (skew || wall.GetOrientation() == WLineOrientation::Skew) return true;
    const float from = wall.GetLowEnd()[axis], to = wall.GetHighEnd()[axis];
    if (AreEqual(from, to))
      // A perpendicular wall overlaps the other wall if it stands between the ends of that wall.
      return (low < from || AreEqual(low, from)) && (from < high || AreEqual(from, high));
    return high > from && to > low && !AreEqual(high, from) && !AreEqual(low, to);
  };
}

namespace {
// Returns a test for walls parallel to another one, or perpendicular if `square`. Skew walls are compared by
// their directions, other walls by their axes.
Test CompareDirections(const WQuadrilateral& other, bool square) {
  const WLineOrientation orientation = other.GetOrientation();
  const WPoint direction = other.GetBaseDirection().InPlan().GetUnitVector();
  return [=](const WShearWall& wall) {
    const bool skew = orientation == WLineOrientation::Skew, wallSkew = wall.GetOrientation() == WLineOrientation::Skew;
    if (skew != wallSkew) return false;
    if (!skew) return (wall.GetOrientation() == orientation) != square;
    const WPoint own = wall.GetBaseDirection().InPlan().GetUnitVector();
    return IsNearZero(square ? direction.Dot(own) : direction.Cross(own).GetLength());
  };
}
}  // namespace

Test IsParallel(const WQuadrilateral& wall) {
  return CompareDirections(wall, false);
}
Test IsSquareTo(const WQuadrilateral& wall) {
  return CompareDirections(wall, true);
}

}  // namespace WallWhere

void SortByPosition(WWallArray& walls) {
  walls.Sort([](const WShearWall& a, const WShearWall& b) { return a.GetStart() < b.GetStart(); });
}
