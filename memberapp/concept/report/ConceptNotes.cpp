// The design notes at the end of the results by group.
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/report/ConceptReports.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "memberapp/report/notes/EditionNotes.h"
#include "memberapp/report/notes/NoteList.h"
#include "memberapp/report/notes/RoofLoads.h"
#include "memberapp/report/notes/SubjectNotes.h"
#include "memberapp/report/sections/LoadCombinationList.h"

namespace {

using namespace DesignNote;

struct UsedGroup {
  const DesignGroupRecord& record;
  MaterialType type;
  float slenderness;    // depth over the width of all plies; 0 without a section
  bool hasCharredPart;  // what a fire leaves is checked
  bool isTimber;        // whose grades have a strength of their own for beams
  bool isOwn;           // the material is a user's

  bool IsLumber() const { return type == MaterialType::Sawn || type == MaterialType::MSR; }
  bool IsBeam() const { return GetPlanItemKind(record.kind) == PlanItemKind::Beam; }
  bool IsWall() const { return GetPlanItemKind(record.kind) == PlanItemKind::Wall; }
  bool IsFloor() const { return record.kind == Usage::FloorJoist || record.kind == Usage::FloorPanel; }
  bool IsColumn() const { return record.kind == Usage::Column; }
  bool IsLumberJoist() const {
    return IsLumber() && (record.kind == Usage::FloorJoist || record.kind == Usage::RoofJoist);
  }
  bool IsBuiltUpLumberBeam() const { return IsBeam() && IsLumber() && record.builtUp; }
  bool IsBuiltUpColumn() const { return record.kind == Usage::Column && record.builtUp; }
  bool IsGlulam() const { return type == MaterialType::Glulam; }
  bool IsIJoist() const { return type == MaterialType::IJoist; }
  bool IsSCL() const { return type == MaterialType::SCL; }
  bool IsBuiltUpSCL() const { return IsSCL() && record.builtUp; }
  bool IsSteelBeam() const { return type == MaterialType::Steel && IsBeam(); }
  bool IsByAllowableStress() const { return IsIJoist() && UsesEditionIJoistData(type); }  // under LRFD too
  bool Burns() const { return record.fireExposure > 0; }
  bool BurnsBehindBoards() const { return Burns() && record.fireProtection > BoardProtection::None; }
  bool IsBurningPanel() const { return Burns() && IsPanelGroup(record.kind); }
  bool CharsLopsided() const {
    return record.kind == Usage::Column && hasCharredPart && type != MaterialType::CLT && record.fireExposure % 2 == 1;
  }
  bool IsCharredGlulamBeam() const { return IsGlulam() && IsBeam() && hasCharredPart; }
};

bool IsTimber(const MaterialEntry& material) {
  const std::vector<SpeciesEntry>& species = material.GetSpecies();
  return material.materialType == MaterialType::Sawn && !species.empty() && !species.front().grades.empty() &&
         HasLargeSections(species.front().grades.front());
}

// Roofs have no live load beyond that of NBC 4.1.5.3; that of US roofs is of another type.
float GetLiveLoadOfRoofs() {
  return IsUSA() ? 0 : 1.001f * Kilopascals(1);
}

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

// Whether a floor or roof lies along a beam, wall or column top. What an opening for stairs leaves free is short.
bool IsBesideJoists(const PlanIndex& index, PlanItem item) {
  const ConceptPlan& plan = index.plan;
  const std::vector<WPoint> points = plan.GetGridPoints(plan.GetPoints(item));
  std::vector<PlanPolygon> areas;
  for (int slot : plan.GetSlots(PlanItemKind::JoistArea, plan.GetLevel(item)))
    areas.push_back(plan.GetGridPoints(plan.joistAreas[slot].GetCorners()));
  return IsCovered({points.front(), points.back()}, areas, ToInternalLength(1.25f, Metric, Scale::Metre));
}

// Joists bear the whole floor between their outer ones, of which one counts as lying beside the beam.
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

// Along its top by its group's criteria, and not by a wall that stands on it.
bool CountsAsHeld(const PlanIndex& index, const MemberTask& beam) {
  const ConceptPlan& plan = index.plan;
  return plan.groups[beam.record.group].supportTop == 0 &&
         std::ranges::none_of(plan.GetSlots(PlanItemKind::Wall), [&](int wall) {
           return FindVerticalSupport(index, plan.verticals[wall]).carrier == beam.item;
         });
}

enum class AreaLoads { Dead, InUse };

// Whether area loads of a kind cover the joists, but for the eaves. After a floor was widened they may end at its old
// edge.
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

// Who raises some gridpoints for a step in a floor gets a slope.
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

// Who raises the gridpoints of a ridge, and draws joists from eave to eave, gets straight ones.
bool RunsBelowRidge(const PlanIndex& index, int slot) {
  const JOISTAREA& area = index.plan.joistAreas[slot];
  const std::vector<WPoint> corners = GetJoistAreaCorners(index, area);
  return HasRaisedPoint(index.plan, area.level, std::ranges::max(corners, {}, &WPoint::z).z,
                        [&](const WPoint& point) { return IsInsideConvexPolygon(point, corners); });
}

// The studs of such a wall are as long as those at its ends.
bool EndsBelowGable(const ConceptPlan& plan, const BEAM& wall) {
  const PlanSegment top = plan.GetWallSegment(wall);
  return HasRaisedPoint(plan, wall.level, std::max(top.from.z, top.to.z),
                        [&](const WPoint& point) { return IsOnSegment(point, top); });
}

// ASCE 7 8.4: roofs that slope by less than 1/4 in. in a foot.
bool IsFlatRoof(const PlanIndex& index, int area) {
  const JoistField field = GetJoistField(index, index.plan.joistAreas[area]);
  return !IsFloor(index.plan, area) &&
         GetRise(field) < 0.99 / 48 * std::max(PlanAxis(field.first).length, field.GetPlanWidth());
}

bool CoversMiddleOf(const ConceptPlan& plan, int joists, PlanItem item) {
  return IsInsideConvexPolygon(GetJoistAreaCentroid(plan, plan.joistAreas[joists]),
                               plan.GetGridPoints(plan.GetPoints(item)));
}

std::vector<LOAD> FindAreaLoadsOnMiddleOf(const ConceptPlan& plan, int joists) {
  std::vector<LOAD> loads;
  for (int load : plan.GetSlots(PlanItemKind::Load, plan.joistAreas[joists].level))
    if (plan.loads[load].pointCount > 2 && CoversMiddleOf(plan, joists, {PlanItemKind::Load, load}))
      loads.push_back(plan.loads[load]);
  return loads;
}

// Under a roof or an upper floor, which keeps snow from them.
bool AreBelowOthers(const ConceptPlan& plan, int joists) {
  return std::ranges::any_of(plan.joistAreas.Slots(), [&](int other) {
    return plan.joistAreas[other].level > plan.joistAreas[joists].level &&
           CoversMiddleOf(plan, joists, {PlanItemKind::JoistArea, other});
  });
}

// A storey may have been added to a building whose roof they were: then a floor has the loads of a roof.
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

// In plan, in the direction in which it is steeper.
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

// Canada: a deck or balcony, by its wet wood, below the sky.
bool IsDeckWithoutSnow(const ConceptPlan& plan, int joists) {
  if (IsUSA() || !IsFloor(plan, joists) || plan.groups[plan.joistAreas[joists].group].dryService) return false;
  return !AreBelowOthers(plan, joists) &&
         std::ranges::count(FindAreaLoadsOnMiddleOf(plan, joists), LoadCode::Snow, &LOAD::loadType) == 0;
}

// The roof was copied from the floor below it, or is borne by walls that were given nothing of it.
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

// Canada: a roof's live loads do not act together with snow. Who draws a floor alone types the snow above it as line
// loads, and a point load hangs below the roof, as from a hoist.
bool BearsFloorApartFromSnow(const ConceptPlan& plan, SizedTasks member) {
  const int level = member.front().task.record.level;
  if (IsUSA() || level < plan.GetLevelCount() - 1) return false;
  const bool hasFloor =
      std::ranges::any_of(plan.GetSlots(PlanItemKind::JoistArea, level), [&](int area) { return IsFloor(plan, area); });
  const bool hasHoist = plan.loads.Find([&](const LOAD& load) {
    return load.onLevel[level] && load.pointCount == 1 && load.loadType == LoadCode::Live;
  }) != NoSlot;
  if (!hasFloor && !hasHoist) return false;
  return std::ranges::any_of(member, [](const SizedTask& one) {
    const auto bears = [&](int type) { return std::ranges::count(one.task.loads, type, &LOAD::loadType) > 0; };
    return (bears(LoadCode::Live) || bears(LoadCode::RoofLiveOrStorage)) && bears(LoadCode::Snow);
  });
}

// What is drawn as one member may be built of several.
bool RunsOverSupport(SizedTasks member) {
  return std::ranges::any_of(member, [](const SizedTask& one) {
    const BEAM& record = one.task.record;
    return one.sized && SupportPointIndex(record, 1, true) - SupportPointIndex(record, 1) > 1;
  });
}

// The standards let their knots grow towards the ends. Southern pine has one class for all timbers.
bool ReliesOnEndsOfTimber(const SizedTask& one) {
  constexpr float harmless = 0.5f;
  if (!one.sized || !one.sized->section || one.task.record.spanCount < 2) return false;
  const WProduct& product = *one.sized->section;
  return product.GetMaterial()->materialType == MaterialType::Sawn &&
         product.GetSection()->sizeClass == SizeClass::BeamsAndStringers && one.sized->governing.ratio > harmless &&
         !(IsUSA() && product.GetSpecies()->speciesGroup == 1);
}

class NotesWriter {
 public:
  NotesWriter(const BuildingDesign& design, ReportSection& out)
      : plan_(design.plan),
        gravity_(design.settings.gravity),
        analysis_(design.settings.analysis),
        notes_(gravity_.O86Version, out) {
    for (int slot : design.plan.groups.Slots()) {
      const DesignGroupRecord& group = design.plan.groups[slot];
      const MaterialEntry* material = FindGroupMaterial(group);
      if (!material || !group.designed || GetGroupMembers(design.plan, slot).empty()) continue;
      const GroupOutcome& outcome = design.GetOutcome(slot);
      const auto& found = outcome.section;
      const float width = found ? found->GetSection()->b * static_cast<float>(std::max(found->plies, 1)) : 0;
      groups_.push_back({group, material->materialType, found ? found->GetSection()->d / width : 0,
                         outcome.fireRatio > 0 && outcome.fireResistance >= UnlimitedFireMinutes, IsTimber(*material),
                         material->custom});
    }
    const auto has = [&](int type) {
      return design.plan.loads.Find([&](const LOAD& load) { return load.loadType == type; }) != NoSlot;
    };
    hasSnow_ = has(LoadCode::Snow);
    hasWind_ = has(LoadCode::Wind);
    hasEarthquake_ = has(LoadCode::Earthquake);
    const PlanIndex index(design.plan);
    for (const SizedTasks member : design.GetMembers()) {
      for (const SizedTask& one : member) {
        hasSeveralSpans_ |= one.sized && one.task.record.spanCount > 1;
        hasCantilever_ |= one.sized && one.task.record.cantilevers != Cantilevers::None;
      }
      const MemberTask& task = member.front().task;
      if (task.item.kind == PlanItemKind::Beam) NoteBeam(task);
      if (std::ranges::any_of(member, ReliesOnEndsOfTimber)) AddName(longTimbers_, task);
      if (RunsOverSupport(member)) AddName(longPieces_, task);
      if (HasFreeBottomEdge(task)) AddName(freeJoists_, task);
      if (std::ranges::any_of(member, [](const SizedTask& one) { return one.sized && one.sized->isLifted; }))
        AddName(lifted_, task);
      if (task.item.kind == PlanItemKind::Beam && PassesWall(index, task.item.slot)) AddName(besideWalls_, task);
      if (task.item.kind == PlanItemKind::Wall && EndsBelowGable(plan_, task.record)) AddName(belowGables_, task);
      if (task.onGround && task.record.level > 0) AddName(downToGround_, task);
      if (BearsFloorAsRoof(design.plan, member)) AddName(floorsAsRoofs_, task);
      if (BearsFloorApartFromSnow(design.plan, member)) AddName(apartFromSnow_, task);
      if (task.item.kind == PlanItemKind::Beam && task.loads.empty()) AddName(emptyBeams_, task);
      if (task.item.kind == PlanItemKind::Beam && LiesAlongJoists(index, task.item)) AddName(beamsAlongJoists_, task);
      if (task.item.kind == PlanItemKind::JoistArea) {
        if (!AreCovered(index, task.item.slot, AreaLoads::InUse)) AddName(unloadedJoists_, task);
        if (!AreCovered(index, task.item.slot, AreaLoads::Dead)) AddName(weightlessJoists_, task);
        if (IsSlopingFloor(index, task.item.slot)) AddName(slopingFloors_, task);
        if (RunsBelowRidge(index, task.item.slot)) AddName(belowRidges_, task);
        if (BearsRoofAsFloor(plan_, task.item.slot)) AddName(roofsAsFloors_, task);
        hasFlatRoof_ |= IsFlatRoof(index, task.item.slot);
        const float missing = FindMissingLoadOfRoof(index, task.item.slot, gravity_);
        if (missing > 0) AddName(lightRoofs_, task);
        if (IsDeckWithoutSnow(plan_, task.item.slot)) AddName(bareDecks_, task);
        missingRoofLoad_ = std::max(missingRoofLoad_, missing);
      } else if (design.plan.groups[task.record.group].designed && !IsBesideJoists(index, task.item)) {
        if (task.item.kind != PlanItemKind::Beam)
          AddName(looseTops_, task);
        else if (CountsAsHeld(index, task))
          AddName(bareBeams_, task);
      }
    }
  }

