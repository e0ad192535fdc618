#pragma once
// Builds the report of a beam or column from its sections.
#include "memberapp/report/ReportInput.h"

// Builds the report for the kind of run: the check of a section, a list of suggested sections, a span table or a web
// hole table. Its CSV records are those of the design check or, for a search, of the design results.
Report BuildMemberReport(const ReportInput& input);
