#include "analysis/DurationPatterns.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <set>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/CombinationResults.h"
#include "analysis/LoadTerms.h"
#include "analysis/TypeSums.h"
#include "analysis/WorstChoice.h"

namespace {
// A choice of loads is only added if its demand is greater than all before by this factor. With a smaller factor, each
// member gets more combinations, and its design takes longer. The greatest demand may be missed by up to 0.2 %, so a
// larger factor would let members pass that are too weak.
constexpr double Worse = 1.002;
constexpr double LeastShareOfShear = 0.6;  // shears below this share of the greatest one in the span can't govern
constexpr double SizeExponent = 0.1;       // exponent of the length in KZbg, O86 7.5.6.5
// Every ninth place is in the sample that finds the governing combinations. A smaller sample misses more of them, so
// that all combinations have to be added up at all places. A larger one takes longer itself.
constexpr size_t SampleStep = 9;
constexpr size_t FewLoads = 24;  // up to this many loads, the search also changes two of them at the same time

// A load that may be absent: its load case, the part of it that is then missing, and the factors on its effects.
struct Item {
  size_t loads = 0;
  double part = 1;
  Effect factors{};
};

// Combinations that differ only in the spans on which their loads act.
struct Family {
  Combination whole;             // the combination with loads on all spans
  std::vector<double> always{};  // for each load case: the part that always acts, such as half of the snow
  std::vector<Item> items{};
  // Load types of which at least one load has to act: otherwise this is another combination.
  std::vector<int> types{};
};

// The loads of one combination, from which forces are added up. Most places only need the factored force, but some also
// need its parts by load duration.
struct Forces {
  struct Loads {
    Effect factors;
    const TypeSum* sum = nullptr;
  };
  std::vector<Loads> loads{};  // the own weight of the member, followed by all others by type

  // Returns the factored forces at the first places of the list.
  std::vector<double> AddUp(size_t places) const {
    std::vector<double> factored(places);
    for (const auto& [factors, sum] : loads) AddTimes(factored, sum->effects, factors.factored);
    return factored;
  }
  Effect operator[](size_t place) const {
    Effect all;
    for (const auto& [factors, sum] : loads) all = all + factors * sum->effects[place];
    return all;
  }
  // Returns the total load on the member; only for glulam.
  Effect GetTotal() const {
    Effect total;
    for (const auto& [factors, sum] : loads) total = total + factors * sum->total;
    return total;
  }
};

// A range of places whose greatest demands are compared: the shears or moments of a span, or a single reaction.
struct Stretch {
  size_t from = 0, end = 0;
  double leastShare = 1;  // demands below this share of the greatest one in the range can't govern
};

// Stations of one span that are searched for the governing moment of one sign: all stations for positive moments, and
// only the first one, over the support, for the negative moment.
struct Bend {
  size_t span = 0;
  int from = 0, end = 0;
  int way = 1;  // 1 or -1, for positive or negative moments
};

// A place and a sign of the force there. A choice of loads has to exceed the demand `enough` to be added.
struct OpenPlace {
  size_t place = 0;
  bool negative = false;
  double enough = 0;
};

// The loads that may be absent, by load type: the factors on their effects, and the sums of these effects.
struct FreeType {
  Effect factors;
  const SignedSums* sums = nullptr;
};

// Values at each place: first for forces in the positive direction, then for those in the negative one.
template <class Value>
using BothWays = std::array<std::vector<Value>, 2>;

// The greatest demands of the combinations so far.
struct Demands {
  BothWays<double> atPlace;
  BothWays<size_t> causes;    // the combinations that cause these demands
  BothWays<double> greatest;  // the greatest of these demands in each `Stretch`
  double wholeLoad = 0;
  std::vector<double> bending{};  // greatest demand for each `Bend`, with the size factor of glulam
};

bool AreOfOneFamily(const Combination& one, const Combination& other) {
  return one.factors == other.factors && one.serviceFactors == other.serviceFactors &&
         one.principalLoad == other.principalLoad && one.noDeflection == other.noDeflection;
}

// True if the families have the same loads, but different factors on the dead load.
bool DifferInDeadLoad(const Family& one, const Family& other) {
  Combination::TypeFactors factors = one.whole.factors;
  factors[0] = other.whole.factors[0];
  return one.whole.factors != other.whole.factors && factors == other.whole.factors &&
         one.whole.principalLoad == other.whole.principalLoad;
}

// The search leaves out the own weight alone, and all combinations for a fire.
bool IsSearched(const Combination& combination) {
  return !combination.isSelfWeight && !combination.flags.isFire;
}

// True if the load duration factor KD isn't the same for the whole combination: it then depends on the part of
// long-term loads in the force at each place.
bool HasOpenDuration(const Combination& combination) {
  return std::abs(combination.durationFactor - 1) < NoForce;
}

Effect GetShares(const Combination& combination, int loadType) {
  const TermShares terms = GetTermShares(SlotOfType(loadType), combination.principalLoad);
  return {combination.factors[loadType], terms.standard, terms.lasting};
}

std::array<std::string*, 4> ListNames(Combination& combination) {
  return {&combination.name, &combination.serviceName, &combination.nameWithoutImportance,
          &combination.serviceNameWithoutImportance};
}

double RaiseToFifth(double value) {
  return std::abs(value * value * value * value * value);
}

// Returns the combination with loads on all spans.
Combination TakeWhole(Combination combination) {
  const auto cut = [](std::string& name, const std::string& end) {
    if (name.ends_with(end)) name.resize(name.size() - end.size());
  };
  for (std::string* name : ListNames(combination)) cut(*name, InParentheses(combination.patternText));
  cut(combination.loadTypes, " (" + combination.patternText + ")");
  combination.patternText.clear();
  combination.pattern = AllSpans;
  return combination;
}

class DurationSearch {
 public:
  DurationSearch(const AnalysisInput& input, const Arrangement& arrangement, std::vector<Combination>& combinations)
      : input_(input),
        arrangement_(arrangement),
        combinations_(combinations),
        sums_(arrangement),
        durations_{input.settings.durationFactors[0], input.settings.durationFactors[1]} {}
  void Run();

