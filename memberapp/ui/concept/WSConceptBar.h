#pragma once
#include "common/ui/BoundField.h"
#include "platform/ui/Frame.h"

// The data bar of concept mode: the level, and the data of the items that are selected in the plan or drawn next.
class WSConceptBar : public CDialogBar {
 public:
  WSConceptBar();
  static WSConceptBar& Get();  // created in the main frame for the first concept

  void RefreshFromSelection(bool planInFront);
  void FocusMagnitude();
  // Enters what was typed. Returns false if the click in the plan must have no other effect: the entry was
  // refused, or it has changed the selected items.
  bool CommitBeforeClick();

 private:
  void FocusPlanView();

  BoundFields fields_;
  bool entered_ = false;
};
