// The steps of load generation that make wind loads.
#include <algorithm>

#include "building/generation/GenerationSteps.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteTexts.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/UnitConversion.h"

namespace {
bool WantsWind(const GenerationInput& input) {
  return input.preferences.AnySurface() && input.preferences.IsKindSelected(WLoadType::WindShear);
}
bool WantsCladding(const GenerationInput& input) {
  return input.preferences.IsKindSelected(WLoadType::WindCladding);
}

// Returns the enclosure that follows from the openings in the walls, or nothing if the user has entered the same one.
std::optional<int> FindOtherEnclosure(const WStructure& structure, const GenerationInput& input) {
  if (input.settings.design.designCode == LateralCode::NBC || (!WantsWind(input) && !WantsCladding(input)) ||
      IsEnclosureKept(structure))
    return {};
  const std::optional<int> computed = ClassifyEnclosure(structure);
  return computed == structure.site.wind.openings ? std::nullopt : computed;
}

OpenQuestion MakeEnclosureQuestion(const WStructure& structure, int computed) {
  const auto describe = [](int openings) { return GetOpeningsText(openings, -1, false); };
  constexpr int partiallyEnclosed = 1;  // has the greatest internal pressure in each code
  const int chosen = structure.site.wind.openings;
  return {RunQuestion::Enclosure,
          {describe(computed), describe(chosen)},
          chosen == partiallyEnclosed ? RunAnswer::No : RunAnswer::Yes};
}

void ClassifyOpenings(GenerationRun& run) {
  WStructure& structure = run.structure;
  const std::optional<int> computed = FindOtherEnclosure(structure, run.input);
  const bool asked = IsEnclosureChosen(structure);
  structure.generation.enclosureClassified = true;
  structure.generation.enclosure = ClassifyEnclosure(structure).value_or(-1);
  if (!computed) return;
  if (!asked || GetAnswer(run.input.answers, MakeEnclosureQuestion(structure, *computed)) == RunAnswer::Yes)
    structure.site.wind.openings = *computed;
  else if (run.input.answers.contains(RunQuestion::Enclosure))  // the user chose to keep the entered enclosure
    structure.generation.keptEnclosure = structure.site.wind.openings;
}

// True if the velocity pressure method has no table for wind on cladding, because the building is higher than 60 ft.
bool IsTooHighForCladding(const WStructure& structure, const LayoutDesignSettings& settings) {
  if (GetWindCode(settings) != WindCode::VelocityPressure) return false;
  const float greatest = ToInternalLength(60, Imperial, Scale::Foot);
  return structure.blocks.GetHighestRoof(WRoofHeight::Mean) > greatest;
}
}  // namespace

std::vector<OpenQuestion> FindWindQuestions(const WStructure& structure, const GenerationInput& input) {
  std::vector<OpenQuestion> questions;
  if (IsEnclosureChosen(structure))
    if (const std::optional<int> computed = FindOtherEnclosure(structure, input))
      questions.push_back(MakeEnclosureQuestion(structure, *computed));
  return questions;
}

void SelectGeneration(GenerationRun& run) {
  const LayoutDesignSettings& settings = run.input.settings.design;
  FollowWindMethod(run.structure.site.wind, settings);
  run.structure.site.designCode = settings.designCode;
  run.structure.site.seismic.standard = settings.seismicStandard;
  for (WBlock* block : run.structure.blocks) block->UpdateBuildingFaces();
  run.makesWind = WantsWind(run.input);
  run.makesCladding = WantsCladding(run.input);
  run.makesSeismic = run.input.preferences.IsKindSelected(WLoadType::Seismic);
  run.makesGravity = run.input.preferences.AnyGravityKind();
  if (!run.makesWind && !run.makesCladding) return;

  ClassifyOpenings(run);
  for (const RunFinding& finding : CheckWindProcedure(run.structure, settings, run.input.features.severalBlocks)) {
    if (finding.severity == RunFinding::Severity::Failure) run.makesWind = run.makesCladding = false;
    AddFinding(run.result.findings, finding);
  }
  if (run.makesCladding && IsTooHighForCladding(run.structure, settings)) {
    run.makesCladding = false;
    AddFinding(run.result.findings, {.code = FindingCode::NoPublishedValue,
                                     .severity = RunFinding::Severity::Failure,
                                     .subject = "wind pressure on components and cladding above 60 ft"});
  }
}

void MakeWindLoads(GenerationRun& run) {
  run.result.uncoveredRoofs = run.input.preferences.excludesCoveredRoofs && run.structure.blocks.GetSize() > 1;
  const LayoutDesignSettings& settings = run.input.settings.design;
  const bool hips = run.input.preferences.hipEndsModelled && settings.windMethod == WWindMethod::AsceLowRise;
  if (run.makesWind)
    MakeMainWindLoads(
        run.structure, run.selection, settings,
        {.uncovered = run.result.uncoveredRoofs, .hipZones = hips, .worstSlopes = run.input.preferences.worstSlopes});
  if (run.makesWind && run.input.features.upliftByBlock)
    MakeRoofUplift(run.structure, run.selection, run.input.settings.design, run.result.uncoveredRoofs);
  const float area = run.input.program == ProgramId::Pavrel ? run.selection.wallWindLength : 0;
  if (run.makesCladding) MakeCladdingLoads(run.structure, run.selection, area);
}

void ComputeWindLoads(GenerationRun& run) {
  if (!run.makesWind && !run.makesCladding) return;
  WindMagnitudes found = ComputeWindMagnitudes(run.structure, run.input.settings.design);
  run.result.windSteps = std::move(found.steps);
  for (const int level : found.relievedLevels)
    AddFinding(run.result.findings,
               {.code = FindingCode::RoofSuctionLeft, .severity = RunFinding::Severity::Failure, .level = level});
  // If suction on a roof still reduces the wind force on a level more than the code permits, the wind loads don't count
  // as generated. Designs then report that wind loads are missing.
  if (!found.relievedLevels.empty()) run.makesWind = false;
}
