#pragma once
// Chooses the values of a wall that the user left to the design: the first
// construction that suffices, from light to heavy.
#include <functional>
#include <limits>
#include <optional>

#include "building/capacity/WallCheck.h"

// The result of checking a construction. `nailsPulled`: true if wind pulls the nails out of the studs. Closer nails in
// the field of the panels would then help.
struct ConstructionVerdict {
  bool passes = false, nailsPulled = false;
  float worst = 0;  // rating of the construction: the lower, the better
};
using JudgeConstruction = std::function<ConstructionVerdict(const WallConstruction&)>;
// Returns the first construction that passes by `judge`. If none passes, returns the one with the lowest rating, or
// nothing if all ratings are `limit` or more. If the user entered different sheathing on the two sides, one side is
// strengthened first, and the other one only if that doesn't suffice.
std::optional<WallConstruction> SearchConstruction(const JudgeConstruction& judge, const WallConstruction& entered,
                                                   const LayoutDesignSettings& settings,
                                                   float limit = std::numeric_limits<float>::max());

// Returns a construction for the forces of `check`: the lightest one that passes. If none passes, returns the one with
// the lowest rating (WallCheck::Verdict::GetWorst). Afterwards `check` holds the verdict on the returned construction.
WallConstruction FindConstruction(WallCheck& check, const WallConstruction& entered,
                                  const LayoutDesignSettings& settings);

// Returns the hold-down arrangements to try if walls fail, beginning with the present one, `now`. In
// Canada each next arrangement has more hold-downs: at the ends of the shear line, then at the ends of
// each wall, then at the ends of each segment.
std::vector<HolddownArrangement> GetArrangementsToTry(const LateralRun& run, HolddownArrangement now);
