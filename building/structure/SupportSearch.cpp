#include "building/structure/SupportSearch.h"

#include <algorithm>
#include <cmath>

#include "building/structure/AddedJoists.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/FramingEdits.h"
#include "building/walls/WallFraming.h"
#include "common/edition/Program.h"
#include "common/units/UnitConversion.h"
#include "member/texts/MemberTexts.h"
#include "platform/core/Text.h"

namespace {

bool AreLevel(float one, float other) {
  return std::fabs(one - other) <= GetPlanTolerance();
}

// Returns the end of the member if `place` nearly coincides with it. Otherwise a tiny distance
// between the two would count as a cantilever.
WPoint SnapToEnds(const WPoint& place, const PlanSegment& member) {
  for (const WPoint& end : {member.from, member.to})
    if (PlanDistance(place, end) <= GetPlanTolerance()) return end;
  return place;
}

// The supports of a member. Each has the point at which the member rests on it.
using Carriers = std::vector<std::pair<WPoint, WMember*>>;

// Spans and cantilevers of a member, as they follow from its supports.
struct SpanLayout {
  SupportState state = SupportState::TooFew;
  int spans = 0;
  Cantilevers cantilevers = Cantilevers::None;
  float longest = 0;
};
SpanLayout LayOutSpans(const PlanSegment& member, const Carriers& found) {
  const PlanAxis axis(member);
  std::vector<double> places;
  for (const auto& [place, carrying] : found) places.push_back(axis.Along(place));
  std::ranges::sort(places);
  const auto [from, to] =
      std::ranges::unique(places, [](double one, double next) { return next - one <= GetPlanTolerance(); });
  places.erase(from, to);
  if (places.size() < 2) return {};
  const bool freeStart = places.front() > GetPlanResolution(),
             freeEnd = places.back() < axis.length - GetPlanResolution();
  const int spans = static_cast<int>(places.size()) - 1 + freeStart + freeEnd;
  if (spans > MaxSpans) return {SupportState::TooMany};
  double longest = std::max(places.front(), axis.length - places.back());
  for (size_t i = 1; i < places.size(); ++i) longest = std::max(longest, places[i] - places[i - 1]);
  return {SupportState::Supported, spans, static_cast<Cantilevers>(freeStart + 2 * freeEnd),
          static_cast<float>(longest)};
}

// Returns the point at which a member rests on another one, or nothing if they don't meet. `depth`: from
// the member's line down to its lower edge.
std::optional<WPoint> FindCrossing(const PlanSegment& line, const PlanSegment& carrying, float depth) {
  const auto place = IntersectSegments(line, carrying);
  if (!place || !AreLevel(GetElevationAt(line, *place) - depth, place->z)) return std::nullopt;
  return SnapToEnds({place->x, place->y, GetElevationAt(line, *place)}, line);
}

// Returns where a beam bears on a wall in line with it: at both ends of the part that they
// share, or at one point if this part is short.
std::vector<WPoint> FindPlacesAlong(const PlanSegment& beam, const PlanSegment& plate) {
  const PlanAxis axis(beam);
  const auto at = [&](double place) { return Interpolate(beam.from, beam.to, place / axis.length); };
  if (const auto common = FindPartOnWall(beam, plate))
    return {SnapToEnds(at(common->start), beam), SnapToEnds(at(common->end), beam)};
  const double tolerance = GetPlanTolerance(), one = axis.Along(plate.from), other = axis.Along(plate.to);
  const PlanRange common{std::max(std::min(one, other), 0.0), std::min(std::max(one, other), axis.length)};
  if (!AreParallel(beam, plate) || std::fabs(axis.Across(plate.from)) > tolerance || common.GetLength() < -tolerance)
    return {};
  const WPoint place = at(common.start <= tolerance               ? 0
                          : common.end >= axis.length - tolerance ? axis.length
                                                                  : (common.start + common.end) / 2);
  return AreLevel(place.z, GetElevationAt(plate, place)) ? std::vector{place} : std::vector<WPoint>();
}

bool IsLaidJoist(const WMember& member) {
  return member.IsJoist() && member.data.specialKind != SpecialKind::JoistHeader;
}

// The beams and walls that may support the joists of an area.
class JoistCarriers {
 public:
  JoistCarriers(const WStructure& structure, const WDiaphragm& area)
      : depth_(area.GetReferencePoint(GetFloorDepthAbove(structure, area.level), true).z) {
    for (WMember* beam : structure.beams)
      if (std::abs(beam->data.level - area.level) <= 1) members_.push_back(beam);
    for (WShearWall* wall : structure.walls)
      if (std::abs(wall->level - area.level) <= 1)
        if (WMember* plate = FindPlate(*wall, SpecialKind::TopPlate)) members_.push_back(plate);
  }
  Carriers Find(const WMember& joist) const {
    Carriers found;
    for (WMember* carrying : members_)
      if (const auto place = FindCrossing(GetSegment(joist), GetSegment(*carrying), depth_))
        found.emplace_back(*place, carrying);
    return found;
  }

