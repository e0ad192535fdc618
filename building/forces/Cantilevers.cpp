// Floors and roofs that reach beyond the last shear line, as that of a shop whose front is all glass: how far wood may,
// and what a flexible diaphragm leaves out there.
#include <algorithm>
#include <cmath>

#include "building/forces/LineForces.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

struct Cantilever {
  float reach = 0, back = 0;  // beyond the last line, and from that to the next one; 0: there is none
};

using Extent = std::array<std::array<float, 2>, 2>;  // along x and y, of all walls of a level

Extent FindExtent(const LateralRun& run, int level) {
  Extent extent{{{1e9f, -1e9f}, {1e9f, -1e9f}}};
  for (const WShearWall* wall : run.structure.walls)
    for (const WPoint& end : {wall->GetLowEnd(), wall->GetHighEnd()})
      for (int axis = 0; axis < 2 && wall->level == level; ++axis) {
        auto& [low, high] = extent[static_cast<size_t>(axis)];
        low = std::min(low, end[axis]);
        high = std::max(high, end[axis]);
      }
  return extent;
}

std::array<Cantilever, 2> FindCantilevers(const LateralRun& run, int level, int direction, WForceGroup group,
                                          const Extent& extent) {
  const std::vector<int> lines = FindResistingLines(run, direction, level, group);
  if (lines.empty()) return {};
  const auto at = [&](size_t line) { return GetLineLocation(run, lines[line], level); };
  const auto [low, high] = extent[static_cast<size_t>(direction)];  // N-S lines have their place along x
  const size_t last = lines.size() - 1;
  return {{{at(0) - low, last > 0 ? at(1) - at(0) : 0}, {high - at(last), last > 0 ? at(last) - at(last - 1) : 0}}};
}

// LTRP 4.2, by the width of the floor or roof there.
float GetLongest(const LateralRun& run, int level, int direction, float width) {
  constexpr float irregular = 1.2f;
  const StoreyResults::Torsion& torsion =
      run.results.storeys[static_cast<size_t>(level - 1)].torsion[static_cast<size_t>(direction)];
  const bool turns = torsion.checked && torsion.found > irregular + DefaultTolerance;
  const float ratio = !turns ? 1.5f : run.GetLevelCount() > 1 ? 0.67f : 1;
  const float inch = ToInternalLength(1, Imperial, Scale::Inch);
  return std::min(35 * 12.0f, std::floor(ratio * width / inch + 0.01f)) * inch;
}

// A floor of even load on two lines presses on the last one by so much more than on a support of simple beams.
float GetLeverage(const Cantilever& end) {
  return end.back > 0 ? 1 + end.reach * end.reach / (end.back * (2 * end.reach + end.back)) : 1;
}

}  // namespace

void JudgeCantilevers(LateralRun& run) {
  constexpr float negligible = 1.05f;
  for (RunFinding& finding : run.results.findings) {
    if (finding.code != FindingCode::LineBeyondFace || !finding.subject.empty()) continue;
    const Extent extent = FindExtent(run, finding.level);
    float worst = 1, leverage = negligible;
    const auto fail = [&](const char* subject, std::vector<float> values) {
      finding.severity = RunFinding::Severity::Failure;
      finding.subject = subject;
      finding.values = std::move(values);
    };
    for (const int direction : {0, 1})
      for (const auto& [group, type] :
           {std::pair(WForceGroup::Wind, WLoadType::WindShear), {WForceGroup::Seismic, WLoadType::Seismic}})
        for (const Cantilever& end : FindCantilevers(run, finding.level, direction, group, extent)) {
          if (end.reach <= GetUsualReach() || !run.structure.loads.HasLoadType(type)) continue;
          const auto [low, high] = extent[static_cast<size_t>(1 - direction)];
          const float longest = GetLongest(run, finding.level, direction, high - low);
          if (!run.canada && longest > 0 && end.reach / longest > worst + DefaultTolerance) {
            worst = end.reach / longest;
            fail("cantilever", {end.reach, longest});
          }
          if (worst > 1 || run.IsAnalysed(group, WDiaphragmMode::Rigid) || GetLeverage(end) <= leverage) continue;
          leverage = GetLeverage(end);
          fail("leverage", {leverage});
        }
  }
}
