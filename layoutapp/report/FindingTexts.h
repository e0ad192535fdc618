#pragma once
// What a run has found, as the user reads it.
#include <string>
#include <vector>

#include "building/lateral/RunFinding.h"

class WStructure;
struct SideDesign;

// "Level 2, wall 1-2-1: ...". Positions are those of the structure that was designed.
std::string DescribeFinding(const RunFinding& finding, const WStructure& structure);
std::string DescribeEntryAsNew(const RunFinding& finding);  // in the units of the display
// One a line, failures first; at most `most` of them, with the number of those left out.
std::string DescribeFindings(const RunFindings& findings, const WStructure& structure, size_t most = 12);

// Why the sheathing of a side has no strength; null where it has some.
const char* GetMissingStrength(const SideDesign& side);
