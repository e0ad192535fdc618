#pragma once
// Finds the length of a wall that resists wind or earthquakes.
#include "building/walls/PieceLimits.h"

// Returns the length of a wall without its openings and without segments that are too narrow. A force-transfer wall
// counts as a whole. `reduceNarrow`: true for the effective length, false for the built length.
float GetSheathedLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules, bool reduceNarrow);
// Return the length of a wall or of one segment as built; 0 if it doesn't count.
float GetBuiltLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
float GetBuiltLength(const WShearWall& wall, const WallPiece& piece, WForceGroup group, const PieceRules& rules);
// Return the length that counts for strength: narrow segments of perforated walls
// count with less. Reports list this length.
float GetEffectiveLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
float GetEffectiveLength(const WShearWall& wall, const WallPiece& piece, WForceGroup group, const PieceRules& rules);
// The extent from the first to the last segment that counts, or a whole force-transfer wall. GetCountedExtent returns
// nothing for other types of walls, or if no segment counts.
struct CountedExtent {
  float start = 0, end = 0;
  int firstPiece = 0, lastPiece = 0;
};
std::optional<CountedExtent> GetCountedExtent(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// Returns the effective length over the built length: 1 unless the wall is perforated.
float GetEffectiveLengthRatio(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// LTRP 4.3.3.5: returns the strength factor Co of a perforated wall, else 1.
float GetPerforationFactor(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// LTRP 4.3.3.4: returns the strength factor of a side in a slender segment. It is below 1 for wood
// panels more than twice as high as long, and for fibreboard that is higher than long. Don't call it
// for segments that are too slender to count.
float GetSlendernessFactor(const SheathingSide& side, float length, float height, const LayoutDesignSettings& settings);
