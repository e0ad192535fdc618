#pragma once
// The numbered load combinations below the loads of a report, and the words that the listing shares with it.
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "memberapp/report/Report.h"

void PrintLoadCombinations(const ReportInput& input, ReportSection& out);

// The US set of combinations: "ASD Basic from ASCE 7-16 2.4".
std::string GetLoadCombinationName(const WGravityDesignSettings& gravity, BuildingCode code);
std::string GetLoadCombinationName(const ReportInput& input);
// US: 0.6 W under allowable stress design, 1.0 W under LRFD.
bool TakesWindAtStrengthLevel(const WGravityDesignSettings& gravity, BuildingCode code);
// The entries from 1 up to this one are listed: the moving load at its first position stands for all.
int GetLastListedCombination(const ReportInput& input);
std::string WithoutPosition(std::string name);                       // of the moving load: "D+Lc" for "D+Lc@4.8"
void PrintLoadLegend(const ReportInput& input, ReportSection& out);  // the letters of load types and of patterns

// The weight per length behind the results of combination 0. While the section is open it is 1 kN/m.
float GetListedSelfWeight(const ReportInput& input);
std::string DescribeListedSelfWeight(const ReportInput& input);  // "results shown here are based on 9.352 plf"
void PrintSelfWeightScaling(const ReportInput& input, ReportSection& out);
