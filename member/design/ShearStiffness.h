#pragma once
// Finds the stiffness of products whose shear deformation matters. Their members are analysed with this stiffness.
#include "member/checks/DesignRun.h"

struct ExplicitStiffness {
  float EI = 0, GA = 0;  // GA: divided by the form factor of the section
};
// Returns the bending stiffness EI and the shear stiffness GA, from which the analysis computes deflections due to
// bending and due to shear. Only structural composite lumber, I-joists and cross-laminated timber have separate values
// for both. For other materials this returns nothing: their E already includes the effect of shear. It also returns
// nothing if the catalogue lacks the values, or if the section is turned by another angle than 90 degrees.
std::optional<ExplicitStiffness> GetExplicitStiffness(const DesignedMember& member, const Candidate& candidate,
                                                      const WGravityDesignSettings& gravity);
// True for structural composite lumber from an older database, which lacks the modulus of elasticity without shear.
bool LacksTrueModulus(const Candidate& candidate, const WGravityDesignSettings& gravity);
// True for I-joists whose shear deflection is unknown, because the catalogue lists no shear constant. False for
// trusses, which don't need this constant.
bool LacksShearConstant(const Candidate& candidate);
