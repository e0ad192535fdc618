// Checks rules that apply to the bracing of any house, independent of the tables.
#include <gtest/gtest.h>

#include <random>

#include "building/bracing/JudgeBracing.h"
#include "building/structure/NewWalls.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/settings/layout/LayoutSettings.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {

struct DrawnWall {
  bool alongX = true;
  float plane = 0;
  bool operator==(const DrawnWall&) const = default;
};
struct DrawnOpening {
  DrawnWall wall;
  int level = 1;
  float from = 0, to = 0, height = 0;
};

// A random house, in millimetres.
struct DrawnHouse {
  explicit DrawnHouse(unsigned seed) : random_(seed) {
    levels = 1 + static_cast<int>(seed % 3);
    length = Draw(6000, 16000);
    width = Draw(5000, 12000);
    pressure = Draw(250, 700) / 1000;
    spectrum = Draw(100, 1100) / 1000;
    byLength = Chance();
    basement = levels > 1 && Chance();
    if (basement) length *= 1.4f;
    strong = Chance() || Chance();
    for (unsigned i = 0; i < seed / 3 % 3; ++i) {
      const bool alongX = Chance();
      inner.push_back({alongX, Draw(2000, (alongX ? width : length) - 2000)});
    }
    for (int i = static_cast<int>(Draw(0, 60) / 10); i > 0; --i) DrawOpening();
  }

  int levels = 1;
  float length = 0, width = 0, pressure = 0, spectrum = 0;
  bool byLength = false, basement = false, strong = false;
  std::vector<DrawnWall> inner;
  std::vector<DrawnOpening> openings;

 private:
  float Draw(float from, float to) { return std::round(std::uniform_real_distribution(from, to)(random_) / 10) * 10; }
  bool Chance() { return random_() % 2 == 0; }

  void DrawOpening() {
    const bool alongX = Chance();
    const float size = alongX ? length : width, far = Chance() ? alongX ? width : length : 0;
    DrawnOpening opening{.wall = {alongX, far}, .level = 1 + static_cast<int>(random_() % levels)};
    opening.from = Draw(300, size - 1500);
    opening.to = std::min(opening.from + Draw(600, 3500), size - 300);
    opening.height = Draw(1000, 2100);
    const bool meets = std::ranges::any_of(openings, [&](const DrawnOpening& other) {
      return other.wall == opening.wall && other.from < opening.to + 100 && opening.from < other.to + 100;
    });
    if (!meets) openings.push_back(opening);
  }

  std::mt19937 random_;
};

