#pragma once
// Steps of a building design that find the forces on the shear lines. design/DesignBuilding.cpp has their order.
#include "building/lateral/LateralRun.h"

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
void ComputeLoadCentres(LateralRun& run, int level);
void AddFlexibleTorsion(LateralRun& run, int level);
// Adds the forces from the storey above to each line, and multiplies seismic forces by the redundancy factor.
void AssembleCarriedAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);
void GatherLevelLoads(LateralRun& run, int level, WDiaphragmMode diaphragm);  // marks the loads that govern
void UpdateLineForces(LateralRun& run, int level, WDiaphragmMode diaphragm);

// Steps for rigid diaphragms only, which run before the other steps of a pass.
void RemoveLineDesignLoads(LateralRun& run, int level);
void AnalyseLevel(LateralRun& run, int level);

// Steps in each pass for one kind of diaphragm.
void AssignDesignParts(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PrepareDesignCopies(LateralRun& run, int level, WDiaphragmMode diaphragm);

// Steps after the last pass of a storey, and at the end of the run.
void ComputeCapacityRatios(LateralRun& run, int level);
void ComputeStoreyRatios(LateralRun& run);   // Canada: compares strength over force in the lowest two storeys
void CheckDiaphragmLimits(LateralRun& run);  // checks cantilevers and spans, and whether neighbouring walls take force

// Runs instead of all steps after the assembly of loads if no forces are wanted:
// merges the uplift loads of each roof panel.
void MergeRoofUplift(LateralRun& run);
