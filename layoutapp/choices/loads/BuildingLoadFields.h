#pragma once
// The fields for the values of one load on the building. The load list and the dialog for new loads both
// show them, with the same control numbers.
#include "layoutapp/choices/LayoutInput.h"

namespace LoadForm {
enum : int {
  Start = 21143,
  End = 21144,
  StartMagnitude = 21138,
  EndMagnitude = 21139,
  TributaryWidth = 21093,
  Side = 21092,       // side from which the wind blows, or direction of a force
  Diaphragm = 21102,  // the kind of diaphragm for which the load is used
  MassNote = 21121,
};
}  // namespace LoadForm

bool IsLineForce(const WLoad& load);  // true for a concentrated force on a shear line or a wall

FieldStates DescribeLoadFields(const LayoutInput& input, const WLoad& load);
Refusal ApplyLoadField(WLoad& load, const FieldEntry& entry);
// Refuses wind, uplift and seismic loads with a sign that would relieve the building. Users may
// think that suction and uplift are negative.
Refusal CheckSign(const WLoad& load);
