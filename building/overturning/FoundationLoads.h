#pragma once
// Finds the dead load and the uplift that the lowest walls of a shear line transfer to the foundation, without load
// factors. Only drawings show these loads. The design uses the forces at the ends of the walls instead.
#include "building/lateral/results/BuildingDesignResults.h"

// Returns the loads that a shear line puts on the foundation, as loads on level 0. Loads above an
// opening act at the edges of the opening.
WLoadArray FindFoundationLoads(const BuildingDesignResults& results, int line);

// Subtracts the uplift from the dead load at each place. Where the uplift is larger, the
// result contains the difference as uplift.
WLoadArray SubtractUplift(const WLoadArray& loads);