 private:
  class BentSize;

  Family MakeFamily(const Combination& combination) const;
  std::vector<Family> ListFamilies() const;
  void ListPlaces();
  std::vector<double> ListOwnWeights() const;
  std::vector<double> GetParts(const Combination& combination) const;
  std::vector<double> GetParts(const Family& family, const Choice& choice) const;
  Forces ListForces(const Combination& combination, const std::vector<double>& parts, TypeSums& sums) const;
  Forces ListForces(const Family& family, const Choice& choice) {
    return ListForces(family.whole, GetParts(family, choice), sums_);
  }
  const Forces& GetForces(size_t index);
  void SetOwnWeight(double weight);
  void Describe(TypeSum& loads) const;
  double GetTotal(const std::vector<double>& shears) const;
  double AddUpPowers(const std::vector<double>& shears) const;
  double GetWholeLoad(const std::vector<double>& shears) const;
  template <class GetMoment, class GetShear>
  double GetBentLength(size_t span, int station, GetMoment&& getMoment, GetShear&& getShear) const;
  double GetBendingDemand(const Combination& combination, const Forces& forces, const std::vector<double>& factored,
                          const Bend& bend) const;
  bool HasAllTypes(const Family& family, const Choice& choice) const;
  void CoverPlaces(size_t index, const Forces& forces, size_t step = 1, bool everywhere = false);
  void CoverGlulam(size_t index);
  void Cover(size_t index, bool everywhere = false);
  std::set<size_t> ListGoverning() const;
  void ForgetDemands();
  double Worsen(const Family& family, Choice& choice, size_t fewLoads = FewLoads);
  std::vector<FreeType> ListFreeTypes(const Family& family);
  BothWays<double> AddUpMost(const Forces& always, const std::vector<FreeType>& loads) const;
  double LimitDemand(const Effect& always, const std::vector<FreeType>& loads, size_t place, int way) const;
  BothWays<double> ListEnough() const;
  std::vector<OpenPlace> ListOpenPlaces(const Forces& always, const std::vector<FreeType>& loads,
                                        const BothWays<double>& greatest, const BothWays<double>& enough,
                                        const BothWays<double>* covered = nullptr) const;
  bool IsCoveredBy(const std::set<size_t>& combinations, const std::vector<Family>& families);
  void SearchPlaces(const Family& family);
  void SearchWholeLoad(const Family& family);
  Effects GetEffects(const Family& family, size_t place, int way) const;
  void SearchBending(const Family& family);
  bool MayGovern(const Bend& bend, const Forces& always, const std::vector<FreeType>& loads,
                 const std::vector<double>& greatest, double enough) const;
  Effects AddEffectOnLength(const Family& family, const Bend& bend, Effects loads) const;
  Choice FindWorstBending(const Family& family, const Forces& always, const Bend& bend, double enough) const;
  void Take(const Family& family, const Choice& choice);
  std::string DescribeSpans(const Family& family, const Choice& choice) const;

