// What both countries' combinations share: the choices of spans, live loads that oppose one another, and winds and
// earthquakes of several sides.
#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <tuple>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "common/units/UnitConversion.h"

std::vector<unsigned> GetWorstPatterns(const LoadsPresent& loads) {
  const int spanCount = loads.spanCount;
  const unsigned all = (1u << spanCount) - 1;
  std::vector<unsigned> patterns;
  const auto add = [&](unsigned spans) {
    if (spans != 0 && spans != all && std::ranges::find(patterns, spans) == patterns.end()) patterns.push_back(spans);
  };
  // Every other span from a first one up, and from a last one down.
  const auto from = [&](int first, int step) {
    unsigned spans = 0;
    for (int span = first; span >= 0 && span < spanCount; span += step) spans |= 1u << span;
    return spans;
  };
  add(from(0, 2));
  add(from(1, 2));
  for (int support = 1; support < spanCount; ++support) {
    const unsigned beside = from(support - 1, -2) | from(support, 2);
    add(beside);
    add(all & ~beside);
  }
  return patterns;
}

std::vector<unsigned> AddHalfSnow(std::vector<unsigned> patterns, const LoadsPresent& loads, const FLAGS& flags) {
  if (flags.snowHalfPattern && loads.HasSnowApart()) patterns.push_back(0);
  return patterns;
}

static void AddToNames(Combination& combination, const std::string& text) {
  for (std::string* name :
       {&combination.name, &combination.serviceName, &combination.nameWithoutImportance,
        &combination.serviceNameWithoutImportance, &combination.longName, &combination.longServiceName})
    if (!name->empty() && *name != "-") *name += text;
}

using VariableLoads = std::set<VariableLoad>;

static bool IsOccupancy(const VariableLoad& load) {
  return load.loadType == static_cast<int>(WMemberLoadType::Live);
}

// Where one type presses while another lifts.
static std::string NameTypes(const VariableLoads& loads, unsigned sense, const ChosenLoads& chosen) {
  if (chosen.sensesOfLive == chosen.sensesOfStorage || (sense & (PressesDown | LiftsUp)) == 0) return "";
  const auto has = [&](bool live) {
    return std::ranges::any_of(
        loads, [&](const VariableLoad& load) { return load.sense == sense && IsOccupancy(load) == live; });
  };
  return has(true) && has(false) ? "" : has(true) ? "L " : "other ";
}

static std::string NameLoads(const AnalysisInput& input, const VariableLoads& all, const VariableLoads& loads,
                             const ChosenLoads& chosen) {
  const bool column = IsColumnLike(input.usage);
  if (loads.empty()) return " (single loads at their least)";
  const bool sameSenses = chosen.sensesOfLive == chosen.sensesOfStorage;
  const bool live =
      sameSenses && std::ranges::all_of(loads, [](const VariableLoad& load) {
        const WMemberLoadType type = static_cast<WMemberLoadType>(load.loadType);
        return type != WMemberLoadType::Snow && type != WMemberLoadType::Wind && type != WMemberLoadType::Seismic;
      });
  // As they are entered: a positive moment turns the other way in the analysis.
  const std::tuple<unsigned, const char*, const char*> names[] = {
      {PressesDown, live ? "live down" : "loads down", "side loads +"},
      {LiftsUp, "loads up", "side loads -"},
      {TurnsPositive, "moments -", "moments -"},
      {TurnsNegative, "moments +", "moments +"},
      {Compresses, "", "axial loads"},
      {Stretches, "", "axial uplift"}};
  std::string text;
  for (const auto& [sense, onBeam, onColumn] : names) {
    if (std::ranges::none_of(loads, [&](const VariableLoad& load) { return load.sense == sense; })) continue;
    text += !text.empty() ? ", " : column ? " (only " : " (";
    text += NameTypes(loads, sense, chosen) + (column ? onColumn : onBeam);
    const auto show = [](float length, int scale = Scale::Inch) {
      return FactorText(std::round(double{FromInternalLength(length, DisplayUnitSystem, scale)} * 100) / 100);
    };
    const int feetOrMetres = DisplayUnitSystem == Imperial ? Scale::Foot : Scale::Metre;
    const auto beginsBesideAnother = [&](const VariableLoad& load) {
      return std::ranges::any_of(all, [&](const VariableLoad& other) {
        return other.sense == load.sense && other.place == load.place && other.end != load.end;
      });
    };
    for (const VariableLoad& load : loads) {
      if (load.sense != sense || !load.place) continue;
      text += " @" + show(*load.place, feetOrMetres);
      if (beginsBesideAnother(load)) text += "-" + show(load.end, feetOrMetres);
    }
    if (sense != Compresses && sense != Stretches) continue;
    const bool pulls = sense == Stretches;
    if (std::isfinite(chosen.least)) text += (pulls ? " of e < " : " of e >= ") + show(chosen.least);
    if (std::isfinite(chosen.greatest)) text += (pulls ? " of e > " : " of e <= ") + show(chosen.greatest);
  }
  return text + ")";
}

