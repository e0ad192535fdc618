#pragma once
// The loads of a member as they were entered, and the combinations that are made of them.
#include "common/report/ReportColumns.h"
#include "memberapp/report/Report.h"

// Writes the loads into a report: heading, rows, notes and load combinations.
void WriteLoadsSection(const ReportInput& input, ReportSection& out);
// Writes the loads into the analysis listing, without self-weight.
void WriteListingLoadTable(const ReportInput& input, ReportSection& out);

// A load in words. The text file and the page show the same cells.
struct LoadCells {
  std::string name, type, distribution, pattern;
  std::string location, magnitude;  // each has the values at the start and at the end of the load
  std::string unit, orientation;
  std::vector<CsvRecord> records;
};
std::vector<ReportColumn<LoadCells>> GetLoadColumns(const ReportInput& input);
std::vector<LoadCells> GetLoadRows(const ReportInput& input);  // returns the entered loads and the self-weight

void PrintLoadNotes(const ReportInput& input, ReportSection& out);
