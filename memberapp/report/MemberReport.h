#pragma once
// Builds the report of a beam or column from its parts, such as the loads, the checks and the design notes.
#include "memberapp/report/ReportInput.h"

// Builds the report for the kind of run: the check of a section, a list of suggested sections, a span table or a web
// hole table. Its CSV records become a file too: the file of the design check if a section was checked, the file of
// design results if sections were suggested.
Report BuildMemberReport(const ReportInput& input);
