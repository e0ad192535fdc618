#pragma once
// What the walls of a line and level have in common. Where the settings ask for it, shear walls are sheathed, nailed
// and framed alike. Proprietary walls stand for themselves.
#include <set>

#include "building/structure/WStructure.h"

// What is not built like its design group leaves it, for that of the model where it is built like this one in all.
void TakeMaterials(WShearWall& wall, const WShearWall& model);

bool HasMixedLines(const WStructure& structure);
// Each as the first wall of its line that was rebuilt since `before`, else that stood and counted there then. Names of
// the lines that got walls from elsewhere which are built differently now.
std::set<std::string> MakeLinesAlike(WStructure& structure, const WWallArray& before = {});

// LTRP 4.3.5.5: walls of one line have the same kind of material on a side, though not the same panels.
// Takes the sides that are of another kind. Whether there were any.
bool TakeKind(WShearWall& wall, const WShearWall& model);
// Walls that came to a line since `before` take the kind of those that stand there. Names of such lines.
std::set<std::string> MakeNewcomersOfOneKind(WStructure& structure, const WWallArray& before);

// Walls without a dead load that came to a line since `before` take that of the others, where it is on the whole line.
void LoadNewcomers(WStructure& structure, const WWallArray& before);
