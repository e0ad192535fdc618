#pragma once
// The numbered load combinations below the loads of a report, and texts that the analysis listing uses too.
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "memberapp/report/Report.h"

void PrintLoadCombinations(const ReportInput& input, ReportSection& out);

// Returns the name of the US set of combinations, as in "ASD Basic from ASCE 7-16 2.4".
std::string GetLoadCombinationName(const WGravityDesignSettings& gravity, BuildingCode code);
std::string GetLoadCombinationName(const ReportInput& input);
// US: true if the combinations expect wind at strength level: 0.6 W in allowable stress design, 1.0 W in LRFD.
bool TakesWindAtStrengthLevel(const WGravityDesignSettings& gravity, BuildingCode code);
// Returns the last combination that is listed; the first is 1. The moving load is listed only at its first position.
int GetLastListedCombination(const ReportInput& input);
std::string WithoutPosition(std::string name);  // removes the position of the moving load: "D+Lc" for "D+Lc@4.8"
void PrintLoadLegend(const ReportInput& input, ReportSection& out);  // explains the letters of load types and patterns

// Returns the self-weight per length in the listed results of combination 0, which consists of self-weight only. While
// the program searches for a section, the true self-weight isn't known. The results are then listed for 1 kN/m, and the
// search multiplies them by the self-weight of each section.
float GetListedSelfWeight(const ReportInput& input);
// Returns a text like "results shown here are based on 9.352 plf".
std::string DescribeListedSelfWeight(const ReportInput& input);
void PrintSelfWeightScaling(const ReportInput& input, ReportSection& out);
