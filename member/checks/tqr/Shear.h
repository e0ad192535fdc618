#pragma once
#include "member/checks/tqr/AdjustedValues.h"

// Shear at the two ends of a span with the loads near the supports left out, TQR 3.4.3.1. Magnitudes.
struct TQREndShears {
  float left = 0, right = 0;
  bool leftReduced = false, rightReduced = false;
};
// `leftZone`, `rightZone`: from the ends to the sections one depth from the supports' faces; 0: all loads count there.
// `leftBearing`, `rightBearing`: the part of each zone over the support.
TQREndShears TQRShearNearSupports(const std::vector<WeightedPoint>& shears, float weight, float leftZone,
                                  float rightZone, float leftBearing, float rightBearing, const DesignSpan& span);

// The same with the zones that the supports and notches of a span allow.
TQREndShears TQRDesignShears(const TQRCase& design, int span, const MemberDesignData& results);

// What a notch leaves of the shear resistance, TQR 3.4.3.2. `remaining` depth; `extent`: beyond the edge of the
// support.
float TQRNotchFactor(float depth, float remaining, float extent, bool onTensionFace);

// The resistance of the whole section. `notched`: with the Cvr of glulam at a notch.
float TQRGrossShearResistance(const TQRCase& design, bool notched);

bool TQRCheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
