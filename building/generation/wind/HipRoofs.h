#pragma once
// Hips with wind zones of their own, in the envelope procedure of ASCE 7: the user may choose them where hips else
// count as the other sides do.
#include "building/generation/wind/WWindLoad.h"

class WBlock;
class WBlockArray;
class WStructure;

// Bits of such roofs.
inline constexpr auto HipRoof = static_cast<WindTarget>(0x20000000);
inline constexpr auto FarHalf = static_cast<WindTarget>(0x40000000);  // of a hip: not at the corner that the wind meets
// A windward low roof that the wind reaches over another block. The suction of leeward roofs holds there.
inline constexpr auto BehindBlock = static_cast<WindTarget>(0x80000000);
// The same by the slope that the roof faces there, which counts in place of its own.
inline constexpr auto BehindSlope = static_cast<WindTarget>(0x8000);
// The same behind a wall of a higher block: no more than the suction on that wall, which it faces.
inline constexpr auto BehindWall = static_cast<WindTarget>(0x800);
inline constexpr auto Sheltered = BehindBlock | BehindSlope | BehindWall;

bool HasHipZones(const WStructure& structure);  // its loads

// Of a hip behind a gable, or of the slope of a shed roof: wind from the other side meets a wall. The share of that
// wall which no other roof hides; 0: there is none.
float GetShareBehindWall(const WBlockArray& blocks, const WBlock& block, Side side);
