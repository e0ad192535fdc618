#include "memberapp/concept/edit/PlanMembers.h"

#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/PlanNames.h"

namespace {

bool IsGroupOf(const ConceptPlan& plan, int group, PlanItemKind kind) {
  return plan.groups.Has(group) && GetPlanItemKind(plan.GetGroupKind(group)) == kind;
}

PlanEdit RefuseGroup() {
  return PlanEdit::Refused(ConceptText::NameInvalid, LoadText(ConceptText::Group));
}

// Makes a new member. Its name is empty if the plan has no room for another one.
BEAM MakeMemberRecord(const ConceptPlan& plan, PlanItemKind kind, GRIDPOINT from, GRIDPOINT to, int group, int level) {
  BEAM member;
  member.name = MakePlanItemName(plan, kind);
  member.level = level;
  member.group = group;
  member.points[0] = from;
  member.points[1] = to;
  return member;
}

PlanEdit Finish(ConceptPlan& plan, int slot, int level) {
  UpdatePlanSupports(plan, level);
  return PlanEdit::Done(slot);
}

// Returns the beam that has too many supports because of the new column, or NoSlot.
int FindBeamWithoutRoom(const ConceptPlan& plan, const BEAM& column) {
  const PlanIndex index(plan);
  for (const PlacedMember& beam : index.GetBeams(column.level))
    if (IsOnSegment(plan.GetGridPoint(column.points[0]), beam.segment) &&
        FindBeamSupports(index, plan.beams[beam.item.slot], beam.item.slot).refusal ==
            LoadText(ConceptText::TooManySupports))
      return beam.item.slot;
  return NoSlot;
}

int ChooseJoistDirection(const ConceptPlan& plan, const JOISTAREA& area) {
  const PlanPolygon corners = plan.GetGridPoints(area.GetCorners());
  int shortest = 0;
  for (int edge = 1; edge < (area.cornerCount == 3 ? 3 : 2); ++edge)
    if (PlanAxis(GetEdge(corners, edge)).length < PlanAxis(GetEdge(corners, shortest)).length) shortest = edge;
  return shortest + 1;
}

PlanEdit AddLoad(ConceptPlan& plan, PlanLoadValue value, std::span<const GRIDPOINT> points, int level) {
  LOAD load;
  load.name = MakePlanItemName(plan, PlanItemKind::Load);
  if (load.name.empty()) return PlanEdit::Refused(ConceptText::NoName, GetKindText(PlanItemKind::Load));
  load.pointCount = static_cast<int>(points.size());
  load.distribution = points.size() == 1   ? LoadCode::Point
                      : points.size() == 2 ? LoadCode::FullLine
                                           : LoadCode::FullArea;
  std::ranges::copy(points, load.points.begin());
  load.onLevel.at(level) = true;
  const int slot = plan.loads.Add(std::move(load));
  SetLoadValue(plan, slot, value);
  return PlanEdit::Done(slot);
}

template <class Change>
void ChangeMember(ConceptPlan& plan, PlanItem member, Change change) {
  if (member.kind == PlanItemKind::JoistArea)
    change(plan.joistAreas[member.slot]);
  else
    change((member.kind == PlanItemKind::Beam ? plan.beams : plan.verticals)[member.slot]);
}

void RemoveRecord(ConceptPlan& plan, PlanItem item) {
  switch (item.kind) {
    case PlanItemKind::Beam: return plan.beams.Remove(item.slot);
    case PlanItemKind::JoistArea: return plan.joistAreas.Remove(item.slot);
    case PlanItemKind::Load: return plan.loads.Remove(item.slot);
    default: return plan.verticals.Remove(item.slot);
  }
}

bool CarriesJoists(const ConceptPlan& plan, PlanItem member) {
  return plan.joistAreas.Find([&](const JOISTAREA& area) {
    return std::ranges::count(member.kind == PlanItemKind::Beam ? area.beams : area.walls, member.slot) > 0;
  }) != NoSlot;
}

}  // namespace

int FindColumnAt(const ConceptPlan& plan, GRIDPOINT point, int level) {
  return plan.verticals.Find(
      [&](const BEAM& one) { return one.level == level && one.points[0] == point && !plan.IsWall(one); });
}

PlanEdit CreateColumn(ConceptPlan& plan, GRIDPOINT point, int group, int level) {
  if (!IsGroupOf(plan, group, PlanItemKind::Column)) return RefuseGroup();
  const BEAM column = MakeMemberRecord(plan, PlanItemKind::Column, point, {}, group, level);
  if (column.name.empty()) return PlanEdit::Refused(ConceptText::TooManyVerticals, MostPlanRecords);
  if (FindColumnAt(plan, point, level) != NoSlot) return PlanEdit::Refused(ConceptText::ColumnDuplicate);
  const int slot = plan.verticals.Add(column);
  const int beam = FindBeamWithoutRoom(plan, column);
  if (beam == NoSlot) return Finish(plan, slot, level);
  plan.verticals.Remove(slot);
  return PlanEdit::Refused(ConceptText::ColumnInvalidatesBeam, plan.beams[beam].name);
}

