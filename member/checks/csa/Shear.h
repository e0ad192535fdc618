#pragma once
#include "member/checks/csa/AdjustedValues.h"

// Returns the factor by which a notch reduces the shear resistance of glulam, O86 7.5.7.4 and 7.5.7.5. `extent`: length
// of the notch beyond the bearing into the span.
float CSAGlulamNotchReduction(float depth, float notch, float extent, bool onTensionFace, int edition);

// Returns CV, O86 7.5.7.6, which depends on how shear is distributed along the member. `weight`: own weight per length.
float CSAShearLoadCoefficient(const std::vector<SpanCurves>& spans, float weight, float totalLoad, float length);

// Returns Vr of the whole section of solid wood. `duration`: KD.
float CSAGrossShearResistance(const CSACase& design, float duration);

// Checks the shear of a span, O86 6.5.4 and 7.5.7.
bool CSACheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
