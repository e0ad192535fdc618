#pragma once
#include "building/framing/WDiaphragm.h"
#include "building/walls/WShearWall.h"

// Adds rectangular joist areas that cover the floor of a storey, for any plan with right angles. The joists span
// between outer walls of the orientation `supports`. `model` gives everything but place, supports and label.
void GenerateJoistAreas(const WWallArray& walls, int level, WLineOrientation supports, float elevation,
                        const WDiaphragm& model, WDiaphragmArray& areas);
