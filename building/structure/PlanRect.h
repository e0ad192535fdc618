#pragma once
// Areas of a building in plan, described by rectangles that don't overlap.
#include <array>
#include <vector>

#include "building/blocks/WBlock.h"

struct PlanRect {
  std::array<float, 2> low{}, high{};  // lowest and highest x and y

  float GetExtent(int axis) const { return high.at(axis) - low.at(axis); }
  float GetArea() const { return GetExtent(0) * GetExtent(1); }
  bool operator==(const PlanRect&) const = default;
};

PlanRect GetPlan(const WBlock& block);

// Returns the parts of `surface` that none of the rectangles `others` covers.
std::vector<PlanRect> CutOut(const PlanRect& surface, const std::vector<PlanRect>& others);
