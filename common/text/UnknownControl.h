#pragma once
// For functions that store the entries of a form, each control in a `case` of its own.
#include "common/text/FieldState.h"

// Reports a control that the form has, but for which the function lacks a `case`. This is an error of the program,
// which lets tests fail. The entry has no effect. If it changed another input instead, nobody would notice.
Refusal ReportUnknownControl(int control);
