// Finds the redundancy factor, ASCE 7 12.3.4: buildings that depend on few walls are
// designed for 1.3 times the seismic force.
#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/RigidFloor.h"
#include "building/deflection/TorsionRules.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/SheathedLength.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/PlanShape.h"
#include "common/units/Tolerances.h"

namespace {
constexpr float increased = 1.3f;
constexpr int categoryC = 2, categoryD = 3;
constexpr std::array seismicRows{DesignRow::SeismicSide1, DesignRow::SeismicSide0};

float GetEntered(const LateralRun& run, int direction) {
  return run.structure.site.seismic.redundancy[static_cast<size_t>(direction)];
}

// Returns the levels that resist more than 35 % of the base shear. Both generated and entered loads count.
std::vector<int> FindHeavyLevels(const LateralRun& run, int direction) {
  constexpr float share = 0.35f;
  const auto getShear = [&](int level) {
    float shear = 0;
    for (const LoadCentre& centre : run.results.storeys[static_cast<size_t>(level - 1)].loadCentres)
      if (centre.force.direction == direction && centre.force.GetGroup() == WForceGroup::Seismic)
        shear = std::max(shear, std::abs(centre.total));
    return shear;
  };
  const float base = getShear(1);
  std::vector<int> levels;
  for (int level = run.GetLevelCount(); level >= 1; --level)
    if (IsNearZero(base) || getShear(level) > share * base) levels.push_back(level);
  return levels;
}

// A segment, or a whole force-transfer wall, that is higher than long.
struct SlenderPier {
  float strength = 0;
  int wall = -1, segment = 0;
  float ofSegment = 1;  // the share that it has in the results of the segment, if these are for a whole wall
};

// Returns the length of a force-transfer wall without its openings.
float GetLengthBesideOpenings(const WWallPiers& piers) {
  float sum = 0;
  for (const WWallPiers::AtSegment& each : piers.GetSegments())
    if (each.fullHeight != NoPier) sum += piers.GetPiers()[each.fullHeight].GetWidth();
  return sum;
}

std::vector<SlenderPier> FindSlenderPiers(const LateralRun& run, int line, int index, DesignRow row,
                                          WDiaphragmMode diaphragm) {
  constexpr float slender = 1.00001f;
  const WShearWall& wall = *run.structure.walls.GetAt(index);
  const WallResults& results = run.results.walls[static_cast<size_t>(index)];
  std::vector<SlenderPier> piers;
  if (wall.type != WallType::Perforated && wall.type != WallType::ForceTransfer) {
    for (const SegmentResults& segment : results.segments) {
      const SegmentCase& own = segment.cases(row, diaphragm);
      if (own.counts && segment.height > slender * segment.GetLength())
        piers.push_back({own.capacity, index, segment.index});
    }
    return piers;
  }
  const PieceRules rules = run.GetPieceRules(line, wall.level);
  const float whole = results.designs(row, diaphragm).capacity;
  const auto add = [&](float strength) {
    piers.push_back({strength, index, 0, whole > 0 ? std::min(strength / whole, 1.0f) : 1});
  };
  if (wall.type == WallType::ForceTransfer && GetResistingHeight(wall, rules) > slender * wall.GetLength()) add(whole);
  // The segments beside the openings of a force-transfer wall share its whole force by their lengths, however narrow
  // they are. Their height is that of the openings.
  const float sum = GetLengthBesideOpenings(results.piers);
  for (const WWallPiers::AtSegment& each : results.piers.GetSegments()) {
    if (each.fullHeight == NoPier) continue;
    const WPier& pier = results.piers.GetPiers()[each.fullHeight];
    if (pier.GetPierHeight() > slender * pier.GetWidth()) add(whole * pier.GetWidth() / sum);
  }
  for (const WallPiece& piece : GetPieces(wall)) {
    const float counted = GetBuiltLength(wall, piece, WForceGroup::Seismic, rules);
    if (GetResistingHeight(wall, piece, rules) > slender * piece.length)
      add(results.designs(row, diaphragm).unitCapacity * counted);
  }
  return piers;
}

// True if a storey under a rigid diaphragm becomes extremely irregular in torsion when it loses a slender pier of the
// line.
bool TurnsWithoutPier(LateralRun& run, int direction, int level, int line, DesignRow row) {
  std::vector<SlenderPier> piers;
  float strength = 0;
  for (const int wall : run.GetShearWalls(line, level)) {
    strength += run.results.walls[static_cast<size_t>(wall)].designs(row, WDiaphragmMode::Rigid).capacity;
    std::ranges::copy(FindSlenderPiers(run, line, wall, row, WDiaphragmMode::Rigid), std::back_inserter(piers));
  }
  return std::ranges::any_of(piers, [&](const SlenderPier& pier) {
    const float ofLine = strength > 0 ? std::min(pier.strength / strength, 1.0f) : 0;
    const LostPier lost{line, pier.wall, pier.segment, pier.ofSegment, ofLine};
    return TurnsBeyond(run, FindTorsionWithout(run, level, direction, row, lost), ExtremelyIrregular);
  });
}

// ASCE 7 table 12.3-3: true if the loss of any one slender segment leaves a storey two thirds of its strength, and
// doesn't make it extremely irregular in torsion.
bool HasNoDominantPier(LateralRun& run, int direction, int level, WDiaphragmMode diaphragm) {
  constexpr float greatestShare = 0.33f;
  const StoreyResults& storey = run.results.storeys[static_cast<size_t>(level - 1)];
  for (DesignRow row : seismicRows) {
    const float strength = storey.capacity(row, diaphragm)[static_cast<size_t>(direction)];
    if (strength <= 0) return false;  // no wall could be designed
    for (int line : run.GetLines(direction)) {
      for (int wall : run.GetShearWalls(line, level))
        for (const SlenderPier& pier : FindSlenderPiers(run, line, wall, row, diaphragm))
          if (pier.strength > greatestShare * strength) return false;
      if (diaphragm == WDiaphragmMode::Rigid && TurnsWithoutPier(run, direction, level, line, row)) return false;
    }
  }
  return true;
}

// True if each side of the building has two bays of shear walls, whatever the direction of the force. In light frames
// half the storey height counts as the length of a bay.
bool HasTwoPerimeterBays(const LateralRun& run, int, int level, WDiaphragmMode diaphragm) {
  const WStorey& storey = run.structure.GetStorey(level);
  const float height = GetHeightToNextFloor(run.structure, level);
  for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::East, WFaceIndex::North, WFaceIndex::West}) {
    float length = 0;
    for (int wall : storey.faces[static_cast<size_t>(face)].GetWalls()) {
      const WallResults& results = run.results.walls[static_cast<size_t>(wall)];
      for (const SegmentResults& segment : results.segments) {
        const SegmentCase& own = segment.cases(DesignRow::SeismicSide1, diaphragm);
        // Openings don't count, not even those in perforated and force-transfer walls.
        if (own.counts) length += results.piers.IsEmpty() ? own.length : GetLengthBesideOpenings(results.piers);
      }
    }
    const bool two = length > height || AreEqual(length, height);
    if (!two) return false;
  }
  return true;
}