  void Write() {
    notes_.Add(ConceptText::CombinationsNote, IsCanada() ? Format("NBC %d", gravity_.NBCversion)
                                                         : GetLoadCombinationName(gravity_, analysis_.DesignCode));
    WriteFindings();
    if (IsCanada()) WriteImportance();
    if (IsUSA() && gravity_.TemperatureFactor > 0)
      notes_.Add(ConceptText::TemperatureNote, gravity_.TemperatureFactor == 1 ? "100F<T<=125F" : "125F<T<=150F");
    WriteOptionsWithoutForm();
    notes_.Add(HasTrussLine() ? VerifyLimits : VerifyDefaultLimits);
    WriteUnusualSettings();
    WriteOwnMaterials();
    notes_.AddIf(gravity_.ASCEEdition >= 2022 && hasSnow_, SnowAtStrengthLevel);
    notes_.AddIf(hasWind_ && TakesWindAtStrengthLevel(gravity_, analysis_.DesignCode), WindAtStrengthLevel);
    notes_.AddIf(hasEarthquake_, IsUSA() ? EarthquakeAsEnteredUS : EarthquakeAsEnteredCanada);
    notes_.AddIf(gravity_.UseBeamStringerGrade && std::ranges::any_of(groups_, &UsedGroup::isTimber),
                 BeamGradesOfPosts);
    notes_.Add(ConceptText::SeveralLevelsNote);
    notes_.AddIf(IsCanada(), ConceptText::ExteriorRoofLoads);
    notes_.Add(ConceptText::BearingNote);
    notes_.AddIf(hasWind_ && !HasWind(-1), ConceptText::UpliftNeedsMinusNote);
    WriteLeftOut();
    notes_.AddIf(Has(&UsedGroup::IsFloor) && HasLiveLoadAboveDwellings(), ConceptText::ConcentratedLiveNote);
    notes_.AddIf(hasFlatRoof_, Ponding);
    if (!IsNearZero(gravity_.DefaultEccentricity)) {
      notes_.AddIf(Has(&UsedGroup::IsColumn), ConceptText::ColumnEccentricityNote, EccentricityOneWay);
      notes_.AddIf(Has(&UsedGroup::IsWall), ConceptText::WallEccentricityNote);
    }
    if (gravity_.FireRatingCheck) WriteFire();
    notes_.AddIf(hasSeveralSpans_, ConceptText::PatternsNote);
    if (!longPieces_.empty()) notes_.Add(ConceptText::WholePiecesNote, longPieces_);
    if (!longTimbers_.empty()) notes_.AddText("Timbers " + longTimbers_ + ". " + notes_.Get(GradedForOneSpan));
    if (!freeJoists_.empty()) notes_.Add(ConceptText::FreeJoistEdgeNote, freeJoists_);
    notes_.AddIf(HasWind(1) && HasWind(-1), ConceptText::OpposingWindsNote);
    notes_.AddIf(Has(&UsedGroup::IsGlulam) && (IsUSA() || !IsMetric()), GlulamActualSize);
    notes_.AddIf(hasContinuousGlulam_, IsUSA() ? BalancedLayup : EXGrades);
    IsUSA() ? WriteUS() : WriteCanadian();
  }

