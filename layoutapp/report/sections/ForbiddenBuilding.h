#pragma once
// Warns of buildings that aren't permitted in this seismic category. The results of their design must not be used.
#include "layoutapp/report/ReportSections.h"

// US: warns of extreme irregularities that were entered or found.
void AddForbiddenIrregularities(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);
// Adds all warnings of buildings that aren't permitted, below a table of results.
void AddForbiddenBuilding(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);
