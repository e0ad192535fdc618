#pragma once
// Properties of a building on which the rules of its site depend. Lengths in stored units, periods in seconds.
#include <array>
#include <optional>

struct SiteFacts {
  int levels = 0;
  float eaveHeight = 0, meanRoofHeight = 0, ridgeHeight = 0;  // heights above the ground

  // Properties that differ between the two directions of the forces: 0 N-S, 1 E-W.
  struct Direction {
    float planDimension = 0;  // dimension of the whole building, perpendicular to the forces
    float approximatePeriod = 0;
    float periodLimit = 0;  // the longest period that the code permits
    bool operator==(const Direction&) const = default;
  };
  std::array<Direction, 2> directions;

  std::optional<int> enclosure;  // enclosure class by the openings in outer walls; nothing if there are no walls

  bool operator==(const SiteFacts&) const = default;
};
