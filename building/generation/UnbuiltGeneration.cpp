// Steps of load generation that are still missing. Each says so. Whoever builds a step takes its line out.
#include "building/generation/GenerationSteps.h"
#include "building/lateral/StepFunctions.h"

namespace {
void ReportMissing(RunFindings& findings, const char* step) {
  AddFinding(findings, {.code = FindingCode::NotBuilt, .severity = RunFinding::Severity::Failure, .subject = step});
}
}  // namespace

#define MISSING(step)                          \
  void step(GenerationRun& run) {              \
    ReportMissing(run.result.findings, #step); \
    run.makesSeismic = false;                  \
  }

MISSING(MakeGravityLoads)
MISSING(CollectStoreyWeights)
MISSING(ComputeStoreyForces)
MISSING(MakeSeismicLoads)

SeismicForces ComputeSeismicForces(const WStructure&, const WBuildingSite&, const LayoutParts&, const RunAnswers&,
                                   RunFindings& findings) {
  ReportMissing(findings, "ComputeSeismicForces");
  return {};
}
