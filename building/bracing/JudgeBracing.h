#pragma once
// What the rules for braced walls make of a whole building.
#include "building/bracing/BracedBands.h"
#include "building/lateral/RunFinding.h"

// The first wall that stands in the band, or else reaches into it; -1 for none.
int FindWallOfBand(const WStructure& structure, int line, int level, const WBracedWallBand& band);

// "1b": the line's name, with a letter where it has several.
std::string GetBandName(const WStructure& structure, int line, const BracedBandResults::Bands& bands, size_t band);
int CountBracedSides(const WShearWall& wall, bool byLength);  // that are alike as bracing

std::string DescribeWideSpacing(float greatest);  // that bands stand further apart; 0: the site is beyond the rules

// The National Building Code's: its wind pressures and spectral accelerations are no values of sites in the US.
inline constexpr const char* BracingIsCanadian =
    "The rules for braced walls are those of Canada. Houses in the US are not judged.";

// Why the building is not braced as the rules ask. Empty when it is.
RunFindings FindBracingFaults(const WStructure& structure, const LayoutParts& settings);
