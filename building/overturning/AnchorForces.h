#pragma once
// Load factors of the forces at the ends of walls, and what these sum up to.
#include "building/lateral/LateralRun.h"

// SDS, US: as the loads were generated with, else that of the site.
float GetDesignSDS(const WStructure& structure, const LayoutDesignSettings& settings, int direction);

// On dead load against tension, where forces are of the level that deflections have: service wind, whole earthquakes.
float GetDeflectionDeadFactor(WForceGroup group);

struct VerticalFactors {
  float resisting = 1, adding = 1;  // of dead load, against tension and under compression
  float uplift = 1;
  float vertical = 0;     // Ev over the dead load: US earthquakes shake up and down too
  float overturning = 1;  // Canada: Jx, of seismic overturning above the storey
  float overstrength = 1;
};
VerticalFactors GetVerticalFactors(const LateralRun& run, int level, int direction, DesignRow row,
                                   WDiaphragmMode diaphragm, AnchorageUse use);

// Writes the total and the factors that made it.
void Combine(AnchorPlace& place, const VerticalFactors& factors);
