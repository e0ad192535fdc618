#pragma once
#include "member/checks/shared/Deflection.h"
#include "member/checks/tqr/AdjustedValues.h"

// Return the adjusted bending stiffness EI' for the direction in which the member is loaded; the second function also
// includes the shear deformation of a span. TQR 3.5.1; panels 10.4.1.
float TQRBendingStiffness(const TQRCase& design);
float TQREffectiveStiffness(const TQRCase& design, const DesignSpan& span);

// Returns the stiffness and the creep factor for deflections. Long-term loads have the creep factor Kcr, TQR 3.5.2.
DeflectionRule TQRDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span);
bool TQRCheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results);
