#pragma once
// Builds the report of a beam or column from its sections.
#include "memberapp/report/ReportInput.h"

// Builds the report for the kind of run: the check of a section, a list of suggested sections, a span table or a web
// hole table. The CSV records of a check make the file of the design check, those of a list the file of design results.
Report BuildMemberReport(const ReportInput& input);
