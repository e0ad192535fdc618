// Finds the torsion of storeys: the drifts of their outermost lines under seismic
// forces with either accidental eccentricity.
#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/LineMovement.h"
#include "building/deflection/RigidFloor.h"
#include "building/deflection/TorsionRules.h"
#include "building/forces/LineForces.h"
#include "common/units/Tolerances.h"

namespace {
constexpr WDiaphragmMode Rigid = WDiaphragmMode::Rigid;
constexpr int CategoryB = 1, CategoryC = 2;

void SetRatio(TorsionCase& made) {
  made.average = (made.low.drift + made.high.drift) / 2;
  made.ratio = GetTorsionRatio(made.low.drift, made.high.drift);
}

// Finds the torsion of a storey if forces aren't shared by stiffness. Each line then deflects under its own force.
class StoreyTorsion {
 public:
  StoreyTorsion(LateralRun& run, int level, int direction, const std::vector<FloorMovement>& movements)
      : run_(run), level_(level), direction_(direction), movements_(movements) {}

  std::vector<TorsionCase> Find() const {
    std::vector<TorsionCase> cases;
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
      const std::vector<int> lines = FindResistingLines(run_, direction_, level_, WForceGroup::Seismic);
      if (lines.empty()) return {};
      const std::array<TorsionCase::Edge, 2> low = GetEdge(lines.front(), row), high = GetEdge(lines.back(), row);
      if (low[0].line < 0 || high[0].line < 0) continue;  // no force was found for this side
      for (size_t sign : {0u, 1u}) {
        TorsionCase& made = cases.emplace_back();
        made.row = row;
        made.positive = sign == 0;
        made.low = low[sign];
        made.high = high[sign];
        ReachEnds(made);
        SetRatio(made);
      }
    }
    return cases;
  }

 private:
  // Returns the drifts of a line under positive and under negative accidental eccentricity.
  std::array<TorsionCase::Edge, 2> GetEdge(int line, DesignRow row) const {
    const size_t side = GetSide(row) == WWindSide::Side1 ? 1 : 0;
    const LineResults::SeismicTorsion& forces = run_.results.lines[line].torsion[static_cast<size_t>(level_ - 1)][side];
    std::array<TorsionCase::Edge, 2> edges;
    const LevelAnalysis* analysis = FindAnalysis(row);
    if (forces.side < 0 || !analysis) return edges;
    const auto make = [&](float force) {
      const float moved = FindMovement(line, row, std::abs(force), std::abs(forces.governing));
      return TorsionCase::Edge{line, std::abs(force), force * analysis->total < 0 ? -moved : moved, 0};
    };
    const size_t governing = static_cast<size_t>(forces.side);
    edges[governing] = make(forces.governing);
    edges[1 - governing] = make(forces.opposite);
    return edges;
  }

  const LevelAnalysis* FindAnalysis(DesignRow row) const {
    for (const LevelAnalysis& analysis : run_.results.storeys[static_cast<size_t>(level_ - 1)].levelAnalyses)
      if (analysis.force.diaphragm == Rigid && analysis.force.direction == direction_ && analysis.force.GetRow() == row)
        return &analysis;
    return nullptr;
  }

  // Adds the movement from the outermost lines to the ends of the building. It is that of a rigid floor on lines as
  // stiff as the forces were shared.
  void ReachEnds(TorsionCase& made) const {
    const auto movement = std::ranges::find_if(movements_, [&](const FloorMovement& each) {
      return each.which.force.direction == direction_ && each.which.force.GetRow() == made.row &&
             (each.which.torsion == 1) == made.positive;
    });
    if (movement == movements_.end()) return;
    const std::vector<int> lines = FindResistingLines(run_, direction_, level_, WForceGroup::Seismic);
    const std::array<float, 2> outer = FindEnds(run_, level_, direction_, lines);
    const std::array places{run_.GetLocation(lines.front(), level_), run_.GetLocation(lines.back(), level_)};
    const auto getMovement = [&](float place) { return movement->moved.Get(direction_, place); };
    const std::array edges{&made.low, &made.high};
    const size_t most = std::abs(getMovement(places[0])) > std::abs(getMovement(places[1])) ? 0 : 1;
    const double furthest = getMovement(places[most]), scale = furthest != 0 ? edges[most]->drift / furthest : 0;
    for (size_t side : {0u, 1u})
      edges[side]->drift += static_cast<float>(scale * (getMovement(outer[side]) - getMovement(places[side])));
  }

