#pragma once
// The steps of a building design, in the order in which they run; design/DesignBuilding.cpp has their conditions. Each
// step reads loads and results and writes its own. No step calls another one.
#include "building/lateral/LateralRun.h"

// Steps at the start of the run.
void CheckGeneratedLoads(LateralRun& run);  // checks that no load is missing or outdated
void CheckWindSurfaces(LateralRun& run);    // checks that wind acts on each surface
void CheckWindMethod(LateralRun& run);
void CompareEnteredWind(LateralRun& run);  // US: compares entered wind loads with the wind at the site
void PrepareRedundancy(LateralRun& run);   // sets the redundancy factors for the first cycle

// Steps at the start of each design cycle.
void UnifyWallGroups(LateralRun& run);  // last cycle: gives the walls of a group the same construction
void BuildSegments(LateralRun& run);    // finds the segments of walls, and the piers around openings
void AssignLoadsToShearLines(LateralRun& run);
void FindLoadsOfOtherDiaphragms(LateralRun& run);
void CheckRigidAnalysis(LateralRun& run);

// Steps for each storey, from the top one down.
void UpdateLengths(LateralRun& run, int level);
void UpdateWindValues(LateralRun& run, int level);  // finds the wind pressures on cladding
void CarryLoadsFromAbove(LateralRun& run, int level);
void AssembleFaceAndLineLoads(LateralRun& run, int level);
void SplitFaceLoadsOverShearLines(LateralRun& run, int level);
void AssembleAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AddFlexibleTorsion(LateralRun& run, int level);
// Adds the forces from the storey above to each line, and multiplies seismic forces by the redundancy factor.
void AssembleCarriedAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);
void GatherLevelLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);  // marks the loads that govern
void UpdateLineForces(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PlaceGravityLoadsOnWalls(LateralRun& run, int level);
// US: finds where perforated walls above pull at openings and gaps.
void BuildGapAndOpeningLoads(LateralRun& run, int level);
void PlacePostsUnderForces(LateralRun& run, int level);  // adds posts that stand on lintels
void CollectWallLoads(LateralRun& run, int level);       // Canada: finds the forces from above at the ends of segments
void ResetWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);
void ComputeLoadCentres(LateralRun& run, int level);

// Steps in each pass for one kind of diaphragm. Two of them also run with HolddownState::Tight, to find
// forces before bolts slip in their holes.
void AssignWallUnitShear(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AssignDesignParts(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PrepareDesignCopies(LateralRun& run, int level, WDiaphragmMode diaphragm);
void DesignWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
// Compute the forces at the ends of segments and in hold-downs.
void ComputeShearLineLevels(LateralRun& run, int level, WDiaphragmMode diaphragm,
                            HolddownState holddowns = HolddownState::Loose);
void AssignEndForcesToSegments(LateralRun& run, int level, WDiaphragmMode diaphragm);
// Shares the force of each line among its walls by stiffness.
void DistributeLineForcesToWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PlaceDesignShearOnWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void CheckWallStrengths(LateralRun& run, int level, WDiaphragmMode diaphragm);
// Finds the rigidity of the walls from their design.
void AssignWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);

// Steps for rigid diaphragms only, which run before the other steps of a pass.
void RemoveLineDesignLoads(LateralRun& run, int level);
void AnalyseLevel(LateralRun& run, int level);
// Finds the rigidity of the walls while it still changes from pass to pass. By this rigidity the next pass shares the
// forces of the level among the shear lines.
void FollowDiaphragm(LateralRun& run, int level, WDiaphragmMode diaphragm, HolddownState holddowns);

// Steps for each storey, after its last pass.
void AssembleWallLoads(LateralRun& run, int level);
void CheckGypsumShare(LateralRun& run, int level);  // Canada: checks the share of the shear on gypsum board
void ComputeCapacityRatios(LateralRun& run, int level);
// US: finds the seismic forces perpendicular to walls.
void ComputeOutOfPlaneForces(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PlacePostsUnderLoads(LateralRun& run, int level);  // adds posts that don't stand on lintels
void ComputeTorsionalIrregularity(LateralRun& run, int level);
void AttachLoadsToOpenings(LateralRun& run, int level);

// Steps at the end of each design cycle. EvaluateRedundancy writes the factors of the next cycle to `redundancy`, and
// the ones it found to `foundRedundancy`, for comparison.
void CollectTorsionResults(LateralRun& run);
void DesignDragStruts(LateralRun& run);
void EvaluateRedundancy(LateralRun& run);
void CheckStoreyDrifts(LateralRun& run);
void CheckIrregularities(LateralRun& run);

// Steps at the end of the run.
void ComputeStoreyRatios(LateralRun& run);  // Canada: compares strength over force in the lowest two storeys
void SplitShearLineLoads(LateralRun& run);
void CheckWeakStoreys(LateralRun& run);
void CheckHolddowns(LateralRun& run);
void TellOfEndingLines(LateralRun& run);
void TellOfMissingLoads(LateralRun& run);
void TellOfDoubtfulValues(LateralRun& run);
void CheckDiaphragmLimits(LateralRun& run);  // checks cantilevers and spans, and whether neighbouring walls take force
void TellOfRoofsOverOpenGround(LateralRun& run);
void TellOfEntriesAsNew(LateralRun& run);
void RefuseVeneerOnWalls(LateralRun& run);
// Checks that the last cycle confirms the SDS, redundancy and torsion that the design assumed.
void CheckConsistency(LateralRun& run);
void CompareUplift(LateralRun& run);     // compares the entered uplift with that of the site
void CompareDeadLoads(LateralRun& run);  // compares dead loads on the walls with the seismic weight
void GroupEqualDesigns(LateralRun& run);

// Runs instead of all steps after the assembly of loads if no forces are wanted:
// merges the uplift loads of each roof panel.
void MergeRoofUplift(LateralRun& run);
