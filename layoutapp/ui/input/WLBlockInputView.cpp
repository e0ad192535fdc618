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
}