  // Returns the deflection of the line's walls. An end that `governing` lifts counts as lifted under `force` too:
  // otherwise a symmetrical building whose hold-downs just begin to act would seem to rotate.
  float FindMovement(int line, DesignRow row, float force, float governing) const {
    constexpr auto Sharing = DeflectionUse::Sharing;
    const LineMovement movement(run_, line, level_, row, Rigid);
    const auto now = static_cast<float>(movement.GetForce(Sharing));
    if (now <= 0 || force <= 0) return 0;
    std::vector<float> unitShears;
    for (const LineMovement::Piece& piece : movement.GetPieces())
      unitShears.push_back(piece.unitShear[0] * force / now);
    const float doubt = (1 + LineMovement::UsualDoubt) * governing / force - 1;
    float largest = 0;
    for (const DeflectionSteps& steps : movement.GetDeflections(unitShears, {}, doubt))
      largest = std::max(largest, steps.total);
    return largest;
  }

  LateralRun& run_;
  const int level_, direction_;
  const std::vector<FloorMovement>& movements_;
};

// Returns the torsion of a storey from the equilibrium of its floor.
std::vector<TorsionCase> FindTorsionAtEquilibrium(LateralRun& run, int level, int direction,
                                                  const std::vector<FloorMovement>& movements) {
  std::vector<TorsionCase> cases;
  const std::vector<int> lines = FindResistingLines(run, direction, level, WForceGroup::Seismic);
  if (lines.empty()) return cases;
  const std::array<float, 2> ends = FindEnds(run, level, direction, lines);
  RigidFloor& floor = GetRigidFloor(run, level);
  for (const FloorMovement& each : movements) {
    const ForceCase& force = each.which.force;
    if (force.direction != direction) continue;
    const auto make = [&](int line, float end) {
      const double along = each.moved.Get(direction, end);
      return TorsionCase::Edge{line, floor.GetStaticForce(each, line),
                               static_cast<float>(force.side == WWindSide::Side1 ? along : -along), 0};
    };
    TorsionCase& made = cases.emplace_back();
    made.row = force.GetRow();
    made.positive = each.which.torsion == 1;
    made.low = make(lines.front(), ends[0]);
    made.high = make(lines.back(), ends[1]);
    SetRatio(made);
  }
  return cases;
}
}  // namespace

std::array<float, 2> FindEnds(const LateralRun& run, int level, int direction, const std::vector<int>& lines) {
  std::array ends{run.GetLocation(lines.front(), level), run.GetLocation(lines.back(), level)};
  const auto axis = static_cast<size_t>(direction);
  for (const PlanRect& part : run.outlines.at(static_cast<size_t>(level - 1)).parts) {
    ends[0] = std::min(ends[0], part.low[axis]);
    ends[1] = std::max(ends[1], part.high[axis]);
  }
  return ends;
}

float FindTorsionWithout(LateralRun& run, int level, int direction, DesignRow row, const LostPier& lost) {
  float largest = 1;
  const std::vector<FloorMovement> movements = GetRigidFloor(run, level).FindStaticMovements(direction, row, lost);
  for (const TorsionCase& each : FindTorsionAtEquilibrium(run, level, direction, movements))
    largest = std::max(largest, each.ratio);
  return largest;
}

float GetTorsionRatio(float low, float high) {
  const float largest = std::max(std::abs(low), std::abs(high)), average = std::abs(low + high) / 2;
  if (largest <= 0) return 1;
  return largest < GreatestTorsion * average ? largest / average : GreatestTorsion;
}

float GetTorsionalAmplification(float ratio) {
  return std::clamp(ratio * ratio / (1.2f * 1.2f), 1.0f, 3.0f);
}

bool TurnsBeyond(const LateralRun& run, float ratio, float limit) {
  const float close = run.now.lastCycle && run.now.choosesWalls ? 0.998f : 1;
  return ratio > close * limit + DefaultTolerance;
}

TorsionalIrregularity FindTorsionalIrregularity(const LateralRun& run) {
  const WSeismicData& data = run.structure.site.seismic;
  TorsionalIrregularity found;
  const auto add = [&](bool torsional, bool extreme) {
    found.any |= torsional || extreme;
    found.extreme |= extreme;
  };
  if (!data.torsionByProgram)
    add(data.HasIrregularity(SiteIrregularity::Torsional), data.HasIrregularity(SiteIrregularity::ExtremeTorsional));
  for (const StoreyResults& storey : run.results.storeys)
    for (const StoreyResults::Torsion& torsion : storey.torsion)
      if (torsion.checked)
        add(TurnsBeyond(run, torsion.found, TorsionallyIrregular), TurnsBeyond(run, torsion.found, ExtremelyIrregular));
      else
        add(data.torsionByProgram, data.torsionByProgram);
  return found;
}

