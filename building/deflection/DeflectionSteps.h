#pragma once
// Steps of a building design that follow from the stiffness of its walls: drift, torsion, irregularities and the forces
// that diaphragms share by stiffness. design/DesignBuilding.cpp has their order.
#include "building/lateral/LateralRun.h"

// Step at the start of the run.
void PrepareRedundancy(LateralRun& run);  // sets the redundancy factors for the first cycle

// Steps in each pass for one kind of diaphragm. DistributeLineForcesToWalls shares the force of each line among its
// walls by stiffness. FollowDiaphragm finds the rigidity of the walls while it still changes from pass to pass. By this
// rigidity the next pass shares the forces of the level among the shear lines.
void DistributeLineForcesToWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void FollowDiaphragm(LateralRun& run, int level, WDiaphragmMode diaphragm, HolddownState holddowns);

// Step for each storey, after its last pass.
void ComputeTorsionalIrregularity(LateralRun& run, int level);

// Steps at the end of each design cycle. EvaluateRedundancy writes the factors of the next cycle to `redundancy`, and
// the ones it found to `foundRedundancy`, for comparison.
void CollectTorsionResults(LateralRun& run);
void DesignDragStruts(LateralRun& run);
void EvaluateRedundancy(LateralRun& run);
void CheckStoreyDrifts(LateralRun& run);
void CheckIrregularities(LateralRun& run);
void CheckWeakStoreys(LateralRun& run);
