#pragma once
// What a wall with force transfer around openings needs: enough wall above, below and beside them.
#include <optional>

#include "building/walls/PieceLimits.h"

enum class ForceTransferFault : int {
  NearEdge = 1,        // an opening is too near to the top or the bottom of the wall
  PierTooSlender = 2,  // beside an opening
  PierTooNarrow = 3,   // likewise, or an opening reaches the wall's end
};

// Nothing for other walls, and for those without openings. Against earthquakes pieces may have to be wider.
std::optional<ForceTransferFault> CheckForceTransfer(const WShearWall& wall, const PieceRules& rules,
                                                     WForceGroup group = WForceGroup::Wind);

// What the user was doing.
enum class ForceTransferEdit : int { WallForm = 0, Opening = 1, Wall = 2, ForceTransferWalls = 3 };
std::string DescribeForceTransferFault(ForceTransferFault fault, const WShearWall& wall, ForceTransferEdit edit,
                                       bool severalWalls, int o86Edition);
