#pragma once
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// What a fire does to the member, and how its resistance is shown: none where fire is not designed for.
FireExposure DescribeFire(const WMember& member, const WGravityDesignSettings& settings);

// Minutes that the boards on a side hold the fire off.
float GetMembraneTime(const WMember& member, FireSide side, const WGravityDesignSettings& settings);
