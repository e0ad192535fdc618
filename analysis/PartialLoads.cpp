#include "analysis/PartialLoads.h"

#include <algorithm>
#include <limits>
#include <map>
#include <set>
#include <tuple>
#include <utility>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/LoadTerms.h"
#include "analysis/WorstChoice.h"
#include "common/units/UnitConversion.h"

namespace {
bool IsPermanent(const AnalysisInput& input, const LOAD& load) {
  return load.loadType == LoadCode::Dead || (load.loadType == LoadCode::StorageOrSoil && input.options.AnalyzeForCSA());
}

bool IsWindOrEarthquake(int loadType) {
  return loadType == static_cast<int>(WMemberLoadType::Wind) || loadType == static_cast<int>(WMemberLoadType::Seismic);
}

// True for loads that can't act on only one side of an opening. A moment causes the same shear on both sides.
bool ActsOnWholeMember(const LOAD& load) {
  return IsWindOrEarthquake(static_cast<int>(LoadTypeIndex(load.loadType))) || load.distribution == LoadCode::Moment;
}

// True if the load may add to the shear that loads on one side of an opening cause, although it acts on the other side
// too. Loads that press down can't. In Canada earthquakes count, because no other combination has them together with
// loads on one side.
bool MayAddToOneSide(const AnalysisInput& input, const LOAD& load) {
  if (IsMark(load) || IsPermanent(input, load) || load.distribution == LoadCode::Axial) return false;
  return SenseOf(load) != PressesDown || (load.loadType == LoadCode::Earthquake && input.options.AnalyzeForCSA());
}

// Cuts a load to the part between two places. Returns false if nothing is left.
bool Cut(LOAD& load, float from, float to) {
  const float start = load.start, end = load.end, w1 = load.startMagnitude, w2 = load.endMagnitude;
  if (load.distribution == LoadCode::Point || load.distribution == LoadCode::Moment)
    return start >= from && start <= to;
  load.start = std::max(start, from);
  load.end = std::min(end, to);
  if (load.end <= load.start) return false;
  const auto at = [&](float x) { return w1 + (w2 - w1) * (x - start) / (end - start); };
  if (load.distribution == LoadCode::Triangle || load.distribution == LoadCode::Trapezoid) {
    load.startMagnitude = at(load.start);
    load.endMagnitude = at(load.end);
    load.distribution = LoadCode::Trapezoid;
  }
  return true;
}

// Returns the names of the loads that remain without some others, like "D+L+S".
std::string NameLoadsLeft(const LoadsPresent& loads, bool canada) {
  using enum WMemberLoadType;
  const std::pair<WMemberLoadType, const char*> letters[] = {{Dead, "D"},
                                                             {Live, "L"},
                                                             {StorageLiveUS, canada ? "Ds" : "Ls"},
                                                             {RoofLive, canada ? "Ls" : "Lr"},
                                                             {Snow, "S"},
                                                             {Wind, "W"},
                                                             {Seismic, "E"},
                                                             {Impact, "I"}};
  std::string name;
  for (const auto& [type, letter] : letters)
    if (loads.Has(type)) name += (name.empty() ? "" : "+") + std::string(letter);
  return name;
}

Combination CombineAll(const AnalysisInput& input, const LoadsPresent& loads) {
  return (input.options.AnalyzeForCSA() ? CSAAllLoadsCombo : AllLoadsCombo)(input, loads);
}

// Adds combinations with 0.9 D in Canada, since dead load may help. Separates winds and earthquakes that act one at a
// time.
std::vector<Combination> Complete(const AnalysisInput& input, const LoadsPresent& loads,
                                  std::vector<Combination> combinations) {
  if (input.options.AnalyzeForCSA()) {
    for (size_t i = 0, count = combinations.size(); i < count; ++i) {
      Combination light = combinations[i];
      light.factors[static_cast<int>(WMemberLoadType::Dead)] = 0.9f;
      light.flags.deadPass09 = light.noDeflection = true;
      combinations.push_back(std::move(light));
    }
  }
  SeparateAlternatives(loads, combinations);
  return combinations;
}

// Returns a combination of all loads, and others without the loads of short duration. Short loads can make a
// combination less severe: the wood is stronger under them, and wind may cause uplift that relieves the member of other
// loads. Stops when no load is left that may be on a part of the span.
std::vector<Combination> CombineByDuration(const AnalysisInput& input, LoadsPresent loads) {
  using enum WMemberLoadType;
  using Types = std::vector<WMemberLoadType>;
  const bool canada = input.options.AnalyzeForCSA();
  const auto hasAny = [&](const Types& types) {
    return std::ranges::any_of(types, [&](WMemberLoadType type) { return loads.Has(type); });
  };
  std::vector<Combination> combinations{CombineAll(input, loads)};
  for (const Types& shortest : {Types{Wind, Seismic, Impact}, canada ? Types() : Types{RoofLive}, Types{Snow}}) {
    if (!hasAny(shortest)) continue;
    for (const WMemberLoadType type : shortest) loads.present[static_cast<int>(type)] = false;
    if (!hasAny({Live, Snow, canada ? StorageLiveCanada : StorageLiveUS, RoofLive})) break;
    combinations.emplace_back(CombineAll(input, loads)).texts.Edit().name = NameLoadsLeft(loads, canada);
  }
  return Complete(input, loads, std::move(combinations));
}

// Returns a combination for each choice of the load types that may be absent, except for that without any of them. Soil
// may be absent, too.
std::vector<Combination> CombineChoices(const AnalysisInput& input, const LoadsPresent& loads) {
  using enum WMemberLoadType;
  const bool canada = input.options.AnalyzeForCSA();
  std::vector<int> variable;
  for (const WMemberLoadType type : {Live, Snow, Wind, RoofLive, Seismic, canada ? SoilDead : StorageLiveUS, Impact})
    if (loads.Has(type)) variable.push_back(static_cast<int>(type));
  std::vector<Combination> combinations;
  for (unsigned choice = 1; choice < 1u << variable.size(); ++choice) {
    LoadsPresent chosen = loads;
    for (size_t i = 0; i < variable.size(); ++i) chosen.present[variable[i]] = (choice >> i & 1) != 0;
    combinations.emplace_back(CombineAll(input, chosen)).texts.Edit().name = NameLoadsLeft(chosen, canada);
  }
  return Complete(input, loads, std::move(combinations));
}

// Finds the combinations that use the most of the resistance next to an opening.
class WorstAtOpening {
 public:
  WorstAtOpening(const AnalysisInput& input, const Arrangement& arrangement, const LOAD& opening);
  void Try(const Combination& combination, int number);
  // From now on, only greater forces than these count.
  void StartFrom(const ForcesAtOpening& forces);
  // Raises these forces to the greatest ones of the combinations so far.
  void Raise(ForcesAtOpening& forces) const;
  // Notes what the loads of this arrangement, which act on one side of the opening, add to the forces at most.
  void RaiseLimits(ForcesAtOpening& forces) const;
  // True if the combination may exceed one of these forces. The loads of this arrangement are on the whole member;
  // `forces` tells what live loads and snow cause on one side.
  bool MayExceed(const ForcesAtOpening& forces, const Combination& combination) const;
  // Returns the numbers of the combinations that use more of the resistance than all others, for some force.
  std::set<int> GetWorst() const;

