#pragma once
// What wood under studs, and under the plate of a rod, bears across its grain.
#include "building/lateral/LateralRun.h"

struct IBearingPlate;
float GetRodPlateBearing(const LateralRun& run, int wall, const IBearingPlate& plate);