 private:
  float depth_;
  std::vector<WMember*> members_;
};

class SupportSearch {
 public:
  explicit SupportSearch(WStructure& structure) : structure_(structure) {
    for (WShearWall* wall : structure.walls)
      if (WMember* plate = FindPlate(*wall, SpecialKind::TopPlate)) wallTops_.emplace_back(plate, GetSegment(*plate));
  }

  void Run() {
    for (WMember* column : structure_.columns) FitTop(*column);
    for (WMember* column : structure_.columns) FitBase(*column);
    for (WMember* beam : structure_.beams) SupportBeam(*beam);
    for (WMember* column : structure_.columns) SupportColumn(*column);
    for (WDiaphragm* area : structure_.joistAreas) SupportJoists(*area);
    for (WShearWall* wall : structure_.walls) SupportWall(*wall);
  }

 private:
  // Functions that find the supports of columns.

  // Calls `use` for each beam that passes above or below a point in plan, with the beam's elevation there.
  template <class Use>
  void ForEachBeamAt(const WPoint& place, Use use) const {
    for (WMember* beam : structure_.beams)
      if (const PlanSegment segment = GetSegment(*beam); IsOnSegment(place, segment))
        use(*beam, GetElevationAt(segment, place));
  }

  // Calls `use` for the top plate of each wall below a column, with the plate's elevation there.
  template <class Use>
  void ForEachWallBelow(const WMember& column, Use use) const {
    const WPoint base = column.GetPoint1();
    for (const auto& [plate, line] : wallTops_)
      if (plate->data.level < column.data.level && IsOnSegment(base, line)) use(*plate, GetElevationAt(line, base));
  }

  float GetFloor(const WMember& column) const {
    const int level = std::clamp(column.data.level, 1, std::max(1, static_cast<int>(structure_.storeys.size())));
    return structure_.storeys.empty() ? column.GetPoint1().z : structure_.GetStorey(level).elevation;
  }

  void FitTop(WMember& column) {
    const WPoint top = column.GetPoint2();
    std::optional<float> lowest;
    // True if the column carries the ridge of a low roof. Its top then stays below this ridge, even if an adjacent
    // block has another storey there, with beams above the ridge.
    bool carriesRidge = false;
    ForEachBeamAt(top, [&](const WMember& beam, float elevation) {
      if (beam.data.level == column.data.topLevel && elevation > GetFloor(column) + GetPlanTolerance())
        lowest = std::min(lowest.value_or(elevation), elevation);
      else
        carriesRidge |= beam.data.level == column.data.level && AreLevel(elevation, top.z);
    });
    if (lowest && !carriesRidge) column.SetPoint2({top.x, top.y, *lowest});
  }

