#pragma once
// The dead load and the uplift that the lowest walls of a shear line transfer to the foundation, without load factors.
// They are for drawings only: in the design, forces go to the foundation at the ends of the walls.
#include "building/lateral/results/BuildingDesignResults.h"

// Returns the loads that a shear line puts on the foundation, as loads on level 0. What stands above an
// opening acts at the edges of the opening.
WLoadArray FindFoundationLoads(const BuildingDesignResults& results, int line);

// Returns the dead load less the uplift where both act. Where uplift is larger, the difference stays as uplift.
WLoadArray SubtractUplift(const WLoadArray& loads);
