#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/shared/Deflection.h"

// Returns EI with its factors, in the position in which the member lies. O86 5.4.1.
float CSABendingStiffness(const DesignRun& run, const Candidate& candidate, int entry);

// Returns the stiffness and the creep factor for deflections. Panels creep under lasting loads, O86 A.8.5.2.
DeflectionRule CSADeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span);
// Checks the deflections of a span, O86 5.4.2 and 5.4.3.
bool CSACheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results);
