#pragma once
#include "platform/ui/Dialog.h"

class LayoutWorkspace;

namespace StepHelpForm {
enum : int { Form = 20136, Steps = 21937, AtStart = 21198, Close = 2 };
}

// Lists the steps from the first block to the report, next to the main window. Closing the window only hides it. It
// also asks whether to open at the next start.
class WStepHelpDlg : public CDialog {
 public:
  WStepHelpDlg(CWnd& owner, LayoutWorkspace& workspace);
  void ShowInFront();
  // Places the window in the upper right corner of the plan, away from the first blocks.
  void PlaceIn(const CRect& plan);

 protected:
  bool OnInitDialog() override;
  void OnOK() override { OnCancel(); }
  void OnCancel() override { ShowWindow(false); }

 private:
  LayoutWorkspace& workspace_;
};
