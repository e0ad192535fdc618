#pragma once
// CALCULATIONS: the values behind the checks. The lines of each standard, and those that they share.
#include "memberapp/report/checks/CheckedSection.h"

void PrintLimitStatesDesignCalculations(const CheckedSection& checked, ReportSection& out);
void PrintAllowableStressDesignCalculations(const CheckedSection& checked, ReportSection& out);

void PrintFireCalculations(const ReportInput& input, ReportSection& out);
void PrintLateralStabilityLines(const CheckedSection& checked, ReportSection& out);
void PrintAxialSlendernessLine(const CheckedSection& checked, ReportSection& out);
void PrintBearingAtAngle(const CheckedSection& checked, ReportSection& out);

// On one line as long as it has room; further lines begin with `indent`.
void PrintValues(const ReportInput& input, const std::vector<std::string>& values, std::string_view indent,
                 ReportSection& out, std::string_view separator = "; ");

// With their units: "1324 lbs".
std::string DescribeForce(float force);
std::string DescribeMoment(float moment);
std::string DescribeSize(float length);  // in inches or millimetres
