#pragma once
#include "member/checks/csa/AdjustedValues.h"

// What a notch leaves of the shear resistance of glulam. `extent`: beyond the bearing into the span. O86 7.5.7.4
// and 7.5.7.5.
float CSAGlulamNotchReduction(float depth, float notch, float extent, bool onTensionFace, int edition);

// CV: how the shear is spread along the member. The spans follow one another; own weight included. O86 7.5.7.6.
float CSAShearLoadCoefficient(const std::vector<SpanCurves>& spans, float weight, float totalLoad, float length);

// Vr of the whole section of solid wood. `duration`: KD.
float CSAGrossShearResistance(const CSACase& design, float duration);

// O86 6.5.4 and 7.5.7.
bool CSACheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
