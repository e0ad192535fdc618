#pragma once
// The concentrated load that moves over joists, and load sharing among the plies of a beam.
#include "memberapp/choices/MemberInput.h"

class WMember;

bool HasThreePlies(const WMember& member);  // or more, or any number
// As is usual once a beam or column has them. While it has, the user's choice stays.
void ShareLoadAmongPlies(MemberInput& input);

// The moving concentrated live load, with the settings that ask for it.
void RemoveConcentratedLoad(MemberInput& input);
