#pragma once
#include "building/framing/WDiaphragm.h"
#include "building/walls/WShearWall.h"

// Adds the joist areas of a storey, at this elevation: rectangles whose joists span between its outer walls along
// `supports`. Together they cover any plan with square corners. `model` gives all but place, supports and label.
void GenerateJoistAreas(const WWallArray& walls, int level, WLineOrientation supports, float elevation,
                        const WDiaphragm& model, WDiaphragmArray& areas);
