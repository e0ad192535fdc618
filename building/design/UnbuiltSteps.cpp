// Steps that are still missing. Each says so, and while one does no design passes. Whoever builds a step takes its line
// out.
#include "building/lateral/DesignSteps.h"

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

MISSING(PrepareRedundancy)
MISSING(UnifyWallGroups)
MISSING(BuildSegments)
MISSING(AssignLoadsToShearLines)
MISSING(CheckRigidAnalysis)

MISSING_ON_LEVEL(UpdateLengths)
MISSING_ON_LEVEL(UpdateWindValues)
MISSING_ON_LEVEL(CarryLoadsFromAbove)
MISSING_ON_LEVEL(AssembleFaceAndLineLoads)
MISSING_ON_LEVEL(SplitFaceLoadsOverShearLines)
MISSING_IN_PASS(AssembleAccumulatedLoads)
MISSING_ON_LEVEL(AddFlexibleTorsion)
MISSING_IN_PASS(AssembleCarriedAccumulatedLoads)
MISSING_IN_PASS(GatherLevelLoads)
MISSING_IN_PASS(UpdateLineForces)
MISSING_ON_LEVEL(PlaceGravityLoadsOnWalls)
MISSING_ON_LEVEL(BuildGapAndOpeningLoads)
MISSING_ON_LEVEL(PlacePostsUnderForces)
MISSING_ON_LEVEL(SplitPointLoadsAtHoldDowns)
MISSING_ON_LEVEL(CollectWallLoads)
MISSING_IN_PASS(ResetWallRigidityFactors)
MISSING_ON_LEVEL(ComputeLoadCentres)

MISSING_IN_PASS(AssignWallUnitShear)
MISSING_IN_PASS(AssignDesignParts)
MISSING_IN_PASS(PrepareDesignCopies)
MISSING_IN_PASS(DesignWalls)
MISSING_IN_PASS(ApplyDesignedSheathing)
MISSING_IN_PASS(ComputeShearLineLevels)
MISSING_IN_PASS(AssignEndForcesToSegments)
MISSING_IN_PASS(DistributeLineForcesToWalls)
MISSING_IN_PASS(PlaceDesignShearOnWalls)
MISSING_IN_PASS(CheckWallStrengths)
MISSING_IN_PASS(AssignWallRigidityFactors)

MISSING_ON_LEVEL(UpdateLoadedLineFlags)
MISSING_ON_LEVEL(RemoveLineDesignLoads)
MISSING_ON_LEVEL(AnalyseLevel)

MISSING_ON_LEVEL(AssembleWallLoads)
MISSING_ON_LEVEL(CheckGypsumShare)
MISSING_ON_LEVEL(ComputeCapacityRatios)
MISSING_IN_PASS(ComputeOutOfPlaneForces)
MISSING_ON_LEVEL(PlacePostsUnderLoads)
MISSING_ON_LEVEL(DesignDragStruts)
MISSING_ON_LEVEL(ComputeTorsionalIrregularity)
MISSING(CollectTorsionResults)
MISSING_ON_LEVEL(AttachLoadsToOpenings)

MISSING(EvaluateRedundancy)
MISSING(CheckStoreyDrifts)
MISSING(CheckIrregularities)

MISSING(ComputeStoreyRatios)
MISSING(SplitShearLineLoads)
MISSING(CheckWeakStoreys)
MISSING(CheckHolddowns)
MISSING(CheckConsistency)
MISSING(GroupEqualDesigns)
