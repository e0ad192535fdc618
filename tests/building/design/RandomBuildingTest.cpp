// Tests rules that hold for every building, on random buildings whose walls have many constructions.
// To try other buildings: SUITE_SEED=2 test_building --gtest_filter='*RandomBuildings*'
#include <gtest/gtest.h>

#include <cstdlib>
#include <numeric>
#include <random>
#include <set>

#include "building/capacity/WallCandidates.h"
#include "building/capacity/WallCheck.h"
#include "building/forces/LineForces.h"
#include "building/lateral/FindingCode.h"
#include "common/units/AreaLoads.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr float Length = 480, Width = 360, Height = 96;  // size of the building, inches

enum class InnerSurface { Bare, Gypsum, SamePanel };

struct PlannedWall {
  bool alongX = false;
  float place = 0, start = 0, end = 0;  // `place`: perpendicular to the wall; `start`, `end`: along the wall
  int level = 1;
  WFaceIndex face = WFaceIndex::None;  // None: an inner wall
  float door = 0;                      // distance from the start of the wall; 0: no door
  float nailSpacing = 6;
  WallType type = WallType::Segmented;
  InnerSurface inner = InnerSurface::Bare;
  bool blocked = true;
  HolddownArrangement holddowns = HolddownArrangement::AllSegments;  // only used in Canada
  bool open = false;   // true: the design chooses the nail spacing of this wall
  bool plain = false;  // true: the design also chooses the panel, which lies along the studs
};

struct Plan {
  int levels = 1;
  std::vector<PlannedWall> walls;
  std::vector<FaceLoad> loads;  // in inches and lb/ft
  float cladding = 0;           // lb/ft2 on every exterior wall
};

class RandomPlans {
 public:
  explicit RandomPlans(unsigned seed = GetSeed()) : random_(seed) {}

  int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }

  Plan Draw() {
    Plan plan;
    plan.levels = Pick(1, 3);
    for (int level = 1; level <= plan.levels; ++level) {
      for (WFaceIndex face : {WFaceIndex::North, WFaceIndex::East, WFaceIndex::South, WFaceIndex::West}) {
        const bool alongX = face == WFaceIndex::North || face == WFaceIndex::South;
        const float place = face == WFaceIndex::North ? Width : face == WFaceIndex::East ? Length : 0;
        plan.walls.push_back(Furnish({alongX, place, 0, alongX ? Length : Width, level, face}));
      }
      for (int inner = Pick(0, 3); inner > 0; --inner) {
        const bool alongX = Pick(0, 1) == 1;
        const float place = Feet(4, alongX ? 26 : 36), start = Feet(0, 8), length = Feet(8, 20);
        plan.walls.push_back(Furnish({alongX, place, start, start + length, level}));
      }
    }
    const int kinds = Pick(1, 3);
    for (int level = 1; level <= plan.levels; ++level)
      for (WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
        if (kinds != 2) plan.loads.push_back(DrawLoad(WLoadType::Seismic, face, level, WWindSide::Both));
        for (WWindSide side : {WWindSide::Side1, WWindSide::Side0})
          if (kinds != 1) plan.loads.push_back(DrawLoad(WLoadType::WindShear, face, level, side));
      }
    return plan;
  }

  std::vector<int> Shuffle(size_t count) {
    std::vector<int> order(count);
    std::iota(order.begin(), order.end(), 0);
    std::shuffle(order.begin(), order.end(), random_);
    return order;
  }

 private:
  float Feet(int from, int to) { return 12 * static_cast<float>(Pick(from, to)); }

  PlannedWall Furnish(PlannedWall wall) {
    const int feet = static_cast<int>((wall.end - wall.start) / 12);
    if (Pick(0, 2) > 0) wall.door = Feet(1, feet - 5);
    wall.nailSpacing = static_cast<float>(std::array{2, 3, 4, 6}[static_cast<size_t>(Pick(0, 3))]);
    const int kind = Pick(0, 5);
    if (kind == 0) wall.type = WallType::Perforated;
    if (kind == 1) wall.type = WallType::ForceTransfer;
    wall.inner = static_cast<InnerSurface>(Pick(0, 2));
    wall.blocked = Pick(0, 3) > 0;
    wall.holddowns = static_cast<HolddownArrangement>(Pick(1, 4));
    return wall;
  }

  FaceLoad DrawLoad(WLoadType type, WFaceIndex face, int level, WWindSide side) {
    FaceLoad load{.type = type, .face = face, .level = level, .side = side};
    load.start = Feet(0, 6);
    load.end = (face == WFaceIndex::South ? Length : Width) - Feet(0, 6);
    load.atStart = static_cast<float>(Pick(20, 200));
    load.atEnd = static_cast<float>(Pick(20, 200));
    return load;
  }

  static unsigned GetSeed() {
    const char* seed = getenv("SUITE_SEED");
    return seed ? static_cast<unsigned>(atoi(seed)) : 11;
  }

  std::mt19937 random_;
};

