// Checks the combinations that the codes require, with their names and factors, and that
// the member is in equilibrium under each.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <numeric>
#include <random>
#include <set>

#include "analysis/Combination.h"
#include "analysis/PartialLoads.h"
#include "analysis/ReactionUpdate.h"
#include "common/base/SetRevert.h"
#include "common/units/Units.h"
#include "tests/analysis/TestMember.h"

namespace {
using Names = std::vector<std::string>;

LOAD LoadOfType(int type) {
  return Uniform(type == LoadCode::Wind ? -5 : 10, type);
}

TestMember WithLoads(std::initializer_list<int> types) {
  TestMember member({240});
  for (int type : types) member.loads.push_back(LoadOfType(type));
  member.options.asceEdition = 2016;
  member.settings.designCode = BuildingCode::ASCE;
  return member;
}
TestMember Canadian(std::initializer_list<int> types, int nbc) {
  TestMember member = WithLoads(types);
  member.options.standard = OXRDesignCode::CSA;
  member.options.nbcEdition = nbc;
  member.settings.durationFactors = {0.65f, 1, 1, 1.15f, 1, 1, 1, 1, 1};
  return member;
}

// Returns the names of all combinations except the first two: the member's own weight, and dead loads alone.
Names NamesOf(const AnalysisInput& input, std::string CombinationTexts::*text = &CombinationTexts::name) {
  const WAnalysis analysis = AnalysisEngine(input).AnalyzeBeamUnderGeneratedLoads();
  Names names;
  for (size_t i = 2; i < analysis.results.size(); ++i) names.push_back((*analysis.results[i].texts).*text);
  return names;
}
const WAnalysisResults& Find(const WAnalysis& analysis, const std::string& name) {
  const auto found = std::find_if(analysis.results.begin(), analysis.results.end(),
                                  [&](const WAnalysisResults& results) { return results.texts->name == name; });
  EXPECT_NE(found, analysis.results.end()) << name;
  return found == analysis.results.end() ? analysis.results[0] : *found;
}

constexpr int D = LoadCode::Dead, L = LoadCode::Live, S = LoadCode::Snow, W = LoadCode::Wind,
              Lr = LoadCode::RoofLiveOrStorage, E = LoadCode::Earthquake, I = LoadCode::Impact,
              Ls = LoadCode::StorageOrSoil, H = LoadCode::EarthPressure;

class US : public testing::Test {
  RegionScope us_{REGION::USA};
};
class Canada : public testing::Test {
  RegionScope canada_{REGION::Canada};
};

// Through the end of a wall, wind from one side presses on the middle of a beam, and wind from the other side lifts
// it. A further wind load acts in both cases.
TEST_F(US, WindsFromSeveralSidesActOneAtATime) {
  TestMember member({240});
  member.options.asceEdition = 2016;
  member.settings.designCode = BuildingCode::ASCE;
  const auto add = [&](float force, int number) {
    LOAD load = Point(force, 120, LoadCode::Wind);
    load.alternative = number;
    member.loads.push_back(load);
  };
  add(1000, 1);
  add(-600, 2);
  EXPECT_EQ(NamesOf(member), (Names{".6W #1", ".6W #2", ".6W #1", ".6W #2"}));
  member.loads[0].startMagnitude = 1300;
  add(-300, 1);  // one wind may cause both loads
  add(100, 0);
  const WAnalysis analysis = AnalysisEngine(member).AnalyzeBeamUnderGeneratedLoads();
  std::set<int> reactions;
  for (const WAnalysisResults& results : analysis.results)
    reactions.insert(static_cast<int>(std::round(results.supports[0].reaction + results.supports[0].uplift)));
  EXPECT_EQ(reactions, (std::set<int>{-150, 0, 30, 330}));
  const auto& wind = analysis.supports[0].byLoadType[static_cast<int>(WMemberLoadType::Wind)];
  EXPECT_NEAR(wind.maximum, 550, 0.1);
  EXPECT_NEAR(wind.second, -250, 0.1);
}

TEST_F(US, AllowableStressCombinations) {
  EXPECT_EQ(NamesOf(WithLoads({D})), Names{});
  EXPECT_EQ(NamesOf(WithLoads({D, L})), Names{"D+L"});
  EXPECT_EQ(NamesOf(WithLoads({D, W})), (Names{".6D+.6W", "D+.6W"}));
  EXPECT_EQ(NamesOf(WithLoads({D, E}), &CombinationTexts::longName), (Names{"D + 0.7E", "0.6D + 0.7E"}));
  EXPECT_EQ(NamesOf(WithLoads({D, L, Lr})), (Names{"D+L", "D+.75(L+Lr)", "D+Lr"}));
  EXPECT_EQ(NamesOf(WithLoads({D, L, S, W})),
            (Names{"D+L", "D+.75(L+S)", "D+.75(L+S+.6W)", "D+.75(L+.6W)", "D+S", "D+.75(S+.6W)", ".6D+.6W", "D+.6W"}));
  EXPECT_EQ(NamesOf(WithLoads({D, Ls})), Names{"D+Ls"});
  EXPECT_EQ(NamesOf(WithLoads({D, L, I})), (Names{"D+L", "D+L+I", "D+I"}));

  // ASCE 7-22 has snow loads at strength level.
  TestMember newer = WithLoads({D, S, E});
  newer.options.asceEdition = 2022;
  EXPECT_EQ(NamesOf(newer), (Names{"D+.7S", "D+.75(.7E)+.1S", "D+.7E", ".6D+.7E"}));

  // Combinations for a fire have no deflections. In the deflections of the others, wind
  // loads on components are multiplied by 0.7.
  TestMember fire = WithLoads({D, L, W});
  fire.options.fireCombinations = true;
  fire.componentsAndCladding = true;
  EXPECT_EQ(NamesOf(fire), (Names{"D+L", "D+.75(L+.6W)", ".6D+.6W", "D+.6W", "D(fire)", "D+L(fire)"}));
  EXPECT_EQ(NamesOf(fire, &CombinationTexts::serviceName),
            (Names{"D+L", "D+.75(L+.42W)", ".6D+.42W", "D+.42W", "-", "-"}));
}

TEST_F(US, StrengthCombinations) {
  const auto lrfd = [](std::initializer_list<int> types, int asce = 2016) {
    TestMember member = WithLoads(types);
    member.procedure = DesignProcedure::LRFD;
    member.options.asceEdition = asce;
    return member;
  };
  EXPECT_EQ(NamesOf(lrfd({D, L})), Names{"1.2D+1.6L"});
  EXPECT_EQ(NamesOf(lrfd({D, W})), (Names{".9D+1.0W", "1.2D+1.0W"}));
  EXPECT_EQ(NamesOf(lrfd({D, L, S})), (Names{"1.2D+1.6L", "1.2D+1.6L+.5S", "1.2D+1.6S", "1.2D+1.6S+L"}));
  EXPECT_EQ(NamesOf(lrfd({D, L, S}, 2022)), (Names{"1.2D+1.6L", "1.2D+1.6L+.3S", "1.2D+S", "1.2D+S+L"}));
  EXPECT_EQ(NamesOf(lrfd({D, L, S}, 2010)), NamesOf(lrfd({D, L, S}, 2016)));
  EXPECT_EQ(NamesOf(lrfd({D, L, Ls})), (Names{"1.2D+1.6(L+Ls)", "1.2D+1.6Ls"}));
  EXPECT_EQ(NamesOf(lrfd({D, I})), Names{"1.2D+1.6I"});
  EXPECT_EQ(NamesOf(lrfd({D, W, I})), (Names{".9D+1.0W", "1.2D+1.0W", "1.2D+1.0W+I", "1.2D+1.6I"}));
  EXPECT_EQ(NamesOf(lrfd({D, S, I})), (Names{"1.2D+1.6S", "1.2D+1.6I+.5S", "1.2D+1.6I", "1.2D+1.6S+I"}));
  TestMember lifted = lrfd({D, I, Lr, S});
  lifted.loads[2].startMagnitude = lifted.loads[3].startMagnitude = -1;
  EXPECT_EQ(std::ranges::count(NamesOf(lifted), "1.2D+1.6I"), 1);  // neither roof load may relieve the beam
  lifted.loads = {Uniform(5), Point(500, 60, L), Point(500, 180, I)};
  EXPECT_EQ(NamesOf(lifted).back(), "1.2D+1.6I");   // the impact also acts without the live load
  TestMember balcony = lrfd({D, L, Ls, Lr, S, I});  // each of the other loads may be absent
  balcony.beam.spanCount = 2;
  balcony.beam.locations[2] = 480;
  const Names beside = NamesOf(balcony);
  for (const char* live : {"I", "(L+I)", "(I+Ls)", "(L+I+Ls)"})
    for (const char* roof : {"", "+.5Lr", "+.5S"})
      EXPECT_EQ(std::ranges::count(beside, "1.2D+1.6" + std::string(live) + roof), 1) << live << roof;
  EXPECT_EQ(NamesOf(lrfd({D, L, E, S}), &CombinationTexts::longName)[3], "1.2D + E + L + 0.2S");

  // With lrfdUsePt5Live, the factor of the live load is 0.5 if another variable load is the principal one.
  TestMember half = lrfd({D, L, W});
  half.settings.lrfdUsePt5Live = true;
  EXPECT_EQ(NamesOf(half), (Names{"1.2D+1.6L", "1.2D+1.0W+0.5L", ".9D+1.0W", "1.2D+1.0W"}));

  // Each combination has a time effect factor, and a second name and factors for service loads.
  const WAnalysis analysis = lrfd({D, L, S}).Analyze();
  const WAnalysisResults& live = Find(analysis, "1.2D+1.6L+.5S");
  EXPECT_FLOAT_EQ(live.durationFactor, 0.8f);
  EXPECT_EQ(live.texts->longServiceName, "D + 0.75(L + S)");
  EXPECT_FLOAT_EQ(live.serviceFactors[static_cast<int>(FactorSlot::L)], 0.75f);
  EXPECT_TRUE(Find(analysis, "1.2D+1.6S+L").noDeflection);
}

TEST_F(US, EachBuildingCodeHasItsCombinationsOfLiveSnowAndWind) {
  const std::map<BuildingCode, Names> expected = {
      {BuildingCode::ASCE,
       {"D+L", "D+.75(L+S)", "D+.75(L+S+.6W)", "D+.75(L+.6W)", "D+S", "D+.75(S+.6W)", ".6D+.6W", "D+.6W"}},
      {BuildingCode::IBC, {"D+L", "D+.75(L+S)", "D+.75(L+S+W)", "D+.75(L+W)", "D+S", "D+.75(S+W)", ".6D+W", "D+W"}},
      {BuildingCode::BOCA, {"D+L", "D+.75(L+S)", "D+.75(L+S+W)", "D+.75(L+W)", "D+S", "D+.75(S+W)", ".6D+W", "D+W"}},
      {BuildingCode::SBC, {"D+L", "D+L+S", "D+L+S+W", "D+L+W", "D+S", "D+S+W", ".6D+W", "D+W"}},
      {BuildingCode::UBC, {"D+L", "D+L+S", "D+L+S+W", "D+L+W", "D+S", "D+S+W", ".6D+W", "D+W"}},
  };
  for (const auto& [code, names] : expected) {
    TestMember member = WithLoads({D, L, S, W});
    member.settings.designCode = code;
    EXPECT_EQ(NamesOf(member), names) << static_cast<int>(code);
    member.procedure = DesignProcedure::LRFD;
    EXPECT_EQ(NamesOf(member).size(), 10u) << static_cast<int>(code);
  }
}

TEST_F(US, DurationFactorIsThatOfTheShortestLoad) {
  TestMember member = WithLoads({D, L, Lr, W, I});
  member.settings.durationFactors = {0.9f, 1.0f, 1.15f, 1.6f, 1.25f, 1, 1, 1, 2.0f};
  member.roofLiveLoadsAreConstruction = true;
  const WAnalysis analysis = member.Analyze();
  EXPECT_FLOAT_EQ(analysis.results[1].durationFactor, 0.9f);
  EXPECT_FLOAT_EQ(Find(analysis, "D+L").durationFactor, 1.0f);
  EXPECT_FLOAT_EQ(Find(analysis, "D+Lr").durationFactor, 1.25f);
  EXPECT_FLOAT_EQ(Find(analysis, "D+.6W").durationFactor, 1.6f);
  EXPECT_FLOAT_EQ(Find(analysis, "D+I").durationFactor, 2.0f);
  // Live loads during construction have their own duration factor, but stored loads keep theirs.
  const auto getFactor = [&](TestMember site, const char* name) {
    site.settings.durationFactors = member.settings.durationFactors;
    site.liveLoadsAreConstruction = true;
    return Find(site.Analyze(), name).durationFactor;
  };
  EXPECT_FLOAT_EQ(getFactor(WithLoads({D, L}), "D+L"), 1.25f);
  EXPECT_FLOAT_EQ(getFactor(WithLoads({D, Ls}), "D+Ls"), 1);
  EXPECT_FLOAT_EQ(getFactor(WithLoads({D, L, Ls}), "D+L+Ls"), 1);

  AnalysisSettings settings = member.settings;
  settings.LimitLoadDurationForTreatedWood(false, true, false);
  EXPECT_FLOAT_EQ(settings.durationFactors[8], 1.6f);
  settings.LimitLoadDurationForTreatedWood(true, false, true);
  EXPECT_FLOAT_EQ(settings.durationFactors[8], 1.0f);
}

TEST_F(Canada, StrengthAndServiceCombinationsHaveTheirNames) {
  EXPECT_EQ(NamesOf(Canadian({D}, 2020)), Names{});
  EXPECT_EQ(NamesOf(Canadian({D, L}, 2010)), (Names{"1.25D + 1.5L", "0.9D + 1.5L"}));
  EXPECT_EQ(NamesOf(Canadian({D, L}, 2010), &CombinationTexts::serviceName), (Names{"1.0D + 1.0L", "-"}));

  const std::map<int, std::pair<std::string, std::string>> companions = {
      {2010, {"0.5S", "0.5S"}}, {2015, {"1.0S", "0.5S"}}, {2020, {"1.0S", "0.35S"}}};
  for (const auto& [nbc, companion] : companions) {
    const WAnalysis analysis = Canadian({D, L, S}, nbc).Analyze();
    const WAnalysisResults& live = Find(analysis, "1.25D + 1.5L + (1.0)" + companion.first);
    EXPECT_EQ(live.texts->nameWithoutImportance, "1.25D + 1.5L + " + companion.first);
    EXPECT_EQ(live.texts->serviceName, "1.0D + 1.0L + (0.9)" + companion.second);
    EXPECT_EQ(live.texts->loadTypes, "D + L + S");
    EXPECT_EQ(live.principalLoad, PrincipalLoad::Live);
    EXPECT_FLOAT_EQ(live.durationFactor, 1);
  }

  // The earthquake is listed after the permanent loads. Live load and snow always act together with it.
  const Names quake = NamesOf(Canadian({D, L, S, E}, 2015));
  EXPECT_EQ(std::count(quake.begin(), quake.end(), "1.0D + (1.0)1.0E + 0.5L + (1.0)0.25S"), 1);
  EXPECT_EQ(std::count(quake.begin(), quake.end(), "1.0D + (1.0)1.0E + 0.5L"), 0);

  TestMember high = Canadian({D, S}, 2015);
  high.importance = ImportanceCategory::High;
  const WAnalysis analysis = high.Analyze();
  const WAnalysisResults& snow = Find(analysis, "1.25D + (1.15)1.5S");
  EXPECT_FLOAT_EQ(snow.factors[static_cast<int>(FactorSlot::S)], 1.15f * 1.5f);
  EXPECT_FLOAT_EQ(snow.serviceFactors[static_cast<int>(FactorSlot::S)], 0.9f);
  EXPECT_EQ(snow.texts->nameWithoutImportance, "1.25D + 1.5S");
}

TEST_F(Canada, CombinationsOfStorageSoilEarthPressureAndFire) {
  // Soil is left out of the combinations with 0.9 D, in which dead loads relieve the member.
  EXPECT_EQ(NamesOf(Canadian({D, Ls, L}, 2015)), (Names{"1.25D + 1.5Ds + 1.5L", "0.9D + 1.5L"}));
  EXPECT_EQ(NamesOf(Canadian({D, L, Lr}, 2015)),
            (Names{"1.25D + 1.5L", "1.25D + 1.5Ls", "1.25D + 1.5L + 1.5Ls", "0.9D + 1.5Ls", "0.9D + 1.5L + 1.5Ls"}));

  TestMember tanks = Canadian({D, S, Lr}, 2015);
  tanks.liveStorage = SustainedLiveSource::LiquidsInTanks;
  const Names names = NamesOf(tanks);
  EXPECT_EQ(std::count(names.begin(), names.end(), "1.25D + 1.25Lt + (1.0)1.0S"), 1);
  EXPECT_EQ(std::count(names.begin(), names.end(), "1.25D + (1.0)1.5S + 1.0Lt"), 1);

  TestMember pressed = Canadian({D, H}, 2015);
  EXPECT_EQ(NamesOf(pressed), Names{});  // earth pressure doesn't act on beams
  pressed.usage = Usage::WallStud;
  EXPECT_EQ(NamesOf(pressed), (Names{"1.25D + 1.5H", "0.9D + 1.5H"}));

  TestMember fire = Canadian({D, L}, 2020);
  fire.options.fireCombinations = true;
  EXPECT_EQ(NamesOf(fire), (Names{"1.25D + 1.5L", "1.0D(fire)", "1.0D + 1.0L(fire)", "0.9D + 1.5L"}));
  fire.options.reducedFireLoads = true;
  EXPECT_EQ(NamesOf(fire)[2], "1.0D + 0.5L(fire)");

  // Live loads on an exterior surface never act together with snow.
  TestMember roof = Canadian({D, L, S}, 2015);
  roof.loads[1].exterior = true;
  EXPECT_EQ(NamesOf(roof), (Names{"1.25D + 1.5L", "1.25D + (1.0)1.5S", "0.9D + 1.5L", "0.9D + (1.0)1.5S"}));
}

// The beams have a span of 6 m, with or without an overhang of 3 m.
TEST_F(Canada, FireCombinationsIncludeEveryLoad) {
  const auto largestInFire = [](TestMember member) {
    member.options.standard = OXRDesignCode::CSA;
    member.options.fireCombinations = true;
    if (member.beam.spanCount > 1) member.beam.cantilevers = Cantilevers::Last;
    float largest = 0;
    for (const WAnalysisResults& results : member.Analyze().results)
      if (results.isFire) largest = std::max(largest, results.supports[0].reaction);
    return largest;
  };
  // Dead load and soil of 5 N/mm act on the whole beam, whose overhang of 3 m relieves the first support: it carries
  // 2.25 m of them. The live load of 5 N/mm may act on the span alone, so the first support carries 3 m of it.
  EXPECT_NEAR(largestInFire({{6000, 3000}, {Uniform(1), Uniform(4, Ls), Patterned(Uniform(5, L))}}),
              5 * 2250 + 5 * 3000, 1);
  // Storage or soil governs without any dead load.
  EXPECT_NEAR(largestInFire({{6000}, {Uniform(4, Lr)}}), 4 * 3000, 1);
  EXPECT_NEAR(largestInFire({{6000}, {Uniform(4, Ls)}}), 4 * 3000, 1);
  // Beside a floor, the beam carries a terrace with a live load that is greater
  // than the snow load. All loads act in a fire.
  LOAD terrace = Uniform(5, L);
  terrace.exterior = true;
  EXPECT_NEAR(largestInFire({{6000}, {Uniform(1), Uniform(2, L), terrace, Uniform(1, S)}}), 8 * 3000, 1);
}

// A span of 6 m has planters on its overhang of 3 m. Dead load of 0.9 D holds the far
// support down, and soil of 1.5 Ds lifts it.
// A span bends most if the live load is absent from the other one.
TEST_F(Canada, LiveLoadMayBeOnOneSpanInAFire) {
  const auto findMost = [](const LOAD& live) {
    TestMember member({4000, 4000}, {Uniform(1), live});
    member.options.standard = OXRDesignCode::CSA;
    member.options.fireCombinations = true;
    float most = 0;
    for (const WAnalysisResults& at : member.Analyze().results)
      if (at.isFire) most = std::max(most, Extreme(at.spans[0], at.spans[0].maxPositive));
    return most;
  };
  EXPECT_FLOAT_EQ(findMost(Patterned(Uniform(5, L))), findMost(Partial(5, 0, 4000, L)));
}

TEST_F(Canada, SoilOnAnOverhangCausesUplift) {
  TestMember balcony({6000, 3000}, {Uniform(1), Partial(4, 6000, 9000, Ls)});
  balcony.beam.cantilevers = Cantilevers::Last;
  balcony.options.standard = OXRDesignCode::CSA;
  EXPECT_NEAR(balcony.Analyze().supports[0].uplift, 0.9 * 2250 - 1.5 * 3000, 1);
}

// Soil on an overhang may be absent, so it doesn't relieve the span of other loads.
TEST_F(Canada, SoilOnAnOverhangMayBeAbsent) {
  for (const int type : {L, E}) {
    TestMember balcony({6000, 3000}, {Uniform(1), Partial(5, 0, 6000, type)});
    balcony.beam.cantilevers = Cantilevers::Last;
    balcony.options.standard = OXRDesignCode::CSA;
    const auto largest = [&] {
      float moment = 0;
      for (const WAnalysisResults& at : balcony.Analyze().results)
        moment = std::max(moment, Extreme(at.spans[0], at.spans[0].maxPositive));
      return moment;
    };
    const float bare = largest();
    balcony.loads.push_back(Partial(4, 6000, 9000, Ls));
    EXPECT_NEAR(largest(), bare, 1e-4 * bare) << type;
  }
}

TEST_F(Canada, SoilDoesNotResistUplift) {
  EXPECT_NEAR(Canadian({Ls, W}, 2020).Analyze().supports[0].uplift, 1.4 * -5 * 120, 0.1);

  // Soil doesn't hold down the end of a span that a moving load on the next span lifts.
  TestMember member({3000, 3000}, {Partial(10, 0, 750, LoadCode::ConcentratedLive)});
  member.options.standard = OXRDesignCode::CSA;
  member.settings.designForConcentratedLoad = true;
  member.selfWeight = 0;
  const float bare = member.Analyze().supports[0].uplift;
  ASSERT_LT(bare, -100);
  member.loads.push_back(Uniform(2, Ls));
  EXPECT_NEAR(member.Analyze().supports[0].uplift, bare, 0.1);

  // Soil doesn't hold down the end of a single span that a moment at a bracket lifts.
  TestMember bracket({3000}, {Moment(-2e6f, 0), Uniform(2, Ls)});
  bracket.options.standard = OXRDesignCode::CSA;
  EXPECT_NEAR(bracket.Analyze().supports[0].uplift, 1.4 * -2e6 / 3000, 0.1);
}

// Returns a member with all loads for each region, code and design procedure.
std::vector<TestMember> AllCodes(const TestMember& member) {
  std::vector<TestMember> members;
  for (int nbc : {2010, 2015, 2020}) {
    members.push_back(member);
    members.back().options.standard = OXRDesignCode::CSA;
    members.back().options.nbcEdition = nbc;
  }
  for (const BuildingCode code :
       {BuildingCode::IBC, BuildingCode::SBC, BuildingCode::UBC, BuildingCode::BOCA, BuildingCode::ASCE}) {
    for (const DesignProcedure procedure : {DesignProcedure::ASD, DesignProcedure::LRFD}) {
      for (int asce : {2016, 2022}) {
        members.push_back(member);
        members.back().settings.designCode = code;
        members.back().procedure = procedure;
        members.back().options.asceEdition = asce;
      }
    }
  }
  return members;
}

TEST_F(Canada, ReactionsBalanceTheFactoredLoadsInEveryCombination) {
  TestMember member({1000, 4000, 3000, 1500},
                    {Uniform(10), Patterned(Uniform(20, L)), Patterned(Partial(15, 500, 6200, S)), Uniform(-7, W),
                     Point(9000, 5000, L), Patterned(Point(5000, 8000, L)), Point(4000, 0, S),
                     Trapezoid(0, 12, 2000, 7000, E), Moment(3e6, 5000), Partial(6, 0, 9500, Lr)});
  member.beam.cantilevers = Cantilevers::First;
  member.options.fireCombinations = true;
  for (const TestMember& each : AllCodes(member)) {
    const WAnalysis analysis = each.Analyze();
    ASSERT_FALSE(analysis.Failed());
    EXPECT_GT(analysis.results.size(), 30u);
    for (const WAnalysisResults& results : analysis.results) {
      double reactions = 0, loads = 0, moment = 0;
      for (size_t node = 0; node < results.supports.size(); ++node) {
        const double reaction = results.supports[node].reaction + results.supports[node].uplift;
        reactions += reaction;
        moment += reaction * each.beam.locations[node];
        for (float point : results.supports[node].pointLoads) {
          loads += point;
          moment -= point * each.beam.locations[node];
        }
      }
      for (size_t span = 0; span < results.spans.size(); ++span) {
        for (const MemberLoad& load : results.loads[span].onSpan) {
          if (load.distribution == LoadCode::Moment) {
            moment += load.startMagnitude;
            continue;
          }
          const double length = load.end - load.start, w1 = load.startMagnitude, w2 = load.endMagnitude;
          const bool point = load.distribution == LoadCode::Point;
          const double total = point ? w1 : (w1 + w2) / 2 * length;
          loads += total;
          moment -= total * (each.beam.locations[span] + load.start);
          if (!point) moment -= (w1 + 2 * w2) / 6 * length * length;
        }
      }
      // The moment acts on the support between the second and the third span.
      if (!results.combined->shares.empty() && results.comboNumber > 0) moment += 3e6 * results.factors[0];
      EXPECT_NEAR(reactions, loads, 1e-4 * std::abs(loads) + 0.1) << results.texts->name;
      EXPECT_NEAR(moment, 0, 1e-4 * std::abs(loads) * 5000 + 100) << results.texts->name;
      for (const SpanResults& span : results.spans) {
        for (const CurvePoint& point : span.moments) ASSERT_TRUE(std::isfinite(point.value)) << results.texts->name;
        for (const CurvePoint& point : span.deflections) ASSERT_TRUE(std::isfinite(point.value)) << results.texts->name;
      }
    }
  }
}

TEST_F(Canada, PatternsIncludeTheWorstChoiceOfSpans) {
  // Each span gets its own live load, so choosing spans means choosing loads. Each moment is a separate load, too.
  const std::initializer_list<float> spans = {3000, 5000, 2500, 4000};
  const LOAD moments[] = {Moment(4e7f, 3000, L), Moment(3e7f, 8000, L), Moment(-5e7f, 10500, L)};
  const TestMember whole = [&] {
    TestMember member(spans, {Uniform(5), Patterned(Uniform(20, L))});
    for (const LOAD& moment : moments) member.loads.push_back(Patterned(moment));
    member.options.standard = OXRDesignCode::CSA;
    return member;
  }();
  const WAnalysis patterned = whole.Analyze();

  struct Worst {
    float positive[4] = {}, negative[4] = {}, reaction[5] = {}, uplift[5] = {}, deflection[4] = {};
    void Take(const WAnalysisResults& results) {
      for (int i = 0; i < 4; ++i) {
        const SpanResults& span = results.spans[i];
        positive[i] = std::max(positive[i], Extreme(span, span.maxPositive));
        negative[i] = std::min(negative[i], Extreme(span, span.maxNegative));
        for (const CurvePoint& point : span.deflections) deflection[i] = std::min(deflection[i], point.value);
      }
      for (int i = 0; i < 5; ++i) {
        reaction[i] = std::max(reaction[i], results.supports[i].reaction);
        uplift[i] = std::min(uplift[i], results.supports[i].uplift);
      }
    }
  } found, truth;
  for (size_t i = 1; i < patterned.results.size(); ++i) found.Take(patterned.results[i]);
  for (unsigned mask = 1; mask < 128; ++mask) {
    TestMember member(spans, {Uniform(5)});
    member.options.standard = OXRDesignCode::CSA;
    for (int i = 0; i < 4; ++i) {
      if ((mask >> i & 1) != 0) {
        member.loads.push_back(Partial(20, member.beam.locations[i], member.beam.locations[i + 1], L));
      }
      if (i < 3 && (mask >> (4 + i) & 1) != 0) member.loads.push_back(moments[i]);
    }
    const WAnalysis analysis = member.Analyze();
    for (size_t i = 1; i < analysis.results.size(); ++i) truth.Take(analysis.results[i]);
  }
  for (int i = 0; i < 5; ++i) {
    if (i < 4) {
      EXPECT_NEAR(found.positive[i], truth.positive[i], 1e-4 * truth.positive[i]);
      EXPECT_NEAR(found.negative[i], truth.negative[i], -1e-4 * truth.negative[i] + 1);
      EXPECT_NEAR(found.deflection[i], truth.deflection[i], -1e-4 * truth.deflection[i]);
    }
    EXPECT_NEAR(found.reaction[i], truth.reaction[i], 1e-4 * truth.reaction[i]);
    EXPECT_NEAR(found.uplift[i], truth.uplift[i], 0.1);
    EXPECT_FLOAT_EQ(patterned.supports[i].maximum, found.reaction[i]);
    EXPECT_FLOAT_EQ(patterned.results[patterned.supports[i].maximumEntry].supports[i].reaction, found.reaction[i]);
  }
}

TEST_F(Canada, PatternsNameTheirLoadedSpans) {
  TestMember member({3000, 3000, 3000}, {Uniform(5), Patterned(Uniform(10, S))});
  member.options.standard = OXRDesignCode::CSA;
  Names patterns;
  for (const WAnalysisResults& results : member.Analyze().results) {
    if (!results.texts->pattern.empty() && !results.flags.deadPass09) patterns.push_back(results.texts->pattern);
  }
  EXPECT_EQ(patterns, (Names{"Sss", "sSs", "SSs", "ssS", "SsS", "sSS"}));

  // A pattern of snow loads leaves half of the snow on the other spans.
  const WAnalysis analysis = member.Analyze();
  const WAnalysisResults& first = Find(analysis, "1.25D + (1.0)1.5S (pattern: Sss)");
  EXPECT_FLOAT_EQ(first.loads[0].onSpan[1].startMagnitude, 15);
  EXPECT_FLOAT_EQ(first.loads[1].onSpan[1].startMagnitude, 7.5f);
}

TEST_F(US, AsdAndLrfdHaveTheirPatterns) {
  TestMember member = WithLoads({D});
  member.beam.spanCount = 2;
  member.beam.locations[2] = 480;
  member.loads.push_back(Patterned(Uniform(10, L)));
  EXPECT_EQ(NamesOf(member), (Names{"D+L", "D+L (pattern: L_)", "D+L (pattern: _L)", "D+L (pattern: LL)"}));
  member.loads.push_back(Patterned(Uniform(10, Ls)));
  member.procedure = DesignProcedure::LRFD;
  const Names names = NamesOf(member);
  EXPECT_EQ(std::count(names.begin(), names.end(), "1.2D+1.6(L+Ls) (pattern: L_)"), 1);
  for (const int type : {I, Lr, S}) member.loads.push_back(Uniform(10, type));
  const Names underRoof = NamesOf(member);  // the roof loads may be absent
  EXPECT_EQ(std::count(underRoof.begin(), underRoof.end(), "1.2D+1.6(L+I+Ls) (pattern: L_)"), 1);
}

TEST_F(US, CombinationNamesIncludePatternsAndOtherLoads) {
  for (const auto& [types, name] : {std::pair{std::vector{W}, "D+.75(L+.6W) (pattern: L_)"},
                                    {std::vector{S, W}, "D+.75(L+.7S+.6W) (pattern: L_)"},
                                    {std::vector{S, E}, "D+.75(L+.7E)+.1S (pattern: L_)"},
                                    {std::vector{I}, "D+L+I (pattern: L_)"}}) {
    TestMember member({120, 120}, {Uniform(5), Patterned(Uniform(10, L))});
    member.options.asceEdition = 2022;
    for (const int type : types) member.loads.push_back(Uniform(10, type));
    const Names names = NamesOf(member);
    EXPECT_EQ(std::count(names.begin(), names.end(), name), 1) << name;
  }
}

TEST_F(Canada, EffectsOfLoadTypesAddUp) {
  TestMember member({4000, 3000}, {Uniform(10), Patterned(Uniform(20, L)), Uniform(8, S), Uniform(-4, W)});
  member.options.standard = OXRDesignCode::CSA;
  const WAnalysis analysis = member.Analyze();
  for (size_t i = 1; i < analysis.results.size(); ++i) {
    const WAnalysisResults& results = analysis.results[i];
    const auto sum = [&](LoadEffect effect, int place, float x) {
      const LoadFactors effects = analysis.EffectsByLoadType(static_cast<int>(i), effect, place, x, true);
      return std::accumulate(effects.begin(), effects.end(), 0.0f);
    };
    const SpanResults& span = results.spans[0];
    EXPECT_NEAR(sum(LoadEffect::Moment, 0, 2000), MomentAt(results, 0, 2000), 100) << results.texts->name;
    EXPECT_NEAR(sum(LoadEffect::Shear, 0, 0), span.shear.front().value, 0.1) << results.texts->name;
    EXPECT_NEAR(sum(LoadEffect::Deflection, 0, 2000), span.deflections[12].value, 1e-9) << results.texts->name;
    EXPECT_NEAR(sum(LoadEffect::Reaction, 1, 0), results.supports[1].reaction + results.supports[1].uplift, 0.1);
  }
  const int live = static_cast<int>(FactorSlot::L);
  EXPECT_NEAR(analysis.EffectsByLoadType(2, LoadEffect::Reaction, 0, 0, false)[live] * 1.5f,
              analysis.EffectsByLoadType(2, LoadEffect::Reaction, 0, 0, true)[live], 0.1);
}

TEST_F(US, TheConcentratedLiveLoadReplacesOtherLiveLoads) {
  TestMember member({120},
                    {Uniform(1, L), Uniform(2, LoadCode::OldLive), Partial(10, 0, 30, LoadCode::ConcentratedLive)});
  member.settings.designForConcentratedLoad = true;
  const WAnalysis analysis = member.Analyze();
  const auto total = [](const WAnalysisResults& at) { return at.supports[0].reaction + at.supports[1].reaction; };
  EXPECT_NEAR(total(analysis.results[2]), 120 + 240, 0.01);
  EXPECT_NEAR(total(analysis.results.back()), 300 + 240, 0.01);
  EXPECT_FLOAT_EQ(analysis.results[2].durationFactor, 1.15f);
}

TEST_F(US, TheConcentratedLiveLoadActsAtEveryPosition) {
  // A load of 2000 lb over 30 in moves along 10 ft. It has nine positions at intervals of
  // 11.25 in, and eleven more near each support.
  TestMember member({120}, {Uniform(1), Partial(2000 / 30.0f, 0, 30, LoadCode::ConcentratedLive)});
  member.settings.designForConcentratedLoad = true;
  member.options.concentratedLoadDuration = 1.25f;
  const WAnalysis analysis = member.Analyze();
  ASSERT_EQ(analysis.firstMovingLoadCombination, 2);
  ASSERT_EQ(analysis.results.size(), 33u);
  EXPECT_EQ(analysis.results[2].texts->name, "D+Lc@0.0");
  EXPECT_EQ(analysis.results[10].texts->name, "D+Lc@7.5");
  EXPECT_EQ(analysis.results[10].displayNumber, analysis.results[2].displayNumber);
  EXPECT_FLOAT_EQ(analysis.results[5].durationFactor, 1.25f);
  const WAnalysisResults& middle = analysis.results[6];
  const double moment = 120 * 120 / 8.0 + 2000 * 120 / 4.0 - 2000 * 30 / 8.0;
  EXPECT_NEAR(Extreme(middle.spans[0], middle.spans[0].maxPositive), moment, 1e-4 * moment);

  member.loads.back().start = 60;  // the position that was entered doesn't matter
  member.loads.back().end = 90;
  const WAnalysis elsewhere = member.Analyze();
  for (size_t i = 0; i < analysis.results.size(); ++i)
    EXPECT_EQ(elsewhere.results[i].supports[1].reaction, analysis.results[i].supports[1].reaction);

  TestMember shorter({20}, {Partial(2000 / 30.0f, 0, 30, LoadCode::ConcentratedLive)});
  shorter.settings.designForConcentratedLoad = true;
  EXPECT_EQ(shorter.Analyze().results.size(), 3u);

  TestMember longer({721}, {Partial(2000 / 30.0f, 0, 30, LoadCode::ConcentratedLive)});
  longer.settings.designForConcentratedLoad = true;
  const WAnalysis steps = longer.Analyze();
  EXPECT_FALSE(steps.Failed());
  ASSERT_EQ(steps.errors.size(), 1u);
  EXPECT_EQ(steps.errors[0].code, 6);
}

float InterpolateShear(const std::vector<ShearPoint>& shear, float x) {
  for (size_t i = 1; i < shear.size(); ++i)
    if (const ShearPoint& from = shear[i - 1], &to = shear[i]; to.x >= x && to.x > from.x)
      return std::lerp(from.value, to.value, (x - from.x) / (to.x - from.x));
  return 0;
}

TEST_F(US, TheConcentratedLiveLoadActsBetweenItsStepsWhereThatIsWorse) {
  const auto analyse = [](std::initializer_list<float> spans) {
    TestMember member(spans, {Partial(2000 / 30.0f, 0, 30, LoadCode::ConcentratedLive)});
    member.settings.designForConcentratedLoad = true;
    return member.Analyze();
  };
  // The load moves in steps of 10 in, which miss the middle of a span of 5 ft by 5 in.
  float moment = 0;
  for (const WAnalysisResults& at : analyse({60}).results)
    moment = std::max(moment, Extreme(at.spans[0], at.spans[0].maxPositive));
  EXPECT_NEAR(moment, 2000 * (60 / 4.0 - 30 / 8.0), 1);

  // With two spans, the worst position isn't the middle of a span, where the load causes a moment of only 23 220 in-lb.
  moment = 0;
  for (const WAnalysisResults& at : analyse({74, 74}).results)
    moment = std::max(moment, Extreme(at.spans[0], at.spans[0].maxPositive));
  EXPECT_NEAR(moment, 23504, 23504 / 200.0);

  // Shear next to the middle support of two spans, as a ratio of the load: the mean of 1.25 x - 0.25 x³ is 0.8994 if
  // the load covers the span from x = 0.6875 to 1.
  float shear = 0;
  for (const WAnalysisResults& at : analyse({96, 96}).results) shear = std::max(shear, -at.spans[0].shear.back().value);
  EXPECT_NEAR(shear, 2000 * 0.8994, 1);

  // Reaction of the middle support, as a ratio of the load: it is the mean of 1.5 x - 0.5 x³ where the load
  // is, from x = 0.84375 to 1. Shear is checked 12 in from a support: the middle of the load is then 120 -
  // 12 - 15 = 93 in away from the far support.
  float reaction = 0, atDepth = 0;
  for (const WAnalysisResults& at : analyse({96, 96}).results) reaction = std::max(reaction, at.supports[1].reaction);
  EXPECT_NEAR(reaction, 2000 * 0.9882, 2);
  for (const WAnalysisResults& at : analyse({120}).results)
    for (const ShearPoint& point : at.spans[0].shear)
      if (point.x > 11.99f && point.x < 12.01f) atDepth = std::max(atDepth, point.value);
  EXPECT_NEAR(atDepth, 2000 * 93 / 120.0, 1);

  // Shear at the right edge of a hole is greatest if the load begins there, 53 in from the support.
  LOAD hole = Point(6, 50, LoadCode::WebHole);
  hole.distribution = LoadCode::SquareOpening;
  TestMember pierced({120}, {Partial(2000 / 30.0f, 0, 30, LoadCode::ConcentratedLive), hole});
  pierced.settings.designForConcentratedLoad = true;
  float atHole = 0;
  for (const WAnalysisResults& at : pierced.Analyze().results)
    atHole = std::max(atHole, InterpolateShear(at.spans[0].shear, 53));
  EXPECT_NEAR(atHole, 2000 * (120 - 53 - 15) / 120.0, 1);

  // On a short span, half an inch changes the shear. The middle of a load that begins at 11.25 in is 44 - 11.25 -
  // 15 = 17.75 in away from the far support.
  atDepth = 0;
  for (const WAnalysisResults& at : analyse({44}).results)
    atDepth = std::max(atDepth, InterpolateShear(at.spans[0].shear, 11.25f));
  EXPECT_NEAR(atDepth, 2000 * 17.75 / 44, 2000 * 17.75 / 44 / 100);
}

// A typing error may make a span 3000 miles long. Tests that the moving load then doesn't get millions of positions.
TEST_F(US, TheConcentratedLiveLoadHasALimitedNumberOfPositions) {
  TestMember member({100, 2e8f}, {Partial(2000 / 30.0f, 0, 30, LoadCode::ConcentratedLive)});
  member.settings.designForConcentratedLoad = true;
  EXPECT_LT(member.Analyze().results.size(), 10000u);
}

// The worst patterns load every other span, or both spans next to an inner support and every other span beyond these.
// The remaining spans of each pattern form a pattern, too.
TEST(Patterns, LoadBothSpansNextToASupport) {
  LoadsPresent loads;
  loads.spanCount = 4;
  std::vector<unsigned> patterns = GetWorstPatterns(loads);
  std::ranges::sort(patterns);
  EXPECT_EQ(patterns, (std::vector<unsigned>{0b0010, 0b0100, 0b0101, 0b0110, 0b1001, 0b1010, 0b1011, 0b1101}))
      << "ASCE 7 4.3.3, NBC 4.1.5.3 (2)";
}

TEST(Patterns, AreKeptInCombinationsWithWindAndEarthquake) {
  struct Case {
    const char* what;
    REGION region;
    DesignProcedure procedure;
    int beside;
    float loaded, other;
  };
  for (const Case& c : {Case{"0.75 (L + 0.6 W)", REGION::USA, DesignProcedure::ASD, W, 5 + 15 + 4.5f, 5 + 4.5f},
                        {"1.2 D + W + L", REGION::USA, DesignProcedure::LRFD, W, 6 + 10 + 20, 6 + 10},
                        {"1.5 L + 0.4 W", REGION::Canada, DesignProcedure::ASD, W, 6.25f + 30 + 4, 6.25f + 4},
                        {"E + 0.5 L", REGION::Canada, DesignProcedure::ASD, E, 5 + 10 + 10, 5 + 10}}) {
    const RegionScope region(c.region);
    TestMember member({4000, 4000}, {Uniform(5), Patterned(Uniform(20, L)), Uniform(10, c.beside)});
    member.procedure = c.procedure;
    if (c.region == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
    float largest = 0;
    for (const WAnalysisResults& at : member.Analyze().results)
      if (at.flags.hasW || at.flags.hasE) largest = std::max(largest, Extreme(at.spans[0], at.spans[0].maxPositive));
    // The reaction of an end support is (7 a - b) L / 16, with load a on its span and load b on the next span.
    const float reaction = (7 * c.loaded - c.other) * 4000 / 16;
    EXPECT_NEAR(largest, reaction * reaction / (2 * c.loaded), 1e-4 * largest) << c.what;
  }
}

// Four spans a to d: the moment at the middle support is (a - 3 b - 3 c + d) L² / 56. If the loads on b and c act
// upwards, the worst case has a downward load on a alone.
TEST(Patterns, UpwardLiveLoadsHaveOtherWorstSpansWithWind) {
  TestMember member({1200, 1200, 1200, 1200},
                    {Patterned(Partial(10, 0, 1200, L)), Patterned(Partial(-10, 1200, 4800, L)), Uniform(0.001f, W)});
  float largest = 0;
  for (const WAnalysisResults& at : member.Analyze().results)
    if (at.flags.hasW) largest = std::max(largest, MomentAt(at, 2, 0));
  EXPECT_NEAR(largest, 0.75f * 70 * 1200 * 1200 / 56, 100);
}

// A live load of 6000 acts downwards at 40 in, and another one upwards at 80 in. Storage
// acts outside the span with the live loads.
TEST(Patterns, OppositeLiveLoadsAlsoActSeparately) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    const float factor = country == REGION::Canada ? 1.5f : 1;
    const auto largest = [&](TestMember member) {
      if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
      float moment = 0;
      for (const WAnalysisResults& at : member.Analyze().results)
        moment = std::max(moment, Extreme(at.spans[0], at.spans[0].maxPositive));
      return moment;
    };
    EXPECT_NEAR(largest(TestMember({120}, {Point(6000, 40, L), Point(-6000, 80, L)})), factor * 160000, 10);
    for (const bool marked : {false, true})  // true: the upward load is marked for patterns
      EXPECT_NEAR(largest(TestMember(
                      {120}, {Point(6000, 60, S), marked ? Patterned(Point(-3000, 60, S)) : Point(-3000, 60, S)})),
                  (country == REGION::Canada ? 1.5 : 0.7) * 6000 * 30, 10);
    for (const float moment : {-50000.0f, 50000.0f})  // one of these moments bends the beam up
      EXPECT_GE(largest(TestMember({120}, {Point(6000, 60, L), Moment(moment, 0, L)})), factor * 180000 - 10) << moment;
    const int storage = country == REGION::Canada ? Lr : Ls;
    const float alone = largest(TestMember({120, 120}, {Partial(10, 0, 120, L)}));
    EXPECT_NEAR(largest(TestMember({120, 120}, {Partial(10, 0, 120, L), Partial(10, 120, 240, storage)})), alone, 1);
    // Storage that lifts the next span adds to the effect of the live load, even if
    // further live loads or storage loads act.
    const LOAD pressed = Partial(10, 0, 120, L), lifted = Partial(-10, 120, 240, storage);
    const float helped = largest(TestMember({120, 120}, {pressed, lifted}));
    EXPECT_GT(helped, alone + 1000);
    EXPECT_NEAR(
        largest(TestMember({120, 120}, {pressed, lifted, Partial(-5, 0, 120, L), Partial(5, 120, 240, storage)})),
        helped, 1);
    // If one load acts upwards, the loads on the other span may be absent, too.
    EXPECT_NEAR(largest(TestMember({120, 120}, {pressed, Partial(10, 120, 240, L), Partial(-0.01f, 120, 240, L)})),
                alone, alone * 0.002f);
    // Snow may be the only variable load of a combination. Tests that the combinations without snow are analysed, too.
    EXPECT_NEAR(
        largest(TestMember({120, 120}, {Partial(10, 0, 120, L), Partial(-10, 0, 120, L), Patterned(Moment(1, 0, S))})),
        alone, 2);

    // A live load on the other span lifts an end support by w L / 16. Storage that would hold it down may be absent.
    TestMember patterned({120, 120}, {Patterned(Uniform(10, L)), Uniform(1, storage)});
    if (country == REGION::Canada) patterned.options.standard = OXRDesignCode::CSA;
    EXPECT_NEAR(patterned.Analyze().supports[0].uplift, -factor * 10 * 120 / 16, 0.1);
  }
}

