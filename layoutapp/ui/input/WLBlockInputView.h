#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

// Blocks, and the levels of the building.
class WLBlockInputView : public LayoutInputView {
 public:
  WLBlockInputView();

 protected:
  void BindSubjects() override;
};
