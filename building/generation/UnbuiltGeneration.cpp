// Steps of load generation that are still missing. Each says so. Whoever builds a step takes its line out.
#include "building/generation/GenerationSteps.h"

namespace {
void ReportMissing(GenerationRun& run, const char* step) {
  AddFinding(run.result.findings,
             {.code = FindingCode::NotBuilt, .severity = RunFinding::Severity::Failure, .subject = step});
}
}  // namespace

#define MISSING(step)             \
  void step(GenerationRun& run) { \
    ReportMissing(run, #step);    \
  }

MISSING(SelectGeneration)
MISSING(RemoveReplacedLoads)
MISSING(MakeWindLoads)
MISSING(ComputeWindLoads)
MISSING(MakeGravityLoads)
MISSING(CollectStoreyWeights)
MISSING(ComputeStoreyForces)
MISSING(MakeSeismicLoads)

std::vector<OpenQuestion> FindGenerationQuestions(const WStructure&, const GenerationInput&) {
  return {};
}
