#include <gtest/gtest.h>

#include "building/loadpath/LoadsDown.h"
#include "building/structure/FramingEdits.h"
#include "building/walls/WallFraming.h"
#include "common/units/RegionScope.h"
#include "tests/building/loadpath/FramedHouse.h"

namespace {

constexpr float Pressure = 0.25f;  // psi

float WithoutWeight(const WMember&, const CarriedLoads&) {
  return 0;
}

FramingLoads TakeDown(FramedHouse& house, const WeighMember& weigh = WithoutWeight) {
  house.Update();
  return TakeLoadsDown(std::make_shared<const WStructure>(house.structure), weigh);
}

double GetDead(const ForcesByType& forces) {
  return forces[static_cast<size_t>(WMemberLoadType::Dead)];
}

// All that arrives at the foundation, and all that does not.
double SumOnFoundation(const FramingLoads& loads) {
  double sum = 0;
  for (const auto& [part, forces] : loads.onFoundation) sum += GetDead(forces);
  return sum;
}

}  // namespace

// Joists span 180 in from the southern wall to a beam on two columns: half of the floor goes to each.
TEST(LoadsDown, AFloorPressesOnABeamAndItsColumns) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  house.AddBeam("b1", {0, 180}, {480, 180});
  house.AddColumn("c1", {0, 180});
  house.AddColumn("c2", {480, 180});
  FramedHouse::AddAreaLoad(house.AddArea("F1", {{0, 0}, {0, 180}, {480, 180}, {480, 0}}), WMemberLoadType::Dead,
                           Pressure);
  const FramingLoads loads = TakeDown(house);
  EXPECT_TRUE(FindUnsupportedParts(*loads.structure).empty());
  EXPECT_TRUE(loads.lost.empty());

  const WMember& beam = *loads.structure->beams[0];
  EXPECT_EQ(beam.GetSpanCount(), 1);
  const CarriedLoads& onBeam = loads.GetCarried(beam);
  ASSERT_EQ(onBeam.size(), 1u);  // one line load from end to end
  EXPECT_EQ(onBeam[0].name, "From F1");
  EXPECT_NEAR(onBeam[0].start, 0, 0.01);
  EXPECT_NEAR(onBeam[0].end, 480, 0.01);
  EXPECT_NEAR(onBeam[0].first, Pressure * 90, 0.01);

  const double floor = Pressure * 480 * 180;
  for (int column : {0, 1}) EXPECT_NEAR(GetDead(loads.onFoundation.at({FramingKind::Column, column})), floor / 4, 1);
  EXPECT_NEAR(GetDead(loads.onFoundation.at({FramingKind::Wall, static_cast<int>(WFaceIndex::South)})), floor / 2, 1);
}

// Two storeys: floor, wall on the floor, beams on beams. What is put on the building arrives at the foundation.
TEST(LoadsDown, NoForceIsLost) {
  const RegionScope us(REGION::USA);
  FramedHouse house(2);
  for (int level : {1, 2}) {
    house.AddBeam("girder", {240, 0}, {240, 360}, level);
    house.AddBeam("beam", {0, 180}, {240, 180}, level, 1);
    for (const WPoint& at : {WPoint(240, 0), {240, 360}, {0, 180}}) house.AddColumn("column", at, level);
    WDiaphragm& west = house.AddArea("west", {{0, 0}, {0, 180}, {240, 180}, {240, 0}}, level);
    WDiaphragm& north = house.AddArea("north", {{0, 180}, {0, 360}, {240, 360}, {240, 180}}, level);
    WDiaphragm& east = house.AddArea("east", {{240, 0}, {480, 0}, {480, 360}, {240, 360}}, level);
    for (WDiaphragm* area : {&west, &north, &east}) FramedHouse::AddAreaLoad(*area, WMemberLoadType::Dead, Pressure);
  }
  AddWall(house.structure, {300, 100}, {300, 300}, 2);  // across the joists of the first floor
  WShearWall& interior = *house.structure.walls[house.structure.walls.GetSize() - 1];
  WLoad& load = *interior.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load.SetLoadType(WLoadType::Dead);
  load.SetMemberLoadType(WMemberLoadType::Dead);
  load.SetMagnitudes(10);
  load.SetStart(0);
  load.SetEnd(200);
  house.GetWall(WFaceIndex::South, 2).AddOpening({60, 0, 140}, {120, 0, 220}, {WOpeningSide(2), WOpeningSide(2)});

  constexpr double ownWeight = 0.5;
  const FramingLoads loads = TakeDown(house, [](const WMember&, const CarriedLoads&) { return ownWeight; });
  for (const UnsupportedPart& part : FindUnsupportedParts(*loads.structure))
    ADD_FAILURE() << DescribePart(*loads.structure, part.part) << " " << static_cast<int>(part.state);
  EXPECT_TRUE(loads.lost.empty());
  double members = 0;
  for (const WMemberArray* list : {&loads.structure->beams, &loads.structure->columns})
    for (const WMember* member : *list) members += member->GetLength();
  for (const WDiaphragm* area : loads.structure->joistAreas)
    for (const WMember* joist : area->members)
      if (joist->data.specialKind != SpecialKind::JoistHeader) members += joist->GetLength();
  const double applied = 2 * Pressure * 480 * 360 + 10 * 200 + ownWeight * members;
  EXPECT_NEAR(SumOnFoundation(loads), applied, 1e-4 * applied);
}

