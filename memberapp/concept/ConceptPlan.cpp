#include "memberapp/concept/ConceptPlan.h"

#include "memberapp/concept/PlanGeometry.h"

namespace {

const BEAM& GetMemberRecord(const ConceptPlan& plan, PlanItem member) {
  return member.kind == PlanItemKind::Beam ? plan.beams[member.slot] : plan.verticals[member.slot];
}

}  // namespace

PlanItemKind GetPlanItemKind(Usage groupKind) {
  switch (groupKind) {
    case Usage::Column: return PlanItemKind::Column;
    case Usage::WallStud:
    case Usage::WallPanel: return PlanItemKind::Wall;
    case Usage::Beam:
    case Usage::RoofBeam: return PlanItemKind::Beam;
    default: return PlanItemKind::JoistArea;
  }
}

std::vector<int> ConceptPlan::GetSlots(PlanItemKind kind) const {
  switch (kind) {
    case PlanItemKind::Beam: return beams.Slots();
    case PlanItemKind::JoistArea: return joistAreas.Slots();
    case PlanItemKind::Load: return loads.Slots();
    default: return verticals.Slots([&](const BEAM& one) { return IsWall(one) == (kind == PlanItemKind::Wall); });
  }
}

std::vector<int> ConceptPlan::GetSlots(PlanItemKind kind, int level) const {
  std::vector<int> slots = GetSlots(kind);
  std::erase_if(slots, [&](int slot) {
    return kind == PlanItemKind::Load ? !loads[slot].onLevel.at(level) : GetLevel({kind, slot}) != level;
  });
  return slots;
}

bool ConceptPlan::Has(PlanItem item) const {
  switch (item.kind) {
    case PlanItemKind::Beam: return beams.Has(item.slot);
    case PlanItemKind::JoistArea: return joistAreas.Has(item.slot);
    case PlanItemKind::Load: return loads.Has(item.slot);
    default: return verticals.Has(item.slot) && IsWall(verticals[item.slot]) == (item.kind == PlanItemKind::Wall);
  }
}

const std::string& ConceptPlan::GetName(PlanItem item) const {
  if (item.kind == PlanItemKind::Load) return loads[item.slot].name;
  return item.kind == PlanItemKind::JoistArea ? joistAreas[item.slot].name : GetMemberRecord(*this, item).name;
}

int ConceptPlan::GetGroup(PlanItem member) const {
  if (member.kind == PlanItemKind::Load) return NoSlot;
  return member.kind == PlanItemKind::JoistArea ? joistAreas[member.slot].group : GetMemberRecord(*this, member).group;
}

int ConceptPlan::GetLevel(PlanItem member) const {
  if (member.kind == PlanItemKind::JoistArea) return joistAreas[member.slot].level;
  if (member.kind != PlanItemKind::Load) return GetMemberRecord(*this, member).level;
  int level = MostPlanLevels - 1;
  while (level > 0 && !loads[member.slot].onLevel[level]) --level;
  return level;
}

std::span<const GRIDPOINT> ConceptPlan::GetPoints(PlanItem item) const {
  if (item.kind == PlanItemKind::JoistArea) return joistAreas[item.slot].GetCorners();
  if (item.kind == PlanItemKind::Load) return std::span(loads[item.slot].points).first(loads[item.slot].pointCount);
  const BEAM& member = GetMemberRecord(*this, item);
  return std::span(member.points).first(item.kind == PlanItemKind::Column ? 1 : member.spanCount + 1);
}

WPoint ConceptPlan::GetGridPoint(GRIDPOINT point) const {
  return {gridlines[point.northSouth].position, gridlines[point.eastWest].position};
}

std::vector<WPoint> ConceptPlan::GetGridPoints(std::span<const GRIDPOINT> points) const {
  std::vector<WPoint> located;
  for (GRIDPOINT point : points) located.push_back(GetGridPoint(point));
  return located;
}

float ConceptPlan::GetGridpointElevation(GRIDPOINT point, int level) const {
  const int raised = elevations.Find([&](const GRIDPOINTELEV& one) { return one.point == point; });
  return levels.at(level) + (raised == NoSlot ? 0 : elevations[raised].offsets[level]);
}

WPoint ConceptPlan::GetGridPoint(GRIDPOINT point, int level) const {
  return GetGridPoint(point) + WPoint(0, 0, GetGridpointElevation(point, level));
}

PlanSegment ConceptPlan::GetBeamSegment(const BEAM& beam) const {
  const PlanSegment supported{GetGridPoint(beam.points[SupportPointIndex(beam, 1)], beam.level),
                              GetGridPoint(beam.points[SupportPointIndex(beam, 1, true)], beam.level)};
  PlanSegment whole{GetGridPoint(beam.points[0]), GetGridPoint(beam.points[beam.spanCount])};
  for (WPoint* end : {&whole.from, &whole.to}) end->z = GetElevationAt(supported, *end);
  return whole;
}

PlanSegment ConceptPlan::GetWallSegment(const BEAM& wall) const {
  return {GetGridPoint(wall.points[0], wall.level), GetGridPoint(wall.points[1], wall.level)};
}

PlanSegment ConceptPlan::GetSegment(PlanItem beamOrWall) const {
  const BEAM& member = GetMemberRecord(*this, beamOrWall);
  return beamOrWall.kind == PlanItemKind::Beam ? GetBeamSegment(member) : GetWallSegment(member);
}

float ConceptPlan::GetBeamElevationAt(const BEAM& beam, const WPoint& point) const {
  return GetElevationAt(GetBeamSegment(beam), point);
}

int SupportPointIndex(const BEAM& beam, int k, bool fromEnd) {
  return fromEnd ? beam.spanCount - k + !HasLast(beam.cantilevers) : k - !HasFirst(beam.cantilevers);
}

WPoint GetJoistAreaCentroid(const ConceptPlan& plan, const JOISTAREA& area) {
  WPoint sum;
  for (GRIDPOINT corner : area.GetCorners()) sum += plan.GetGridPoint(corner);
  return sum / static_cast<float>(area.cornerCount);
}
