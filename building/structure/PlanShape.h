#pragma once
// What makes a building irregular against earthquakes that its drawing shows.
#include "building/structure/LevelOutline.h"

// On some level the plan has a corner that points inwards, beyond which it reaches further than 15 % of its size in
// both directions: irregularity 2 of ASCE 7 table 12.3-1.
bool HasReentrantCorner(const std::vector<LevelOutline>& outlines);
// A level is over 1.3 times as long or wide as the one beside it: irregularity 3 of table 12.3-2.
bool HasSetback(const std::vector<LevelOutline>& outlines);
inline bool HasReentrantCorner(const WStructure& structure) {
  return HasReentrantCorner(FindOutlines(structure));
}
inline bool HasSetback(const WStructure& structure) {
  return HasSetback(FindOutlines(structure));
}
// Shear walls of an upper level stand where their line has none below: irregularity 4 of table 12.3-1.
bool HasEndingLine(const WStructure& structure, const LayoutDesignSettings& settings);
// Such a corner or line, or another shape that the user calls irregular, in whichever direction.
bool HasIrregularPlan(const WStructure& structure, const std::vector<LevelOutline>& outlines,
                      const LayoutDesignSettings& settings);
// "Irregular (setback)", with the first of these that the building has, or "Regular".
std::string DescribeShape(const WStructure& structure, const LayoutDesignSettings& settings);
