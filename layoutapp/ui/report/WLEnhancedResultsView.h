#pragma once
#include "common/ui/ReportView.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/report/BuildingReport.h"

class WLDocument;

// The design report of a building.
class WLEnhancedResultsView : public ReportView {
 public:
  WLEnhancedResultsView();
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;
  // Scrolls to the top of page 1, or after a failed design to the summary, which lists all failures.
  static void ShowVerdict(const WLDocument& document, bool passed);

 protected:
  WFormatSettings GetFormat() const override;
  PageHeader MakePrintHeader() const override;
  std::optional<PageMargins> GetMargins() const override { return PageMargins{12.5, 13, 12.5, 15}; }
  void OnDraw(CDC& dc) override;
  bool OnPreparePrinting(CPrintInfo& info) override;

 private:
  WLDocument& GetDoc() const;
  void ShowTarget(CCmdUI& ui) const;
  void SaveAsRtf();
  bool IsInFront() const;
  void FollowBuilding();

  ReportChoice choice_;      // settings and levels for which the report was built
  std::string notice_;       // why the design is outdated; empty if it isn't
  int drawn_ = 0;            // state of the drawing in a report without a design
  bool isOutdated_ = false;  // something may have changed since the report was built
  bool isRenewed_ = true;    // it has to be built again even if settings and drawing are the same
};
