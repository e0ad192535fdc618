#include "analysis/GlulamPatterns.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "analysis/CombinationResults.h"

namespace {
constexpr double SizeExponent = 0.1;   // exponent of the length in KZbg, O86 7.5.6.5
constexpr double Rounding = 1.000001;  // keeps rounding errors from ruling out a choice of loads that governs
constexpr size_t FewLoads = 24;        // up to this many loads, the search also changes two of them at the same time

double RaiseToFifth(double value) {
  const double square = value * value;
  return square * square * std::abs(value);
}

// Returns six times the mean of the fifth power along a part in which the shear changes linearly.
double GetMeanPower(double from, double to) {
  const double change = to - from;
  if (std::abs(change) <= 1e-6 * std::abs(from)) return 6 * RaiseToFifth(from);
  return (to * RaiseToFifth(to) - from * RaiseToFifth(from)) / change;
}

// Returns the stations at which the shear by some load jumps or changes its slope, and the ends of the spans.
std::vector<size_t> FindCorners(const LoadArrangement& all) {
  std::vector<size_t> corners;
  const auto bendsAt = [&](size_t i) {
    const double before = all.station[i] - all.station[i - 1], after = all.station[i + 1] - all.station[i];
    if (before < 0 || after < 0) return true;  // the next span begins
    return std::ranges::any_of(all.cases, [&](const LoadCase& loads) {
      const double *at = &loads.shear[i], bend = (at[1] - at[0]) * before - (at[0] - at[-1]) * after;
      return std::abs(bend) > 1e-6 * (std::abs(at[-1]) + std::abs(at[1])) * (before + after);
    });
  };
  for (size_t i = 0; i < all.station.size(); ++i)
    if (i == 0 || i + 1 == all.station.size() || bendsAt(i)) corners.push_back(i);
  return corners;
}
}  // namespace

GlulamPatterns::GlulamPatterns(const AnalysisInput& input, const Arrangement& arrangement, PatternForces& forces)
    : input_(input),
      arrangement_(arrangement),
      forces_(forces),
      durations_(forces.GetDurations()),
      stations_(arrangement.results.station.size()) {
  const LoadArrangement& all = arrangement.results;
  double length = 0;
  for (size_t span = 0; span + 1 < all.firstStation.size(); ++span) {
    const int start = all.firstStation[span], end = all.firstStation[span + 1];
    length += all.station[end - 1];
    if (input.beam.spanCount == 1) continue;
    moments_.push_back({span, start, end, 1});
    if (span > 0) moments_.push_back({span, start, start + 1, -1});
  }
  longestFactor_ = std::pow(length, SizeExponent);
  corners_ = FindCorners(all);
  for (size_t i = 1; i < corners_.size(); ++i)
    lengths_.push_back(std::max(all.station[corners_[i]] - all.station[corners_[i - 1]], 0.0));
  for (const LoadCase& loads : all.cases) {
    totals_.push_back(GetTotal(loads.shear));
    shears_.push_back(TakeCorners(loads.shear));
  }
  ForgetDemands();
}

void GlulamPatterns::ForgetDemands() {
  wholeLoad_ = 0;
  bending_.assign(moments_.size(), 0);
}

// Returns the sum, with those values filled in that only glulam beams need.
const TypeSum& GlulamPatterns::Complete(TypeSum& sum) const {
  if (sum.wholeLoad != 0) return sum;
  sum.total = GetTotal(sum.effects);
  sum.wholeLoad = GetWholeLoad(TakeCorners(sum.effects));
  sum.bending.assign(moments_.size(), 0);
  for (size_t i = 0; i < moments_.size(); ++i)
    for (int station = moments_[i].from; station < moments_[i].end; ++station)
      sum.bending[i] = std::max(sum.bending[i], sum.effects[stations_ + station] * moments_[i].way);
  return sum;
}

// Returns the total load on the member under a combination.
Effect GlulamPatterns::GetTotal(const CombinedForces& forces) const {
  Effect total;
  for (const auto& [factors, sum] : forces.loads) total = total + factors * Complete(*sum).total;
  return total;
}

// Returns the total load on the member, from the shears that it causes.
double GlulamPatterns::GetTotal(const std::vector<double>& shears) const {
  const std::vector<int>& first = arrangement_.results.firstStation;
  double total = 0;
  for (size_t span = 0; span + 1 < first.size(); ++span) total += shears[first[span]] - shears[first[span + 1] - 1];
  return total;
}