PlanEdit CreateWall(ConceptPlan& plan, GRIDPOINT from, GRIDPOINT to, int group, int level) {
  if (!IsGroupOf(plan, group, PlanItemKind::Wall)) return RefuseGroup();
  const BEAM wall = MakeMemberRecord(plan, PlanItemKind::Wall, from, to, group, level);
  if (wall.name.empty()) return PlanEdit::Refused(ConceptText::TooManyVerticals, MostPlanRecords);
  if (from == to) return PlanEdit::Refused(ConceptText::NoLength);
  if (OverlapsMember(plan, plan.GetWallSegment(wall), level, {})) return PlanEdit::Refused(ConceptText::WallOverlaps);
  if (const auto obstruction = FindVerticalSupport(plan, wall).obstruction)
    return PlanEdit::Refused(ConceptText::WallObstructed, plan.GetName(*obstruction));
  return Finish(plan, plan.verticals.Add(wall), level);
}

PlanEdit CreateBeam(ConceptPlan& plan, GRIDPOINT from, GRIDPOINT to, int group, int level) {
  if (!IsGroupOf(plan, group, PlanItemKind::Beam)) return RefuseGroup();
  const BEAM beam = MakeMemberRecord(plan, PlanItemKind::Beam, from, to, group, level);
  if (beam.name.empty()) return PlanEdit::Refused(ConceptText::TooManyBeams, MostPlanRecords);
  const SupportedBeam found = FindBeamSupports(plan, beam, NoSlot);
  if (!found.refusal.empty()) return PlanEdit::Refused(found.refusal);
  return Finish(plan, plan.beams.Add(found.beam), level);
}

bool PlanOutline::AddCorner(GRIDPOINT point) {
  if (complete) return false;
  if (corners.size() == 3 && point == corners.front()) return complete = true;
  if (std::ranges::count(corners, point)) return false;
  corners.push_back(point);
  complete = corners.size() == 4;
  return true;
}

PlanEdit PlaceJoistArea(ConceptPlan& plan, std::span<const GRIDPOINT> corners, int group, int level) {
  if (!IsGroupOf(plan, group, PlanItemKind::JoistArea)) return RefuseGroup();
  JOISTAREA area{MakePlanItemName(plan, PlanItemKind::JoistArea), level, group};
  area.cornerCount = static_cast<int>(corners.size());
  const auto refuse = [&](JoistAreaResult result) {
    return PlanEdit::Refused(LoadText(ConceptText::AreaNotCreated) + DescribeJoistAreaResult(result, area.cornerCount));
  };
  if (corners.size() > area.corners.size()) return refuse(JoistAreaResult::TooManySides);
  if (area.name.empty()) return refuse(JoistAreaResult::NoName);
  std::ranges::copy(corners, area.corners.begin());
  if (const auto result = CheckJoistArea(plan, area, NoSlot); result != JoistAreaResult::Supported)
    return refuse(result);
  area.turnedFrom = 0;
  if (area.supportResult == JOISTAREA::EveryDirection) area.direction = ChooseJoistDirection(plan, area);
  return Finish(plan, plan.joistAreas.Add(area), level + 1);
}

PlanEdit SetJoistDirection(ConceptPlan& plan, int slot, int direction) {
  JOISTAREA& area = plan.joistAreas[slot];
  if (direction != area.direction &&
      (area.supportResult != JOISTAREA::EveryDirection || !IsJoistDirectionSupported(plan, area, direction)))
    return PlanEdit::Refused(ConceptText::DirectionNotSupported);
  area.direction = direction;
  return Finish(plan, slot, area.level + 1);
}

PlanEdit AddPointLoad(ConceptPlan& plan, PlanLoadValue value, GRIDPOINT point, int level) {
  if (FindColumnAt(plan, point, level) == NoSlot &&
      !PlanIndex(plan).FindAt(PlanItemKind::Beam, level, plan.GetGridPoint(point)))
    return PlanEdit::Refused(ConceptText::NoMemberForPointLoad);
  return AddLoad(plan, value, std::array{point}, level);
}

PlanEdit AddLineLoad(ConceptPlan& plan, PlanLoadValue value, GRIDPOINT from, GRIDPOINT to, int level) {
  if (from == to) return PlanEdit::Refused(ConceptText::NoLength);
  const PlanSegment line{plan.GetGridPoint(from), plan.GetGridPoint(to)};
  const PlanIndex index(plan);
  for (const PlacedMember& beam : index.GetBeams(level)) {
    if (!IsSegmentAlong(line, beam.segment)) continue;
    return IsSegmentAlong(beam.segment, line) ? AddLineLoad(plan, value, beam.item)
                                              : AddLoad(plan, value, std::array{from, to}, level);
  }
  for (const PlacedMember& wall : index.GetWalls(level))
    if (IsSegmentAlong(line, wall.segment)) return AddLineLoad(plan, value, wall.item);
  const auto liesOn = [&](const PlacedMember& member) { return SegmentsOverlap(line, member.segment); };
  const auto beams = std::ranges::count_if(index.GetBeams(level), liesOn);
  const auto walls = std::ranges::count_if(index.GetWalls(level), liesOn);
  return PlanEdit::Refused(beams + walls < 2        ? ConceptText::NoMemberForLineLoad
                           : beams > 0 && walls > 0 ? ConceptText::LineAlongBeamAndWall
                                                    : ConceptText::LineAlongSeveral);
}

