#pragma once
// The steps of a building design, in the order in which they run; design/DesignBuilding.cpp says when. A step reads the
// loads and results that stand and writes its own: it calls no other step.
#include "building/lateral/LateralRun.h"

// Steps of the whole run.
void CheckGeneratedLoads(LateralRun& run);  // whether all that were wanted are there
void CheckWindSurfaces(LateralRun& run);    // whether wind acts on all of them
void CheckWindMethod(LateralRun& run);
void CompareEnteredWind(LateralRun& run);  // US: with that of the site
void PrepareRedundancy(LateralRun& run);   // and reset torsion

// When a cycle starts.
void UnifyWallGroups(LateralRun& run);  // last cycle: walls of one group get one construction
void BuildSegments(LateralRun& run);    // and in cycle 0 the piers
void AssignLoadsToShearLines(LateralRun& run);
void FindLoadsOfOtherDiaphragms(LateralRun& run);
void CheckRigidAnalysis(LateralRun& run);

// Each storey, from the top.
void UpdateLengths(LateralRun& run, int level);
void UpdateWindValues(LateralRun& run, int level);  // pressures on cladding
void CarryLoadsFromAbove(LateralRun& run, int level);
void AssembleFaceAndLineLoads(LateralRun& run, int level);
void SplitFaceLoadsOverShearLines(LateralRun& run, int level);
void AssembleAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AddFlexibleTorsion(LateralRun& run, int level);
void AssembleCarriedAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);  // and redundancy
void GatherLevelLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);                 // marks what governs
void UpdateLineForces(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PlaceGravityLoadsOnWalls(LateralRun& run, int level);
void BuildGapAndOpeningLoads(LateralRun& run, int level);  // US
void PlacePostsUnderForces(LateralRun& run, int level);    // from above
void CollectWallLoads(LateralRun& run, int level);         // and forces from above, at the ends of pieces; Canada
void ResetWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);
void ComputeLoadCentres(LateralRun& run, int level);

// Each pass of a diaphragm. Two steps can also be asked what they would find while the hold-downs are tight.
void AssignWallUnitShear(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AssignDesignParts(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PrepareDesignCopies(LateralRun& run, int level, WDiaphragmMode diaphragm);
void DesignWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
// End and hold-down forces.
void ComputeShearLineLevels(LateralRun& run, int level, WDiaphragmMode diaphragm,
                            HolddownState holddowns = HolddownState::Loose);
void AssignEndForcesToSegments(LateralRun& run, int level, WDiaphragmMode diaphragm);
void DistributeLineForcesToWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);  // by stiffness
void PlaceDesignShearOnWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void CheckWallStrengths(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AssignWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);  // from the designs

// Rigid diaphragms: before the steps of a pass.
void RemoveLineDesignLoads(LateralRun& run, int level);
void AnalyseLevel(LateralRun& run, int level);
// While forces and stiffness come to agree, in place of what shares the forces in each line.
void FollowDiaphragm(LateralRun& run, int level, WDiaphragmMode diaphragm, HolddownState holddowns);

// When a storey ends.
void AssembleWallLoads(LateralRun& run, int level);
void CheckGypsumShare(LateralRun& run, int level);  // Canada
void ComputeCapacityRatios(LateralRun& run, int level);
void ComputeOutOfPlaneForces(LateralRun& run, int level, WDiaphragmMode diaphragm);  // US
void PlacePostsUnderLoads(LateralRun& run, int level);                               // of the storey itself
void ComputeTorsionalIrregularity(LateralRun& run, int level);
void AttachLoadsToOpenings(LateralRun& run, int level);

// When a cycle ends. For the next one EvaluateRedundancy writes `redundancy`, for comparison `foundRedundancy`.
void CollectTorsionResults(LateralRun& run);
void DesignDragStruts(LateralRun& run);
void EvaluateRedundancy(LateralRun& run);
void CheckStoreyDrifts(LateralRun& run);
void CheckIrregularities(LateralRun& run);

// When the run ends.
void ComputeStoreyRatios(LateralRun& run);  // Canada
void SplitShearLineLoads(LateralRun& run);
void CheckWeakStoreys(LateralRun& run);
void CheckHolddowns(LateralRun& run);
void TellOfEndingLines(LateralRun& run);
void TellOfMissingLoads(LateralRun& run);
void TellOfDoubtfulValues(LateralRun& run);
void CheckDiaphragmLimits(LateralRun& run);  // cantilevers, spans, and walls that they relieve
void TellOfRoofsOverOpenGround(LateralRun& run);
void TellOfEntriesAsNew(LateralRun& run);
void RefuseVeneerOnWalls(LateralRun& run);
void CheckConsistency(LateralRun& run);  // of the last cycle with what it was designed for
void CompareUplift(LateralRun& run);     // that was entered, with that of the site
void CompareDeadLoads(LateralRun& run);  // that hold walls down, with what shakes
void GroupEqualDesigns(LateralRun& run);

// In place of all steps after the loads were assembled, where forces are not wanted: the uplift of each roof panel.
void MergeRoofUplift(LateralRun& run);
