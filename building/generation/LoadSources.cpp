#include "building/generation/LoadSources.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <initializer_list>

#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "common/edition/LayoutFeatures.h"
#include "common/loads/WeightDirections.h"
#include "common/units/Tolerances.h"

namespace {

struct Now {
  const WStructure& structure;
  const LayoutParts& settings;
  const WLoadGenerationPreferences& chosen;

  // Returns the entered weight of a kind of surface; 0 if the user chose to leave this weight out.
  float GetWeight(GravityKind kind) const {
    return chosen.IsGravityKindSelected(kind) ? chosen.GetGravityIntensity(kind) : 0;
  }
};

class Kinds {
 public:
  constexpr Kinds(std::initializer_list<WLoadType> kinds) {
    for (const WLoadType kind : kinds) bits_ |= 1U << static_cast<unsigned>(kind);
  }
  constexpr bool Contain(size_t kind) const { return (bits_ >> kind & 1) != 0; }

 private:
  unsigned bits_ = 0;
};

// --- functions that return an input of load generation as one number ---

uint32_t Mix(uint32_t hash, float value, float steps) {
  const auto number = static_cast<uint32_t>(std::llround(static_cast<double>(value) * steps));
  for (int byte = 0; byte < 4; ++byte) hash = (hash ^ (number >> (8 * byte) & 255)) * 16777619;
  return hash;
}
constexpr uint32_t Empty = 2166136261;
constexpr float StepsOfPlaces = 16, StepsOfLoads = 4096;

// Returns a checksum of the storey drifts that the user entered: seismic loads depend on them if P-delta effects count.
// Only the program that generates loads without a design lets the user enter drifts.
float GetSway(const Now& now) {
  if (!now.settings.design.pDelta) return 0;
  uint32_t hash = Mix(Empty, static_cast<float>(now.structure.program7Value), 1);
  for (const WStorey& storey : now.structure.storeys)
    for (const size_t direction : {0u, 1u})
      if (storey.directionSwitch.at(direction)) hash = Mix(hash, storey.directionValue.at(direction), StepsOfLoads);
  constexpr uint32_t exact = 0xFFFFFF;  // a float holds integers up to this exactly
  return static_cast<float>(hash & exact);
}

float GetSnow(const Now& now) {
  const bool counts = CountsSnow(now.structure.site, now.settings.design);
  return GetSeismicSnow(
      {now.chosen, counts ? GetSeismicSnowShare(now.structure.site, now.settings) : 0, now.settings.design.designCode});
}

bool HasHipZones(const Now& now) {
  return now.chosen.hipEndsModelled && now.settings.design.windMethod == WWindMethod::AsceLowRise &&
         now.structure.blocks.HasHipRoof();
}

// Returns a code for the settings that decide whether the low-rise wind method admits a building.
float GetMeasure(const Now& now) {
  const LayoutDesignSettings& design = now.settings.design;
  return static_cast<float>(static_cast<int>(design.heightForWind) + 4 * design.wholeBuildingRatio +
                            8 * static_cast<int>(design.windMethod));
}
bool IsTooHigh(const Now& now) {
  return HasFailure(CheckWindProcedure(now.structure, now.settings.design, GetLayoutFeatures().severalBlocks));
}

// Returns the plan area of the blocks whose upper floors stand over open ground. The user has marked these blocks.
float GetFloorsOverOpenGround(const Now& now) {
  float area = 0;
  for (const WBlock* block : now.structure.blocks)
    if (block->coversOpenGround && block->GetTopStoreyIndex() > 1) area += block->GetPlanArea();
  return area;
}

float GetDynamicWind(const Now& now) {
  const LayoutDesignSettings& design = now.settings.design;
  return design.dynamicWind ? 1.0f + 2.0f * design.wholeBuilding[0] + 4.0f * design.wholeBuilding[1] : 0;
}

// --- the values that generated loads depend on ---

struct Source {
  Kinds kinds;
  float (*get)(const Now&);
  bool isRule = false;                    // true: the value comes from the design settings
  bool (*matters)(const Now&) = nullptr;  // if set: whether a change of the value changes the loads
};

constexpr auto Seismic = WLoadType::Seismic, Dead = WLoadType::Dead, Wind = WLoadType::WindShear,
               Uplift = WLoadType::WindUplift, Cladding = WLoadType::WindCladding;

// Rows of `Sources` that other functions read.
enum : size_t { ExteriorWalls = 1, InteriorWalls = 2, OwnWeight = 9, EnteredWeight = 10 };

// Files store one value for each row, in this order: add new rows at the end. If an older file has no value for a row,
// this value counts as unchanged since the loads were generated.
constexpr Source Sources[] = {
    {{Seismic}, [](const Now& now) { return now.GetWeight(GravityKind::Floor); }},
    {{Seismic, Dead}, [](const Now& now) { return now.GetWeight(GravityKind::ExteriorWall); }},
    {{Seismic, Dead}, [](const Now& now) { return now.GetWeight(GravityKind::InteriorWall); }},
    {{Seismic}, [](const Now& now) { return now.GetWeight(GravityKind::Ceiling); }},
    {{Seismic}, [](const Now& now) { return now.GetWeight(GravityKind::Roof); }},
    {{Seismic}, GetSnow},
    {{Seismic}, [](const Now& now) { return now.settings.design.pDelta ? now.GetWeight(GravityKind::Live) : 0; }},
    {{Seismic}, [](const Now& now) { return now.chosen.simpleRoofLoads ? 1.0f : 0; }},
    {{Seismic}, GetSway},
    {{Dead}, [](const Now& now) { return now.chosen.wallSelfWeightOnWalls ? 1.0f : 0; }},
    {{Dead}, [](const Now& now) { return now.chosen.wallLineDeadLoads ? 1.0f : 0; }},
    {{Wind, Uplift},
     [](const Now& now) { return now.chosen.excludesCoveredRoofs && now.structure.blocks.GetSize() > 1 ? 1.0f : 0; }},
    {{Wind}, [](const Now& now) { return HasHipZones(now) ? 1.0f : 0; }},
    {{Cladding}, [](const Now& now) { return GetLayoutFeatures().seventhLoadKind ? now.chosen.wallWindLength : 0; }},
    {{Wind}, GetMeasure, true, IsTooHigh},
    {{Wind}, GetDynamicWind, true},
    {{Seismic}, [](const Now& now) { return now.settings.design.logLogSpectrum ? 1.0f : 0; }, true},
    {{Seismic}, [](const Now& now) { return now.settings.design.pDelta ? 1.0f : 0; }, true},
    {{Seismic}, GetFloorsOverOpenGround},
};

// True if both values are equal but for rounding: a form shows rounded values, and the user may enter these again.
bool IsSame(float one, float other) {
  constexpr float rounding = 1e-4f;
  return one == other || RelativeEqual(one, other, rounding);
}

// True if the building has generated loads of this kind. For dead loads, generated loads of any kind are enough: each
// run makes dead loads, though it may find that there are none.
bool HasLoadsOf(const WStructure& structure, size_t kind) {
  return HasGenerated(structure, static_cast<WLoadType>(kind)) ||
         (kind == static_cast<size_t>(Dead) && std::ranges::any_of(structure.loads, [](const WLoad* load) {
            return load->GetOrigin() == WLoadOrigin::Generated;
          }));
}

}  // namespace

