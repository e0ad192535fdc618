#include "layoutapp/editor/PlanPicking.h"

#include <algorithm>
#include <cmath>

#include "common/edition/LayoutFeatures.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutContent.h"

namespace {

bool IsAtEnd(const WShearWall& wall, const WPoint& point, float tolerance) {
  return (wall.GetLowEnd() - point).GetPlanLength() <= tolerance ||
         (wall.GetHighEnd() - point).GetPlanLength() <= tolerance;
}

// Moves a coordinate to the nearest line within reach.
class NearestLine {
 public:
  NearestLine(float coordinate, float reach) : from_(coordinate), nearest_(coordinate), distance_(reach) {}
  void Try(float line) {
    if (std::abs(line - from_) > distance_) return;
    distance_ = std::abs(line - from_);
    nearest_ = line;
  }
  float Get() const { return nearest_; }

 private:
  const float from_;
  float nearest_, distance_;
};

}  // namespace

int FindWallAt(const WStructure& structure, int level, const WPoint& point, float tolerance) {
  std::vector<int> found = structure.walls.MatchIndices(
      [&](const WShearWall& wall) { return wall.level == level && wall.IsPointOn(point.InPlan(), 2 * tolerance); });
  if (found.size() > 1)
    std::erase_if(found, [&](int wall) { return IsAtEnd(*structure.walls.GetAt(wall), point, tolerance); });
  return found.size() == 1 ? found.front() : -1;
}

std::vector<int> FindWallsEndingAt(const WStructure& structure, int level, const WPoint& point, float tolerance) {
  return structure.walls.MatchIndices(
      [&](const WShearWall& wall) { return wall.level == level && IsAtEnd(wall, point, tolerance); });
}

namespace {
double GetDistance(const WMember& member, const WPoint& point) {
  const PlanSegment line{member.GetPoint1(), member.GetPoint2()};
  const PlanAxis axis(line);
  const double along = std::clamp(axis.Along(point), 0.0, axis.length);
  return PlanDistance(axis.length > 0 ? Interpolate(line.from, line.to, along / axis.length) : line.from, point);
}

int FindMemberAt(const WMemberArray& members, int level, const WPoint& point, float tolerance) {
  const auto found = members.MatchIndices(
      [&](const WMember& member) { return member.data.level == level && GetDistance(member, point) <= tolerance; });
  return found.empty() ? -1 : found.front();
}
}  // namespace

int FindBeamAt(const WStructure& structure, int level, const WPoint& point, float tolerance) {
  return FindMemberAt(structure.beams, level, point, tolerance);
}
int FindColumnAt(const WStructure& structure, int level, const WPoint& point, float tolerance) {
  return FindMemberAt(structure.columns, level, point, tolerance);
}

int FindFramedAt(const WFrame& frame, const WPoint& point, float tolerance) {
  int nearest = -1;
  double least = tolerance;
  for (int i = 0; i < frame.members.GetSize(); ++i) {
    const WMember& member = *frame.members.GetAt(i);
    const bool isOffered =
        member.IsWallStud() || (member.IsJoist() && member.data.specialKind != SpecialKind::JoistHeader);
    const double distance = GetDistance(member, point);
    if (!isOffered || distance > least) continue;
    nearest = i;
    least = distance;
  }
  return nearest;
}

std::string DescribePicked(const WFrame& frame, int member) {
  const WMember* picked = frame.members[member];
  return picked ? picked->data.description + " is the first member that will be designed." : "";
}

int FindJoistAreaAt(const WStructure& structure, int level, const WPoint& point) {
  const auto found = structure.joistAreas.MatchIndices(
      [&](const WDiaphragm& area) { return area.level == level && IsInsideConvexPolygon(point, area.GetCorners()); });
  return found.empty() ? -1 : found.front();
}

int FindBlockAt(const WStructure& structure, const WPoint& point, float tolerance) {
  const WBlock* block = structure.blocks.FindAtPoint(point, tolerance);
  return block ? structure.blocks.IndexOf(block) : -1;
}

int FindOpeningAt(const WShearWall& wall, const WPoint& point) {
  const auto found = std::ranges::find_if(wall.openings, [&](const WOpening& opening) {
    const float along = point[wall.GetAlongAxis()];
    return along >= opening.GetStart() && along <= opening.GetEnd();
  });
  return found == wall.openings.end() ? -1 : static_cast<int>(found - wall.openings.begin());
}

LayoutSelection SelectLevel(const LayoutContent& content) {
  const WStructure& structure = content.structure;
  const auto isHere = [&](const WMember& member) { return member.data.level == content.level; };
  const auto isOnLevel = [&](const auto& part) { return part.level == content.level; };
  LayoutSelection selection{.walls = structure.walls.MatchIndices(isOnLevel)};
  if (!GetLayoutFeatures().framing) return selection;
  selection.beams = structure.beams.MatchIndices(isHere);
  selection.columns = structure.columns.MatchIndices(isHere);
  selection.joistAreas = structure.joistAreas.MatchIndices(isOnLevel);
  return selection;
}

