// Compares the forces of shear lines and of their walls' segments with a simple calculation that knows only the drawn
// walls and the entered loads: a diaphragm acts as simple beams between the lines, or as a stiff plate on springs. To
// try other houses: SUITE_SEED=2 test_building --gtest_filter='*PlainForces*'
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <random>

#include "building/design/DesignBuilding.h"
#include "building/lateral/PartialWind.h"
#include "common/units/Lengths.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr double Length = 480, Width = 360, Height = 96;  // size of the house, inches

struct DrawnWall {
  int direction = 0;  // 0: the wall resists N-S forces; 1: E-W forces
  int line = 0, level = 1;
  double place = 0, start = 0, end = 0;
  double gapStart = 0, gapEnd = 0;  // start and end of the door; 0: no door
  bool resists = true;
  float nailSpacing = 6;

  // Returns the lengths of the segments next to the door that are wide enough to count.
  std::vector<double> GetPieces() const {
    std::vector<double> pieces;
    if (!resists) return pieces;
    const std::vector<double> all = gapEnd > 0 ? std::vector{gapStart - start, end - gapEnd} : std::vector{end - start};
    for (double piece : all)
      if (piece * 3.5 >= Height) pieces.push_back(piece);
    return pieces;
  }
};

struct DrawnLoad {
  int direction = 0, level = 1;
  double start = 0, end = 0, atStart = 0, atEnd = 0;
  bool leeward = false;

  double GetIntensity(double place) const { return atStart + (atEnd - atStart) * (place - start) / (end - start); }
};

struct Line {
  double place = 0, length = 0;  // length of the segments that count
};

// Shares a point force between the two lines next to it, like the supports of a simple beam. A force
// beyond the outermost line goes to this line.
void AddToLines(std::map<int, double>& forces, const std::map<int, Line>& lines, double place, double force) {
  const std::pair<const int, Line>*before = nullptr, *after = nullptr;
  for (const auto& each : lines) {
    if (each.second.place <= place && (!before || each.second.place > before->second.place)) before = &each;
    if (each.second.place > place && (!after || each.second.place < after->second.place)) after = &each;
  }
  if (!before || !after) {
    forces[(before ? before : after)->first] += force;
    return;
  }
  const double share = (place - before->second.place) / (after->second.place - before->second.place);
  forces[before->first] += force * (1 - share);
  forces[after->first] += force * share;
}

// Adds the lever action of a line of the level above that stands further out than the last line of this level. Its
// `force` would rotate the diaphragm about the last line. The next lines prevent this, and the last line has to balance
// their resistance. Each of them resists at most its own force, from the floor and from the walls `above`. Lines up to
// 6 ft from the last line don't prevent the rotation.
void AddLever(std::map<int, double>& forces, const std::map<int, Line>& lines, const std::map<int, double>& above,
              double place, double force) {
  const auto [first, last] = std::ranges::minmax_element(lines, {}, [](const auto& line) { return line.second.place; });
  if (place >= first->second.place && place <= last->second.place) return;
  const auto& end = place < first->second.place ? *first : *last;
  std::map<double, int> byArm;
  for (const auto& [line, values] : lines)
    if (const double arm = std::abs(values.place - end.second.place); arm > 72.01) byArm[arm] = line;
  double moment = force * std::abs(place - end.second.place);
  for (const auto& [arm, line] : byArm) {
    const double levered = std::min(moment / arm, forces[line] + (above.contains(line) ? above.at(line) : 0));
    forces[end.first] += levered;
    moment -= levered * arm;
  }
}

class House {
 public:
  explicit House(unsigned seed) : random_(seed) {
    levels = Pick(1, 3);
    for (int direction : {0, 1}) {
      const double across = direction == 0 ? Length : Width, along = direction == 0 ? Width : Length;
      int line = 0;
      for (double place = 12 * Pick(0, 6); place <= across - 10; place += 12 * Pick(4, 14), ++line)
        for (int level = 1; level <= levels; ++level) DrawLine(direction, line, level, place, along);
      for (int level = 1; level <= levels; ++level)
        for (int count = Pick(1, 3); count > 0; --count) {
          DrawnLoad load{.direction = direction, .level = level, .start = double(Pick(0, 200))};
          load.end = load.start + Pick(10, int(across - load.start));
          load.atStart = Pick(1, 20), load.atEnd = Pick(1, 20);
          load.leeward = Pick(0, 1) == 1;
          loads.push_back(load);
        }
    }
  }

