// Tests the loads that members hand down to those below them.
#include <gtest/gtest.h>

#include "analysis/CarriedLoads.h"
#include "common/units/RegionScope.h"

namespace {

using enum WMemberLoadType;

// A load of 1 on the first of two spans of 8 lifts the last support with 1/16 x 8. Dead load and wind
// relieve this support of other loads of their type. Loads that may be absent must not: their uplift is kept apart.
TEST(CarriedLoadsTest, LoadsThatMayBeAbsentDoNotRelieveASupport) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    for (const auto& [type, mayBeAbsent] :
         {std::pair{Dead, false}, {Wind, false}, {Live, true}, {Snow, true}, {RoofLive, true}}) {
      const ForcesByType last =
          SolveReactions(std::array{0.0f, 8.0f, 16.0f}, {CarriedLoad::Line("", type, 0, 8, 1, 1)})[2];
      const size_t index = static_cast<size_t>(type), apart = index + CarriedTypeCount;
      EXPECT_NEAR(last[index], mayBeAbsent ? 0 : -0.5, 1e-6) << static_cast<int>(type);
      EXPECT_NEAR(last[apart], mayBeAbsent ? -0.5 : 0, 1e-6) << static_cast<int>(type);
    }
  }
}

// Wind acts perpendicular to the roof, and only the perpendicular part of the dead load resists its uplift.
// This also applies to wind that lifts only one end of a joist.
TEST(CarriedLoadsTest, OnASlopeLessDeadLoadResistsUplift) {
  for (const double atEnd : {-2.0, 2.0}) {
    const CarriedLoads loads = {CarriedLoad::Line("", Dead, 0, 8, 1, 1), CarriedLoad::Line("", Wind, 0, 8, -3, atEnd)};
    const std::vector<LeaningCase> cases = GetLeaningCases(loads, 0.8);
    ASSERT_EQ(cases.size(), 3u) << atEnd;
    EXPECT_EQ(cases[1].loads[0].first, 0.8);
    EXPECT_EQ(cases[1].loads[1].first, -3);
    EXPECT_FLOAT_EQ(cases[1].ownWeightPart, 0.8f);
    EXPECT_TRUE(cases[2].leans && cases[2].loads.size() == 1);
  }
}

TEST(CarriedLoadsTest, OnlyAdjoiningLoadsAreJoined) {
  for (const double start : {8.0, 9.0}) {
    CarriedLoads loads;
    AddCarriedLoad(loads, CarriedLoad::Line("", Live, 0, 8, 1, 1));
    AddCarriedLoad(loads, CarriedLoad::Line("", Live, start, 16, 1, 1));
    EXPECT_EQ(loads.size(), start == 8 ? 1u : 2u);
    EXPECT_NEAR(GetWhole(SumForces(loads), Live), 16 - (start - 8), 1e-9);
  }
  // Loads that grow, and uplift that may act alone, stay apart from the uniform load beside them.
  CarriedLoads loads;
  AddCarriedLoad(loads, CarriedLoad::Line("", Wind, 0, 8, 1, 1));
  AddCarriedLoad(loads, CarriedLoad::Line("", Wind, 8, 16, 1, 3));
  AddCarriedLoad(loads, CarriedLoad::Line("", Wind, 8, 16, 0, 3));
  CarriedLoad alone = CarriedLoad::Line("", Wind, 8, 16, 1, 1);
  alone.opposes = true;
  AddCarriedLoad(loads, alone);
  EXPECT_EQ(loads.size(), 4u);
  EXPECT_NEAR(GetWhole(SumForces(loads), Wind), 8 + 16 + 12 + 8, 1e-9);
  CarriedLoads growing = {CarriedLoad::Line("", Live, 8, 16, 1, 3)};
  AddCarriedLoad(growing, CarriedLoad::Line("", Live, 0, 8, 1, 1));
  EXPECT_EQ(growing.size(), 2u);
}

// A load that presses at one end and lifts at the other becomes two, since either may be absent.
TEST(CarriedLoadsTest, BecomeLoadsOfTheAnalysis) {
  const RegionScope us(REGION::USA);
  BEAM beam;
  beam.spanCount = 1;
  beam.locations[1] = 100;
  const std::vector<LOAD> loads =
      MakeBendingLoads({CarriedLoad::Line("", Wind, 0, 100, -3, 2), CarriedLoad::Line("", Live, 0, 50, 1, 1),
                        CarriedLoad::Line("", Live, 0, 100, 1, 1)},
                       beam);
  ASSERT_EQ(loads.size(), 4u);
  EXPECT_NEAR(loads[0].end, 60, 0.001);
  EXPECT_NEAR(loads[1].start, 60, 0.001);
  EXPECT_EQ(loads[0].startMagnitude, -3);
  EXPECT_EQ(loads[1].endMagnitude, 2);
  EXPECT_EQ(loads[2].distribution, LoadCode::PartialLine);
  EXPECT_EQ(loads[3].distribution, LoadCode::FullLine);
}

}  // namespace
