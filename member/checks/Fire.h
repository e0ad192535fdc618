#pragma once
// What a fire leaves of a member, and how long the member stands in it.
#include "member/checks/DesignRun.h"

// After the required time, by FireSide.
struct CharDepths {
  std::array<float, 4> rates{};  // mm/min; US: in/hr
  std::array<float, 4> depths{};
  std::array<float, 4> zeroStrength{};  // Canada: heated wood behind the char, US: part of the depths

  float Of(FireSide side) const { return depths[static_cast<size_t>(side)] + zeroStrength[static_cast<size_t>(side)]; }
  float Vertical() const { return Of(FireSide::Bottom) + Of(FireSide::Top); }
  float Horizontal() const { return Of(FireSide::Right) + Of(FireSide::Left); }
};
// The sides of the outer layers of cross-laminated timber: of a slab, else of a column.
std::array<FireSide, 2> GetFacesOfPanel(bool slab);
CharDepths ComputeCharDepths(const DesignRun& run, const Candidate& candidate);

// Canada: cross-laminated timber whose laminations fall off as they char through. CLT Handbook chapter 8.
float GetCLTLaminationCharRate(float thickness);  // mm/min; thin laminations char faster
struct LaminationChar {
  float depth = 0, rate = 0, zeroStrength = 0;  // rate: the mean one, mm/min
};
LaminationChar GetCLTCharDepth(float minutes, const std::vector<float>& thicknessesFromTheFire);

// The candidate under the combinations for a fire: its residual section, with the factors of the whole one. Also tells
// in `fire` whether enough is left.
Candidate MakeCharredCandidate(const DesignRun& run, const Candidate& candidate, FireResults& fire);

// The edge of a notch burns back into the span like the face that it is cut from. What carries the member covers it
// where the notch ends there.
void LengthenBurntNotches(const DesignRun& run, MemberDesignData& burnt);

// How far a fire moves the middle of an upright member's section: in the plane of bending, and square to it.
std::array<float, 2> GetAxisShift(const DesignRun& run, const Candidate& candidate, const FireResults& fire);

// How far the axial loads of a combination stand beside the middle of what is left, as they stay in their place. Either
// way, as nothing tells which side the loads push.
std::array<float, 2> GetEccentricitiesInFire(const DesignRun& run, int entry, float shift);

// Resistance in minutes by the load ratio, of members that are not designed by their residual section. After the other
// checks of a combination, whose ratios it reads.
bool CheckFireResistance(const DesignRun& run, const Candidate& candidate, int entry, MemberDesignData& results);
