#pragma once
#include <optional>
#include <vector>

#include "common/geometry/WLine.h"

enum class WJoistLayout : int {
  Parallel = 0,       // parallel to the reference edge; the first joist lies on it
  Perpendicular = 1,  // perpendicular to the reference edge; both ends share the remainder of the spacing
  Unset = 2,          // treated like Parallel
};

struct JoistPlace {
  WLine line;  // starts at the end with the lower x, or the lower y if x is equal
  float tributaryWidth = 0;
};

struct JoistFraming {
  std::vector<JoistPlace> joists;     // in order of their distance from the first joist
  std::optional<JoistPlace> closing;  // the last joist, along the far edge, if the spacing left a remainder
  std::vector<WLine> headers;         // along the edges that carry joists
};

// Lays out the joists of a convex area with three or four corners. `edge`: the corner at which the reference edge
// starts. No joist is added at the far edge if the remainder of the spacing is at most `shortest`, nor in the tip of an
// area where the joist would be no longer than `shortest`.
JoistFraming LayOutJoists(const WPointArray& corners, int edge, WJoistLayout layout, float spacing, float shortest);
