#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/shared/Deflection.h"

// EI with its factors against the loads of a member as it lies.
float CSABendingStiffness(const DesignRun& run, const Candidate& candidate, int entry);

DeflectionRule CSADeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span);
bool CSACheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results);
