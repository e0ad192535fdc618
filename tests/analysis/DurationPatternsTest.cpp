// Tests which live loads and snow the analysis leaves out in Canada. The factor KD of O86 5.3.2 is lower if long-term
// loads prevail, so less live load or snow may be the worst case.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <future>
#include <map>
#include <random>

#include "analysis/WorstChoice.h"
#include "tests/analysis/TestMember.h"

namespace {
constexpr int L = LoadCode::Live, S = LoadCode::Snow, Ls = LoadCode::RoofLiveOrStorage;
constexpr double LeastDuration = 0.65;

// Returns the duration factor KD. `lasting` is PL, the long-term part of the load. `standard` is PS, the
// rest, in which a companion load counts half.
double GetDuration(double lasting, double standard) {
  if (std::abs(standard) < 0.001 || lasting / standard <= -1) return LeastDuration;
  const double ratio = lasting / standard;
  return ratio <= 1 ? 1 : std::max(LeastDuration, 1 - 0.5 * std::log10(ratio));
}

struct Place {
  LoadEffect effect;
  int at;
  float x;
};

// The largest effects divided by KD: moments in both directions, shear, and each reaction.
struct Demands {
  double sagging = 0, hogging = 0, shear = 0;
  std::map<int, double> reactions;
  std::map<int, double> glulam;  // moments at inner supports, divided by the size factor KZbg

  void Take(const TestMember& member, const std::vector<Place>& places, const std::vector<double>& forces,
            const std::vector<double>& durations) {
    for (size_t i = 0; i < places.size(); ++i) Take(places[i].effect, places[i].at, forces[i], durations[i]);
    for (size_t i = 0; i < places.size(); ++i) {
      const auto& [effect, span, x] = places[i];
      if (effect != LoadEffect::Moment || span == 0 || x > 0 || forces[i] >= 0) continue;
      const double length =
          FindHoggingLength(member, places, forces, i, -1) + FindHoggingLength(member, places, forces, i, 1);
      double& known = glulam[span];
      known = std::max(known, -forces[i] / durations[i] * std::pow(length, 0.1));
    }
  }

 private:
  // Returns the distance from a support to the next point without moment.
  static double FindHoggingLength(const TestMember& member, const std::vector<Place>& places,
                                  const std::vector<double>& moments, size_t support, int step) {
    const auto locate = [&](size_t i) { return member.beam.locations[places[i].at] + places[i].x; };
    size_t last = support;
    for (size_t i = support; i < places.size(); i += step) {  // `i` may also drop below 0, and is then very large
      if (places[i].effect != LoadEffect::Moment) continue;
      if (moments[i] >= 0) {
        const double part = moments[last] / (moments[last] - moments[i]);
        return std::abs(locate(last) + part * (locate(i) - locate(last)) - locate(support));
      }
      last = i;
    }
    return std::abs(locate(last) - locate(support));
  }