// ASCE 7 2.4.1: combination 3 has only a roof load as variable load, combination 4 has live and roof loads, and
// combination 6 has one of these with wind.
TEST_F(US, EachCombinationHasItsNumberInTheCode) {
  for (const int roof : {S, Lr}) {
    const WAnalysis analysis = WithLoads({D, L, W, roof}).Analyze();
    const std::string name = roof == S ? "S" : "Lr";
    EXPECT_EQ(Find(analysis, "D+L").codeNumbers[0], 2);
    EXPECT_EQ(Find(analysis, "D+" + name).codeNumbers[0], 3);
    EXPECT_EQ(Find(analysis, "D+.75(L+" + name + ")").codeNumbers[0], 4);
    EXPECT_EQ(Find(analysis, "D+.75(" + name + "+.6W)").codeNumbers[0], 6);
  }
}

// The time effect factor of an impact is 1.25, even together with live load and snow.
TEST_F(US, ImpactLoadsIncreaseTheStrengthByAQuarter) {
  TestMember member = WithLoads({D, L, S, I});
  member.procedure = DesignProcedure::LRFD;
  member.settings.durationFactors[static_cast<int>(WMemberLoadType::Impact)] = 2;
  const WAnalysis analysis = member.Analyze();
  for (const char* name : {"1.2D+1.6I", "1.2D+1.6(L+I)", "1.2D+1.6I+.5S", "1.2D+1.6(L+I)+.5S"})
    EXPECT_FLOAT_EQ(Find(analysis, name).durationFactor, 1.25f) << name;
}

