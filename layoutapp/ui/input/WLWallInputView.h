#pragma once
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/ui/input/LayoutInputView.h"

// The form of the walls that are selected in the plan.
class WLWallInputView : public LayoutInputView {
 public:
  WLWallInputView();

 private:
  void BindSubjects() override;
  void AddPrompts();
  WallFormChoices choices_;
};
