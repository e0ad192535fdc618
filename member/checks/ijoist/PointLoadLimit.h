#pragma once
// Checks the point loads between the supports of a pinned truss against the largest one that its chord carries.
#include "member/checks/DesignRun.h"

bool CheckLargestPointLoad(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
