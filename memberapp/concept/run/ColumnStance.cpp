#include "memberapp/concept/run/ColumnStance.h"

#include <algorithm>

#include "memberapp/concept/PlanSupports.h"

bool ColumnTop::HasWallAlong(const PlanSegment& line) const {
  return std::ranges::any_of(walls, [&](const PlanSegment& wall) { return AreParallel(wall, line); });
}

std::map<PlanItem, ColumnTop> FindColumnTops(const ConceptPlan& plan) {
  const PlanIndex index(plan);
  std::map<PlanItem, ColumnTop> tops;
  for (int level = 0; level < plan.GetLevelCount(); ++level) {
    for (const PlacedMember& column : index.GetColumns(level)) {
      ColumnTop& top = tops[column.item];
      for (const PlacedMember& wall : index.GetWalls(level))
        if (IsOnSegment(column.segment.from, wall.segment)) top.walls.push_back(wall.segment);
    }
    for (const PlacedMember& beam : index.GetBeams(level))
      for (int point = 0; point <= plan.beams[beam.item.slot].spanCount; ++point)
        if (const auto support = FindBeamSupport(index, beam.item.slot, point);
            support && support->kind == PlanItemKind::Column)
          tops[*support].beams.push_back({beam.item, beam.segment});
  }
  return tops;
}

ColumnStance FindColumnStance(const ColumnTop& top, float columnWidth) {
  if (top.beams.empty()) return ColumnStance::NoBeams;
  const PlanSegment& first = top.beams.front().segment;
  const auto runsAcross = [&](const BeamOnColumn& beam) { return !AreParallel(beam.segment, first); };
  const auto isWider = [&](const BeamOnColumn& beam) { return beam.width > columnWidth + GetPlanResolution(); };
  if (std::ranges::any_of(top.beams, runsAcross)) return ColumnStance::CheckedBoth;
  if (top.HasWallAlong(first)) return ColumnStance::WidthAlong;
  return std::ranges::any_of(top.beams, isWider) ? ColumnStance::CheckedBoth : ColumnStance::DepthAlong;
}
