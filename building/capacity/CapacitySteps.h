#pragma once
// Steps of a building design that choose the walls and check their strength. design/DesignBuilding.cpp has their order.
#include "building/lateral/LateralRun.h"

// Steps in each pass for one kind of diaphragm.
void ResetWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);
void AssignWallUnitShear(LateralRun& run, int level, WDiaphragmMode diaphragm);
void DesignWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void PlaceDesignShearOnWalls(LateralRun& run, int level, WDiaphragmMode diaphragm);
void CheckWallStrengths(LateralRun& run, int level, WDiaphragmMode diaphragm);
// Finds the rigidity of the walls from their design.
void AssignWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm);

// These two functions are called once for each storey, after the last pass of its design.
void AssembleWallLoads(LateralRun& run, int level);
void CheckGypsumShare(LateralRun& run, int level);  // Canada: checks the share of the shear on gypsum board
// Finds the walls that are built alike, and gives them one number in the report. Called at the end of the run.
void GroupEqualDesigns(LateralRun& run);
