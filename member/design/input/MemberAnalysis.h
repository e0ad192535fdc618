#pragma once
// Converts a member's spans, supports and loads into the input of the analysis, and analyses it.
#include "analysis/AnalysisEngine.h"
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

// True if the member is designed for a concentrated live load that moves along it. That depends on
// the settings, the usage and the country.
bool IsDesignedForConcentratedLoad(const WMember& member, const WAnalysisSettings& settings);

// DescribeAnalysis returns the input for the analysis of a member, AnalyzeMember the results. Call
// WMember::PlaceLoadsForAnalysis before either.
AnalysisInput DescribeAnalysis(const WMember& member, const DesignSettings& settings);
WAnalysis AnalyzeMember(const WMember& member, const DesignSettings& settings);