// A door of 60 in under 200 lb/ft: its lintel reaches to the middle of the studs below its ends.
TEST(LoadsDown, ALintelCarriesWhatStandsAboveItsOpening) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  WShearWall& south = house.GetWall(WFaceIndex::South);
  ASSERT_TRUE(south.AddOpening({60, 0, 34}, {120, 0, 114}, {WOpeningSide(1), WOpeningSide(1)}));
  const int position = static_cast<int>(WFaceIndex::South);
  AddUsualLoad(house.structure, {FramingKind::Wall, position}, WMemberLoadType::Dead);
  const FramingLoads loads = TakeDown(house);
  const WShearWall& wall = *loads.structure->walls[position];
  const auto find = [&](SpecialKind role, int which = 0) {
    return wall.members[wall.members.MatchIndices(MemberWhere::HasSpecialKind(role)).at(static_cast<size_t>(which))];
  };
  constexpr double perInch = 200.0 / 12;
  EXPECT_NEAR(GetDead(SumForces(loads.GetCarried(*find(WallRole::Lintel)))), 61.5 * perInch, 0.1);
  EXPECT_NEAR(GetDead(SumForces(loads.GetCarried(*find(WallRole::Cripple, 1)))), 16 * perInch, 0.1);
  // With what stands between it and the stud beside it.
  EXPECT_NEAR(GetDead(GetStudForces(loads, position, *find(WallRole::JackStud))), (61.5 / 2 + 0.75) * perInch, 0.1);
  EXPECT_NEAR(SumOnFoundation(loads), 480 * perInch, 0.1);
}

// A short beam between two columns carries some joists; a wall on the floor ends between two others.
TEST(LoadsDown, JoistsAreAddedBelowWhatEndsOnAFloor) {
  const RegionScope us(REGION::USA);
  FramedHouse house(2);
  WDiaphragm& area = house.AddArea("F1", {{0, 0}, {0, 360}, {480, 360}, {480, 0}});
  house.Update();
  const int usual = area.members.GetSize();
  house.AddBeam("header", {160, 180}, {248, 180});  // from a joist to halfway between two
  house.AddColumn("c", {160, 180});
  house.AddColumn("c", {248, 180});
  AddWall(house.structure, {300, 100}, {320, 100}, 2);  // both ends: between joists, and on one
  for (int time : {1, 2}) {                             // again without a difference
    house.Update();
    const auto count = [&](SpecialKind kind) {
      return area.members.MatchIndices(MemberWhere::HasSpecialKind(kind)).size();
    };
    EXPECT_EQ(count(SpecialKind::Trimmer), 3u) << time;
    EXPECT_EQ(count(SpecialKind::EndJoist), 1u);
    EXPECT_EQ(area.members.GetSize(), usual + 4);
    EXPECT_EQ(area.supportStatus, SupportState::Supported);
  }
  FramedHouse::AddAreaLoad(area, WMemberLoadType::Dead, Pressure);
  EXPECT_NEAR(SumOnFoundation(TakeDown(house)), Pressure * 480 * 360, 1);
}
