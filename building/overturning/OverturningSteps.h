#pragma once
// Steps of a building design that find what lifts and holds down the walls. design/DesignBuilding.cpp has their order.
#include "building/lateral/LateralRun.h"

// These functions are called for each storey before its first pass. Storeys are designed from the top one down.
void PlaceGravityLoadsOnWalls(LateralRun& run, int level);
// US: finds where perforated walls of the level above stand over an opening, or over a gap between two walls, and pull
// upward there.
void BuildGapAndOpeningLoads(LateralRun& run, int level);
void PlacePostsUnderForces(LateralRun& run, int level);  // adds posts that stand on lintels
void CollectWallLoads(LateralRun& run, int level);       // Canada: finds the forces from above at the ends of segments

// These two functions are called in each pass, for one kind of diaphragm at a time. ComputeShearLineLevels
// computes the forces at the ends of segments and in hold-downs. It also runs with HolddownState::Tight, to find
// forces before bolts slip in their holes.
void ComputeShearLineLevels(LateralRun& run, int level, WDiaphragmMode diaphragm,
                            HolddownState holddowns = HolddownState::Loose);
void AssignEndForcesToSegments(LateralRun& run, int level, WDiaphragmMode diaphragm);

// These functions are called for each storey after its last pass.
void PlacePostsUnderLoads(LateralRun& run, int level);  // adds posts that don't stand on lintels
void AttachLoadsToOpenings(LateralRun& run, int level);
// US: finds the seismic forces perpendicular to walls.
void ComputeOutOfPlaneForces(LateralRun& run, int level, WDiaphragmMode diaphragm);

// These functions are called once, when all storeys have been designed.
void CheckHolddowns(LateralRun& run);
void SplitShearLineLoads(LateralRun& run);
