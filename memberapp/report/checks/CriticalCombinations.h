#pragma once
// Writes CRITICAL LOAD COMBINATIONS: the combination that governs each check, and how to read its name.
#include "memberapp/report/Report.h"

void PrintCriticalCombinations(const ReportInput& input, ReportSection& out);
