#pragma once
// What the numbers of hold-downs and tie-downs may be. The forms take their limits from here, and so do the readers of
// buildings and of lists of products.
#include <string>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/anchorage/WTiedownConfiguration.h"
#include "common/units/QuantityField.h"
#include "common/units/StoredLimits.h"

namespace ProductLimits {
QuantityField Strength();
QuantityField Movement();    // of a hold-down under its force
QuantityField AnchorBolt();  // diameter
QuantityField Fastener();    // diameter, and the distance of a bolt from the post
QuantityField Size();        // of what a tie-down is made of
inline constexpr int MostFasteners = 1000;
}  // namespace ProductLimits

// Of the place of a tie-down rod at the end of a wall.
namespace TiedownLimits {
QuantityField Studs();
QuantityField Offset();
QuantityField BayWidth();
QuantityField RodShift();
QuantityField BottomExtension();
}  // namespace TiedownLimits

// The first value that no form takes, with its limits; empty if there is none.
std::string FindValueFault(const WHolddown& holddown);
std::string FindValueFault(const WTiedownComponents& tiedown);
void CheckTiedownPlace(StoredLimits& limits, const WTiedownConfiguration& place);
