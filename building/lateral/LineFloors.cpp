#include "building/lateral/LineFloors.h"

#include <algorithm>

#include "building/lateral/LateralRun.h"
#include "common/units/UnitConversion.h"

std::vector<LineExtent> FindFloorsAlong(const LateralRun& run, int line, int level) {
  const LineLevelResults& results = run.results.At(line, level);
  const LineExtent whole{results.start, results.start + results.length};
  const auto across =
      static_cast<size_t>(GetDirection(run.structure.lines[static_cast<size_t>(line)].GetOrientation()));
  const size_t along = 1 - across;
  const float place = run.GetLocation(line, level), near = ToInternalLength(1, Imperial, Scale::Foot);
  std::vector<LineExtent> parts;
  for (const auto& [low, high] : run.outlines[static_cast<size_t>(level - 1)].parts)
    if (low[across] - near <= place && place <= high[across] + near) parts.push_back({low[along], high[along]});
  std::ranges::sort(parts, {}, &LineExtent::start);
  std::vector<LineExtent> floors{whole};  // a gap between floors ends one extent and starts the next
  float reached = whole.start;
  for (const LineExtent& each : parts) {
    if (reached > whole.start && each.start > reached + near && each.start < whole.end) {
      floors.back().end = reached;
      floors.push_back({each.start, whole.end});
    }
    reached = std::max(reached, each.end);
  }
  return floors;
}
