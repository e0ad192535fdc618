#pragma once
// A table of a report is a list of columns, each with heading, width and cell. Text files, pages and
// comma-separated values have the same cells.
//
//   const std::vector<ReportColumn<LineRow>> columns{
//       {"Line", 10, CellAlign::Left, [](const LineRow& row) { return row.name; }},
//       {"Capacity", 9, CellAlign::Right, [](const LineRow& row) { return FormatForce(row.capacity); }, "Vrs"},
//   };
#include <functional>
#include <string>
#include <vector>

enum class CellAlign { Left, Right, Centre };
enum class CellFace { Figures, Plain, Bold };  // Figures: a font whose digits all have the same width

template <class Row>
struct ReportColumn {
  std::string heading;  // may have several lines
  int width = 0;        // percent of a page, or characters of a text file
  CellAlign align = CellAlign::Right;
  std::function<std::string(const Row&)> text;
  std::string csvHeading = {};
  // Only text files use the next two fields.
  std::string textHeading = {};  // the heading in a text file, with the bar after it: " Design Value |"
  int gap = 0;                   // number of blanks before the cell
  // Only pages use the next fields: see ReportTables.h.
  CellFace face = CellFace::Figures;
  std::string whenEmpty = {};                 // text of an empty cell, like " - "
  std::function<bool(const Row&)> warning{};  // true if the cell is written in red
  int joined = 0;  // above 0: rows that differ only in this column become one row; see Joining in ReportTables.h
};

template <class Row>
std::vector<std::string> GetCells(const std::vector<ReportColumn<Row>>& columns, const Row& row) {
  std::vector<std::string> cells;
  for (const ReportColumn<Row>& column : columns) cells.push_back(column.text(row));
  return cells;
}

// --- functions that write tables into text files ---

struct TextCell {
  std::string text;
  int width, gap;
  CellAlign align;
};
// Returns the cells of a row as one line of a text file, without the line end. A text that is too wide for its cell
// first uses blanks of the next cell, and then shifts that cell.
std::string JoinTextCells(const std::vector<TextCell>& cells);
// Returns the lines of the headings, and below them a line of dashes that is interrupted at each bar.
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
