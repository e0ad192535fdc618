#pragma once
// The values of one load of the building with their rules, as both the list's panel and the dialog for new loads show
// them. The two hosts have the same numbers for the same controls.
#include "layoutapp/choices/LayoutInput.h"

namespace LoadForm {
enum : int {
  Start = 21143,
  End = 21144,
  StartMagnitude = 21138,
  EndMagnitude = 21139,
  TributaryWidth = 21093,
  Side = 21092,       // of the wind, or the sense of a force
  Diaphragm = 21102,  // with which the load counts
  MassNote = 21121,
};
}  // namespace LoadForm

bool IsLineForce(const WLoad& load);  // concentrated, on a shear line or a wall

FieldStates DescribeLoadFields(const LayoutInput& input, const WLoad& load);
Refusal ApplyLoadField(WLoad& load, const FieldEntry& entry);
// Whoever takes suction, or uplift, for negative would have it relieve the building.
Refusal CheckSign(const WLoad& load);
