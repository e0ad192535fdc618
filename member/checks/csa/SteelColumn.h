#pragma once
#include "member/checks/DesignRun.h"

// Checks a hollow steel column under axial force and bending: S16 13.8.3 and 13.9.
bool CSACheckSteelColumn(const DesignRun& run, const Candidate& candidate, int entry, int span,
                         MemberDesignData& results);
