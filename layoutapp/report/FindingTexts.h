#pragma once
// The texts that describe a run's findings to the user.
#include <string>
#include <vector>

#include "building/lateral/RunFinding.h"

class WStructure;
struct SideDesign;

// Returns the text of a finding, such as "Level 2, wall 1-2-1: ...". `structure`: the building that was designed.
std::string DescribeFinding(const RunFinding& finding, const WStructure& structure);
// Describes an entry that still has the value of a new building, in the units that the user sees.
std::string DescribeEntryAsNew(const RunFinding& finding);
// Writes a line for each finding, failures first: at most `most` lines, then the number of findings left out.
std::string DescribeFindings(const RunFindings& findings, const WStructure& structure, size_t most = 12);

// Returns why the sheathing of a side has no strength; null if it has some.
const char* GetMissingStrength(const SideDesign& side);
