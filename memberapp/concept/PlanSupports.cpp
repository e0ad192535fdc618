#include "memberapp/concept/PlanSupports.h"

#include <set>

#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/edit/PlanNames.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

struct BeamSupport {
  GRIDPOINT point;
  WPoint place;
};

bool IsAtElevation(const PlanSegment& member, const WPoint& place) {
  return std::fabs(GetElevationAt(member, place) - place.z) <= GetPlanTolerance();
}

// Returns the gridpoint at which two beams cross or share an end. Beams in one line cross only at a shared end.
std::optional<GRIDPOINT> FindCrossingGridpoint(const ConceptPlan& plan, const PlanSegment& line,
                                               const PlanSegment& other) {
  std::optional<WPoint> crossing = IntersectSegments(line, other);
  for (const WPoint& end : {line.from, line.to})
    for (const WPoint& otherEnd : {other.from, other.to})
      if (end.x == otherEnd.x && end.y == otherEnd.y) crossing = end;
  if (!crossing) return std::nullopt;
  const GRIDPOINT point{FindGridlineNear(plan, GridAxis::NorthSouth, crossing->x, GetPlanTolerance()),
                        FindGridlineNear(plan, GridAxis::EastWest, crossing->y, GetPlanTolerance())};
  return point.northSouth == NoSlot || point.eastWest == NoSlot ? std::nullopt : std::optional(point);
}

struct SupportCandidates {
  std::vector<BeamSupport> supports;
  int refusal = ConceptText::TooFewSupports;  // number of the text that says why the beam has too few supports
};

SupportCandidates FindSupportCandidates(const PlanIndex& index, const BEAM& beam, const PlanSegment& line,
                                        int ownSlot) {
  const ConceptPlan& plan = index.plan;
  SupportCandidates found;
  for (const PlacedMember& column : index.GetColumns(beam.level))
    if (IsOnSegment(column.segment.from, line))
      found.supports.push_back({plan.GetPoints(column.item).front(), column.segment.from});
  const int own = plan.groups[beam.group].loadTransfer;
  for (const PlacedMember& other : index.GetBeams(beam.level)) {
    const auto point = other.item.slot == ownSlot ? std::nullopt : FindCrossingGridpoint(plan, line, other.segment);
    if (!point || std::ranges::count(found.supports, *point, &BeamSupport::point)) continue;
    const WPoint place = plan.GetGridPoint(*point, beam.level);
    if (!IsAtElevation(other.segment, place) || !IsOnSegment(place, other.segment)) continue;
    if (other.loadTransfer < own)
      found.supports.push_back({*point, place});
    else  // beams only rest on beams with a lower load-transfer number
      found.refusal = other.loadTransfer == own ? ConceptText::SameTransferNumber : ConceptText::HigherTransferNumber;
  }
  const PlanAxis axis(line);
  std::ranges::stable_sort(found.supports, {}, [&](const BeamSupport& one) { return axis.Along(one.place); });
  return found;
}

void StandOn(VerticalSupport& found, PlanItem carrier, float startBase, float endBase) {
  found.carrier = carrier;
  found.startHeight -= startBase;
  found.endHeight -= endBase;
}

// Finds the beam or column that supports a column from the level above. This and the next two functions return true if
// the search for a support ends on this level.
bool FindUnderColumn(const PlanIndex& index, const WPoint& place, int level, VerticalSupport& found) {
  const PlacedMember* below = index.FindAt(PlanItemKind::Beam, level, place);
  if (!below) below = index.FindAt(PlanItemKind::Column, level, place);
  if (below) StandOn(found, below->item, GetElevationAt(below->segment, place), GetElevationAt(below->segment, place));
  return below;
}

bool FindMemberUnderWall(const PlanIndex& index, const PlanSegment& wall, int level, VerticalSupport& found) {
  for (PlanItemKind kind : {PlanItemKind::Beam, PlanItemKind::Wall}) {
    for (const PlacedMember& below : index.Get(kind, level)) {
      if (!SegmentsOverlap(wall, below.segment)) continue;
      if (IsSegmentAlong(wall, below.segment))
        StandOn(found, below.item, GetElevationAt(below.segment, wall.from), GetElevationAt(below.segment, wall.to));
      else
        found.obstruction = below.item;
      return true;
    }
  }
  return false;
}

