#include "building/blocks/WFace.h"

#include <algorithm>

#include "common/units/Tolerances.h"

WFace::WFace(int index, int storey)
    : WLine(index % 2 == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX),
      index_(index),
      storey_(storey) {}

void WFace::BuildFromWalls(const WWallArray& buildingWalls, int blockIndex) {
  *this = WFace(index_, storey_);
  struct Range {
    float low = 0, high = 0;
    bool any = false;
    void Add(float from, float to) {
      low = any ? std::min(low, from) : from;
      high = any ? std::max(high, to) : to;
      any = true;
    }
  } planes, extent;
  for (int i = 0; i < buildingWalls.GetSize(); ++i) {
    const WShearWall& wall = *buildingWalls.GetAt(i);
    const WLineOrientation orientation = wall.GetOrientation();
    if (wall.level != storey_ || orientation == WLineOrientation::Skew) continue;
    const bool onFace = orientation == GetOrientation() && static_cast<int>(wall.GetStoreyWallIndex()) == index_;
    const float plane = wall.GetPlaneCoordinate();
    if (blockIndex == -1) {
      // For the whole building, interior walls count for the position of the
      // face, and perpendicular walls for its ends.
      (orientation == GetOrientation() ? planes : extent).Add(plane, plane);
    } else if (onFace && wall.blockIndex == blockIndex) {
      planes.Add(plane, plane);
      extent.Add(wall.GetStart(), wall.GetEnd());
    }
    if (onFace && (blockIndex == -1 || wall.blockIndex == blockIndex)) walls_.push_back(i);
  }
  std::stable_sort(walls_.begin(), walls_.end(), [&](int a, int b) {
    return buildingWalls.GetAt(a)->GetPlaneCoordinate() < buildingWalls.GetAt(b)->GetPlaneCoordinate();
  });
  if (!planes.any) return;
  isOpen_ = false;
  SetConstant(IsOuterHigh() ? planes.high : planes.low);
  if (!extent.any) return;
  SetStart(extent.low);
  SetEnd(extent.high);
}

int WFace::FindWallAt(const WWallArray& buildingWalls, float position, float coordinate) const {
  int nearest = -1;
  const auto distance = [&](int wall) {
    return std::abs(buildingWalls.GetAt(wall)->GetPlaneCoordinate() - coordinate);
  };
  for (int wall : walls_) {
    const float start = buildingWalls.GetAt(wall)->GetStart(), end = buildingWalls.GetAt(wall)->GetEnd();
    const bool covers = (start <= position && position <= end) || AreEqual(start, position) || AreEqual(end, position);
    if (covers && (nearest == -1 || distance(wall) < distance(nearest))) nearest = wall;
  }
  return nearest;
}
