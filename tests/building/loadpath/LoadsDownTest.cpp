#include <gtest/gtest.h>

#include <numbers>

#include "building/forces/LoadAssembly.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/loadpath/JoistLoads.h"
#include "building/loadpath/LoadsDown.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/NewWalls.h"
#include "building/walls/WallFraming.h"
#include "common/units/RegionScope.h"
#include "tests/building/loadpath/FramedHouse.h"

namespace {

constexpr float Pressure = 0.25f;  // load on floors, psi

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

// Returns the sum of the dead loads that reach the foundation.
double SumOnFoundation(const FramingLoads& loads) {
  double sum = 0;
  for (const auto& [part, forces] : loads.onFoundation) sum += GetDead(forces);
  return sum;
}

}  // namespace

// Joists span 180 in from the south wall to a beam on two columns. The beam supports half of the floor's load.
TEST(LoadsDown, AFloorLoadsABeamAndItsColumns) {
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

// One wind presses on the roof, another one lifts it. The wall, beam and columns below carry each of them in full.
TEST(LoadsDown, DownwardWindAndUpliftAreSeparateLoads) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  house.AddBeam("b1", {0, 180}, {480, 180});
  house.AddColumn("c1", {0, 180});
  house.AddColumn("c2", {480, 180});
  WDiaphragm& area = house.AddArea("F1", {{0, 0}, {0, 180}, {480, 180}, {480, 0}});
  for (const float pressure : {0.1f, -0.2f}) FramedHouse::AddAreaLoad(area, WMemberLoadType::Wind, pressure);
  const FramingLoads loads = TakeDown(house);
  const float roof = 480 * 180;
  for (const auto& [part, share] : {std::pair(FramingPart{FramingKind::Column, 0}, 0.25f),
                                    {{FramingKind::Wall, static_cast<int>(WFaceIndex::South)}, 0.5f}}) {
    const auto [least, greatest] = std::ranges::minmax(loads.onFoundation.at(part));
    EXPECT_NEAR(greatest, 0.1f * roof * share, 1);
    EXPECT_NEAR(least, -0.2f * roof * share, 1);
  }
}

// Rounding decides which end of a joist is its first one. Reversing a joist must not change the strip of floor that it
// supports. At the end of the floor, the next joist is 7 in away on one side, and 16 in on the other.
TEST(LoadsDown, AJoistSupportsTheSameFloorInEitherDirection) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  house.AddBeam("b1", {0, 180}, {480, 180});
  const WDiaphragm& area = house.AddArea("F1", {{0, 0}, {0, 180}, {471, 180}, {471, 0}});
  house.Update();
  for (WMember* joist : area.members) {
    if (joist->data.specialKind == SpecialKind::JoistHeader) continue;  // a header supports no strip of the floor
    const auto getStrip = [&] {
      const std::vector<JoistStrip> strips = CutIntoStrips(area);
      return *std::ranges::find(strips, joist, &JoistStrip::joist);
    };
    const JoistStrip drawn = getStrip();
    joist->Reverse();
    const JoistStrip turned = getStrip();
    joist->Reverse();
    EXPECT_NEAR(turned.before, drawn.after, 0.01) << joist->data.description;
    EXPECT_NEAR(turned.after, drawn.before, 0.01) << joist->data.description;
  }
}

// Two storeys with floors, a wall on a floor, and beams on beams: all loads on the building reach the foundation.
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
  AddWall(house.structure, {300, 100}, {300, 300}, 2);  // perpendicular to the joists of the first floor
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

// A wall with a door of 60 in has a load of 200 lb/ft. The lintel above the door reaches
// to the middle of the studs below its ends.
TEST(LoadsDown, ALintelSupportsTheLoadAboveItsOpening) {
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
  // A jack stud carries half of the load on the lintel, and the load up to the middle between itself and the next stud.
  EXPECT_NEAR(GetDead(GetStudForces(loads, position, *find(WallRole::JackStud))), (61.5 / 2 + 0.75) * perInch, 0.1);
  EXPECT_NEAR(SumOnFoundation(loads), 480 * perInch, 0.1);
}

