#pragma once
// How much of a wall resists wind or earthquakes.
#include "building/walls/PieceLimits.h"

// Without its openings and the pieces that are too narrow. Walls around whose openings forces are transferred count
// whole. `reduceNarrow`: the effective length, otherwise the one that is built; the next four say which they mean.
float GetSheathedLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules, bool reduceNarrow);
// As it is built, of a wall or of one of its pieces; 0 when it doesn't count.
float GetBuiltLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
float GetBuiltLength(const WShearWall& wall, float piece, WForceGroup group, const PieceRules& rules);
// What of that gives strength: perforated walls count less of their narrow pieces. Reports list this one.
float GetEffectiveLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
float GetEffectiveLength(const WShearWall& wall, float piece, WForceGroup group, const PieceRules& rules);
// From the first to the last piece that counts; the whole of a wall around whose openings forces are transferred.
// Nothing for other kinds of walls, and where no piece counts.
struct CountedExtent {
  float start = 0, end = 0;
  int firstPiece = 0, lastPiece = 0;
};
std::optional<CountedExtent> GetCountedExtent(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// The reduced length over the whole one, 1 for walls that are not perforated.
float GetEffectiveLengthRatio(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// LTRP 4.3.3.5: Co of a wall with openings that nothing transfers forces around.
float GetPerforationFactor(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// What is left of a side's strength in a slender piece, LTRP 4.3.3.4: wood panels more than twice as high as long,
// fibreboard from a square on. Pieces that are too slender to count are not asked about.
float GetSlendernessFactor(const SheathingSide& side, float length, float height, const LayoutDesignSettings& settings);
