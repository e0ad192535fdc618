#pragma once
// Hides the controls of a form that the running program doesn't need. `controls` may
// include headings, which aren't in `fields` yet.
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
