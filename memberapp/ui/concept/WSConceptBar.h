#pragma once
#include "common/ui/BoundField.h"
#include "platform/ui/Frame.h"

// The data bar of concept mode: the level, and the data of the items that are selected in the plan or drawn next.
class WSConceptBar : public CDialogBar {
 public:
  WSConceptBar();
  static WSConceptBar& Get();  // returns the bar, and creates it at the first call

  void RefreshFromSelection(bool planInFront);
  void FocusMagnitude();
  // Takes over what the user typed in the bar before a click in the plan. Returns false if the click shall do nothing
  // else: because an entry was refused, or because it has changed the selected items.
  bool CommitBeforeClick();

 private:
  void FocusPlanView();

  BoundFields fields_;
  bool changesSelection_ = false;     // true if the last entry was for selected items
  bool hasChangedSelection_ = false;  // true if such an entry was taken over in the present event
};
