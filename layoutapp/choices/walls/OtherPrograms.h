#pragma once
// Adjusts the wall form to other programs than Tolvane. Braced walls have neither hold-downs nor dead loads. In the
// program for loads alone, only the position of a wall counts. In the program that frames buildings, walls may be skew.
#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/choices/walls/WallChanges.h"

void FitToProgram(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                  FieldStates& fields);
