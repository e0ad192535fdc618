#pragma once
// The sections that a search found, with their ratios. Its records are the design results CSV file.
#include "memberapp/report/Report.h"

void PrintDesignResultsTable(const ReportInput& input, ReportSection& out);