// Returns the shears at the corners of a curve that has them at all stations.
std::vector<double> GlulamPatterns::TakeCorners(const std::vector<double>& shears) const {
  std::vector<double> taken;
  taken.reserve(corners_.size());
  for (const size_t corner : corners_) taken.push_back(shears[corner]);
  return taken;
}

// Returns the fifth power of `GetWholeLoad`.
double GlulamPatterns::AddUpPowers(const std::vector<double>& shears) const {
  double powers = 0;
  for (size_t i = 0; i < lengths_.size(); ++i)
    if (lengths_[i] > 0) powers += lengths_[i] * GetMeanPower(shears[i], shears[i + 1]);
  return powers;
}

// Returns the total load of a glulam beam in relation to its resistance (Wf / Wr), except for a constant factor and KD.
// O86 7.5.7.6 finds it from the fifth powers of the shears along the member. `shears`: at the corners of the curve.
double GlulamPatterns::GetWholeLoad(const std::vector<double>& shears) const {
  return std::pow(AddUpPowers(shears), 0.2);
}

// Returns the length of the region around a station in which the moments have the same sign. It may include supports.
// `getMoment` and `getShear`: return the forces at a station; moments are positive in this region.
template <class GetMoment, class GetShear>
double GlulamPatterns::GetBentLength(size_t span, int station, GetMoment&& getMoment, GetShear&& getShear) const {
  const LoadArrangement& all = arrangement_.results;
  double length = 0;
  // Adds the part of the region between two stations; returns true if it reaches the second one.
  const auto isBentUpTo = [&](int from, int end) {
    const int step = end < from ? -1 : 1;
    double here = getMoment(from);
    if (here <= 0) return false;
    for (int i = from; i != end; i += step) {
      const double next = getMoment(i + step), part = std::abs(all.station[i + step] - all.station[i]);
      const double falls = -step * getShear(i), rises = step * getShear(i + step);
      // Finds the place of the least moment between the two stations, which may be less than the moments at both.
      const double toLeast = falls > 0 && rises > 0 ? part * falls / (falls + rises) : 0;
      const double least = here - falls * toLeast / 2;
      if (toLeast > 0 && least <= 0) {
        length += toLeast * here / (here - least);
        return false;
      }
      if (next <= 0) {
        length += part * here / (here - next);
        return false;
      }
      length += part;
      here = next;
    }
    return true;
  };
  const std::vector<int>& first = all.firstStation;  // for each span: the index of its first station
  int from = station;
  for (size_t left = span; isBentUpTo(from, first[left]) && left > 0; --left) from = first[left] - 1;
  from = station;
  for (size_t right = span; isBentUpTo(from, first[right + 1] - 1) && right + 2 < first.size(); ++right)
    from = first[right + 1];
  return length;
}

// Returns the greatest M / Mr at the stations of `range`, except for a constant factor; 0 if it can't exceed `enough`.
// The size factor of glulam decreases with the length between points of zero moment: O86 7.5.6.5. `factored`: the
// factored forces at all stations.
double GlulamPatterns::GetBendingDemand(const Combination& combination, const CombinedForces& forces,
                                        const std::vector<double>& factored, const MomentRange& range,
                                        double enough) const {
  const double least = HasOpenDuration(combination) ? durations_.permanent : combination.durationFactor;
  double most = enough / longestFactor_;
  int worst = -1;
  for (int station = range.from; station < range.end; ++station) {
    const double moment = factored[stations_ + station] * range.way;
    if (moment <= NoForce || moment <= most * least) continue;
    const Effect at = forces[stations_ + station] * range.way;
    const double demand = HasOpenDuration(combination) ? durations_.GetDemand(at) : at.factored / least;
    if (demand > most) most = demand, worst = station;
  }
  if (worst < 0) return 0;
  const auto getShear = [&](int station) { return range.way * factored[station]; };
  const auto getMoment = [&](int station) { return range.way * factored[stations_ + station]; };
  return most * std::pow(GetBentLength(range.span, worst, getMoment, getShear), SizeExponent);
}

