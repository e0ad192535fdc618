#pragma once
#include "member/checks/DesignRun.h"

// Returns the factors on the tabulated values of a candidate. `searchedSizes`: its section isn't from the
// catalogue, so that the size factors follow the rules of the standard. For a supporting member,
// `service` holds the conditions of that member.
ModificationFactors ComputeTQRAdjustmentFactors(const ServiceConditions& service, const Candidate& candidate,
                                                const DesignRun& run, bool searchedSizes = false);
