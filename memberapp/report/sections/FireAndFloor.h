#pragma once
// What a report says about the fire that a member is exposed to, and about the floor on its joists.
#include "memberapp/report/Report.h"

void PrintFireExposure(const ReportInput& input, ReportSection& out);
// Returns why the component additive method gives no rating, as the end of the sentence "... cannot
// be used because ". Empty if it gives one.
std::string GetFireSeparationNote(const ReportInput& input);

// These functions describe subfloor, bracing, ceiling and topping if they count for vibration
// or stiffness. Otherwise the text is empty.
std::string DescribeFloorAssembly(const ReportInput& input);
// Describes the floor on an I-joist: the whole assembly if the vibration check for I-joists uses it, otherwise only the
// parts that count for stiffness, or the subfloor.
std::string DescribeIJoistFloor(const ReportInput& input);
// Prints the floor assembly of the I-joist vibration check, and whether the bearings need stiffeners.
void PrintFloorAssemblyNote(const ReportInput& input, ReportSection& out);
// Describes the floor that the vibration check of an I-joist assumes, and says whether the bearings need stiffeners.
// Returns an empty text if there is no such check.
std::string SummariseFloorAssembly(const ReportInput& input);
bool HasConcreteTopping(const ReportInput& input);  // true if a topping counts for vibration
