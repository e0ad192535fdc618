#pragma once
// Hides controls in programs that ask for less than the form does. `controls` may include
// headings, which have no field state yet.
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