// True if the redundancy factor may be 1. Irregularities count for both directions, wherever they were found;
// torsional ones only under rigid diaphragms.
bool IsOnePermitted(LateralRun& run, int direction, WDiaphragmMode diaphragm) {
  if (run.seismicCategory <= categoryC) return true;
  const TorsionalIrregularity torsion =
      diaphragm == WDiaphragmMode::Rigid ? FindTorsionalIrregularity(run) : TorsionalIrregularity();
  const bool irregular = torsion.any || HasIrregularPlan(run.structure, run.outlines, run.Settings());
  if (run.seismicCategory == categoryD ? torsion.extreme : irregular) return false;
  const std::vector<int> levels = FindHeavyLevels(run, direction);
  const auto all = [&](auto holds) {
    return std::ranges::all_of(levels, [&](int level) { return holds(run, direction, level, diaphragm); });
  };
  return all(HasNoDominantPier) || (!irregular && all(HasTwoPerimeterBays));
}
}  // namespace

void PrepareRedundancy(LateralRun& run) {
  // A run without design can't find the redundancy factor, so it keeps the one that the last design found.
  const bool followsDesign = run.input.extent != RunExtent::Design && run.seismicCategory > categoryC;
  for (int direction : {0, 1}) {
    const float entered = GetEntered(run, direction);
    const float factor = followsDesign && IsNearZero(entered) ? run.structure.generation.redundancyFactor : entered;
    for (WDiaphragmMode diaphragm : Diaphragms)
      run.results.redundancy(direction, diaphragm) = run.canada ? 1 : std::max(factor, 1.0f);
  }
  run.results.foundRedundancy = run.results.redundancy;
}

// Finds the redundancy factor that the designed building needs. The next cycle designs for the largest
// factor found so far, since a factor that decreases may increase again. A factor that the user entered
// stays, and a warning reports if it is too small.
void EvaluateRedundancy(LateralRun& run) {
  if (run.canada || !run.now.designing) return;
  for (int direction : {0, 1}) {
    for (WDiaphragmMode diaphragm : Diaphragms) {
      if (!run.IsAnalysed(WForceGroup::Seismic, diaphragm)) continue;
      float& designed = run.results.redundancy(direction, diaphragm);
      float& found = run.results.foundRedundancy(direction, diaphragm);
      const float needed = IsOnePermitted(run, direction, diaphragm) ? 1 : increased;
      if (!IsNearZero(GetEntered(run, direction))) {
        if (run.now.lastCycle && needed > designed + DefaultTolerance)
          run.Warn({.code = FindingCode::RedundancyWorse,
                    .values = {designed, needed},
                    .detail = FindingDetail::Entered,
                    .cases = {WForceGroup::Seismic, diaphragm}});
        continue;
      }
      found = needed;
      if (!run.now.lastCycle) designed = std::max(designed, found);
    }
  }
}
