#pragma once
// What the rules for braced walls make of a whole building.
#include "building/bracing/BracedBands.h"
#include "building/lateral/RunFinding.h"

// The first wall that stands in the band, or else reaches into it; -1 for none.
int FindWallOfBand(const WStructure& structure, int line, int level, const WBracedWallBand& band);

// Why the building is not braced as the rules ask. Empty when it is.
RunFindings FindBracingFaults(const WStructure& structure, const LayoutParts& settings);
