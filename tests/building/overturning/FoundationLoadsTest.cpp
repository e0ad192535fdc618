#include <gtest/gtest.h>

#include <cmath>

#include "building/overturning/FoundationLoads.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

float Plf(float load) {
  return ToInternalForcePerLength(load, Imperial, Scale::Pound, Scale::Foot);
}

class FoundationLoads : public testing::Test {
 protected:
  void Add(int wall, WLoadType type, float plf) {
    const WShearWall& own = *house.structure.walls[wall];
    WLoad& load = *house.structure.walls[wall]->loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetLoadType(type);
    load.SetLevel(own.level);
    load.SetWindSide(WWindSide::None);
    load.SetMagnitudes(Plf(plf));
    load.GetLine().Set(own.GetOrientation(), own.GetPlaneCoordinate(), own.GetStart(), own.GetEnd());
  }
  WLoadArray Find(int wall) {
    results = house.Design(60, WLoadType::WindShear);
    return FindFoundationLoads(results, FindLineOfWall(results.structure->lines, wall));
  }
  // Returns the load of this type at a place: per foot if `spread`, otherwise in pounds; 0 if there is none.
  static float GetAt(const WLoadArray& loads, WLoadType type, float feet, bool spread) {
    for (const WLoad* load : loads) {
      const bool isPoint = load->GetDistribution() == WDistribution::Point;
      if (load->GetLoadType() != type || isPoint == spread) continue;
      const float at = Inches(12 * feet);
      if (isPoint ? std::abs(load->GetStart() - at) < Inches(0.1f) : load->GetStart() < at && load->GetEnd() > at)
        return load->GetMagnitude(WLoadEnd::Start) / (isPoint ? ToInternalForce(1, Imperial, Scale::Pound) : Plf(1));
    }
    return 0;
  }

  static constexpr int East = 1;
  Country country{REGION::USA};
  DesignedHouse house;
  BuildingDesignResults results;
};

// A wall of 30 ft has 100 lb/ft of dead load, 30 lb/ft of uplift, and a window of 10 ft in its middle.
TEST_F(FoundationLoads, OfALintelActAtTheEdgesOfItsOpening) {
  Add(East, WLoadType::Dead, 100);
  Add(East, WLoadType::WindUplift, 30);
  EXPECT_NEAR(GetAt(Find(East), WLoadType::Dead, 15, true), 100, 0.1);
  house.AddOpening(East, 120, 240, 36, 80);
  const WLoadArray loads = Find(East);
  for (const auto& [type, plf] : {std::pair(WLoadType::Dead, 100.0f), std::pair(WLoadType::WindUplift, 30.0f)}) {
    EXPECT_NEAR(GetAt(loads, type, 5, true), plf, 0.1);
    EXPECT_EQ(GetAt(loads, type, 15, true), 0);
    for (const float jamb : {10.0f, 20.0f}) EXPECT_NEAR(GetAt(loads, type, jamb, false), plf * 10 / 2, 1);
  }
  for (const WLoad* load : loads) EXPECT_EQ(load->GetLevel(), 0);
  const WLoadArray net = SubtractUplift(loads);
  EXPECT_NEAR(GetAt(net, WLoadType::Dead, 5, true), 70, 0.1);
  EXPECT_NEAR(GetAt(net, WLoadType::Dead, 10, false), 350, 1);
  EXPECT_EQ(GetAt(net, WLoadType::WindUplift, 5, true), 0);
}

// Load generation gives a wall of 30 ft its weight of 100 lb/ft also at a door of 10 ft. The door fills 80 of the 96 in
// of the storey, so only a sixth of this weight stands above it.
TEST_F(FoundationLoads, DoNotIncludeTheWeightOfAWallAtItsDoor) {
  for (const bool ofWall : {true, false}) {  // false: dead load that the user entered, such as that of a roof
    house.structure.walls[East]->loads = {};
    house.structure.walls[East]->openings.clear();
    Add(East, WLoadType::Dead, 100);
    house.structure.walls[East]->loads[0]->SetWallPartFlag(ofWall);
    house.AddOpening(East, 120, 240, 0, 80);
    const WLoadArray loads = Find(East);
    EXPECT_NEAR(GetAt(loads, WLoadType::Dead, 5, true), 100, 0.1);
    for (const float jamb : {10.0f, 20.0f})
      EXPECT_NEAR(GetAt(loads, WLoadType::Dead, jamb, false), 100 * 10 / 2 * (ofWall ? 16 / 96.0f : 1), 2);
  }
}

// The wall on the upper storey is as long as the one below. The lower wall has 100
// lb/ft of dead load, the upper one 50 lb/ft.
TEST_F(FoundationLoads, AddUpAllStoreys) {
  WStructure& structure = house.structure;
  structure.storeys.emplace_back(3, Inches(226), 0.0f, Inches(96));
  const WLine base = structure.walls[East]->GetBaseLine();
  const int upper = AddWall(structure, base.GetPointAtPlanDistance(0),
                            base.GetPointAtPlanDistance(structure.walls[East]->GetLength()), 2);
  SetConstruction(*structure.walls[upper], GetConstruction(*structure.walls[East]));
  UpdateShearLines(structure, house.input.settings.design);
  Add(East, WLoadType::Dead, 100);
  Add(upper, WLoadType::Dead, 50);
  EXPECT_NEAR(GetAt(Find(East), WLoadType::Dead, 15, true), 150, 0.1);
}

}  // namespace
