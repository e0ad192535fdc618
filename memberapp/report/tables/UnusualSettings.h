#pragma once
// Prints the settings that affect a list of suggested sections or a span table, and differ from the usual ones. The
// report of a single section needs no such list, since it shows the factors.
#include "memberapp/report/Report.h"

void PrintUnusualSettings(const ReportInput& input, ReportSection& out);
