#include "building/design/StrengthenWalls.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "building/deflection/IrregularityRules.h"
#include "building/design/CommonCheck.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/BuildingQueries.h"

namespace {
constexpr int MostRounds = 12;
// A wall may pass after all if its force is at most this many times its strength: forces follow the stiffness
// of walls, and may drop in the next round.
constexpr float NearlyPasses = 1.25f;
}  // namespace

WallStrengthening::WallStrengthening(LateralRun& run, int level) : run_(run) {
  for (std::vector<DesignPlace>& places : GetDesignsBuiltAlike(run)) {
    const auto getLevel = [&](const DesignPlace& place) { return run.structure.walls.GetAt(place.wall)->level; };
    const auto [lowest, highest] = std::ranges::minmax(places | std::views::transform(getLevel));
    if (level > 0 ? highest != level : lowest == highest) continue;
    Group& group = groups_.emplace_back();
    std::ranges::copy_if(places, std::back_inserter(group.loaded),
                         [&](const DesignPlace& place) { return level == 0 || getLevel(place) == level; });
    group.alike = std::move(places);
  }
}

int WallStrengthening::CountFailures() const {
  std::set<std::pair<int, int>> failed;  // wall, and number of the check that it failed
  for (const Group& group : groups_)
    for (const DesignPlace& place : group.loaded) {
      const WallDesign& design = At(run_, place);
      const std::array checks{design.shear, design.outOfPlane, design.withdrawal};
      for (int check = 0; check < std::ssize(checks); ++check)
        if (checks[static_cast<size_t>(check)] == CheckStatus::Failed) failed.emplace(place.wall, check);
    }
  return static_cast<int>(failed.size());
}

// Returns the first construction that resists the present forces. If there is none, returns the one that comes closest
// to it, or nothing if none is better than the present construction.
std::optional<WallConstruction> WallStrengthening::Search(const Group& group, const WallConstruction& entered) const {
  CommonCheck check(run_, group.loaded);
  WallConstruction last = group.tried.back();
  const ConstructionVerdict now = check.Judge(last, NoLimit);
  if (now.passes) {
    const bool isHeldMore = last.holddownArrangement != entered.holddownArrangement;
    last.holddownArrangement = entered.holddownArrangement;
    // The present construction resists all forces if the wall also gets the hold-downs of `entered`. If these are more
    // than it has now, returns the construction with them. Otherwise the wall only fails because a published value is
    // missing, and no other construction helps.
    return isHeldMore ? std::optional(last) : std::nullopt;
  }
  float limit = std::min(now.worst, NearlyPasses);
  const auto judge = [&](const WallConstruction& next) -> ConstructionVerdict {
    const auto isNext = [&](const WallConstruction& tried) { return IsSameDesign(tried, next); };
    if (std::ranges::any_of(group.tried, isNext)) return {.worst = NoLimit};
    const ConstructionVerdict verdict = check.Judge(next, limit);
    limit = std::min(limit, verdict.worst);
    return verdict;
  };
  return SearchConstruction(judge, entered, run_.Settings(), limit);
}

bool WallStrengthening::Change(Group& group) {
  const auto hasFailed = [&](const DesignPlace& place) { return At(run_, place).HasFailed(); };
  const WallConstruction now = At(run_, group.alike.front()).construction;
  WallConstruction entered = GetEntered(run_, group.alike, now);
  const std::vector<HolddownArrangement> arrangements = GetArrangementsToTry(run_, now.holddownArrangement);
  if ((!IsOpen(entered) && arrangements.size() == 1) || std::ranges::none_of(group.loaded, hasFailed)) return false;
  group.tried.push_back(now);
  for (HolddownArrangement holddowns : arrangements) {
    entered.holddownArrangement = holddowns;
    for (const DesignPlace& place : group.alike) At(run_, place).construction.holddownArrangement = holddowns;
    if (const std::optional<WallConstruction> found = Search(group, entered)) {
      BuildAlike(run_, group.alike, *found);
      return true;
    }
  }
  BuildAlike(run_, group.alike, now);
  return false;
}

bool WallStrengthening::Change() {
  const int failures = CountFailures();
  if (ended_ || failures == 0) return false;
  if (fewest_ < 0 || failures < fewest_) {
    fewest_ = failures;
    for (Group& group : groups_) group.best = At(run_, group.alike.front()).construction;
  }
  bool changed = false;
  if (++rounds_ <= MostRounds)
    for (Group& group : groups_) changed |= Change(group);
  if (changed) return true;
  ended_ = true;
  if (failures == fewest_) return false;
  for (const Group& group : groups_) BuildAlike(run_, group.alike, group.best);
  return true;
}

