#pragma once
// What wood under studs, and under the plate of a rod, bears across its grain.
#include "building/lateral/LateralRun.h"

struct BearingFactors {
  float moisture = 1, temperature = 1;
};
// Framing that is wet when it is built in counts as wet.
BearingFactors GetBearingFactors(const LayoutDesignSettings& settings);

struct IBearingPlate;
float GetRodPlateBearing(const LateralRun& run, int wall, const IBearingPlate& plate);
