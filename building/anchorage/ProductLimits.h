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
QuantityField Movement();    // limits of a hold-down's displacement under load
QuantityField AnchorBolt();  // limits of an anchor bolt's diameter
QuantityField Fastener();    // limits of a fastener's diameter, and of a bolt's distance from the post
QuantityField Size();        // limits of the size of a tie-down component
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