// A beam of 20 ft has live loads at 5, 12-1/2 and 15-7/8 ft, of which the second acts
// upwards. Fire combinations have no deflections.
TEST_F(US, CombinationNamesGiveThePositionsOfLoads) {
  const SetRevert<UNIT_SYSTEM> feet(DisplayUnitSystem, Imperial);
  TestMember member = WithLoads({D});
  for (const auto& [force, place] : {std::pair(500, 60.0f), {-400, 150}, {300, 190.5f}})
    member.loads.push_back(Point(static_cast<float>(force), place, L));
  member.options.fireCombinations = true;
  const WAnalysis analysis = member.Analyze();
  EXPECT_EQ(Find(analysis, "D+L (live down @5.0 @15.88)").texts->serviceName, "D+L (live down @5.0 @15.88)");
  EXPECT_EQ(Find(analysis, "D+L(fire) (loads up @12.5)").texts->serviceName, "-");
  for (const WAnalysisResults& results : analysis.results) EXPECT_EQ(results.texts->nameWithoutImportance, "");
}

// A load on one span relieves the next one, so each type of load is also combined without the others.
// This must not lead to equal combinations.
TEST_F(Canada, NoCombinationOccursTwice) {
  TestMember member = Canadian({D, L, Lr, S}, 2015);
  member.beam.spanCount = 3;
  member.beam.locations[2] = 480;
  member.beam.locations[3] = 700;
  for (LOAD& load : member.loads) load.patterned = load.loadType != D;
  Names names = NamesOf(member);
  std::ranges::sort(names);
  const auto twice = std::ranges::adjacent_find(names);
  EXPECT_EQ(twice, names.end()) << *twice;
}

