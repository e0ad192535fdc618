#include "layoutapp/ui/input/WLWallInputView.h"

#include "layoutapp/ui/app/WLApp.h"

namespace {
constexpr int Form = 20154;
}  // namespace

WLWallInputView::WLWallInputView() : LayoutInputView(Form) {}

void WLWallInputView::BindSubjects() {
  choices_.library = &WLApp::Get().GetWorkspace().standardWalls;
  Bind([this](const LayoutInput& input) { return DescribeWalls(input, choices_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyWalls(input, choices_, entry); });
}
