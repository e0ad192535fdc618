#pragma once
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/ui/input/LayoutInputView.h"

// The form of the walls that are selected in the plan.
class WLWallInputView : public LayoutInputView {
 public:
  WLWallInputView();
  std::any GetChoices() const override { return choices_; }
  void SetChoices(const std::any& choices) override { choices_ = std::any_cast<WallFormChoices>(choices); }
  bool EditsLibrary() const override { return choices_.draft.has_value(); }

 private:
  void BindSubjects() override;
  void AddPrompts();
  WallFormChoices choices_;
};
