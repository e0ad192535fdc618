#pragma once
// Choices that are not the usual ones, on which a list of sections or a span table rests. The report of one section
// shows them by its factors.
#include "memberapp/report/Report.h"

void PrintUnusualSettings(const ReportInput& input, ReportSection& out);
