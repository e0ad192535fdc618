#pragma once
// Hips with wind zones of their own in the envelope procedure of ASCE 7. The user may choose them; otherwise hips have
// the same zones as the other sides of a roof.
#include "building/generation/wind/WWindLoad.h"

class WBlock;
class WBlockArray;
class WStructure;

// Bits of WindTarget for hips with wind zones of their own, and for sheltered roofs.
inline constexpr auto HipRoof = static_cast<WindTarget>(0x20000000);
inline constexpr auto FarHalf = static_cast<WindTarget>(0x40000000);  // the half of a hip that counts as leeward
// A low windward roof behind another block. The suction for leeward roofs holds there.
inline constexpr auto BehindBlock = static_cast<WindTarget>(0x80000000);
// A low windward roof behind the roof of another block, if the suction for the slope that it faces there counts.
inline constexpr auto BehindSlope = static_cast<WindTarget>(0x8000);
// A low windward roof that faces a wall of a higher block. The suction on the roof is at most that on this wall.
inline constexpr auto BehindWall = static_cast<WindTarget>(0x800);
inline constexpr auto Sheltered = BehindBlock | BehindSlope | BehindWall;

bool HasHipZones(const WStructure& structure);  // true if its wind loads have separate zones for hips

// For a roof side whose leeward end is vertical: a hip with a gable behind it, or the slope of a shed roof. Returns the
// share of that vertical end which no other roof covers; 0 if there is no such end.
float GetShareBehindWall(const WBlockArray& blocks, const WBlock& block, Side side);
