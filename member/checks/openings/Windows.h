#pragma once
// The bending resistance of I-joists at reinforced windows. Positions are those in the span.
#include "member/checks/DesignRun.h"

// Returns the ends of the windows that weaken a span. The largest moment within a window is at one of its ends,
// or where the span has its largest moment.
std::vector<float> GetWindowEdges(const DesignRun& run, int span);
// Returns the part of the joist's moment resistance that is left at a place; 1 outside windows.
float GetWindowMomentShare(const DesignRun& run, const Candidate& candidate, int span, float x);
