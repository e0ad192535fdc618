#include "member/checks/shared/CrossingWalls.h"

#include <algorithm>

#include "analysis/CarriedLoads.h"
#include "common/units/Lengths.h"

static void Join(std::vector<CrossingWall>& walls) {
  std::ranges::sort(walls, {}, &CrossingWall::start);
  for (auto first = walls.begin(); first != walls.end();) {
    float end = first->end;
    auto next = first + 1;
    for (; next != walls.end() && next->start <= end + Millimetres(1); ++next) end = std::max(end, next->end);
    for (auto wall = first; wall != next; ++wall) wall->start = first->start, wall->end = end;
    first = next;
  }
}

std::vector<CrossingWall> FindCrossingWalls(const DesignRun& run, int entry, float longest) {
  const std::vector<SpanResults>& spans = run.Combination(entry).spans;
  std::vector<CrossingWall> walls;
  for (size_t span = 0; span < spans.size(); ++span)
    for (const MemberLoad& load : spans[span].loads) {
      const float length = load.end - load.start, start = run.member.spans[span].start + load.start;
      if (load.distribution == LoadCode::FullLine || load.distribution == LoadCode::FullArea || length <= 0) continue;
      const WMemberLoadType type = LoadTypeIndex(load.loadType);
      const bool onPlan = IsProjectedLoadType(type) && type != WMemberLoadType::Wind;
      const float intensity = (load.startMagnitude + load.endMagnitude) / 2 * (onPlan ? run.member.slopeCosine : 1);
      walls.push_back({type, start, start + length, intensity * length});
    }
  if (walls.empty()) return walls;
  Join(walls);
  std::erase_if(walls, [&](const CrossingWall& wall) { return wall.Length() >= longest; });
  return walls;
}
