#include "building/overturning/TiedownRods.h"

#include <algorithm>

#include "building/framing/ServiceFactors.h"
#include "building/overturning/HolddownResults.h"
#include "building/structure/TiedownRuns.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"

namespace {
// By the species of the plate that it presses on; of one that is not known the least.
float GetPlateLoad(const IBearingPlate& plate, const WShearWall& wall) {
  const SpeciesEntry* species = wall.studModel.data.product.GetSpecies();
  const float gravity = species ? species->G : 0;
  if (gravity >= 0.545f) return plate.allowableLoadSP;
  if (gravity >= 0.485f) return plate.allowableLoadDF;
  const float spruce = plate.allowableLoadSPF, hemlock = plate.allowableLoadHF;
  return gravity >= 0.425f ? hemlock : std::min(spruce, hemlock);
}

// A rod that comes up through the middle of a wall passes it: no end stands there that the force from above could meet.
bool PassesWalls(const WStructure& structure, const WTiedownSystem& run, int from, int to) {
  for (int level = from + 1; level < to; ++level) {
    const WTiedownSystem::Floor* floor = run.FindFloor(level);
    if (!floor || floor->wall < 0 || floor->kind != static_cast<int>(TiedownPlace::WithinWall)) continue;
    const WShearWall& wall = *structure.walls[floor->wall];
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
  const RodResult* above = nullptr;  // where it holds something next
  for (const RodResult& other : run.results.rods)
    if (result.run >= 0 && other.run == result.run && other.level > force.level && other.row == force.row &&
        other.diaphragm == force.diaphragm && (!above || other.level < above->level))
      above = &other;
  const bool past =
      above && PassesWalls(run.structure, run.structure.tiedownRuns[result.run], force.level, above->level);
  const float fromAbove = above ? above->rod.demand : 0;
  // What the weight on this floor holds down presses on its studs: it takes nothing from the rod that comes through.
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
