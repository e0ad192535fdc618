#pragma once
// The layers of one floor assembly, as the floor dialog shows and takes them.
#include "memberapp/choices/floors/FloorRules.h"

// Describes the fields for the layers of a floor. Joists in the US and roof joists have no floor assembly from the
// library. Each has a floor that belongs to it alone, of which only the sheathing and the strongbacks matter.
FieldStates DescribeFloorLayers(const WFloor& floor, const IJoistOwner& joist);
// Replaces a strap that the catalogue doesn't have by the first one that it has. The old one would
// add no stiffness and could not be chosen.
void TakeKnownStrap(WFloor& floor, const IJoistOwner& joist);
Refusal ApplyFloorLayers(WFloor& floor, const IJoistOwner& joist, const FieldEntry& entry);
