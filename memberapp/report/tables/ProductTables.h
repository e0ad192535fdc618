#pragma once
// Tables with a row for each product: its longest spans, or how near to a support it may have holes.
#include "memberapp/report/Report.h"

class WMember;
class WProduct;

void PrintSpanTable(const ReportInput& input, ReportSection& out);
// Notes below a table of longest spans that point loads and partial loads move when the spans change.
void NoteLoadsThatMove(const ReportInput& input, ReportSection& out);
void PrintWebHoleTables(const ReportInput& input, ReportSection& out);         // of I-joists
void PrintOpeningSegmentTables(const ReportInput& input, ReportSection& out);  // of members other than I-joists

float GetLongestSpan(const WMember& member, const std::vector<float>& spans);  // of a table row, without cantilevers
// Formats a span, rounded down so that the printed length passes: to the millimetre, or to
// the inch or its tenth as the user prefers.
std::string FormatTableSpan(const ReportInput& input, float span);
std::string GetNoteMark(int index);  // "a " to "z ", then "aa"
// Returns species and grade, as far as the products differ in them.
std::string DescribeSeries(const ReportInput& input, const WProduct& product);
