#pragma once
// A report as the text of its file, and as comma-separated values.
#include <string>

#include "memberapp/report/Report.h"

std::string RenderText(const ReportSection& section);
std::string RenderText(const Report& report);

// A line for each record: its label, the number of the line from 0, its value.
std::string RenderCsv(const Report& report);

enum class ResultsCsv { DesignCheck, DesignResults, AnalysisResults };
// Beside the document: "Beam 3 OXR_12_0_0_7 Design Check.csv".
std::string GetResultsCsvPath(std::string_view documentPath, ResultsCsv file);
