#pragma once
// The analysis of a member: its spans, supports and loads as the analysis engine takes them.
#include "analysis/AnalysisEngine.h"
#include "member/WMember.h"
#include "member/design/DesignSettings.h"

// The loads have to be placed (WMember::PlaceLoadsForAnalysis).
AnalysisInput DescribeAnalysis(const WMember& member, const DesignSettings& settings);
WAnalysis AnalyzeMember(const WMember& member, const DesignSettings& settings);
