#include "memberapp/concept/PlanIndex.h"

#include <tuple>

namespace {

PlacedMember Place(const ConceptPlan& plan, PlanItem item, int level) {
  if (item.kind == PlanItemKind::Beam)
    return {item, plan.GetSegment(item), plan.groups[plan.GetGroup(item)].loadTransfer};
  if (item.kind == PlanItemKind::Wall) return {item, plan.GetSegment(item)};
  const WPoint first = plan.GetGridPoint(plan.GetPoints(item).front(), level);
  PlanSegment box{first, first};
  for (GRIDPOINT point : plan.GetPoints(item).subspan(1))
    box = {box.from.Min(plan.GetGridPoint(point)), box.to.Max(plan.GetGridPoint(point))};
  return {item, box};
}

auto GetOrder(const PlacedMember& member) {
  const auto [first, last] = std::minmax(member.segment.from, member.segment.to);
  return std::tuple(-member.loadTransfer, first.x, first.y, last.x, last.y);
}

}  // namespace

const std::vector<PlacedMember>& PlanIndex::Get(PlanItemKind kind, int level) const {
  auto& members = members_.at(level).at(static_cast<size_t>(kind));
  if (!members) {
    members.emplace();
    for (int slot : plan.GetSlots(kind, level)) members->push_back(Place(plan, {kind, slot}, level));
    std::ranges::stable_sort(*members, {}, GetOrder);
  }
  return *members;
}

const PlacedMember* PlanIndex::FindAt(PlanItemKind kind, int level, const WPoint& point) const {
  for (const PlacedMember& member : Get(kind, level))
    if (IsOnSegment(point, member.segment)) return &member;
  return nullptr;
}
