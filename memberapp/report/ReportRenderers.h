#pragma once
// Writes a report as plain text or as comma-separated values.
#include <string>

#include "memberapp/report/Report.h"

std::string RenderText(const ReportSection& section);
std::string RenderText(const Report& report);

// Returns a line for each record, with its label, the line number from 0 on and the value.
std::string RenderCsv(const Report& report);

enum class ResultsCsv { DesignCheck, DesignResults, AnalysisResults };
// Returns the path of a results file in the folder of the document: "Beam 3 OXR_12_0_0_7 Design Check.csv".
std::string GetResultsCsvPath(std::string_view documentPath, ResultsCsv file);