PlanEdit AddLineLoad(ConceptPlan& plan, PlanLoadValue value, PlanItem member) {
  if (member.kind != PlanItemKind::Beam && member.kind != PlanItemKind::Wall)
    return PlanEdit::Refused(ConceptText::NoMemberForLineLoad);
  const auto points = plan.GetPoints(member);
  return AddLoad(plan, value, std::array{points.front(), points.back()}, plan.GetLevel(member));
}

PlanEdit AddAreaLoad(ConceptPlan& plan, PlanLoadValue value, std::span<const GRIDPOINT> corners, int level) {
  std::vector<GRIDPOINT> ordered(corners.begin(), corners.end());
  if (!CheckPolygonCorners(plan, ordered))
    return PlanEdit::Refused(ConceptText::InvalidArea, GetKindText(PlanItemKind::Load));
  return AddLoad(plan, value, ordered, level);
}

void SetLoadValue(ConceptPlan& plan, int slot, PlanLoadValue value) {
  LOAD& load = plan.loads[slot];
  load.loadType = GetLoadTypeStringId(value.type);
  load.startMagnitude = value.magnitude;
  load.endMagnitude = load.pointCount > 2 ? 0 : value.magnitude;
}

void DeleteLoadFromLevel(ConceptPlan& plan, int slot, int level) {
  plan.loads[slot].onLevel.at(level) = false;
  if (std::ranges::count(plan.loads[slot].onLevel, true) == 0) plan.loads.Remove(slot);
}

PlanEdit RenamePlanItem(ConceptPlan& plan, PlanItem item, std::string_view text) {
  const std::string name(Trim(text));
  if (name.empty()) return PlanEdit::Refused(ConceptText::NameInvalid, GetKindText(item.kind));
  if (std::ssize(ToStoredText(name)) > LongestPlanName)
    return PlanEdit::Refused(FormatNumbered(LoadText(ConceptText::NameTooLong), std::to_string(LongestPlanName)));
  for (int slot : plan.GetSlots(item.kind))
    if (slot != item.slot && plan.GetName({item.kind, slot}) == name)
      return PlanEdit::Refused(ConceptText::NameNotUnique, GetKindText(item.kind));
  if (item.kind == PlanItemKind::Load)
    plan.loads[item.slot].name = name;
  else
    ChangeMember(plan, item, [&](auto& record) { record.name = name; });
  return PlanEdit::Done(item.slot);
}

PlanEdit SetMemberGroup(ConceptPlan& plan, PlanItem member, int group) {
  return SetMembersGroup(plan, std::array{member}, group);
}

PlanEdit SetMembersGroup(ConceptPlan& plan, std::span<const PlanItem> members, int group) {
  for (PlanItem member : members)
    if (!IsGroupOf(plan, group, member.kind)) return RefuseGroup();
  for (PlanItem member : members) ChangeMember(plan, member, [&](auto& record) { record.group = group; });
  UpdatePlanSupports(plan);
  return PlanEdit::Done();
}

bool IsBeamInUse(const ConceptPlan& plan, int slot) {
  const PlanItem item{PlanItemKind::Beam, slot};
  if (CarriesJoists(plan, item)) return true;
  ConceptPlan rest = plan;
  rest.beams.Remove(slot);
  const PlanIndex with(plan), without(rest);
  const int level = plan.GetLevel(item);
  for (int other : rest.GetSlots(PlanItemKind::Beam, level))
    if (!FindBeamSupports(without, rest.beams[other], other).refusal.empty() &&
        FindBeamSupports(with, plan.beams[other], other).refusal.empty())
      return true;
  const auto standsOnIt = [&](const BEAM& above) {
    return above.level > level && FindVerticalSupport(with, above).carrier == item &&
           (plan.IsWall(above) || FindColumnAt(plan, above.points[0], level) == NoSlot);
  };
  return plan.verticals.Find(standsOnIt) != NoSlot;
}

bool IsColumnOrWallInUse(const ConceptPlan& plan, int slot) {
  const BEAM& vertical = plan.verticals[slot];
  if (plan.IsWall(vertical)) return CarriesJoists(plan, {PlanItemKind::Wall, slot});
  return std::ranges::any_of(plan.GetSlots(PlanItemKind::Beam, vertical.level), [&](int beam) {
    return std::ranges::count(plan.GetPoints({PlanItemKind::Beam, beam}), vertical.points[0]) > 0;
  });
}

void DeletePlanItem(ConceptPlan& plan, PlanItem item) {
  DeletePlanItems(plan, std::array{item});
}

void DeletePlanItems(ConceptPlan& plan, std::span<const PlanItem> items) {
  for (PlanItem item : items)
    if (plan.Has(item)) RemoveRecord(plan, item);
  UpdatePlanSupports(plan);
}