// Dead load of 5 N/mm on a span of 3000 mm, with a round hole of 100 mm at 1000 mm. The shear is V = 5 (3000 / 2 - x)
// at both edges of the hole, and at the points of its edge at 45 degrees.
TEST(Openings, RoundHolesHaveResultsAtTheirEdges) {
  LOAD hole = Point(100, 1000, LoadCode::WebHole);
  hole.distribution = LoadCode::RoundOpening;
  TestMember member({3000}, {Uniform(5), hole});
  member.options.edgesOfRoundHoles = member.options.diagonalEdgesOfRoundHoles = true;
  const WAnalysis analysis = member.Analyze();
  for (const double x : {950.0, 1000 - 35.355, 1000 + 35.355, 1050.0}) {
    const auto& shear = analysis.results[DeadOnly].spans[0].shear;
    const auto at = std::ranges::find_if(shear, [&](const ShearPoint& point) { return std::abs(point.x - x) < 0.01; });
    ASSERT_NE(at, shear.end()) << x;
    EXPECT_NEAR(at->value, 5 * (1500 - x), 0.1) << x;
  }
}

// At each place of a span, only loads that cause shear in one direction count. Spans are 120 long, and
// expected values follow from V = P b / L.
TEST(Patterns, AnyLoadOfASpanMayBeAbsentAtAHole) {
  LOAD hole = Point(10, 60, LoadCode::WebHole), nearHole = Point(2, 40, LoadCode::WebHole);
  LOAD besideMidspan = Point(10, 50, LoadCode::WebHole), outOfAxis = Point(1000, 0, L);
  hole.distribution = nearHole.distribution = besideMidspan.distribution = LoadCode::SquareOpening;
  outOfAxis.distribution = LoadCode::Axial;
  outOfAxis.eccentricity = 12;
  struct Case {
    const char* what;
    Usage usage;
    std::vector<LOAD> loads;
    // Place on the span, expected shear there, and the part of the dead load that reduces the shear.
    float x, shear, relief = 0;
  };
  const Case cases[] = {
      {"beside snow that lifts", Usage::Beam, {Uniform(10, S), Uniform(-6, S)}, 0, 600},
      {"between loads that oppose",
       Usage::Beam,
       {Point(6000, 20, L), Point(-4000, 40, L), Point(6000, 80, L)},
       60,
       (4000 + 6000) * 40 / 120.0f},
      {"at a hole", Usage::FloorJoist, {Point(6000, 30, L), Point(6000, 90, L), hole}, 60, 1500},
      {"at a hole, beside one that begins with it",
       Usage::FloorJoist,
       {Partial(10, 0, 120, L), Partial(30, 0, 30, L), nearHole},
       40,
       600 - 400},  // the short live load would reduce the shear by 112.5
      {"at a hole, against the dead load",
       Usage::FloorJoist,
       {Uniform(1), Point(1000, 30, L), Point(200, 90, L), besideMidspan},
       45,
       250,
       60 - 45},
      {"at a column's head", Usage::Column, {Point(1200, 100, L), outOfAxis}, 120, 1000},
  };
  for (const REGION country : {REGION::USA, REGION::Canada})
    for (const Case& c : cases) {
      const RegionScope region(country);
      TestMember member({120});
      member.loads = c.loads;
      member.usage = c.usage;
      member.options.asceEdition = 2016;
      member.options.partialLoadingAtHoles = true;
      if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
      float most = 0;
      for (const WAnalysisResults& at : member.Analyze().results)
        for (const ShearPoint& point : at.spans[0].shear)
          if (std::abs(point.x - c.x) < 0.1f) most = std::max(most, std::abs(point.value));
      const bool canada = country == REGION::Canada;
      EXPECT_GE(most, (canada ? 1.5f : 1) * c.shear - (canada ? 0.9f : 1) * c.relief - 1) << c.what;
    }
}

