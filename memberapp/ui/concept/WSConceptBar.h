#pragma once
#include "common/ui/BoundField.h"
#include "platform/ui/Frame.h"

// The data bar of concept mode: level, and the data of what is selected in the plan or is to be drawn next.
class WSConceptBar : public CDialogBar {
 public:
  WSConceptBar();
  static WSConceptBar& Get();  // of the main frame, which gets it with the first concept

  void RefreshFromSelection(bool planInFront);
  void FocusMagnitude();
  // Enters what was typed. False: it was refused or asked about, and the click in the plan has done its work.
  bool CommitBeforeClick();

 private:
  void FocusPlanView();

  BoundFields fields_;
  bool entered_ = false;
};