 private:
  // Loads that act together. `mayBeAbsent`: other loads of the same type may act without them.
  struct Group {
    int type = 0;
    FactorSlot slot = FactorSlot::D;
    bool mayBeAbsent = false, leavesHalf = false;
  };
  struct Greatest {
    double value = 0;
    int number = 0;  // of the combination
    void Raise(double other, int numberOfOther);
  };
  // A shear, a moment, or a sum of both, in one direction.
  struct Force {
    bool isShear = false;
    std::vector<double> ofCase;  // the effect of each load case without load factors
    Greatest force;              // counts for products that are not stronger under short loads
    Greatest demand;             // force divided by the factor for load duration
  };
  void AddForces(size_t station, double openingLength);
  // The effect of a group of loads without load factors: if it acts, and what is left if it is absent.
  struct GroupSum {
    double acting = 0, absent = 0;
  };
  struct Sums {
    std::vector<GroupSum> ofGroup;  // for each force and each group
    // For each load type and each force: the most that the loads of this type can cause. Most combinations can't exceed
    // the others by these limits alone.
    std::array<std::vector<double>, LoadTypeCount> limits;
  };
  const Sums& SumGroups(const Combination& combination);
  void FindLimits(Sums& sums) const;
  Effect AddUp(const GroupSum* sums, const std::vector<Effect>& factors) const;
  std::vector<Effect> GetFactors(const Combination& combination) const;

