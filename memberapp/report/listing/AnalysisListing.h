#pragma once
// The listing of an analysis: loads, combinations, the forces under each, and their load-duration factors. Its records
// are the analysis results CSV file.
#include "memberapp/report/Report.h"

Report BuildAnalysisListing(const ReportInput& input);  // empty without an analysis

// Its sections.
void WriteListingCombinations(const ReportInput& input, ReportSection& out);
void WriteListingResultTables(const ReportInput& input, ReportSection& out);
void WriteLoadDurationListing(const ReportInput& input, ReportSection& out);

inline constexpr int ListingWidth = 83;
