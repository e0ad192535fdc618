#pragma once
// Checks wall panels for shear in their plane by wind, earthquakes and earth pressure.
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// True for loads that cause shear in the plane of a wall panel. Only Canada includes earth pressure.
bool CountsInPlane(const WLoad& load);
// Returns the in-plane forces per length of the panel, by load type; factored in Canada. They
// are infinite if the panel has no length.
InPlaneForces DescribeInPlaneForces(const WMember& member);
bool CheckInPlaneShear(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
