#pragma once
// The largest point load that the chord of a pinned truss takes between its supports.
#include "member/checks/DesignRun.h"

bool CheckLargestPointLoad(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
