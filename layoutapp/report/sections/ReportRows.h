#pragma once
// Common parts of the report tables: the order of lines and walls, the names of directions, and columns with text.
#include <set>

#include "common/report/ReportTables.h"
#include "layoutapp/report/BuildingReport.h"
#include "layoutapp/report/ReportSections.h"

constexpr int LeastRoom = 8;  // least room for a block of rows with its headings, in percent of a page

// Returns a column in a proportional font. Its texts don't have to be aligned letter by letter.
template <class Row>
ReportColumn<Row> InWords(ReportColumn<Row> column) {
  column.face = CellFace::Plain;
  return column;
}

// Returns the indices of the lines that resist N-S (0) or E-W (1) forces, ordered by coordinate.
std::vector<int> GetLinesInOrder(const WStructure& structure, int direction);
std::vector<int> GetWallsInOrder(const WStructure& structure, int line, int level);  // sorted by the start of the walls

const char* GetDirectionName(int direction);              // such as North-south
const char* GetForceArrow(int direction, DesignRow row);  // the direction of the force, such as S->N
std::string GetCornerText(WLateralCase lateral);          // the corner from which the wind comes, such as SW
std::string GetCaseText(WLateralCase lateral, WLoadPattern pattern);  // the wind load case, such as A or Min
// Returns the load case of the wind for which a line is designed. This may also
// be Full, if there are partial loads too.
std::string GetWindCaseText(const BuildingReportInput& input, const LineLevelResults& line, DesignRow row,
                            WDiaphragmMode diaphragm);
// Returns the two design rows for wind or for seismic force, one for each direction in which it acts on a line.
std::array<DesignRow, 2> GetRows(WForceGroup group);
// A short word in a table with its meaning, as in Seg: segmented.
struct ReportTerm {
  const char *word, *meaning;
};
std::string ExplainTerms(std::initializer_list<ReportTerm> terms, const std::set<std::string>& shown);

// US: a shear line that resists seismic force on this level, but not on the level below. Other shear
// lines on the level below take over its force.
struct EndingLine {
  int line = -1, level = 0;
};
std::vector<EndingLine> FindEndingLines(const BuildingDesignResults& design);

// Says how to enter the forces of a table in Membrix. Returns nothing if they have no load factors.
std::string ExplainForcesInMembrix(const BuildingReportInput& input, const ReportPlace& place);

std::string GetLevelTitle(int level);                    // such as Level 2
std::string JoinGroups(const std::vector<int>& groups);  // lists the numbers of wall groups, such as 1,3
std::string FormatExactForce(float force);               // writes enough decimals to reproduce sums and ratios
std::string FormatShortFactor(float factor);             // leaves out the zero before the point, as in .85 and 1.0
