#pragma once
// The bearing of a member at each support: resistances, ratios, lengths and factors, and the notes below them.
#include "common/units/QuantityText.h"
#include "memberapp/report/Report.h"

class WMember;

struct BearingRow {
  struct Cell {
    std::string value;      // empty at the end of a cantilever
    std::string mark = {};  // refers to a note, and follows the value
  };
  std::string label;        // "  Beam", as the page indents it
  std::vector<Cell> cells;  // by support; none if there is a `note` instead
  std::string note = {};
  std::vector<CsvRecord> records = {};
};
// Returns the rows that are shown. The caller lays out their columns: the page puts them under its picture.
std::vector<BearingRow> GetBearingRows(const ReportInput& input);
bool ShowsBearingLengths(const ReportInput& input);  // false: only reactions are shown

void PrintBearingRows(const ReportInput& input, ReportSection& out);  // prints the rows in the columns of the text file
void PrintBearingNotes(const ReportInput& input, ReportSection& out);
// Returns a required length, rounded up to the next step of its display so that it isn't shown too short.
float RoundUpAsShown(float length, const NumberStyle& style = {});

// Describes the hanger that the design chose from a table, and the wood that holds its nails. Empty if there is none.
std::string DescribeHanger(const ReportInput& input, int support);
// Warns of hangers that the engineer has to choose, and of supports of unknown wood.
void WarnOfUncheckedSupports(const WMember& member, ReportSection& out);

// PointLoadsGovern: true if point loads over a support govern its bearing, which is marked by "^". GetSupportNote
// returns the note that explains the mark.
struct BearingResults;
bool PointLoadsGovern(const BearingResults& bearing, int support);
std::string GetSupportNote(const ReportInput& input);
