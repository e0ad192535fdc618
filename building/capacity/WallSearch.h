#pragma once
// Chooses the values of a wall that the user left to the design: the first
// construction that suffices, from light to heavy.
#include <functional>
#include <limits>
#include <optional>

#include "building/capacity/WallCheck.h"

// The result of checking a construction. `nailsPulled`: wind pulls out the nails, so
// that closer nails in the field would help.
struct ConstructionVerdict {
  bool passes = false, nailsPulled = false;
  float worst = 0;  // largest ratio of force to strength
};
using JudgeConstruction = std::function<ConstructionVerdict(const WallConstruction&)>;
// Returns the first construction that passes by `judge`. If none passes, returns the one with the least ratio of force
// to strength, or nothing if that ratio is `limit` or more. If the two sides differ, the first one is strengthened
// first, and the second one only if that doesn't suffice.
std::optional<WallConstruction> SearchConstruction(const JudgeConstruction& judge, const WallConstruction& entered,
                                                   const LayoutDesignSettings& settings,
                                                   float limit = std::numeric_limits<float>::max());

// Returns a construction for the forces of `check`: the lightest that passes, else the one with the least ratio of
// force to strength. Afterwards `check` holds the verdict on the returned construction.
WallConstruction FindConstruction(WallCheck& check, const WallConstruction& entered,
                                  const LayoutDesignSettings& settings);

// Returns the hold-down arrangements to try if walls fail, beginning with the present one, `now`. In
// Canada each next arrangement has more hold-downs: at the ends of the shear line, then at the ends of
// each wall, then at the ends of each segment.
std::vector<HolddownArrangement> GetArrangementsToTry(const LateralRun& run, HolddownArrangement now);
