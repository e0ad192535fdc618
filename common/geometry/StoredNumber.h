#pragma once
#include <cmath>

// Lengths, places and loads of a file are numbers, and none is larger than what stands for "without limit": in a
// damaged file they may be anything.
inline bool IsStoredNumber(float value) {
  return std::abs(value) <= 1e10f;
}
