#pragma once
// The member as its design sees it, taken from the one that the user described.
#include "member/checks/DesignRun.h"
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

DesignedMember DescribeMember(const WMember& member, const DesignSettings& settings);
