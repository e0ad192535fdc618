// The steps of load generation that make gravity and seismic loads. They cover all levels, whichever were chosen for
// wind, since an earthquake acts on the whole building.
#include <algorithm>

#include "building/generation/GenerationSteps.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/seismic/ComputeSeismicForces.h"
#include "building/generation/seismic/SeismicLimits.h"
#include "building/generation/seismic/SystemFactors.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"

namespace {
void RefuseSeismic(GenerationRun& run, FindingCode code, int level = 0, FindingDetail detail = FindingDetail::None) {
  run.makesSeismic = false;
  AddFinding(run.result.findings,
             {.code = code, .severity = RunFinding::Severity::Failure, .level = level, .detail = detail});
}

void CheckSnow(GenerationRun& run) {
  const WLoadGenerationPreferences& preferences = run.input.preferences;
  if (!preferences.IsGravityKindSelected(GravityKind::Snow) &&
      preferences.GetGravityIntensity(GravityKind::Snow) >= GetLeastSeismicSnow())
    AddFinding(run.result.findings, TellOfMissingSnow(preferences));
}

bool HasWeight(const WStructure& structure) {
  return structure.loads.HasLoadType(WLoadType::BuildingMass);
}
}  // namespace

void MakeGravityLoads(GenerationRun& run) {
  const WLoadGenerationPreferences& preferences = run.input.preferences;
  MakeWallDeadLoads(run.structure, preferences);
  for (const RunFinding& finding : TellOfMissingDeadLoads(run.structure, preferences))
    AddFinding(run.result.findings, finding);
  if (!run.makesSeismic) return;
  const LayoutParts& settings = run.input.settings;
  const bool countsSnow = CountsSnow(run.structure.site, settings.design);
  if (!preferences.keepGravityLoads && countsSnow) CheckSnow(run);
  if (!preferences.keepGravityLoads && run.makesGravity)
    for (const RunFinding& finding : TellOfMissingWeights(run.structure, preferences))
      AddFinding(run.result.findings, finding);
  if (!preferences.keepGravityLoads && run.makesGravity)
    MakeSurfaceLoads(run.structure, {preferences, countsSnow ? GetSeismicSnowShare(run.structure.site, settings) : 0,
                                     settings.design.designCode});
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::BuildingMass && load.GetOrigin() == WLoadOrigin::Generated;
  };
  if (preferences.keepGravityLoads && HasShapeChanged(run.structure) && run.structure.loads.FindMatch(isGenerated))
    RefuseSeismic(run, FindingCode::BuildingChanged);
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
    const float alongX = faces[static_cast<size_t>(WFaceIndex::South)].all.GetTotal(),
                alongY = faces[static_cast<size_t>(WFaceIndex::West)].all.GetTotal();
    const float weight = std::max({alongX, alongY, 0.0f});
    // Refuses masses that act in one direction only: the user may have deleted those of the other direction.
    if (weight > 0 && std::min(alongX, alongY) <= 0)
      RefuseSeismic(run, FindingCode::WeightMissing, level, FindingDetail::OneDirection);
    WStorey& storey = run.structure.storeys[static_cast<size_t>(level - 1)];
    storey.deadWeight = weight;
    storey.liveWeight = GetLiveWeight(run.structure, level);
    run.structure.generation.totalDeadWeight += weight;
  }
}

namespace {
constexpr RunQuestion Continue = RunQuestion::ContinueSeismic;

// Stores the seismic forces and factors in the building's file, where later designs read them.
void KeepSeismicForces(WStructure& structure, const SeismicForces& forces, const SeismicBuilding& building) {
  constexpr float slow = 1, strong = 0.25f;
  LastGeneration& generation = structure.generation;
  generation.highSpectrum = false;
  for (size_t direction : {0, 1}) {
    const SeismicBaseShear& shear = forces.baseShear[direction];
    generation.baseShear[direction] = shear.shear;
    generation.unlimitedSDS = shear.unlimitedSds;
    generation.sds[direction].fill(shear.sds);
    generation.appliesTo[direction] = IsUSA() || AdmitsDirection(building, static_cast<int>(direction));
    // NBC 4.1.8.10.(4) has stricter rules for buildings with a long period where earthquakes are strong at that period.
    if (IsCanada() && shear.period >= slow && shear.importance * building.site.GetDesignSpectrum().GetAt(slow) > strong)
      generation.highSpectrum = true;
    for (size_t i = 0; i < forces.storeys.size(); ++i)
      structure.storeys[i].seismicForce[direction] = forces.storeys[i].directions[direction].force;
  }
}
}  // namespace

