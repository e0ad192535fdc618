#pragma once
// Coordinates that are typed into the forms of walls, beams, columns and joist areas.
#include "layoutapp/choices/LayoutInput.h"

// All stand on the grid of the plan, or those that meet would miss one another by a hair.
struct SnappedPlace {
  float value;
  std::string notice;  // where the user can see the difference
};
SnappedPlace FindSnappedPlace(const LayoutInput& input, const QuantityField& place, float typed);
// Tells it too.
float SnapTypedPlace(const LayoutInput& input, const QuantityField& place, float typed);

// A value that reads as the one on show is that one, though the form rounds it: what was not changed stays exact.
Refusal TakeTyped(const FieldEntry& entry, const QuantityField& field, float& value);
// Where nothing is left to be done: it was refused, or is the value on show.
std::optional<Refusal> TakeChange(const FieldEntry& entry, const QuantityField& field, float& value);

// Where an end of a line comes to stand that is turned about its other end to this angle in plan: the shorter way
// round.
WPoint TurnEnd(const WPoint& end, const WPoint& fixed, float degrees);
