#pragma once
// The numbered notes at the end of a member report: the basis of the design, and all its assumptions.
#include "memberapp/report/Report.h"

void PrintDesignNotes(const ReportInput& input, ReportSection& out);  // prints the notes without their heading
// Lists what only the engineer can confirm, in a few words each: "deflection limits, species of the supports".
std::string DescribeAssumptions(const ReportInput& input);
