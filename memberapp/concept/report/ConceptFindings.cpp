#include "memberapp/concept/report/ConceptFindings.h"

#include <algorithm>

#include "common/text/NameList.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/report/ConceptReports.h"
#include "memberapp/concept/run/Decks.h"
#include "memberapp/report/notes/RoofLoads.h"

namespace {

bool IsStorage(WMemberLoadType type) {
  return type == (IsUSA() ? WMemberLoadType::StorageLiveUS : WMemberLoadType::StorageLiveCanada);
}

bool BearsFloorAsRoof(const ConceptPlan& plan, SizedTasks joists) {
  const DesignGroupRecord& group = plan.groups[joists.front().task.record.group];
  if (!group.designed || (group.kind != Usage::RoofJoist && group.kind != Usage::RoofPanel)) return false;
  const float onRoofs = GetLiveLoadOfRoofs() * GetCarriedWidth(group);
  return std::ranges::any_of(joists, [&](const SizedTask& joist) {
    return std::ranges::any_of(joist.task.loads, [&](const LOAD& load) {
      const WMemberLoadType type = LoadTypeIndex(load.loadType);
      return load.distribution != LoadCode::Point &&
             (IsStorage(type) ||
              (type == WMemberLoadType::Live && std::max(load.startMagnitude, load.endMagnitude) > onRoofs));
    });
  });
}

// True if a floor or roof lies along a beam, a wall or the top of a column. Short gaps
// don't count, as at an opening for stairs.
bool IsBesideJoists(const PlanIndex& index, PlanItem item) {
  const ConceptPlan& plan = index.plan;
  const std::vector<WPoint> points = plan.GetGridPoints(plan.GetPoints(item));
  std::vector<PlanPolygon> areas;
  for (int slot : plan.GetSlots(PlanItemKind::JoistArea, plan.GetLevel(item)))
    areas.push_back(plan.GetGridPoints(plan.joistAreas[slot].GetCorners()));
  return IsCovered({points.front(), points.back()}, areas, ToInternalLength(1.25f, Metric, Scale::Metre));
}

// True if a beam lies below the first or the last joist of an area, parallel to it. Joists carry the whole
// floor, so such a beam gets no load from them.
bool LiesAlongJoists(const PlanIndex& index, PlanItem beam) {
  const ConceptPlan& plan = index.plan;
  const PlanSegment segment = plan.GetSegment(beam);
  return std::ranges::any_of(plan.GetSlots(PlanItemKind::JoistArea, plan.GetLevel(beam)), [&](int slot) {
    const JOISTAREA& area = plan.joistAreas[slot];
    const JoistField field = GetJoistField(index, area);
    return !IsPanelGroup(plan.GetGroupKind(area.group)) &&
           (SegmentsOverlap(segment, field.first) || (area.cornerCount == 4 && SegmentsOverlap(segment, field.last)));
  });
}

// True if the user has drawn a line load on the beam, such as that of the floor beside it.
bool HasLineLoad(const ConceptPlan& plan, PlanItem beam) {
  return std::ranges::any_of(plan.GetSlots(PlanItemKind::Load, plan.GetLevel(beam)), [&](int load) {
    const std::vector<WPoint> points = plan.GetGridPoints(plan.GetPoints({PlanItemKind::Load, load}));
    return points.size() == 2 && SegmentsOverlap(plan.GetSegment(beam), {points[0], points[1]});
  });
}

// True if the design assumes that the beam is braced along its top, because the user has ticked this for its design
// group. False if a wall stands on the beam, since the wall does brace it.
bool CountsAsHeld(const PlanIndex& index, const MemberTask& beam) {
  const ConceptPlan& plan = index.plan;
  return plan.groups[beam.record.group].supportTop == 0 &&
         std::ranges::none_of(plan.GetSlots(PlanItemKind::Wall), [&](int wall) {
           return FindVerticalSupport(index, plan.verticals[wall]).carrier == beam.item;
         });
}

enum class AreaLoads { Dead, InUse };

// True if area loads of this kind cover the joists except for the eaves. If the user widened a
// floor, its loads may end at the old edge.
bool AreCovered(const PlanIndex& index, int area, AreaLoads kind) {
  const ConceptPlan& plan = index.plan;
  std::vector<PlanPolygon> loads;
  for (int slot : plan.GetSlots(PlanItemKind::Load, plan.joistAreas[area].level)) {
    const WMemberLoadType type = LoadTypeIndex(plan.loads[slot].loadType);
    if (plan.loads[slot].pointCount > 2 && (type == WMemberLoadType::Dead) == (kind == AreaLoads::Dead) &&
        type != WMemberLoadType::Wind && type != WMemberLoadType::Seismic)
      loads.push_back(plan.GetGridPoints(plan.GetPoints({PlanItemKind::Load, slot})));
  }
  const float eaves = ToInternalLength(0.65f, Metric, Scale::Metre), gap = eaves / 2;
  const JoistField field = GetJoistField(index, plan.joistAreas[area]);
  const double edge = std::min(0.05, eaves * 0.8 / field.GetPlanWidth());
  return std::ranges::all_of(std::array{edge, 0.25, 0.5, 0.75, 1 - edge}, [&](double share) {
    const auto at = [&](const JoistSupport& support) {
      return Interpolate(support.bearing.from, support.bearing.to, share);
    };
    return IsCovered(field.GetJoist(share), loads, eaves) &&
           IsCovered({at(field.supports.front()), at(field.supports.back())}, loads, gap);
  });
}

bool IsFloor(const ConceptPlan& plan, int area) {
  const Usage kind = plan.GetGroupKind(plan.joistAreas[area].group);
  return kind == Usage::FloorJoist || kind == Usage::FloorPanel;
}

float GetRise(const JoistField& field) {
  const auto [lowest, highest] =
      std::minmax({field.first.from.z, field.first.to.z, field.last.from.z, field.last.to.z});
  return static_cast<float>(highest - lowest);
}

// True if a floor rises by more than 75 mm from its lowest to its highest corner, so that the user should be told.
// Users who raise some gridpoints to make a step get a slope instead.
bool IsSlopingFloor(const PlanIndex& index, int area) {
  return IsFloor(index.plan, area) &&
         GetRise(GetJoistField(index, index.plan.joistAreas[area])) > ToInternalLength(75, Metric, Scale::Millimetre);
}

template <class Within>
bool HasRaisedPoint(const ConceptPlan& plan, int level, double above, Within isWithin) {
  return std::ranges::any_of(plan.elevations.Slots(), [&](int raised) {
    const WPoint point = plan.GetGridPoint(plan.elevations[raised].point, level);
    return point.z > above + ToInternalLength(75, Metric, Scale::Millimetre) && isWithin(point);
  });
}

// True if a gridpoint within the area is higher than its joists. Users who raise the gridpoints of a ridge, and draw
// joists from eave to eave, get straight joists below the ridge.
bool RunsBelowRidge(const PlanIndex& index, int slot) {
  const JOISTAREA& area = index.plan.joistAreas[slot];
  const std::vector<WPoint> corners = GetJoistAreaCorners(index, area);
  return HasRaisedPoint(index.plan, area.level, std::ranges::max(corners, {}, &WPoint::z).z,
                        [&](const WPoint& point) { return IsInsideConvexPolygon(point, corners); });
}

// True if a gridpoint on the wall is higher than its top, as at a gable. All studs are then too short there.
bool EndsBelowGable(const ConceptPlan& plan, const BEAM& wall) {
  const PlanSegment top = plan.GetWallSegment(wall);
  return HasRaisedPoint(plan, wall.level, std::max(top.from.z, top.to.z),
                        [&](const WPoint& point) { return IsOnSegment(point, top); });
}

// ASCE 7 8.4: true if a roof slopes by less than 1/4 in. per foot.
bool IsFlatRoof(const PlanIndex& index, int area) {
  const JoistField field = GetJoistField(index, index.plan.joistAreas[area]);
  return !IsFloor(index.plan, area) &&
         GetRise(field) < 0.99 / 48 * std::max(PlanAxis(field.first).length, field.GetPlanWidth());
}

std::vector<LOAD> FindAreaLoadsOnMiddleOf(const ConceptPlan& plan, int joists) {
  std::vector<LOAD> loads;
  for (int load : plan.GetSlots(PlanItemKind::Load, plan.joistAreas[joists].level))
    if (plan.loads[load].pointCount > 2 && CoversMiddleOf(plan, joists, {PlanItemKind::Load, load}))
      loads.push_back(plan.loads[load]);
  return loads;
}

// True if a floor has the loads of a roof, as after the user adds a storey on top of the former roof.
bool BearsRoofAsFloor(const ConceptPlan& plan, int joists) {
  bool asRoof = false;
  float live = 0;
  for (const LOAD& load : FindAreaLoadsOnMiddleOf(plan, joists)) {
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    if (IsStorage(type)) return false;
    asRoof |= type == WMemberLoadType::Snow || type == WMemberLoadType::RoofLive;
    if (type == WMemberLoadType::Live) live += load.startMagnitude;
  }
  return asRoof && live <= GetLiveLoadOfRoofs() && AreBelowOthers(plan, joists);
}

// Returns the slope in the steeper direction: the rise over the length in plan.
float GetSlope(const JoistField& field) {
  const auto &first = field.first, &last = field.last;
  return static_cast<float>(std::max(std::fabs(first.to.z - first.from.z) / PlanAxis(first).length,
                                     std::fabs(last.from.z - first.from.z) / field.GetPlanWidth()));
}

float FindMissingLoadOfRoof(const PlanIndex& index, int slot, const WGravityDesignSettings& gravity) {
  if (IsFloor(index.plan, slot)) return 0;
  RoofLoads sums;
  for (const LOAD& load : FindAreaLoadsOnMiddleOf(index.plan, slot)) switch (LoadTypeIndex(load.loadType)) {
      case WMemberLoadType::Dead: sums.dead += load.startMagnitude; break;
      case WMemberLoadType::Snow: sums.snow += load.startMagnitude; break;
      case WMemberLoadType::Live:
      case WMemberLoadType::RoofLive: sums.live += load.startMagnitude; break;
      default: break;
    }
  return FindMissingRoofLoad(sums, GetSlope(GetJoistField(index, index.plan.joistAreas[slot])), gravity);
}

// Canada: true for a deck or balcony without snow load. It is recognised by its wet
// service, and by having nothing above it.
bool IsDeckWithoutSnow(const ConceptPlan& plan, int joists) {
  if (IsUSA() || !IsFloor(plan, joists) || plan.groups[plan.joistAreas[joists].group].dryService) return false;
  return !AreBelowOthers(plan, joists) &&
         std::ranges::count(FindAreaLoadsOnMiddleOf(plan, joists), LoadCode::Snow, &LOAD::loadType) == 0;
}

// True if the building has several levels with joists, but neither snow nor roof live loads, and its highest joists are
// floor joists. Then the user may have copied a floor to make the roof, and forgotten to change its loads.
bool LacksRoofLoads(const ConceptPlan& plan) {
  const auto isOfRoof = [](const LOAD& load) {
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    return type == WMemberLoadType::Snow || (IsUSA() && type == WMemberLoadType::RoofLive);
  };
  int lowest = MostPlanLevels, highest = 0;
  for (int slot : plan.joistAreas.Slots()) {
    lowest = std::min(lowest, plan.joistAreas[slot].level);
    highest = std::max(highest, plan.joistAreas[slot].level);
  }
  return highest > lowest && plan.loads.Find(isOfRoof) == NoSlot &&
         std::ranges::any_of(plan.GetSlots(PlanItemKind::JoistArea, highest),
                             [&](int area) { return IsFloor(plan, area); });
}

// A beam, column, wall or joist area, with its results.
struct PlanMember {
  const BuildingDesign& design;
  const PlanIndex& index;
  const ConceptPlan& plan;
  const WGravityDesignSettings& gravity;
  SizedTasks tasks;

