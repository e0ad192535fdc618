#pragma once
// Computes the resistance of wood perpendicular to grain, under studs and under the bearing plates of rods.
#include "building/lateral/LateralRun.h"

struct IBearingPlate;
float GetRodPlateBearing(const LateralRun& run, int wall, const IBearingPlate& plate);
