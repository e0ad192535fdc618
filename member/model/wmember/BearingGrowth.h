#pragma once

class WMember;

// Where a member is entered by clear spans, bearing lengths that the design finds move everything behind them. Both
// functions return how far a place has moved since it was typed. Places are measured from the face of the first
// support: `typed` as it was entered, `place` as it is now.
float GetMoveSinceTyped(const WMember& member, float typed);
float GetMoveOfPlace(const WMember& member, float place);
