#pragma once
// Shows a report as the pages that will be printed, or as one sheet in the font of the screen, and prints it.
#include "common/settings/FormatSettings.h"
#include "common/ui/PageHeader.h"
#include "common/ui/pages/ReportPages.h"
#include "platform/ui/Print.h"
#include "platform/ui/View.h"

class ReportView : public CScrollView {
 public:
  const ReportDocument& GetReport() const { return report_; }
  bool IsContinuous() const { return continuous_; }
  int GetPageCount() const { return pages_.GetPageCount(); }

 protected:
  ReportView();
  virtual WFormatSettings GetFormat() const = 0;
  virtual PageHeader MakePrintHeader() const = 0;
  virtual std::optional<PageMargins> GetMargins() const { return {}; }  // of its own; else those of the program

  void ShowReport(ReportDocument report);  // the same page stays in sight
  void SetContinuous(bool continuous);     // likewise
  void GoTo(int target);

  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;
  bool OnPreparePrinting(CPrintInfo& info) override;
  void OnBeginPrinting(CDC& dc, CPrintInfo& info) override;
  bool OnKeyDown(const KeyPress& press) override;

 private:
  void LayOut();
  void FollowPaper();  // that the user has chosen since
  void LayOutFor(CDC& dc, ReportPages& pages, PageHeader& header);
  CSize GetSheet() const;  // of a page on the screen, with its margins
  CPoint GetCorner(const CDC& dc, int page) const;
  void DrawSheets(CDC& dc) const;
  int GetShownPage();
  double GetHeaderHeight(int page) const { return page > 0 && !continuous_ ? laterHeaderHeight_ : headerHeight_; }
  void ShowPage(int page, double top = 0);

  ReportDocument report_;
  ReportPages pages_, printed_;
  PageHeader header_, printedHeader_;
  double headerHeight_ = 0, laterHeaderHeight_ = 0;  // of the first page and the others
  CSize printable_, paper_;
  bool continuous_ = false;
};
