#pragma once
// What strengthens an I-joist at a support: panels on its web or a piece of I-joist.
#include "member/checks/DesignRun.h"

// Before the other checks: the piece that each support gets. A choice that is open takes the first that suffices.
void ChooseReinforcement(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);

// One edition: the fasteners of the pieces at cantilevers.
bool CheckReinforcementFasteners(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
