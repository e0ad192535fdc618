#include "analysis/DurationPatterns.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>
#include <set>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/GlulamPatterns.h"
#include "analysis/PatternForces.h"

namespace {
constexpr double LeastShareOfShear = 0.6;  // shears below this share of the greatest one in the span can't govern
// Every ninth place is in the sample that finds the governing combinations. A smaller sample misses more of them, so
// that all combinations have to be added up at all places. A larger one takes longer itself.
constexpr size_t SampleStep = 9;

// A range of places whose greatest demands are compared: the shears or moments of a span, or a single reaction.
struct Stretch {
  size_t from = 0, end = 0;
  double leastShare = 1;  // demands below this share of the greatest one in the range can't govern
};

// A place and a sign of the force there. A choice of loads has to exceed the demand `enough` to be added.
struct OpenPlace {
  size_t place = 0;
  bool negative = false;
  double enough = 0;
};

// The greatest demands of the combinations so far.
struct Demands {
  BothWays<double> atPlace;
  BothWays<size_t> causes;    // the combinations that cause these demands
  BothWays<double> greatest;  // the greatest of these demands in each `Stretch`
};

bool AreOfOneFamily(const Combination& one, const Combination& other) {
  return one.factors == other.factors && one.serviceFactors == other.serviceFactors &&
         one.principalLoad == other.principalLoad && one.noDeflection == other.noDeflection;
}

// True if the families have the same loads, but different factors on the dead load.
bool DifferInDeadLoad(const PatternFamily& one, const PatternFamily& other) {
  Combination::TypeFactors factors = one.whole.factors;
  factors[0] = other.whole.factors[0];
  return one.whole.factors != other.whole.factors && factors == other.whole.factors &&
         one.whole.principalLoad == other.whole.principalLoad;
}

// The search leaves out the own weight alone, and all combinations for a fire.
bool IsSearched(const Combination& combination) {
  return !combination.isSelfWeight && !combination.flags.isFire;
}

// Returns the combination with loads on all spans.
Combination TakeWhole(Combination combination) {
  combination.texts.SetPattern({});
  combination.pattern = AllSpans;
  return combination;
}

class DurationSearch {
 public:
  DurationSearch(const AnalysisInput& input, const Arrangement& arrangement, std::vector<Combination>& combinations)
      : input_(input), arrangement_(arrangement), combinations_(combinations), forces_(input, arrangement) {
    if (input.checksWholeLoad) glulam_.emplace(input, arrangement, forces_);
  }
  void Run();

 private:
  PatternFamily MakeFamily(const Combination& combination) const;
  std::vector<PatternFamily> ListFamilies() const;
  void ListPlaces();
  std::vector<double> ListOwnWeights() const;
  const CombinedForces& GetForces(size_t index);
  void SetOwnWeight(double weight);
  void CoverPlaces(size_t index, const CombinedForces& forces, size_t step = 1, bool everywhere = false);
  void Cover(size_t index, bool everywhere = false);
  std::set<size_t> ListGoverning() const;
  std::set<size_t> FindGoverningInSample();
  void ForgetDemands();
  BothWays<double> ListEnough() const;
  std::vector<OpenPlace> ListOpenPlaces(const CombinedForces& always, const std::vector<OptionalType>& loads,
                                        const BothWays<double>& greatest, const BothWays<double>& enough,
                                        const BothWays<double>* covered = nullptr) const;
  bool IsCoveredBy(const std::set<size_t>& combinations, const std::vector<PatternFamily>& families);
  void SearchPlaces(const PatternFamily& family);
  void Take(const PatternFamily& family, const Choice& choice);
  std::string DescribeSpans(const PatternFamily& family, const Choice& choice) const;

  const AnalysisInput& input_;
  const Arrangement& arrangement_;
  std::vector<Combination>& combinations_;
  PatternForces forces_;
  std::vector<CombinedForces> ofCombinations_;  // see `GetForces`
  std::optional<GlulamPatterns> glulam_;        // only for glulam beams
  std::vector<Stretch> stretches_;
  // True if some choice of loads may cause a greater force / KD at some place than all combinations so far.
  bool searchesPlaces_ = true;
  Demands known_;
};

PatternFamily DurationSearch::MakeFamily(const Combination& combination) const {
  PatternFamily family{.whole = TakeWhole(combination)};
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
    family.loads.push_back({i, 1 - family.always.back(), GetFactors(family.whole, loads.loadType)});
  }
  for (int type = 0; type < LoadTypeCount; ++type)
    if (mayGo[type] && !stays[type]) family.types.push_back(type);
  return family;
}

