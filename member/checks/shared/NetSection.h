#pragma once
// Section values of built-up beams without the holes of the bolts that join their plies.
#include "member/checks/DesignRun.h"

// Returns the area that resists shear. `position`: from the first support of the member. Without bolt
// holes, both functions return the gross value.
float GetNetShearArea(const Candidate& candidate, const FasteningResults& fastening, float position);
// Returns the section modulus; at a notch, the smaller of the values for a notch in the top and in the bottom face.
float GetNetSectionModulus(const Candidate& candidate, const FasteningResults& fastening, float position,
                           float notch = 0);
