#pragma once
// The concentrated load that moves over joists, and load sharing among the plies of a beam.
#include "memberapp/choices/MemberInput.h"

class WMember;

bool HasThreePlies(const WMember& member);  // three or more, or an open number
// Sets the usual load sharing when a beam or column gets that many plies. While it has them, the user's choice stays.
void ShareLoadAmongPlies(MemberInput& input);

// Removes the moving concentrated live load, and resets the settings that ask for it.
void RemoveConcentratedLoad(MemberInput& input);
