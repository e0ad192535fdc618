#pragma once
// Judges a whole building by the rules for braced walls.
#include "building/bracing/BracedBands.h"
#include "building/lateral/RunFinding.h"
// Returns the first wall that lies within the band, or else the first one that reaches into it; -1 if there is none.
int FindWallOfBand(const WStructure& structure, int line, int level, const WBracedWallBand& band);
// Returns the name of a band: that of its line, with a letter if the line has several bands, as in 1b.
std::string GetBandName(const WStructure& structure, int line, const BracedBandResults::Bands& bands, size_t band);
// Returns 2 if both sides of the wall brace alike, otherwise 1.
int CountBracedSides(const WShearWall& wall, bool byLength);

// Returns the message that bands stand too far apart. `greatest`: the permitted distance; 0: the rules don't
// cover the site, and the message says so.
std::string DescribeWideSpacing(float greatest);

// Message that houses in the US aren't judged. The rules are those of the National Building Code of Canada, and US
// sites have no such wind pressures and spectral accelerations.
inline constexpr const char* BracingIsCanadian =
    "The program has only the Canadian rules for braced walls, and does not check houses in the US.";

// Returns the reasons why the building isn't braced as the rules require; empty if it is.
RunFindings FindBracingFaults(const WStructure& structure, const LayoutParts& settings);
