#pragma once
// Dimensions that the rules for holes and the checks share. Makers give them in
// inches or millimetres, in either country.
#include <array>

#include "common/units/Lengths.h"
#include "member/checks/ijoist/JoistUnits.h"
#include "member/checks/openings/DesignedHole.h"

using ByHoleShape = std::array<float, 3>;  // values for round, square and other holes
inline float OfShape(const DesignedHole& hole, const ByHoleShape& values) {
  return values[hole.IsRound() ? 0 : hole.IsSquare() ? 1 : 2];
}

inline float HoleSlack() {  // tolerance of distances, and of the size of small holes
  return Millimetres(0.1f);
}
inline constexpr float WindowClearance = 18;  // in; least distance between a reinforced window and any other opening
inline constexpr float SmallBeamHole = 50;    // mm; greatest size of a small hole in a beam
// By the rules of the maker Ostrevin, a hole reduces the effective depth of a joist by its
// size divided by this value for its shape.
inline constexpr ByHoleShape OstrevinShares{1, 0.75f, 0.6667f};