  const Arrangement& arrangement_;
  const DurationFactors durations_;
  const bool canada_;
  std::vector<size_t> groupOfCase_;
  std::vector<ChosenLoads> withoutCase_;  // for each load case: all loads but this one
  std::vector<Group> groups_;
  std::vector<Force> forces_;
  // The forces under each group of loads. The key is what the acting loads depend on: pattern, number of the wind, and
  // whether there is snow.
  std::map<std::tuple<unsigned, int, bool>, Sums> sums_;
  std::vector<double> limits_;  // for each force: its upper limit under the combination that is tried
};

WorstAtOpening::WorstAtOpening(const AnalysisInput& input, const Arrangement& arrangement, const LOAD& opening)
    : arrangement_(arrangement),
      durations_{input.settings.durationFactors[0], input.settings.durationFactors[1]},
      canada_(input.options.AnalyzeForCSA()) {
  // If all variable loads press down, loads of one type always act together.
  const bool oppose = std::ranges::any_of(arrangement.cases, [](const CaseLoads& one) {
    return one.variable.sense != 0 && one.variable.sense != PressesDown;
  });
  std::map<std::tuple<int, int, VariableLoad>, size_t> known;
  for (size_t i = 0; i < arrangement.cases.size(); ++i) {
    const CaseLoads& one = arrangement.cases[i];
    const auto [group, isNew] = known.emplace(std::tuple(one.loadType, one.alternative, one.variable), known.size());
    if (isNew) {
      const bool mayBeAbsent = oppose && one.variable.sense != 0;
      groups_.push_back({one.loadType, arrangement.results.cases[i].slot, mayBeAbsent, one.variable.leavesHalf});
    }
    groupOfCase_.push_back(group->second);
    withoutCase_.push_back({.without = {one.variable}, .apart = true});
  }
  const LoadArrangement& results = arrangement.results;
  const int span = SpanOf(input.beam, opening);
  const float reach = opening.startMagnitude / 2 + ToInternalLength(1, Metric, Scale::Millimetre);
  for (int i = results.firstStation[span]; i < results.firstStation[span + 1]; ++i)
    if (std::abs(input.beam.locations[span] + results.station[i] - opening.start) <= reach)
      AddForces(i, opening.startMagnitude);
}

// Adds the forces on which the checks of an opening depend. Shear also bends the parts above and below the opening, and
// shear and moment together may split the member: the sums have about the proportions of these checks.
void WorstAtOpening::AddForces(size_t station, double openingLength) {
  const std::pair<double, double> sums[] = {{1, 0},
                                            {0, 1},
                                            {openingLength / 4, 1},
                                            {-openingLength / 4, 1},
                                            {32 * openingLength, 1},
                                            {-32 * openingLength, 1}};
  for (const auto& [ofShear, ofMoment] : sums)
    for (const double way : {1, -1}) {
      Force& force = forces_.emplace_back(ofMoment == 0);
      for (const LoadCase& one : arrangement_.results.cases)
        force.ofCase.push_back(way * (ofShear * one.shear[station] + ofMoment * one.moment[station]));
    }
}

const WorstAtOpening::Sums& WorstAtOpening::SumGroups(const Combination& combination) {
  const bool hasSnow = combination.factors[static_cast<int>(WMemberLoadType::Snow)] != 0;
  const auto [known, isNew] = sums_.try_emplace({combination.pattern, combination.alternative, hasSnow});
  Sums& sums = known->second;
  if (!isNew) return sums;
  sums.ofGroup.assign(forces_.size() * groups_.size(), {});
  for (size_t i = 0; i < arrangement_.cases.size(); ++i) {
    const CaseLoads& one = arrangement_.cases[i];
    const double acting = GetActingPart(one, combination, {});
    const double absent = GetActingPart(one, combination, withoutCase_[i]);
    for (size_t force = 0; force < forces_.size(); ++force) {
      GroupSum& sum = sums.ofGroup[force * groups_.size() + groupOfCase_[i]];
      sum.acting += acting * forces_[force].ofCase[i];
      sum.absent += absent * forces_[force].ofCase[i];
    }
  }
  FindLimits(sums);
  return sums;
}

void WorstAtOpening::FindLimits(Sums& sums) const {
  for (size_t i = 0; i < groups_.size(); ++i) {
    std::vector<double>& limits = sums.limits[groups_[i].type];
    limits.resize(forces_.size());
    for (size_t force = 0; force < forces_.size(); ++force) {
      const GroupSum& sum = sums.ofGroup[force * groups_.size() + i];
      limits[force] += groups_[i].mayBeAbsent ? std::max(sum.acting, sum.absent) : sum.acting;
    }
  }
}

// Returns the force under the loads that act. Loads that may be absent are left out if they reduce the force. If that
// leaves none of their type, all loads count: there is another combination without this type. `sums`, `factors`: for
// each group.
Effect WorstAtOpening::AddUp(const GroupSum* sums, const std::vector<Effect>& factors) const {
  Effect all, worst;
  std::array<bool, LoadTypeCount> isPresent{}, acts{};
  for (size_t i = 0; i < groups_.size(); ++i) {
    const Group& group = groups_[i];
    const bool isLeftOut = group.mayBeAbsent && sums[i].acting <= sums[i].absent;
    all = all + factors[i] * sums[i].acting;
    worst = worst + factors[i] * (isLeftOut ? sums[i].absent : sums[i].acting);
    if (factors[i].factored == 0) continue;
    isPresent[group.type] = true;
    acts[group.type] |= !isLeftOut || group.leavesHalf;
  }
  return acts == isPresent ? worst : all;
}

// Returns the factors of a combination for each group of loads.
std::vector<Effect> WorstAtOpening::GetFactors(const Combination& combination) const {
  std::vector<Effect> factors;
  factors.reserve(groups_.size());
  for (const Group& group : groups_) {
    const double factor = combination.factors[group.type];
    const TermShares terms = GetTermShares(group.slot, combination.principalLoad);
    factors.push_back(factor == 0 ? Effect() : Effect{factor, terms.standard, terms.lasting});
  }
  return factors;
}

void WorstAtOpening::Greatest::Raise(double other, int numberOfOther) {
  constexpr double rounding = 1.0001;
  if (other > NoForce + rounding * value) value = other, number = numberOfOther;
}

void WorstAtOpening::Try(const Combination& combination, int number) {
  const Sums& sums = SumGroups(combination);
  limits_.assign(forces_.size(), 0);
  for (int type = 0; type < LoadTypeCount; ++type)
    for (size_t i = 0; i < sums.limits[type].size(); ++i)
      limits_[i] += combination.factors[type] * sums.limits[type][i];
  std::vector<Effect> factors;
  const bool isDurationOpen = canada_ && std::abs(combination.durationFactor - 1) < NoForce;
  const double leastDuration = isDurationOpen ? durations_.GetLeast() : combination.durationFactor;
  for (size_t i = 0; i < forces_.size(); ++i) {
    if (limits_[i] <= std::min(forces_[i].force.value, leastDuration * forces_[i].demand.value)) continue;
    if (factors.empty()) factors = GetFactors(combination);
    const Effect sum = AddUp(&sums.ofGroup[i * groups_.size()], factors);
    forces_[i].force.Raise(sum.factored, number);
    forces_[i].demand.Raise(isDurationOpen ? durations_.GetDemand(sum) : sum.factored / combination.durationFactor,
                            number);
  }
}

void WorstAtOpening::StartFrom(const ForcesAtOpening& forces) {
  if (!forces.areComparable || forces.all.size() != forces_.size()) return;
  for (size_t i = 0; i < forces_.size(); ++i) {
    forces_[i].force.value = forces.all[i].force;
    forces_[i].demand.value = forces.all[i].demand;
  }
}

void WorstAtOpening::Raise(ForcesAtOpening& forces) const {
  if (forces.all.empty()) forces.all.resize(forces_.size());
  if (forces.all.size() != forces_.size()) forces.areComparable = false;
  if (!forces.areComparable) return;
  for (size_t i = 0; i < forces_.size(); ++i) {
    ForceAtOpening& one = forces.all[i];
    one.isShear = forces_[i].isShear;
    one.force = std::max(one.force, forces_[i].force.value);
    one.demand = std::max(one.demand, forces_[i].demand.value);
  }
}

void WorstAtOpening::RaiseLimits(ForcesAtOpening& forces) const {
  if (!forces.areComparable) return;
  for (size_t i = 0; i < forces_.size(); ++i) {
    std::array<double, LoadTypeCount> pressing{}, lifting{};
    for (size_t k = 0; k < arrangement_.cases.size(); ++k) {
      const VariableLoad& load = arrangement_.cases[k].variable;
      if (load.sense == PressesDown || load.sense == LiftsUp)
        (load.sense == LiftsUp ? lifting : pressing)[load.loadType] += std::max(forces_[i].ofCase[k], 0.0);
    }
    ForceAtOpening& one = forces.all[i];
    for (int type = 0; type < LoadTypeCount; ++type) {
      one.pressing[type] = std::max(one.pressing[type], pressing[type]);
      one.lifting[type] = std::max(one.lifting[type], lifting[type]);
    }
  }
}

bool WorstAtOpening::MayExceed(const ForcesAtOpening& forces, const Combination& combination) const {
  constexpr double rounding = 1.0001;
  if (!forces.areComparable) return true;
  const bool isDurationOpen = canada_ && std::abs(combination.durationFactor - 1) < NoForce;
  const double duration = isDurationOpen ? durations_.permanent : combination.durationFactor;
  std::vector<std::pair<size_t, double>> whole;  // the cases on the whole member, with their load factors
  for (size_t k = 0; k < arrangement_.cases.size(); ++k) {
    const CaseLoads& loads = arrangement_.cases[k];
    const bool isOneSided =
        (loads.variable.sense & (PressesDown | LiftsUp)) != 0 && !IsWindOrEarthquake(loads.loadType);
    if (!isOneSided) whole.push_back({k, combination.factors[loads.loadType] * GetActingPart(loads, combination, {})});
  }
  for (size_t i = 0; i < forces_.size(); ++i) {
    const ForceAtOpening& known = forces.all[i];
    double most = 0;
    for (const auto& [k, factor] : whole) {
      const double effect = factor * forces_[i].ofCase[k];
      most += arrangement_.cases[k].variable.sense != 0 ? std::max(effect, 0.0) : effect;
    }
    for (int type = 0; type < LoadTypeCount; ++type)
      if (!IsWindOrEarthquake(type)) most += combination.factors[type] * (known.pressing[type] + known.lifting[type]);
    if (most > NoForce + rounding * std::min(known.force, duration * known.demand)) return true;
  }
  return false;
}

std::set<int> WorstAtOpening::GetWorst() const {
  std::set<int> numbers;
  for (const Force& force : forces_) numbers.insert({force.force.number, force.demand.number});
  return numbers;
}

// True if live loads or snow lift the member or turn it. Then pattern loads on the span of an opening may relieve it.
bool DoGravityLoadsLift(const LoadsPresent& loads) {
  return std::ranges::any_of(loads.variableLoads, [](const VariableLoad& load) {
    return load.sense != PressesDown && !ActsOneWayAtATime(static_cast<WMemberLoadType>(load.loadType));
  });
}

bool HasWindOrEarthquake(const Combination& combination) {
  for (int type = 0; type < LoadTypeCount; ++type)
    if (IsWindOrEarthquake(type) && combination.factors[type] != 0) return true;
  return false;
}
}  // namespace

