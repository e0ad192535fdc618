#pragma once
// The system factor of I-joists: the increase for sharing loads in a floor or roof, in editions that have such a rule.
#include "member/checks/DesignRun.h"

// Returns KH in Canada and Cr in the US: by the species of the flanges, or as listed for the product. Nothing if the
// edition has no such rule, or if the joists don't share loads.
std::optional<float> GetIJoistSystemFactor(const ServiceConditions& service, const Candidate& candidate);
