#pragma once
// Steps of a building design that choose the walls and check their strength. design/DesignBuilding.cpp has their order.
#include "building/lateral/LateralRun.h"

// These functions are called in each pass of a storey, for one kind of diaphragm at a time.
void ResetWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AssignWallUnitShear(LateralRun& run, int level, WDiaphragmMode diaphragm);
void DesignWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PlaceDesignShearOnWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void CheckWallStrengths(LateralRun& run, int level, WDiaphragmMode diaphragm);
// Finds the rigidity of the walls from their design.
void AssignWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);

// These two functions are called in each cycle, for each storey after its last pass.
void AssembleWallLoads(LateralRun& run, int level);
void CheckGypsumShare(LateralRun& run, int level);  // Canada: checks the share of the shear on gypsum board
// Finds the walls that are built alike, and gives them one number in the report. Called at the end of the run.
void GroupEqualDesigns(LateralRun& run);
