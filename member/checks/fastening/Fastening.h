#pragma once
// The connectors that pass loads on one face of a built-up member to its other plies.
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// The rules are those of one maker's laminated beams. Other members have no connectors, whatever their file says.
bool TakesPlyConnectors(const WMember& member);

// For one candidate of a member of several plies whose connectors are to be designed; else nothing is found.
FasteningResults DesignBuiltUpFastening(const WMember& member, const DesignRun& run, const Candidate& candidate);
// The sentence for a status that is not Good.
const std::string& DescribeFasteningFault(FasteningStatus status);
