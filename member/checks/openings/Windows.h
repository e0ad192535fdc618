#pragma once
// Bending of I-joists at their reinforced windows. Places count within the span.
#include "member/checks/DesignRun.h"

// The ends of the windows that weaken a span: the moment within a window is largest there, or where it is in the span.
std::vector<float> GetWindowEdges(const DesignRun& run, int span);
// The part of the joist's moment resistance that holds at a place: 1 beside the windows.
float GetWindowMomentShare(const DesignRun& run, const Candidate& candidate, int span, float x);
