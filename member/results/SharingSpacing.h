#pragma once
// The greatest spacing at which joists and studs share loads, so that each of them may be stressed more.
#include "common/units/UnitConversion.h"

// True if members at this spacing, in stored units, share loads: up to 24 in (TQR 4.3.9) or 610 mm (O86 6.4.4). Metric
// lists have 610 mm for 24 in, and lengths may be rounded, so 611 mm is the limit in every unit.
inline bool IsSpacingForSharing(float spacing) {
  return spacing <= ToInternalLength(611, Metric, Scale::Millimetre);
}
