#include "layoutapp/document/ChangedWeights.h"

#include <set>
#include <tuple>

#include "common/units/Tolerances.h"

namespace {

using Preferences = WLoadGenerationPreferences;

// A weight that doesn't count is none.
float GetWeight(const Preferences& chosen, GravityKind kind) {
  return chosen.IsGravityKindSelected(kind) ? chosen.GetGravityIntensity(kind) : 0;
}

bool HaveOtherWalls(const Preferences& a, const Preferences& b) {
  const auto differs = [&](GravityKind kind) { return !AreEqual(GetWeight(a, kind), GetWeight(b, kind)); };
  return differs(GravityKind::ExteriorWall) || differs(GravityKind::InteriorWall);
}

bool HaveOtherMasses(const Preferences& a, const Preferences& b) {
  for (const GravityKind kind : {GravityKind::Floor, GravityKind::Ceiling, GravityKind::Roof, GravityKind::Snow})
    if (!AreEqual(GetWeight(a, kind), GetWeight(b, kind))) return true;
  return HaveOtherWalls(a, b) || a.simpleRoofLoads != b.simpleRoofLoads;
}

}  // namespace

void DoubtLoadsOfOtherWeights(LayoutContent& content, const Preferences& former) {
  if (!content.progress.loadsGenerated) return;
  const Preferences& now = content.generationPreferences;
  auto& doubted = content.structure.generation.ofOlderRules;
  const bool otherLive = !AreEqual(GetWeight(former, GravityKind::Live), GetWeight(now, GravityKind::Live));
  if (HaveOtherMasses(former, now) || (content.settings.design.pDelta && otherLive))
    doubted[static_cast<size_t>(WLoadType::Seismic)] = true;
  const bool othersHold =
      former.wallSelfWeightOnWalls != now.wallSelfWeightOnWalls || former.wallLineDeadLoads != now.wallLineDeadLoads;
  if (HaveOtherWalls(former, now) || othersHold) doubted[static_cast<size_t>(WLoadType::Dead)] = true;
}

void DoubtLoadsOfOtherMasses(LayoutContent& content, const WLoadArray& former) {
  if (!content.progress.loadsGenerated) return;
  const auto collect = [](const WLoadArray& loads) {
    std::multiset<std::tuple<int, WLineOrientation, float, float, float, float, float>> masses;
    for (const WLoad* load : loads)
      if (load->GetLoadType() == WLoadType::BuildingMass)
        masses.emplace(load->GetLevel(), load->GetLineOrientation(), load->GetConstant(), load->GetStart(),
                       load->GetEnd(), load->GetMagnitude(WLoadEnd::Start), load->GetTotal());
    return masses;
  };
  const auto now = collect(content.structure.loads);
  // Taken out with the generated loads, they leave the others as they were.
  if (!now.empty() && now != collect(former))
    content.structure.generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)] = true;
}
