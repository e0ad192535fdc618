#include "building/lateral/results/WallResults.h"

#include <algorithm>

bool WallResults::HasCountedSegment() const {
  return std::ranges::any_of(
      segments, [](const SegmentResults& segment) { return std::ranges::any_of(segment.cases, &SegmentCase::counts); });
}
