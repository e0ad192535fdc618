#pragma once
// How much of the building's seismic force a storey resists; what resists more than a third asks for redundancy.
#include "building/lateral/results/SeismicForces.h"

class WStructure;
struct LayoutDesignSettings;

// ASCE 7 12.3.4.2: more than 35 % of the base shear. Seismic loads that the user entered count with those generated. A
// direction without any base shear counts as more.
bool ResistsMoreThan35Percent(const WStructure& structure, const SeismicForces& forces,
                              const LayoutDesignSettings& settings, int level, int direction);
