#pragma once
// Converts the member that the user described into the form that the design reads.
#include "member/checks/DesignRun.h"
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

DesignedMember DescribeMember(const WMember& member, const DesignSettings& settings);
