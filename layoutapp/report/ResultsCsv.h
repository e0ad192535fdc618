#pragma once
// The results of a design as comma-separated tables, which other programs read: one for each kind of result, force and
// diaphragm. What the user has switched off is there too.
#include <string>
#include <vector>

#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/report/ReportSections.h"

std::string RenderResultsCsv(const LayoutContent& content, const LayoutResults& results,
                             const LayoutSettings& settings);

// A table: titles and headings as those programs know them, and rows of as many cells as the heading names.
using CsvRow = std::vector<std::string>;
void AddCsvTable(std::string& text, const std::string& title, const std::string& heading,
                 const std::vector<CsvRow>& rows);

// What adds a table to the text, in the order of the file. "(Flexible Wind design)".
using CsvWriter = void(const BuildingReportInput& input, const ReportPlace& place, std::string& text);
CsvWriter WriteShearResultsCsv, WriteHolddownsCsv, WriteDragStrutsCsv, WriteCladdingCsv, WriteDeflectionCsv,
    WriteHolddownDisplacementCsv, WriteStoreyDriftCsv;
std::string GetCsvQualifier(const ReportPlace& place);
