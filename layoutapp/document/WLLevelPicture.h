#pragma once
// A picture below the plan of a level: a scanned or exported drawing, in its place.
#include <string>

#include "common/geometry/WPoint.h"

struct WLLevelPicture {
  std::string fileName;
  WPoint origin;         // its lower left corner
  WPoint size;           // x and y
  bool hasScale = true;  // false while it is being placed: its size is that of the window

  bool IsGiven() const { return !fileName.empty(); }
  bool operator==(const WLLevelPicture&) const = default;
};
