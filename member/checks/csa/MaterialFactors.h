#pragma once
// KH, KT and KS of CSA O86, and the strength that a fire finds.
#include <string_view>

#include "member/checks/DesignRun.h"

ModificationFactors ComputeCSAFactors(const ServiceConditions& service, const Candidate& candidate);

// Column of KT and KS: 0 for pieces of which the smaller dimension is at most 89 mm, 1 for thicker ones and glulam. The
// plies of a built-up member are pieces of their own.
int CSASizeColumn(const ServiceConditions& service, const Candidate& candidate);

// Glulam loaded on the wide faces of its laminations, without values for it, is designed as lumber on edge.
bool IsGlulamAsLumber(const ServiceConditions& service, const Candidate& candidate);

// Glulam no thicker than a lamination has the size factors of lumber, unless its maker rates it about both axes.
bool IsThinGlulam(const Candidate& candidate);

// From the specified strength to the average one of short duration, O86 annex B.
float CSAFireStrengthFactor(const Candidate& candidate, const WGravityDesignSettings& gravity);
