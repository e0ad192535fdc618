#pragma once
// Designs the connectors that transfer loads on one face of a built-up member to its other plies.
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// True if the connectors of the member can be designed. The rules are those of one maker's laminated beams; other
// members have no connectors, whatever their file says.
bool TakesPlyConnectors(const WMember& member);

// Designs the connectors for one candidate. The results are empty if it has
// only one ply, or if no connector was chosen.
FasteningResults DesignBuiltUpFastening(const WMember& member, const DesignRun& run, const Candidate& candidate);
// Returns the sentence that explains a status other than Good.
const std::string& DescribeFasteningFault(FasteningStatus status);
