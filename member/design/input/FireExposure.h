#pragma once
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// Returns how a fire affects the member, and by which method its resistance is checked. The
// method is None if no fire design is wanted.
FireExposure DescribeFire(const WMember& member, const WGravityDesignSettings& settings);

// Returns the minutes for which the boards on a side protect the member.
float GetMembraneTime(const WMember& member, FireSide side, const WGravityDesignSettings& settings);
