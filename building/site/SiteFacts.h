#pragma once
// What the site's rules need to know of the building that stands on it. Lengths in stored units, periods in seconds.
#include <array>
#include <optional>

struct SiteFacts {
  int levels = 0;
  float eaveHeight = 0, meanRoofHeight = 0, ridgeHeight = 0;  // above the ground

  // By the direction of the forces: 0 N-S, 1 E-W.
  struct Direction {
    float planDimension = 0;  // of the whole building, square to the forces
    float approximatePeriod = 0;
    float periodLimit = 0;  // the longest that the code admits
    bool operator==(const Direction&) const = default;
  };
  std::array<Direction, 2> directions;

  std::optional<int> enclosure;  // by the openings of the outer walls; none without walls

  bool operator==(const SiteFacts&) const = default;
};
