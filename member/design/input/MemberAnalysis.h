#pragma once
// The analysis of a member: its spans, supports and loads as the analysis engine takes them.
#include "analysis/AnalysisEngine.h"
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

// The concentrated live load that moves along the member, where the user wants it: by usage and country.
bool IsDesignedForConcentratedLoad(const WMember& member, const WAnalysisSettings& settings);

// The loads have to be placed (WMember::PlaceLoadsForAnalysis).
AnalysisInput DescribeAnalysis(const WMember& member, const DesignSettings& settings);
WAnalysis AnalyzeMember(const WMember& member, const DesignSettings& settings);
