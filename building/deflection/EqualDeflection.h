#pragma once
// The walls of a line are tied to one diaphragm edge: each takes as much of the force as makes them all move alike.
#include <functional>
#include <vector>

struct EqualDeflection {
  std::vector<double> forces;
  bool found = true;  // within the steps
};
// How far a piece moves under a force: more with each pound more.
using MovementOfPiece = std::function<double(size_t piece, double force)>;

// A piece that moves further than all others before it takes any force gets none. Where the movement of one jumps, as
// once a hold-down has to pull, its force may stop there.
EqualDeflection ShareByEqualDeflection(double force, const std::vector<double>& start, const MovementOfPiece& move,
                                       int mostSteps);
