#pragma once
// What I-joists gain in a floor or roof by sharing their load, in the editions whose makers count on that.
#include "member/checks/DesignRun.h"

// KH in Canada, Cr in the US: by the material of the flanges, or as listed for the product. None where the edition has
// no such rule or the joists share no load.
std::optional<float> GetIJoistSystemFactor(const ServiceConditions& service, const Candidate& candidate);
