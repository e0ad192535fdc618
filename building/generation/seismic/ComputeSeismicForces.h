#pragma once
// Computes the seismic forces of the building and its storeys, which follow from their weights.
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

SeismicForces ComputeSeismicForces(const WStructure& structure, const WBuildingSite& site,
                                   const LayoutDesignSettings& settings, SeismicRun earthquake, RunFindings& findings);
