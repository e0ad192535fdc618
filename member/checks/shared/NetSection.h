#pragma once
// Section values of built-up beams, reduced by the holes for the bolts that join the plies.
#include "member/checks/DesignRun.h"

// Returns the area that resists shear, without the bolt holes at this position. `position`:
// distance from the first support of the member.
float GetNetShearArea(const Candidate& candidate, const FasteningResults& fastening, float position);
// Returns the section modulus without the bolt holes at this position. At a notch, returns the smaller of the values
// for a notch in the top and in the bottom face.
float GetNetSectionModulus(const Candidate& candidate, const FasteningResults& fastening, float position,
                           float notch = 0);
