#pragma once
// The seismic force of the whole building with the numbers that make it, below the table of storeys.
#include "layoutapp/report/BuildingReport.h"

void AddBaseShear(const BuildingReportInput& input, const SeismicForces& seismic, DocumentSection& section);
