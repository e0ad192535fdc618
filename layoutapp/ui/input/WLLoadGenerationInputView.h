#pragma once
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/ui/input/LayoutInputView.h"

// The form that determines which loads are generated from the building and its site.
class WLLoadGenerationInputView : public LayoutInputView {
 public:
  WLLoadGenerationInputView();
  std::any GetChoices() const override { return choices_; }
  void SetChoices(const std::any& choices) override { choices_ = std::any_cast<GenerationChoices>(choices); }

 private:
  void BindSubjects() override;
  void DeleteLoads();
  GenerationChoices choices_;
};