  const MemberTask& GetTask() const { return tasks.front().task; }
  PlanItem GetItem() const { return GetTask().item; }
  bool Is(PlanItemKind kind) const { return GetItem().kind == kind; }
  int GetSlot() const { return GetItem().slot; }
  float FindMissingLoad() const {
    return Is(PlanItemKind::JoistArea) ? FindMissingLoadOfRoof(index, GetSlot(), gravity) : 0;
  }
  bool StandsLoose() const {
    return !Is(PlanItemKind::JoistArea) && plan.groups[GetTask().record.group].designed &&
           !IsBesideJoists(index, GetItem());
  }
};

struct Finding {
  int text;  // number of the text, to which the names of the members concerned are added
  bool (*concerns)(const PlanMember& member);
  bool toldAfterRun = false;  // true: a message after the run says so, too
};
using enum PlanItemKind;
// All possible findings. Faults that could let the building collapse come first.
constexpr Finding Findings[] = {
    {ConceptText::UnloadedJoistsNote,
     [](const PlanMember& of) { return of.Is(JoistArea) && !AreCovered(of.index, of.GetSlot(), AreaLoads::InUse); }},
    {ConceptText::NoDeadLoadNote,
     [](const PlanMember& of) { return of.Is(JoistArea) && !AreCovered(of.index, of.GetSlot(), AreaLoads::Dead); }},
    {ConceptText::RoofsAsFloorsNote,
     [](const PlanMember& of) { return of.Is(JoistArea) && BearsRoofAsFloor(of.plan, of.GetSlot()); }},
    {ConceptText::LightRoofsNote, [](const PlanMember& of) { return of.FindMissingLoad() > 0; }},
    {ConceptText::DecksWithoutSnowNote,
     [](const PlanMember& of) { return of.Is(JoistArea) && IsDeckWithoutSnow(of.plan, of.GetSlot()); }},
    {ConceptText::ApartFromSnowNote,
     [](const PlanMember& of) { return of.design.weak.apartFromSnow.contains(of.GetItem()); }, true},
    {ConceptText::EmptyBeamsNote, [](const PlanMember& of) { return of.Is(Beam) && of.GetTask().loads.empty(); }},
    {ConceptText::BesideWallsNote,
     [](const PlanMember& of) { return of.Is(Beam) && PassesWall(of.index, of.GetSlot()); }, true},
    {ConceptText::BesideBeamsNote,
     [](const PlanMember& of) { return of.Is(Beam) && PassesBeam(of.index, of.GetSlot()); }, true},
    {ConceptText::BelowRidgesNote,
     [](const PlanMember& of) { return of.Is(JoistArea) && RunsBelowRidge(of.index, of.GetSlot()); }},
    {ConceptText::BelowGablesNote,
     [](const PlanMember& of) { return of.Is(Wall) && EndsBelowGable(of.plan, of.GetTask().record); }},
    {ConceptText::LooseTopsNote, [](const PlanMember& of) { return !of.Is(Beam) && of.StandsLoose(); }},
    {ConceptText::BareBeamsNote,
     [](const PlanMember& of) { return of.Is(Beam) && of.StandsLoose() && CountsAsHeld(of.index, of.GetTask()); }},
    {ConceptText::UpliftNote,
     [](const PlanMember& of) {
       return std::ranges::any_of(of.tasks, [](const SizedTask& one) { return one.sized && one.sized->isLifted; });
     }},
    {ConceptText::FloorsAsRoofsNote, [](const PlanMember& of) { return BearsFloorAsRoof(of.plan, of.tasks); }},
    {ConceptText::SlopingFloorsNote,
     [](const PlanMember& of) { return of.Is(JoistArea) && IsSlopingFloor(of.index, of.GetSlot()); }},
    {ConceptText::AlongJoistsNote,
     [](const PlanMember& of) {
       return of.Is(Beam) && LiesAlongJoists(of.index, of.GetItem()) && !HasLineLoad(of.plan, of.GetItem());
     },
     true},
    {ConceptText::DownToGroundNote,
     [](const PlanMember& of) { return of.GetTask().onGround && of.GetTask().record.level > 0; }},
};

}  // namespace

