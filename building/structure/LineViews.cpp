#include "building/structure/LineViews.h"

#include <algorithm>

#include "building/lines/LineQueries.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// Returns the extent of a line over all levels.
LineExtent GetWholeExtent(const WStructure& structure, const WShearLine& line) {
  LineExtent whole{line.GetStart(), line.GetEnd()};
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    const LineExtent extent = GetExtentOnLevel(line, structure.walls, level);
    whole.start = std::min(whole.start, extent.start);
    whole.end = std::max(whole.end, extent.end);
  }
  return whole;
}

}  // namespace

ElevationBox GetElevationBox(const WStructure& structure, const WShearLine& line, int lowest, int highest) {
  const int axis = line.GetOrientation() == WLineOrientation::ConstantX ? 1 : 0;
  const LineExtent extent = GetWholeExtent(structure, line);
  ElevationBox box{line.GetStartPoint(), line.GetEndPoint()};
  box.low[axis] = extent.start;
  box.high[axis] = extent.end;
  const WStorey &bottom = structure.GetStorey(lowest), &top = structure.GetStorey(highest);
  const bool hasFloorAbove = highest < std::ssize(structure.storeys);
  box.low.z = bottom.elevation - bottom.floorDepth;
  box.high.z = top.elevation + top.height + (hasFloorAbove ? structure.GetStorey(highest + 1).floorDepth : 0);
  const auto add = [&](const WMember& member) {
    box.low = box.low.Min(member.GetPoint1()).Min(member.GetPoint2());
    box.high = box.high.Max(member.GetPoint1()).Max(member.GetPoint2());
  };
  for (int beam : line.beams) add(*structure.beams.GetAt(beam));
  for (int i : line.columns) {
    const WMember& column = *structure.columns.GetAt(i);
    if (column.data.bottomLevel < highest && lowest < column.data.topLevel) add(column);
  }
  return box;
}

std::vector<float> GetCrossingCoordinates(const WStructure& structure, const WShearLine& line, int level) {
  const LineExtent extent = GetWholeExtent(structure, line);
  const float margin = ToInternalLength(6, Imperial, Scale::Inch), constant = line.GetConstant();
  const bool alongY = line.GetOrientation() == WLineOrientation::ConstantX;
  const float from = extent.start - margin, to = extent.end + margin;
  const WPoint start = alongY ? WPoint(constant, from) : WPoint(from, constant);
  const WPoint end = alongY ? WPoint(constant, to) : WPoint(to, constant);
  std::vector<float> planes;
  for (const WShearWall* wall : structure.walls) {
    if (wall->level != std::max(level - 1, 1) || wall->IsInterior()) continue;
    const WWallContact contact = wall->LocateSegment(start, end);
    if (contact == WWallContact::Crossing || contact == WWallContact::Tee || contact == WWallContact::CrossingAtEnd ||
        contact == WWallContact::CornerJoint)
      planes.push_back(wall->GetPlaneCoordinate());
  }
  std::sort(planes.begin(), planes.end());
  planes.erase(std::unique(planes.begin(), planes.end(), [](float a, float b) { return AreEqual(a, b); }),
               planes.end());
  return planes;
}
