#pragma once
// The details panel of all connectors, with one column for the face plates and one for the side plates. It shows the
// lines that the fastener groups describe, and contains no rules.
#include "connection/module/details/DetailsEditor.h"
#include "platform/ui/Dialog.h"

namespace DetailsForm {
enum : int {
  Number = 351,
  Refitted = 131,
  Size = 210,
  Length = 211,
  Rows = 101,
  PerRow = 213,
  SpacingPerp = 214,
  SpacingPar = 215,
  Thickness = 108,
  Grade = 126,
  MaxPlateLength = 120,
  EndDistance = 193,
  EdgeDistance = 195,
  // Each number above is that of a control for the face plates. Added to it, the following values give the numbers of
  // the other controls in the same line: the one for the side plates, the caption and the unit.
  Side = 1000,
  Caption = 2000,
  Unit = 3000,
};
}

const CResources& GetModuleResources();

class DetailsPanel : public CDialog {
 public:
  DetailsPanel(IConnector& connector, CWnd* hints);

  void Refresh();      // call it when the joint may have changed: clears details that no longer fit
  void ShowDetails();  // shows the stored details, even in the control in which the user is typing

 protected:
  const CResources& GetResources() const override { return GetModuleResources(); }
  bool OnInitDialog() override;
  void OnOK() override {}
  void OnCancel() override {}

 private:
  void Watch(int control, PlateRole role, DetailsField field);
  void ShowLines();
  void ShowRefitted(bool show);
  void ShowLine(int control, const DetailsLine* line);
  void ShowHint(PlateRole role, DetailsField field);

  DetailsEditor editor_;
  CWnd* hints_;
  int typingIn_ = 0;           // the control in which the user is typing; 0: none
  std::vector<float> before_;  // all details before the user began to type there
  bool wasRefitted_ = false;   // true if the note about cleared details was shown then
  bool showing_ = false;
};
