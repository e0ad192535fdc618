#include "memberapp/concept/run/Decks.h"

#include <algorithm>

#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/PlanSupports.h"

bool CoversMiddleOf(const ConceptPlan& plan, int joists, PlanItem item) {
  return IsInsideConvexPolygon(GetJoistAreaCentroid(plan, plan.joistAreas[joists]),
                               plan.GetGridPoints(plan.GetPoints(item)));
}

bool AreBelowOthers(const ConceptPlan& plan, int joists) {
  return std::ranges::any_of(plan.joistAreas.Slots(), [&](int other) {
    return plan.joistAreas[other].level > plan.joistAreas[joists].level &&
           CoversMiddleOf(plan, joists, {PlanItemKind::JoistArea, other});
  });
}

// Returns a joist area and the members of its level that support it, directly or through beams.
static std::set<PlanItem> FindSupportingMembers(const PlanIndex& index, int joists) {
  std::set<PlanItem> members{{PlanItemKind::JoistArea, joists}};
  std::vector<PlanItem> added = GetJoistAreaSupports(index, index.plan.joistAreas[joists]);
  while (!added.empty()) {
    const PlanItem member = added.back();
    added.pop_back();
    if (!members.insert(member).second || member.kind != PlanItemKind::Beam) continue;
    for (int point = 0; point <= index.plan.beams[member.slot].spanCount; ++point)
      if (const auto support = FindBeamSupport(index, member.slot, point)) added.push_back(*support);
  }
  return members;
}

// True if snow was entered as a line load or point load on this beam, wall or column.
static bool HasSnowOfItsOwn(const ConceptPlan& plan, PlanItem member) {
  if (member.kind == PlanItemKind::JoistArea) return false;
  const std::vector<WPoint> ends = plan.GetGridPoints(plan.GetPoints(member));
  const PlanSegment segment{ends.front(), ends.back()};
  return std::ranges::any_of(plan.GetSlots(PlanItemKind::Load, plan.GetLevel(member)), [&](int slot) {
    const std::vector<WPoint> load = plan.GetGridPoints(plan.GetPoints({PlanItemKind::Load, slot}));
    if (plan.loads[slot].loadType != LoadCode::Snow || load.size() > 2) return false;
    return load.size() == 1 ? IsOnSegment(load[0], segment) : SegmentsOverlap(segment, {load[0], load[1]});
  });
}

std::set<PlanItem> FindMembersOfDecks(const ConceptPlan& plan) {
  const PlanIndex index(plan);
  std::set<PlanItem> ofDecks, ofOthers;
  for (const int joists : plan.joistAreas.Slots()) {
    const std::set<PlanItem> members = FindSupportingMembers(index, joists);
    const bool isDeck = !plan.groups[plan.joistAreas[joists].group].dryService && !AreBelowOthers(plan, joists) &&
                        std::ranges::none_of(members, [&](PlanItem member) { return HasSnowOfItsOwn(plan, member); });
    (isDeck ? ofDecks : ofOthers).insert(members.begin(), members.end());
  }
  std::erase_if(ofDecks, [&](PlanItem member) { return ofOthers.contains(member); });
  return ofDecks;
}