int SpanOf(const BEAM& beam, const LOAD& opening) {
  int span = 0;
  while (span + 1 < beam.spanCount && beam.locations[span + 1] <= opening.start) ++span;
  return span;
}

std::vector<LOAD> GetPartialLoads(const AnalysisInput& input, const LOAD& opening, LoadedSide side,
                                  OneSidedLoads oneSided) {
  const BEAM& beam = input.beam;
  const int span = SpanOf(beam, opening);
  const float first = beam.locations[0], last = beam.locations[beam.spanCount];
  const bool pointlike = opening.distribution == LoadCode::RoundOpening && !input.options.edgesOfRoundHoles;
  const float half = pointlike ? 0 : opening.startMagnitude / 2;
  using Range = std::pair<float, float>;
  using Ranges = std::array<Range, 2>;
  const Ranges onLeft{Range{first, opening.start + half}, Range{beam.locations[span + 1], last}};
  const Ranges onRight{Range{opening.start - half, last}, Range{first, beam.locations[span]}};

  std::vector<LOAD> loads;
  for (LOAD load : input.loads) {
    const bool acrossOpening = oneSided == OneSidedLoads::GravityLoads && ActsOnWholeMember(load);
    if (IsMark(load) || IsPermanent(input, load) || load.distribution == LoadCode::Axial || acrossOpening) {
      loads.push_back(std::move(load));
      continue;
    }
    if (load.loadType == LoadCode::ConcentratedLive) continue;
    if (load.distribution == LoadCode::FullLine || load.distribution == LoadCode::FullArea) {
      load.distribution = load.distribution == LoadCode::FullLine ? LoadCode::PartialLine : LoadCode::PartialArea;
      load.start = first;
      load.end = last;
    }
    const bool onOtherSide = oneSided == OneSidedLoads::GravityLoads && SenseOf(load) == LiftsUp;
    for (const auto& [from, to] : (side == LoadedSide::Left) != onOtherSide ? onLeft : onRight) {
      LOAD part = load;
      if (Cut(part, from, to)) loads.push_back(std::move(part));
    }
  }
  return loads;
}

