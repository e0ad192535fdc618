#pragma once
// Writes the part DESIGN DATA of a report: what a member is, and how it is supported. These are lines
// in the files, and a paragraph on the page.
#include "memberapp/report/Report.h"

void PrintDesignData(const ReportInput& input, ReportSection& out);
// CLT: names the panel axis that runs along the span.
std::string DescribePanelOrientation(const ReportInput& input);
// Returns the number and the greatest width of the laminations of a glulam member; in Canada only the width.
// Empty for other materials, and for slabs.
std::string DescribeLaminations(const ReportInput& input);

bool HasFireRetardantTreatment(const ReportInput& input);
// True if a member with interior supports is laterally braced only at its two end supports.
bool IsHeldAtEndsOnly(const ReportInput& input);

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
