#pragma once
// The layers of one floor assembly, as the floor dialog shows and takes them.
#include "memberapp/choices/floors/FloorRules.h"

// Where a joist has its own floor, only the sheathing and the strongbacks count.
FieldStates DescribeFloorLayers(const WFloor& floor, const IJoistOwner& joist);
// A strap that the catalogue lacks would stiffen nothing and could not be chosen: it becomes the first one there is.
void TakeKnownStrap(WFloor& floor, const IJoistOwner& joist);
Refusal ApplyFloorLayers(WFloor& floor, const IJoistOwner& joist, const FieldEntry& entry);