void RecordLoadSources(WStructure& structure, WLoadType kind, const LayoutParts& settings,
                       const WLoadGenerationPreferences& chosen) {
  LastGeneration& last = structure.generation;
  const auto index = static_cast<size_t>(kind);
  last.ofOlderRules[index] = last.ofOtherChoice[index] = false;
  last.sources[index].clear();
  for (const Source& source : Sources)
    last.sources[index].push_back(source.kinds.Contain(index) ? source.get({structure, settings, chosen}) : 0);
  if (kind == Seismic) last.masses = GetMassSum(structure);
}

void CompareLoadSources(WStructure& structure, const LayoutParts& settings, const WLoadGenerationPreferences& chosen) {
  LastGeneration& last = structure.generation;
  const Now now{structure, settings, chosen};
  for (size_t kind = 0; kind < last.sources.size(); ++kind) {
    std::vector<float>& made = last.sources[kind];
    if (!HasLoadsOf(structure, kind) || (made.empty() && last.ofOlderRules[kind])) continue;
    if (made.empty() && kind == static_cast<size_t>(Seismic)) last.masses = GetMassSum(structure);
    bool others = false, otherRule = false;
    for (size_t i = 0; i < std::size(Sources); ++i) {
      const Source& source = Sources[i];
      const float value = source.kinds.Contain(kind) ? source.get(now) : 0;
      if (i == made.size()) made.push_back(value);
      if (!IsSame(made[i], value) && (!source.matters || source.matters(now)))
        (source.isRule ? otherRule : others) = true;
    }
    if (kind == static_cast<size_t>(Seismic)) others |= last.masses != GetMassSum(structure);
    last.ofOlderRules[kind] = others;
    last.ofOtherChoice[kind] = otherRule;
  }
}

WLoadGenerationPreferences GetWallChoice(const WStructure& structure, WLoadType kind,
                                         const WLoadGenerationPreferences& chosen) {
  const std::vector<float>& made = structure.generation.sources[static_cast<size_t>(kind)];
  WLoadGenerationPreferences then = chosen;
  if (made.size() <= EnteredWeight) return then;
  const auto weigh = [&](GravityKind wall, float weight) {
    const auto index = static_cast<size_t>(wall);
    then.gravityKinds[index] = weight > 0 || (then.gravityKinds[index] && then.gravityIntensities[index] <= 0);
    then.gravityIntensities[index] = weight;
  };
  weigh(GravityKind::ExteriorWall, made[ExteriorWalls]);
  weigh(GravityKind::InteriorWall, made[InteriorWalls]);
  if (kind != Dead) return then;
  then.wallSelfWeightOnWalls = made[OwnWeight] > 0;
  then.wallLineDeadLoads = made[EnteredWeight] > 0;
  return then;
}

int GetMassSum(const WStructure& structure) {
  uint32_t sum = 0;  // a sum, since the order of the loads doesn't matter
  for (const WLoad* load : structure.loads) {
    if (load->GetLoadType() != WLoadType::BuildingMass) continue;
    uint32_t hash = Mix(Empty, static_cast<float>(load->GetLevel()), 1);
    hash = Mix(hash, static_cast<float>(load->GetLineOrientation()), 1);
    hash = Mix(hash, CountsBothWays(*load), 1);
    for (const float place : {load->GetConstant(), load->GetStart(), load->GetEnd()})
      hash = Mix(hash, place, StepsOfPlaces);
    for (const float weight : {load->GetMagnitude(WLoadEnd::Start), load->GetTotal()})
      hash = Mix(hash, weight, StepsOfLoads);
    sum += hash;
  }
  return static_cast<int>(sum);
}

void FollowMasses(WStructure& structure, int before) {
  int& made = structure.generation.masses;
  made = static_cast<int>(static_cast<uint32_t>(made) + static_cast<uint32_t>(GetMassSum(structure)) -
                          static_cast<uint32_t>(before));
}
