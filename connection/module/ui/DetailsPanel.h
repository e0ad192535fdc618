#pragma once
// The details panel of any connector: a column for the face plates and one for the side plates. It shows the lines that
// the fastener groups describe, and holds no rule.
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
  // Added to the number of a line's control for the face plates:
  Side = 1000,
  Caption = 2000,
  Unit = 3000,
};
}

const CResources& GetModuleResources();

class DetailsPanel : public CDialog {
 public:
  DetailsPanel(IConnector& connector, CWnd* hints);

  void Refresh();      // after the joint may have changed: what no longer fits becomes unknown
  void ShowDetails();  // as they are, also in the place of what is being typed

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
  int typingIn_ = 0;     // this control keeps its text
  std::string before_;   // what stood in it
  bool isValue_ = true;  // what stands in it now
  bool showing_ = false;
};
