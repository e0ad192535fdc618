#pragma once
// The bearing of a member at each support: resistances, ratios, lengths and factors, and the notes below them.
#include "common/units/QuantityText.h"
#include "memberapp/report/Report.h"

class WMember;

struct BearingRow {
  struct Cell {
    std::string value;      // empty at the end of a cantilever
    std::string mark = {};  // of a note, behind the value
  };
  std::string label;        // "  Beam", as the page indents it
  std::vector<Cell> cells;  // by support; none where `note` stands for them
  std::string note = {};
  std::vector<CsvRecord> records = {};
};
// The rows that are shown, for whoever lays out the columns: the page puts them under its picture.
std::vector<BearingRow> GetBearingRows(const ReportInput& input);
bool ShowsBearingLengths(const ReportInput& input);  // else they are of the reactions alone, and so is their heading

void PrintBearingRows(const ReportInput& input, ReportSection& out);  // in the columns of the text file
void PrintBearingNotes(const ReportInput& input, ReportSection& out);
// A length that strength asks for, which is not shown shorter: up to the next step of its display.
float RoundUpAsShown(float length, const NumberStyle& style = {});

// The hanger that the design chose from a table, with what holds its nails; empty where there is none.
std::string DescribeHanger(const ReportInput& input, int support);
// Hangers that the engineer chooses, and supports of unknown wood.
void WarnOfUncheckedSupports(const WMember& member, ReportSection& out);

// The point loads over a support govern its bearing ("^"), and the note that says so.
struct BearingResults;
bool PointLoadsGovern(const BearingResults& bearing, int support);
std::string GetSupportNote(const ReportInput& input);
