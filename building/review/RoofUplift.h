#pragma once
// Finds out which roofs the entered wind uplift acts on.
#include "building/lateral/LateralRun.h"

// Returns the distance from the side of a block up to which walls and loads count as standing on that side.
float GetMostFromSide();

// True if the wind of the site is known. Users who enter wind loads themselves may leave the site with the default
// wind.
bool IsWindKnown(const LateralRun& run);

// Returns the total uplift that was entered on walls that support a roof. Uplift on walls below another storey is left
// out: it is often the same uplift, entered again for each level.
float GetUpliftBelowRoofs(const LateralRun& run);
