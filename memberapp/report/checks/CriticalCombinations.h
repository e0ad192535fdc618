#pragma once
// CRITICAL LOAD COMBINATIONS: which one governs each check, and how their names are read.
#include "memberapp/report/Report.h"

void PrintCriticalCombinations(const ReportInput& input, ReportSection& out);
