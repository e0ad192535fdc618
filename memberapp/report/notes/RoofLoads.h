#pragma once
// The live load that every roof has to carry, even if little snow falls on it.
#include <string>

#include "common/settings/GravityDesignSettings.h"

class WMember;

struct RoofLoads {
  float dead = 0, snow = 0, live = 0;  // loads per area, as entered
  float borneArea = 0;                 // carried by a beam: tributary width times span; 0 for joists and panels
};

// Returns the least live load on roofs (ASCE 7 4.8, NBC table 4.1.5.3) if neither the entered live load nor the snow
// reaches it; otherwise 0. `rise`: rise of the slope over its run. Also returns 0 for a dead load of up to 5 psf: such
// a light roof counts as one without sheathing, such as a pergola, which needs no live load.
float FindMissingRoofLoad(const RoofLoads& loads, float rise, const WGravityDesignSettings& gravity);
// Describes the roof live load that is missing, as in "20 psf at least (ASCE 7 4.8)". `onBeam`: true for a level beam,
// which doesn't show how steep the roof is. Steep roofs need less load, so the US text then says this too.
std::string DescribeMissingRoofLoad(float load, bool onBeam = false);
