#pragma once
// What NBC and CSA O86 ask of storeys against earthquakes, below the table of seismic forces.
#include "layoutapp/report/ReportSections.h"

void AddCanadianSeismicNotes(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);

// "IeFaSa(0.2) >= 0.35", from NBC 2020 "the seismic category is SC3 or SC4"; and the opposite.
const char* GetHighSeismicText(const LayoutDesignSettings& settings, bool high);
// Null for buildings of normal importance.
const char* GetImportanceText(const BuildingReportInput& input);
// From NBC 2020 what a design for the more frequent earthquake is called; empty for that of the stronger one.
std::string GetAdditionalDesign(const BuildingReportInput& input);
// By which no storey may be less stiff than the one above; null where one may.
const char* GetStoreyStiffnessClause(const BuildingReportInput& input);
// The clause of the NBC for the drift of storeys under earthquakes.
const char* GetDriftClause(const BuildingReportInput& input);
// One that the building may not have, with diaphragms of the place.
bool HasForbiddenIrregularity(const BuildingReportInput& input, const ReportPlace& place);
// Permitted or not, what bears a wall that is offset from the one below has to take the wall's capacity. Empty: none
// is.
std::string DescribeOffsetWalls(const BuildingReportInput& input, WDiaphragmMode diaphragm);
// O86 11.8: where earthquakes are strong, what anchors a wall is stronger than the wall needs.
bool IsAnchorageRaised(const BuildingReportInput& input);
