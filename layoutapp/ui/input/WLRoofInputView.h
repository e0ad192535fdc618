#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

// The form of roofs, one block after the other.
class WLRoofInputView : public LayoutInputView {
 public:
  WLRoofInputView();

 protected:
  void BindSubjects() override;
};