// Returns the text of a note without its line breaks and indents.
static std::string JoinLines(const std::string& note) {
  std::string text;
  for (size_t from = 0; from < note.size();) {
    const size_t end = std::min(note.find('\n', from), note.size());
    text += (from > 0 ? " " : "") + note.substr(from, end - from);
    from = std::min(note.find_first_not_of(" \n", end), note.size());
  }
  return text;
}

static std::vector<PlanMember> ListMembers(const BuildingDesign& design, const PlanIndex& index) {
  std::vector<PlanMember> members;
  for (const SizedTasks tasks : design.GetMembers())
    members.push_back({design, index, design.plan, design.settings.gravity, tasks});
  return members;
}

// Returns the names of the design groups of lumber of the grade Select Structural, which has several names for southern
// pine. New groups have this grade, but lumber yards mostly sell No.2.
static std::string NameSelectGroups(const ConceptPlan& plan) {
  std::string names;
  for (int slot : plan.groups.Slots()) {
    const DesignGroupRecord& group = plan.groups[slot];
    const MaterialEntry* material = FindGroupMaterial(group);
    if (material && !material->custom && material->materialType == MaterialType::Sawn && group.designed &&
        GetGroupWood(group).grade.ends_with("SS") && !GetGroupMembers(plan, slot).empty())
      AppendName(names, group.name);
  }
  return names;
}

