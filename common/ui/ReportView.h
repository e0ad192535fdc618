#pragma once
// Shows a report either as printed pages or as one continuous sheet in the screen font, and prints it.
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
  virtual std::optional<PageMargins> GetMargins() const { return {}; }  // empty: those of the program

  void ShowReport(ReportDocument report);  // keeps the same page visible
  void SetContinuous(bool continuous);     // keeps the same page visible
  void GoTo(int target);

  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;
  bool OnPreparePrinting(CPrintInfo& info) override;
  void OnBeginPrinting(CDC& dc, CPrintInfo& info) override;
  bool OnKeyDown(const KeyPress& press) override;

 private:
  void LayOut();
  void FollowPaper();  // adjusts pages to newly chosen paper
  void LayOutFor(CDC& dc, ReportPages& pages, PageHeader& header);
  CSize GetSheet() const;  // size of a page on the screen, with its margins
  CPoint GetCorner(const CDC& dc, int page) const;
  void DrawSheets(CDC& dc) const;
  int GetShownPage();
  double GetHeaderHeight(int page) const { return page > 0 && !continuous_ ? laterHeaderHeight_ : headerHeight_; }
  void ShowPage(int page, double top = 0);

  ReportDocument report_;
  ReportPages pages_, printed_;
  PageHeader header_, printedHeader_;
  double headerHeight_ = 0, laterHeaderHeight_ = 0;  // on the first page, and on others
  CSize printable_, paper_;
  bool continuous_ = false;
};
