#pragma once
// The texts that describe a run's findings to the user.
#include <string>
#include <vector>

#include "building/lateral/RunFinding.h"

class WStructure;
struct SideDesign;

// "Level 2, wall 1-2-1: ...". Positions are those of the structure that was designed.
std::string DescribeFinding(const RunFinding& finding, const WStructure& structure);
std::string DescribeEntryAsNew(const RunFinding& finding);  // in the units of the display
// Writes a line for each finding, failures first: at most `most` lines, then the number of findings left out.
std::string DescribeFindings(const RunFindings& findings, const WStructure& structure, size_t most = 12);

// Returns why the sheathing of a side has no strength; null if it has some.
const char* GetMissingStrength(const SideDesign& side);
