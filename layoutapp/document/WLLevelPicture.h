#pragma once
// A picture below the plan of a level, such as a scanned or exported drawing, and its position.
#include <string>

#include "common/geometry/WPoint.h"

struct WLLevelPicture {
  std::string fileName;
  WPoint origin;         // lower left corner of the picture
  WPoint size;           // width and height of the picture
  bool hasScale = true;  // false until the user has entered a distance in the picture

  bool IsGiven() const { return !fileName.empty(); }
  bool operator==(const WLLevelPicture&) const = default;
};