// Finds joists that support a wall: it has to stand on the ends of the joists, or
// cross all of them away from their supports.
bool FindJoistsUnderWall(const PlanIndex& index, const PlanSegment& wall, PlanItem item, VerticalSupport& found) {
  const JOISTAREA& area = index.plan.joistAreas[item.slot];
  const PlanPolygon outline = index.plan.GetGridPoints(area.GetCorners());
  int edge = 0;
  while (edge < area.cornerCount && !SegmentsOverlap(wall, GetEdge(outline, edge))) ++edge;
  if (edge == area.cornerCount && !SegmentCrossesPolygon(wall, outline)) return false;

  const JoistField field = GetJoistField(index, area);
  const PlanPolygon corners = GetJoistAreaCorners(index, area);
  if (edge < area.cornerCount) {
    const PlanSegment under = GetEdge(corners, edge);
    if (AreParallel(field.first, under)) return false;
    if (IsSegmentAlong(wall, under))
      StandOn(found, item, GetElevationAt(under, wall.from), GetElevationAt(under, wall.to));
    found.carryingEdge = edge;
  } else if (area.cornerCount == 4) {
    const auto isSkew = [&](const JoistSupport& support) { return !AreParallel(wall, support.member.segment); };
    for (int start : {area.direction - 1, area.direction + 1}) {
      const PlanSegment near = GetEdge(corners, start), far = GetEdge(corners, (start + 2) % 4);
      if (!IsOnSegment(wall.from, near) || !IsOnSegment(wall.to, far)) continue;
      if (std::ranges::count_if(field.supports, isSkew) >= 2) break;
      StandOn(found, item, GetElevationAt(near, wall.from), GetElevationAt(far, wall.to));
      found.carryingEdge = start;
    }
  }
  if (!found.carrier) found.obstruction = item;
  return true;
}

void UpdateBeams(ConceptPlan& plan, int level) {
  std::set<int> numbers;
  for (int slot : plan.GetSlots(PlanItemKind::Beam, level))
    numbers.insert(plan.groups[plan.beams[slot].group].loadTransfer);
  for (int number : numbers) {  // supporting beams first, since they determine the slope of others
    const PlanIndex index(plan);
    for (const PlacedMember& placed : index.GetBeams(level)) {
      if (placed.loadTransfer != number) continue;
      BEAM& beam = plan.beams[placed.item.slot];
      if (SupportedBeam found = FindBeamSupports(index, beam, placed.item.slot); found.refusal.empty())
        beam = std::move(found.beam);
    }
  }
}

void UpdateVertical(const PlanIndex& index, BEAM& vertical) {
  const VerticalSupport found = FindVerticalSupport(index, vertical);
  vertical.locations = {0, std::max(found.startHeight, found.endHeight)};
  if (!index.plan.IsWall(vertical)) return;
  const bool onJoists = found.carrier && found.carrier->kind == PlanItemKind::JoistArea;
  vertical.carryingArea = onJoists ? found.carrier->slot : NoSlot;
  vertical.carryingEdge = onJoists ? found.carryingEdge : 0;
  vertical.startHeight = found.startHeight;
  vertical.endHeight = found.endHeight;
}

// Returns nothing if the member or load is properly supported. Otherwise returns the reason why it isn't, which is an
// empty text if there is nothing to explain.
std::optional<std::string> FindFault(const PlanIndex& index, PlanItem item) {
  const ConceptPlan& plan = index.plan;
  const auto unless = [](bool sound, const std::string& reason) {
    return sound ? std::nullopt : std::optional(reason);
  };
  switch (item.kind) {
    case PlanItemKind::Beam: {
      const std::string refusal = FindBeamSupports(index, plan.beams[item.slot], item.slot).refusal;
      return unless(refusal.empty(), refusal);
    }
    case PlanItemKind::JoistArea: {
      JOISTAREA area = plan.joistAreas[item.slot];
      JoistAreaResult result = CheckJoistArea(index, area, item.slot);
      if (area.corners != plan.joistAreas[item.slot].corners) result = JoistAreaResult::BadCorners;
      return unless(result == JoistAreaResult::Supported, DescribeJoistAreaResult(result, area.cornerCount));
    }
    case PlanItemKind::Load: {
      LOAD load = plan.loads[item.slot];
      return unless(load.pointCount < 3 || CheckPolygonCorners(plan, std::span(load.points).first(load.pointCount)),
                    "");
    }
    case PlanItemKind::Wall:
      if (PlanAxis(plan.GetSegment(item)).length <= GetPlanTolerance()) return LoadText(ConceptText::NoLength);
      if (OverlapsMember(index, plan.GetSegment(item), plan.GetLevel(item), item))
        return LoadText(ConceptText::WallOverlaps);
      break;
    case PlanItemKind::Column: break;
  }
  const VerticalSupport found = FindVerticalSupport(index, plan.verticals[item.slot]);
  const auto [least, most] = std::minmax(found.startHeight, found.endHeight);
  return unless(most > GetPlanTolerance() && least > -GetPlanTolerance(), LoadText(ConceptText::NoHeight));
}

}  // namespace

