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
// Returns the first construction that `judge` passes. If none passes, returns the one with the least ratio of force to
// strength, or nothing if that ratio isn't below `limit`. If the two sides differ, the second one gets closer nails and
// thicker panels only if strengthening the first one doesn't suffice.
std::optional<WallConstruction> SearchConstruction(const JudgeConstruction& judge, const WallConstruction& entered,
                                                   const LayoutDesignSettings& settings,
                                                   float limit = std::numeric_limits<float>::max());

// Returns a construction for the forces of `check`: the lightest that passes, else the one with the least ratio of
// force to strength. Afterwards `check` holds the verdict on the returned construction.
WallConstruction FindConstruction(WallCheck& check, const WallConstruction& entered,
                                  const LayoutDesignSettings& settings);

// Returns the hold-down arrangements to try if walls fail, beginning with the present one. In Canada more hold-downs
// follow: at the ends of the line, then of the walls, then of every segment.
std::vector<HolddownArrangement> GetArrangementsToTry(const LateralRun& run, HolddownArrangement now);
