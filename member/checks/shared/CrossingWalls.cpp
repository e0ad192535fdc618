#include "member/checks/shared/CrossingWalls.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "analysis/Arrangement.h"
#include "analysis/CarriedLoads.h"
#include "common/units/Lengths.h"

namespace {

struct LineLoad {
  WMemberLoadType type{};
  float start = 0, end = 0;  // distances from the first reaction point, along the member
  float startIntensity = 0, endIntensity = 0;

  float Length() const { return end - start; }
  float GetMeanIntensity() const { return (startIntensity + endIntensity) / 2; }
};

std::optional<LineLoad> AsLineLoad(const DesignRun& run, size_t span, const MemberLoad& load) {
  if (load.distribution == LoadCode::FullLine || load.distribution == LoadCode::FullArea || load.end <= load.start)
    return {};
  const float first = run.member.spans[span].start;
  const WMemberLoadType type = LoadTypeIndex(load.loadType);
  const bool onPlan = IsProjectedLoadType(type) && type != WMemberLoadType::Wind;
  const float share = onPlan ? run.member.slopeCosine : 1;
  return LineLoad{type, first + load.start, first + load.end, load.startMagnitude * share, load.endMagnitude * share};
}

std::vector<LineLoad> CollectLineLoads(const DesignRun& run, int entry) {
  const std::vector<SpanLoads>& spans = run.Combination(entry).loads;
  std::vector<LineLoad> found;
  for (size_t span = 0; span < spans.size(); ++span)
    for (const MemberLoad& load : spans[span].onSpan)
      if (const auto line = AsLineLoad(run, span, load)) found.push_back(*line);
  return found;
}

bool Touch(float one, float other) {
  return std::fabs(one - other) <= Millimetres(1);
}

// True if `piece` is the end of a longer load, such as a floor load that was entered in pieces, and no wall of its own.
// The line load of a wall that crosses the member is many times that of a floor.
bool Continues(const LineLoad& piece, const LineLoad& longer) {
  const float intensity = Touch(piece.end, longer.start)   ? longer.startIntensity
                          : Touch(piece.start, longer.end) ? longer.endIntensity
                                                           : 0;
  return piece.type == longer.type && std::fabs(piece.GetMeanIntensity()) <= 2 * std::fabs(intensity);
}

// Extends each line load over those that overlap or adjoin it: together they press like one wall.
void Join(std::vector<CrossingWall>& walls) {
  std::ranges::sort(walls, {}, &CrossingWall::start);
  for (auto first = walls.begin(); first != walls.end();) {
    float end = first->end;
    auto next = first + 1;
    for (; next != walls.end() && next->start <= end + Millimetres(1); ++next) end = std::max(end, next->end);
    for (auto wall = first; wall != next; ++wall) wall->start = first->start, wall->end = end;
    first = next;
  }
}

}  // namespace

float FindShortestLineLoad(const DesignRun& run) {
  float shortest = INFINITY;
  const Arrangement* last = nullptr;  // most combinations share an arrangement
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
    const std::shared_ptr<const CombinedCases>& combined = run.Combination(entry).combined;
    if (!combined) return 0;
    const Arrangement* arrangement = combined->arrangement.get();
    if (arrangement == std::exchange(last, arrangement)) continue;
    for (const CaseLoads& loads : arrangement->cases)
      for (const CaseLoads::Placed& placed : loads.loads) {
        const auto line = AsLineLoad(run, placed.span, placed.load);
        if (line && !placed.onSupport) shortest = std::min(shortest, line->Length());
      }
  }
  return shortest;
}

std::vector<CrossingWall> FindCrossingWalls(const DesignRun& run, int entry, float longest) {
  std::vector<CrossingWall> walls;
  if (entry < run.analysis->combinationCount && run.shortestLineLoad >= longest) return walls;
  const std::vector<LineLoad> loads = CollectLineLoads(run, entry);
  const auto isLong = [&](const LineLoad& load) { return load.Length() >= longest; };
  if (std::ranges::all_of(loads, isLong)) return walls;
  for (const LineLoad& load : loads) {
    // A long load doesn't spread the load of a wall that stands within it or beside it.
    const auto hasPiece = [&](const LineLoad& other) { return isLong(other) && Continues(load, other); };
    if (isLong(load) || std::ranges::any_of(loads, hasPiece)) continue;
    walls.push_back({load.type, load.start, load.end, load.GetMeanIntensity() * load.Length()});
  }
  Join(walls);
  std::erase_if(walls, [&](const CrossingWall& wall) { return wall.Length() >= longest; });
  return walls;
}
