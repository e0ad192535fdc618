#pragma once
// The details of an I-joist, as their dialog shows and takes them.
#include "memberapp/choices/floors/FloorRules.h"

// `byAssembly`: see DesignsByFloorAssembly.
FieldStates DescribeIJoist(const WIJoist& joist, const IJoistOwner& owner, bool byAssembly);
Refusal ApplyIJoist(WIJoist& joist, const IJoistOwner& owner, const FieldEntry& entry);

// A member with supports is designed by what these say. Its I-joist data with the bearing lengths and the stiffeners
// that they have in common, and back: only what was changed reaches them.
WIJoist GetIJoistWithSupports(const WMember& member);
void SetIJoistWithSupports(WMember& member, const WIJoist& edited);
