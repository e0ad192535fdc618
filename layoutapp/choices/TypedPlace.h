#pragma once
// Takes coordinates that are typed into the forms of walls, beams, columns and joist areas.
#include "layoutapp/choices/LayoutInput.h"

// A typed coordinate, moved to the grid of the plan. Without the grid, ends that
// should meet would miss one another by a hair.
struct SnappedPlace {
  float value;
  std::string notice;  // says that the value was rounded; empty if the difference is too small to see
};
SnappedPlace FindSnappedPlace(const LayoutInput& input, const QuantityField& place, float typed);
// Returns the coordinate on the grid, and reports the rounding to the user.
float SnapTypedPlace(const LayoutInput& input, const QuantityField& place, float typed);

// Takes a typed value, unless it is the same text as the form already shows. The form rounds values, so an entry that
// wasn't changed would otherwise lose precision.
Refusal TakeTyped(const FieldEntry& entry, const QuantityField& field, float& value);
// Takes a typed value. Returns nothing if `value` has changed; otherwise the result that the caller returns at once: a
// refusal, or none if the value stays the same.
std::optional<Refusal> TakeChange(const FieldEntry& entry, const QuantityField& field, float& value);

// Returns where `end` lies after the line has been turned about `fixed` to the angle `degrees` in
// plan. The line takes the shorter way round.
WPoint TurnEnd(const WPoint& end, const WPoint& fixed, float degrees);
