// Random buildings with framing: all loads on them reach the foundation, or are reported as lost.
#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <random>

#include "building/loadpath/LoadsDown.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/NewWalls.h"
#include "common/units/RegionScope.h"
#include "tests/building/loadpath/FramedHouse.h"

namespace {

using Type = WMemberLoadType;
constexpr Type Types[] = {Type::Dead, Type::Live, Type::Snow, Type::Wind};

class RandomFraming {
 public:
  explicit RandomFraming(unsigned seed) : random_(seed), levels_(1 + static_cast<int>(random_() % 3)), house_(levels_) {
    for (level_ = 1; level_ <= levels_; ++level_) {
      AddBeams();
      AddFloors();
      if (level_ > 1) AddInnerWalls();
    }
    for (int wall = 4 * levels_ - 1; wall >= 0; --wall) {
      if (Chance(30)) SplitWall(house_.structure, wall, Between(100, 250));
      if (Chance(40)) AddOpening(*house_.structure.walls[wall]);
    }
    house_.Update();
    for (int i = 0; i < house_.structure.joistAreas.GetSize(); ++i) LoadArea(*house_.structure.joistAreas[i]);
    for (int i = 0; i < house_.structure.beams.GetSize(); ++i) LoadAlong({FramingKind::Beam, i});
    for (int i = 0; i < house_.structure.walls.GetSize(); ++i) LoadAlong({FramingKind::Wall, i});
    for (int i = 0; i < 4; ++i) LoadLine();
  }

  void Check() {
    house_.Update();
    const FramingLoads loads = TakeLoadsDown(std::make_shared<const WStructure>(house_.structure),
                                             [](const WMember&, const CarriedLoads&) { return 0.0f; });
    ForcesByType found{};
    for (const auto& [part, forces] : loads.onFoundation)
      ForEachType(forces, [&](Type type, double force) { found[static_cast<size_t>(type)] += force; });
    for (const LostLoad& load : loads.lost) {
      found.at(static_cast<size_t>(load.type)) += load.force;
      if (load.name == "line" || std::fabs(load.force) < 1) continue;  // a line load may extend beyond its walls
      EXPECT_NE(GetSupportState(*loads.structure, load.where), SupportState::Supported)
          << load.name << " on " << DescribePart(*loads.structure, load.where) << " " << load.force;
    }
    for (const Type type : Types) {
      const double put = put_[static_cast<size_t>(type)];
      EXPECT_NEAR(found[static_cast<size_t>(type)], put, 2e-3 * std::fabs(put) + 5)
          << "type " << static_cast<int>(type);
    }
    CheckStuds(loads);
    CheckForcesAlone(loads.structure);
    if (!loads.lost.empty()) return;
    CheckPlaces(loads);
    if (FindUnsupportedParts(*loads.structure).empty()) CheckOwnWeights(loads);
  }

  // Checks that the loads on each wall add up to the loads on its studs.
  static void CheckStuds(const FramingLoads& loads) {
    for (const auto& [position, onWall] : loads.walls) {
      const ForcesByType all = SumForces(onWall);
      std::map<Type, double> rest;
      ForEachType(all, [&](Type type, double force) { rest[type] += force; });
      for (const WMember* stud : loads.structure->walls[position]->members)
        ForEachType(GetStudForces(loads, position, *stud), [&](Type type, double force) { rest[type] -= force; });
      for (const auto& [type, force] : rest)
        EXPECT_NEAR(force, 0, 2e-3 * std::fabs(GetWhole(all, type)) + 5) << loads.structure->walls[position]->name;
    }
  }

  void CheckForcesAlone(const std::shared_ptr<const WStructure>& structure) {
    std::map<int, CarriedLoads> onWalls;
    double put = 0, found = 0;
    for (int wall = 0; wall < structure->walls.GetSize(); ++wall) {
      const double force = Between(-1000, 1000);
      onWalls[wall] = {CarriedLoad::Force("end", Type::Seismic, Chance(50) ? 0 : 20, force)};
      put += force;
    }
    const FramingLoads loads = TakeForcesDown(structure, onWalls);
    for (const auto& [part, forces] : loads.onFoundation) found += forces[static_cast<size_t>(Type::Seismic)];
    for (const LostLoad& load : loads.lost) found += load.force;
    EXPECT_NEAR(found, put, 5);
  }

  static void CheckOwnWeights(const FramingLoads& weightless) {
    constexpr float perLength = 0.5f;
    const WStructure& structure = *weightless.structure;
    double members = 0, found = 0;
    for (const WMemberArray* list : {&structure.beams, &structure.columns})
      for (const WMember* member : *list) members += member->GetLength();
    for (const WDiaphragm* area : structure.joistAreas)
      for (const WMember* joist : area->members)
        if (joist->data.specialKind != SpecialKind::JoistHeader) members += joist->GetLength();
    for (const auto& [part, forces] : TakeLoadsDown(weightless.structure, [](const WMember&, const CarriedLoads&) {
                                        return perLength;
                                      }).onFoundation)
      found += forces[0] - weightless.onFoundation.at(part)[0];
    EXPECT_NEAR(found, members * perLength, 1e-3 * members * perLength);
  }

