#pragma once
// Tables with a row for each product: its longest spans, or how near to a support it may have holes.
#include "memberapp/report/Report.h"

class WMember;
class WProduct;

void PrintSpanTable(const ReportInput& input, ReportSection& out);
// The spans of a table differ from those that the user entered. Writes the note that point loads and partial loads move
// with them: each load keeps its relative position in its span, or its distance from the support of a cantilever.
void NoteLoadsThatMove(const ReportInput& input, ReportSection& out);
// For I-joists: prints how near to a support a hole may be, by its size and shape.
void PrintWebHoleTables(const ReportInput& input, ReportSection& out);
// For other members than I-joists: prints in which parts of the member openings may be, by their size and shape.
void PrintOpeningSegmentTables(const ReportInput& input, ReportSection& out);

// Longest span of a table row; cantilevers don't count.
float GetLongestSpan(const WMember& member, const std::vector<float>& spans);
// Formats a span, rounded down so that the printed length passes: to the millimetre, or to
// the inch or its tenth as the user prefers.
std::string FormatTableSpan(const ReportInput& input, float span);
std::string GetNoteMark(int index);  // returns the letter that marks a note: "a " to "z ", then "aa"
// Returns species and grade of the product. The species is left out if the material has only one.
std::string DescribeSeries(const ReportInput& input, const WProduct& product);
