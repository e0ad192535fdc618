#include "building/design/StiffenStoreys.h"

#include <algorithm>
#include <map>
#include <set>
#include <tuple>

#include "building/capacity/WallCandidates.h"
#include "building/deflection/SoftStoreys.h"
#include "building/deflection/WallDeflection.h"
#include "building/design/CommonCheck.h"
#include "building/design/StrengthenWalls.h"
#include "building/structure/BuildingQueries.h"

namespace {
using Storey = std::pair<int, int>;  // level and direction

Storey GetStorey(const LateralRun& run, const DesignPlace& place) {
  const int line = run.GetLineOf(place.wall);
  return {run.structure.walls.GetAt(place.wall)->level,
          line < 0 ? 0 : static_cast<int>(GetDirection(run.structure.lines[line].GetOrientation()))};
}

// Returns how many times as stiff the storey has to become to meet the limits for its drift, for P-delta
// and for soft storeys; 1 if it meets them.
float GetLackingStiffness(const LateralRun& run, int level, const StoreyDrift& drift) {
  // ASCE 7 recommends a drift limit for wind, but doesn't require one. So in the
  // US walls aren't made stiffer to meet it.
  const bool limited = run.canada || drift.force.GetGroup() == WForceGroup::Seismic;
  float lacking = limited && !drift.passed && drift.limit > 0 ? drift.GetJudged() / drift.limit : 1;
  lacking = std::max(lacking, drift.lackingForWeight);
  if (drift.force.GetGroup() != WForceGroup::Seismic || drift.ofGypsum) return lacking;
  const auto isForbidden = [&](const FoundIrregularity& found) {
    const auto direction = static_cast<size_t>(drift.force.direction);
    return found.kind == IrregularityKind::VerticalStiffness && found.diaphragm == drift.force.diaphragm &&
           std::ranges::any_of(found.places, [&](const FoundIrregularity::Place& place) {
             return place.level == level && (place.forbidden[direction] || place.stiffness[direction].stifferAbove);
           });
  };
  if (std::ranges::any_of(run.results.irregularities, isForbidden)) {
    const ForceCase& force = drift.force;
    lacking = std::max(
        lacking,
        CompareStoreys(run, force.direction, force.GetRow(), force.diaphragm)[static_cast<size_t>(level - 1)].lacking);
  }
  return lacking;
}

const StoreyDrift AsItIs;  // for walls that get stiffer only to relieve others: no drift limit, no Cd or Rd Ro

// Limits how far the segments of each wall may deflect, so that each storey meets its drift limits.
class Limits {
 public:
  explicit Limits(const LateralRun& run) : run_(run) {
    for (size_t storey = 0; storey < run.results.storeys.size(); ++storey)
      for (const StoreyDrift& drift : run.results.storeys[storey].drifts) {
        const int level = static_cast<int>(storey) + 1;
        constexpr float surely = 1.002f;
        if (const float lacking = GetLackingStiffness(run, level, drift); lacking > 1)
          limits_.push_back({level, &drift, GetDeflection(drift) / (lacking * surely)});
      }
    if (run.Settings().calculateDeflection && run.Settings().distribution == ForceSharing::ByStiffness)
      for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall)
        for (DesignRow row : DesignRows)
          for (WDiaphragmMode diaphragm : Diaphragms) AddRelief({wall, row, diaphragm});
  }
  bool IsEmpty() const { return limits_.empty() && reliefs_.empty(); }

  CommonCheck::Demand operator()(const DesignPlace& place) const {
    CommonCheck::Demand demand;
    const auto [level, direction] = GetStorey(run_, place);
    for (const Limit& limit : limits_) {
      const ForceCase& force = limit.drift->force;
      if (limit.level != level || force.direction != direction || force.GetRow() != place.row ||
          force.diaphragm != place.diaphragm || (demand.drift && demand.movement <= limit.movement))
        continue;
      demand.drift = limit.drift;
      demand.movement = limit.movement;
    }
    for (const Relief& relief : reliefs_) {
      if (!Shares(place, relief.of)) continue;
      if (!demand.drift)
        demand = {.drift = &AsItIs, .movement = std::numeric_limits<float>::max(), .use = DeflectionUse::Sharing};
      demand.movement = std::min(demand.movement, relief.factor * GetMovement(place, demand));
    }
    return demand;
  }

