#pragma once
// The wall form of other programs than Tolvane: braced walls have neither hold-downs nor dead loads, for loads alone
// only the place of a wall counts, and where floors are framed walls may stand askew.
#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/choices/walls/WallChanges.h"

void FitToProgram(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                  FieldStates& fields);
