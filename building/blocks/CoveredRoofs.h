#pragma once
// Where blocks meet, a part of one roof lies inside another block: no wind reaches it.
#include "building/blocks/FaceOutline.h"
#include "building/blocks/WBlock.h"

// As seen on the panel's side.
FaceOutline GetOutline(const WRoofPanel& panel);
// Those parts of a panel that other blocks cover.
std::vector<FaceOutline> FindCoveredParts(const WRoofPanel& panel, const WBlockArray& blocks);
// Those that lie behind the roof of a block which comes out of the panel, for wind that meets the panel.
std::vector<FaceOutline> FindPartsBehind(const WRoofPanel& panel, const WBlock& block);
// The gables and high sides of sheds that stand against a gable or the high side of a shed, of neighbours with as many
// storeys. Those across a gap don't.
std::vector<const WRoofPanel*> FindEndsAgainst(const WBlockArray& blocks, const WRoofPanel& end);
// What they hide of it. The wind reaches the rest.
std::vector<FaceOutline> FindRoofsAgainst(const WBlockArray& blocks, const WRoofPanel& end);
// What neighbours' roofs and walls hide of the end of a roof that runs on over them. Where one is narrower or
// lower, stands aside or has a hip, a gable is left.
std::vector<FaceOutline> FindRoofsBeside(const WBlockArray& blocks, const WRoofPanel& end);