namespace {
using ByStorey = std::vector<std::array<float, 2>>;  // a value for each storey from the lowest up, and each direction

// ASCE 7 12.3.3.1, LTRP 4.1.8 and NBC 4.1.8.10 limit how much weaker a storey may be than the one above. Some buildings
// may have no weaker storey at all, others one with 65 or 80 % of the strength. Returns how many times as strong each
// storey has to become to meet this limit.
ByStorey FindStoreyFactors(const LateralRun& run) {
  const std::vector<StoreyResults>& storeys = run.results.storeys;
  ByStorey factors(storeys.size(), {1, 1});
  // By level and direction: the strength that a storey needs, as a share of the strength of the storey above it.
  std::map<std::pair<int, int>, float> weak;
  for (const FoundIrregularity& found : run.results.irregularities)
    for (const FoundIrregularity::Place& place : found.places)
      for (int direction : {0, 1})
        if (found.kind == IrregularityKind::WeakStorey && place.found[direction] &&
            (found.violatesCode || place.forbidden[direction]))
          weak[{place.level, direction}] = 1;
  const float permitted = GetLeastStrengthBesideAbove(run.seismicCategory, run.Settings());
  for (const StoreyStrengthRatio& ratio : run.results.storeyRatios)
    if (!ratio.permitted || ratio.ratio < permitted) {
      float& share = weak[{ratio.level, ratio.direction}];
      share = std::max(share, ratio.permitted ? permitted : 1);
    }
  for (int level = static_cast<int>(storeys.size()) - 1; level >= 1; --level)
    for (int direction : {0, 1})
      for (WDiaphragmMode diaphragm : Diaphragms)
        for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
          const float own = storeys[level - 1].capacity(row, diaphragm)[direction];
          const float above = storeys[level].capacity(row, diaphragm)[direction] * factors[level][direction];
          const auto found = weak.find({level, direction});
          const float share = factors[level][direction] > 1 ? 1 : found != weak.end() ? found->second : 0;
          if (own > 0 && above * share > own)
            factors[level - 1][direction] = std::max(factors[level - 1][direction], above * share / own * 1.001f);
        }
  // Canada, O86 11.8.3.2: the ratio of strength to force in the second storey may not differ much from that in the
  // first. The storey with the lower ratio has to become stronger.
  const auto isOutOfRange = [](const RunFinding& finding) {
    return finding.code == FindingCode::OvercapacityOutOfRange;
  };
  const auto found = std::ranges::find_if(run.results.findings, isOutOfRange);
  if (found == run.results.findings.end()) return factors;
  constexpr float withinReach = 2;  // closer nails at most double the strength of a wall
  const float least = found->values.at(1), greatest = found->values.at(2);
  for (const OvercapacityRatio& each : run.results.overcapacity) {
    const bool ofSecond = each.ratio < least;
    const float lacking = ofSecond ? least / each.ratio : each.ratio / greatest;
    float& factor = factors[ofSecond ? 1 : 0][static_cast<size_t>(each.direction)];
    if (lacking > 1 && lacking < withinReach) factor = std::max(factor, lacking * 1.001f);
  }
  return factors;
}
}  // namespace

bool StrengthenWeakStoreys(LateralRun& run, StrongerBy means) {
  const ByStorey factors = FindStoreyFactors(run);
  const auto getFactor = [&](const DesignPlace& place) {
    const int line = run.GetLineOf(place.wall);
    if (line < 0 || !IsSeismic(place.row)) return 1.0f;
    const auto direction = static_cast<size_t>(GetDirection(run.structure.lines[line].GetOrientation()));
    return factors[static_cast<size_t>(run.structure.walls.GetAt(place.wall)->level - 1)][direction];
  };
  bool changed = false;
  for (const std::vector<DesignPlace>& places : GetDesignsBuiltAlike(run)) {
    const WallConstruction now = At(run, places.front()).construction;
    const WallConstruction entered = GetEntered(run, places, now);
    if ((!IsOpen(entered) && GetArrangementsToTry(run, now.holddownArrangement).size() == 1) ||
        std::ranges::none_of(places, [&](const auto& place) { return getFactor(place) > 1; }))
      continue;
    const auto getDemand = [&](const DesignPlace& place) { return CommonCheck::Demand{getFactor(place)}; };
    const float limit = CommonCheck(run, places, getDemand).Judge(now, NoLimit).worst * 0.999f;
    const std::optional<WallConstruction> stronger =
        FindStronger(run, places, getDemand, entered, means == StrongerBy::CloserNails ? now : entered, limit);
    if (!stronger) continue;
    BuildAlike(run, places, *stronger);
    changed = true;
  }
  return changed;
}
