// Contains the load combinations of ASCE 7 and the NBC a second time, independent of the program. Checks for random
// loads on a member, any of which may be absent, that the analysis has a combination that is at least as severe.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

#include "tests/analysis/TestMember.h"

namespace {
using Factors = std::map<int, double>;  // load factors by load type

constexpr int D = LoadCode::Dead, L = LoadCode::Live, S = LoadCode::Snow, W = LoadCode::Wind, I = LoadCode::Impact,
              E = LoadCode::Earthquake;
constexpr int Lr = LoadCode::RoofLiveOrStorage, Ls = LoadCode::StorageOrSoil;         // load types in the US
constexpr int Storage = LoadCode::RoofLiveOrStorage, Soil = LoadCode::StorageOrSoil;  // load types in Canada

struct Code {
  const char* name;
  REGION region;
  int edition;
  DesignProcedure procedure = DesignProcedure::ASD;
};
constexpr Code Codes[] = {{"NBC 2010", REGION::Canada, 2010},
                          {"NBC 2015", REGION::Canada, 2015},
                          {"NBC 2020", REGION::Canada, 2020},
                          {"ASD of ASCE 7-16", REGION::USA, 2016},
                          {"ASD of ASCE 7-22", REGION::USA, 2022},
                          {"LRFD of ASCE 7-16", REGION::USA, 2016, DesignProcedure::LRFD},
                          {"LRFD of ASCE 7-22", REGION::USA, 2022, DesignProcedure::LRFD}};

// Returns the combinations of NBC 4.1.3.2. Note 5 has the factors of storage as a companion load.
std::vector<Factors> ListNbc(int edition) {
  const bool old = edition == 2010;
  const double companion = old ? 0.5 : 1, storage = old ? 1 : 1.5;
  std::vector<Factors> list{{{D, 1.4}, {Soil, 1.5}}, {{D, 1}, {Soil, 1}, {E, 1}, {L, 0.5}, {Storage, 1}, {S, 0.25}}};
  for (const double dead : {1.25, 0.9})
    for (const Factors& others : {Factors{{L, 1.5}, {Storage, 1.5}, {S, companion}},
                                  {{L, 1.5}, {Storage, 1.5}, {W, 0.4}},
                                  {{S, 1.5}, {L, companion}, {Storage, storage}},
                                  {{S, 1.5}, {W, 0.4}},
                                  {{W, 1.4}, {L, 0.5}, {Storage, 1}},
                                  {{W, 1.4}, {S, 0.5}}}) {
      list.push_back(others);
      list.back().insert({{D, dead}, {Soil, 1.5}});
    }
  return list;
}

// Returns the combinations of ASCE 7 2.4. An impact counts as a live load, except together with an earthquake.
std::vector<Factors> ListAllowable(int edition) {
  const double snow = edition == 2022 ? 0.7 : 1, besideQuake = edition == 2022 ? 0.1 : 0.75;
  std::vector<Factors> list{{{D, 1}, {L, 1}, {Ls, 1}, {I, 1}},
                            {{D, 1}, {W, 0.6}},
                            {{D, 0.6}, {W, 0.6}},
                            {{D, 1}, {E, 0.7}},
                            {{D, 0.6}, {E, 0.7}},
                            {{D, 1}, {E, 0.525}, {L, 0.75}, {Ls, 0.75}, {S, besideQuake}}};
  for (const auto& [roof, factor] : {std::pair{Lr, 1.0}, {S, snow}}) {
    list.push_back({{D, 1}, {roof, factor}});
    list.push_back({{D, 1}, {L, 0.75}, {Ls, 0.75}, {I, 0.75}, {W, 0.45}, {roof, 0.75 * factor}});
  }
  return list;
}

// Returns the combinations of ASCE 7 2.3. An impact counts as a live load, except together with an earthquake.
std::vector<Factors> ListStrength(int edition) {
  const bool newer = edition == 2022;
  std::vector<Factors> list{
      {{D, 1.4}}, {{D, 0.9}, {W, 1}}, {{D, 0.9}, {E, 1}}, {{D, 1.2}, {E, 1}, {L, 1}, {Ls, 1}, {S, newer ? 0.15 : 0.2}}};
  for (const auto& [roof, leading, companion] : {std::tuple{Lr, 1.6, 0.5}, {S, newer ? 1.0 : 1.6, newer ? 0.3 : 0.5}}) {
    list.push_back({{D, 1.2}, {L, 1.6}, {Ls, 1.6}, {I, 1.6}, {roof, companion}});
    list.push_back({{D, 1.2}, {roof, leading}, {L, 1}, {Ls, 1}, {I, 1}});
    list.push_back({{D, 1.2}, {roof, leading}, {W, 0.5}});
    list.push_back({{D, 1.2}, {W, 1}, {L, 1}, {Ls, 1}, {I, 1}, {roof, companion}});
  }
  return list;
}

// Returns the factor for the duration of the loads that act: KD of O86, or in the US
// CD (ASD) or the time effect factor (LRFD).
double DurationOf(const Code& code, const Factors& acting) {
  const auto has = [&](int type) { return acting.contains(type); };
  if (code.region == REGION::Canada) return has(W) || has(E) ? 1.15 : has(L) || has(S) ? 1 : 0.65;
  if (code.procedure == DesignProcedure::ASD)
    return has(W) || has(E) ? 1.6 : has(I) ? 2 : has(S) ? 1.15 : acting.size() > 1 ? 1 : 0.9;
  if (has(E) || (has(W) && acting.at(W) == 1)) return 1;
  const bool storesOnly = has(Ls) && acting.at(Ls) == 1.6 && !has(L);
  const bool roofLeads = (has(S) && acting.at(S) >= 1) || (has(Lr) && acting.at(Lr) >= 1);
  return acting.at(D) == 1.4 ? 0.6 : has(I) && !roofLeads ? 1.25 : storesOnly ? 0.7 : 0.8;
}

// Returns moments along the member, and the reactions, multiplied by a length
// so that they can be compared with moments.
std::vector<double> EffectsOf(const WAnalysisResults& results) {
  constexpr int parts = 24;
  constexpr double lever = 50;
  std::vector<double> effects;
  for (int span = 0; span < std::ssize(results.spans); ++span)
    for (int i = 0; i <= parts; ++i)
      effects.push_back(MomentAt(results, span, results.spans[span].moments.back().x * i / parts));
  for (const auto& support : results.supports) effects.push_back((support.reaction + support.uplift) * lever);
  return effects;
}

struct Envelope {
  std::vector<double> most, least;
  void Take(const std::vector<double>& effects, double duration) {
    most.resize(effects.size());
    least.resize(effects.size());
    for (size_t i = 0; i < effects.size(); ++i) {
      most[i] = std::max(most[i], effects[i] / duration);
      least[i] = std::min(least[i], effects[i] / duration);
    }
  }
};

class RandomMember {
 public:
  explicit RandomMember(unsigned seed) : random_(seed) {}