// How a plan is built: mirrored, with its walls drawn in another order, under more load, or with a wall of fewer nails.
struct Variant {
  bool mirrorX = false, mirrorY = false;
  bool swapped = false;  // true: x and y are exchanged, as if mirrored along the diagonal
  std::vector<int> order = {};
  float load = 1;
  int weaker = -1;
  int nailed = -1;  // wall with edge nails at `nailSpacing`; -1: none
  float slack = 0;  // of hold-downs, in inches; used up as soon as they are pulled
  float nailSpacing = 0;

  // True if the variant reverses the order of places along x (or along y, if `alongX` is false).
  bool Turns(bool alongX) const { return alongX ? mirrorX : mirrorY; }
  WFaceIndex GetFace(WFaceIndex face) const {
    const bool alongX = face == WFaceIndex::East || face == WFaceIndex::West;  // these faces are at a constant x
    int index = static_cast<int>(face);
    if (face != WFaceIndex::None && Turns(alongX)) index = (index + 2) % 4;
    if (face != WFaceIndex::None && swapped) index ^= 1;  // swaps north with east, and south with west
    return static_cast<WFaceIndex>(index);
  }
};

struct Designed {
  BuildingDesignResults results;
  std::vector<int> walls;  // positions in the structure, in the order of the plan

  const WallResults& GetWall(size_t planned) const { return results.walls.at(static_cast<size_t>(walls.at(planned))); }
};

class Builder {
 public:
  Builder(const Plan& plan, const Variant& variant) : plan_(plan), variant_(variant) {
    for (int level = 1; level <= plan.levels + 1; ++level)
      structure_.storeys.emplace_back(level, Inches(34 + static_cast<float>(level - 1) * (Height + 10)),
                                      Inches(level > plan.levels ? 0.0f : 10.0f), Inches(Height));
    const WPoint corner =
        variant.swapped ? WPoint(Inches(Width), Inches(Length)) : WPoint(Inches(Length), Inches(Width));
    structure_.blocks.AddNewBlock({0, 0}, corner, structure_.storeys, plan.levels, {});
  }

  Designed Design(RunExtent extent = RunExtent::Design) {
    Designed made;
    made.walls.resize(plan_.walls.size());
    for (size_t i = 0; i < plan_.walls.size(); ++i) {
      const int index = variant_.order.empty() ? static_cast<int>(i) : variant_.order[i];
      made.walls[static_cast<size_t>(index)] = Add(index);
    }
    DesignInput input;
    input.extent = extent;
    input.defaultHolddown = MakeElasticHolddown();
    input.defaultHolddown.alwaysAtCapacity = variant_.slack > 0;
    for (auto& each : input.defaultHolddown.displacements)
      each.displacement += Inches(variant_.slack), each.displacementAtStrength += Inches(variant_.slack);
    UpdateShearLines(structure_, input.settings.design);
    for (const FaceLoad& load : plan_.loads) Add(load);
    if (plan_.cladding > 0) AddCladdingWind();
    WProgress progress;
    made.results = DesignBuilding(structure_, input, progress);
    EXPECT_EQ(made.results.outcome, LateralOutcome::Done);
    return made;
  }