  // Checks that the forces at the foundation have the same overturning moment as the loads.
  void CheckPlaces(const FramingLoads& loads) {
    const WStructure& structure = *loads.structure;
    WPoint found;
    const auto add = [&](const WPoint& at, double force) { found += at.InPlan() * static_cast<float>(force); };
    for (const auto& [part, forces] : loads.onFoundation) {
      if (part.kind == FramingKind::Column)
        for (const double force : forces) add(structure.columns[part.position]->GetPoint1(), force);
      if (part.kind != FramingKind::Wall) continue;
      const WShearWall& wall = *structure.walls[part.position];
      const PlanSegment base{wall.GetLowEnd(), wall.GetHighEnd()};
      for (const CarriedLoad& load : loads.walls.at(part.position)) {
        const double from = load.start / PlanAxis(base).length, to = load.end / PlanAxis(base).length;
        if (load.concentrated) {
          add(Interpolate(base.from, base.to, from), load.first);
        } else {
          add(Interpolate(base.from, base.to, std::lerp(from, to, 1.0 / 3)), load.first * (load.end - load.start) / 2);
          add(Interpolate(base.from, base.to, std::lerp(from, to, 2.0 / 3)), load.last * (load.end - load.start) / 2);
        }
      }
    }
    const double x = (found.x - turning_.x) / gross_, y = (found.y - turning_.y) / gross_;
    EXPECT_LT(std::hypot(x, y), 5);
  }

 private:
  float Between(double low, double high) {
    return static_cast<float>(std::uniform_real_distribution(low, high)(random_));
  }
  bool Chance(int percent) { return static_cast<int>(random_() % 100) < percent; }
  Type AnyType() { return Types[random_() % std::size(Types)]; }

  // Adds beams across the house, sometimes skew, with columns at random places, and shorter beams between them.
  void AddBeams() {
    at_ = {Between(90, 170), Between(200, 280)};
    skew_ = Chance(30) ? Between(-30, 30) : 0;
    for (const float y : at_) {
      house_.AddBeam("b", {0, y - skew_}, {480, y + skew_}, level_);
      if (Chance(60)) {
        const float x = Between(60, 420);
        house_.AddColumn("c", {x, std::lerp(y - skew_, y + skew_, x / 480)}, level_);
      }
    }
    if (Chance(50)) {
      const float x = Between(60, 420);
      house_.AddBeam("s", {x, std::lerp(at_[0] - skew_, at_[0] + skew_, x / 480)},
                     {x, std::lerp(at_[1] - skew_, at_[1] + skew_, x / 480)}, level_, 1);
    }
  }

  void AddFloors() {
    const std::pair<float, float> edges[] = {
        {0, 0}, {at_[0] - skew_, at_[0] + skew_}, {at_[1] - skew_, at_[1] + skew_}, {360, 360}};
    for (size_t i = 0; i < 3; ++i) {
      if (Chance(10)) continue;
      const auto& [low, lowEnd] = edges[i];
      const auto& [high, highEnd] = edges[i + 1];
      const float end = Chance(30) ? Between(200, 470) : 480;
      const auto at = [&](float from, float to) { return std::lerp(from, to, end / 480); };
      if (Chance(15)) {
        house_.AddArea("t", {{0, low}, {0, high}, {end, at(high, highEnd)}}, level_);
        house_.AddBeam("h", {0, low}, {end, at(high, highEnd)}, level_, 1);
      } else
        house_.AddArea("f", {{0, low}, {0, high}, {end, at(high, highEnd)}, {end, at(low, lowEnd)}}, level_);
    }
  }

  void AddInnerWalls() {
    for (int i = static_cast<int>(random_() % 3); i > 0; --i) {
      const WPoint from(Between(20, 300), Between(20, 200));
      const float length = Between(40, 150);
      const WPoint to = Chance(45)   ? from + WPoint(length, 0)
                        : Chance(80) ? from + WPoint(0, length)
                                     : from + WPoint(length, Between(20, 100));
      AddWall(house_.structure, from, to, level_);
    }
  }

  void Count(Type type, double force, const WPoint& at) {
    put_[static_cast<size_t>(type)] += force;
    turning_ += at.InPlan() * static_cast<float>(force);
    gross_ += std::fabs(force);
  }

  void AddOpening(WShearWall& wall) {
    const WLine base = wall.GetBaseLine();
    const float from = Between(5, 0.5 * base.GetPlanLength()), to = from + Between(20, 0.4 * base.GetPlanLength());
    WPoint low = base.GetPointAtPlanDistance(from), high = base.GetPointAtPlanDistance(to);
    low.z = wall.GetBaseElevation();
    high.z = low.z + 80;
    wall.AddOpening(low, high, {WOpeningSide(wall.level), WOpeningSide(wall.level)});
  }

