#pragma once
// Section values of built-up beams without the holes of the bolts that join their plies.
#include "member/checks/DesignRun.h"

// Positions are measured from the first support of the member. Without bolt holes
// these functions return the gross values.
float GetNetShearArea(const Candidate& candidate, const FasteningResults& fastening, float position);
// At a notch this is the smaller one of the section moduli for the two faces.
float GetNetSectionModulus(const Candidate& candidate, const FasteningResults& fastening, float position,
                           float notch = 0);