 private:
  static void AddName(std::string& names, const MemberTask& task) {
    names += (names.empty() ? "" : ", ") + task.record.name;
  }

  // What was found in this building, by the names of its members. It stands before what holds for all buildings:
  // missing loads first, then what bears or holds less than it seems to.
  void WriteFindings() {
    notes_.AddIf(LacksRoofLoads(plan_), ConceptText::NoRoofLoadsNote);
    if (!unloadedJoists_.empty()) notes_.Add(ConceptText::UnloadedJoistsNote, unloadedJoists_);
    if (!weightlessJoists_.empty()) notes_.Add(ConceptText::NoDeadLoadNote, weightlessJoists_);
    if (!roofsAsFloors_.empty()) notes_.Add(ConceptText::RoofsAsFloorsNote, roofsAsFloors_);
    if (!lightRoofs_.empty())
      notes_.Add(ConceptText::LightRoofsNote, DescribeMissingRoofLoad(missingRoofLoad_), lightRoofs_);
    if (!bareDecks_.empty()) notes_.Add(ConceptText::DecksWithoutSnowNote, bareDecks_);
    if (!apartFromSnow_.empty()) notes_.Add(ConceptText::ApartFromSnowNote, apartFromSnow_);
    if (!emptyBeams_.empty()) notes_.Add(ConceptText::EmptyBeamsNote, emptyBeams_);
    if (!besideWalls_.empty()) notes_.Add(ConceptText::BesideWallsNote, besideWalls_);
    if (!looseTops_.empty()) notes_.Add(ConceptText::LooseTopsNote, looseTops_);
    if (!bareBeams_.empty()) notes_.Add(ConceptText::BareBeamsNote, bareBeams_);
    if (!lifted_.empty()) notes_.Add(ConceptText::UpliftNote, lifted_);
    if (!slopingFloors_.empty()) notes_.Add(ConceptText::SlopingFloorsNote, slopingFloors_);
    if (!belowRidges_.empty()) notes_.Add(ConceptText::BelowRidgesNote, belowRidges_);
    if (!belowGables_.empty()) notes_.Add(ConceptText::BelowGablesNote, belowGables_);
    if (!floorsAsRoofs_.empty()) notes_.Add(ConceptText::FloorsAsRoofsNote, floorsAsRoofs_);
    if (!beamsAlongJoists_.empty()) notes_.Add(ConceptText::AlongJoistsNote, beamsAlongJoists_);
    if (!downToGround_.empty()) notes_.Add(ConceptText::DownToGroundNote, downToGround_);
  }

