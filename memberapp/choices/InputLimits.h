#pragma once
// Limits of inputs, and questions about unusual ones, that the forms share with design requests in XML.
#include <optional>
#include <string>

#include "common/units/QuantityField.h"

class WMember;

QuantityField GetSpacingField();     // field for the spacing of joists and studs
QuantityField GetPanelWidthField();  // field for the width of the panels of a subfloor
QuantityField GetToppingField();     // field for the thickness of a concrete topping
QuantityField GetPercentField();     // field for the part of an area load that a beam below continuous joists carries

// Returns the smallest spacing of lateral supports that the forms accept: 12 in or 300 mm, since the joists or girts
// that restrain a member are never closer together.
float GetClosestBraces();
// True if a spacing in inches may be meant in feet, like 14 for braces 14 ft apart.
bool MayBeInFeet(const WMember& member, float spacing);

// Return whether the forms offer wet service, treatment or incising for the member.
bool CanBeWet(const WMember& member);
bool CanBeTreated(const WMember& member);
bool CanBeIncised(const WMember& member);
