#pragma once
// One subject of an input form: a few controls with their rules, without any window. `Input` is what the form works on.
// A form is a list of subjects, which common/ui/BoundField.h joins to the controls.
#include "common/text/FieldState.h"

template <class Input>
struct FormSubject {
  FieldStates (*describe)(const Input&);
  // For the controls that `describe` names. A refusal leaves what is edited as it was.
  Refusal (*apply)(Input&, const FieldEntry&);
  // After every change by any subject: brings this subject's values in line with what has changed.
  void (*follow)(Input&) = nullptr;
  bool changesContent = true;  // false: it only chooses what is looked at
};