// A skew wall is 150 in long, and has a door from 50 to 100 in along it.
TEST(LoadsDown, ASkewWallIsLoadedOverItsTrueLength) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  const int position = AddWall(house.structure, {100, 100}, {190, 220});
  ASSERT_TRUE(
      house.structure.walls[position]->AddOpening({130, 140, 34}, {160, 180, 114}, {WOpeningSide(1), WOpeningSide(1)}));
  AddUsualLoad(house.structure, {FramingKind::Wall, position}, WMemberLoadType::Dead);
  const FramingLoads loads = TakeDown(house);
  const WShearWall& wall = *loads.structure->walls[position];
  const WMember& lintel = *wall.members.FindMatch(MemberWhere::HasSpecialKind(WallRole::Lintel));
  constexpr double perInch = 200.0 / 12;
  EXPECT_NEAR(lintel.GetLength(), 51.5, 0.01);
  EXPECT_NEAR(GetDead(SumForces(loads.GetCarried(lintel))), 51.5 * perInch, 0.1);
  EXPECT_NEAR(SumOnFoundation(loads), 150 * perInch, 0.1);
  EXPECT_TRUE(loads.lost.empty());

  // The generated weight of the skew wall also follows its true length. For earthquakes, half of it belongs to the
  // level above. The other walls are 1680 in long.
  FramedHouse weighing;
  AddWall(weighing.structure, {100, 100}, {190, 220});
  WLoadGenerationPreferences preferences;
  preferences.gravityKinds.fill(true);
  preferences.gravityIntensities.fill(0.1f);
  MakeWallDeadLoads(weighing.structure, preferences);
  MakeSurfaceLoads(weighing.structure, {preferences});
  const double weight = 0.1 * 96 * (1680 + 150);
  EXPECT_NEAR(SumOnFoundation(TakeDown(weighing)), weight, 0.5);
  EXPECT_NEAR(GetWeightFrom(weighing.structure, 1, WLoadSource::WallSelfWeight), weight / 2, 0.5);
  RunLoads lateral;
  RunFindings findings;
  AssignLoadsTo(lateral, weighing.structure, weighing.settings, findings);
  EXPECT_TRUE(findings.empty());

  WShearWall& changed = *house.structure.walls[position];
  EXPECT_NEAR(changed.openings.GetOpeningArea(), 50 * 80, 0.1);
  ASSERT_TRUE(changed.ChangeOpening(0, WOpeningDimension::Width, 60));
  EXPECT_NEAR(GetOpeningRange(changed, changed.openings[0]).start, 50, 0.01);
  EXPECT_NEAR(GetOpeningRange(changed, changed.openings[0]).end, 110, 0.01);
}

// When a wall is cut in two, or two walls are joined, the loads on them stay in the same place.
TEST(LoadsDown, LoadsKeepTheirPositionWhenWallsAreSplitOrJoined) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  const int position = AddWall(house.structure, {100, 100}, {300, 100});
  WShearWall& wall = *house.structure.walls[position];
  AddUsualLoad(house.structure, {FramingKind::Wall, position}, WMemberLoadType::Dead).SetMagnitudes(10);
  WLoad& slope = AddUsualLoad(house.structure, {FramingKind::Wall, position}, WMemberLoadType::Dead);
  PlaceAlong(slope, 200, 40, 160);
  slope.SetMagnitudes(0, 12);
  for (const float place : {30.0f, 80.0f, 150.0f}) {
    WLoad& point = AddUsualLoad(house.structure, {FramingKind::Wall, position}, WMemberLoadType::Dead);
    point.SetDistribution(WDistribution::Point);
    point.SetMagnitudes(100);
    PlaceAlong(point, 200, place, place);
  }
  const auto expectSame = [&](const char* when) {
    double force = 0, moment = 0;
    for (const WShearWall* each : house.structure.walls)
      for (const WLoad* load : each->loads) {
        force += load->GetTotal();
        moment += load->GetMoment(-each->GetStart());
        EXPECT_EQ(load->GetSecondOwner(), each) << when;
        EXPECT_LE(load->GetEnd(), each->GetLength() + 0.01f) << when;
      }
    EXPECT_NEAR(force, 2000 + 720 + 300, 0.1) << when;
    EXPECT_NEAR(moment, 2000 * 200 + 720 * 220 + 100 * (130 + 180 + 250), 20) << when;
    const FramingLoads loads = TakeDown(house);
    EXPECT_TRUE(loads.lost.empty()) << when;
    EXPECT_NEAR(SumOnFoundation(loads), 3020, 0.1) << when;
  };
  expectSame("whole");
  const int second = SplitWall(house.structure, position, 180);
  EXPECT_EQ(wall.GetLength(), 80);
  expectSame("cut");
  ASSERT_NE(JoinWalls(house.structure, {second, position}), -1);
  expectSame("joined");
}

