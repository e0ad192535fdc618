#pragma once

// How an entry for one side of a roof affects the other sides. Files don't store it.
struct RoofChoices {
  bool matchOverhangs = true;
  bool sameSlopes = true;          // true: all panels get the same slope
  bool sameOppositeSlopes = true;  // true: so does the panel across the ridge, or at the other end

  bool operator==(const RoofChoices&) const = default;
};
