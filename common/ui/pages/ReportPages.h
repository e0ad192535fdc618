#pragma once
// A report document laid out for one width and font, as one long sheet or cut into pages. Units are pixels of 1/96
// inch.
#include <map>
#include <optional>

#include "common/report/TableColumns.h"
#include "common/ui/pages/PageStrips.h"

class ReportPages {
 public:
  ReportPages() = default;
  // The context only measures. No figure is cut: a cell breaks at blanks, and where that isn't enough the font of its
  // table shrinks.
  ReportPages(CDC& dc, const ReportDocument& document, double width, double points);

  void CutPages(double firstHeight, double laterHeight);  // of the first page and the others, below their headers
  void CutPages(double height) { CutPages(height, height); }
  std::string GetRunningTitle(int page) const;  // of the section that goes on there; for the head of the page
  int GetPageCount() const { return static_cast<int>(pages_.size()); }
  void DrawPage(CDC& dc, CPoint corner, int page) const;  // from 0

  double GetSheetHeight() const { return tops_.empty() ? 0 : tops_.back(); }
  void DrawSheet(CDC& dc, CPoint corner) const;  // what of it the context shows

  // Where a section begins: its page, and the place on that page and on the sheet.
  struct Place {
    int page = 0;
    double onPage = 0, onSheet = 0;
  };
  std::optional<Place> FindTarget(int target) const;
  int FindPage(double onSheet) const;
  double FindPageStart(int page) const;  // on the sheet

 private:
  std::vector<PageStrip> strips_;
  std::vector<double> tops_;  // on the sheet; one more than strips
  std::vector<StripPage> pages_;
  std::map<int, int> targets_;                // first strips
  std::map<int, std::string> runningTitles_;  // by strips that hold their place
};

// For other writers of the same tables. The context only measures, and has to outlive the result.
TableColumns::WidthOf MeasureCells(CDC& dc, double points);
