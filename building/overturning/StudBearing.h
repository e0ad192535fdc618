#pragma once
// Computes the resistance of wood perpendicular to grain, under studs and under the bearing plates of rods.
#include "building/lateral/LateralRun.h"

struct IBearingPlate;
float GetRodPlateBearing(const LateralRun& run, int wall, const IBearingPlate& plate);
// Returns the compression that the plate under the end studs of a
// segment resists, perpendicular to its grain.
float GetEndStudBearing(const LateralRun& run, int wall, int segment, int end, WForceGroup group);
