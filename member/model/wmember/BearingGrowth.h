#pragma once

class WMember;

// Between clear spans, bearings that the design finds move what stands behind them. How far a place has moved since it
// was typed, from the face of the first support; `place` is where it was typed, or where it stands now.
float GetMoveSinceTyped(const WMember& member, float typed);
float GetMoveOfPlace(const WMember& member, float place);