bool JudgesDriftAtEdges(const LateralRun& run, WDiaphragmMode diaphragm) {
  if (run.canada || diaphragm != Rigid || run.seismicCategory < CategoryC) return false;
  for (const StoreyResults& storey : run.results.storeys)
    for (const StoreyResults::Torsion& torsion : storey.torsion)
      if (!torsion.checked || torsion.found > TorsionallyIrregular + DefaultTolerance) return true;
  return false;
}

void ComputeTorsionalIrregularity(LateralRun& run, int level) {
  const std::vector<FloorMovement>& movements = GetRigidFloor(run, level).FindStaticMovements();
  for (int direction : {0, 1})
    run.results.storeys[static_cast<size_t>(level - 1)].torsion[static_cast<size_t>(direction)].foundCases =
        run.Settings().distribution == ForceSharing::ByStiffness
            ? FindTorsionAtEquilibrium(run, level, direction, movements)
            : StoreyTorsion(run, level, direction, movements).Find();
}

namespace {
// Returns the torsion ratio beyond which one storey makes the building irregular (ASCE 7 12.8.4.2). In
// category B only extreme irregularity counts.
float GetLimitOfBuilding(const LateralRun& run) {
  return run.canada                         ? TorsionallySensitive
         : run.seismicCategory <= CategoryB ? ExtremelyIrregular
                                            : TorsionallyIrregular;
}

// Computes displacements, which are sums of the storey drifts from the ground up, and their torsional amplification.
void FindAmplification(LateralRun& run, size_t direction) {
  struct Sum {
    float low = 0, high = 0;
  };
  // Displacements, by the side that the force comes from and the sign of the eccentricity.
  std::array<std::array<Sum, 2>, 2> sums{};
  for (StoreyResults& storey : run.results.storeys)
    for (TorsionCase& each : storey.torsion[direction].foundCases) {
      Sum& sum = sums[GetSide(each.row) == WWindSide::Side1 ? 1 : 0][each.positive ? 1 : 0];
      each.low.displacement = sum.low += each.low.drift;
      each.high.displacement = sum.high += each.high.drift;
      each.averageDisplacement = (sum.low + sum.high) / 2;
      each.amplification = GetTorsionalAmplification(GetTorsionRatio(sum.low, sum.high));
    }
}
}  // namespace

// Stores the torsion that this cycle has found. The next cycle is designed for it. The last one has no next cycle: its
// torsion is only compared with what it was designed for.
void CollectTorsionResults(LateralRun& run) {
  run.results.largestTorsion = 0;
  std::array<float, 2> largestOf{1, 1};
  for (size_t direction : {0u, 1u}) {
    if (!run.canada) FindAmplification(run, direction);
    for (StoreyResults& storey : run.results.storeys) {
      StoreyResults::Torsion& torsion = storey.torsion[direction];
      torsion.checked = !torsion.foundCases.empty();
      torsion.found = 1;
      for (const TorsionCase& each : torsion.foundCases) torsion.found = std::max(torsion.found, each.ratio);
      largestOf[direction] = std::max(largestOf[direction], torsion.found);
      run.results.largestTorsion = std::max(run.results.largestTorsion, torsion.found);
    }
  }
  for (size_t direction : {0u, 1u}) {
    // US: an irregularity in one direction makes the whole structure irregular (ASCE 7 12.8.4.2).
    const float largest = run.canada ? largestOf[direction] : std::max(largestOf[0], largestOf[1]);
    const float limit = GetLimitOfBuilding(run);
    // A storey that was once designed for accidental torsion stays so. Otherwise the design could alternate:
    // walls designed for torsion may seem not to need that, and walls designed without torsion would need it
    // again. In the US the last cycle decides whether torsion is needed, and the building is then designed
    // again. Before the last cycle, a building close to the limit counts as regular, so that the result
    // doesn't depend on the walls of earlier cycles.
    const auto hasAsked = [&](const StoreyResults& storey) {
      const StoreyResults::Torsion& torsion = storey.torsion[direction];
      return run.canada ? torsion.designedIrregular : torsion.leastAmplification > 0;
    };
    const float close = run.canada ? 1 : 1.02f;
    const bool designedIrregular =
        largest > close * limit + DefaultTolerance || std::ranges::any_of(run.results.storeys, hasAsked);
    for (StoreyResults& storey : run.results.storeys) {
      StoreyResults::Torsion& torsion = storey.torsion[direction];
      torsion.irregular = largest > limit + DefaultTolerance;
      torsion.extreme = !run.canada && torsion.found > ExtremelyIrregular + DefaultTolerance;
      torsion.foundAmplification = 1;
      if (!run.canada && run.seismicCategory >= CategoryC)
        for (const TorsionCase& each : torsion.foundCases)
          torsion.foundAmplification = std::max(torsion.foundAmplification, each.amplification);
      if (run.now.lastCycle) continue;
      torsion.designedIrregular = designedIrregular;
      torsion.designed = torsion.found;
      torsion.designedCases = torsion.foundCases;
      torsion.amplification = std::max(torsion.foundAmplification, torsion.leastAmplification);
    }
  }
}

