#pragma once
// Limits of the values of hold-downs and tie-downs. Input forms use them, and so do the
// readers of buildings and of product lists.
#include <string>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/anchorage/WTiedownConfiguration.h"
#include "common/units/QuantityField.h"
#include "common/units/StoredLimits.h"

namespace ProductLimits {
QuantityField Strength();
QuantityField Movement();    // displacement of a hold-down under load
QuantityField AnchorBolt();  // diameter of an anchor bolt
QuantityField Fastener();    // diameter of a fastener; distance of a bolt from the post
QuantityField Size();        // size of a component of a tie-down
inline constexpr int MostFasteners = 1000;
}  // namespace ProductLimits

// Limits of the values that place a tie-down rod at the end of a wall.
namespace TiedownLimits {
QuantityField Studs();
QuantityField Offset();
QuantityField BayWidth();
QuantityField RodShift();
QuantityField BottomExtension();
}  // namespace TiedownLimits

// Returns a message about the first value that the input forms would refuse, with its limits; empty if there is none.
std::string FindValueFault(const WHolddown& holddown);
std::string FindValueFault(const WTiedownComponents& tiedown);
void CheckTiedownPlace(StoredLimits& limits, const WTiedownConfiguration& place);
