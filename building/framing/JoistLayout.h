#pragma once
#include <optional>
#include <vector>

#include "common/geometry/WLine.h"

enum class WJoistLayout : int {
  Parallel = 0,       // to the reference edge, starting on it
  Perpendicular = 1,  // the remainder of the spacing is shared by both ends
  Unset = 2,          // as Parallel
};

struct JoistPlace {
  WLine line;  // from its lower end, by x, then y
  float tributaryWidth = 0;
};

struct JoistFraming {
  std::vector<JoistPlace> joists;     // from the reference edge, or from one end of it
  std::optional<JoistPlace> closing;  // along the far edge, where the spacing left a remainder
  std::vector<WLine> headers;         // along the edges that carry joists
};

// The framing of a convex area of three or four corners. `edge`: from which corner the reference edge runs to the next.
// Remainders up to `shortest` get no joist of their own, nor do the tips of an area where it would be no longer.
JoistFraming LayOutJoists(const WPointArray& corners, int edge, WJoistLayout layout, float spacing, float shortest);