  // Extends a column down to the highest support below its floor: a beam,
  // another column, a wall, or else the foundation.
  void FitBase(WMember& column) {
    const WPoint base = column.GetPoint1();
    const float floor = GetFloor(column) + GetPlanTolerance();
    float highest = std::min(GetFoundationElevation(structure_), column.GetPoint2().z);
    const auto consider = [&](float elevation) {
      if (elevation <= floor) highest = std::max(highest, elevation);
    };
    ForEachBeamAt(base, [&](const WMember& beam, float elevation) {
      if (beam.data.level < column.data.level) consider(elevation);
    });
    for (const WMember* other : structure_.columns)
      if (IsUnder(*other, column)) consider(other->GetPoint2().z);
    ForEachWallBelow(column, [&](const WMember&, float elevation) { consider(elevation); });
    column.SetPoint1({base.x, base.y, highest});
  }

  static bool IsUnder(const WMember& other, const WMember& column) {
    return other.data.level < column.data.level &&
           PlanDistance(other.GetPoint2(), column.GetPoint1()) <= GetPlanTolerance();
  }

  void SupportColumn(WMember& column) {
    const WPoint base = column.GetPoint1();
    Carriers found;
    const auto consider = [&](WMember& below, float elevation) {
      if (AreLevel(elevation, base.z)) found.emplace_back(base, &below);
    };
    ForEachBeamAt(base, [&](WMember& beam, float elevation) {
      if (beam.data.level < column.data.level) consider(beam, elevation);
    });
    for (WMember* other : structure_.columns)
      if (found.empty() && IsUnder(*other, column)) consider(*other, other->GetPoint2().z);
    ForEachWallBelow(column, [&](WMember& plate, float elevation) {
      if (found.empty()) consider(plate, elevation);
    });
    Rest(column, found);
    const bool stands = !found.empty() || AreLevel(base.z, GetFoundationElevation(structure_));
    column.results.supportState = static_cast<int>(
        stands && column.GetLength() > GetPlanTolerance() ? SupportState::Supported : SupportState::TooFew);
    column.UpdateBearingLevel();
  }

  // Functions that find the supports of beams and joists.

  static void TakeSpans(WMember& member, const Carriers& found) {
    const SpanLayout layout = LayOutSpans(GetSegment(member), found);
    member.results.supportState = static_cast<int>(layout.state);
    member.UpdateBearingLevel();
    member.UpdateSlopeFromLine();
    if (layout.state != SupportState::Supported) return;
    member.data.spanCount = layout.spans;
    member.beam->cantilevers = layout.cantilevers;
  }

  // Attaches a member to its supports. Where several beams lie on top of each other, only the uppermost one supports
  // the member: the one with the highest `beamOrder`. A column or wall below them supports these beams.
  static void Rest(WMember& member, const Carriers& found) {
    const auto rankOf = [](const WMember* one) { return one->IsBeam() ? one->beam->beamOrder : -1; };
    for (const auto& [place, carrying] : found) {
      const bool isHidden = std::ranges::any_of(found, [&](const auto& other) {
        return rankOf(other.second) > rankOf(carrying) && PlanDistance(other.first, place) <= GetPlanTolerance();
      });
      if (!isHidden) member.AttachToSupport(*carrying, place, ORIGIN);
    }
  }

  void SupportBeam(WMember& beam) {
    const PlanSegment line = GetSegment(beam);
    Carriers found;
    for (WMember* column : structure_.columns) {
      const WPoint top = column->GetPoint2();
      if (!IsOnSegment(top, line) || !AreLevel(GetElevationAt(line, top), top.z)) continue;
      found.emplace_back(SnapToEnds(beam.GetPointAtPlanDistance(static_cast<float>(PlanAxis(line).Along(top))), line),
                         column);
    }
    for (WMember* other : structure_.beams) {
      if (other == &beam || other->beam->beamOrder >= beam.beam->beamOrder) continue;
      if (const auto place = FindCrossing(line, GetSegment(*other), 0)) found.emplace_back(*place, other);
    }
    // The walls that support the beam. Where a column stands within a wall, the column supports the beam instead.
    Carriers walls;
    const auto isOnColumn = [&](const WPoint& place) {
      return std::ranges::any_of(found, [&](const auto& other) {
        return other.second->IsColumn() && PlanDistance(other.first, place) <= GetPlanTolerance();
      });
    };
    for (const auto& [plate, top] : wallTops_) {
      std::vector<WPoint> places = FindPlacesAlong(line, top);
      if (const auto place = FindCrossing(line, top, 0)) places.push_back(*place);
      for (const WPoint& place : places)
        if (!isOnColumn(place)) walls.emplace_back(place, plate);
    }
    found.insert(found.end(), walls.begin(), walls.end());
    Rest(beam, found);
    TakeSpans(beam, found);
  }

