#pragma once
// Finds the parts of roofs that lie inside a neighbouring block, so that no wind reaches them.
#include "building/blocks/FaceOutline.h"
#include "building/blocks/WBlock.h"

// Returns the outline of a panel, seen from the side that it faces.
FaceOutline GetOutline(const WRoofPanel& panel);
// Returns the parts of a panel that other blocks cover.
std::vector<FaceOutline> FindCoveredParts(const WRoofPanel& panel, const WBlockArray& blocks);
// Returns the parts of a panel that are sheltered from the wind on its side. They lie behind the roof of `block`,
// a wing whose roof comes out of the panel.
std::vector<FaceOutline> FindPartsBehind(const WRoofPanel& panel, const WBlock& block);
// Returns the gables and high sides of shed roofs that stand directly against `end`, which is one of these too. Only
// neighbours with the same number of storeys count.
std::vector<const WRoofPanel*> FindEndsAgainst(const WBlockArray& blocks, const WRoofPanel& end);
// Returns the parts of `end` that the gables and shed roofs of FindEndsAgainst hide. The wind reaches the rest.
std::vector<FaceOutline> FindRoofsAgainst(const WBlockArray& blocks, const WRoofPanel& end);
// Returns the hidden parts of the end of a roof that continues over its neighbours: the roofs and
// walls of these neighbours hide them. Some of the end stays visible, as a gable, if a neighbour is
// narrower, lower or offset, or has a hip.
std::vector<FaceOutline> FindRoofsBeside(const WBlockArray& blocks, const WRoofPanel& end);
