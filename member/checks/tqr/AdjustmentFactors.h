#pragma once
#include "member/checks/DesignRun.h"

// The factors on the tabulated values of a candidate. `searchedSizes`: its section is not the catalogue's, so that the
// size factors come from the rules of the standard. A supporting member asks with its own conditions.
ModificationFactors ComputeTQRAdjustmentFactors(const ServiceConditions& service, const Candidate& candidate,
                                                const DesignRun& run, bool searchedSizes = false);