// A short beam between two columns supports some joists. A wall on the floor ends between two other joists.
TEST(LoadsDown, JoistsAreAddedBelowWallsAndBeamsThatEndOnAFloor) {
  const RegionScope us(REGION::USA);
  FramedHouse house(2);
  WDiaphragm& area = house.AddArea("F1", {{0, 0}, {0, 360}, {480, 360}, {480, 0}});
  house.Update();
  const int usual = area.members.GetSize();
  house.AddBeam("header", {160, 180}, {248, 180});  // begins at a joist, and ends midway between two others
  house.AddColumn("c", {160, 180});
  house.AddColumn("c", {248, 180});
  AddWall(house.structure, {300, 100}, {320, 100}, 2);  // one end is between two joists, the other on a joist
  for (int time : {1, 2}) {                             // the second time, nothing changes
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

  // A wall begins slightly next to a joist. This joist and the one below the other end of the wall support
  // the load on the whole length of the wall.
  const int wall = AddWall(house.structure, {351.5f, 200}, {390, 200}, 2);
  AddUsualLoad(house.structure, {FramingKind::Wall, wall}, WMemberLoadType::Dead);
  EXPECT_NEAR(SumOnFoundation(TakeDown(house)), Pressure * 480 * 360 + 38.5 * 200 / 12, 0.1);
}

// A beam that spans between two walls in its line is supported by these walls, so no joists are added below its ends.
// No joists are added below the ridge beam either, since this beam is above the floor.
TEST(LoadsDown, NoJoistsAreAddedBelowASupportedBeam) {
  const RegionScope us(REGION::USA);
  for (const float bearing : {0.0f, 10.0f}) {
    FramedHouse house;
    const WDiaphragm& area = house.AddArea("F1", {{0, 0}, {0, 360}, {480, 360}, {480, 0}});
    AddWall(house.structure, {0, 180}, {200 + bearing, 180});
    AddWall(house.structure, {310, 180}, {480, 180});
    house.AddBeam("lintel", {200, 180}, {310, 180});
    WMember& ridge = house.AddBeam("ridge", {100, 170}, {390, 170});  // the ridge beam is above the floor
    for (WPoint end : {ridge.GetPoint1(), ridge.GetPoint2()}) house.AddColumn("post", end);
    ridge.SetPoint1(ridge.GetPoint1() + Z_AXIS * 60);
    ridge.SetPoint2(ridge.GetPoint2() + Z_AXIS * 60);
    house.Update();
    EXPECT_FALSE(area.members.FindMatch(MemberWhere::HasSpecialKind(SpecialKind::Trimmer))) << bearing;
    EXPECT_EQ(area.supportStatus, SupportState::Supported);
  }
}

// In the tip of a triangular floor, joists would be too short to reach two supports. So the last
// joist before the tip supports the load there.
TEST(LoadsDown, ATriangularFloorIsSupportedUpToItsTip) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  house.AddBeam("skew", {0, 0}, {320.5f, 360});
  house.AddColumn("c1", {0, 0});
  house.AddColumn("c2", {320.5f, 360});
  WDiaphragm& area = house.AddArea("F1", {{0, 360}, {0, 0}, {320.5f, 360}});
  FramedHouse::AddAreaLoad(area, WMemberLoadType::Dead, Pressure);
  double applied = Pressure * 320.5 * 360 / 2;
  FramingLoads loads = TakeDown(house);
  EXPECT_TRUE(FindUnsupportedParts(*loads.structure).empty());
  EXPECT_NEAR(SumOnFoundation(loads), applied, 1e-4 * applied);

  // Adds the load of a crate in the corner between two joists, beyond the end of the closer joist.
  FramedHouse::AddAreaLoad(area, WMemberLoadType::Dead, 100);
  area.loads[1]->SetPoints({{296.5f, 337}, {298.5f, 337}, {298.5f, 340}, {296.5f, 340}});
  loads = TakeDown(house);
  applied += 100 * 2 * 3;
  EXPECT_NEAR(SumOnFoundation(loads), applied, 1e-4 * applied);
}