  TestMember Make(const Code& code) {
    const bool canada = code.region == REGION::Canada;
    TestMember member({120});
    for (member.beam.spanCount = 1; member.beam.spanCount < 3 && Draw(0, 1) < 0.6f; ++member.beam.spanCount)
      member.beam.locations[member.beam.spanCount + 1] = member.beam.locations[member.beam.spanCount] + Draw(60, 140);
    if (member.beam.spanCount > 1 && Draw(0, 1) < 0.4f) member.beam.cantilevers = Cantilevers::Last;
    const float end = member.beam.locations[member.beam.spanCount];
    for (const int type : {D, L, S, W, I, E, Lr, Ls}) {
      const float size = Draw(1, 20), start = Draw(0, 0.8f * end), length = Draw(5, end - start);
      if ((type != D && Draw(0, 1) < 0.5f) || (canada && type == I)) continue;
      const bool lifts = (type == W || type == E) && Draw(0, 1) < 0.5f;
      member.loads.push_back(Partial(lifts ? -size : size, start, start + length, type));
    }
    member.procedure = code.procedure;
    (canada ? member.options.nbcEdition : member.options.asceEdition) = code.edition;
    if (!canada) return member;
    member.options.standard = OXRDesignCode::CSA;
    member.settings.durationFactors = {0.65f, 1, 1, 1.15f};
    return member;
  }

 private:
  float Draw(float from, float to) { return std::uniform_real_distribution(from, to)(random_); }
  std::mt19937 random_;
};

// Returns the effects of each load alone, without a load factor.
std::map<int, std::vector<double>> EffectsByType(const TestMember& member) {
  const RegionScope us(REGION::USA);
  std::map<int, std::vector<double>> effects;
  for (const LOAD& load : member.loads) {
    TestMember alone({});
    alone.beam = member.beam;
    alone.loads = {load};
    alone.loads[0].loadType = D;
    effects[load.loadType] = EffectsOf(alone.Analyze().results[DeadOnly]);
  }
  return effects;
}

Envelope FindTruth(const Code& code, const TestMember& member) {
  const std::map<int, std::vector<double>> effects = EffectsByType(member);
  Envelope truth;
  const std::vector<Factors> list = code.region == REGION::Canada            ? ListNbc(code.edition)
                                    : code.procedure == DesignProcedure::ASD ? ListAllowable(code.edition)
                                                                             : ListStrength(code.edition);
  for (const Factors& listed : list)
    for (unsigned choice = 0; choice < 1u << listed.size(); ++choice) {
      Factors acting;
      for (unsigned bit = 1; const auto& [type, factor] : listed) {
        if (effects.contains(type) && (type == D || (choice & bit) != 0)) acting[type] = factor;
        bit <<= 1;
      }
      std::vector<double> sum(effects.at(D).size());
      for (const auto& [type, factor] : acting)
        for (size_t i = 0; i < sum.size(); ++i) sum[i] += factor * effects.at(type)[i];
      truth.Take(sum, DurationOf(code, acting));
    }
  return truth;
}

TEST(CodeCombinations, AreComplete) {
  for (const Code& code : Codes)
    for (unsigned seed = 0; seed < 40; ++seed) {
      const RegionScope region(code.region);
      const TestMember member = RandomMember(seed).Make(code);
      const Envelope truth = FindTruth(code, member);
      Envelope found;
      const WAnalysis analysis = member.Analyze();
      for (size_t i = DeadOnly; i < analysis.results.size(); ++i)
        found.Take(EffectsOf(analysis.results[i]), analysis.results[i].durationFactor);
      const double rounding = 0.01 * std::max(std::ranges::max(truth.most), -std::ranges::min(truth.least));
      for (size_t i = 0; i < truth.most.size(); ++i) {
        ASSERT_GE(found.most[i], truth.most[i] - rounding) << code.name << ", member " << seed << ", place " << i;
        ASSERT_LE(found.least[i], truth.least[i] + rounding) << code.name << ", member " << seed << ", place " << i;
      }
    }
}
}  // namespace