  void SupportJoists(WDiaphragm& area) {
    const JoistCarriers carriers(structure_, area);
    area.supportStatus = area.members.IsEmpty() ? SupportState::NotChecked : SupportState::Supported;
    for (WMember* joist : area.members) {
      if (!IsLaidJoist(*joist)) continue;
      const Carriers found = carriers.Find(*joist);
      Rest(*joist, found);
      TakeSpans(*joist, found);
      const auto state = static_cast<SupportState>(joist->results.supportState);
      if (state != SupportState::Supported) area.supportStatus = state;
    }
    area.UpdateMemberCode(SpecialKind::Ordinary);
  }

  // Functions that find the supports of walls.

  void SupportWall(WShearWall& wall) {
    WMember* plate = FindPlate(wall, SpecialKind::BottomPlate);
    if (!plate) return;
    const PlateBearings found = FindPlateBearings(structure_, wall);
    const PlanSegment base = GetSegment(*plate);
    for (const PlateBearing& bearing : found.bearings) {
      const double place = bearing.crossing.value_or((bearing.along.start + bearing.along.end) / 2);
      plate->AttachToSupport(*bearing.carrying, Interpolate(base.from, base.to, place / PlanAxis(base).length), ORIGIN);
    }
    plate->results.supportState = static_cast<int>(found.open.empty()       ? SupportState::Supported
                                                   : found.bearings.empty() ? SupportState::TooFew
                                                                            : SupportState::Partly);
    plate->UpdateBearingLevel();
    wall.UpdateMemberCode(SpecialKind::BottomPlate);
  }

  WStructure& structure_;
  std::vector<std::pair<WMember*, PlanSegment>> wallTops_;
};

void ForgetLinks(WMemberArray& members) {
  for (WMember* member : members) {
    member->contacts.clear();
    member->carryingMembers.clear();
  }
}

void AssignLevels(const WStructure& structure, const WMemberArray& members) {
  std::vector<float> floors;
  for (const WStorey& storey : structure.storeys) floors.push_back(storey.elevation);
  for (WMember* member : members) {
    member->data.topLevel = member->data.bottomLevel = 1;  // kept by members that end below all floors
    member->AssignLevels(floors);
  }
}

}  // namespace

std::optional<PlanRange> FindPartOnWall(const PlanSegment& beam, const PlanSegment& plate) {
  const auto common = FindOverlap(beam, plate);
  if (!common || common->GetLength() <= ToInternalLength(12, Imperial, Scale::Inch)) return {};
  const double length = PlanAxis(beam).length;
  for (const double place : {common->start, common->end})
    if (const WPoint at = Interpolate(beam.from, beam.to, place / length); !AreLevel(at.z, GetElevationAt(plate, at)))
      return {};
  return common;
}

float GetFoundationElevation(const WStructure& structure) {
  return structure.storeys.empty() ? 0 : structure.storeys.front().elevation - structure.storeys.front().floorDepth;
}

float GetCeilingElevation(const WStructure& structure, int level) {
  const WStorey& storey = structure.GetStorey(level);
  return storey.elevation + storey.height;
}
float GetJoistElevation(const WStructure& structure, int level) {
  return GetCeilingElevation(structure, level) + GetFloorDepthAbove(structure, level);
}

