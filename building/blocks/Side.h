#pragma once
// The four sides of a block, of its roof and of the building. Loads call a side a face.
#include <array>
#include <cstddef>

#include "common/loads/LoadCodes.h"

using Side = WFaceIndex;  // clockwise from the north
inline constexpr std::array Sides{Side::North, Side::East, Side::South, Side::West};

constexpr Side Opposite(Side side) {
  return GetOppositeFace(side);
}
constexpr Side Next(Side side) {  // returns the next side clockwise
  return static_cast<Side>((static_cast<int>(side) + 1) % 4);
}
constexpr Side Previous(Side side) {
  return static_cast<Side>((static_cast<int>(side) + 3) % 4);
}
// Returns the axis along which a side runs: 0 for x, 1 for y.
constexpr int Axis(Side side) {
  return side == Side::North || side == Side::South ? 0 : 1;
}
// Returns 1 for the sides with the higher coordinate, north and east, and -1 for south and west.
constexpr float Sign(Side side) {
  return side == Side::North || side == Side::East ? 1.0f : -1.0f;
}
// Return the sides at the low and at the high end of an axis.
constexpr Side GetLowSide(int axis) {
  return axis == 0 ? Side::West : Side::South;
}
constexpr Side GetHighSide(int axis) {
  return Opposite(GetLowSide(axis));
}

// Holds one value for each of the four sides.
template <class T>
struct AtSides : std::array<T, 4> {
  using std::array<T, 4>::operator[];
  T& operator[](Side side) { return (*this)[static_cast<size_t>(side)]; }
  const T& operator[](Side side) const { return (*this)[static_cast<size_t>(side)]; }
};
