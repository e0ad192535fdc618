#pragma once
// Finds the members of each level and their positions. They are ordered by position, so the order in which they were
// entered doesn't matter. Functions that take an index also accept a plan. If you have many questions about a plan that
// doesn't change, keep one index for all of them.
#include "memberapp/concept/PlanGeometry.h"

struct PlacedMember {
  PlanItem item;
  // For a column, both ends are its top; for a joist area, they are opposite corners of its bounding box.
  PlanSegment segment;
  // The load-transfer number of a beam's design group: beams with higher numbers bear on
  // those with lower ones. 0 for other members.
  int loadTransfer = 0;
};

class PlanIndex {
 public:
  PlanIndex(const ConceptPlan& plan) : plan(plan) {}

  const ConceptPlan& plan;
  // Returns the members of a kind on a level. Beams are ordered by falling load-transfer numbers, since those with
  // higher numbers bear on those with lower ones.
  const std::vector<PlacedMember>& Get(PlanItemKind kind, int level) const;
  const std::vector<PlacedMember>& GetBeams(int level) const { return Get(PlanItemKind::Beam, level); }
  const std::vector<PlacedMember>& GetWalls(int level) const { return Get(PlanItemKind::Wall, level); }
  const std::vector<PlacedMember>& GetColumns(int level) const { return Get(PlanItemKind::Column, level); }

  // Returns the first member at this point, or null if there is none.
  const PlacedMember* FindAt(PlanItemKind kind, int level, const WPoint& point) const;

 private:
  static constexpr size_t MemberKinds = 4;
  mutable std::array<std::array<std::optional<std::vector<PlacedMember>>, MemberKinds>, MostPlanLevels> members_;
};
