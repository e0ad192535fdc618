#pragma once
// One subject of an input form: a few controls with their rules, independent of any window. `Input` is the data that
// the form edits. A form is a list of subjects, which common/ui/BoundField.h connects with the controls.
#include "common/text/FieldState.h"

template <class Input>
struct FormSubject {
  FieldStates (*describe)(const Input&);
  // Takes an entry in one of the controls from `describe`. If the entry is refused, the data don't change.
  Refusal (*apply)(Input&, const FieldEntry&);
  // Called after every change by any subject, to adjust the data of this subject.
  void (*follow)(Input&) = nullptr;
  bool changesContent = true;  // false: only changes what is displayed
};
