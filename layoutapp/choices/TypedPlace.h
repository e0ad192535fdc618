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
// Takes a typed value. If `value` has changed, returns std::nullopt, and the caller goes on. Otherwise returns what the
// caller has to return: a refusal, or an empty Refusal if the value stays the same.
std::optional<Refusal> TakeChange(const FieldEntry& entry, const QuantityField& field, float& value);

// Returns the new position of `end` when the line from `fixed` to `end` gets the angle `degrees` in plan. The line
// rotates by 90 degrees at most: with an angle of 0 it may run to the right or to the left.
WPoint TurnEnd(const WPoint& end, const WPoint& fixed, float degrees);
