#pragma once
// Enters designed constructions into the walls of a building, as if the user had typed them.
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

// Enters the constructions that were designed for one kind of diaphragm into the walls of `structure`.
// Returns false if no wall was designed for it.
bool EnterDesigns(WStructure& structure, const BuildingDesignResults& results, WDiaphragmMode diaphragm);
