#pragma once
// The columns of a table on one width of paper, for every medium that knows how wide its letters are. Columns whose
// texts need more than their share take it from the others; the widths of a form stay as they are.
#include <functional>

#include "common/report/ReportDocument.h"

class TableColumns {
 public:
  using WidthOf = std::function<double(CellFace, const std::string&)>;  // of one line
  TableColumns(const ReportTable& table, double width, double padding, WidthOf widthOf);

  double GetEdge(size_t column) const;  // its left one; of the number of columns: the right end of the table
  double GetRoom(const TableCell& cell) const;
  // Figures stand below the middle of their heading, with their last digits below one another: this far from the edge.
  double GetInset(const TableRow& row, const TableCell& cell) const;
  double GetNeededWidth() const { return needed_; }  // for all texts on one line; 0 for a form
  // The scale of the letters: below 1 where a word is wider than its cell, or a little less leaves each text on a line.
  double GetFittingScale() const;

 private:
  double GetWidest(const TableCell& cell) const;  // of its lines
  void MeasureColumns();
  void GiveColumnsRoom();
  void CentreFigures();

  const ReportTable& table_;
  const double width_, padding_;
  const WidthOf widthOf_;
  std::vector<double> edges_, insets_, needs_;  // of the columns
  double needed_ = 0;
};

bool HasHeadings(const ReportTable& table);  // a form has none