// On a column the other loads of one type are worst together unless something bends it the other way.
static bool MayOppose(const AnalysisInput& input, const LoadsPresent& loads, const VariableLoads& acting) {
  if (!IsColumnLike(input.usage)) return true;
  const auto sameType = [](const VariableLoad& one, const VariableLoad& other) {
    return one.loadType == other.loadType;
  };
  return loads.bendsBothWays && std::ranges::adjacent_find(acting, sameType) != acting.end();
}

// Or the other way round: on several spans either is worst without what else there is of its type.
static bool MayLiftBesideStorage(const VariableLoads& loads) {
  const auto has = [&](unsigned sense, bool live) {
    return std::ranges::any_of(loads, [&](const VariableLoad& load) {
      return load.sense == sense && IsOccupancy(load) == live &&
             !ActsOneWayAtATime(static_cast<WMemberLoadType>(load.loadType));
    });
  };
  return (has(LiftsUp, true) && has(PressesDown, false)) || (has(PressesDown, true) && has(LiftsUp, false));
}

// Fewer at a time.
static std::vector<unsigned> ListSubsets(unsigned senses) {
  std::vector<unsigned> subsets{senses};
  while (subsets.back() != 0) subsets.push_back((subsets.back() - 1) & senses);
  return subsets;
}

// Whatever a column's axial force and its moment at a place count, the loads that add to the sum are those of one sense
// across it, all that compress it on one side of some eccentricity, and all that stretch it on the other side.
static std::vector<ChosenLoads> ListChoices(const VariableLoads& loads) {
  constexpr size_t mostTried = 8;  // of many eccentricities some
  std::vector<ChosenLoads> axial{{Compresses}, {Stretches}, {0}};
  for (const unsigned senses : {0u + Compresses, Compresses | Stretches}) {
    std::set<float> eccentricities;
    for (const VariableLoad& load : loads)
      if ((load.sense & senses) != 0) eccentricities.insert(load.eccentricity);
    const size_t step = (eccentricities.size() + mostTried - 1) / mostTried;
    size_t place = 0;
    for (const float eccentricity : eccentricities) {
      if (place++ % step != 0) continue;
      axial.push_back({.senses = senses, .least = eccentricity});
      axial.push_back({.senses = senses, .greatest = eccentricity});
    }
  }
  unsigned senses = 0, sensesOfForces = 0;
  for (const VariableLoad& load : loads) {
    senses |= load.sense & ~(Compresses | Stretches);
    if (ActsOneWayAtATime(static_cast<WMemberLoadType>(load.loadType))) sensesOfForces |= load.sense;
  }
  std::vector<ChosenLoads> choices;
  for (const unsigned across : ListSubsets(senses))
    for (ChosenLoads choice : axial) {
      choice.senses |= across;
      choices.push_back(choice);
    }
  for (const unsigned ofForces : ListSubsets(sensesOfForces))
    if (ofForces != 0) choices.push_back({.sensesOfForces = ofForces});
  if (MayLiftBesideStorage(loads))
    for (const unsigned live : {AnySense + 0u, AnySense & ~PressesDown, AnySense & ~LiftsUp})
      for (const unsigned storage : {AnySense + 0u, AnySense & ~PressesDown, AnySense & ~LiftsUp})
        choices.push_back({.sensesOfLive = live, .sensesOfStorage = storage});
  return choices;
}

