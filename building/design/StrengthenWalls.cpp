#include "building/design/StrengthenWalls.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "building/capacity/WallCandidates.h"
#include "building/capacity/WallSearch.h"

namespace {
constexpr int MostRounds = 12;
constexpr float NearlyPasses = 1.25f;  // another stiffness may take so much of a wall's force away

template <class Run>
auto& At(Run& run, const DesignPlace& place) {
  return run.results.walls[place.wall].designs(place.row, place.diaphragm);
}

bool IsOpen(const WallConstruction& entered) {
  return entered.type != WallType::Proprietary &&
         (entered.studSpacing <= 0 || std::ranges::any_of(entered.sides, [](const SheathingSide& side) {
            return side.HasSheathing() && OpenValues(side).Any();
          }));
}

// A construction under all forces of the designs that have to share it.
class CommonCheck {
 public:
  CommonCheck(const LateralRun& run, const std::vector<DesignPlace>& places) {
    for (const DesignPlace& place : places) {
      const WallDesign& design = At(run, place);
      if (design.parts == DesignParts::None) continue;
      checks_.push_back({WallCheck(run, place.wall, place.row, place.diaphragm, design.parts), design.construction});
    }
  }

  ConstructionVerdict Judge(const WallConstruction& construction, float limit) {
    ConstructionVerdict verdict{.passes = true};
    for (size_t i = 0; i < checks_.size(); ++i) {
      const size_t next = (hardest_ + i) % checks_.size();
      Own& own = checks_[next];
      own.construction.sides = construction.sides;
      own.construction.studSpacing = construction.studSpacing;
      const WallCheck::Verdict& found = own.check.Check(own.construction);
      verdict.passes &= found.HasPassed();
      verdict.nailsPulled |= found.withdrawal == CheckStatus::Failed;
      verdict.worst = std::max(verdict.worst, found.GetWorst());
      if (verdict.passes || verdict.worst < limit) continue;
      hardest_ = next;  // most likely the next construction fails there too
      break;
    }
    return verdict;
  }

 private:
  struct Own {
    WallCheck check;
    WallConstruction construction;
  };
  std::vector<Own> checks_;
  size_t hardest_ = 0;
};
}  // namespace

WallStrengthening::WallStrengthening(LateralRun& run, int level) : run_(run) {
  for (std::vector<DesignPlace>& places : GetDesignsBuiltAlike(run)) {
    const auto getLevel = [&](const DesignPlace& place) { return run.structure.walls[place.wall]->level; };
    const auto [lowest, highest] = std::ranges::minmax(places | std::views::transform(getLevel));
    if (level > 0 ? highest != level : lowest == highest) continue;
    Group& group = groups_.emplace_back();
    std::ranges::copy_if(places, std::back_inserter(group.loaded),
                         [&](const DesignPlace& place) { return level == 0 || getLevel(place) == level; });
    group.alike = std::move(places);
  }
}

int WallStrengthening::CountFailures() const {
  std::set<int> failed;
  for (const Group& group : groups_)
    for (const DesignPlace& place : group.loaded)
      if (At(run_, place).HasFailed()) failed.insert(place.wall);
  return static_cast<int>(failed.size());
}

// The first that bears the forces as they are now, else one that comes closer to it.
std::optional<WallConstruction> WallStrengthening::Search(const Group& group, const WallConstruction& entered) const {
  constexpr float NoLimit = std::numeric_limits<float>::max();
  CommonCheck check(run_, group.loaded);
  float limit = std::min(check.Judge(group.tried.back(), NoLimit).worst, NearlyPasses);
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
  WallConstruction entered = GetConstruction(*run_.structure.walls[group.alike.front().wall]);
  if (!IsOpen(entered) || std::ranges::none_of(group.loaded, hasFailed)) return false;
  const WallConstruction now = At(run_, group.alike.front()).construction;
  group.tried.push_back(now);
  entered.stud = now.stud;
  for (HolddownArrangement holddowns : GetArrangementsToTry(run_, now.holddownArrangement)) {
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
