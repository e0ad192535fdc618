#pragma once
// Products whose shear deformation counts are analysed with their own stiffness.
#include "member/checks/DesignRun.h"

struct ExplicitStiffness {
  float EI = 0, GA = 0;  // GA over the form factor of the section
};
// None for other materials, for members turned between their axes, and for values that the catalogue lacks.
std::optional<ExplicitStiffness> GetExplicitStiffness(const DesignedMember& member, const Candidate& candidate,
                                                      const WGravityDesignSettings& gravity);
// SCL of an older catalogue, without the modulus that does not contain shear.
bool LacksTrueModulus(const Candidate& candidate, const WGravityDesignSettings& gravity);
// An I-joist whose section lists none: its deflection by shear is not known. Trusses have none of their own.
bool LacksShearConstant(const Candidate& candidate);
