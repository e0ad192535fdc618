#include "building/overturning/TiedownRods.h"

#include <algorithm>
#include <utility>

#include "building/framing/ServiceFactors.h"
#include "building/framing/StudSpecies.h"
#include "building/overturning/HolddownResults.h"
#include "building/structure/TiedownRuns.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"

namespace {
// Returns the capacity of a bearing plate on the lumber of this wall. It depends on the strength of the lumber in
// compression perpendicular to grain. Makers publish the capacity for four species. For other lumber, the published
// species counts that is nearest in strength but not stronger. If all four are stronger, the capacity of the weakest
// one is reduced in proportion to the strength.
float GetPlateLoad(const IBearingPlate& plate, const WShearWall& wall) {
  // Strengths perpendicular to grain as shares of that of Douglas fir. This one is for hem-fir, and the list below has
  // those of southern pine and of spruce-pine-fir. Shares that are lower by up to `rounding` count as equal.
  constexpr float hemlock = 0.648f, rounding = 0.005f;
  const float ofDouglasFir = IsCanada() ? 7 : 625;  // Douglas fir perpendicular to grain, in MPa or psi
  const float share = GetPlateStrength(wall.studModel.data.product) / ofDouglasFir;
  for (const auto& [least, load] : {std::pair(1.0f, plate.allowableLoadDF),
                                    {0.904f, plate.allowableLoadSP},
                                    {0.68f, plate.allowableLoadSPF},
                                    {hemlock, plate.allowableLoadHF}})
    if (share > least - rounding) return load;
  return plate.allowableLoadHF * (share > 0 ? share / hemlock : 1);
}

// True if a rod passes through the middle of a wall between two levels. There the wall has no end studs that could take
// the force from above, so the force stays in the rod.
bool PassesWalls(const WStructure& structure, const WTiedownSystem& run, int from, int to) {
  for (int level = from + 1; level < to; ++level) {
    const WTiedownSystem::Floor* floor = run.FindFloor(level);
    if (!floor || floor->wall < 0 || floor->kind != static_cast<int>(TiedownPlace::WithinWall)) continue;
    const WShearWall& wall = *structure.walls.GetAt(floor->wall);
    const float near = Inches(6);
    if (run.position - wall.GetStart() > near && wall.GetEnd() - run.position > near) return true;
  }
  return false;
}
}  // namespace

HolddownResult::Check CheckTiedown(LateralRun& run, const PieceEnd& end, const WShearWall& wall,
                                   const HolddownResult& force) {
  RodResult result;
  result.level = force.level;
  result.row = force.row;
  result.diaphragm = force.diaphragm;
  for (size_t i = 0; i < run.structure.tiedownRuns.size(); ++i)
    if (run.structure.tiedownRuns[i].id == end.side->tiedown.system) result.run = static_cast<int>(i);
  const RodResult* above = nullptr;  // nearest result of the same rod on a level above
  for (const RodResult& other : run.results.rods)
    if (result.run >= 0 && other.run == result.run && other.level > force.level && other.row == force.row &&
        other.diaphragm == force.diaphragm && (!above || other.level < above->level))
      above = &other;
  const bool past =
      above && PassesWalls(run.structure, run.structure.tiedownRuns[result.run], force.level, above->level);
  const float fromAbove = above ? above->rod.demand : 0;
  // The dead load of this floor compresses the end studs, not the rod. So it doesn't reduce the
  // tension that the rod has from the floors above.
  const float lift = force.GetForce(), held = past ? fromAbove + std::max(lift, 0.0f) : std::max(lift, fromAbove);
  if (held <= GetNegligibleForce()) return {};
  const float joining = held - fromAbove;
  const WTiedownComponents& products = *end.tiedown;
  result.rod = CompareWithCapacity(held, products.rod.tensionCapacity);
  const BearingFactors service = GetBearingFactors(run.Settings());
  result.plate =
      CompareWithCapacity(joining, GetPlateLoad(products.bearingPlate, wall) * service.moisture * service.temperature);
  const bool hasDevice = !products.takeupDevice.modelNumber.empty() || products.takeupDevice.allowableLoad > 0;
  if (hasDevice) result.takeUpDevice = CompareWithCapacity(joining, products.takeupDevice.allowableLoad);
  run.results.rods.push_back(result);
  const HolddownResult::Check& bearing =
      result.takeUpDevice.ratio > result.plate.ratio ? result.takeUpDevice : result.plate;
  return bearing.ratio > result.rod.ratio ? bearing : result.rod;
}
