#pragma once
// The concentrated load that moves over joists.
#include "memberapp/choices/MemberInput.h"

// The moving concentrated live load, with the settings that ask for it.
void RemoveConcentratedLoad(MemberInput& input);
