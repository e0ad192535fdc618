#pragma once
// What a database of one's own leaves open or contradicts itself in, and what the design does about it.
#include <string>
#include <vector>

#include "member/checks/DesignRun.h"
#include "member/results/MemberDesignData.h"

// Sentences for log and report. Values without which something counts as nothing; layers that don't make the panel.
std::vector<std::string> DescribeMissingValues(const DesignRun& run, const Candidate& candidate);
// After the checks: where the value of another face or direction, which may be higher, stood in for one left open.
std::vector<std::string> DescribeReplacedValues(const DesignRun& run, const Candidate& candidate,
                                                const MemberDesignData& results);
