#include "analysis/LoadsApart.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "analysis/Arrangement.h"
#include "analysis/CombinationResults.h"
#include "common/units/UnitConversion.h"

namespace {
// The effects of a load at all places of the member: shears and moments by station, reactions by support, deflections
// by point, and the deflections once more without permanent loads.
using Effects = std::vector<double>;

enum class Way { Positive = 1, Negative = -1 };
double Along(Way way, double effect) {
  return way == Way::Positive ? effect : -effect;
}

struct SearchedMember {
  const AnalysisInput& input;
  const Arrangement& arrangement;
  const std::vector<Combination>& combinations;
  bool opposed;
};

// Combinations with the same load factors and load duration, which differ only in the places of their loads. `parts`:
// known combinations of this family in which some loads are absent.
struct Family {
  std::vector<PartOfCombination> wholes, parts;
};

std::vector<Family> ListFamilies(const std::vector<Combination>& combinations,
                                 const std::vector<PartOfCombination>& parts) {
  using Factors = Combination::TypeFactors;
  std::map<std::tuple<Factors, Factors, float, PrincipalLoad, bool, bool, int>, Family> sorted;
  const auto familyOf = [&](const PartOfCombination& part) -> Family& {
    const Combination& whole = combinations[part.whole];
    return sorted[{whole.factors, whole.serviceFactors, whole.durationFactor, whole.principalLoad, whole.flags.isFire,
                   whole.noDeflection, whole.alternative}];
  };
  for (size_t i = 0; i < combinations.size(); ++i)
    if (!combinations[i].isSelfWeight) familyOf({i}).wholes.push_back({i});
  for (const PartOfCombination& part : parts) familyOf(part).parts.push_back(part);
  std::vector<Family> families;
  for (auto& [key, family] : sorted) families.push_back(std::move(family));
  return families;
}

// Finds the loads that govern at each place of the member, for a family of combinations with the same load factors.
// These are the loads of the worst combination, and all independent loads that increase the force at this place.
class FamilySearch {
 public:
  FamilySearch(const SearchedMember& member, const Family& family);
  std::vector<PartOfCombination> Run();

 private:
  struct Load {
    const VariableLoad* load;
    // Effects of the acting load in each combination of the family. There is a single entry, valid for all
    // combinations, if the load may act independently of all others.
    std::vector<Effects> acting;
    Effects absent;  // effects of what is left if the load is absent: half of patterned snow

    const Effects& Acting(size_t whole) const { return acting[acting.size() == 1 ? 0 : whole]; }
  };
  struct Choice {
    size_t whole = 0;  // index of the combination in the family
    std::set<VariableLoad> absent{};
  };
  // For each place: the greatest sum of effects in one direction, and the combination that causes it.
  struct WorstSums {
    Effects sums;
    std::vector<size_t> wholes;
  };
  // A range of places of which only the one with the greatest effect counts.
  struct Stretch {
    size_t from = 0, end = 0;
  };

  bool ReplacesParts() const;
  void AddCase(size_t loadCase);
  Effects ListEffects(const LoadCase& loadCase) const;
  Load& FindLoad(const VariableLoad& load, size_t places);
  std::vector<Stretch> ListStretches();
  WorstSums FindWorstSums(Way way) const;
  Choice Choose(size_t place, Way way, size_t whole) const;
  double GetCovered(size_t place, Way way) const;
  bool LacksType(const Choice& choice) const;
  Effects AddUp(const Choice& choice) const;
  void Cover(const Effects& sums);

