#pragma once
// A reinforced I-joist is checked as a plain one under its own part of the forces.
#include "member/checks/DesignRun.h"

// What the joist itself carries of shear and moment: where it is reinforced, its part by strength. A stiffened
// cantilever bends less, but turns with the back span as before. Nothing without reinforcement.
std::optional<DesignCurves> GetCurvesOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                       const MemberDesignData& results);
// The deflections alone, of one span.
std::vector<WeightedDeflection> GetDeflectionsOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                                const MemberDesignData& results, int entry, int span);
// After the checks on those curves: the forces that act, against the resistances of joist and reinforcement together.
void RecordWholeForces(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
