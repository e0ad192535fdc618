#pragma once
// What the spacing of joists and studs does to their loads.
#include "memberapp/choices/MemberInput.h"

// Forces that were typed as a line load across the members stay what they were typed as. `width`: over which they were
// spread until now; 0 where they were those of one member, which they then stay.
void KeepForcesAcross(WMember& member, float width);
// So does the concentrated live load.
void SetSpacingKeepingLoads(WMember& member, float spacing, float width);

// The moving concentrated live load, with the settings that ask for it.
void RemoveConcentratedLoad(MemberInput& input);
