#pragma once
// Wind, earthquake and earth pressure in the plane of a wall panel.
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// Canada has earth pressure beside them.
bool CountsInPlane(const WLoad& load);
// Per length of the panel, by load type; factored in Canada. Without a length of its own nothing can be said: infinite.
InPlaneForces DescribeInPlaneForces(const WMember& member);
bool CheckInPlaneShear(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
