// Finds the redundancy factor, ASCE 7 12.3.4: buildings that depend on few walls are
// designed for 1.3 times the seismic force.
#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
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

// A segment, or a whole force-transfer wall, that is higher than long. Its rigidity is 0 in a wall that is designed as
// a whole, since only the rigidity of the wall is known.
struct SlenderPier {
  float strength = 0, rigidity = 0;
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
        piers.push_back({own.capacity, std::max(own.stiffness, 0.0f)});
    }
    return piers;
  }
  const PieceRules rules = run.GetPieceRules(line, wall.level);
  if (wall.type == WallType::ForceTransfer && GetResistingHeight(wall, rules) > slender * wall.GetLength())
    piers.push_back({results.designs(row, diaphragm).capacity});
  // The segments beside the openings of a force-transfer wall share its whole force by their lengths, however narrow
  // they are. Their height is that of the openings.
  const float sum = GetLengthBesideOpenings(results.piers);
  for (const WWallPiers::AtSegment& each : results.piers.GetSegments()) {
    if (each.fullHeight == NoPier) continue;
    const WPier& pier = results.piers.GetPiers()[each.fullHeight];
    if (pier.GetPierHeight() > slender * pier.GetWidth())
      piers.push_back({results.designs(row, diaphragm).capacity * pier.GetWidth() / sum});
  }
  for (const WallPiece& piece : GetPieces(wall)) {
    const float counted = GetBuiltLength(wall, piece, WForceGroup::Seismic, rules);
    if (GetResistingHeight(wall, piece, rules) > slender * piece.length)
      piers.push_back({results.designs(row, diaphragm).unitCapacity * counted});
  }
  return piers;
}

// True if a storey under a rigid diaphragm becomes extremely irregular in torsion when
// `line` loses the share `lost` of its rigidity.
bool TurnsWithout(const LateralRun& run, const LevelAnalysis& whole, int level, int line, float lost) {
  LevelAnalysis left = whole;
  const auto isAlong = [&](const LevelAnalysis::Line& each) {
    return run.structure.lines[static_cast<size_t>(each.line)].GetOrientation() ==
           GetLineOrientation(whole.force.direction);
  };
  double rigidity = 0, moment = 0, torsional = 0;
  for (LevelAnalysis::Line& each : left.lines) {
    if (!isAlong(each)) continue;
    if (each.line == line) each.rigidity *= 1 - lost;
    rigidity += each.rigidity;
    moment += static_cast<double>(each.rigidity) * each.location;
  }
  if (rigidity <= 0) return true;
  const double centre = moment / rigidity;
  for (const LevelAnalysis::Line& each : left.lines) {
    const double lever = isAlong(each) ? each.location - centre : each.lever;
    torsional += each.rigidity * lever * lever;
  }
  if (torsional <= 0) return true;
  left.rigidity = static_cast<float>(rigidity);
  left.rigidityCentre = static_cast<float>(centre);
  left.torsionalRigidity = static_cast<float>(torsional);
  const double inherent = whole.rigidityCentre + whole.inherentEccentricity - centre;
  return std::ranges::any_of(std::array{1, -1}, [&](int sign) {
    const double torsion = (inherent + sign * whole.checkedEccentricity) * whole.total;
    const auto [low, high] = FindEndMovements(run, level, left, left, torsion).ends;
    return TurnsBeyond(run, GetTorsionRatio(static_cast<float>(low), static_cast<float>(high)), ExtremelyIrregular);
  });
}

// Returns the largest share that one slender segment has in the strength or the rigidity of its line,
// whichever is greater. Long segments have more of the rigidity than of the strength. Short ones may
// have less while their hold-downs are slack.
float GetLargestShare(const LateralRun& run, int level, int line, DesignRow row) {
  float strength = 0, rigidity = 0;
  SlenderPier largest;
  for (int wall : run.GetShearWalls(line, level)) {
    const WallResults& results = run.results.walls[static_cast<size_t>(wall)];
    strength += results.designs(row, WDiaphragmMode::Rigid).capacity;
    for (const SegmentResults& segment : results.segments)
      if (const SegmentCase& own = segment.cases(row, WDiaphragmMode::Rigid); own.counts)
        rigidity += std::max(own.stiffness, 0.0f);
    for (const SlenderPier& pier : FindSlenderPiers(run, line, wall, row, WDiaphragmMode::Rigid)) {
      largest.strength = std::max(largest.strength, pier.strength);
      largest.rigidity = std::max(largest.rigidity, pier.rigidity);
    }
  }
  const bool byRigidity = run.Settings().distribution == ForceSharing::ByStiffness && rigidity > 0;
  return std::min(
      std::max(strength > 0 ? largest.strength / strength : 0, byRigidity ? largest.rigidity / rigidity : 0), 1.0f);
}

bool TurnsWithoutPier(const LateralRun& run, int direction, int level, int line, DesignRow row) {
  const float lost = GetLargestShare(run, level, line, row);
  const auto& analyses = run.results.storeys[static_cast<size_t>(level - 1)].levelAnalyses;
  return lost > 0 && std::ranges::any_of(analyses, [&](const LevelAnalysis& each) {
           return each.force.diaphragm == WDiaphragmMode::Rigid && each.force.direction == direction &&
                  each.force.GetRow() == row && TurnsWithout(run, each, level, line, lost);
         });
}

// ASCE 7 table 12.3-3: true if the loss of any one slender segment leaves a storey two thirds of its strength, and
// doesn't make it extremely irregular in torsion.
bool HasNoDominantPier(const LateralRun& run, int direction, int level, WDiaphragmMode diaphragm) {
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
bool IsOnePermitted(const LateralRun& run, int direction, WDiaphragmMode diaphragm) {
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