 private:
  struct Limit {
    int level;
    const StoreyDrift* drift;
    float movement;
  };
  // A wall that fails with every construction, like gypsum board on the same line as wood panels. It would pass if the
  // walls that share its force were stiffer, as it would then get less force.
  struct Relief {
    DesignPlace of;
    float factor;  // required deflection of the walls that share the force, as a multiple of the present one
  };

  // Returns the deflection of the wall with the largest drift under its own force. A rigid floor may move it further.
  float GetDeflection(const StoreyDrift& drift) const {
    const SegmentResults& segment =
        run_.results.walls.at(static_cast<size_t>(drift.wall)).segments.at(static_cast<size_t>(drift.segment));
    const SegmentCase& own = segment.cases(drift.force.GetRow(), drift.force.diaphragm);
    return GetStoreyMovement(own.deflection[static_cast<size_t>(DeflectionUse::Drift)], drift);
  }

  void AddRelief(const DesignPlace& place) {
    const WallDesign& design = At(run_, place);
    constexpr float withinReach = 2, surely = 1.002f;
    if (design.shear != CheckStatus::Failed || design.ratio <= 1 || design.ratio > withinReach) return;
    const SegmentResults& worst = run_.results.walls[place.wall].segments.at(design.governingSegment);
    const float shear = std::abs(worst.cases(place.row, place.diaphragm).deflectionShear);
    const WallDeflection deflection(run_, place.wall, place.row, place.diaphragm);
    const auto getMovement = [&](float unitShear) {
      return deflection.Get(worst.index, DeflectionUse::Sharing, unitShear).total;
    };
    const float now = getMovement(shear);
    if (now > 0) reliefs_.push_back({place, getMovement(shear / (design.ratio * surely)) / now});
  }

  // True if the wall at `place` passes, and would resist some of the force on the wall at `weak` if it were stiffer.
  bool Shares(const DesignPlace& place, const DesignPlace& weak) const {
    if (place.row != weak.row || place.diaphragm != weak.diaphragm || At(run_, place).shear == CheckStatus::Failed ||
        GetStorey(run_, place) != GetStorey(run_, weak))
      return false;
    const auto getLine = [&](const DesignPlace& each) { return run_.GetLineOf(each.wall); };
    return place.diaphragm == WDiaphragmMode::Rigid || getLine(place) == getLine(weak);
  }

  float GetMovement(const DesignPlace& place, const CommonCheck::Demand& demand) const {
    float largest = 0;
    for (const SegmentResults& segment : run_.results.walls[place.wall].segments)
      if (const SegmentCase& piece = segment.cases(place.row, place.diaphragm); piece.counts)
        largest =
            std::max(largest, GetStoreyMovement(piece.deflection[static_cast<size_t>(demand.use)], *demand.drift));
    return largest;
  }

  const LateralRun& run_;
  std::vector<Limit> limits_;
  std::vector<Relief> reliefs_;
};
}  // namespace

// Returns a stiffer or stronger construction for walls that are built alike, or nothing if no construction suffices.
std::optional<WallConstruction> StoreyStiffening::FindStiffer(const std::vector<DesignPlace>& places,
                                                              const auto& getDemand) {
  const WallConstruction now = At(run_, places.front()).construction;
  // A new construction must be rated better than the present one, and its rating may be at most
  // `nearlySuffices`. A rating just above 1 is permitted although the wall then fails: the force on the wall may
  // drop when the stiffness of the walls changes.
  constexpr float nearlySuffices = 1.1f, better = 0.999f;
  const float limit = std::min(nearlySuffices, better * CommonCheck(run_, places, getDemand).Judge(now, NoLimit).worst);
  return FindStronger(run_, places, getDemand, GetEntered(run_, places, now), now, limit);
}

