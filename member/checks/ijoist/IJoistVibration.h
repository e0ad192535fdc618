#pragma once
// Floors of I-joists that must not feel lively: the deflection of one joist under 1 kN at midspan is limited.
#include "member/checks/DesignRun.h"

// Whether this method decides, which knows the whole floor assembly; other joists follow CSA O86 A.5.4.5.
bool UsesIJoistVibrationCheck(const DesignRun& run, const Candidate& candidate);

// EI with the shear deflection of a point load in it. Joists of open webs have no shear constant.
float GetApparentStiffness(const DBSection& section, float span);

// The length at which the criterion is just met; 0 when the floor library lacks the joist's floor. `span`: which of the
// member's, since strongbacks help only the one whose window they pass through.
float FindVibrationSpan(const DesignRun& run, const Candidate& candidate, int span = 0);
float GetPointLoadDeflection(const DesignRun& run, const Candidate& candidate, float length,
                             int span = 0);  // under 1 kN
float GetDeflectionLimit(float span);

// All spans against that span.
bool CheckIJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
