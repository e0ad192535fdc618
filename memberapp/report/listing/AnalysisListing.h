#pragma once
// The listing of an analysis: loads, combinations, the forces in each combination and load duration factors. Its CSV
// records form the file of analysis results.
#include "memberapp/report/Report.h"

Report BuildAnalysisListing(const ReportInput& input);  // returns an empty report if there is no analysis

// Each of these functions writes one section of the listing: combinations, forces, or load duration factors.
void WriteListingCombinations(const ReportInput& input, ReportSection& out);
void WriteListingResultTables(const ReportInput& input, ReportSection& out);
void WriteLoadDurationListing(const ReportInput& input, ReportSection& out);

inline constexpr int ListingWidth = 83;
