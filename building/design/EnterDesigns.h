#pragma once
// A building whose walls are entered as they were designed.
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

// For the design of one kind of diaphragm. False where no wall was designed for it.
bool EnterDesigns(WStructure& structure, const BuildingDesignResults& results, WDiaphragmMode diaphragm);
