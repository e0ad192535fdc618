#pragma once
// For programs that ask less than a form has: its controls go, with the headings that no subject describes.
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
