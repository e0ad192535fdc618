#pragma once
// Hides the fields and headings of a form that the running program doesn't need. If the list of fields lacks a heading,
// the heading is added to it as a hidden control.
#include <algorithm>
#include <span>

#include "common/text/FieldState.h"

inline void HideFields(FieldStates& fields, std::span<const int> controls) {
  for (const int control : controls) {
    const auto known = std::ranges::find(fields, control, &FieldState::control);
    if (known == fields.end())
      fields.push_back(ShowControl(control).ShownIf(false));
    else
      known->shown = false;
  }
}