FramingAside::FramingAside(WStructure& structure) {
  if (GetProgramId() != ProgramId::ShearWalls) return;
  const auto take = [&](WFrame& frame) { taken_.emplace_back(&frame.members, std::exchange(frame.members, {})); };
  for (WShearWall* wall : structure.walls) take(*wall);
  for (WDiaphragm* area : structure.joistAreas) take(*area);
}
FramingAside::~FramingAside() {
  for (auto& [place, members] : taken_) *place = std::move(members);
}

void UpdateFraming(WStructure& structure) {
  if (GetProgramId() != ProgramId::ShearWalls) return;
  ForgetLinks(structure.beams);
  ForgetLinks(structure.columns);
  for (WShearWall* wall : structure.walls) FrameWall(*wall);
  for (WDiaphragm* area : structure.joistAreas) {
    area->RebuildFraming();
    AddJoistsBelowEnds(structure, *area);
  }
  // The search starts from the top of each column and finds all bases again. A base that was entered
  // above the top must not raise the column.
  for (WMember* column : structure.columns)
    if (column->GetPoint1().z > column->GetPoint2().z) column->SetPoint1(column->GetPoint2());
  AssignLevels(structure, structure.beams);
  AssignLevels(structure, structure.columns);
  SupportSearch(structure).Run();
  // The search has moved the ends of columns, so their levels are assigned again.
  AssignLevels(structure, structure.columns);
  NumberFraming(structure);
}

std::optional<float> FindLongestSpan(const WStructure& structure, const WDiaphragm& area) {
  const JoistCarriers carriers(structure, area);
  std::optional<float> longest;
  for (const WMember* joist : area.members) {
    if (!IsLaidJoist(*joist)) continue;
    const SpanLayout layout = LayOutSpans(GetSegment(*joist), carriers.Find(*joist));
    if (layout.state != SupportState::Supported) return {};
    longest = std::max(longest.value_or(0), layout.longest);
  }
  return longest;
}

// Functions that find what supports the bottom plate of a wall.

namespace {

// The stretches of a wall that still lack a support.
class OpenStretches {
 public:
  explicit OpenStretches(double length) : ranges{{0, length}} {}

  // Returns the parts of a stretch that still lack a support, and marks them as supported. Tiny
  // remainders next to these parts are included.
  std::vector<PlanRange> Take(const PlanRange& stretch) {
    std::vector<PlanRange> taken, left;
    for (const PlanRange& range : ranges) {
      PlanRange common{std::max(range.start, stretch.start), std::min(range.end, stretch.end)};
      if (common.GetLength() <= GetPlanTolerance()) {
        left.push_back(range);
        continue;
      }
      if (common.start - range.start <= GetPlanTolerance()) common.start = range.start;
      if (range.end - common.end <= GetPlanTolerance()) common.end = range.end;
      taken.push_back(common);
      for (const PlanRange& rest : {PlanRange{range.start, common.start}, {common.end, range.end}})
        if (rest.GetLength() > GetPlanTolerance()) left.push_back(rest);
    }
    ranges = std::move(left);
    return taken;
  }

  std::vector<PlanRange> ranges;
};

struct CrossingJoist {
  WMember* joist;
  // `at`: where the joist crosses the wall. `reach`: how far to each side of it the wall may rest on the joist.
  double at, reach;
};

}  // namespace