// A triangular floor loads each of the three columns at its corners with a third of its load.
TEST(LoadsDown, ATriangularFloorLoadsItsCornersEqually) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  const std::vector<WPoint> corners{{100, 220}, {360, 220}, {160, 110}};
  for (const WPoint& corner : corners) house.AddColumn("c", corner);
  house.AddBeam("b1", corners[0], corners[2]);
  house.AddBeam("b2", corners[1], corners[2], 1, 1);
  FramedHouse::AddAreaLoad(house.AddArea("F1", corners), WMemberLoadType::Dead, Pressure);
  const FramingLoads loads = TakeDown(house);
  const double third = Pressure * 260 * 110 / 2 / 3;
  for (int column : {0, 1, 2})
    EXPECT_NEAR(GetDead(loads.onFoundation.at({FramingKind::Column, column})), third, 0.02 * third);
}

// The forces in the columns below one beam, from a separate calculation that integrates the beam's load four times.
TEST(LoadsDown, BeamsOnSeveralColumnsAgreeWithASeparateCalculation) {
  struct Put {
    float from, to, atFrom, atTo;  // a point load if both positions are the same
  };
  struct Row {
    const char* name;
    std::vector<float> columns;
    std::vector<Put> loads;
    std::vector<double> forces;
  };
  const Row rows[] = {
      {"a force on a cantilever", {60, 300}, {{0, 0, 1000, 1000}}, {1250, -250}},
      {"a load that grows along a part", {0, 200, 360}, {{30, 150, 10, 40}}, {1187.8, 2165.0, -352.8}},
      {"cantilevers at both ends", {40, 160, 300}, {{0, 360, 5, 5}, {330, 330, 800, 800}}, {525.5, 395.5, 1679.0}},
      {"over three supports", {0, 120, 240, 360}, {{100, 300, 0, 30}}, {-35.3, 445.4, 2381.8, 208.1}},
  };
  const RegionScope us(REGION::USA);
  for (const Row& row : rows) {
    SCOPED_TRACE(row.name);
    FramedHouse house;
    WMember& beam = house.AddBeam("b", {600, 0}, {600, 360});  // next to the house
    for (const float at : row.columns) house.AddColumn("c", {600, at});
    for (const Put& put : row.loads) {
      auto load = std::make_unique<WLoad>(WLoadOrigin::Entered);
      load->SetMemberLoadType(WMemberLoadType::Dead);
      load->SetDistribution(put.from == put.to ? WDistribution::Point : WDistribution::Line);
      load->SetMagnitudes(put.atFrom, put.atTo);
      load->SetStart(put.from);
      load->SetEnd(put.to);
      beam.AddLoad(std::move(load));
    }
    const FramingLoads loads = TakeDown(house);
    for (int column = 0; column < static_cast<int>(row.forces.size()); ++column)
      EXPECT_NEAR(GetDead(loads.onFoundation.at({FramingKind::Column, column})), row.forces[column], 0.1) << column;
  }
}

