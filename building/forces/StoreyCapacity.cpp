// Compares the strength of the walls in a storey with the force on it.
#include <algorithm>
#include <cmath>
#include <optional>

#include "building/forces/ForceSteps.h"
#include "building/lateral/FindingCode.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"

// Returns the length of the seismic system in one direction, from the first to the last wall segment that resists
// earthquakes (NBC table 4.1.8.6, type 3).
static float GetSystemLength(const LateralRun& run, int direction, int level) {
  std::optional<std::pair<float, float>> reach;
  for (int line : run.GetLines(direction))
    for (int wall : run.GetShearWalls(line, level))
      for (const SegmentResults& segment : run.results.walls[static_cast<size_t>(wall)].segments) {
        if (!segment.cases(DesignRow::SeismicSide1, WDiaphragmMode::Flexible).counts) continue;
        if (!reach) reach = {segment.start, segment.end};
        reach = {std::min(reach->first, segment.start), std::max(reach->second, segment.end)};
      }
  return reach ? reach->second - reach->first : 0;
}

void ComputeCapacityRatios(LateralRun& run, int level) {
  StoreyResults& storey = run.results.storeys[level - 1];
  for (int direction : {0, 1}) storey.systemLength[direction] = GetSystemLength(run, direction, level);
  for (DesignRow row : DesignRows) {
    for (WDiaphragmMode diaphragm : Diaphragms) {
      for (int direction : {0, 1}) {
        float capacity = 0, force = 0;
        for (int line : run.GetLines(direction)) {
          force += std::abs(run.At(line, level).force(row, diaphragm));
          for (int wall : run.GetShearWalls(line, level))
            capacity += run.results.walls[wall].designs(row, diaphragm).capacity;
        }
        storey.capacity(row, diaphragm)[direction] = capacity;
        storey.shear(row, diaphragm)[direction] = force;
        storey.capacityRatio(row, diaphragm)[direction] = IsNearZero(force) ? 0 : capacity / force;
      }
    }
  }
}

// Checks the ratio of strength to force in buildings of three storeys or more: in the second storey it has to be close
// to that in the first (O86 11.8.3.2). This is a failure only where earthquakes are strong.
void ComputeStoreyRatios(LateralRun& run) {
  run.results.overcapacity.clear();
  if (run.GetLevelCount() < 3) return;
  const bool strong = WSeismicSite(run.structure.site, run.Settings(), run.input.seismicRun).IsHighSeismic();
  constexpr float least = 0.9f, greatest = 1.2f, tolerance = 1e-5f;
  for (WDiaphragmMode diaphragm : Diaphragms) {
    for (int direction : {0, 1}) {
      std::optional<OvercapacityRatio> worst;
      float furthest = 0;
      for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
        const auto get = [&](int level) {
          return run.results.storeys[level - 1].capacityRatio(row, diaphragm)[direction];
        };
        if (IsNearZero(get(1)) || IsNearZero(get(2))) continue;
        const float ratio = get(2) / get(1), beyond = std::max(least - ratio, ratio - greatest);
        if (worst && beyond <= furthest + tolerance) continue;
        furthest = beyond;
        worst = {direction, diaphragm, ratio, beyond <= tolerance};
      }
      if (!worst) continue;
      run.results.overcapacity.push_back(*worst);
      if (!worst->within && strong)
        run.Fail({.code = FindingCode::OvercapacityOutOfRange,
                  .level = 2,
                  .values = {worst->ratio, least, greatest},
                  .cases = {WForceGroup::Seismic, diaphragm}});
    }
  }
}
