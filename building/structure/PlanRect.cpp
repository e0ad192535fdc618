#include "building/structure/PlanRect.h"

#include <algorithm>

namespace {
void Cut(const PlanRect& surface, const PlanRect& other, std::vector<PlanRect>& left) {
  PlanRect rest = surface;
  for (size_t axis : {0, 1}) {
    if (other.high[axis] <= rest.low[axis] || other.low[axis] >= rest.high[axis]) return left.push_back(rest);
    if (other.low[axis] > rest.low[axis]) {
      PlanRect before = rest;
      before.high[axis] = rest.low[axis] = other.low[axis];
      left.push_back(before);
    }
    if (other.high[axis] < rest.high[axis]) {
      PlanRect behind = rest;
      behind.low[axis] = rest.high[axis] = other.high[axis];
      left.push_back(behind);
    }
  }
}
}  // namespace

PlanRect GetPlan(const WBlock& block) {
  return {{block.GetLow().x, block.GetLow().y}, {block.GetHigh().x, block.GetHigh().y}};
}

std::vector<PlanRect> CutOut(const PlanRect& surface, const std::vector<PlanRect>& others) {
  std::vector<PlanRect> left{surface};
  for (const PlanRect& other : others) {
    const std::vector<PlanRect> before = std::move(left);
    left.clear();
    for (const PlanRect& piece : before) Cut(piece, other, left);
  }
  return left;
}
