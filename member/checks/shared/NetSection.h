#pragma once
// Built-up beams lose the holes of the bolts that join their plies.
#include "member/checks/DesignRun.h"

// Positions from the member's first support. Without such holes the gross values.
float GetNetShearArea(const Candidate& candidate, const FasteningResults& fastening, float position);
// Where a notch meets them, the lesser of it at either face.
float GetNetSectionModulus(const Candidate& candidate, const FasteningResults& fastening, float position,
                           float notch = 0);
