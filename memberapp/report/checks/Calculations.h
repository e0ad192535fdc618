#pragma once
// Writes CALCULATIONS, the values behind the checks: first the functions of each standard, then those for both.
#include "memberapp/report/checks/CheckedSection.h"

void PrintLimitStatesDesignCalculations(const CheckedSection& checked, ReportSection& out);
void PrintAllowableStressDesignCalculations(const CheckedSection& checked, ReportSection& out);

void PrintFireCalculations(const ReportInput& input, ReportSection& out);
void PrintLateralStabilityLines(const CheckedSection& checked, ReportSection& out);
void PrintAxialSlendernessLine(const CheckedSection& checked, ReportSection& out);
void PrintBearingAtAngle(const CheckedSection& checked, ReportSection& out);

// Writes values on one line for as long as they fit. The next lines start with `indent`.
void PrintValues(const ReportInput& input, const std::vector<std::string>& values, std::string_view indent,
                 ReportSection& out, std::string_view separator = "; ");

// Return values with their units, like "1324 lbs".
std::string DescribeForce(float force);
std::string DescribeMoment(float moment);
std::string DescribeSize(float length);  // in inches or millimetres
