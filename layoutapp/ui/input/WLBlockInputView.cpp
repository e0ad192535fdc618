#include "layoutapp/ui/input/WLBlockInputView.h"

#include "layoutapp/choices/blocks/BlockInput.h"

namespace {
constexpr int Form = 20890;
}  // namespace

WLBlockInputView::WLBlockInputView() : LayoutInputView(Form) {}

void WLBlockInputView::BindSubjects() {
  Bind(BlockInput);
  Bind(LevelInput);
  Bind(DiaphragmInput);
  Bind(BracingInput);
  Bind(SwayInput);
  AddPrompt(BlockForm::Name, 21600);
  AddOutlinePrompts();
  AddPrompt(BlockForm::Levels, 21604);
  AddPrompt(BlockForm::Foundation, 21603);
  AddPrompt(BlockForm::WallHeight, 21601);
  AddPrompt(BlockForm::FloorDepth, 21602);
  AddPrompt(BlockForm::Shrinkage, 20425);
  AddPrompt(BlockForm::BoltLength, 20426);
}
