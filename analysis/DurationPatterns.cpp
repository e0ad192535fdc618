#include "analysis/DurationPatterns.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/LoadTerms.h"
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

// The forces at all places under one combination. Most places only need the factored force, so the parts by load
// duration are added up on demand.
class Forces {
 public:
  // `step`: 1 for all places, or more for a sample of them.
  Forces(size_t places, size_t step) : factored(places), step_(step) { added_.reserve(LoadTypeCount); }

  // `effects`: those of some loads at each place. They have to exist as long as this object.
  void Add(const Effect& factors, const std::vector<double>& effects) {
    if (factors.standard != 0 || factors.lasting != 0) added_.push_back({factors, effects.data()});
    for (size_t place = 0; place < factored.size(); place += step_)
      factored[place] += factors.factored * effects[place];
  }
  Effect operator[](size_t place) const {
    Effect sum{factored[place]};
    for (const auto& [factors, effects] : added_) {
      sum.standard += factors.standard * effects[place];
      sum.lasting += factors.lasting * effects[place];
    }
    return sum;
  }

  std::vector<double> factored;

 private:
  struct Added {
    Effect factors;
    const double* effects;
  };
  size_t step_;
  std::vector<Added> added_;
};

// The sums of the positive and of the negative effects of some loads at each place.
struct SignedSums {
  std::vector<double> positive, negative;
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

// The greatest demands of the combinations so far.
struct Demands {
  std::vector<std::array<double, 2>> atPlace;  // greatest demand by place, for each sign of the force
  std::vector<std::array<size_t, 2>> causes;   // the combinations that cause these demands
  double wholeLoad = 0;
  std::vector<double> bending{};  // greatest demand for each `Bend`, with the size factor of glulam
};

bool AreOfOneFamily(const Combination& one, const Combination& other) {
  return one.factors == other.factors && one.serviceFactors == other.serviceFactors &&
         one.principalLoad == other.principalLoad && one.noDeflection == other.noDeflection;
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
  std::vector<double> GetPartsOfType(int type, const std::vector<double>& parts) const;
  const std::vector<double>& GetSumOfType(int type, const std::vector<double>& parts);
  const SignedSums& GetSignedSums(int type, const std::vector<double>& parts);
  Forces AddUp(const Combination& combination, const std::vector<double>& parts) {
    return AddUp(combination, parts, effects_.front().size());
  }
  Forces AddUp(const Combination& combination, const std::vector<double>& parts, size_t places, size_t step = 1);
  double GetWholeLoadDemand(const Forces& forces, const Combination& combination) const;
  template <class GetMoment, class GetShear>
  double GetBentLength(size_t span, int station, GetMoment&& getMoment, GetShear&& getShear) const;
  double GetBendingDemand(const Forces& forces, const Combination& combination, const Bend& bend) const;
  bool HasAllTypes(const Family& family, const Choice& choice) const;
  void Cover(size_t index, size_t step = 1);
  std::set<size_t> ListGoverning() const;
  void ForgetDemands();
  template <class Demand>
  double Worsen(const Family& family, Choice& choice, Demand&& getDemand, size_t fewLoads = FewLoads) const;
  std::vector<OpenPlace> ListOpenPlaces(const Family& family, const Forces& always);
  bool IsCoveredBy(const std::set<size_t>& combinations, const std::vector<Family>& families);
  void SearchPlaces(const Family& family);
  void SearchWholeLoad(const Family& family);
  Effects GetEffects(const Family& family, size_t place, int way) const;
  void SearchBending(const Family& family);
  Effects AddEffectOnLength(const Family& family, const Bend& bend, Effects loads) const;
  Choice FindWorstBending(const Family& family, const Forces& always, const Bend& bend, double enough) const;
  void Take(const Family& family, const Choice& choice);
  std::string DescribeSpans(const Family& family, const Choice& choice) const;

  const AnalysisInput& input_;
  const Arrangement& arrangement_;
  std::vector<Combination>& combinations_;
  std::vector<std::vector<double>> effects_;                    // shears, moments and reactions by load case and place
  std::array<std::vector<size_t>, LoadTypeCount> casesOfType_;  // load cases by load type, without own weight
  // For each load type: the effects at all places, added up over the load cases of this type. The key is the share of
  // each case that acts, such as 0, 0.5 or 1.
  std::array<std::map<std::vector<double>, std::vector<double>>, LoadTypeCount> sumsOfType_;
  std::array<std::map<std::vector<double>, SignedSums>, LoadTypeCount> signedSumsOfType_;  // with the same keys
  std::vector<Stretch> stretches_;
  std::vector<Bend> bends_;  // only for glulam beams over several spans: where to search for the worst moment
  const DurationFactors durations_;
  double memberLength_ = 0, ownWeight_ = 0;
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
    if (combination.isSelfWeight || combination.flags.isFire || !HasOpenDuration(combination)) continue;
    if (std::ranges::none_of(families, isKnown)) families.push_back(MakeFamily(combination));
  }
  std::erase_if(families, [](const Family& family) { return family.items.empty(); });
  return families;
}

