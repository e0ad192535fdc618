#pragma once
// The views of a document's results: a report as its text, and the design check as the summary page. Both print.
#include <optional>

#include "common/documents/ResultFiles.h"
#include "common/ui/TextView.h"
#include "memberapp/ui/summary/WSGraphicalResults.h"

class WSDocument;

// Shows the text of one result of a document, such as a report. The frame around the view says which result it is.
class WSResultsView : public TextView {
 public:
  WSResultsView();
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;

 protected:
  bool OnHelpInfo(int) override;
  std::string GetText() const override;
  WFormatSettings GetFormat() const override;
  PageHeader MakePrintHeader() const override;
  int CountTitleLines() const override;
  bool OnPreparePrinting(CPrintInfo& info) override;

 private:
  WSDocument& GetDoc() const;
  ResultFile GetResultFile() const;
  void OnContextMenu(CPoint screenPoint) override;
  void OnOpenAsTextFile();
  void ShowPrompt() const;

  std::string notice_;  // shown above the text if the results are outdated
};

class WSGraphicalResultsView : public WSResultsView {
 protected:
  void UpdateScrollSizes() override;
  Pages LayOutPages(CDC& dc, const Paper& paper, double points) override;
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;

 private:
  std::optional<WSGraphicalResults> MakeSummary() const;  // empty if no member was checked

  std::optional<WSGraphicalResults> onScreen_, onPaper_;
  std::vector<StripPage> pages_;
};
