#pragma once
// Keeps the materials of all shear walls on one line and level the same, if the settings ask for it: their sheathing,
// nailing and studs. Proprietary walls are left out.
#include <set>

#include "building/structure/WStructure.h"

// Gives a wall the sheathing, nailing and studs of the model. The wall leaves its design group unless it is then built
// like the model in every respect: in that case it joins the model's group.
void TakeMaterials(WShearWall& wall, const WShearWall& model);

bool HasMixedLines(const WStructure& structure);
// Gives all walls of a line the materials of one of them: the first one that was rebuilt since `before`, or else the
// first that already stood there as a shear wall. Returns the names of the lines on which existing walls changed.
std::set<std::string> MakeLinesAlike(WStructure& structure, const WWallArray& before = {});

// Replaces the sides of a wall whose kind of material differs from that of the model, and returns true if there were
// any. LTRP 4.3.5.5: walls of one line have the same kind of material on a side, but the panels may differ.
bool TakeKind(WShearWall& wall, const WShearWall& model);
// Gives walls that came to a line since `before` the kind of material of the walls already there. Returns the names
// of the lines on which this changed a wall.
std::set<std::string> MakeNewcomersOfOneKind(WStructure& structure, const WWallArray& before);

// Gives walls without a dead load that came to a line since `before` the dead load of the walls already
// there, if that load covers the whole line.
void LoadNewcomers(WStructure& structure, const WWallArray& before);
