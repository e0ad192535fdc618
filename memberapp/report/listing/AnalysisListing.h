#pragma once
// The listing of an analysis: loads, combinations, the forces in each combination and load duration factors. Its CSV
// records form the file of analysis results.
#include "memberapp/report/Report.h"

Report BuildAnalysisListing(const ReportInput& input);  // empty without an analysis

// Write the sections of the listing.
void WriteListingCombinations(const ReportInput& input, ReportSection& out);
void WriteListingResultTables(const ReportInput& input, ReportSection& out);
void WriteLoadDurationListing(const ReportInput& input, ReportSection& out);

inline constexpr int ListingWidth = 83;
