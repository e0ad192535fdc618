#pragma once
#include "common/ui/RuledView.h"
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

class WSConceptDoc;

// The base of the plan view and the elevation view.
class ConceptDrawingView : public RuledView {
 public:
  WSConceptDoc& GetConceptDocument() const;
  bool IsInFront() const;
  // Returns the far corner of the shown area, in stored lengths. The near corner is at 0, 0.
  virtual WPoint GetViewingArea() const = 0;

  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  virtual WPoint GetExtent() const = 0;  // returns the size of the building
  virtual WPoint GetScrollExtent() const { return GetExtent(); }
  virtual std::string GetPrintTitle() const = 0;

  ModelArea GetFittedArea() const override;
  ModelArea GetScrollArea() const override;
  void WithFormats(const std::function<void(const WFormatSettings&)>& action) const override;
  void ShowPosition(const WPoint& position) const override;
  PageHeader MakePrintHeader() const override;
  ModelArea GetPrintedArea(CDC& dc, CSize page) const override;
};
