#pragma once
#include <cmath>

// True if the value can be a length, a coordinate or a load from a file. The greatest value stands for no limit; a
// damaged file may hold anything beyond it.
inline bool IsStoredNumber(float value) {
  return std::abs(value) <= 1e10f;
}
