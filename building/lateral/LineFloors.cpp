#include "building/lateral/LineFloors.h"

#include <algorithm>

#include "building/lateral/StepFunctions.h"
#include "common/units/UnitConversion.h"

std::vector<LineExtent> FindFloorsAlong(const LateralRun& run, int line, int level) {
  const LineLevelResults& results = run.results.At(line, level);
  const LineExtent whole{results.start, results.start + results.length};
  const int across = GetDirection(run.structure.lines[static_cast<size_t>(line)].GetOrientation());
  const float place = GetLineLocation(run, line, level), near = ToInternalLength(1, Imperial, Scale::Foot);
  std::vector<LineExtent> ofBlocks;
  for (const WBlock* block : run.structure.blocks) {
    const WPoint low = block->GetVertex(3), high = block->GetVertex(1);
    if (block->GetTopStoreyIndex() >= level && low[across] - near <= place && place <= high[across] + near)
      ofBlocks.push_back({low[1 - across], high[1 - across]});
  }
  std::ranges::sort(ofBlocks, {}, &LineExtent::start);
  std::vector<LineExtent> floors{whole};  // up to the first court, and on from there
  float reached = whole.start;
  for (const LineExtent& each : ofBlocks) {
    if (reached > whole.start && each.start > reached + near && each.start < whole.end) {
      floors.back().end = reached;
      floors.push_back({each.start, whole.end});
    }
    reached = std::max(reached, each.end);
  }
  return floors;
}