  int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }

  // Returns the lines of a level that have walls which count, by number.
  std::map<int, Line> GetLines(int direction, int level) const {
    std::map<int, Line> lines;
    std::map<int, std::pair<double, double>> means;
    for (const DrawnWall& wall : walls) {
      if (wall.direction != direction || wall.level != level || !wall.resists) continue;
      means[wall.line].first += wall.place * (wall.end - wall.start);
      means[wall.line].second += wall.end - wall.start;
      for (double piece : wall.GetPieces()) lines[wall.line].length += piece;
    }
    for (auto& [line, values] : lines) values.place = means[line].first / means[line].second;
    return lines;
  }

  // Returns the forces of the lines below a flexible diaphragm. In Canada they include accidental torsion, which the
  // lines share in proportion to their forces.
  std::map<int, double> GetFlexibleForces(int direction, int level, double share) const {
    const std::map<int, Line> lines = GetLines(direction, level);
    std::map<int, double> forces;
    for (const DrawnLoad& load : loads) {
      if (load.direction != direction || load.level != level) continue;
      constexpr int Steps = 4000;
      const double step = (load.end - load.start) / Steps;
      for (int i = 0; i < Steps; ++i) {
        const double place = load.start + (i + 0.5) * step;
        AddToLines(forces, lines, place, load.GetIntensity(place) * step);
      }
    }
    std::map<int, double> above;
    if (level < levels) above = GetFlexibleForces(direction, level + 1, share);
    const std::map<int, Line> linesAbove = GetLines(direction, level + 1);
    for (const auto& [line, force] : above)
      if (!lines.contains(line)) AddToLines(forces, lines, linesAbove.at(line).place, force);
    for (const auto& [line, force] : above)
      if (!lines.contains(line)) AddLever(forces, lines, above, linesAbove.at(line).place, force);
    double whole = 0, sum = 0, first = 0, second = 0;
    for (const auto& [line, force] : forces) {
      const double place = lines.at(line).place, size = std::abs(force);
      whole += force, sum += size, first += size * place, second += size * place * place;
    }
    const double torsion = whole * share * (direction == 0 ? Length : Width), polar = second - first * first / sum;
    for (auto& [line, force] : forces) {
      if (polar > 1e-6 * second)
        force += torsion * std::abs(force) * std::abs(lines.at(line).place - first / sum) / polar;
      if (above.contains(line)) force += above.at(line);
    }
    for (const auto& [line, force] : above)
      if (lines.contains(line)) forces.try_emplace(line, force);
    return forces;
  }

  // Returns the forces of the lines below a rigid diaphragm. They include the accidental eccentricity of
  // earthquakes, which is `share` of the building's width, to the worse side. Forces perpendicular to a line also
  // rotate the storey. Each line gets the greatest of three forces: from its own direction, from the other
  // direction, and `ofBoth` times their sum.
  std::map<int, double> GetRigidForces(int direction, int level, double share, double ofBoth) const {
    const std::map<int, Line> lines = GetLines(direction, level);
    double rigidity = 0, centre = 0, polar = 0, along = 0;
    std::array<double, 2> moments{};  // moments with the eccentricity to either side
    double across = 0;
    for (int each : {0, 1}) {
      double sum = 0, first = 0, second = 0;
      for (const auto& [line, values] : GetLines(each, level)) {
        sum += values.length;
        first += values.length * values.place;
        second += values.length * values.place * values.place;
      }
      polar += second - first * first / sum;
      double force = 0, moment = 0;
      for (const DrawnLoad& load : loads) {
        if (load.direction != each || load.level < level) continue;
        const double length = load.end - load.start, total = length * (load.atStart + load.atEnd) / 2;
        force += total;
        moment += total * load.start + length * length * (load.atStart / 6 + load.atEnd / 3);
      }
      const double inherent = moment - force * first / sum;
      const double accidental = force * share * (each == 0 ? Length : Width);
      if (each == direction)
        rigidity = sum, centre = first / sum, along = force, moments = {inherent - accidental, inherent + accidental};
      else
        across = std::abs(inherent) + accidental;
    }
    std::map<int, double> forces;
    for (const auto& [line, values] : lines) {
      const double arm = values.place - centre, direct = along * values.length / rigidity;
      const double turned = across * std::abs(arm) * values.length / polar;
      double own = 0;
      for (double moment : moments) own = std::max(own, std::abs(direct + moment * arm * values.length / polar));
      forces[line] = std::max({own, turned, ofBoth * (own + turned)});
    }
    return forces;
  }

  SmallBuilding Build(WLoadType type) const {
    SmallBuilding building(levels, Inches(1));
    for (const auto& wall : building.structure.walls) wall->type = WallType::NotShearWall;
    for (const DrawnWall& drawn : walls) {
      const auto at = [&](double along, float above = 0) {
        const float x = Inches(float(drawn.direction == 0 ? drawn.place : along));
        const float y = Inches(float(drawn.direction == 0 ? along : drawn.place));
        return WPoint(x, y, building.structure.GetStorey(drawn.level).elevation + above);
      };
      const int index = AddWall(building.structure, at(drawn.start), at(drawn.end), drawn.level,
                                drawn.resists ? WallType::Segmented : WallType::NotShearWall);
      WShearWall& wall = *building.structure.walls[index];
      Sheathe(wall, drawn.nailSpacing);
      WOpeningSide jamb(1);
      jamb.holddown = DefaultRestraint;
      if (drawn.gapEnd > 0)
        EXPECT_TRUE(wall.AddOpening(at(drawn.gapStart, Inches(80)), at(drawn.gapEnd), {jamb, jamb}));
    }
    building.Update();
    for (const DrawnLoad& load : loads) {
      const std::array faces = load.direction == 0 ? std::array{WFaceIndex::South, WFaceIndex::North}
                                                   : std::array{WFaceIndex::West, WFaceIndex::East};
      AddFaceLoad(building.structure, {.type = type,
                                       .face = faces[load.leeward],
                                       .start = Inches(float(load.start)),
                                       .end = Inches(float(load.end)),
                                       .atStart = float(load.atStart) / Inches(1),
                                       .atEnd = float(load.atEnd) / Inches(1),
                                       .level = load.level});
    }
    return building;
  }

  int levels = 1;
  std::vector<DrawnWall> walls;
  std::vector<DrawnLoad> loads;

 private:
  void DrawLine(int direction, int line, int level, double place, double along) {
    if (line > 1 && Pick(0, 4) == 0) return;  // leaves out the line on this level
    double start = 12 * Pick(0, 4);
    for (int count = Pick(1, 2); count > 0 && start + 130 < along; --count) {
      DrawnWall wall{.direction = direction, .line = line, .level = level, .place = place + Pick(0, 5), .start = start};
      wall.end = std::min(along, start + 60 + 12 * Pick(4, 10));
      wall.resists = count == 1 || Pick(0, 3) > 0;
      if (Pick(0, 1) == 0) {
        wall.gapStart = start + std::array{20, 35, 50}[static_cast<size_t>(Pick(0, 2))];
        wall.gapEnd = wall.gapStart + 30;
      }
      wall.nailSpacing = static_cast<float>(Pick(2, 4));
      start = wall.end + 12 * Pick(1, 5);
      walls.push_back(wall);
    }
  }

  std::mt19937 random_;
};