namespace {
// One of the combinations with some of its variable loads.
struct Part {
  size_t whole = 0;
  ChosenLoads chosen{};
};

VariableLoads FindActing(const LoadsPresent& loads, const Combination& combination, const ChosenLoads& chosen) {
  VariableLoads acting;
  for (const VariableLoad& load : loads.variableLoads)
    if (combination.factors[load.loadType] != 0 && chosen.Contains(load)) acting.insert(load);
  return acting;
}

// Also of the loads that have a place.
ChosenLoads LeaveOutOtherSenses(const VariableLoads& acting, ChosenLoads chosen) {
  for (const VariableLoad& load : acting)
    if (load.place && (load.sense & chosen.GetSenses(load)) == 0) chosen.without.insert(load);
  return chosen;
}

// Otherwise another combination of the code has these, but beside the moving load.
bool HaveSameTypes(const VariableLoads& all, const VariableLoads& some) {
  return std::ranges::all_of(all, [&](const VariableLoad& load) {
    return load.leavesHalf ||
           std::ranges::any_of(some, [&](const VariableLoad& other) { return other.loadType == load.loadType; });
  });
}

std::vector<Part> ListParts(const AnalysisInput& input, const LoadsPresent& loads,
                            const std::vector<Combination>& combinations) {
  const std::vector<ChosenLoads> choices = ListChoices(loads.variableLoads);
  const bool column = IsColumnLike(input.usage);
  std::vector<Part> parts;
  for (size_t i = 0; i < combinations.size(); ++i) {
    const VariableLoads acting = FindActing(loads, combinations[i], {});
    if (!MayOppose(input, loads, acting)) continue;
    std::set<VariableLoads> known{acting, VariableLoads{}};
    const bool moving = combinations[i].flags.isConcPosition;
    for (const ChosenLoads& choice : choices) {
      const ChosenLoads chosen = LeaveOutOtherSenses(acting, choice);
      const VariableLoads left = FindActing(loads, combinations[i], chosen);
      if (known.insert(left).second && (column || moving || HaveSameTypes(acting, left))) parts.push_back({i, chosen});
    }
  }
  return parts;
}

// Whether some of them may relieve the member of the others. Of a column's axial loads all choices are taken anyway.
bool TakeFromOneAnother(const AnalysisInput& input, const VariableLoads& loads) {
  const bool column = IsColumnLike(input.usage);
  const unsigned harmless = column ? Compresses | Stretches : PressesDown;
  const auto sameType = [](const VariableLoad& one, const VariableLoad& other) {
    return one.loadType == other.loadType;
  };
  return std::ranges::any_of(loads, [&](const VariableLoad& load) { return (load.sense & harmless) == 0; }) &&
         (column ? std::ranges::adjacent_find(loads, sameType) != loads.end() : loads.size() > 1);
}

// Loads that take from one another act each by itself, as do patterned ones that aren't all along the member. At each
// place of the member those are worst that bend it one way there, beside the worst of the combinations that differ only
// in where their other loads stand. Loads that all press come close to it span by span, as rows of joists do: then only
// what is the worst of its span counts, or stands beside an opening.
class LoadsApart {
 public:
  LoadsApart(const AnalysisInput& input, const Arrangement& arrangement, const std::vector<Combination>& combinations,
             bool opposed)
      : input_(input), arrangement_(arrangement), combinations_(combinations), opposed_(opposed) {
    for (const LOAD& load : input.loads)
      if (IsMark(load) && load.loadType != LoadCode::PointOfInterest) openings_.push_back(&load);
  }

  std::vector<Part> Find(const std::vector<Part>& parts) {
    using Factors = Combination::TypeFactors;
    std::map<std::tuple<Factors, Factors, float, PrincipalLoad, bool, bool, int>, Family> families;
    const auto familyOf = [&](const Part& part) -> Family& {
      const Combination& whole = combinations_[part.whole];
      return families[{whole.factors, whole.serviceFactors, whole.durationFactor, whole.principalLoad,
                       whole.flags.isFire, whole.noDeflection, whole.alternative}];
    };
    for (size_t i = 0; i < combinations_.size(); ++i)
      if (!combinations_[i].isSelfWeight) familyOf({i}).wholes.push_back({i});
    for (const Part& part : parts) familyOf(part).parts.push_back(part);
    for (const auto& [key, family] : families) FindInFamily(family);
    return std::move(worst_);
  }

