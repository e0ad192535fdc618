#include "memberapp/concept/editor/PlanSection.h"

#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/editor/PlanPicking.h"

namespace {

constexpr float Same = 0.001f;

// Returns x along the section, y as the elevation, and z as the distance from the plane of the section.
WPoint Project(const GRIDLINE& line, const WPoint& point) {
  if (line.axis == GridAxis::EastWest) return {point.x, point.z, point.y - line.position};
  return {point.y, point.z, line.position - point.x};
}

// Returns the corners of a column or wall: first the top, then the bottom in the opposite order. Returns none for a
// wall above a member that can't carry it.
std::vector<WPoint> GetVerticalCorners(const ConceptPlan& plan, PlanItem item) {
  const BEAM& member = plan.verticals[item.slot];
  const auto foot = [&](const WPoint& top, float height) {
    return WPoint(top.x, top.y, member.level == 0 ? 0 : top.z - height);
  };
  const WPoint start = plan.GetGridPoint(member.points[0], member.level);
  if (item.kind == PlanItemKind::Column) return {start, foot(start, member.locations[1])};
  if (member.level > 0 && FindVerticalSupport(plan, member).obstruction) return {};
  const WPoint end = plan.GetGridPoint(member.points[1], member.level);
  return {start, end, foot(end, member.endHeight), foot(start, member.startHeight)};
}

std::vector<WPoint> GetCorners(const ConceptPlan& plan, PlanItem item) {
  if (item.kind == PlanItemKind::JoistArea) return GetJoistAreaCorners(plan, plan.joistAreas[item.slot]);
  if (item.kind != PlanItemKind::Beam) return GetVerticalCorners(plan, item);
  const PlanSegment segment = plan.GetSegment(item);
  return {segment.from, segment.to};
}

SectionPlace FindPlace(const std::vector<WPoint>& points) {
  const auto [nearest, farthest] = std::ranges::minmax(points, {}, &WPoint::z);
  if (farthest.z < -Same) return SectionPlace::Negative;
  if (nearest.z > Same) return SectionPlace::Positive;
  return farthest.z - nearest.z < Same ? SectionPlace::InPlane : SectionPlace::Cut;
}

// Returns how a member appears in a vertical section of the building. If it appears as a line, the
// shape has only the two ends of this line.
SectionShape MakeShape(PlanItem item, std::vector<WPoint> points) {
  SectionPlace place = FindPlace(points);
  for (WPoint& point : points) point.z = 0;
  const auto [first, last] = std::ranges::minmax(points, std::less());
  const float length = Distance(first, last);
  if (length < Same) return {item, place, SectionForm::EndOn, {first}};
  const bool straight = std::ranges::all_of(points, [&, from = first, to = last](const WPoint& point) {
    return std::fabs((to - from).Cross(point - from).z) < GetPlanTolerance() / 10 * length;
  });
  if (item.kind == PlanItemKind::JoistArea && place == SectionPlace::Cut) place = SectionPlace::InPlane;
  if (straight) return {item, place, SectionForm::Bar, {first, last}};
  return {item, place, SectionForm::Face, std::move(points)};
}

}  // namespace

std::vector<SectionShape> CutSection(const ConceptPlan& plan, int gridline) {
  std::vector<SectionShape> shapes;
  for (const auto kind : {PlanItemKind::Wall, PlanItemKind::Column, PlanItemKind::Beam, PlanItemKind::JoistArea})
    for (const int slot : plan.GetSlots(kind)) {
      std::vector<WPoint> points = GetCorners(plan, {kind, slot});
      for (WPoint& point : points) point = Project(plan.gridlines[gridline], point);
      if (!points.empty()) shapes.push_back(MakeShape({kind, slot}, std::move(points)));
    }
  std::ranges::stable_sort(shapes, {}, &SectionShape::place);
  return shapes;
}

int FindFirstGridline(const ConceptPlan& plan, GridAxis axis) {
  const std::vector<int> slots = SortGridlines(plan, axis);
  return slots.empty() ? NoSlot : slots.front();
}

int FindNeighbourGridline(const ConceptPlan& plan, int gridline, int steps) {
  if (!plan.gridlines.Has(gridline)) return NoSlot;
  const std::vector<int> slots = SortGridlines(plan, plan.gridlines[gridline].axis);
  const auto index = std::ranges::find(slots, gridline) - slots.begin() + steps;
  return index >= 0 && index < std::ssize(slots) ? slots[index] : NoSlot;
}

WPoint GetSectionExtent(const ConceptPlan& plan, GridAxis axis) {
  const int top = plan.GetLevelCount() - 1;
  float height = plan.levels[top];
  for (const int slot : plan.elevations.Slots())
    height = std::max(height, plan.GetGridpointElevation(plan.elevations[slot].point, top));
  return {GetLastGridPosition(plan, GetCrossAxis(axis)), height};
}