class PlainForces : public testing::TestWithParam<REGION> {
 private:
  Country country_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Countries, PlainForces, testing::Values(REGION::USA, REGION::Canada));

TEST_P(PlainForces, OfLinesEqualThoseOfTheDesign) {
  const char* seed = getenv("SUITE_SEED");
  for (unsigned round = 0; round < 30; ++round) {
    SCOPED_TRACE(round);
    const House house(round + 100 * (seed ? unsigned(atoi(seed)) : 1));
    const bool seismic = round % 2 == 0;
    const SmallBuilding building = house.Build(seismic ? WLoadType::Seismic : WLoadType::WindShear);
    DesignInput input;
    input.settings.design = building.settings;
    input.extent = RunExtent::Forces;
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
    ASSERT_EQ(results.outcome, LateralOutcome::Done);
    const double factor = IsCanada() ? (seismic ? 1 : 1.4) : seismic ? 0.7 : 0.6;
    const double ofBothWinds = !seismic && HasWindBothWays(input.settings.design) ? 0.75 : 0;
    const double eccentricity = !seismic ? 0 : IsCanada() ? 0.1 : 0.05, flexible = seismic && IsCanada() ? 0.05 : 0;
    for (int level = 1; level <= house.levels; ++level)
      for (int direction : {0, 1})
        for (WDiaphragmMode diaphragm : Diaphragms) {
          const bool rigid = diaphragm == WDiaphragmMode::Rigid;
          const auto expected = rigid ? house.GetRigidForces(direction, level, eccentricity, ofBothWinds)
                                      : house.GetFlexibleForces(direction, level, flexible);
          for (const auto& [line, force] : expected) {
            const auto wall = std::ranges::find_if(house.walls, [&](const DrawnWall& each) {
              return each.direction == direction && each.line == line && each.resists;
            });
            const int index = 4 * house.levels + int(wall - house.walls.begin());
            const int own = FindLineOfWall(results.structure->lines, index);
            const DesignRow row = seismic ? DesignRow::SeismicSide1 : DesignRow::WindSide1;
            for (DesignRow each : {row, GetOpposite(row)})
              EXPECT_NEAR(results.At(own, level).force(each, diaphragm), force * factor, 2e-3 * std::abs(force) + 1)
                  << (rigid ? "rigid" : "flexible") << " level " << level << " of " << house.levels << " direction "
                  << direction << " line " << line;
          }
        }
  }
}

