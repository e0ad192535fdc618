#pragma once
// Writes the part CALCULATIONS of a report, with the values behind the checks. The first two functions are each
// for one design method, all others for both.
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
std::string DescribeSize(float length);  // returns a length in inches or millimetres, with the unit
