#pragma once
// The reactions of a member by support, unfactored by load type and factored, above the rows of its bearings.
#include "common/loads/LoadCodes.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/Report.h"

void WriteReactionsSection(const ReportInput& input, ReportSection& out);

// Returns the unfactored reaction of a support to the loads of one type: the largest, or the uplift if no load presses
// on the support. Dead load includes self-weight.
float GetUnfactoredReaction(const ReportInput& input, int support, WMemberLoadType type);
// Returns the uplift on a beam's support if another wind, earthquake or impact load
// presses on the same support; otherwise 0.
float GetOtherReaction(const ReportInput& input, int support, WMemberLoadType type);
// True if the bearing of some support is governed by another combination than that of its largest reaction.
bool HasCriticalReactions(const ReportInput& input);
// Returns the force for which the ratio of the support's own wood was calculated. Its combination
// may differ from that of the member above.
float GetForceOnSupport(const BearingResults::Support& bearing);
bool HasForcesOnSupports(const ReportInput& input);
// Formats a force, or the force divided by the spacing if reactions of joists are shown so.
std::string FormatReaction(const ReportInput& input, float force, int width);
