#pragma once
// Writes the reactions at each support of a member: first the unfactored ones by load type, then the factored
// ones. The rows of the bearings follow below.
#include "common/loads/LoadCodes.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/Report.h"

void WriteReactionsSection(const ReportInput& input, ReportSection& out);

// Returns the unfactored reaction of a support to the loads of one type: the largest, or the uplift if no load presses
// on the support. Dead load includes self-weight.
float GetUnfactoredReaction(const ReportInput& input, int support, WMemberLoadType type);
// Wind, earthquake and impact loads may press on a support in one case and lift it in another. GetUnfactoredReaction
// then returns only the pressure, and this function the uplift. Returns 0 if loads of this type don't do both.
float GetOtherReaction(const ReportInput& input, int support, WMemberLoadType type);
// True if the bearing of some support is governed by another combination than that of its largest reaction.
bool HasCriticalReactions(const ReportInput& input);
// Returns the force for which the ratio of the support's own wood was calculated. Its combination
// may differ from that of the member above.
float GetForceOnSupport(const BearingResults::Support& bearing);
bool HasForcesOnSupports(const ReportInput& input);
// Formats a force, or the force divided by the spacing if reactions of joists are shown so.
std::string FormatReaction(const ReportInput& input, float force, int width);
