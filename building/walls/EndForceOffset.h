#pragma once
#include "building/anchorage/WHolddown.h"
#include "building/framing/WOpening.h"

struct HolddownSettings;

// What determines how far from the end of a wall, or of a segment next to an opening, the overturning force acts.
// Tension acts in the bolt of the hold-down or in the rod, compression in the middle of the end studs. Where dead load
// alone holds the end down, the anchor bolt of the bottom plate is assumed 2 in from the studs.
struct EndForcePlace {
  const WOpeningSide& end;
  float studWidth = 0;                  // width of one stud; at least 1.5 in is used
  const WHolddown* holddown = nullptr;  // the product at this end; null: none
  bool proprietary = false;             // true: only the offset in the settings is known
  bool compressed = false;
  bool heldByDeadLoad = false;  // Canada: there is no hold-down
};
float GetEndForceOffset(const EndForcePlace& place, const HolddownSettings& settings);
