#pragma once
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"
#include "platform/ui/View.h"

class ConceptRuler;
class WSConceptDoc;

// What the plan view and the elevation view share: the viewing area fills the window and what lies beyond it scrolls;
// rulers, the coordinates of the mouse, and a printed page.
class ConceptDrawingView : public CScrollView {
 public:
  WSConceptDoc& GetConceptDocument() const;
  bool IsInFront() const;
  ConceptWindow GetWindow() const;
  virtual WPoint GetViewingArea() const = 0;  // stored lengths from 0

  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  ConceptDrawingView() { EnablePrinting(); }
  virtual WPoint GetExtent() const = 0;  // of the building
  virtual WPoint GetScrollExtent() const { return GetExtent(); }
  virtual bool DrawContent(CDC& dc, const ConceptWindow& window) = 0;  // false: results have found no room
  virtual std::string GetPrintTitle() const = 0;
  virtual std::string GetPrintFootnote() const { return {}; }
  virtual std::vector<std::string> GetPrintAppendix() const { return {}; }  // the results, where they found no room
  virtual void RefitPlan();

  void OnCreate() override;
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  void OnMouseMove(const MousePress& mouse) override;

 private:
  friend class ConceptRuler;
  CSize GetViewportSize() const;
  bool PrintDrawing(CDC& dc, CRect& page);
  void ShowCoordinates(WPoint position) const;

  ConceptRuler *topRuler_ = nullptr, *leftRuler_ = nullptr;
  double scale_ = 1;
};
