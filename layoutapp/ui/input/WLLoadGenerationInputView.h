#pragma once
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/ui/input/LayoutInputView.h"

// Which loads are made from the building and its site.
class WLLoadGenerationInputView : public LayoutInputView {
 public:
  WLLoadGenerationInputView();

 private:
  void BindSubjects() override;
  void DeleteLoads();
  GenerationChoices choices_;
};
