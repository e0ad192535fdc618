#include "memberapp/concept/edit/PlanLevels.h"

#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/concept/edit/PlanNames.h"

namespace {

using enum PlanItemKind;
constexpr PlanItemKind allKinds[] = {Column, Wall, Beam, JoistArea, Load};

// Moves the contents of `first` and all levels above it one level up (`step` 1) or down (-1).
void ShiftLevels(ConceptPlan& plan, int first, int step) {
  const auto shiftMembers = [&](auto& list) {
    for (int slot : list.Slots())
      if (list[slot].level >= first) list[slot].level += step;
  };
  shiftMembers(plan.beams);
  shiftMembers(plan.verticals);
  shiftMembers(plan.joistAreas);
  const auto shiftValues = [&](auto& byLevel) {
    const auto old = byLevel;
    std::fill(byLevel.begin() + std::min(first, first + step), byLevel.end(), 0);
    for (int level = first; level < MostPlanLevels && level + step < MostPlanLevels; ++level)
      byLevel[level + step] = old[level];
  };
  for (int slot : plan.loads.Slots()) shiftValues(plan.loads[slot].onLevel);
  for (int slot : plan.elevations.Slots()) shiftValues(plan.elevations[slot].offsets);
}

// Returns the number of the text that says why a level can't have this elevation, or 0 if it can.
int CheckElevation(const ConceptPlan& plan, float elevation, float tolerance, int ownLevel) {
  if (!(elevation > tolerance)) return ConceptText::LevelBelowGround;
  for (int level = 0; level < plan.GetLevelCount(); ++level)
    if (level != ownLevel && std::fabs(plan.levels[level] - elevation) <= tolerance) return ConceptText::LevelExists;
  return 0;
}

// Copies the item to this level, with a new name. Returns false if the plan has no room for another record.
bool CopyItem(ConceptPlan& plan, PlanItem item, int level) {
  const bool isDeck = item.kind == JoistArea && plan.GetGroupKind(plan.GetGroup(item)) != Usage::FloorJoist;
  const std::string name = MakePlanItemName(plan, item.kind, isDeck ? "d" : "");
  if (name.empty()) return false;
  const auto copy = [&](auto& list) -> auto& {
    auto& record = list[list.Add(list[item.slot])];
    record.name = name;
    return record;
  };
  if (item.kind == Load) {
    LOAD& load = copy(plan.loads);
    load.onLevel = {};
    load.onLevel[level] = true;
  } else if (item.kind == JoistArea) {
    copy(plan.joistAreas).level = level;
  } else {
    copy(item.kind == Beam ? plan.beams : plan.verticals).level = level;
  }
  return true;
}

}  // namespace

bool HasItemsOnLevel(const ConceptPlan& plan, int level) {
  return std::ranges::any_of(allKinds, [&](PlanItemKind kind) { return !plan.GetSlots(kind, level).empty(); });
}

PlanEdit InsertLevel(ConceptPlan& plan, float elevation, float tolerance) {
  if (plan.GetLevelCount() >= MostPlanLevels) return PlanEdit::Refused(ConceptText::TooManyLevels, MostPlanLevels);
  if (const int refusal = CheckElevation(plan, elevation, tolerance, NoSlot)) return PlanEdit::Refused(refusal);
  const int level = static_cast<int>(std::ranges::upper_bound(plan.levels, elevation) - plan.levels.begin());
  plan.levels.insert(plan.levels.begin() + level, elevation);
  ShiftLevels(plan, level, 1);
  return PlanEdit::Done(level);
}

PlanEdit SetLevelElevation(ConceptPlan& plan, int level, float elevation, float tolerance) {
  if (const int refusal = CheckElevation(plan, elevation, tolerance, level)) return PlanEdit::Refused(refusal);
  if ((level > 0 && elevation < plan.levels[level - 1]) ||
      (level + 1 < plan.GetLevelCount() && elevation > plan.levels[level + 1]))
    return PlanEdit::Refused(ConceptText::LevelOutOfRange);
  plan.levels.at(level) = elevation;
  UpdatePlanSupports(plan, level);
  return PlanEdit::Done(level);
}

PlanEdit CopyLevelMembers(ConceptPlan& plan, int newLevel, int sourceLevel) {
  ConceptPlan copied = plan;
  for (PlanItemKind kind : allKinds)
    for (int slot : plan.GetSlots(kind, sourceLevel))
      if (!CopyItem(copied, {kind, slot}, newLevel))
        return PlanEdit::Refused(ConceptText::NoRoomForLevel, GetKindText(kind), MostPlanRecords);
  for (const int slot : copied.elevations.Slots()) {
    auto& offsets = copied.elevations[slot].offsets;
    offsets[newLevel] = offsets[sourceLevel];
  }
  plan = std::move(copied);
  UpdatePlanSupports(plan, newLevel);
  return PlanEdit::Done();
}

void DeleteLevel(ConceptPlan& plan, int level) {
  if (plan.GetLevelCount() < 2) return;
  for (int slot : plan.GetSlots(Load, level)) DeleteLoadFromLevel(plan, slot, level);
  std::vector<PlanItem> members;
  for (PlanItemKind kind : allKinds)
    for (int slot : plan.GetSlots(kind, level)) members.push_back({kind, slot});
  DeletePlanItems(plan, members);
  plan.levels.erase(plan.levels.begin() + level);
  ShiftLevels(plan, level + 1, -1);
  const auto isFlat = [](const GRIDPOINTELEV& one) { return one.offsets == GRIDPOINTELEV().offsets; };
  for (int slot : plan.elevations.Slots(isFlat)) plan.elevations.Remove(slot);
}
