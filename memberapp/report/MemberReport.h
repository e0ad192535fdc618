#pragma once
// The report files of a beam or column: which sections they have, and in which order.
#include "memberapp/report/ReportInput.h"

// By the kind of the input: the check of a section, the sections that pass, a span table or a web-hole table. Its CSV
// records are the design check, or the design results of a search.
Report BuildMemberReport(const ReportInput& input);
