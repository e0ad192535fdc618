#pragma once
// Load factors of the forces at the ends of walls, and the totals of these forces.
#include "building/lateral/LateralRun.h"

// US: returns SDS, the design spectral acceleration at short periods (ASCE 7). This is the value with which the seismic
// loads were generated. If no loads were generated, or if the site has changed since then, it is that of the site.
float GetDesignSDS(const WStructure& structure, const LayoutDesignSettings& settings, int direction);

// Returns the factor for the dead load that resists the uplift of a wall end, when the force at this end is used to
// compute deflections. The load factors for strength don't apply then: deflections are computed from wind at service
// level, or from seismic loads that aren't reduced.
float GetDeflectionDeadFactor(WForceGroup group);

struct VerticalFactors {
  float resisting = 1, adding = 1;  // factors of dead load where it resists tension, and where it adds to compression
  float uplift = 1;
  float vertical = 0;     // US: vertical seismic load Ev, as a share of the dead load
  float overturning = 1;  // Canada: factor Jx of the NBC, which reduces the overturning by earthquakes
  float overstrength = 1;
};
VerticalFactors GetVerticalFactors(const LateralRun& run, int level, int direction, DesignRow row,
                                   WDiaphragmMode diaphragm, AnchorageUse use);

// Writes the total force at the end of a wall, and the load factors from which it was computed, into `place`.
void Combine(AnchorPlace& place, const VerticalFactors& factors);
