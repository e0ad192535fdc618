#pragma once
// Finds irregularities against earthquakes that follow from the shape of the building.
#include "building/structure/LevelOutline.h"

// True if the plan of a level has a re-entrant corner, and both wings beyond it are longer than 15 % of the plan in
// their direction: irregularity 2 of ASCE 7 table 12.3-1.
bool HasReentrantCorner(const std::vector<LevelOutline>& outlines);
// True if a level is more than 1.3 times as long or wide as the level above it: irregularity 3 of table 12.3-2.
bool HasSetback(const std::vector<LevelOutline>& outlines);
inline bool HasReentrantCorner(const WStructure& structure) {
  return HasReentrantCorner(FindOutlines(structure));
}
inline bool HasSetback(const WStructure& structure) {
  return HasSetback(FindOutlines(structure));
}
// True if a line has shear walls on an upper level, but none on the level below: irregularity 4 of table 12.3-1.
bool HasEndingLine(const WStructure& structure, const LayoutDesignSettings& settings);
// True if the building has a re-entrant corner or a line that ends above another level, or if the user has entered an
// irregular plan shape. One answer holds for earthquakes in both directions.
bool HasIrregularPlan(const WStructure& structure, const std::vector<LevelOutline>& outlines,
                      const LayoutDesignSettings& settings);
// Returns a text with the first irregularity of the building's shape, or with the statement that it is regular.
std::string DescribeShape(const WStructure& structure, const LayoutDesignSettings& settings);
