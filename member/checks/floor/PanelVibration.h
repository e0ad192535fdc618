#pragma once
// Checks floors of cross-laminated panels or glulam slabs for vibration: CSA O86 A.8.5.3 limits their span.
#include "member/checks/DesignRun.h"

inline constexpr float LongestIncreasedPanelSpan = 8;  // m; non-structural elements increase no span beyond this

// Returns the longest span in metres. `EI` in N m2 and `mass` in kg are those of a strip 1 m wide.
float GetPanelVibrationSpan(float EI, float mass);

// True if the span of the member is within the vibration limit, or if no such limit applies to the member.
bool CheckPanelVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
