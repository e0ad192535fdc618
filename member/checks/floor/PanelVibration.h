#pragma once
// CSA O86 A.8.5.3: the span beyond which a floor of cross-laminated panels or glulam slabs feels lively.
#include "member/checks/DesignRun.h"

inline constexpr float LongestIncreasedPanelSpan = 8;  // m: non-structural elements lengthen no span beyond it

// EI in N m2 and mass in kg, both of a metre of width. Metres.
float GetPanelVibrationSpan(float EI, float mass);

// True as well for members that have no such limit.
bool CheckPanelVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
