#pragma once
// Shares the force of a shear line among its segments. All are tied to one edge
// of the diaphragm, so they deflect alike.
#include <functional>
#include <vector>

struct EqualDeflection {
  std::vector<double> forces;
  bool found = true;    // false: not solved within the steps
  double movement = 0;  // the deflection of all segments
};
// Returns the deflection of a segment under a force. It has to increase with the force.
using MovementOfPiece = std::function<double(size_t piece, double force)>;

// Returns the forces under which all segments deflect alike. `start`: the forces with which the search begins. A
// segment that has too much slack to deflect like the others gets no force. If the deflection of a segment jumps, as
// when its hold-down begins to act, its force may end at that jump.
EqualDeflection ShareByEqualDeflection(double force, const std::vector<double>& start, const MovementOfPiece& move,
                                       int mostSteps);