  void WriteLeftOut() {
    const bool isUpright = Has(&UsedGroup::IsColumn) || Has(&UsedGroup::IsWall), isLumber = Has(&UsedGroup::IsLumber);
    if (!isUpright && !isLumber) return;
    notes_.Add(ConceptText::LeftOutNote);
    if (isUpright) notes_.Continue(ConceptText::VerticalLoadsNote);
    if (Has(&UsedGroup::IsWall)) notes_.Continue(ConceptText::WallsWithoutOpenings);
    if (isLumber) notes_.Continue(ConceptText::WholeLumberNote);
  }

  bool HasLiveLoadAboveDwellings() const {
    const float ofDwellings = Kilopascals(1.95f);  // 1.9, or 40 psf
    return plan_.loads.Find([&](const LOAD& load) {
      return LoadTypeIndex(load.loadType) == WMemberLoadType::Live && load.pointCount > 2 &&
             std::max(load.startMagnitude, load.endMagnitude) > ofDwellings;
    }) != NoSlot;
  }

  bool HasWind(float direction) const {
    return plan_.loads.Find([&](const LOAD& load) {
      return load.loadType == LoadCode::Wind && load.startMagnitude * direction > 0;
    }) != NoSlot;
  }

  // Ordinary joists come out far larger by it than tables for houses have them.
  bool HasFreeBottomEdge(const MemberTask& task) const {
    const DesignGroupRecord& group = plan_.groups[task.record.group];
    const MaterialEntry* material = FindGroupMaterial(group);
    const bool joist = group.kind == Usage::FloorJoist || group.kind == Usage::RoofJoist;
    const bool lumber =
        material && (material->materialType == MaterialType::Sawn || material->materialType == MaterialType::MSR);
    return group.designed && joist && lumber && task.record.spanCount > 1 && group.supportBottom < 0 &&
           (IsUSA() || gravity_.CalculateKL);
  }

