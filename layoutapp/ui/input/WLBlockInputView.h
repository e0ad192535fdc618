#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

// The form of blocks, and of the levels of the building.
class WLBlockInputView : public LayoutInputView {
 public:
  WLBlockInputView();

 protected:
  void BindSubjects() override;
};
