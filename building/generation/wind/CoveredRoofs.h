#pragma once
// Where blocks meet, a part of one roof lies inside another block: no wind reaches it.
#include "building/blocks/WBlock.h"
#include "building/generation/wind/FaceOutline.h"

// As seen on the panel's side.
FaceOutline GetOutline(const WRoofPanel& panel);
// Those parts of a panel that other blocks cover.
std::vector<FaceOutline> FindCoveredParts(const WRoofPanel& panel, const WBlockArray& blocks);
// Those that lie behind the roof of a block which comes out of the panel, for wind that meets the panel.
std::vector<FaceOutline> FindPartsBehind(const WRoofPanel& panel, const WBlock& block);
