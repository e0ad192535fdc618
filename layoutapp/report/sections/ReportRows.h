#pragma once
// What the tables of the report have in common: the order of lines and walls, names of directions, and cells in words.
#include <set>

#include "common/report/ReportTables.h"
#include "layoutapp/report/BuildingReport.h"

constexpr int LeastRoom = 8;  // percent of a page, for a block of rows with its headings

// Letters of the usual widths: names stand below one another without that.
template <class Row>
ReportColumn<Row> InWords(ReportColumn<Row> column) {
  column.face = CellFace::Plain;
  return column;
}

// Lines that resist forces N-S (0) or E-W (1), from low to high coordinates. Positions, as all of the next.
std::vector<int> GetLinesInOrder(const WStructure& structure, int direction);
std::vector<int> GetWallsInOrder(const WStructure& structure, int line, int level);  // by their start

const char* GetDirectionName(int direction);                          // "North-south"
const char* GetForceArrow(int direction, DesignRow row);              // "S->N"
std::string GetCornerText(WLateralCase lateral);                      // "SW": where wind comes from
std::string GetCaseText(WLateralCase lateral, WLoadPattern pattern);  // "A", "Min"
// The case of the wind that a line is designed for: also "Full", where there are partial loads besides.
std::string GetWindCaseText(const BuildingReportInput& input, const LineLevelResults& line, DesignRow row,
                            WDiaphragmMode diaphragm);
std::array<DesignRow, 2> GetRows(WForceGroup group);  // side 1, then side 0
// "Seg: segmented; Prf: perforated", of the short words that a table shows.
struct ReportTerm {
  const char *word, *meaning;
};
std::string ExplainTerms(std::initializer_list<ReportTerm> terms, const std::set<std::string>& shown);

// US: shear lines that resist earthquakes on a level and not on the one below, to whose lines they hand their force.
struct EndingLine {
  int line = -1, level = 0;
};
std::vector<EndingLine> FindEndingLines(const BuildingDesignResults& design);

std::string GetLevelTitle(int level);                    // "Level 2"
std::string JoinGroups(const std::vector<int>& groups);  // of equal designs, as the materials number them
std::string FormatExactForce(float force);               // with the decimals that sums and ratios need
std::string FormatShortFactor(float factor);             // ".85", "1.0"
