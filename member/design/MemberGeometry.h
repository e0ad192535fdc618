#pragma once
// The member as its design sees it, taken from the one that the user described.
#include "member/WMember.h"
#include "member/design/DesignRun.h"
#include "member/design/DesignSettings.h"

DesignedMember DescribeMember(const WMember& member, const DesignSettings& settings);
