#include "layoutapp/ui/input/WLRoofInputView.h"

namespace {
constexpr int Form = 20157;
}  // namespace

WLRoofInputView::WLRoofInputView() : LayoutInputView(Form) {}

void WLRoofInputView::BindSubjects() {
  Bind([this](const LayoutInput& input) { return DescribeRoof(input, choices_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyRoof(input, choices_, entry); });
}