std::vector<Combination> SelectCombosWithCompanions(const AnalysisInput& input,
                                                    const std::vector<Combination>& ofCode) {
  using enum WMemberLoadType;
  std::vector<Combination> selected;
  if (!input.options.AnalyzeForCSA()) return selected;
  for (const Combination& combination : ofCode) {
    const auto has = [&](WMemberLoadType type) { return Factor(combination.factors, type) != 0; };
    const bool hasPattern = !combination.texts->pattern.empty();
    if (combination.isSelfWeight || combination.flags.isFire || hasPattern || has(Wind) || has(Seismic)) continue;
    if (has(Snow) && (has(Live) || has(StorageLiveCanada))) selected.push_back(combination);
  }
  return selected;
}

std::vector<Combination> PartialLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                           const Arrangement& arrangement, const LOAD& opening,
                                           const std::vector<Combination>& withCompanions, ForcesAtOpening& forces) {
  const unsigned span = 1u << SpanOf(input.beam, opening), patternCount = 1u << loads.spanCount;
  const auto setPattern = [&](Combination& combination, unsigned pattern) {
    combination.pattern = pattern;
    combination.texts.Edit().pattern = FormatPattern('L', loads.spanCount, pattern, false);
  };
  std::vector<Combination> combinations;
  WorstAtOpening worst(input, arrangement, opening);
  for (Combination& together : CombineByDuration(input, loads))
    for (unsigned pattern = 0; pattern < patternCount; ++pattern) {
      if ((pattern & span) == 0) continue;
      setPattern(together, pattern);
      combinations.push_back(together);
      worst.Try(together, 0);
    }
  // With wind and earthquakes, codes reduce live loads and snow. The usual combinations cover them on other spans.
  const bool lifts = DoGravityLoadsLift(loads);
  std::vector<Combination> choices = CombineChoices(input, loads);
  choices.insert(choices.end(), withCompanions.begin(), withCompanions.end());
  for (size_t i = 0; i < choices.size(); ++i)
    for (unsigned pattern = 0; pattern < patternCount; ++pattern) {
      if ((pattern & span) == 0 && (!lifts || HasWindOrEarthquake(choices[i]))) continue;
      choices[i].pattern = pattern;
      worst.Try(choices[i], static_cast<int>(i * patternCount + pattern + 1));
    }
  worst.Raise(forces);
  worst.RaiseLimits(forces);
  for (const int found : worst.GetWorst()) {
    if (found == 0) continue;  // one of the combinations above
    const unsigned number = found - 1;
    setPattern(combinations.emplace_back(choices[number / patternCount]), number % patternCount);
  }
  return combinations;
}

