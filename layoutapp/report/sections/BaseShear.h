#pragma once
// Adds a table with the base shear of the building, and the values from which it is calculated.
#include "layoutapp/report/BuildingReport.h"

void AddBaseShear(const BuildingReportInput& input, const SeismicForces& seismic, DocumentSection& section);
