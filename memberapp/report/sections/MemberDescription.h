#pragma once
// DESIGN DATA: what a member is and how it is held. Lines in the files, a paragraph on the page.
#include "memberapp/report/Report.h"

void PrintDesignData(const ReportInput& input, ReportSection& out);
std::string DescribePanelOrientation(const ReportInput& input);  // CLT: which of its axes runs along the span
std::string DescribeLaminations(const ReportInput& input);       // of glulam, for the page; else empty

bool HasFireRetardantTreatment(const ReportInput& input);
bool IsHeldAtEndsOnly(const ReportInput& input);  // against rotation, though it has more supports

void PrintSpanTableHeader(const ReportInput& input, ReportSection& out);
void PrintWebHoleTableHeader(const ReportInput& input, ReportSection& out);

// Bent, a built-up member gives way sideways by the width of one ply: the settings ask for that, or nothing joins them.
bool TurnsPlyByPly(const ReportInput& input);
// The ratio of the whole section, or of one loose ply; 0 while the section is open.
float GetDepthToBreadth(const ReportInput& input);
// The rules by depth to breadth are not for such a section: KL is calculated, whatever the user chose.
bool NeedsStabilityFactor(const ReportInput& input);