 private:
  struct Family {
    std::vector<Part> wholes, parts;
  };
  // At each place: shears, moments, reactions and deflections, these also without the permanent loads.
  using Effects = std::vector<double>;
  struct Load {
    const VariableLoad* load;
    std::vector<Effects> acting;  // by whole; of one that has a place the same for all
    Effects absent;               // half the snow stays

    const Effects& Acting(size_t whole) const { return acting[acting.size() == 1 ? 0 : whole]; }
  };
  struct Choice {
    size_t whole = 0;  // of the family
    VariableLoads absent{};
    double sum = 0;
  };

  Effects ListEffects(size_t index, const Combination& combination) const;
  bool IsBesideOpening(int span, double share) const;
  void ListStretches();
  double FindCovered(size_t place, int way) const;
  bool ReplacesParts(const Combination& combination) const;
  Load& FindLoad(const VariableLoad& load, size_t wholes, size_t places);
  void FindInFamily(const Family& family);
  Choice FindWorst(size_t place, int way) const;
  bool LacksType(const Choice& choice) const;
  Effects AddUp(const Choice& choice) const;
  void Cover(const Effects& sums);

  const AnalysisInput& input_;
  const Arrangement& arrangement_;
  const std::vector<Combination>& combinations_;
  const bool opposed_;
  std::vector<const LOAD*> openings_;
  std::vector<Part> worst_;
  // Of the family in work:
  std::vector<Effects> others_;  // of the other loads, by whole
  std::array<bool, LoadTypeCount> othersByType_{};
  std::vector<Load> apart_;
  Effects least_, most_;  // of the choices that are taken
  using Stretch = std::pair<size_t, size_t>;
  std::vector<Stretch> stretches_;  // of effects whose worst stands for each place
  size_t firstLive_ = 0;            // of the deflections without permanent loads: one limit holds for both signs
};

void AddTimes(std::vector<double>& sums, const std::vector<double>& effects, double times) {
  for (size_t place = 0; times != 0 && place < sums.size(); ++place) sums[place] += times * effects[place];
}

LoadsApart::Effects LoadsApart::ListEffects(size_t index, const Combination& combination) const {
  const LoadCase& loadCase = arrangement_.results.cases[index];
  const float factor = combination.factors[loadCase.loadType], service = combination.serviceFactors[loadCase.loadType];
  constexpr double rounding = 1e-6;
  const bool permanent =
      loadCase.slot == FactorSlot::D || (input_.options.AnalyzeForCSA() && loadCase.slot == FactorSlot::Ds);
  Effects effects;
  for (const auto& [values, times] : {std::pair{&loadCase.shear, factor},
                                      {&loadCase.moment, factor},
                                      {&loadCase.reaction, factor},
                                      {&loadCase.deflection, service},
                                      {&loadCase.deflection, permanent || combination.noDeflection ? 0 : service}}) {
    double largest = 0;
    for (const double value : *values) largest = std::max(largest, std::abs(value));
    for (const double value : *values) effects.push_back(std::abs(value) > rounding * largest ? times * value : 0);
  }
  return effects;
}

bool LoadsApart::IsBesideOpening(int span, double share) const {
  const double x = std::lerp(double{input_.beam.locations[span]}, double{input_.beam.locations[span + 1]}, share);
  const double near = ToInternalLength(1, Metric, Scale::Millimetre);
  return std::ranges::any_of(openings_, [&](const LOAD* opening) {
    return std::abs(opening->start - x) <= opening->startMagnitude / 2 + near;
  });
}

void LoadsApart::ListStretches() {
  stretches_.clear();
  const bool allPress = std::ranges::all_of(apart_, [](const Load& one) { return one.load->sense == PressesDown; });
  const auto add = [&](size_t count) {
    const size_t from = stretches_.size();
    for (size_t i = 0; i < count; ++i)
      stretches_.push_back(allPress ? Stretch{from, from + count} : Stretch{from + i, from + i + 1});
  };
  const LoadArrangement& all = arrangement_.results;
  const auto addSpans = [&](const std::vector<int>& first) {
    for (size_t span = 0; span + 1 < first.size(); ++span) add(first[span + 1] - first[span]);
  };
  addSpans(all.firstStation);  // shears
  addSpans(all.firstStation);  // moments
  for (size_t span = 0; !openings_.empty() && span + 1 < all.firstStation.size(); ++span)
    for (int i = all.firstStation[span]; i < all.firstStation[span + 1]; ++i)
      if (IsBesideOpening(static_cast<int>(span), all.station[i] / all.station[all.firstStation[span + 1] - 1]))
        for (const size_t place : {size_t(i), i + all.station.size()}) stretches_[place] = {place, place + 1};
  for (size_t node = 0; node < all.cases.front().reaction.size(); ++node) add(1);
  addSpans(all.firstPoint);
  firstLive_ = stretches_.size();
  for (size_t span = 0; span + 1 < all.firstPoint.size(); ++span)
    stretches_.resize(firstLive_ + all.firstPoint[span + 1],
                      {firstLive_ + all.firstPoint[span], firstLive_ + all.firstPoint[span + 1]});
}

double LoadsApart::FindCovered(size_t place, int way) const {
  double covered = 0;
  for (size_t i = stretches_[place].first; i < stretches_[place].second; ++i)
    covered = std::max(covered, place >= firstLive_ ? std::max(most_[i], -least_[i]) : way > 0 ? most_[i] : -least_[i]);
  return covered;
}

LoadsApart::Load& LoadsApart::FindLoad(const VariableLoad& load, size_t wholes, size_t places) {
  const auto known = std::ranges::find_if(apart_, [&](const Load& one) { return *one.load == load; });
  if (known != apart_.end()) return *known;
  return apart_.emplace_back(&load, std::vector(load.place ? 1 : wholes, Effects(places)), Effects(places));
}

// Rows of patterned loads would make many that are never the worst.
bool LoadsApart::ReplacesParts(const Combination& combination) const {
  return input_.beam.spanCount > 1 && std::ranges::any_of(arrangement_.cases, [&](const CaseLoads& loads) {
           return combination.factors[loads.loadType] != 0 && loads.variable.place &&
                  (loads.variable.patterned || ActsOneWayAtATime(static_cast<WMemberLoadType>(loads.loadType)));
         });
}

void LoadsApart::FindInFamily(const Family& family) {
  constexpr double asBad = 0.999;
  const std::vector<Part>& wholes = family.wholes;
  const Combination& first = combinations_[wholes.front().whole];
  const std::vector<Part> parts = ReplacesParts(first) ? std::vector<Part>() : family.parts;
  apart_.clear();
  others_.clear();
  othersByType_ = {};
  std::vector<Effects> sums;  // of all loads, by whole and by part
  for (size_t i = 0; i < arrangement_.cases.size(); ++i) {
    const CaseLoads& loads = arrangement_.cases[i];
    if (first.factors[loads.loadType] == 0) continue;
    const Effects effects = ListEffects(i, first);
    others_.resize(wholes.size(), Effects(effects.size()));
    sums.resize(wholes.size() + parts.size(), Effects(effects.size()));
    const auto share = [&](const Part& part, const ChosenLoads& chosen) {
      return GetActingPart(loads, combinations_[part.whole], chosen);
    };
    for (size_t k = 0; k < wholes.size(); ++k) AddTimes(sums[k], effects, share(wholes[k], {}));
    for (size_t k = 0; k < parts.size(); ++k)
      AddTimes(sums[wholes.size() + k], effects, share(parts[k], parts[k].chosen));
    if (loads.variable.place || (opposed_ && loads.variable.sense != 0)) {
      Load& load = FindLoad(loads.variable, wholes.size(), effects.size());
      for (size_t k = 0; k < load.acting.size(); ++k)
        AddTimes(load.acting[k], effects, share(wholes[k], {.apart = true}));
      AddTimes(load.absent, effects, share(wholes[0], {.without = {loads.variable}, .apart = true}));
    } else {
      othersByType_[loads.loadType] = true;
      for (size_t k = 0; k < wholes.size(); ++k) AddTimes(others_[k], effects, share(wholes[k], {}));
    }
  }
  worst_.insert(worst_.end(), parts.begin(), parts.end());
  if (apart_.empty()) return;
  const size_t places = others_.front().size();
  ListStretches();
  least_.assign(places, 0);
  most_.assign(places, 0);
  for (const Effects& sum : sums) Cover(sum);
  for (size_t place = 0; place < places; ++place)
    for (const int way : {1, -1}) {
      const Choice worst = FindWorst(place, way);
      if (asBad * worst.sum <= FindCovered(place, way)) continue;
      if (LacksType(worst)) continue;
      worst_.push_back({wholes[worst.whole].whole, {.without = worst.absent, .apart = true}});
      Cover(AddUp(worst));
    }
}

LoadsApart::Choice LoadsApart::FindWorst(size_t place, int way) const {
  Choice worst;
  const auto effect = [&](const Load& one, size_t whole) {
    return std::max(way * one.Acting(whole)[place], way * one.absent[place]);
  };
  for (size_t whole = 0; whole < others_.size(); ++whole) {
    double sum = way * others_[whole][place];
    for (const Load& one : apart_)
      if (!one.load->place) sum += effect(one, whole);
    if (whole == 0 || sum > worst.sum) worst.whole = whole, worst.sum = sum;
  }
  for (const Load& one : apart_) {
    if (one.load->place) worst.sum += effect(one, 0);
    if (way * one.Acting(worst.whole)[place] <= way * one.absent[place]) worst.absent.insert(*one.load);
  }
  return worst;
}

// Then another combination of the code has the rest.
bool LoadsApart::LacksType(const Choice& choice) const {
  std::array<bool, LoadTypeCount> acts = othersByType_;
  for (const Load& one : apart_)
    if (one.load->leavesHalf || !choice.absent.contains(*one.load)) acts[one.load->loadType] = true;
  return std::ranges::any_of(apart_, [&](const Load& one) { return !acts[one.load->loadType]; });
}

LoadsApart::Effects LoadsApart::AddUp(const Choice& choice) const {
  Effects sums = others_[choice.whole];
  for (const Load& one : apart_)
    AddTimes(sums, choice.absent.contains(*one.load) ? one.absent : one.Acting(choice.whole), 1);
  return sums;
}

void LoadsApart::Cover(const Effects& sums) {
  for (size_t place = 0; place < sums.size(); ++place) {
    least_[place] = std::min(least_[place], sums[place]);
    most_[place] = std::max(most_[place], sums[place]);
  }
}
}  // namespace