float GetSnapStep(const LayoutContent& content, float tolerance) {
  static constexpr float Imperial[] = {1, 3, 6, 12, 24, 60, 120}, Metric[] = {1, 2, 4, 10, 20, 40, 100};
  const float spacing = content.settings.plan.gridSpacing, least = tolerance * (1 - DefaultTolerance);
  const auto& multiples = IsMetric() || IsMetricBasis() ? Metric : Imperial;
  const auto* found = std::ranges::find_if(multiples, [&](float each) { return each * spacing >= least; });
  return spacing * (found == std::end(multiples) ? std::end(multiples)[-1] : *found);
}

WPoint SnapToGrid(const LayoutContent& content, const WPoint& point, float tolerance) {
  const float step = GetSnapStep(content, tolerance);
  return {RoundToIncrement(point.x, step), RoundToIncrement(point.y, step)};
}

WPoint SnapToWalls(const LayoutContent& content, const WPoint& point, float tolerance) {
  const float reach = IsMetricBasis() ? 300 : 12;
  const WPoint grid = SnapToGrid(content, point, tolerance);
  NearestLine x(point.x, reach), y(point.y, reach);
  bool onX = false, onY = false;
  // Away from walls, points snap to the grid. Within this distance of a wall's end they snap to that end: one wall may
  // continue another there, as at the corner of a garage next to a house.
  const float joint = std::max(tolerance, content.settings.buildingDefaults.wallThickness);
  NearestLine jointX(grid.x, joint), jointY(grid.y, joint);
  // A corner also counts if the mouse is a few pixels outside it.
  const auto isNear = [&](const WShearWall& wall) {
    const WPoint beside =
        wall.GetOrientation() == WLineOrientation::ConstantX ? WPoint(0, tolerance) : WPoint(tolerance, 0);
    return wall.IsPointOn(point.InPlan(), 2 * reach) || wall.IsPointOn(point.InPlan() + beside, 2 * reach) ||
           wall.IsPointOn(point.InPlan() - beside, 2 * reach);
  };
  for (const WShearWall* wall : content.structure.walls) {
    if (wall->level != content.level || !isNear(*wall)) continue;
    if (wall->GetOrientation() == WLineOrientation::ConstantX) x.Try(wall->GetPlaneCoordinate()), onX = true;
    if (wall->GetOrientation() == WLineOrientation::ConstantY) y.Try(wall->GetPlaneCoordinate()), onY = true;
    if (wall->GetOrientation() == WLineOrientation::Skew) continue;
    for (const float end : {wall->GetStart(), wall->GetEnd()}) (wall->GetAlongAxis() == 0 ? jointX : jointY).Try(end);
  }
  return {onX ? x.Get() : jointX.Get(), onY ? y.Get() : jointY.Get()};
}

WPoint SnapToFraming(const LayoutContent& content, const WPoint& point, float tolerance) {
  const float reach = std::max(tolerance, content.settings.buildingDefaults.wallThickness);
  std::vector<WPoint> places;
  for (const WMember* column : content.structure.columns)
    if (column->data.level == content.level) places.push_back(column->GetPoint2());
  for (const WMember* beam : content.structure.beams)
    if (beam->data.level == content.level) places.insert(places.end(), {beam->GetPoint1(), beam->GetPoint2()});
  const auto distance = [&](const WPoint& place) { return PlanDistance(place, point); };
  const auto nearest = std::ranges::min_element(places, {}, distance);
  if (nearest != places.end() && distance(*nearest) <= reach) return nearest->InPlan();
  return SnapToWalls(content, point, tolerance);
}

// Snaps to whole feet or quarters of a metre. On a large drawing, finer steps are used if they are easy to hit.
WPoint SnapToBlockGrid(const LayoutContent& content, const WPoint& point, float tolerance) {
  constexpr float EasySteps = 4;  // grid lines are easy to hit if they are this many mouse tolerances apart
  const float round = IsMetric() || IsMetricBasis() ? ToInternalLength(250, Metric, Scale::Millimetre)
                                                    : ToInternalLength(1, Imperial, Scale::Foot);
  return SnapToGrid(content, point, std::max(tolerance, std::min(EasySteps * tolerance, round)));
}

WPoint SnapToBlocks(const LayoutContent& content, const WPoint& point, float tolerance, int except) {
  const WPoint grid = SnapToBlockGrid(content, point, tolerance);
  NearestLine x(point.x, tolerance), y(point.y, tolerance);
  for (int i = 0; i < content.structure.blocks.GetSize(); ++i) {
    if (i == except) continue;
    const WBlock& block = *content.structure.blocks.GetAt(i);
    for (const float place : {block.GetHigh().x, block.GetLow().x}) x.Try(place);
    for (const float place : {block.GetHigh().y, block.GetLow().y}) y.Try(place);
  }
  return {x.Get() == point.x ? grid.x : x.Get(), y.Get() == point.y ? grid.y : y.Get()};
}
