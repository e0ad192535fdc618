#pragma once
// Computes the column widths of a table for a given paper width. Works for every medium that can measure its letters.
// Columns whose texts need more than their share get room from other columns; the widths of a form don't change.
#include <functional>

#include "common/report/ReportDocument.h"

class TableColumns {
 public:
  using WidthOf = std::function<double(CellFace, const std::string&)>;  // returns the width of one line of text
  TableColumns(const ReportTable& table, double width, double padding, WidthOf widthOf);

  // Returns the left edge of a column. If `column` is the number of columns, returns the right end of the table.
  double GetEdge(size_t column) const;
  double GetRoom(const TableCell& cell) const;
  // Returns the distance between a figure and the right edge of its column. It puts the figures below the middle of
  // their heading, with their last digits aligned.
  double GetInset(const TableRow& row, const TableCell& cell) const;
  double GetNeededWidth() const { return needed_; }  // width of the table with each text on one line; 0 for a form
  // Returns the scale of the letters: below 1 if a word is wider than its cell, or if slightly
  // smaller letters keep each text on one line.
  double GetFittingScale() const;

 private:
  double GetWidest(const TableCell& cell) const;  // width of the cell's longest line
  void MeasureColumns();
  void GiveColumnsRoom();
  void CentreFigures();

  const ReportTable& table_;
  const double width_, padding_;
  const WidthOf widthOf_;
  // By column: the left edges, the insets of figures (see GetInset), and the widths that the texts need.
  std::vector<double> edges_, insets_, needs_;
  double needed_ = 0;
};

bool HasHeadings(const ReportTable& table);  // true if a row of the table is a heading; false for a form
