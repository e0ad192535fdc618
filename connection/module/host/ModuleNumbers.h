#pragma once
// Numeric tests of the module. Lengths are mm, forces kN and stresses MPa everywhere, in both countries.
#include <cmath>

inline constexpr float ModuleTolerance = 1e-5f;
inline constexpr float Inch = 25.4f;  // mm

inline bool IsNil(float x) {
  return std::abs(x) <= ModuleTolerance;
}
// True if two sizes differ only by rounding, as a size in a file may differ from the same size in a table.
inline bool IsSameSize(float a, float b) {
  return a == b || std::abs(a - b) < ModuleTolerance * (std::abs(a) + std::abs(b));
}
// Returns the distance from the first to the last of equally spaced fasteners.
inline float GetRowSpan(int count, float spacing) {
  return static_cast<float>(count - 1) * spacing;
}