// A beam spans the opening between two walls of one line, and lies on the first wall for 100 in. Loads on this
// part of the beam go directly into the wall.
TEST(LoadsDown, LoadsOnABeamAboveAWallGoToTheWall) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  const int first = AddWall(house.structure, {100, 100}, {240, 100}, 1);
  const int second = AddWall(house.structure, {300, 100}, {400, 100}, 1);
  WMember& beam = house.AddBeam("b", {140, 100}, {300, 100});
  auto load = std::make_unique<WLoad>(WLoadOrigin::Entered);
  load->SetMemberLoadType(WMemberLoadType::Dead);
  load->SetDistribution(WDistribution::Line);
  load->SetMagnitudes(10);
  load->SetStart(0);
  load->SetEnd(160);
  beam.AddLoad(std::move(load));
  const FramingLoads loads = TakeDown(house);
  EXPECT_TRUE(loads.lost.empty());
  const CarriedLoads& onFirst = loads.walls.at(first);
  const auto line = std::ranges::find(onFirst, false, &CarriedLoad::concentrated);
  ASSERT_NE(line, onFirst.end());
  EXPECT_NEAR(line->start, 40, 0.1);
  EXPECT_NEAR(line->end, 140, 0.1);
  EXPECT_NEAR(line->first, 10, 1e-3);
  // The beam spans b = 60 in between the walls, and continues over a = 100 in of the first wall without a
  // load there. So the moment above the edge of the first wall is w b^3 / (8 (a + b)), and the second
  // wall gets less than half of the load w b.
  const double lift = 10.0 * 60 * 60 * 60 / (8 * 160);
  EXPECT_NEAR(GetDead(loads.onFoundation.at({FramingKind::Wall, second})), 300 - lift / 60, 0.1);
  EXPECT_NEAR(SumOnFoundation(loads), 1600, 0.1);
}

// A post in the wall of the upper storey, above a column in the wall below.
TEST(LoadsDown, AColumnInAWallSupportsThePostAbove) {
  const RegionScope us(REGION::USA);
  FramedHouse house(2);
  house.AddColumn("c", {240, 0});
  const int upper =
      static_cast<int>(house.structure.walls
                           .MatchIndices([](const WShearWall& wall) {
                             return wall.level == 2 && wall.GetLowEnd().y == 0 && wall.GetHighEnd().y == 0;
                           })
                           .at(0));
  WLoad& post = AddUsualLoad(house.structure, {FramingKind::Wall, upper}, WMemberLoadType::Dead);
  post.SetDistribution(WDistribution::Point);
  post.SetMagnitudes(1000);
  PlaceAlong(post, 480, 240, 240);
  const FramingLoads loads = TakeDown(house);
  EXPECT_NEAR(GetDead(loads.onFoundation.at({FramingKind::Column, 0})), 1000, 0.1);
}

// A column that isn't in a wall supports a wall of the storey above.
TEST(LoadsDown, AFreestandingColumnSupportsTheWallAbove) {
  const RegionScope us(REGION::USA);
  FramedHouse house(2);
  house.AddColumn("c", {240, 120});
  const int upper = AddWall(house.structure, {240, 60}, {240, 200}, 2);
  WLoad& post = AddUsualLoad(house.structure, {FramingKind::Wall, upper}, WMemberLoadType::Dead);
  post.SetDistribution(WDistribution::Point);
  post.SetMagnitudes(1000);
  for (const float place : {60.0f, 100.0f}) {  // above the column, and next to it, where there is no support
    PlaceAlong(post, 140, place, place);
    const FramingLoads loads = TakeDown(house);
    const bool borne = place == 60;
    EXPECT_EQ(loads.lost.empty(), borne);
    EXPECT_NEAR(SumOnFoundation(loads), borne ? 1000 : 0, 0.1);
  }
}

// A wall and a beam were shortened after their loads were entered, so parts of the loads lie beyond their ends.
TEST(LoadsDown, LoadsBeyondTheEndOfAMemberAreReported) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  WMember& beam = house.AddBeam("b", {200, 0}, {200, 240});
  house.AddColumn("c1", {200, 0});
  house.AddColumn("c2", {200, 240});
  const auto makeLoad = [](float from, float to) {
    auto load = std::make_unique<WLoad>(WLoadOrigin::Entered);
    load->SetLoadType(WLoadType::Dead);
    load->SetMemberLoadType(WMemberLoadType::Dead);
    load->SetDistribution(from == to ? WDistribution::Point : WDistribution::Line);
    load->SetMagnitudes(10);
    load->SetStart(from);
    load->SetEnd(to);
    return load;
  };
  beam.AddLoad(makeLoad(200, 300));
  beam.AddLoad(makeLoad(250, 250));
  house.GetWall(WFaceIndex::South).loads.Add(makeLoad(400, 500));
  const FramingLoads loads = TakeDown(house);
  EXPECT_NEAR(SumOnFoundation(loads), 10 * 40 + 10 * 80, 0.1);
  std::vector<double> lost;
  for (const LostLoad& load : loads.lost) lost.push_back(std::round(load.force));
  EXPECT_EQ(lost, (std::vector<double>{600, 10, 200}));
}

