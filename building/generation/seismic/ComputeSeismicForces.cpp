// Finds the seismic forces on the storeys of a building.
#include "building/generation/seismic/ComputeSeismicForces.h"

#include <algorithm>
#include <cmath>

#include "building/generation/seismic/SeismicLimits.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/BuildingPeriods.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {
constexpr auto Failure = RunFinding::Severity::Failure;

// Returns the exponent k for the vertical distribution of the forces: ASCE 7 12.8.3.
float GetExponent(LoadStandard standard, float period) {
  return standard == LoadStandard::Asce7 ? std::clamp(1 + (period - 0.5f) / 2, 1.0f, 2.0f) : 1;
}

// Returns the factor J at a height, by which the overturning moment from the forces above is reduced: NBC 4.1.8.11.(8).
float GetOverturningFactor(float base, float height, float hn) {
  const float full = 0.6f * hn;
  return height < full ? (1 - base) * height / full + base : 1;
}

void DistributeShear(const SeismicBuilding& building, int direction, SeismicForces& forces) {
  const SeismicBaseShear& shear = forces.baseShear.at(direction);
  const float exponent = GetExponent(building.GetData().standard, shear.period);
  const bool byWeight = building.GetData().standard == LoadStandard::Asce7 && forces.category == 0;
  std::vector<double> parts;
  double sum = 0;
  for (const StoreySeismicForces& storey : forces.storeys) {
    parts.push_back(byWeight ? storey.weight : storey.weight * std::pow(static_cast<double>(storey.height), exponent));
    sum += parts.back();
  }
  for (size_t i = 0; i < forces.storeys.size(); ++i) {
    StoreySeismicForces::Direction& own = forces.storeys[i].directions.at(direction);
    own.exponent = exponent;
    own.share = sum > 0 ? static_cast<float>(parts[i] / sum) : 0;
    own.force = own.share * (shear.shear - shear.topForce) + (i + 1 == forces.storeys.size() ? shear.topForce : 0);
    own.overturning = GetOverturningFactor(shear.overturning, forces.storeys[i].height, forces.height);
  }
}

// Increases the storey forces for P-delta effects by NBC commentary J: the weight above pushes a drifting storey
// further. The engineer has entered the storey drifts. If the building's `program7Value` isn't 0, the entered drifts
// are elastic: they are multiplied here by Rd Ro / I.
void RaiseForSway(const SeismicBuilding& building, int direction, SeismicForces& forces, RunFindings& findings) {
  const SeismicBaseShear& shear = forces.baseShear.at(direction);
  const float toYielding =
      building.structure.program7Value != 0 ? shear.reduction * shear.overstrength / shear.importance : 1;
  double weight = 0, force = 0;
  for (size_t i = forces.storeys.size(); i-- > 0;) {
    const WStorey& storey = building.structure.storeys[i];
    float& own = forces.storeys[i].directions.at(direction).force;
    weight += storey.deadWeight + storey.liveWeight;
    force += own;
    const float height = forces.storeys[i].height - (i ? forces.storeys[i - 1].height : 0);
    const double stiffness = shear.overstrength * force * height;
    if (stiffness <= 0) continue;
    const float factor = 1 + static_cast<float>(weight * toYielding * storey.directionValue.at(direction) / stiffness);
    own *= factor;
    constexpr float greatest = 1.4f;
    if (factor > greatest && !AreEqual(factor, greatest))
      AddFinding(findings,
                 {.severity = RunFinding::Severity::Warning,
                  .level = static_cast<int>(i) + 1,
                  .subject = Format("P-delta increases the seismic forces on this storey by a factor of %.2f, which "
                                    "exceeds the 1.40 of NBC commentary J. Make the building stiffer.",
                                    factor)});
  }
}
}  // namespace

SeismicForces ComputeSeismicForces(const WStructure& structure, const WBuildingSite& site,
                                   const LayoutDesignSettings& settings, SeismicRun earthquake, RunFindings& findings) {
  const WSeismicSite seismic(site, settings, earthquake);
  const SeismicBuilding building{structure, seismic, site, settings};
  SeismicForces forces;
  bool refused = false;
  const auto refuse = [&](FindingCode code, std::string subject, int level = 0) {
    refused = true;
    AddFinding(findings, {.code = code, .severity = Failure, .level = level, .subject = std::move(subject)});
  };
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    StoreySeismicForces& storey = forces.storeys.emplace_back();
    storey.weight = structure.GetStorey(level).deadWeight;
    storey.height = GetLevelHeight(structure, level);
    if (storey.weight <= 0) refuse(FindingCode::WeightMissing, {}, level);
  }
  forces.height = GetHeightAboveBase(structure);
  if (forces.height <= 0) refuse(FindingCode::KindRefused, "seismic loads, because the building has no height");
  if (const std::string missing = FindMissingSeismicValue(building); !missing.empty())
    refuse(FindingCode::KindRefused,
           "seismic loads, because the site data do not include " + missing + " (enter them under Site)");
  if (refused) return forces;
  for (const RunFinding& finding : CheckSeismicLimits(building)) AddFinding(findings, finding);

  forces.category = seismic.GetDesignCategory();
  for (int direction : {0, 1}) {
    forces.baseShear.at(direction) = ComputeBaseShear(building, direction);
    DistributeShear(building, direction, forces);
    if (settings.pDelta && building.GetData().standard == LoadStandard::NBC)
      RaiseForSway(building, direction, forces, findings);
  }
  return forces;
}
