#pragma once

// How an entry for one side of a roof affects the other sides. Files don't store it.
struct RoofChoices {
  bool matchOverhangs = true;
  bool sameSlopes = true;          // true: all panels get the same slope
  bool sameOppositeSlopes = true;  // true: opposite panels get the same slope

  bool operator==(const RoofChoices&) const = default;
};
