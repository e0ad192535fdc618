#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/shared/Deflection.h"

// EI with its factors against the loads of a member as it lies. O86 5.4.1.
float CSABendingStiffness(const DesignRun& run, const Candidate& candidate, int entry);

// Panels creep under lasting loads, O86 A.8.5.2.
DeflectionRule CSADeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span);
// O86 5.4.2 and 5.4.3.
bool CSACheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results);
