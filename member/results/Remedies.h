#pragma once
// Entries with which a section would pass that fails with the present ones.
#include <algorithm>
#include <vector>

// In the order in which reports name them.
enum class Remedy {
  FullWidth,              // built-up beams: lateral stability by the width of the member, not of one ply
  BracingAtSupports,      // the member can't rotate at its interior supports
  TopBracing,             // a lateral support spacing of the top edge
  BottomBracing,          // the same for the bottom edge
  BracingOfBothEdges,     // the same for both edges
  PointsOfZeroMoment,     // the unsupported length Lu ends there
  PrescribedBracing,      // Canada: KL = 1
  IgnoredCantilevers,     // the deflections of cantilevers have no limit
  ConstructionLoads,      // US: roof live loads act for at most seven days
  NoImmediateDeflection,  // US: permanent loads only count with their creep
  CeilingLimits,          // US: deflection limits of a ceiling without plaster, and NoImmediateDeflection
  CentredLoads,           // columns and studs: axial loads have no eccentricity
  RoofJoist,              // Canada: the joist isn't part of a floor, so vibration has no limit
  ExteriorSurface,        // Canada: live load and snow lie on the same surface, and don't act together
  OwnWeight,              // joists: the dead load already contains their weight
};

struct Remedies {
  std::vector<Remedy> entries;
  bool needsAll = false;     // false: each entry is enough; true: the section only passes with all of them
  float bracingSpacing = 0;  // greatest lateral support spacing with which the section passes; 0: continuous

  bool Has(Remedy entry) const { return std::ranges::count(entries, entry) > 0; }
  bool HasBetween(Remedy first, Remedy last) const {
    return std::ranges::any_of(entries, [&](Remedy each) { return first <= each && each <= last; });
  }
};
