#pragma once
#include "common/units/UnitConversion.h"

// Returns the distance within which forces go down the same post.
inline float GetPostReach() {
  return ToInternalLength(5.5f, Imperial, Scale::Inch);
}
