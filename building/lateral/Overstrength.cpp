#include "building/lateral/Overstrength.h"

#include <algorithm>

#include "building/lateral/results/WallResults.h"

float GetOverstrengthFactor(FrameSystem system, WDiaphragmMode diaphragm) {
  const float factor = system == FrameSystem::BearingWall ? 3 : 2.5f;
  // ASCE 7 table 12.2-1, note b: the factor is lower for flexible diaphragms.
  return diaphragm == WDiaphragmMode::Rigid ? factor : factor - 0.5f;
}

float GetMostPerStrength(const NailShear& nail) {
  return nail.strength > 0 ? std::ranges::min(nail.modes) / nail.strength : 1;
}

float GetMostPerStrength(const WallDesign& design) {
  return std::max({1.0f, GetMostPerStrength(design.sides[0].nail), GetMostPerStrength(design.sides[1].nail)});
}
