#pragma once

class WMember;

// The user may enter a member by clear spans, and type positions of loads before the design finds the
// bearing lengths. Longer bearings then move everything beyond them. Both functions return how far a
// position has moved since it was typed. Positions are measured from the face of the first support: `typed`
// as the user entered it, `place` as it is now.
float GetMoveSinceTyped(const WMember& member, float typed);
float GetMoveOfPlace(const WMember& member, float place);
