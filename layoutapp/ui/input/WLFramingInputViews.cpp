#include "layoutapp/ui/input/WLFramingInputViews.h"

#include "layoutapp/choices/framing/FramingInput.h"

void FramingInputView::BindSubjects() {
  Bind([this](const LayoutInput& input) { return DescribePlace(input, kind_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyPlace(input, kind_, entry); });
  Bind([this](const LayoutInput& input) { return DescribeMembers(input, kind_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyToMembers(input, kind_, entry); });
}