// Masses for earthquakes are also generated on shear lines. Their weight already reaches the walls through the floor.
TEST(LoadsDown, SeismicMassesAreNoLoads) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  for (const WLoadType type : {WLoadType::BuildingMass, WLoadType::Live, WLoadType::Dead}) {
    WLoad& load = *house.structure.loads.AddNew();
    load.InitGeneratedDeadLoad(WLoadSource::None);
    load.SetLoadType(type);
    load.GetLine().Set(WLineOrientation::ConstantY, 0, 0, 480);
    load.SetMagnitudes(10);
  }
  EXPECT_NEAR(SumOnFoundation(TakeDown(house)), 4800, 0.1);
}

// Dead load on a wall 160 in long, which begins 300 in from the corner of the house, is passed on to the same place on
// the shear line. Live load doesn't count against uplift, and vertical seismic load doesn't count as dead load.
TEST(LoadsDown, DeadLoadOnAWallResistsUplift) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  const int wall = AddWall(house.structure, {300, 100}, {460, 100});
  const int skew = AddWall(house.structure, {100, 100}, {190, 220});
  house.Update();
  for (const WMemberLoadType type :
       {WMemberLoadType::Dead, WMemberLoadType::Live, WMemberLoadType::Seismic, WMemberLoadType::Wind})
    for (const int on : {wall, skew})
      AddUsualLoad(house.structure, {FramingKind::Wall, on}, type).SetMagnitudes(-10, 5);
  RunLoads loads;
  RunFindings findings;
  AssignLoadsTo(loads, house.structure, house.settings, findings);
  EXPECT_TRUE(findings.empty());
  const WLoadArray& onLine = loads.lines.at(FindLineOfWall(house.structure.lines, wall)).forces;
  ASSERT_EQ(onLine.GetSize(), 2);
  for (const WLoad* load : onLine) {
    EXPECT_EQ(load->GetConstant(), 100);
    EXPECT_EQ(load->GetStart(), 300);
    EXPECT_EQ(load->GetEnd(), 460);
  }
  EXPECT_EQ(onLine[1]->GetLoadType(), WLoadType::WindUplift);
  EXPECT_EQ(onLine[1]->GetMagnitude(WLoadEnd::Start), 10);
  EXPECT_EQ(onLine[1]->GetMagnitude(WLoadEnd::End), 0);
}

// A gable roof of 30 degrees with eaves of 12 in, on walls and a ridge beam. Snow is per area
// of the plan, tiles per area of the slope.
TEST(LoadsDown, ARoofIsSupportedByItsWallsAndItsRidge) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  WBlock& block = *house.structure.blocks[0];
  block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30, .overhang = 12});
  block.BuildRoofPanels();
  ASSERT_FALSE(AddJoistAreasFromRoofs(house.structure, WDiaphragm(RoofArea)));
  const bool alongX = block.ridge == WRidge::AlongX;
  const WPoint from = alongX ? WPoint(0, 180) : WPoint(240, 0), to = alongX ? WPoint(480, 180) : WPoint(240, 360);
  const float top = GetCeilingElevation(house.structure, 1) + block.rise;
  WMember& ridge = house.AddBeam("ridge", from, to);
  ridge.SetPoint1({from.x, from.y, top});
  ridge.SetPoint2({to.x, to.y, top});
  for (const WPoint& end : {from, to}) house.AddColumn("post", end).SetPoint2({end.x, end.y, top});
  double plan = 0;
  for (WDiaphragm* area : house.structure.joistAreas) {
    plan += GetPlanArea(area->GetCorners());
    for (const WMemberLoadType type : {WMemberLoadType::Dead, WMemberLoadType::Snow})
      FramedHouse::AddAreaLoad(*area, type, Pressure);
  }
  EXPECT_GT(plan, 480 * 360);
  const FramingLoads loads = TakeDown(house);
  for (const UnsupportedPart& part : FindUnsupportedParts(*loads.structure))
    ADD_FAILURE() << DescribePart(*loads.structure, part.part);
  double snow = 0;
  for (const auto& [part, forces] : loads.onFoundation) snow += GetWhole(forces, WMemberLoadType::Snow);
  EXPECT_NEAR(snow, Pressure * plan, 1e-4 * snow);
  EXPECT_NEAR(SumOnFoundation(loads), snow / std::cos(std::numbers::pi / 6), 1e-4 * snow);
}

