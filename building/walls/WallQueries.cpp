#include "building/walls/WallQueries.h"

#include "common/units/Tolerances.h"

namespace WallWhere {

Test OnLevel(int level) {
  return [=](const WShearWall& wall) { return wall.level == level; };
}
Test OfType(WallType type) {
  return [=](const WShearWall& wall) { return wall.type == type; };
}
Test IsShearWall() {
  return [](const WShearWall& wall) { return wall.IsShearWall(); };
}
Test HasClass(SheathingClass sheathing) {
  return [=](const WShearWall& wall) {
    return wall.sides[0].sheathing.GetDesignClass() == sheathing ||
           wall.sides[1].sheathing.GetDesignClass() == sheathing;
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

}  // namespace WallWhere

void SortByPosition(WWallArray& walls) {
  walls.Sort([](const WShearWall& a, const WShearWall& b) { return a.GetStart() < b.GetStart(); });
}
