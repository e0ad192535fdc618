#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

// The roof of one block after the other.
class WLRoofInputView : public LayoutInputView {
 public:
  WLRoofInputView();

 protected:
  void BindSubjects() override;
};