std::vector<Combination> SelectCombosWithWholeLoads(const AnalysisInput& input, const LoadsPresent& loads,
                                                    const std::vector<Combination>& ofCode) {
  if (std::ranges::none_of(input.loads, IsOpening)) return {};
  std::array<bool, LoadTypeCount> isOneSided{}, mayAdd{};
  for (const LOAD& load : input.loads) {
    if (IsMark(load) || IsPermanent(input, load) || load.distribution == LoadCode::Axial) continue;
    if (load.loadType == LoadCode::ConcentratedLive) continue;
    const size_t type = static_cast<size_t>(LoadTypeIndex(load.loadType));
    isOneSided[type] |= !ActsOnWholeMember(load);
    mayAdd[type] |= MayAddToOneSide(input, load);
  }
  std::vector<Combination> selected;
  for (const Combination& combination : ofCode) {
    const auto hasAny = [&](const std::array<bool, LoadTypeCount>& types) {
      for (int type = 0; type < LoadTypeCount; ++type)
        if (types[type] && combination.factors[type] != 0) return true;
      return false;
    };
    if (combination.isSelfWeight || combination.flags.isFire || !combination.texts->pattern.empty()) continue;
    if (hasAny(isOneSided) && hasAny(mayAdd)) selected.push_back(combination);
  }
  SeparateAlternatives(loads, selected);
  return selected;
}