  void LoadArea(WDiaphragm& area) {
    for (int i = static_cast<int>(random_() % 3); i > 0; --i) {
      const Type type = AnyType();
      const float pressure = Between(-0.2, 0.5);
      FramedHouse::AddAreaLoad(area, type, pressure);
      PlanPolygon corners = area.GetCorners();
      if (Chance(40)) {  // a load on a part of the area, and beyond its edge
        const float x = Between(-50, 300), y = Between(0, 250);
        const PlanPolygon crate{{x, y}, {x + 150, y}, {x + 150, y + 100}, {x, y + 100}};
        area.loads[area.loads.GetSize() - 1]->SetPoints({crate.begin(), crate.end()});
        corners = ClipPolygon(crate, corners);
      }
      for (size_t k = 2; k < corners.size(); ++k)
        Count(type, pressure * GetPlanArea({corners[0], corners[k - 1], corners[k]}),
              (corners[0] + corners[k - 1] + corners[k]) / 3);
    }
  }

  void LoadAlong(FramingPart part) {
    if (Chance(50)) return;
    const Type type = AnyType();
    WLoad& load = AddUsualLoad(house_.structure, part, type);
    const auto at = [&](float place) {
      const WStructure& structure = house_.structure;
      const PlanSegment line =
          part.kind == FramingKind::Beam
              ? GetSegment(*structure.beams[part.position])
              : PlanSegment{structure.walls[part.position]->GetLowEnd(), structure.walls[part.position]->GetHighEnd()};
      return Interpolate(line.from, line.to, place / PlanAxis(line).length);
    };
    const float length = GetLoadedLength(house_.structure, part), from = Between(0, length), to = Between(0, length);
    if (Chance(30)) {
      load.SetDistribution(WDistribution::Point);
      load.SetMagnitudes(Between(-500, 1000));
      PlaceAlong(load, length, from, from);
      return Count(type, load.GetMagnitude(WLoadEnd::Start), at(from));
    }
    load.SetMagnitudes(Between(-5, 20), Between(-5, 20));
    if (Chance(50)) PlaceAlong(load, length, from, to);
    const float start = load.IsFullLength() ? 0 : load.GetStart(), end = load.IsFullLength() ? length : load.GetEnd();
    Count(type, (end - start) * load.GetMagnitude(WLoadEnd::Start) / 2, at(std::lerp(start, end, 1.0f / 3)));
    Count(type, (end - start) * load.GetMagnitude(WLoadEnd::End) / 2, at(std::lerp(start, end, 2.0f / 3)));
  }

  // Adds a line load to the building. It may extend over several walls, and beyond their ends.
  void LoadLine() {
    const WShearWall& wall = *house_.structure.walls[static_cast<int>(random_() % house_.structure.walls.GetSize())];
    if (wall.GetOrientation() == WLineOrientation::Skew) return;
    WLoad& load = *house_.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    const bool lifts = Chance(40);
    const Type type = lifts ? Type::Wind : Type::Dead;
    load.SetLoadType(lifts ? WLoadType::WindUplift : WLoadType::Dead);
    load.SetMemberLoadType(type);
    load.SetExtentKind(WExtentKind::ShearLine);
    load.SetLevel(wall.level);
    load.SetDistribution(Chance(40) ? WDistribution::Point : WDistribution::Line);
    const bool isPoint = load.GetDistribution() == WDistribution::Point;
    const float from = Chance(50) ? wall.GetStart() : Between(0, 400), to = isPoint ? from : from + Between(20, 200);
    load.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), from, to);
    load.SetName(isPoint && from == wall.GetStart() ? "post" : "line");
    load.SetMagnitudes(isPoint ? Between(100, 1000) : Between(1, 20));
    const WPoint place = wall.GetOrientation() == WLineOrientation::ConstantY
                             ? WPoint((from + to) / 2, wall.GetPlaneCoordinate())
                             : WPoint(wall.GetPlaneCoordinate(), (from + to) / 2);
    Count(type, (lifts ? -1 : 1) * load.GetMagnitude(WLoadEnd::Start) * (isPoint ? 1 : to - from), place);
  }

  std::mt19937 random_;
  int levels_, level_ = 1;
  FramedHouse house_;
  std::array<float, 2> at_{};
  float skew_ = 0;
  WPoint turning_;  // sum of each force times its position
  double gross_ = 0;
  ForcesByType put_{};
};

}  // namespace

TEST(LoadsDown, RandomBuildingsTransferOrReportEveryForce) {
  const RegionScope us(REGION::USA);
  std::vector<unsigned> seeds(40);
  std::iota(seeds.begin(), seeds.end(), 0);
  for (const unsigned shortWalls : {18023, 29956}) seeds.push_back(shortWalls);  // walls shorter than their loads
  for (const unsigned seed : seeds) {
    SCOPED_TRACE(seed);
    RandomFraming(seed).Check();
  }
}