  void NoteBeam(const MemberTask& task) {
    const DesignGroupRecord& group = plan_.groups[task.record.group];
    const MaterialEntry* material = FindGroupMaterial(group);
    if (!group.designed || !material) return;
    hasContinuousGlulam_ |= material->materialType == MaterialType::Glulam && task.record.spanCount > 1;
    hasLooseSteelCantilever_ |= material->materialType == MaterialType::Steel &&
                                task.record.cantilevers != Cantilevers::None && group.supportTop < 0;
  }

  void WriteOwnMaterials() {
    std::string names;
    for (const UsedGroup& group : groups_)
      if (group.isOwn) names += (names.empty() ? "" : ", ") + std::string(group.record.name);
    if (!names.empty()) notes_.AddText("Group " + names + ". " + notes_.Get(CustomValues));
  }

  void WriteFire() {
    notes_.AddIf(IsUSA() && Has(&UsedGroup::BurnsBehindBoards), ProtectionOfBoards);
    for (const UsedGroup& group : groups_)
      if (group.CharsLopsided()) notes_.AddText("Column group " + group.record.name + ". " + notes_.Get(LopsidedChar));
    if (Has(&UsedGroup::IsCharredGlulamBeam)) notes_.AddText(GetFireLayupNote(gravity_, notes_));
    if (Has(&UsedGroup::Burns))
      notes_.Add(UncheckedInFire, Has(&UsedGroup::IsBurningPanel)
                                      ? "bearings, connections, joints and the separation of rooms"
                                      : "bearings, hangers and connections");
  }

