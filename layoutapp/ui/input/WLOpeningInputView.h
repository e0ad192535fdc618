#pragma once
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/ui/input/LayoutInputView.h"

// The form of openings in the wall that is selected in the plan.
class WLOpeningInputView : public LayoutInputView {
 public:
  WLOpeningInputView();
  std::any GetChoices() const override { return choices_; }
  bool MayDesign() override;
  void SetChoices(const std::any& choices) override { choices_ = std::any_cast<OpeningChoices>(choices); }

 private:
  void BindSubjects() override;
  OpeningChoices choices_;
};
