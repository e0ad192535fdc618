#pragma once
// Checks that a force-transfer wall has enough wall above, below and beside its openings.
#include <optional>

#include "building/walls/PieceLimits.h"

enum class ForceTransferFault : int {
  NearEdge = 1,        // an opening is too near to the top or the bottom of the wall
  PierTooSlender = 2,  // a pier next to an opening
  PierTooNarrow = 3,   // a pier next to an opening, or an opening reaches the wall's end
};

// Returns the first fault, or nothing. Only force-transfer walls with openings can have one.
// Earthquakes may require wider segments than wind.
std::optional<ForceTransferFault> CheckForceTransfer(const WShearWall& wall, const PieceRules& rules,
                                                     WForceGroup group = WForceGroup::Wind);

// What the user was doing when the fault was found.
enum class ForceTransferEdit : int { WallForm = 0, Opening = 1, Wall = 2, ForceTransferWalls = 3 };
std::string DescribeForceTransferFault(ForceTransferFault fault, const WShearWall& wall, ForceTransferEdit edit,
                                       bool severalWalls, int o86Edition);
