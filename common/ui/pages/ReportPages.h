#pragma once
// Lays out a report for one width and font, as one long sheet or cut into pages. Units are pixels of 1/96 inch.
#include <map>
#include <optional>

#include "common/report/TableColumns.h"
#include "common/ui/pages/PageStrips.h"

class ReportPages {
 public:
  ReportPages() = default;
  // `dc` only measures texts. Numbers are never cut: texts are broken at blanks, and if a word is still too wide for
  // its cell, the whole table gets a smaller font.
  ReportPages(CDC& dc, const ReportDocument& document, double width, double points);

  // Cuts the report into pages. `firstHeight` and `laterHeight`: room below the
  // header on the first page and on later ones.
  void CutPages(double firstHeight, double laterHeight);
  void CutPages(double height) { CutPages(height, height); }
  std::string GetRunningTitle(int page) const;  // title of the section that continues on this page; empty: none
  int GetPageCount() const { return static_cast<int>(pages_.size()); }
  void DrawPage(CDC& dc, CPoint corner, int page) const;  // the first page is 0

  double GetSheetHeight() const { return tops_.empty() ? 0 : tops_.back(); }
  void DrawSheet(CDC& dc, CPoint corner) const;  // only the part that the context shows

  // Where a section begins: its page, and its distances from the top of that page and from the top of the sheet.
  struct Place {
    int page = 0;
    double onPage = 0, onSheet = 0;
  };
  std::optional<Place> FindTarget(int target) const;
  int FindPage(double onSheet) const;
  double FindPageStart(int page) const;  // distance from the top of the sheet

 private:
  std::vector<PageStrip> strips_;
  std::vector<double> tops_;  // distance of each strip from the top of the sheet; the last value is the sheet's height
  std::vector<StripPage> pages_;
  std::map<int, int> targets_;                // first strip of a section, by its target number
  std::map<int, std::string> runningTitles_;  // by the index of the empty strip that stands for the title
};

// Returns a function that measures the texts of cells, for other writers of the same tables.
// `dc` must exist as long as this function.
TableColumns::WidthOf MeasureCells(CDC& dc, double points);