bool OverlapsMember(const PlanIndex& index, const PlanSegment& segment, int level, PlanItem own) {
  const auto overlaps = [&](const PlacedMember& other) {
    return other.item != own && SegmentsOverlap(segment, other.segment);
  };
  return std::ranges::any_of(index.GetBeams(level), overlaps) || std::ranges::any_of(index.GetWalls(level), overlaps);
}

SupportedBeam FindBeamSupports(const PlanIndex& index, const BEAM& beam, int ownSlot) {
  const ConceptPlan& plan = index.plan;
  const GRIDPOINT start = beam.points[0], end = beam.points[beam.spanCount];
  const PlanSegment line{plan.GetGridPoint(start), plan.GetGridPoint(end)};
  const PlanAxis axis(line);
  if (axis.length <= GetPlanTolerance()) return {beam, LoadText(ConceptText::NoLength)};
  if (OverlapsMember(index, line, beam.level, {PlanItemKind::Beam, ownSlot}))
    return {beam, LoadText(ConceptText::BeamOverlaps)};
  const auto [supports, refusal] = FindSupportCandidates(index, beam, line, ownSlot);
  if (supports.size() < 2) return {beam, LoadText(refusal)};

  const PlanSegment slope{supports.front().place, supports.back().place};
  std::vector<GRIDPOINT> points;
  for (const BeamSupport& support : supports)
    if (IsAtElevation(slope, support.place)) points.push_back(support.point);
  const bool freeStart = points.front() != start, freeEnd = points.back() != end;
  if (freeStart) points.insert(points.begin(), start);
  if (freeEnd) points.push_back(end);
  if (points.size() > beam.points.size()) return {beam, LoadText(ConceptText::TooManySupports)};

  BEAM built = beam;
  built.spanCount = static_cast<int>(points.size()) - 1;
  built.cantilevers = static_cast<Cantilevers>(freeStart + 2 * freeEnd);
  built.points = {};
  built.locations = {};
  for (size_t i = 0; i < points.size(); ++i) {
    built.points[i] = points[i];
    built.locations[i] = static_cast<float>(axis.Along(plan.GetGridPoint(points[i])));
    if (i > 0 && built.locations[i] - built.locations[i - 1] < GetPlanResolution())
      return {beam, LoadText(ConceptText::TooManySupports)};
  }
  built.slopeAngle =
      RadiansToDegrees(std::atan2(slope.to.z - slope.from.z, static_cast<float>(PlanAxis(slope).length)));
  return {built, {}};
}

std::optional<PlanItem> FindBeamSupport(const PlanIndex& index, int slot, int point) {
  const BEAM& beam = index.plan.beams[slot];
  if (point < SupportPointIndex(beam, 1) || point > SupportPointIndex(beam, 1, true)) return std::nullopt;
  const WPoint place = index.plan.GetGridPoint(beam.points[point], beam.level);
  if (const PlacedMember* column = index.FindAt(PlanItemKind::Column, beam.level, place)) return column->item;
  const int own = index.plan.groups[beam.group].loadTransfer;
  for (const PlacedMember& other : index.GetBeams(beam.level))
    if (other.loadTransfer < own && IsOnSegment(place, other.segment) && IsAtElevation(other.segment, place))
      return other.item;
  return std::nullopt;
}

bool PassesWall(const PlanIndex& index, int slot) {
  const BEAM& beam = index.plan.beams[slot];
  const PlanSegment line = index.plan.GetBeamSegment(beam);
  const auto isMissed = [&](const WPoint& place, const PlanSegment& wall) {
    const WPoint top(place.x, place.y, GetElevationAt(wall, place));
    if (!IsOnSegment(place, wall) || !IsAtElevation(line, top)) return false;
    for (int point = 0; point <= beam.spanCount; ++point)
      if (FindBeamSupport(index, slot, point) &&
          PlanDistance(index.plan.GetGridPoint(beam.points[point]), place) <= 2 * GetPlanTolerance())
        return false;
    return true;
  };
  return std::ranges::any_of(index.GetWalls(beam.level), [&](const PlacedMember& wall) {
    const auto crossing = IntersectSegments(line, wall.segment);
    return (crossing && isMissed(*crossing, wall.segment)) || isMissed(line.from, wall.segment) ||
           isMissed(line.to, wall.segment);
  });
}

