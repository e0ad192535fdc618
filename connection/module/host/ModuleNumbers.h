#pragma once
// Compares numbers with a tolerance for rounding. In the whole module, lengths are in mm, forces in
// kN and stresses in MPa, in both countries.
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
