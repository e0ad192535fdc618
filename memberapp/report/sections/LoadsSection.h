#pragma once
// The loads of a member as they were entered, and the combinations that are made of them.
#include "memberapp/report/Report.h"

void WriteLoadsSection(const ReportInput& input, ReportSection& out);      // of the report files: heading, rows, notes
void WriteListingLoadTable(const ReportInput& input, ReportSection& out);  // of the analysis listing: no own weight

// The parts of it that the page shares: a row for each load, and the notes below them.
void PrintLoadRows(const ReportInput& input, ReportSection& out);
void PrintLoadNotes(const ReportInput& input, ReportSection& out);
