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
// A low windward roof that faces the sloped roof of another block. Its suction is
// found from the slope of that other roof.
inline constexpr auto BehindSlope = static_cast<WindTarget>(0x8000);
// A low windward roof that faces a wall of a higher block. The suction on the roof is at most that on this wall.
inline constexpr auto BehindWall = static_cast<WindTarget>(0x800);
inline constexpr auto Sheltered = BehindBlock | BehindSlope | BehindWall;

bool HasHipZones(const WStructure& structure);  // true if wind loads of the building have separate zones for hips

// Returns which share of the vertical end behind a roof slope is free, not covered by other roofs. Such
// ends are the gable behind a hip and the high side of a shed roof. Returns 0 if the roof has no
// vertical end on the side opposite `side`.
float GetShareBehindWall(const WBlockArray& blocks, const WBlock& block, Side side);