class RandomBracedHouses : public testing::Test {
 protected:
  const RegionScope canada_{REGION::Canada};
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::Strutwell};
  const LayoutParts settings_;

  static void Sheathe(WShearWall& wall, bool strong) {
    wall.spacing = 400;
    wall.type = WallType::Segmented;
    wall.sides[0].sheathing = {.material = SheathingMaterial::Osb, .thickness = strong ? 11 : 9.5f};
    wall.sides[0].fastening = {.kind = FastenerKind::PowerDrivenNail,
                               .customDiameter = strong ? 3.25f : 2.84f,
                               .customLength = strong ? 63.0f : 51.0f,
                               .blocked = true,
                               .edgeSpacing = strong ? 75.0f : 150.0f,
                               .fieldSpacing = 300};
    wall.sides[1].sheathing = {.material = SheathingMaterial::GypsumBoardTypeX, .thickness = 12.5f};
    wall.sides[1].fastening = {.kind = FastenerKind::DrywallScrew, .edgeSpacing = 200, .fieldSpacing = 300};
  }

  WStructure Make(const DrawnHouse& house, bool mirrored) const {
    WStructure structure =
        Build({.levels = house.levels, .length = house.length / 25.4f, .width = house.width / 25.4f});
    structure.site.wind.exposure = 0;
    structure.site.wind.pressure = house.pressure;
    structure.site.seismic.acceleration[0] = house.spectrum;
    structure.site.general.bracedByLength = house.byLength;
    structure.bracingOption = house.basement;
    for (WShearWall* wall : structure.walls) Sheathe(*wall, house.strong);
    // Returns a point of the house. In the mirrored house, distances are measured from the opposite corner.
    const auto at = [&](bool alongX, float along, float plane, float z = 0) {
      const float x = alongX ? along : plane, y = alongX ? plane : along;
      return mirrored ? WPoint(house.length - x, house.width - y, z) : WPoint(x, y, z);
    };
    for (const DrawnWall& wall : house.inner)
      for (int level = 1; level <= house.levels; ++level) {
        const float end = wall.alongX ? house.length : house.width;
        const int made = AddWall(structure, level, at(wall.alongX, mirrored ? end : 0, wall.plane),
                                 at(wall.alongX, mirrored ? 0 : end, wall.plane), *structure.walls[0]);
        structure.walls[made]->interior = WFrameInterior::Interior;
      }
    for (const DrawnOpening& opening : house.openings)
      for (WShearWall* wall : structure.walls) {
        const auto [alongX, plane] = opening.wall;
        const int across = alongX ? 1 : 0;
        const bool isThis = wall->level == opening.level && wall->GetAlongAxis() == 1 - across &&
                            std::abs(wall->GetPlaneCoordinate() - at(alongX, 0, plane)[across]) < 1;
        if (!isThis) continue;
        const float bottom = wall->GetBaseElevation(), from = mirrored ? opening.to : opening.from,
                    to = mirrored ? opening.from : opening.to;
        EXPECT_TRUE(wall->AddOpening(at(alongX, from, plane, bottom + opening.height), at(alongX, to, plane, bottom),
                                     {WOpeningSide(1), WOpeningSide(1)}));
      }
    UpdateShearLines(structure, settings_.design);
    return structure;
  }

  WStructure LeaveOutWhatIsNotRequired(const WStructure& structure) const {
    WStructure less = structure;
    const BracedBandResults results = CheckBracedBands(structure, settings_);
    for (size_t line = 0; line < structure.lines.size(); ++line)
      for (const int wall : structure.lines[line].walls)
        for (const WBracedWallBand& band : results.lines[line][static_cast<size_t>(structure.walls[wall]->level - 1)])
          if (!band.failureCounts && band.Meets(*structure.walls[wall]))
            less.walls[wall]->type = WallType::NotShearWall;
    UpdateShearLines(less, settings_.design);
    return less;
  }

  // Returns the faults in the bracing of a house. The names of lines are left out, since
  // lines have other names in the mirrored house.
  std::multiset<std::string> Judge(const WStructure& structure) const {
    std::multiset<std::string> faults;
    for (const RunFinding& fault : FindBracingFaults(structure, settings_))
      faults.insert(std::to_string(fault.level) + ": " + fault.subject);
    return faults;
  }
};

TEST_F(RandomBracedHouses, HaveTheSameResultMirroredAndFailWithoutExteriorWalls) {
  int passed = 0;
  for (unsigned seed = 0; seed < 90; ++seed) {
    SCOPED_TRACE(seed);
    const DrawnHouse house(seed);
    WStructure structure = Make(house, false);
    const std::multiset<std::string> faults = Judge(structure);
    EXPECT_EQ(Judge(Make(house, true)), faults);
    if (!faults.empty()) {
      structure.site.wind.pressure *= 1.6f;
      structure.site.seismic.acceleration[0] *= 1.6f;
      EXPECT_FALSE(Judge(structure).empty());  // under higher loads the house still fails
      continue;
    }
    ++passed;
    EXPECT_EQ(Judge(LeaveOutWhatIsNotRequired(structure)), std::multiset<std::string>());
    for (const WShearLine& line : structure.lines) {
      WStructure bare = structure;
      bool outer = false;
      for (const int index : line.walls) {
        WShearWall& wall = *bare.walls[index];
        if (wall.level != house.levels) continue;
        outer |= !wall.IsInterior();
        for (SheathingSide& side : wall.sides) side.sheathing = {.material = SheathingMaterial::NoSheathing};
      }
      if (outer) EXPECT_FALSE(Judge(bare).empty()) << line.name;
    }
  }
  EXPECT_GT(passed, 15);
}

}  // namespace