 private:
  int Add(int index) {
    const PlannedWall& planned = plan_.walls[static_cast<size_t>(index)];
    const bool turned = variant_.Turns(planned.alongX);
    const float whole = planned.alongX ? Length : Width, across = planned.alongX ? Width : Length;
    const float start = turned ? whole - planned.end : planned.start, length = planned.end - planned.start;
    const float place = variant_.Turns(!planned.alongX) ? across - planned.place : planned.place;
    const auto at = [&](float along, float elevation = 0) {
      return planned.alongX != variant_.swapped ? WPoint(Inches(along), Inches(place), elevation)
                                                : WPoint(Inches(place), Inches(along), elevation);
    };
    const int position = AddWall(structure_, at(start), at(start + length), planned.level, planned.type);
    WShearWall& wall = *structure_.walls[position];
    if (planned.face != WFaceIndex::None) {
      wall.interior = WFrameInterior::Exterior;
      wall.faceIndex = variant_.GetFace(planned.face);
      wall.blockIndex = 0;
    }
    Sheathe(wall, variant_.weaker == index ? 6 : planned.nailSpacing);
    if (planned.open) wall.sides[0].fastening.edgeSpacing = wall.sides[0].fastening.fieldSpacing = 0;
    if (planned.plain) {
      SheathingSide& side = wall.sides[0];
      side.sheathing.material = IsCanada() ? SheathingMaterial::Osb : SheathingMaterial::StructuralSheathing;
      side.sheathing.variant = !IsCanada();
      side.sheathing.orientation = SheathingOrientation::Vertical;
      side.sheathing.thickness = 0;
    }
    if (variant_.nailed == index) wall.sides[0].fastening.edgeSpacing = variant_.nailSpacing;
    Finish(wall, planned);
    if (planned.door > 0) {
      constexpr float width = 36;
      const float from = start + (turned ? length - planned.door - width : planned.door);
      WOpeningSide jamb(1);
      jamb.holddown = DefaultRestraint;
      const float ground = wall.GetBaseElevation();
      EXPECT_TRUE(wall.AddOpening(at(from, ground + Inches(80)), at(from + width, ground), {jamb, jamb}));
    }
    return position;
  }

  static void Finish(WShearWall& wall, const PlannedWall& planned) {
    wall.sides[0].fastening.blocked = planned.blocked;
    if (IsCanada()) wall.holddownArrangement = planned.holddowns;
    if (planned.inner == InnerSurface::SamePanel) wall.sides[1] = wall.sides[0];
    if (planned.inner != InnerSurface::Gypsum) return;
    SheathingSide& side = wall.sides[1];
    side.sheathing.material = IsCanada() ? SheathingMaterial::GypsumBoardTypeX : SheathingMaterial::GypsumWallboard;
    side.sheathing.thickness = IsCanada() ? 12.5f : 0.5f;
    side.sheathing.orientation = SheathingOrientation::Horizontal;
    side.sheathing.underlayThickness = 0;
    side.fastening.kind = IsCanada() ? FastenerKind::DrywallScrew : FastenerKind::CoolerNail;
    side.fastening.size = IsCanada() ? 3 : 5;
    side.fastening.edgeSpacing = side.fastening.fieldSpacing = IsCanada() ? 200 : 7;
    side.fastening.blocked = true;
  }

  void Add(FaceLoad load) {
    const bool alongX = load.face == WFaceIndex::South;
    if (variant_.Turns(alongX)) {
      std::swap(load.atStart, load.atEnd);
      const float whole = alongX ? Length : Width;
      load.start = whole - std::exchange(load.end, whole - load.start);
    }
    load.face = variant_.GetFace(load.face);  // pressure on the opposite face pushes the other way
    load.start = Inches(load.start), load.end = Inches(load.end);
    for (float* intensity : {&load.atStart, &load.atEnd})
      *intensity = ToInternalForcePerLength(*intensity * variant_.load, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(structure_, load);
  }

  void AddCladdingWind() {
    const float pressure = Psf(plan_.cladding);
    for (const WShearLine& line : structure_.lines)
      for (int level = 1; level <= plan_.levels; ++level)
        AddLineForce(structure_, WLoadType::WindCladding, line.GetOrientation(), line.GetConstant(), pressure, level);
  }

  const Plan& plan_;
  const Variant& variant_;
  WStructure structure_;
};

Designed Design(const Plan& plan, const Variant& variant = {}, RunExtent extent = RunExtent::Design) {
  return Builder(plan, variant).Design(extent);
}

// Returns which failures occur on which level.
std::set<std::pair<int, int>> ListFailures(const BuildingDesignResults& results) {
  std::set<std::pair<int, int>> failures;
  for (const RunFinding& finding : results.findings)
    if (finding.severity == RunFinding::Severity::Failure)
      failures.emplace(static_cast<int>(finding.code), finding.level);
  return failures;
}

// Expects the segments of each wall to have the same forces, and the same checks to pass or fail.
void ExpectAlike(const Plan& plan, const Designed& one, const Designed& other, const Variant& variant) {
  for (size_t wall = 0; wall < plan.walls.size(); ++wall) {
    const bool turned = variant.Turns(plan.walls[wall].alongX);
    const auto &here = one.GetWall(wall).segments, &there = other.GetWall(wall).segments;
    ASSERT_EQ(here.size(), there.size());
    for (WDiaphragmMode diaphragm : Diaphragms)
      for (DesignRow row : DesignRows)
        for (size_t i = 0; i < here.size(); ++i) {
          const SegmentCase& a = here[i].cases(row, diaphragm);
          const SegmentCase& b =
              there[turned ? here.size() - 1 - i : i].cases(turned ? GetOpposite(row) : row, diaphragm);
          EXPECT_NEAR(a.designShear, b.designShear, 0.01f * std::abs(a.designShear) + 0.001f)
              << "wall " << wall << " piece " << i << " row " << static_cast<int>(row)
              << (diaphragm == WDiaphragmMode::Rigid ? " rigid" : " flexible");
          EXPECT_NEAR(a.deflection[0].total, b.deflection[0].total, 0.02f * a.deflection[0].total + 1e-3f)
              << "wall " << wall << " piece " << i << " row " << static_cast<int>(row);
        }
  }
  EXPECT_EQ(ListFailures(one.results), ListFailures(other.results));
}

class RandomBuildings : public testing::TestWithParam<REGION> {
 protected:
  RandomPlans plans_;

