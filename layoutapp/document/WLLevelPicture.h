#pragma once
// A picture below the plan of a level: a scanned or exported drawing, in its place.
#include <string>

#include "common/geometry/WPoint.h"

struct WLLevelPicture {
  std::string fileName;
  WPoint origin;  // its lower left corner
  WPoint size;    // x and y; 0 until it is placed

  bool IsGiven() const { return !fileName.empty(); }
  bool operator==(const WLLevelPicture&) const = default;
};
