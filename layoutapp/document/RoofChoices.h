#pragma once

// How what is entered for one side of a roof acts on the others. Not stored.
struct RoofChoices {
  bool matchOverhangs = true;
  bool sameSlopes = true;          // of all panels
  bool sameOppositeSlopes = true;  // of the panel across the ridge, or at the other end

  bool operator==(const RoofChoices&) const = default;
};