void DurationSearch::ListPlaces() {
  const LoadArrangement& all = arrangement_.results;
  for (const LoadCase& loads : all.cases) {
    std::vector<double>& effects = effects_.emplace_back(loads.shear);
    effects.insert(effects.end(), loads.moment.begin(), loads.moment.end());
    effects.insert(effects.end(), loads.reaction.begin(), loads.reaction.end());
  }
  for (size_t i = 0; i < arrangement_.cases.size(); ++i)
    if (!arrangement_.cases[i].selfWeight) casesOfType_[arrangement_.cases[i].loadType].push_back(i);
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
  for (size_t span = 1; span < all.firstStation.size(); ++span)
    memberLength_ += all.station[all.firstStation[span] - 1];
  for (size_t place = 2 * stations; place < effects_.front().size(); ++place) stretches_.push_back({place, place + 1});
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
  for (const CaseLoads& loads : arrangement_.cases)
    parts.push_back(GetActingPart(loads, combination, combination.chosen));
  return parts;
}

std::vector<double> DurationSearch::GetParts(const Family& family, const Choice& choice) const {
  std::vector<double> parts = family.always;
  for (size_t i = 0; i < choice.size(); ++i)
    if (choice[i] != 0) parts[family.items[i].loads] += family.items[i].part;
  return parts;
}

std::vector<double> DurationSearch::GetPartsOfType(int type, const std::vector<double>& parts) const {
  std::vector<double> own;
  own.reserve(casesOfType_[type].size());
  for (const size_t i : casesOfType_[type]) own.push_back(parts[i]);
  return own;
}

// Returns the sum of the effects of all loads of one type. `parts`: the part of each load that acts. Keeps each sum,
// since hundreds of combinations need the same ones.
const std::vector<double>& DurationSearch::GetSumOfType(int type, const std::vector<double>& parts) {
  const auto [found, isNew] = sumsOfType_[type].try_emplace(GetPartsOfType(type, parts));
  std::vector<double>& sum = found->second;
  if (!isNew) return sum;
  sum.resize(effects_.front().size());
  for (const size_t i : casesOfType_[type])
    for (size_t place = 0; parts[i] != 0 && place < sum.size(); ++place) sum[place] += parts[i] * effects_[i][place];
  return sum;
}

// Returns the same sums, but keeps positive and negative effects apart.
const SignedSums& DurationSearch::GetSignedSums(int type, const std::vector<double>& parts) {
  const auto [found, isNew] = signedSumsOfType_[type].try_emplace(GetPartsOfType(type, parts));
  SignedSums& sums = found->second;
  if (!isNew) return sums;
  sums.positive.resize(effects_.front().size());
  sums.negative.resize(effects_.front().size());
  for (const size_t i : casesOfType_[type])
    for (size_t place = 0; parts[i] != 0 && place < effects_[i].size(); ++place)
      (effects_[i][place] > 0 ? sums.positive : sums.negative)[place] += parts[i] * effects_[i][place];
  return sums;
}

// Returns the forces at the first places of the list. `parts`: the part of each load that acts.
Forces DurationSearch::AddUp(const Combination& combination, const std::vector<double>& parts, size_t places,
                             size_t step) {
  Forces forces(places, step);
  for (size_t i = 0; ownWeight_ > 0 && i < parts.size(); ++i)
    if (arrangement_.cases[i].selfWeight)
      forces.Add(GetShares(combination, arrangement_.cases[i].loadType) * ownWeight_, effects_[i]);
  for (int type = 0; type < LoadTypeCount; ++type)
    if (combination.factors[type] != 0 && !casesOfType_[type].empty())
      forces.Add(GetShares(combination, type), GetSumOfType(type, parts));
  return forces;
}

