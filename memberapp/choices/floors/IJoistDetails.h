#pragma once
// The details of an I-joist, as their dialog shows and takes them.
#include "memberapp/choices/floors/FloorRules.h"

// `byAssembly`: see DesignsByFloorAssembly.
FieldStates DescribeIJoist(const WIJoist& joist, const IJoistOwner& owner, bool byAssembly);
Refusal ApplyIJoist(WIJoist& joist, const IJoistOwner& owner, const FieldEntry& entry);

// A member with supports is designed with the bearing lengths and web stiffeners of these. The first function returns
// the I-joist data with what the supports have in common. The second one gives the supports only what was changed.
WIJoist GetIJoistWithSupports(const WMember& member);
void SetIJoistWithSupports(WMember& member, const WIJoist& edited);
