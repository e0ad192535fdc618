#pragma once
// The reactions of a member by support, unfactored by load type and factored, above the rows of its bearings.
#include "common/loads/LoadCodes.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/Report.h"

void WriteReactionsSection(const ReportInput& input, ReportSection& out);

// The one that counts: the largest, or an uplift where that is all there is. Dead load includes the own weight.
float GetUnfactoredReaction(const ReportInput& input, int support, WMemberLoadType type);
// The force that lifts a beam's support where another wind, earthquake or impact presses on it; else 0.
float GetOtherReaction(const ReportInput& input, int support, WMemberLoadType type);
// The bearing of some support is governed by another combination than that of its largest reaction.
bool HasCriticalReactions(const ReportInput& input);
// The wood of a support may be governed by yet another one than the member above it: the force that its ratio is of.
float GetForceOnSupport(const BearingResults::Support& bearing);
bool HasForcesOnSupports(const ReportInput& input);
// A force, or that force per spacing where the reactions of joists are shown so.
std::string FormatReaction(const ReportInput& input, float force, int width);
