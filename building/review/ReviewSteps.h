#pragma once
// Steps of a building design that compare its input and results with what is usual. design/DesignBuilding.cpp has their
// order.
#include "building/lateral/LateralRun.h"

// Steps at the start of the run.
void CheckWindSurfaces(LateralRun& run);  // checks that wind acts on each surface
void CheckWindMethod(LateralRun& run);
void ExplainMissingWind(LateralRun& run);
void CompareEnteredWind(LateralRun& run);  // US: compares entered wind loads with the wind at the site

// Steps at the end of the run.
void TellOfEndingLines(LateralRun& run);
void TellOfMissingLoads(LateralRun& run);
void TellOfDoubtfulValues(LateralRun& run);
void TellOfRoofsOverOpenGround(LateralRun& run);
void TellOfEntriesAsNew(LateralRun& run);
void RefuseVeneerOnWalls(LateralRun& run);
// Checks that the last cycle confirms the SDS, redundancy and torsion that the design assumed.
void CheckConsistency(LateralRun& run);
void CompareUplift(LateralRun& run);     // compares the entered uplift with that of the site
void CompareDeadLoads(LateralRun& run);  // compares dead loads on the walls with the seismic weight
