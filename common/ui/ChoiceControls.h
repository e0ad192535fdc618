#pragma once
#include "common/text/ChoiceList.h"
#include "platform/ui/Controls.h"

// Shows the lines of a list and selects the chosen one.
template <class Control>
void SetChoices(Control& control, const ChoiceList& choices) {
  control.ResetContent();
  for (const std::string& text : choices.texts) control.AddString(text);
  control.SetCurSel(choices.selected);
}
