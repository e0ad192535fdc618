#include "layoutapp/ui/input/WLRoofInputView.h"

#include "layoutapp/choices/roofs/RoofInput.h"

namespace {
constexpr int Form = 20157;
}  // namespace

WLRoofInputView::WLRoofInputView() : LayoutInputView(Form) {}

void WLRoofInputView::BindSubjects() {
  Bind(RoofInput);
  AddOutlinePrompts();
  AddPrompt(RoofForm::Slope, 21617);
  AddPrompt(RoofForm::Overhang, 21623);
  AddPrompt(RoofForm::RidgeElevation, 21621);
  AddPrompt(RoofForm::RidgeLocation, 21622);
  AddPrompt(RoofForm::FirstEndType[0], 21613);
  AddPrompt(RoofForm::SecondEndType[0], 21613);
  AddPrompt(RoofForm::FirstEndType[1], 21614);
  AddPrompt(RoofForm::SecondEndType[1], 21614);
  AddPrompt(RoofForm::FirstEndType[2], 21615);
  AddPrompt(RoofForm::SecondEndType[2], 21615);
  AddPrompt(RoofForm::AlongX, 21616);
  AddPrompt(RoofForm::AlongY, 21616);
}
