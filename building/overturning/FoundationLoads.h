#pragma once
// The dead load and the uplift that the lowest walls of a shear line hand down to the foundation, without load factors.
// For drawings alone: the forces of the design go down by the ends of the walls.
#include "building/lateral/results/BuildingDesignResults.h"

// Loads of level 0. What stands above an opening comes down at its edges.
WLoadArray FindFoundationLoads(const BuildingDesignResults& results, int line);

// Dead load less uplift, where both act. What the uplift exceeds is left as uplift.
WLoadArray SubtractUplift(const WLoadArray& loads);
