#pragma once
// A table of a report is one list of columns: heading, width and cell of each stand in one row. Text file, page and
// comma-separated values render the same cells.
//
//   const std::vector<ReportColumn<LineRow>> columns{
//       {"Line", 10, CellAlign::Left, [](const LineRow& row) { return row.name; }},
//       {"Capacity", 9, CellAlign::Right, [](const LineRow& row) { return FormatForce(row.capacity); }, "Vrs"},
//   };
#include <functional>
#include <string>
#include <vector>

enum class CellAlign { Left, Right, Centre };
enum class CellFace { Figures, Plain, Bold };  // letters of one width, so that numbers stand below one another

template <class Row>
struct ReportColumn {
  std::string heading;  // may have several lines
  int width = 0;        // percent of a page, or characters of a text file
  CellAlign align = CellAlign::Right;
  std::function<std::string(const Row&)> text;
  std::string csvHeading = {};
  // What text files take.
  std::string textHeading = {};  // with the bar behind it: " Design Value |"
  int gap = 0;                   // blanks before the cell
  // What pages take: see ReportTables.h.
  CellFace face = CellFace::Figures;
  std::string whenEmpty = {};                 // " - "
  std::function<bool(const Row&)> warning{};  // the cell is red
  int joined = 0;                             // see Joining in ReportTables.h
};

template <class Row>
std::vector<std::string> GetCells(const std::vector<ReportColumn<Row>>& columns, const Row& row) {
  std::vector<std::string> cells;
  for (const ReportColumn<Row>& column : columns) cells.push_back(column.text(row));
  return cells;
}

// --- text files ---

struct TextCell {
  std::string text;
  int width, gap;
  CellAlign align;
};
// One line, without its end. A cell that is too wide takes the room of the next one before it pushes it on.
std::string JoinTextCells(const std::vector<TextCell>& cells);
// The lines of the headings, and dashes below them up to each bar.
std::string JoinTextHeadings(const std::vector<std::string>& headings);

template <class Row>
std::string WriteTextRow(const std::vector<ReportColumn<Row>>& columns, const Row& row) {
  std::vector<TextCell> cells;
  for (const ReportColumn<Row>& column : columns)
    cells.push_back({column.text(row), column.width, column.gap, column.align});
  return JoinTextCells(cells);
}

template <class Row>
std::string WriteTextHeadings(const std::vector<ReportColumn<Row>>& columns) {
  std::vector<std::string> headings;
  for (const ReportColumn<Row>& column : columns) headings.push_back(column.textHeading);
  return JoinTextHeadings(headings);
}
