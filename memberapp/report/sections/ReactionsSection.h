#pragma once
// The reactions of a member by support, unfactored by load type and factored, above the rows of its bearings.
#include "common/loads/LoadCodes.h"
#include "memberapp/report/Report.h"

void WriteReactionsSection(const ReportInput& input, ReportSection& out);

// The one that counts: the largest, or an uplift where that is all there is. Dead load includes the own weight.
float GetUnfactoredReaction(const ReportInput& input, int support, WMemberLoadType type);
// The bearing of some support is governed by another combination than that of its largest reaction.
bool HasCriticalReactions(const ReportInput& input);
// A force, or that force per spacing where the reactions of joists are shown so.
std::string FormatReaction(const ReportInput& input, float force, int width);
