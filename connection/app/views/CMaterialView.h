#pragma once
// The view "Materials and Details": the input of members and the details of the
// connector, next to the drawing of the design.
#include <memory>

#include "platform/ui/View.h"

class CKrovelDoc;
class CMaterialDialog;
class DetailsPanels;

namespace MaterialViewForm {
enum : int {
  Form = 50200,
  Pictures = 50201,
  Drawing = 50202,
  Description = 50203,
  Footer = 50204,
  ConnectorName = 50206,
  Panels = 50207,  // the member input, and the connector's details below it
};
}

// Draws the designed connection. If there is no design, it shows the reason above a sketch of the
// members. A click on a member selects it.
class ConnectionSketch : public CWnd {
 public:
  ConnectionSketch(const CKrovelDoc& document, CMaterialDialog& panel) : document_(document), panel_(panel) {}
  CRect GetLayoutSquare() const;
  void OnPaint(CDC& dc) override;

 protected:
  void OnLButtonDown(const MousePress& press) override;

 private:
  double DrawMessage(CDC& dc, const std::string& text, const CFont& font, Color color, double top) const;
  void DrawMembers(CDC& dc) const;

  const CKrovelDoc& document_;
  CMaterialDialog& panel_;
};

class CMaterialView : public CFormView {
 public:
  CMaterialView();
  ~CMaterialView() override;

  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  CMaterialDialog& GetPanel() const { return *memberInputPanel_; }
  ConnectionSketch& GetSketch() const { return *sketch_; }
  bool HasTypedEntry() const;

 private:
  void OnInputChanged();

  std::unique_ptr<CMaterialDialog> memberInputPanel_;
  std::unique_ptr<CWnd> pictures_;
  std::unique_ptr<ConnectionSketch> sketch_;
  std::shared_ptr<DetailsPanels> detailsPanels_;
};
