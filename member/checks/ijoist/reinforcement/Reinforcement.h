#pragma once
// The reinforcement of I-joists at supports: panels on the web, or a piece of I-joist.
#include "member/checks/DesignRun.h"

// Chooses the reinforcement at each support, before the other checks. If the user left the kind
// open, takes the first one that suffices.
void ChooseReinforcement(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);

// Checks the fasteners of the reinforcement at cantilevers. Only one edition has this check.
bool CheckReinforcementFasteners(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
