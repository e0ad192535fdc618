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

// Kinds of load that are made from what is chosen, and differ with it.
std::array<bool, 7> FindAffected(const Preferences& a, const Preferences& b, bool pDelta) {
  std::array<bool, 7> affected{};
  const bool otherLive = !AreEqual(GetWeight(a, GravityKind::Live), GetWeight(b, GravityKind::Live));
  const bool othersHold =
      a.wallSelfWeightOnWalls != b.wallSelfWeightOnWalls || a.wallLineDeadLoads != b.wallLineDeadLoads;
  affected[static_cast<size_t>(WLoadType::Seismic)] = HaveOtherMasses(a, b) || (pDelta && otherLive);
  affected[static_cast<size_t>(WLoadType::Dead)] = HaveOtherWalls(a, b) || othersHold;
  const bool otherRoofs = a.excludesCoveredRoofs != b.excludesCoveredRoofs;
  affected[static_cast<size_t>(WLoadType::WindShear)] = otherRoofs || a.hipEndsModelled != b.hipEndsModelled;
  affected[static_cast<size_t>(WLoadType::WindUplift)] = otherRoofs;
  return affected;
}

}  // namespace

void DoubtLoads(LayoutContent& content, WLoadType kind) {
  if (!content.progress.loadsGenerated) return;
  content.structure.generation.ofOlderRules[static_cast<size_t>(kind)] = true;
  if (content.formerWeights) content.formerWeights->doubted[static_cast<size_t>(kind)] = true;
}

void DoubtLoadsOfOtherWeights(LayoutContent& content, const Preferences& former) {
  DoubtLoadsOfOtherWeights(content, former, content.settings.buildingDefaults.gravity.snowShare);
}

void DoubtLoadsOfOtherWeights(LayoutContent& content, const Preferences& former, float formerSnowShare) {
  if (!content.progress.loadsGenerated) return;
  auto& doubted = content.structure.generation.ofOlderRules;
  if (!content.formerWeights) content.formerWeights = {former, formerSnowShare, doubted};
  const FormerWeights& fitting = *content.formerWeights;
  const Preferences& now = content.generationPreferences;
  const bool sameShare = fitting.snowShare == content.settings.buildingDefaults.gravity.snowShare;
  auto affected = FindAffected(fitting.chosen, now, content.settings.design.pDelta);
  if (!sameShare && now.IsGravityKindSelected(GravityKind::Snow))
    affected[static_cast<size_t>(WLoadType::Seismic)] = true;
  for (size_t kind = 0; kind < doubted.size(); ++kind) doubted[kind] = fitting.doubted[kind] || affected[kind];
  if (fitting.chosen == now && sameShare) content.formerWeights.reset();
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
  if (!now.empty() && now != collect(former)) DoubtLoads(content, WLoadType::Seismic);
}