void AddLiveLoadsOfOneSense(const AnalysisInput& input, LoadsPresent loads, const Arrangement& arrangement,
                            std::vector<Combination>& combinations) {
  if (combinations.empty()) return;
  const Combination& first = combinations.front();
  std::erase_if(loads.variableLoads, [](const VariableLoad& load) { return load.place.has_value(); });  // as it is cut
  for (const CaseLoads& one : arrangement.cases)
    if (one.variable.sense != 0 && !one.moving && !IsReplacedByMovingLoad(one, first))
      loads.variableLoads.insert(one.variable);
  std::vector<Part> parts = ListParts(input, loads, combinations);
  const bool opposed = TakeFromOneAnother(input, loads.variableLoads);
  const bool apart = opposed || std::ranges::any_of(loads.variableLoads,
                                                    [](const VariableLoad& load) { return load.place.has_value(); });
  // Wherever the moving load stands, its combinations are the same.
  if (apart && !first.flags.isConcPosition) parts = LoadsApart(input, arrangement, combinations, opposed).Find(parts);
  for (const Part& part : parts) {
    Combination combination = combinations[part.whole];
    combination.chosen = part.chosen;
    AddToNames(combination,
               NameLoads(input, loads.variableLoads, FindActing(loads, combination, part.chosen), part.chosen));
    combinations.push_back(std::move(combination));
  }
}

void SeparateAlternatives(const LoadsPresent& loads, std::vector<Combination>& combinations) {
  if (std::ranges::none_of(loads.alternatives, [](const auto& one) { return one.number != 0; })) return;
  std::vector<Combination> apart;
  for (const Combination& whole : combinations) {
    const size_t before = apart.size();
    for (const auto& [number, type] : loads.alternatives) {
      if (whole.factors[type] == 0 && whole.serviceFactors[type] == 0) continue;
      apart.push_back(whole);
      Combination& one = apart.back();
      one.alternative = number;
      if (number == 0) continue;
      if (type == static_cast<int>(WMemberLoadType::Seismic)) {  // it is there for strength alone
        one.noDeflection = true;
        one.serviceName = one.longServiceName = one.serviceNameWithoutImportance = "-";
      }
      AddToNames(one, " #" + std::to_string(number));
    }
    if (apart.size() == before) apart.push_back(whole);
  }
  combinations = std::move(apart);
}