// Returns the ratio of the total load of a glulam beam to its resistance (Wf / Wr), except for a constant factor. O86
// 7.5.7.6 finds it from the fifth powers of the shears along the member.
double DurationSearch::GetWholeLoadDemand(const Forces& forces, const Combination& combination) const {
  const LoadArrangement& all = arrangement_.results;
  const auto fifth = [](double v) { return std::abs(v * v * v * v * v); };
  double powers = 0;
  Effect whole;
  for (size_t span = 0; span + 1 < all.firstStation.size(); ++span) {
    const int first = all.firstStation[span], last = all.firstStation[span + 1] - 1;
    whole = whole + forces[first] + forces[last] * -1;
    for (int i = first; i < last; ++i) {
      const double from = forces.factored[i], to = forces.factored[i + 1];
      powers += (fifth(from) + 4 * fifth((from + to) / 2) + fifth(to)) * (all.station[i + 1] - all.station[i]);
    }
  }
  return std::pow(powers, 0.2) / (HasOpenDuration(combination) ? durations_.Get(whole) : combination.durationFactor);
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
// decreases with the length between points of zero moment: O86 7.5.6.5.
double DurationSearch::GetBendingDemand(const Forces& forces, const Combination& combination, const Bend& bend) const {
  const size_t moments = arrangement_.results.station.size();
  const double least = HasOpenDuration(combination) ? durations_.permanent : combination.durationFactor;
  double most = 0;
  int worst = bend.from;
  for (int station = bend.from; station < bend.end; ++station) {
    const double factored = forces.factored[moments + station] * bend.way;
    if (factored <= NoForce || factored <= most * least) continue;
    const Effect at = forces[moments + station] * bend.way;
    const double demand = HasOpenDuration(combination) ? durations_.GetDemand(at) : at.factored / least;
    if (demand > most) most = demand, worst = station;
  }
  if (most == 0) return 0;
  const auto getShear = [&](int station) { return bend.way * forces.factored[station]; };
  const auto getMoment = [&](int station) { return bend.way * forces.factored[moments + station]; };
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
    effects.push_back(factors * (way * part * effects_[loads][place]));
  return effects;
}

// Raises the known demands to those of a combination. `step`: 1 for all places, or more for a sample of them.
void DurationSearch::Cover(size_t index, size_t step) {
  const Combination& combination = combinations_[index];
  if (combination.isSelfWeight || combination.flags.isFire) return;
  const Forces forces = AddUp(combination, GetParts(combination), effects_.front().size(), step);
  const bool open = HasOpenDuration(combination);
  const double least = input_.settings.GetDuration(WMemberLoadType::Dead);
  for (size_t place = 0; place < forces.factored.size(); place += step) {
    const bool negative = forces.factored[place] < 0;
    const double factored = std::abs(forces.factored[place]);
    double& known = known_.atPlace[place][negative];
    if (factored <= known * least) continue;
    const double demand =
        open ? durations_.GetDemand(forces[place] * (negative ? -1 : 1)) : factored / combination.durationFactor;
    if (demand > known) known = demand, known_.causes[place][negative] = index;
  }
  if (!input_.checksWholeLoad || step > 1) return;
  known_.wholeLoad = std::max(known_.wholeLoad, GetWholeLoadDemand(forces, combination));
  for (size_t i = 0; i < bends_.size(); ++i)
    known_.bending[i] = std::max(known_.bending[i], GetBendingDemand(forces, combination, bends_[i]));
}

void DurationSearch::ForgetDemands() {
  known_ = {};
  known_.atPlace.resize(effects_.front().size());
  known_.causes.resize(known_.atPlace.size());
  known_.bending.resize(bends_.size());
}

// Returns the combinations that cause the greatest demands.
std::set<size_t> DurationSearch::ListGoverning() const {
  std::set<size_t> governing;
  for (const auto& [positive, negative] : known_.causes) governing.insert({positive, negative});
  return governing;
}

// True if no choice of loads can cause a greater demand than these combinations. The search then needs no others.
bool DurationSearch::IsCoveredBy(const std::set<size_t>& combinations, const std::vector<Family>& families) {
  if (input_.checksWholeLoad) return false;
  ForgetDemands();
  for (const size_t i : combinations) Cover(i);
  return std::ranges::all_of(families, [&](const Family& family) {
    return ListOpenPlaces(family, AddUp(family.whole, family.always)).empty();
  });
}

// Adds or removes one or two loads at a time, for as long as this increases the demand.
template <class Demand>
double DurationSearch::Worsen(const Family& family, Choice& choice, Demand&& getDemand, size_t fewLoads) const {
  constexpr double rounding = 1.000001;
  const size_t count = choice.size();
  double most = HasAllTypes(family, choice) ? getDemand(choice) : 0;
  const auto change = [&](size_t i, size_t j) {
    choice[i] = !choice[i];
    if (j != i) choice[j] = !choice[j];
  };
  while (true) {
    size_t first = count, second = count;
    const auto attempt = [&](size_t i, size_t j) {
      change(i, j);
      const double demand = getDemand(choice);
      if (demand > most * rounding && HasAllTypes(family, choice)) most = demand, first = i, second = j;
      change(i, j);
    };
    for (size_t i = 0; i < count; ++i) attempt(i, i);
    for (size_t i = 0; first == count && count <= fewLoads && i < count; ++i)
      for (size_t j = i + 1; j < count; ++j) attempt(i, j);
    if (first == count) return most;
    change(first, second);
  }
}

// Returns the places where some choice of the loads may cause a greater demand than all combinations so far.
std::vector<OpenPlace> DurationSearch::ListOpenPlaces(const Family& family, const Forces& always) {
  std::vector<double> parts(arrangement_.cases.size());
  for (const Item& item : family.items) parts[item.loads] = item.part;
  std::vector<std::pair<Effect, const SignedSums*>> loads;  // by load type, with the factors on their effects
  for (int type = 0; type < LoadTypeCount; ++type) {
    const auto isOfType = [&](const Item& item) { return arrangement_.cases[item.loads].loadType == type; };
    if (const auto item = std::ranges::find_if(family.items, isOfType); item != family.items.end())
      loads.emplace_back(item->factors, &GetSignedSums(type, parts));
  }
  const double leastDuration = durations_.GetLeast();
  std::vector<OpenPlace> open;
  for (const auto& [from, end, leastShare] : stretches_)
    for (const bool negative : {false, true}) {
      const int way = negative ? -1 : 1;
      double most = 0;
      for (size_t place = from; place < end; ++place) most = std::max(most, known_.atPlace[place][negative]);
      for (size_t place = from; place < end; ++place) {
        const double enough = Worse * std::max(known_.atPlace[place][negative], leastShare * most);
        double force = way * always.factored[place];
        for (const auto& [factors, sums] : loads)
          force += factors.factored * std::abs((negative ? sums->negative : sums->positive)[place]);
        if (force <= leastDuration * enough) continue;
        FreeLoads all;
        for (const auto& [factors, sums] : loads) {
          all.Add(factors * (way * sums->positive[place]));
          all.Add(factors * (way * sums->negative[place]));
        }
        if (all.LimitDemand(always[place] * way, durations_) > enough) open.push_back({place, negative, enough});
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
  const Forces always = AddUp(family.whole, family.always);
  SizeFactor none;
  WorstChoice worst(
      durations_, [&](const Choice& choice) { return HasAllTypes(family, choice); }, none);
  for (const auto& [place, negative, enough] : ListOpenPlaces(family, always)) {
    const int way = negative ? -1 : 1;
    const Effects items = GetEffects(family, place, way);
    worst.demand = enough;
    if (worst.Find(always[place] * way, items, SortByEffect(items)))
      found.push_back({place, negative, worst.demand, worst.choice});
  }
  std::ranges::sort(found, std::greater(), &Found::demand);
  for (const Found& one : found)
    if (one.demand > Worse * known_.atPlace[one.place][one.negative]) Take(family, one.choice);
}

// Adds the choice of loads that is worst for the total load of a glulam beam, by its ratio Wf / Wr to the resistance.
// Searches once from all loads, and once from the loads on a single span: these cause a high shear for so little load.
void DurationSearch::SearchWholeLoad(const Family& family) {
  const size_t shears = arrangement_.results.station.size();
  const auto getDemand = [&](const Choice& some) {
    return GetWholeLoadDemand(AddUp(family.whole, GetParts(family, some), shears), family.whole);
  };
  Choice choice(family.items.size(), 1), ofOneSpan(family.items.size());
  double demand = 0;
  for (int span = 0; span < input_.beam.spanCount; ++span) {
    Choice some;
    for (const Item& item : family.items) some.push_back(arrangement_.cases[item.loads].spans == 1u << span);
    if (const double alone = getDemand(some); alone > demand) demand = alone, ofOneSpan = some;
  }
  demand = Worsen(family, choice, getDemand);
  if (const double other = Worsen(family, ofOneSpan, getDemand, 0); other > demand) demand = other, choice = ofOneSpan;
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
        always_(2 * stations_),
        loads_(always_.size() * order.size()),
        sums_(stations_ * (order.size() + 1)),
        rest_(sums_.size()) {
    for (size_t i = 0; i < always_.size(); ++i) always_[i] = bend.way * always.factored[i];
    std::copy(always_.begin() + stations_, always_.end(), sums_.begin());
    for (size_t i = order.size(); i-- > 0;) {
      const auto& [loads, part, factors] = family.items[order[i]];
      const float factor = factors.factored;
      double* load = &loads_[i * always_.size()];
      for (size_t place = 0; place < always_.size(); ++place)
        load[place] = bend.way * part * factor * search.effects_[loads][place];
      for (size_t at = 0; at < stations_; ++at)
        rest_[i * stations_ + at] = rest_[(i + 1) * stations_ + at] + std::max(load[stations_ + at], 0.0);
    }
  }

  void Add(size_t decided) override {
    const double *before = &sums_[rows_[decided] * stations_], *load = &loads_[(2 * decided + 1) * stations_];
    double* sum = &sums_[(decided + 1) * stations_];
    for (size_t i = 0; i < stations_; ++i) sum[i] = before[i] + load[i];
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
      for (size_t i = 0; acts_[load] != 0 && i < stations_; ++i) shears[i] += loads_[2 * load * stations_ + i];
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
  // Shears at all stations, followed by the moments there: `always_` by the loads that always act,
  // `loads_` by each load that may be absent.
  std::vector<double> always_, loads_;
  std::vector<double> sums_;  // moments at all stations by the loads that act so far; see `rows_`
  // The most that the undecided loads can add to the moment at each station. There is a row for each
  // number of loads that are decided already.
  std::vector<double> rest_;
};

void DurationSearch::SearchBending(const Family& family) {
  const Forces always = AddUp(family.whole, family.always);
  for (size_t i = 0; i < bends_.size(); ++i)
    if (const Choice worst = FindWorstBending(family, always, bends_[i], Worse * known_.bending[i]); !worst.empty())
      Take(family, worst);
}

// Returns the effects of loads on the bending at `bend`, each increased by a share of the greatest moment that the load
// causes nearby. This moment changes the length between points of zero moment, and with it the size factor.
Effects DurationSearch::AddEffectOnLength(const Family& family, const Bend& bend, Effects loads) const {
  const std::vector<int>& first = arrangement_.results.firstStation;
  const int moments = static_cast<int>(arrangement_.results.station.size());
  for (size_t i = 0; i < loads.size(); ++i) {
    double most = 0;
    for (int at = first[bend.span - (bend.way < 0)]; at < first[bend.span + 1]; ++at)
      most = std::max(most, std::abs(effects_[family.items[i].loads][moments + at]));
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
  const double longest = std::pow(memberLength_, SizeExponent);
  for (int station = bend.from; station < bend.end; ++station) {
    Place place{station, always[moments + station] * bend.way, GetEffects(family, moments + station, bend.way)};
    FreeLoads all;
    for (const Effect& load : place.loads) all.Add(load);
    place.limit = all.LimitDemand(place.always, durations_);
    if (place.limit * longest > enough) places.push_back(std::move(place));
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
  Cover(combinations_.size() - 1);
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
  // Few combinations govern. A sample of the places mostly finds all of them, and then the others needn't be added up.
  ForgetDemands();
  for (size_t i = 0; i < combinations_.size() && !input_.checksWholeLoad; ++i) Cover(i, SampleStep);
  std::set<size_t> governing = ListGoverning();
  for (const double weight : ListOwnWeights()) {
    ownWeight_ = weight;
    if (IsCoveredBy(governing, families)) continue;
    ForgetDemands();
    for (size_t i = 0; i < combinations_.size(); ++i) Cover(i);
    for (const Family& family : families) {
      SearchPlaces(family);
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
