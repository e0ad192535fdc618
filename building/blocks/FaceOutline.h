#pragma once
// Outlines on a face of a building, as the wind sees them, and what is left of one behind others.
#include <array>
#include <vector>

struct FacePoint {
  float along = 0, elevation = 0;
};
using FaceOutline = std::vector<FacePoint>;  // convex

// A part between two upright edges. Its lower and upper edges are straight.
struct FaceSlice {
  float start = 0, end = 0;
  std::array<float, 2> low{}, high{};  // at the start and at the end
};

// The outline without what the covers hide, from its start to its end.
std::vector<FaceSlice> CutAway(const FaceOutline& outline, const std::vector<FaceOutline>& covers = {});
