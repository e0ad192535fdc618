#pragma once
// Finds the stiffness of products whose shear deformation matters. Their members are analysed with this stiffness.
#include "member/checks/DesignRun.h"

struct ExplicitStiffness {
  float EI = 0, GA = 0;  // GA: divided by the form factor of the section
};
// Returns the stiffness of structural composite lumber, I-joists and cross-laminated timber. Returns nothing for other
// materials, for members whose section is turned by an angle, and if the catalogue lacks the values.
std::optional<ExplicitStiffness> GetExplicitStiffness(const DesignedMember& member, const Candidate& candidate,
                                                      const WGravityDesignSettings& gravity);
// True for structural composite lumber from an older database, which lacks the modulus of elasticity without shear.
bool LacksTrueModulus(const Candidate& candidate, const WGravityDesignSettings& gravity);
// True for I-joists without a listed shear constant, whose shear deflection is unknown. Trusses have no such constant.
bool LacksShearConstant(const Candidate& candidate);