// Leaves only forces that may govern. The greatest shear next to the opening counts, whatever its direction, and only
// glulam is also checked for moments.
static void LimitToChecks(const AnalysisInput& input, ForcesAtOpening& forces) {
  ForceAtOpening greatest;
  for (const ForceAtOpening& one : forces.all) {
    if (!one.isShear) continue;
    greatest.force = std::max(greatest.force, one.force);
    greatest.demand = std::max(greatest.demand, one.demand);
  }
  const bool isGlulam = input.checksWholeLoad;
  for (ForceAtOpening& one : forces.all) {
    if (one.isShear)
      one.force = greatest.force, one.demand = greatest.demand;
    else if (!isGlulam)
      one.force = one.demand = std::numeric_limits<double>::infinity();
  }
}

bool MayGovern(const std::vector<Combination>& combinations, const AnalysisInput& input, const Arrangement& arrangement,
               const LOAD& opening, ForcesAtOpening& forces) {
  if (combinations.empty()) return false;
  WorstAtOpening whole(input, arrangement, opening);
  for (const Combination& combination : combinations) whole.Try(combination, 0);
  whole.Raise(forces);
  LimitToChecks(input, forces);
  return std::ranges::any_of(combinations,
                             [&](const Combination& combination) { return whole.MayExceed(forces, combination); });
}

std::vector<Combination> ChooseGoverning(std::vector<Combination> combinations, const AnalysisInput& input,
                                         const LoadsPresent& loads, const Arrangement& arrangement, const LOAD& opening,
                                         ForcesAtOpening& forces) {
  const unsigned span = 1u << SpanOf(input.beam, opening), patternCount = 1u << loads.spanCount;
  WorstAtOpening worst(input, arrangement, opening);
  worst.StartFrom(forces);
  for (size_t i = 0; i < combinations.size(); ++i)
    for (unsigned pattern = 0; pattern < patternCount; ++pattern) {
      if ((pattern & span) == 0) continue;
      combinations[i].pattern = pattern;
      worst.Try(combinations[i], static_cast<int>(i * patternCount + pattern + 1));
    }
  worst.Raise(forces);
  std::vector<Combination> governing;
  for (const int found : worst.GetWorst()) {
    if (found == 0) continue;  // an earlier combination causes a greater force
    const unsigned number = found - 1, pattern = number % patternCount;
    Combination& combination = governing.emplace_back(combinations[number / patternCount]);
    combination.pattern = pattern;
    combination.texts.Edit().pattern = FormatPattern('L', loads.spanCount, pattern, false);
  }
  return governing;
}
