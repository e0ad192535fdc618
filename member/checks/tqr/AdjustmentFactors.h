#pragma once
#include "member/checks/DesignRun.h"

// Returns the factors on the tabulated values of a candidate. For a supporting member, `service` holds the conditions
// of that member.
ModificationFactors ComputeTQRAdjustmentFactors(const ServiceConditions& service, const Candidate& candidate,
                                                const DesignRun& run);
