#pragma once
// The views of a finished design, on the screen and on paper: the drawing and the report.
#include "common/ui/PageHeader.h"
#include "platform/ui/View.h"

class CKrovelDoc;

// A view of the results. It closes if the input changes or cannot be designed, so that it never shows outdated results.
class CKrovelView : public CScrollView {
 public:
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;

 protected:
  CKrovelDoc& GetDoc() const;
  virtual void UpdateExtent() = 0;
  void OnPrepareDC(CDC& dc, CPrintInfo* info) override;  // sets the unit of `dc` to pixels, also on paper
  PageHeader GetPageHeader() const;
};

class CDesignView : public CKrovelView {
 protected:
  void UpdateExtent() override;
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
};

class CResultsView : public CKrovelView {
 protected:
  void UpdateExtent() override;
  void OnDraw(CDC& dc) override;
  void OnBeginPrinting(CDC& dc, CPrintInfo& info) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;

 private:
  double MeasureLongestLine(const CDC& dc) const;
  void DrawLines(CDC& dc, CPoint corner, int first, int count) const;

  CFont printFont_;
  std::vector<int> pageStarts_;
};

// Returns the index of the first line of each page, and at the end the number of lines. A
// heading stays on the page of the text below it.
std::vector<int> BreakReportIntoPages(const std::vector<std::string>& lines, int linesPerPage);

// Draws the designed connection into a rectangle of pixels. With `printing`, a connection that fails isn't drawn.
void DrawDesignedConnection(CDC& dc, const CKrovelDoc& document, const CRect& pixels, const CFont& font, bool printing);
