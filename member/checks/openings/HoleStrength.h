#pragma once
// Computes the strength that is left at an opening.
#include "member/checks/DesignRun.h"
#include "member/checks/openings/DesignedHole.h"

class WMember;

// Returns the part of the shear resistance that is left at a hole; nothing if the maker has no value for such a joist.
// `listedFactor`: the factor for load duration and service conditions on the resistance of the whole joist.
std::optional<float> GetShearReductionFactor(const HoleSite& site, const Candidate& candidate, const DesignedHole& hole,
                                             float listedFactor = 1);

// Returns the section modulus of the parts of a beam above and below an opening, about their common axis. `top`: for
// the top face instead of the bottom face.
float GetHoleSectionModulus(const HoleSite& site, float width, const DesignedHole& hole, bool top);

// Tension perpendicular to grain at the corner of an opening, DIN 1052:2008-12, 11.3:
// the force, and the area that resists it.
struct HoleTension {
  float force = 0, area = 0;
};
HoleTension GetHolePerpendicularTension(const HoleSite& site, float width, const DesignedHole& hole, float shear,
                                        float moment);

// Checks the rules and the strength at all openings, under all combinations except fire.
bool CheckOpenings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
// Stores with each opening of the member what the checks found for it.
void StoreHoleResults(WMember& member, const MemberDesignData& results, const WAnalysis& analysis);
