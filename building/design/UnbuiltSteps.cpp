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

MISSING_IN_PASS(DistributeLineForcesToWalls)

MISSING_ON_LEVEL(DesignDragStruts)
MISSING_ON_LEVEL(ComputeTorsionalIrregularity)
MISSING(CollectTorsionResults)

MISSING(CheckStoreyDrifts)
MISSING(CheckIrregularities)

MISSING(CheckWeakStoreys)

// What other steps ask of them meanwhile; the functions themselves take their place when they are linked. Without a
// stiffness the sides of a wall share nothing.
__attribute__((weak)) float GetSideApparentStiffness(const LateralRun&, int, const WallDesign&, int, DesignRow) {
  return 0;
}
