#pragma once
// A slope as the user reads and types it: in degrees, or as a rise in 12 if the preferences say so.
#include "memberapp/choices/MemberInput.h"

FieldState ShowSlope(const MemberInput& input, int control, float degrees);
Refusal TakeSlope(const MemberInput& input, const FieldEntry& entry, float& degrees);
