#pragma once
// The sections that a search found, with their ratios. The records of this table make the CSV file of design results.
#include "memberapp/report/Report.h"

void PrintDesignResultsTable(const ReportInput& input, ReportSection& out);
