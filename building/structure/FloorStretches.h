#pragma once
// Finds how far a floor or roof reaches between the walls that hold it, and how wide it is there (LTRP 4.2).
#include "building/structure/PlanRect.h"

// A shear wall that is perpendicular to the axis along which a floor is measured.
struct HoldingWall {
  float place = 0;                // coordinate on the axis
  std::array<float, 2> across{};  // low and high end of the wall
  int line = -1;                  // shear line to which the wall belongs
};

// A part of a floor that no wall holds between its two ends.
struct FloorStretch {
  float start = 0, end = 0;
  float width = 0;    // width of the floor at its widest place
  bool free = false;  // true if the stretch is a cantilever: nothing holds one of its ends
  int line = -1;      // a shear line at an end of the stretch; -1 if it only joins wider floor

  float GetLength() const { return end - start; }
  bool operator==(const FloorStretch&) const = default;
};

// Divides a floor, given as rectangles that may overlap, into stretches along the x axis (0) or the y axis (1).
//
// The floor is cut wherever its width changes or a wall crosses it. Around each of the resulting pieces, a stretch
// extends in both directions over pieces that are not wider, up to a wall that holds it. So a narrow wing is a stretch
// of its own, and it also belongs to the stretch of the house if no wall stands between them. A wall holds a stretch if
// it stands on the floor of the stretch, or on the floor that the stretch joins at this place: a wall of the house
// beside a wing holds the wing, but a wall in another wing doesn't. Wider floor holds a stretch, too.
std::vector<FloorStretch> FindFloorStretches(const std::vector<PlanRect>& floor, int axis,
                                             const std::vector<HoldingWall>& walls);