// Most combinations cause less than others. To rule them out, it is enough to add up the greatest effects of each load
// type, even if they occur at different places.
void GlulamPatterns::Cover(const Combination& combination, const CombinedForces& forces) {
  const bool open = HasOpenDuration(combination);
  std::vector<double> factored;
  const auto addUp = [&] {
    if (factored.empty()) factored = forces.AddUp(2 * stations_);
  };
  const double duration = open ? durations_.Get(GetTotal(forces)) : combination.durationFactor;
  double wholeLoad = 0;
  for (const auto& [factors, sum] : forces.loads) wholeLoad += factors.factored * Complete(*sum).wholeLoad;
  if (Rounding * wholeLoad > wholeLoad_ * duration) {
    addUp();
    wholeLoad_ = std::max(wholeLoad_, GetWholeLoad(TakeCorners(factored)) / duration);
  }
  const double leastDuration = open ? durations_.GetLeast() : combination.durationFactor;
  for (size_t i = 0; i < moments_.size(); ++i) {
    double moment = 0;
    for (const auto& [factors, sum] : forces.loads) moment += factors.factored * Complete(*sum).bending[i];
    if (Rounding * moment * longestFactor_ <= bending_[i] * leastDuration) continue;
    addUp();
    bending_[i] = std::max(bending_[i], GetBendingDemand(combination, forces, factored, moments_[i], bending_[i]));
  }
}

// Adds or removes one load at a time, or two if no single one makes a difference, for as long as this increases the
// total load in relation to its resistance. Returns this ratio, except for a constant factor.
double GlulamPatterns::Worsen(const PatternFamily& family, Choice& choice) const {
  const size_t count = choice.size();
  while (true) {
    const CombinedForces forces = forces_.List(family, choice);
    const std::vector<double> all = TakeCorners(forces.AddUp(stations_));
    const Effect total = GetTotal(forces);
    std::vector<Effect> changes;  // the factors on each load if it is added or removed
    for (size_t i = 0; i < count; ++i)
      changes.push_back(family.loads[i].factors * (choice[i] != 0 ? -family.loads[i].part : family.loads[i].part));
    // Adds only the loads that change. To add up all of them again would take several times as long.
    std::vector<double> shears;
    const auto change = [&](size_t i, double times = 1) {
      AddTimes(shears, shears_[family.loads[i].loadCase], times * changes[i].factored);
    };
    double most = forces_.HasAllTypes(family, choice) ? GetWholeLoad(all) / durations_.Get(total) : 0;
    size_t first = count, second = count;
    std::vector<double> doubled;  // Wf / Wr for twice the change of each load
    const auto attempt = [&](size_t i, size_t j) {
      Effect changedTotal = total + changes[i] * totals_[family.loads[i].loadCase];
      if (j != i) changedTotal = changedTotal + changes[j] * totals_[family.loads[j].loadCase];
      const double duration = durations_.Get(changedTotal);
      if (j != i && (doubled[i] + doubled[j]) / 2 <= most * duration) return;
      shears = all;
      change(i);
      if (j != i) change(j);
      const double powers = AddUpPowers(shears);
      if (powers <= RaiseToFifth(most * Rounding * duration)) return;
      Choice changed = choice;
      for (const size_t load : {i, j}) changed[load] = choice[load] == 0;
      if (forces_.HasAllTypes(family, changed)) most = std::pow(powers, 0.2) / duration, first = i, second = j;
    };
    for (size_t i = 0; i < count; ++i) attempt(i, i);
    if (first == count && count <= FewLoads) {
      // Wf / Wr is a norm of the shears. So if two loads change, it is at most the mean of the values for twice the
      // change of either load. This rules out most pairs.
      for (size_t i = 0; i < count; ++i) {
        shears = all;
        change(i, 2);
        doubled.push_back(GetWholeLoad(shears));
      }
      for (size_t i = 0; i < count; ++i)
        for (size_t j = i + 1; j < count; ++j) attempt(i, j);
    }
    if (first == count) return most;
    choice[first] = choice[first] == 0;
    if (second != first) choice[second] = choice[second] == 0;
  }
}

// True if some choice of loads may have a greater Wf / Wr than all combinations so far. `greatest`: the greatest forces
// by `AddUpMost`.
bool GlulamPatterns::MayWholeLoadGovern(const BothWays<double>& greatest) const {
  std::vector<double> shears;
  for (const size_t i : corners_) shears.push_back(std::max(greatest[0][i], greatest[1][i]));
  return Rounding * GetWholeLoad(shears) > Worse * wholeLoad_ * durations_.GetLeast();
}

