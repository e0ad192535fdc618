#pragma once
#include "platform/ui/Dialog.h"

class LayoutWorkspace;

namespace StepHelpForm {
enum : int { Form = 20136, Steps = 21937, AtStart = 21198, Close = 2 };
}

// The steps from the first block to the report, beside the main window. Closing it hides it. It also asks
// whether it is to open at the next start.
class WStepHelpDlg : public CDialog {
 public:
  WStepHelpDlg(CWnd& owner, LayoutWorkspace& workspace);
  void ShowInFront();
  void PlaceIn(const CRect& plan);  // in its upper right corner, far from where buildings begin

 protected:
  bool OnInitDialog() override;
  void OnOK() override { OnCancel(); }
  void OnCancel() override { ShowWindow(false); }

 private:
  LayoutWorkspace& workspace_;
};
