#pragma once
// The axial force that loads cause in a sloped member. Its supports only press upwards, so the part of the member below
// a support hangs from it.
#include "member/checks/shared/MomentPlaces.h"

// Returns the tension along the member beside an interior support. Returns 0 at all other places, under compression,
// and for I-joists and steel, which have no listed tension strength.
float GetPullAlongSlope(const DesignRun& run, const Candidate& candidate, int entry, int span, const MomentPlace& at);
