#pragma once
// Steps of a building design that find what lifts and holds down the walls. design/DesignBuilding.cpp has their order.
#include "building/lateral/LateralRun.h"

// Steps for each storey, from the top one down.
void PlaceGravityLoadsOnWalls(LateralRun& run, int level);
// US: finds where perforated walls above pull at openings and gaps.
void BuildGapAndOpeningLoads(LateralRun& run, int level);
void PlacePostsUnderForces(LateralRun& run, int level);  // adds posts that stand on lintels
void CollectWallLoads(LateralRun& run, int level);       // Canada: finds the forces from above at the ends of segments

// Steps in each pass for one kind of diaphragm. ComputeShearLineLevels computes the forces at the ends of segments and
// in hold-downs. It also runs with HolddownState::Tight, to find forces before bolts slip in their holes.
void ComputeShearLineLevels(LateralRun& run, int level, WDiaphragmMode diaphragm,
                            HolddownState holddowns = HolddownState::Loose);
void AssignEndForcesToSegments(LateralRun& run, int level, WDiaphragmMode diaphragm);

// Steps for each storey, after its last pass.
void PlacePostsUnderLoads(LateralRun& run, int level);  // adds posts that don't stand on lintels
void AttachLoadsToOpenings(LateralRun& run, int level);
// US: finds the seismic forces perpendicular to walls.
void ComputeOutOfPlaneForces(LateralRun& run, int level, WDiaphragmMode diaphragm);

// Steps at the end of the run.
void CheckHolddowns(LateralRun& run);
void SplitShearLineLoads(LateralRun& run);
