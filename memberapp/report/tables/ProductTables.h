#pragma once
// The tables that have a row for each product: its longest spans, and how close to a support it may have holes.
#include "memberapp/report/Report.h"

class WMember;
class WProduct;

void PrintSpanTable(const ReportInput& input, ReportSection& out);
void NoteLoadsThatMove(const ReportInput& input, ReportSection& out);          // where spans were made the longest
void PrintWebHoleTables(const ReportInput& input, ReportSection& out);         // of I-joists
void PrintOpeningSegmentTables(const ReportInput& input, ReportSection& out);  // of other members

float GetLongestSpan(const WMember& member, const std::vector<float>& spans);  // of a row, cantilevers aside
// Rounded down, so that what is printed passes: to the millimetre, or to the inch or its tenth as the user prefers.
std::string FormatTableSpan(const ReportInput& input, float span);
std::string GetNoteMark(int index);  // "a " to "z ", then "aa"
// Species and grade, as far as they tell products apart.
std::string DescribeSeries(const ReportInput& input, const WProduct& product);