// Returns the choice of loads that is worst for the total load, by its ratio Wf / Wr to the resistance; empty if an
// earlier combination is as bad. Searches once from all loads, and once from the loads on a single span: these cause a
// high shear for so little load.
Choice GlulamPatterns::FindWorstWholeLoad(const PatternFamily& family) const {
  Choice choice(family.loads.size(), 1), ofOneSpan(family.loads.size());
  double demand = 0;
  for (int span = 0; span < input_.beam.spanCount; ++span) {
    Choice some;
    for (const OptionalLoad& load : family.loads) some.push_back(arrangement_.cases[load.loadCase].spans == 1u << span);
    const CombinedForces forces = forces_.List(family, some);
    const double alone = GetWholeLoad(TakeCorners(forces.AddUp(stations_))) / durations_.Get(GetTotal(forces));
    if (alone > demand) demand = alone, ofOneSpan = some;
  }
  demand = Worsen(family, choice);
  if (const double other = Worsen(family, ofOneSpan); other > demand) demand = other, choice = ofOneSpan;
  return demand > Worse * wholeLoad_ ? choice : Choice();
}

// The size factor of glulam, except for a constant factor. Adds up the moments load by load.
class GlulamPatterns::BentSize : public SizeFactor {
 public:
  BentSize(const GlulamPatterns& search, const PatternFamily& family, const CombinedForces& always,
           const MomentRange& range, const std::vector<size_t>& order)
      : search_(search),
        span_(range.span),
        stations_(search.stations_),
        rows_(order.size() + 1),
        acts_(order.size()),
        always_(always.AddUp(2 * stations_)),
        loads_(order.size()),
        sums_(std::make_unique_for_overwrite<double[]>(stations_ * rows_.size())),
        rest_(std::make_unique_for_overwrite<double[]>(stations_ * rows_.size())) {
    for (double& force : always_) force *= range.way;
    std::copy(always_.begin() + stations_, always_.end(), &sums_[0]);
    std::fill_n(&rest_[order.size() * stations_], stations_, 0);
    for (size_t i = order.size(); i-- > 0;) {
      const auto& [loadCase, part, factors] = family.loads[order[i]];
      const float factor = factors.factored;
      loads_[i] = {range.way * part * factor, search.forces_.GetEffects(loadCase).data()};
      const double *moments = loads_[i].effects + stations_, *before = &rest_[(i + 1) * stations_];
      double* rest = &rest_[i * stations_];
      for (size_t at = 0; at < stations_; ++at) rest[at] = before[at] + std::max(loads_[i].factor * moments[at], 0.0);
    }
  }

  void Add(size_t decided) override {
    const auto& [factor, effects] = loads_[decided];
    const double *before = &sums_[rows_[decided] * stations_], *moments = effects + stations_;
    double* sum = &sums_[(decided + 1) * stations_];
    for (size_t i = 0; i < stations_; ++i) sum[i] = before[i] + factor * moments[i];
  }
  void Decide(size_t decided, bool acts) override {
    acts_[decided] = acts;
    rows_[decided + 1] = acts ? decided + 1 : rows_[decided];
  }
  double Limit(size_t decided) const override {
    const double *sum = &sums_[rows_[decided] * stations_], *rest = &rest_[decided * stations_];
    return GetFactor([&](int i) { return sum[i] + rest[i]; }, [](int) { return 0; });
  }
  double Get() const override {
    std::vector<double> shears(always_.begin(), always_.begin() + stations_);
    for (size_t load = 0; load < acts_.size(); ++load)
      for (size_t i = 0; acts_[load] != 0 && i < stations_; ++i)
        shears[i] += loads_[load].factor * loads_[load].effects[i];
    const double* moments = &sums_[rows_.back() * stations_];
    return GetFactor([&](int i) { return moments[i]; }, [&](int i) { return shears[i]; });
  }

  // Set this to the station that is checked: the size factor depends on the length around it
  // in which the moments have the same sign.
  int station = 0;

 private:
  template <class GetMoment, class GetShear>
  double GetFactor(GetMoment&& getMoment, GetShear&& getShear) const {
    return std::pow(search_.GetBentLength(span_, station, getMoment, getShear), SizeExponent);
  }