// Findings that differ only in their values count as one failure: rounding may
// decide whether one or two of them appear.
int CountFailures(const RunFindings& findings) {
  std::map<std::tuple<FindingCode, int, int, int, FindingDetail, std::string>, FindingCases> failed;
  for (const RunFinding& each : findings)
    if (each.severity == RunFinding::Severity::Failure)
      failed[{each.code, each.level, each.line, each.wall, each.detail, each.subject}].Add(each.cases);
  int count = 0;
  for (const auto& [what, cases] : failed) {
    int forces = 0;
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic})
      for (const WDiaphragmMode diaphragm : Diaphragms) forces += cases.Has(group, diaphragm) ? 1 : 0;
    count += std::max(forces, 1);
  }
  return count;
}

// Makes the walls of storeys stiffer that drift too far. If one wall of a storey can't be made stiff enough, the storey
// stays as it is, since stiffer walls beside it wouldn't remedy the failure. Returns true if any wall was changed.
bool StoreyStiffening::Stiffen(const Groups& groups) {
  const Limits limits(run_);
  if (limits.IsEmpty()) return false;
  std::vector<std::optional<WallConstruction>> next(groups.size());
  std::set<Storey> hopeless;
  const auto getStoreys = [&](const std::vector<DesignPlace>& places) {
    std::set<Storey> storeys;
    for (const DesignPlace& place : places)
      if (limits(place).drift) storeys.insert(GetStorey(run_, place));
    return storeys;
  };
  for (size_t i = 0; i < groups.size(); ++i) {
    const std::set<Storey> storeys = getStoreys(groups[i]);
    if (storeys.empty() ||
        CommonCheck(run_, groups[i], limits).Judge(At(run_, groups[i].front()).construction, 1).passes)
      continue;
    next[i] = FindStiffer(groups[i], limits);
    if (!next[i]) hopeless.insert(storeys.begin(), storeys.end());
  }
  bool changed = false;
  for (size_t i = 0; i < groups.size(); ++i) {
    const auto isHopeless = [&](const Storey& storey) { return hopeless.contains(storey); };
    if (!next[i] || std::ranges::any_of(getStoreys(groups[i]), isHopeless)) continue;
    BuildAlike(run_, groups[i], *next[i]);
    changed = true;
  }
  return changed;
}

bool StoreyStiffening::Change() {
  if (ended_ || run_.input.program == ProgramId::Strutwell) return false;  // rules of Strutwell don't depend on forces
  constexpr int mostRounds = 8, mostInVain = 4;
  const Groups groups = GetDesignsBuiltAlike(run_);
  std::vector<WallConstruction> now;
  for (const std::vector<DesignPlace>& places : groups) now.push_back(At(run_, places.front()).construction);
  const int failures = CountFailures(run_.results.findings);
  if (rounds_ == 0 || failures < fewest_) {
    // A round counts as progress only if it leaves fewer failures than this share of the fewest so far. After some
    // rounds without progress the search ends. The share is an estimate of ours: with a greater one, the search
    // would go on longer for a few failures less.
    constexpr float noProgress = 0.95f;
    if (static_cast<float>(failures) < noProgress * static_cast<float>(fewest_)) inVain_ = 0;
    fewest_ = failures;
    best_ = now;
  }
  if (failures > 0 && rounds_++ < mostRounds && inVain_++ < mostInVain) {
    const bool strengthened = StrengthenWeakStoreys(run_, means_);
    strengthened_ |= strengthened;
    if (strengthened || Stiffen(groups)) return true;
  }
  ended_ = true;
  const auto isSame = [](const WallConstruction& a, const WallConstruction& b) { return IsSameDesign(a, b); };
  if (std::ranges::equal(now, best_, isSame)) return false;
  for (size_t i = 0; i < groups.size(); ++i) BuildAlike(run_, groups[i], best_[i]);
  return true;
}
