#pragma once
// What the spacing of joists and studs does to their loads.
#include "memberapp/choices/MemberInput.h"

// Forces that were typed as a line load across the members, and the concentrated live load, stay what they were typed
// as.
void SetSpacingKeepingLoads(WMember& member, float spacing);

// The moving concentrated live load, with the settings that ask for it.
void RemoveConcentratedLoad(MemberInput& input);