// The wind load on a joist is the pressure on the sloped area up to the next joist, for joists along and across the
// slope. The vertical part of this load, which goes to the supports, is the pressure on the area in plan.
TEST(LoadsDown, WindOnJoistsActsOnTheSlopedArea) {
  const RegionScope us(REGION::USA);
  for (const WJoistLayout layout : {WJoistLayout::Perpendicular, WJoistLayout::Parallel}) {
    SCOPED_TRACE(layout == WJoistLayout::Parallel ? "across the slope" : "up the slope");
    FramedHouse house;
    WBlock& block = *house.structure.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30, .overhang = 0});
    block.BuildRoofPanels();
    ASSERT_FALSE(AddJoistAreasFromRoofs(house.structure, WDiaphragm(RoofArea)));
    ASSERT_EQ(block.ridge, WRidge::AlongX);
    const float low = GetCeilingElevation(house.structure, 1), top = low + block.rise;
    const auto addBeam = [&](const char* name, const WPoint& from, const WPoint& to) {
      WMember& beam = house.AddBeam(name, from, to);
      beam.SetPoint1(from);
      beam.SetPoint2(to);
    };
    addBeam("ridge", {0, 180, top}, {480, 180, top});
    for (const float x : {0.0f, 480.0f}) {
      house.AddColumn("post", {x, 180}).SetPoint2({x, 180, top});
      for (const float y : {0.0f, 360.0f}) addBeam("rafter", {x, y, low}, {x, 180, top});
    }
    for (WDiaphragm* area : house.structure.joistAreas) {
      area->layout = layout;
      FramedHouse::AddAreaLoad(*area, WMemberLoadType::Wind, Pressure);
    }
    const FramingLoads loads = TakeDown(house);
    double vertical = 0;
    for (const auto& [part, forces] : loads.onFoundation)
      vertical += forces[static_cast<size_t>(WMemberLoadType::Wind)];
    EXPECT_NEAR(vertical, Pressure * 480 * 360, 1e-3 * vertical);
    EXPECT_TRUE(loads.lost.empty());
    for (const WDiaphragm* area : loads.structure->joistAreas) {
      ASSERT_GT(area->members.GetSize(), 5);
      const WPoint here = area->members[3]->GetMidPoint(), next = area->members[4]->GetMidPoint();
      const double apart = std::hypot(next.x - here.x, next.y - here.y, next.z - here.z);
      const CarriedLoads& onJoist = loads.GetCarried(*area->members[3]);
      ASSERT_EQ(onJoist.size(), 1u);
      EXPECT_NEAR(onJoist[0].first, Pressure * apart, 0.001 * Pressure * apart);
    }
  }
}

// Adding a column changes the numbers of other columns. A load that is named after its column gets the new
// name; a name that the user has entered stays.
TEST(LoadsDown, ALoadKeepsTheNameOfItsColumn) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  WStructure& structure = house.structure;
  AddColumn(structure, 1, {240, 180}, WColumn());
  const FramingPart column{FramingKind::Column, 0};
  AddUsualLoad(structure, column, WMemberLoadType::Dead);
  AddUsualLoad(structure, column, WMemberLoadType::Live).SetName("Tank");
  AddColumn(structure, 1, {100, 180}, WColumn());
  EXPECT_EQ(structure.columns[0]->data.description, "c2");
  EXPECT_EQ(GetLoadsOn(structure, column)[0]->GetName(), "c2");
  EXPECT_EQ(GetLoadsOn(structure, column)[1]->GetName(), "Tank");
}