  void Take(LoadEffect effect, int at, double force, double duration) {
    const double demand = force / duration;
    if (effect == LoadEffect::Reaction) reactions[at] = std::max(reactions[at], demand);
    if (effect == LoadEffect::Shear) shear = std::max(shear, std::abs(demand));
    if (effect != LoadEffect::Moment) return;
    sagging = std::max(sagging, demand);
    hogging = std::max(hogging, -demand);
  }
};

std::vector<Place> ListPlaces(const TestMember& member) {
  std::vector<Place> places;
  for (int span = 0; span < member.beam.spanCount; ++span) {
    const float length = member.beam.locations[span + 1] - member.beam.locations[span];
    for (int part = 0; part <= 12; ++part)
      places.push_back({LoadEffect::Moment, span, length * static_cast<float>(part) / 12});
    for (const float x : {0.0f, length}) places.push_back({LoadEffect::Shear, span, x});
  }
  for (int node = 0; node <= member.beam.spanCount; ++node) places.push_back({LoadEffect::Reaction, node, 0});
  return places;
}

double GetForce(const WAnalysis& analysis, int entry, const Place& place, FactorSlot slot) {
  return analysis.EffectsByLoadType(entry, place.effect, place.at, place.x, false)[static_cast<size_t>(slot)];
}

Demands FindDemands(const TestMember& member, const WAnalysis& analysis) {
  Demands demands;
  const std::vector<Place> places = ListPlaces(member);
  for (int entry = 1; entry < analysis.combinationCount; ++entry) {
    const WAnalysisResults& combination = analysis.results[entry];
    std::vector<double> forces, durations;
    for (const Place& place : places) {
      double force = 0, standard = 0, lasting = 0;
      for (const FactorSlot slot : {FactorSlot::D, FactorSlot::L, FactorSlot::S, FactorSlot::Ls}) {
        const double effect = GetForce(analysis, entry, place, slot);
        const bool companion = (slot == FactorSlot::L && combination.principalLoad == PrincipalLoad::Snow) ||
                               (slot == FactorSlot::S && combination.principalLoad == PrincipalLoad::Live);
        force += combination.factors[static_cast<size_t>(slot)] * effect;
        (slot == FactorSlot::D || slot == FactorSlot::Ls ? lasting : standard) += (companion ? 0.5 : 1) * effect;
      }
      const bool open = combination.durationFactor == 1;
      forces.push_back(force);
      durations.push_back(open ? GetDuration(lasting, standard) : combination.durationFactor);
    }
    demands.Take(member, places, forces, durations);
  }
  return demands;
}

// Tries every choice of loads in every span. Snow leaves half of its load where it is absent.
Demands TryAllChoices(const TestMember& member) {
  struct Part {
    int type;
    std::vector<double> effects;
  };
  const std::vector<Place> places = ListPlaces(member);
  const auto analyze = [&](LOAD load) {
    TestMember alone = member;
    load.loadType = LoadCode::Dead;
    load.patterned = false;
    alone.loads = {load};
    const WAnalysis analysis = alone.Analyze();
    std::vector<double> effects;
    for (const Place& place : places) effects.push_back(GetForce(analysis, 1, place, FactorSlot::D));
    return effects;
  };
  std::vector<double> dead(places.size());
  std::vector<Part> parts;
  for (const LOAD& load : member.loads) {
    if (load.loadType == LoadCode::Dead) {
      dead = analyze(load);
      continue;
    }
    const bool full = load.distribution == LoadCode::FullLine;
    for (int span = 0; span < member.beam.spanCount; ++span) {
      const float from = std::max(full ? 0 : load.start, member.beam.locations[span]),
                  to = std::min(full ? 1e9f : load.end, member.beam.locations[span + 1]);
      if (to > from) parts.push_back({load.loadType, analyze(Partial(load.startMagnitude, from, to))});
    }
  }
  struct Rule {
    std::map<int, std::pair<double, double>> factors;  // by load type: load factor, and factor of the load in PS
  };
  const std::vector<Rule> rules = {{{{L, {1.5, 1}}, {Ls, {1.5, 0}}}},
                                   {{{S, {1.5, 1}}}},
                                   {{{L, {1.5, 1}}, {Ls, {1.5, 0}}, {S, {1, 0.5}}}},
                                   {{{S, {1.5, 1}}, {L, {1, 0.5}}, {Ls, {1.5, 0}}}}};
  Demands demands;
  for (const Rule& rule : rules)
    for (unsigned choice = 0; choice < 1u << parts.size(); ++choice) {
      const auto acts = [&](int type) {
        for (size_t k = 0; k < parts.size(); ++k)
          if (parts[k].type == type && (type == S || (choice >> k & 1) != 0)) return true;
        return false;
      };
      // Skip choices with a load that isn't in this combination: the load would change nothing.
      bool isKnown = false;
      for (size_t k = 0; k < parts.size(); ++k)
        isKnown = isKnown || ((choice >> k & 1) != 0 && !rule.factors.contains(parts[k].type));
      if (isKnown) continue;
      // If a load of the combination is absent, another combination applies.
      if (!std::ranges::all_of(rule.factors, [&](const auto& one) {
            const bool there = std::ranges::count(parts, one.first, &Part::type) > 0;
            return there ? acts(one.first) : one.first == Ls;
          }))
        continue;
      std::vector<double> forces, durations;
      for (size_t i = 0; i < places.size(); ++i) {
        double force = 1.25 * dead[i], lasting = dead[i], standard = 0;
        for (size_t k = 0; k < parts.size(); ++k) {
          const auto found = rule.factors.find(parts[k].type);
          const double share = (choice >> k & 1) != 0 ? 1 : parts[k].type == S ? 0.5 : 0;
          if (found == rule.factors.end()) continue;
          const double effect = share * parts[k].effects[i];
          force += found->second.first * effect;
          standard += found->second.second * effect;
          if (parts[k].type == Ls) lasting += effect;
        }
        forces.push_back(force);
        durations.push_back(GetDuration(lasting, standard));
      }
      demands.Take(member, places, forces, durations);
    }
  return demands;
}

// The factored shears at both ends of each span, and the total load that counts for KD.
struct WholeLoad {
  std::vector<std::array<double, 2>> shears;
  double standard = 0, lasting = 0;