 private:
  Country country_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Countries, RandomBuildings, testing::Values(REGION::USA, REGION::Canada));

TEST_P(RandomBuildings, MirroredOrWithReorderedWallsHaveTheSameDesign) {
  for (int round = 0; round < 4; ++round) {
    SCOPED_TRACE(round);
    const Plan plan = plans_.Draw();
    const Designed drawn = Design(plan);
    for (const Variant& variant : {Variant{.mirrorX = true}, Variant{.mirrorY = true}, Variant{.swapped = true},
                                   Variant{.order = plans_.Shuffle(plan.walls.size())}})
      ExpectAlike(plan, drawn, Design(plan, variant), variant);
  }
}

// True if there is a failure other than an irregularity. Irregularities compare storeys and sides, so
// less strength may make a building regular.
bool FailsForItself(const BuildingDesignResults& results) {
  return std::ranges::any_of(results.findings, [](const RunFinding& finding) {
    return finding.severity == RunFinding::Severity::Failure && finding.code != FindingCode::IrregularityForbidden;
  });
}

TEST_P(RandomBuildings, ThatFailAlsoFailWithMoreLoadOrAWeakerWall) {
  int passed = 0, failed = 0;
  for (int round = 0; round < 5; ++round) {
    SCOPED_TRACE(round);
    const Plan plan = plans_.Draw();
    bool fails = false;
    for (float load : {0.05f, 0.2f, 0.5f, 1.0f}) {
      const bool now = FailsForItself(Design(plan, {.load = load}).results);
      EXPECT_TRUE(now || !fails) << load;
      ++(now ? failed : passed);
      if (now && !fails) {
        const int weaker = plans_.Pick(0, static_cast<int>(plan.walls.size()) - 1);
        EXPECT_TRUE(FailsForItself(Design(plan, {.load = load, .weaker = weaker}).results)) << load << " " << weaker;
      }
      fails = now;
    }
  }
  if (getenv("SUITE_SEED")) return;
  EXPECT_GT(passed, 0);
  EXPECT_GT(failed, 0);
}

// The design may try several constructions for a wall. The results must be those of the final construction.
TEST_P(RandomBuildings, HaveVerdictsForTheFinalConstruction) {
  int failed = 0, passed = 0;
  for (int round = 0; round < 6; ++round) {
    SCOPED_TRACE(round);
    Plan plan = plans_.Draw();
    for (PlannedWall& wall : plan.walls) wall.open = wall.plain = plans_.Pick(0, 3) > 0;
    // A wall of one foot resists no shear.
    const float end = static_cast<float>(plans_.Pick(1, 2)) * 12;
    plan.walls.push_back(
        {.alongX = false, .place = 240, .start = 0, .end = end, .face = WFaceIndex::East, .open = true, .plain = true});
    plan.cladding = static_cast<float>(plans_.Pick(10, 60));
    const Designed drawn = Design(plan, {.load = 0.25f * static_cast<float>(plans_.Pick(1, 8))});
    DesignInput input;
    input.defaultHolddown = MakeElasticHolddown();
    WProgress progress;
    LateralRun run(*drawn.results.structure, input, progress);
    const auto structure = run.results.structure;
    run.results = drawn.results;
    run.results.structure = structure;
    run.loads = drawn.results.loads;
    for (int wall = 0; wall < structure->walls.GetSize(); ++wall)
      for (WDiaphragmMode diaphragm : Diaphragms)
        for (DesignRow row : DesignRows) {
          const WallDesign& design = run.results.walls[wall].designs(row, diaphragm);
          if (!design.made || design.parts == DesignParts::None) continue;
          WallCheck check(run, wall, row, diaphragm, design.parts);
          const WallCheck::Verdict& again = check.Check(design.construction);
          EXPECT_EQ(again.outOfPlane, design.outOfPlane) << wall;
          EXPECT_EQ(again.withdrawal, design.withdrawal) << wall;
          EXPECT_FLOAT_EQ(again.cladding.capacity, design.cladding.capacity) << wall;
          EXPECT_EQ(again.shear, design.shear) << wall << " " << again.ratio << " " << design.ratio;
          ++(design.HasFailed() ? failed : passed);
        }
  }
  if (getenv("SUITE_SEED")) return;
  EXPECT_GT(passed, 0);
  EXPECT_GT(failed, 0);
}

// Returns the torsional forces of a level and those above, in pounds. In Canada earthquakes rotate flexible diaphragms
// too, but this reduces the force of no line.
double GetTorsion(const BuildingDesignResults& results, int level, const ForceCase& which) {
  double sum = 0;
  for (size_t at = static_cast<size_t>(level) - 1; at < results.storeys.size(); ++at)
    if (const LevelAnalysis* analysis = results.storeys[at].FindAnalysis(which))
      for (const LevelAnalysis::Line& line : analysis->lines) sum += std::abs(line.torsional[0]);
  return FromInternalForce(static_cast<float>(sum), Imperial, Scale::Pound);
}

bool FailsInShear(const WallResults& wall) {
  return std::ranges::any_of(wall.designs,
                             [](const WallDesign& design) { return design.shear == CheckStatus::Failed; });
}

TEST_P(RandomBuildings, HaveNoWallThatFailsWhereCloserNailsSuffice) {
  int failed = 0;
  for (int round = 0; round < 8; ++round) {
    SCOPED_TRACE(round);
    Plan plan = plans_.Draw();
    for (PlannedWall& wall : plan.walls) wall.open = plans_.Pick(0, 1) == 1;
    const float load = 0.25f * static_cast<float>(plans_.Pick(1, 12));
    const Designed drawn = Design(plan, {.load = load});
    for (size_t wall = 0; wall < plan.walls.size(); ++wall) {
      if (!plan.walls[wall].open || !FailsInShear(drawn.GetWall(wall))) continue;
      ++failed;
      const SheathingSide& side = drawn.GetWall(wall).designs.begin()->construction.sides[0];
      for (float spacing : GetEdgeSpacingCandidates(side)) {
        if (spacing > side.fastening.edgeSpacing - 1) continue;  // wider spacings would shift force to other walls
        const Designed tried = Design(plan, {.load = load, .nailed = static_cast<int>(wall), .nailSpacing = spacing});
        EXPECT_TRUE(FailsInShear(tried.GetWall(wall))) << "wall " << wall << " passes with nails at " << spacing;
      }
    }
  }
  if (!getenv("SUITE_SEED")) EXPECT_GT(failed, 0);
}

// The sum is checked for each case, direction and level separately.
TEST_P(RandomBuildings, HaveLineForcesThatAddUpToTheLoad) {
  const LayoutDesignSettings settings;
  for (int round = 0; round < 8; ++round) {
    const Plan plan = plans_.Draw();
    const BuildingDesignResults results = Design(plan, {}, RunExtent::Forces).results;
    for (int level = 1; level <= plan.levels; ++level)
      for (int direction : {0, 1})
        for (const LateralLoadCase& which : results.loads.cases[direction]) {
          const bool seismic = which.GetGroup() == WForceGroup::Seismic;
          double applied = 0, sum = 0;
          for (const FaceLoad& load : plan.loads)
            if (load.level >= level && load.face == GetFaces(direction)[1] &&
                (load.type == WLoadType::Seismic ? seismic : !seismic && load.side == which.side))
              applied += (load.end - load.start) / 12 * (load.atStart + load.atEnd) / 2;
          applied *= seismic ? settings.seismicLoadFactor : settings.windLoadFactor;
          for (size_t line = 0; line < results.lines.size(); ++line)
            if (GetDirection(results.structure->lines[line].GetOrientation()) == direction)
              sum += GetCaseForce(results.loads.lines[line].forces, level, which, WLoadStage::Accumulated);
          sum = FromInternalForce(static_cast<float>(sum), Imperial, Scale::Pound);
          EXPECT_NEAR(sum, applied + GetTorsion(results, level, which), 0.001 * applied + 0.1)
              << round << " level " << level << " direction " << direction;
        }
  }
}

// With the walls as drawn, the forces of lines are proportional to the load. Torsion reduces the forces of
// some lines by as much as it adds to others.
TEST_P(RandomBuildings, HaveLineForcesProportionalToTheLoadAndBalancedTorsion) {
  size_t balanced = 0;
  for (int round = 0; round < 8; ++round) {
    SCOPED_TRACE(round);
    const Plan plan = plans_.Draw();
    const BuildingDesignResults one = Design(plan, {}, RunExtent::Forces).results,
                                two = Design(plan, {.load = 2}, RunExtent::Forces).results;
    for (size_t line = 0; line < one.lines.size(); ++line)
      for (size_t level = 0; level < one.lines[line].levels.size(); ++level)
        for (WDiaphragmMode diaphragm : Diaphragms)
          for (DesignRow row : DesignRows) {
            const float force = one.lines[line].levels[level].force(row, diaphragm);
            EXPECT_NEAR(two.lines[line].levels[level].force(row, diaphragm), 2 * force, 1e-3f * std::abs(force) + 0.1f)
                << "line " << line << " level " << level + 1 << " row " << static_cast<int>(row);
          }
    for (const StoreyResults& storey : one.storeys)
      for (const LevelAnalysis& analysis : storey.levelAnalyses) {
        if (analysis.force.diaphragm != WDiaphragmMode::Rigid) continue;
        for (size_t sense : {0u, 1u}) {
          std::array<double, 2> sums{}, largest{};
          for (const LevelAnalysis::Line& each : analysis.lines) {
            const int direction = GetDirection(one.structure->lines[static_cast<size_t>(each.line)].GetOrientation());
            sums[static_cast<size_t>(direction)] += each.torsional[sense];
            largest[static_cast<size_t>(direction)] += std::abs(each.torsional[sense]);
          }
          for (size_t direction : {0u, 1u}) EXPECT_NEAR(sums[direction], 0, 1e-3 * largest[direction] + 0.01);
          balanced += largest[0] > 1 ? 1 : 0;
        }
      }
  }
  EXPECT_GT(balanced, 0u);
}

// Tests that the search for wall forces converges. Stiff walls pass their force to others as soon as their hold-downs
// elongate. This lowers the tension in the hold-downs, so the walls would get their force back.
TEST_P(RandomBuildings, HaveForcesThatConverge) {
  for (int round = 0; round < 12; ++round) {
    const Plan plan = plans_.Draw();
    for (float slack : {0.0f, 3.0f}) {
      const BuildingDesignResults results = Design(plan, {.load = 0.3f, .slack = slack}).results;
      EXPECT_FALSE(HasFinding(results.findings, FindingCode::NotConverged)) << round << " slack " << slack;
    }
  }
}

// The forces of these buildings' walls used to oscillate or creep wherever a wall began to pull at its hold-downs.
TEST(LooseHolddowns, DoNotKeepForcesFromConverging) {
  const struct {
    REGION country;
    unsigned seed;
    float slack, load;
  } cases[] = {{REGION::USA, 98, 3, 1}, {REGION::Canada, 92, 0.5f, 0.3f}, {REGION::Canada, 92, 3, 1}};
  for (const auto& each : cases) {
    const Country country(each.country);
    const BuildingDesignResults results =
        Design(RandomPlans(each.seed).Draw(), {.load = each.load, .slack = each.slack}).results;
    EXPECT_FALSE(HasFinding(results.findings, FindingCode::NotConverged)) << each.seed;
  }
}
}  // namespace
