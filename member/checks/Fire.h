#pragma once
// Computes what a fire leaves of a member, and how long the member resists the fire.
#include "member/checks/DesignRun.h"

// Char depths after the required time. Arrays are in the order of FireSide.
struct CharDepths {
  std::array<float, 4> rates{};  // mm/min; US: in/hr
  std::array<float, 4> depths{};
  std::array<float, 4> zeroStrength{};  // Canada: heated wood behind the char; US: part of `depths`

  float Of(FireSide side) const { return depths[static_cast<size_t>(side)] + zeroStrength[static_cast<size_t>(side)]; }
  float Vertical() const { return Of(FireSide::Bottom) + Of(FireSide::Top); }
  float Horizontal() const { return Of(FireSide::Right) + Of(FireSide::Left); }
};
// Returns the sides on which the outer layers of cross-laminated timber lie, in a slab or in a column.
std::array<FireSide, 2> GetFacesOfPanel(bool slab);
CharDepths ComputeCharDepths(const DesignRun& run, const Candidate& candidate);

// Canada: return the char rate, and the char depth after some time, of cross-laminated timber whose laminations fall
// off when they have charred through. CLT Handbook chapter 8.
float GetCLTLaminationCharRate(float thickness);  // mm/min; thin laminations char faster
struct LaminationChar {
  float depth = 0, rate = 0, zeroStrength = 0;  // rate: mean rate in mm/min
};
LaminationChar GetCLTCharDepth(float minutes, const std::vector<float>& thicknessesFromTheFire);

// Returns the candidate for combinations with fire: its residual section, with the factors of the whole section. Writes
// to `fire` whether enough of the section is left.
Candidate MakeCharredCandidate(const DesignRun& run, const Candidate& candidate, FireResults& fire);

// Lengthens the notches of a burnt member. Where fire reaches the face into which a notch is cut, it also burns the end
// of the notch, by the same depth. If the notch ends at its support, the support protects this end.
void LengthenBurntNotches(const DesignRun& run, MemberDesignData& burnt);

// Returns how far a fire shifts the centre of an upright member's section: in the
// plane of bending, and perpendicular to it.
std::array<float, 2> GetAxisShift(const DesignRun& run, const Candidate& candidate, const FireResults& fire);

// Returns how far the axial loads of a combination act off the centre of the residual section. The loads
// stay in place while the centre moves by `shift`. There is a value for each direction, since it isn't known
// to which side the loads push the member.
std::array<float, 2> GetEccentricitiesInFire(const DesignRun& run, int entry, float shift);

// Checks the fire resistance in minutes by the load ratio, for members that aren't designed by their residual section.
// Must be called after the other checks of a combination, since it reads their ratios.
bool CheckFireResistance(const DesignRun& run, const Candidate& candidate, int entry, MemberDesignData& results);
