#pragma once
// A reinforced I-joist is checked like one without reinforcement, under the part of the forces that the joist carries.
#include "member/checks/DesignRun.h"

// Returns the part of shear and moment that the joist itself carries, which follows from the
// strengths of joist and reinforcement. A stiffened cantilever bends less, but still rotates with the
// back span. Nothing if there is no reinforcement.
std::optional<DesignCurves> GetCurvesOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                       const MemberDesignData& results);
// Returns the deflections of one span of a reinforced joist under one combination.
std::vector<WeightedDeflection> GetDeflectionsOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                                const MemberDesignData& results, int entry, int span);
// Records the whole forces, and the resistance of joist and reinforcement together, in place of the joist's own part.
// Call this after the checks that used the curves of GetCurvesOfReinforcedJoist.
void RecordWholeForces(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