std::vector<PatternFamily> DurationSearch::ListFamilies() const {
  std::vector<PatternFamily> families;
  for (const Combination& combination : combinations_) {
    const auto isKnown = [&](const PatternFamily& known) { return AreOfOneFamily(known.whole, combination); };
    if (!IsSearched(combination) || !HasOpenDuration(combination)) continue;
    if (std::ranges::none_of(families, isKnown)) families.push_back(MakeFamily(combination));
  }
  // There is no choice either if each of the loads has to act.
  std::erase_if(families, [](const PatternFamily& family) { return family.loads.size() == family.types.size(); });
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
  for (size_t place = 2 * stations; place < forces_.GetPlaceCount(); ++place) stretches_.push_back({place, place + 1});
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

void DurationSearch::SetOwnWeight(double weight) {
  forces_.SetOwnWeight(weight);
  for (size_t i = 0; i < ofCombinations_.size(); ++i)
    if (std::vector<CombinedForces::Loads>& loads = ofCombinations_[i].loads; !loads.empty())
      loads.front().factors = forces_.GetFactorsOnOwnWeight(combinations_[i]);
}

// Returns the forces under a combination. They are listed when they are first needed.
const CombinedForces& DurationSearch::GetForces(size_t index) {
  ofCombinations_.resize(combinations_.size());
  CombinedForces& forces = ofCombinations_[index];
  if (forces.loads.empty()) forces = forces_.List(combinations_[index]);
  return forces;
}

// Raises the known demands at each place to those of a combination. `step`: 1 if `forces` has all places, or more for a
// sample of them. `everywhere`: also where the demand is too small to govern.
void DurationSearch::CoverPlaces(size_t index, const CombinedForces& forces, size_t step, bool everywhere) {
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
      if (factored <= forces_.GetDurations().permanent * std::max(known[negative][place], share * most[negative]))
        continue;
      const double demand = open ? forces_.GetDurations().GetDemand(forces[i] * (negative ? -1 : 1))
                                 : factored / combination.durationFactor;
      if (demand <= known[negative][place]) continue;
      known[negative][place] = demand;
      known_.causes[negative][place] = index;
      most[negative] = std::max(most[negative], demand);
    }
    for (const bool negative : {false, true}) known_.greatest[negative][stretch] = most[negative];
  }
}

// Raises all known demands that the search needs to those of a combination.
void DurationSearch::Cover(size_t index, bool everywhere) {
  if (!IsSearched(combinations_[index])) return;
  if (searchesPlaces_) CoverPlaces(index, GetForces(index), 1, everywhere);
  if (glulam_) glulam_->Cover(combinations_[index], GetForces(index));
}

void DurationSearch::ForgetDemands() {
  if (glulam_) glulam_->ForgetDemands();
  known_ = {};
  for (const bool negative : {false, true}) {
    known_.atPlace[negative].resize(forces_.GetPlaceCount());
    known_.causes[negative].resize(forces_.GetPlaceCount());
    known_.greatest[negative].resize(stretches_.size());
  }
}

// Returns the combinations that cause the greatest demands.
std::set<size_t> DurationSearch::ListGoverning() const {
  std::set<size_t> governing;
  for (const std::vector<size_t>& causes : known_.causes) governing.insert(causes.begin(), causes.end());
  return governing;
}

