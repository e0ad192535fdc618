#pragma once
// The members of each level with their places worked out, in an order that follows from those places and not from the
// order of entry. A plan converts to its index; keep one for many questions, as long as the plan does not change.
#include "memberapp/concept/PlanGeometry.h"

struct PlacedMember {
  PlanItem item;
  PlanSegment segment;   // of a column its top, twice; of a joist area the box around it
  int loadTransfer = 0;  // beams
};

class PlanIndex {
 public:
  PlanIndex(const ConceptPlan& plan) : plan(plan) {}

  const ConceptPlan& plan;
  // Beams stand in the order in which they hand their loads on: the highest load-transfer number first.
  const std::vector<PlacedMember>& Get(PlanItemKind kind, int level) const;
  const std::vector<PlacedMember>& GetBeams(int level) const { return Get(PlanItemKind::Beam, level); }
  const std::vector<PlacedMember>& GetWalls(int level) const { return Get(PlanItemKind::Wall, level); }
  const std::vector<PlacedMember>& GetColumns(int level) const { return Get(PlanItemKind::Column, level); }

  const PlacedMember* FindAt(PlanItemKind kind, int level, const WPoint& point) const;  // the first, or null

 private:
  static constexpr size_t MemberKinds = 4;
  mutable std::array<std::array<std::optional<std::vector<PlacedMember>>, MemberKinds>, MostPlanLevels> members_;
};
