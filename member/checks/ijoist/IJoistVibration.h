#pragma once
// Checks floors of I-joists for vibration: the deflection of one joist under 1 kN at midspan is limited.
#include "member/checks/DesignRun.h"

// True if I-joists are checked by the formulas in this file, which consider the whole floor
// assembly. Other joists follow CSA O86 A.5.4.5.
bool UsesIJoistVibrationCheck(const DesignRun& run, const Candidate& candidate);

// Returns EI, reduced for the shear deflection under a point load. Joists with open webs have no shear
// constant, so that their EI isn't reduced.
float GetApparentStiffness(const DBSection& section, float span);

// Returns the span at which the vibration criterion is just met; 0 if the floor of the joist isn't in the library.
// `span`: index of the member's span, since strongbacks stiffen only a span with a window through which they pass.
float FindVibrationSpan(const DesignRun& run, const Candidate& candidate, int span = 0);
// Returns the deflection of a joist with a span of `length` under a load of 1 kN at midspan.
float GetPointLoadDeflection(const DesignRun& run, const Candidate& candidate, float length,
                             int span = 0);  // index of the member's span, as in FindVibrationSpan
float GetDeflectionLimit(float span);

// Compares all spans of the member with the longest one that vibration allows.
bool CheckIJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
