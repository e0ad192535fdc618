#pragma once
// The line of a member in a sketch, and the scale of positions along it. A column is
// drawn like a beam with its axes exchanged.
#include <vector>

#include "common/ui/Sketch.h"

struct DiagramAxis {
  CPoint origin;
  CSize along;   // step in the sketch along the member, for one stored unit of length
  CSize across;  // step perpendicular to the member, for one unit of the sketch: up from a beam, left from a column

  CPoint At(double place, double offset = 0) const { return origin + along * place + across * offset; }
  bool IsUpright() const { return along.cx == 0; }
  DiagramAxis Moved(double offset) const { return {At(0, offset), along, across}; }
  DiagramAxis Mirrored() const { return {origin, along, across * -1}; }
};

// Draws a tick at every position. If texts would touch, those at the ends have priority, then those at supports. Texts
// are below the scale of a beam, and to the right of the scale of a column.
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
