#pragma once
// Published unit shears of sheathed walls.
#include <optional>

#include "building/framing/Sheathing.h"

struct PublishedShear {
  float seismic = 0, wind = 0;  // allowable, lb/ft
  unsigned notes = 0;
};

// Of one side as it is nailed, in the US; none where the standard has no value. Narrower spacings count as the next
// wider one.
std::optional<PublishedShear> FindUsUnitShear(const SheathingSide& side, float studSpacing);
