#pragma once
// The views of a document's results: a report as its text, and the design check as the summary page. Both print.
#include <optional>

#include "common/documents/ResultFiles.h"
#include "common/settings/FormatSettings.h"
#include "common/ui/PageHeader.h"
#include "memberapp/ui/summary/WSGraphicalResults.h"
#include "platform/ui/View.h"

class WSDocument;

// Shows the text that WSDocument::GetResultText gives for the result of its WSTextFrame.
class WSResultsView : public CScrollView {
 public:
  WSResultsView();
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;

 protected:
  bool OnHelpInfo(int) override;
  // Pixels of 1/96 inch, below the page header.
  struct Paper {
    double width = 0, height = 0, header = 0;
  };
  struct Pages {
    int count = 1;
    bool tooWide = false;
  };

  WSDocument& GetDoc() const;
  ResultFile GetResultFile() const;
  double GetPoints(WFormatSettings::Medium medium) const;
  const PageHeader& GetPageHeader() const { return header_; }

  virtual void UpdateScrollSizes();  // reads the results anew
  virtual Pages LayOutPages(CDC& dc, const Paper& paper, double points);
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;

 private:
  bool OnPreparePrinting(CPrintInfo& info) override;
  void OnBeginPrinting(CDC& dc, CPrintInfo& info) override;
  void OnContextMenu(CPoint screenPoint) override;
  bool OnKeyDown(const KeyPress& press) override;
  void OnOpenAsTextFile();
  void ShowPrompt() const;
  Pages FitToPaper(CDC& dc);
  void DrawLines(CDC& dc, CPoint corner, int first, int count) const;
  int CountTitleLines() const;

  std::vector<std::string> lines_;
  size_t longestLine_ = 0;
  CFont screenFont_, printFont_;
  PageHeader header_;
  int linesPerPage_ = 1;
  double printLeft_ = 0;
};

class WSGraphicalResultsView : public WSResultsView {
 protected:
  void UpdateScrollSizes() override;
  Pages LayOutPages(CDC& dc, const Paper& paper, double points) override;
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;

 private:
  std::optional<WSGraphicalResults> MakeSummary() const;  // none without a checked member

  std::optional<WSGraphicalResults> onScreen_, onPaper_;
  std::vector<StripPage> pages_;
};
