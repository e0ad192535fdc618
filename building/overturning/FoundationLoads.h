#pragma once
// Finds the dead load and the uplift that the lowest walls of a shear line transfer to the foundation, without load
// factors. Only drawings show these loads. The design uses the forces at the ends of the walls instead.
#include "building/lateral/results/BuildingDesignResults.h"

// Returns the loads that a shear line puts on the foundation, as loads on level 0. Loads above an
// opening act at the edges of the opening.
WLoadArray FindFoundationLoads(const BuildingDesignResults& results, int line);

// Returns the dead load less the uplift where both act. Where uplift is larger, the difference stays as uplift.
WLoadArray SubtractUplift(const WLoadArray& loads);
