#pragma once
// The details of an I-joist, as their dialog shows and takes them.
#include "memberapp/choices/floors/FloorRules.h"

// Describes the fields of the dialog. `byAssembly`: true if the vibration check uses the whole floor assembly.
FieldStates DescribeIJoist(const WIJoist& joist, const IJoistOwner& owner, bool byAssembly);
Refusal ApplyIJoist(WIJoist& joist, const IJoistOwner& owner, const FieldEntry& entry);

// Return and store the I-joist data of a member. If the member has supports, its bearing lengths and
// web stiffeners are stored in the supports. The returned data has the values that all supports have
// in common. Only changed values are stored.
WIJoist GetIJoistWithSupports(const WMember& member);
void SetIJoistWithSupports(WMember& member, const WIJoist& edited);
