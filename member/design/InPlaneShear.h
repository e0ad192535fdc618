#pragma once
// Wind, earthquake and earth pressure in the plane of a wall panel.
#include "member/WMember.h"
#include "member/design/DesignRun.h"

// Per length of the panel, by load type. Without a length of its own nothing can be said: infinite.
InPlaneForces DescribeInPlaneForces(const WMember& member);
bool CheckInPlaneShear(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
