// The steps of load generation that make gravity and seismic loads. An earthquake shakes the whole building, so all its
// levels take part, whichever were chosen for wind.
#include <algorithm>

#include "building/generation/GenerationSteps.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/StepFunctions.h"

namespace {
void RefuseSeismic(GenerationRun& run, FindingCode code, int level = 0) {
  run.makesSeismic = false;
  AddFinding(run.result.findings, {.code = code, .severity = RunFinding::Severity::Failure, .level = level});
}

bool HasWeight(const WStructure& structure) {
  return structure.loads.HasLoadType(WLoadType::BuildingMass);
}
}  // namespace

void MakeGravityLoads(GenerationRun& run) {
  const WLoadGenerationPreferences& preferences = run.input.preferences;
  MakeWallDeadLoads(run.structure, preferences);
  if (!run.makesSeismic) return;
  const LayoutParts& settings = run.input.settings;
  if (!preferences.keepGravityLoads && run.makesGravity)
    MakeSurfaceLoads(run.structure,
                     {preferences, settings.buildingDefaults.gravity.snowShare, settings.design.designCode});
  if (!HasWeight(run.structure) || (!preferences.keepGravityLoads && !run.makesGravity))
    RefuseSeismic(run, FindingCode::WeightMissing);
}

void CollectStoreyWeights(GenerationRun& run) {
  if (!run.makesSeismic) return;
  run.structure.generation.totalDeadWeight = 0;
  run.profiles.faces.resize(static_cast<size_t>(run.structure.GetLevelCount()));
  for (int level = 1; level <= run.structure.GetLevelCount(); ++level) {
    auto& faces = run.profiles.faces[static_cast<size_t>(level - 1)];
    MakeWeightProfile(run.structure, level, faces);
    float weight = 0;
    for (const RunLoads::Face& face : faces) weight = std::max(weight, face.all.GetTotal());
    run.structure.storeys[static_cast<size_t>(level - 1)].deadWeight = weight;
    run.structure.generation.totalDeadWeight += weight;
  }
}

void ComputeStoreyForces(GenerationRun& run) {
  if (!run.makesSeismic) return;
  RunFindings findings;
  WStructure& structure = run.structure;
  SeismicForces& forces = run.result.seismic;
  forces = ComputeSeismicForces(structure, structure.site, run.input.settings.design, run.input.seismicRun, findings);
  run.makesSeismic = !HasFailure(findings);
  for (const RunFinding& finding : findings) AddFinding(run.result.findings, finding);
  LastGeneration& generation = structure.generation;
  for (size_t direction : {0, 1}) {
    const SeismicBaseShear& shear = forces.baseShear[direction];
    generation.baseShear[direction] = shear.shear;
    generation.unlimitedSDS = shear.unlimitedSds;
    generation.sds[direction].fill(shear.sds);
    for (size_t i = 0; i < forces.storeys.size(); ++i)
      structure.storeys[i].seismicForce[direction] = forces.storeys[i].directions[direction].force;
  }
}

// Each storey's force is spread as its weight is.
void MakeSeismicLoads(GenerationRun& run) {
  if (!run.makesSeismic) return;
  for (size_t i = 0; i < run.profiles.faces.size(); ++i) {
    for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
      const WLoadArray& profile = run.profiles.faces[i][static_cast<size_t>(face)].all;
      const float force = run.result.seismic.storeys[i].directions.at(GetDirection(face)).force;
      for (const WLoad* weight : profile) {
        WLoad& load = *run.structure.loads.Add(std::make_unique<WLoad>(*weight, WLoadOrigin::Generated));
        load.SetLoadType(WLoadType::Seismic);
        load.SetMemberLoadType(WMemberLoadType::Seismic);
        load.SetForceGroup(WForceGroup::Seismic);
        load.SetExtentKind(WExtentKind::BuildingFace);
        load.SetSourceKind(WLoadSource::None);
        load.SetBlockIndex(-1);
        load.Scale(force / profile.GetTotal());
      }
    }
  }
}