bool PassesBeam(const PlanIndex& index, int slot) {
  const PlanItem beam{PlanItemKind::Beam, slot};
  const PlanSegment line = index.plan.GetSegment(beam);
  const auto isNear = [](const WPoint& one, const WPoint& other) {
    return PlanDistance(one, other) <= 2 * GetPlanTolerance();
  };
  const auto supports = [&](PlanItem lower, PlanItem upper, const WPoint& place) {
    const BEAM& record = index.plan.beams[upper.slot];
    for (int point = 0; point <= record.spanCount; ++point)
      if (isNear(index.plan.GetGridPoint(record.points[point]), place) &&
          FindBeamSupport(index, upper.slot, point) == lower)
        return true;
    return false;
  };
  return std::ranges::any_of(index.GetBeams(index.plan.beams[slot].level), [&](const PlacedMember& other) {
    const auto place = other.item == beam ? std::nullopt : IntersectSegments(line, other.segment);
    if (!place || index.FindAt(PlanItemKind::Column, index.plan.beams[slot].level, *place)) return false;
    const auto endsHere = [&](const PlanSegment& one) { return isNear(one.from, *place) || isNear(one.to, *place); };
    if (endsHere(line) && endsHere(other.segment)) return false;  // two beams that only meet at their ends don't cross
    const WPoint top(place->x, place->y, GetElevationAt(line, *place));
    return IsAtElevation(other.segment, top) && !supports(other.item, beam, *place) &&
           !supports(beam, other.item, *place);
  });
}

VerticalSupport FindVerticalSupport(const PlanIndex& index, const BEAM& vertical) {
  const bool isWall = index.plan.IsWall(vertical);
  const PlanSegment top{index.plan.GetGridPoint(vertical.points[0], vertical.level),
                        index.plan.GetGridPoint(vertical.points[isWall], vertical.level)};
  VerticalSupport found{{}, {}, 0, top.from.z, top.to.z};
  for (int level = vertical.level - 1; level >= 0; --level) {
    if (isWall ? FindMemberUnderWall(index, top, level, found) : FindUnderColumn(index, top.from, level, found)) break;
    if (!isWall) continue;
    std::optional<VerticalSupport> onJoists;
    for (const PlacedMember& area : index.Get(PlanItemKind::JoistArea, level)) {
      VerticalSupport own = found;
      if (!FindJoistsUnderWall(index, top, area.item, own)) continue;
      if (!onJoists)
        onJoists = own;
      else if (onJoists->carrier && own.carrier)  // the wall stands where two floors meet
        onJoists->obstruction = own.carrier;
    }
    if (onJoists) return *onJoists;
  }
  return found;
}

void UpdatePlanSupports(ConceptPlan& plan, int fromLevel) {
  for (int level = fromLevel; level < plan.GetLevelCount(); ++level) {
    UpdateBeams(plan, level);
    const PlanIndex index(plan);
    for (int slot : plan.GetSlots(PlanItemKind::JoistArea, level)) CheckJoistAreaSupports(index, plan.joistAreas[slot]);
    for (int slot : plan.verticals.Slots([&](const BEAM& one) { return one.level == level; }))
      UpdateVertical(index, plan.verticals[slot]);
  }
  for (int slot : plan.loads.Slots([](const LOAD& load) { return load.pointCount > 2; }))
    CheckPolygonCorners(plan, std::span(plan.loads[slot].points).first(plan.loads[slot].pointCount));
}

std::string PlanFault::Describe(const ConceptPlan& plan, int pattern) const {
  return Format(LoadText(pattern), GetKindText(item.kind), plan.GetName(item)) + reason;
}

std::optional<PlanFault> ValidateConceptPlan(const ConceptPlan& plan) {
  using enum PlanItemKind;
  const PlanIndex index(plan);
  for (PlanItemKind kind : {Wall, Beam, JoistArea, Load, Column})
    for (int slot : plan.GetSlots(kind))
      if (const auto reason = FindFault(index, {kind, slot})) return PlanFault{{kind, slot}, *reason};
  return std::nullopt;
}
