#pragma once
// Reports missing and contradictory values in the user's own material databases, and how the design deals with them.
#include <string>
#include <vector>

#include "member/checks/DesignRun.h"
#include "member/results/MemberDesignData.h"

// Returns sentences for the log and the report about missing values that count as zero, and about layers
// that don't add up to the panel's thickness.
std::vector<std::string> DescribeMissingValues(const DesignRun& run, const Candidate& candidate);
// Returns sentences about strengths and stiffnesses that the material database lacks, where the design used the value
// of another face or another direction of the section. That value may be too high. Call it after the checks.
std::vector<std::string> DescribeReplacedValues(const DesignRun& run, const Candidate& candidate,
                                                const MemberDesignData& results);