std::string DescribeSelectGrade(const ConceptPlan& plan) {
  const std::string names = NameSelectGroups(plan);
  return names.empty() ? "" : JoinLines(Format(LoadText(ConceptText::SelectGradeNote), names));
}

std::vector<std::string> DescribeUrgentFindings(const BuildingDesign& design) {
  const PlanIndex index(design.plan);
  const std::vector<PlanMember> members = ListMembers(design, index);
  std::vector<std::string> texts;
  for (const Finding& finding : Findings) {
    std::string names;
    for (const PlanMember& member : members)
      if (finding.toldAfterRun && finding.concerns(member)) AppendName(names, member.GetTask().record.name);
    if (!names.empty()) texts.push_back(Format(LoadText(finding.text), names));
  }
  std::ranges::move(DescribeWeakMembers(design.plan, design.weak), std::back_inserter(texts));
  for (const auto& [group, warnings] : design.warningsOfOwnMaterials)
    for (const std::string& warning : warnings)
      texts.push_back("Group " + design.plan.groups[group].name + ". " + warning);
  for (std::string& text : texts) text = JoinLines(text);
  return texts;
}

void AddConceptFindings(const BuildingDesign& design, NoteList& notes) {
  const PlanIndex index(design.plan);
  const std::vector<PlanMember> members = ListMembers(design, index);
  notes.AddIf(LacksRoofLoads(design.plan), ConceptText::NoRoofLoadsNote);
  if (const std::string names = NameSelectGroups(design.plan); !names.empty())
    notes.Add(ConceptText::SelectGradeNote, names);
  for (const Finding& finding : Findings) {
    std::string names;
    float missingLoad = 0;
    for (const PlanMember& member : members) {
      if (!finding.concerns(member)) continue;
      AppendName(names, member.GetTask().record.name);
      if (finding.text == ConceptText::LightRoofsNote) missingLoad = std::max(missingLoad, member.FindMissingLoad());
    }
    if (names.empty()) continue;
    if (missingLoad > 0)
      notes.Add(finding.text, DescribeMissingRoofLoad(missingLoad), names);
    else
      notes.Add(finding.text, names);
  }
}

bool HasFlatRoof(const BuildingDesign& design) {
  const PlanIndex index(design.plan);
  return std::ranges::any_of(design.GetMembers(), [&](SizedTasks member) {
    const PlanItem item = member.front().task.item;
    return item.kind == PlanItemKind::JoistArea && IsFlatRoof(index, item.slot);
  });
}
