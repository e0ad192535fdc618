#pragma once
#include "member/checks/shared/Deflection.h"
#include "member/checks/tqr/AdjustedValues.h"

// EI' against the loads of a member as it lies, and with the shear deflection of a span of that length.
float TQRBendingStiffness(const TQRCase& design);
float TQREffectiveStiffness(const TQRCase& design, const DesignSpan& span);

DeflectionRule TQRDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span);
bool TQRCheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results);
