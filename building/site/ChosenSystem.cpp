#include "building/site/ChosenSystem.h"

#include <algorithm>

#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"

namespace {

bool IsUbc(const WSeismicData& data) {
  return data.standard == LoadStandard::UBC;
}

LateralCode GetCode(const WSeismicData& data) {
  return IsUbc(data) ? LateralCode::UBC : LateralCode::US;
}

// True if the code publishes the factors of the system. UBC 1997 has no Cd.
bool HasFactors(const SeismicSystem& system, const WSeismicData& data) {
  return system.R > 0 && (IsUbc(data) || system.Cd > 0);
}

bool HasFactorsOf(const SeismicSystem* system, const WSeismicData& data) {
  if (!system || !HasFactors(*system, data)) return false;
  const auto areAll = [](const auto& values, float factor) {
    return std::ranges::all_of(values, [&](float value) { return AreEqual(value, factor); });
  };
  return areAll(data.R, system->R) && (IsUbc(data) || areAll(data.Cd, system->Cd));
}

// Returns the table row of walls with wood panels. The next row has walls with all other materials.
int GetRowOfWoodPanels(const WSeismicData& data) {
  return IsUbc(data) ? 0 : data.system == FrameSystem::BearingWall ? 12 : 22;
}

}  // namespace

const std::vector<SeismicSystem>& GetUSSystems(const WSeismicData& data) {
  return GetSeismicSystems(GetCode(data));
}

std::vector<const SeismicSystem*> ListUSSystems(const WSeismicData& data, int group) {
  std::vector<const SeismicSystem*> systems;
  for (const SeismicSystem& system : GetUSSystems(data))
    if (system.group == group && HasFactors(system, data)) systems.push_back(&system);
  return systems;
}

const SeismicSystem* FindUSSystem(const WSeismicData& data) {
  const LateralCode code = GetCode(data);
  const int group = static_cast<int>(data.system), row = GetRowOfWoodPanels(data);
  for (const SeismicSystem* system : {FindSeismicSystem(code, data.material, data.systemRow),
                                      FindSeismicSystem(code, group, row), FindSeismicSystem(code, group, row + 1)})
    if (HasFactorsOf(system, data)) return system;
  return nullptr;
}

int GetUSSystemGroup(const WSeismicData& data) {
  if (const SeismicSystem* system = FindUSSystem(data)) return system->group;
  const bool ofFrameSystem = data.material <= static_cast<int>(FrameSystem::BuildingFrame);
  return ofFrameSystem ? static_cast<int>(data.system) : data.material;
}

void TakeUSSystem(WSeismicData& data, const SeismicSystem& system) {
  data.material = system.group;
  data.systemRow = system.row;
  if (system.group <= static_cast<int>(FrameSystem::BuildingFrame)) data.system = FrameSystem{system.group};
  data.R.fill(system.R);
  if (!IsUbc(data)) data.Cd.fill(system.Cd);
}

void TakeLightFrameWalls(WSeismicData& data) {
  constexpr float highestLow = 2.5f, highestLowOfUbc = 5;
  data.material = static_cast<int>(data.system);
  data.systemRow = GetRowOfWoodPanels(data);
  for (size_t i = 0; i < data.R.size(); ++i) {
    if (IsUbc(data)) {
      const int row = data.systemRow + (data.R[i] <= highestLowOfUbc ? 1 : 0);
      if (const SeismicSystem* system = FindSeismicSystem(LateralCode::UBC, data.material, row)) data.R[i] = system->R;
      continue;
    }
    const SystemFactors factors = GetLightFrameFactors(data.system, data.R[i] <= highestLow);
    data.R[i] = factors.R;
    data.Cd[i] = factors.Cd;
  }
  NameUSSystem(data);
}

void NameUSSystem(WSeismicData& data) {
  const SeismicSystem* system = FindUSSystem(data);
  if (!system) return;
  data.material = system->group;
  data.systemRow = system->row;
}
