#pragma once

class WMember;

// If a member is entered by clear spans, longer bearings move everything beyond them. Such lengths are found by the
// design, after loads were typed. Both functions return how far a position has moved since then. Positions are measured
// from the face of the first support: `typed` as it was entered, `place` as it is now.
float GetMoveSinceTyped(const WMember& member, float typed);
float GetMoveOfPlace(const WMember& member, float place);
