#pragma once
#include "common/text/ChoiceList.h"
#include "platform/ui/Controls.h"

// Shows a list in a control, and selects its selected line.
template <class Control>
void SetChoices(Control& control, const ChoiceList& choices) {
  control.ResetContent();
  for (const std::string& text : choices.texts) control.AddString(text);
  control.SetCurSel(choices.selected);
}