  void WriteImportance() {
    constexpr const char* names[] = {"Low", "Normal", "High", "Post-disaster", "Normal, Part 9 Snow"};
    notes_.Add(ConceptText::ImportanceNote, names[analysis_.ImportanceFactor]);
    const auto has = [&](WMemberLoadType type) {
      return plan_.loads.Find([&](const LOAD& load) { return LoadTypeIndex(load.loadType) == type; }) != NoSlot;
    };
    const bool stores = has(WMemberLoadType::StorageLiveCanada);
    notes_.AddIf(static_cast<ImportanceCategory>(analysis_.ImportanceFactor) == ImportanceCategory::Low &&
                     (stores || has(WMemberLoadType::Live)),
                 LowImportance);
    notes_.AddIf(stores && analysis_.PermanentLiveType > 0, ConceptText::TanksNote);
  }

  // Buildings take the load options that were saved as default for beams, and concept mode has no form that shows them.
  void WriteOptionsWithoutForm() {
    notes_.Add(analysis_.ManualSelfWeight ? ConceptText::NoOwnWeightNote : ConceptText::OwnWeightNote);
    if (const float creep = gravity_.TotalDeflectionFactor;
        !AreEqual(creep, WGravityDesignSettings().TotalDeflectionFactor))
      notes_.AddText(notes_.Get(ConceptText::OwnCreepNote, creep));
    notes_.AddIf(IsUSA() && gravity_.IsLRFD() && analysis_.LRFDUsePt5Live, ConceptText::HalfLiveNote);
    if (gravity_.IsLRFD()) return;
    for (const std::string& duration : DescribeCustomDurations(analysis_)) notes_.AddText(duration + ".");
  }

