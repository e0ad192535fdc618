#pragma once
// Prints settings that differ from the usual ones and affect a section list or span table. The report of a
// single section shows them by its factors.
#include "memberapp/report/Report.h"

void PrintUnusualSettings(const ReportInput& input, ReportSection& out);