  const SearchedMember& member_;
  const std::vector<PartOfCombination>& wholes_;
  const Combination& first_;  // the load factors of this combination hold for the whole family
  const std::vector<PartOfCombination> parts_;
  std::vector<Effects> sumsOfWholes_, sumsOfParts_;  // effects of all loads in each of `wholes_` and `parts_`
  std::vector<Load> apart_;
  std::vector<Effects> others_;  // effects of the loads that always act, for each combination of the family
  std::array<bool, LoadTypeCount> hasOthers_{};
  std::vector<Stretch> stretches_;  // for each place: the range to which it belongs
  size_t firstLiveDeflection_ = 0;
  Effects least_, greatest_;  // at each place: the least and greatest effects in the combinations so far
};

FamilySearch::FamilySearch(const SearchedMember& member, const Family& family)
    : member_(member),
      wholes_(family.wholes),
      first_(member.combinations[wholes_.front().whole]),
      parts_(ReplacesParts() ? std::vector<PartOfCombination>() : family.parts) {
  for (size_t i = 0; i < member.arrangement.cases.size(); ++i) AddCase(i);
  if (!apart_.empty()) stretches_ = ListStretches();
}

// True if the search finds its own choices of loads, instead of starting from the known combinations in which some
// loads are absent. With many pattern loads, most of the known ones would never govern.
bool FamilySearch::ReplacesParts() const {
  return member_.input.beam.spanCount > 1 && std::ranges::any_of(member_.arrangement.cases, [&](const CaseLoads& one) {
           return first_.factors[one.loadType] != 0 && one.variable.place &&
                  (one.variable.patterned || ActsOneWayAtATime(static_cast<WMemberLoadType>(one.loadType)));
         });
}

void FamilySearch::AddCase(size_t loadCase) {
  const CaseLoads& loads = member_.arrangement.cases[loadCase];
  if (first_.factors[loads.loadType] == 0) return;
  const Effects effects = ListEffects(member_.arrangement.results.cases[loadCase]), none(effects.size());
  others_.resize(wholes_.size(), none);
  sumsOfWholes_.resize(wholes_.size(), none);
  sumsOfParts_.resize(parts_.size(), none);
  const auto getShare = [&](const PartOfCombination& part, const ChosenLoads& chosen) {
    return GetActingPart(loads, member_.combinations[part.whole], chosen);
  };
  for (size_t i = 0; i < wholes_.size(); ++i) AddTimes(sumsOfWholes_[i], effects, getShare(wholes_[i], {}));
  for (size_t i = 0; i < parts_.size(); ++i) AddTimes(sumsOfParts_[i], effects, getShare(parts_[i], parts_[i].chosen));

  const bool actsApart = loads.variable.place || (member_.opposed && loads.variable.sense != 0);
  if (!actsApart) {
    hasOthers_[loads.loadType] = true;
    for (size_t i = 0; i < wholes_.size(); ++i) AddTimes(others_[i], effects, getShare(wholes_[i], {}));
    return;
  }
  Load& load = FindLoad(loads.variable, effects.size());
  for (size_t i = 0; i < load.acting.size(); ++i)
    AddTimes(load.acting[i], effects, getShare(wholes_[i], {.apart = true}));
  AddTimes(load.absent, effects, getShare(wholes_[0], {.without = {loads.variable}, .apart = true}));
}

Effects FamilySearch::ListEffects(const LoadCase& loadCase) const {
  constexpr double rounding = 1e-6;
  Effects effects;
  const auto add = [&](const std::vector<double>& values, float factor) {
    double largest = 0;
    for (const double value : values) largest = std::max(largest, std::abs(value));
    for (const double value : values) effects.push_back(std::abs(value) > rounding * largest ? factor * value : 0);
  };
  const float strength = first_.factors[loadCase.loadType], service = first_.serviceFactors[loadCase.loadType];
  const bool permanent =
      loadCase.slot == FactorSlot::D || (member_.input.options.AnalyzeForCSA() && loadCase.slot == FactorSlot::Ds);
  add(loadCase.shear, strength);
  add(loadCase.moment, strength);
  add(loadCase.reaction, strength);
  add(loadCase.deflection, service);
  add(loadCase.deflection, permanent || first_.noDeflection ? 0 : service);
  return effects;
}

FamilySearch::Load& FamilySearch::FindLoad(const VariableLoad& load, size_t places) {
  const auto known = std::ranges::find_if(apart_, [&](const Load& one) { return *one.load == load; });
  if (known != apart_.end()) return *known;
  return apart_.emplace_back(&load, std::vector(load.place ? 1 : wholes_.size(), Effects(places)), Effects(places));
}

bool IsBesideOpening(const AnalysisInput& input, int span, double share) {
  const double x = std::lerp(double{input.beam.locations[span]}, double{input.beam.locations[span + 1]}, share);
  return std::ranges::any_of(input.loads, [&](const LOAD& load) {
    return IsOpening(load) &&
           std::abs(load.start - x) <= load.startMagnitude / 2 + ToInternalLength(1, Metric, Scale::Millimetre);
  });
}

// Returns for each place the range of places that it is compared with, in the order of Effects. If all loads act
// downwards, loads on a part of a span hardly cause greater forces than loads on the whole span. Then only the greatest
// force in each span counts, and the forces next to openings.
std::vector<FamilySearch::Stretch> FamilySearch::ListStretches() {
  const LoadArrangement& all = member_.arrangement.results;
  const bool bySpan = std::ranges::all_of(apart_, [](const Load& one) { return one.load->sense == PressesDown; });
  std::vector<Stretch> stretches;
  const auto addAlone = [&] { stretches.push_back({stretches.size(), stretches.size() + 1}); };
  const auto addStations = [&] {
    for (int span = 0; span + 1 < std::ssize(all.firstStation); ++span) {
      const int first = all.firstStation[span], end = all.firstStation[span + 1];
      const Stretch whole{stretches.size(), stretches.size() + end - first};
      for (int i = first; i < end; ++i)
        if (bySpan && !IsBesideOpening(member_.input, span, all.station[i] / all.station[end - 1]))
          stretches.push_back(whole);
        else
          addAlone();
    }
  };
  const auto addPoints = [&](bool together) {
    for (size_t span = 0; span + 1 < all.firstPoint.size(); ++span) {
      const size_t count = all.firstPoint[span + 1] - all.firstPoint[span];
      const Stretch whole{stretches.size(), stretches.size() + count};
      for (size_t i = 0; i < count; ++i)
        if (together)
          stretches.push_back(whole);
        else
          addAlone();
    }
  };
  addStations();  // ranges for the shears
  addStations();  // ranges for the moments
  for (size_t support = 0; support < all.cases.front().reaction.size(); ++support) addAlone();
  addPoints(bySpan);
  firstLiveDeflection_ = stretches.size();
  addPoints(true);
  return stretches;
}

std::vector<PartOfCombination> FamilySearch::Run() {
  constexpr double asBad = 0.999;
  std::vector<PartOfCombination> worst = parts_;
  if (apart_.empty()) return worst;
  const size_t places = others_.front().size();
  least_.assign(places, 0);
  greatest_.assign(places, 0);
  for (const Effects& sums : sumsOfWholes_) Cover(sums);
  for (const Effects& sums : sumsOfParts_) Cover(sums);
  const WorstSums positive = FindWorstSums(Way::Positive), negative = FindWorstSums(Way::Negative);
  for (size_t place = 0; place < places; ++place)
    for (const Way way : {Way::Positive, Way::Negative}) {
      const WorstSums& all = way == Way::Positive ? positive : negative;
      const double sum = asBad * all.sums[place];
      if (sum <= Along(way, (way == Way::Positive ? greatest_ : least_)[place]) || sum <= GetCovered(place, way))
        continue;
      const Choice choice = Choose(place, way, all.wholes[place]);
      if (LacksType(choice)) continue;
      worst.push_back({wholes_[choice.whole].whole, {.without = choice.absent, .apart = true}});
      Cover(AddUp(choice));
    }
  return worst;
}

FamilySearch::WorstSums FamilySearch::FindWorstSums(Way way) const {
  const size_t places = others_.front().size();
  const double sign = way == Way::Positive ? 1 : -1;
  const auto addGreater = [&](Effects& sums, const Load& one, size_t whole) {
    const double *acting = one.Acting(whole).data(), *absent = one.absent.data();
    for (size_t place = 0; place < places; ++place) sums[place] += std::max(sign * acting[place], sign * absent[place]);
  };
  WorstSums worst{{}, std::vector<size_t>(places)};
  for (size_t whole = 0; whole < others_.size(); ++whole) {
    Effects sums = others_[whole];
    for (double& sum : sums) sum *= sign;
    for (const Load& one : apart_)
      if (!one.load->place) addGreater(sums, one, whole);
    if (whole == 0) {
      worst.sums = std::move(sums);
      continue;
    }
    for (size_t place = 0; place < places; ++place)
      if (sums[place] > worst.sums[place]) worst.sums[place] = sums[place], worst.wholes[place] = whole;
  }
  for (const Load& one : apart_)
    if (one.load->place) addGreater(worst.sums, one, 0);
  return worst;
}

// Returns the loads of a combination that cause the greatest effect at a place.
FamilySearch::Choice FamilySearch::Choose(size_t place, Way way, size_t whole) const {
  Choice choice{whole};
  for (const Load& one : apart_)
    if (Along(way, one.Acting(whole)[place]) <= Along(way, one.absent[place])) choice.absent.insert(*one.load);
  return choice;
}

// Returns the greatest effect so far in the range of a place. For live load deflections both
// signs count, since they have the same limit.
double FamilySearch::GetCovered(size_t place, Way way) const {
  double covered = 0;
  for (size_t i = stretches_[place].from; i < stretches_[place].end; ++i) {
    if (way == Way::Positive || place >= firstLiveDeflection_) covered = std::max(covered, greatest_[i]);
    if (way == Way::Negative || place >= firstLiveDeflection_) covered = std::max(covered, -least_[i]);
  }
  return covered;
}

// True if a load type is missing in this choice. The code has another combination without this type.
bool FamilySearch::LacksType(const Choice& choice) const {
  std::array<bool, LoadTypeCount> acts = hasOthers_;
  for (const Load& one : apart_)
    if (one.load->leavesHalf || !choice.absent.contains(*one.load)) acts[one.load->loadType] = true;
  return std::ranges::any_of(apart_, [&](const Load& one) { return !acts[one.load->loadType]; });
}

Effects FamilySearch::AddUp(const Choice& choice) const {
  Effects sums = others_[choice.whole];
  for (const Load& one : apart_)
    AddTimes(sums, choice.absent.contains(*one.load) ? one.absent : one.Acting(choice.whole), 1);
  return sums;
}

void FamilySearch::Cover(const Effects& sums) {
  for (size_t place = 0; place < sums.size(); ++place) {
    least_[place] = std::min(least_[place], sums[place]);
    greatest_[place] = std::max(greatest_[place], sums[place]);
  }
}
}  // namespace

std::vector<PartOfCombination> FindWorstLoadsApart(const AnalysisInput& input, const Arrangement& arrangement,
                                                   const std::vector<Combination>& combinations, bool opposed,
                                                   const std::vector<PartOfCombination>& parts) {
  const SearchedMember member{input, arrangement, combinations, opposed};
  std::vector<PartOfCombination> worst;
  for (const Family& family : ListFamilies(combinations, parts))
    for (PartOfCombination& part : FamilySearch(member, family).Run()) worst.push_back(std::move(part));
  return worst;
}