PlateBearings FindPlateBearings(const WStructure& structure, const WShearWall& wall) {
  if (wall.level <= 1) return {};
  const PlanSegment base{wall.GetLowEnd(), wall.GetHighEnd()};
  const PlanAxis axis(base);
  OpenStretches open(axis.length);
  PlateBearings found;
  const int below = wall.level - 1;
  const float lowest = base.from.z - structure.GetStorey(wall.level).floorDepth - GetPlanTolerance(),
              highest = base.from.z + GetPlanTolerance();
  const auto isBelow = [&](const WPoint& place) { return place.z >= lowest && place.z <= highest; };

  std::vector<WMember*> along;
  for (WMember* beam : structure.beams)
    if (beam->data.level == below) along.push_back(beam);
  for (WShearWall* other : structure.walls)
    if (other->level == below)
      if (WMember* plate = FindPlate(*other, SpecialKind::TopPlate)) along.push_back(plate);
  std::vector<CrossingJoist> crossing;
  for (WDiaphragm* area : structure.joistAreas) {
    if (area->level != below) continue;
    for (WMember* joist : area->members) {
      if (!IsLaidJoist(*joist)) continue;
      along.push_back(joist);
      const auto place = IntersectSegments(base, GetSegment(*joist));
      if (place && isBelow(*place)) crossing.push_back({joist, axis.Along(*place), area->spacing});
    }
  }
  for (WMember* carrying : along) {
    const auto common = FindOverlap(base, GetSegment(*carrying));
    if (!common || !isBelow(carrying->GetMidPoint())) continue;
    for (const PlanRange& taken : open.Take(*common)) found.bearings.push_back({carrying, taken, {}});
  }

  std::ranges::stable_sort(crossing, {}, &CrossingJoist::at);
  for (size_t i = 0, next = 0; i < crossing.size(); i = next) {
    const auto& [joist, at, reach] = crossing[i];
    next = i + 1;
    while (next < crossing.size() && crossing[next].at - at <= GetPlanTolerance()) ++next;
    const double start = i > 0 ? std::max((crossing[i - 1].at + at) / 2, at - reach) : at - reach;
    const double end = next < crossing.size() ? std::min((at + crossing[next].at) / 2, at + reach) : at + reach;
    const auto joists = static_cast<double>(next - i);  // adjacent joists share the stretch
    for (const PlanRange& taken : open.Take({start, end}))
      for (size_t one = i; one < next; ++one) {
        const double from = static_cast<double>(one - i) / joists, to = from + 1 / joists;
        found.bearings.push_back({crossing[one].joist,
                                  {std::lerp(taken.start, taken.end, from), std::lerp(taken.start, taken.end, to)},
                                  crossing[one].at});
      }
  }
  found.open = std::move(open.ranges);
  return found;
}

// Functions that find parts without support.

SupportState GetSupportState(const WStructure& structure, FramingPart part) {
  const auto stateOf = [](const WMember* member) {
    return member ? static_cast<SupportState>(member->results.supportState) : SupportState::NotChecked;
  };
  switch (part.kind) {
    case FramingKind::Beam: return stateOf(structure.beams[part.position]);
    case FramingKind::Column: return stateOf(structure.columns[part.position]);
    case FramingKind::JoistArea: return structure.joistAreas.GetAt(part.position)->supportStatus;
    case FramingKind::Wall: break;
  }
  return stateOf(FindPlate(*structure.walls.GetAt(part.position), SpecialKind::BottomPlate));
}

std::vector<UnsupportedPart> FindUnsupportedParts(const WStructure& structure) {
  std::vector<UnsupportedPart> found;
  const auto look = [&](FramingKind kind, int count) {
    for (int position = 0; position < count; ++position)
      if (const SupportState state = GetSupportState(structure, {kind, position}); state != SupportState::Supported)
        found.push_back({{kind, position}, state});
  };
  look(FramingKind::Beam, structure.beams.GetSize());
  look(FramingKind::Column, structure.columns.GetSize());
  look(FramingKind::JoistArea, structure.joistAreas.GetSize());
  look(FramingKind::Wall, structure.walls.GetSize());
  return found;
}

std::string DescribePart(const WStructure& structure, FramingPart part) {
  switch (part.kind) {
    case FramingKind::Beam: return "beam " + structure.beams.GetAt(part.position)->data.description;
    case FramingKind::Column: return "column " + structure.columns.GetAt(part.position)->data.description;
    case FramingKind::JoistArea: return "joist area " + structure.joistAreas.GetAt(part.position)->name;
    case FramingKind::Wall: break;
  }
  return "wall " + structure.walls.GetAt(part.position)->name;
}