// If forces are shared by strength, all segments of a line are used equally,
// whether of the same wall or of another one.
TEST_P(PlainForces, OfSegmentsAreProportionalToTheirStrength) {
  const char* seed = getenv("SUITE_SEED");
  for (unsigned round = 0; round < 6; ++round) {
    SCOPED_TRACE(round);
    const House house(round + 100 * (seed ? unsigned(atoi(seed)) : 1));
    const SmallBuilding building = house.Build(WLoadType::Seismic);
    DesignInput input;
    input.settings.design.distribution = ForceSharing::ByCapacity;
    input.settings.design.MakeConsistent();
    input.defaultHolddown = MakeElasticHolddown();
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
    ASSERT_EQ(results.outcome, LateralOutcome::Done);
    for (size_t line = 0; line < results.lines.size(); ++line)
      for (int level = 1; level <= house.levels; ++level)
        for (WDiaphragmMode diaphragm : Diaphragms)
          for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
            double sum = 0, strength = 0;
            std::vector<const SegmentCase*> pieces;
            for (int wall : results.structure->lines[line].walls)
              if (results.structure->walls[wall]->level == level)
                for (const SegmentResults& segment : results.walls[size_t(wall)].segments)
                  if (const SegmentCase& piece = segment.cases(row, diaphragm); piece.counts) {
                    pieces.push_back(&piece);
                    sum += piece.designShear * piece.length;
                    strength += piece.resistance * piece.length;
                  }
            const float force = results.At(int(line), level).force(row, diaphragm);
            EXPECT_NEAR(sum, force, 1e-3 * std::abs(force) + 0.1);
            for (const SegmentCase* piece : pieces)
              EXPECT_NEAR(piece->designShear * strength, piece->resistance * sum,
                          2e-3 * std::abs(piece->resistance * sum))
                  << "line " << results.structure->lines[line].name << " level " << level << " pieces " << pieces.size()
                  << " length " << piece->length;
          }
  }
}
// The force on a storey is the sum of its own loads and of those above. The strength of a storey is that of the
// segments of its walls. In the US, a storey may be weaker than the one above only if its force / strength is
// less than its strength / the strength above.
TEST(WeakStoreys, AreFoundFromStoreyForcesAndStrengthOfSegments) {
  const Country country(REGION::USA);
  const char* seed = getenv("SUITE_SEED");
  std::array<int, 2> weak{};
  for (unsigned round = 0; round < 24; ++round) {
    SCOPED_TRACE(round);
    const House house(round + 100 * (seed ? unsigned(atoi(seed)) : 1));
    if (house.levels == 1) continue;
    const SmallBuilding building = house.Build(WLoadType::Seismic);
    DesignInput input;
    input.settings.design.distribution = round % 2 ? ForceSharing::ByCapacity : ForceSharing::ByStiffness;
    input.settings.design.MakeConsistent();
    input.defaultHolddown = MakeElasticHolddown();
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
    ASSERT_EQ(results.outcome, LateralOutcome::Done);
    ASSERT_EQ(results.storeyRatios.size(), 4u * (house.levels - 1));
    for (const StoreyStrengthRatio& found : results.storeyRatios) {
      double force = 0;
      for (const DrawnLoad& load : house.loads)
        if (load.direction == found.direction && load.level >= found.level)
          force += 0.7 * (load.end - load.start) * (load.atStart + load.atEnd) / 2;
      std::array<double, 2> strength{};  // of this level and the one above
      for (size_t i = 0; i < house.walls.size(); ++i) {
        const int above = house.walls[i].level - found.level;
        if (!house.walls[i].resists || house.walls[i].direction != found.direction || above < 0 || above > 1) continue;
        for (const SegmentResults& segment : results.walls[4 * house.levels + i].segments)
          if (const SegmentCase& piece = segment.cases(found.row, found.diaphragm); piece.counts)
            strength[above] += piece.resistance * piece.length;
      }
      const bool rigid = found.diaphragm == WDiaphragmMode::Rigid;
      SCOPED_TRACE(testing::Message() << (rigid ? "rigid" : "flexible") << " level " << found.level << " of "
                                      << house.levels << " direction " << found.direction);
      if (!rigid) {  // a flexible diaphragm adds the lever forces of overhanging fronts
        force = 0;
        for (const auto& [line, value] : house.GetFlexibleForces(found.direction, found.level, 0)) force += 0.7 * value;
      }
      EXPECT_NEAR(found.shear, force, 2e-3 * force);
      EXPECT_NEAR(found.strength, strength[0], 2e-3 * strength[0]);
      const double ratio = strength[0] / strength[1], slack = ratio - force / strength[0];
      EXPECT_NEAR(found.ratio, ratio, 4e-3 * ratio);
      if (std::abs(slack) > 0.01 && std::abs(ratio - 1) > 0.01) EXPECT_EQ(found.permitted, ratio > 1 || slack > 0);
      weak[rigid] += found.weak;
    }
  }
  EXPECT_TRUE(weak[0] > 0 && weak[1] > 0);
}
}  // namespace