  const AnalysisInput& input_;
  const Arrangement& arrangement_;
  std::vector<Combination>& combinations_;
  TypeSums sums_;
  std::vector<Forces> forces_;  // those of each combination; see `GetForces`
  std::vector<Stretch> stretches_;
  std::vector<Bend> bends_;  // only for glulam beams over several spans: where to search for the worst moment
  const DurationFactors durations_;
  // Length from each station to the next one; 0 from the last station of a span to the first one of the next span.
  std::vector<double> lengths_;
  std::vector<double> totals_;  // total load on the member, by load case
  double longestFactor_ = 0;    // `SizeExponent` applied to the length of the member
  double ownWeight_ = 0;
  // True if some choice of loads may cause a greater force / KD at some place than all combinations so far.
  bool searchesPlaces_ = true;
  Demands known_;
};

Family DurationSearch::MakeFamily(const Combination& combination) const {
  Family family{.whole = TakeWhole(combination)};
  std::array<bool, LoadTypeCount> stays{}, mayGo{};
  for (size_t i = 0; i < arrangement_.cases.size(); ++i) {
    const CaseLoads& loads = arrangement_.cases[i];
    const bool acts = family.whole.factors[loads.loadType] != 0 && GetActingPart(loads, family.whole, {}) != 0;
    family.always.push_back(acts ? 1 : 0);
    if (!acts) continue;
    const bool mayBeAbsent = loads.spans != AllSpans || loads.variable.place;
    const bool leavesHalf =
        loads.variable.place ? loads.variable.leavesHalf : loads.loadType == static_cast<int>(WMemberLoadType::Snow);
    (mayBeAbsent && !leavesHalf ? mayGo : stays)[loads.loadType] = true;
    if (!mayBeAbsent) continue;
    family.always.back() = leavesHalf ? 0.5 : 0;
    family.items.push_back({i, 1 - family.always.back(), GetShares(family.whole, loads.loadType)});
  }
  for (int type = 0; type < LoadTypeCount; ++type)
    if (mayGo[type] && !stays[type]) family.types.push_back(type);
  return family;
}

std::vector<Family> DurationSearch::ListFamilies() const {
  std::vector<Family> families;
  for (const Combination& combination : combinations_) {
    const auto isKnown = [&](const Family& known) { return AreOfOneFamily(known.whole, combination); };
    if (!IsSearched(combination) || !HasOpenDuration(combination)) continue;
    if (std::ranges::none_of(families, isKnown)) families.push_back(MakeFamily(combination));
  }
  // There is no choice either if each of the loads has to act.
  std::erase_if(families, [](const Family& family) { return family.items.size() == family.types.size(); });
  return families;
}

void DurationSearch::ListPlaces() {
  const LoadArrangement& all = arrangement_.results;
  const size_t stations = all.station.size();
  const auto addSpans = [&](size_t first, double leastShare) {
    for (size_t span = 0; span + 1 < all.firstStation.size(); ++span)
      stretches_.push_back({first + all.firstStation[span], first + all.firstStation[span + 1], leastShare});
  };
  addSpans(0, LeastShareOfShear);
  addSpans(stations, 1);
  for (size_t span = 0; input_.checksWholeLoad && input_.beam.spanCount > 1 && span + 1 < all.firstStation.size();
       ++span) {
    const int start = all.firstStation[span];
    bends_.push_back({span, start, all.firstStation[span + 1], 1});
    if (span > 0) bends_.push_back({span, start, start + 1, -1});
  }
  double length = 0;
  for (size_t span = 1; span < all.firstStation.size(); ++span) length += all.station[all.firstStation[span] - 1];
  longestFactor_ = std::pow(length, SizeExponent);
  for (const LoadCase& loads : all.cases) totals_.push_back(GetTotal(loads.shear));
  for (size_t i = 1; i < stations; ++i) lengths_.push_back(std::max(all.station[i] - all.station[i - 1], 0.0));
  for (size_t place = 2 * stations; place < sums_.GetPlaceCount(); ++place) stretches_.push_back({place, place + 1});
}

// Returns the own weight per length. If the section isn't known yet, returns several
// possible weights, as shares of the dead load.
std::vector<double> DurationSearch::ListOwnWeights() const {
  if (input_.selfWeight == 0) return {0};
  if (input_.sectionWeight > 0) return {input_.sectionWeight};
  double dead = 0, unit = 0;
  for (size_t i = 0; i < arrangement_.cases.size(); ++i) {
    const std::vector<double>& reaction = arrangement_.results.cases[i].reaction;
    const double sum = std::accumulate(reaction.begin(), reaction.end(), 0.0);
    if (arrangement_.cases[i].selfWeight)
      unit += sum;
    else if (arrangement_.cases[i].loadType == static_cast<int>(WMemberLoadType::Dead))
      dead += sum;
  }
  if (unit <= 0 || dead <= 0) return {0};
  return {0, 0.1 * dead / unit, 0.3 * dead / unit};
}

std::vector<double> DurationSearch::GetParts(const Combination& combination) const {
  if (!combination.parts.empty()) return combination.parts;
  std::vector<double> parts;
  parts.reserve(arrangement_.cases.size());
  for (const CaseLoads& loads : arrangement_.cases) {
    const bool acts = combination.factors[loads.loadType] != 0;
    parts.push_back(acts ? GetActingPart(loads, combination, combination.chosen) : 0);
  }
  return parts;
}

std::vector<double> DurationSearch::GetParts(const Family& family, const Choice& choice) const {
  std::vector<double> parts = family.always;
  for (size_t i = 0; i < choice.size(); ++i)
    if (choice[i] != 0) parts[family.items[i].loads] += family.items[i].part;
  return parts;
}

// `parts`: the part of each load that acts.
Forces DurationSearch::ListForces(const Combination& combination, const std::vector<double>& parts,
                                  TypeSums& sums) const {
  Forces forces;
  forces.loads.reserve(LoadTypeCount + 1);
  const auto add = [&](const Effect& factors, TypeSum& sum) {
    if (input_.checksWholeLoad && sum.wholeLoad == 0 && &sums == &sums_) Describe(sum);
    forces.loads.push_back({factors, &sum});
  };
  add(GetShares(combination, 0) * ownWeight_, sums.GetOwnWeight());
  for (int type = 0; type < LoadTypeCount; ++type)
    if (combination.factors[type] != 0 && sums.HasLoads(type)) add(GetShares(combination, type), sums.Get(type, parts));
  return forces;
}

void DurationSearch::SetOwnWeight(double weight) {
  ownWeight_ = weight;
  for (size_t i = 0; i < forces_.size(); ++i)
    if (!forces_[i].loads.empty()) forces_[i].loads.front().factors = GetShares(combinations_[i], 0) * weight;
}

// Returns the forces under a combination. They are listed when they are first needed.
const Forces& DurationSearch::GetForces(size_t index) {
  const Combination& combination = combinations_[index];
  forces_.resize(combinations_.size());
  if (forces_[index].loads.empty()) forces_[index] = ListForces(combination, GetParts(combination), sums_);
  return forces_[index];
}

// Fills in what glulam beams need.
void DurationSearch::Describe(TypeSum& loads) const {
  const size_t moments = arrangement_.results.station.size();
  loads.total = GetTotal(loads.effects);
  loads.wholeLoad = GetWholeLoad(loads.effects);
  loads.bending.assign(bends_.size(), 0);
  for (size_t i = 0; i < bends_.size(); ++i)
    for (int station = bends_[i].from; station < bends_[i].end; ++station)
      loads.bending[i] = std::max(loads.bending[i], loads.effects[moments + station] * bends_[i].way);
}

// Returns the total load on the member, from the shears that it causes.
double DurationSearch::GetTotal(const std::vector<double>& shears) const {
  const std::vector<int>& first = arrangement_.results.firstStation;
  double total = 0;
  for (size_t span = 0; span + 1 < first.size(); ++span) total += shears[first[span]] - shears[first[span + 1] - 1];
  return total;
}

// Returns the fifth power of `GetWholeLoad`.
double DurationSearch::AddUpPowers(const std::vector<double>& shears) const {
  double powers = 0;
  for (size_t i = 0; i < lengths_.size(); ++i) {
    const double from = shears[i], to = shears[i + 1];
    powers += (RaiseToFifth(from) + 4 * RaiseToFifth((from + to) / 2) + RaiseToFifth(to)) * lengths_[i];
  }
  return powers;
}

// Returns the total load of a glulam beam in relation to its resistance (Wf / Wr), except for a constant factor and KD.
// O86 7.5.7.6 finds it from the fifth powers of the shears along the member.
double DurationSearch::GetWholeLoad(const std::vector<double>& shears) const {
  return std::pow(AddUpPowers(shears), 0.2);
}

// Returns the length of the region around a station in which the moments have the same sign. It may include supports.
// `getMoment` and `getShear`: return the forces at a station; moments are positive in this region.
template <class GetMoment, class GetShear>
double DurationSearch::GetBentLength(size_t span, int station, GetMoment&& getMoment, GetShear&& getShear) const {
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

// Returns the greatest M / Mr at the stations of `bend`, except for a constant factor. The size factor of glulam
// decreases with the length between points of zero moment: O86 7.5.6.5. `factored`: the factored forces at all
// stations.
double DurationSearch::GetBendingDemand(const Combination& combination, const Forces& forces,
                                        const std::vector<double>& factored, const Bend& bend) const {
  const size_t moments = arrangement_.results.station.size();
  const double least = HasOpenDuration(combination) ? durations_.permanent : combination.durationFactor;
  double most = 0;
  int worst = bend.from;
  for (int station = bend.from; station < bend.end; ++station) {
    const double moment = factored[moments + station] * bend.way;
    if (moment <= NoForce || moment <= most * least) continue;
    const Effect at = forces[moments + station] * bend.way;
    const double demand = HasOpenDuration(combination) ? durations_.GetDemand(at) : at.factored / least;
    if (demand > most) most = demand, worst = station;
  }
  if (most == 0) return 0;
  const auto getShear = [&](int station) { return bend.way * factored[station]; };
  const auto getMoment = [&](int station) { return bend.way * factored[moments + station]; };
  return most * std::pow(GetBentLength(bend.span, worst, getMoment, getShear), SizeExponent);
}

bool DurationSearch::HasAllTypes(const Family& family, const Choice& choice) const {
  return std::ranges::all_of(family.types, [&](int type) {
    for (size_t i = 0; i < choice.size(); ++i)
      if (choice[i] != 0 && arrangement_.cases[family.items[i].loads].loadType == type) return true;
    return false;
  });
}

// Returns the effects of the loads that may be absent. `way`: 1 or -1, for the positive or the negative force.
Effects DurationSearch::GetEffects(const Family& family, size_t place, int way) const {
  Effects effects;
  effects.reserve(family.items.size());
  for (const auto& [loads, part, factors] : family.items)
    effects.push_back(factors * (way * part * sums_.GetEffects(loads)[place]));
  return effects;
}

// Raises the known demands at each place to those of a combination. `step`: 1 if `forces` has all places, or more for a
// sample of them. `everywhere`: also where the demand is too small to govern.
void DurationSearch::CoverPlaces(size_t index, const Forces& forces, size_t step, bool everywhere) {
  const Combination& combination = combinations_[index];
  const bool open = HasOpenDuration(combination);
  const std::vector<double> all = forces.AddUp(forces.loads.front().sum->effects.size());
  double* const known[] = {known_.atPlace[0].data(), known_.atPlace[1].data()};
  size_t i = 0, place = 0;
  for (size_t stretch = 0; stretch < stretches_.size(); ++stretch) {
    const double share = everywhere ? 0 : stretches_[stretch].leastShare;
    double most[] = {known_.greatest[0][stretch], known_.greatest[1][stretch]};
    for (const size_t end = stretches_[stretch].end; place < end; ++i, place += step) {
      const bool negative = all[i] < 0;
      const double factored = std::abs(all[i]);
      if (factored <= durations_.permanent * std::max(known[negative][place], share * most[negative])) continue;
      const double demand =
          open ? durations_.GetDemand(forces[i] * (negative ? -1 : 1)) : factored / combination.durationFactor;
      if (demand <= known[negative][place]) continue;
      known[negative][place] = demand;
      known_.causes[negative][place] = index;
      most[negative] = std::max(most[negative], demand);
    }
    for (const bool negative : {false, true}) known_.greatest[negative][stretch] = most[negative];
  }
}

// Raises the known demands on a glulam beam to those of a combination. Most combinations cause less than others. To
// rule them out, it is enough to add up the greatest effects of each load type, even if they occur at different places.
void DurationSearch::CoverGlulam(size_t index) {
  constexpr double rounding = 1.000001;
  const Combination& combination = combinations_[index];
  const Forces& forces = GetForces(index);
  const size_t stations = arrangement_.results.station.size();
  std::vector<double> factored;
  const auto addUp = [&] {
    if (factored.empty()) factored = forces.AddUp(2 * stations);
  };
  const bool open = HasOpenDuration(combination);
  const double duration = open ? durations_.Get(forces.GetTotal()) : combination.durationFactor;
  double wholeLoad = 0;
  for (const auto& [factors, sum] : forces.loads) wholeLoad += factors.factored * sum->wholeLoad;
  if (rounding * wholeLoad > known_.wholeLoad * duration) {
    addUp();
    known_.wholeLoad = std::max(known_.wholeLoad, GetWholeLoad(factored) / duration);
  }
  const double leastDuration = open ? durations_.GetLeast() : combination.durationFactor;
  for (size_t i = 0; i < bends_.size(); ++i) {
    double moment = 0;
    for (const auto& [factors, sum] : forces.loads) moment += factors.factored * sum->bending[i];
    if (rounding * moment * longestFactor_ <= known_.bending[i] * leastDuration) continue;
    addUp();
    known_.bending[i] = std::max(known_.bending[i], GetBendingDemand(combination, forces, factored, bends_[i]));
  }
}

// Raises all known demands that the search needs to those of a combination.
void DurationSearch::Cover(size_t index, bool everywhere) {
  if (!IsSearched(combinations_[index])) return;
  if (searchesPlaces_) CoverPlaces(index, GetForces(index), 1, everywhere);
  if (input_.checksWholeLoad) CoverGlulam(index);
}

void DurationSearch::ForgetDemands() {
  known_ = {};
  for (const bool negative : {false, true}) {
    known_.atPlace[negative].resize(sums_.GetPlaceCount());
    known_.causes[negative].resize(sums_.GetPlaceCount());
    known_.greatest[negative].resize(stretches_.size());
  }
  known_.bending.resize(bends_.size());
}

// Returns the combinations that cause the greatest demands.
std::set<size_t> DurationSearch::ListGoverning() const {
  std::set<size_t> governing;
  for (const std::vector<size_t>& causes : known_.causes) governing.insert(causes.begin(), causes.end());
  return governing;
}

// True if no choice of loads can cause a greater force / KD at any place than these combinations.
bool DurationSearch::IsCoveredBy(const std::set<size_t>& combinations, const std::vector<Family>& families) {
  ForgetDemands();
  for (const size_t i : combinations)
    if (IsSearched(combinations_[i])) CoverPlaces(i, GetForces(i));
  const BothWays<double> enough = ListEnough();
  std::vector<BothWays<double>> greatest;  // by family
  for (const Family& family : families) {
    const Forces always = ListForces(family.whole, family.always, sums_);
    const std::vector<FreeType> loads = ListFreeTypes(family);
    greatest.push_back(AddUpMost(always, loads));
    const BothWays<double>* covered = nullptr;
    for (size_t i = 0; i + 1 < greatest.size(); ++i)
      if (DifferInDeadLoad(families[i], family)) covered = &greatest[i];
    if (!ListOpenPlaces(always, loads, greatest.back(), enough, covered).empty()) return false;
  }
  return true;
}

// Adds or removes one or two loads at a time, for as long as this increases the total load of a glulam beam in relation
// to its resistance. Returns this ratio, except for a constant factor.
double DurationSearch::Worsen(const Family& family, Choice& choice, size_t fewLoads) {
  constexpr double rounding = 1.000001;
  const size_t count = choice.size(), stations = arrangement_.results.station.size();
  while (true) {
    const Forces forces = ListForces(family, choice);
    const std::vector<double> all = forces.AddUp(stations);
    const Effect total = forces.GetTotal();
    double most = HasAllTypes(family, choice) ? GetWholeLoad(all) / durations_.Get(total) : 0;
    size_t first = count, second = count;
    std::vector<double> shears;
    const auto attempt = [&](size_t i, size_t j) {
      // Adds only the loads that change. To add up all of them again would take several times as long.
      shears = all;
      Effect changedTotal = total;
      const auto change = [&](size_t load) {
        const auto& [loads, part, factors] = family.items[load];
        const Effect added = factors * (choice[load] != 0 ? -part : part);
        const std::vector<double>& effects = sums_.GetEffects(loads);
        AddTimes(shears, effects, added.factored);
        changedTotal = changedTotal + added * totals_[loads];
        choice[load] = !choice[load];
      };
      change(i);
      if (j != i) change(j);
      const double powers = AddUpPowers(shears), duration = durations_.Get(changedTotal);
      if (powers > RaiseToFifth(most * rounding * duration) && HasAllTypes(family, choice))
        most = std::pow(powers, 0.2) / duration, first = i, second = j;
      choice[i] = !choice[i];
      if (j != i) choice[j] = !choice[j];
    };
    for (size_t i = 0; i < count; ++i) attempt(i, i);
    for (size_t i = 0; first == count && count <= fewLoads && i < count; ++i)
      for (size_t j = i + 1; j < count; ++j) attempt(i, j);
    if (first == count) return most;
    choice[first] = !choice[first];
    if (second != first) choice[second] = !choice[second];
  }
}

// Returns the loads that may be absent, by load type.
std::vector<FreeType> DurationSearch::ListFreeTypes(const Family& family) {
  std::vector<double> parts(arrangement_.cases.size());
  for (const Item& item : family.items) parts[item.loads] = item.part;
  std::vector<FreeType> types;
  for (int type = 0; type < LoadTypeCount; ++type) {
    const auto isOfType = [&](const Item& item) { return arrangement_.cases[item.loads].loadType == type; };
    if (const auto item = std::ranges::find_if(family.items, isOfType); item != family.items.end())
      types.push_back({item->factors, &sums_.GetSigned(type, parts)});
  }
  return types;
}

// Returns an upper limit of force / KD at a place, for any choice of these loads.
double DurationSearch::LimitDemand(const Effect& always, const std::vector<FreeType>& loads, size_t place,
                                   int way) const {
  FreeLoads all;
  for (const auto& [factors, sums] : loads) {
    all.Add(factors * (way * sums->positive[place]));
    all.Add(factors * (way * sums->negative[place]));
  }
  return all.LimitDemand(always * way, durations_);
}

// Returns the greatest factored force at each place for any choice of these loads: first in the positive direction,
// then in the negative one.
BothWays<double> DurationSearch::AddUpMost(const Forces& always, const std::vector<FreeType>& loads) const {
  BothWays<double> most{always.AddUp(sums_.GetPlaceCount())};
  most[1] = most[0];
  for (double& force : most[1]) force = -force;
  for (const auto& [factors, sums] : loads)
    AddTimes(most[0], sums->positive, factors.factored), AddTimes(most[1], sums->negative, -factors.factored);
  return most;
}

// Returns the demand that a choice of loads has to exceed at each place.
BothWays<double> DurationSearch::ListEnough() const {
  BothWays<double> enough = known_.atPlace;
  for (const bool negative : {false, true})
    for (size_t i = 0; i < stretches_.size(); ++i)
      for (size_t place = stretches_[i].from; place < stretches_[i].end; ++place)
        enough[negative][place] =
            Worse * std::max(enough[negative][place], stretches_[i].leastShare * known_.greatest[negative][i]);
  return enough;
}

// Returns the places where some choice of the loads may cause a greater demand than `enough`. `greatest`: the greatest
// forces by `AddUpMost`. `covered`: the greatest forces in a family that has no such places, and whose loads only have
// another factor on the dead load. Smaller forces can't govern then.
std::vector<OpenPlace> DurationSearch::ListOpenPlaces(const Forces& always, const std::vector<FreeType>& loads,
                                                      const BothWays<double>& greatest, const BothWays<double>& enough,
                                                      const BothWays<double>* covered) const {
  const double leastDuration = durations_.GetLeast();
  std::vector<OpenPlace> open;
  for (const auto& [from, end, leastShare] : stretches_)
    for (const bool negative : {false, true}) {
      const double *force = greatest[negative].data(), *least = enough[negative].data();
      for (size_t place = from; place < end; ++place) {
        if (force[place] <= leastDuration * least[place]) continue;
        if (covered && force[place] <= (*covered)[negative][place]) continue;
        if (LimitDemand(always[place], loads, place, negative ? -1 : 1) > least[place])
          open.push_back({place, negative, least[place]});
      }
    }
  return open;
}

void DurationSearch::SearchPlaces(const Family& family) {
  struct Found {
    size_t place = 0;
    bool negative = false;
    double demand = 0;
    Choice choice;
  };
  std::vector<Found> found;
  const Forces always = ListForces(family.whole, family.always, sums_);
  const std::vector<FreeType> loads = ListFreeTypes(family);
  SizeFactor none;
  WorstChoice worst(
      durations_, [&](const Choice& choice) { return HasAllTypes(family, choice); }, none);
  for (const auto& [place, negative, enough] : ListOpenPlaces(always, loads, AddUpMost(always, loads), ListEnough())) {
    const int way = negative ? -1 : 1;
    const Effects items = GetEffects(family, place, way);
    worst.demand = enough;
    if (worst.Find(always[place] * way, items, SortByEffect(items)))
      found.push_back({place, negative, worst.demand, worst.choice});
  }
  std::ranges::sort(found, std::greater(), &Found::demand);
  for (const Found& one : found)
    if (one.demand > Worse * known_.atPlace[one.negative][one.place]) Take(family, one.choice);
}

// Adds the choice of loads that is worst for the total load of a glulam beam, by its ratio Wf / Wr to the resistance.
// Searches once from all loads, and once from the loads on a single span: these cause a high shear for so little load.
void DurationSearch::SearchWholeLoad(const Family& family) {
  const size_t shears = arrangement_.results.station.size();
  Choice choice(family.items.size(), 1), ofOneSpan(family.items.size());
  double demand = 0;
  for (int span = 0; span < input_.beam.spanCount; ++span) {
    Choice some;
    for (const Item& item : family.items) some.push_back(arrangement_.cases[item.loads].spans == 1u << span);
    const Forces forces = ListForces(family, some);
    const double alone = GetWholeLoad(forces.AddUp(shears)) / durations_.Get(forces.GetTotal());
    if (alone > demand) demand = alone, ofOneSpan = some;
  }
  demand = Worsen(family, choice);
  if (const double other = Worsen(family, ofOneSpan, 0); other > demand) demand = other, choice = ofOneSpan;
  if (demand > Worse * known_.wholeLoad) Take(family, choice);
}

// The size factor of glulam, except for a constant factor. Adds up the moments load by load.
class DurationSearch::BentSize : public SizeFactor {
 public:
  BentSize(const DurationSearch& search, const Family& family, const Forces& always, const Bend& bend,
           const std::vector<size_t>& order)
      : search_(search),
        span_(bend.span),
        stations_(search.arrangement_.results.station.size()),
        rows_(order.size() + 1),
        acts_(order.size()),
        always_(always.AddUp(2 * stations_)),
        loads_(order.size()),
        sums_(stations_ * (order.size() + 1)),
        rest_(sums_.size()) {
    for (double& force : always_) force *= bend.way;
    std::copy(always_.begin() + stations_, always_.end(), sums_.begin());
    for (size_t i = order.size(); i-- > 0;) {
      const auto& [loads, part, factors] = family.items[order[i]];
      const float factor = factors.factored;
      loads_[i] = {bend.way * part * factor, search.sums_.GetEffects(loads).data()};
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

  const DurationSearch& search_;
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
  std::vector<Load> loads_;   // those that may be absent
  std::vector<double> sums_;  // moments at all stations by the loads that act so far; see `rows_`
  // The most that the undecided loads can add to the moment at each station. There is a row for each
  // number of loads that are decided already.
  std::vector<double> rest_;
};

// True if some choice of these loads may exceed `enough` at `bend`. `greatest`: the greatest forces by `AddUpMost`.
bool DurationSearch::MayGovern(const Bend& bend, const Forces& always, const std::vector<FreeType>& loads,
                               const std::vector<double>& greatest, double enough) const {
  constexpr double rounding = 1.000001;
  const size_t moments = arrangement_.results.station.size();
  const auto getMoment = [&](int station) { return greatest[moments + station] + NoForce; };
  for (int station = bend.from; station < bend.end; ++station) {
    if (getMoment(station) * longestFactor_ <= enough * durations_.GetLeast()) continue;
    const double limit = rounding * LimitDemand(always[moments + station], loads, moments + station, bend.way);
    if (limit * longestFactor_ <= enough) continue;
    const double length = GetBentLength(bend.span, station, getMoment, [](int) { return 0; });
    if (limit * std::pow(length, SizeExponent) > enough) return true;
  }
  return false;
}

void DurationSearch::SearchBending(const Family& family) {
  const Forces always = ListForces(family.whole, family.always, sums_);
  const std::vector<FreeType> loads = ListFreeTypes(family);
  const BothWays<double> greatest = AddUpMost(always, loads);
  for (size_t i = 0; i < bends_.size(); ++i) {
    const double enough = Worse * known_.bending[i];
    if (!MayGovern(bends_[i], always, loads, greatest[bends_[i].way < 0], enough)) continue;
    if (const Choice worst = FindWorstBending(family, always, bends_[i], enough); !worst.empty()) Take(family, worst);
  }
}

// Returns the effects of loads on the bending at `bend`, each increased by a share of the greatest moment that the load
// causes nearby. This moment changes the length between points of zero moment, and with it the size factor.
Effects DurationSearch::AddEffectOnLength(const Family& family, const Bend& bend, Effects loads) const {
  const std::vector<int>& first = arrangement_.results.firstStation;
  const int moments = static_cast<int>(arrangement_.results.station.size());
  for (size_t i = 0; i < loads.size(); ++i) {
    double most = 0;
    for (int at = first[bend.span - (bend.way < 0)]; at < first[bend.span + 1]; ++at)
      most = std::max(most, std::abs(sums_.GetEffects(family.items[i].loads)[moments + at]));
    loads[i].factored = std::abs(loads[i].factored) + SizeExponent * most;
  }
  return loads;
}

// Returns the choice of loads that governs for the bending of glulam at the stations of
// `bend`; empty if no choice exceeds `enough`.
Choice DurationSearch::FindWorstBending(const Family& family, const Forces& always, const Bend& bend,
                                        double enough) const {
  struct Place {
    int station = 0;
    Effect always;
    Effects loads;
    double limit = 0;
  };
  std::vector<Place> places;
  const size_t moments = arrangement_.results.station.size();
  for (int station = bend.from; station < bend.end; ++station) {
    Place place{station, always[moments + station] * bend.way, GetEffects(family, moments + station, bend.way)};
    FreeLoads all;
    for (const Effect& load : place.loads) all.Add(load);
    place.limit = all.LimitDemand(place.always, durations_);
    if (place.limit * longestFactor_ > enough) places.push_back(std::move(place));
  }
  if (places.empty()) return {};
  std::ranges::sort(places, std::greater(), &Place::limit);
  const std::vector<size_t> order = SortByEffect(AddEffectOnLength(family, bend, places.front().loads));
  BentSize size(*this, family, always, bend, order);
  WorstChoice worst(
      durations_, [&](const Choice& choice) { return HasAllTypes(family, choice); }, size);
  worst.demand = enough;
  for (const Place& place : places) {
    size.station = place.station;
    if (place.limit * size.Limit(0) > worst.demand) worst.Find(place.always, place.loads, order);
  }
  return worst.choice;
}

void DurationSearch::Take(const Family& family, const Choice& choice) {
  Combination& combination = combinations_.emplace_back(family.whole);
  combination.parts = GetParts(family, choice);
  combination.patternText = DescribeSpans(family, choice);
  combination.loadTypes += " (" + combination.patternText + ")";
  for (std::string* name : ListNames(combination))
    if (*name != "-") *name += InParentheses(combination.patternText);
  Cover(combinations_.size() - 1, true);
}

// Returns the loaded spans by load type, as in "L:_L S:Ss". "p": a part of the loads of that span; "s": half the snow.
std::string DurationSearch::DescribeSpans(const Family& family, const Choice& choice) const {
  constexpr std::pair<WMemberLoadType, const char*> types[] = {
      {WMemberLoadType::Live, "L"}, {WMemberLoadType::StorageLiveCanada, "Ls"}, {WMemberLoadType::Snow, "S"}};
  std::string text;
  for (const auto& [type, name] : types) {
    std::string spans;
    for (int span = 0; span < input_.beam.spanCount; ++span) {
      bool some = false, all = true;
      for (size_t i = 0; i < choice.size(); ++i) {
        const CaseLoads& loads = arrangement_.cases[family.items[i].loads];
        if (loads.loadType != static_cast<int>(type) || (loads.spans >> span & 1) == 0) continue;
        (choice[i] != 0 ? some : all) = choice[i] != 0;
      }
      const bool snow = type == WMemberLoadType::Snow;
      spans += !some ? (snow ? 's' : '_') : all ? name[0] : 'p';
    }
    if (GetShares(family.whole, static_cast<int>(type)).factored == 0) continue;
    text += (text.empty() ? "" : " ") + std::string(name) + ":" + spans;
  }
  return text;
}

void DurationSearch::Run() {
  const std::vector<Family> families = ListFamilies();
  if (families.empty()) return;
  ListPlaces();
  const std::vector<double> weights = ListOwnWeights();
  ownWeight_ = weights.front();
  // Few combinations govern. A sample of the places mostly finds all of them. If no choice of loads can exceed these
  // few, the others needn't be added up at all places. The sample leaves out loads of short duration, such as wind:
  // with the same forces, other combinations are worse.
  TypeSums sample(arrangement_, SampleStep);
  ForgetDemands();
  for (size_t i = 0; i < combinations_.size(); ++i)
    if (const Combination& combination = combinations_[i]; IsSearched(combination) && combination.durationFactor <= 1)
      CoverPlaces(i, ListForces(combination, GetParts(combination), sample), SampleStep);
  std::set<size_t> governing = ListGoverning();
  for (const double weight : weights) {
    SetOwnWeight(weight);
    searchesPlaces_ = !IsCoveredBy(governing, families);
    if (!searchesPlaces_ && !input_.checksWholeLoad) continue;
    ForgetDemands();
    for (size_t i = 0; i < combinations_.size(); ++i) Cover(i);
    for (const Family& family : families) {
      if (searchesPlaces_) SearchPlaces(family);
      if (!input_.checksWholeLoad) continue;
      SearchWholeLoad(family);
      SearchBending(family);
    }
    governing.merge(ListGoverning());
  }
}
}  // namespace

void AddPatternsByDuration(const AnalysisInput& input, const Arrangement& arrangement,
                           std::vector<Combination>& combinations) {
  if (input.options.AnalyzeForCSA()) DurationSearch(input, arrangement, combinations).Run();
}