// A load of 6000 in the middle of each of two spans of 120. The moment is 0.203 P L under one load alone, and 0.156 P L
// under both. Ten hoists with the same total load give the same result.
TEST(Patterns, AnyOfSeveralImpactLoadsMayBeAbsent) {
  const RegionScope region(REGION::USA);
  for (const int each : {1, 5}) {
    TestMember member({120, 120});
    for (int i = 0; i < each; ++i)
      for (const float place : {60, 180}) member.loads.push_back(Point(6000.0f / each, place, I));
    float sagging = 0, hogging = 0;
    for (const WAnalysisResults& at : member.Analyze().results) {
      sagging = std::max(sagging, MomentAt(at, 0, 60));
      hogging = std::min(hogging, MomentAt(at, 1, 0));
    }
    EXPECT_NEAR(sagging, 6000 * 120 * 13 / 64.0f, 10);
    EXPECT_NEAR(hogging, -6000 * 120 * 3 / 16.0f, 10);
  }
}

// A combination that isn't the worst anywhere may still have a longer duration, or bend a longer part of the member in
// one direction. Spans are 120 long, and expected values follow from the three-moment equation.
TEST(Patterns, IncludeCombinationsThatAreNowhereTheWorst) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    const float factor = country == REGION::Canada ? 1.5f : 0.7f;
    const auto analyze = [&](TestMember member) {
      if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
      return member.Analyze().results;
    };
    const float PL = factor * 1000 * 120;
    EXPECT_TRUE(std::ranges::any_of(
        analyze(TestMember({120, 120, 120}, {Patterned(Point(1000, 60, S)), Patterned(Uniform(-4, S))})),
        [&](const WAnalysisResults& at) {  // true if only the point load acts
          return std::abs(MomentAt(at, 1, 0) + PL / 10) < 10 && std::abs(MomentAt(at, 2, 0) - PL / 40) < 10 &&
                 at.texts->name.ends_with(", whole)");
        }));

    // The span bends most if half of the uniform snow remains on the overhang, and the
    // point load of snow at its tip is absent.
    TestMember overhang({120, 40},
                        {Patterned(Uniform(10, S)), Patterned(Point(1000, 160, S)), Patterned(Point(-1, 60, S))});
    overhang.beam.cantilevers = Cantilevers::Last;
    float sagging = 0;
    for (const WAnalysisResults& at : analyze(overhang))
      sagging = std::max(sagging, Extreme(at.spans[0], at.spans[0].maxPositive));
    EXPECT_NEAR(sagging, factor * 16056, factor * 20);
  }
}

