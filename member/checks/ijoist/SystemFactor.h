#pragma once
// The system factor of I-joists: the increase for sharing loads in a floor or roof, in editions that have such a rule.
#include "member/checks/DesignRun.h"

// Returns KH in Canada and Cr in the US: by the species of the flanges, or as listed for the product. Returns 1 for
// I-joists that are installed with the program, since their listed moments include load sharing. Returns nothing for
// others if the edition has no such rule, or if they don't share loads.
std::optional<float> GetIJoistSystemFactor(const ServiceConditions& service, const Candidate& candidate);
