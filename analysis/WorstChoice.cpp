#include "analysis/WorstChoice.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

#include "analysis/LoadTerms.h"

namespace {
// The load duration factor KD is constant if the ratio of long-term to standard-term load is above this.
constexpr double LongestTermRatio = 5.0119;
constexpr double LeastDuration = 0.65;
// A choice of loads has to exceed the worst one so far by this factor: smaller differences are rounding errors.
constexpr double Rounding = 1.0001;
}  // namespace

double DurationFactors::Get(const Effect& effect) const {
  if (std::abs(effect.standard) < NoForce) return permanent;
  const double ratio = effect.lasting / effect.standard;
  if (ratio <= -1) return permanent;
  return ratio <= 1 ? standard : CSALongTermDurationFactor(static_cast<float>(ratio));
}

double DurationFactors::GetLeast() const {
  return std::min({permanent, standard, LeastDuration});
}

void FreeLoads::Add(const Effect& load) {
  if (load.factored > 0) force_ += load.factored, standard_ += load.standard;
  if (load.lasting != 0) {
    (load.lasting > 0 ? mostLasting_ : leastLasting_) += load.lasting;
    lastingFactor_ = std::min(lastingFactor_, load.factored / load.lasting);
  }
  if (load.standard == 0) return;
  const double factor = load.factored / load.standard;
  Group& first = groups_[0];
  const bool isOfFirst = first.total == 0 || std::abs(first.factor - factor) < 0.001;
  Group& group = groups_[isOfFirst ? 0 : 1];
  // There are only two groups. If the loads have more than two different factors, some loads share a group, which gets
  // the least of their factors. LimitDemand still returns an upper limit then.
  group.factor = group.total == 0 ? factor : std::min(group.factor, factor);
  group.total += std::abs(load.standard);
}

// Returns an upper limit of force / KD, for any choice of the loads that may be absent. Without some of the
// standard-term loads both the force and KD are smaller. The force decreases least if the loads with the smallest load
// factor are left out first. So force / KD is greatest in one of four cases: with all loads, without the first group,
// without both groups, or where KD has just reached its least value.
double FreeLoads::LimitDemand(const Effect& others, const DurationFactors& durations) const {
  const double force = others.factored + force_, standard = others.standard + standard_;
  if (force <= NoForce) return 0;
  const bool isSorted = groups_[0].factor <= groups_[1].factor;
  const Group &first = groups_[isSorted ? 0 : 1], &second = groups_[isSorted ? 1 : 0];
  const auto getForce = [&](double atStandard) {
    const double less = standard - atStandard, ofFirst = std::min(less, first.total);
    return force - ofFirst * first.factor - std::min(less - ofFirst, second.total) * second.factor;
  };
  const double lasting = others.lasting + mostLasting_, opposing = -(others.lasting + leastLasting_);
  const double least = durations.GetLeast();
  // KD has its least value up to this standard-term load.
  const double low = std::max(lasting / LongestTermRatio, NoForce);
  if (standard <= low) return force / least;
  const auto getDemand = [&](double atStandard) {
    const double ratio = lasting / atStandard;
    const double ofRatio = ratio <= 1 ? 1 : CSALongTermDurationFactor(static_cast<float>(ratio));
    return getForce(atStandard) / (atStandard > low ? std::min(durations.standard, ofRatio) : least);
  };
  double most = getDemand(standard);
  for (const double absent : {first.total, first.total + second.total})
    most = std::max(most, getDemand(std::max(standard - absent, low)));
  // KD also has its least value if the long-term loads act against the standard-term loads and are
  // greater. For that, some long-term loads that increase the force have to be absent, or some that reduce
  // it have to act. Either makes the force smaller.
  if (opposing > std::max(standard - first.total - second.total, 0.0)) {
    const double there = std::min(standard, opposing);
    double factor = lastingFactor_;
    for (const Group& group : groups_)
      if (group.total > 0) factor = std::min(factor, group.factor);
    most = std::max(most, (getForce(there) - factor * std::max(lasting + there, 0.0)) / least);
  }
  return most;
}

bool WorstChoice::Find(const Effect& always, const Effects& loads, const std::vector<size_t>& order) {
  loads_ = &loads;
  order_ = &order;
  tried_.assign(loads.size(), 1);
  free_.assign(loads.size() + 1, {});
  for (size_t i = loads.size(); i-- > 0;) {
    free_[i] = free_[i + 1];
    free_[i].Add(loads[order[i]]);
  }
  found_ = false;
  steps_ = 0;
  DecideFrom(0, always);
  return found_;
}

// Returns the demand that a choice has to exceed. The margin is 0.01 % at first, 0.1 % after 10,000 steps and 1 % after
// 100,000. Up to 40 loads need fewer than 10,000; without the margin, a hundred point loads would take minutes.
double WorstChoice::GetEnough() const {
  constexpr double perStep = 1e-7;
  return demand * (Rounding + perStep * static_cast<double>(steps_));
}

void WorstChoice::DecideFrom(size_t next, const Effect& sum) {
  ++steps_;
  if (next == tried_.size()) {
    const double total = durations_.GetDemand(sum) * size_.Get();
    if (total > demand) demand = total, choice = tried_, found_ = true;
    return;
  }
  const size_t load = (*order_)[next];
  const std::array<Effect, 2> sums{sum, sum + (*loads_)[load]};
  std::array<double, 2> limits{};
  for (const bool acts : {false, true}) {
    tried_[load] = acts;
    if (!acts && !isAllowed_(tried_)) continue;
    const double limit = free_[next + 1].LimitDemand(sums[acts], durations_);
    if (limit * size_.Limit(next) <= GetEnough()) continue;
    if (acts) size_.Add(next);
    size_.Decide(next, acts);
    limits[acts] = limit * size_.Limit(next + 1);
  }
  const bool first = limits[true] >= limits[false];
  for (const bool acts : {first, !first}) {
    if (limits[acts] <= GetEnough()) continue;
    tried_[load] = acts;
    size_.Decide(next, acts);
    DecideFrom(next + 1, sums[acts]);
  }
  tried_[load] = 1;
}

std::vector<size_t> SortByEffect(const Effects& loads) {
  std::vector<size_t> order(loads.size());
  std::iota(order.begin(), order.end(), size_t{0});
  std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return std::abs(loads[i].factored); });
  return order;
}