// Pressure and suction come from two different winds, unless they act on adjacent places: then one wind may cause both.
// An earthquake always causes the loads on adjacent places together.
TEST(Patterns, PressureAndSuctionAlsoActSeparately) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    for (const Usage usage : {Usage::RoofBeam, Usage::WallStud})
      for (const int type : {W, E, I}) {
        if (type == I && country == REGION::Canada) continue;
        const float us = type == W ? 0.6f : type == E ? 0.7f : 1;
        const float factor = country == REGION::USA ? us : type == W ? 1.4f : 1;
        const auto analyse = [&](std::initializer_list<LOAD> loads) {
          TestMember member({120}, loads);
          member.usage = usage;
          if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
          return member.Analyze();
        };
        float least = 0, most = 0;
        for (const WAnalysisResults& at : analyse({Uniform(10, type), Uniform(-16, type)}).results) {
          least = std::min(least, Extreme(at.spans[0], at.spans[0].maxNegative));
          most = std::max(most, Extreme(at.spans[0], at.spans[0].maxPositive));
        }
        EXPECT_NEAR(most, factor * 10 * 1800, 10);
        EXPECT_NEAR(least, -factor * 16 * 1800, 10);
        if (type == I) continue;  // an impact on a column is always combined separately
        const size_t together = analyse({Partial(10, 0, 60, type), Partial(16, 60, 120, type)}).results.size();
        const WAnalysis beside = analyse({Partial(10, 0, 60, type), Partial(-16, 60, 120, type)});
        EXPECT_EQ(beside.results.size() > together, type == W);
        if (type == E) continue;
        most = 0;
        for (const WAnalysisResults& at : beside.results)
          most = std::max(most, Extreme(at.spans[0], at.spans[0].maxPositive));
        EXPECT_NEAR(most, factor * 450 * 450 / 20, 10);
      }
  }
}

// The wind with the highest pressure on a wall isn't the one that lifts its roof the most.
TEST(Patterns, UpliftMayBeAbsentOnAStudUnderWindPressure) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    TestMember stud({120}, {Point(1000, 0), Uniform(10, W), Point(-600, 0, W)});
    stud.loads[0].distribution = stud.loads[2].distribution = LoadCode::Axial;
    stud.usage = Usage::WallStud;
    if (country == REGION::Canada) stud.options.standard = OXRDesignCode::CSA;
    const float wind = country == REGION::Canada ? 1.4f : 0.6f, dead = country == REGION::Canada ? 1250 : 1000;
    float pressed = 0;  // axial force with the full wind pressure
    for (const WAnalysisResults& at : stud.Analyze().results)
      if (Extreme(at.spans[0], at.spans[0].maxPositive) > wind * 18000 - 10) pressed = std::min(pressed, at.axialForce);
    EXPECT_NEAR(pressed, -dead, 1);
  }
}

// An earthquake causes compression at one end of a wall and uplift at the other. An earthquake
// in the other direction does the opposite.
TEST(Patterns, SeismicForcesOfOppositeDirectionsActSeparately) {
  const RegionScope us(REGION::USA);
  const auto worst = [](std::initializer_list<LOAD> loads) {
    float moment = 0, uplift = 0;
    const WAnalysis analysis = TestMember({96, 120}, loads).Analyze();
    for (const WAnalysisResults& at : analysis.results)
      moment = std::max(moment, Extreme(at.spans[1], at.spans[1].maxPositive));
    for (const SupportReactions& at : analysis.supports) uplift = std::min(uplift, at.uplift);
    return std::pair(moment, uplift);
  };
  const LOAD down = Point(6000, 24, E), up = Point(-6000, 24, E), down2 = Point(6000, 144, E),
             up2 = Point(-6000, 144, E);
  const auto both = worst({down, up2, up, down2}), one = worst({up, down2}), all = worst({up, up2});
  EXPECT_NEAR(both.first, one.first, 1);
  EXPECT_NEAR(both.second, std::min(one.second, all.second), 0.1);
  EXPECT_NEAR(worst({Uniform(100, E), up2}).first, worst({Uniform(100, E)}).first, 1) << "a load on the whole member";
}

// Wind that lifts the end of an overhang increases the moment from a live load on the span, even
// if another wind presses on the overhang.
TEST(Patterns, EachOfTwoOppositeWindsIsCombinedWithLiveLoads) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    for (const bool atTip : {true, false}) {
      const auto findMost = [&](std::vector<float> winds) {
        TestMember member({120, 40}, {Partial(10, 0, 120, L)});
        for (const float wind : winds)
          member.loads.push_back(atTip ? Point(20 * wind, 160, W) : Partial(wind, 120, 160, W));
        member.beam.cantilevers = Cantilevers::Last;
        if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
        float most = 0;
        for (const WAnalysisResults& at : member.Analyze().results)
          most = std::max(most, Extreme(at.spans[0], at.spans[0].maxPositive));
        return most;
      };
      const float wind = country == REGION::USA ? 40 : 10;  // governs together with live load, but not alone
      const float lifted = findMost({-wind});
      EXPECT_GT(lifted, findMost({}) + 100);
      EXPECT_FLOAT_EQ(findMost({-wind, wind}), lifted);
    }
  }
}

// The floor is open to the wind. Suction must not reduce the pressure that acts together with the moving load,
// and pressure must not reduce the suction.
TEST(Patterns, OppositeWindsActSeparatelyWithTheConcentratedLiveLoad) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    const auto findMost = [&](std::initializer_list<LOAD> winds) {
      TestMember member({120}, winds);
      member.loads.push_back(Partial(10, 0, 30, LoadCode::ConcentratedLive));
      member.usage = Usage::FloorJoist;
      member.settings.designForConcentratedLoad = true;
      if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
      float most = 0;
      for (const WAnalysisResults& at : member.Analyze().results)
        if (at.isMovingLoadPosition) most = std::max(most, Extreme(at.spans[0], at.spans[0].maxPositive));
      return most;
    };
    const float pressed = findMost({Uniform(10, W)});
    EXPECT_GT(pressed, findMost({}) + 100);
    EXPECT_FLOAT_EQ(findMost({Uniform(10, W), Uniform(-16, W)}), pressed);
  }
}

// A moment of w L² / 8 is applied at the middle support, and each span takes half of it. In the loaded span this
// cancels the support moment of w L² / 16 from its load, so the span bends like a simple beam.
TEST(Patterns, AMomentOnASupportIsCombinedWithEitherLoadedSpan) {
  const RegionScope us(REGION::USA);
  for (const int span : {0, 1}) {
    const TestMember member({120, 120},
                            {Patterned(Uniform(10, L)), Patterned(Moment(span == 0 ? 18000 : -18000, 120, L))});
    float largest = 0;
    for (const WAnalysisResults& at : member.Analyze().results)
      largest = std::max(largest, Extreme(at.spans[span], at.spans[span].maxPositive));
    EXPECT_NEAR(largest, 18000, 1) << span;
  }
}

// A moment at the outer end of one of two equal spans causes a quarter of it at the middle support. A second one at the
// other end cancels this effect completely or, for snow, by half.
TEST(Patterns, EachMomentMayActAlone) {
  const RegionScope us(REGION::USA);
  for (const int type : {L, S}) {
    TestMember member({120, 120}, {Patterned(Moment(8000, 0, type)), Patterned(Moment(8000, 240, type))});
    member.options.asceEdition = 2016;
    float largest = 0;
    for (const WAnalysisResults& at : member.Analyze().results)
      largest = std::max(largest, std::abs(MomentAt(at, 0, 120)));
    EXPECT_NEAR(largest, 2000, 1);
  }
}

