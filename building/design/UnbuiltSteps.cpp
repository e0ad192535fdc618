// Steps that are still missing. Each says so, and while one does no design passes. Whoever builds a step takes its line
// out.
#include "building/lateral/DesignSteps.h"
#include "building/lateral/StepFunctions.h"

namespace {
void ReportMissing(LateralRun& run, const char* step) {
  AddFinding(run.results.findings,
             {.code = FindingCode::NotBuilt, .severity = RunFinding::Severity::Failure, .subject = step});
}
}  // namespace

#define MISSING(step)          \
  void step(LateralRun& run) { \
    ReportMissing(run, #step); \
  }
#define MISSING_ON_LEVEL(step)      \
  void step(LateralRun& run, int) { \
    ReportMissing(run, #step);      \
  }
#define MISSING_IN_PASS(step)                       \
  void step(LateralRun& run, int, WDiaphragmMode) { \
    ReportMissing(run, #step);                      \
  }
