#pragma once
// Chooses what the user left open of a wall: the first construction that suffices, from light to heavy.
#include <functional>
#include <limits>
#include <optional>

#include "building/capacity/WallCheck.h"

// What is thought of one construction. A closer field of nails helps only where wind pulls them out.
struct ConstructionVerdict {
  bool passes = false, nailsPulled = false;
  float worst = 0;  // the largest ratio
};
using JudgeConstruction = std::function<ConstructionVerdict(const WallConstruction&)>;
// Where none passes the one with the least ratio; nothing when that is not below the limit. Of two sides that differ
// the second gets closer nails and thicker panels only where the first one does not suffice.
std::optional<WallConstruction> SearchConstruction(const JudgeConstruction& judge, const WallConstruction& entered,
                                                   const LayoutDesignSettings& settings,
                                                   float limit = std::numeric_limits<float>::max());

// For the forces of one check. The strongest one where none suffices. The verdict of `check` is that of the
// construction handed back.
WallConstruction FindConstruction(WallCheck& check, const WallConstruction& entered,
                                  const LayoutDesignSettings& settings);

// Canada: more hold-downs where walls fail: at the ends of the line, of the walls, at last of every piece. Begins with
// those that a wall has.
std::vector<HolddownArrangement> GetArrangementsToTry(const LateralRun& run, HolddownArrangement now);
