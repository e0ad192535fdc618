// Rules that apply to the generated loads of every building, checked with random buildings of one to three blocks.
// Other buildings: SUITE_SEED=2 test_building --gtest_filter='*RandomLoads*'
#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <random>

#include "building/generation/GenerateLoads.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/StructureArchiving.h"
#include "building/structure/UpdateShearLines.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr float PlanSize = 1200;  // inches; everything is drawn within this size

struct PlannedBlock {
  std::array<float, 2> low{}, high{};  // corners, in inches
  bool ridgeAlongX = true;
  WRoofDefaults roof = {};
  int levels = 1;
};
struct Plan {
  std::vector<PlannedBlock> blocks;
  StoreyDefaults storey;
  int exposure = 1, openings = 0;
  float wind = 1, earthquake = 0.3f;
  bool lowRise = false;
  bool forLoadsAlone = false;  // true: with uplift on roofs, and in the US by codes before ASCE 7
  bool hipZones = false;       // true: hips have wind zones of their own
};

class RandomPlans {
 public:
  Plan Draw() {
    Plan plan;
    plan.storey = {Inches(Pick(90, 120)), Inches(Pick(8, 14)), Inches(Pick(0, 14))};
    const float length = 12 * Pick(24, 50), width = 12 * Pick(16, 40);
    plan.blocks.push_back({{0, 0}, {length, width}});
    if (Pick(0, 1) == 1) {  // a wing on the east side
      const float from = 12 * Pick(0, 6), wing = 12 * Pick(10, 24);
      plan.blocks.push_back({{length, from}, {length + wing, width - 12 * Pick(0, 3)}});
    }
    if (Pick(0, 2) == 0)  // a wing on the north side
      plan.blocks.push_back({{12 * Pick(0, 6), width}, {length - 12 * Pick(1, 6), width + 12 * Pick(10, 24)}});
    for (PlannedBlock& block : plan.blocks) {
      block.ridgeAlongX = Pick(0, 1) == 1;
      block.roof = {static_cast<WRoofStyle>(Pick(0, 2)), Pick(5, 50), Inches(12 * Pick(0, 2))};
      block.levels = static_cast<int>(Pick(1, 3));
    }
    plan.exposure = static_cast<int>(Pick(0, 1)) + (IsUSA() ? 1 : 0);
    plan.openings = static_cast<int>(Pick(0, 2));
    plan.wind = Pick(90, 150) / 100;
    plan.earthquake = Pick(20, 90) / 100;
    plan.lowRise = Pick(0, 1) == 1;
    plan.forLoadsAlone = Pick(0, 2) == 0;
    plan.hipZones = Pick(0, 1) == 1;
    return plan;
  }

  static float Inches(float length) { return ToInternalLength(length, Imperial, Scale::Inch); }

 private:
  float Pick(int from, int to) { return static_cast<float>(std::uniform_int_distribution(from, to)(random_)); }

  static unsigned GetSeed() {
    const char* seed = getenv("SUITE_SEED");
    return seed ? static_cast<unsigned>(atoi(seed)) : 3;
  }
  std::mt19937 random_{GetSeed()};
};

// The position of a plan: turned left by 90 degrees, then mirrored, which swaps east and west.
struct View {
  bool turned = false, mirrored = false;

  std::array<float, 2> Map(std::array<float, 2> point) const {
    if (turned) point = {PlanSize - point[1], point[0]};
    if (mirrored) point[0] = PlanSize - point[0];
    return point;
  }
  int MapFace(int face) const {
    if (turned) face = (face + 3) % 4;
    return mirrored && face % 2 == 1 ? 4 - face : face;
  }
};

LoadGenerationResult Generate(WStructure structure, const Plan& plan, bool claddingAlone = false) {
  GenerationInput input;
  input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, !claddingAlone);
  if (claddingAlone) {
    input.preferences.kinds = {};
    input.preferences.SelectKind(WLoadType::WindCladding, true);
  }
  input.preferences.worstSlopes = true;
  input.preferences.hipEndsModelled = plan.hipZones;
  input.preferences.levels = {1, 7};
  input.settings.design.windMethod = IsUSA()        ? plan.lowRise ? WWindMethod::AsceLowRise : WWindMethod::AsceGeneral
                                     : plan.lowRise ? WWindMethod::LowRise
                                                    : WWindMethod::General;
  input.features.upliftByBlock = plan.forLoadsAlone;
  if (plan.forLoadsAlone && IsUSA()) {
    const LateralCode code = plan.lowRise ? LateralCode::BOCA : LateralCode::UBC;
    input.settings.design.SetCode(code);
    structure.site.designCode = input.settings.design.designCode = code;
    input.settings.design.windMethod = WWindMethod::General;
    structure.site.wind.openings = 0;  // enclosed: both codes have this class
    structure.generation.enclosureClassified = true;
    input.answers[RunQuestion::Enclosure] = RunAnswer::No;
  }
  WProgress progress;
  return GenerateLoads(structure, input, progress);
}