  // Those of the Design settings that no other note tells.
  void WriteUnusualSettings() {
    notes_.AddIf(GetEdition().offersIgnoringCantilevers && gravity_.IgnoreCantileverDeflection && hasCantilever_,
                 CantileverDeflectionIgnored);
    if (IsUSA() && gravity_.CaliforniaDsaCheck)
      notes_.AddText("Long-term deflection = 1.5(dead + 0.33 x live load deflection).");
    if (gravity_.LuZeroMoment && hasSeveralSpans_)
      notes_.AddText("The unsupported length Lu of members ends at points of zero moment.");
  }

  bool Has(bool (UsedGroup::*test)() const) const { return std::ranges::any_of(groups_, test); }

  void WriteBuiltUpBeams(int text) {
    if (Has(&UsedGroup::IsBuiltUpLumberBeam)) notes_.AddText(notes_.Get(text) + notes_.Get(PliesTopLoaded));
  }

  void WriteSCL(int text) {
    notes_.AddIf(Has(&UsedGroup::IsSCL), text);
    notes_.AddIf(Has(&UsedGroup::IsBuiltUpSCL), SCLBuiltUp);
    notes_.AddIf(Has(&UsedGroup::IsSCL), ConceptText::SCLShearDeflection);
  }

  void WriteUS() {
    notes_.AddIf(gravity_.IsLRFD() && Has(&UsedGroup::IsByAllowableStress), ConceptText::IJoistsByStressNote);
    notes_.AddIf(Has(&UsedGroup::IsGlulam), GlulamLateralSupport);
    notes_.AddIf(Has(&UsedGroup::IsLumberJoist) || Has(&UsedGroup::IsBeam), LumberLateralSupport);
    WriteBuiltUpBeams(PliesJoined);
    WriteSCL(ConceptText::SCLPreliminary);
    notes_.AddIf(Has(&UsedGroup::IsIJoist), GetEdition().ijoistNoteText);
    notes_.AddIf(Has(&UsedGroup::IsBuiltUpColumn), BuiltUpColumnUS);
    if (JoinsPliesOfColumns(BuiltUpFastener::Bolted)) notes_.Continue(BoltHoles);
  }

  void WriteCanadian() {
    if (Has(&UsedGroup::IsWall)) {
      notes_.Add(WallSystemFactor);
      notes_.Continue(SheathedStuds);
    }
    if (Has(&UsedGroup::IsLumberJoist)) WriteCanadianJoists();
    notes_.AddIf(Has(&UsedGroup::IsIJoist), GetEdition().ijoistNoteText);
    if (Has(&UsedGroup::IsBuiltUpColumn)) WriteCanadianColumns();
    if (Has(&UsedGroup::IsBeam)) WriteCanadianBeams();
  }