// Checks the seismic limits with the factors that follow from the user's answers, such as a new R,
// since the limits depend on these factors.
RunFindings FindSeismicLimits(const WStructure& structure, const GenerationInput& input) {
  WStructure asked = structure;
  LayoutDesignSettings settings = input.settings.design;
  asked.site.seismic.standard = settings.seismicStandard;
  if (input.features.designInput) SettleSystemFactors(asked, settings, input.seismicRun, input.answers);
  const WSeismicSite site(asked.site, settings, input.seismicRun);
  RunFindings limits = CheckSeismicLimits({asked, site, asked.site, settings});
  std::erase_if(limits, [](const RunFinding& each) { return each.severity != RunFinding::Severity::Failure; });
  return limits;
}

std::vector<OpenQuestion> FindSeismicQuestions(const WStructure& structure, const GenerationInput& input) {
  if (!input.preferences.IsKindSelected(WLoadType::Seismic)) return {};
  WStructure asked = structure;
  asked.site.seismic.standard = input.settings.design.seismicStandard;
  // Programs without design input don't know the materials of the walls. They ask no
  // questions about R and the other factors.
  std::vector<OpenQuestion> questions;
  if (input.features.designInput) questions = FindSystemQuestions(asked, input.settings.design, input.seismicRun);
  if (!FindSeismicLimits(asked, input).empty()) questions.push_back({Continue, {}, RunAnswer::No});
  return questions;
}

void ComputeStoreyForces(GenerationRun& run) {
  LayoutDesignSettings settings = run.input.settings.design;
  run.result.woodOnlySeismic = settings.woodOnlySeismic;
  if (!run.makesSeismic) return;
  WStructure& structure = run.structure;
  if (run.input.features.designInput) SettleSystemFactors(structure, settings, run.input.seismicRun, run.input.answers);
  run.result.woodOnlySeismic = settings.woodOnlySeismic;
  run.result.earthquake = run.input.seismicRun;
  RunFindings findings;
  SeismicForces& forces = run.result.seismic;
  forces = ComputeSeismicForces(structure, structure.site, settings, run.input.seismicRun, findings);
  for (const RunFinding& finding : findings) AddFinding(run.result.findings, finding);
  // If the building exceeds a limit of the code, the engineer may still ask for
  // seismic loads. But no design passes then.
  const bool wanted =
      !HasFailure(findings) || GetAnswer(run.input.answers, {Continue, {}, RunAnswer::No}) == RunAnswer::Yes;
  run.makesSeismic = forces.baseShear[0].computed && wanted;
  const WSeismicSite site(structure.site, settings, run.input.seismicRun);
  KeepSeismicForces(structure, forces, {structure, site, structure.site, settings});
}

// Makes seismic loads: the force on each storey is distributed in the same way as the weight of the storey. The
// user may have chosen only one direction.
void MakeSeismicLoads(GenerationRun& run) {
  if (!run.makesSeismic) return;
  for (size_t i = 0; i < run.profiles.faces.size(); ++i) {
    for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
      const int only = run.input.preferences.joistFilter;
      if ((only == 0 || only == 1) && only != GetDirection(face)) continue;
      const WLoadArray& profile = run.profiles.faces[i][static_cast<size_t>(face)].all;
      const float force = run.result.seismic.storeys[i].directions.at(GetDirection(face)).force;
      AddSeismicLoads(run.structure, profile, force / profile.GetTotal());
    }
  }
}