WStructure Build(const Plan& plan, const View& view) {
  WStructure structure;
  ResetStoreys(structure, plan.storey);
  for (const PlannedBlock& planned : plan.blocks) {
    const auto a = view.Map(planned.low), b = view.Map(planned.high);
    const auto at = [](float x, float y) { return WPoint(RandomPlans::Inches(x), RandomPlans::Inches(y)); };
    WBlock* block = structure.blocks.AddNewBlock(at(std::min(a[0], b[0]), std::min(a[1], b[1])),
                                                 at(std::max(a[0], b[0]), std::max(a[1], b[1])), structure.storeys, 1,
                                                 planned.roof);
    EXPECT_NE(block, nullptr);
    if (block && planned.roof.style != WRoofStyle::Flat)
      block->SetRidge(planned.ridgeAlongX != view.turned ? WRidge::AlongX : WRidge::AlongY);
  }
  for (int i = 0; i < structure.blocks.GetSize(); ++i)
    SetLevelCount(structure, i, plan.blocks[static_cast<size_t>(i)].levels, plan.storey);
  for (int level = 1; level <= structure.GetLevelCount(); ++level) SetUpLevel(structure, level, {});
  for (WShearWall* wall : structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::SoftwoodPlywood;
  UpdateShearLines(structure, {});
  WWindData& wind = structure.site.wind;
  wind.exposure = plan.exposure;
  wind.openings = plan.openings;
  wind.pressure = 0.5f * plan.wind;
  wind.speed = ToInternalLength(115 * plan.wind, Imperial, Scale::Mile) / 3600;
  WSeismicData& seismic = structure.site.seismic;
  const float S = plan.earthquake;
  seismic.acceleration = {S, 0.6f * S, 0.4f * S, 0.15f * S, 0.05f * S};
  if (IsUSA())
    seismic.R = {6.5f, 6.5f};
  else
    seismic.R = {3, 3}, seismic.overstrength = {1.7f, 1.7f};
  return structure;
}

// The loads of one kind on a face: force and moment about the corner of the drawing, for each case.
struct Cases {
  std::vector<double> forces, moments;
};
using LoadPlace = std::tuple<WLoadType, int, int, WWindSide>;  // the numbers: face and level

std::map<LoadPlace, Cases> SumUp(const WStructure& structure, const View& view) {
  std::map<LoadPlace, std::map<std::tuple<WLateralCase, WLoadPattern, int>, std::array<double, 2>>> sums;
  for (const WLoad* load : structure.loads) {
    const int face = static_cast<int>(load->GetFace());
    if (face < 0) continue;
    const double start = load->GetStart(), length = load->GetEnd() - start, a = load->GetMagnitude(WLoadEnd::Start),
                 b = load->GetMagnitude(WLoadEnd::End);
    const double width = load->GetDistribution() == WDistribution::Area ? load->GetTributaryWidth() : 1;
    // A load on cladding has two pressures: for the interior zone at its start, and for the end zone at its end.
    const bool cladding = load->GetLoadType() == WLoadType::WindCladding;
    const double force = cladding ? a : (a + b) / 2 * length * width;
    double moment = cladding ? b : force * start + length * length * width * (a + 2 * b) / 6;
    // In some views the face runs in the opposite direction. Its moment is then converted, so that it is
    // about the corner of the original drawing.
    if (!cladding && face % 2 == 0 && view.mirrored != view.turned)
      moment = RandomPlans::Inches(PlanSize) * force - moment;
    int drawn = 0;
    while (view.MapFace(drawn) != face) ++drawn;
    if (load->GetLoadType() != WLoadType::WindShear && !cladding) drawn %= 2;  // others: opposite faces count as one
    // There is one uplift load for wind from each end of the eave. Mirroring the plan swaps these two loads.
    const bool lifts = load->GetLoadType() == WLoadType::WindUplift;
    const WWindSide side = lifts ? WWindSide::Side0 : load->GetWindSide();
    auto& sum = sums[{load->GetLoadType(), drawn, load->GetLevel(), side}]
                    [{load->GetCaseSlot(), load->GetPattern(), lifts ? static_cast<int>(load->GetWindSide()) : 0}];
    sum[0] += force;
    sum[1] += moment;
  }
  std::map<LoadPlace, Cases> all;
  for (const auto& [place, cases] : sums) {
    for (const auto& [which, sum] : cases) {
      all[place].forces.push_back(sum[0]);
      all[place].moments.push_back(sum[1]);
    }
    std::ranges::sort(all[place].forces);
    std::ranges::sort(all[place].moments);
  }
  return all;
}

void ExpectAlike(const std::map<LoadPlace, Cases>& one, const std::map<LoadPlace, Cases>& other) {
  ASSERT_EQ(one.size(), other.size());
  for (const auto& [place, here] : one) {
    const auto found = other.find(place);
    ASSERT_NE(found, other.end());
    const Cases& there = found->second;
    const auto describe = [&] {
      const auto [type, face, level, side] = place;
      return testing::Message() << "type " << static_cast<int>(type) << " face " << face << " level " << level
                                << " side " << static_cast<int>(side);
    };
    ASSERT_EQ(here.forces.size(), there.forces.size()) << describe();
    for (const auto values : {&Cases::forces, &Cases::moments}) {
      const std::vector<double>&first = here.*values, &second = there.*values;
      const double largest = std::max(std::abs(first.front()), std::abs(first.back()));
      for (size_t i = 0; i < first.size(); ++i) ASSERT_NEAR(first[i], second[i], 0.001 * largest + 0.01) << describe();
    }
  }
}

class RandomLoads : public testing::TestWithParam<REGION> {
 protected:
  RegionScope region_{GetParam()};
  RandomPlans plans_;
};
INSTANTIATE_TEST_SUITE_P(Countries, RandomLoads, testing::Values(REGION::USA, REGION::Canada));

TEST_P(RandomLoads, AreEqualForMirroredBuildingsAndWhenGeneratedTwice) {
  for (int round = 0; round < 10; ++round) {
    SCOPED_TRACE(round);
    const Plan plan = plans_.Draw();
    const LoadGenerationResult made = Generate(Build(plan, {}), plan);
    ASSERT_EQ(made.outcome, LateralOutcome::Done);
    const auto loads = SumUp(*made.structure, {});
    EXPECT_FALSE(loads.empty());
    ExpectAlike(loads, SumUp(*Generate(*made.structure, plan).structure, {}));
    for (const View view : {View{.turned = true}, View{.mirrored = true}, View{true, true}}) {
      SCOPED_TRACE(testing::Message() << "turned " << view.turned << " mirrored " << view.mirrored);
      ExpectAlike(loads, SumUp(*Generate(Build(plan, view), plan).structure, view));
    }
  }
}

// Returns the roof slopes that were used to calculate the wind on the building.
std::vector<float> GetSlopes(const LoadGenerationResult& made) {
  std::vector<float> slopes;
  for (const WindPressureSteps& steps : made.windSteps)
    if (made.structure->loads[steps.load]->GetLoadType() == WLoadType::WindShear) slopes.push_back(steps.roofSlope);
  std::ranges::sort(slopes);
  return slopes;
}

// Only loads on components are generated again. All other loads must stay, also one that the user has changed.
TEST_P(RandomLoads, AreKeptWhenOtherLoadsOfASavedBuildingAreGenerated) {
  for (int round = 0; round < 10; ++round) {
    SCOPED_TRACE(round);
    const Plan plan = plans_.Draw();
    WStructure house = Build(plan, {});
    for (WBlock* block : house.blocks) {
      if (block->IsFlatRoof()) continue;
      const Side side = block->GetFirstPlane();
      block->panels[side].slope += 12;  // steeper than the slope on the other side of the ridge
      block->PlaceRidgeBySlopes(side);
      block->BuildRoofPanels();
    }
    const LoadGenerationResult made = Generate(house, plan);
    WStructure saved = *made.structure, read;
    const auto isForce = [](const WLoad& load) { return load.GetLoadType() == WLoadType::WindShear; };
    if (WLoad* changed = saved.loads.FindMatch(isForce)) changed->SetMagnitudes(123);
    StructureArchiving archiving;
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    archiving.LendTo(out);
    saved.Serialize(out);
    CArchive in{std::span<const uint8_t>(bytes)};
    archiving.LendTo(in);
    read.Serialize(in);
    for (WBuildingSite* site : {&read.site, &read.generation.site}) {
      site->wind.method = saved.site.wind.method;
      site->designCode = saved.site.designCode;
    }
    UpdateShearLines(read, {});
    const LoadGenerationResult later = Generate(read, plan, /*claddingAlone=*/true);
    ExpectAlike(SumUp(saved, {}), SumUp(*later.structure, {}));
    EXPECT_EQ(GetSlopes(made), GetSlopes(later));
  }
}

// The seismic loads on all faces of a level add up to the seismic force of this level.
TEST_P(RandomLoads, AddUpToTheForceOfALevel) {
  for (int round = 0; round < 10; ++round) {
    SCOPED_TRACE(round);
    const Plan plan = plans_.Draw();
    const LoadGenerationResult made = Generate(Build(plan, {}), plan);
    for (size_t storey = 0; storey < made.seismic.storeys.size(); ++storey)
      for (const size_t direction : {0, 1}) {
        double sum = 0;
        for (const WLoad* load : made.structure->loads)
          if (load->GetLoadType() == WLoadType::Seismic && load->GetLevel() == static_cast<int>(storey) + 1 &&
              static_cast<size_t>(load->GetFace()) % 2 == direction)
            sum += load->GetTotal();
        const double force = made.seismic.storeys[storey].directions[direction].force;
        EXPECT_NEAR(sum, force, 0.001 * force) << "level " << storey + 1;
      }
  }
}
}  // namespace
