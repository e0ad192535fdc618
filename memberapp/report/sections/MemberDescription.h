#pragma once
// DESIGN DATA: what a member is, and how it is supported. Lines in the files, a paragraph on the page.
#include "memberapp/report/Report.h"

void PrintDesignData(const ReportInput& input, ReportSection& out);
std::string DescribePanelOrientation(const ReportInput& input);  // CLT: names the axis along the span
std::string DescribeLaminations(const ReportInput& input);       // laminations of glulam, for the page; otherwise empty

bool HasFireRetardantTreatment(const ReportInput& input);
bool IsHeldAtEndsOnly(const ReportInput& input);  // true: only the end supports brace the member, though it has others

void PrintSpanTableHeader(const ReportInput& input, ReportSection& out);
void PrintWebHoleTableHeader(const ReportInput& input, ReportSection& out);

// True if each ply of a built-up member buckles laterally by itself. That is so if the settings
// ask for it, or if nothing joins the plies.
bool TurnsPlyByPly(const ReportInput& input);
// Returns depth over breadth of the whole section, or of one ply if each buckles by
// itself. 0 while the section isn't known.
float GetDepthToBreadth(const ReportInput& input);
// True if the rules by depth to breadth don't apply to the section of the member: KL is
// then calculated, whatever the user chose.
bool NeedsStabilityFactor(const ReportInput& input);
