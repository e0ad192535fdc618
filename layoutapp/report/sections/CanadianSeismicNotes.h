#pragma once
// Adds the requirements of NBC and CSA O86 for storeys under earthquakes, below the table of seismic forces.
#include "layoutapp/report/ReportSections.h"

void AddCanadianSeismicNotes(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);

// Returns the condition for high seismicity or, if `high` is false, the opposite condition. High seismicity means
// IeFaSa(0.2) >= 0.35 or, from NBC 2020, seismic category SC3 or SC4.
const char* GetHighSeismicText(const LayoutDesignSettings& settings, bool high);
// Returns the importance of the building in words, or null if it is normal.
const char* GetImportanceText(const BuildingReportInput& input);
// From NBC 2020: returns the name of a design for the more frequent earthquake, or an empty
// text if the design is for the stronger one.
std::string GetAdditionalDesign(const BuildingReportInput& input);
// Returns the clause by which no storey may be less stiff than the one above, or null if that is allowed.
const char* GetStoreyStiffnessClause(const BuildingReportInput& input);
// Returns the NBC clause for storey drift under earthquakes.
const char* GetDriftClause(const BuildingReportInput& input);
// True if the building has an irregularity that isn't permitted, with the diaphragms of `place`.
bool HasForbiddenIrregularity(const BuildingReportInput& input, const ReportPlace& place);
// Returns a warning if a wall is offset from the one below, or an empty text. Even if the offset is permitted, the
// supports of the wall have to resist the wall's capacity.
std::string DescribeOffsetWalls(const BuildingReportInput& input, WDiaphragmMode diaphragm);
// O86 11.8: true if the anchorage of walls has to be stronger than the force on the wall, as
// is required in regions of high seismicity.
bool IsAnchorageRaised(const BuildingReportInput& input);
