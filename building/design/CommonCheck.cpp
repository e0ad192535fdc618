#include "building/design/CommonCheck.h"

#include <algorithm>
#include <cmath>

#include "building/capacity/WallCandidates.h"
#include "building/deflection/WallDeflection.h"
#include "common/base/SetRevert.h"

bool IsOpen(const WallConstruction& entered) {
  return entered.type != WallType::Proprietary &&
         (entered.studSpacing <= 0 || std::ranges::any_of(entered.sides, [](const SheathingSide& side) {
            return side.HasSheathing() && OpenValues(side).Any();
          }));
}

WallConstruction GetEntered(const LateralRun& run, const std::vector<DesignPlace>& places,
                            const WallConstruction& now) {
  for (const DesignPlace& place : places) {
    WallConstruction entered = GetConstruction(*run.structure.walls.GetAt(place.wall));
    const auto isOfMaterial = [](const SheathingSide& a, const SheathingSide& b) {
      return a.sheathing.material == b.sheathing.material;
    };
    if (!std::ranges::equal(entered.sides, now.sides, isOfMaterial)) continue;
    entered.stud = now.stud;
    entered.holddownArrangement = now.holddownArrangement;
    return entered;
  }
  return now;
}

WallConstruction KeepPanels(const WallConstruction& entered, const WallConstruction& now) {
  WallConstruction kept = entered;
  for (int side : {0, 1})
    if (OpenValues(entered.sides[side]).thickness) kept.sides[side].sheathing = now.sides[side].sheathing;
  return kept;
}

CommonCheck::CommonCheck(LateralRun& run, const std::vector<DesignPlace>& places, const GetDemand& getDemand)
    : run_(run) {
  for (const DesignPlace& place : places) {
    const WallDesign& design = At(run, place);
    if (design.parts == DesignParts::None) continue;
    const Demand demand = getDemand ? getDemand(place) : Demand();
    checks_.push_back({place, WallCheck(run, place.wall, place.row, place.diaphragm, design.parts), design.construction,
                       demand.strength > 1 ? demand.strength * design.capacity : 0, demand.drift, demand.movement,
                       demand.use});
    if (design.cladding.noPublishedValue) checks_.back().check.LeaveOutUnknownCladding();
  }
}

// Returns the largest deflection of the wall's segments if the wall were built like `own.construction`. Its real
// design is replaced only during this call.
float CommonCheck::GetMovement(const Own& own) {
  WallDesign tried = At(run_, own.place);
  own.check.Store(own.construction, tried);
  const SetRevert design(At(run_, own.place), std::move(tried));
  const WallDeflection deflection(run_, own.place.wall, own.place.row, own.place.diaphragm);
  float largest = 0;
  for (const SegmentResults& segment : run_.results.walls[own.place.wall].segments) {
    const SegmentCase& piece = segment.cases(own.place.row, own.place.diaphragm);
    if (!piece.counts) continue;
    const float unitShear = own.use == DeflectionUse::Drift ? piece.driftShear : piece.deflectionShear;
    const DeflectionSteps steps = deflection.Get(segment.index, own.use, std::abs(unitShear));
    largest = std::max(largest, steps.noPublishedValue ? NoLimit : GetStoreyMovement(steps, *own.drift));
  }
  return largest;
}

ConstructionVerdict CommonCheck::Judge(const WallConstruction& construction, float limit) {
  ConstructionVerdict verdict{.passes = true};
  const auto judge = [&](float ratio) {
    verdict.passes &= ratio <= 1;
    verdict.worst = std::max(verdict.worst, ratio);
  };
  for (size_t i = 0; i < checks_.size(); ++i) {
    const size_t next = (hardest_ + i) % checks_.size();
    Own& own = checks_[next];
    own.construction.sides = construction.sides;
    own.construction.studSpacing = construction.studSpacing;
    const WallCheck::Verdict& found = own.check.Check(own.construction);
    verdict.passes &= found.HasPassed();
    verdict.nailsPulled |= found.withdrawal == CheckStatus::Failed;
    verdict.worst = std::max(verdict.worst, found.GetWorst());
    if (own.leastCapacity > 0) judge(found.capacity > 0 ? own.leastCapacity / found.capacity : NoLimit);
    if (own.drift && found.HasPassed()) {
      const float movement = GetMovement(own);
      judge(movement > 0 ? movement / own.greatestMovement : 0);  // a wall without force meets every limit
    }
    if (verdict.passes || verdict.worst < limit) continue;
    // The construction fails on this wall. The next construction that the caller tries will most likely fail here too.
    // So it is checked on this wall first, and then needs no further checks.
    hardest_ = next;
    break;
  }
  return verdict;
}

namespace {
// Result of a search with the same hold-downs: the first construction that passes, or the one with the lowest rating.
struct StrongerConstruction {
  std::optional<WallConstruction> found = {};
  bool passes = false;
  float worst = NoLimit;
};

StrongerConstruction FindStronger(CommonCheck& check, const WallConstruction& entered, const WallConstruction& now,
                                  const LayoutDesignSettings& settings, float limit) {
  StrongerConstruction stronger{.worst = limit};
  const auto judge = [&](const WallConstruction& next) {
    const ConstructionVerdict verdict = check.Judge(next, stronger.worst);
    stronger.worst = std::min(stronger.worst, verdict.worst);
    stronger.passes |= verdict.passes;
    return verdict;
  };
  for (const WallConstruction& tried : {KeepPanels(entered, now), entered}) {
    if (stronger.passes) break;
    if (const auto found = SearchConstruction(judge, tried, settings, stronger.worst)) stronger.found = found;
  }
  return stronger;
}
}  // namespace

std::optional<WallConstruction> FindStronger(LateralRun& run, const std::vector<DesignPlace>& places,
                                             const CommonCheck::GetDemand& getDemand, WallConstruction entered,
                                             const WallConstruction& now, float limit) {
  const WallConstruction present = At(run, places.front()).construction;
  std::optional<WallConstruction> best;
  for (const HolddownArrangement holddowns : GetArrangementsToTry(run, present.holddownArrangement)) {
    for (const DesignPlace& place : places) At(run, place).construction.holddownArrangement = holddowns;
    entered.holddownArrangement = holddowns;
    CommonCheck check(run, places, getDemand);
    const StrongerConstruction stronger = FindStronger(check, entered, now, run.Settings(), limit);
    if (stronger.found) best = stronger.found;
    if (stronger.passes) break;
    limit = stronger.worst;
  }
  BuildAlike(run, places, present);
  return best;
}
