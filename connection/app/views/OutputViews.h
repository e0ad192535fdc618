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
  bool OnPreparePrinting(CPrintInfo& info) override;
  void OnBeginPrinting(CDC& dc, CPrintInfo& info) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;

 private:
  int LayOutPages(CDC& dc);  // returns their number

  CFont printFont_;
  std::vector<std::string> printedLines_;
  std::vector<std::vector<int>> pages_;  // the lines on each printed page
};

// Draws the designed connection into a rectangle of pixels. With `printing`, a connection that fails isn't drawn.
void DrawDesignedConnection(CDC& dc, const CKrovelDoc& document, const CRect& pixels, const CFont& font, bool printing);
