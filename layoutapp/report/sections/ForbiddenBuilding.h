#pragma once
// What a building may not be where earthquakes are as strong as here. The results of its design then count for nothing.
#include "layoutapp/report/ReportSections.h"

// US: extreme irregularities, entered or found.
void AddForbiddenIrregularities(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);
// All of it, below results that would otherwise be taken for a design.
void AddForbiddenBuilding(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);
