#pragma once
// KH, KT and KS of CSA O86, and the strength factor for design in a fire.
#include <string_view>

#include "member/checks/DesignRun.h"

ModificationFactors ComputeCSAFactors(const ServiceConditions& service, const Candidate& candidate);

// Returns the column of KT and KS: 0 for pieces whose smaller dimension is at most 89 mm, 1 for thicker pieces and
// glulam. Each ply of a built-up member counts as a piece.
int CSASizeColumn(const ServiceConditions& service, const Candidate& candidate);

// True for glulam that is loaded on the wide faces of its laminations and has no values
// for that. It is designed as lumber on edge.
bool IsGlulamAsLumber(const ServiceConditions& service, const Candidate& candidate);

// True for glulam that is no thicker than one lamination. It has the size factors of lumber, unless
// its maker states values about both axes.
bool IsThinGlulam(const Candidate& candidate);

// Returns the factor from the specified strength to the mean strength under short-term loads, O86 annex B.
float CSAFireStrengthFactor(const Candidate& candidate, const WGravityDesignSettings& gravity);
