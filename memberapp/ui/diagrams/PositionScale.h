#pragma once
// The line of a member in a sketch, and the scale of places along it. A column is a beam with its axes exchanged.
#include <vector>

#include "common/ui/Sketch.h"

struct DiagramAxis {
  CPoint origin;
  CSize along;   // for one stored unit of length
  CSize across;  // for one unit of the sketch, towards positive values: up from a beam, left from a column

  CPoint At(double place, double offset = 0) const { return origin + along * place + across * offset; }
  bool IsUpright() const { return along.cx == 0; }
  DiagramAxis Moved(double offset) const { return {At(0, offset), along, across}; }
  DiagramAxis Mirrored() const { return {origin, along, across * -1}; }
};

// Every place gets a tick. Where texts would touch, those of the ends come first, then the supports, then the others.
// The texts stand below a beam's scale, and at the right of a column's.
class PositionScale {
 public:
  explicit PositionScale(const DiagramAxis& axis) : axis_(axis) {}
  void AddSupport(float place, bool known = true) { supports_.push_back({place, known}); }
  void Add(float place) { others_.push_back({place, true}); }
  void Draw(Sketch& sketch) const;

 private:
  struct Mark {
    float place;
    bool known;
  };
  DiagramAxis axis_;
  std::vector<Mark> supports_, others_;
};