  void WriteCanadianJoists() {
    notes_.Add(ConceptText::JoistSystemFactor);
    notes_.Continue(ConceptText::SheathedJoists);
    if (gravity_.CalculateKL) return notes_.Add(KLCalculated);
    notes_.AddText(notes_.Get(JoistBracing) + notes_.Get(JoistBracingAB));
    for (const UsedGroup& group : groups_)
      if (group.IsLumberJoist() && group.slenderness > 6.5f)
        notes_.AddText(Format("Joist group %s %s", group.record.name,
                              notes_.Get(group.slenderness > 7.5f ? JoistTensionEdge : JoistBridging)));
  }

  bool JoinsPliesOfColumns(BuiltUpFastener fastener) const {
    return std::ranges::any_of(groups_, [&](const UsedGroup& group) {
      return group.IsBuiltUpColumn() && group.record.builtUpFastener == fastener;
    });
  }

  void WriteCanadianColumns() {
    notes_.Add(BuiltUpColumnCanada);
    notes_.Continue(FastenerDistances);
    if (JoinsPliesOfColumns(BuiltUpFastener::Nailed)) notes_.Continue(NailSpacing, NailPenetration, NailRows);
    if (JoinsPliesOfColumns(BuiltUpFastener::Bolted)) notes_.Continue(BoltDiameter, BoltSpacing, BoltRows, BoltHoles);
    if (JoinsPliesOfColumns(BuiltUpFastener::SplitRing)) notes_.Continue(SplitRingSize, SplitRingSpacing, BoltHoles);
  }

  void WriteCanadianBeams() {
    notes_.AddIf(Has(&UsedGroup::IsSteelBeam), SteelWeb);
    notes_.AddIf(hasLooseSteelCantilever_, SteelCantilever);
    notes_.Add(BeamRestraint);
    notes_.AddIf(gravity_.CalculateKL && !Has(&UsedGroup::IsLumberJoist), KLCalculated);  // else it stands above
    for (const UsedGroup& group : groups_)
      if (!gravity_.CalculateKL && group.IsBeam() && group.IsLumber() && group.slenderness > 4)
        notes_.AddText(Format("Beam group %s %s", group.record.name,
                              notes_.Get(group.slenderness > 5 ? CompressionEdgeFastened : PurlinsAndTieRods)));
    WriteSCL(SCLAssumptions);
    WriteBuiltUpBeams(gravity_.BuiltupSinglePlyKL ? PliesContinuous : PliesJoined);
  }

  const ConceptPlan& plan_;
  const WGravityDesignSettings& gravity_;
  const WAnalysisSettings& analysis_;
  NoteList notes_;
  std::vector<UsedGroup> groups_;
  bool hasSeveralSpans_ = false, hasCantilever_ = false, hasSnow_ = false, hasWind_ = false, hasEarthquake_ = false,
       hasContinuousGlulam_ = false, hasLooseSteelCantilever_ = false, hasFlatRoof_ = false;
  std::string besideWalls_, downToGround_, floorsAsRoofs_, freeJoists_, lifted_, longPieces_, looseTops_, bareBeams_,
      unloadedJoists_, weightlessJoists_, apartFromSnow_, emptyBeams_, beamsAlongJoists_, slopingFloors_,
      roofsAsFloors_, lightRoofs_, longTimbers_, bareDecks_, belowRidges_, belowGables_;  // names
  float missingRoofLoad_ = 0;
};

}  // namespace

void PrintConceptDesignNotes(const BuildingDesign& design, ReportSection& out) {
  out.AddRule('=', ConceptReportWidth);
  out.Write(LoadText(ConceptText::DesignNotes));
  out.AddRule('=', ConceptReportWidth);
  NotesWriter(design, out).Write();
}
