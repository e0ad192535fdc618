#pragma once
// What a report says about the fire that a member is exposed to, and about the floor on its joists.
#include "memberapp/report/Report.h"

void PrintFireExposure(const ReportInput& input, ReportSection& out);
// Why the component additive method gives no rating: ends the sentence "... cannot be used because ". Else empty.
std::string GetFireSeparationNote(const ReportInput& input);

// Subfloor, bracing, ceiling and topping, where they count for vibration or stiffness. Else empty, as the next.
std::string DescribeFloorAssembly(const ReportInput& input);
std::string DescribeIJoistFloor(const ReportInput& input);  // its assembly, or its subfloor alone
// The assembly of the I-joist vibration check, and whether the bearings need stiffeners.
void PrintFloorAssemblyNote(const ReportInput& input, ReportSection& out);
std::string SummariseFloorAssembly(const ReportInput& input);  // its text; empty without a vibration check
bool HasConcreteTopping(const ReportInput& input);             // one that is counted for vibration
