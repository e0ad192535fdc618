#pragma once
#include "building/lateral/LateralRun.h"

// Returns the force at the end of a wall up to which no hold-down is needed.
float GetNegligibleForce();
inline constexpr float AgainstNothing = 10000;  // ratio of force to capacity if there is no capacity
HolddownResult::Check CompareWithCapacity(float demand, float capacity);

// True if the supports of walls that don't continue below have to resist the overstrength of these walls
// in earthquakes: ASCE 7 12.3.3.3, O86 11.8.
bool HasStrongSupports(const LateralRun& run);

// True if the forces at wall ends are stored now. This is so in the last cycle of a
// design, and if only forces are computed.
bool HasHolddownResults(const LateralRun& run);
// Stores the forces at the ends of the walls on a level. Also stores whether the hold-downs, rods and studs there
// resist them. Replaces the results of the last pass.
void WriteHolddownResults(LateralRun& run, int level, WDiaphragmMode diaphragm);
