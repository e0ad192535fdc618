#pragma once
// Where the settings ask for it, the shear walls of a line and level are sheathed, nailed and framed alike. Proprietary
// walls stand for themselves.
#include "building/structure/WStructure.h"

bool HasMixedLines(const WStructure& structure);
void MakeLinesAlike(WStructure& structure);  // each as the first one
void BuildLikeLine(WStructure& structure, int newWall);
