#pragma once
#include "building/lateral/LateralRun.h"

// The forces at the ends of a level's walls with the checks of what holds them, in place of those written before.
float GetNegligibleForce();                     // that nothing has to hold
inline constexpr float AgainstNothing = 10000;  // the ratio of a force to no capacity
HolddownResult::Check CompareWithCapacity(float demand, float capacity);

// What bears the ends of walls that do not go on below bears what these do in strong earthquakes: ASCE 7 12.3.3.3,
// O86 11.8.
bool HasStrongSupports(const LateralRun& run);

bool HasHolddownResults(const LateralRun& run);  // now: they are those of the last cycle
void WriteHolddownResults(LateralRun& run, int level, WDiaphragmMode diaphragm);
