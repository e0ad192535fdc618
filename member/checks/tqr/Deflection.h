#pragma once
#include "member/checks/shared/Deflection.h"
#include "member/checks/tqr/AdjustedValues.h"

// EI' against the loads of a member as it lies, and with the shear deflection of a span of that length. TQR 3.5.1;
// panels 10.4.1.
float TQRBendingStiffness(const TQRCase& design);
float TQREffectiveStiffness(const TQRCase& design, const DesignSpan& span);

// Lasting loads creep by Kcr, TQR 3.5.2.
DeflectionRule TQRDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span);
bool TQRCheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results);
