#pragma once
// Unit shear strength of a wall in the US, force per stored length.
#include "building/lateral/results/WallResults.h"
#include "building/walls/PieceLimits.h"

struct WallStrength {
  BySide<SideDesign> sides;
  SideRule rule = SideRule::Sum;
  float capacity = 0;  // of both sides together
};

// Of one full-height piece, for a wall built as `construction`. `piece`: its position among the wall's pieces.
WallStrength GetPieceStrength(const WShearWall& wall, const WallConstruction& construction, int piece,
                              WForceGroup group, const PieceRules& rules);
