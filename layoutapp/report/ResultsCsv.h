#pragma once
// Writes the results of a design as comma-separated tables for other programs: one for each kind of result, force and
// diaphragm. Includes results that the user has switched off.
#include <functional>
#include <string>
#include <vector>

#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/report/ReportSections.h"

std::string RenderResultsCsv(const LayoutContent& content, const LayoutResults& results,
                             const LayoutSettings& settings);

// A column of a table. Titles and headings are those that other programs know: most headings begin with a blank.
template <class Row>
struct CsvColumn {
  std::string heading;
  std::function<std::string(const Row&)> text;
};
using CsvRow = std::vector<std::string>;
void AddCsvLines(std::string& text, const std::string& title, const CsvRow& headings, const std::vector<CsvRow>& rows);
// Adds a table, unless there are no rows.
template <class Row>
void AddCsvTable(std::string& text, const std::string& title, const std::vector<CsvColumn<Row>>& columns,
                 const std::vector<Row>& rows) {
  if (rows.empty()) return;
  CsvRow headings;
  for (const CsvColumn<Row>& column : columns) headings.push_back(column.heading);
  std::vector<CsvRow> lines;
  for (const Row& row : rows) {
    CsvRow& line = lines.emplace_back();
    for (const CsvColumn<Row>& column : columns) line.push_back(column.text(row));
  }
  AddCsvLines(text, title, headings, lines);
}

// Functions that add a table to the text, in the order of the file.
using CsvWriter = void(const BuildingReportInput& input, const ReportPlace& place, std::string& text);
CsvWriter WriteShearResultsCsv, WriteHolddownsCsv, WriteDragStrutsCsv, WriteCladdingCsv, WriteDeflectionCsv,
    WriteHolddownDisplacementCsv, WriteStoreyDriftCsv;
// Returns "(Flexible Wind design)", for example.
std::string GetCsvQualifier(const ReportPlace& place);
