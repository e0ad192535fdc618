#include "building/generation/GenerateLoads.h"

#include "building/generation/GenerationSteps.h"

namespace {
struct Step {
  void (*action)(GenerationRun&);
  RunStage stage;
};
constexpr Step Steps[] = {
    {SelectGeneration, RunStage::Initiating},
    {RemoveReplacedLoads, RunStage::Initiating},
    {MakeWindLoads, RunStage::Initiating},
    {MakeGravityLoads, RunStage::GravityLoads},
    {CollectStoreyWeights, RunStage::GravityLoads},
    {ComputeStoreyForces, RunStage::GravityLoads},
    {MakeSeismicLoads, RunStage::GravityLoads},
    // ComputeWindLoads stores results by the positions of the loads in their list:
    // no step after it may add or remove loads.
    {ComputeWindLoads, RunStage::GravityLoads},
    {RecordGeneration, RunStage::GravityLoads},
};
}  // namespace

std::vector<OpenQuestion> FindGenerationQuestions(const WStructure& structure, const GenerationInput& input) {
  std::vector<OpenQuestion> questions = FindWindQuestions(structure, input);
  for (const OpenQuestion& question : FindSeismicQuestions(structure, input)) questions.push_back(question);
  return questions;
}

LoadGenerationResult GenerateLoads(const WStructure& structure, const GenerationInput& input, WProgress& progress) {
  const auto made = std::make_shared<WStructure>(structure);
  GenerationRun run{*made, input, progress, WLoadGenerationHistory(input.preferences), {}, false, false,
                    false, false, {}};
  for (const Step& step : Steps) {
    progress.Show(step.stage, 0);
    if (!progress.Advance(1.0f / std::size(Steps))) {
      LoadGenerationResult cancelled;
      cancelled.outcome = LateralOutcome::Cancelled;
      return cancelled;
    }
    step.action(run);
  }
  run.result.outcome = LateralOutcome::Done;
  run.result.structure = made;
  return std::move(run.result);
}