// True if no choice of loads can cause a greater force / KD at any place than these combinations.
bool DurationSearch::IsCoveredBy(const std::set<size_t>& combinations, const std::vector<PatternFamily>& families) {
  ForgetDemands();
  for (const size_t i : combinations)
    if (IsSearched(combinations_[i])) CoverPlaces(i, GetForces(i));
  const BothWays<double> enough = ListEnough();
  std::vector<BothWays<double>> greatest;  // by family
  for (const PatternFamily& family : families) {
    const CombinedForces always = forces_.ListAlways(family);
    const std::vector<OptionalType> loads = forces_.ListOptionalTypes(family);
    greatest.push_back(forces_.AddUpMost(always, loads));
    const BothWays<double>* covered = nullptr;
    for (size_t i = 0; i + 1 < greatest.size(); ++i)
      if (DifferInDeadLoad(families[i], family)) covered = &greatest[i];
    if (!ListOpenPlaces(always, loads, greatest.back(), enough, covered).empty()) return false;
  }
  return true;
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
std::vector<OpenPlace> DurationSearch::ListOpenPlaces(const CombinedForces& always,
                                                      const std::vector<OptionalType>& loads,
                                                      const BothWays<double>& greatest, const BothWays<double>& enough,
                                                      const BothWays<double>* covered) const {
  const double leastDuration = forces_.GetDurations().GetLeast();
  std::vector<OpenPlace> open;
  for (const auto& [from, end, leastShare] : stretches_)
    for (const bool negative : {false, true}) {
      const double *force = greatest[negative].data(), *least = enough[negative].data();
      for (size_t place = from; place < end; ++place) {
        if (force[place] <= leastDuration * least[place]) continue;
        if (covered && force[place] <= (*covered)[negative][place]) continue;
        if (forces_.LimitDemand(always[place], loads, place, negative ? -1 : 1) > least[place])
          open.push_back({place, negative, least[place]});
      }
    }
  return open;
}

void DurationSearch::SearchPlaces(const PatternFamily& family) {
  struct Found {
    size_t place = 0;
    bool negative = false;
    double demand = 0;
    Choice choice;
  };
  std::vector<Found> found;
  const CombinedForces always = forces_.ListAlways(family);
  const std::vector<OptionalType> loads = forces_.ListOptionalTypes(family);
  SizeFactor none;
  WorstChoice worst(
      forces_.GetDurations(), [&](const Choice& choice) { return forces_.HasAllTypes(family, choice); }, none);
  for (const auto& [place, negative, enough] :
       ListOpenPlaces(always, loads, forces_.AddUpMost(always, loads), ListEnough())) {
    const int way = negative ? -1 : 1;
    const Effects effects = forces_.GetEffects(family, place, way);
    worst.demand = enough;
    if (worst.Find(always[place] * way, effects, SortByEffect(effects)))
      found.push_back({place, negative, worst.demand, worst.choice});
  }
  std::ranges::sort(found, std::greater(), &Found::demand);
  for (const Found& one : found)
    if (one.demand > Worse * known_.atPlace[one.negative][one.place]) Take(family, one.choice);
}

void DurationSearch::Take(const PatternFamily& family, const Choice& choice) {
  Combination& combination = combinations_.emplace_back(family.whole);
  combination.parts = forces_.GetParts(family, choice);
  combination.texts.SetPattern(DescribeSpans(family, choice));
  Cover(combinations_.size() - 1, true);
}

// Returns the loaded spans by load type, as in "L:_L S:Ss". "p": a part of the loads of that span; "s": half the snow.
std::string DurationSearch::DescribeSpans(const PatternFamily& family, const Choice& choice) const {
  constexpr std::pair<WMemberLoadType, const char*> types[] = {
      {WMemberLoadType::Live, "L"}, {WMemberLoadType::StorageLiveCanada, "Ls"}, {WMemberLoadType::Snow, "S"}};
  std::string text;
  for (const auto& [type, name] : types) {
    std::string spans;
    for (int span = 0; span < input_.beam.spanCount; ++span) {
      bool some = false, all = true;
      for (size_t i = 0; i < choice.size(); ++i) {
        const CaseLoads& loads = arrangement_.cases[family.loads[i].loadCase];
        if (loads.loadType != static_cast<int>(type) || (loads.spans >> span & 1) == 0) continue;
        (choice[i] != 0 ? some : all) = choice[i] != 0;
      }
      const bool snow = type == WMemberLoadType::Snow;
      spans += !some ? (snow ? 's' : '_') : all ? name[0] : 'p';
    }
    if (GetFactors(family.whole, static_cast<int>(type)).factored == 0) continue;
    text += (text.empty() ? "" : " ") + std::string(name) + ":" + spans;
  }
  return text;
}

// Returns the combinations that cause the greatest demands at a sample of the places, which are mostly all that govern.
// Leaves out patterns that hardly ever govern, and loads of short duration, such as wind: with the same forces, other
// combinations are worse.
std::set<size_t> DurationSearch::FindGoverningInSample() {
  LoadsPresent loads;
  loads.spanCount = input_.beam.spanCount;
  std::vector<unsigned> patterns = GetWorstPatterns(loads);
  patterns.push_back(AllSpans);
  TypeSums sample(arrangement_, SampleStep);
  ForgetDemands();
  for (size_t i = 0; i < combinations_.size(); ++i)
    if (const Combination& combination = combinations_[i]; IsSearched(combination) && combination.durationFactor <= 1 &&
                                                           std::ranges::count(patterns, combination.pattern) > 0)
      CoverPlaces(i, forces_.ListSample(combination, sample), SampleStep);
  return ListGoverning();
}

void DurationSearch::Run() {
  const std::vector<PatternFamily> families = ListFamilies();
  if (families.empty()) return;
  ListPlaces();
  // Few combinations govern. If no choice of loads can exceed these few, the others needn't be added up at all places.
  std::set<size_t> governing;
  for (const double weight : ListOwnWeights()) {
    SetOwnWeight(weight);
    if (governing.empty()) governing = FindGoverningInSample();
    searchesPlaces_ = !IsCoveredBy(governing, families);
    if (!searchesPlaces_ && !glulam_) continue;
    ForgetDemands();
    for (size_t i = 0; i < combinations_.size(); ++i) Cover(i);
    for (const PatternFamily& family : families) {
      if (searchesPlaces_) SearchPlaces(family);
      if (glulam_) glulam_->Search(family, [&](const Choice& choice) { Take(family, choice); });
    }
    governing.merge(ListGoverning());
  }
}
}  // namespace

void AddPatternsByDuration(const AnalysisInput& input, const Arrangement& arrangement,
                           std::vector<Combination>& combinations) {
  if (input.options.AnalyzeForCSA()) DurationSearch(input, arrangement, combinations).Run();
}
