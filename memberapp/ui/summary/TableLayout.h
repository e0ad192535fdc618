#pragma once
// Lays out a ruled table of the summary. Each row becomes a strip, a part of the page that can't be divided between two
// pages. The table is as wide as the page, in a font in which all of it fits.
#include "common/ui/pages/PageStrips.h"
#include "memberapp/report/summary/SummarySheet.h"

class TableLayout {
 public:
  TableLayout(CDC& dc, const SummaryTable& table, double left, double right, double points);

  void AddStrips(std::vector<PageStrip>& strips) const;
  // Return where the picture of the member has to begin and end. Each support in the picture is then above the column
  // of the table with its reactions.
  double GetMemberStart() const;
  double GetMemberEnd() const;

 private:
  struct Column {
    double textWidth = 0;  // width of the longest text in the column
    double width = 0;      // `textWidth` and the empty space beside the text
    double left = 0, right = 0;
  };
  double Measure(double points);  // returns the width that the table needs
  void SpreadColumns();
  void PlaceUnderSupports();
  PageStrip LayOutHeading() const;
  PageStrip LayOutRow(const SummaryTable::Row& row) const;
  void RuleColumns(PageStrip& strip, size_t cells) const;
  double GetTextLeft(size_t column) const;
  double WidthOf(const std::string& text) const { return character_ * static_cast<double>(CharacterCount(text)); }

  CDC& dc_;
  const SummaryTable& table_;
  const double left_, right_;
  std::vector<Column> columns_;
  CFont cellFont_, headingFont_;
  double character_ = 0, line_ = 0;
};