  const GlulamPatterns& search_;
  const size_t span_, stations_;
  // `rows_[n]`: the row of `sums_` that holds the moments after n loads have been decided. If the last of them
  // doesn't act, this is the same row as before.
  std::vector<size_t> rows_;
  // For each load, in the order in which `WorstChoice` decides about them: whether it acts.
  Choice acts_;
  std::vector<double> always_;  // shears at all stations by the loads that always act, followed by the moments
  struct Load {
    double factor = 0;
    const double* effects = nullptr;  // shears at all stations, followed by the moments
  };
  std::vector<Load> loads_;         // those that may be absent
  std::unique_ptr<double[]> sums_;  // moments at all stations by the loads that act so far; see `rows_`
  // The most that the undecided loads can add to the moment at each station. There is a row for each
  // number of loads that are decided already.
  std::unique_ptr<double[]> rest_;
};

// True if some choice of these loads may exceed `enough` at `range`. `greatest`: the greatest forces by `AddUpMost`.
bool GlulamPatterns::MayMomentGovern(const MomentRange& range, const CombinedForces& always,
                                     const std::vector<OptionalType>& loads, const std::vector<double>& greatest,
                                     double enough) const {
  const auto getMoment = [&](int station) { return greatest[stations_ + station] + NoForce; };
  for (int station = range.from; station < range.end; ++station) {
    if (getMoment(station) * longestFactor_ <= enough * durations_.GetLeast()) continue;
    const double limit =
        Rounding * forces_.LimitDemand(always[stations_ + station], loads, stations_ + station, range.way);
    if (limit * longestFactor_ <= enough) continue;
    const double length = GetBentLength(range.span, station, getMoment, [](int) { return 0; });
    if (limit * std::pow(length, SizeExponent) > enough) return true;
  }
  return false;
}

void GlulamPatterns::Search(const PatternFamily& family, const std::function<void(const Choice&)>& take) {
  const CombinedForces always = forces_.ListAlways(family);
  const std::vector<OptionalType> loads = forces_.ListOptionalTypes(family);
  const BothWays<double> greatest = forces_.AddUpMost(always, loads);
  if (MayWholeLoadGovern(greatest))
    if (const Choice worst = FindWorstWholeLoad(family); !worst.empty()) take(worst);
  for (size_t i = 0; i < moments_.size(); ++i) {
    const double enough = Worse * bending_[i];
    if (!MayMomentGovern(moments_[i], always, loads, greatest[moments_[i].way < 0], enough)) continue;
    if (const Choice worst = FindWorstBending(family, always, moments_[i], enough); !worst.empty()) take(worst);
  }
}

// Returns the effects of loads on the bending at `range`, each increased by a share of the greatest moment that the
// load causes nearby. This moment changes the length between points of zero moment, and with it the size factor.
Effects GlulamPatterns::AddEffectOnLength(const PatternFamily& family, const MomentRange& range, Effects loads) const {
  const std::vector<int>& first = arrangement_.results.firstStation;
  for (size_t i = 0; i < loads.size(); ++i) {
    double most = 0;
    for (int at = first[range.span - (range.way < 0)]; at < first[range.span + 1]; ++at)
      most = std::max(most, std::abs(forces_.GetEffects(family.loads[i].loadCase)[stations_ + at]));
    loads[i].factored = std::abs(loads[i].factored) + SizeExponent * most;
  }
  return loads;
}

// Returns the choice of loads that governs for bending at the stations of `range`; empty if no choice exceeds `enough`.
Choice GlulamPatterns::FindWorstBending(const PatternFamily& family, const CombinedForces& always,
                                        const MomentRange& range, double enough) const {
  struct Place {
    int station = 0;
    Effect always;
    Effects loads;
    double limit = 0;
  };
  std::vector<Place> places;
  for (int station = range.from; station < range.end; ++station) {
    Place place{station, always[stations_ + station] * range.way,
                forces_.GetEffects(family, stations_ + station, range.way)};
    FreeLoads all;
    for (const Effect& load : place.loads) all.Add(load);
    place.limit = all.LimitDemand(place.always, durations_);
    if (place.limit * longestFactor_ > enough) places.push_back(std::move(place));
  }
  if (places.empty()) return {};
  std::ranges::sort(places, std::greater(), &Place::limit);
  const std::vector<size_t> order = SortByEffect(AddEffectOnLength(family, range, places.front().loads));
  BentSize size(*this, family, always, range, order);
  WorstChoice worst(
      durations_, [&](const Choice& choice) { return forces_.HasAllTypes(family, choice); }, size);
  worst.demand = enough;
  for (const Place& place : places) {
    size.station = place.station;
    if (place.limit * size.Limit(0) > worst.demand) worst.Find(place.always, place.loads, order);
  }
  return worst.choice;
}
