#pragma once
#include "member/checks/DesignRun.h"

// Returns the factors on the tabulated values of a candidate. `searchedSizes`: true if the section isn't
// from the catalogue; the size factors then follow the rules of the standard. For a supporting member,
// `service` holds the conditions of that member.
ModificationFactors ComputeTQRAdjustmentFactors(const ServiceConditions& service, const Candidate& candidate,
                                                const DesignRun& run, bool searchedSizes = false);
