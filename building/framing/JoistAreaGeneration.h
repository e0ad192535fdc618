#pragma once
#include <vector>

#include "building/framing/WDiaphragm.h"

// Joist areas between the parallel walls of one storey that can carry joists, as far as cross walls reach from one to
// the other. `model` gives everything but place, supports and label; the new areas are added to `areas`.
void GenerateAreasBetweenWalls(std::vector<const WFrame*> supportingWalls, const std::vector<const WFrame*>& crossWalls,
                               const WDiaphragm& model, WDiaphragmArray& areas);