bool IsWorseThanDesigned(const StoreyResults::Torsion& torsion) {
  constexpr float alike = 1.01f;
  return !torsion.designedIrregular || torsion.foundAmplification > torsion.amplification * alike;
}

// True if a storey rotates so much, in any direction, that the whole building is irregular.
static bool TurnsBeyondRegular(const LateralRun& run) {
  return std::ranges::any_of(run.results.storeys, [&](const StoreyResults& storey) {
    return std::ranges::any_of(storey.torsion, [&](const StoreyResults::Torsion& torsion) {
      return TurnsBeyond(run, torsion.found, GetLimitOfBuilding(run));
    });
  });
}

bool DesignForFoundIrregularity(LateralRun& run) {
  if (run.canada) return false;
  bool changed = false;
  for (int direction : {0, 1})
    for (WDiaphragmMode diaphragm : Diaphragms) {
      float& designed = run.results.redundancy(direction, diaphragm);
      const float found = run.results.foundRedundancy(direction, diaphragm);
      changed |= found > designed + DefaultTolerance;
      designed = std::max(designed, found);
    }
  if (!TurnsBeyondRegular(run)) return changed;
  for (StoreyResults& storey : run.results.storeys)
    for (StoreyResults::Torsion& torsion : storey.torsion) {
      if (!torsion.checked || !IsWorseThanDesigned(torsion)) continue;
      torsion.designedIrregular = changed = true;
      // Walls that are designed for more torsion may let the building rotate a little more. Half of the last growth is
      // a usual amount, and including it now saves a further design.
      constexpr float growsAgain = 0.5f, most = 0.05f;
      const float found = torsion.foundAmplification;
      const float growth = run.now.choosesWalls ? std::max(found - torsion.amplification, 0.0f) : 0;
      torsion.amplification = torsion.leastAmplification = found + std::min(growsAgain * growth, most * found);
    }
  return changed;
}

// True if the building is designed for accidental torsion, although no level rotates enough to need that.
static bool HasUnneededTorsion(const LateralRun& run) {
  if (run.canada || TurnsBeyondRegular(run)) return false;
  bool designed = false;
  for (const StoreyResults& storey : run.results.storeys)
    for (const StoreyResults::Torsion& torsion : storey.torsion) {
      if (!torsion.checked) return false;
      designed |= torsion.designedIrregular;
    }
  return designed;
}

bool IsUnneeded(const LateralRun& run, SeismicIncrease increase, int direction) {
  if (increase == SeismicIncrease::Torsion) return HasUnneededTorsion(run);
  return std::ranges::any_of(Diaphragms, [&](WDiaphragmMode diaphragm) {
    return run.results.foundRedundancy(direction, diaphragm) != run.results.redundancy(direction, diaphragm);
  });
}

void LeaveOut(LateralRun& run, SeismicIncrease increase, int direction) {
  if (increase == SeismicIncrease::Redundancy) {
    for (const WDiaphragmMode diaphragm : Diaphragms)
      run.results.redundancy(direction, diaphragm) = run.results.foundRedundancy(direction, diaphragm);
    return;
  }
  for (StoreyResults& storey : run.results.storeys) {
    StoreyResults::Torsion& torsion = storey.torsion[static_cast<size_t>(direction)];
    torsion.designedIrregular = false;
    torsion.leastAmplification = 0;
    torsion.amplification = torsion.foundAmplification;
  }
}
