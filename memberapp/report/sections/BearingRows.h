#pragma once
// The bearing of a member at each support: resistances, ratios, lengths and factors, and the notes below them.
#include "common/units/QuantityText.h"
#include "memberapp/report/Report.h"

class WMember;

struct BearingRow {
  struct Cell {
    std::string value;      // the text in the table; empty at the end of a cantilever
    std::string mark = {};  // refers to a note, and follows the value
  };
  std::string label;        // begins with the blanks that indent it on the page: "  Beam"
  std::vector<Cell> cells;  // one for each support; none if the row has a `note` instead
  std::string note = {};
  std::vector<CsvRecord> records = {};
};
// Returns the rows of the table of bearings that are shown. The caller lays out their
// columns: the page puts them under its picture.
std::vector<BearingRow> GetBearingRows(const ReportInput& input);
bool ShowsBearingLengths(const ReportInput& input);  // false: the table shows reactions, but no bearing lengths

void PrintBearingRows(const ReportInput& input, ReportSection& out);  // prints the rows in the columns of the text file
void PrintBearingNotes(const ReportInput& input, ReportSection& out);
// Returns a required length, rounded up to the next step of its display so that it isn't shown too short.
float RoundUpAsShown(float length, const NumberStyle& style = {});

// Describes the hanger that the design chose from a table, and the wood that holds its nails. Empty if there is none.
std::string DescribeHanger(const ReportInput& input, int support);
// Says at which supports the materials database has no bearing capacity for an I-joist. Empty if it has all.
std::string DescribeMissingCapacity(const ReportInput& input);
// Warns of hangers that the engineer has to choose, and of supports of unknown wood.
void WarnOfUncheckedSupports(const WMember& member, ReportSection& out);

struct BearingResults;
// True if point loads above a support govern its bearing. The table marks such a bearing with "^".
bool PointLoadsGovern(const BearingResults& bearing, int support);
// Returns the note that explains the mark "^" in the table of bearings.
std::string GetSupportNote(const ReportInput& input);
