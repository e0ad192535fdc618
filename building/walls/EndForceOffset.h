#pragma once
#include "building/anchorage/WHolddown.h"
#include "building/framing/WOpening.h"

struct HolddownSettings;

// How far from the end of a wall, or of a piece beside an opening, the force of overturning acts there: in the bolt of
// the hold-down or the rod, under compression in the middle of the studs. Where dead load alone holds the end, the
// anchor bolt of the bottom plate is taken to stand 2 in beside the studs.
struct EndForcePlace {
  const WOpeningSide& end;
  float studWidth = 0;                  // of one stud; the usual one at least
  const WHolddown* holddown = nullptr;  // the product that stands there
  bool proprietary = false;             // of such a wall only the settings' own offset is known
  bool compressed = false;
  bool heldByDeadLoad = false;  // Canada: no hold-down stands there
};
float GetEndForceOffset(const EndForcePlace& place, const HolddownSettings& settings);
