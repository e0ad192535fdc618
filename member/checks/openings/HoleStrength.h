#pragma once
// What an opening leaves of the strength of a member.
#include "member/checks/DesignRun.h"
#include "member/checks/openings/DesignedHole.h"

class WMember;

// The part of the shear resistance that is left beside a hole; none where the maker lists nothing for such a joist.
// `listedFactor`: what the duration of the load and the service do to the resistance of the whole joist.
std::optional<float> GetShearReductionFactor(const HoleSite& site, const Candidate& candidate, const DesignedHole& hole,
                                             float listedFactor = 1);

// The section modulus of the two chords beside an opening, about their common axis, to the top or the bottom face.
float GetHoleSectionModulus(const HoleSite& site, float width, const DesignedHole& hole, bool top);

// Tension across the grain at the corner of an opening, DIN 1052:2008-12, 11.3: the force, and the area that holds it.
struct HoleTension {
  float force = 0, area = 0;
};
HoleTension GetHolePerpendicularTension(const HoleSite& site, float width, const DesignedHole& hole, float shear,
                                        float moment);

// Rules and strength at all openings under all combinations but those of a fire.
bool CheckOpenings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
// Each opening keeps what was found for it.
void StoreHoleResults(WMember& member, const MemberDesignData& results, const WAnalysis& analysis);