  // Returns Wf / Wr of a glulam beam, except for a constant factor: O86 7.5.7.6. The shear in each span is linear.
  double GetDemand(const TestMember& member) const {
    constexpr int parts = 40;
    double powers = 0;
    for (size_t span = 0; span < shears.size(); ++span) {
      const auto [start, end] = shears[span];
      const double length = member.beam.locations[span + 1] - member.beam.locations[span];
      for (int i = 0; i < parts; ++i)
        powers += std::pow(std::abs(start + (end - start) * (i + 0.5) / parts), 5) * length / parts;
    }
    return std::pow(powers, 0.2) / GetDuration(lasting, standard);
  }
};

double FindWholeLoad(const TestMember& member, const WAnalysis& analysis) {
  double most = 0;
  for (int entry = 1; entry < analysis.combinationCount; ++entry) {
    const WAnalysisResults& combination = analysis.results[entry];
    WholeLoad whole{std::vector<std::array<double, 2>>(member.beam.spanCount)};
    for (int span = 0; span < member.beam.spanCount; ++span)
      for (const FactorSlot slot : {FactorSlot::D, FactorSlot::L, FactorSlot::S}) {
        const float length = member.beam.locations[span + 1] - member.beam.locations[span];
        const double start = GetForce(analysis, entry, {LoadEffect::Shear, span, 0}, slot),
                     end = GetForce(analysis, entry, {LoadEffect::Shear, span, length}, slot);
        const double factor = combination.factors[static_cast<size_t>(slot)];
        whole.shears[span][0] += factor * start;
        whole.shears[span][1] += factor * end;
        // A companion load has the factor 1, and counts half.
        (slot == FactorSlot::D ? whole.lasting : whole.standard) += (factor == 1 ? 0.5 : 1) * (start - end);
      }
    most = std::max(most, whole.GetDemand(member));
  }
  return most;
}

// Tries live load on every choice of spans, with half of the snow or all of it on each span.
double TryWholeLoads(const TestMember& member, double dead, double live, double snow) {
  const int spans = member.beam.spanCount;
  std::vector<WholeLoad> ofSpans;  // for a load of 1 on one span
  for (int span = 0; span < spans; ++span) {
    TestMember alone = member;
    alone.loads = {Partial(1, member.beam.locations[span], member.beam.locations[span + 1])};
    ofSpans.push_back({std::vector<std::array<double, 2>>(spans)});
    const WAnalysis analysis = alone.Analyze();
    for (int i = 0; i < spans; ++i) {
      const float length = member.beam.locations[i + 1] - member.beam.locations[i];
      for (const int end : {0, 1})
        ofSpans.back().shears[i][end] =
            GetForce(analysis, 1, {LoadEffect::Shear, i, end == 0 ? 0 : length}, FactorSlot::D);
    }
  }
  double most = 0;
  const auto getStandard = [](double factor) { return factor == 1 ? 0.5 : factor > 0 ? 1 : 0; };
  for (const auto& [ofLive, ofSnow] : {std::pair{1.5, 0.0}, {0.0, 1.5}, {1.5, 1.0}, {1.0, 1.5}})
    for (unsigned choice = 0; choice < 1u << 2 * spans; ++choice) {
      const unsigned withLive = choice & ((1u << spans) - 1), withSnow = choice >> spans;
      if ((withLive != 0) != (ofLive > 0) || (ofSnow == 0 && withSnow != 0)) continue;
      WholeLoad whole{std::vector<std::array<double, 2>>(spans)};
      for (int span = 0; span < spans; ++span) {
        const double length = member.beam.locations[span + 1] - member.beam.locations[span];
        const double l = (withLive >> span & 1) != 0 ? live : 0, s = (withSnow >> span & 1) != 0 ? snow : snow / 2;
        const double load = 1.25 * dead + ofLive * l + ofSnow * s;
        whole.lasting += dead * length;
        whole.standard += (getStandard(ofLive) * l + getStandard(ofSnow) * s) * length;
        for (int i = 0; i < spans; ++i)
          for (const int end : {0, 1}) whole.shears[i][end] += load * ofSpans[span].shears[i][end];
      }
      most = std::max(most, whole.GetDemand(member));
    }
  return most;
}

TEST(DurationPatterns, FindTheSpansWithTheHighestRatioToTheResistance) {
  const RegionScope canada(REGION::Canada);
  const TestMember members[] = {
      {{5000, 5000}, {Uniform(2), Patterned(Uniform(0.5f, L)), Patterned(Partial(1, 2500, 7500, S))}},
      {{4000, 6000, 3000}, {Uniform(10), Patterned(Uniform(4, L)), Patterned(Uniform(4, S))}},
      {{28000, 28000}, {Uniform(2.4f), Patterned(Uniform(3, L)), Patterned(Partial(2.9f, 15000, 48700, Ls))}},
      {{3000, 5000, 4000}, {Uniform(6), Patterned(Uniform(2, L))}},
      {{6000, 4000, 5000}, {Uniform(5), Patterned(Uniform(1.6f, S)), Patterned(Partial(2, 7000, 12000, L))}},
      {{3600, 3600, 3600}, {Uniform(0.5f), Patterned(Uniform(1.9f, L))}},
      {{9000, 8000, 4000, 3000}, {Uniform(10), Patterned(Partial(7, 6000, 14000, Ls)), Patterned(Uniform(3, L))}},
      {{4900, 4500, 4800}, {Uniform(3.109f), Patterned(Uniform(0.5902f, L)), Patterned(Partial(2.551f, 0, 4900, S))}},
  };
  for (TestMember member : members) {
    member.options.standard = OXRDesignCode::CSA;
    member.settings.durationFactors = {0.65f, 1, 1, 1.15f, 1, 1, 1, 1, 1};
    SCOPED_TRACE(member.loads[1].startMagnitude);
    const Demands truth = TryAllChoices(member), found = FindDemands(member, member.Analyze());
    constexpr double slack = 0.003;  // smaller differences aren't worth a combination
    EXPECT_NEAR(found.sagging, truth.sagging, slack * truth.sagging);
    EXPECT_NEAR(found.hogging, truth.hogging, slack * truth.hogging);
    EXPECT_NEAR(found.shear, truth.shear, slack * truth.shear);
    for (const auto& [node, demand] : truth.reactions)
      EXPECT_NEAR(found.reactions.at(node), demand, slack * demand) << node;
  }
}

// The size factor of glulam decreases with the length of the region with negative moments. So the moment over a support
// may govern without some of the loads that increase it. Up to 14 loads may be absent.
TEST(DurationPatterns, OfGlulamIncludeTheSizeFactorOverSupports) {
  const RegionScope canada(REGION::Canada);
  struct Case {
    TestMember member;
    Cantilevers cantilevers = Cantilevers::None;
  };
  Case cases[] = {
      {{{9000, 3000, 8000, 4000, 6000},
        {Uniform(10), Patterned(Uniform(3, L)), Patterned(Uniform(8, S)), Patterned(Partial(5, 0, 20000, Ls))}}},
      {{{9300, 5000},
        {Uniform(9.195f), Patterned(Uniform(1.863f, L)), Patterned(Uniform(3.03f, S)),
         Patterned(Partial(5.25f, 400, 13600, Ls))}},
       Cantilevers::Last},
  };
  for (auto& [member, cantilevers] : cases) {
    SCOPED_TRACE(member.beam.locations[1]);
    member.beam.cantilevers = cantilevers;
    member.options.standard = OXRDesignCode::CSA;
    member.settings.durationFactors = {0.65f, 1, 1, 1.15f, 1, 1, 1, 1, 1};
    member.checksWholeLoad = true;
    const Demands truth = TryAllChoices(member), found = FindDemands(member, member.Analyze());
    for (const auto& [support, demand] : truth.glulam)
      EXPECT_NEAR(found.glulam.at(support), demand, 0.003 * demand) << support;
  }
}

// The total load on a glulam beam may govern with loads on some spans only. To find them, two loads have to change at
// the same time.
TEST(DurationPatterns, OfGlulamIncludeTheWorstTotalLoad) {
  const RegionScope canada(REGION::Canada);
  struct Case {
    TestMember member;
    float dead, live, snow;
  };
  Case cases[] = {{{4000, 6000, 6000, 3000, 3000}, 6, 5, 5}, {{3000, 8000, 8000, 5000, 5000}, 11, 10, 8}};
  for (auto& [member, dead, live, snow] : cases) {
    SCOPED_TRACE(dead);
    member.loads = {Uniform(dead), Patterned(Uniform(live, L)), Patterned(Uniform(snow, S))};
    member.options.standard = OXRDesignCode::CSA;
    member.settings.durationFactors = {0.65f, 1, 1, 1.15f, 1, 1, 1, 1, 1};
    member.checksWholeLoad = true;
    const double truth = TryWholeLoads(member, dead, live, snow);
    EXPECT_NEAR(FindWholeLoad(member, member.Analyze()), truth, 0.003 * truth);
  }
}

// Compares the worst choice of ten random loads with a trial of all choices. The dead load,
// which always acts, may oppose these loads.
TEST(DurationPatterns, TheWorstChoiceIsThatOfATrialOfAll) {
  std::mt19937 random(1);
  const auto draw = [&](double most) { return most * (static_cast<double>(random() % 2001) / 1000 - 1); };
  const Effect perLoad[] = {{1.5, 1, 0}, {1, 0.5, 0}, {1.5, 0, 1}};  // of a principal, a companion and a storage load
  const DurationFactors durations;
  for (int run = 0; run < 300; ++run) {
    const double dead = draw(100), range = std::pow(10, 1 + draw(1));
    const Effect always{1.25 * dead, 0, dead};
    Effects loads;
    for (int i = 0; i < 10; ++i) loads.push_back(perLoad[random() % 3] * draw(range));
    double most = 0;
    for (unsigned choice = 0; choice < 1u << loads.size(); ++choice) {
      Effect sum = always;
      for (size_t i = 0; i < loads.size(); ++i)
        if ((choice >> i & 1) != 0) sum = sum + loads[i];
      most = std::max(most, sum.factored > 0.001 ? sum.factored / GetDuration(sum.lasting, sum.standard) : 0);
    }
    SizeFactor none;
    WorstChoice worst(
        durations, [](const Choice&) { return true; }, none);
    worst.Find(always, loads, SortByEffect(loads));
    EXPECT_NEAR(worst.demand, most, 0.0002 * most) << run;
  }
}

// Two spans of 5 m have snow from the middle of the first to the middle of the second. Three results have live load on
// one span only, and half of the snow on both. By symmetry, either span may be the one with the live load.
TEST(DurationPatterns, NameTheSpansOfEachTypeOfLoad) {
  const RegionScope canada(REGION::Canada);
  TestMember member({5000, 5000}, {Uniform(2), Patterned(Uniform(0.5f, L)), Patterned(Partial(1, 2500, 7500, S))});
  member.options.standard = OXRDesignCode::CSA;
  member.settings.durationFactors = {0.65f, 1, 1, 1.15f, 1, 1, 1, 1, 1};
  const WAnalysis analysis = member.Analyze();
  const auto count = [&](const char* pattern) {
    return std::ranges::count(analysis.results, pattern, [](const auto& entry) { return entry.texts->pattern; });
  };
  EXPECT_EQ(count("L:_L S:ss") + count("L:L_ S:ss"), 3);
}

// An analysis uses what the last one on its thread has found. It must have the same results on a new thread.
TEST(DurationPatterns, DoNotDependOnEarlierAnalyses) {
  const RegionScope canada(REGION::Canada);
  TestMember member({5000, 5000}, {Uniform(2), Patterned(Uniform(0.5f, L)), Patterned(Partial(1, 2500, 7500, S)),
                                   Patterned(Uniform(0.2f, Ls))});
  member.options.standard = OXRDesignCode::CSA;
  member.settings.durationFactors = {0.65f, 1, 1, 1.15f, 1, 1, 1, 1, 1};
  const std::function<void()> changes[] = {
      [&] { member.beam.locations[2] = 9000; },
      [&] { member.loads[1].startMagnitude = member.loads[1].endMagnitude = 5; },
      [&] { member.importance = ImportanceCategory::High; },
      [&] { member.options.nbcEdition = 2010; },
      [&] { member.options.fireCombinations = true; },
      [&] { member.options.reducedFireLoads = true; },
      [&] { member.liveStorage = SustainedLiveSource::LiquidsInTanks; },
      [&] { member.settings.durationFactors[0] = 0.7f; },
      [&] { member.loads[2].patterned = false; },
      [&] { member.loads.pop_back(); },
  };
  const auto list = [&] {
    std::vector<std::pair<std::string, float>> names;
    for (const WAnalysisResults& results : member.Analyze().results)
      names.emplace_back(results.texts->name + ", " + results.texts->serviceName, results.durationFactor);
    return names;
  };
  for (const auto& change : changes) {
    change();
    const auto names = list();
    EXPECT_EQ(names, std::async(std::launch::async, list).get()) << &change - changes;
  }
}
}  // namespace