// Each load either increases a moment or reaction, or is absent. If snow covers the whole member, half of it remains on
// the other spans, unless there is no snow at all.
TEST(Patterns, EachOfManyLoadsActsOrIsAbsentWhereThatIsWorse) {
  const RegionScope us(REGION::USA);
  const std::initializer_list<float> spans = {120, 200, 90, 160, 240, 100};
  for (const auto& [type, left] : {std::pair{L, 0.0f}, {S, 0.5f}}) {
    TestMember member(spans, {Patterned(Uniform(20, type))});
    member.options.asceEdition = 2016;
    std::vector<LOAD> alone;
    for (int i = 0; i < member.beam.spanCount; ++i)
      alone.push_back(Partial(20, member.beam.locations[i], member.beam.locations[i + 1]));
    for (const auto& [moment, x] : {std::pair{40000.0f, 0.0f},
                                    {-30000, 60},
                                    {50000, 120},
                                    {-20000, 250},
                                    {35000, 320},
                                    {45000, 410},
                                    {-60000, 500},
                                    {25000, 700},
                                    {-30000, 810},
                                    {40000, 910}}) {
      member.loads.push_back(Patterned(Moment(moment, x, type)));
      alone.push_back(Moment(moment, x));
    }
    for (const auto& [force, x] : {std::pair{-3000.0f, 550.0f}, {5000, 225}, {4000, 590}, {6000, 770}}) {
      member.loads.push_back(Patterned(Point(force, x, type)));
      alone.push_back(Point(force, x));
    }
    member.loads.push_back(Patterned(Partial(60, 600, 640, type)));
    alone.push_back(Partial(60, 600, 640));

    // Moments at one third of each span and near its start, followed by the reactions.
    const auto listEffects = [&](const WAnalysisResults& at) {
      std::vector<float> effects;
      for (const int part : {3, 12})
        for (int i = 0; i < member.beam.spanCount; ++i)
          effects.push_back(
              MomentAt(at, i, (member.beam.locations[i + 1] - member.beam.locations[i]) / static_cast<float>(part)));
      for (const auto& support : at.supports) effects.push_back(support.reaction + support.uplift);
      return effects;
    };
    std::vector<std::array<float, 2>> truth(19), found(19);
    std::vector<float> reactions(7);  // expected maxima by support, without remaining snow
    for (size_t k = 0; k < alone.size(); ++k) {
      const std::vector<float> effects = listEffects(TestMember(spans, {alone[k]}).Analyze().results[DeadOnly]);
      const float stays = k < spans.size() ? left : 0;
      for (size_t i = 0; i < truth.size(); ++i) {
        truth[i][0] += std::max(effects[i], stays * effects[i]);
        truth[i][1] += std::min(effects[i], stays * effects[i]);
        if (k + 1 == spans.size()) truth[i] = {std::max(truth[i][0], 0.0f), std::min(truth[i][1], 0.0f)};
      }
      for (size_t i = 0; i < reactions.size(); ++i) reactions[i] += std::max(effects[12 + i], 0.0f);
    }
    const WAnalysis analysis = member.Analyze();
    for (size_t combination = 1; combination < analysis.results.size(); ++combination) {
      const std::vector<float> effects = listEffects(analysis.results[combination]);
      for (size_t i = 0; i < found.size(); ++i) {
        found[i][0] = std::max(found[i][0], effects[i]);
        found[i][1] = std::min(found[i][1], effects[i]);
      }
    }
    for (size_t i = 0; i < truth.size(); ++i) {
      EXPECT_NEAR(found[i][0], std::max(truth[i][0], 0.0f), 1e-4 * std::abs(truth[i][0]) + 1) << i;
      EXPECT_NEAR(found[i][1], std::min(truth[i][1], 0.0f), 1e-4 * std::abs(truth[i][1]) + 1) << i;
    }
    for (size_t i = 0; i < analysis.supports.size(); ++i)
      EXPECT_NEAR(analysis.supports[i].byLoadType[type == L ? 1 : 2].maximum, reactions[i], 1) << i;
  }
}

TEST(Patterns, PointLoadsNearASupportActWithoutTheLineLoadOfTheirSpan) {
  const RegionScope us(REGION::USA);
  const auto beam = [](std::vector<LOAD> loads) {
    TestMember made({137, 133, 89, 93, 88});
    made.beam.cantilevers = Cantilevers::First;
    made.loads = std::move(loads);
    return made;
  };
  const TestMember member =
      beam({Patterned(Uniform(12, L)), Patterned(Point(2700, 274, L)), Patterned(Point(1800, 271, L))});
  std::vector<LOAD> alone{Point(2700, 274), Point(1800, 271)};
  for (int i = 0; i < member.beam.spanCount; ++i)
    alone.push_back(Partial(12, member.beam.locations[i], member.beam.locations[i + 1]));
  std::vector<WAnalysis> effects;
  for (const LOAD& load : alone) effects.push_back(beam({load}).Analyze());
  float truth = 0, found = 0;
  for (int part = 1; part < 24; ++part) {
    float sum = 0;
    for (const WAnalysis& one : effects) sum += std::max(MomentAt(one.results[DeadOnly], 2, part * 89 / 24.0f), 0.0f);
    truth = std::max(truth, sum);
  }
  for (const WAnalysisResults& at : member.Analyze().results)
    found = std::max(found, Extreme(at.spans[2], at.spans[2].maxPositive));
  EXPECT_GE(found, 0.999f * truth);
  EXPECT_LE(found, 1.02f * truth);  // the largest moment may be between the places of `truth`
}

// A row of point loads, such as joists on a girder, is combined span by span like a line load. That is nearly
// as severe as any choice of single loads.
TEST(Patterns, ARowOfPointLoadsHasThePatternsOfALineLoad) {
  const RegionScope us(REGION::USA);
  TestMember line({180, 180, 180}, {Uniform(5), Patterned(Uniform(10, L))}), row({180, 180, 180}, {Uniform(5)});
  for (float x = 9; x < 540; x += 18) row.loads.push_back(Patterned(Point(180, x, L)));
  EXPECT_EQ(row.Analyze().results.size(), line.Analyze().results.size());
}

// The beams on two opposite faces of a column may have their live loads at different times. The
// weight on the axis of the column always acts.
TEST(Patterns, LoadsOnOppositeFacesOfAColumnActSeparately) {
  const auto axial = [](float force, float eccentricity, int type) {
    LOAD load = Uniform(force, type);
    load.distribution = LoadCode::Axial;
    load.eccentricity = eccentricity;
    return load;
  };
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    const float factor = country == REGION::Canada ? 1.5f : 1;
    for (const int type : {L, S}) {
      const auto worst = [&](std::initializer_list<LOAD> loads) {
        TestMember member({120}, loads);
        member.usage = Usage::Column;
        member.options.asceEdition = 2016;
        if (country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
        float least = 0, most = 0, beside = 0;
        for (const WAnalysisResults& at : member.Analyze().results) {
          least = std::min(least, Extreme(at.spans[0], at.spans[0].maxNegative) / factor);
          const float moment = Extreme(at.spans[0], at.spans[0].maxPositive) / factor;
          if (moment > most) most = moment, beside = -at.axialForce / factor;
        }
        return std::array{std::round(least), std::round(most), std::round(beside)};
      };
      EXPECT_EQ(worst({Uniform(10, type), axial(3000, -3, type)}), (std::array{-9000.0f, 18000.0f, 0.0f}));
      EXPECT_EQ(worst({axial(3000, 3, type), axial(5000, -3, type), axial(1000, 0, type)}),
                (std::array{-15000.0f, 9000.0f, 4000.0f}));
      EXPECT_EQ(worst({axial(3000, 3, type), axial(5000, -3, type), axial(-2000, -3, type)}),
                (std::array{-15000.0f, 15000.0f, 1000.0f}));
    }
  }
}

// A load of 9000 may act on either side of the column's axis. On the side where it causes the greatest moment, it
// reduces the shear at the base by 75. On the other side it increases this shear.
TEST(Patterns, AnEccentricLoadActsOnTheWorseSideOfTheColumn) {
  const RegionScope us(REGION::USA);
  TestMember member({120}, {Point(1000, 20), Uniform(3000)});
  member.usage = Usage::Column;
  LOAD& axial = member.loads.back();
  axial.distribution = LoadCode::Axial;
  axial.eccentricity = 3;
  axial.eitherSide = true;
  float moment = 0, shear = 0;
  for (const WAnalysisResults& at : member.Analyze().results) {
    moment = std::max(moment, std::abs(Extreme(at.spans[0], at.spans[0].maxMoment)));
    for (const ShearPoint& point : at.spans[0].shear) shear = std::max(shear, std::abs(point.value));
  }
  EXPECT_NEAR(moment, 1000.0f * 20 * 100 / 120 + 9000.0f * 20 / 120, 1);
  EXPECT_NEAR(shear, 1000.0f * 100 / 120 + 9000.0f / 120, 1);

  // Without other loads both sides have the same effect, unless one side of the column is weaker.
  member.loads.erase(member.loads.begin());
  const size_t alike = member.Analyze().results.size();
  member.sidesDiffer = true;
  EXPECT_EQ(member.Analyze().results.size(), 2 * alike - 1);  // the combination of the own weight alone occurs once
}

TEST_F(Canada, LoadsAboveSupportsOnlyAddToReactions) {
  TestMember member({3000, 3000}, {Point(5000, 3000), Point(2000, 0, L)});
  LOAD beyond = Partial(10, -50, 0);
  beyond.distribution = LoadCode::FullLine;
  member.bearingLoads = {beyond};
  const WAnalysis analysis = member.Analyze();
  const WAnalysisResults& results = Find(analysis, "D+L");
  EXPECT_EQ(results.supports[0].reaction, 2500);
  EXPECT_EQ(results.supports[1].reaction, 5000);
  EXPECT_EQ(results.supports[1].pointLoads[0], 5000);
  EXPECT_EQ(Extreme(results.spans[0], results.spans[0].maxMoment), 0);
  EXPECT_EQ(analysis.supports[0].byLoadType[0].maximum, 500);
  EXPECT_EQ(analysis.supports[0].byLoadType[1].maximum, 2000);

  // The reaction from an area load is multiplied by the factor for continuous floors.
  member.bearingLoads[0].distribution = LoadCode::PartialArea;
  member.bearingLoads[0].tributaryWidth = 2;
  member.areaLoadFactor = 1.25f;
  EXPECT_EQ(member.Analyze().supports[0].byLoadType[0].maximum, 1250);
  member.beam.slopeAngle = 60;  // at 60 degrees, the member is twice as long as its plan
  EXPECT_NEAR(member.Analyze().supports[0].byLoadType[0].maximum, 2500, 0.1);
}

TEST_F(Canada, LoadsBeyondTheSpansOnlyUpdateReactions) {
  TestMember member({3000, 4000}, {Uniform(5), Patterned(Uniform(10, L)), Point(2000, 0, L)});
  member.bearingLoads = {Partial(5, -70, 0), Patterned(Partial(10, -70, 0, L))};
  WAnalysis updated = member.Analyze();
  member.bearingLoads = {Partial(5, 7000, 7020), Patterned(Partial(10, 7000, 7020, L))};
  ASSERT_TRUE(UpdateReactions(member, updated));
  const WAnalysis fresh = member.Analyze();
  for (const int node : {0, 1, 2}) {
    EXPECT_EQ(updated.supports[node].maximum, fresh.supports[node].maximum);
    EXPECT_EQ(updated.supports[node].DeadReaction(), fresh.supports[node].DeadReaction());
    for (int entry = 0; entry < fresh.combinationCount; ++entry) {
      const WAnalysisResults &a = updated.results[entry], &b = fresh.results[entry];
      EXPECT_EQ(a.supports[node].reaction, b.supports[node].reaction);
      EXPECT_EQ(a.supports[node].pointLoads, b.supports[node].pointLoads);
      EXPECT_EQ(a.pointLoads.size(), b.pointLoads.size());
      EXPECT_EQ(a.loads[0].onSpan.size(), b.loads[0].onSpan.size());
      EXPECT_EQ(updated.EffectsByLoadType(entry, LoadEffect::Reaction, node, 0, true),
                fresh.EffectsByLoadType(entry, LoadEffect::Reaction, node, 0, true));
    }
  }

  TestMember longer = member, heavier = member, burning = member;
  longer.beam.locations[2] += 0.01f;
  heavier.loads[0] = Uniform(5.001f);
  burning.options.fireCombinations = true;
  for (const TestMember& other : {longer, heavier, burning}) EXPECT_FALSE(UpdateReactions(other, updated));
}

