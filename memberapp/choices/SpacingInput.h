#pragma once
// Functions of the spacing input that other forms call too. They set the load sharing of built-up members, and remove
// the moving concentrated load from members that aren't designed for it.
#include "memberapp/choices/MemberInput.h"

class WMember;

bool HasThreePlies(const WMember& member);  // true for three or more plies, and if the design chooses the number
// Sets the usual load sharing of a built-up beam or column. Call this when the member gets three plies or more. The
// strength is increased only if at least three members share the load (TQR 4.3.9). The user can change it afterwards.
void ShareLoadAmongPlies(MemberInput& input);

// Removes the moving concentrated live load, and resets the settings that ask for it.
void RemoveConcentratedLoad(MemberInput& input);
