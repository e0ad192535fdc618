#pragma once
// The views that show the member of a document as it is entered, and the base of all views that show one sketch.
#include "memberapp/ui/diagrams/LoadsPicture.h"
#include "platform/ui/View.h"

class WSMemberDoc;
struct PageHeader;

// The base of the views that show one picture of a member. The picture fills the window, and is printed on one page.
class WSPictureView : public CView {
 public:
  virtual Sketch LayOut(CDC& dc, const CRect& area) const = 0;

 protected:
  WSPictureView() { EnablePrinting(); }
  WSMemberDoc& GetMemberDocument() const;
  virtual std::string GetNotice() const = 0;  // why the sketch is outdated; empty if it isn't
  // Prints the page header, and returns the area of the page that remains.
  static CRect BeginPage(CDC& dc, CPrintInfo& info, const PageHeader& header);

  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  void OnContextMenu(CPoint screenPoint) override;
};

// Shows the member while its form is open, and its loads while they are entered.
class WSInputDiagramView : public WSPictureView {
 public:
  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  bool ShowsLoads() const { return showsLoads_; }
  std::string GetNotice() const override;
  LoadsPicture DescribeLoads(const WSSettings& settings) const;
  std::string GetResultsCaption() const;  // names the section that the last Run checked

 private:
  bool showsLoads_ = false;
};

class WSBeamInputDiagramView : public WSInputDiagramView {
 public:
  Sketch LayOut(CDC& dc, const CRect& area) const override;
};

class WSColumnInputDiagramView : public WSInputDiagramView {
 public:
  Sketch LayOut(CDC& dc, const CRect& area) const override;
};