TEST_F(Canada, ShearAtOpeningsIncludesLoadsOnEitherSide) {
  LOAD hole = Point(100, 4000, LoadCode::WebHole);
  hole.distribution = LoadCode::SquareOpening;
  TestMember member({3000, 3000, 3000}, {Uniform(5), Patterned(Uniform(10, L)), hole});
  member.options.standard = OXRDesignCode::CSA;
  EXPECT_EQ(member.Analyze().patternResultCount, 0);
  member.options.partialLoadingAtHoles = true;
  const WAnalysis analysis = member.Analyze();
  ASSERT_EQ(analysis.patternResultCount, 16);  // 4 patterns at each of 2 edges, with 1.25 D and 0.9 D
  const WAnalysisResults& left = analysis.results[analysis.combinationCount];
  EXPECT_EQ(left.texts->pattern, "_L_");
  EXPECT_EQ(left.opening, 2);
  ASSERT_EQ(left.loads[1].onSpan.size(), 2u);
  EXPECT_FLOAT_EQ(left.loads[1].onSpan[1].end, 1050);  // the load ends at the far edge of the hole
  const WAnalysisResults& right = analysis.results[analysis.combinationCount + 8];
  EXPECT_FLOAT_EQ(right.loads[1].onSpan[1].start, 950);
}

// Returns the greatest shear and moment at the edges of an opening, which is the first load of the member: as they are,
// and in the US also divided by the duration factor. In Canada this factor also depends on the loads at the place.
static std::array<float, 4> FindGreatestAtOpening(const TestMember& member) {
  const LOAD& hole = member.loads.front();
  std::array<float, 4> greatest{};
  const WAnalysis analysis = member.Analyze();
  EXPECT_TRUE(analysis.errors.empty());
  const int span = SpanOf(member.beam, hole);
  for (size_t i = 1; i < analysis.results.size(); ++i) {
    const WAnalysisResults& at = analysis.results[i];
    if (static_cast<int>(i) >= analysis.combinationCount && at.opening != 0) continue;
    for (const float edge : {hole.start - hole.startMagnitude / 2, hole.start + hole.startMagnitude / 2}) {
      const float x = edge - member.beam.locations[span], moment = std::abs(MomentAt(at, span, x));
      float shear = 0;
      for (const ShearPoint& point : at.spans[span].shear)
        if (std::abs(point.x - x) < 1) shear = std::max(shear, std::abs(point.value));
      const float duration = IsCanada() ? 1 : at.durationFactor;
      const std::array<float, 4> here{shear, moment, shear / duration, moment / duration};
      for (size_t k = 0; k < here.size(); ++k) greatest[k] = std::max(greatest[k], here[k]);
    }
  }
  return greatest;
}

// Some loads alone cause more shear at an opening than all loads of the member together.
TEST(Openings, SeveralLoadsMayBeAbsentTogether) {
  struct Case {
    const char* what;
    REGION country;
    std::initializer_list<float> spans;
    float hole;
    std::vector<LOAD> some, others;
    Cantilevers cantilevers = Cantilevers::None;
  };
  const Case cases[] = {
      {"live load without storage on two other spans, of which one has pattern loading",
       REGION::USA,
       {4000, 4000, 1300},
       5650,
       {Patterned(Uniform(2.4f, L))},
       {Patterned(Point(7500, 550, Ls)), Partial(3.3f, 8000, 9300, Ls)},
       Cantilevers::Last},
      {"wind and impact that lift, without a wind that presses down and without roof live load",
       REGION::USA,
       {5500, 5500},
       4800,
       {Uniform(-4, W), Uniform(-4, I)},
       {Point(4500, 4100, W), Patterned(Partial(3, 5500, 11000, Lr))}},
      {"a live load that lifts, and another one on the next span only",
       REGION::USA,
       {3500, 4000},
       1800,
       {Patterned(Partial(-2, 0, 3500, L)), Patterned(Partial(7, 3500, 5000, Lr))},
       {Patterned(Partial(4, 2700, 3500, Lr))}},
      {"snow without soil on the other span",
       REGION::Canada,
       {4500, 3500},
       7100,
       {Partial(1, 4500, 8000, S)},
       {Partial(1, 0, 4500, LoadCode::StorageOrSoil)}},
      {"dead load without soil on a single span",
       REGION::Canada,
       {5000},
       2800,
       {Point(500, 3700)},
       {Uniform(0.4f, LoadCode::StorageOrSoil)}},
  };
  for (const Case& c : cases) {
    const RegionScope region(c.country);
    LOAD hole = Point(100, c.hole, LoadCode::WebHole);
    hole.distribution = LoadCode::SquareOpening;
    TestMember member(c.spans, {hole});
    if (c.country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
    member.options.partialLoadingAtHoles = true;
    member.beam.cantilevers = c.cantilevers;
    member.loads.insert(member.loads.end(), c.some.begin(), c.some.end());
    const std::array<float, 4> some = FindGreatestAtOpening(member);
    member.loads.insert(member.loads.end(), c.others.begin(), c.others.end());
    const std::array<float, 4> all = FindGreatestAtOpening(member);
    for (const size_t shear : {0, 2}) EXPECT_LE(some[shear], 1.001f * all[shear]) << c.what;
  }
}

// Live load may act on only one side of an opening while wind, an earthquake or a moment acts on the whole member. So
// the shear there is no less than in a member whose live load is entered on this side only.
TEST(Openings, LoadsOnOneSideActTogetherWithLoadsOnTheWholeMember) {
  struct Case {
    const char* what;
    REGION country;
    std::initializer_list<float> spans;
    float hole;
    LoadedSide side;
    LOAD load;  // on the whole member; it may act on only one side of the opening
    std::vector<LOAD> others;
    DesignProcedure procedure = DesignProcedure::ASD;
  };
  const auto blowing = [](LOAD load, int number) {
    load.alternative = number;
    return load;
  };
  const Case cases[] = {
      {"suction on a part of the joist",
       REGION::USA,
       {4400},
       2116,
       LoadedSide::Right,
       Uniform(3.9f, L),
       {Uniform(0.8f), Partial(-18.5f, 808, 1956, W)}},
      {"suction on one span and pressure on both, from one side of the building",
       REGION::USA,
       {5400, 4600},
       1960,
       LoadedSide::Left,
       Uniform(16.6f, S),
       {Uniform(2.4f), blowing(Uniform(-31.7f, W), 2), blowing(Partial(36.5f, 257, 2372, W), 2)},
       DesignProcedure::LRFD},
      {"suction over a support",
       REGION::Canada,
       {4760, 3140},
       7200,
       LoadedSide::Right,
       Uniform(0.56f, L),
       {Uniform(0.42f), Partial(-0.9f, 4188, 6704, W)}},
      {"an earthquake that presses down",
       REGION::Canada,
       {4370},
       1960,
       LoadedSide::Right,
       Uniform(0.22f, L),
       {Uniform(0.38f), Uniform(1.32f, E)}},
      {"an earthquake that lifts one span",
       REGION::Canada,
       {3650, 1150},
       1540,
       LoadedSide::Left,
       Uniform(0.26f, L),
       {Uniform(0.12f), Partial(-0.58f, 1928, 3650, E)}},
      {"a live load that lifts beyond the opening",
       REGION::Canada,
       {3200},
       1707,
       LoadedSide::Left,
       Uniform(0.42f, S),
       {Uniform(0.46f), Point(-979, 2472, L)}},
      {"an applied moment beyond the opening",
       REGION::USA,
       {3500},
       2000,
       LoadedSide::Left,
       Uniform(2, L),
       {Uniform(0.5f), Moment(-3e6f, 3300, S)}},
  };
  for (const Case& c : cases) {
    const RegionScope region(c.country);
    LOAD hole = Point(60, c.hole, LoadCode::WebHole);
    hole.distribution = LoadCode::SquareOpening;
    TestMember member(c.spans, {hole, c.load});
    if (c.country == REGION::Canada) member.options.standard = OXRDesignCode::CSA;
    member.procedure = c.procedure;
    member.options.partialLoadingAtHoles = true;
    member.loads.insert(member.loads.end(), c.others.begin(), c.others.end());
    const int span = SpanOf(member.beam, hole);
    const WAnalysis analysis = member.Analyze();
    for (size_t i = analysis.combinationCount; i < analysis.results.size(); ++i)
      for (const MemberLoad& load : analysis.results[i].loads[span].onSpan) {
        const bool isOnLeft = member.beam.locations[span] + load.start < c.hole - 31;
        if (load.loadType == c.load.loadType) EXPECT_EQ(isOnLeft, analysis.results[i].isLoadedOnLeft) << c.what;
      }
    const std::array<float, 4> whole = FindGreatestAtOpening(member);
    const float end = member.beam.locations[member.beam.spanCount];
    member.loads[1] = c.side == LoadedSide::Left ? Partial(c.load.startMagnitude, 0, c.hole + 30, c.load.loadType)
                                                 : Partial(c.load.startMagnitude, c.hole - 30, end, c.load.loadType);
    const std::array<float, 4> onOneSide = FindGreatestAtOpening(member);
    for (const size_t shear : {0, 2}) EXPECT_LE(onOneSide[shear], 1.001f * whole[shear]) << c.what;
  }
}

// Any load that may be absent could also be missing from the member. So no member without some of its loads may have a
// greater shear or moment at an opening.
TEST(Openings, AbsentLoadsRelieveAMemberInNoCase) {
  std::mt19937 random(11);
  const auto draw = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); };
  for (int i = 0; i < 300; ++i) {
    const bool canada = i % 2 != 0;
    const RegionScope region(canada ? REGION::Canada : REGION::USA);
    TestMember member({3000, draw(1000, 4000)});
    if (i % 3 == 0) member = TestMember({draw(2000, 4000)});
    const float length = member.beam.locations[member.beam.spanCount];
    LOAD hole = Point(200, draw(0.1f, 0.9f) * 2000, LoadCode::WebHole);
    hole.distribution = LoadCode::SquareOpening;
    member.loads = {hole, Uniform(draw(0, 6))};
    for (const int type : {L, S, W, Lr}) {
      const float start = draw(-1, 0.7f) * length;
      LOAD load = Partial(draw(type == W ? -10 : 1, 10), std::max(start, 0.0f), draw(0.75f, 1) * length, type);
      member.loads.push_back(i % 4 < 2 ? Patterned(load) : load);
    }
    if (canada) member.options.standard = OXRDesignCode::CSA;
    member.options.partialLoadingAtHoles = true;
    const std::array<float, 4> all = FindGreatestAtOpening(member);
    for (size_t absent = 2; absent < member.loads.size(); ++absent) {
      TestMember fewer = member;
      fewer.loads.erase(fewer.loads.begin() + static_cast<std::ptrdiff_t>(absent));
      const std::array<float, 4> some = FindGreatestAtOpening(fewer);
      for (size_t k = 0; k < all.size(); ++k)
        EXPECT_LE(some[k], 1.001f * all[k] + 1) << "member " << i << ", load " << absent << ", force " << k;
    }
  }
}

TEST_F(Canada, ShearAwayFromTheSupportsIsReported) {
  TestMember member({3000}, {Point(5000, 1000), Point(-5000, 2000)});
  EXPECT_TRUE(member.Analyze().errors.empty());
  member.warnOfShearInSpan = true;
  const WAnalysis analysis = member.Analyze();
  ASSERT_EQ(analysis.errors.size(), 1u);
  EXPECT_EQ(analysis.errors[0].code, 32);
  EXPECT_FALSE(analysis.Failed());
}
}  // namespace
