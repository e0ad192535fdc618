#pragma once
// Outlines on a face of a building, as the wind sees them, and the parts of an outline that others don't hide.
#include <array>
#include <vector>

struct FacePoint {
  float along = 0, elevation = 0;
};
using FaceOutline = std::vector<FacePoint>;  // corners of a convex outline

// A part of a face between two vertical edges. Its lower and upper edges are straight.
struct FaceSlice {
  float start = 0, end = 0;
  std::array<float, 2> low{}, high{};  // elevations of the lower and the upper edge, at the start and at the end
};

// Returns the parts of an outline that the covers don't hide, from its start to its end.
std::vector<FaceSlice> CutAway(const FaceOutline& outline, const std::vector<FaceOutline>& covers = {});
