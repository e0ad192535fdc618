#include "analysis/DurationPatterns.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <map>
#include <numeric>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/LoadTerms.h"

namespace {
constexpr double Worse = 1.002;               // a choice has to be worse than all before by this factor
constexpr double LeastShareOfShear = 0.6;     // of the greatest in the span: shear is also checked away from supports
constexpr double SizeExponent = 0.1;          // on the length in KZbg, O86 7.5.6.5
constexpr double Nothing = 0.001;             // smaller forces are rounding errors
constexpr double LongestTermRatio = 5.0119;   // ratio of long-term to other loads above which KD is constant
constexpr size_t FewLoads = 24;               // with more loads, no two are changed at the same time
constexpr size_t MostLoadsInAllChoices = 12;  // for more loads, the rest is fixed: 4096 choices take 120 us

// A force, with the parts of the specified loads in it that count as standard-term and long-term for KD.
struct Effect {
  double factored = 0, standard = 0, lasting = 0;

  Effect operator*(double times) const { return {factored * times, standard * times, lasting * times}; }
  Effect operator+(const Effect& other) const {
    return {factored + other.factored, standard + other.standard, lasting + other.lasting};
  }
};
using Effects = std::vector<Effect>;  // by place

// A load that may be absent: its load case, and the part of it that is then missing.
struct Item {
  size_t loads = 0;
  double part = 1;
};
using Choice = std::vector<char>;             // for each item: whether it acts
using Loads = std::initializer_list<size_t>;  // indices of items

// Combinations that differ only in their loaded spans.
struct Family {
  Combination whole;             // with all its loads
  std::vector<double> always{};  // for each load case: the part that always acts
  std::vector<Item> items{};
  std::vector<int> types{};  // types of which at least one load has to act: otherwise this is another combination
};

// A range of places that are compared together: the shears or moments of a span, or one reaction.
struct Stretch {
  size_t from = 0, end = 0;
  double leastShare = 1;  // demands below this share of the greatest one in the range can't govern
};

// The greatest demands of the combinations so far.
struct Demands {
  std::vector<std::array<double, 2>> atPlace;  // by place and sign
  double wholeLoad = 0;
  std::vector<double> hogging{};  // for negative moments, by support; with the size factor of glulam
};

bool AreOfOneFamily(const Combination& one, const Combination& other) {
  return one.factors == other.factors && one.serviceFactors == other.serviceFactors &&
         one.principalLoad == other.principalLoad && one.noDeflection == other.noDeflection;
}

// True if KD depends on the loads at each place.
bool HasOpenDuration(const Combination& combination) {
  return std::abs(combination.durationFactor - 1) < Nothing;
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
      : input_(input), arrangement_(arrangement), combinations_(combinations) {}
  void Run();

 private:
  Family MakeFamily(const Combination& combination) const;
  std::vector<Family> ListFamilies() const;
  void ListPlaces();
  std::vector<double> ListOwnWeights() const;
  std::vector<double> GetParts(const Combination& combination) const;
  std::vector<double> GetParts(const Family& family, const Choice& choice) const;
  const std::vector<double>& GetSumOfType(int type, const std::vector<double>& parts);
  Effects AddUp(const Combination& combination, const std::vector<double>& parts);
  double GetDuration(const Effect& effect) const;
  double GetDemand(const Effect& effect) const {
    return effect.factored > Nothing ? effect.factored / GetDuration(effect) : 0;
  }
  double GetMostDemand(const Family& family, const Effect& always, const Effects& items) const;
  double GetWholeLoadDemand(const Effects& sums, const Combination& combination) const;
  template <class GetMoment>
  double GetHoggingLength(size_t support, GetMoment&& getMoment) const;
  double GetHoggingDemand(const Effects& sums, const Combination& combination, size_t support) const;
  bool HasAllTypes(const Family& family, const Choice& choice) const;
  Choice TakeLeast(const Family& family, Choice choice, size_t place) const;
  void Cover(const Combination& combination);
  template <class MakeDemand>
  double Worsen(const Family& family, Choice& choice, MakeDemand&& makeDemand, size_t fewLoads = FewLoads) const;
  void SearchPlaces(const Family& family);
  void SearchWholeLoad(const Family& family);
  std::vector<Item> ListByInfluence(const Family& family) const;
  void SearchHogging(const Family& family);
  Choice FindWorstHogging(const Family& family, const Effects& always, size_t support) const;
  void Take(const Family& family, const Choice& choice);
  std::string DescribeSpans(const Family& family, const Choice& choice) const;

  const AnalysisInput& input_;
  const Arrangement& arrangement_;
  std::vector<Combination>& combinations_;
  std::vector<std::vector<double>> effects_;                    // shears, moments and reactions by load case and place
  std::array<std::vector<size_t>, LoadTypeCount> casesOfType_;  // without own weight
  // By load type: sums of the effects, for the parts of its cases that act.
  std::array<std::map<std::vector<double>, std::vector<double>>, LoadTypeCount> sumsOfType_;
  std::vector<Stretch> stretches_;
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
    family.items.push_back({i, 1 - family.always.back()});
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

// Returns the sum of the effects of all loads of one type, of which the shares `parts` act. Keeps each sum, since
// hundreds of combinations need the same ones.
const std::vector<double>& DurationSearch::GetSumOfType(int type, const std::vector<double>& parts) {
  std::vector<double> own;
  for (const size_t i : casesOfType_[type]) own.push_back(parts[i]);
  const auto [found, isNew] = sumsOfType_[type].try_emplace(std::move(own));
  std::vector<double>& sum = found->second;
  if (!isNew) return sum;
  sum.resize(effects_.front().size());
  for (const size_t i : casesOfType_[type])
    for (size_t place = 0; parts[i] != 0 && place < sum.size(); ++place) sum[place] += parts[i] * effects_[i][place];
  return sum;
}

Effects DurationSearch::AddUp(const Combination& combination, const std::vector<double>& parts) {
  Effects sums(effects_.front().size());
  const auto add = [&](const Effect& effect, const std::vector<double>& of) {
    for (size_t place = 0; place < sums.size(); ++place) sums[place] = sums[place] + effect * of[place];
  };
  for (size_t i = 0; ownWeight_ > 0 && i < parts.size(); ++i)
    if (arrangement_.cases[i].selfWeight)
      add(GetShares(combination, arrangement_.cases[i].loadType) * ownWeight_, effects_[i]);
  for (int type = 0; type < LoadTypeCount; ++type)
    if (combination.factors[type] != 0 && !casesOfType_[type].empty())
      add(GetShares(combination, type), GetSumOfType(type, parts));
  return sums;
}

double DurationSearch::GetDuration(const Effect& effect) const {
  const auto& durations = input_.settings.durationFactors;
  if (std::abs(effect.standard) < Nothing) return durations[0];
  const double ratio = effect.lasting / effect.standard;
  if (ratio <= -1) return durations[0];
  return ratio <= 1 ? durations[1] : CSALongTermDurationFactor(static_cast<float>(ratio));
}

// Returns Wf / Wr except for a constant factor, from the fifth powers of the shears along the member: O86 7.5.7.6.
double DurationSearch::GetWholeLoadDemand(const Effects& sums, const Combination& combination) const {
  const LoadArrangement& all = arrangement_.results;
  const auto fifth = [](double v) { return std::abs(v * v * v * v * v); };
  double powers = 0;
  Effect whole;
  for (size_t span = 0; span + 1 < all.firstStation.size(); ++span) {
    const int first = all.firstStation[span], last = all.firstStation[span + 1] - 1;
    whole = whole + sums[first] + sums[last] * -1;
    for (int i = first; i < last; ++i) {
      const double from = sums[i].factored, to = sums[i + 1].factored;
      powers += (fifth(from) + 4 * fifth((from + to) / 2) + fifth(to)) * (all.station[i + 1] - all.station[i]);
    }
  }
  return std::pow(powers, 0.2) / (HasOpenDuration(combination) ? GetDuration(whole) : combination.durationFactor);
}

// Returns the length of the negative moment region over a support. If an inner span has negative moments all along, it
// joins the regions of both its supports. `getMoment`: returns the moment at a station.
template <class GetMoment>
double DurationSearch::GetHoggingLength(size_t support, GetMoment&& getMoment) const {
  const LoadArrangement& all = arrangement_.results;
  double length = 0;
  // Adds the length with negative moments; returns true if this is the whole span.
  const auto hogsUpTo = [&](int from, int end) {
    const int step = end < from ? -1 : 1;
    double here = getMoment(from), slope = 0;
    for (int i = from; i != end; i += step) {
      const double next = getMoment(i + step), part = std::abs(all.station[i + step] - all.station[i]);
      if (next >= 0) {
        length += part * here / (here - next);
        return false;
      }
      const double nextSlope = part > 0 ? (next - here) / part : slope;
      // Between these stations the moment has a maximum, which may be positive. It is that of a parabola.
      const double atStation = (slope + nextSlope) / 2;
      if (slope > 0 && nextSlope <= 0 && here + part * atStation * atStation / (slope - nextSlope) / 2 >= 0)
        return false;
      length += part;
      here = next;
      slope = nextSlope;
    }
    return true;
  };
  const std::vector<int>& first = all.firstStation;  // by span
  size_t left = support, right = support;
  while (left > 0 && hogsUpTo(first[left] - 1, first[left - 1])) --left;
  while (right + 1 < first.size() && hogsUpTo(first[right], first[right + 1] - 1)) ++right;
  return length;
}

// Returns M / Mr over a support, except for a constant factor. The size factor of glulam decreases with the length of
// the negative moment region: O86 7.5.6.5.
double DurationSearch::GetHoggingDemand(const Effects& sums, const Combination& combination, size_t support) const {
  const size_t moments = arrangement_.results.station.size();
  const Effect at = sums[moments + arrangement_.results.firstStation[support]] * -1;
  if (at.factored <= Nothing) return 0;
  const double length = GetHoggingLength(support, [&](int station) { return sums[moments + station].factored; });
  return at.factored / (HasOpenDuration(combination) ? GetDuration(at) : combination.durationFactor) *
         std::pow(length, SizeExponent);
}

bool DurationSearch::HasAllTypes(const Family& family, const Choice& choice) const {
  return std::ranges::all_of(family.types, [&](int type) {
    for (size_t i = 0; i < choice.size(); ++i)
      if (choice[i] != 0 && arrangement_.cases[family.items[i].loads].loadType == type) return true;
    return false;
  });
}

// Returns a choice with only one load of each type that has to act: the one with the least effect at the place.
Choice DurationSearch::TakeLeast(const Family& family, Choice choice, size_t place) const {
  for (const int type : family.types) {
    size_t least = choice.size();
    const auto getEffect = [&](size_t i) { return std::abs(effects_[family.items[i].loads][place]); };
    for (size_t i = 0; i < choice.size(); ++i) {
      if (arrangement_.cases[family.items[i].loads].loadType != type) continue;
      choice[i] = 0;
      if (least == choice.size() || getEffect(i) < getEffect(least)) least = i;
    }
    if (least < choice.size()) choice[least] = 1;
  }
  return choice;
}

void DurationSearch::Cover(const Combination& combination) {
  const Effects sums = AddUp(combination, GetParts(combination));
  const bool open = HasOpenDuration(combination);
  for (size_t place = 0; place < sums.size(); ++place) {
    const bool negative = sums[place].factored < 0;
    const Effect at = sums[place] * (negative ? -1 : 1);
    double& known = known_.atPlace[place][negative];
    if (at.factored <= known * input_.settings.GetDuration(WMemberLoadType::Dead)) continue;
    known = std::max(known, open ? GetDemand(at) : at.factored / combination.durationFactor);
  }
  if (!input_.checksWholeLoad) return;
  known_.wholeLoad = std::max(known_.wholeLoad, GetWholeLoadDemand(sums, combination));
  for (size_t support = 1; support < known_.hogging.size(); ++support)
    known_.hogging[support] = std::max(known_.hogging[support], GetHoggingDemand(sums, combination, support));
}

// Returns an upper limit for the demand of all choices of these loads. For a given amount of standard-term loads those
// with the greatest factor govern. The demand is greatest with all loads, or at the ratio where KD begins to increase.
double DurationSearch::GetMostDemand(const Family& family, const Effect& always, const Effects& items) const {
  const double permanent = input_.settings.GetDuration(WMemberLoadType::Dead);
  double force = std::max(always.factored, 0.0), lasting = always.lasting, relieving = 0;
  for (const Effect& item : items) {
    force += std::max(item.factored, 0.0);
    lasting += std::max(item.lasting, 0.0);
    if (item.standard < 0) relieving -= item.factored;
  }
  if (lasting <= 0 || always.standard < 0) return force / permanent;
  double dearest = 0, cheapest = INFINITY;  // factored load divided by its part in KD
  for (const WMemberLoadType type : {WMemberLoadType::Live, WMemberLoadType::Snow}) {
    const Effect shares = GetShares(family.whole, static_cast<int>(type));
    if (shares.factored == 0) continue;
    dearest = std::max(dearest, shares.factored / shares.standard);
    cheapest = std::min(cheapest, shares.factored / shares.standard);
  }
  if (dearest == 0) return force / permanent;
  double ofLasting = always.factored - cheapest * always.standard + relieving;
  for (const Effect& item : items)
    if (item.lasting > 0) ofLasting += item.factored;
  const double standard = (force - ofLasting) / dearest, atRise = ofLasting + dearest * lasting / LongestTermRatio;
  const double withAll = standard > 0 ? force / GetDuration({0, standard, lasting}) : force / permanent;
  return std::max(withAll, std::min(atRise, force) / permanent);
}

// Changes one or two loads at a time for as long as that increases the demand. `makeDemand(choice)` returns a function
// of the loads that change in this choice, and of a limit. This function returns the demand after the change. It may
// return 0 if that doesn't exceed the limit.
template <class MakeDemand>
double DurationSearch::Worsen(const Family& family, Choice& choice, MakeDemand&& makeDemand, size_t fewLoads) const {
  constexpr double rounding = 1.000001;
  const size_t count = choice.size();
  double most = HasAllTypes(family, choice) ? makeDemand(choice)({}, 0) : 0;
  const auto change = [&](Loads loads) {
    for (const size_t i : loads) choice[i] = !choice[i];
  };
  while (true) {
    size_t first = count, second = count;
    const auto getDemand = makeDemand(choice);
    const auto attempt = [&](Loads loads) {
      const double demand = getDemand(loads, most);
      if (!(demand > most * rounding)) return;
      change(loads);
      if (HasAllTypes(family, choice)) most = demand, first = *loads.begin(), second = *(loads.end() - 1);
      change(loads);
    };
    for (size_t i = 0; i < count; ++i) attempt({i});
    for (size_t i = 0; first == count && count <= fewLoads && i < count; ++i)
      for (size_t j = i + 1; j < count; ++j) attempt({i, j});
    if (first == count) return most;
    change({first});
    if (second != first) change({second});
  }
}

void DurationSearch::SearchPlaces(const Family& family) {
  struct Found {
    size_t place = 0;
    bool negative = false;
    double demand = 0;
    Choice choice;
  };
  std::vector<Found> found;
  const Effects always = AddUp(family.whole, family.always);
  const double permanent = input_.settings.GetDuration(WMemberLoadType::Dead);  // the least KD
  Effects items(family.items.size());
  const auto search = [&](size_t place, bool negative, double enough) {
    const int way = negative ? -1 : 1;
    const Effect base = always[place] * way;
    for (size_t i = 0; i < items.size(); ++i) {
      const auto& [loads, part] = family.items[i];
      items[i] = GetShares(family.whole, arrangement_.cases[loads].loadType) * (way * part * effects_[loads][place]);
    }
    if (GetMostDemand(family, base, items) <= enough) return;
    const auto makeDemand = [&](const Choice& some) {
      Effect sum = base;
      for (size_t i = 0; i < items.size(); ++i)
        if (some[i] != 0) sum = sum + items[i];
      return [&, sum](Loads changed, double limit) {
        Effect after = sum;
        for (const size_t i : changed) after = after + items[i] * (some[i] != 0 ? -1 : 1);
        return after.factored > limit * permanent ? GetDemand(after) : 0;
      };
    };
    // Starts the search from all downward loads, from the long-term ones, and from the
    // least loads of each type that has to act.
    Choice choice(items.size()), lasting(items.size());
    for (size_t i = 0; i < items.size(); ++i) {
      choice[i] = items[i].factored > 0;
      lasting[i] = choice[i] != 0 && items[i].lasting > 0;
    }
    Choice least = TakeLeast(family, choice, place);
    double demand = Worsen(family, choice, makeDemand);
    for (Choice* other : {&lasting, &least})
      if (const double some = Worsen(family, *other, makeDemand); some > demand) demand = some, choice = *other;
    if (demand > enough) found.push_back({place, negative, demand, std::move(choice)});
  };
  for (const auto& [from, end, leastShare] : stretches_)
    for (const bool negative : {false, true}) {
      double most = 0;
      for (size_t place = from; place < end; ++place) most = std::max(most, known_.atPlace[place][negative]);
      for (size_t place = from; place < end; ++place)
        search(place, negative, Worse * std::max(known_.atPlace[place][negative], leastShare * most));
    }
  std::ranges::sort(found, std::greater(), &Found::demand);
  for (const Found& one : found)
    if (one.demand > Worse * known_.atPlace[one.place][one.negative]) Take(family, one.choice);
}

// Searches the governing choice for the total load on a glulam beam. Starts from all loads, and from the span that
// governs alone, whose shears are high for its total load.
void DurationSearch::SearchWholeLoad(const Family& family) {
  const auto getDemand = [&](const Choice& some) {
    return GetWholeLoadDemand(AddUp(family.whole, GetParts(family, some)), family.whole);
  };
  Choice choice(family.items.size(), 1), ofOneSpan(family.items.size());
  double demand = 0;
  for (int span = 0; span < input_.beam.spanCount; ++span) {
    Choice some;
    for (const Item& item : family.items) some.push_back(arrangement_.cases[item.loads].spans == 1u << span);
    if (const double alone = getDemand(some); alone > demand) demand = alone, ofOneSpan = some;
  }
  const auto makeDemand = [&](const Choice& some) {
    return [&](Loads changed, double /*limit*/) {
      Choice after = some;
      for (const size_t i : changed) after[i] = !after[i];
      return getDemand(after);
    };
  };
  demand = Worsen(family, choice, makeDemand);
  if (const double other = Worsen(family, ofOneSpan, makeDemand, 0); other > demand) demand = other, choice = ofOneSpan;
  if (demand > Worse * known_.wholeLoad) Take(family, choice);
}

// Sorts the loads by their effect on the moments over the supports. Loads beyond the end supports have none.
std::vector<Item> DurationSearch::ListByInfluence(const Family& family) const {
  const LoadArrangement& all = arrangement_.results;
  const auto getInfluence = [&](const Item& item) {
    double sum = 0;
    for (size_t support = 1; support < known_.hogging.size(); ++support)
      sum += std::abs(effects_[item.loads][all.station.size() + all.firstStation[support]]);
    return sum * item.part * GetShares(family.whole, arrangement_.cases[item.loads].loadType).factored;
  };
  std::vector<Item> items = family.items;
  std::ranges::stable_sort(items, std::greater(), getInfluence);
  return items;
}

void DurationSearch::SearchHogging(const Family& family) {
  if (known_.hogging.empty()) return;
  const Effects always = AddUp(family.whole, family.always);
  Family sorted = family;
  sorted.items = ListByInfluence(family);
  for (size_t support = 1; support < known_.hogging.size(); ++support)
    if (const Choice worst = FindWorstHogging(sorted, always, support); !worst.empty()) Take(sorted, worst);
}

// Returns the choice of loads that governs for negative moments over a support; empty if it is no worse than
// the known ones. All choices are tried: KZbg jumps when an inner span loses its positive moment, so a
// search in small steps wouldn't find them.
Choice DurationSearch::FindWorstHogging(const Family& family, const Effects& always, size_t support) const {
  const LoadArrangement& all = arrangement_.results;
  const size_t moments = all.station.size(), atSupport = moments + all.firstStation[support];
  const Effect alwaysThere = always[atSupport] * -1;
  Effects itemsThere;
  std::vector<double> factors;
  Choice choice;
  for (const auto& [loads, part] : family.items) {
    const Effect shares = GetShares(family.whole, arrangement_.cases[loads].loadType) * part;
    factors.push_back(shares.factored);
    itemsThere.push_back(shares * -effects_[loads][atSupport]);
    choice.push_back(choice.size() >= MostLoadsInAllChoices && itemsThere.back().factored > 0);
  }
  const double longest = std::pow(memberLength_, SizeExponent),
               leastDuration = input_.settings.GetDuration(WMemberLoadType::Dead);
  double most = Worse * known_.hogging[support];
  if (GetMostDemand(family, alwaysThere, itemsThere) * longest <= most) return {};

  const auto getMoment = [&](int station) {
    double moment = always[moments + station].factored;
    for (size_t i = 0; i < choice.size(); ++i)
      if (choice[i] != 0) moment += factors[i] * effects_[family.items[i].loads][moments + station];
    return moment;
  };
  Choice worst;
  const auto attempt = [&](const Effect& there) {
    if (there.factored / leastDuration * longest <= most) return;
    const double demand = GetDemand(there);
    if (demand * longest <= most || !HasAllTypes(family, choice)) return;
    const double withLength = demand * std::pow(GetHoggingLength(support, getMoment), SizeExponent);
    if (withLength > most) most = withLength, worst = choice;
  };
  Effect there = alwaysThere;
  for (size_t i = 0; i < choice.size(); ++i)
    if (choice[i] != 0) there = there + itemsThere[i];
  attempt(there);
  // Each choice differs from the one before in a single load.
  const size_t varied = std::min(choice.size(), MostLoadsInAllChoices);
  for (unsigned number = 1; number < 1u << varied; ++number) {
    const size_t changed = std::countr_zero(number);
    choice[changed] = !choice[changed];
    there = there + itemsThere[changed] * (choice[changed] != 0 ? 1 : -1);
    attempt(there);
  }
  return worst;
}

void DurationSearch::Take(const Family& family, const Choice& choice) {
  Combination& combination = combinations_.emplace_back(family.whole);
  combination.parts = GetParts(family, choice);
  combination.patternText = DescribeSpans(family, choice);
  combination.loadTypes += " (" + combination.patternText + ")";
  for (std::string* name : ListNames(combination))
    if (*name != "-") *name += InParentheses(combination.patternText);
  Cover(combination);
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
  for (const double weight : ListOwnWeights()) {
    ownWeight_ = weight;
    known_ = {.atPlace = std::vector<std::array<double, 2>>(effects_.front().size())};
    if (input_.beam.spanCount > 2) known_.hogging.resize(input_.beam.spanCount);
    for (const Combination& combination : combinations_)
      if (!combination.isSelfWeight && !combination.flags.isFire) Cover(combination);
    for (const Family& family : families) {
      SearchPlaces(family);
      if (!input_.checksWholeLoad) continue;
      SearchWholeLoad(family);
      SearchHogging(family);
    }
  }
}
}  // namespace

void AddPatternsByDuration(const AnalysisInput& input, const Arrangement& arrangement,
                           std::vector<Combination>& combinations) {
  if (input.options.AnalyzeForCSA()) DurationSearch(input, arrangement, combinations).Run();
}
